// Checks that the game's texts fit into the space for them, measured with their real fonts.
#include <fmt/format.h>

#include <algorithm>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/DBInfoManager.h"
#include "game/Popups/EquipStyles.h"
#include "game/Popups/PopupBalloonUnlock.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Popups/PopupEnergyOffer.h"
#include "game/Popups/PopupEquip.h"
#include "game/Popups/PopupFacebookShareOffer.h"
#include "game/Popups/PopupShop.h"
#include "game/Popups/PopupVideoOffer.h"
#include "game/Screens/ScreenGame/DigSiteInfo.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/ConsumableButton.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/DigSiteManager.h"
#include "support/PopupTest.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/LineSpacedText.h"

namespace {

// Builds real screens and popups and compares the sizes of their texts with limits in stage units.
// Texts from the database and the dig site files are measured alone, without the screen that shows
// them.
class TextsFit : public PopupTest {
protected:
    static Size measure(std::string_view text, const TextStyle& style, double width = 0) {
        // This text is only measured and never joins the stage. Callers here leave the width at 0
        // and compare the result with their own limit.
        const Text shown({.text = std::string(text), .font = style.font, .size = style.size, .width = width});
        return {shown.width(), shown.height()};
    }
    // Checks each line of a text that has its own line breaks.
    static void expectLinesFit(std::string_view text, const TextStyle& style, double width) {
        // Measures row by row, so that a failure names the row that is too wide.
        for (std::string_view row : splitStringInLines(text))
            EXPECT_LE(measure(row, style).width, width) << row;
    }

    static void expectDialogueFits(const DialogueLine& line) {
        constexpr double kMaxWidth = 400;
        constexpr double kMaxWidthNextToDeze = 322;  // her portrait covers the upper right corner
        const auto rows = splitStringInLines(line.dialogue);
        // The rows come from line breaks in the text itself, so a fourth one means that the text
        // must be shortened or broken differently.
        EXPECT_LE(rows.size(), 3U) << line.dialogue;
        for (size_t i = 0; i < rows.size(); ++i) {
            // Only the first row is next to the portrait: three rows spoken by Deze have the
            // limits 322, 400 and 400.
            EXPECT_LE(measure(rows[i], GeneralStylesheet::text::DialogueBoxText).width,
                      line.character == "Deze" && i == 0 ? kMaxWidthNextToDeze : kMaxWidth)
                << rows[i];
        }
    }

    // Returns the rectangles of all visible texts and images with this caption.
    static std::vector<Rect> visibleRects(std::string_view caption, const Node& node = Stage::root()) {
        // A hidden node hides its children too, so the search stops here.
        if (!node.visible) return {};
        // The search does not go below a match, so a group and a child with the same caption count
        // once.
        if (node.caption() == caption) return {node.contentBounds()};
        std::vector<Rect> rects;
        if (const auto* group = dynamic_cast<const Group*>(&node))
            for (const auto& child : group->children())
                std::ranges::copy(visibleRects(caption, *child), std::back_inserter(rects));
        return rects;
    }

