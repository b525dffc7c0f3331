#include "platform/Painter.h"

#include <GLES2/gl2.h>
#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string>

#include "platform/Errors.h"

namespace {

constexpr size_t kMaxQuads = 65536 / 4;  // per draw call, because vertex indices have 16 bits

// At first, the painter uses one texture per draw call, which is much faster with software renderers. After
// this many calls in a frame, it puts several textures into one call, to limit the number of calls.
constexpr size_t kMaxSingleTextureCalls = 100;

// Number of the current draw call. A texture stores the number of the last draw call that used it, and may
// outlive the painter. So all painters share this counter, and no number is used twice.
std::uint64_t currentDrawCall = 0;

// Colours are premultiplied with alpha. For additive pictures, alpha is then set to 0, so one draw call can
// contain normal and additive pictures. MASKS + 1: GLSL doesn't allow empty arrays.
constexpr const char* kVertexShader = R"(
attribute vec4 corner;
attribute vec4 color;
attribute float unit;
uniform vec4 view;
uniform mat3 masks[MASKS + 1];
varying vec2 uv;
varying vec4 tint;
varying float textureUnit;
varying vec2 maskUv[MASKS + 1];
void main() {
    gl_Position = vec4(corner.xy * view.xy + view.zw, 0, 1);
    uv = corner.zw;
    tint = color;
    textureUnit = unit;
    for (int i = 0; i < MASKS; ++i) maskUv[i] = (masks[i] * vec3(corner.xy, 1)).xy;
}
)";

constexpr const char* kFragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D textures[TEXTURES];
uniform sampler2D maskTextures[MASKS + 1];
varying vec2 uv;
varying vec4 tint;
varying float textureUnit;
varying vec2 maskUv[MASKS + 1];
void main() {
    vec4 color = tint;
    // The bias of -0.6 selects larger mipmaps. It keeps the letters of bitmap fonts sharp.
    if (textureUnit < 0.5) color *= texture2D(textures[0], uv, -0.6);
#if TEXTURES > 1
    else if (textureUnit < 1.5) color *= texture2D(textures[1], uv, -0.6);
    else if (textureUnit < 2.5) color *= texture2D(textures[2], uv, -0.6);
    else if (textureUnit < 3.5) color *= texture2D(textures[3], uv, -0.6);
#endif
    for (int i = 0; i < MASKS; ++i) {
        vec2 inside = step(vec2(0), maskUv[i]) * step(maskUv[i], vec2(1));
        color *= texture2D(maskTextures[i], maskUv[i]).r * inside.x * inside.y;
    }
    gl_FragColor = color;
}
)";

unsigned compile(GLenum type, const std::string& source) {
    const unsigned shader = glCreateShader(type);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char log[1000] = {};
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        throw std::runtime_error(fmt::format("Painter: the shader doesn't compile: {}", log));
    }
    return shader;
}

std::uint32_t pack(const Color& c, Blend blend) {
    const auto byte = [](float value) {
        return static_cast<std::uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
    };
    const std::uint32_t alpha = blend == Blend::kAdditive ? 0 : byte(c.a);
    return byte(c.r * c.a) | byte(c.g * c.a) << 8 | byte(c.b * c.a) << 16 | alpha << 24;
}

// Returns a 3x3 matrix, column by column as OpenGL expects.
std::array<float, 9> matrixOf(const Transform& t) {
    const auto f = [](double value) { return static_cast<float>(value); };
    return {f(t.a), f(t.c), 0, f(t.b), f(t.d), 0, f(t.tx), f(t.ty), 1};
}

Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// Returns a label that identifies the node in a warning.
std::string_view labelOf(const Node& node) {
    std::string_view label = node.name.empty() ? node.caption() : node.name;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (size_t i = 0; label.empty() && i < group->children().size(); ++i)
            label = labelOf(*group->children()[i]);
    return label;
}

void warnAboutInvalidNode(const Node& node) {
    // If a child has an invalid position, report the child instead of the group. The position of an
    // AnchoredGroup depends on its children, so an invalid child makes the group invalid, too.
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children())
            if (!child->toParent().isFinite()) return warnAboutInvalidNode(*child);
    std::string_view label;
    for (const Node* ancestor = &node; ancestor && label.empty(); ancestor = ancestor->parent())
        label = labelOf(*ancestor);
    Errors::warn(
        fmt::format("The {}{} can't be drawn: its position, scale, rotation or alpha isn't a finite number",
                    node.kind(), label.empty() ? "" : fmt::format(" at \"{}\"", label)));
}

}  // namespace

