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

Style look;

constexpr Color kCream{1, 0.97f, 0.88f};
constexpr Color kGlint{1, 1, 0.92f, 0.65f};

constexpr double kWidth = 300;
constexpr double kMargin = 16;
constexpr double kButtonHeight = 32;
constexpr double kGap = 8;

// ms during which a new dialog ignores taps, because they may be meant for the screen below.
constexpr double kReadingTime = 500;

// Darkens the screen below and blocks touches on it. Also cancels the current touches.
void addCurtain(Group& group, float darkness) {
    Touches::cancelAll();
    const Rect screen = Screen::geometry().visible;
    auto& curtain = group.add<Rectangle>(
        {.size = {screen.width, screen.height}, .fill = Color{0.1f, 0.04f, 0.1f, darkness}});
    curtain.moveTo(screen.center());
    curtain.blockTouches();
}

// Cuts a text that is too high and adds "...": texts from a server can have any length.
void shorten(Text& text, double height) {
    if (text.height() <= height) return;
    const std::string all = text.text();
    size_t fits = 0;
    for (size_t tooLong = all.size(); tooLong - fits > 1;) {
        const size_t middle = (fits + tooLong) / 2;
        text.setText(all.substr(0, middle) + "...");
        (text.height() <= height ? fits : tooLong) = middle;
    }
    const auto isInsideLetter = [&] { return (static_cast<unsigned char>(all[fits]) & 0xC0) == 0x80; };
    while (fits > 0 && isInsideLetter()) --fits;
    text.setText(all.substr(0, fits) + "...");
}

class Button : public Group {
public:
    Button(const std::string& label, const Gradient& fill, double width, Callback<void()> onTap) {
        name = label;
        add<Rectangle>({.size = {width, kButtonHeight}, .cornerRadius = 9, .fill = look.ink}).y = 2;
        face_ = &add<Group>();
        face_->add<Rectangle>(
            {.size = {width, kButtonHeight}, .cornerRadius = 9, .fill = fill, .outline = {2, look.ink}});
        face_->add<Rectangle>({.size = {width - 18, 1.8}, .cornerRadius = 0.9, .fill = kGlint}).y =
            4.5 - kButtonHeight / 2;
        auto& text = face_->add<Text>({.text = label, .font = look.font, .size = 14});
        text.tint = look.ink;
        if (text.width() > width - 10) text.setWidth(width - 10);
        onTouch = [this, onTap = std::move(onTap)](const Touch& touch) { return follow(touch, onTap); };
    }

private:
    // Ignores touches that started outside the button, or before the player could read the dialog.
    bool follow(const Touch& touch, const Callback<void()>& onTap) {
        if (touch.phase == Touch::Phase::kBegan && touch.startTime - shown_ >= kReadingTime)
            Touches::setFocus(touch_ = touch.id, *this);
        if (touch.id != touch_) return true;
        const bool isInside = contentBounds().contains(touch.position);
        face_->y = !touch.isOver() && isInside ? 2 : 0;
        if (touch.phase == Touch::Phase::kEnded && isInside) onTap();
        return true;
    }

    const double shown_ = Clock::frameTimestamp();
    Group* face_;
    std::int64_t touch_ = 0;  // the last touch that started on the button
};

