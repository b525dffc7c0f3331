#include "zblibrary/scroll/TableView.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/TouchArea.h"
#include "zblibrary/scroll/Drag.h"

namespace {

constexpr double kPressTime = 100;      // ms
constexpr double kSlowestGlide = 0.01;  // units a ms
constexpr double kSettleTime = 400;     // ms
constexpr double kPullBeyondEnd = 0.5;
constexpr int kSpareRows = 2;

}  // namespace

TableView::TableView(Params params)
    : params_(std::move(params)),
      viewSize_(Screen::geometry().visible.height - params_.top - params_.bottom) {
    if (!params_.callback || params_.rowSize <= 0)
        throw std::invalid_argument("a table needs rows of some height and what they show");
    const Rect& screen = Screen::geometry().visible;
    moveTo({screen.x, screen.y + params_.top});
    touchArea_ = &add<TouchArea>(Rect{0, -params_.top, screen.width, screen.height});
    touchArea_->onTouch = [this](const Touch& touch) { return handle(touch); };
    list_ = &add<Group>();
    const int inView = static_cast<int>(std::ceil(viewSize_ / params_.rowSize)) + kSpareRows;
    while (std::ssize(rows_) < std::min(inView, params_.count)) addRow();
}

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
    if (Node* old = std::exchange(row.content, nullptr)) old->remove();  // the next one may fail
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

bool TableView::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan && touch_ == 0 && rowAt(touch.position) >= 0) press(touch);
    if (touch.id != touch_) return false;
    const Point way = touch.position - touch.start;
    isTap_ = isTap_ && std::abs(way.x) < Drag::kMoveSensitivity && std::abs(way.y) < Drag::kMoveSensitivity;
    if (touch.phase == Touch::Phase::kMoved) {
        pressing_.cancel();
        pressed_ = -1;
        drag(touch.position.y - std::exchange(finger_, touch.position.y));
    }
    if (touch.isOver()) release(touch);
    return true;
}

void TableView::press(const Touch& touch) {
    Touches::setFocus(touch.id, *touchArea_);
    touch_ = touch.id;
    finger_ = touch.position.y;
    isTap_ = true;
    settling_ = {};
    speed_ = 0;
    lastTime_ = Clock::now();
    lastPlace_ = list_->y;
    moving_ = Frame::onEach([this] { track(); });
    pressing_ = Timer({.duration = kPressTime, .onTick = [this, row = rowAt(touch.position)] {
                           pressed_ = row;
                           highlight();
                       }});
}

void TableView::release(const Touch& touch) {
    touch_ = 0;
    pressing_.cancel();
    pressed_ = -1;
    lastTime_ = Clock::now();
    moving_ = Frame::onEach([this] { glide(); });
    const int row = rowAt(touch.position);
    const bool isTap = isTap_ && touch.phase == Touch::Phase::kEnded && row >= 0 && row == rowAt(touch.start);
    if (isTap && isSelecting_) selected_ = row;
    highlight();
    if (isTap && params_.onRelease) params_.onRelease(row);  // last, since it may remove the table
}

// --- Movement

void TableView::drag(double way) {
    const bool isBeyond = list_->y > params_.top || list_->y < end();
    list_->y += isBeyond ? way * kPullBeyondEnd : way;
    recycle();
}

void TableView::track() {
    const double time = Clock::now() - std::exchange(lastTime_, Clock::now());
    const double way = list_->y - std::exchange(lastPlace_, list_->y);
    if (time > 0) speed_ = way / time;
}

void TableView::glide() {
    const double time = Clock::now() - std::exchange(lastTime_, Clock::now());
    const bool isSlow = std::abs(speed_) < kSlowestGlide;
    speed_ = isSlow ? 0 : speed_ * Drag::kFriction;
    list_->y += speed_ * time;
    recycle();
    // The last row may rest a little above the end of the view.
    const bool isShort = end() == 0;
    if (list_->y > 0)
        settle(0, kSettleTime);
    else if (list_->y < end() - (isShort ? 0 : params_.rowSize / 2))
        settle(end(), kSettleTime);
    else if (isSlow)
        moving_.end();
}

void TableView::settle(double place, double time) {
    moving_.end();
    settling_ = Tween::to(
        *list_,
        {.y = place, .time = time, .easing = Easing::outQuad, .onStep = [this](double) { recycle(); }});
}

void TableView::scrollTo(double place, double time) { settle(std::clamp(-place, end(), 0.0), time); }
