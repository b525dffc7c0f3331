// Draws the display tree. Combines many pictures into one draw call.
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

    // Collects what is drawn in the `visible` area, with `scale` pixels per content unit. Returns false if
    // the last drawn frame looked the same.
    bool gather(const Node& root, const Rect& visible, double scale);
    void draw();
    void invalidate() { drawn_.visible = {}; }  // makes the next `gather` return true

    // The following functions are for Node::draw. All positions are in the node's own units.

    void paint(const Node& child);

    // Draws `part` of the texture (0 to 1) in the rectangle `place`.
    void drawTexture(const Texture& texture, const Rect& uv, const Rect& rect);

    // For nodes that draw many pictures: each has its own transform `at` and its own colour. With kAdditive,
    // the picture is additive even if the node isn't.
    void drawTexture(const Texture& texture, const Rect& uv, const Rect& rect, const Transform& transform,
                     const Color& color, Blend blend = Blend::kNormal);

    struct Corner {
        Point position;
        Point uv;  // in the texture, 0 to 1
        Color color;
    };
    using Quad = std::array<Corner, 4>;                          // convex; in the order of the outline
    void drawQuad(const Texture* texture, const Quad& corners);  // null texture: only the colours

    // Until `popMask`, everything is multiplied by the brightness of `texture`, and by 0 outside of it.
    void pushMask(const Texture& texture, const Transform& transform);
    void popMask();

    // Returns the pixels per unit of the node that is being drawn.
    double scale() const;

    // Whether the node is drawn without rotation or skew.
    bool isUpright() const { return state_.transform.b == 0 && state_.transform.c == 0; }

    // Rounds a rectangle to whole pixels, for a picture that was rendered for exactly this scale.
    Rect snapToPixels(const Rect& rect) const;

    size_t drawCalls() const { return drawn_.calls.size(); }  // of the last frame

private:
    // Every device has at least 8 texture units.
    static constexpr size_t kMaxTextures = 4;
    static constexpr size_t kMaxMasks = 3;  // nested

    struct Vertex {
        float x, y, u, v;
        std::uint32_t color;  // red in the lowest byte, premultiplied
        float unit;           // texture unit; kMaxTextures: no texture
        bool operator==(const Vertex&) const = default;
    };
    struct Mask {
        const Texture* texture;
        std::array<float, 9> toUv;  // matrix from content units to positions in the mask (0 to 1)
        bool operator==(const Mask&) const = default;
    };
    using Textures = std::array<const Texture*, kMaxTextures>;  // by texture unit; null: free
    struct Call {
        size_t start, end;  // vertices; `end` is exclusive
        Textures textures;
        std::vector<Mask> masks;
        bool operator==(const Call&) const = default;
    };
    // All data of a frame: if two are equal, the frames look the same.
    struct Drawing {
        Rect visible;
        std::vector<Vertex> vertices;
        std::vector<Call> calls;
        std::uint64_t textureGeneration = 0;  // value of Texture::changes()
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
    float unitFor(const Texture* texture);  // starts a new call if this one is full
    static void bind(unsigned unit, const Texture& texture);
    void endCall();
    void draw(const Call& call);
    const Program& programFor(const Call& call);

    double pixelsPerUnit_ = 1;  // per content unit
    State state_;
    std::vector<Mask> masks_;

    Drawing next_, drawn_;
    size_t callStart_ = 0;  // first vertex of the current call
    Textures textures_{};

    std::array<std::array<Program, 2>, kMaxMasks + 1> programs_;  // [number of masks][has several textures]
    unsigned indexBuffer_ = 0;
    unsigned vertexBuffer_ = 0;
};
