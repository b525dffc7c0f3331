"""Sounds of tools, weapons and bombs in a dig site. Most blows mix a click, a resonating object and falling crumbs."""

import numpy as np

from audiokit.dsp import at, band, drive, echo, grains, low, mix, noise, ring, samples, swell, thud
from audiokit.effects import sound

STONE = (1, 1.48, 2.17, 2.83, 3.9, 5.3)
STEEL = (1, 2.76, 5.4, 8.93)
PLANK = (1, 1.62, 2.57, 3.4, 4.1)


def stone(rng, pitch, fade):
    """A struck stone: dull and short."""
    return ring(
        rng,
        fade * 1.6,
        [(pitch * ratio, 0.8**i, fade / (1 + 0.35 * i)) for i, ratio in enumerate(STONE)],
        0.05,
    )


def steel(rng, pitch, fade, tones=STEEL):
    return ring(
        rng,
        fade * 1.1,
        [(pitch * ratio, 0.62**i, fade / (1 + 0.8 * i)) for i, ratio in enumerate(tones)],
        0.004,
    )


def plank(rng, pitch, fade):
    return ring(
        rng,
        fade * 1.6,
        [(pitch * ratio, 0.75**i, fade / (1 + 0.5 * i)) for i, ratio in enumerate(PLANK)],
        0.03,
    )


def click(rng, bottom, top, fade):
    return band(noise(rng, fade * 2), bottom, top) * swell(fade * 2, 0.0005, fade)


def crumb(rng):
    return stone(rng, rng.uniform(900, 3200), rng.uniform(0.012, 0.035))


@sound("snd_ingame_pick_hit", variants=6, loud=-15)
def pick_hit(rng, variant):
    pitch = (1, 1.06, 0.94, 1.12, 0.98, 1.03)[variant]
    y = np.zeros(samples(0.5))
    at(y, 0, click(rng, 1800, 7500, 0.014), 2.3)
    at(y, 0, stone(rng, 520 * pitch, 0.08), 0.7)
    at(y, 0.001, steel(rng, 1950 * pitch, 0.26), 0.34)
    at(y, 0, thud(260, 120, 0.1), 0.28)
    at(y, 0.03, grains(rng, 0.3, 9 + variant % 3, crumb), 0.3)
    return echo(rng, y, 0.35, 0.14, 4500)


@sound("snd_ingame_rock_soft", variants=5, loud=-17)
def rock_soft(rng, variant):
    """A blow on earth: a muffled crunch, then trickling crumbs."""
    y = np.zeros(samples(0.6))
    for start in (0, *rng.uniform(0.01, 0.07, 5)):
        at(y, start, click(rng, 280, 1100, 0.04), 2 if start == 0 else rng.uniform(0.7, 1.3))
    at(y, 0, thud(220, 130, 0.06), 0.12)
    at(y, 0.02, band(noise(rng, 0.3), 250, 1300) * swell(0.3, 0.004, 0.28), 1.1)
    at(y, 0.04, grains(rng, 0.45, 34, lambda r: stone(r, r.uniform(380, 900), 0.018)), 0.11)
    return echo(rng, low(y, 2400, 1), 0.3, 0.1, 1800)


@sound("snd_ingame_rock_hard", variants=5, loud=-13.5)
def rock_hard(rng, variant):
    """A block bursts: a crack, a heavy body, and pieces that roll away."""
    pitch = (1, 0.92, 1.07, 0.97, 1.12)[variant]
    y = np.zeros(samples(1.0))
    at(y, 0, click(rng, 900, 6000, 0.02), 2.8)
    at(y, 0.018, click(rng, 600, 4000, 0.035), 1.3)
    at(y, 0, stone(rng, 310 * pitch, 0.13), 0.9)
    at(y, 0.03, stone(rng, 440 * pitch, 0.11), 0.7)
    at(y, 0, thud(210, 85, 0.2), 0.45)
    at(y, 0.02, band(noise(rng, 0.45), 250, 2800) * swell(0.45, 0.005, 0.38), 1.1)
    at(y, 0.05, grains(rng, 0.8, 46, lambda r: stone(r, r.uniform(450, 2400), r.uniform(0.015, 0.045))), 0.5)
    return echo(rng, drive(y * 0.7, 1.5), 0.4, 0.12, 4000)


