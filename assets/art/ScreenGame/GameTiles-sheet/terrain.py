"""Ground, paths and rivers of the five continents: tiles of 52 x 52 units that always fit together.

- All lines cross the border of a tile at a right angle: a shore in its middle (26), river banks at 26 ± 7.8, edges of paths at 26 ± 4.6.
- `wobble` makes a line irregular. It fades out towards the border of the tile.
- The light always comes from the north-west. So rotate an outline first, then draw the cliff on its south side and the lit edge.
- The ground itself has no strong contrast, and objects on it keep away from the borders.
"""
import math
import random
from dataclasses import dataclass

from artkit.shapes import number

TILE, MIDDLE = 52, 26
RIVER, PATH = 7.8, 4.6  # half their widths
CLIFF = 8.2  # height of a cliff on a south side
LOW_CLIFF = 4.6  # height of a river bank
SIDES = ("bottom", "left", "top", "right")  # side of the water after 0 to 3 rotations by 90°
CORNERS = ("topleft", "topright", "botright", "botleft")


@dataclass
class Ground:
    turf: str
    rim: str  # light along the edge
    edge: str  # thin line under the turf
    cliff: str
    stones: str  # colour of the stones in the cliff
    lobes: tuple = (1.5, 3.1)  # minimum and maximum overhang of the turf


GROUNDS = {
    "grass": Ground("#90c24c", "#e2f291", "#3f3a2c", "#c07f4f", "#f3c48c"),
    "desert": Ground("#efca7c", "#fff3bd", "#6b4232", "#c47a4c", "#ffd69a", (.8, 2)),
    "snow": Ground("#e4f1fa", "#ffffff", "#475a86", "#86a6d2", "#cfe6fa", (2, 3.9)),
    "lava": Ground("#7b565f", "#c79290", "#2a1730", "#4a2d45", "#ff8f3c", (.8, 1.8)),
    "magic": Ground("#b290e2", "#efd6ff", "#43306a", "#6f58b0", "#9df0ea", (1.6, 3.3)),
}


@dataclass
class Liquid:
    """Colours of a liquid near the shore.

    Each step is (distance from the shore, additional distance on a south side, colour). The nearest step is the last."""
    steps: tuple
    foam: str
    bright: str
    dark: str


WATER = Liquid(((17, 3, "#2d749f"), (14, 4, "#327fa6"), (11, 5.4, "#3a91ad"), (8.2, 6.6, "#4ba7b3"), (5.6, 7.6, "#66bfbb"),
                (3.2, 8.2, "#8ed9c8")), "#f6fff4", "#d9fbee", "#3d97ae")
LAVA = Liquid(((5.6, 7.6, "#ff7a2c"), (3.2, 8.2, "#ffab3c")), "#fff0a0", "#ffe27a", "#e2482c")
ICE = Liquid(((5.6, 7.6, "#a9d6ee"), (3.2, 8.2, "#c9e9f8")), "#ffffff", "#ffffff", "#82b6dc")


def turned(x, y, quarters):
    for _ in range(quarters % 4):
        x, y = TILE - y, x
    return x, y


class Line:
    """Base class of outlines. t runs along the line from 0 to 1.

    at() returns a point at a distance outside the line; `drop` lowers south sides. normal() points outwards."""
    closed = False
    pieces = 10

    def normal(self, t, e=1e-3):
        start, end = (t - e, t + e) if self.closed else (max(0, t - e), min(1, t + e))
        a, b = self.raw(start), self.raw(end)
        length = math.dist(a, b) or 1
        nx, ny = (b[1] - a[1]) / length, (a[0] - b[0]) / length
        here, out = self.raw(t), self.raw(t, .5)
        return (nx, ny) if (out[0] - here[0]) * nx + (out[1] - here[1]) * ny >= 0 else (-nx, -ny)

    def at(self, t, distance=0, drop=0):
        x, y = self.raw(t, distance)
        south = self.normal(t)[1] if drop else 0
        return x, y + (drop * south * south * 1.22 / (south + .22) if south > 0 else 0)  # the drop starts gradually, so that round corners stay round


