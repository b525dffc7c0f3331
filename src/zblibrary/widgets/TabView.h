// A row of tabs, and an area that shows the content of the selected tab. The content is created when its tab
// is selected, and removed when another tab is selected. Tabs are counted from 0.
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
        std::string name;  // scripts (see ScriptPlayer.h) can find the tab by this name

        // Other parameters of the button, such as `onPress`. `style`, `name`, `label` and `position` are
        // ignored.
        ButtonWidget::Params defaultParams{};  // while the tab isn't selected; `onRelease` is ignored, too
        ButtonWidget::Params selectedParams{};
    };
    struct View {
        Point position;
        std::optional<ImageParams> backgroundImage;
    };
    struct Params {
        std::vector<Tab> buttons;
        bool isVertical = false;
        Point buttonOffset;  // from the end of one tab to the start of the next
        View buttonView;
        View contentView;
        bool contentAbove = false;  // draws the content above the tabs where they overlap
        // Which point of the content is at `contentView.position`: its top left corner (false) or its
        // `anchor` (true). No effect on a plain Group, which ignores `anchor`.
        bool ignoreReferencePoint = false;
        int initialContentIndex = 0;

        // Creates the content of a tab. If it returns null, the old tab and its content stay.
        Callback<std::unique_ptr<Node>(int index)> contentCallback;
        // Called after a content was inserted. For the first content, this happens in the constructor.
        Callback<void(Node& content)> onInsert;
        // Called before the TabView removes a content, but not if the TabView itself is removed.
        Callback<void(Node& content)> onRemove;
    };
    explicit TabView(Params params);

    void setContentIndex(int index);
    void selectButton(int index);                              // highlights the tab; the content stays
    void insertTabViewContent(std::unique_ptr<Node> content);  // replaces the current content
    void removeTabViewContent();

    Node* getContent() const { return content_.get(); }
    StateButton<bool>& button(int index) const { return *checkedAt(buttons_, index, 0, "TabView: button"); }

private:
    Params params_;
    Group& contentView_;
    Group& buttonView_;
    std::vector<StateButton<bool>*> buttons_;  // state true: selected
    WeakRef<Node> content_;
    int generation_ = 0;  // number of contents so far, to notice if a callback inserts another one
};
