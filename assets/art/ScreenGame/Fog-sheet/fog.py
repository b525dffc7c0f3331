"""The edge of the fog over a continent: clouds along the border of the hidden cells, which fade out towards the hidden side.

A piece covers the corner where four cells meet, up to the middle of each cell. Its name ends with a bit mask of the cells under
fog: 1 top left, 2 top right, 4 bottom left, 8 bottom right. The border of the fog crosses the sides of a piece in their middle.
The puff of cloud at such a crossing is the same in both neighbouring pieces, so that they fit together. Each piece has four
variants (0 to 3: columns first), so that no grid is visible. The pieces named "clearing" form a wider ring around one open cell.
"""
import math
import random

from artkit.shapes import number

CELL, MIDDLE = 52, 26
BODY, LIT, SHADOW = "#c9c6f0", "#fbf9ff", "#1e1640"
CORNERS = {1: (0, 0), 2: (CELL, 0), 4: (0, CELL), 8: (CELL, CELL)}
# (depth, opacity): depth 0 is the border of the fog, 1 the middle of the hidden cells.
BODY_FADES = ((0, 1), (.15, 1), (.5, .5), (1, 0))
LIGHT_FADES = ((0, 1), (.12, 1), (.45, 0))


class Straight:
    """A straight border across a piece."""

    def __init__(self, mask):
        self.across, self.sign = mask in (3, 12), -1 if mask in (3, 5) else 1
        self.ends = ("left", "right") if self.across else ("top", "bottom")
        self.isTight = False

    def at(self, t, depth):
        along, off = CELL * t, MIDDLE + self.sign * depth
        return (along, off) if self.across else (off, along)

    def fade(self, name, fades):
        (x1, y1), (x2, y2) = self.at(0, 0), self.at(0, MIDDLE)
        return f'<linearGradient id="{name}" gradientUnits="userSpaceOnUse" x1="{x1}" y1="{y1}" x2="{x2}" y2="{y2}">{stops(fades)}</linearGradient>'


class Round:
    """A border around one corner, which is hidden or open."""

    def __init__(self, corner, hidden, reach=MIDDLE):
        (self.x, self.y), self.hidden, self.reach = CORNERS[corner], hidden, reach
        self.ends = ("top" if self.y == 0 else "bottom", "left" if self.x == 0 else "right")
        self.isTight = hidden

    def at(self, t, depth):
        angle = math.pi / 2 * t
        reach = self.reach + (-depth if self.hidden else depth)
        if self.reach == MIDDLE:
            reach += 3 * math.sin(2 * angle) ** 2  # makes the curve a little more square, like the cells
        return (self.x + (1 if self.x == 0 else -1) * math.cos(angle) * reach, self.y + (1 if self.y == 0 else -1) * math.sin(angle) * reach)

    def fade(self, name, fades):
        room = -self.reach if self.hidden else CELL - self.reach
        fades = sorted(((self.reach + o * room) / CELL, v) for o, v in fades)
        return f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="{self.x}" cy="{self.y}" r="{CELL}">{stops(fades)}</radialGradient>'


def stops(fades):
    return "".join(f'<stop offset="{number(o * 100)}%" stop-color="#fff" stop-opacity="{v}"/>' for o, v in fades)


def borders(mask):
    hidden = [bit for bit in CORNERS if mask & bit]
    if mask in (3, 5, 10, 12):
        return [Straight(mask)]
    return [Round(bit, True) for bit in hidden] if len(hidden) <= 2 else [Round(15 - mask, False)]


def crossing(variant, side):
    """Returns the radius of the puff on a side and its offset. They are the same for both pieces that share this side."""
    col, row = variant % 2, variant // 2
    key = {"top": (0, col, row), "bottom": (0, col, 1 - row), "left": (1, col, row), "right": (1, 1 - col, row)}[side]
    rng = random.Random(key[0] * 4 + key[1] * 2 + key[2] + 40)
    return rng.uniform(9, 15), rng.uniform(-4, 5)


def puffs(variant, mask, border):
    """Returns the puffs along a border as (x, y, radius): one at each end, and one or two between them."""
    rng = random.Random(variant * 16 + mask + 3)
    first, last = (crossing(variant, side) for side in border.ends)
    if border.isTight:
        middles = [(.5, rng.uniform(10, 12))]
    elif variant in (0, 3):
        middles = [(rng.uniform(.47, .53), rng.uniform(15, 18))]
    else:
        large, small = (rng.uniform(.36, .4), rng.uniform(13, 16)), (rng.uniform(.74, .78), rng.uniform(7, 9))
        middles = [large, small] if variant == 1 else [(1 - t, r) for t, r in (small, large)]
    row = [(0, *first), *((t, r, first[1] * (1 - t) + last[1] * t + rng.uniform(-2, 3)) for t, r in middles), (1, *last)]
    return [(*border.at(t, r - 3 - out), r) for t, r, out in row]


def clearing_puffs(corner, border):
    """Returns the puffs of a piece of the wide ring around a single house or dig site. Four such pieces form the ring."""
    x, y = CORNERS[corner]
    ends = [random.Random(seed).uniform(8, 12) for seed in (x, y + 1)]  # the same in neighbouring pieces
    rng = random.Random(corner)
    large = rng.choice((.3, .7))
    row = [(0, ends[0], 0), (large, rng.uniform(11, 14), 0), (1.02 - large, rng.uniform(6, 8), 2), (1, ends[1], 0)]
    return [(*border.at(t, r - 3 - out), r) for t, r, out in row]


