#!/usr/bin/env python3
"""Checks that a second game with the same documents folder doesn't start.

Otherwise, both processes would overwrite each other's saved data.
"""
import pathlib
import subprocess
import tempfile

ROOT = pathlib.Path(__file__).resolve().parents[2]


def start(documents):
    return subprocess.Popen([ROOT / "tools/play", "--documents", documents], text=True, stdin=subprocess.PIPE,
                            stdout=subprocess.PIPE, stderr=subprocess.STDOUT)


with tempfile.TemporaryDirectory() as documents:
    first = start(documents)
    first.stdin.write("say playing\n")
    first.stdin.flush()
    while "playing" not in (line := first.stdout.readline()):
        assert line, "the first game didn't start"
    second = start(documents)
    output, _ = second.communicate("say playing\n")
    assert second.returncode == 1 and "already running" in output, output
    output, _ = first.communicate("expect ScreenHome\n")
    assert first.returncode == 0, output

    third = start(documents)
    output, _ = third.communicate("say playing\n")
    assert third.returncode == 0, output
