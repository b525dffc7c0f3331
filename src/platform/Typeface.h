// The letters of a font: how far apart they stand and what they look like.
#pragma once

#include <memory>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Texture.h"

class Typeface {
public:
    // All lengths are for a font size of 1.
    struct Letter {
        const Texture* texture = nullptr;  // null for a blank
        Rect part;                         // of the texture, 0 to 1
        Rect place;                        // around the pen, which stands on the baseline
        bool isExact = false;              // one pixel of the texture is one on the screen
    };

    virtual ~Typeface() = default;
    virtual double ascent() const = 0;  // from the top of a line to its baseline
    virtual double lineHeight() const = 0;
    virtual double advance(char32_t letter, char32_t next) const = 0;  // `next` 0 at the end of a line

    // For a font size of so many pixels. Stays valid until the next frame.
    virtual Letter letter(char32_t letter, double pixels) const = 0;

    // The font of that name; the system's own for an unknown one.
    static std::shared_ptr<const Typeface> find(std::string_view name);

    // Asked first from now on, for every text that is made; answers null for a font that it does not have.
    using Finder = Callback<std::shared_ptr<const Typeface>(std::string_view name)>;
    static void setFinder(Finder finder);
};
