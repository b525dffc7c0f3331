#include "zblibrary/controls/TextField.h"

#include <algorithm>
#include <utility>

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"

namespace {

constexpr double kLineHeight = 1.3;  // multiple of the font size

bool isSpace(char letter) { return letter == ' ' || letter == '\t' || letter == '\r'; }

// Splits a paragraph where a line may wrap. Each word includes the hyphens and white space after it.
std::vector<std::string> wordsOf(const std::string& paragraph) {
    std::vector<std::string> words;
    size_t index = 0;
    const auto skip = [&](auto&& matches) {
        while (index < paragraph.size() && matches(paragraph[index])) ++index;
    };
    skip(isSpace);
    while (index < paragraph.size()) {
        const size_t start = index;
        const auto isHyphen = [](char letter) { return letter == '-'; };
        skip(isHyphen);  // lines don't wrap after a hyphen at the start of a word, such as in "-5"
        skip([&](char letter) { return !isSpace(letter) && !isHyphen(letter); });
        skip(isHyphen);
        skip(isSpace);
        words.push_back(paragraph.substr(start, index - start));
    }
    return words;
}

bool fits(const WrappedTextParams& params, const std::string& line) {
    return Text({.text = line, .font = params.font, .size = params.size}).width() <= params.width;
}

std::vector<std::string> linesOf(const WrappedTextParams& params) {
    std::vector<std::string> lines;
    for (size_t start = 0; start < params.text.size();) {
        const size_t end = std::min(params.text.find('\n', start), params.text.size());
        std::string line;
        for (const std::string& word : wordsOf(params.text.substr(start, end - start))) {
            if (!line.empty() && !fits(params, line + word)) lines.push_back(std::exchange(line, {}));
            line += word;
        }
        if (!line.empty()) lines.push_back(std::move(line));
        start = end + 1;
    }
    return lines;
}

std::string truncate(size_t length, std::string text) {
    if (text.size() <= length) return text;
    while (length > 0 && (static_cast<unsigned char>(text[length]) & 0xc0) == 0x80) --length;
    return text.substr(0, length);
}

}  // namespace

std::unique_ptr<Group> autoWrappedText(const WrappedTextParams& params) {
    auto group = std::make_unique<Group>();
    const std::vector<std::string> lines = linesOf(params);
    const double step = kLineHeight * params.size;
    const double heightAboveLastLine = step * static_cast<double>(std::max<size_t>(lines.size(), 1) - 1);
    auto& background = group->add<Rectangle>(
        {.size = {params.width, 2 * params.size + heightAboveLastLine}, .fill = params.backgroundColor});
    background.y = -heightAboveLastLine / 2;
    double y = -heightAboveLastLine;
    for (const std::string& line : lines) {
        Text& text = group->add<Text>(
            {.text = line,
             .font = params.font,
             .size = params.size,
             .width = fits(params, line) ? params.width : 0,  // 0: don't wrap a single word that is too long
             .align = params.align});
        text.tint = params.color;
        text.y = std::exchange(y, y + step);
    }
    return group;
}

TextField::TextField(Params params) : params_(std::move(params)) {
    moveTo(params_.position);
    updateText();
    if (ZBDevices::platform().winphone) return;
    onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) {
            Touches::setFocus(touch.id, *this);  // to receive kCancelled when a list takes over the touch
            openInput();
        }
        if (touch.phase == Touch::Phase::kCancelled) closeInput();
        return true;
    };
}

Rect TextField::linesRect() const { return textArea_->children().front()->contentBounds(); }

void TextField::updateText() {
    if (textArea_) textArea_->remove();
    textArea_ = insert(autoWrappedText(params_.text));
    textArea_->visible = !input_;
}

void TextField::openInput() {
    if (input_) return;
    const WrappedTextParams& text = params_.text;
    input_ = std::make_unique<TextInput>(
        TextInput::Params{.text = text.text,
                          .font = text.font,
                          .size = text.size,
                          .rect = linesRect(),
                          .color = text.color,
                          .onEdit = [this](const std::string& edited) { edit(edited); },
                          .onSubmit = [this] { closeInput(); }});
    textArea_->visible = false;
    auto& outside = Stage::top().add<TouchArea>(Screen::geometry().visible);
    outside.onTouch = [field = WeakRef<TextField>(this)](const Touch& touch) {
        if (field && touch.phase == Touch::Phase::kBegan) field->closeInput();
        return true;
    };
    outsideArea_ = outside;
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] { closeInput(); });
}

void TextField::closeInput() {
    input_.reset();
    backKey_.cancel();
    if (outsideArea_) outsideArea_->remove();
    if (textArea_) textArea_->visible = true;
}

void TextField::setText(const std::string& text) {
    params_.text.text = truncate(params_.maxLength, text);
    if (input_ && input_->text() != params_.text.text) input_->setText(params_.text.text);
    updateText();
    if (input_) input_->setRect(linesRect());
}

void TextField::edit(const std::string& text) {
    if (text.find('\n') != std::string::npos) return closeInput();
    setText(text);
    params_.callback(params_.text.text);
}
