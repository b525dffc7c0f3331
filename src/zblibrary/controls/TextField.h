// A text that the player can edit. Tapping it opens a text input.
#pragma once

#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Text.h"
#include "platform/TextInput.h"

struct WrappedTextParams {
    std::string text;
    std::string font;
    double size = 12;
    Color color;
    double width = 100;
    Text::Align align = Text::Align::kCenter;
    Color backgroundColor{0, 0, 0, 0};
};

// Creates a text on a background. Lines wrap after white space and hyphens; empty lines are skipped. The last
// line is centred on the origin, with the others above it.
std::unique_ptr<Group> autoWrappedText(const WrappedTextParams& params);

class TextField : public Group {
public:
    struct Params {
        WrappedTextParams text;
        Point position;
        size_t maxLength = std::numeric_limits<size_t>::max();  // bytes; a UTF-8 character is never split
        Callback<void(const std::string& text)> callback;       // called after every edit by the player
    };
    explicit TextField(Params params);
    ~TextField() override { closeInput(); }

    const std::string& text() const { return params_.text.text; }
    void setText(const std::string& text);  // doesn't call `callback`

    // Opens the text input, like a tap on the field. The input closes when the player taps anywhere, or
    // presses return or the back key. It also closes if the touch that opened it is cancelled, for example
    // because a list that contains the field starts to scroll.
    void openInput();
    void closeInput();
    bool isEditing() const { return input_ != nullptr; }

    std::string_view kind() const override { return "text field"; }

private:
    Rect linesRect() const;  // area for the text input, in content units
    void updateText();
    void edit(const std::string& text);

    Params params_;
    WeakRef<Group> textArea_;
    WeakRef<Node> outsideArea_;  // covers the screen; tapping it closes the input
    Subscription backKey_;
    std::unique_ptr<TextInput> input_;
};