@sound("snd_ingame_chest_destroyed", loud=-13)
def chest(rng):
    """Wood splinters, the lock jumps off, and something inside glitters."""
    y = np.zeros(samples(1.5))
    for start, pitch in ((0, 290), (0.035, 410), (0.085, 345), (0.14, 520)):
        at(y, start, plank(rng, pitch, 0.13), 0.8)
        at(y, start, click(rng, 700, 4500, 0.02), 1.2)
    at(y, 0, thud(210, 110, 0.12), 0.3)
    at(y, 0.05, grains(rng, 0.5, 14, lambda r: plank(r, r.uniform(500, 1300), 0.04)), 0.35)
    at(y, 0.11, steel(rng, 1250, 0.25), 0.22)
    for number, pitch in enumerate((1568, 1865, 2489, 3136)):
        at(y, 0.2 + 0.055 * number, steel(rng, pitch, 0.5, (1, 3.01)), 0.16)
    return echo(rng, y, 0.5, 0.12)


@sound("snd_ingame_weapon_hit", variants=4, loud=-15)
def weapon_hit(rng, variant):
    """A blade cuts the air and hits an enemy."""
    pitch, fade = ((1, 0.45), (1.16, 0.3), (0.86, 0.55), (1.33, 0.38))[variant]
    y = np.zeros(samples(0.6))
    rush = band(noise(rng, 0.12), 900, 5000) * np.sin(np.pi * np.linspace(0, 1, samples(0.12))) ** 2
    at(y, 0, rush, 0.8)
    at(y, 0.07, steel(rng, 1420 * pitch, fade, (1, 1.52, 2.76, 4.1, 5.4)), 0.42)
    at(y, 0.07, click(rng, 1500, 8000, 0.015), 1.3)
    at(y, 0.07, low(noise(rng, 0.1), 800) * swell(0.1, 0.001, 0.08), 1.6)
    at(y, 0.07, thud(260, 120, 0.1), 0.5)
    return echo(rng, y, 0.35, 0.12, 5000)


@sound("snd_ingame_bomb_active", loud=-17)
def bomb_active(rng):
    """A match lights the fuse. It ends with the hiss of snd_ingame_bomb_loop, which follows."""
    seconds = 0.7
    strike = band(noise(rng, seconds), 1500, 7000) * swell(seconds, 0.02, 0.35)
    hiss = band(noise(rng, seconds), 2800, 9500) * np.clip(np.arange(samples(seconds)) / samples(0.3), 0, 1)
    spit = grains(rng, seconds, 26, lambda r: click(r, 2500, 9000, 0.006), crowd=1)
    flare = band(noise(rng, seconds), 300, 900) * swell(seconds, 0.12, 0.4)
    return mix(strike, 0.2 * hiss, 0.5 * spit, 0.6 * flare)[: samples(seconds)]


@sound("snd_ingame_bomb_explosion", loud=-8.5)
def explosion(rng):
    y = np.zeros(samples(2.6))
    at(y, 0, click(rng, 500, 7000, 0.05), 4)
    at(y, 0, thud(240, 70, 0.7), 0.5)
    roar = noise(rng, 1.8)
    roar = 2.6 * band(roar, 450, 3200) * swell(1.8, 0.004, 0.8) + 0.5 * low(roar, 450) * swell(1.8, 0.02, 1.4)
    at(y, 0, roar, 1.6)
    at(y, 0.1, grains(rng, 2.0, 130, lambda r: stone(r, r.uniform(250, 1900), r.uniform(0.02, 0.07))), 0.5)
    return echo(rng, drive(y * 0.6, 2.2), 1.4, 0.16, 2500)
