"""The fog over a continent: a bank of violet puffs through which the land shows faintly.

A piece lies over the point where four cells meet, from the middle of the one to the middle of the next, and is named after those
of them that are under fog: 1 top left, 2 top right, 4 bottom left, 8 bottom right. Every cell has the same heap of puffs in all
pieces, so that they always join; four heaps take turns (0 to 3: columns first), so that no grid shows. Over full pieces lie
the hearts, in which the bank gets darker.
"""
import math
import random

CELL, MIDDLE = 52, 26
DENSITY = .8

GRADIENTS = {
    "rim": ("#f4ecff", "#c3b0ee", "#8770c4"),
    "body": ("#7b66b8", "#58439a", "#453384"),
    "heart": ("#5f4b9f", "#3d2d78", "#2f2163"),
}


def number(value):
    return f"{value:.1f}".removesuffix(".0")


def heap(seed, count, ring, smallest, largest, corners=3, flat=1):
    """Circles on a ring with square corners, sorted so that the lit side of each lies over the dark foot of the one before."""
    chance = random.Random(seed)
    puffs = []
    for i in range(count):
        angle = 2 * math.pi * (i + chance.uniform(-.3, .3)) / count
        c, s = math.cos(angle), math.sin(angle)
        reach = (abs(c) ** corners + abs(s) ** corners) ** (-1 / corners) * ring * chance.uniform(.9, 1.08)
        puffs.append((reach * c, reach * s * flat, chance.uniform(smallest, largest)))
    return sorted(puffs, key=lambda puff: puff[0] * .7 + puff[1])


def draw(puffs, x, y, fill, core, core_fill):
    circles = [(0, 0, core, core_fill)] * bool(core) + [(*puff, fill) for puff in puffs]
    return "".join(f'<circle cx="{number(x + cx)}" cy="{number(y + cy)}" r="{number(r)}" fill="{colour}"/>' for cx, cy, r, colour in circles)


def piece(turn, mask):
    cells = [(CELL * (i % 2), CELL * (i // 2), (turn + i) % 2 + 2 * ((turn // 2 + i // 2) % 2)) for i in range(4) if mask >> i & 1]
    # Where all four meet, and between two neighbours, no land looks through.
    joints = [(MIDDLE, y) for y, both in ((0, 3), (CELL, 12)) if mask & both == both] + \
        [(x, MIDDLE) for x, both in ((0, 5), (CELL, 10)) if mask & both == both] + [(MIDDLE, MIDDLE)] * (mask == 15)
    corner = mask.bit_count() == 3  # no gap where only one cell is clear

    def sweep(heaps, fill, core, core_fill, joint):
        rounded = f'<circle cx="{MIDDLE}" cy="{MIDDLE}" r="{joint * .8:.1f}" fill="{core_fill}"/>' * corner
        return rounded + "".join(f'<circle cx="{x}" cy="{y}" r="{joint}" fill="{core_fill}"/>' for x, y in joints) + \
            "".join(draw(heaps[kind], x, y, fill, core, core_fill) for x, y, kind in cells)

    mist = sweep([heap(3 + k * 7, 11, 25, 8, 12) for k in range(4)], "{0}", 29, "{0}", 26)
    rim = sweep([heap(4 + k * 7, 12, 21, 7, 13) for k in range(4)], "url(#fog-rim)", 24, "#8770c4", 22)
    body = sweep([heap(5 + k * 7, 8, 15, 9, 15) for k in range(4)], "url(#fog-body)", 19, "#453384", 17)
    return f'<g opacity=".2" transform="translate(2 6)">{mist.format("#2c1640")}</g><g opacity=".4">{mist.format("#c9b2f6")}</g>' \
        f'<g opacity="{DENSITY}">{rim}{body}</g>'


def svg():
    stops = "".join(
        f'<linearGradient id="fog-{name}" x1=".12" y1="0" x2=".7" y2=".95"><stop offset="0" stop-color="{a}"/><stop offset=".33" '
        f'stop-color="{b}"/><stop offset=".75" stop-color="{c}"/></linearGradient>' for name, (a, b, c) in GRADIENTS.items())
    pieces = "".join(f'<g id="fog{turn}_{mask:02}" clip-path="url(#cell)">{piece(turn, mask)}</g>' for turn in range(4) for mask in range(1, 16))
    hearts = "".join(f'<g id="heart{k}" opacity=".5">{draw(heap(5 + k * 10, 9 + k, 19, 8, 14, 2, .85), 36, 36, "url(#fog-heart)", 17, "#2f2163")}</g>'
                     for k in range(3))
    puffs = "".join(f'<g id="puff{k}" opacity=".9">{draw(heap(4 + k * 5, 5 + k, 10, 6, 10, 2, .6), 24, 18, "url(#fog-rim)", 8, "#8770c4")}</g>'
                    for k in range(3))
    return f'<svg>{stops}<clipPath id="cell"><rect x="-1" y="-1" width="54" height="54"/></clipPath>{pieces}{hearts}{puffs}</svg>'
