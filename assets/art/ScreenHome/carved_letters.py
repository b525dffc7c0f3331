"""The letters of the title, carved from stone and gold. logo.svg decorates them.

Each edge of a letter gets its own facet, and a side wall if it faces down or right. Their colours depend on the direction of the
edge, so that the light comes from the top left."""
import math

# Width, outline (clockwise) and holes (counter-clockwise). Capitals are 100 high.
GLYPHS = {
    "R": (80, [(1, 1), (54, 0), (70, 7), (78, 21), (77, 39), (69, 52), (60, 58), (82, 99), (46, 101), (35, 72), (35, 100), (0, 99)],
          [[(34, 25), (34, 42), (43, 42), (48, 38), (48, 29), (43, 25)]]),
    "U": (83, [(0, 2), (22, 0), (25, 8), (34, 10), (34, 57), (37, 65), (43, 67), (48, 64), (50, 57), (49, 1), (83, 0), (82, 66),
               (75, 84), (61, 96), (43, 101), (24, 97), (9, 86), (1, 68)], []),
    "B": (79, [(0, 1), (52, 0), (67, 7), (74, 20), (73, 34), (65, 46), (76, 57), (80, 71), (76, 87), (63, 97), (48, 100), (1, 101)],
          [[(33, 23), (33, 38), (42, 38), (46, 35), (46, 26), (42, 23)], [(33, 60), (33, 78), (45, 78), (50, 74), (50, 64), (45, 60)]]),
    "b": (79, [(1, 0), (50, 1), (66, 8), (73, 21), (72, 35), (64, 46), (76, 56), (79, 70), (74, 87), (61, 98), (47, 101), (0, 99)],
          [[(33, 23), (33, 38), (42, 38), (46, 35), (46, 26), (42, 23)], [(33, 60), (33, 78), (45, 78), (50, 74), (50, 64), (45, 60)]]),
    "L": (68, [(0, 12), (9, 9), (12, 0), (35, 1), (34, 71), (67, 69), (69, 101), (1, 100)], []),
    "E": (69, [(0, 1), (52, 0), (55, 9), (67, 11), (66, 28), (34, 28), (34, 38), (59, 37), (59, 62), (34, 62), (34, 72), (68, 71),
               (70, 100), (1, 101)], []),
    "W": (122, [(0, 1), (34, 0), (42, 56), (49, 18), (73, 18), (80, 56), (88, 0), (122, 1), (102, 100), (69, 101), (61, 66),
                (53, 101), (20, 100)], []),
    "I": (36, [(-4, 54), (18, 49), (40, 53), (36, 67), (37, 100), (0, 101), (1, 67)], []),
    "C": (78, [(75, 14), (79, 34), (51, 41), (48, 33), (42, 31), (36, 35), (34, 44), (34, 57), (37, 66), (43, 69), (49, 67), (52, 59),
               (80, 66), (75, 86), (62, 97), (43, 101), (24, 97), (8, 84), (0, 66), (0, 50), (1, 34), (9, 16), (24, 3), (43, -1), (62, 3)],
          []),
    "K": (90, [(0, 0), (34, 1), (34, 34), (50, 0), (89, 1), (63, 47), (92, 99), (53, 101), (34, 67), (35, 100), (1, 101)], []),
}

# Colours by the direction of an edge. The first colour faces the light.
STONE = ["#ffffff", "#fff6e2", "#e3d0c6", "#b7a1b4", "#9480a6", "#826f9a"]
GOLD = ["#fffdd8", "#fff0a0", "#fbc850", "#e39a34", "#c77a2c", "#b66a2a"]
STONE_SIDE = ["#7d6a90", "#69577f", "#56456e", "#46365f"]
GOLD_SIDE = ["#a85a2a", "#914a28", "#783a28", "#642d2a"]
DEPTH = (1, 5.5)  # x and y extent of the side walls
BEVEL = 3.4


def inward(a, b):
    dx, dy = b[0] - a[0], b[1] - a[1]
    length = math.hypot(dx, dy) or 1
    return -dy / length, dx / length


def inset(ring, distance):
    moved = []
    for i, corner in enumerate(ring):
        n1, n2 = inward(ring[i - 1], corner), inward(corner, ring[(i + 1) % len(ring)])
        stretch = max(1 + n1[0] * n2[0] + n1[1] * n2[1], .45)
        moved.append(tuple(corner[k] + (n1[k] + n2[k]) / stretch * distance for k in (0, 1)))
    return moved


def soften(outer, inner, radius=4.2, steps=3):
    """Rounds the corners of an outline and its inset. Both get the same number of points, because facets connect them in pairs."""
    def cut(ring, i, r):
        a, b, c = ring[i - 1], ring[i], ring[(i + 1) % len(ring)]
        to_a, to_c = math.dist(a, b) or 1, math.dist(c, b) or 1
        t = min(r, to_a * .45, to_c * .45)
        start = [b[k] + (a[k] - b[k]) / to_a * t for k in (0, 1)]
        end = [b[k] + (c[k] - b[k]) / to_c * t for k in (0, 1)]
        return [tuple((1 - m) ** 2 * start[k] + 2 * m * (1 - m) * b[k] + m * m * end[k] for k in (0, 1))
                for m in (j / steps for j in range(steps + 1))]

    rounded, rounded_inner = [], []
    for i, b in enumerate(outer):
        n1, n2 = inward(outer[i - 1], b), inward(b, outer[(i + 1) % len(outer)])
        convex = n1[0] * n2[1] - n1[1] * n2[0] > 0
        r = radius * (.55 + .9 * min(1, 1 - (n1[0] * n2[0] + n1[1] * n2[1])))
        rounded += cut(outer, i, r if convex else r * .5)
        rounded_inner += cut(inner, i, r * .6 if convex else r)
    return rounded, rounded_inner


