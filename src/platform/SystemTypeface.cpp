// Fonts from the files in assets/Fonts of the resources. When a text first needs a letter in a certain font
// size, the letter is drawn into a texture.
#include <SDL2/SDL_ttf.h>
#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Typeface.h"

namespace {

constexpr std::string_view kDefaultFont = "default";
// Font size in pixels for measuring letters. It is large, because SDL_ttf rounds the results to whole pixels.
constexpr int kMeasuringSize = 512;
constexpr int kStepsPerPixel = 8;               // font sizes are rounded to 1/8 pixel
constexpr double kMinSize = 4, kMaxSize = 200;  // pixels; letters outside this range are scaled

// A texture for letters of different fonts and sizes, so that a screen full of text needs few textures.
struct Page {
    static constexpr int kSide = 1024;
    static constexpr int kGap = 1;  // pixels; otherwise a letter could show the edge of its neighbour

    Texture texture{{kSide, kSide, std::vector<std::uint8_t>(kSide* kSide * 4)}};
    double lastUse = 0;  // ms, frame clock
    int x = 0, y = 0, rowHeight = 0;

    // Finds space for a letter, row by row. Returns false if the page is full.
    bool reserve(int width, int height, int& atX, int& atY) {
        if (x + width > kSide) {
            x = 0;
            y += std::exchange(rowHeight, 0) + kGap;
        }
        if (x + width > kSide || y + height > kSide) return false;
        atX = std::exchange(x, x + width + kGap);
        atY = y;
        rowHeight = std::max(rowHeight, height);
        return true;
    }
};

struct CachedGlyph {
    Typeface::Glyph glyph;
    Page* page = nullptr;
    int size = 0;  // in 1/8 pixel; smaller than requested if the letter doesn't fit on a page
};

struct GlyphKey {
    const void* font;
    char32_t letter;
    int size;  // in 1/8 pixel
    friend bool operator==(const GlyphKey&, const GlyphKey&) = default;
};
struct GlyphKeyHash {
    size_t operator()(const GlyphKey& key) const {
        return std::hash<const void*>()(key.font) ^
               (static_cast<size_t>(key.letter) << 16 ^ static_cast<size_t>(key.size));
    }
};

std::vector<std::unique_ptr<Page>> pages;
std::unordered_map<GlyphKey, CachedGlyph, GlyphKeyHash> cachedGlyphs;

// Returns an empty page. After the first three pages, clears and reuses a page that wasn't used in this
// frame. If all were used, creates another page.
Page& emptyPage() {
    constexpr size_t kUsualPages = 3;
    if (pages.size() >= kUsualPages)
        for (auto& page : pages)
            if (page->lastUse < Clock::frameTimestamp()) {
                std::erase_if(cachedGlyphs,
                              [&](const auto& entry) { return entry.second.page == page.get(); });
                page = std::make_unique<Page>();
                return *page;
            }
    return *pages.emplace_back(std::make_unique<Page>());
}

struct CloseFont {
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using Font = std::unique_ptr<TTF_Font, CloseFont>;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

class SystemTypeface : public Typeface {
public:
    SystemTypeface(Font measuring, Font drawing)
        : measuring_(std::move(measuring)), drawing_(std::move(drawing)) {
        TTF_SetFontHinting(measuring_.get(), TTF_HINTING_NONE);
        TTF_SetFontHinting(drawing_.get(), TTF_HINTING_LIGHT);
    }

    double ascent() const override { return TTF_FontAscent(measuring_.get()) / double{kMeasuringSize}; }
    double lineHeight() const override { return TTF_FontLineSkip(measuring_.get()) / double{kMeasuringSize}; }

