#include "zblibrary/scroll/TableView.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/TouchArea.h"
#include "zblibrary/widgets/StyledText.h"

namespace {

constexpr double kHighlightDelay = 100;  // ms; so that the start of a drag doesn't highlight a row
constexpr double kBounceTime = 400;      // ms
// In ms. The speed at the release is measured over this time. A single frame is too short: even if the finger
// moves steadily, a frame may contain three movements or none.
constexpr double kSpeedMeasuringTime = 50;
constexpr double kOverscrollFactor = 0.5;
constexpr int kSpareRows = 2;

TableView::Params withTextRows(TableView::Params params) {
    if (params.callback || params.count > 0) return params;
    params.count = static_cast<int>(params.data.size());
    params.callback = [data = std::move(params.data)](int index) {
        return std::make_unique<StyledText>(
            StyledText::Params{.label = data[index], .position = {20, 24}, .anchor = {0, 0.5}});
    };
    return params;
}

}  // namespace

TableView::TableView(Params params)
    : params_(withTextRows(std::move(params))),
      viewSize_(Screen::geometry().visible.height - checked(params_.top, "TableView: top") -
                checked(params_.bottom, "TableView: bottom")) {
    if (!params_.callback || !(params_.rowSize > 0))
        throw std::invalid_argument("TableView: callback or data is missing, or rowSize isn't positive");
    const Rect& screen = Screen::geometry().visible;
    moveTo({screen.x, screen.y + params_.top});
    list_ = &add<Group>();
    const Rect all{0, 0, screen.width, params_.count * params_.rowSize};
    touchArea_ = &list_->add<TouchArea>(all);
    touchArea_->onTouch = [this](const Touch& touch) { return touchRow(touch); };
    const int rowCount = static_cast<int>(std::ceil(viewSize_ / params_.rowSize)) + kSpareRows;
    while (std::ssize(rows_) < std::min(rowCount, params_.count)) addRow();
    drag_.emplace(DragAndFling::Params{.area = list_->add<TouchArea>(all),
                                       .constrainDelta =
                                           [](Point delta) {
                                               return Point{0, delta.y};
                                           },
                                       .scrollBy = [this](Point step) { return scrollBy(step); },
                                       .onEnd = [this](const Touch& touch) { endDrag(touch); }});
    recordPosition();
    frameSubscription_ = Frame::onEach([this] { recordPosition(); });
}

Rect TableView::box() const { return {0, 0, Screen::geometry().visible.width, viewSize_}; }

void TableView::addRow() {
    const int index = static_cast<int>(rows_.size());
    Row row{.index = index, .group = &list_->add<Group>()};
    const auto addImage = [&](const ImageParams& image) -> Node* {
        if (image.image.empty()) return nullptr;
        Node& node = row.group->add<Image>(image);
        node.anchor = {0, 0};
        node.x = params_.offsetX;
        return &node;
    };
    if (params_.backgroundColor)
        row.group
            ->add<Rectangle>({.size = {Screen::geometry().visible.width, params_.rowSize},
                              .fill = *params_.backgroundColor})
            .anchor = {0, 0};
    row.background = addImage(params_.background);
    row.over = addImage(params_.over);
    if (row.over) row.over->visible = false;
    fill(rows_.emplace_back(row), index);
}

void TableView::fill(Row& row, int index) {
    if (row.content) row.content->remove();  // first: if the callback throws, the old content must not stay
    row.index = index;
    row.group->y = index * params_.rowSize;
    row.content = &row.group->insert(params_.callback(index));
}

// Fills rows that have left the view with the content of rows that come into view. Other rows keep their
// content, so small movements back and forth create nothing new.
void TableView::recycle() {
    const int rows = static_cast<int>(rows_.size());
    const double top = -list_->y / params_.rowSize;
    const double bottom = top + viewSize_ / params_.rowSize;
    if (bottom > firstRow_ + rows - 1) firstRow_ = static_cast<int>(std::ceil(bottom)) - rows + 1;
    if (top < firstRow_) firstRow_ = static_cast<int>(std::floor(top));
    firstRow_ = std::clamp(firstRow_, 0, params_.count - rows);
    for (int index = firstRow_; index < firstRow_ + rows; ++index)
        if (Row& row = rows_[index % rows]; row.index != index) fill(row, index);
    highlight();
}