class Shore(Line):
    """A shore through a tile. Before rotation, a 'line' runs from west to east with the water south of it, and an 'arc' runs around
    the north-west corner with the water outside. side -1 puts the water on the other side."""

    def __init__(self, kind, quarters=0, side=1, wobble=0, seed=0, bite=0, reach=MIDDLE, reach_y=None):
        rng = random.Random(seed)
        self.kind, self.quarters, self.side, self.wobble, self.bite = kind, quarters, side, wobble, bite
        self.reach, self.reach_y = reach, reach_y or reach
        self.waves = [(rng.uniform(-1, 1), rng.uniform(0, 6.3)) for _ in range(3)]

    def push(self, t):
        if not 0 < t < 1:
            return 0
        value = sum(a * math.sin(2 * math.pi * (.45 + .5 * i) * t + p) / (1 + .5 * i) for i, (a, p) in enumerate(self.waves))
        wide = 2.4 if self.quarters % 2 else 1.25  # in the west and east, a cliff makes bays look narrower
        return self.wobble * math.sin(math.pi * t) ** 2 * value - self.bite * (1 - (math.cos(math.pi * t) ** 2) ** wide)

    def raw(self, t, distance=0):
        out = self.side * (distance + self.push(t) * max(0, 1 - max(distance, 0) / 22))
        if self.kind == "line":
            return turned(t * TILE, self.reach + out, self.quarters)
        angle = t * math.pi / 2
        return turned((self.reach + out) * math.cos(angle), (self.reach_y + out) * math.sin(angle), self.quarters)

    def beyond(self):
        """Returns points outside the tile that close the line, so that it surrounds the land."""
        far, near = TILE + 9, -9
        if self.kind == "line":
            y = near if self.side > 0 else far
            ring = [(far, self.reach), (far, y), (near, y), (near, self.reach)]
        elif self.side > 0:
            ring = [(near, self.reach_y), (near, near), (self.reach, near)]
        else:
            ring = [(near, self.reach_y), (near, far), (far, far), (far, near), (self.reach, near)]
        return [turned(x, y, self.quarters) for x, y in ring]


class Islet(Line):
    closed, pieces = True, 12

    def __init__(self, x, y, radius, seed=1, wobble=.13, squash=.86):
        rng = random.Random(seed)
        self.ellipse = x, y, radius, squash
        self.waves = [(rng.uniform(.5, 1) * wobble / (i + 1) ** .6, rng.uniform(0, 6.3), i + 2) for i in range(3)]

    def raw(self, t, distance=0):
        x, y, radius, squash = self.ellipse
        angle = 2 * math.pi * t
        stretch = 1 + sum(a * math.sin(n * angle + p) for a, p, n in self.waves) * max(0, 1 - max(distance, 0) / 16)
        return x + (radius * stretch + distance) * math.cos(angle), y + (radius * stretch * squash + distance) * math.sin(angle)


class Pool(Line):
    """The spring of a river: up one bank, around a small pool, and down the other bank. Before rotation, it opens to the south."""
    pieces = 22
    bank = ((18.2, 59), (18.2, 52), (18.4, 45.5), (15.6, 39), (9.4, 33), (8.6, 25), (13.6, 18), (21, 15.4))

    def __init__(self, quarters):
        self.quarters = quarters
        self.stops = [*self.bank, *((TILE - x, y) for x, y in reversed(self.bank))]

    def on_bank(self, t):
        """Returns a point on a curve through all stops except the first and the last, which only set the direction."""
        along = t * (len(self.stops) - 3)
        i = min(int(along), len(self.stops) - 4)
        u = along - i
        a, b, c, d = self.stops[i:i + 4]
        return tuple(q + .5 * u * (r - p + u * (2 * p - 5 * q + 4 * r - s + u * (3 * (q - r) + s - p))) for p, q, r, s in zip(a, b, c, d))

    def raw(self, t, distance=0):
        x, y = self.on_bank(t)
        if distance:
            (ax, ay), (bx, by) = self.on_bank(max(0, t - 1e-3)), self.on_bank(min(1, t + 1e-3))
            length = math.dist((ax, ay), (bx, by))
            x, y = x - (by - ay) / length * distance, y + (bx - ax) / length * distance
        return turned(x, y, self.quarters)

    def beyond(self):
        half = RIVER
        return [turned(x, y, self.quarters) for x, y in ((MIDDLE + half, 61), (61, 61), (61, -9), (-9, -9), (-9, 61), (MIDDLE - half, 61))]


