#!/usr/bin/python3
"""What the folders may use: of each other, only those above them in the lists of docs/architecture.md."""
import pathlib
import re
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]


def orders():
    """Layer -> its folders in their order, from the lists that begin with src/LAYER/."""
    found, layer = {}, None
    for line in (ROOT / "docs/architecture.md").read_text().splitlines():
        if head := re.fullmatch(r"src/(\w+)/", line):
            layer = found.setdefault(head[1], [])
        elif layer is not None and (folder := re.match(r"    (\w+)/", line)):
            layer.append(folder[1])
        else:
            layer = None
    return found


class Folders(unittest.TestCase):
    def test_each_uses_only_those_above_it(self):
        for layer, order in orders().items():
            base = ROOT / "src" / layer
            self.assertCountEqual(order, [path.name for path in base.iterdir() if path.is_dir()])
            wrong = []
            for file in sorted(base.rglob("*.[hc]*")):
                place = file.relative_to(base).parts
                if len(place) == 1:
                    continue  # what lies beside the folders stands over all of them
                for used in re.findall(rf'#include "{layer}/([^"]+)"', file.read_text()):
                    folder = used.split("/")[0]
                    if folder not in order or order.index(folder) > order.index(place[0]):
                        wrong.append(f"{file.relative_to(ROOT)} uses {layer}/{used}")
            self.assertEqual(wrong, [])

    def test_the_lists_are_there(self):
        self.assertEqual({"zblibrary", "game"}, set(orders()))


if __name__ == "__main__":
    unittest.main()
