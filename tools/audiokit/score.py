"""Reads scores. assets/audio/README.md explains their notation."""

import re

import numpy as np
from scipy import fft

from audiokit import dsp
from audiokit.instruments import DRUMS, INSTRUMENTS

CHORDS = {
    "": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "6": (0, 4, 7, 9),
    "m6": (0, 3, 7, 9), "sus": (0, 5, 7), "sus2": (0, 2, 7), "7sus": (0, 5, 7, 10), "add9": (0, 2, 4, 7),
    "m9": (0, 2, 3, 7, 10), "madd9": (0, 2, 3, 7), "maj9": (0, 2, 4, 7, 11), "9": (0, 2, 4, 7, 10), "dim": (0, 3, 6),
    "dim7": (0, 3, 6, 9), "m7b5": (0, 3, 6, 10), "aug": (0, 4, 8), "5": (0, 7), "maj7#11": (0, 4, 6, 7, 11),
    "7b9": (0, 1, 4, 7, 10),
}  # fmt: skip

DYNAMICS = {"(pp)": 38, "(p)": 50, "(mp)": 62, "(mf)": 75, "(f)": 90, "(ff)": 104}
STEPS = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}


class ScoreError(Exception):
    pass


def _pitch_class(text):
    return (STEPS[text[0].lower()] + text.count("#") - text[1:].count("b")) % 12


def length_in_beats(text):
    """Converts a note value to quarter notes: 4 is a quarter, 8. a dotted eighth, 12 a triplet eighth, 4+16 a tie."""
    beats = 0.0
    for part in text.split("+"):
        digits = part.rstrip(".")
        value = 4 / int(digits)
        beats += value * (2 - 0.5 ** part.count("."))
    return beats


class Chord:
    def __init__(self, text):
        name, _, bass = text.partition("/")
        match = re.fullmatch(r"([A-G][#b]?)(.*)", name)
        if not match or match[2] not in CHORDS:
            raise ScoreError(f"unknown chord '{text}'")
        self.root = _pitch_class(match[1])
        self.classes = {(self.root + step) % 12 for step in CHORDS[match[2]]}
        self.bass = _pitch_class(bass) if bass else self.root
        # Two tones a semitone apart sound harsh in a close chord. Remove the root, because the bass plays it, or
        # otherwise the lower tone, such as the ninth below a minor third.
        for pitch in list(self.classes):
            above = (pitch + 1) % 12
            if above in self.classes:
                self.classes.discard(above if above == self.root else pitch)

    def tone(self, number, floor):
        """Returns a tone of the chord. Number 1 is the lowest one from `floor` upwards, so that all chords have a similar pitch."""
        tones = [pitch for pitch in range(floor, floor + 60) if pitch % 12 in self.classes]
        return tones[number - 1]

    def low_tone(self, which, floor):
        wanted = {"B": self.bass, "R": self.root, "F": (self.root + 7) % 12}[which]
        return floor + (wanted - floor) % 12


class Note:
    def __init__(self, beat, beats, pitch, force, touch):
        self.beat, self.beats, self.pitch, self.force, self.touch = beat, beats, pitch, force, touch


class Track:
    def __init__(self, words):
        self.name, self.instrument = words[:2]
        if self.instrument not in INSTRUMENTS:
            raise ScoreError(f"unknown instrument '{self.instrument}'")
        options = dict(word.split("=") for word in words[2:])
        self.level = float(options.pop("level", -6))  # loudness relative to the other tracks, in dB
        self.pan = float(options.pop("pan", 0))  # from -1 (left) to 1 (right)
        self.wet = float(options.pop("room", 0.3))
        self.echo = options.pop("echo", None)  # "note value:gain"
        self.floor = Parser.named_pitch(options.pop("floor", "c4"))
        self.low = float(options.pop("highcut", 16000))
        self.loose = float(options.pop("loose", 7)) / 1000  # random deviation from the beat, in seconds
        if options:
            raise ScoreError(f"track {self.name} has no option {', '.join(options)}")
        self.notes = []