class Apron(Shore):
    """A bank of a lava flow that is wide at the top, where it comes out of the volcano in the cell above."""

    def raw(self, t, distance=0):
        x, y = super().raw(t, distance)
        flare = 11 * max(0, 1 - y / 30) ** 2.2
        return (x - flare if x < MIDDLE else x + flare), y


class Section(Line):
    """A section of a line. `start` below 0 and `end` above 1 are outside the tile."""
    pieces = 4

    def __init__(self, line, start, end):
        self.line, self.start, self.end = line, start, end

    def raw(self, t, distance=0):
        return self.line.raw(self.start + (self.end - self.start) * t, distance)


def slope(curve, t, closed, e=1e-3):
    start, end = (t - e, t + e) if closed else (max(0, t - e), min(1, t + e))
    a, b = curve(start), curve(end)
    return (b[0] - a[0]) / (end - start), (b[1] - a[1]) / (end - start)


def trace(curve, pieces, closed=False, back=False, start=True, past=9):
    """Returns a smooth SVG path through curve(t). An open path continues straight for `past` units at both ends."""
    stops = [i / pieces for i in range(pieces + 1)][::-1 if back else 1]

    def outside(t, sign):
        (x, y), (dx, dy) = curve(t), slope(curve, t, closed)
        length = math.hypot(dx, dy)
        return f"{number(x + sign * dx / length * past)} {number(y + sign * dy / length * past)}"

    forward = -1 if back else 1
    first = " ".join(map(number, curve(stops[0])))
    out = ["M" if start else "L", first] if closed or not past else ["M" if start else "L", outside(stops[0], -forward), "L", first]
    for a, b in zip(stops, stops[1:]):
        third = (b - a) / 3
        (ax, ay), (bx, by) = curve(a), curve(b)
        (adx, ady), (bdx, bdy) = slope(curve, a, closed), slope(curve, b, closed)
        out.append("C" + " ".join(map(number, (ax + adx * third, ay + ady * third, bx - bdx * third, by - bdy * third, bx, by))))
    if closed:
        out.append("Z")
    elif past:
        out.append("L" + outside(stops[-1], forward))
    return "".join(out)


def closing(line):
    return "".join(f"L{number(x)} {number(y)}" for x, y in line.beyond()) + "Z"


def land(line, distance=0, drop=0):
    d = trace(lambda t: line.at(t, distance, drop), line.pieces, line.closed)
    return d if line.closed else d + closing(line)


def band(line, low, high, drop=0):
    """Returns the path of the area between two distances from the shore, which are functions of t."""
    return trace(lambda t: line.at(t, low(t), drop), line.pieces, line.closed) + \
        trace(lambda t: line.at(t, high(t), drop), line.pieces, line.closed, back=True, start=line.closed) + ("" if line.closed else "Z")


def turf(line, seed, lobes):
    """Like land(), but the turf overhangs south sides in soft lobes."""
    rng = random.Random(seed)
    length = sum(math.dist(line.at(i / 40), line.at((i + 1) / 40)) for i in range(40))
    count = max(4, round(length / 6.6))
    cuts = [0] + [(i + rng.uniform(-.22, .22)) / count for i in range(1, count)] + [1]
    x, y = line.at(0)
    dx, dy = slope(line.at, 0, line.closed)
    size = math.hypot(dx, dy)
    out = [f"M{number(x)} {number(y)}"] if line.closed else [f"M{number(x - dx / size * 9)} {number(y - dy / size * 9)}L{number(x)} {number(y)}"]
    for a, b in zip(cuts, cuts[1:]):
        third, hang = (b - a) / 3, rng.uniform(*lobes) * 1.33
        (ax, ay), (bx, by) = line.at(a), line.at(b)
        (adx, ady), (bdx, bdy) = slope(line.at, a, line.closed), slope(line.at, b, line.closed)
        low = [max(0, line.normal(a + (b - a) * k)[1]) ** 1.5 * hang for k in (.3, .7)]
        out.append("C" + " ".join(map(number, (ax + adx * third, ay + ady * third + low[0], bx - bdx * third, by - bdy * third + low[1], bx, by))))
    if line.closed:
        return "".join(out) + "Z"
    dx, dy = slope(line.at, 1, False)
    size = math.hypot(dx, dy)
    x, y = line.at(1)
    return "".join(out) + f"L{number(x + dx / size * 9)} {number(y + dy / size * 9)}" + closing(line)


