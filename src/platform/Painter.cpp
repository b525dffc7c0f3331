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

// Software renderers are much faster with one texture per draw call. After this many calls in a frame, the
// painter puts several textures into one call, to limit the number of calls.
constexpr size_t kCallsOfOnePicture = 100;

// Number of the current draw call, shared by all painters: textures store it and may outlive a painter.
std::uint64_t drawCall = 0;

// Colours are premultiplied, and one with alpha 0 is added to what is already drawn. So normal and additive
// pictures fit into one draw call. Arrays have an extra element, because GLSL doesn't allow empty ones.
constexpr const char* kVertexShader = R"(
attribute vec4 corner;
attribute vec4 color;
attribute float unit;
uniform vec4 view;
uniform mat3 masks[MASKS + 1];
varying vec2 part;
varying vec4 tint;
varying float from;
varying vec2 maskPart[MASKS + 1];
void main() {
    gl_Position = vec4(corner.xy * view.xy + view.zw, 0, 1);
    part = corner.zw;
    tint = color;
    from = unit;
    for (int i = 0; i < MASKS; ++i) maskPart[i] = (masks[i] * vec3(corner.xy, 1)).xy;
}
)";

constexpr const char* kFragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D pictures[PICTURES];
uniform sampler2D maskPictures[MASKS + 1];
varying vec2 part;
varying vec4 tint;
varying float from;
varying vec2 maskPart[MASKS + 1];
void main() {
    vec4 color = tint;
    // The last number keeps letters sharp: a copy that is larger than needed beats a smaller one.
    if (from < 0.5) color *= texture2D(pictures[0], part, -0.6);
#if PICTURES > 1
    else if (from < 1.5) color *= texture2D(pictures[1], part, -0.6);
    else if (from < 2.5) color *= texture2D(pictures[2], part, -0.6);
    else if (from < 3.5) color *= texture2D(pictures[3], part, -0.6);
#endif
    for (int i = 0; i < MASKS; ++i) {
        vec2 inside = step(vec2(0), maskPart[i]) * step(maskPart[i], vec2(1));
        color *= texture2D(maskPictures[i], maskPart[i]).r * inside.x * inside.y;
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
        throw std::runtime_error(fmt::format("Painter: the shader does not compile: {}", log));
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

// Column by column, as OpenGL expects.
std::array<float, 9> matrixOf(const Transform& t) {
    const auto f = [](double value) { return static_cast<float>(value); };
    return {f(t.a), f(t.c), 0, f(t.b), f(t.d), 0, f(t.tx), f(t.ty), 1};
}

Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

// Returns the first name or caption of the node or its children.
std::string_view wordsIn(const Node& node) {
    std::string_view words = node.name.empty() ? node.caption() : node.name;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (size_t i = 0; words.empty() && i < group->children().size(); ++i)
            words = wordsIn(*group->children()[i]);
    return words;
}

void tellUnplaced(const Node& node) {
    // An invalid child also makes the transform of an AnchoredGroup invalid, so report the child.
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children())
            if (!child->toParent().isFinite()) return tellUnplaced(*child);
    std::string_view words;
    for (const Node* near = &node; near && words.empty(); near = near->parent()) words = wordsIn(*near);
    Errors::warn(fmt::format("The {}{} can't be shown: its place, size or alpha is no number", node.kind(),
                             words.empty() ? "" : fmt::format(" at \"{}\"", words)));
}

}  // namespace

Painter::Painter() {
    std::vector<std::uint16_t> corners;
    corners.reserve(kMaxQuads * 6);
    for (size_t quad = 0; quad < kMaxQuads; ++quad)
        for (const size_t corner : {0, 1, 2, 0, 2, 3})
            corners.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
    glGenBuffers(1, &cornerBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, cornerBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof corners[0]),
                 corners.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &vertexBuffer_);
}

Painter::~Painter() {
    for (const auto& both : programs_)
        for (const Program& program : both) glDeleteProgram(program.id);
    glDeleteBuffers(1, &cornerBuffer_);
    glDeleteBuffers(1, &vertexBuffer_);
}

const Painter::Program& Painter::programFor(const Call& call) {
    const size_t masks = call.masks.size();
    const bool hasMore = call.textures[1];
    Program& program = programs_[masks][hasMore];
    if (program.id != 0) return program;

    const size_t pictures = hasMore ? kMaxTextures : 1;
    const std::string size = fmt::format("#define MASKS {}\n#define PICTURES {}\n", masks, pictures);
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
    glUniform1iv(glGetUniformLocation(program.id, "pictures"), static_cast<GLint>(pictures), units.data());
    glUniform1iv(glGetUniformLocation(program.id, "maskPictures"), static_cast<GLint>(masks),
                 units.data() + kMaxTextures);
    program.view = glGetUniformLocation(program.id, "view");
    program.masks = glGetUniformLocation(program.id, "masks");
    return program;
}

bool Painter::gather(const Node& root, const Rect& visible, double scale) {
    pixelsPerUnit_ = scale;
    state_ = {};
    // If drawing the last frame failed, its masks are still in the list.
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
    const Transform place = child.toParent();
    if (!place.isFinite() || !std::isfinite(child.alpha)) return tellUnplaced(child);
    const State around = state_;
    state_.transform = around.transform * place;
    state_.color = around.color * child.tint;
    state_.color.a *= static_cast<float>(child.alpha);
    state_.blend = child.blend;
    child.draw(*this);
    state_ = around;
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

void Painter::drawTexture(const Texture& texture, const Rect& uv, const Rect& rect, const Transform& at,
                          const Color& color, Blend blend) {
    const State around = state_;
    state_.transform = around.transform * at;
    state_.color = around.color * color;
    if (blend == Blend::kAdditive) state_.blend = blend;
    drawTexture(texture, uv, rect);
    state_ = around;
}

void Painter::drawQuad(const Texture* texture, const Quad& corners) {
    Vertex vertices[4];
    for (size_t i = 0; i < 4; ++i) {
        const Point at = state_.transform(corners[i].position);
        vertices[i] = {static_cast<float>(at.x),
                       static_cast<float>(at.y),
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
    const bool isKnown = !texture || texture->drawCall_ == drawCall;
    const size_t pictures = next_.calls.size() < kCallsOfOnePicture ? 1 : kMaxTextures;
    if (next_.vertices.size() == start_ + kMaxQuads * 4 || (!isKnown && textures_[pictures - 1])) endCall();
    if (!texture) return kMaxTextures;
    if (texture->drawCall_ != drawCall) {
        texture->drawCall_ = drawCall;
        const auto unit = std::ranges::find(textures_, nullptr);
        texture->unit_ = static_cast<float>(unit - textures_.begin());
        *unit = texture;
        texture->preload();
    }
    return texture->unit_;
}

void Painter::pushMask(const Texture& texture, const Transform& transform) {
    if (masks_.size() == kMaxMasks) throw std::logic_error("Painter: too many masks inside each other");
    endCall();
    const Size size = texture.size();
    const Transform toPart = Transform{1 / size.width, 0, 0, 1 / size.height, 0.5, 0.5};
    masks_.push_back({&texture, matrixOf(toPart * (state_.transform * transform).inverse())});
}

void Painter::popMask() {
    endCall();
    masks_.pop_back();
}

// Combines the vertices since the last `endCall` into one draw call.
void Painter::endCall() {
    const size_t end = next_.vertices.size();
    if (end > start_) next_.calls.push_back({start_, end, textures_, masks_});
    start_ = end;
    textures_ = {};
    ++drawCall;
}

void Painter::draw() {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, cornerBuffer_);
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