class Parser:
    """Converts words to notes. Remembers the last pitch and loudness, because the next word may depend on them."""

    def __init__(self, track):
        self.track = track
        self.pitch = 67
        self.force = DYNAMICS["(mf)"]
        self.ramp = None  # the notes since a "cresc" or "dim", also of earlier sections

    @staticmethod
    def named_pitch(text):
        match = re.fullmatch(r"([a-g][#b]?)(\d)", text)
        return _pitch_class(match[1]) + 12 * (int(match[2]) + 1)

    def _named(self, text):
        match = re.fullmatch(r"([a-g](?:#|b)?)(\d?)", text)
        if not match:
            raise ScoreError(f"unknown note '{text}'")
        pitch_class = _pitch_class(match[1])
        if match[2]:
            self.pitch = pitch_class + 12 * (int(match[2]) + 1)
        else:
            # Without an octave, use the nearest one. A tritone goes up.
            self.pitch += (pitch_class - self.pitch + 5) % 12 - 5
        return self.pitch

    def pitches(self, text, chord):
        if text == "r":
            return []
        if text.startswith("<"):
            return [pitch for word in text[1:-1].split(",") for pitch in self.pitches(word, chord)]
        if self.track.instrument == "drums":
            if text not in DRUMS:
                raise ScoreError(f"unknown drum '{text}'")
            return [DRUMS[text]]
        if text[0] in "BRF":
            return [chord.low_tone(text[0], self.track.floor) + 12 * text.count("'")]
        if text.isdigit():
            return [chord.tone(int(text), self.track.floor)]
        return [self._named(text)]

    def set_dynamic(self, dynamic):
        """Sets the loudness of the next notes, and lets the notes since a "cresc" or "dim" lead there gradually."""
        for index_in_ramp, note in enumerate(self.ramp or ()):
            note.force = self.force + (DYNAMICS[dynamic] - self.force) * index_in_ramp / len(self.ramp)
        self.ramp = None
        self.force = DYNAMICS[dynamic]

    def check_ramp(self):
        """Raises an error if no dynamic mark has ended the last "cresc" or "dim"."""
        if self.ramp is not None:
            raise ScoreError(f"track {self.track.name} has a cresc or dim without a dynamic mark after it")

    def hold(self, words, chords, end):
        """Adds long chords. `words` are the numbers of their tones. A tone that the next chord shares is held."""
        held = {}
        for (since, chord), until in zip(chords, [beat for beat, _ in chords[1:]] + [end]):
            tones = {pitch for word in words for pitch in self.pitches(word, chord)}
            held = {pitch: note for pitch, note in held.items() if pitch in tones}
            for pitch in sorted(tones):
                if pitch in held:
                    held[pitch].beats += until - since
                else:
                    held[pitch] = Note(since, until - since, pitch, self.force, 1.0)
                    self.track.notes.append(held[pitch])

    def read(self, text, start, beats, bar_beats, chord_at, cycle):
        """Adds the notes of one section. `cycle` repeats the words until the end of the section."""
        bars = [bar.split() for bar in text.strip().strip("|").split("|")]
        bar_count = round(beats / bar_beats)
        if not cycle and len(bars) > bar_count:
            raise ScoreError(f"track {self.track.name} has {len(bars)} bars, not {bar_count}")
        notes, beat, length, tied, index = [], start, 1.0, None, 0
        while beat < start + beats - 1e-6:
            if index == len(bars):
                if not cycle:
                    raise ScoreError(
                        f"track {self.track.name} is {round(start + beats - beat, 3)} beats short"
                    )
                index = 0
            bar_start = beat
            for word in bars[index]:
                if word in DYNAMICS:
                    self.set_dynamic(word)
                    continue
                if word == "cresc" or word == "dim":
                    self.check_ramp()
                    self.ramp = []
                    continue
                body, _, value = word.partition(":")
                marks = value.lstrip("0123456789.+")
                value = value[: len(value) - len(marks)] if marks else value
                if value:
                    length = length_in_beats(value)
                pitches = self.pitches(body, chord_at(beat))
                touch = 0.5 if "'" in marks else 0.97
                force = self.force + (14 if "!" in marks else 0) - (16 if "o" in marks else 0)
                if tied and pitches == [note.pitch for note in tied]:
                    for note in tied:
                        note.beats += length
                else:
                    tied = [Note(beat, length, pitch, force, touch) for pitch in pitches]
                    notes += tied
                    if self.ramp is not None:
                        self.ramp += tied
                if "~" not in marks:
                    tied = None
                beat += length
            if abs(beat - bar_start - bar_beats) > 1e-3:
                raise ScoreError(
                    f"track {self.track.name}, bar {index + 1} '{' '.join(bars[index])}' "
                    f"has {round(beat - bar_start, 3)} beats, not {bar_beats}"
                )
            index += 1
        self.track.notes += notes


