// Draws the display tree: gathers what every node shows into few draw calls.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "platform/Geometry.h"
#include "platform/Node.h"
#include "platform/Texture.h"

class Painter {
public:
    Painter();  // needs an open window
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;
    ~Painter();

    // Gathers what fills the viewport, `scale` pixels a unit, with the `visible` part of the content. False
    // when it would look like what was drawn last.
    bool gather(const Node& root, const Rect& visible, double scale);
    void draw();
    void forget() { drawn_.visible = {}; }  // what was drawn last

    // For Node::draw; everything is given in the node's own units.

    void paint(const Node& child);

    // `part` of the picture, from 0 to 1, at `place`.
    void picture(const Texture& texture, const Rect& part, const Rect& place);

    // The same for a node that shows many pictures, each `at` a place of its own and in its own colour.
    // An additive one adds its light to what lies beneath, also where the node doesn't.
    void picture(const Texture& texture, const Rect& part, const Rect& place, const Transform& at,
                 const Color& color, Blend blend = Blend::kNormal);

    struct Corner {
        Point place;
        Point part;  // of the picture, 0 to 1
        Color color;
    };
    using Quad = std::array<Corner, 4>;                      // in the order of its outline; convex
    void quad(const Texture* texture, const Quad& corners);  // null: colours alone

    // Multiplies with the brightness of `texture` at `place`, and with nothing outside of it.
    void pushMask(const Texture& texture, const Transform& place);
    void popMask();

    // Pixels in a unit of the node that is being drawn.
    double scale() const;

    // Whether the node's axes are those of the screen.
    bool isUpright() const { return state_.transform.b == 0 && state_.transform.c == 0; }

    // The place on whole pixels next to this one, for a picture that was made for exactly this scale.
    Rect onPixels(const Rect& place) const;

    size_t drawCalls() const { return drawn_.calls.size(); }  // of the last frame

private:
    // Every device has 8 units.
    static constexpr size_t kMaxTextures = 4;
    static constexpr size_t kMaxMasks = 3;  // inside each other

    struct Vertex {
        float x, y, u, v;
        std::uint32_t color;  // red in the lowest byte, premultiplied
        float unit;           // of the texture; kMaxTextures for none
        bool operator==(const Vertex&) const = default;
    };
    struct Mask {
        const Texture* texture;
        std::array<float, 9> toPart;  // a matrix, from content units
        bool operator==(const Mask&) const = default;
    };
    using Textures = std::array<const Texture*, kMaxTextures>;  // by unit, null for those that are free
    struct Call {
        size_t start, end;  // of its vertices
        Textures textures;
        std::vector<Mask> masks;
        bool operator==(const Call&) const = default;
    };
    // Two that are equal look the same.
    struct Drawing {
        Rect visible;
        std::vector<Vertex> vertices;
        std::vector<Call> calls;
        std::uint64_t textureChanges = 0;  // before it
        bool operator==(const Drawing&) const = default;
    };
    struct State {
        Transform transform;
        Color color;
        Blend blend = Blend::kNormal;
    };
    struct Program {
        unsigned id = 0;
        int view = 0;
        int masks = 0;
    };

    void add(const Texture* texture, const Vertex (&corners)[4]);
    float unitFor(const Texture* texture);  // and room for four vertices
    static void bind(unsigned unit, const Texture& texture);
    void endCall();
    void draw(const Call& call);
    const Program& programFor(const Call& call);

    double pixels_ = 1;  // in a content unit
    State state_;
    std::vector<Mask> masks_;

    Drawing next_, drawn_;
    size_t start_ = 0;  // of the call that is being gathered
    Textures textures_{};

    std::array<std::array<Program, 2>, kMaxMasks + 1> programs_;  // by masks, for one picture and for more
    unsigned cornerBuffer_ = 0;
    unsigned vertexBuffer_ = 0;
};
