"""Building blocks for sounds. A sound is a numpy array of floats with SR samples per second."""

import numpy as np
from scipy import fft, signal

SR = 44100


def samples(seconds):
    return int(round(seconds * SR))


def clock(seconds):
    """Returns the time of each sample in seconds."""
    return np.arange(samples(seconds)) / SR


def curve(seconds, *points):
    """Interpolates linearly between (time, value) points. The value is constant before the first and after the last."""
    times, values = zip(*points)
    return np.interp(clock(seconds), times, values)


def glide(seconds, *points):
    """Like curve(), but exponential, which sounds even: for pitches, and for gains above 0."""
    return np.exp(curve(seconds, *[(time, np.log(value)) for time, value in points]))


def swell(seconds, attack, decay, hold=0.0):
    """Returns an envelope: linear attack, hold, and exponential decay by 60 dB in `decay` seconds."""
    t = clock(seconds)
    rise = np.minimum(t / max(attack, 1e-4), 1.0)
    return rise * np.exp(-6.9 * np.maximum(t - attack - hold, 0) / decay)


def tone(frequency, seconds=None, phase=0.0):
    """Returns a sine wave. The frequency is one value for each sample, or a number if `seconds` is given."""
    if seconds is not None:
        frequency = np.full(samples(seconds), float(frequency))
    return np.sin(phase + 2 * np.pi * np.cumsum(frequency) / SR)


def fm(frequency, ratio, index, seconds=None):
    """A sine, frequency-modulated by another one at `ratio` times its frequency. A higher `index` sounds brighter."""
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
    """Band-pass filter with a moving centre: one frequency for each sample. `width` is in octaves."""
    size = 512
    f, _, spectrum = signal.stft(x, SR, nperseg=size, noverlap=size * 3 // 4)
    frames = np.minimum(np.arange(spectrum.shape[1]) * size // 4, len(x) - 1)
    distance = np.log2(np.maximum(f, 20)[:, None] / np.asarray(centre)[frames][None, :])
    _, y = signal.istft(
        spectrum * np.exp(-((distance / width * 1.6) ** 2)), SR, nperseg=size, noverlap=size * 3 // 4
    )
    return np.resize(y, len(x)) if len(y) >= len(x) else np.pad(y, (0, len(x) - len(y)))


def ring(rng, seconds, modes, spread=0.0):
    """Returns the sound of a struck object: a sum of modes (frequency, gain, seconds to fade by 60 dB).

    Each mode is detuned randomly by up to the fraction `spread`, so that no two strikes sound the same."""
    t = clock(seconds)
    y = np.zeros(len(t))
    for frequency, gain, fade in modes:
        f = frequency * (1 + spread * rng.uniform(-1, 1))
        y += (
            gain * (1 + 2 * spread * rng.uniform(-1, 1)) * np.sin(2 * np.pi * f * t) * np.exp(-6.9 * t / fade)
        )
    return y


def grains(rng, seconds, count, make, crowd=2.0):
    """Mixes `count` small sounds from `make(rng)`, such as crumbs, sparks or drops, at random times.

    With a `crowd` of 1 they are spread evenly. With a higher one, they become rarer and softer towards the end. The last
    ones may end after `seconds`."""
    parts = []
    for position in rng.uniform(0, 1, count) ** crowd:
        gain = (1 - 0.92 * position) ** (1.4 * (crowd - 1)) * rng.uniform(0.35, 1)
        parts.append(np.concatenate([np.zeros(samples(position * seconds)), gain * make(rng)]))
    return mix(*parts)


def at(y, seconds, x, gain=1.0):
    """Adds x to y, starting at `seconds`, and cuts it off at the end of y. Changes and returns y."""
    start = samples(seconds)
    part = x[: max(0, len(y) - start)]
    y[start : start + len(part)] += gain * part
    return y


def thud(top, bottom, seconds):
    """A heavy impact: a sine with falling pitch. Distortion adds overtones that the speaker of a phone can play."""
    y = tone(glide(seconds, (0, top), (0.04, (top * bottom) ** 0.5), (seconds, bottom)))
    return (0.7 * y + 0.5 * drive(y, 4)) * swell(seconds, 0.001, seconds)


def mix(*parts):
    """Adds sounds of different lengths."""
    y = np.zeros(max(len(part) for part in parts))
    for part in parts:
        y[: len(part)] += part
    return y


def drive(x, amount):
    """Soft saturation: makes a sound denser and a little rougher."""
    return np.tanh(x * amount) / np.tanh(amount)


def room(rng, seconds, brightness=5000, early=0.004):
    """Returns the impulse response of a room in two channels: noise that decays and loses its high frequencies."""
    length = samples(seconds * 1.1)
    t = np.arange(length) / SR
    response = rng.standard_normal((2, length)) * np.exp(-6.9 * t / seconds) * np.minimum(t / 0.01, 1)
    dark = low(response, brightness * 0.3)
    response = low(response, brightness) * np.exp(-8 * t / seconds) + dark
    for tap in rng.uniform(early, early + 0.05, 8):
        response[:, samples(tap)] += rng.uniform(-2.5, 2.5, 2)
    response = high(response, 180)
    return response / np.sqrt((response**2).sum(axis=1, keepdims=True))


def echo(rng, x, seconds, wet, brightness=5000):
    """Adds reverb to a sound with one channel. The reverb makes it longer."""
    response = room(rng, seconds, brightness)[0]
    return mix(x, wet * signal.fftconvolve(x, response))


def loop_noise(seconds, rng, shape):
    """Returns noise that loops without a seam. `shape(frequency)` returns the gain of a frequency.

    The noise loops because it is an inverse Fourier transform, which is periodic."""
    length = samples(seconds)
    frequencies = fft.rfftfreq(length, 1 / SR)
    spectrum = fft.rfft(rng.standard_normal(length)) * shape(np.maximum(frequencies, 1))
    y = fft.irfft(spectrum, length)
    return y / np.sqrt(np.mean(y**2))


def wrap_tail(x, length):
    """Cuts a sound to `length` samples and adds the rest to its start, so that it loops without a seam."""
    y = x[..., :length].copy()
    rest = x[..., length:]
    while rest.shape[-1]:
        part = rest[..., :length]
        y[..., : part.shape[-1]] += part
        rest = rest[..., length:]
    return y