Painter::Painter() {
    std::vector<std::uint16_t> indices;
    indices.reserve(kMaxQuads * 6);
    for (size_t quad = 0; quad < kMaxQuads; ++quad)
        for (const size_t corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
    glGenBuffers(1, &indexBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                 indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &vertexBuffer_);
}

Painter::~Painter() {
    for (const auto& variants : programs_)
        for (const Program& program : variants) glDeleteProgram(program.id);
    glDeleteBuffers(1, &indexBuffer_);
    glDeleteBuffers(1, &vertexBuffer_);
}

const Painter::Program& Painter::programFor(const Call& call) {
    const size_t masks = call.masks.size();
    const bool hasSeveralTextures = call.textures[1];
    Program& program = programs_[masks][hasSeveralTextures];
    if (program.id != 0) return program;

    const size_t textureCount = hasSeveralTextures ? kMaxTextures : 1;
    const std::string size = fmt::format("#define MASKS {}\n#define TEXTURES {}\n", masks, textureCount);
    program.id = glCreateProgram();
    for (const unsigned shader : {compile(GL_VERTEX_SHADER, size + kVertexShader),
                                  compile(GL_FRAGMENT_SHADER, size + kFragmentShader)}) {
        glAttachShader(program.id, shader);
        glDeleteShader(shader);
    }
    glBindAttribLocation(program.id, 0, "corner");
    glBindAttribLocation(program.id, 1, "color");
    glBindAttribLocation(program.id, 2, "unit");
    glLinkProgram(program.id);
    glUseProgram(program.id);
    std::array<GLint, kMaxTextures + kMaxMasks> units;
    for (size_t i = 0; i < units.size(); ++i) units[i] = static_cast<GLint>(i);
    glUniform1iv(glGetUniformLocation(program.id, "textures"), static_cast<GLint>(textureCount),
                 units.data());
    glUniform1iv(glGetUniformLocation(program.id, "maskTextures"), static_cast<GLint>(masks),
                 units.data() + kMaxTextures);
    program.view = glGetUniformLocation(program.id, "view");
    program.masks = glGetUniformLocation(program.id, "masks");
    return program;
}

bool Painter::gather(const Node& root, const Rect& visible, double scale) {
    pixelsPerUnit_ = scale;
    state_ = {};
    // If an exception stopped the last frame, its masks are still in the list.
    masks_.clear();
    next_.visible = visible;
    next_.vertices.clear();
    next_.calls.clear();
    endCall();
    Errors::protect([&] { paint(root); });
    endCall();
    next_.textureGeneration = Texture::generation();
    return next_ != drawn_;
}

void Painter::paint(const Node& child) {
    if (!child.visible || child.alpha <= 0) return;
    const Transform transform = child.toParent();
    if (!transform.isFinite() || !std::isfinite(child.alpha)) return warnAboutInvalidNode(child);
    const State outer = state_;
    state_.transform = outer.transform * transform;
    state_.color = outer.color * child.tint;
    state_.color.a *= static_cast<float>(child.alpha);
    state_.blend = child.blend;
    child.draw(*this);
    state_ = outer;
}

double Painter::scale() const {
    const Transform& t = state_.transform;
    return pixelsPerUnit_ * std::sqrt(std::abs(t.a * t.d - t.b * t.c));
}

Rect Painter::snapToPixels(const Rect& rect) const {
    const Transform& t = state_.transform;
    if (!isUpright() || t.a <= 0 || t.d <= 0) return rect;
    const auto round = [this](double length) { return std::round(length * pixelsPerUnit_) / pixelsPerUnit_; };
    return {(round(t.a * rect.x + t.tx - next_.visible.x) + next_.visible.x - t.tx) / t.a,
            (round(t.d * rect.y + t.ty - next_.visible.y) + next_.visible.y - t.ty) / t.d,
            round(t.a * rect.width) / t.a, round(t.d * rect.height) / t.d};
}

void Painter::drawTexture(const Texture& texture, const Rect& uv, const Rect& rect) {
    const Transform& t = state_.transform;
    const Point start = t({rect.x, rect.y});
    const Point across{t.a * rect.width, t.c * rect.width};
    const Point down{t.b * rect.height, t.d * rect.height};
    const std::uint32_t color = pack(state_.color, state_.blend);
    const auto corner = [&](Point at, double u, double v) {
        return Vertex{static_cast<float>(at.x),
                      static_cast<float>(at.y),
                      static_cast<float>(u),
                      static_cast<float>(v),
                      color,
                      0};
    };
    const Vertex corners[] = {corner(start, uv.x, uv.y), corner(start + across, uv.right(), uv.y),
                              corner(start + across + down, uv.right(), uv.bottom()),
                              corner(start + down, uv.x, uv.bottom())};
    add(&texture, corners);
}

void Painter::drawTexture(const Texture& texture, const Rect& uv, const Rect& rect,
                          const Transform& transform, const Color& color, Blend blend) {
    const State outer = state_;
    state_.transform = outer.transform * transform;
    state_.color = outer.color * color;
    if (blend == Blend::kAdditive) state_.blend = blend;
    drawTexture(texture, uv, rect);
    state_ = outer;
}

void Painter::drawQuad(const Texture* texture, const Quad& corners) {
    Vertex vertices[4];
    for (size_t i = 0; i < 4; ++i) {
        const Point position = state_.transform(corners[i].position);
        vertices[i] = {static_cast<float>(position.x),
                       static_cast<float>(position.y),
                       static_cast<float>(corners[i].uv.x),
                       static_cast<float>(corners[i].uv.y),
                       pack(corners[i].color * state_.color, state_.blend),
                       0};
    }
    add(texture, vertices);
}

void Painter::add(const Texture* texture, const Vertex (&corners)[4]) {
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Rect& visible = next_.visible;
    if (left >= visible.right() || right <= visible.x || top >= visible.bottom() || bottom <= visible.y)
        return;
    const float unit = unitFor(texture);
    for (Vertex corner : corners) {
        corner.unit = unit;
        next_.vertices.push_back(corner);
    }
}

float Painter::unitFor(const Texture* texture) {
    const bool hasUnit = !texture || texture->drawCall_ == currentDrawCall;
    const size_t maxTextures = next_.calls.size() < kMaxSingleTextureCalls ? 1 : kMaxTextures;
    if (next_.vertices.size() == callStart_ + kMaxQuads * 4 || (!hasUnit && textures_[maxTextures - 1]))
        endCall();
    if (!texture) return kMaxTextures;
    if (texture->drawCall_ != currentDrawCall) {
        texture->drawCall_ = currentDrawCall;
        const auto unit = std::ranges::find(textures_, nullptr);
        texture->unit_ = static_cast<float>(unit - textures_.begin());
        *unit = texture;
        texture->preload();
    }
    return texture->unit_;
}

void Painter::pushMask(const Texture& texture, const Transform& transform) {
    if (masks_.size() == kMaxMasks) throw std::logic_error("Painter: too many nested masks");
    endCall();
    const Size size = texture.size();
    const Transform toUv = Transform{1 / size.width, 0, 0, 1 / size.height, 0.5, 0.5};
    masks_.push_back({&texture, matrixOf(toUv * (state_.transform * transform).inverse())});
}

void Painter::popMask() {
    endCall();
    masks_.pop_back();
}

// Combines the vertices since the last `endCall` into one draw call.
void Painter::endCall() {
    const size_t end = next_.vertices.size();
    if (end > callStart_) next_.calls.push_back({callStart_, end, textures_, masks_});
    callStart_ = end;
    textures_ = {};
    ++currentDrawCall;
}

void Painter::draw() {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(next_.vertices.size() * sizeof(Vertex)),
                 next_.vertices.data(), GL_STREAM_DRAW);
    for (const Call& call : next_.calls) draw(call);
    std::swap(next_, drawn_);
}

