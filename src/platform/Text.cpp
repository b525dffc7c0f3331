#include "platform/Text.h"

#include <algorithm>
#include <utility>

#include "platform/Painter.h"

namespace {

constexpr char32_t kReplacementCharacter = 0xFFFD;

// Removes the first character from `text` and returns it, or U+FFFD for invalid UTF-8.
char32_t takeCharacter(std::string_view& text) {
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned first = byte(0);
    const size_t length = first < 0x80       ? 1
                          : first >> 5 == 6  ? 2
                          : first >> 4 == 14 ? 3
                          : first >> 3 == 30 ? 4
                                             : 0;
    char32_t letter = length == 1 ? first : first & (0x7F >> length);
    bool isValid = length > 0 && length <= text.size();
    for (size_t i = 1; isValid && i < length; ++i) {
        isValid = byte(i) >> 6 == 2;
        letter = letter << 6 | (byte(i) & 0x3F);
    }
    text.remove_prefix(isValid ? length : 1);
    return isValid ? letter : kReplacementCharacter;
}

}  // namespace

Text::Text(Params params) : params_(std::move(params)), typeface_(Typeface::find(params_.font)) {
    moveTo(params_.position);
    layOut();
}

void Text::setText(std::string_view text) {
    if (text == params_.text) return;
    params_.text = text;
    layOut();
}

double Text::extraLinesHeight() const {
    return typeface_->lineHeight() * params_.size * static_cast<double>(lines_.size() - 1);
}

void Text::layOut() {
    letters_.clear();
    for (std::string_view remaining = params_.text; !remaining.empty();)
        letters_.push_back({takeCharacter(remaining), {}});
    breakLines();

    const double lineHeight = typeface_->lineHeight() * params_.size;
    size_ = {params_.width, params_.height};
    if (size_.width == 0)
        for (const Line& line : lines_) size_.width = std::max(size_.width, line.width);
    if (size_.height == 0) size_.height = lineHeight * static_cast<double>(lines_.size());

    double baseline = typeface_->ascent() * params_.size;
    for (const Line& line : lines_) {
        const double freeWidth = size_.width - line.width;
        const double start = params_.align == Align::kLeft     ? 0
                             : params_.align == Align::kCenter ? freeWidth / 2
                                                               : freeWidth;
        for (size_t i = line.begin; i < line.end; ++i)
            letters_[i].pen = letters_[i].pen + Point{start, baseline};
        baseline += lineHeight;
    }
}

// Splits the text into lines and sets the position of each letter in its line. A line ends at a line feed,
// before a word that doesn't fit, or inside a word that is longer than a line.
void Text::breakLines() {
    lines_.clear();
    Line line{0, 0, 0};
    double pen = 0;
    size_t wordStart = 0;
    const auto endLine = [&](size_t end, size_t next) {
        // Spaces at the end of a line don't count for its width.
        size_t last = end;
        while (last > line.begin && letters_[last - 1].letter == ' ') --last;
        line.end = last;
        line.width = last == line.begin ? 0 : letters_[last - 1].pen.x + advanceOf(last - 1, last);
        lines_.push_back(line);
        line.begin = wordStart = next;
        pen = 0;
    };
    for (size_t i = 0; i < letters_.size(); ++i) {
        const char32_t letter = letters_[i].letter;
        if (letter == '\n') {
            endLine(i, i + 1);
            continue;
        }
        letters_[i].pen = {pen, 0};
        pen += advanceOf(i, letters_.size());
        if (letter == ' ') {
            wordStart = i + 1;
        } else if (params_.width > 0 && i > line.begin &&
                   letters_[i].pen.x + advanceOf(i, i + 1) > params_.width) {
            const size_t next = wordStart > line.begin ? wordStart : i;
            endLine(next, next);
            i = next - 1;  // the loop continues with `next`, the first letter of the new line
        }
    }
    endLine(letters_.size(), letters_.size());
}

double Text::advanceOf(size_t letter, size_t end) const {
    const char32_t next = letter + 1 < end ? letters_[letter + 1].letter : 0;
    return typeface_->advance(letters_[letter].letter, next) * params_.size;
}

void Text::draw(Painter& painter) const {
    const double pixels = params_.size * painter.scale();
    constexpr double kMaxScaling = 1.5;
    if (pixels == lastFontPixels_ || pixels > renderedFontPixels_ * kMaxScaling ||
        pixels < renderedFontPixels_ / kMaxScaling)
        renderedFontPixels_ = pixels;
    lastFontPixels_ = pixels;

    for (const Line& line : lines_)
        for (size_t i = line.begin; i < line.end; ++i) {
            const Typeface::Glyph glyph = typeface_->glyph(letters_[i].letter, renderedFontPixels_);
            if (!glyph.texture) continue;
            Rect rect{letters_[i].pen.x + glyph.rect.x * params_.size,
                      letters_[i].pen.y + glyph.rect.y * params_.size, glyph.rect.width * params_.size,
                      glyph.rect.height * params_.size};
            if (glyph.isExact && renderedFontPixels_ == pixels) rect = painter.snapToPixels(rect);
            painter.drawTexture(*glyph.texture, glyph.uv, rect);
        }
}
