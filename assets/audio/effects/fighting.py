"""Sounds of fights: the enemies, by their numbers in the file names, and Diru.

    1 bat cub   2 bone grub   3 horned mole   4 toad   5 frill lizard   6 skull spider   7 rock bull   8 dragon

The game starts the sound of a blow and the cry that follows at the same time. So the file of the cry starts with
silence (`lead`): BLADE seconds for enemies, JAWS seconds for Diru.
"""

import numpy as np

from audiokit.dsp import (
    at,
    band,
    clock,
    curve,
    drive,
    echo,
    glide,
    grains,
    low,
    noise,
    ring,
    samples,
    swell,
    thud,
    tone,
)
from audiokit.effects import sound
from audiokit.mixer import tune
from audiokit.voice import VOWELS, throat

BLADE = 0.07  # seconds from the start of Diru's blow until it hits
JAWS = 0.25  # seconds from the start of an enemy's attack until it hits


def cry(rng, seconds, pitch, vowels, size=1.0, key=1.0, **voice):
    """Returns a cry. `pitch` has (time, Hz) points, `vowels` (time, vowel) points.

    A `key` above 1 sounds like a smaller animal of the same kind, below 1 like a larger one."""
    size /= key
    mouth = [
        curve(seconds, *[(time, VOWELS[vowel][number] / size) for time, vowel in vowels])
        for number in range(3)
    ]
    return throat(rng, key * glide(seconds, *pitch), mouth, width=90 / size, **voice)


def bite(rng):
    """Jaws that shut."""
    y = np.zeros(samples(0.1))
    at(y, 0, band(noise(rng, 0.02), 1200, 6000) * swell(0.02, 0.0005, 0.012), 1.4)
    at(y, 0, thud(260, 90, 0.08))
    return y


def rattle(rng, seconds, pitch, rate, crowd=1.0):
    """Dry bones against each other."""
    return grains(
        rng,
        seconds,
        int(seconds * rate),
        lambda r: ring(
            r, 0.03, [(pitch * r.uniform(0.8, 1.3) * ratio, 1 / ratio, 0.025) for ratio in (1, 2.3, 3.9)]
        ),
        crowd=crowd,
    )


def bat(rng, attack, vowel, key):
    if attack:
        y = cry(
            rng,
            0.42,
            [(0, 900), (0.08, 1650), (0.3, 1250), (0.42, 800)],
            [(0, "i"), (0.15, "a"), (0.42, "e")],
            0.55,
            key,
            rough=0.5,
            breath=0.06,
        )
        y *= swell(0.42, 0.01, 0.4, 0.12)
        return at(y, JAWS, bite(rng), 1.2)
    return cry(
        rng,
        0.2,
        [(0, 975), (0.04, 1315), (0.2, 680)],
        [(0, vowel), (0.2, "u")],
        0.9,
        key,
        breath=0.05,
    ) * swell(0.2, 0.004, 0.22, 0.05)


def grub(rng, attack, vowel, key):
    y = np.zeros(samples(0.5 if attack else 0.3))
    at(y, 0, rattle(rng, 0.35 if attack else 0.2, 1500, 55), 0.9)
    squeal = cry(
        rng,
        0.25,
        [(0, 520), (0.1, 700 if attack else 430), (0.25, 380)],
        [(0, "u"), (0.1, vowel), (0.25, "u")],
        0.7,
        key,
        rough=1.2,
        breath=0.15,
        growl=0.5,
    )
    at(y, 0.12 if attack else 0.01, squeal * swell(0.25, 0.01, 0.25, 0.05), 0.6)
    return at(y, JAWS, bite(rng), 1) if attack else y