void Painter::draw(const Call& call) {
    const Program& program = programFor(call);
    glUseProgram(program.id);
    const Rect& visible = next_.visible;
    const float across = static_cast<float>(2 / visible.width);
    const float down = static_cast<float>(-2 / visible.height);
    glUniform4f(program.view, across, down, static_cast<float>(-visible.x) * across - 1,
                static_cast<float>(-visible.y) * down + 1);

    GLenum unit = GL_TEXTURE0;
    for (const Texture* texture : call.textures) {
        if (texture) bind(unit, *texture);
        ++unit;
    }
    std::array<float, 9 * kMaxMasks> matrices;
    float* next = matrices.data();
    for (const Mask& mask : call.masks) {
        bind(unit++, *mask.texture);
        next = std::ranges::copy(mask.toUv, next).out;
    }
    if (!call.masks.empty())
        glUniformMatrix3fv(program.masks, static_cast<GLsizei>(call.masks.size()), GL_FALSE, matrices.data());

    const auto attribute = [&](GLuint index, GLint count, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(call.start * sizeof(Vertex) + offset));
    };
    attribute(0, 4, GL_FLOAT, offsetof(Vertex, x));
    attribute(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    attribute(2, 1, GL_FLOAT, offsetof(Vertex, unit));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>((call.end - call.start) / 4 * 6), GL_UNSIGNED_SHORT,
                   nullptr);
}

void Painter::bind(unsigned unit, const Texture& texture) {
    glActiveTexture(unit);
    glBindTexture(GL_TEXTURE_2D, texture.id());
}
