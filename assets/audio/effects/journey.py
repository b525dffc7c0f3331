"""Sounds of the balloon, the map and the fairy Deze, and other loops."""

import numpy as np

from audiokit.dsp import (
    SR,
    at,
    band,
    clock,
    curve,
    echo,
    glide,
    loop_noise,
    low,
    noise,
    ring,
    samples,
    swell,
    sweep,
    tone,
    wrap_tail,
)
from audiokit.effects import sound
from audiokit.mixer import tune


def twinkle(rng, pitches, fade):
    pitch = rng.choice(pitches)
    return ring(
        rng, fade, [(pitch, 1, fade), (pitch * 2.76, 0.3, fade * 0.4), (pitch * 5.4, 0.12, fade * 0.2)], 0.002
    )


def scattered(rng, seconds, count, make):
    """Spreads small sounds over a loop. Those at its end continue at its start."""
    y = np.zeros(samples(seconds + 3))
    for position in (np.arange(count) + rng.uniform(0, 0.8, count)) / count:
        at(y, position * seconds, make(rng), rng.uniform(0.3, 1))
    return wrap_tail(y, samples(seconds))


@sound("snd_map_balloon_loop", loud=-31, loop=True)
def balloon_loop(rng):
    """The balloon in the air: wind, creaking ropes and the flame of the burner."""
    seconds = 8.0
    t = clock(seconds) / seconds
    gust = np.exp(0.5 * np.sin(2 * np.pi * t) + 0.35 * np.sin(2 * np.pi * (3 * t + 0.3)))
    air = loop_noise(seconds, rng, lambda f: f**-0.3 * (f > 250) / (1 + (f / 1400) ** 2)) * gust
    flame = loop_noise(seconds, rng, lambda f: (f > 250) / (1 + (f / 700) ** 3)) * (
        1 + 0.4 * np.sin(2 * np.pi * 40 * t)
    )

    def creak(r):
        length = r.uniform(0.15, 0.35)
        pitch = glide(length, (0, r.uniform(180, 260)), (length, r.uniform(240, 330)))
        return (
            band(np.sign(np.sin(2 * np.pi * np.cumsum(pitch / 6) / 44100)), 350, 1600)
            * np.sin(np.pi * np.linspace(0, 1, len(pitch))) ** 2
        )

    return air + 0.5 * flame + 0.5 * scattered(rng, seconds, 3, creak)


@sound("snd_map_balloon_move", loud=-18)
def balloon_move(rng):
    """The burner roars, and the balloon moves off."""
    seconds = 1.5
    burst = noise(rng, seconds)
    burst = (low(burst, 500) * 1.8 + 0.5 * band(burst, 700, 2600)) * curve(
        seconds, (0, 0), (0.05, 1), (0.4, 0.75), (0.75, 0.15), (seconds, 0)
    )
    rush = sweep(noise(rng, seconds), glide(seconds, (0, 350), (0.7, 1300), (seconds, 500)), 1.2)
    return burst + 1.1 * rush * curve(seconds, (0, 0), (0.6, 1), (seconds, 0))


@sound("snd_map_ripple", loud=-21)
def ripple(rng):
    """One ripple of the balloon on the map. Soft, because several can sound at the same time."""
    seconds = 0.9
    y = tone(glide(seconds, (0, 587), (0.12, 880), (seconds, 800))) * swell(seconds, 0.02, 0.8)
    y += 0.35 * tone(glide(seconds, (0, 1174), (0.12, 1760), (seconds, 1600))) * swell(seconds, 0.02, 0.5)
    return echo(rng, y, 0.7, 0.2, 5000)


@sound("snd_tutorial_fairy_effect_start", loud=-18)
def fairy_start(rng):
    """Deze flies off: a rush of air and rising bells."""
    y = np.zeros(samples(1.2))
    flight = sweep(noise(rng, 0.6), glide(0.6, (0, 1500), (0.4, 6000), (0.6, 4000)), 1)
    at(y, 0, flight * curve(0.6, (0, 0), (0.15, 0.5), (0.4, 1), (0.6, 0)), 0.5)
    for number, pitch in enumerate((1175, 1319, 1480, 1760, 1976, 2349, 2637, 2960)):
        at(y, 0.055 * number, twinkle(rng, [pitch], 0.4), 0.35 + 0.05 * number)
    return echo(rng, y, 0.6, 0.18, 9000)


@sound("snd_tutorial_fairy_effect_loop", loud=-33.8, loop=True)
def fairy_loop(rng):
    """Deze hovers: beating wings and glittering dust."""
    seconds = 8.0
    t = clock(seconds)
    wings = (
        loop_noise(seconds, rng, lambda f: np.exp(-((np.log2(f / 2500) / 0.8) ** 2)))
        * (0.5 + 0.5 * np.sin(2 * np.pi * 24 * t)) ** 2
    )
    dust = scattered(rng, seconds, 30, lambda r: twinkle(r, [2349, 2637, 2960, 3520, 3951], 0.6))
    return 0.03 * wings + 0.4 * dust


@sound("snd_gameover_screen_fairy_loop", loud=-23, loop=True)
def revive_loop(rng):
    """The music of the revive screen: the theme as a lullaby."""
    y = tune("""
        tempo 72
        meter 4/4
        transpose 1
        room 3.0
        form song hum
        track box     musicbox    level=2   room=0.5  echo=4.:0.2
        track hum     ocarina     level=-1  room=0.5
        track harp    harp        level=-3  room=0.4  floor=f#3
        track pad     slowstrings level=-4  room=0.5  floor=f#3
        track bass    contrabass  level=-9  room=0.2  floor=d2
        pattern rock  1:8 2 3 4 3 2 3 2
        == song
        chords D | G | Em7 | Asus A | D | G D/F# | Em7 A7 | D
        box    (mp) d5:4. e:8 f#:4 a | b:1o | g:4. f#:8 e:4 d | e:1
        box    d5:4. e:8 f#:4 a | b:2o a:4 f# | e:4. d:8 e:4 c# | d:2 a5:4 d6
        harp   = (p) rock
        pad    = (p) hold 1 2 3
        bass   = (p) B:2 B
        == hum
        chords Bm7 | G | Em7 | Asus A
        box    (p) b5:2 f# | r:1 | r:1 | r:1
        hum    (p) r:2 f#4:4 a | b:2. g:4 | g:4. f#:8 e:4 b4 | a:1
        harp   = (p) rock
        pad    = (p) hold 1 2 3
        bass   = (p) B:2 B
    """, loop=True)  # fmt: skip
    seconds = len(y) / SR
    dust = scattered(rng, seconds, 50, lambda r: twinkle(r, [1245, 1568, 1865, 2489, 3136], 1.2))
    return y + 0.025 * np.abs(y).max() * dust[: len(y)]


@sound("snd_ingame_bomb_loop", loud=-25.4, loop=True)
def bomb_loop(rng):
    """The burning fuse of a bomb: an even hiss with sparks, and two ticks per second."""
    seconds = 2.0
    hiss = loop_noise(seconds, rng, lambda f: np.exp(-((np.log2(f / 5200) / 0.9) ** 2)))
    spit = scattered(
        rng, seconds, 44, lambda r: band(noise(r, 0.012), 2000, 9000) * swell(0.012, 0.0005, 0.008)
    )
    y = 0.1 * hiss + 1.3 * spit
    for number in range(4):
        at(
            y,
            0.5 * number + 0.01,
            ring(rng, 0.08, [(1245 if number % 2 else 1568, 1, 0.05), (3400, 0.4, 0.02)]),
            0.5,
        )
    return y
