// A box in which the player types, above everything else. It closes with this object. One is open at a time:
// the next one submits it.
#pragma once

#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Ref.h"

class TextInput {
public:
    struct Params {
        std::string text;
        std::string font;
        double size = 12;
        Rect place;  // content units
        Color color;
        Callback<void(const std::string& text)> onEdit;  // after every key; return adds a line break
        Callback<void()> onSubmit;                       // the keyboard's own key for "done"
    };
    explicit TextInput(Params params);
    TextInput(const TextInput&) = delete;
    TextInput& operator=(const TextInput&) = delete;
    ~TextInput();

    void setText(std::string text);
    void setPlace(const Rect& place);  // of a text that has more lines by now
    const std::string& text() const { return params_.text; }

    // What the keyboard does; nothing happens while no box is open.
    static bool isOpen();
    static void type(std::string_view text);
    static void erase();  // the last character
    static void submit();

private:
    class Box;
    void edit(std::string text);

    Params params_;
    Ref<Box> box_;  // empty once the whole stage has gone
};
