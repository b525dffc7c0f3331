#include "zblibrary/widgets/TabView.h"

#include <utility>

TabView::TabView(Params params)
    : params_(std::move(params)), contentView_(add<Group>()), buttonView_(add<Group>()) {
    const auto setUp = [](Group& group, const View& view) {
        group.moveTo(view.position);
        if (view.backgroundImage) group.add<Image>(*view.backgroundImage).anchor = {0, 0};
    };
    setUp(contentView_, params_.contentView);
    setUp(buttonView_, params_.buttonView);
    if (params_.contentAbove) contentView_.toFront();

    Point nextPosition;
    for (const Tab& tab : params_.buttons) {
        const int index = static_cast<int>(buttons_.size());
        const auto release = [this, index, sound = tab.sound] {
            if (sound) ZBAudio::playSound(*sound);
            setContentIndex(index);
        };
        const auto withTabStyle = [&](ButtonWidget::Params button, const ButtonStyle& style) {
            button.style = style;
            button.name = tab.name;
            button.label = tab.label;
            return button;
        };
        ButtonWidget::Params normal = withTabStyle(tab.defaultParams, tab.defaultStyle);
        normal.onRelease = release;
        auto& button = buttonView_.add<StateButton<bool>>(
            {.states = {{false, std::move(normal)},
                        {true, withTabStyle(tab.selectedParams, tab.selectedStyle)}},
             .initialState = index == params_.initialContentIndex,
             .position = nextPosition});
        button.anchor = {0, 0};
        buttons_.push_back(&button);
        nextPosition = nextPosition + params_.buttonOffset +
                       (params_.isVertical ? Point{0, button.height()} : Point{button.width(), 0});
    }
    setContentIndex(params_.initialContentIndex);
}

void TabView::setContentIndex(int index) {
    const WeakRef<TabView> self(*this);  // callbacks may remove this view or select another tab
    if (!params_.contentCallback) return;
    const int oldGeneration = generation_;
    auto content = params_.contentCallback(index);
    if (!self || !content || generation_ != oldGeneration) return;
    selectButton(index);
    insertTabViewContent(std::move(content));
}

void TabView::insertTabViewContent(std::unique_ptr<Node> content) {
    const WeakRef<TabView> self(*this);
    const int generation = ++generation_;
    removeTabViewContent();
    if (!self || generation_ != generation) return;
    content_ = contentView_.insert(std::move(content));
    if (!params_.ignoreReferencePoint) content_->anchor = {0, 0};
    content_->moveTo({0, 0});
    params_.onInsert(*content_);
}

void TabView::removeTabViewContent() {
    const auto removed = std::exchange(content_, {});
    if (removed) params_.onRemove(*removed);
    if (removed) removed->remove();
}

// Tabs may overlap: the selected tab is drawn above the others.
void TabView::selectButton(int index) {
    for (size_t i = 0; i < buttons_.size(); ++i) buttons_[i]->setState(static_cast<int>(i) == index);
    if (index >= 0 && index < static_cast<int>(buttons_.size())) button(index).toFront();
}