def stones(line, seed, drop, colour):
    """Draws a few stones where the cliff is visible."""
    rng = random.Random(seed * 7 + 1)
    count, out = (16 if line.closed else 9), ""
    for i in range(count):
        t = (i + rng.uniform(.25, .75)) / count
        if line.normal(t)[1] < .72 or rng.random() < .25:
            continue
        x, y = line.at(t, 0, drop * rng.uniform(.52, .74))
        width = rng.uniform(.9, 1.9)
        if line.closed or 3 < x < 49:
            out += f'<ellipse cx="{number(x)}" cy="{number(y)}" rx="{number(width)}" ry="{number(width * .62)}" fill="{colour}" opacity="{number(rng.uniform(.55, .9))}"/>'
    return out


def light(line, t):
    nx, ny = line.normal(t)
    return max(0, -.62 * nx - .78 * ny)


def foam(line, seed, drop, strength, colour):
    phase = random.Random(seed).uniform(0, 6.3)
    calm = (lambda t: 1) if line.closed else (lambda t: math.sin(math.pi * t) ** 2)

    def low(t):
        return 2.4 + .6 * calm(t) * math.sin((4 if line.closed else 3) * math.pi * t + phase)

    def high(t):
        return low(t) + strength(t) * (1.1 + .9 * calm(t) * math.sin((6 if line.closed else 4.6) * math.pi * t + phase))

    return f'<path d="{band(line, low, high, drop)}" fill="{colour}" fill-rule="evenodd"/>'


def coast(ground, lines, seed=1, drop=CLIFF, liquid=WATER, strength=lambda line, t: 1, flow="", steps=None):
    """Draws shallows, foam, cliff and turf, layer by layer for all shores of the tile. The open sea stays transparent."""
    out, steps = "", steps or liquid.steps
    for i, (distance, sunk, colour) in enumerate(steps):
        out += flow if i == len(steps) - 2 else ""
        out += "".join(f'<path d="{land(line, distance * (.8 if line.closed else 1), sunk * drop / CLIFF)}" fill="{colour}"/>' for line in lines)
    out += "".join(foam(line, seed + i, drop, lambda t, line=line: strength(line, t), liquid.foam) for i, line in enumerate(lines))
    out += "".join(f'<path d="{land(line, .45, drop)}" fill="{ground.cliff}" stroke="$ink" stroke-width="1.9" stroke-linejoin="round"/>' for line in lines)
    out += "".join(stones(line, seed + i, drop, ground.stones) for i, line in enumerate(lines))
    tops = [turf(line, seed + 5 + i, ground.lobes) for i, line in enumerate(lines)]
    out += "".join(f'<path d="{d}" transform="translate(0 1.7)" fill="$ink" opacity=".42"/>' for d in tops)
    out += "".join(f'<path d="{d}" fill="{ground.turf}" stroke="{ground.edge}" stroke-width="1.1" stroke-linejoin="round"/>' for d in tops)
    return out + "".join(f'<path d="{band(line, lambda t: -.7, lambda t: -1.2 - 1.3 * light(line, t))}" fill="{ground.rim}" opacity=".85" fill-rule="evenodd"/>'
                         for line in lines)


def blend(ground, lines, seed):
    """Draws ground, such as sand or snow, whose edge fades out over other ground."""
    out = "".join(f'<path d="{turf(line, seed + 9, (0, 1.4))}" transform="translate(0 .8)" fill="{ground.edge}" opacity=".16"/>' for line in lines)
    for distance, opacity in ((3.4, .3), (1.4, .45)):
        out += "".join(f'<path d="{land(line, distance)}" fill="{ground.turf}" opacity="{opacity}"/>' for line in lines)
    return out + "".join(f'<path d="{turf(line, seed, (.4, 2))}" fill="{ground.turf}"/>' for line in lines)


# Rivers and paths are areas between two lines.

def banks(kind, quarters, half, wobble=0, seed=0):
    one = Shore(kind, quarters, 1, wobble, seed, reach=MIDDLE - half)
    other = Shore(kind, quarters, -1, reach=MIDDLE + half)
    other.push = lambda t: -one.push(t)  # both banks wobble in the same direction
    return one, other


def between(one, other, distance=0):
    past = 0 if isinstance(one, Section) else 9
    return trace(lambda t: one.at(t, distance), one.pieces, past=past) + \
        trace(lambda t: other.at(t, distance), other.pieces, back=True, start=False, past=past) + "Z"


