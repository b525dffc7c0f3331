"""Synthesises voices: the babble of assets/audio/voices.txt, and the cries of monsters."""

import re
import zlib

import numpy as np
from scipy import signal

from audiokit import dsp, effects

STEP = 64  # samples between two updates of pitch and resonances

# The three lowest resonances of an adult man's throat, in Hz.
VOWELS = {
    "a": (730, 1090, 2440),
    "e": (480, 1840, 2480),
    "i": (290, 2250, 3010),
    "o": (520, 840, 2410),
    "u": (320, 800, 2240),
}

# Loudness of the voice, resonances, loudness of the noise, centre of the noise in Hz, seconds.
CONSONANTS = {
    "m": (0.40, (250, 1000, 2200), 0, 1000, 0.07),
    "n": (0.40, (250, 1600, 2500), 0, 1000, 0.06),
    "l": (0.65, (350, 1100, 2700), 0, 1000, 0.06),
    "r": (0.60, (420, 1100, 1600), 0.02, 1500, 0.07),
    "w": (0.60, (300, 610, 2200), 0, 1000, 0.07),
    "y": (0.60, (280, 2200, 3000), 0, 1000, 0.06),
    "v": (0.40, (300, 1100, 2300), 0.10, 3000, 0.06),
    "z": (0.35, (300, 1700, 2500), 0.22, 5500, 0.07),
    "b": (0.12, (220, 800, 2200), 0, 700, 0.05),
    "d": (0.12, (220, 1700, 2600), 0, 3500, 0.045),
    "g": (0.12, (220, 1500, 2000), 0, 1700, 0.05),
    "p": (0.0, (300, 800, 2200), 0, 900, 0.06),
    "t": (0.0, (300, 1700, 2600), 0, 4200, 0.05),
    "k": (0.0, (300, 1500, 2000), 0, 1900, 0.06),
    "s": (0.0, (300, 1700, 2500), 0.40, 6500, 0.09),
    "f": (0.0, (300, 1100, 2300), 0.16, 3500, 0.08),
    "h": (0.05, None, 0.18, 1400, 0.06),
}
BURSTS = {"b": 0.3, "d": 0.35, "g": 0.35, "p": 0.6, "t": 0.7, "k": 0.7}