class Score:
    """A piece of music: its tempo, its tracks and its background sounds."""

    def __init__(self, name, text):
        self.name = name
        self.tempo, self.bar_beats, self.swing = 90.0, 4.0, 0.0
        self.room, self.air, self.loudness, self.transpose = 2.0, 6.0, -27.0, 0
        self.tracks, self.patterns, self.layers, sections = {}, {}, [], {}
        form, lines = [], None
        for number, raw in enumerate(text.splitlines(), 1):
            line = re.sub(r"(^|\s)--.*", "", raw).strip()
            if not line:
                continue
            try:
                word, _, rest = line.partition(" ")
                rest = rest.strip()
                if line.startswith("=="):
                    lines = sections.setdefault(line.strip("= "), [])
                elif lines is not None:
                    lines.append((word, rest))
                elif word == "tempo":
                    self.tempo = float(rest)
                elif word == "meter":
                    top, bottom = rest.split("/")
                    self.bar_beats = int(top) * 4 / int(bottom)
                elif word == "room":
                    self.room = float(rest)
                elif word == "transpose":
                    self.transpose = int(rest)
                elif word == "air":
                    self.air = float(rest)
                elif word == "loud":
                    self.loudness = float(rest)
                elif word == "swing":
                    self.swing = float(rest)
                elif word == "form":
                    form = rest.split()
                elif word == "track":
                    track = Track(rest.split())
                    self.tracks[track.name] = track
                elif word == "pattern":
                    name, _, words = rest.partition(" ")
                    self.patterns[name] = words
                elif word == "layer":
                    self.layers.append(rest.split())
                else:
                    raise ScoreError(f"unknown word '{word}'")
            except (ScoreError, ValueError, KeyError) as error:
                raise ScoreError(f"{name}:{number}: {error}") from error
        try:
            self._arrange(form, sections)
        except ScoreError as error:
            raise ScoreError(f"{name}: {error}") from error

    def _arrange(self, form, sections):
        """Adds the notes of all sections in the order of `form`."""
        parsers = {name: Parser(track) for name, track in self.tracks.items()}
        start = 0.0
        self.sections = []  # start and length of each section, in beats
        for name in form:
            lines = {}
            for word, rest in sections[name]:
                lines[word] = f"{lines[word]} | {rest}" if word in lines else rest
            chords, beats = self._chords(lines.pop("chords"), start)

            def chord_at(beat, chords=chords):
                return next(chord for since, chord in reversed(chords) if since <= beat + 1e-6)

            for word, rest in lines.items():
                if word not in parsers:
                    raise ScoreError(f"section {name} has no track '{word}'")
                cycle = rest.startswith("=")
                if cycle:
                    # "= pattern", with an optional dynamic mark before the pattern.
                    words = rest[1:].split()
                    if "hold" in words:
                        parser = parsers[word]
                        if words[0] in DYNAMICS:
                            parser.set_dynamic(words[0])
                        parser.hold(words[words.index("hold") + 1 :], chords, start + beats)
                        continue
                    rest = " ".join(self.patterns.get(pattern, pattern) for pattern in words)
                try:
                    parsers[word].read(rest, start, beats, self.bar_beats, chord_at, cycle)
                except ScoreError as error:
                    raise ScoreError(f"section {name}: {error}") from error
            self.sections.append((start, beats))
            start += beats
        for parser in parsers.values():
            parser.check_ramp()
        self.beats = start
        # Slow the music down slightly, so that the number of samples has only small prime factors. Otherwise, a
        # Fourier transform of the loop can take minutes.
        self.seconds = fft.next_fast_len(dsp.samples(start * 60 / self.tempo), real=True) / dsp.SR
        self.tempo = start * 60 / self.seconds

    def _chords(self, text, start):
        chords, beat = [], start
        for bar in text.split("|"):
            names = bar.split()
            for name in names:
                chords.append((beat, Chord(name)))
                beat += self.bar_beats / len(names)
        return chords, beat - start

    def time(self, beat):
        """Returns the time of a beat in seconds. Each section is slightly faster in its first half than in its second."""
        start, length = next(section for section in reversed(self.sections) if section[0] <= beat + 1e-6)
        lead = 0.006 * length * np.sin(np.pi * np.clip((beat - start) / length, 0, 1))
        if self.swing and 0.4 < beat % 1 < 0.6:
            beat += self.swing / 6
        return (beat - lead) * 60 / self.tempo