def streaks(pair, marks, drop=0, width=1.1, inwards=0):
    one, other = pair
    out = ""
    for start, end, side, colour in marks:
        def middle(t):
            u = start + (end - start) * t
            (ax, ay), (bx, by) = one.at(u, inwards, drop), other.at(u, inwards, drop)
            return ax + (bx - ax) * side, ay + (by - ay) * side
        out += f'<path d="{trace(middle, 3, past=0)}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round"/>'
    return out


def river(lines, seed, liquid, cliff, flow="", clip=None):
    """Draws only the river and the cliffs of its banks, without the land, so that it fits any ground."""
    name = f"bed-{seed}-{'hot' if liquid is LAVA else 'ice' if liquid is ICE else 'cold'}"
    near, nearest = liquid.steps[-2:]
    out = f'<rect x="-2" y="-2" width="56" height="56" fill="{near[2]}"/>'
    out += "".join(f'<path d="{land(line, nearest[0], nearest[1] * LOW_CLIFF / CLIFF)}" fill="{nearest[2]}"/>' for line in lines) + flow
    out += "".join(foam(line, seed + i, LOW_CLIFF, lambda t: .55, liquid.foam) for i, line in enumerate(lines))
    out += "".join(f'<path d="{land(line, .45, LOW_CLIFF)}" fill="{cliff}" stroke="$ink" stroke-width="1.5" stroke-linejoin="round"/>' for line in lines)
    edges = "".join(f'<path d="{trace(line.at, line.pieces)}" fill="none" stroke="$ink" stroke-width="1.6" stroke-linejoin="round"/>' for line in lines)
    return f'<clipPath id="{name}"><path d="{clip}"/></clipPath><g clip-path="url(#{name})">{out}</g>{edges}'


def stream(pair, seed, liquid, cliff):
    marks = ((.04, .36, .36, liquid.bright), (.3, .62, .66, liquid.dark), (.55, .92, .4, liquid.bright))
    flow = cracks(pair, seed) if liquid is ICE else streaks(pair, marks, LOW_CLIFF, inwards=2.4)
    return river(pair, seed, liquid, cliff, flow, between(*pair))


def cracks(pair, seed):
    """Draws cracks in the ice from bank to bank, and white glints between them."""
    rng, out = random.Random(seed), ""
    for t in (rng.uniform(.15, .35), rng.uniform(.6, .85)):
        stops = []
        for side in (.08, .36, .62, .92):
            u = min(.98, max(.02, t + rng.uniform(-.07, .07)))
            (ax, ay), (bx, by) = pair[0].at(u, 0, LOW_CLIFF), pair[1].at(u, 0, LOW_CLIFF)
            stops.append(f"{number(ax + (bx - ax) * side)} {number(ay + (by - ay) * side)}")
        out += f'<path d="M{"L".join(stops)}" fill="none" stroke="#6fa6d2" stroke-width="1" stroke-linejoin="round"/>'
    return out + streaks(pair, ((.42, .54, .4, "#ffffff"), (.44, .5, .6, "#ffffff")), LOW_CLIFF, inwards=2.4)


def spring(quarters, seed, liquid, cliff):
    """Draws the spring of a river: a pool between stones."""
    line = Pool(quarters)
    out = river([line], seed, liquid, cliff, '<path d="M17 29q4-2.400 8 0M27 23.500q3.500-2 7 0M23 37q3-1.800 6 0" fill="none" stroke="#d9fbee" stroke-width="1.2" stroke-linecap="round"/>',
                trace(line.at, line.pieces) + "Z")
    return out + "".join(f'<use href="#spring-stone" transform="translate({x} {y}) scale({size})"/>'
                         for x, y, size in ((20, 15.5, .36), (33, 15.500, .44), (9, 24, .4), (43.5, 27, .36), (12.5, 39.5, .34), (39.5, 41, .42)))


def outbreak(seed, cliff):
    """Draws a lava flow that starts at the top of its cell."""
    one = Apron("line", 1, 1, reach=MIDDLE - RIVER)
    other = Apron("line", 1, -1, reach=MIDDLE + RIVER)
    return stream((one, other), seed, LAVA, cliff)


@dataclass
class Trail:
    """Colours of a path. Its dark edge is a transparent shadow, so that it suits any ground."""
    edge: str
    top: str
    dark: str
    light: str
    shade: float = .28
    rim: float = .9  # visible width of the edge
    kerb: str = ""  # drawing to put along the path, such as stones


