#!/usr/bin/python3
"""What the folders may use: of each other, only those above them in the lists of docs/architecture.md."""
import pathlib
import re
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]


def folder_orders():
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
    def test_includes_only_folders_listed_above(self):
        for layer, order in folder_orders().items():
            base = ROOT / "src" / layer
            self.assertCountEqual(order, [path.name for path in base.iterdir() if path.is_dir()])
            errors = []
            for file in sorted(base.rglob("*.[hc]*")):
                parts = file.relative_to(base).parts
                if len(parts) == 1:
                    continue  # what lies beside the folders stands over all of them
                for included in re.findall(rf'#include "{layer}/([^"]+)"', file.read_text()):
                    folder = included.split("/")[0]
                    if folder not in order or order.index(folder) > order.index(parts[0]):
                        errors.append(f"{file.relative_to(ROOT)} includes {layer}/{included}")
            self.assertEqual(errors, [])

    def test_finds_both_lists(self):
        self.assertEqual({"zblibrary", "game"}, set(folder_orders()))


if __name__ == "__main__":
    unittest.main()
