#!/usr/bin/python3
"""Builds, plays and installs the example game of docs/new-game.md, with the code of that page."""
import pathlib
import re
import subprocess
import unittest

import cairo

ROOT = pathlib.Path(__file__).resolve().parents[2]
HOME = ROOT / "build/next-game"  # not deleted, so that later runs only build the changes


def run(*command, **options):
    process = subprocess.run(command, capture_output=True, text=True, **options)
    if process.returncode:
        raise AssertionError(f"{' '.join(map(str, command))}\n{(process.stdout + process.stderr)[-3000:]}")
    return process.stdout


class NextGame(unittest.TestCase):
    def test_example_can_be_built_played_and_installed(self):
        page = (ROOT / "docs/new-game.md").read_text()
        folder = HOME / "pebble-pop"
        folder.mkdir(parents=True, exist_ok=True)
        for name, language in (("CMakeLists.txt", "cmake"), ("main.cpp", "cpp")):
            text = re.search(rf"```{language}\n(.*?)```", page, re.S)[1]
            if not (folder / name).exists() or (folder / name).read_text() != text:
                (folder / name).write_text(text)
        library = HOME / "rubblewick"
        if not library.exists():
            library.symlink_to(ROOT)
        (folder / "assets").mkdir(exist_ok=True)
        (folder / "assets/own.txt").write_text("by the game")

        # Without optimisation, building takes half as long.
        run("cmake", "-G", "Ninja", "-B", "build", "-DCMAKE_CXX_FLAGS_RELEASE=-O0", cwd=folder)
        run("cmake", "--build", "build", "-j5", cwd=folder)
        self.assertTrue((folder / "build/pebble-resources/assets/own.txt").exists())
        saves = folder / "saves"
        subprocess.run(["rm", "-rf", saves], check=True)

        def play(script):
            return run("build/pebble", "--play", "--documents", saves, cwd=folder, input=script)

        play("wait 2500\ntap pebble\nexpect 1 coins\nshot pebble.png\n")
        play("wait 100\nexpect 1 coins\n")  # saved by the first run
        picture = cairo.ImageSurface.create_from_png(str(folder / "pebble.png"))
        corners = [bytes(picture.get_data()[offset:offset + 3]) for offset in (0, picture.get_height() * picture.get_stride() - 4)]
        self.assertEqual(corners, [b"\xf2\xcc\x80"] * 2)  # background colour in two opposite corners

        # The installed game must be readable for all users and must not use files of the build folder.
        run("cmake", "--install", "build", "--prefix", HOME / "installed", cwd=folder, umask=0o077)
        self.assertEqual([path for path in (HOME / "installed").rglob("*") if not path.stat().st_mode & 0o004], [])
        (folder / "build/pebble-resources").rename(folder / "build/elsewhere")
        try:
            result = subprocess.run([HOME / "installed/pebble", "--play", "--documents", saves],
                                    input="expect 1 coins\n", capture_output=True, text=True)
        finally:
            (folder / "build/elsewhere").rename(folder / "build/pebble-resources")
        self.assertEqual((result.returncode, result.stderr),
                         (0, "ZBAnalytics:: WARNING :: Analytics configuration not found\n"))


if __name__ == "__main__":
    unittest.main()