    // Checks that the labels of all visible buttons fit, and returns the number of these buttons.
    static int expectButtonLabelsFit(const Node& node = Stage::root()) {
        // Hidden nodes and nodes without children add nothing to the count. Callers compare the
        // count with an expected number, because a search that finds no button would otherwise
        // pass.
        if (!node.visible) return 0;
        const auto* group = dynamic_cast<const Group*>(&node);
        if (!group) return 0;
        int count = 0;
        // A button without a label, such as one with just an icon, is not counted, but its
        // children are still searched below.
        if (const auto* button = dynamic_cast<const ButtonWidget*>(group);
            button && button->getLabel() != "") {
            const auto& parts = button->children();
            // Relies on the structure of a button: its first child is the background, and one of
            // its direct children is the text.
            const Rect buttonRect = parts.front()->contentBounds();
            const auto label =
                std::ranges::find(parts, std::string_view("text"), [](auto& part) { return part->kind(); });
            const Rect labelRect = (*label)->contentBounds();
            EXPECT_GE(labelRect.x, buttonRect.x) << button->getLabel();
            EXPECT_LE(labelRect.right(), buttonRect.right()) << button->getLabel();
            // Across, the whole label must lie inside the button. Vertically only its center must,
            // as the bounds of a text can be higher than its visible letters.
            EXPECT_GE(labelRect.center().y, buttonRect.y) << button->getLabel();
            EXPECT_LE(labelRect.center().y, buttonRect.bottom()) << button->getLabel();
            ++count;
        }
        for (const auto& child : group->children()) count += expectButtonLabelsFit(*child);
        return count;
    }
    template <class Popup, class... Args>
    void expectPopupButtonsFit(const Args&... args) {
        stack().pushContentAndStart<Popup>(args...);
        // Gives the popup time to open, so that its buttons are visible and in place when they are
        // measured.
        EXPECT_TRUE(play("wait 500"));
        EXPECT_GT(expectButtonLabelsFit(), 0);
        // Removes the popup before the next one comes, or its buttons would be counted again.
        stack().popAllContents();
        EXPECT_TRUE(play("wait 50"));
    }
};

TEST_F(TextsFit, InDialogues) {
    int lines = 0;
    ZBDB::forEach("SELECT char, dialogue FROM dialogue", {}, [&](const ZBDB::Row& row) {
        expectDialogueFits({row.text("char"), row.text("dialogue")});
        ++lines;
    });
    for (int continent = 1; continent <= 5; ++continent) {
        // Tries each site number for each continent and skips the pairs that have no file, so a
        // new site in this range is covered without a change here.
        for (int site = 44; site <= 67; ++site) {
            if (!Files::exists(fmt::format("assets/DigSitesContinent{}/DigSite{}.json", continent, site),
                               Files::Folder::kResources))
                continue;
            for (const DialogueLine& line : readDigSiteSummary(continent, site).dialogue) {
                expectDialogueFits(line);
                ++lines;
            }
        }
    }
    // Fails if the query or the file paths stop finding texts, which would leave nothing to check.
    EXPECT_GT(lines, 130);
}

TEST_F(TextsFit, OnEquipmentRelicsAndRewards) {
    using namespace EquipStyles::text;
    // Equipment and relics share the title style and this limit, but their descriptions have
    // different widths: 124 and 230.
    constexpr double kMaxTitleWidth = 118;
    for (const Equip& equip : DBInfoManager::getAllEquips()) {
        EXPECT_LE(measure(equip.name, Title).width, kMaxTitleWidth) << equip.name;
        EXPECT_LE(measure(equip.specialEffect, Green).width, 128) << equip.specialEffect;
        EXPECT_LE(splitStringInLines(equip.description).size(), 3U) << equip.description;
        expectLinesFit(equip.description, Description, 124);
    }
    for (const RelicGroup& group : DBInfoManager::getAllRelicsGroups()) {
        for (const Relic& relic : DBInfoManager::getAllRelicsByGroup(group.id)) {
            EXPECT_LE(measure(relic.name, Title).width, kMaxTitleWidth) << relic.name;
            EXPECT_LE(splitStringInLines(relic.description).size(), 3U) << relic.description;
            expectLinesFit(relic.description, Description, 230);
        }
    }
    for (const auto& [content, reward] : chestRewards())
        expectLinesFit(reward.description, GeneralStylesheet::text::PopupDescription, 126);
}

TEST_F(TextsFit, InCountersWithLargeNumbers) {
    // The same number everywhere lets the counters be found by their caption "999".
    for (const CollectibleInfo& each : kCollectibles) ZBCredits::setCredits(each.credit, 999);
    Scenes::change([] {
        return std::make_unique<ScreenWorkshop>(
            ScreenWorkshop::Params{.backToScreen = {}, .initialTab = WorkshopTab::kForge});
    });
    EXPECT_TRUE(play("wait 500"));
    const auto materials = visibleRects("999");
    // Expects one counter for each collectible that has a credit, so a counter that is missing or
    // shows another number is noticed.
    EXPECT_EQ(std::ssize(materials),
              std::ranges::count_if(kCollectibles, [](auto& each) { return !each.credit.empty(); }));
    for (const Rect& amount : materials) EXPECT_LE(amount.width, 23);

    ZBCredits::setCredits(kCreditBomb, 999);
    // Leaves the workshop, so that its counters do not mix with the one on the button.
    Scenes::goTo<Table>();
    EXPECT_TRUE(play("wait 50"));
    Scenes::current()
        ->add<ConsumableButton>(
            {.credit = kCreditBomb, .framePrefix = "cons_bomb", .activeImage = "cons_bomb_cancel"})
        .update();
    ASSERT_EQ(visibleRects("999").size(), 1U);
    EXPECT_LE(visibleRects("999")[0].width, 16);

    ContinentLevelsManager::setLevel(5);
    // Levels are numbered from 1 but the list from 0, so continent 5 is at index 4.
    const int sites = continentLevels()[4].totalDigSites;
    // Uses the number twice: 12 sites would give "12/12", the widest text for this counter.
    const std::string allSites = fmt::format("{0}/{0}", sites);
    // With every site revealed, the screen also shows the "complete" icon, which takes space next
    // to the counter.
    ContinentLevelsManager::getLevel().savedInfos.digSitesRevealed = sites;
    Scenes::goTo<ScreenGame>();
    EXPECT_TRUE(play("wait 500"));
    ASSERT_EQ(visibleRects(allSites).size(), 1U);
    ASSERT_EQ(visibleRects("icon_complete").size(), 1U);
    // From left to right come the counter, the "complete" icon and the blueprint icon. The counter
    // may reach one unit into the first icon, but the icons may not overlap.
    EXPECT_LE(visibleRects(allSites)[0].right(), visibleRects("icon_complete")[0].x + 1);
    EXPECT_LE(visibleRects("icon_complete")[0].right(), visibleRects("icon_blueprint")[0].x);
}

TEST_F(TextsFit, OnButtons) {
    // The labels of this popup come from its caller, so the test passes typical ones.
    expectPopupButtonsFit<PopupGeneric>(
        PopupGeneric::Params{.style = GeneralStylesheet::popup::Square,
                             .buttons = {{"Yes", GeneralStylesheet::button::Red}, {"No"}}});
    expectPopupButtonsFit<PopupBlueprint>(3);
    expectPopupButtonsFit<PopupEquip>(DBInfoManager::getEquipById(20).value());
    expectPopupButtonsFit<PopupEnergyOffer>();
    expectPopupButtonsFit<PopupVideoOffer>();
    expectPopupButtonsFit<PopupFacebookShareOffer>();
    expectPopupButtonsFit<PopupBalloonUnlock>(balloonUpgradable().levels[2].info);
    // The shop offers different products for each credit, so its buttons are checked once per
    // credit.
    for (std::string_view credit :
         {kCreditPotion, kCreditBomb, kCreditHints, kCreditEnergy, kCreditCoins, kCreditDiamonds})
        expectPopupButtonsFit<PopupShop>(credit);

    Scenes::current()->add<DigSiteInfo>({.site = {.digSiteName = "Blackrock Mine"}, .position = {200, 200}});
    EXPECT_TRUE(play("wait 500"));
    // Exactly one: the popups from above are gone, and nothing else on the stage has a labelled
    // button.
    EXPECT_EQ(expectButtonLabelsFit(), 1);

    // Fills the forge, so that its tab has items with buttons to measure.
    ZBDB::run("UPDATE blueprint SET available = 'true'");
    // Goes through the tabs by their numbers, 0 to 4. A tab added to the enum needs a higher limit
    // here.
    for (int tab = 0; tab < 5; ++tab) {
        Scenes::change([tab] {
            return std::make_unique<ScreenWorkshop>(
                ScreenWorkshop::Params{.backToScreen = {}, .initialTab = static_cast<WorkshopTab>(tab)});
        });
        EXPECT_TRUE(play("wait 500"));
        // The lower limit shows that the tab was really built. It is not an exact count, as the
        // tabs have different numbers of items.
        EXPECT_GE(expectButtonLabelsFit(), 5);
    }
    Scenes::goTo<ScreenSettings>();
    EXPECT_TRUE(play("wait 500"));
    EXPECT_GE(expectButtonLabelsFit(), 3);
    Scenes::goTo<ScreenRevive>();
    EXPECT_TRUE(play("wait 500"));
    EXPECT_GE(expectButtonLabelsFit(), 1);
}

}  // namespace
