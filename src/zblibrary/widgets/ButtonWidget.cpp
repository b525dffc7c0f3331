#include "zblibrary/widgets/ButtonWidget.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/Touch.h"
#include "platform/TouchArea.h"
#include "platform/TouchPath.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kLabelMargin = 10;  // default distance of left- and right-aligned labels from the edge

std::unique_ptr<Image> newFrame(const std::string& sheet, const std::string& frame) {
    try {
        if (!frame.empty()) return std::make_unique<Image>(ImageParams{.image = sheet, .frame = frame});
    } catch (const std::exception&) {
        // Reported below, with the name of the frame.
    }
    throw std::runtime_error(fmt::format("ERROR : ZBStyle : Cant find button image frame\n{}", frame));
}

const std::string& firstNonEmpty(const std::string& text, const std::string& other) {
    return text.empty() ? other : text;
}

// The corners keep their size; the edges and the centre are stretched between them. If `look.size` is too
// small for two corners side by side, the button becomes larger.
std::unique_ptr<Node> newNineSlice(const ButtonStyle::NineSlice& look, bool isOver) {
    if (!look.size.hasArea()) throw std::invalid_argument("ButtonStyle::NineSlice needs a size");
    auto group = std::make_unique<AnchoredGroup>();
    const auto newPiece = [&](int i) {
        const std::string& defaultFrame = look.defaultImages[i];
        return newFrame(look.image, isOver ? firstNonEmpty(look.overImages[i], defaultFrame) : defaultFrame);
    };
    const Rect corner = newPiece(0)->box();
    const auto centerAndLength = [](int index, double length, double edge) -> std::pair<double, double> {
        const double middle = std::max(length - 2 * edge, 0.0);
        if (index == 1) return {edge + middle / 2, middle};
        return {index == 0 ? edge / 2 : edge * 1.5 + middle, edge};
    };
    for (int i = 0; i < 9; ++i) {
        const auto [x, width] = centerAndLength(i % 3, look.size.width, corner.width);
        const auto [y, height] = centerAndLength(i / 3, look.size.height, corner.height);
        if (width == 0 || height == 0) continue;
        Image& piece = group->insert(newPiece(i));
        piece.moveTo({x, y});
        piece.setWidth(width);
        piece.setHeight(height);
    }
    return group;
}

std::unique_ptr<Node> newShape(const ButtonStyle::VectorShape& shapeStyle, bool isOver) {
    using Shape = ButtonStyle::VectorShape::Shape;
    const Color& fill = shapeStyle.fillColor.of(isOver);
    const Outline outline{shapeStyle.strokeWidth, shapeStyle.strokeColor.of(isOver)};
    switch (shapeStyle.shape) {
        case Shape::kCircle:
            return std::make_unique<Circle>(
                Circle::Params{.radius = shapeStyle.radius, .fill = fill, .outline = outline});
        case Shape::kPolygon:
            return std::make_unique<Polygon>(
                Polygon::Params{.corners = shapeStyle.vertices, .fill = fill, .outline = outline});
        default:
            return std::make_unique<Rectangle>(Rectangle::Params{
                .size = shapeStyle.size,
                .cornerRadius = shapeStyle.shape == Shape::kRoundedRectangle ? shapeStyle.cornerRadius : 0,
                .fill = fill,
                .outline = outline});
    }
}

struct LookMaker {
    bool isOver;

    std::unique_ptr<Node> operator()(const ButtonStyle::TextOnly&) const { return nullptr; }
    std::unique_ptr<Node> operator()(const ButtonStyle::Frames& look) const {
        return newFrame(look.image,
                        isOver ? firstNonEmpty(look.overImage, look.defaultImage) : look.defaultImage);
    }
    std::unique_ptr<Node> operator()(const ButtonStyle::NineSlice& look) const {
        return newNineSlice(look, isOver);
    }
    std::unique_ptr<Node> operator()(const ButtonStyle::ImageFiles& look) const {
        return std::make_unique<Image>(
            ImageParams{.image = isOver ? firstNonEmpty(look.overFile, look.defaultFile) : look.defaultFile,
                        .size = look.size,
                        .folder = look.folder});
    }
    std::unique_ptr<Node> operator()(const ButtonStyle::VectorShape& look) const {
        using Shape = ButtonStyle::VectorShape::Shape;
        const bool hasSize = look.shape == Shape::kRectangle || look.shape == Shape::kRoundedRectangle;
        if (isOver && !look.overFile.empty())
            return std::make_unique<Image>(ImageParams{
                .image = look.overFile, .size = hasSize ? look.size : Size{}, .folder = look.folder});
        return newShape(look, isOver);
    }
};

TextStyle textStyle(const ButtonStyle::Label& label) {
    TextStyle style{.font = label.font, .size = label.size};
    if (label.emboss)
        style.shadows = {{.offset = {0, 0.5}, .color = {1, 1, 1, 0.6f}},
                         {.offset = {0, -0.5}, .color = {0, 0, 0, 0.6f}}};
    return style;
}

}  // namespace

