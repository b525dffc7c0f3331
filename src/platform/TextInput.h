// A text box above all scenes, in which the player types. To close the text box, destroy the TextInput. Only
// one can be open: when another one opens, `onSubmit` of the first is called and should destroy the first.
#pragma once

#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/WeakRef.h"

class TextInput {
public:
    struct Params {
        std::string text;
        std::string font;
        double size = 12;
        Rect rect;  // content units
        Color color;
        // Called with the whole text after each change by the player. The return key adds a line break.
        Callback<void(const std::string& text)> onEdit;
        Callback<void()> onSubmit;  // called for Enter on the number pad, and when another text box opens
    };
    explicit TextInput(Params params);
    TextInput(const TextInput&) = delete;
    TextInput& operator=(const TextInput&) = delete;
    ~TextInput();

    void setText(std::string text);
    void setRect(const Rect& rect);  // centres the text in `rect`; doesn't change where lines wrap
    const std::string& text() const { return params_.text; }

    // The main loop calls these functions when the player types. They do nothing if no text input is open.
    static bool isOpen();
    static void type(std::string_view text);
    static void erase();  // removes the last character
    static void submit();

private:
    class Box;
    void edit(std::string text);

    Params params_;
    WeakRef<Box> box_;  // empty if the text box was already removed from the screen
};
