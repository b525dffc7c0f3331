"""Collects the functions that create sound effects, and normalises the loudness of each sound."""

import importlib.util
import zlib

import numpy as np

from audiokit import dsp, loudness

RECIPES = {}
PEAK = 10 ** (-3 / 20)


def sound(name, loud=-16.0, variants=1, loop=False, lead=0.0):
    """Decorator for a function that creates a sound.

    Its parameters are a random generator and, for a sound with variants, the index of the variant. `loud` is in LUFS: the
    loudest 100 ms, or the overall loudness of a loop. `lead` is silence at the start, in seconds, for a sound
    that the game starts too early: for example, it starts a cry together with the blow that causes it."""

    def add(recipe):
        for number in range(variants):
            file = name if variants == 1 else f"{name}_var_{number + 1:02}"
            RECIPES[file] = (recipe, (number,) if variants > 1 else (), loud, loop, lead)
        return recipe

    return add


def load(folder):
    for path in sorted(folder.glob("*.py")):
        spec = importlib.util.spec_from_file_location(path.stem, path)
        spec.loader.exec_module(importlib.util.module_from_spec(spec))
    return RECIPES


def render(name):
    recipe, arguments, loud, loop, lead = RECIPES[name]
    rng = np.random.default_rng(zlib.crc32(name.encode()))
    return finish(recipe(rng, *arguments), loud, loop, lead)


def finish(x, loud, loop=False, lead=0.0):
    """Sets the loudness, limits the peaks and adds the silence `lead`.

    For sounds that don't loop, it first removes the DC offset, and silence and clicks at both ends."""
    if not loop:
        x = dsp.high(np.concatenate([x, np.zeros(dsp.samples(0.02))]), 35)
        audible = np.flatnonzero(np.abs(x) > np.abs(x).max() * 0.004)
        x = x[max(0, audible[0] - 40) : audible[-1] + 1].copy()
        head, tail = min(30, len(x)), min(len(x) // 3, dsp.samples(0.03))
        x[:head] *= np.linspace(0, 1, head)
        x[-tail:] *= np.linspace(1, 0, tail)
    loudness_of = loudness.integrated if loop else loudness.loudest
    x = x * 10 ** ((loud - loudness_of(x)) / 20)
    return np.concatenate([np.zeros(dsp.samples(lead)), _limit(x)])


def _limit(x):
    """Limits a sound that exceeds PEAK, by compressing everything above half of PEAK.

    A sound that exceeds PEAK by more than 6 dB is turned down first."""
    peak = np.abs(x).max()
    if peak <= PEAK:
        return x
    x = x * min(1.0, 2 * PEAK / peak)
    knee = PEAK / 2
    size = np.abs(x)
    # PEAK is below 1, because Vorbis may slightly exceed the original peaks.
    limited = knee + (PEAK - knee) * np.tanh((size - knee) / (PEAK - knee))
    return np.where(size > knee, np.sign(x) * limited, x)
