#include "game/Tutorial/TutorialScreens.h"

#include <algorithm>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Popups/PopupEquip.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Screens/ScreenGame/Hud.h"
#include "game/Screens/ScreenGame/PlayerMark.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/CellView.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Screens/ScreenWorkshop/TabEquip.h"
#include "game/Screens/ScreenWorkshop/TabForge.h"
#include "game/Widgets/MeterRow.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

using Rule = Lesson::HudRule;
using Target = Lesson::Target;
using StartAction = Lesson::StartAction;

constexpr CellCoord kCave{11, 12};
constexpr double kForgingTime = 1200;  // s; the tutorial's dialogue says "twenty minutes"

template <class S>
S* currentScreen() {
    return dynamic_cast<S*>(Scenes::current());
}

template <class Tab>
Tab* currentTab() {
    auto* workshop = currentScreen<ScreenWorkshop>();
    return workshop ? dynamic_cast<Tab*>(workshop->tab()) : nullptr;
}

ListCellForge* firstBlueprint() {
    auto* forge = currentTab<TabForge>();
    const auto cells = forge ? forge->cells() : std::vector<ListCellForge*>{};
    return cells.empty() ? nullptr : cells.front();
}

// Gives the player the materials or diamonds that are missing for the price.
void topUp(const CreditList& price) {
    for (const CreditEntry& material : price)
        if (ZBCredits::getCredits(material.name) < material.quantity)
            ZBCredits::setCredits(material.name, material.quantity);
}

void hideShops(const MeterRow& meters) {
    for (ButtonWidget* button : {&meters.energyMeter.iapButton(), &meters.coinsHolder.iapButton(),
                                 &meters.diamondsHolder.iapButton()})
        button->visible = false;
}

// Marks the first cave as explored and moves the balloon there. A new player starts in this cave, before
// seeing the map.
void landOnCave() {
    auto* map = currentScreen<ScreenGame>();
    if (!map) return;
    map->game().visit().landOnEmptySite(kCave);
    map->game().grid().revealBlock(kCave);
    map->game().playerMark().moveTo(map->game().grid().field().positionForCoordinates(kCave));
}

void leaveWorkshopFor(Scenes::Factory next) {
    auto* workshop = currentScreen<ScreenWorkshop>();
    if (!workshop) return;
    workshop->backToScreen = std::move(next);
    workshop->goBack();
}

Rect showAboveDialogue(Node& node) {
    node.visible = true;
    node.alpha = 1;
    const Rect dialogueArea = PopupDialogue::area();
    if (PlayerHud::overlaps(node, dialogueArea)) node.y -= node.contentBounds().bottom() - dialogueArea.y;
    return node.contentBounds();
}

}  // namespace

void TutorialScreens::restrict(ScreenGame2& digSite, Rule rule) {
    if (rule == Rule::kFull) return;
    Hud2& hud = digSite.hud();
    hideShops(hud.meters());
    hud.digSiteInfo().visible = false;
    hud.workshopAlertIcon().visible = false;
    hud.workshopButton().visible = rule == Rule::kWorkshopAllowed || rule == Rule::kConsumablesAllowed;
    hud.consumableHolder().visible = rule == Rule::kConsumablesAllowed;
    if (rule == Rule::kBare)
        hud.exitButton().visible = false;
    else
        hud.exitButton().setState(Hud2::Exit::kLocked);
}

void TutorialScreens::restrict(ScreenGame& map, Rule rule) {
    if (rule == Rule::kFull) return;
    ::Hud& hud = map.hud();
    hideShops(hud.meters());
    for (Node* node :
         std::initializer_list<Node*>{&hud.levelInfo(), &hud.worldButton(), &hud.settingsButton(),
                                      &hud.workshopButton(), &hud.workshopAlertIcon()})
        node->visible = false;
}

void TutorialScreens::restrict(ScreenWorkshop& workshop, Rule rule) {
    if (rule != Rule::kFull) hideShops(workshop.meters());
}

std::optional<Rect> TutorialScreens::targetRect(const Lesson& lesson) {
    auto* digSite = currentScreen<ScreenGame2>();
    auto* workshop = currentScreen<ScreenWorkshop>();
    switch (lesson.target) {
        case Target::kDigSiteCell:
        case Target::kMapCell: {
            constexpr double kSize = 42;
            const auto center = cellPosition(lesson.targetCell);
            if (!center) return {};
            return Rect{center->x - kSize / 2, center->y - kSize / 2, kSize, kSize};
        }
        case Target::kExit:
            if (digSite) return showAboveDialogue(digSite->hud().exitButton());
            break;
        case Target::kWorkshop:
            if (digSite) return showAboveDialogue(digSite->hud().workshopButton());
            break;
        case Target::kHint:
            if (digSite) return digSite->hud().hintButton().contentBounds();
            break;
        case Target::kForgeButton: {
            const auto status = lesson.completedBy == TutorialInput::kCrafted ? Forge::Status::kCraftable
                                                                              : Forge::Status::kCrafting;
            auto* cell = firstBlueprint();
            if (cell && Forge::statusOf(cell->blueprint()) == status) return cell->button().contentBounds();
            break;
        }
        case Target::kForgeTab:
            if (workshop) return workshop->tabButton(WorkshopTab::kForge).contentBounds();
            break;
        case Target::kEquipTab:
            if (workshop) return workshop->tabButton(WorkshopTab::kEquip).contentBounds();
            break;
        case Target::kSecondPick:
            if (auto* equipTab = currentTab<TabEquip>()) return equipTab->equipCell(1).contentBounds();
            break;
        case Target::kEquipButton:
            if (workshop)
                if (auto* popup = dynamic_cast<PopupEquip*>(workshop->popups.peekContent()))
                    return popup->equipButton().contentBounds();
            break;
        case Target::kBackButton:
            if (workshop) return workshop->backButton().contentBounds();
            break;
        case Target::kNone: break;
    }
    return {};
}

