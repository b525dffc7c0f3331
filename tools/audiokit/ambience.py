"""Background sounds of the music, such as wind. They loop without a seam."""

import numpy as np
from scipy import fft

from audiokit import dsp


def _slow(seconds, rng, period, depth):
    """Returns a gain that varies slowly around 1. Its end fits its start, so that it can loop."""
    t = dsp.clock(seconds) / seconds
    turns = max(1, round(seconds / period))
    wander = sum(np.sin(2 * np.pi * ((turns + k) * t + rng.uniform())) / (1 + k) for k in range(4))
    return np.exp(depth * wander)


def wind(seconds, rng):
    """Gusts over open land: broad noise, and a whistle that gets louder with it."""
    channels = []
    gust = _slow(seconds, rng, 9, 0.45)
    for _ in range(2):
        breath = dsp.loop_noise(seconds, rng, lambda f: f**-0.7 * (f > 90) / (1 + (f / 900) ** 2))
        whistle = dsp.loop_noise(seconds, rng, lambda f: np.exp(-((np.log2(f / 620) / 0.25) ** 2)))
        channels.append(breath * gust + 0.22 * whistle * gust**2.2)
    return np.stack(channels)


def drips(seconds, rng):
    """Water falling into puddles, near and far, in a long cave."""
    length = dsp.samples(seconds)
    y = np.zeros((2, length))
    for _ in range(int(seconds / 2.6)):
        base = rng.uniform(700, 1900)
        drop_length = 0.12
        t = dsp.clock(drop_length)
        pitch = base * (1 + 0.9 * t / drop_length)
        drop = dsp.tone(pitch) * dsp.swell(drop_length, 0.002, rng.uniform(0.05, 0.1)) * rng.uniform(0.2, 1)
        side = rng.uniform(0.2, 0.8)
        start = rng.integers(length)
        indices = (start + np.arange(len(drop))) % length
        y[0, indices] += drop * (1 - side)
        y[1, indices] += drop * side
    response = np.zeros((2, length))
    impulse = dsp.room(rng, 3.0, 4000)
    response[:, : impulse.shape[1]] = impulse
    y += 0.9 * fft.irfft(fft.rfft(y) * fft.rfft(response), length)
    return y


def rumble(seconds, rng):
    """Deep rumble of fire underground."""
    gain = _slow(seconds, rng, 7, 0.4)
    return np.stack(
        [dsp.loop_noise(seconds, rng, lambda f: f**-0.5 * (f > 40) / (1 + (f / 130) ** 3)) * gain for _ in "lr"]
    )


def frost(seconds, rng):
    """A thin, high wind over ice."""
    gust = _slow(seconds, rng, 12, 0.5)
    return np.stack(
        [
            dsp.loop_noise(
                seconds,
                rng,
                lambda f: np.exp(-((np.log2(f / 1900) / 0.5) ** 2))
                + 0.6 * f**-0.5 * (f > 200) / (1 + (f / 700) ** 2),
            )
            * gust
            for _ in "lr"
        ]
    )


LAYERS = {"wind": wind, "drips": drips, "rumble": rumble, "frost": frost}
