// Reads bitmap fonts in the AngelCode text format. Each line has a tag and fields, such as
//
//     char id=65 x=0 y=0 width=80 height=96 xoffset=-1 yoffset=11 xadvance=75 page=0
#include "zblibrary/style/ZBBitmapText.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Typeface.h"
#include "zblibrary/core/Service.h"

namespace ZBBitmapText {

namespace {

class Line {
public:
    explicit Line(std::string_view text) : text_(text) {}

    bool is(std::string_view tag) const { return text_.substr(0, text_.find(' ')) == tag; }

    std::string field(std::string_view name) const {
        const size_t start = text_.find(fmt::format(" {}=", name));
        if (start == std::string_view::npos) return {};
        std::string_view value = text_.substr(start + name.size() + 2);
        const bool isQuoted = value.starts_with('"');
        if (isQuoted) value.remove_prefix(1);
        return std::string(value.substr(0, value.find(isQuoted ? '"' : ' ')));
    }
    double number(std::string_view name) const { return std::strtod(field(name).c_str(), nullptr); }

private:
    std::string_view text_;
};

class BitmapTypeface : public Typeface {
public:
    // `folder` contains the images of the font. It ends with a slash, or is empty for the resources folder.
    BitmapTypeface(std::string_view file, const std::string& folder, const Spacing& spacing)
        : fallback_(find({})) {
        double em = 0;
        Size page;
        while (!file.empty()) {
            const size_t end = file.find_first_of("\r\n");
            const Line line(file.substr(0, end));
            file.remove_prefix(end == std::string_view::npos ? file.size() : end + 1);

            if (line.is("info")) {
                em = std::abs(line.number("size"));  // the sign only says how the size was measured
            } else if (line.is("common")) {
                lineHeight_ = line.number("lineHeight") / em;
                ascent_ = line.number("base") / em;
                page = {line.number("scaleW"), line.number("scaleH")};
            } else if (line.is("page")) {
                pages_.push_back(
                    Texture::load(folder + line.field("file"), Texture::Edge::kClamp, Texture::Mipmaps::kOn));
                pages_.back()->preload();
            } else if (line.is("char")) {
                const Size size{line.number("width"), line.number("height")};
                const auto pageIndex = static_cast<size_t>(line.number("page"));
                glyphs_[static_cast<char32_t>(line.number("id"))] = {
                    .glyph = {.texture = size.width > 0 ? pages_.at(pageIndex).get() : nullptr,
                              .uv = {line.number("x") / page.width, line.number("y") / page.height,
                                     size.width / page.width, size.height / page.height},
                              .rect = {line.number("xoffset") / em, line.number("yoffset") / em - ascent_,
                                       size.width / em, size.height / em}},
                    .advance = line.number("xadvance") / em};
            } else if (line.is("kerning")) {
                kernings_[pair(static_cast<char32_t>(line.number("first")),
                               static_cast<char32_t>(line.number("second")))] = line.number("amount") / em;
            }
        }
        if (glyphs_.empty() || !(lineHeight_ > 0) || std::isinf(lineHeight_))
            throw std::runtime_error("not a valid bitmap font");
        charSpacing_ = spacing.charSpacing / em;
        if (spacing.spaceWidth) glyphs_[' '].advance = *spacing.spaceWidth / em;
    }

    double ascent() const override { return ascent_; }
    double lineHeight() const override { return lineHeight_; }

    double advance(char32_t letter, char32_t next) const override {
        const double spacing = next == 0 ? 0 : charSpacing_;
        const auto found = glyphs_.find(letter);
        if (found == glyphs_.end()) return fallback_->advance(letter, next) + spacing;
        const auto kerning = kernings_.find(pair(letter, next));
        return found->second.advance + spacing + (kerning == kernings_.end() ? 0 : kerning->second);
    }

    Glyph glyph(char32_t letter, double pixels) const override {
        const auto found = glyphs_.find(letter);
        if (found == glyphs_.end()) return fallback_->glyph(letter, pixels);
        const Glyph& glyph = found->second.glyph;
        return glyph.texture && glyph.texture->isMissing() ? fallback_->glyph(letter, pixels) : glyph;
    }

private:
    struct BitmapGlyph {
        Glyph glyph;
        double advance = 0;
    };

    static std::uint64_t pair(char32_t first, char32_t second) { return std::uint64_t{first} << 32 | second; }

    std::shared_ptr<const Typeface> fallback_;  // for letters and images that are missing
    double ascent_ = 0;
    double lineHeight_ = 0;
    double charSpacing_ = 0;
    std::vector<std::shared_ptr<const Texture>> pages_;
    std::unordered_map<char32_t, BitmapGlyph> glyphs_;
    std::unordered_map<std::uint64_t, double> kernings_;
};

struct State {
    Spacings spacings;
    std::map<std::string, std::shared_ptr<const Typeface>, std::less<>> fonts;
};
Service<State> state{"ZBBitmapText"};

std::shared_ptr<const Typeface> load(std::string_view name) {
    if (name.empty()) return nullptr;
    const auto loaded = state->fonts.find(name);
    if (loaded != state->fonts.end()) return loaded->second;

    std::string file = fmt::format("{}.fnt", name);
    if (!Files::exists(file, Files::Folder::kResources)) file.insert(0, "assets/Fonts/");
    if (!Files::exists(file, Files::Folder::kResources)) return nullptr;
    try {
        auto typeface = std::make_shared<BitmapTypeface>(
            Files::read(file, Files::Folder::kResources).value_or(""), file.substr(0, file.rfind('/') + 1),
            state->spacings[std::string(name)]);
        return state->fonts.emplace(name, std::move(typeface)).first->second;
    } catch (const std::exception& error) {
        Errors::warn(fmt::format("{}: {}", file, error.what()));
        return nullptr;
    }
}

}  // namespace

void start(Spacings spacings) {
    state.emplace().spacings = std::move(spacings);
    Typeface::setFinder(load);
}

void stop() {
    Typeface::setFinder({});
    state.reset();
}

}  // namespace ZBBitmapText
