#!/usr/bin/env python3
"""Checks when the game requests ads, and that it shows placeholders only with the setting kZBDummyAds."""
import json
import pathlib
import subprocess
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]


def play(settings, *commands, credits={}):
    """Plays the commands. Returns the output and the number of requested ads."""
    with tempfile.TemporaryDirectory() as documents:
        pathlib.Path(documents, "ZBSettingsFile.json").write_text(json.dumps(settings))
        pathlib.Path(documents, "ZBCreditsFile.json").write_text(json.dumps(credits))
        output = subprocess.run([ROOT / "tools/play", "--documents", documents], input="\n".join(commands),
                                text=True, capture_output=True, check=True).stdout
        counter = pathlib.Path(documents, "ZBInterstitialInfo.json")
        return output, json.loads(counter.read_text())["showCount"] if counter.exists() else 0


returning_player = {"firstPlay": False}
assert "Dummy" not in play(returning_player, "wait 5000", "expect ScreenHome", "tree")[0]
output, _ = play({**returning_player, "kZBDummyAds": True}, "wait 5000", "expect Dummy Interstitial Ad",
                 "tap closeBtn", "expect ScreenHome", "tree")
assert "Dummy" not in output

# When the player closes the energy offer, an ad is requested.
finished_tutorial = {**returning_player, **{f"kTutorialPhase{i}Completed": True for i in range(7)},
                     "kTutorialManagerCurrentState": "kTutorialManagerStep62", "kZBDummyAds": True}
open_map = ["wait 5000", "tap closeBtn", "wait 500", "tap 100 100", "wait 2500", "expect ScreenGame"]
_, requests = play(finished_tutorial, *open_map, credits={"kCreditEnergy": 0})
_, requests_after_declining = play(finished_tutorial, *open_map, "tap 290 160", "wait 1200", "tap btClose", "wait 500",
                                   credits={"kCreditEnergy": 0})
assert requests_after_declining == requests + 1, (requests, requests_after_declining)
