# The final cut scene: three pictures that change with the bars of mus_rubblewick_cutscene_end_loop.
BEAT = 60 / 96
END = 18.2


def bar(number):
    return number * 4 * BEAT


film = Film("ScreenFinalCutScene/cs_ending.json", "finalCutScene", END)
film.backdrop([(0, "cs_ending_1"), (bar(2) - .4, "cs_ending_2"), (bar(4) - .6, "cs_ending_3")])

# 1: the machine drives home through the open gate
leave, gone = bar(2) - .35, bar(1.72)
film.picture("one", "cs_ending_1", 0, leave + .6, grow=[(0, 1.12, "both"), (bar(1.4), 1.02)],
             go=[(leave, 0, 0, "in"), (leave + .55, 0, -390)], turn=[(leave, 0, "in"), (leave + .55, -8)])
START, DOOR = .5, bar(1) + .3  # seconds: the machine starts to move, and reaches the gate
FROM, TO = -260, 30


def rolled(time):
    return FROM + (TO - FROM) * (time - START) / (DOOR - START)


rattle = [START + BEAT / 4 * i for i in range(int((gone - START) / BEAT * 4))]
film.actor("one-ride", "one", "riding_home", (150, 192), (88, 190), 0, gone, pivot=(.5, .98), scale=.86,
           go=[(time, rolled(time), -2.5 * (i % 2)) for i, time in enumerate(rattle) if time < DOOR]
              + [(DOOR, TO, 0, "both"), (gone, 108, -38)],
           turn=[(time, 1.1 * (-1) ** i, "both") for i, time in enumerate(rattle)],
           grow=[(DOOR, 1, "both"), (gone, .36)], fade=[(gone - .2, "ffffffff"), (gone, "fff2b800")])
for time in START + .3, DOOR:
    film.event(time, "steam")
for puff in range(11):
    time = START + .5 + .18 * puff
    film.actor(f"one-steam{puff}", "one", "steam", (42, 40), (40 + rolled(time), 78), time, time + 1.1,
               go=[(time, 0, 0, "out"), (time + 1.1, 26, -44)], grow=[(time, .25, "out"), (time + 1.1, 1.2)],
               fade=[(time, "ffffffff"), (time + .4, "ffffffdd"), (time + 1.1, "ffffff00")])

# 2: Diru and Deze wave from the balloon above the clouds
begin, there, leave = bar(2) - .4, bar(2) + .3, bar(4) - .5
gone = leave + .55
film.picture("two", "cs_ending_2", begin, gone,
             go=[(begin, 0, 390, "out"), (there, 0, 0, "both"), (there + 1.2, 0, -6, "both"), (there + 2.4, 0, 5, "both"),
                 (leave, 0, 0, "in"), (leave + .5, -680, -20)],
             turn=[(begin, -7, "out"), (there, 1.2, "both"), (there + 1.8, -1.2, "both"), (leave, 1, "in"), (leave + .5, -7)])
film.actor("two-diru", "two", "waving_diru", (128, 111), (128, 157), begin, gone, pivot=(.5, .98),
           turn=[(there, -4, "both")] + [(there + BEAT * (i + 1), 5 * (-1) ** i, "both") for i in range(8)],
           go=[(there, 0, 14, "out"), (there + .5, 0, 0, "both")] + [(there + BEAT * (i + 1), 0, -3 * (i % 2), "both") for i in range(1, 8)])
film.overlay("two", "front_balloon", begin, gone)
film.actor("two-deze", "two", "waving_deze", (78, 92), (239, 74), begin, gone,
           go=[(begin, 150, 70), (there - .2, 150, 70, "out"), (there + .5, 0, 0, "both")]
              + [(there + 1.05 + .55 * i, 5 * (-1) ** i, -9 * (i % 2), "both") for i in range(6)],
           turn=[(there - .2, -14, "out"), (there + .5, 4, "both")]
                + [(there + 1.05 + .55 * i, 6 * (-1) ** i, "both") for i in range(6)])
for number, (at, scale, first) in enumerate([((203, 119), .7, .3), ((196, 98), .5, .8), ((214, 140), .5, 1.2)]):
    grow, time = [(begin, .01)], there + first
    while time + .8 < leave:
        grow += [(time, .01, "out"), (time + .25, scale, "in"), (time + .7, .01)]
        time += 1.6
    film.actor(f"two-glint{number}", "two", "glint", (24, 24), at, begin, gone, grow=grow)

# 3: the feast at home, where everybody dances to the beat
begin, there = bar(4) - .6, bar(4)
film.picture("three", "cs_ending_3", begin, END, go=[(begin, 680, 20, "out"), (there, 0, 0)], turn=[(begin, 8, "out"), (there, 0)],
             grow=[(there, 1, "both"), (END, 1.07)])
ROCKETS = [("rose", (36, 40), 1.5), ("gold", (240, 36), 1.9), ("mint", (206, 24), 1.1), ("gold", (82, 22), 1.1),
           ("mint", (142, 10), 1.7), ("rose", (262, 66), 1.2), ("gold", (14, 70), 1.2)]
time, number = there + BEAT / 2, 0
while time + 1.1 < END:
    colour, at, scale = ROCKETS[number % len(ROCKETS)]
    film.event(time, "rocket")
    film.actor(f"rocket{number}", "three", f"rocket_{colour}", (48, 48), at, time, time + 1.1,
               grow=[(time, .05, "out"), (time + .3, scale), (time + 1.1, scale * 1.2)], turn=[(time, 0), (time + 1.1, 24)],
               go=[(time + .2, 0, 0, "in"), (time + 1.1, 0, 12)],
               fade=[(time, "ffffffff"), (time + .45, "ffffffff"), (time + 1.1, "ffffff00")])
    time += BEAT * (1.5 if number % 3 else 1)
    number += 1


def dances(frame, size, at, late, lean, hop):
    go, turn = [(there, 0, 0, "out")], [(there, 0, "both")]
    for i in range(int((END - there) / BEAT - late)):
        beat = there + BEAT * (i + late)
        go += [(beat + BEAT * .45, 0, -hop, "in"), (beat + BEAT * .9, 0, 0, "out")]
        turn.append((beat + BEAT * .9, lean * (-1) ** i, "both"))
    film.actor(f"three-{frame}", "three", frame, size, at, begin, END, pivot=(.5, 1), go=go, turn=turn)


dances("feasting_elder", (106, 115), (45, 177), .5, 4, 8)
dances("feasting_smith", (106, 115), (239, 177), 0, -4, 8)
dances("feasting_diru", (148, 123), (142, 158), 0, 5, 5)
film.overlay("three", "front_table", begin, END)
dances("feasting_deze", (74, 84), (209, 182), .5, -6, 4)
