# The first cut scene: five pictures that change with the bars of mus_rubblewick_cutscene_start_loop.
import math
import random

BEAT = 60 / 84
END = 20.2  # seconds; the first note of bar 7, where the melody pauses


def bar(number):
    return number * 4 * BEAT


film = Film("ScreenInitialCutScene/cs_intro.json", "initialCutScene", END)
film.backdrop([(0, "cs_intro_1"), (bar(1.5) - .7, "cs_intro_2"), (bar(3) - .2, "cs_intro_3"),
               (bar(4) - .7, "cs_intro_4"), (bar(5) - .3, "cs_intro_5")])


def glints(picture, begin, end, positions):
    for number, (x, y, scale, first) in enumerate(positions):
        grow, turn, time = [(begin, .01)], [], begin + first
        while time + 1 < end:
            grow += [(time, .01, "out"), (time + .3, scale, "in"), (time + .75, .01)]
            turn += [(time, -30), (time + .75, 50)]
            time += 1.9
        film.actor(f"{picture}-glint{number}", picture, "glint", (24, 24), (x, y), begin, end, grow=grow, turn=turn)


# 1: Diru and Deze discover a light in the old mine
leave = bar(1.5) - .35
film.picture("one", "cs_intro_1", 0, leave + .5,
             go=[(0, 0, -380), (.2, 0, -380, "out"), (1.07, 0, 0), (leave - .1, 0, 0, "in"), (leave + .45, -680, -20)],
             turn=[(0, 9), (.2, 9), (1.07, 1.5), (leave - .1, 1), (leave + .45, -8)])
glints("one", .9, leave, [(216, 104, .9, 0), (246, 92, .6, .7), (232, 128, .5, 1.2)])
enter = bar(.5)
film.actor("one-diru", "one", "amazed_diru", (168, 168), (84, 190), 0, leave + .5, pivot=(.473, .986),
           go=[(0, -300, 0), (enter + .2, -300, 0), (enter + .42, -170, -26, "in"), (enter + .6, -130, 0, "out"),
               (enter + .82, -60, -26, "in"), (enter + 1.02, 0, 0)],
           grow=[(enter + 1.02, 1, 1, "out"), (enter + 1.1, 1.08, .88, "both"), (enter + 1.24, .96, 1.05, "both"),
                 (enter + 1.4, 1, 1, "both"), (enter + 2, 1, .985, "both"), (enter + 2.6, 1, 1)],
           turn=[(enter + .2, -6), (enter + 1.02, 5, "both"), (enter + 1.3, 0, "both"), (enter + 2.6, 2)])
film.actor("one-deze", "one", "amazed_deze", (80, 95), (168, 58), 0, leave + .5,
           go=[(0, -300, 40), (enter - .35, -300, 40, "out"), (enter + .45, 0, -8, "both")]
              + [(enter + .95 + .5 * i, 2 * (-1) ** i, 5 * (-1) ** i, "both") for i in range(5)],
           turn=[(enter - .35, 14, "out"), (enter + .45, -3, "both"), (enter + 1.5, 3, "both"), (enter + 2.6, -3)])

# 2: Diru reaches for the Sacred Stone, and Deze tries to pull him back
begin, there, leave = bar(1.5) - .7, bar(1.5), bar(3)
tugs = [there + 1.3 + .7 * i for i in range(4)]
film.picture("two", "cs_intro_2", begin, leave,
             go=[(begin, 680, 20, "out"), (there, 0, 0)], turn=[(begin, 8, "out"), (there, -1.2), (leave, 1)],
             grow=[(there, 1, "both"), (leave, 1.06)])
glints("two", there, leave, [(214, 22, 1.1, .1), (170, 104, 1, .8), (256, 68, .7, 1.3), (196, 70, .6, .5)])
film.actor("two-deze", "two", "greedy_deze", (88, 98), (34, 60.6), begin, leave,
           go=[(there + 1.1, 0, 0, "out")]
              + [key for i, tug in enumerate(tugs) for key in ((tug, 4 * i - 9, -4, "both"), (tug + .45, 4 * i + 5, 0, "out"))],
           turn=[(there + 1.1, 0, "out")] + [key for tug in tugs for key in ((tug, -9, "both"), (tug + .45, 2, "out"))])
