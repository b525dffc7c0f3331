// Older functions that create widgets. Use the classes in zblibrary/widgets/ and zblibrary/style/ directly
// instead, with style structs. In the older functions, a style can also be an id in a style sheet.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

#include "old/v1/LevelBar.h"
#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "zblibrary/scroll/ParallaxGroup.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/style/Background.h"
#include "zblibrary/widgets/BoxGroup.h"
#include "zblibrary/widgets/HolderGroup.h"
#include "zblibrary/widgets/PageMarkerGroup.h"
#include "zblibrary/widgets/StateButton.h"
#include "zblibrary/widgets/StateImage.h"
#include "zblibrary/widgets/UpdatableText.h"

namespace old::v1 {

enum class ReferencePoint {
    kTopLeft,
    kTopCenter,
    kTopRight,
    kCenterLeft,
    kCenter,
    kCenterRight,
    kBottomLeft,
    kBottomCenter,
    kBottomRight,
};
Point anchorOf(ReferencePoint point);

// The id of a style in the style sheet, the style itself, or a function that creates it.
template <class T>
using Style = std::variant<std::string, T, Callback<T()>>;

struct LegacyTextStyle {
    std::string font;
    double size = 0;  // default: 16, or for a shadow the size of its text
    Color color;
    std::string shadowStyle;  // id of a text style; default: no shadow
    Point shadowOffset;
};
struct HeaderStyle {
    std::variant<ImageParams, TiledImage::Params> background;
    Style<LegacyTextStyle> text = "1";
    std::optional<Style<LegacyTextStyle>> shadowText;
    Optional<Point> shadowOffset;  // default: as in the text style
    Point offset;
};
struct ScrollViewStyle {
    bool hideBackground = false;
    Color bgColor;
    std::string maskFile;  // see Mask.h; default: no mask
};
struct PageMarkerStyle {
    ImageParams defaultImage;
    ImageParams overImage;
};

struct StyleSheet {
    template <class T>
    using Category = std::map<std::string, T>;

    Category<LegacyTextStyle> text;
    Category<Gradient> gradient;
    Category<BackgroundStyle> background;
    Category<ParallaxGroup::Params> parallax;
    Category<BorderStyle> border;
    Category<ButtonStyle> buttons;
    Category<HeaderStyle> header;
    Category<ScrollViewStyle> scrollView;
    Category<BoxStyle> box;
    Category<HolderStyle> holder;
    Category<LevelBarStyle> levelBar;
    Category<TableViewStyle> tableView;
    Category<PageMarkerStyle> pageMarker;
    Category<Json> cell;
};

// These functions throw if a style is missing, or if an image sheet doesn't have the given frame. A missing
// shadow style only causes a warning. Without a `styleSheet`, they use the default one.
namespace ZBStyle {

void configureDefaultStyleSheet(StyleSheet sheet);
const StyleSheet& defaultStyleSheet();

struct TextParams {
    Style<LegacyTextStyle> style = "1";
    const StyleSheet* styleSheet = nullptr;
    std::optional<Style<LegacyTextStyle>> shadowStyle{};  // default: the shadow in the style
    std::optional<Point> shadowOffset{};
    std::string label{};
    Point position{};
    double width = 0;
    double height = 0;
    Text::Align align = Text::Align::kLeft;  // only used by `newText`, for texts without a shadow
    ReferencePoint referencePoint = ReferencePoint::kCenter;
};
std::unique_ptr<StyledText> newText(const TextParams& params);
std::unique_ptr<StyledText> newMultilineText(TextParams params);  // always left-aligned
std::unique_ptr<StyledText> newAlignedText(TextParams params);    // always left-aligned, without a shadow
std::unique_ptr<UpdatableText> newUpdatableText(const TextParams& params, double value = 0,
                                                const std::string& stringFormat = "%d");

using ::getImageSize;
std::unique_ptr<Image> newImage(ImageParams params);  // ignores `rotation`
std::unique_ptr<Node> newBackgroundImage(const ImageParams& params);
std::unique_ptr<TiledImage> newTiledImage(TiledImage::Params params);  // ignores rotation and mirroring
std::unique_ptr<TiledSprite> newTiledSprite(TiledSprite::Params params);

template <class T>
Point defaultPosition(Size size) {
    const Rect& screen = Screen::geometry().visible;
    // If `size` is set, the top left corner of the node is at (0, 0). Otherwise, the node is centred on the
    // screen.
    if constexpr (std::is_same_v<T, Gradient> || std::is_same_v<T, BackgroundStyle>)
        return {size.width > 0 ? size.width / 2 : screen.center().x,
                size.height > 0 ? size.height / 2 : screen.center().y};
    if constexpr (std::is_same_v<T, HeaderStyle>) return {screen.center().x, screen.y};
    if constexpr (std::is_same_v<T, HolderStyle>) return {screen.right(), screen.y};
    if constexpr (std::is_same_v<T, PageMarkerStyle>) return {screen.center().x, screen.bottom()};
    return screen.center();
}

template <class T>
struct Params {
    Style<T> style = "1";
    const StyleSheet* styleSheet = nullptr;
    Optional<Point> position{};  // default: `defaultPosition`
    // Default: the visible screen; for headers, the size in the style. Ignored by widgets that have their own
    // size, such as buttons.
    Size size{};

