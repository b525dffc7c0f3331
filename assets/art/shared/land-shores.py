"""The outlines of the five continents, seen from far away: a rough polygon for each, refined with random deviations."""
import math
import random

# rough outline, maximum deviation (fraction of an edge), fraction of sharp corners, random seed, islets (x, y, size)
PLANS = {
    "ismia": ("52,98 84,91 112,98 140,92 160,108 150,128 168,150 166,176 148,190 153,212 136,226 116,220 106,204 92,196 79,206 82,224 66,236 "
              "46,228 30,206 22,178 36,160 27,136 38,118", .13, 0, 4, ((158, 236, 9),)),
    "gitsis": ("46,150 60,122 92,110 126,95 160,100 196,93 222,108 232,134 216,149 192,145 176,157 192,172 222,168 234,188 222,210 190,224 158,230 "
               "140,216 150,198 136,184 114,196 104,218 78,224 56,206 62,180 44,170", .1, 0, 7, ((124, 226, 6), (220, 234, 8))),
    "kryos": ("90,86 122,93 140,80 176,84 190,97 222,104 228,130 196,144 160,148 150,158 170,167 206,160 236,172 230,202 208,212 212,234 176,242 "
              "158,252 132,244 122,228 96,238 70,224 76,200 54,184 60,152 82,140 66,118", .16, .7, 3, ((240, 232, 8), (52, 232, 8), (236, 144, 5))),
    "pyrrhia": ("20,150 40,122 78,118 108,98 150,102 184,90 222,99 262,97 296,122 310,156 292,180 304,210 282,234 248,240 226,226 238,206 218,192 "
                "190,196 180,214 190,234 162,246 126,238 110,220 82,229 52,223 40,200 18,182", .15, .3, 11, ((212, 218, 6), (26, 218, 8), (216, 246, 5))),
    "aesis": ("28,168 22,136 52,112 92,107 124,89 166,93 184,112 160,124 141,139 156,154 190,148 206,122 236,97 276,99 306,124 316,160 298,186 "
              "310,212 280,234 240,228 212,242 176,234 150,246 112,242 90,223 54,227 34,206", .1, 0, 8, ((26, 232, 7), (250, 250, 6))),
}


def shore(points, deviation, corners, rng):
    for _ in range(2):
        finer = []
        for a, b in zip(points, points[1:] + points[:1]):
            length = math.dist(a, b)
            off = rng.uniform(-1, 1) * deviation * length
            finer += [a, ((a[0] + b[0]) / 2 + (b[1] - a[1]) / length * off, (a[1] + b[1]) / 2 - (b[0] - a[0]) / length * off)]
        points = finer
    return "~" + " ".join(f"{x:.1f},{y:.1f}{'!' if rng.random() < corners else ''}" for x, y in points)


def svg():
    out = ["<svg>"]
    for name, (plan, deviation, corners, seed, islets) in PLANS.items():
        rng = random.Random(seed)
        d = shore([tuple(map(float, p.split(","))) for p in plan.split()], deviation, corners, rng)
        for x, y, size in islets:
            ring = [(x + size * 1.25 * math.cos(k), y + size * .7 * math.sin(k)) for k in (0, 1.3, 2.6, 3.9, 5.1)]
            d += shore(ring, deviation, corners, rng)
        out.append(f'<path id="{name}" d="{d}"/>')
    return "".join(out) + "</svg>"
