// Nothing but what has to be done: the vertices of each sprite, and a draw call.
#include <GLES2/gl2.h>

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>

#include "Sprites.h"
#include "platform/Texture.h"

namespace {

struct Vertex {
    float x, y, u, v;
    std::uint32_t color;
    float unit;
};

constexpr const char* kVertexShader = R"(
attribute vec4 corner;
attribute vec4 color;
attribute float unit;
varying vec2 part;
varying vec4 tint;
varying float from;
void main() {
    gl_Position = vec4(corner.x / 240.0 - 1.0, 1.0 - corner.y / 160.0, 0, 1);
    part = corner.zw;
    tint = color;
    from = unit;
})";

constexpr const char* kFragmentShader = R"(
precision highp float;
uniform sampler2D pictures[4];
varying vec2 part;
varying vec4 tint;
varying float from;
void main() {
    if (from < 0.5) gl_FragColor = tint * texture2D(pictures[0], part);
    else if (from < 1.5) gl_FragColor = tint * texture2D(pictures[1], part);
    else if (from < 2.5) gl_FragColor = tint * texture2D(pictures[2], part);
    else gl_FragColor = tint * texture2D(pictures[3], part);
})";

class BareLoop : public Contestant {
public:
    BareLoop() : vertices_(actors.size() * 4) {
        program_ = glCreateProgram();
        for (const auto& [type, text] :
             {std::pair{GL_VERTEX_SHADER, kVertexShader}, {GL_FRAGMENT_SHADER, kFragmentShader}}) {
            const GLuint shader = glCreateShader(static_cast<GLenum>(type));
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program_, shader);
        }
        const char* attributes[] = {"corner", "color", "unit"};
        for (GLuint i = 0; i < 3; ++i) glBindAttribLocation(program_, i, attributes[i]);
        glLinkProgram(program_);
        glUseProgram(program_);
        const GLint units[] = {0, 1, 2, 3};
        glUniform1iv(glGetUniformLocation(program_, "pictures"), 4, units);

        std::vector<std::uint16_t> corners;
        for (size_t i = 0; i < actors.size(); ++i)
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
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        }
    }
    const char* name() const override { return "bare loop"; }

    void draw() override {
        Vertex* next = vertices_.data();
        for (const Actor& actor : actors) {
            const double angle = actor.degrees * std::numbers::pi / 180;
            const double cosine = std::cos(angle);
            const double sine = std::sin(angle);
            const Rect &place = actor.place, &part = actor.part;
            const auto add = [&](double x, double y, double u, double v) {
                *next++ = {static_cast<float>(actor.x + cosine * x - sine * y),
                           static_cast<float>(actor.y + sine * x + cosine * y),
                           static_cast<float>(u),
                           static_cast<float>(v),
                           0xFFFFFFFF,
                           static_cast<float>(actor.sheet)};
            };
            add(place.x, place.y, part.x, part.y);
            add(place.right(), place.y, part.right(), part.y);
            add(place.right(), place.bottom(), part.right(), part.bottom());
            add(place.x, place.bottom(), part.x, part.bottom());
        }
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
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
        const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
        glVertexAttribPointer(2, 1, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, unit)));
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(actors.size() * 6), GL_UNSIGNED_SHORT, nullptr);
        glFinish();
    }

private:
    std::vector<Vertex> vertices_;
    GLuint program_ = 0;
    GLuint buffers_[2] = {};
    GLuint textures_[4] = {};
};

}  // namespace

std::unique_ptr<Contestant> makeBareLoop() { return std::make_unique<BareLoop>(); }