film.actor("two-diru", "two", "greedy_diru", (184, 192), (82, 197), begin, leave, pivot=(.439, 1.012), scale=.86,
           go=[(there + .3, -8, 0, "both"), (leave, 16, 0)],
           turn=[(there, -4, "both"), (there + 1.1, 3, "out")]
                + [key for i, tug in enumerate(tugs) for key in ((tug, i - 1, "both"), (tug + .45, i + 4, "out"))],
           grow=[(there, 1), (leave, 1.03)])

# 3: Diru hits the stone with his pick
begin, hit, leave = bar(3) - .2, bar(3), bar(4) - .1
film.event(hit, "strike")
film.picture("three", "cs_intro_3", begin, leave,
             go=[(hit, 0, 0)] + [(hit + .06 * (i + 1), 14 * .72 ** i * (-1) ** i, 10 * .72 ** i * (-1) ** (i // 2)) for i in range(10)]
                + [(hit + .7, 0, 0)],
             turn=[(begin, 10, "out"), (hit - .04, 0)],
             grow=[(begin, .4, "out"), (hit - .04, 1), (hit, 1), (hit + .06, 1.1, "out"), (hit + .3, 1, "both"), (leave, 1.05)])
film.actor("three-deze", "three", "falling_deze", (84, 94), (196, 78), begin, leave, scale=.8,
           go=[(hit, 0, 0, "out"), (hit + .45, 54, -44, "both"), (leave, 66, -52)],
           turn=[(hit, -20, "out"), (hit + .45, 30, "both"), (leave, 48)], grow=[(hit, .7, "out"), (hit + .45, 1)])
film.actor("three-diru", "three", "strike_diru", (228, 206), (66, 196), begin, leave, pivot=(.398, .971),
           turn=[(begin, -24), (hit - .02, -26, "in"), (hit + .07, 3, "out"), (hit + .2, -1, "both"), (hit + .4, 0, "both"),
                 (leave, -1.5)],
           go=[(hit, -10, 0, "in"), (hit + .07, 0, 0)])
rng = random.Random(4)
for number in range(11):
    direction = -170 + 16 * number + rng.uniform(-6, 6)
    far, lasts = rng.uniform(190, 300), rng.uniform(1, 1.9)
    x, y = far * math.cos(math.radians(direction)), far * math.sin(math.radians(direction)) * .8
    film.actor(f"splinter{number}", "three", "splinter", (22, 44), (168, 108), hit + .04, hit + lasts,
               go=[(hit + .04, 0, 0, "out"), (hit + .3, x * .5, y * .5), (hit + lasts, x, y + 60)],
               turn=[(hit + .04, 90 + direction), (hit + lasts, 90 + direction + rng.choice((-1, 1)) * rng.uniform(40, 150))],
               grow=[(hit + .04, .3), (hit + .3, rng.uniform(.5, 1)), (hit + lasts, rng.uniform(1.2, 2))])
film.actor("flash", "root", "light", (8, 8), (142, 96), hit, hit + .4, scale=160,  # larger than any screen
           fade=[(hit, "fff8e0ff"), (hit + .1, "fff8e0ff", "out"), (hit + .4, "fff8e000")])

# 4: the time vortex pulls in everything near it
begin, there, leave = bar(4) - .75, bar(4), bar(5) - .7
film.picture("four", "cs_intro_4", begin, leave + .55,
             grow=[(begin, .02, "both"), (there, 1, "both"), (leave, 1.06, "in"), (leave + .5, .02)],
             turn=[(begin, -170, "out"), (there, -5, "both"), (leave, 6, "in"), (leave + .5, 170)])


def falls(frame, size, at, spin, gone, scale=1.0, wobble=8):
    """Shows an object that tumbles, then falls into the vortex along a curve."""
    x, y = 176 - at[0], 78 - at[1]
    film.actor(f"four-{frame}", "four", frame, size, at, begin, gone + .05, scale=scale,
               go=[(there, 0, 0, "both"), ((there + gone - .8) / 2, -x * .06, wobble, "both"), (gone - .8, -x * .1, -y * .1, "in"),
                   (gone - .35, (x + y) * .45, (y - x) * .45), (gone, x, y)],
               turn=[(begin, -spin * .3), (gone - .8, spin * .5), (gone - .4, spin * .5 + 80), (gone, spin * .5 + 200)],
               grow=[(there, 1), (gone - .8, 1.05, "in"), (gone, .03)])


falls("falling_cart", (26, 26), (128, 26), 70, leave - .8)
falls("falling_sheep", (34, 28), (208, 128), -60, leave - .4, scale=1.1)
falls("falling_coin", (24, 24), (24, 128), 150, leave - 1.1)
falls("splinter", (22, 44), (28, 36), 90, leave - .9)
falls("falling_watch", (42, 49), (252, 152), 60, leave - .6)
falls("falling_deze", (84, 94), (232, 50), 44, leave - .15)
falls("falling_diru", (194, 178), (85, 110), -36, leave + .1, wobble=-8)

# 5: Diru and Deze fall out of the sky in another place
begin, there, first, second = leave + .35, bar(5), bar(5.25), bar(5.5)
film.event(first, "land")
film.event(second, "land")
film.picture("five", "cs_intro_5", begin, END,
             grow=[(begin, .02, "out"), (there, 1), (second + .4, 1, "both"), (END, 1.1)], turn=[(begin, -60, "out"), (there, 0)],
             go=[(first, 0, 0), (first + .05, 0, 12), (first + .12, 0, -7), (first + .2, 0, 4), (first + .3, 0, 0),
                 (second + .4, 0, 0, "both"), (END, 0, 4)])

# Three stars circle Deze's head. Half of the time they are behind it.
STEP, STEPS = .16, 8
dizzy = second + .35
orbits = {}
for star in range(3):
    angles = [(dizzy + STEP * i, 2 * math.pi * (star / 3 + i / STEPS)) for i in range(int((END - dizzy) / STEP) + 1)]
    name = f"dizzy{star}"
    film.bone(name, "five", (126, 38))
    film.move(name, go=[(time, 44 * math.cos(angle), 11 * math.sin(angle)) for time, angle in angles],
              grow=[(dizzy, .01)] + [(time, 1 + .25 * math.sin(angle)) for time, angle in angles[1:]])
    orbits[name] = [(time, math.sin(angle + math.pi / STEPS) > 0) for time, angle in angles]


def stars(before):
    for name, steps in orbits.items():
        film.show(f"{name}-{'before' if before else 'behind'}", name, "dizzy", (16, 16),
                  [(time, time + STEP) for time, is_before in steps if is_before == before])


stars(before=False)
film.actor("five-diru", "five", "landed_diru", (150, 133), (125, 189), there + .1, END, pivot=(.5, .988),
           go=[(there + .1, -71, -160, "in"), (first, 0, 0)], turn=[(there + .1, -160, "out"), (first, 0)],
           grow=[(there + .1, .08, "in"), (first, 1, 1, "out"), (first + .07, 1.14, .72, "both"), (first + .22, .95, 1.08, "both"),
                 (first + .36, 1, 1), (second, 1, 1, "out"), (second + .07, 1.06, .9, "both"), (second + .2, 1, 1, "both"),
                 (second + 1.2, 1, .985, "both"), (second + 2.2, 1, 1, "both"), (second + 3.2, 1, .985, "both"), (END, 1, 1)])
film.actor("five-deze", "five", "landed_deze", (56, 64), (126, 77), first + .1, END, pivot=(.5, 1),
           go=[(first + .1, -72, -50, "out"), (first + .3, -30, -74, "in"), (second, 0, 0, "out"), (second + .07, 0, 10, "both"),
               (second + .2, 0, 0, "both"), (second + 1.2, 0, 1.6, "both"), (second + 2.2, 0, 0, "both"),
               (second + 3.2, 0, 1.6, "both"), (END, 0, 0)],
           turn=[(first + .1, -200), (second, 0), (second + .3, 0, "both"), (second + 1.2, 4, "both"), (second + 2.2, -4, "both"),
                 (second + 3.2, 4, "both"), (END, -2)],
           grow=[(first + .1, .1), (second, 1, 1, "out"), (second + .07, 1.15, .8, "both"), (second + .22, 1, 1)])
stars(before=True)
