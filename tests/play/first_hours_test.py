#!/usr/bin/env python3
"""Plays the real game like a new player, from the title to the end of the tutorial.

Taps where the tutorial's hand points, reads all dialogue, and digs along the paths in PATHS.

    first_hours_test.py [--kill] [--pictures DIR] [--size 1024x768]

With --kill, the process is killed and restarted at each new step of the tutorial.
"""
import argparse
import json
import os
import pathlib
import re
import subprocess
import sys
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]

# The cells to dig through to reach the tutorial's target, by the name of the dig site.
PATHS = {
    "Cave of Beginnings": "11,15 11,14 11,13 11,12 10,12 10,11 10,10 10,9 10,8 11,8 12,8 12,7 12,6 13,6 13,5 14,5",
    "Blackrock Mine": "15,21 16,21 16,20 16,19 16,18 16,17 16,16 16,15 16,14 16,13 16,12 16,11 16,10 15,10 14,10",
}
LAST_STEP = "50"
MAX_IDLE_ACTIONS = 400  # without a new tutorial step
STUCK = ROOT / "build/stuck.png"


class Node:
    LINE = re.compile(r'\s*(\D+?)(?: ([^\s"]\S*))?(?: "(.*)")?  (-?\d+),(-?\d+) (\d+)x(\d+)( hidden)?$')

    def __init__(self, match):
        self.text = f"{match[1]} {match[2] or ''} {match[3] or ''}"
        self.name, self.caption = match[2], match[3]
        x, y, self.width, height = (int(match[i]) for i in range(4, 8))
        self.center = x + self.width / 2, y + height / 2


class Game:
    """The running game, which reads script commands from its standard input."""

    def __init__(self, documents, size):
        self.process = subprocess.Popen(
            [ROOT / "tools/play", "--documents", documents, "--size", size],
            stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True)
        os.environ.setdefault("RUBBLEWICK", str(ROOT / "build/release/rubblewick"))  # don't build it again
        self.steps = []

    def run(self, *commands):
        self.process.stdin.write("\n".join([*commands, "log", "say done", ""]))
        self.process.stdin.flush()
        output = []
        for line in self.process.stdout:
            if line == "done\n":
                return output
            step = re.search(r"tutorial step reached\tkTutorialManagerStep(\S+)", line)
            if step:
                self.steps.append(step[1])
            else:
                output.append(line.rstrip("\n"))
        sys.exit("The game has ended unexpectedly: " + "\n".join(output[-3:]))

    def find(self, text=""):
        return [Node(match) for match in map(Node.LINE.match, self.run("tree " + text)) if match]

    def tap(self, position, delay=300):
        self.run(f"tap {position[0]:.0f} {position[1]:.0f}", f"wait {delay}")

    def kill(self):
        self.process.kill()
        self.process.wait()


def scroll_to(game, position):
    """Drags the map if the position is too near the edge of the screen. Returns whether it did."""
    x, y = position
    if 90 < x < 400 and 70 < y < 230:
        return False
    dx, dy = max(-150, min(150, 240 - x)), max(-100, min(100, 150 - y))
    start = 240 - dx / 2, 150 - dy / 2
    game.run(f"press 0 {start[0]:.0f} {start[1]:.0f}", f"move 0 {start[0] + dx:.0f} {start[1] + dy:.0f} 300",
            "wait 200", "release 0", "wait 100")
    return True


def dig(game, nodes):
    enemies = [node for node in nodes if node.text.startswith("enemy")]
    path = next(path for site, path in PATHS.items() if game.find("all " + site))
    cells = {node.name: node for node in nodes if node.text.startswith("cell") and node.width}
    block = next((cells[cell] for cell in path.split() if cell in cells), None)
    if not block:
        return game.run("wait 500")  # while the hero picks something up
    if scroll_to(game, block.center):
        return
    game.tap(block.center, 500)
    if enemies:
        game.tap(enemies[0].center, 1000)


def act(game):
    nodes = game.find()
    screen = next((node.name for node in nodes if node.text.startswith("scene")), None)
    hand = next((node for node in nodes if "dialogue_tap" in node.text), None)
    button = next((node for node in reversed(nodes) if node.caption in ("Ok", "OK")), None)
    if button:
        game.tap(button.center, 1000)
    elif hand:
        game.tap((hand.center[0] - 5, hand.center[1] - 10))
    elif any("dialogue_nameholder" in node.text for node in nodes):
        game.tap((240, 290))
    elif screen == "ScreenHome":
        game.tap((240, 100))
    elif screen == "ScreenGame2":
        exit_button = next((node for node in nodes if node.name == "btExit"), None)
        if exit_button:
            game.tap(exit_button.center)
        else:
            dig(game, nodes)
    else:
        game.run("wait 500")
    return screen


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("--kill", action="store_true")
    parser.add_argument("--pictures", type=pathlib.Path)
    parser.add_argument("--size", default="1136x640")
    options = parser.parse_args()

    with tempfile.TemporaryDirectory() as documents:
        game = Game(documents, options.size)
        reached, idle = [], 0
        while True:
            screen = act(game)
            new = [step for step in game.steps if step not in reached]
            idle = 0 if new else idle + 1
            if idle > MAX_IDLE_ACTIONS:
                game.run(f"shot {STUCK}")
                game.kill()
                sys.exit(f"Stuck on {screen} after step {reached[-1:]}; see {STUCK}")
            reached += new
            if new and options.pictures:
                game.run("wait 2500", f"shot {options.pictures.resolve()}/{len(reached):02}-{new[-1]}.png")
            if new and options.kill:
                game.kill()
                game = Game(documents, options.size)
            if LAST_STEP in reached and screen == "ScreenGame" and idle > 15:
                break
        game.run("expect Ismia", "expect btWorkshop")
        game.kill()
        settings = json.loads(pathlib.Path(documents, "ZBSettingsFile.json").read_text())
    assert all(settings.get(f"kTutorialPhase{phase}Completed") for phase in range(7)), settings
    assert settings["KEnergyForAction"] == 1, settings
    print(f"{len(reached)} steps")


if __name__ == "__main__":
    main()