TRAILS = {"path": Trail("#b97f4b", "#eec78c", "#d7a468", "#fff0c4"),
          "path_desert": Trail("#96603a", "#fbe6ae", "#dcb273", "#fffbe0", .34, 1.2, "kerb-stone"),
          "path_snow": Trail("#7d97c4", "#bccfe8", "#98b1d6", "#e4effa", .22, 1),
          "path_lava": Trail("#43263a", "#cfaea4", "#a88482", "#f3d9c6", .4, 1.2, "kerb-basalt"),
          "path_magic": Trail("#6a45ac", "#f1e4fa", "#cdb2ea", "#ffffff", .34, 1.2, "kerb-light")}


def path(trail, pairs, yard=None, seed=0):
    out = ""
    for colour, distance, move, opacity in (("$ink", -1.1, "", trail.shade), (trail.edge, 0, "", 1), (trail.top, trail.rim, ' transform="translate(.3 .6)"', 1)):
        shapes = [between(a, b, distance) for a, b in pairs] + ([land(yard, -distance)] if yard else [])
        out += f'<path d="{"".join(shapes)}"{move} fill="{colour}" opacity="{opacity}"/>'
    if trail is TRAILS["path_snow"]:
        return out + "".join(footprints(pair, trail) for pair in pairs)
    marks = ((.08, .38, .36, trail.dark), (.45, .8, .64, trail.dark), (.3, .5, .24, trail.light))
    out += "".join(streaks(pair, marks) for pair in pairs)
    return out + ("".join(kerb(pair, seed + i, trail.kerb) for i, pair in enumerate(pairs)) if trail.kerb else "")


def footprints(pair, trail):
    """Draws left and right footprints along the path."""
    one, other = pair
    count, out = 5 if math.dist(one.raw(0), one.raw(1)) > 36 else 3, ""
    for i in range(count):
        t, side = (i + .5) / count, .33 if i % 2 else .67
        (ax, ay), (bx, by) = one.at(t), other.at(t)
        x, y = ax + (bx - ax) * side, ay + (by - ay) * side
        turn = math.degrees(math.atan2(by - ay, bx - ax))
        out += f'<g transform="translate({number(x)} {number(y)}) rotate({number(turn)})"><ellipse rx="1.25" ry="2" fill="{trail.edge}" opacity=".8"/>' \
               f'<path d="M-1 1.900q1 .9 2 0" fill="none" stroke="{trail.light}" stroke-width=".8"/></g>'
    return out


def kerb(pair, seed, what):
    rng, out = random.Random(seed * 3 + 1), ""
    for i in range(1 + seed % 2):
        x, y = rng.choice(pair).at(rng.uniform(.12, .45) + .45 * i, rng.uniform(-2.4, -1.2))
        if 4 < x < 48 and 4 < y < 48:
            out += f'<use href="#{what}" transform="translate({number(x)} {number(y)}) scale({number(rng.uniform(.8, 1.5))})"/>'
    return out


def strewn(seed, what, count):
    """Draws small objects on plain ground, in a loose group away from the borders."""
    rng, out, placed = random.Random(seed), "", []
    x0, y0 = rng.uniform(18, 34), rng.uniform(18, 34)
    apart, margin = (17, 17) if "ember-crack" in what or "ember-vein" in what else (6, 9)  # cracks are long, so they need more space
    for _ in range(60):
        x, y = x0 + rng.gauss(0, 9), y0 + rng.gauss(0, 8)
        if len(placed) < count and margin < x < TILE - margin and margin < y < TILE - margin and all(math.dist((x, y), p) > apart for p in placed):
            placed.append((x, y))
    for x, y in sorted(placed, key=lambda p: p[1]):
        out += f'<use href="#{rng.choice(what)}" transform="translate({number(x)} {number(y)}) scale({number(rng.uniform(.75, 1.05))})"/>'
    return out


