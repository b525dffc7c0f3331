#!/usr/bin/env python3
"""Damages one saved file of an advanced player in each round, and starts the game. Also damages the settings of a
player who is still in the tutorial.

    damage_test.py [--rounds 500] [--seed 1] [--jobs 4]

The advanced player must get past the title screen, and the saved data in the other files must stay. The tutorial must
continue to its end.
"""
import argparse
import collections
import concurrent.futures
import json
import pathlib
import random
import shutil
import sqlite3
import subprocess
import sys
import tempfile
import time

import first_hours_test

ROOT = pathlib.Path(__file__).resolve().parents[2]
TO_MAP = ["wait 2000", "tap 100 100", "wait 2500"]
FIND_ERRORS = ["tree ScreenHome", "tree went wrong"]  # prints a node if the game shows the title or an error
TO_WORKSHOP = [*TO_MAP, *FIND_ERRORS, "tap btWorkshop", "wait 2000", *FIND_ERRORS, "key back", "wait 2000",
               *FIND_ERRORS, "quit"]
FAULTS = "ScreenHome", "went wrong", "Sanitizer"


def play(documents, *commands):
    process = subprocess.run([ROOT / "tools/play", "--documents", documents], input="\n".join(commands), text=True,
                             capture_output=True)
    return process.stdout + process.stderr


def create_saved_game(documents):
    """Creates a saved game with data in each file."""
    finished_tutorial = {"firstPlay": False, "kTutorialManagerCurrentState": "kTutorialManagerStep62",
                         **{f"kTutorialPhase{i}Completed": True for i in range(7)}}
    totals = [0, 15, 50, 110, 190, 280, 380, 490, 610, 740, 880, 1030, *range(1180, 4000, 150)]
    level = {"currentLevel": 17, "currentExperience": totals[16] + 70, "currentExperienceDelta": 70,
             "experienceForLevel": {str(i + 1): total for i, total in enumerate(totals[:18])}}
    settings = documents / "ZBSettingsFile.json"
    (documents / "ZBCreditsFile.json").write_text(json.dumps({"kCreditCoins": 777, "kCreditDiamonds": 33}))
    (documents / "ZBProductsFile.json").write_text(json.dumps({"kUpgradableLife": {"purchaseCount": 2}}))
    now = time.time()
    (documents / "zbrealworldclocks.json").write_text(
        json.dumps({"kProductBluePrint4": {"startTime": now, "endTime": now + 9999, "setTime": now}}))
    # With phase 1 open, the game starts at a dig site, and saves the file of this site.
    settings.write_text(json.dumps({**finished_tutorial, "kTutorialPhase1Completed": False}))
    play(documents, *TO_MAP, "wait 3000", "quit")
    saved = json.loads(settings.read_text())
    settings.write_text(json.dumps({**saved, **finished_tutorial, "GamePlayerLevelManagerSaveKey": level}))
    with sqlite3.connect(documents / "data.db") as database:
        database.execute("UPDATE relic SET collected = 'true' WHERE id < 12")
        database.execute("UPDATE equip SET locked = 'false' WHERE id IN (2, 3, 14, 15, 27)")
        database.execute("UPDATE blueprint SET available = 'true' WHERE id IN (4, 5)")
        database.execute("UPDATE player SET pick_id = 3, weapon_id = 15, armor_id = 27")
    database.close()
    output = play(documents, *TO_WORKSHOP)
    assert "not on the screen" not in output, output


def read_saved_data(documents):
    """Returns the important saved data by file name."""
    def table(name):
        return json.loads((documents / name).read_text())
    settings = table("ZBSettingsFile.json")
    with sqlite3.connect(documents / "data.db") as database:
        owned = [database.execute(query).fetchall() for query in (
            "SELECT id FROM relic WHERE collected = 'true'", "SELECT id FROM equip WHERE locked = 'false'",
            "SELECT id FROM blueprint WHERE available = 'true'", "SELECT pick_id, weapon_id, armor_id FROM player")]
    database.close()
    credits = table("ZBCreditsFile.json")
    return {
        "ZBSettingsFile.json": [settings.get("GamePlayerLevelManagerSaveKey", {}).get("currentLevel"),
                                [settings.get(f"kTutorialPhase{i}Completed") for i in range(7)]],
        "ZBCreditsFile.json": [credits.get("kCreditCoins"), credits.get("kCreditDiamonds")],
        "data.db": owned,
        "ZBProductsFile.json": table("ZBProductsFile.json"),
        "zbrealworldclocks.json": sorted(table("zbrealworldclocks.json")),
        "save_file_continent_1.json": table("save_file_continent_1.json"),
    }


