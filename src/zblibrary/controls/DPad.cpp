#include "zblibrary/controls/DPad.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/TouchArea.h"

DPad::DPad(const Params& params)
    : holdDelayTime_(params.holdDelayTime), holdRefreshTime_(params.holdRefreshTime) {
    const Size content = Screen::content();
    moveTo(params.position.value_or(Point{content.width / 2 - 160, content.height / 2 + 75}));
    if (params.center) add<Image>(*params.center);
    for (const auto& [direction, button] : {std::pair{Direction::kLeft, params.left},
                                            {Direction::kUp, params.up},
                                            {Direction::kRight, params.right},
                                            {Direction::kDown, params.down}}) {
        if (button.defaultFrame.empty()) continue;
        if (button.overFrame.empty()) throw std::invalid_argument("DPad: a button has no overFrame");
        const auto addImage = [&](const std::string& frame, bool isShown) {
            Image& image = add<Image>(
                ImageParams{.image = button.sheet.empty() ? params.sheet : button.sheet, .frame = frame});
            image.moveTo(button.offset);
            image.visible = isShown;
            return &image;
        };
        buttons_[static_cast<size_t>(direction)] = {addImage(button.defaultFrame, true),
                                                    addImage(button.overFrame, false)};
    }
    const Rect imagesRect = box();
    const double padding = params.padding;
    add<TouchArea>(Rect{imagesRect.x - padding, imagesRect.y - padding, imagesRect.width + 2 * padding,
                        imagesRect.height + 2 * padding});
    onTouch = [this](const Touch& touch) {
        handle(touch);
        return true;
    };
}

// Returns the direction in which the finger is farthest from the centre, relative to the size of the pad.
// Returns nullopt outside the pad, or if there is no button in this direction.
std::optional<DPad::Direction> DPad::buttonAt(Point content) const {
    const Point finger = contentToLocal(content);
    const Rect bounds = box();
    if (!bounds.contains(finger)) return std::nullopt;
    const double right = finger.x / std::max(-bounds.x, bounds.right());
    const double down = finger.y / std::max(-bounds.y, bounds.bottom());
    const double distances[] = {-down, right, down, -right};  // indexed by Direction
    const auto furthest = static_cast<size_t>(std::ranges::max_element(distances) - distances);
    return buttons_[furthest].released ? std::optional(static_cast<Direction>(furthest)) : std::nullopt;
}

void DPad::handle(const Touch& touch) {
    using Phase = DPadEvent::Phase;
    // Take the focus even if the finger came down outside the pad and then moved onto it. Otherwise, the pad
    // wouldn't notice when the finger leaves it again, and the button would stay pressed.
    if (!touch.isOver()) Touches::setFocus(touch.id, *this);
    const auto entry = std::ranges::find(touches_, touch.id, &Touch::id);
    const bool isLatest = entry == touches_.end() || entry + 1 == touches_.end();
    if (touch.isOver())
        std::erase_if(touches_, [&](const Touch& each) { return each.id == touch.id; });
    else if (entry == touches_.end())
        touches_.push_back(touch);
    else
        *entry = touch;
    if (!isLatest) return;

    const auto button = touches_.empty() ? std::nullopt : buttonAt(touches_.back().position);
    const bool hasBegun = touch.phase == Touch::Phase::kBegan;
    if (button && button == pressed_ && !hasBegun) {
        if (!touch.isOver()) announce(Phase::kMoved, button);
        return;
    }
    const WeakRef<DPad> self(this);
    if (pressed_ && isPressAnnounced_) announce(Phase::kReleased, pressed_);
    if (!self) return;
    if (touches_.empty()) return pressButton({});  // the listener may have cancelled this touch
    pressButton(button);
    if (button || hasBegun) announce(Phase::kPressed, button);
}

void DPad::pressButton(std::optional<Direction> button) {
    if (button && !buttons_[static_cast<size_t>(*button)].released) button.reset();
    pressed_ = button;
    if (!button) isPressAnnounced_ = false;
    for (size_t i = 0; i < buttons_.size(); ++i) {
        if (!buttons_[i].released) continue;
        const bool isPressed = button && static_cast<size_t>(*button) == i;
        buttons_[i].released->visible = !isPressed;
        buttons_[i].pressed->visible = isPressed;
    }
    repeatTimer_.cancel();
    if (!button || !holdDelayTime_) return;
    repeatTimer_ = Timer({.duration = *holdDelayTime_, .onTick = [this] {
                              repeatTimer_ = Timer(
                                  {.duration = holdRefreshTime_, .count = kEndlessCount, .onTick = [this] {
                                       announce(DPadEvent::Phase::kPressed, pressed_);
                                   }});
                          }});
}

void DPad::announce(DPadEvent::Phase phase, std::optional<Direction> button) {
    isPressAnnounced_ = phase != DPadEvent::Phase::kReleased && button;
    ZBNotification::announce(*this, kDPadEvent, {.phase = phase, .target = this, .button = button});
}
