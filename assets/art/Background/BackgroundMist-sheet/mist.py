"""Low banks of mist that drift over fogged land: lit lobes on top, thinning out below. The picture repeats on all sides."""
import math
import random

SIZE, BANKS = 256, 6


def bank(chance, number):
    """A row of puffs, thickest before its middle."""
    x, y = SIZE * (number * .382 % 1), SIZE * (number + chance.uniform(-.2, .2)) / BANKS
    length, puffs = chance.uniform(80, 150), []
    at = 0
    while at < length:
        t = at / length
        r = 3 + 13 * (math.sin(math.pi * t ** .8)) * chance.uniform(.7, 1.1)
        puffs.append((x + at, y - r * .35 + chance.uniform(-1, 1), r))
        at += r * chance.uniform(.8, 1.2) + 2
    return puffs


def svg():
    chance = random.Random(5)
    drawn = ""
    for k in range(BANKS):
        puffs = bank(chance, k)
        top, bottom = min(y - r for _, y, r in puffs), max(y + r for _, y, r in puffs)
        left, right = min(x - r for x, _, r in puffs), max(x + r for x, _, r in puffs)
        whole = "".join(f'<circle cx="{x:.1f}" cy="{y:.1f}" r="{r:.1f}"/>' for x, y, r in puffs)
        core = "".join(f'<circle cx="{x + .8:.1f}" cy="{y + 1.6:.1f}" r="{r - .4:.1f}"/>' for x, y, r in puffs)
        body = f'<linearGradient id="mist-down{k}" gradientUnits="userSpaceOnUse" x1="0" y1="{top:.1f}" x2="0" y2="{bottom:.1f}">' \
            '<stop offset="0" stop-color="#fff"/><stop offset=".35" stop-color="#fff" stop-opacity=".6"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>' \
            f'</linearGradient><mask id="mist-fade{k}" maskUnits="userSpaceOnUse" x="{left:.1f}" y="{top:.1f}" width="{right - left:.1f}" height="{bottom - top:.1f}">' \
            f'<rect x="{left:.1f}" y="{top:.1f}" width="{right - left:.1f}" height="{bottom - top:.1f}" fill="url(#mist-down{k})"/></mask>' \
            f'<g mask="url(#mist-fade{k})"><g opacity=".75" fill="#fff">{whole}</g></g>'
        drawn += "".join(f'<g transform="translate({dx} {dy})">{body}</g>' for dx in (-SIZE, 0, SIZE) for dy in (-SIZE, 0, SIZE)
                         if left + dx < SIZE and right + dx > 0 and top + dy < SIZE and bottom + dy > 0)
    return f'<svg><g id="mist">{drawn}</g></svg>'
