"""Renders a track of a score with FluidSynth, with small variations in time and loudness, as a musician plays."""

import struct
import subprocess
from pathlib import Path

import numpy as np

from audiokit import dsp
from audiokit.instruments import ENSEMBLES, INSTRUMENTS, STRUMMED, SUSTAINED

FONT = "/usr/share/sounds/sf2/FluidR3_GM.sf2"


def _events(score, track, rng):
    """Returns sorted MIDI events: (milliseconds, order within the same millisecond, message)."""
    drums = track.instrument == "drums"
    channel = 9 if drums else 0
    mean = np.mean([note.pitch for note in track.notes])
    played = []
    last, strummed = None, 0
    for note in sorted(track.notes, key=lambda note: (note.beat, note.pitch)):
        strummed = strummed + 1 if note.beat == last else 0
        last = note.beat
        beat_in_bar = note.beat % score.bar_beats
        stress = 5 if beat_in_bar < 0.01 else -4 if beat_in_bar % 1 > 0.1 else 0
        # The loudness rises and falls over four bars.
        arc = np.sin(np.pi * (note.beat / score.bar_beats / 4 % 1))
        force = note.force + stress + 7 * arc - 4 + rng.normal(0, 3)
        if not drums:
            force += 0.5 * np.clip(note.pitch - mean, -12, 12)
        begin = score.time(note.beat) + rng.normal(0, track.loose)
        if track.instrument in STRUMMED:
            begin += 0.013 * strummed
        begin = max(0.0, begin)
        length = (score.time(note.beat + note.beats) - score.time(note.beat)) * note.touch
        played.append([begin, begin + max(length, 0.04), note.pitch, int(np.clip(force, 12, 120))])
    played.sort()

    events = [(0, 0, bytes([0xC0 | channel, INSTRUMENTS[track.instrument]]))]
    following = {}
    for played_note in reversed(played):
        begin, end, pitch, force = played_note
        # End a note before the next one of the same pitch, because its end would also end the next one.
        played_note[1] = end = min(end, following.get(pitch, end + 1) - 0.01)
        following[pitch] = begin
        pitch += 0 if drums else score.transpose
        events.append((int(begin * 1000), 2, bytes([0x90 | channel, pitch, force])))
        events.append((int(end * 1000), 1, bytes([0x80 | channel, pitch, 0])))
    if track.instrument in SUSTAINED:
        events += _expression([played_note[:2] for played_note in played], track.instrument not in ENSEMBLES)
    return sorted(events)


def _expression(spans, soloist):
    """Returns MIDI events for expression and vibrato, 30 times per second. Simultaneous notes share the average."""
    step = 1 / 30
    count = int(max(end for _, end in spans) / step) + 2
    swell, vibrato, voices = np.zeros(count), np.zeros(count), np.zeros(count)
    for begin, end in spans:
        indices = np.arange(int(begin / step), int(end / step) + 1)
        since = np.maximum(indices * step - begin, 0)
        progress = np.clip(since / max(end - begin, 0.5), 0, 1)
        swell[indices] += 106 + 19 * np.sin(np.pi * progress) ** 0.7
        vibrato[indices] += 46 * np.clip((since - 0.28) / 0.5, 0, 1)
        voices[indices] += 1
    events, last = [], {}
    for index in np.flatnonzero(voices):
        for control, values in ((11, swell), (1, vibrato))[: 2 if soloist else 1]:
            value = int(values[index] / voices[index])
            if last.get(control) != value:
                last[control] = value
                events.append((int(index * step * 1000), 0, bytes([0xB0, control, value])))
    return events


def play(score, track, rng, folder, tail):
    """Renders one track without echo and reverb."""
    data, now = bytearray(), 0
    end = (int((score.seconds + tail) * 1000), 9, b"\xff\x2f\x00")
    # One tick is a millisecond: 1000 ticks per quarter note, one quarter note per second.
    for time, _, message in [*_events(score, track, rng), end]:
        delta, now = time - now, time
        steps = [delta & 127]
        while delta := delta >> 7:
            steps.append(delta & 127 | 128)
        data += bytes(reversed(steps)) + message
    body = b"\x00\xff\x51\x03" + (1000000).to_bytes(3, "big") + bytes(data)
    midi = Path(folder, track.name + ".mid")
    wave = midi.with_suffix(".raw")
    header = b"MThd" + struct.pack(">IHHH", 6, 0, 1, 1000)
    midi.write_bytes(header + b"MTrk" + struct.pack(">I", len(body)) + body)
    command = f"fluidsynth -niq -R0 -C0 -g0.6 -r{dsp.SR} -Ofloat -Traw -F{wave} {FONT} {midi}"
    subprocess.run(command.split(), check=True, capture_output=True)
    stem = np.fromfile(wave, np.float32).reshape(-1, 2).T.astype(float)
    wave.unlink()
    return stem
