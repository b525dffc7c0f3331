// A text that the player can change: a tap opens a box to type in.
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

// Lines over a background. They break after white space and after hyphens, which stay at the end of the line;
// empty lines are left out. The last line stands on the origin, the others above it.
std::unique_ptr<Group> autoWrappedText(const WrappedTextParams& params);

class TextField : public Group {
public:
    struct Params {
        WrappedTextParams text;
        Point position;
        size_t maxLength = std::numeric_limits<size_t>::max();  // bytes; no character is cut in two
        Callback<void(const std::string& text)> callback;       // after every edit
    };
    explicit TextField(Params params);
    ~TextField() override { closeInput(); }

    const std::string& text() const { return params_.text.text; }
    void setText(const std::string& text);  // without a word to `callback`

    // What a tap does. The back key closes the box, too, and so does a tap that becomes a drag.
    void openInput();
    void closeInput();
    bool isEditing() const { return input_ != nullptr; }

    std::string_view kind() const override { return "text field"; }

private:
    Rect linesRect() const;  // content units
    void updateText();
    void edit(const std::string& text);

    Params params_;
    WeakRef<Group> textArea_;
    WeakRef<Node> outsideArea_;  // takes the tap that closes the box
    Subscription backKey_;
    std::unique_ptr<TextInput> input_;
};
