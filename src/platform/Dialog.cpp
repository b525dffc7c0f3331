#include "platform/Dialog.h"

#include <SDL2/SDL.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <deque>
#include <sstream>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "platform/Timer.h"
#include "platform/Tween.h"

namespace Dialog {

namespace {

Style style;

constexpr Color kCream{1, 0.97f, 0.88f};
constexpr Color kHighlight{1, 1, 0.92f, 0.65f};

constexpr double kWidth = 300;
constexpr double kMargin = 16;
constexpr double kButtonHeight = 32;
constexpr double kGap = 8;

// ms during which a new dialog ignores taps, because they may be meant for the screen below.
constexpr double kReadingTime = 500;

// Also cancels the current touches. Otherwise, a finger that is already down could still drag a map below.
void addDimmedBackground(Group& group, float darkness) {
    Touches::cancelAll();
    const Rect screen = Screen::geometry().visible;
    auto& background = group.add<Rectangle>(
        {.size = {screen.width, screen.height}, .fill = Color{0.1f, 0.04f, 0.1f, darkness}});
    background.moveTo(screen.center());
    background.blockTouches();
}

// If the text is higher than `height`, cuts it and adds "...". Texts from a server can have any length.
void shorten(Text& text, double height) {
    if (text.height() <= height) return;
    const std::string fullText = text.text();
    size_t fits = 0;
    for (size_t tooLong = fullText.size(); tooLong - fits > 1;) {
        const size_t middle = (fits + tooLong) / 2;
        text.setText(fullText.substr(0, middle) + "...");
        (text.height() <= height ? fits : tooLong) = middle;
    }
    const auto isInsideCharacter = [&] {
        return (static_cast<unsigned char>(fullText[fits]) & 0xC0) == 0x80;
    };
    while (fits > 0 && isInsideCharacter()) --fits;
    text.setText(fullText.substr(0, fits) + "...");
}

class Button : public Group {
public:
    Button(const std::string& label, const Gradient& fill, double width, Callback<void()> onTap) {
        name = label;
        add<Rectangle>({.size = {width, kButtonHeight}, .cornerRadius = 9, .fill = style.ink}).y = 2;
        face_ = &add<Group>();
        face_->add<Rectangle>(
            {.size = {width, kButtonHeight}, .cornerRadius = 9, .fill = fill, .outline = {2, style.ink}});
        face_->add<Rectangle>({.size = {width - 18, 1.8}, .cornerRadius = 0.9, .fill = kHighlight}).y =
            4.5 - kButtonHeight / 2;
        auto& text = face_->add<Text>({.text = label, .font = style.font, .size = 14});
        text.tint = style.ink;
        if (text.width() > width - 10) text.setWidth(width - 10);
        onTouch = [this, onTap = std::move(onTap)](const Touch& touch) { return handle(touch, onTap); };
    }

private:
    // Ignores touches that started outside the button, or before the player could read the dialog.
    bool handle(const Touch& touch, const Callback<void()>& onTap) {
        if (touch.phase == Touch::Phase::kBegan && touch.startTime - openTime_ >= kReadingTime)
            Touches::setFocus(touchId_ = touch.id, *this);
        if (touch.id != touchId_) return true;
        const bool isInside = contentBounds().contains(touch.position);
        face_->y = !touch.isOver() && isInside ? 2 : 0;
        if (touch.phase == Touch::Phase::kEnded && isInside) onTap();
        return true;
    }

    const double openTime_ = Clock::frameTimestamp();
    Group* face_;
    std::int64_t touchId_ = 0;  // id of the last touch that the button has accepted; 0: none yet
};

class Panel : public Group {
public:
    explicit Panel(const Params& params) {
        addDimmedBackground(*this, 0.55f);
        Group& box = add<Group>();
        box.moveTo(Screen::geometry().visible.center());

        const auto addText = [&](const std::string& text, double size) -> Text* {
            if (text.empty()) return nullptr;
            auto& line = box.add<Text>({.text = text,
                                        .font = style.font,
                                        .size = size,
                                        .width = kWidth - 2 * kMargin,
                                        .align = Text::Align::kCenter});
            line.tint = style.ink;
            return &line;
        };
        Text* title = addText(params.title, 18);
        Text* message = addText(params.message, 13);

        const auto count = static_cast<double>(params.buttons.size());
        const bool isRow = count <= 2;
        const double buttonsHeight = isRow ? kButtonHeight : count * (kButtonHeight + kGap) - kGap;
        const double availableHeight =
            Screen::geometry().visible.height - 2 * kMargin - 3 * kGap - buttonsHeight;
        if (title) shorten(*title, availableHeight / 3);
        const double titleHeight = title ? title->height() + kGap : 0;
        if (message) shorten(*message, availableHeight - titleHeight);
        const double messageHeight = message ? message->height() + kGap : 0;
        const double height = 2 * kMargin + titleHeight + messageHeight + buttonsHeight;

        auto& background = box.add<Rectangle>(
            {.size = {kWidth, height}, .cornerRadius = 14, .fill = style.box, .outline = {3, style.ink}});
        background.toBack();

        double top = -height / 2 + kMargin;
        if (title) title->y = top + title->height() / 2;
        top += titleHeight;
        if (message) message->y = top + message->height() / 2;
        top += messageHeight + kButtonHeight / 2;

        const double innerWidth = kWidth - 2 * kMargin;
        const double buttonWidth =
            isRow ? (innerWidth - (count - 1) * kGap) / std::max(count, 1.0) : innerWidth;
        for (size_t i = 0; i < params.buttons.size(); ++i) {
            const int number = static_cast<int>(i) + 1;
            auto& button = box.add<Button>(
                params.buttons[i], number == params.secondaryButton ? style.secondaryButton : style.button,
                buttonWidth, [number] { answer(number); });
            const auto index = static_cast<double>(i);
            button.x = isRow ? -innerWidth / 2 + buttonWidth / 2 + index * (buttonWidth + kGap) : 0;
            button.y = isRow ? top : top + index * (kButtonHeight + kGap);
        }
        openingTween_ = Tween::from(
            box, {.xScale = 0.8, .yScale = 0.8, .alpha = 0, .time = kReadingTime, .easing = Easing::outBack});
    }