def ring_path(ring):
    return "M" + " ".join(f"{x:.1f},{y:.1f}" for x, y in ring) + "Z"


def lit(outward, ramp, steps):
    towards = -outward[0] * .62 - outward[1] * .78
    at = max(0, min(len(ramp) - 1, round((1 - towards) / 2 * steps) / steps * (len(ramp) - 1)))
    i = min(int(at), len(ramp) - 2)
    a, b = ([int(colour[k:k + 2], 16) for k in (1, 3, 5)] for colour in ramp[i:i + 2])
    return "#" + "".join(f"{round(x + (y - x) * (at - i)):02x}" for x, y in zip(a, b))


def placed(word, left, top, scale, gap, arch, poses):
    """Yields the outlines of each letter, slightly rotated and moved, on an arch whose ends are lower and lean outwards."""
    middle, half, x = 146, 142, 0
    for letter, (turn, lift) in zip(word, poses):
        width, outer, holes = GLYPHS[letter]
        c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))

        def put(ring):
            out = []
            for px, py in ring:
                u, v = px - width / 2, py - 50
                px = left + (x + width / 2 + u * c - v * s) * scale[0]
                py = top + (50 + u * s + v * c) * scale[1] + lift
                t = (px - middle) / half
                out.append((px - (py - (top + 100 * scale[1])) * t * arch * 1.1 / half, py + arch * t * t))
            return out

        yield [put(outer), *map(put, holes)]
        x += width + gap


def carve(rings, ramp, side, face):
    """Returns the SVG and the outline of a letter."""
    rings = [soften(ring, inset(ring, BEVEL)) for ring in rings]
    outline = "".join(ring_path(ring) for ring, _ in rings)
    walls, facets = {}, {}
    for outer, inner in rings:
        for i, a in enumerate(outer):
            j = (i + 1) % len(outer)
            b = outer[j]
            if math.dist(a, b) < .02:
                continue
            n = tuple(-v for v in inward(a, b))
            if n[0] * DEPTH[0] + n[1] * DEPTH[1] > .02:
                below = [(p[0] + DEPTH[0], p[1] + DEPTH[1]) for p in (b, a)]
                walls.setdefault(lit((n[0], n[1] * .5), side, 6), []).append(ring_path([a, b, *below]))
            facets.setdefault(lit(n, ramp, 14), []).append(ring_path([a, b, inner[j], inner[i]]))
    cut = f'<path d="{outline}" fill="$ink" stroke="$ink" stroke-width="4.4" stroke-linejoin="round"'
    out = f'{cut}/>{cut} transform="translate({DEPTH[0]} {DEPTH[1]})"/>'
    for surfaces, seam in ((walls, .3), (facets, .2)):
        out += "".join(f'<path d="{"".join(d)}" fill="{c}" stroke="{c}" stroke-width="{seam}"/>' for c, d in surfaces.items())
    return out + f'<path d="{"".join(ring_path(inner) for _, inner in rings)}" fill="{face}"/>', outline


def svg():
    letters, shape = "", ""
    gold = placed("WICK", 50, 68, (.575, .53), 9, 6, [(-2, 0), (0, 0), (1, 0), (2.5, 0)])
    stone = placed("RUBbLE", 5, 4, (.578, .585), 6.5, 9, [(-3, 1), (1.5, 0), (-1, 0), (1.5, -.5), (-1.5, 0), (2.5, .5)])
    for word, ramp, side, face in ((gold, GOLD, GOLD_SIDE, "url(#logo-gold)"), (stone, STONE, STONE_SIDE, "url(#logo-stone)")):
        for rings in word:
            carved, outline = carve(rings, ramp, side, face)
            letters += f"<g>{carved}</g>"
            shape += outline
    return f"""<svg>
      <linearGradient id="logo-stone" gradientUnits="userSpaceOnUse" x1="0" y1="4" x2="12" y2="72">
        <stop offset="0" stop-color="#fffaea"/><stop offset=".5" stop-color="#f8e6cc"/><stop offset="1" stop-color="#dcc2b8"/></linearGradient>
      <linearGradient id="logo-gold" gradientUnits="userSpaceOnUse" x1="0" y1="64" x2="8" y2="126">
        <stop offset="0" stop-color="#fff09a"/><stop offset=".45" stop-color="#ffc93e"/><stop offset="1" stop-color="#f0942c"/></linearGradient>
      <path id="logo-shape" d="{shape}" fill="$ink" stroke="$ink" stroke-width="8" stroke-linejoin="round"/>
      <symbol id="logo-letters" viewBox="0 0 290 130">
        <use href="#logo-shape"/><use href="#logo-shape" x="{DEPTH[0]}" y="{DEPTH[1]}"/>{letters}
      </symbol></svg>"""
