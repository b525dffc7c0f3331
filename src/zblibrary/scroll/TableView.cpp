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

constexpr double kPressTime = 100;   // ms
constexpr double kSettleTime = 400;  // ms
constexpr double kSpeedTime = 50;    // ms; a frame alone may hold three moves of a steady finger, or none
constexpr double kPullBeyondEnd = 0.5;
constexpr int kSpareRows = 2;

TableView::Params withRows(TableView::Params params) {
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
    : params_(withRows(std::move(params))),
      viewSize_(Screen::geometry().visible.height - checked(params_.top, "TableView: top") -
                checked(params_.bottom, "TableView: bottom")) {
    if (!params_.callback || !(params_.rowSize > 0))
        throw std::invalid_argument("a table needs rows of some height and what they show");
    const Rect& screen = Screen::geometry().visible;
    moveTo({screen.x, screen.y + params_.top});
    list_ = &add<Group>();
    const Rect all{0, 0, screen.width, params_.count * params_.rowSize};
    touchArea_ = &list_->add<TouchArea>(all);
    touchArea_->onTouch = [this](const Touch& touch) { return touchRow(touch); };
    const int inView = static_cast<int>(std::ceil(viewSize_ / params_.rowSize)) + kSpareRows;
    while (std::ssize(rows_) < std::min(inView, params_.count)) addRow();
    drag_.emplace(DragAndFling::Params{.area = list_->add<TouchArea>(all),
                                       .constrainDelta =
                                           [](Point way) {
                                               return Point{0, way.y};
                                           },
                                       .scrollBy = [this](Point step) { return move(step); },
                                       .onEnd = [this](const Touch& touch) { endDrag(touch); }});
    track();
    tracking_ = Frame::onEach([this] { track(); });
}

Rect TableView::box() const { return {0, 0, Screen::geometry().visible.width, viewSize_}; }

// --- Rows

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
    if (row.content) row.content->remove();  // first, since the next one may fail
    row.index = index;
    row.group->y = index * params_.rowSize;
    row.content = &row.group->insert(params_.callback(index));
}

// A row is filled anew only when another one is needed, so that a list that trembles costs nothing.
void TableView::recycle() {
    const int rows = static_cast<int>(rows_.size());
    const double top = -list_->y / params_.rowSize;
    const double bottom = top + viewSize_ / params_.rowSize;
    if (bottom > first_ + rows - 1) first_ = static_cast<int>(std::ceil(bottom)) - rows + 1;
    if (top < first_) first_ = static_cast<int>(std::floor(top));
    first_ = std::clamp(first_, 0, params_.count - rows);
    for (int index = first_; index < first_ + rows; ++index)
        if (Row& row = rows_[index % rows]; row.index != index) fill(row, index);
    highlight();
}

void TableView::highlight() {
    const int shown = pressed_ >= 0 ? pressed_ : selected_;
    for (const Row& row : rows_) {
        if (!row.over) continue;
        row.over->visible = row.index == shown;
        if (row.background) row.background->visible = !row.over->visible;
    }
}

int TableView::rowAt(Point inContent) const {
    const double place = list_->contentToLocal(inContent).y / params_.rowSize;
    return place >= 0 && place < params_.count ? static_cast<int>(place) : -1;
}

double TableView::end() const { return std::min(viewSize_ - params_.count * params_.rowSize, 0.0); }

// --- Touches

bool TableView::touchRow(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan && touchId_ == 0) press(touch);
    if (touch.id != touchId_) return false;
    const Point way = touch.position - touch.start;
    isTap_ = isTap_ && std::abs(way.x) < Drag::kMoveSensitivity && std::abs(way.y) < Drag::kMoveSensitivity;
    if (touch.phase == Touch::Phase::kMoved) {
        pressing_.cancel();
        pressed_ = -1;
        highlight();
    }
    if (touch.isOver()) release(touch);
    return true;
}

void TableView::press(const Touch& touch) {
    Touches::setFocus(touch.id, *touchArea_);
    touchId_ = touch.id;
    isTap_ = true;
    settling_ = {};
    pressing_ = Timer({.duration = kPressTime, .onTick = [this, row = rowAt(touch.position)] {
                           pressed_ = row;
                           highlight();
                       }});
}

void TableView::release(const Touch& touch) {
    touchId_ = 0;
    pressing_.cancel();
    pressed_ = -1;
    bounceBack();
    const int row = rowAt(touch.position);
    const bool isTap = isTap_ && touch.phase == Touch::Phase::kEnded && row >= 0 && row == rowAt(touch.start);
    if (isTap && isSelecting_) selected_ = row;
    highlight();
    if (isTap) params_.onRelease(row);  // last, since it may remove the table
}

// --- Movement

// A finger pulls it only half as far beyond its ends.
Point TableView::move(Point step) {
    settling_ = {};
    const auto stretch = [this](double place, double by) {
        const double inside = std::clamp(place, end(), params_.top);
        return inside + (place - inside) * by;
    };
    list_->y = drag_->isHeld() ? stretch(stretch(list_->y, 1 / kPullBeyondEnd) + step.y, kPullBeyondEnd)
                               : list_->y + step.y;
    recycle();
    if (!drag_->isHeld()) bounceBack();
    return step;
}

void TableView::track() {
    const double now = Clock::frameTimestamp();
    if (track_.empty() || track_.back().time < now) track_.push_back({now, list_->y});
    while (track_.size() > 2 && track_[1].time <= now - kSpeedTime) track_.pop_front();
}

// It goes on as fast as it was at last: a finger that has rested before leaves it there.
void TableView::endDrag(const Touch& touch) {
    const Moment& last = track_.back();
    const Moment& before = *std::ranges::find_if(
        track_, [&](const Moment& each) { return each.time >= std::min(touch.startTime, last.time); });
    if (touch.phase == Touch::Phase::kEnded && last.time > before.time)
        drag_->fling({0, (last.position - before.position) / (last.time - before.time) * Drag::kFriction});
    bounceBack();
}

void TableView::animateTo(double position, double time) {
    drag_->stop();
    settling_ = Tween::to(*list_, {.y = position,
                                   .time = time,
                                   .easing = Easing::outQuad,
                                   .completesOnCancelAll = true,
                                   .onStep = [this](double) { recycle(); }});
}

void TableView::bounceBack() {
    const double spare = end() == 0 ? 0 : params_.rowSize / 2;  // the last row may rest a little higher
    if (list_->y > 0)
        animateTo(0, kSettleTime);
    else if (list_->y < end() - spare)
        animateTo(end(), kSettleTime);
}

void TableView::scrollTo(double offset, double time) { animateTo(std::clamp(-offset, end(), 0.0), time); }
