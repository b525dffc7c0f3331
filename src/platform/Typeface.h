// Interface for fonts, which provide the spacing and the pictures of letters.
#pragma once

#include <memory>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Texture.h"

class Typeface {
public:
    // All lengths are for a font size of 1. Multiply them by the size of the text.
    struct Glyph {
        const Texture* texture = nullptr;  // null if there is nothing to draw
        Rect uv;                           // area of the texture, 0 to 1
        Rect rect;                         // relative to the pen position on the baseline
        bool isExact = false;              // true: the picture was drawn for exactly the requested size
    };

    virtual ~Typeface() = default;
    virtual double ascent() const = 0;  // from the top of a line to its baseline
    virtual double lineHeight() const = 0;
    // Returns the distance from a letter to the next one in the line. At the end of a line, `next` is 0.
    virtual double advance(char32_t letter, char32_t next) const = 0;

    // Returns the picture of a letter for a font size of `pixels`. The result is valid until the next frame.
    virtual Glyph glyph(char32_t letter, double pixels) const = 0;

    // Returns the font with this name, or the default font if there is none.
    static std::shared_ptr<const Typeface> find(std::string_view name);

    // `find` calls the finder first, except for the default font. The finder returns null for fonts that it
    // doesn't have.
    using Finder = Callback<std::shared_ptr<const Typeface>(std::string_view name)>;
    static void setFinder(Finder finder);
};
