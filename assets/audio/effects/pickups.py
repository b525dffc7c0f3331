"""Sounds of pickups and consumables. They are in E flat major, which fits the C minor of the mine's music."""

import numpy as np

from audiokit.dsp import (
    at,
    band,
    curve,
    drive,
    echo,
    fm,
    glide,
    grains,
    mix,
    noise,
    ring,
    samples,
    swell,
    tone,
)
from audiokit.effects import sound


def bell(rng, pitch, fade, index=1.2, ratio=3.5):
    seconds = fade * 1.1
    body = fm(pitch, ratio, index * swell(seconds, 0.001, fade * 0.4), seconds) * swell(seconds, 0.002, fade)
    return body + 0.3 * tone(pitch * 2.001, seconds) * swell(seconds, 0.002, fade * 0.5)


def coin(rng, pitch, fade):
    modes = [
        (pitch * ratio, gain, fade * life)
        for ratio, gain, life in ((1, 1, 1), (1.51, 0.5, 0.7), (2.43, 0.5, 0.5), (3.62, 0.3, 0.35))
    ]
    return ring(rng, fade, modes, 0.003)


@sound("snd_collect_coin", variants=3, loud=-18)
def collect_coin(rng, variant):
    """Two quick clinks, a fourth apart, like a coin that falls on others."""
    pitch = 1568 * (1, 1.335, 0.749)[variant]
    y = np.zeros(samples(0.6))
    at(y, 0, coin(rng, pitch, 0.12), 0.7)
    at(y, 0.06, coin(rng, pitch * 4 / 3, 0.45))
    at(y, 0, band(noise(rng, 0.02), 4000, 11000) * swell(0.02, 0.0005, 0.01), 0.6)
    return y


@sound("snd_collect_energy", loud=-17)
def collect_energy(rng):
    """A rising buzz that ends in a clear tone."""
    y = np.zeros(samples(0.8))
    rise = glide(0.22, (0, 311), (0.22, 1245))
    at(
        y,
        0,
        fm(rise, 1.003, curve(0.22, (0, 3.2), (0.22, 0.5))) * curve(0.22, (0, 0.2), (0.2, 0.8), (0.22, 0)),
    )
    at(
        y,
        0.03,
        grains(
            rng, 0.25, 9, lambda r: band(noise(r, 0.01), 3000, 9000) * swell(0.01, 0.0005, 0.006), crowd=1
        ),
        0.9,
    )
    for pitch, gain in ((1245, 0.9), (1865, 0.5)):
        at(y, 0.2, bell(rng, pitch, 0.45, 0.8, 2), gain)
    return y


@sound("snd_collect_heart", loud=-17)
def collect_heart(rng):
    """Two warm beats and a soft third above them."""
    y = np.zeros(samples(1.0))
    for start, pitch in ((0, 392), (0.13, 466)):
        at(y, start, tone(glide(0.2, (0, 120), (0.2, 62))) * swell(0.2, 0.004, 0.16), 1)
        at(y, start, tone(pitch, 0.5) * swell(0.5, 0.008, 0.4), 0.7)
        at(y, start, tone(pitch * 2, 0.5) * swell(0.5, 0.008, 0.25), 0.3)
    at(y, 0.26, bell(rng, 622, 0.6, 0.5, 2), 0.45)
    return y


@sound("snd_collect_exp", variants=3, loud=-19)
def collect_exp(rng, variant):
    """Three high bells."""
    y = np.zeros(samples(0.6))
    pitches = ((1245, 1568, 1865), (1568, 1865, 2489), (932, 1245, 1568))[variant]
    for number, pitch in enumerate(pitches):
        at(y, 0.045 * number, bell(rng, pitch, 0.3, 0.7, 3), 0.5 + 0.2 * number)
    return y


@sound("snd_collect_item", variants=3, loud=-17)
def collect_item(rng, variant):
    """An item drops into the bag: a plucked note, rustling cloth and a soft thud."""
    pitch = 523 * (1, 1.189, 1.335)[variant]
    y = np.zeros(samples(0.6))
    at(
        y,
        0,
        ring(
            rng,
            0.35,
            [(pitch, 1, 0.3), (pitch * 2, 0.5, 0.2), (pitch * 3.01, 0.3, 0.1), (pitch * 4.2, 0.2, 0.05)],
        ),
    )
    at(y, 0.07, ring(rng, 0.35, [(pitch * 1.5, 0.8, 0.3), (pitch * 3, 0.35, 0.15)]), 0.9)
    at(y, 0.09, band(noise(rng, 0.14), 700, 3000) * swell(0.14, 0.03, 0.1), 0.45)
    at(y, 0.1, tone(glide(0.1, (0, 160), (0.1, 80))) * swell(0.1, 0.002, 0.09), 0.6)
    return y


@sound("snd_spawn_item", variants=4, loud=-18)
def spawn_item(rng, variant):
    """Items pop out of a block: three short rising notes."""
    y = np.zeros(samples(0.5))
    bubbles = ((330, 440, 587), (440, 330, 587), (392, 523, 440), (330, 494, 659))[variant]
    for number, pitch in enumerate(bubbles):
        at(
            y,
            (0.065, 0.075, 0.055, 0.07)[variant] * number,
            tone(glide(0.09, (0, pitch), (0.09, pitch * 2.1))) * swell(0.09, 0.004, 0.08),
            0.8,
        )
    at(y, 0.16, bell(rng, (1865, 1568, 2489, 1245)[variant], 0.3, 0.5), 0.2)
    return y


@sound("snd_use_potion", loud=-16)
def use_potion(rng):
    """A cork pops, three gulps, and rising bells."""
    y = np.zeros(samples(1.9))
    at(y, 0, tone(glide(0.06, (0, 380), (0.06, 900))) * swell(0.06, 0.001, 0.05), 1)
    at(y, 0, band(noise(rng, 0.03), 800, 5000) * swell(0.03, 0.0005, 0.02), 1.2)
    for number in range(3):
        start = 0.2 + 0.16 * number
        pitch = 210 + 45 * number
        gulp = tone(glide(0.11, (0, pitch), (0.05, pitch * 1.9), (0.11, pitch * 1.3))) * swell(
            0.11, 0.015, 0.1
        )
        at(y, start, gulp, 0.9)
        at(y, start + 0.02, band(noise(rng, 0.07), 400, 1400) * swell(0.07, 0.01, 0.05), 0.4)
    for number, pitch in enumerate((392, 466, 622, 784, 932)):
        at(y, 0.68 + 0.07 * number, bell(rng, pitch, 0.7, 0.35, 2), 0.42)
    return echo(rng, y, 0.5, 0.12)


@sound("snd_use_hint", loud=-17)
def use_hint(rng):
    """A shimmer and a rising tone, then two bells: something is found."""
    seconds = 1.6
    y = np.zeros(samples(seconds))
    shimmer = grains(
        rng, 0.8, 26, lambda r: bell(r, r.choice([1568, 1865, 2093, 2489, 2794, 3136]), 0.25, 0.4), crowd=1
    )
    at(y, 0, shimmer, 0.3)
    at(y, 0, tone(glide(0.5, (0, 392), (0.5, 1568))) * curve(0.5, (0, 0), (0.3, 0.35), (0.5, 0)))
    at(y, 0, bell(rng, 1245, 0.2), 0.4)
    for number, pitch in enumerate((1245, 1865)):
        at(y, 0.5 + 0.12 * number, bell(rng, pitch, 0.8, 0.7), 0.7)
    return echo(rng, drive(mix(y), 1.1), 0.8, 0.2, 8000)