def mole(rng, attack, vowel, key):
    seconds = 0.5 if attack else 0.25
    y = np.zeros(samples(seconds))
    if attack:
        at(y, 0, band(noise(rng, 0.3), 600, 2600) * np.abs(np.sin(2 * np.pi * 9 * clock(0.3))) ** 3, 0.8)
    grunt = cry(
        rng,
        0.25,
        [(0, 210), (0.08, 330 if attack else 260), (0.25, 170)],
        [(0, "u"), (0.1, vowel), (0.25, "o")],
        0.9,
        key,
        rough=0.8,
        growl=0.4,
        dark=0.6,
    )
    at(y, 0.16 if attack else 0, grunt * swell(0.25, 0.01, 0.25, 0.05), 1)
    return at(y, JAWS, bite(rng), 0.7) if attack else y


def toad(rng, attack, vowel, key):
    """A croak: a pulsing voice."""
    seconds = 0.45 if attack else 0.28
    croak = cry(
        rng,
        seconds,
        [(0, 95), (seconds * 0.6, 140), (seconds, 90)],
        [(0, "o"), (seconds * 0.5, vowel), (seconds, "u")],
        1.1,
        key,
        rough=0.5,
        growl=0.8,
        breath=0.06,
        dark=0.6,
    )
    croak *= (0.55 + 0.45 * np.sin(2 * np.pi * 27 * clock(seconds))) * swell(
        seconds, 0.02, seconds, seconds * 0.4
    )
    if attack:
        at(croak, JAWS - 0.09, tone(glide(0.14, (0, 300), (0.14, 1100))) * swell(0.14, 0.01, 0.12), 0.5)
        at(croak, JAWS, band(noise(rng, 0.06), 800, 3500) * swell(0.06, 0.001, 0.05), 2.4)
    return croak


def lizard(rng, attack, vowel, key):
    seconds = 0.6 if attack else 0.3
    hiss = (
        1.2
        * band(noise(rng, seconds), 1300 * key, 5000 * key)
        * curve(seconds, (0, 0), (seconds * 0.35, 1), (seconds * 0.6, 0.7), (seconds, 0))
    )
    hiss *= 1 + 0.5 * np.sin(2 * np.pi * 38 * clock(seconds))
    voice = cry(
        rng,
        seconds,
        [(0, 420), (seconds * 0.3, 640), (seconds, 260)],
        [(0, "e"), (seconds * 0.4, vowel), (seconds, "e")],
        0.8,
        key,
        rough=1,
        growl=0.7,
        breath=0.2,
    )
    y = 0.8 * hiss + 0.5 * voice * swell(seconds, 0.03, seconds)
    return at(y, JAWS, bite(rng), 1.1) if attack else y


def spider(rng, attack, vowel, key):
    seconds = 0.65 if attack else 0.3
    y = np.zeros(samples(seconds))
    at(y, 0, rattle(rng, seconds * 0.7, 850, 48), 0.8)
    at(y, 0, rattle(rng, seconds * 0.6, 2600, 70), 0.4)
    moan = cry(
        rng,
        seconds,
        [(0, 190), (seconds * 0.5, 300), (seconds, 150)],
        [(0, "u"), (seconds * 0.5, vowel), (seconds, "u")],
        0.95,
        key,
        rough=0.8,
        breath=0.35,
        growl=0.3,
    )
    at(y, 0, moan * swell(seconds, 0.05, seconds), 0.45)
    return at(y, JAWS, bite(rng), 1.1) if attack else y


def bull(rng, attack, vowel, key):
    """Grinding rocks and a deep, hollow bellow."""
    seconds = 0.85 if attack else 0.4
    y = np.zeros(samples(seconds))
    bellow = cry(
        rng,
        seconds,
        [(0, 62), (seconds * 0.4, 98), (seconds, 55)],
        [(0, "u"), (seconds * 0.4, vowel), (seconds, "u")],
        1.35,
        key,
        rough=0.8,
        growl=0.6,
        breath=0.1,
        dark=0.6,
    )
    at(y, 0, bellow * swell(seconds, 0.04, seconds, seconds * 0.3), 0.9)
    stones = grains(
        rng,
        seconds,
        int(seconds * 45),
        lambda r: ring(r, 0.05, [(r.uniform(250, 1100), 1, 0.04), (r.uniform(900, 2200), 0.4, 0.02)]),
    )
    at(y, 0, stones, 0.6)
    if attack:
        at(y, JAWS, thud(190, 60, 0.22), 0.8)
        at(y, JAWS, band(noise(rng, 0.1), 300, 3000) * swell(0.1, 0.001, 0.07), 1.5)
    return y


