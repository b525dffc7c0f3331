// A row of tabs over an area that shows the content of one of them. Contents are made when their tab is
// chosen and gone with the next. Tabs are counted from 0.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Checked.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StateButton.h"

class TabView : public Group {
public:
    struct Tab {
        std::string label;
        ButtonStyle defaultStyle;
        ButtonStyle selectedStyle;
        const SoundInfo* sound = nullptr;
        std::string name;  // for scripts

        // More about the button of each look, such as `onPress`. What is said above counts more.
        ButtonWidget::Params defaultParams{};
        ButtonWidget::Params selectedParams{};
    };
    struct View {
        Point position;
        std::optional<ImageParams> backgroundImage;
    };
    struct Params {
        std::vector<Tab> buttons;
        bool isVertical = false;
        Point buttonOffset;  // between two tabs, besides their size
        View buttonView;
        View contentView;
        bool contentAbove = false;  // over the tabs, where they meet
        // A content keeps its anchor, not its top left corner, in the corner.
        bool ignoreReferencePoint = false;
        int initialContentIndex = 0;

        // Null when there is nothing to show: then nothing changes.
        Callback<std::unique_ptr<Node>(int index)> contentCallback;
        // It is shown; the first one already while the view is made.
        Callback<void(Node& content)> onInsert;
        Callback<void(Node& content)> onRemove;  // about to go
    };
    explicit TabView(Params params);

    void setContentIndex(int index);
    void selectButton(int index);                              // without its content
    void insertTabViewContent(std::unique_ptr<Node> content);  // in place of the one before
    void removeTabViewContent();                               // and shows nothing in its place

    Node* getContent() const { return content_.get(); }
    StateButton<bool>& button(int index) const { return *checkedAt(buttons_, index, 0, "TabView: button"); }

private:
    Params params_;
    Group& contentView_;
    Group& buttonView_;
    std::vector<StateButton<bool>*> buttons_;  // true: selected
    WeakRef<Node> content_;
    int generation_ = 0;  // so far
};
