"""The General MIDI instruments that a score can name."""

INSTRUMENTS = {
    "piano": 0, "celesta": 8, "glockenspiel": 9, "musicbox": 10, "vibraphone": 11, "marimba": 12, "xylophone": 13,
    "tubularbells": 14, "dulcimer": 15, "accordion": 21, "guitar": 24, "steelguitar": 25, "bass": 32, "fretless": 35,
    "violin": 40, "viola": 41, "cello": 42, "contrabass": 43, "tremolo": 44, "pizzicato": 45, "harp": 46,
    "timpani": 47, "strings": 48, "slowstrings": 49, "choir": 52, "voice": 53, "trumpet": 56, "trombone": 57,
    "tuba": 58, "horn": 60, "brass": 61, "oboe": 68, "englishhorn": 69, "bassoon": 70, "clarinet": 71, "piccolo": 72,
    "flute": 73, "recorder": 74, "panflute": 75, "whistle": 78, "ocarina": 79, "warmpad": 89, "choirpad": 91,
    "halopad": 94, "crystal": 98, "atmosphere": 99, "sitar": 104, "koto": 107, "kalimba": 108, "fiddle": 110,
    "shanai": 111, "tinklebell": 112, "taiko": 116, "drums": 0,
}  # fmt: skip

# Instruments that can hold a note: player.py lets long notes swell a little.
SUSTAINED = {"violin", "viola", "cello", "strings", "slowstrings", "choir", "voice", "trumpet", "trombone", "horn",
             "oboe", "englishhorn", "bassoon", "clarinet", "piccolo", "flute", "recorder", "panflute", "whistle",
             "ocarina", "fiddle", "shanai", "accordion", "contrabass", "tuba", "brass"}  # fmt: skip

# These already sound with vibrato. player.py adds it to long notes of all other sustained instruments.
ENSEMBLES = {"strings", "slowstrings", "choir", "brass", "accordion"}

# Instruments that play the notes of a chord shortly after each other.
STRUMMED = {"guitar", "steelguitar", "harp", "dulcimer"}

DRUMS = {
    "bd": 36, "rim": 37, "sn": 38, "clap": 39, "ft": 41, "hh": 42, "lt": 45, "mt": 47, "ht": 50, "cy": 49, "ride": 51,
    "tb": 54, "cow": 56, "hb": 60, "lb": 61, "mc": 62, "hc": 63, "lc": 64, "cab": 69, "mar": 70, "gu": 73, "cla": 75,
    "hw": 76, "lw": 77, "mt2": 80, "tri": 81, "sh": 82, "jin": 83, "bell": 84,
}  # fmt: skip
