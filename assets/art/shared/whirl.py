"""The time vortex: spiral arms around a bright middle at 0,0, with a radius of 290 units."""
import math

PAINTS = {  # colours from the middle outwards
    "whirl-deep": ("#fff6ff", "#d48cf8", "#7a3cc8", "#3c2290", "#1d1650"),
    "whirl-bright": ("#ffffff", "#f2b6ff", "#a55cea", "#5a34b8", "#2c2474"),
    "whirl-warm": ("#ffffff", "#ffd0e8", "#ea76d0", "#8c3cb8", "#3a2480"),
}


def arm(start, wide, inner=3, outer=280, twist=1.55, steps=22):
    """Returns a band along a spiral. It starts narrow and then keeps an angular width of `wide` radians."""
    edges = ([], [])
    for k in range(steps + 1):
        r = inner * (outer / inner) ** (k / steps)
        middle = start + twist * math.log(r / inner)
        half = wide / 2 * min(1, k / 5 + .12)
        for edge, side in zip(edges, (-half, half)):
            edge.append(f"{r * math.cos(middle + side):.1f},{r * math.sin(middle + side):.1f}")
    return "~" + " ".join([edges[0][0] + "!"] + edges[0][1:-1] + [edges[0][-1] + "!", edges[1][-1] + "!"] + edges[1][-2:0:-1])


def svg():
    out = ["<svg>"]
    for name, colours in PAINTS.items():
        stops = "".join(f'<stop offset="{at}" stop-color="{colour}"/>' for at, colour in zip((0, .1, .3, .62, 1), colours))
        out.append(f'<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="240">{stops}</radialGradient>')
    out.append('<g id="whirl"><circle r="290" fill="url(#whirl-deep)"/>')
    full = 2 * math.pi
    for k in range(5):
        out.append(f'<path d="{arm(k * full / 5, .62)}" fill="url(#whirl-bright)"/>')
        out.append(f'<path d="{arm(k * full / 5 + .2, .16)}" fill="url(#whirl-warm)"/>')
        out.append(f'<path d="{arm(k * full / 5 - .27, .035, inner=12)}" fill="#fff" opacity=".55"/>')
        out.append(f'<path d="{arm(k * full / 5 + .72, .05, inner=30)}" fill="#a884f0" opacity=".5"/>')
    out.append('<circle r="46" fill="url(#haloTime)"/><circle r="13" fill="#fff"/></g></svg>')
    return "".join(out)
