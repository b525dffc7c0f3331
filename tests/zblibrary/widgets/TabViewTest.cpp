#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "zblibrary/widgets/TabView.h"

namespace {

ButtonStyle styleOfWidth(double width) { return {.look = ButtonStyle::VectorShape{.size = {width, 20}}}; }

struct TabViewTest : testing::Test {
    TabViewTest() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    ~TabViewTest() override {
        Stage::scenes().clear();
        Frame::advance();
    }
    static void tap(Point position) {
        Touches::press(0, position);
        Touches::release(0, position);
    }
    std::string log;
};

}  // namespace

TEST_F(TabViewTest, CreatesTheContentOfTheSelectedTab) {
    const TabView::Tab tab{.defaultStyle = styleOfWidth(50), .selectedStyle = styleOfWidth(50)};
    auto& view = Stage::scenes().add<TabView>(
        {.buttons = {tab, tab, tab},
         .buttonOffset = {10, 0},
         .contentView = {.position = {0, 100}},
         .initialContentIndex = 1,
         .contentCallback = [](int index) -> std::unique_ptr<Node> {
             if (index == 2) return nullptr;
             auto content = std::make_unique<Rectangle>(Rectangle::Params{.size = {30, 30}});
             content->name = std::to_string(index);
             return content;
         },
         .onInsert = [this](Node& content) { log += "+" + content.name; },
         .onRemove = [this](Node& content) { log += "-" + content.name; }});
    EXPECT_EQ(log, "+1");
    EXPECT_EQ(view.getContent()->localToContent({-15, -15}), (Point{0, 100}));
    tap({85, 10});  // already selected
    EXPECT_EQ(log, "+1");
    tap({10, 10});
    EXPECT_EQ(log, "+1-1+0");
    tap({130, 10});  // has no content
    EXPECT_EQ(log, "+1-1+0");
    EXPECT_TRUE(view.button(0).currentState());
    EXPECT_FALSE(view.button(2).currentState());

    auto other = std::make_unique<Rectangle>(Rectangle::Params{.size = {30, 30}});
    other->name = "other";
    view.insertTabViewContent(std::move(other));
    EXPECT_EQ(log, "+1-1+0-0+other");
    EXPECT_EQ(view.getContent()->contentBounds(), (Rect{0, 100, 30, 30}));
    EXPECT_TRUE(view.button(0).currentState());
}

TEST_F(TabViewTest, IsEmptyAfterItsContentIsRemoved) {
    const TabView::Tab tab{.defaultStyle = styleOfWidth(50),
                           .selectedStyle = styleOfWidth(50),
                           .selectedParams = {.onRelease = [this] { log += "again"; }}};
    auto& view = Stage::scenes().add<TabView>(
        {.buttons = {tab}, .contentAbove = true, .ignoreReferencePoint = true, .contentCallback = [](int) {
             return std::make_unique<Rectangle>(Rectangle::Params{.size = {20, 20}, .fill = Color{}});
         }});
    EXPECT_EQ(view.getContent()->localToContent({0, 0}), (Point{0, 0}));
    EXPECT_EQ(view.getContent()->parent(), view.children().back().get());
    view.removeTabViewContent();
    EXPECT_EQ(view.getContent(), nullptr);
    view.removeTabViewContent();
    tap({25, 10});
    EXPECT_EQ(log, "again");
}

TEST_F(TabViewTest, CanBeRemovedInOnRemove) {
    const TabView::Tab tab{.defaultStyle = styleOfWidth(50), .selectedStyle = styleOfWidth(50)};
    for (const bool isPopupClosed : {false, true}) {
        WeakRef<TabView> view;
        view = Stage::scenes().add<TabView>(
            {.buttons = {tab, tab},
             .contentCallback = [](int) { return std::make_unique<Group>(); },
             .onInsert = [this](Node&) { log += "+"; },
             .onRemove = [&](Node& content) { isPopupClosed ? view->remove() : content.remove(); }});
        view->setContentIndex(1);
        EXPECT_EQ(!view, isPopupClosed);
    }
    EXPECT_EQ(log, "+++") << "a removed view inserts nothing";
}