def behind(border, row):
    """Returns the path of the fog behind the middles of its puffs."""
    deep = [border.at(t, MIDDLE + 6) for t in (1.1, .75, .5, .25, -.1)]
    start, end = border.at(-.1, 8), border.at(1.1, 8)
    return "M" + "L".join(f"{number(x)} {number(y)}" for x, y in [start, *((x, y) for x, y, _ in row), end, *deep]) + "Z"


def circles(row, fill, dx=0, dy=0, less=0):
    return "".join(f'<circle cx="{number(x + dx)}" cy="{number(y + dy)}" r="{number(r - less)}" fill="{fill}"/>' for x, y, r in row)


def masked(name, mask, drawn, size=(CELL, CELL)):
    return f'<mask id="{name}" maskUnits="userSpaceOnUse" x="0" y="0" width="{size[0]}" height="{size[1]}">{mask}</mask><g mask="url(#{name})">{drawn}</g>'


def light(name, row):
    """Draws light from the top left on the outline of puffs."""
    return masked(name, circles(row, "#fff") + circles(row, "#000", 1.5, 2, 1.6), f'<rect width="{CELL}" height="{CELL}" fill="{LIT}" opacity=".92"/>')


def cloud(name, border, row):
    """Draws the puffs as one transparent shape, so that their overlaps aren't visible."""
    whole = circles(row, "{0}") + f'<path d="{behind(border, row)}" fill="{{0}}"/>'
    body = f'<g opacity=".13" transform="translate(1.5 4)">{whole.format(SHADOW)}</g><g opacity=".64">{whole.format(BODY)}</g>' + \
        circles(row, "url(#fog-puff)")
    drawn = ""
    for layer, fades, shapes in (("body", BODY_FADES, body), ("light", LIGHT_FADES, light(name, row))):
        fade = f"{name}-{layer}"
        drawn += border.fade(fade, fades) + masked(fade + "-mask", f'<rect width="{CELL}" height="{CELL}" fill="url(#{fade})"/>', shapes)
    return drawn


def piece(variant, mask):
    return "".join(cloud(f"cloud{variant}_{mask}_{i}", border, puffs(variant, mask, border)) for i, border in enumerate(borders(mask)))


def clearing(mask):
    border = Round(15 - mask, False, 36)
    return cloud(f"ring{mask}", border, clearing_puffs(15 - mask, border))


def loose(k):
    """Draws a small cloud that is blown away by the balloon."""
    rng = random.Random(4 + k * 5)
    row = [(24, 18, 8)]
    for i in range(5 + k):
        angle = 2 * math.pi * (i + rng.uniform(-.3, .3)) / (5 + k)
        row.append((24 + 10 * math.cos(angle), 18 + 6 * math.sin(angle), rng.uniform(6, 10)))
    return f'<g opacity=".8">{circles(row, BODY)}</g>{circles(row, "url(#fog-puff)")}' + light(f"loose{k}", row)


def mist(k):
    """Draws a bank of mist over hidden land: bright at the top, fading out below."""
    rng, row, x = random.Random(30 + k), [], 0
    length = rng.uniform(120, 170)
    while x < length:
        r = 4 + 15 * math.sin(math.pi * (x / length) ** .8) * rng.uniform(.7, 1.1)
        row.append((100 - length / 2 + x, 31 - r * .35 + rng.uniform(-1, 1), r))
        x += r * rng.uniform(.8, 1.2) + 3
    top, bottom = min(y - r for _, y, r in row), max(y + r for _, y, r in row)
    down = f'<linearGradient id="mist-down{k}" gradientUnits="userSpaceOnUse" x1="0" y1="{number(top)}" x2="0" y2="{number(bottom)}">' + \
        stops(((0, .75), (.3, .45), (.8, 0))) + '</linearGradient>'
    return down + masked(f"mist-fade{k}", f'<rect width="200" height="60" fill="url(#mist-down{k})"/>', circles(row, "#fff"), (200, 60))


def svg():
    puff = f'<radialGradient id="fog-puff" cx=".36" cy=".3" r=".62"><stop offset="0" stop-color="{LIT}" stop-opacity=".75"/>' \
        f'<stop offset=".45" stop-color="{LIT}" stop-opacity=".4"/><stop offset="1" stop-color="{LIT}" stop-opacity="0"/></radialGradient>'
    pieces = {f"fog{variant}_{mask:02}": piece(variant, mask) for variant in range(4) for mask in range(1, 15)}
    pieces |= {f"clearing_{15 - corner:02}": clearing(15 - corner) for corner in CORNERS}
    return f'<svg>{puff}<clipPath id="cell"><rect width="52" height="52"/></clipPath>' + \
        "".join(f'<g id="{name}" clip-path="url(#cell)">{drawn}</g>' for name, drawn in pieces.items()) + \
        "".join(f'<g id="puff{k}">{loose(k)}</g>' for k in range(3)) + "".join(f'<g id="mist{k}">{mist(k)}</g>' for k in range(4)) + '</svg>'
