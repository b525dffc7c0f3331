#include "zblibrary/widgets/LineSpacedText.h"

#include <utility>

std::vector<std::string_view> splitStringInLines(std::string_view text) {
    constexpr auto kBreaks = "\r\n";
    std::vector<std::string_view> lines;
    for (size_t start = text.find_first_not_of(kBreaks); start != std::string_view::npos;) {
        const size_t end = std::min(text.find_first_of(kBreaks, start), text.size());
        lines.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(kBreaks, end);
    }
    return lines;
}

LineSpacedText::LineSpacedText(Params params) : params_(std::move(params)) {
    const std::string text = std::exchange(params_.line.label, {});
    setText(text);
}

void LineSpacedText::setText(std::string_view text) {
    const auto newLines = splitStringInLines(text);
    for (size_t i = 0; i < newLines.size(); ++i) setLineText(i, newLines[i]);
    for (size_t i = newLines.size(); i < lines_.size(); ++i) clearLine(i);
}

void LineSpacedText::setLineText(size_t index, std::string_view text) {
    if (index >= lines_.size()) {
        index = lines_.size();
        lines_.push_back(&add<StyledText>(params_.line));
    }
    lines_[index]->setText(text);
    lines_[index]->visible = true;
    placeLines();
}

void LineSpacedText::placeLines() {
    double nextY = 0;
    double lastVisibleY = 0;
    for (StyledText* line : lines_) {
        const double extraHeight = line->extraLinesHeight();
        line->y = nextY + extraHeight * line->anchor.y;
        if (line->visible) lastVisibleY = line->y;
        nextY += params_.lineSpacing + extraHeight;
    }
    // Move hidden lines at the end up to the last visible line, so that they don't enlarge the bounding box.
    for (size_t i = lines_.size(); i-- > 0 && !lines_[i]->visible;) lines_[i]->y = lastVisibleY;
}

void LineSpacedText::clearLine(size_t index) {
    if (index >= lines_.size()) return;
    lines_[index]->setText("");
    lines_[index]->visible = false;
    placeLines();
}

void LineSpacedText::setFillColor(const Color& color) {
    for (StyledText* line : lines_) line->setFillColor(color);
}