def dragon(rng, attack, vowel, key):
    seconds = 1.05 if attack else 0.42
    roar = cry(
        rng,
        seconds,
        [(0, 120), (seconds * 0.25, 230), (seconds, 90)],
        [(0, "o"), (seconds * 0.25, vowel), (seconds, "u")],
        1.15,
        key,
        rough=1.2,
        growl=0.8,
        breath=0.2,
        dark=0.5,
    )
    y = roar * swell(seconds, 0.03, seconds, seconds * 0.35)
    if attack:
        fire = noise(rng, 0.75)
        fire = (low(fire, 900) * 1.5 + 0.35 * band(fire, 1500, 6000)) * curve(
            0.75, (0, 0), (0.12, 1), (0.45, 0.7), (0.75, 0)
        )
        at(y, JAWS - 0.12, fire * (1 + 0.4 * low(noise(rng, 0.75), 25) / 0.02), 0.9)
        at(y, JAWS, thud(220, 80, 0.25), 0.9)
    return y


# The function of each enemy, and its two vowels: attack() uses the first one, the variants of damage() use both.
CREATURES = (
    (bat, "ia"),
    (grub, "ie"),
    (mole, "eo"),
    (toad, "ae"),
    (lizard, "ai"),
    (spider, "ao"),
    (bull, "oa"),
    (dragon, "ao"),
)

for number, (creature, vowels) in enumerate(CREATURES, 1):

    @sound(f"snd_enemy{number}_attack", loud=-13.5)
    def attack(rng, creature=creature, vowels=vowels):
        return drive(creature(rng, True, vowels[0], 1.0), 1.3)

    @sound(f"snd_enemy{number}_damage", loud=-15.5, variants=2, lead=BLADE)
    def damage(rng, variant, creature=creature, vowels=vowels):
        return creature(rng, False, vowels[variant], (0.89, 1.13)[variant])


@sound("snd_ingame_enemy_revealed", loud=-15)
def revealed(rng):
    """Two low, short notes and a tremolo."""
    return tune("""
        tempo 132
        meter 3/4
        room 1.2
        form a
        track low     strings   level=0   room=0.3
        track horn    bassoon   level=-3  room=0.3
        track pluck   pizzicato level=-3  room=0.3
        track shiver  tremolo   level=-8  room=0.3
        == a
        chords Cm
        low    (f) c3:8' f#:8!' r:4 r
        horn   (f) c3:8' f#:8!' r:4 r
        pluck  (f) <c4,eb>:8' <f#,a>:8!' r:4 r
        shiver (mf) r:8 <f#5,a>:4. r:4
    """)  # fmt: skip


@sound("snd_ingame_enemy_defeated", loud=-14, lead=BLADE)
def defeated(rng):
    """A puff, a rising whistle like an escaping ghost, and three bells."""
    y = np.zeros(samples(1.1))
    at(y, 0, band(noise(rng, 0.3), 600, 3500) * swell(0.3, 0.004, 0.25), 1.8)
    at(y, 0, thud(260, 120, 0.12), 0.5)
    ghost = glide(0.5, (0, 420), (0.5, 1300)) * (1 + 0.03 * np.sin(2 * np.pi * 11 * clock(0.5)))
    at(y, 0.05, tone(ghost) * swell(0.5, 0.05, 0.5), 0.35)
    for number, pitch in enumerate((622, 784, 1245)):
        at(y, 0.24 + 0.07 * number, ring(rng, 0.4, [(pitch, 1, 0.4), (pitch * 3, 0.25, 0.12)]), 0.4)
    return echo(rng, y, 0.5, 0.12)