# Objects for each variant of a ground tile. The first variant is plain.
STREWN = {
    "grass": [(), ("tuft",), ("daisy", "blade"), ("rosie", "daisy"), ("tuft", "stones"), ("bluet",), ("gold-cup", "blade"), ("stones",),
              ("tuft", "daisy"), ("rosie", "blade"), ("bluet", "tuft"), ("gold-cup",), ("blade",), ("daisy", "bluet"), ("tuft", "gold-cup")],
    "desert": [(), ("sand-ripple",), ("sand-ripple", "sand-stones"), ("dry-tuft",), ("sand-stones", "dry-tuft"),
               ("sand-stones",), ("dry-tuft", "sand-ripple")],
    "snow": [(), ("snow-drift",), ("snow-drift", "snow-twig"), ("snow-stones",), ("snow-twig",), ("snow-stones", "snow-drift")],
    "lava": [(), ("ember-crack",), ("ash-stones",), ("ember-vein",), ("ash-stones", "ash-wisp")],
    "magic": [(), ("star-flower",), ("moon-tuft",), ("star-flower", "moon-tuft"), ("shimmer",), ("shimmer", "star-flower")],
}


def tiles():
    """Yields the name and picture of each tile."""
    for kind, (name, ground) in enumerate(GROUNDS.items()):
        seed = 100 * kind
        for i, what in enumerate(STREWN[name]):
            yield f"{name}_mid{i:02}", f'<rect x="-2" y="-2" width="56" height="56" fill="{ground.turf}"/>' + (strewn(seed + i, what, 3 + i % 3) if what else "")
        for k in range(4):
            opposite = CORNERS[(k + 2) % 4]
            pieces = {f"border_{SIDES[k]}": [Shore("line", k, 1, 3.4, seed + 11 + k)],
                      f"corner_{opposite}": [Shore("arc", k, 1, 3, seed + 50 + k)],  # only a quarter is land: the corner of an island
                      f"inscorner_{CORNERS[k]}": [Shore("arc", k, -1, 2.4, seed + 60 + k)]}
            for piece, lines in pieces.items():
                yield f"{name}_{piece}", coast(ground, lines, seed + 10 + k)
                yield f"{name}_blend_{piece}", blend(ground, lines, seed + 10 + k)
            if k % 2:
                yield f"{name}_cape_{SIDES[k]}", coast(ground, [Shore("line", k, 1, 2.4, seed + 7 + k, bite=-8)], seed + 33 + k)
            else:
                yield f"{name}_bay_{SIDES[k]}", coast(ground, [Shore("line", k, 1, 3.4, seed + 5 + k, bite=15)], seed + 30 + k)
            yield f"{name}_mouth_{SIDES[k]}", mouth(ground, k, seed + 60 + k, LAVA if name == "lava" else WATER)
    for flow, liquid, cliff in (("river", WATER, "#b98a68"), ("river_frozen", ICE, "#7d97c4"), ("lavaflow", LAVA, "#4a2d45")):
        for k, across in enumerate(("leftright", "topbottom")):
            for version in range(2):
                seed = 3 + k + 9 * version
                yield f"{flow}_{across}{version:02}", stream(banks("line", k, RIVER, 4.4, seed), seed, liquid, cliff)
        for k, corner in enumerate(CORNERS):
            yield f"{flow}_{corner}", stream(banks("arc", k, RIVER, 2.4, 40 + k), 40 + k, liquid, cliff)
        if liquid is LAVA:
            yield "lavaflow_spring_bottom", outbreak(97, cliff)
            continue
        yield f"{flow}_spring_bottom", spring(0, 95, liquid, cliff)
        ends = [tuple(Section(line, *reach) for line in banks("line", 0, PATH)) for reach in ((-.12, .3), (.7, 1.12))]
        yield f"{flow}_bridge_topbottom", stream(banks("line", 1, RIVER, 2, 91), 91, liquid, cliff) + \
            path(TRAILS["path_snow" if liquid is ICE else "path"], ends) + '<use href="#bridge" transform="translate(26 27) scale(.56)"/>'
    for name, trail in TRAILS.items():
        yield from trails(name, trail)


def trails(name, trail):
    for k, across in enumerate(("leftright", "topbottom")):
        for version in range(2):
            yield f"{name}_{across}{version:02}", path(trail, [banks("line", k, PATH, 4, 26 + k + 9 * version)], seed=k + 2 * version)
    for k, corner in enumerate(CORNERS):
        yield f"{name}_{corner}", path(trail, [banks("arc", k, PATH, 3, 45 + k)], seed=10 + k)
    for k, side in enumerate(("left", "top", "right", "bottom")):  # the side where the path enters
        way = tuple(Section(line, -.12, .5) for line in banks("line", k, PATH, 2, 80 + k))
        yield f"{name}_end_{side}", path(trail, [way], Islet(26, 29, 15, 8 + k, .07, .72), seed=20 + k)
        through = banks("line", (k + 1) % 2, PATH, 0, 0)
        yield f"{name}_fork_{side}", path(trail, [through, tuple(Section(line, -.12, .5) for line in banks("line", k, PATH))], seed=30 + k)