std::optional<Rect> TutorialScreens::touchableRect(const Lesson& lesson) {
    const auto target = targetRect(lesson);
    auto* digSite = currentScreen<ScreenGame2>();
    if (!target || !digSite || lesson.target != Target::kDigSiteCell) return target;
    return unite(*target, digSite->game().grid().field().blockAt(lesson.targetCell)->contentBounds());
}

std::optional<Point> TutorialScreens::cellPosition(CellCoord cell) {
    const auto centerIn = [cell](const auto& field) {
        return field.localToContent(field.positionForCoordinates(cell));
    };
    if (auto* digSite = currentScreen<ScreenGame2>()) return centerIn(digSite->game().grid().field());
    if (auto* map = currentScreen<ScreenGame>()) return centerIn(map->game().grid().field());
    return {};
}

std::optional<Point> TutorialScreens::lifeMeterPosition() {
    if (auto* digSite = currentScreen<ScreenGame2>())
        return digSite->hud().meters().lifeMeter.icon().localToContent({});
    return {};
}

std::optional<Point> TutorialScreens::energyMeterPosition() {
    if (auto* map = currentScreen<ScreenGame>())
        return map->hud().meters().energyMeter.icon().localToContent({});
    return {};
}

void TutorialScreens::scrollToCell(CellCoord cell, Callback<void()> onArrival) {
    const auto callBack = [onArrival = std::move(onArrival)](bool) { onArrival(); };
    if (auto* digSite = currentScreen<ScreenGame2>())
        return digSite->game().grid().focusCoordinates(cell, callBack);
    if (auto* map = currentScreen<ScreenGame>()) return map->game().grid().focusCoordinates(cell, callBack);
    callBack(false);
}

bool TutorialScreens::isDone(const Lesson& lesson) {
    if (auto* map = currentScreen<ScreenGame>())
        return lesson.target == Target::kMapCell &&
               map->game().visit().stateAt(lesson.targetCell) != kBlockStateIdle;
    auto* digSite = currentScreen<ScreenGame2>();
    if (!digSite) return false;
    if (lesson.target == Target::kHint)  // done if no hint can be used, for example if everything was found
        return digSite->hud().hintButton().state() != ConsumableButton::State::kReady;
    return lesson.completedBy == TutorialInput::kHintFound &&
           std::ranges::none_of(digSite->game().site().configuration().collectionObjects,
                                [](auto& hidden) { return hidden.contentName == kHintReward; });
}

void TutorialScreens::runStartAction(const Lesson& lesson) {
    if (lesson.digSite != 0) ContinentLevelsManager::setCurrentDigSite(lesson.digSite);
    auto* digSite = currentScreen<ScreenGame2>();
    switch (lesson.startAction) {
        case StartAction::kGiveMaterials:
            if (auto* cell = firstBlueprint()) {
                topUp(Forge::materialsFor(cell->blueprint()));
                cell->updateStatus();
            }
            break;
        case StartAction::kPauseCraft:
            topUp(Forge::priceOfHurry());
            if (auto* cell = firstBlueprint()) cell->pauseCraft(kForgingTime);
            break;
        case StartAction::kFinishCraft:
            if (auto* cell = firstBlueprint()) cell->updateToReady();
            break;
        case StartAction::kLandOnCave: landOnCave(); break;
        case StartAction::kShowConsumables:
            if (digSite) showAboveDialogue(digSite->hud().consumableHolder());
            break;
        case StartAction::kGoToDigSite:
            leaveWorkshopFor([] { return std::make_unique<ScreenGame2>(); });
            break;
        case StartAction::kGoToMap: leaveWorkshopFor([] { return std::make_unique<ScreenGame>(); }); break;
        case StartAction::kEnableEnergyCost: EnergyManager::setCostOfAction(1); break;
        default: break;
    }
}

void TutorialScreens::showRipple() {
    auto* map = currentScreen<ScreenGame>();
    if (!map) return;
    const ContinentVisit& visit = map->game().visit();
    if (const auto distance = nearestSiteDistance(visit.continent(), visit.balloonCell()))
        map->game().grid().showRipple(visit.balloonCell(), *distance);
}

bool TutorialScreens::hasPopup() {
    auto* screen = currentScreen<CellMapScreen>();
    return screen && dynamic_cast<Popup*>(screen->popups.peekContent());
}

void TutorialScreens::tap(CellCoord cell) {
    if (auto* digSite = currentScreen<ScreenGame2>()) digSite->game().performAction(cell);
    if (auto* map = currentScreen<ScreenGame>()) map->game().performAction(cell);
}

void TutorialScreens::openSecondPick() {
    auto* equipTab = currentTab<TabEquip>();
    if (!equipTab) return;
    equipTab->equipCell(1).showEquipPopup();
    if (auto* popup = dynamic_cast<PopupEquip*>(currentScreen<ScreenWorkshop>()->popups.peekContent()))
        popup->ignoreBackKey();
}

void TutorialScreens::unlockExit() {
    if (auto* digSite = currentScreen<ScreenGame2>())
        digSite->hud().exitButton().setState(Hud2::Exit::kUnlocked);
}

void TutorialScreens::goToFinalCutScene() {
    if (auto* map = currentScreen<ScreenGame>()) map->goToFinalCutScene();
}
