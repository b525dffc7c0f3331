#include "game/Popups/DialogueText.h"

#include <utility>

namespace {

constexpr double kUpdateTime = 2;  // ms; shorter than a frame, so each frame adds a letter

bool isContinuationByte(char byte) { return (byte & 0xC0) == 0x80; }  // in UTF-8

}  // namespace

DialogueText::DialogueText(const Params& line) : LineSpacedText({.line = line}) { anchor = {}; }

void DialogueText::setDialogueText(std::string text, Callback<void()> callback) {
    text_ = std::move(text);
    callback_ = std::move(callback);
    shownBytes_ = 0;
    isFast_ = false;
    setText("");
    typeNext();
}

void DialogueText::finish() {
    setFastTextSpeed();
    typeNext();
}

void DialogueText::typeNext() {
    if (shownBytes_ < text_.size()) {
        do ++shownBytes_;
        while (shownBytes_ < text_.size() && (isFast_ || isContinuationByte(text_[shownBytes_])));
        setText(std::string_view(text_).substr(0, shownBytes_));
        if (!isFast_)
            return timers.start("kUpdateTextTimer",
                                {.duration = kUpdateTime, .onTick = [this] { typeNext(); }});
    }
    timers.cancel("kUpdateTextTimer");
    std::exchange(callback_, {})();
}
