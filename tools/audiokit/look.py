"""Draws waveforms and spectrograms of sounds."""

import matplotlib

matplotlib.use("Agg")
import matplotlib.pyplot as plt
import numpy as np
from scipy import signal

from audiokit.dsp import SR


def draw(sounds, folder):
    """Writes one picture with a row for each sound: its waveform, and its spectrogram up to 12 kHz."""
    folder.mkdir(parents=True, exist_ok=True)
    figure, rows = plt.subplots(len(sounds), 2, figsize=(15, 1.9 * len(sounds) + 0.4), squeeze=False)
    for (wave, spectrogram), (name, sound) in zip(rows, sounds.items()):
        mono = np.atleast_2d(sound).mean(axis=0)
        wave.plot(np.arange(len(mono)) / SR, mono, linewidth=0.3)
        wave.set_ylim(-1, 1)
        wave.set_title(name, fontsize=8, loc="left")
        size = 1024 if len(mono) < 10 * SR else 4096
        size = min(size, len(mono))
        f, t, power = signal.spectrogram(mono, SR, nperseg=size, noverlap=size // 2)
        decibels = 10 * np.log10(power + 1e-14)
        spectrogram.pcolormesh(t, f, decibels, vmin=decibels.max() - 80, cmap="magma", rasterized=True)
        spectrogram.set_ylim(40, 12000)
        spectrogram.set_yscale("symlog", linthresh=1000)
    figure.tight_layout(pad=0.3)
    path = folder / f"{next(iter(sounds))}.png"
    figure.savefig(path, dpi=60)
    return path
