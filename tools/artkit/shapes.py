"""Short forms for the outlines in every d="...":

    ~x,y x,y! ...      smooth closed outline through the points ('!' keeps a corner; a second ~ starts another ring)
    ~ox,y x,y ...      smooth open line
    ^4 x,y x,y ...     polygon with corners rounded by 4 ('x,y!' keeps one sharp, 'x,y!7' gives its own radius)
    %.56 x,y x,y ...   puffy outline, a bump between every two points ('x,y!' = a straight line to the next point)
    @cx,cy,rx[,ry]     ellipse
    =20,16 x,y x,y ... limb: a smooth curve through the points, 20 thick at its start and 16 at its end
"""
import math
import re


def number(value, digits=2):
    text = f"{value:.{digits}f}".rstrip("0").rstrip(".")
    return "0" if text in ("-0", "") else text


def unit(x, y):
    length = math.hypot(x, y) or 1
    return x / length, y / length


def points(text):
    found = []
    for token in text.split():
        x, y = token.rstrip("!").split(",")
        found.append((float(x), float(y), token.endswith("!")))
    return found


def _tangents(pts, closed):
    """Returns the direction of the curve at each point; None at corners and open ends."""
    found = []
    for i, (x, y, corner) in enumerate(pts):
        if corner or (not closed and i in (0, len(pts) - 1)):
            found.append(None)
            continue
        a, b = pts[i - 1], pts[(i + 1) % len(pts)]
        # the line to the nearer neighbour has more weight, so that the curve doesn't overshoot
        before = math.hypot(x - a[0], y - a[1]) or 1e-6
        after = math.hypot(b[0] - x, b[1] - y) or 1e-6
        found.append(unit((x - a[0]) / before * after + (b[0] - x) / after * before,
                          (y - a[1]) / before * after + (b[1] - y) / after * before))
    return found


def _corner_tangent(other, chord):
    """Returns the direction at a corner: the tangent of the other end, mirrored at the chord, gives an even arc."""
    along = other[0] * chord[0] + other[1] * chord[1]
    return unit(2 * along * chord[0] - other[0], 2 * along * chord[1] - other[1]) if along > .2 else chord


def curve(pts, closed):
    """Returns the smooth outline as a list of (start, control, control, end). The controls of straight pieces are None."""
    tangents = _tangents(pts, closed)
    pieces = []
    for i in range(len(pts) if closed else len(pts) - 1):
        p, q = pts[i][:2], pts[(i + 1) % len(pts)][:2]
        t0, t1 = tangents[i], tangents[(i + 1) % len(pts)]
        if t0 is None and t1 is None:
            pieces.append((p, None, None, q))
            continue
        chord = unit(q[0] - p[0], q[1] - p[1])
        t0 = t0 or _corner_tangent(t1, chord)
        t1 = t1 or _corner_tangent(t0, chord)
        bend = math.acos(max(-1, min(1, t0[0] * t1[0] + t0[1] * t1[1])))
        reach = .34 if bend < .05 else min(.6, (4 / 3 * math.tan(bend / 4)) / (2 * math.sin(bend / 2)))
        reach *= math.dist(p, q)
        pieces.append((p, (p[0] + t0[0] * reach, p[1] + t0[1] * reach),
                       (q[0] - t1[0] * reach, q[1] - t1[1] * reach), q))
    return pieces


def _pair(p):
    return f"{number(p[0])},{number(p[1])}"


def smooth(pts, closed):
    out = ["M" + _pair(pts[0])]
    for _, a, b, q in curve(pts, closed):
        out.append("L" + _pair(q) if a is None else f"C{_pair(a)} {_pair(b)} {_pair(q)}")
    return "".join(out) + ("Z" if closed else "")


def _rounded(text):
    radius, rest = text.split(" ", 1)
    corners = []
    for token in rest.split():
        xy, mark, own = token.partition("!")
        x, y = map(float, xy.split(","))
        corners.append((x, y, float(own or 0) if mark else float(radius)))
    out = []
    for i, (x, y, r) in enumerate(corners):
        a, b = corners[i - 1], corners[(i + 1) % len(corners)]
        before, after = math.hypot(a[0] - x, a[1] - y) or 1, math.hypot(b[0] - x, b[1] - y) or 1
        r = min(r, before * .48, after * .48)
        out.append(("L" if i else "M") + _pair((x + (a[0] - x) / before * r, y + (a[1] - y) / before * r)))
        if r:
            out.append(f"Q{_pair((x, y))} {_pair((x + (b[0] - x) / after * r, y + (b[1] - y) / after * r))}")
    return "".join(out) + "Z"


def _puffy(text):
    roundness, _, rest = text.partition(" ")
    roundness = float(roundness or .56)
    pts = points(rest)
    out = ["M" + _pair(pts[0])]
    for (x, y, straight), (u, v, _) in zip(pts, pts[1:] + pts[:1]):
        r = number(math.hypot(u - x, v - y) * roundness)
        out.append(f"L{_pair((u, v))}" if straight else f"A{r},{r} 0 0 1 {_pair((u, v))}")
    return "".join(out) + "Z"


