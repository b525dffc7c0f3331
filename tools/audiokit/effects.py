"""Collects the recipes of effects and brings every sound to its level."""

import importlib.util
import zlib

import numpy as np

from audiokit import dsp, loudness

RECIPES = {}
PEAK = 10 ** (-3 / 20)


def sound(name, loud=-16.0, variants=1, loop=False, lead=0.0):
    """Marks a recipe: a function of a random source and, for a sound with variants, of the variant's
    number from 0. `loud` is the loudness of its loudest 100 ms in LUFS, or of a loop as a whole; `lead` the
    silence before it in seconds, for what answers to something that starts together with it."""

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
    """No offset, no silence around it but `lead`, no click at its ends, and its loudness."""
    if not loop:
        x = dsp.high(np.concatenate([x, np.zeros(dsp.samples(0.02))]), 35)
        heard = np.flatnonzero(np.abs(x) > np.abs(x).max() * 0.004)
        x = x[max(0, heard[0] - 40) : heard[-1] + 1].copy()
        head, tail = min(30, len(x)), min(len(x) // 3, dsp.samples(0.03))
        x[:head] *= np.linspace(0, 1, head)
        x[-tail:] *= np.linspace(1, 0, tail)
    heard = loudness.integrated if loop else loudness.loudest
    x = x * 10 ** ((loud - heard(x)) / 20)
    return np.concatenate([np.zeros(dsp.samples(lead)), _limit(x)])


def _limit(x):
    """Bends what exceeds half the peak level, up to 6 dB; what is still too loud is turned down as a whole."""
    highest = np.abs(x).max()
    if highest <= PEAK:
        return x
    x = x * min(1.0, 2 * PEAK / highest)
    knee = PEAK / 2
    size = np.abs(x)
    # Vorbis may overshoot by a hair, hence the little room above.
    bent = knee + (PEAK - knee) * np.tanh((size - knee) / (PEAK - knee))
    return np.where(size > knee, np.sign(x) * bent, x)
