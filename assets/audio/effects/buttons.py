"""Sounds of buttons and popups: wood and brass, short and dry."""

import numpy as np

from audiokit.dsp import at, band, curve, echo, glide, low, noise, ring, samples, swell, sweep, tone
from audiokit.effects import sound
from audiokit.mixer import tune


def knock(rng, pitch, fade=0.08):
    """A knock on wood, in a small room."""
    y = ring(
        rng,
        fade * 2,
        [(pitch, 1, fade), (pitch * 2.57, 0.4, fade * 0.6), (pitch * 4.9, 0.2, fade * 0.3)],
        0.01,
    )
    at(y, 0, band(noise(rng, 0.012), 1500, 6000) * swell(0.012, 0.0005, 0.008), 0.7)
    return echo(rng, y, 0.16, 0.16, 5000)


@sound("snd_button_generic", loud=-20)
def generic(rng):
    return knock(rng, 620)


@sound("snd_button_in", loud=-20)
def button_in(rng):
    """Two knocks with rising pitch."""
    y = np.zeros(samples(0.25))
    at(y, 0, knock(rng, 520), 0.8)
    return at(y, 0.055, knock(rng, 780, 0.09))


@sound("snd_button_out", loud=-20)
def button_out(rng):
    """Two knocks with falling pitch."""
    y = np.zeros(samples(0.25))
    at(y, 0, knock(rng, 780), 0.8)
    return at(y, 0.055, knock(rng, 520, 0.09))


@sound("snd_button_checkbox", loud=-20)
def checkbox(rng):
    """A peg that snaps into its hole."""
    y = np.zeros(samples(0.15))
    at(y, 0, knock(rng, 1300, 0.02), 0.4)
    at(y, 0, band(noise(rng, 0.01), 2500, 9000) * swell(0.01, 0.0005, 0.005), 0.9)
    return at(y, 0.028, knock(rng, 980, 0.045))


@sound("snd_button_swipe", loud=-21)
def swipe(rng):
    """A large page is turned."""
    air = sweep(noise(rng, 0.32), glide(0.32, (0, 700), (0.18, 2600), (0.32, 1300)), 1.4)
    y = air * curve(0.32, (0, 0), (0.12, 1), (0.32, 0))
    at(y, 0, knock(rng, 700, 0.03), 0.15)
    return at(y, 0.22, low(noise(rng, 0.05), 1200) * swell(0.05, 0.002, 0.04), 0.5)


@sound("snd_popup_pop", loud=-19)
def popup(rng):
    y = np.zeros(samples(0.3))
    at(y, 0, tone(glide(0.1, (0, 420), (0.06, 980), (0.1, 880))) * swell(0.1, 0.003, 0.1), 1)
    at(y, 0, band(noise(rng, 0.05), 900, 4000) * swell(0.05, 0.004, 0.035), 0.5)
    return at(y, 0.07, ring(rng, 0.2, [(1175, 1, 0.16), (2350, 0.3, 0.08)]), 0.2)


@sound("snd_dialogue_next", loud=-21)
def dialogue_next(rng):
    """A pebble on paper."""
    y = knock(rng, 880, 0.04)
    return at(y, 0.03, band(noise(rng, 0.05), 2000, 7000) * swell(0.05, 0.015, 0.03), 0.25)


@sound("snd_button_buy", loud=-17)
def buy(rng):
    """Coins on the counter, and the till's bell."""
    y = np.zeros(samples(1.0))
    for start, pitch in ((0, 2093), (0.05, 2349), (0.09, 1865), (0.15, 2637)):
        at(
            y,
            start,
            ring(rng, 0.12, [(pitch, 1, 0.1), (pitch * 1.51, 0.5, 0.07), (pitch * 2.4, 0.4, 0.05)], 0.01),
            0.55,
        )
    return at(
        y,
        0.24,
        ring(
            rng,
            0.75,
            [(1568, 1, 0.7), (1568 * 2.004, 0.5, 0.5), (1568 * 2.99, 0.35, 0.3), (1568 * 4.2, 0.2, 0.15)],
        ),
        0.8,
    )


@sound("snd_button_play", loud=-15)
def play(rng):
    """The first notes of the theme as a fanfare."""
    return tune("""
        tempo 168
        meter 4/4
        room 1.4
        form a
        track harp   harp         level=0   room=0.25 floor=d3
        track bells  glockenspiel level=-5  room=0.35
        track horn   horn         level=-3  room=0.35
        track drum   timpani      level=-8  room=0.3
        == a
        chords D | D
        harp   (f) d4:8 e f# a d5 f# a d6 | <d4,a4,d5>:1
        bells  (mf) r:2 d6:8 f# a d7 | r:1
        horn   (f) d4:8' d:' f#:4 a:2~ | a:2 r:2
        drum   (mf) d2:4 r:2. | r:1
    """)  # fmt: skip


@sound("snd_button_level_select", loud=-16)
def level_select(rng):
    """A stamp on paper, and distant horns."""
    y = tune("""
        tempo 150
        meter 4/4
        room 1.6
        form a
        track horn   horn   level=0   room=0.5
        track harp   harp   level=-2  room=0.3
        == a
        chords G
        horn   (mf) r:8 <d4,g4>:8 <g4,b4>:4 <b4,d5>:2
        harp   (mf) g3:8 d4 g b d5:2
    """)  # fmt: skip
    at(y, 0, tone(glide(0.16, (0, 180), (0.16, 65))) * swell(0.16, 0.001, 0.14), 1.4 * np.abs(y).max())
    return at(y, 0, low(noise(rng, 0.08), 1600) * swell(0.08, 0.001, 0.06), 2.5 * np.abs(y).max())
