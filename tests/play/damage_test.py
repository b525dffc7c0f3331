#!/usr/bin/env python3
"""Damages the files of a player who has come far, one letter, bit or file at a time, and starts the game.

    damage_test.py [--rounds 500] [--seed 1] [--jobs 4]

Every start must lead on from the title, and must keep what the other files hold.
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

ROOT = pathlib.Path(__file__).resolve().parents[2]
TO_MAP = ["wait 2000", "tap 100 100", "wait 2500"]
LOOK = ["tree ScreenHome", "tree went wrong"]  # prints nothing where all is well
TO_WORKSHOP = [*TO_MAP, *LOOK, "tap btWorkshop", "wait 2000", *LOOK, "key back", "wait 2000", *LOOK, "quit"]
FAULTS = "ScreenHome", "went wrong", "Sanitizer"


def play(documents, *commands):
    done = subprocess.run([ROOT / "tools/play", "--documents", documents], input="\n".join(commands), text=True,
                          capture_output=True)
    return done.stdout + done.stderr


def play_far(documents):
    """Makes a player with something in each of his files."""
    learned = {"firstPlay": False, "kTutorialManagerCurrentState": "kTutorialManagerStep62",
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
    # Once into a cave, for its file.
    settings.write_text(json.dumps({**learned, "kTutorialPhase1Completed": False}))
    play(documents, *TO_MAP, "wait 3000", "quit")
    kept = json.loads(settings.read_text())
    settings.write_text(json.dumps({**kept, **learned, "GamePlayerLevelManagerSaveKey": level}))
    with sqlite3.connect(documents / "data.db") as database:
        database.execute("UPDATE relic SET collected = 'true' WHERE id < 12")
        database.execute("UPDATE equip SET locked = 'false' WHERE id IN (2, 3, 14, 15, 27)")
        database.execute("UPDATE blueprint SET available = 'true' WHERE id IN (4, 5)")
        database.execute("UPDATE player SET pick_id = 3, weapon_id = 15, armor_id = 27")
    database.close()
    output = play(documents, *TO_WORKSHOP)
    assert "not on the screen" not in output, output


def progress(documents):
    """What the player would miss, by the file that holds it."""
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


def damage(path, chance):
    """Returns what was done, for the report."""
    content = bytearray(path.read_bytes())
    way = chance.choice(["bit", "letter", "letter", "letter", "cut", "kind"])
    at = chance.randrange(len(content))
    if path.suffix == ".db" and way == "letter":  # most of a database is empty
        at = chance.choice([i for i, byte in enumerate(content) if chr(byte).isalnum()])
    near = bytes(content[max(0, at - 25):at + 15])
    if way == "kind":
        path.unlink()
        kind = chance.choice(["folder", "nothing", "empty", "zeros"])
        if kind == "folder":
            (path / "inside").mkdir(parents=True)
        elif kind != "nothing":
            path.write_bytes(b"" if kind == "empty" else bytes(len(content)))
        return kind
    if way == "bit":
        content[at] ^= 1 << chance.randrange(8)
    elif way == "letter":
        content[at] = ord(chance.choice("abcdefghijklmnopqrstuvwxyz0123456789\"{}[],:"))
    path.write_bytes(content[:at] if way == "cut" else content)
    return f"{way} at {at}: {near} -> {chr(content[at])!r}"


def start_damaged(good, before, number, seed):
    """Returns what went wrong, or nothing."""
    chance = random.Random(f"{seed} {number}")
    with tempfile.TemporaryDirectory() as folder:
        documents = pathlib.Path(folder, "documents")
        shutil.copytree(good, documents)
        victim = chance.choice(sorted(path for path in documents.iterdir() if path.stat().st_size > 2))
        what = f"{number}: {victim.name}, {damage(victim, chance)}"
        output = play(documents, *TO_WORKSHOP)
        faults = [line for line in output.splitlines()
                  if "ZBAnalytics" not in line and any(fault in line for fault in FAULTS)]
        try:
            after = progress(documents)
            faults += [f"{name} lost {before[name]} for {after[name]}"[:300]
                       for name in before if name != victim.name and after[name] != before[name]]
        except (OSError, ValueError, sqlite3.Error) as error:
            faults.append(repr(error))
        return [f"{what}\n    {fault}" for fault in faults], victim.name


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    options.add_argument("--rounds", type=int, default=12)
    options.add_argument("--seed", default="1")
    options.add_argument("--jobs", type=int, default=2)
    options = options.parse_args()
    with tempfile.TemporaryDirectory() as folder, concurrent.futures.ThreadPoolExecutor(options.jobs) as pool:
        good = pathlib.Path(folder)
        play_far(good)
        before = progress(good)
        starts = [pool.submit(start_damaged, good, before, number, options.seed) for number in range(options.rounds)]
        faults = collections.Counter()
        for start in starts:
            found, name = start.result()
            faults[name] += len(found)
            print(*found, sep="\n", end="\n" if found else "", flush=True)
    if options.rounds > 20:
        print(dict(faults))
    sys.exit(1 if faults.total() else 0)


main()