def _limb(text):
    widths, rest = text.split(" ", 1)
    widths = [float(t) for t in widths.split(",")]
    line = _along(points(rest), 4)
    lengths = [0]
    for a, b in zip(line, line[1:]):
        lengths.append(lengths[-1] + math.dist(a, b))
    left, right, caps = [], [], []
    for i, (x, y) in enumerate(line):
        a, b = line[max(0, i - 1)], line[min(len(line) - 1, i + 1)]
        dx, dy = unit(b[0] - a[0], b[1] - a[1])
        at = lengths[i] / lengths[-1] * (len(widths) - 1)
        k = min(int(at), len(widths) - 2)
        half = (widths[k] + (widths[k + 1] - widths[k]) * (at - k)) / 2
        left.append((x - dy * half, y + dx * half, False))
        right.append((x + dy * half, y - dx * half, False))
        if i in (0, len(line) - 1):
            reach = half * (.8 if i else -.8)
            caps.append((x + dx * reach, y + dy * reach, False))
    return smooth([caps[0]] + right + [caps[1]] + left[::-1], True)


def path(d):
    d = d.strip()
    if d.startswith("="):
        return _limb(d[1:])
    if d.startswith("@"):
        x, y, rx, *ry = map(float, d[1:].split(","))
        rx, ry, left, right = number(rx), number(ry[0] if ry else rx), number(x - rx), number(2 * rx)
        return f"M{left},{number(y)}a{rx},{ry} 0 1 1 {right},0a{rx},{ry} 0 1 1 -{right},0Z"
    if d.startswith("^"):
        return _rounded(d[1:])
    if d.startswith("%"):
        return _puffy(d[1:])
    if d.startswith("~o"):
        return smooth(points(d[2:]), False)
    if d.startswith("~"):
        return "".join(smooth(points(ring), True) for ring in d[1:].split("~"))
    return re.sub(r"\s+", " ", d)


def _along(pts, steps=8):
    """Returns points along the smooth open line."""
    found = [pts[0][:2]]
    for p, a, b, q in curve(pts, False):
        a, b = a or p, b or q
        for k in range(1, steps + 1):
            t, u = k / steps, 1 - k / steps
            found.append(tuple(u ** 3 * p[i] + 3 * u * u * t * a[i] + 3 * u * t * t * b[i] + t ** 3 * q[i] for i in (0, 1)))
    return found


def brush(d, width, profile):
    """Returns the outline of a tapered stroke. The profile 'mid' is thickest in the middle, 'in' at the start, 'out' at the end."""
    pts = points(d.lstrip("~o"))
    line = _along(pts)
    lengths = [0]
    for a, b in zip(line, line[1:]):
        lengths.append(lengths[-1] + math.dist(a, b))
    stations = 4 if len(pts) <= 3 else 6
    thick = {"in": lambda t: (1 - t) ** .8, "out": lambda t: t ** .8, "mid": lambda t: math.sin(math.pi * t) ** .8}[profile]
    left, right = [], []
    for k in range(stations + 1):
        distance = lengths[-1] * k / stations
        j = min(max(i for i, l in enumerate(lengths) if l <= distance + 1e-9), len(line) - 2)
        a, b = line[j], line[j + 1]
        t = (distance - lengths[j]) / ((lengths[j + 1] - lengths[j]) or 1)
        x, y = a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t
        dx, dy = unit(b[0] - a[0], b[1] - a[1])
        half = width / 2 * max(0, thick(k / stations))
        end = k in (0, stations)
        left.append((x - dy * half, y + dx * half, end))
        if not (end and half < 1e-6):
            right.append((x + dy * half, y - dx * half, end))
    return smooth(left + right[::-1], True)


def outline(d):
    """Returns points of a standard SVG path, precise enough to measure its size."""
    tokens = re.findall(r"[A-Za-z]|-?(?:\d+\.?\d*|\.\d+)", d)
    found, i, command = [], 0, ""
    x = y = start_x = start_y = 0

    def next_numbers(count):
        nonlocal i
        i += count
        return [float(t) for t in tokens[i - count:i]]

    while i < len(tokens):
        if tokens[i].isalpha():
            command = tokens[i]
            i += 1
        kind = command.upper()
        ox, oy = (x, y) if command.islower() else (0, 0)
        if kind == "Z":
            x, y = start_x, start_y
            continue
        if kind == "H":
            x = next_numbers(1)[0] + ox
        elif kind == "V":
            y = next_numbers(1)[0] + oy
        elif kind in "MLT":
            a, b = next_numbers(2)
            x, y = a + ox, b + oy
            if kind == "M":
                start_x, start_y = x, y
        elif kind == "A":
            rx, ry, _, _, _, a, b = next_numbers(7)
            mx, my = (x + a + ox) / 2, (y + b + oy) / 2
            found += [(mx + rx * math.cos(k * math.pi / 8), my + ry * math.sin(k * math.pi / 8)) for k in range(16)]
            x, y = a + ox, b + oy
        else:
            a = next_numbers({"Q": 4, "S": 4, "C": 6}[kind])
            q = [(x, y)] + [(a[k] + ox, a[k + 1] + oy) for k in range(0, len(a), 2)]
            if len(q) == 3:
                q = [q[0], *(tuple(e[k] + 2 / 3 * (q[1][k] - e[k]) for k in (0, 1)) for e in (q[0], q[2])), q[2]]
            for n in range(1, 9):
                t, u = n / 8, 1 - n / 8
                found.append(tuple(u ** 3 * q[0][k] + 3 * u * u * t * q[1][k] + 3 * u * t * t * q[2][k] + t ** 3 * q[3][k]
                                   for k in (0, 1)))
            x, y = q[-1]
        found.append((x, y))
    return found
