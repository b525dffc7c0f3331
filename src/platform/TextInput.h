// A text box above all scenes, in which the player types. It closes when this object is destroyed. Only one
// can be open: opening another one submits the first.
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
        Callback<void(const std::string& text)> onEdit;  // when the player types; return adds a line break
        Callback<void()> onSubmit;                       // when the player presses "done" on the keyboard
    };
    explicit TextInput(Params params);
    TextInput(const TextInput&) = delete;
    TextInput& operator=(const TextInput&) = delete;
    ~TextInput();

    void setText(std::string text);
    void setRect(const Rect& rect);  // call it if the number of lines has changed
    const std::string& text() const { return params_.text; }

    // These functions handle the keyboard. They do nothing if no text input is open.
    static bool isOpen();
    static void type(std::string_view text);
    static void erase();  // the last character
    static void submit();

private:
    class Box;
    void edit(std::string text);

    Params params_;
    WeakRef<Box> box_;  // empty after the stage was destroyed
};
