"""Building blocks for sounds: everything is a numpy array of floats at SR samples a second."""

import numpy as np
from scipy import fft, signal

SR = 44100


def samples(seconds):
    return int(round(seconds * SR))


def clock(seconds):
    """The time of every sample, in seconds."""
    return np.arange(samples(seconds)) / SR


def curve(seconds, *points):
    """A line through (time, value) points; the ends are held."""
    times, values = zip(*points)
    return np.interp(clock(seconds), times, values)


def glide(seconds, *points):
    """As curve, but even to the ear: for pitches and for gains above 0."""
    return np.exp(curve(seconds, *[(time, np.log(value)) for time, value in points]))


def swell(seconds, attack, decay, hold=0.0):
    """A linear attack, a hold and an exponential decay that falls by 60 dB in `decay` seconds."""
    t = clock(seconds)
    rise = np.minimum(t / max(attack, 1e-4), 1.0)
    return rise * np.exp(-6.9 * np.maximum(t - attack - hold, 0) / decay)


def tone(frequency, seconds=None, phase=0.0):
    """A sine; the frequency is a number or one value for each sample."""
    if seconds is not None:
        frequency = np.full(samples(seconds), float(frequency))
    return np.sin(phase + 2 * np.pi * np.cumsum(frequency) / SR)


def fm(frequency, ratio, index, seconds=None):
    """A sine bent by another one at `ratio` times its frequency; `index` sets how bright it is."""
    if seconds is not None:
        frequency = np.full(samples(seconds), float(frequency))
    phase = 2 * np.pi * np.cumsum(frequency) / SR
    return np.sin(phase + index * np.sin(ratio * phase))


def noise(rng, seconds):
    return rng.standard_normal(samples(seconds)) * 0.3


def _filtered(x, kind, edges, order):
    edges = np.clip(edges, 10, SR / 2 * 0.98)
    return signal.sosfilt(signal.butter(order, edges, kind, fs=SR, output="sos"), x)


def low(x, edge, order=2):
    return _filtered(x, "lowpass", edge, order)


def high(x, edge, order=2):
    return _filtered(x, "highpass", edge, order)


def band(x, bottom, top, order=2):
    return _filtered(x, "bandpass", [bottom, top], order)


def sweep(x, centre, width=1.0):
    """A band of `width` octaves whose centre follows one frequency for each sample."""
    size = 512
    f, _, spectrum = signal.stft(x, SR, nperseg=size, noverlap=size * 3 // 4)
    frames = np.minimum(np.arange(spectrum.shape[1]) * size // 4, len(x) - 1)
    distance = np.log2(np.maximum(f, 20)[:, None] / np.asarray(centre)[frames][None, :])
    _, y = signal.istft(
        spectrum * np.exp(-((distance / width * 1.6) ** 2)), SR, nperseg=size, noverlap=size * 3 // 4
    )
    return np.resize(y, len(x)) if len(y) >= len(x) else np.pad(y, (0, len(x) - len(y)))


def ring(rng, seconds, modes, spread=0.0):
    """What a struck body does: modes of (frequency, gain, seconds to fade by 60 dB), each
    detuned by up to `spread`, so that no two strikes are alike."""
    t = clock(seconds)
    y = np.zeros(len(t))
    for frequency, gain, fade in modes:
        f = frequency * (1 + spread * rng.uniform(-1, 1))
        y += (
            gain * (1 + 2 * spread * rng.uniform(-1, 1)) * np.sin(2 * np.pi * f * t) * np.exp(-6.9 * t / fade)
        )
    return y


def grains(rng, seconds, count, make, crowd=2.0):
    """`count` small sounds from `make(rng)`: crumbs, sparks, drops. They come evenly with a `crowd` of 1; above
    it they thin out and grow softer. The last ones ring on beyond `seconds`."""
    parts = []
    for place in rng.uniform(0, 1, count) ** crowd:
        gain = (1 - 0.92 * place) ** (1.4 * (crowd - 1)) * rng.uniform(0.35, 1)
        parts.append(np.concatenate([np.zeros(samples(place * seconds)), gain * make(rng)]))
    return mix(*parts)


def at(y, seconds, x, gain=1.0):
    """Adds x to y from a moment on; what does not fit is left out."""
    start = samples(seconds)
    part = x[: max(0, len(y) - start)]
    y[start : start + len(part)] += gain * part
    return y


def thud(top, bottom, seconds):
    """A weight that lands: a sine that drops, bent so that a phone's small speaker has its overtones to play."""
    y = tone(glide(seconds, (0, top), (0.04, (top * bottom) ** 0.5), (seconds, bottom)))
    return (0.7 * y + 0.5 * drive(y, 4)) * swell(seconds, 0.001, seconds)


def mix(*parts):
    """Adds sounds of any lengths."""
    y = np.zeros(max(len(part) for part in parts))
    for part in parts:
        y[: len(part)] += part
    return y


def drive(x, amount):
    """Soft saturation: denser and a little rougher, and never above 1."""
    return np.tanh(x * amount) / np.tanh(amount)


def room(rng, seconds, brightness=5000, early=0.004):
    """The answer of a room to a click, two channels, as a decaying and darkening noise."""
    length = samples(seconds * 1.1)
    t = np.arange(length) / SR
    answer = rng.standard_normal((2, length)) * np.exp(-6.9 * t / seconds) * np.minimum(t / 0.01, 1)
    dark = low(answer, brightness * 0.3)
    answer = low(answer, brightness) * np.exp(-8 * t / seconds) + dark
    for tap in rng.uniform(early, early + 0.05, 8):
        answer[:, samples(tap)] += rng.uniform(-2.5, 2.5, 2)
    answer = high(answer, 180)
    return answer / np.sqrt((answer**2).sum(axis=1, keepdims=True))


def echo(rng, x, seconds, wet, brightness=5000):
    """A one-channel sound in a room; the result is longer by the room's tail."""
    answer = room(rng, seconds, brightness)[0]
    return mix(x, wet * signal.fftconvolve(x, answer))


def circle(seconds, rng, shape):
    """Noise that joins its own start without a seam: `shape(frequency)` gives the gain of each
    frequency, and the transform of a whole number of periods does the rest."""
    length = samples(seconds)
    frequencies = fft.rfftfreq(length, 1 / SR)
    spectrum = fft.rfft(rng.standard_normal(length)) * shape(np.maximum(frequencies, 1))
    y = fft.irfft(spectrum, length)
    return y / np.sqrt(np.mean(y**2))


def fold(x, length):
    """Adds what rings on after `length` samples to the head, so that the loop joins."""
    y = x[..., :length].copy()
    rest = x[..., length:]
    while rest.shape[-1]:
        part = rest[..., :length]
        y[..., : part.shape[-1]] += part
        rest = rest[..., length:]
    return y
