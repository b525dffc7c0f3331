"""The background of a reward: a laurel wreath, and rays of light that the game tints."""
import math


def laurel(cx, cy, pairs=8):
    """Draws two branches that start at the bottom and bend towards each other at the top."""
    forms = []
    for i in range(pairs):
        along = i / (pairs - 1)
        angle, radius = math.radians(100 + 118 * along), 45 + 3 * math.sin(math.pi * along)
        x, y = 1.18 * radius * math.cos(angle), .94 * radius * math.sin(angle)
        upwards = math.degrees(math.atan2(.94 * math.cos(angle), -1.18 * math.sin(angle)))
        for side in (1, -1):
            for off, size in ((28, 1.08), (-24, .93)):
                turn = upwards + off if side > 0 else 180 - upwards - off
                forms.append(leaf(cx + side * x, cy + y, math.radians(turn), size * (1 - .3 * along)))
    return "".join(forms)


def leaf(x, y, turn, size):
    def at(along, beside):
        u, v = 19 * size * along, 5.2 * size * beside
        return f"{x + u * math.cos(turn) - v * math.sin(turn):.1f},{y + u * math.sin(turn) + v * math.cos(turn):.1f}"

    shape = f"~{at(0, 0)}! {at(.3, -.85)} {at(.62, -.8)} {at(1, 0)}! {at(.62, .8)} {at(.3, .85)}"
    return f'<form t="leaf" d="{shape}" edge="1"><path d="M{at(.12, 0)} L{at(.8, 0)}" stroke="$leaf.s" stroke-width="1.2"/></form>'


def rays(centre, count=12):
    wedges = []
    for i in range(count):
        reach, half = (74, 8) if i % 2 == 0 else (66, 4.6)
        a, b = (math.radians(360 / count * i + turn) for turn in (-half, half))
        wedges.append(f"M{centre},{centre} L{centre + reach * math.cos(a):.1f},{centre + reach * math.sin(a):.1f} "
                      f"L{centre + reach * math.cos(b):.1f},{centre + reach * math.sin(b):.1f}Z")
    return " ".join(wedges)


def svg():
    return f"""<svg>
      <item id="levelup_laurel" w="140" h="106" fit="0" rim="3" ink="1.1">{laurel(70, 52)}</item>
      <radialGradient id="ray-light"><stop offset=".1" stop-color="#fff" stop-opacity=".95"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
      <g id="rays"><circle cx="75" cy="75" r="46" fill="url(#ray-light)" opacity=".7"/><path d="{rays(75)}" fill="url(#ray-light)"/></g>
    </svg>"""
