"""Measures perceived loudness (ITU-R BS.1770)."""

import numpy as np
from scipy import signal

from audiokit.dsp import SR


def _weighted(x):
    """Applies the two filters of the standard for 44.1 kHz: a high shelf for the effect of the head, and a bass cut."""

    def shelf():
        f0, gain, q = 1681.974450955533, 3.999843853973347, 0.7071752369554196
        k = np.tan(np.pi * f0 / SR)
        vh = 10 ** (gain / 20)
        vb = vh**0.4996667741545416
        a0 = 1 + k / q + k * k
        return (
            [(vh + vb * k / q + k * k) / a0, 2 * (k * k - vh) / a0, (vh - vb * k / q + k * k) / a0],
            [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0],
        )

    def cut():
        f0, q = 38.13547087602444, 0.5003270373238773
        k = np.tan(np.pi * f0 / SR)
        a0 = 1 + k / q + k * k
        return [1, -2, 1], [1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0]

    for b, a in (shelf(), cut()):
        x = signal.lfilter(b, a, x, axis=-1)
    return x


def _blocks(x, seconds, step):
    """Returns the mean power of overlapping blocks. A sound shorter than a block is padded with silence."""
    x = np.atleast_2d(x)
    size = int(seconds * SR)
    if x.shape[1] < size:
        x = np.pad(x, ((0, 0), (0, size - x.shape[1])))
    power = np.concatenate([[0], np.cumsum((_weighted(x) ** 2).sum(axis=0))])
    starts = np.arange(0, x.shape[1] - size + 1, int(step * SR))
    return (power[starts + size] - power[starts]) / size


def integrated(x):
    """Returns the overall loudness in LUFS, without pauses."""
    power = _blocks(x, 0.4, 0.1)
    power = power[power > 10 ** ((-70 + 0.691) / 10)]
    if not len(power):
        return -99.0
    power = power[power > power.mean() * 0.1]
    return -0.691 + 10 * np.log10(power.mean())


def loudest(x, seconds=0.1):
    """Returns the loudness of the loudest moment in LUFS, which matches how loud a short effect seems."""
    return -0.691 + 10 * np.log10(max(_blocks(x, seconds, 0.01).max(), 1e-10))


def peak(x):
    return 20 * np.log10(max(np.abs(x).max(), 1e-10))