    double advance(char32_t letter, char32_t next) const override {
        int advance = 0;
        TTF_GlyphMetrics32(measuring_.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
        if (next != 0) advance += TTF_GetFontKerningSizeGlyphs32(measuring_.get(), letter, next);
        return advance / double{kMeasuringSize};
    }

    Glyph glyph(char32_t letter, double pixels) const override {
        const int size =
            static_cast<int>(std::lround(std::clamp(pixels, kMinSize, kMaxSize) * kStepsPerPixel));
        CachedGlyph& found = cachedGlyphs[{this, letter, size}];
        if (!found.page) found = draw(letter, size);
        if (found.page) found.page->lastUse = Clock::frameTimestamp();
        found.glyph.isExact = std::abs(found.size - pixels * kStepsPerPixel) <= 0.5;
        return found.glyph;
    }

private:
    CachedGlyph draw(char32_t letter, int size) const {
        // SDL_ttf needs a size in points and a resolution in DPI: pixels = points * DPI / 72. With 9 points,
        // the size is DPI / 8 pixels. `size` is in 1/8 pixel, so use `size` as the DPI.
        static_assert(kStepsPerPixel * 9 == 72);
        const auto resolution = static_cast<unsigned>(size);
        TTF_SetFontSizeDPI(drawing_.get(), 9, resolution, resolution);
        const std::unique_ptr<SDL_Surface, FreeSurface> surface(
            TTF_RenderGlyph32_Blended(drawing_.get(), letter, {255, 255, 255, 255}));
        if (!surface) return {};
        if (const int longest = std::max(surface->w, surface->h); longest > Page::kSide)
            return draw(letter, std::min(size - 1, size * Page::kSide / longest));

        Pixels pixels{surface->w, surface->h, {}};
        pixels.rgba.reserve(static_cast<size_t>(surface->w * surface->h) * 4);
        for (int y = 0; y < surface->h; ++y) {
            const auto* row = reinterpret_cast<const std::uint32_t*>(
                static_cast<const char*>(surface->pixels) + y * surface->pitch);
            for (int x = 0; x < surface->w; ++x)
                pixels.rgba.insert(pixels.rgba.end(), 4,
                                   static_cast<std::uint8_t>(row[x] >> surface->format->Ashift));
        }

        int x = 0;
        int y = 0;
        if (pages.empty() || !pages.back()->reserve(pixels.width, pixels.height, x, y)) {
            Page& page = emptyPage();
            std::iter_swap(std::ranges::find_if(pages, [&](auto& one) { return one.get() == &page; }),
                           pages.end() - 1);
            page.reserve(pixels.width, pixels.height, x, y);
        }
        Page& page = *pages.back();
        page.texture.write(x, y, pixels);

        // The picture starts at the pen position. But if the letter extends to the left of the pen position,
        // the picture starts at the left edge of the letter.
        int left = 0;
        TTF_GlyphMetrics32(drawing_.get(), letter, &left, nullptr, nullptr, nullptr, nullptr);
        const double unit = double{kStepsPerPixel} / size;
        const double side = Page::kSide;
        return {{.texture = &page.texture,
                 .uv = {x / side, y / side, pixels.width / side, pixels.height / side},
                 .rect = {std::min(left, 0) * unit, -TTF_FontAscent(drawing_.get()) * unit,
                          pixels.width * unit, pixels.height * unit}},
                &page,
                size};
    }

    Font measuring_;
    Font drawing_;
};

// Shows nothing. Used if even the default font is missing.
class NoTypeface : public Typeface {
public:
    double ascent() const override { return 0.8; }
    double lineHeight() const override { return 1; }
    double advance(char32_t, char32_t) const override { return 0.5; }
    Glyph glyph(char32_t, double) const override { return {}; }
};

std::shared_ptr<const Typeface> openFont(std::string_view name, const std::string& path) {
    if (name.empty() || (name != kDefaultFont && !std::filesystem::exists(path))) return nullptr;
    if (TTF_WasInit() == 0) TTF_Init();
    Font measuring(TTF_OpenFont(path.c_str(), kMeasuringSize));
    Font drawing(TTF_OpenFont(path.c_str(), kMeasuringSize));
    if (measuring && drawing)
        return std::make_shared<SystemTypeface>(std::move(measuring), std::move(drawing));
    Errors::warn(fmt::format("{}: {}", path, TTF_GetError()));
    return nullptr;
}

Typeface::Finder finder;

}  // namespace

std::shared_ptr<const Typeface> Typeface::find(std::string_view name) {
    // Bitmap fonts take missing letters from the default font, so it can't be a bitmap font itself.
    if (finder && name != kDefaultFont)
        if (auto typeface = finder(name)) return typeface;
    // The fonts are kept until the program ends, because `cachedGlyphs` uses their addresses as keys. There
    // are only a few fonts.
    static std::map<std::string, std::shared_ptr<const Typeface>> fonts;
    const std::string path =
        Files::pathFor(fmt::format("assets/Fonts/{}.ttf", name), Files::Folder::kResources);
    const auto known = fonts.find(path);
    if (known != fonts.end()) return known->second;
    auto typeface = openFont(name, path);
    // Not stored in `fonts`, so that the next text tries to load the default font again.
    if (!typeface && name == kDefaultFont) return std::make_shared<NoTypeface>();
    if (!typeface) typeface = find(kDefaultFont);
    fonts.emplace(path, typeface);
    return typeface;
}

void Typeface::setFinder(Finder newFinder) { finder = std::move(newFinder); }