class Panel : public Group {
public:
    explicit Panel(const Params& params) {
        addCurtain(*this, 0.55f);
        Group& box = add<Group>();
        box.moveTo(Screen::geometry().visible.center());

        const auto write = [&](const std::string& text, double size) -> Text* {
            if (text.empty()) return nullptr;
            auto& line = box.add<Text>({.text = text,
                                        .font = look.font,
                                        .size = size,
                                        .width = kWidth - 2 * kMargin,
                                        .align = Text::Align::kCenter});
            line.tint = look.ink;
            return &line;
        };
        Text* title = write(params.title, 18);
        Text* message = write(params.message, 13);

        const auto count = static_cast<double>(params.buttons.size());
        const bool isRow = count <= 2;
        const double buttonsHeight = isRow ? kButtonHeight : count * (kButtonHeight + kGap) - kGap;
        const double room = Screen::geometry().visible.height - 2 * kMargin - 3 * kGap - buttonsHeight;
        if (title) shorten(*title, room / 3);
        const double titleHeight = title ? title->height() + kGap : 0;
        if (message) shorten(*message, room - titleHeight);
        const double messageHeight = message ? message->height() + kGap : 0;
        const double height = 2 * kMargin + titleHeight + messageHeight + buttonsHeight;

        auto& paper = box.add<Rectangle>(
            {.size = {kWidth, height}, .cornerRadius = 14, .fill = look.box, .outline = {3, look.ink}});
        paper.toBack();

        double top = -height / 2 + kMargin;
        if (title) title->y = top + title->height() / 2;
        top += titleHeight;
        if (message) message->y = top + message->height() / 2;
        top += messageHeight + kButtonHeight / 2;

        const double wide = kWidth - 2 * kMargin;
        const double buttonWidth = isRow ? (wide - (count - 1) * kGap) / std::max(count, 1.0) : wide;
        for (size_t i = 0; i < params.buttons.size(); ++i) {
            const int number = static_cast<int>(i) + 1;
            auto& button = box.add<Button>(
                params.buttons[i], number == params.secondaryButton ? look.secondaryButton : look.button,
                buttonWidth, [number] { answer(number); });
            const auto place = static_cast<double>(i);
            button.x = isRow ? -wide / 2 + buttonWidth / 2 + place * (buttonWidth + kGap) : 0;
            button.y = isRow ? top : top + place * (kButtonHeight + kGap);
        }
        appearing_ = Tween::from(
            box, {.xScale = 0.8, .yScale = 0.8, .alpha = 0, .time = kReadingTime, .easing = Easing::outBack});
    }

    std::string_view kind() const override { return "dialog"; }

private:
    Tween appearing_;
};

// Eight lights that follow each other around a circle.
class BusySign : public Group {
public:
    BusySign() {
        addCurtain(*this, 0.4f);
        for (size_t i = 0; i < lights_.size(); ++i) {
            const auto angle =
                static_cast<double>(i) * 2 * std::numbers::pi / static_cast<double>(lights_.size());
            lights_[i] = &add<Circle>({.radius = 5, .fill = kCream, .outline = {1.5, look.ink}});
            lights_[i]->moveTo(Screen::geometry().visible.center() +
                               Point{std::sin(angle), -std::cos(angle)} * 22);
        }
        turning_ = ServiceTimer({.duration = 90, .count = kEndlessCount, .onTick = [this] { turn(); }});
        turn();
    }

    std::string_view kind() const override { return "busy"; }

private:
    void turn() {
        step_ = (step_ + 1) % lights_.size();
        for (size_t i = 0; i < lights_.size(); ++i) {
            const size_t ahead = (i + lights_.size() - step_) % lights_.size();
            lights_[i]->alpha =
                std::lerp(0.25, 1, static_cast<double>(ahead) / static_cast<double>(lights_.size() - 1));
        }
    }

    std::array<Circle*, 8> lights_;
    size_t step_ = 0;
    ServiceTimer turning_;
};

std::deque<Params> waiting;  // the first one is shown
WeakRef<Panel> panel;
std::weak_ptr<void> covering;

// SDL_OpenURL reports success even if xdg-open is missing.
bool canOpenAddresses() {
    const char* const path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (::access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
    return false;
}

void showFirst() {
    if (waiting.empty() || panel) return;  // `onAnswer` may have opened a dialog already
    panel = Stage::dialogs().add<Panel>(waiting.front());
    look.onOpen();
}

}  // namespace

void setStyle(Style newLook) { look = std::move(newLook); }

void show(Params params) {
    waiting.push_back(std::move(params));
    if (waiting.size() == 1) showFirst();
}

const Params* current() { return waiting.empty() ? nullptr : &waiting.front(); }

void answer(int button) {
    if (waiting.empty()) return;
    const Params answered = std::move(waiting.front());
    waiting.pop_front();
    if (panel) panel->remove();
    look.onAnswer();
    showFirst();
    if (answered.onClose) Frame::atEnd([answered, button] { answered.onClose(button); });
}

BusyIndicator showBusyIndicator() {
    if (BusyIndicator known = covering.lock()) return known;
    auto& sign = Stage::dialogs().add<BusySign>();
    sign.toBack();  // an open dialog must stay usable
    const BusyIndicator fresh(&sign, [shown = WeakRef<BusySign>(sign)](void*) {
        if (shown) shown->remove();
    });
    covering = fresh;
    return fresh;
}

bool isBusy() { return !covering.expired(); }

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
    return canOpenAddresses() && SDL_OpenURL(url.c_str()) == 0;
}

}  // namespace Dialog
