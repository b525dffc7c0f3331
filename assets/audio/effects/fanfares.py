"""Short fanfares. Most quote the theme (1 2 3 5 6).

Those in the mine end in E flat major, which fits the C minor of its music."""

import numpy as np

from audiokit.dsp import at, band, glide, grains, noise, ring, samples, swell, tone
from audiokit.effects import sound
from audiokit.mixer import tune


D, E_FLAT = 2349, 2489


def with_glitter(rng, y, start, seconds, count, gain, key=D):
    """Adds short high notes from the five tones of the theme."""
    pitches = [key * 2 ** (step / 12) for step in (0, 2, 4, 7, 9, 12)]
    sparks = grains(rng, seconds, count, lambda r: ring(r, 0.3, [(r.choice(pitches), 1, 0.3)], 0.002), crowd=1)
    return at(y, start, sparks, gain * np.abs(y).max())


@sound("snd_level_up", loud=-12.5)
def level_up(rng):
    y = tune("""
        tempo 138
        meter 4/4
        transpose 1
        room 1.8
        form a
        track trumpet trumpet      level=0   room=0.35
        track horn    horn         level=-3  room=0.4
        track strings strings      level=-5  room=0.4
        track harp    harp         level=-5  room=0.3
        track bells   glockenspiel level=-8  room=0.4
        track drum    timpani      level=-5  room=0.4
        track crash   drums        level=-12 room=0.3
        == a
        chords D | G A | D
        trumpet (f) d4:8' e:' f#:' a:' b:4. a:8 | b:4 d5 c#:8 d e:4 | f#:2. r:4
        horn    (f) a3:8' a:' d4:' f#:' g:4. d:8 | g:4 g a:4 a | <a3,d4,a4>:2. r:4
        strings (f) <f#3,a,d4>:2 <g3,b,d4>:2 | <g3,b,d4>:2 <a3,c#4,e>:2 | <d3,a3,d4,f#,a>:2. r:4
        harp    (mf) r:1 | r:2 a4:16 c#5 e a c#6 e a c#7 | d7:4 r:2.
        bells   (mf) r:1 | r:1 | d6:8 f# a d7 r:2
        drum    (f) d2:4 r:2. | r:2 a2:16 a a a a a a a | d2:2. r:4
        crash   (f) r:1 | r:1 | cy:1
    """)  # fmt: skip
    return with_glitter(rng, y, 3.4, 1.2, 22, 0.05, E_FLAT)


@sound("snd_blueprint_found", loud=-14)
def blueprint(rng):
    """Rustling paper, and a melody like a sudden idea."""
    y = tune("""
        tempo 126
        meter 4/4
        transpose -4
        room 1.6
        form a
        track pluck   pizzicato    level=0   room=0.3
        track clar    clarinet     level=-1  room=0.35
        track strings strings      level=-5  room=0.4
        track bells   celesta      level=-3  room=0.4
        == a
        chords G | G
        pluck   (f) r:8 g3:' b:' d4:' f#:4' r | g3:4' r:2.
        clar    (mf) r:2 d5:8 e f# a | b:2 r
        strings (mf) r:2 <a3,c4,f#>:2 | <g3,b,d4,g>:2 r
        bells   (mf) r:1 | b5:8 d6 g b:4 r:4.
    """)  # fmt: skip
    rustle = (
        band(noise(rng, 0.35), 1500, 7000)
        * (0.4 + np.abs(np.sin(np.linspace(0, 15, samples(0.35)))))
        * swell(0.35, 0.05, 0.4, 0.1)
    )
    return at(y, 0, rustle, 0.5 * np.abs(y).max())


@sound("snd_relic_found", loud=-14)
def relic(rng):
    """An old treasure: choir, harp and bells."""
    y = tune("""
        tempo 108
        meter 4/4
        transpose 1
        room 2.6
        form a
        track choir   choir        level=-2  room=0.5
        track harp    harp         level=0   room=0.35
        track bells   celesta      level=-3  room=0.5
        track horn    horn         level=-4  room=0.5
        == a
        chords Bb | D
        choir   (mf) <bb3,d4,f>:4. <c4,e,g>:8+2 | <d4,f#,a>:2. r:4
        harp    (mf) bb3:16 d4 f bb d5 f c4 e g c5 e g r:4 | d4:16 f# a d5 f# a d6:4 r:4.
        bells   (mf) r:1 | r:8 a5 d6 f#:4 r:4.
        horn    (mf) r:4. c4:8+2 | d4:2. r:4
    """)  # fmt: skip
    return with_glitter(rng, y, 2.2, 1.4, 16, 0.05, E_FLAT)