@sound("snd_player_damage", loud=-14, variants=3, lead=JAWS)
def player_damage(rng, variant):
    """A blow on leather, and Diru's groan."""
    key = (1, 1.2, 0.85)[variant]
    y = np.zeros(samples(0.5))
    at(y, 0, thud(240 * key, 110 * key, 0.09), 0.5)
    at(y, 0, band(noise(rng, 0.08), 400 * key, 2600 * key) * swell(0.08, 0.0005, 0.05), 1.4)
    pitch = 128 * key
    vowels = ("u", "a"), ("a", "e"), ("e", "o")
    grunt = cry(
        rng,
        0.28,
        [(0, pitch * 1.25), (0.06, pitch * 1.4), (0.28, pitch * 0.8)],
        [(0, vowels[variant][0]), (0.1, vowels[variant][1]), (0.28, "u")],
        1.08,
        rough=0.7,
        growl=0.3,
        breath=0.08,
        dark=0.7,
    )
    at(y, 0.03, grunt * swell(0.28, 0.008, 0.28, 0.08), 1.1)
    return y


@sound("snd_player_critical", loud=-11.5, lead=JAWS)
def player_critical(rng):
    """A heavy blow on the helmet. It has no voice, because the game always plays snd_player_damage too."""
    y = np.zeros(samples(1.1))
    at(y, 0, thud(240, 60, 0.26), 0.8)
    at(y, 0, band(noise(rng, 0.14), 300, 5000) * swell(0.14, 0.0005, 0.09), 2)
    at(
        y,
        0.002,
        ring(
            rng,
            0.9,
            [(610 * ratio, 0.6**i, 0.8 / (1 + i)) for i, ratio in enumerate((1, 1.58, 2.41, 3.3, 4.6))],
            0.01,
        ),
        0.4,
    )
    return drive(y * 0.8, 1.4)


@sound("snd_ingame_dwarf_defeated", loud=-13.5, variants=4)
def dwarf_defeated(rng, variant):
    """Diru collapses: a long sigh, his knee and his armour hit the floor, and his helmet rolls away."""
    y = np.zeros(samples(1.9))
    pitch = (170, 155, 185, 145)[variant]
    vowels = [("a", "o", "u"), ("o", "a", "o"), ("u", "a", "u"), ("a", "e", "o")][variant]
    wave = 1 + 0.02 * np.sin(2 * np.pi * 6 * clock(0.95))
    sigh = cry(
        rng,
        0.95,
        [(0, pitch), (0.12, pitch * 1.3), (0.5, pitch * 0.85), (0.95, pitch * 0.5)],
        [(0, vowels[0]), (0.35, vowels[1]), (0.95, vowels[2])],
        1.08,
        rough=0.6,
        growl=0.25,
        breath=0.08,
        dark=0.7,
    )
    at(y, 0, sigh * swell(0.95, 0.015, 0.95, 0.35) * wave, 0.9)
    for start, weight in ((0.72, 0.7), (0.9, 1.1)):
        at(y, start, thud(240, 110, 0.14), 0.5 * weight)
        at(y, start, band(noise(rng, 0.12), 400, 2600) * swell(0.12, 0.001, 0.1), weight * 1.1)
    start, gap = 0.98, 0.16
    while start < 1.7:
        helmet = ring(
            rng,
            0.25,
            [(820 * ratio, 0.6**i, 0.2 / (1 + i)) for i, ratio in enumerate((1, 1.58, 2.41, 3.3))],
            0.03,
        )
        at(y, start, helmet, 0.45 * gap / 0.16)
        start, gap = start + gap, gap * 0.8
    return y
