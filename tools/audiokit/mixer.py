"""Mixes the tracks of a score, with one reverb for all."""

import tempfile
import zlib

import numpy as np
from scipy import fft

from audiokit import ambience, dsp, loudness
from audiokit.player import play
from audiokit.score import Score, length_in_beats


def render(score, loop=True):
    """Returns two channels.

    All filters and echoes wrap around from the end to the start, so that loops have no seam. Music that plays once gets
    silence at its end instead, long enough for the last echo."""
    tail = 8.0 if loop else 3.0
    length = dsp.samples(score.seconds)
    if not loop:
        length = fft.next_fast_len(length + dsp.samples(tail), real=True)
    total = np.zeros((2, length))
    reverb_input = np.zeros((2, length))
    with tempfile.TemporaryDirectory() as folder:
        for track in score.tracks.values():
            if not track.notes:
                continue
            rng = np.random.default_rng(zlib.crc32(f"{score.name} {track.name}".encode()))
            stem = dsp.wrap_tail(play(score, track, rng, folder, tail), length)
            stem = _filter_loop(stem, lambda f, edge=track.low: 1 / np.sqrt(1 + (f / edge) ** 4) * (f > 30))
            stem = _positioned(score, track, stem)
            total += stem
            reverb_input += track.wet * stem
    rng = np.random.default_rng(1)
    response = np.zeros((2, length))
    impulse = dsp.room(rng, score.room)
    response[:, : impulse.shape[1]] = impulse[:, :length]
    total += fft.irfft(fft.rfft(reverb_input) * fft.rfft(response), length)
    total = _filter_loop(total, lambda f: _master(f, score.air))
    total *= 10 ** ((score.loudness - loudness.integrated(total)) / 20)
    for name, level in score.layers:
        layer = ambience.LAYERS[name](score.seconds, np.random.default_rng(2))
        total += layer * 10 ** ((score.loudness + float(level) - loudness.integrated(layer)) / 20)
    return total


def _positioned(score, track, stem):
    """Applies the level, the echoes and the stereo position of a track."""
    stem = stem * 10 ** ((track.level - loudness.integrated(stem)) / 20)
    if track.echo:
        value, gain = track.echo.split(":")
        step = dsp.samples(length_in_beats(value) * 60 / score.tempo)
        dry = stem
        for count in range(1, 5):
            # Each echo swaps the left and right channel.
            stem = stem + float(gain) ** count * np.roll(
                dry[:: -1 if count % 2 else 1], step * count, axis=-1
            )
    angle = (track.pan + 1) * np.pi / 4
    middle = stem.mean(axis=0)
    sides = np.sqrt(2) * np.array([[np.cos(angle)], [np.sin(angle)]])
    return sides * middle + 0.45 * (stem - middle)


def tune(text, loop=False):
    """Renders a short melody for a sound effect, in one channel."""
    return render(Score("tune", text), loop).mean(axis=0)


def _master(f, air):
    """Returns the gain of a frequency: up to `air` dB above 2.5 kHz, because the sound font is dull, and a bass cut."""
    f = np.maximum(f, 1)
    return (1 + (10 ** (air / 20) - 1) / (1 + (2500 / f) ** 2)) / np.sqrt(1 + (50 / f) ** 6)


def _filter_loop(x, gain):
    length = x.shape[-1]
    return fft.irfft(fft.rfft(x) * gain(fft.rfftfreq(length, 1 / dsp.SR)), length)
