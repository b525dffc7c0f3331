#include "zblibrary/widgets/Paragraph.h"

#include <algorithm>
#include <ranges>
#include <string_view>

namespace {

// Counts the characters of a UTF-8 text: all bytes except continuation bytes.
int characterCount(std::string_view text) {
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

}  // namespace

// The text is split at its spaces. So a line break only works if it has a space before and after it.
Paragraph::Paragraph(const Params& params) {
    std::string line;
    std::string_view rest = params.text;
    if (rest.starts_with(' ')) rest.remove_prefix(1);
    while (!rest.empty()) {
        const std::string_view word = rest.substr(0, rest.find(' '));
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
        const bool isBreak = word == "\n";
        if (isBreak || characterCount(line) + characterCount(word) > params.width) {
            addLine(params, line);
            line.clear();
        }
        if (!isBreak) line.append(word) += ' ';
    }
    addLine(params, line);
}

void Paragraph::addLine(const Params& params, const std::string& line) {
    text_ += line;
    Text& text = add<Text>({.text = line, .font = params.font, .size = params.size});
    text.tint = params.color;
    text.anchor.x = params.align == Text::Align::kLeft ? 0 : params.align == Text::Align::kRight ? 1 : 0.5;
    text.y = params.size * params.lineHeight * static_cast<double>(children().size());
}
