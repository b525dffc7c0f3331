#!/usr/bin/env python3
"""Ads are on the screen only where a setting asks for the placeholders."""
import json
import pathlib
import subprocess
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]


def play(settings, *commands):
    with tempfile.TemporaryDirectory() as documents:
        pathlib.Path(documents, "ZBSettingsFile.json").write_text(json.dumps(settings))
        return subprocess.run([ROOT / "tools/play", "--documents", documents], input="\n".join(commands),
                              text=True, capture_output=True, check=True).stdout


come_back = {"firstPlay": False}
assert "Dummy" not in play(come_back, "wait 5000", "expect ScreenHome", "tree")
rest = play({**come_back, "kZBDummyAds": True}, "wait 5000", "expect Dummy Interstitial Ad", "tap closeBtn",
            "expect ScreenHome", "tree")
assert "Dummy" not in rest