    Point positionOrDefault() const { return position.value_or(defaultPosition<T>(size)); }
    Size sizeOrDefault() const {
        const Rect& screen = Screen::geometry().visible;
        return {size.width > 0 ? size.width : screen.width, size.height > 0 ? size.height : screen.height};
    }
};
std::unique_ptr<Rectangle> newGradient(const Params<Gradient>& params);
std::unique_ptr<Node> newBackground(const Params<BackgroundStyle>& params);
std::unique_ptr<ParallaxGroup> newParallax(const Style<ParallaxGroup::Params>& style = "1",
                                           const StyleSheet* styleSheet = nullptr);
std::unique_ptr<BorderGroup> newBorder(const Params<BorderStyle>& params);
std::unique_ptr<BoxGroup> newBox(const Params<BoxStyle>& params);

ButtonStyle getButtonParamsForStyle(const Style<ButtonStyle>& style, const StyleSheet* styleSheet = nullptr);
std::unique_ptr<ButtonWidget> newButton(const Params<ButtonStyle>& params, ButtonWidget::Params button = {});
struct ButtonState {
    std::optional<int> state{};  // default: the position in the list, from 1
    ButtonWidget::Params params;
    Style<ButtonStyle> style = "1";
    const StyleSheet* styleSheet = nullptr;
};
std::unique_ptr<StateButton<int>> newStateButton(std::vector<ButtonState> states, int initialState = 1,
                                                 Point position = {});

// A title with a background image, by default centred on the top edge of the screen.
class Header : public AnchoredGroup {
public:
    Header(const HeaderStyle& style, const std::string& label, Size size);
    void setText(std::string_view text) { text_->setText(text); }

    Rect box() const override { return box_; }  // stays the same when the text changes

private:
    StyledText* text_;
    Rect box_;
};
std::unique_ptr<Header> newHeader(const Params<HeaderStyle>& params, const std::string& label);

std::unique_ptr<HolderGroup> newHolder(const Params<HolderStyle>& params, const std::string& label);
// If `view.frame` is set, the position and the size in `params` are ignored.
std::unique_ptr<ScrollView> newScrollView(const Params<ScrollViewStyle>& params,
                                          ScrollView::Params view = {});
std::unique_ptr<LevelBar> newLevelBar(const Params<LevelBarStyle>& params, LevelBar::Params bar = {});
std::unique_ptr<ScrollList> newTableView(const Params<TableViewStyle>& params, ScrollList::Params list);
std::unique_ptr<PageMarkerGroup> newPageMarker(const Params<PageMarkerStyle>& params, int pageNumber,
                                               Point step = {10, 0});
Json getCellStyle(const Style<Json>& style, const StyleSheet* styleSheet = nullptr);
// For string literals. The function above can't decide whether they are an id or a Json value.
Json getCellStyle(const char* id, const StyleSheet* styleSheet = nullptr);

template <class State>
std::unique_ptr<StateImage<State>> newStateImage(const typename StateImage<State>::Params& params) {
    return std::make_unique<StateImage<State>>(params);
}

}  // namespace ZBStyle

}  // namespace old::v1