void TableView::highlight() {
    const int shown = pressedRow_ >= 0 ? pressedRow_ : selectedRow_;
    for (const Row& row : rows_) {
        if (!row.over) continue;
        row.over->visible = row.index == shown;
        if (row.background) row.background->visible = !row.over->visible;
    }
}

int TableView::rowAt(Point inContent) const {
    const double row = list_->contentToLocal(inContent).y / params_.rowSize;
    return row >= 0 && row < params_.count ? static_cast<int>(row) : -1;
}

double TableView::endPosition() const { return std::min(viewSize_ - params_.count * params_.rowSize, 0.0); }

bool TableView::touchRow(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan && touchId_ == 0) press(touch);
    if (touch.id != touchId_) return false;
    const Point delta = touch.position - touch.start;
    isTap_ =
        isTap_ && std::abs(delta.x) < Drag::kMoveSensitivity && std::abs(delta.y) < Drag::kMoveSensitivity;
    if (touch.phase == Touch::Phase::kMoved) {
        highlightTimer_.cancel();
        pressedRow_ = -1;
        highlight();
    }
    if (touch.isOver()) release(touch);
    return true;
}

void TableView::press(const Touch& touch) {
    Touches::setFocus(touch.id, *touchArea_);
    touchId_ = touch.id;
    isTap_ = true;
    scrollTween_ = {};
    highlightTimer_ = Timer({.duration = kHighlightDelay, .onTick = [this, row = rowAt(touch.position)] {
                                 pressedRow_ = row;
                                 highlight();
                             }});
}

void TableView::release(const Touch& touch) {
    touchId_ = 0;
    highlightTimer_.cancel();
    pressedRow_ = -1;
    bounceBack();
    const int row = rowAt(touch.position);
    const bool isTap = isTap_ && touch.phase == Touch::Phase::kEnded && row >= 0 && row == rowAt(touch.start);
    if (isTap && isSelecting_) selectedRow_ = row;
    highlight();
    if (isTap) params_.onRelease(row);  // last, because the callback may remove the table
}

// If the player drags the table beyond its end, the rows follow the finger at half speed. Beyond its start,
// they follow at full speed for `top` units, and then at half speed.
Point TableView::scrollBy(Point step) {
    scrollTween_ = {};
    const auto scaleOverscroll = [this](double position, double factor) {
        const double inside = std::clamp(position, endPosition(), params_.top);
        return inside + (position - inside) * factor;
    };
    list_->y = drag_->isHeld() ? scaleOverscroll(scaleOverscroll(list_->y, 1 / kOverscrollFactor) + step.y,
                                                 kOverscrollFactor)
                               : list_->y + step.y;
    recycle();
    if (!drag_->isHeld()) bounceBack();
    return step;
}

void TableView::recordPosition() {
    const double now = Clock::frameTimestamp();
    if (samples_.empty() || samples_.back().time < now) samples_.push_back({now, list_->y});
    while (samples_.size() > 2 && samples_[1].time <= now - kSpeedMeasuringTime) samples_.pop_front();
}

// Lets the table glide almost as fast as it moved just before the release. If the finger was resting, the
// table doesn't glide.
void TableView::endDrag(const Touch& touch) {
    const PositionSample& last = samples_.back();
    const PositionSample& first = *std::ranges::find_if(samples_, [&](const PositionSample& each) {
        return each.time >= std::min(touch.startTime, last.time);
    });
    if (touch.phase == Touch::Phase::kEnded && last.time > first.time)
        drag_->fling({0, (last.position - first.position) / (last.time - first.time) * Drag::kFriction});
    bounceBack();
}

void TableView::animateTo(double position, double time) {
    drag_->stop();
    scrollTween_ = Tween::to(*list_, {.y = position,
                                      .time = time,
                                      .easing = Easing::outQuad,
                                      .completesOnCancelAll = true,
                                      .onStep = [this](double) { recycle(); }});
}

void TableView::bounceBack() {
    const double tolerance =
        endPosition() == 0 ? 0 : params_.rowSize / 2;  // a smaller gap below the last row isn't closed
    if (list_->y > 0)
        animateTo(0, kBounceTime);
    else if (list_->y < endPosition() - tolerance)
        animateTo(endPosition(), kBounceTime);
}

void TableView::scrollTo(double offset, double time) {
    animateTo(std::clamp(-offset, endPosition(), 0.0), time);
}