@sound("snd_upgrade", loud=-14)
def upgrade(rng):
    """Two blows on an anvil, and a short horn call."""
    y = tune("""
        tempo 120
        meter 4/4
        room 1.4
        form a
        track horn    horn         level=0   room=0.35
        track bass    cello        level=-3  room=0.3
        track guitar  guitar       level=-3  room=0.25
        == a
        chords G
        horn    (f) r:4 <d4,g>:8 <e4,a>:8 <g4,b>:2
        bass    (f) r:4 g3:8 d g2:2
        guitar  (f) r:4 <g3,b,d4>:8 <c4,e,a>:8 <g3,d4,g,b>:2
    """)  # fmt: skip
    top = np.abs(y).max()
    for start, gain in ((0, 0.8), (0.25, 1.0)):
        blow = ring(
            rng,
            0.7,
            [
                (1046 * ratio, 0.65**i, 0.6 / (1 + 0.7 * i))
                for i, ratio in enumerate((1, 1.63, 2.76, 4.2, 5.4))
            ],
            0.004,
        )
        at(y, start, blow, 0.22 * gain * top)
        at(y, start, band(noise(rng, 0.03), 1500, 8000) * swell(0.03, 0.0005, 0.015), 0.9 * gain * top)
        at(y, start, tone(glide(0.1, (0, 200), (0.1, 80))) * swell(0.1, 0.001, 0.09), 0.6 * gain * top)
    return y


@sound("snd_map_digsite_revealed", loud=-14.5)
def digsite(rng):
    """A dig site appears out of the fog."""
    y = tune("""
        tempo 116
        meter 4/4
        room 2.0
        form a
        track flute   flute        level=0   room=0.4
        track harp    harp         level=-2  room=0.3
        track strings strings      level=-5  room=0.4
        track drum    timpani      level=-6  room=0.4
        == a
        chords C | D
        flute   (f) g4:8 a b d5 e:4. d:8 | f#:2 r
        harp    (mf) c4:16 e g c5 e g c6 e r:2 | d4:16 a4 d5 f# a:4 r:2
        strings (mf) <c4,e,g>:1 | <d4,f#,a>:2 r
        drum    (mf) r:2 a2:16 a a a a a a a | d2:2 r
    """)  # fmt: skip
    return with_glitter(rng, y, 2.0, 1.0, 12, 0.04)


@sound("snd_gameover_screen_revive", loud=-14)
def revive(rng):
    """Two heartbeats, then a rising melody: Diru is revived."""
    y = tune("""
        tempo 104
        meter 4/4
        transpose 1
        room 2.2
        form a
        track choir   choir        level=-3  room=0.5
        track harp    harp         level=0   room=0.35
        track flute   ocarina      level=-1  room=0.4
        track strings strings      level=-4  room=0.4
        == a
        chords G | D
        choir   (mf) <g3,b,d4>:2 <a3,c#4,e>:2 | <a3,d4,f#>:2. r:4
        harp    (mf) r:4 g3:16 b d4 g b d5 g b a3 c#4 e a | d4:16 f# a d5 f# a d6:8 r:2
        flute   (mf) r:2 d5:8 e f# a | b:4 a:2 r:4
        strings (mp) cresc <g3,b,d4>:2 <a3,c#4,e>:2 | (f) <d3,a3,d4,f#>:2. r:4
    """)  # fmt: skip
    top = np.abs(y).max()
    for start in (0, 0.22):
        at(y, start, tone(glide(0.2, (0, 110), (0.2, 50))) * swell(0.2, 0.004, 0.18), 0.9 * top)
    return with_glitter(rng, y, 2.4, 1.4, 18, 0.05, E_FLAT)