ButtonWidget::ButtonWidget(Params params) : params_(std::move(params)), isEnabled_(params_.isEnabled) {
    const ButtonStyle& style = params_.style;
    name = params_.name;
    moveTo(params_.position);

    Size size;
    if (auto look = std::visit(LookMaker{false}, style.look)) {
        normal_ = &insert(std::move(look));
        over_ = &insert(std::visit(LookMaker{true}, style.look));
        size = {normal_->width(), normal_->height()};
        normal_->moveTo({size.width / 2, size.height / 2});
        over_->moveTo(normal_->position());
        // The frames may have different sizes: align their top left corners, not their centres.
        if (std::holds_alternative<ButtonStyle::Frames>(style.look))
            over_->moveTo({over_->width() / 2, over_->height() / 2});
    }

    const ButtonStyle::Label& label = style.label;
    label_ = &add<StyledText>({.style = textStyle(label),
                               .label = params_.label,
                               .width = label.width,
                               .height = label.height,
                               .align = label.align,
                               .maxWidth = label.maxWidth});
    if (normal_) {
        double margin = kLabelMargin;
        double height = size.height;
        if (const auto* slices = std::get_if<ButtonStyle::NineSlice>(&style.look)) {
            constexpr double kMinHeight = 30;
            margin = newFrame(slices->image, slices->defaultImages[0])->width() / 2;
            height = std::max(height, kMinHeight);
        }
        const bool isLeft = label.align == Text::Align::kLeft;
        const bool isRight = label.align == Text::Align::kRight;
        label_->anchor.x = isLeft ? 0 : isRight ? 1 : 0.5;
        label_->moveTo(Point{isLeft    ? margin
                             : isRight ? size.width - margin
                                       : size.width / 2,
                             height / 2} +
                       label.offset);
    } else {
        label_->anchor = {};
        const Point& scale = label.scale.of(false);
        size = {label_->width() * scale.x, label_->height() * scale.y};
    }

    content_ = &add<Group>();
    overContent_ = &add<Group>();
    content_->moveTo({size.width / 2, size.height / 2});
    overContent_->moveTo(content_->position());
    if (const double touchMargin = style.touchMargin; touchMargin > 0)
        add<TouchArea>(
            Rect{-touchMargin, -touchMargin, size.width + 2 * touchMargin, size.height + 2 * touchMargin});
    show(false);
    onTouch = [this](const Touch& touch) { return handle(touch); };
}

void ButtonWidget::setFillColor(const Color& color) {
    if (!normal_) return label_->setFillColor(color);
    for (Node* look : {normal_, over_})
        if (auto* shape = dynamic_cast<Shape*>(look))
            shape->setFill(color);
        else
            look->tint = color;
}

void ButtonWidget::setStrokeColor(const Color& color) {
    for (Node* look : {normal_, over_})
        if (auto* shape = dynamic_cast<Shape*>(look)) shape->setStrokeColor(color);
}

void ButtonWidget::setEnabled(bool isEnabled) {
    isEnabled_ = isEnabled;
    if (!isEnabled) loseFocus();
}

void ButtonWidget::loseFocus() {
    show(false);
    Touches::releaseFocus(std::exchange(touchId_, 0));
}

void ButtonWidget::show(bool isPressed) {
    if (normal_) {
        normal_->visible = !isPressed;
        over_->visible = isPressed;
    }
    const ButtonStyle::Label& label = params_.style.label;
    label_->setFillColor(label.color.of(isPressed));
    const Point& scale = label.scale.of(isPressed);
    label_->xScale = scale.x;
    label_->yScale = scale.y;
    const bool isOverContent = isPressed && !overContent_->children().empty();
    content_->visible = !isOverContent;
    overContent_->visible = isOverContent;
}

Rect ButtonWidget::box() const {
    Rect bounds;
    const auto include = [&](const Node& node) {
        bounds = unite(bounds, node.toParent().boundsOf(node.box()));
    };
    if (normal_) include(*normal_);
    if (!getLabel().empty()) include(*label_);
    include(*content_);
    return bounds;
}

// If the button or one of its parents is hidden, the finger counts as outside.
bool ButtonWidget::isInside(const Touch& touch) const {
    for (const Node* node = this; node; node = node->parent())
        if (!TouchPath::isTouchable(*node)) return false;
    const bool isShape = std::holds_alternative<ButtonStyle::VectorShape>(params_.style.look);
    const Node& area = isShape ? *normal_ : static_cast<const Node&>(*this);
    const Rect box = area.box();
    const double touchMargin = params_.style.touchMargin;
    return area.toContent()
        .boundsOf({box.x - touchMargin, box.y - touchMargin, box.width + 2 * touchMargin,
                   box.height + 2 * touchMargin})
        .contains(touch.position);
}

// A callback may remove the button. `this` stays valid, because removed nodes are destroyed at the end of the
// frame.
bool ButtonWidget::handle(const Touch& touch) {
    if (!isEnabled_) return true;
    trackTouch(touch);
    if (params_.onEvent && !params_.onPress && !params_.onRelease) {
        Touch event = touch;
        if (touch.phase == Touch::Phase::kEnded && !isInside(touch)) event.phase = Touch::Phase::kCancelled;
        params_.onEvent(event);
    }
    return true;
}

void ButtonWidget::trackTouch(const Touch& touch) {
    const auto call = [this](const auto& callback, const auto&... values) {
        if (!params_.onEvent) callback(values...);
    };
    if (touch.phase == Touch::Phase::kBegan) {
        show(true);
        touchId_ = touch.id;
        Touches::setFocus(touch.id, *this);
        call(params_.onPress, touch);  // last: it may open a popup, which cancels this touch
    } else if (touch.id == touchId_) {
        const bool inside = isInside(touch);
        if (touch.phase == Touch::Phase::kMoved) {
            show(inside);
            call(params_.onDrag, touch, inside);
        } else {
            // Release the button before `onRelease`, which may disable the button or open another screen.
            loseFocus();
            if (touch.phase == Touch::Phase::kEnded && inside) call(params_.onRelease, touch);
        }
    }
}
