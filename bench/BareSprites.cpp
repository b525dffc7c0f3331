// The minimum of work, for comparison: writes the vertices of all sprites and draws them with one draw call.
#include <GLES2/gl2.h>

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>

#include "Sprites.h"
#include "platform/Texture.h"

namespace {

// One corner of a sprite, uploaded to OpenGL as it lies in memory: 24 bytes, of which 16 hold
// position and texture coordinates, 4 the colour and 4 the texture number. The first four floats
// must stay adjacent and in this order, because a single attribute reads all of them.
struct Vertex {
    float x, y, u, v;
    std::uint32_t color;
    float textureUnit;
};

// Maps units to clip space for an area of 480 by 320 units with y pointing down: x = 240 becomes
// 0, y = 0 becomes 1 at the top, and y = 320 becomes -1.
constexpr const char* kVertexShader = R"(
attribute vec4 corner;
attribute vec4 color;
attribute float unit;
varying vec2 uv;
varying vec4 tint;
varying float textureUnit;
void main() {
    gl_Position = vec4(corner.x / 240.0 - 1.0, 1.0 - corner.y / 160.0, 0, 1);
    uv = corner.zw;
    tint = color;
    textureUnit = unit;
})";

// The branches are needed because GLSL ES 2 doesn't guarantee that a fragment shader can index
// samplers with a computed value. The comparisons use halves because the number arrives as an
// interpolated float, which may differ slightly from 0, 1, 2 or 3.
constexpr const char* kFragmentShader = R"(
precision highp float;
uniform sampler2D textures[4];
varying vec2 uv;
varying vec4 tint;
varying float textureUnit;
void main() {
    if (textureUnit < 0.5) gl_FragColor = tint * texture2D(textures[0], uv);
    else if (textureUnit < 1.5) gl_FragColor = tint * texture2D(textures[1], uv);
    else if (textureUnit < 2.5) gl_FragColor = tint * texture2D(textures[2], uv);
    else gl_FragColor = tint * texture2D(textures[3], uv);
})";

class BareLoop : public SpriteRenderer {
public:
    // Needs a current OpenGL context and a filled `movingSprites`: the vertex and index counts are
    // fixed here, and draw() writes four vertices per sprite without checking the size.
    BareLoop() : vertices_(movingSprites.size() * 4) {
        program_ = glCreateProgram();
        for (const auto& [type, text] :
             {std::pair{GL_VERTEX_SHADER, kVertexShader}, {GL_FRAGMENT_SHADER, kFragmentShader}}) {
            const GLuint shader = glCreateShader(static_cast<GLenum>(type));
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program_, shader);
        }
        const char* attributes[] = {"corner", "color", "unit"};
        // Bound locations take effect at the next link, so this must come before glLinkProgram.
        // draw() relies on the numbers 0, 1 and 2.
        for (GLuint i = 0; i < 3; ++i) glBindAttribLocation(program_, i, attributes[i]);
        glLinkProgram(program_);
        glUseProgram(program_);
        const GLint units[] = {0, 1, 2, 3};
        // Sets the uniform of the program in use, hence glUseProgram before it.
        glUniform1iv(glGetUniformLocation(program_, "textures"), 4, units);

        std::vector<std::uint16_t> corners;
        // Two triangles share the corners 0 and 2 of each sprite; sprite 1 gets 4, 5, 6, 4, 6, 7.
        // Indices of 16 bits reach 65,535, enough for 16,384 sprites.
        for (size_t i = 0; i < movingSprites.size(); ++i)
            for (const size_t corner : {0, 1, 2, 0, 2, 3})
                corners.push_back(static_cast<std::uint16_t>(i * 4 + corner));
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * 2), corners.data(),
                     GL_STATIC_DRAW);

        glGenTextures(4, textures_);
        for (size_t i = 0; i < 4; ++i) {
            const Pixels pixels = loadPixels(kSheets[i].image)->pixels;
            glBindTexture(GL_TEXTURE_2D, textures_[i]);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, pixels.width, pixels.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                         pixels.rgba.data());
            // The default filter expects mipmaps, and without them the texture would be
            // incomplete. OpenGL ES 2 also requires clamping for sizes that aren't powers of two.
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        }
    }
    const char* name() const override { return "bare loop"; }

    void draw() override {
        Vertex* vertex = vertices_.data();
        for (const MovingSprite& sprite : movingSprites) {
            const double angle = sprite.degrees * std::numbers::pi / 180;
            const double cosine = std::cos(angle);
            const double sine = std::sin(angle);
            const Rect &rect = sprite.rect, &uv = sprite.uv;
            // Rotates a corner around the sprite's centre, then moves it to the sprite's position.
            // At 90 degrees the corner (-6, -6) becomes (6, -6), which is clockwise because y
            // points down.
            const auto add = [&](double x, double y, double u, double v) {
                *vertex++ = {static_cast<float>(sprite.x + cosine * x - sine * y),
                             static_cast<float>(sprite.y + sine * x + cosine * y),
                             static_cast<float>(u),
                             static_cast<float>(v),
                             0xFFFFFFFF,
                             static_cast<float>(sprite.sheet)};
            };
            // The corners go clockwise from the upper left, the order that the index buffer
            // expects.
            add(rect.x, rect.y, uv.x, uv.y);
            add(rect.right(), rect.y, uv.right(), uv.y);
            add(rect.right(), rect.bottom(), uv.right(), uv.bottom());
            add(rect.x, rect.bottom(), uv.x, uv.bottom());
        }
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        // Sets all state again, because other renderers draw between the rounds and may leave
        // different state.
        glUseProgram(program_);
        for (GLenum i = 0; i < 4; ++i) {
            glActiveTexture(GL_TEXTURE0 + i);
            glBindTexture(GL_TEXTURE_2D, textures_[i]);
        }
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[1]);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(Vertex)),
                     vertices_.data(), GL_STREAM_DRAW);
        // While a buffer is bound to GL_ARRAY_BUFFER, the pointer argument is a byte offset into
        // it, so the binding must come first.
        const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        // GL_TRUE scales bytes to the range from 0 to 1, so 0xFFFFFFFF leaves the texture's
        // colours unchanged.
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glVertexAttribPointer(2, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, textureUnit)));
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(movingSprites.size() * 6), GL_UNSIGNED_SHORT,
                       nullptr);
        glFinish();
    }

private:
    std::vector<Vertex> vertices_;
    GLuint program_ = 0;
    GLuint buffers_[2] = {};
    GLuint textures_[4] = {};
};

}  // namespace

std::unique_ptr<SpriteRenderer> makeBareLoop() { return std::make_unique<BareLoop>(); }