    std::string_view kind() const override { return "dialog"; }

private:
    Tween openingTween_;
};

// The busy indicator: eight lights in a circle. Their brightness changes, so that the circle seems to rotate.
class BusySpinner : public Group {
public:
    BusySpinner() {
        addDimmedBackground(*this, 0.4f);
        for (size_t i = 0; i < lights_.size(); ++i) {
            const auto angle =
                static_cast<double>(i) * 2 * std::numbers::pi / static_cast<double>(lights_.size());
            lights_[i] = &add<Circle>({.radius = 5, .fill = kCream, .outline = {1.5, style.ink}});
            lights_[i]->moveTo(Screen::geometry().visible.center() +
                               Point{std::sin(angle), -std::cos(angle)} * 22);
        }
        timer_ = ServiceTimer({.duration = 90, .count = kEndlessCount, .onTick = [this] { advance(); }});
        advance();
    }

    std::string_view kind() const override { return "busy"; }

private:
    void advance() {
        step_ = (step_ + 1) % lights_.size();
        for (size_t i = 0; i < lights_.size(); ++i) {
            const size_t ahead = (i + lights_.size() - step_) % lights_.size();
            lights_[i]->alpha =
                std::lerp(0.25, 1, static_cast<double>(ahead) / static_cast<double>(lights_.size() - 1));
        }
    }

    std::array<Circle*, 8> lights_;
    size_t step_ = 0;
    ServiceTimer timer_;
};

std::deque<Params> queue;  // the first dialog is open, the others wait
WeakRef<Panel> panel;
std::weak_ptr<void> busyIndicator;

// Returns whether xdg-open is installed. SDL_OpenURL needs it to open a URL, but reports success even without
// it.
bool canOpenUrls() {
    const char* const path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (::access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
    return false;
}

void showNext() {
    if (queue.empty() || panel) return;  // `style.onAnswer` may have opened a dialog already
    panel = Stage::dialogs().add<Panel>(queue.front());
    style.onOpen();
}

}  // namespace

void setStyle(Style newStyle) { style = std::move(newStyle); }

void show(Params params) {
    queue.push_back(std::move(params));
    if (queue.size() == 1) showNext();
}

const Params* current() { return queue.empty() ? nullptr : &queue.front(); }

void answer(int button) {
    if (queue.empty()) return;
    const Params answered = std::move(queue.front());
    queue.pop_front();
    if (panel) panel->remove();
    style.onAnswer();
    showNext();
    if (answered.onClose) Frame::atEnd([answered, button] { answered.onClose(button); });
}

BusyIndicator showBusyIndicator() {
    if (BusyIndicator existing = busyIndicator.lock()) return existing;
    auto& spinner = Stage::dialogs().add<BusySpinner>();
    spinner.toBack();  // below an open dialog, so that the player can still answer it
    const BusyIndicator indicator(&spinner, [shownSpinner = WeakRef<BusySpinner>(spinner)](void*) {
        if (shownSpinner) shownSpinner->remove();
    });
    busyIndicator = indicator;
    return indicator;
}

bool isBusy() { return !busyIndicator.expired(); }

bool openUrl(const std::string& url) {
    static constexpr std::array kAllowed{
        "http://", "https://", "mailto:", "market://", "itms-apps://", "fb://"};
    const bool isAllowed =
        std::ranges::any_of(kAllowed, [&](const char* start) { return url.starts_with(start); });
    if (!isAllowed) return false;
    const char* display = SDL_GetCurrentVideoDriver();
    if (!display || display == std::string_view("offscreen")) {
        Journal::note("address " + url);
        return true;
    }
    return canOpenUrls() && SDL_OpenURL(url.c_str()) == 0;
}

}  // namespace Dialog