def throat(rng, pitch, resonances, rough=0.1, breath=0.03, growl=0.0, dark=1.0, width=90):
    """Returns a voice. `pitch` and each of the `resonances` have one value for each sample.

    `rough` adds random changes of pitch. `growl` makes some vibrations of the vocal folds weaker. A higher `dark` makes
    high overtones softer."""
    length = len(pitch)
    slow = signal.sosfilt(signal.butter(2, 45, fs=dsp.SR, output="sos"), rng.standard_normal(length))
    pitch = pitch * (1 + rough * 0.35 * slow / (slow.std() + 1e-9) * 0.1)
    phase = 2 * np.pi * np.cumsum(pitch) / dsp.SR
    indices = np.arange(0, length, STEP)
    coarse = pitch[indices]
    formants = [np.asarray(resonance)[indices] for resonance in resonances]

    def gain(f):
        """Returns the gain of a frequency at each update of the resonances."""
        total = 0.0
        for number, centre in enumerate(formants):
            spread = 1.4 * width * (1 + 0.4 * number) * (1 + centre / 4000)
            total = total + 0.8**number / (1 + ((f - centre) / spread) ** 2) ** 0.85
        return total

    y = np.zeros(length)
    for k in range(1, int(min(9000 / coarse.min(), 120)) + 1):
        f = k * coarse
        amount = gain(f) * k**-dark * np.clip((10000 - f) / 2000, 0, 1)
        y += np.interp(np.arange(length), indices, amount) * np.sin(k * phase + 0.9 * k * k / 40)
    y *= 1 + growl * np.sin(phase / 2) + 0.5 * growl * np.sin(phase / 3 + 1)
    y /= np.abs(y).max() + 1e-9
    if breath:
        size = 512
        f, _, spectrum = signal.stft(rng.standard_normal(length), dsp.SR, nperseg=size)
        frames = np.minimum(np.arange(spectrum.shape[1]) * size // 2 // STEP, len(indices) - 1)
        shape = np.stack([gain(frequency) for frequency in f])[:, frames]
        air = signal.istft(spectrum * shape, dsp.SR, nperseg=size)[1][:length]
        y[: len(air)] += breath * air / (air.std() + 1e-9)
    return y


class Speaker:
    def __init__(self, words):
        options = dict(word.split("=") for word in words)
        self.file = options.pop("file")
        self.pitch = float(options.pop("pitch"))  # Hz
        self.size = float(options.pop("size"))  # length of the throat relative to an adult man's
        self.pace = float(options.pop("pace"))  # seconds per vowel
        self.melody = float(options.pop("melody"))  # how far the pitch moves, in semitones
        self.rough, self.growl = float(options.pop("rough")), float(options.pop("growl"))
        self.breath, self.dark = float(options.pop("breath")), float(options.pop("dark"))
        self.extra = options.pop("extra", "")


def load(path):
    """Yields (file name, (speaker, line)) for each spoken line."""
    speaker, number = None, 0
    for line in path.read_text().splitlines():
        line = line.split("--")[0].strip()
        if line.startswith("speaker "):
            speaker, number = Speaker(line.split()[2:]), 0
        elif line:
            number += 1
            yield f"{speaker.file}_var_{number:02}", (speaker, line)


def render(source):
    speaker, line = source
    rng = np.random.default_rng(zlib.crc32(f"{speaker.file} {line}".encode()))
    return effects.finish(speak(rng, speaker, line), loud=-17)


def _articulate(rng, speaker, line):
    """Returns three lists that describe how to speak a line.

    Settings: (time, voice, three resonances, noise, centre of the noise). Puffs of air: (time, gain, centre in Hz).
    Syllables: (start, whether it is stressed)."""
    settings, puffs, syllables = [], [], []
    time = 0.0

    def hold(seconds, voice, resonances, noise=0.0, centre=1500):
        nonlocal time
        settings.append((time, voice, *resonances, noise, centre))
        time += seconds
        settings.append((time, voice, *resonances, noise, centre))

    vowels = sum(letter in VOWELS for letter in line.lower())
    for match in re.finditer(r"[a-zA-Z]|[ ,.!?-]+", line):
        letter = match[0].lower()
        if letter in VOWELS:
            stressed = match[0].isupper()
            time += 0.025
            syllables.append((time, stressed))
            length = speaker.pace * (1.45 if stressed else 1) * rng.uniform(0.85, 1.15)
            hold(length * (1.5 if len(syllables) == vowels else 1), 1.0 if stressed else 0.75, VOWELS[letter])
        elif letter in CONSONANTS:
            voice, resonances, noise, centre, length = CONSONANTS[letter]
            following = line[match.end() : match.end() + 1].lower()
            time += 0.02
            hold(
                length * (0.7 + 2 * speaker.pace),
                voice,
                resonances or VOWELS.get(following, VOWELS["a"]),
                noise,
                centre,
            )
            if letter in BURSTS:
                puffs.append((time, BURSTS[letter], centre))
        else:
            time += 0.04
            hold(0.02 if letter == " " else 0.3 * speaker.pace + 0.05, 0, VOWELS["u"])
    return settings, puffs, syllables


def _melody(rng, speaker, syllables, sign):
    """Returns the pitch as (time, semitones). It falls slowly; the last syllable depends on the punctuation mark."""
    points = []
    for number, (time, stressed) in enumerate(syllables):
        progress = number / max(1, len(syllables) - 1)
        step = rng.choice([-0.5, -0.2, 0, 0.3, 0.5]) + (0.7 if stressed else 0) - 0.5 * progress
        bend = -0.12
        if progress == 1:
            step += {"?": 1.1, "!": 0.35}.get(sign, -0.6)
            bend = 0.25 if sign == "?" else bend
        points += [(time, step * speaker.melody), (time + speaker.pace * 0.8, (step + bend) * speaker.melody)]
    return points


def speak(rng, speaker, line):
    settings, puffs, syllables = _articulate(rng, speaker, line)
    times, voice, f1, f2, f3, noise, centre = (np.array(column) for column in zip(*settings))
    seconds = times[-1] + 0.1
    t = dsp.clock(seconds)
    pitch = speaker.pitch * 2 ** (dsp.curve(seconds, *_melody(rng, speaker, syllables, line[-1])) / 12)
    pitch = signal.sosfiltfilt(signal.butter(1, 12, fs=dsp.SR, output="sos"), pitch)

    shrink = 1 / speaker.size
    resonances = [np.interp(t, times, f) * shrink for f in (f1, f2, f3)] + [np.full(len(t), 3500 * shrink)]
    y = throat(
        rng, pitch, resonances, speaker.rough, speaker.breath, speaker.growl, speaker.dark, 80 * shrink
    )
    y *= dsp.low(np.interp(t, times, voice, right=0), 40, 1)
    hiss = dsp.sweep(dsp.noise(rng, seconds), np.interp(t, times, centre) * shrink**0.5, 1.2)
    y += hiss * dsp.low(np.interp(t, times, noise), 60, 1)
    for time, gain, puff_centre in puffs:
        puff = dsp.band(dsp.noise(rng, 0.05), puff_centre * 0.6, puff_centre * 1.7) * dsp.swell(0.05, 0.001, 0.03)
        dsp.at(y, time, puff, gain)
    if speaker.extra == "stone":
        return _add_stones(rng, y)
    if speaker.extra == "spark":
        shine = dsp.tone(pitch * 4) * 0.15 + dsp.tone(pitch * 6.01) * 0.09
        return dsp.echo(rng, y + shine * dsp.low(np.abs(y), 15, 1), 0.35, 0.12, 8000)
    return y


def _add_stones(rng, y):
    """Adds grinding stones and an echo for Roveze, who is a boulder."""
    seconds = len(y) / dsp.SR
    strength = dsp.low(np.abs(y), 12, 1)
    grit = dsp.grains(
        rng, seconds, int(seconds * 90), lambda r: dsp.ring(r, 0.02, [(r.uniform(500, 1900), 1, 0.015)]), 1
    )
    rubble = dsp.at(2.7 * dsp.low(dsp.noise(rng, seconds), 220), 0, grit)
    return dsp.echo(rng, y + rubble * strength, 0.5, 0.25, 2500)
