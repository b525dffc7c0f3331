"""Tests of tools/art with small sheets, and checks of the real sheets in assets/art."""
import json
import pathlib
import re
import shutil
import subprocess
import sys
import tempfile
import unittest

import cairo

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
from artkit import contact  # noqa: E402
from artkit.drawing import Library  # noqa: E402
from artkit.sheets import Sheet, stamps, sweep  # noqa: E402
from artkit.shapes import outline, path  # noqa: E402

MANIFEST = """
size = [{width}, 30]
[[frames]]
box = [20.5, 15.75]
trimmed = true
names = ["dot", "pinned"]
[[frames]]
box = [8, 8]
names = ["dot2"]
[[frames]]
box = [16, 16]
names = ["dot_large"]
[pins]
pinned = [3, 20, 12, 10, 4, 5]
"""
DRAWINGS = """<svg>
  <share id="spot" r="2"><circle cx="10" cy="10" r="{r}" fill="$gold.b"/></share>
  <g id="dot"><put id="spot" r="{dot}"/></g>
  <g id="pinned"><put id="spot" r="{pinned}"/></g>
  <g id="dot2"><rect width="8" height="8" fill="#f00"/></g>
  <g id="dot_large"><rect width="16" height="16" fill="#00f"/></g>
</svg>"""


class ArtTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.source, self.out = pathlib.Path(folder.name) / "Screen" / "Test-sheet", pathlib.Path(folder.name) / "out"
        self.source.mkdir(parents=True)

    def build(self, width=60, pinned=4, dot=3):
        (self.source / "sheet.toml").write_text(MANIFEST.format(width=width))
        (self.source / "all.svg").write_text(DRAWINGS.replace("{pinned}", str(pinned)).replace("{dot}", str(dot)))
        return Sheet.load(self.source).build(self.out)

    def table(self):
        return json.loads((self.out / "assets/Screen/Test-sheet.json").read_text())

    def test_table_contains_trimmed_and_pinned_frames(self):
        self.build()
        frames = self.table()["frames"]
        self.assertEqual(["dot", "dot2", "dot_large", "pinned"], [frame["name"] for frame in frames])  # sorted by bytes
        dot, dot2, _, pinned = frames
        self.assertEqual((7, 7, 6, 6), (dot["sourceX"], dot["sourceY"], dot["width"], dot["height"]))
        self.assertEqual((21, 16), (dot["sourceWidth"], dot["sourceHeight"]))  # 20.5 and 15.75 are rounded, halves up
        self.assertNotIn("sourceX", dot2)
        self.assertEqual([3, 20, 12, 10, 4, 5], [pinned[key] for key in ("x", "y", "width", "height", "sourceX", "sourceY")])

    def test_images_have_the_positions_of_the_table_in_all_three_sizes(self):
        self.build()
        frame = self.table()["frames"][1]
        for scale, suffix in ((1, ""), (2, "-ipad"), (4, "-ipadhd")):
            image = cairo.ImageSurface.create_from_png(str(self.out / f"assets/Screen/Test-sheet{suffix}.png"))
            self.assertEqual((60 * scale, 30 * scale), (image.get_width(), image.get_height()))
            offset = (frame["y"] + 4) * scale * image.get_stride() + (frame["x"] + 4) * scale * 4
            self.assertEqual(b"\x00\x00\xff\xff", bytes(image.get_data()[offset:offset + 4]))

    def test_rebuilds_only_changed_sheets(self):
        self.assertTrue(self.build())
        self.assertFalse(self.build())
        self.assertTrue(self.build(pinned=3))
        (self.out / "assets/Screen/Test-sheet-ipad.png").unlink()
        self.assertTrue(self.build(pinned=3))

    def test_removes_files_of_removed_drawings(self):
        def files():
            return sorted(file.name for file in (self.out / "assets/Screen").glob("*"))

        loose = self.source.parent / "loose"
        loose.mkdir()
        (loose / "all.svg").write_text('<svg><g id="a"><rect width="9" height="9"/></g><g id="b"><rect width="9" height="9"/></g></svg>')
        self.build()
        sheet = files()
        for names in ('"a", "b"', '"b"'):
            before = stamps(self.out)
            (loose / "sheet.toml").write_text(f"[[frames]]\nbox = [8, 8]\nnames = [{names}]")
            Sheet.load(loose).build(self.out)
            sweep(self.out, before)
        self.assertEqual(sheet + ["b-ipad.png", "b-ipadhd.png", "b.png"], files())
        (loose / "sheet.toml").unlink()
        sweep(self.out, stamps(self.out))
        self.assertEqual(sheet, files())

    def test_builds_all_requested_sheets(self):
        def build_sheets(*names):
            return subprocess.run([ROOT / "tools/art", "--from", self.source.parents[1], self.out, *names], capture_output=True, text=True)

        self.build()
        for name in ("Other/Test-sheet", "Other/more"):
            shutil.copytree(self.source, self.source.parents[1] / name)
        self.assertIn("2 of 3 sheets made", build_sheets("Screen/Test-sheet", "Other").stdout)
        self.assertIn("no sheet is called Othello", build_sheets("Other", "Othello").stderr)

    def test_reports_errors_in_drawings(self):
        for change, message in (({"width": 20}, "too small, no room for dot"), ({"width": 14}, "too small for the pin"), ({"pinned": 6}, "must stay within"),
                              ({"pinned": 0}, "pinned is empty"), ({"dot": 7}, "dot is cut off at the bottom of its 21 x 16 box")):
            with self.subTest(message), self.assertRaisesRegex(ValueError, message):
                self.build(**change)

    def test_contact_sheet_grows_in_both_directions(self):  # images can't be higher than 32767 pixels
        (self.source / "sheet.toml").write_text('[[frames]]\nbox = [300, 400]\nnames = ["a"]')
        (self.source / "all.svg").write_text('<svg><g id="a"><rect width="300" height="400"/></g></svg>')
        sheet = Sheet.load(self.source)
        sheet.frames *= 3
        contact.write(self.out / "new/page.png", [sheet], 4)
        page = cairo.ImageSurface.create_from_png(str(self.out / "new/page.png"))
        self.assertLess(page.get_height(), 2 * page.get_width())

    def test_expands_short_forms_of_outlines(self):
        for short, full in (("^2 0,0 10,0 10,10! 0,10", "M0,2Q0,0 2,0L8,0Q10,0 10,2L10,10L2,10Q0,10 0,8Z"),
                            ("~0,0! 4,0! 4,4!", "M0,0L4,0L4,4L0,0Z"), ("@5,5,3", "M2,5a3,3 0 1 1 6,0a3,3 0 1 1 -6,0Z")):
            self.assertEqual(full, path(short))

    def test_paints_can_have_the_names_of_drawings(self):
        (self.source / "all.svg").write_text("""<svg>
          <share id="wood"><circle r="1"/></share><g id="clump"><put id="wood"/></g><figure id="tree" w="8" h="8"><form id="leaf" t="leaf" d="@4,4,3"/></figure>
          <variant id="bare" of="tree" tones="leaf=gold"><drop id="leaf"/></variant></svg>""")
        library = Library([self.source])
        for paint in ("wood", "leaf"):
            self.assertIn("<linearGradient", library.definition(paint)[1])

    def test_limbs_have_the_given_width(self):
        xs, ys = zip(*outline(path("=8,4 0,0 20,0")))
        self.assertAlmostEqual(8, 2 * max(y for x, y in zip(xs, ys) if abs(x) < .5), 0)
        self.assertAlmostEqual(4, 2 * max(y for x, y in zip(xs, ys) if abs(x - 20) < .5), 0)
        self.assertLess(-4, min(xs))
        self.assertGreater(22, max(xs))

    def test_images_named_in_data_exist(self):
        def names(sheet):
            return {frame.name for frame in Sheet.load(ROOT / "assets/art" / sheet).frames}

        def names_in(file, pattern):
            return set(re.findall(pattern, (ROOT / "assets" / file).read_text()))

        tiles = json.loads((ROOT / "assets/ContinentLevels/TileCatalogue.json").read_text())
        for used, sheet in ((names_in("Database/equip.sql", r"'((?:pick|weapon|armor)_\w+)'"), "General/Tools-sheet"),
                            (names_in("Database/relic.sql", r"'([a-z]+\d)', *'"), "General/Relics-sheet"),
                            ({name for layer in tiles.values() for name in layer.values()}, "ScreenGame/GameTiles-sheet")):
            self.assertTrue(used)
            self.assertEqual(set(), used - names(sheet), sheet)

    def test_frames_named_in_code_exist(self):
        drawn = {frame.name for file in (ROOT / "assets/art").glob("*/*/sheet.toml") for frame in Sheet.load(file.parent).frames}
        code = "".join(file.read_text() for file in (ROOT / "src/game").rglob("*.[hc]*"))
        used = set(re.findall(r'\.frame = "(\w+)"', code))
        for pair in re.findall(r'\{\w+[sS]heet,\s*"(\w+)",\s*"(\w+)"', code):  # the two images of a button
            used.update(pair)
        used.update(re.findall(r'"(floor_\w+)"', code))
        self.assertLess(100, len(used))
        self.assertEqual(set(), used - drawn)

    def test_skeletons_show_images_in_original_size(self):
        documents = [path for folder in ("General", "Screen*") for path in (ROOT / "assets").glob(folder + "/*.json")]
        self.assertTrue(documents)
        equipment = set()
        for document in documents:
            for attachments in json.loads(document.read_text())["skins"]["default"].values():
                for name, attachment in attachments.items():
                    sheet, picture = name.split("/")
                    sheet = Sheet.load(ROOT / "assets/art" / document.parent.name / f"{sheet[0].upper()}{sheet[1:]}-sheet")
                    box = {frame.name: frame.box for frame in sheet.frames}[picture]
                    self.assertEqual([4 * side for side in box], [attachment["width"], attachment["height"]], name)
                    equipment.add(picture)
        tools = {frame.name for frame in Sheet.load(ROOT / "assets/art/General/Tools-sheet").frames}
        self.assertEqual(set(), {name for name in tools if re.match("pick|weapon", name)} - equipment,
                         "not visible in the hero's hand: add them to assets/General/pick.json or weapon.json")


if __name__ == "__main__":
    unittest.main()