def mouth(ground, k, seed, liquid):
    """Draws the mouth of a river: two quarter ellipses as banks, and between them water that fans out into the shallows."""
    left, right = Shore("arc", k, reach=MIDDLE - RIVER, reach_y=MIDDLE), Shore("arc", k + 1, reach=MIDDLE, reach_y=MIDDLE - RIVER)

    def calm(line, t):
        t = t if line.reach_y == MIDDLE else 1 - t
        return .55 + .45 * t * t * t * (t * (6 * t - 15) + 10)

    fan = ""
    for wide, far, step in ((6, 26, 2), (3, 18, 3), (0, 10, 4)):
        points = [" ".join(map(number, turned(x, y, k))) for x, y in
                  ((17.5, -9), (34.5, -9), (34.5, 16), (36 + wide, 24 + far), (16 - wide, 24 + far), (17.5, 16))]
        colour = WATER.steps[step][2] if liquid is WATER else ("#b5502f", "#e8682c", "#ff8a30")[step - 2]
        fan += f'<path d="M{points[0]}L{points[1]}L{points[2]}C{points[3]} {points[4]} {points[5]}Z" fill="{colour}"/>'
    steps = WATER.steps if liquid is WATER else WATER.steps[:-2] + tuple((d, s, c) for (d, s, _), c in zip(WATER.steps[-2:], ("#ff9a38", "#ffc050")))
    return coast(ground, [left, right], seed, strength=calm, flow=fan, steps=steps)


def islets():
    """Yields small islands. svg() moves them to the middle of a box that is larger than their cell.

    Their shallows are narrow and dim, because players would take a bright ring for a hint."""
    grass, sand = GROUNDS["grass"], GROUNDS["desert"]

    def islet(ground, shores, seed):
        steps = tuple((distance * .5, sunk, colour) for distance, sunk, colour in WATER.steps[:4])
        return coast(ground, shores, seed, strength=lambda line, t: .3, steps=steps)

    yield "water_islet00", islet(grass, [Islet(26, 24, 10.5, 4)], 71)
    yield "water_islet01", islet(grass, [Islet(18, 21, 7.6, 9, .1), Islet(34, 30, 5, 2, .1)], 72)
    yield "water_palmislet", islet(sand, [Islet(26, 27, 10, 5)], 73) + '<use href="#palm" transform="translate(27,29) scale(.44)"/>'


TINTS = {"sun": ("#f8f0a0", .1), "shade": ("#84aee8", .1), "glow": ("#ffa8c0", .095)}  # for meadow and sand; for snow; for lava and magic


def tints():
    """Yields large patches of light or shade for any ground, so that plains don't look flat. They fit together like the ground tiles."""
    for name, (colour, opacity) in TINTS.items():
        yield f"{name}_full", f'<rect x="-2" y="-2" width="56" height="56" fill="{colour}" opacity="{number(1 - (1 - opacity) ** 2)}"/>'
        for k in range(4):
            for piece, line in ((f"border_{SIDES[k]}", Shore("line", k, 1, 11, 211 + k, bite=(9, -10, -8, 10)[k])),
                                (f"corner_{CORNERS[(k + 2) % 4]}", Shore("arc", k, 1, 7, 250 + k, bite=-3)),
                                (f"inscorner_{CORNERS[k]}", Shore("arc", k, -1, 7, 260 + k, bite=-3))):
                yield f"{name}_{piece}", "".join(f'<path d="{land(line, distance)}" fill="{colour}" opacity="{opacity}"/>' for distance in (1.6, -1.6))


def svg():
    return "<svg>" + '<clipPath id="cell"><rect width="52" height="52"/></clipPath>' + \
        "".join(f'<g id="{name}" clip-path="url(#cell)">{picture}</g>' for name, picture in (*tiles(), *tints())) + \
        "".join(f'<g id="{name}" transform="translate(10 20)">{picture}</g>' for name, picture in islets()) + "</svg>"
