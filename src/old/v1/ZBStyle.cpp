#include "old/v1/ZBStyle.h"

#include <fmt/core.h>

#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "platform/Mask.h"

namespace old::v1 {

Point anchorOf(ReferencePoint point) {
    const int index = static_cast<int>(point);
    return {index % 3 / 2.0, index / 3 / 2.0};
}

namespace ZBStyle {

namespace {

StyleSheet& defaultSheet() {
    static StyleSheet sheet;
    return sheet;
}

template <class T>
using Category = StyleSheet::Category<T> StyleSheet::*;

template <class T>
std::optional<T> find(const Style<T>& style, Category<T> category, const StyleSheet* sheet) {
    if (const auto* given = std::get_if<T>(&style)) return *given;
    if (const auto* build = std::get_if<Callback<T()>>(&style)) return (*build)();
    const auto& styles = (sheet ? *sheet : defaultSheet()).*category;
    const auto found = styles.find(std::get<std::string>(style));
    return found == styles.end() ? std::nullopt : std::optional(found->second);
}

template <class T>
T findOrThrow(std::string_view operation, const Style<T>& style, Category<T> category,
              const StyleSheet* sheet) {
    if (auto found = find(style, category, sheet)) return std::move(*found);
    throw std::runtime_error(
        fmt::format("ERROR : ZBStyle : {} - Style ID \"{}\" gave rise to non-table style nil", operation,
                    std::get<std::string>(style)));
}

TextStyle textStyleOf(std::string_view operation, const TextParams& params, bool mayHaveShadow = true) {
    const auto style = findOrThrow(operation, params.style, &StyleSheet::text, params.styleSheet);
    TextStyle text{.font = style.font, .size = style.size > 0 ? style.size : 16, .color = style.color};
    auto shadowStyle = params.shadowStyle;
    if (!shadowStyle && !style.shadowStyle.empty()) shadowStyle = style.shadowStyle;
    if (!mayHaveShadow || !shadowStyle) return text;
    if (const auto shadow = find(*shadowStyle, &StyleSheet::text, params.styleSheet))
        text.shadows = {{.offset = params.shadowOffset.value_or(style.shadowOffset),
                         .color = shadow->color,
                         .font = shadow->font,
                         .size = shadow->size}};
    else
        Errors::warn(
            fmt::format("WARNING : ZBStyle : {} (shadow) - Style Id \"{}\" gave rise to non-table style nil",
                        operation, std::get<std::string>(*shadowStyle)));
    return text;
}

std::unique_ptr<StyledText> makeText(const TextParams& params, TextStyle style, Text::Align align) {
    return std::make_unique<StyledText>(StyledText::Params{.style = std::move(style),
                                                           .label = params.label,
                                                           .position = params.position,
                                                           .anchor = anchorOf(params.referencePoint),
                                                           .width = params.width,
                                                           .height = params.height,
                                                           .align = align});
}

template <class T>
std::unique_ptr<T> moved(std::unique_ptr<T> node, Point position) {
    node->moveTo(position);
    return node;
}

}  // namespace

void configureDefaultStyleSheet(StyleSheet sheet) { defaultSheet() = std::move(sheet); }
const StyleSheet& defaultStyleSheet() { return defaultSheet(); }

std::unique_ptr<StyledText> newText(const TextParams& params) {
    TextStyle style = textStyleOf("newText", params);
    const bool isPlain = style.shadows.empty();
    return makeText(params, std::move(style), isPlain ? params.align : Text::Align::kLeft);
}

std::unique_ptr<StyledText> newMultilineText(TextParams params) {
    return makeText(params, textStyleOf("newMultilineText", params), Text::Align::kLeft);
}

std::unique_ptr<StyledText> newAlignedText(TextParams params) {
    return makeText(params, textStyleOf("newAlignedText", params, false), Text::Align::kLeft);
}

std::unique_ptr<UpdatableText> newUpdatableText(const TextParams& params, double value,
                                                const std::string& stringFormat) {
    return std::make_unique<UpdatableText>(
        UpdatableText::Params{.style = textStyleOf("newUpdatableText", params),
                              .value = value,
                              .stringFormat = stringFormat,
                              .position = params.position,
                              .anchor = anchorOf(params.referencePoint),
                              .width = params.width,
                              .height = params.height});
}

std::unique_ptr<Image> newImage(ImageParams params) {
    params.rotation = 0;
    return std::make_unique<Image>(params);
}

std::unique_ptr<Node> newBackgroundImage(const ImageParams& params) { return ::newBackground({params}); }

std::unique_ptr<TiledImage> newTiledImage(TiledImage::Params params) {
    params.image.rotation = 0;
    params.tiling.mirrorHorizontally = params.tiling.mirrorVertically = false;
    return std::make_unique<TiledImage>(params);
}

std::unique_ptr<TiledSprite> newTiledSprite(TiledSprite::Params params) {
    params.tiling.mirrorHorizontally = params.tiling.mirrorVertically = false;
    return std::make_unique<TiledSprite>(params);
}

std::unique_ptr<Rectangle> newGradient(const Params<Gradient>& params) {
    const Gradient style = findOrThrow("newGradient", params.style, &StyleSheet::gradient, params.styleSheet);
    return moved(
        std::make_unique<Rectangle>(Rectangle::Params{.size = params.sizeOrDefault(), .fill = style}),
        params.positionOrDefault());
}

std::unique_ptr<Node> newBackground(const Params<BackgroundStyle>& params) {
    const BackgroundStyle style =
        findOrThrow("newBackground", params.style, &StyleSheet::background, params.styleSheet);
    return moved(params.size == Size{} ? ::newBackground(style) : ::newBackground(style, params.size),
                 params.positionOrDefault());
}

std::unique_ptr<ParallaxGroup> newParallax(const Style<ParallaxGroup::Params>& style,
                                           const StyleSheet* styleSheet) {
    return std::make_unique<ParallaxGroup>(
        findOrThrow("newParallax", style, &StyleSheet::parallax, styleSheet));
}

std::unique_ptr<BorderGroup> newBorder(const Params<BorderStyle>& params) {
    const BorderStyle style = findOrThrow("newBorder", params.style, &StyleSheet::border, params.styleSheet);
    return std::make_unique<BorderGroup>(BorderGroup::Params{
        .style = style, .position = params.positionOrDefault(), .size = params.sizeOrDefault()});
}

std::unique_ptr<BoxGroup> newBox(const Params<BoxStyle>& params) {
    return std::make_unique<BoxGroup>(
        BoxGroup::Params{.style = findOrThrow("newBox", params.style, &StyleSheet::box, params.styleSheet),
                         .position = params.positionOrDefault(),
                         .size = params.sizeOrDefault()});
}

ButtonStyle getButtonParamsForStyle(const Style<ButtonStyle>& style, const StyleSheet* styleSheet) {
    return findOrThrow("getButtonParamsForStyle", style, &StyleSheet::buttons, styleSheet);
}

std::unique_ptr<ButtonWidget> newButton(const Params<ButtonStyle>& params, ButtonWidget::Params button) {
    button.style = getButtonParamsForStyle(params.style, params.styleSheet);
    button.position = params.positionOrDefault();
    return std::make_unique<ButtonWidget>(std::move(button));
}

std::unique_ptr<StateButton<int>> newStateButton(std::vector<ButtonState> states, int initialState,
                                                 Point position) {
    StateButton<int>::Params params{.states = {}, .initialState = initialState, .position = position};
    for (ButtonState& state : states) {
        state.params.style = getButtonParamsForStyle(state.style, state.styleSheet);
        const int number = static_cast<int>(params.states.size()) + 1;
        params.states.emplace_back(state.state.value_or(number), std::move(state.params));
    }
    return std::make_unique<StateButton<int>>(std::move(params));
}

Header::Header(const HeaderStyle& style, const std::string& label, Size size) {
    withErrorContext("newHeader - Cant find header background image", [&]() -> Node& {
        if (const auto* image = std::get_if<ImageParams>(&style.background)) return insert(newImage(*image));
        TiledImage::Params tiled = std::get<TiledImage::Params>(style.background);
        if (size.width > 0) tiled.tiling.width = size.width;
        if (size.height > 0) tiled.tiling.height = size.height;
        return insert(newTiledImage(tiled));
    });
    text_ = &insert(newText({.style = style.text,
                             .shadowStyle = style.shadowText,
                             .shadowOffset = style.shadowOffset,
                             .label = label,
                             .position = style.offset}));
    box_ = Group::box();
}

std::unique_ptr<Header> newHeader(const Params<HeaderStyle>& params, const std::string& label) {
    const HeaderStyle style = findOrThrow("newHeader", params.style, &StyleSheet::header, params.styleSheet);
    return moved(std::make_unique<Header>(style, label, params.size), params.positionOrDefault());
}

std::unique_ptr<HolderGroup> newHolder(const Params<HolderStyle>& params, const std::string& label) {
    const HolderStyle style = findOrThrow("newHolder", params.style, &StyleSheet::holder, params.styleSheet);
    return std::make_unique<HolderGroup>(
        HolderGroup::Params{.style = style, .label = label, .position = params.positionOrDefault()});
}

std::unique_ptr<ScrollView> newScrollView(const Params<ScrollViewStyle>& params, ScrollView::Params view) {
    const ScrollViewStyle style =
        findOrThrow("newScrollView", params.style, &StyleSheet::scrollView, params.styleSheet);
    const Rect frame = view.frame.value_or(panelArea(params.positionOrDefault(), params.sizeOrDefault()));
    view.frame = frame;
    auto scrollView = std::make_unique<ScrollView>(view);
    if (auto mask = style.maskFile.empty() ? nullptr : Mask::load(style.maskFile)) {
        mask->x = frame.center().x;
        mask->y = frame.center().y;
        scrollView->mask = std::move(mask);
    }
    if (!style.hideBackground) {
        auto& background =
            scrollView->add<Rectangle>({.size = {frame.width, frame.height}, .fill = style.bgColor});
        background.moveTo(frame.center());
        background.toBack();
    }
    return scrollView;
}

std::unique_ptr<LevelBar> newLevelBar(const Params<LevelBarStyle>& params, LevelBar::Params bar) {
    bar.style = findOrThrow("newLevelBar", params.style, &StyleSheet::levelBar, params.styleSheet);
    bar.position = params.positionOrDefault();
    return std::make_unique<LevelBar>(bar);
}

// In this older version, lists never have extra space around the headers of their sections.
std::unique_ptr<ScrollList> newTableView(const Params<TableViewStyle>& params, ScrollList::Params list) {
    const bool disableFocus = list.style.disableFocus;
    list.style = findOrThrow("newTableView", params.style, &StyleSheet::tableView, params.styleSheet);
    list.style.disableFocus = disableFocus;
    list.style.headerPreviousOffSet = list.style.headerNextOffSet = 0;
    list.center = params.positionOrDefault();
    return std::make_unique<ScrollList>(std::move(list));
}

std::unique_ptr<PageMarkerGroup> newPageMarker(const Params<PageMarkerStyle>& params, int pageNumber,
                                               Point step) {
    const PageMarkerStyle style =
        findOrThrow("newPageMarker", params.style, &StyleSheet::pageMarker, params.styleSheet);
    return std::make_unique<PageMarkerGroup>(PageMarkerGroup::Params{.defaultImage = style.defaultImage,
                                                                     .overImage = style.overImage,
                                                                     .pageNumber = pageNumber,
                                                                     .position = params.positionOrDefault(),
                                                                     .step = step});
}

Json getCellStyle(const Style<Json>& style, const StyleSheet* styleSheet) {
    return findOrThrow("getCellStyle", style, &StyleSheet::cell, styleSheet);
}
Json getCellStyle(const char* id, const StyleSheet* styleSheet) {
    return getCellStyle(std::string(id), styleSheet);
}

}  // namespace ZBStyle

}  // namespace old::v1
