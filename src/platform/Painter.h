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

    // Collects everything that is drawn in the area `visible`, with `scale` pixels per content unit. Returns
    // false if the last drawn frame looked the same.
    bool gather(const Node& root, const Rect& visible, double scale);
    void draw();
    void invalidate() { drawn_.visible = {}; }  // makes the next `gather` return true

    // The following functions, except `drawCalls`, are for Node::draw. All positions are in the local
    // coordinates of the node.

    void paint(const Node& child);

    // Draws a part of the texture in the rectangle `rect`. `uv` is this part: {0, 0, 1, 1} is the whole
    // texture.
    void drawTexture(const Texture& texture, const Rect& uv, const Rect& rect);

    // Draws one of many pictures of a node, such as a particle. `transform` and `color` are combined with
    // those of the node. With kAdditive, the picture is additive even if the node isn't.
    void drawTexture(const Texture& texture, const Rect& uv, const Rect& rect, const Transform& transform,
                     const Color& color, Blend blend = Blend::kNormal);

    struct Corner {
        Point position;
        Point uv;  // position in the texture; {0, 0}: top left corner, {1, 1}: bottom right corner
        Color color;
    };
    using Quad = std::array<Corner, 4>;  // corners of a convex quadrilateral, in the order of its outline
    void drawQuad(const Texture* texture, const Quad& corners);  // without a texture, draws only the colours

    // Until `popMask`, multiplies all drawn pixels by the brightness of `texture`. Outside of the texture,
    // nothing is drawn.
    void pushMask(const Texture& texture, const Transform& transform);
    void popMask();

    // Returns the number of pixels per unit of the node's local coordinates.
    double scale() const;

    // Returns whether the node is drawn without rotation or skew. Then a rectangle needs no smooth edges.
    bool isUpright() const { return state_.transform.b == 0 && state_.transform.c == 0; }

    // Rounds a rectangle to whole pixels. Use it for a picture that was rendered for exactly this scale, so
    // that the picture stays sharp.
    Rect snapToPixels(const Rect& rect) const;

    size_t drawCalls() const { return drawn_.calls.size(); }  // in the last frame

private:
    // A draw call uses up to 4 textures and 3 masks. Every device has at least 8 texture units.
    static constexpr size_t kMaxTextures = 4;
    static constexpr size_t kMaxMasks = 3;

    struct Vertex {
        float x, y, u, v;
        std::uint32_t color;  // red in the lowest byte, premultiplied
        float unit;           // texture unit, or kMaxTextures if there is no texture
        bool operator==(const Vertex&) const = default;
    };
    struct Mask {
        const Texture* texture;
        std::array<float, 9> toUv;  // converts content units (see Screen.h) to positions in the mask, 0 to 1
        bool operator==(const Mask&) const = default;
    };
    using Textures = std::array<const Texture*, kMaxTextures>;  // index: texture unit; null: the unit is free
    struct Call {
        size_t start, end;  // indices of the vertices; `end` is exclusive
        Textures textures;
        std::vector<Mask> masks;
        bool operator==(const Call&) const = default;
    };
    // All data that is drawn in a frame. If the data of two frames is equal, they look the same.
    struct Drawing {
        Rect visible;
        std::vector<Vertex> vertices;
        std::vector<Call> calls;
        std::uint64_t textureGeneration = 0;  // Texture::generation(), which increases when a texture changes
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
    // Returns the texture's unit in the current draw call. Starts a new call if no unit or vertex is left.
    float unitFor(const Texture* texture);
    static void bind(unsigned unit, const Texture& texture);
    void endCall();
    void draw(const Call& call);
    const Program& programFor(const Call& call);

    double pixelsPerUnit_ = 1;  // pixels per content unit (see Screen.h)
    State state_;
    std::vector<Mask> masks_;

    Drawing next_, drawn_;
    size_t callStart_ = 0;  // index of the first vertex of the current draw call
    Textures textures_{};

    std::array<std::array<Program, 2>, kMaxMasks + 1> programs_;  // [number of masks][has several textures]
    unsigned indexBuffer_ = 0;
    unsigned vertexBuffer_ = 0;
};
