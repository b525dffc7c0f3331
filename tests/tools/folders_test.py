#!/usr/bin/python3
"""Checks that each source folder includes only itself and folders above it in docs/architecture.md."""
import pathlib
import re
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]


def folder_orders():
    """Returns the folders of each layer in the order of the lists that start with src/LAYER/."""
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
                    continue  # files next to the folders may include any folder
                for included in re.findall(rf'#include "{layer}/([^"]+)"', file.read_text()):
                    folder = included.split("/")[0]
                    if folder not in order or order.index(folder) > order.index(parts[0]):
                        errors.append(f"{file.relative_to(ROOT)} includes {layer}/{included}")
            self.assertEqual(errors, [])

    def test_finds_both_lists(self):
        self.assertEqual({"zblibrary", "game"}, set(folder_orders()))


if __name__ == "__main__":
    unittest.main()