def damage(path, rng):
    """Damages the file at random and returns a description."""
    content = bytearray(path.read_bytes())
    kind = rng.choice(["bit", "letter", "letter", "letter", "cut", "replace"])
    offset = rng.randrange(len(content))
    if path.suffix == ".db" and kind == "letter":  # avoids the empty parts of the database
        offset = rng.choice([i for i, byte in enumerate(content) if chr(byte).isalnum()])
    context = bytes(content[max(0, offset - 25):offset + 15])
    if kind == "replace":
        path.unlink()
        replacement = rng.choice(["folder", "missing", "empty", "zeros"])
        if replacement == "folder":
            (path / "inside").mkdir(parents=True)
        elif replacement != "missing":
            path.write_bytes(b"" if replacement == "empty" else bytes(len(content)))
        return replacement
    if kind == "bit":
        content[offset] ^= 1 << rng.randrange(8)
    elif kind == "letter":
        content[offset] = ord(rng.choice("abcdefghijklmnopqrstuvwxyz0123456789\"{}[],:"))
    path.write_bytes(content[:offset] if kind == "cut" else content)
    return f"{kind} at {offset}: {context} -> {chr(content[offset])!r}"


def start_with_damage(saved_game, before, number, seed):
    """Returns a list of faults and the name of the damaged file."""
    rng = random.Random(f"{seed} {number}")
    with tempfile.TemporaryDirectory() as folder:
        documents = pathlib.Path(folder, "documents")
        shutil.copytree(saved_game, documents)
        damaged = rng.choice(sorted(path for path in documents.iterdir() if path.stat().st_size > 2))
        description = f"{number}: {damaged.name}, {damage(damaged, rng)}"
        output = play(documents, *TO_WORKSHOP)
        faults = [line for line in output.splitlines()
                  if "ZBAnalytics" not in line and any(fault in line for fault in FAULTS)]
        try:
            after = read_saved_data(documents)
            faults += [f"{name} changed from {before[name]} to {after[name]}"[:300]
                       for name in before if name != damaged.name and after[name] != before[name]]
        except (OSError, ValueError, sqlite3.Error) as error:
            faults.append(repr(error))
        return [f"{description}\n    {fault}" for fault in faults], damaged.name


def play_tutorial(documents, last_step):
    """Plays until this step of the tutorial starts, kills the process, and returns all steps since the start."""
    game = first_hours_test.Game(documents, "1136x640")
    for _ in range(1000):
        first_hours_test.act(game)
        if last_step in game.steps:
            break
    game.kill()
    return game.steps


def damage_tutorial():
    """Returns the same as `start_with_damage`."""
    with tempfile.TemporaryDirectory() as documents:
        settings, backup = (pathlib.Path(documents, "ZBSettingsFile.json" + suffix) for suffix in ("", "-saved"))
        play_tutorial(documents, "36")
        settings.write_text("{")
        steps = play_tutorial(documents, "38")
        faults = [] if steps[0] == "36" else [f"With a backup, the tutorial continues at {steps[0]} instead of 36"]
        # Without settings, the tutorial starts again, but the player has already done most of its tasks.
        settings.unlink()
        backup.unlink(missing_ok=True)
        steps = play_tutorial(documents, first_hours_test.LAST_STEP)
        if steps[-1] != first_hours_test.LAST_STEP:
            faults.append(f"Without settings, the tutorial stops at {steps[-1]}")
        return faults, "tutorial"


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("--rounds", type=int, default=12)
    options.add_argument("--seed", default="1")
    options.add_argument("--jobs", type=int, default=2)
    options = options.parse_args()
    with tempfile.TemporaryDirectory() as folder, concurrent.futures.ThreadPoolExecutor(options.jobs) as pool:
        saved_game = pathlib.Path(folder)
        create_saved_game(saved_game)
        before = read_saved_data(saved_game)
        starts = [pool.submit(damage_tutorial)]
        starts += [pool.submit(start_with_damage, saved_game, before, number, options.seed) for number in range(options.rounds)]
        faults = collections.Counter()
        for start in starts:
            found, name = start.result()
            faults[name] += len(found)
            print(*found, sep="\n", end="\n" if found else "", flush=True)
    if options.rounds > 20:
        print(dict(faults))
    sys.exit(1 if faults.total() else 0)


main()
