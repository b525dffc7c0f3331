#include "platform/TextInput.h"

#include <utility>

#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"

namespace {
TextInput* openInput = nullptr;
}

class TextInput::Box : public Group {
public:
    explicit Box(const Params& params) {
        moveTo(params.rect.center());
        text_ = &add<Text>({.text = params.text,
                            .font = params.font,
                            .size = params.size,
                            .width = params.rect.width,
                            .align = Text::Align::kCenter});
        text_->tint = params.color;
    }
    void show(const std::string& text) { text_->setText(text + "|"); }
    std::string_view kind() const override { return "text input"; }

private:
    Text* text_;
};

TextInput::TextInput(Params params) : params_(std::move(params)), box_(Stage::top().add<Box>(params_)) {
    submit();  // submits the input that was open until now
    openInput = this;
    box_->show(params_.text);
}

TextInput::~TextInput() {
    if (box_) box_->remove();
    if (openInput == this) openInput = nullptr;
}

void TextInput::setText(std::string text) {
    params_.text = std::move(text);
    if (box_) box_->show(params_.text);
}

void TextInput::setRect(const Rect& rect) {
    if (box_) box_->moveTo(rect.center());
}

void TextInput::edit(std::string text) {
    setText(std::move(text));
    params_.onEdit(std::string(params_.text));  // a copy, because the listener may destroy this object
}

bool TextInput::isOpen() { return openInput; }

void TextInput::type(std::string_view text) {
    if (openInput) openInput->edit(openInput->params_.text + std::string(text));
}

void TextInput::erase() {
    if (!openInput || openInput->params_.text.empty()) return;
    std::string text = openInput->params_.text;
    const auto isInsideCharacter = [](char byte) {
        return (static_cast<unsigned char>(byte) & 0xc0) == 0x80;
    };
    while (text.size() > 1 && isInsideCharacter(text.back())) text.pop_back();
    text.pop_back();
    openInput->edit(std::move(text));
}

void TextInput::submit() {
    if (openInput) openInput->params_.onSubmit();
}
