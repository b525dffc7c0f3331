"""Reads the manifest of a sheet, and draws, checks and packs its pictures."""
import hashlib
import json
import math
import os
import pathlib
import random
import re
import tomllib
from dataclasses import dataclass, field

import cairo
import gi
import numpy

gi.require_version("Rsvg", "2.0")
gi.require_version("GdkPixbuf", "2.0")
from gi.repository import GdkPixbuf, GLib, Rsvg  # noqa: E402

from .drawing import Library  # noqa: E402
from .palette import ROOT  # noqa: E402
from .png import write_png  # noqa: E402

SCALE = 4  # pixels per screen unit in the largest size; smaller sizes are averaged from it
SUFFIXES = {1: "", 2: "-ipad", 4: "-ipadhd"}
GAP = 2  # units between packed pictures, so that texture filtering doesn't mix neighbours
MARGIN = 4  # units drawn around each box, to find pictures that are larger than their box


def half_up(value):
    return math.floor(value + .5)


@dataclass
class Frame:
    name: str
    box: tuple  # size before trimming, in screen units
    trimmed: bool = False
    pin: tuple = None  # fixed rectangle that other data relies on: x, y, width, height, source x, source y
    pixels: numpy.ndarray = None
    x: int = 0
    y: int = 0
    width: int = 0
    height: int = 0
    source: tuple = None  # trimmed frames: x, y of the packed rectangle inside the box

    def entry(self):
        values = {"name": self.name, "x": self.x, "y": self.y, "width": self.width, "height": self.height}
        if self.source:
            values.update(sourceX=self.source[0], sourceY=self.source[1],
                          sourceWidth=half_up(self.box[0]), sourceHeight=half_up(self.box[1]))
        return values


@dataclass
class Sheet:
    """A folder with a sheet.toml, which has these fields:

    size = [510, 144]       size of the packed sheet in screen units; default: each frame becomes a file of its own
    trimmed = true          pack only the opaque part; a group of frames can override this
    extend = 1              repeat the edge pixels by this many units, for pictures that are tiled or stretched
    format = "jpg"          format of single files; default: png
    output = "..."          output folder; default: assets/FOLDER
    [[frames]]              box = [w, h] and the names of all frames with this box
    [pins]                  name = [x, y, width, height, source x, source y]: a fixed rectangle on the sheet
    """
    folder: pathlib.Path
    size: tuple = None
    trimmed: bool = False
    extend: int = 0
    format: str = "png"
    output: str = None
    frames: list = field(default_factory=list)

    @classmethod
    def load(cls, folder):
        data = tomllib.loads((folder / "sheet.toml").read_text())
        pins = data.pop("pins", {})
        groups = data.pop("frames")
        sheet = cls(folder, **data)
        sheet.output = sheet.output if sheet.output is not None else f"assets/{folder.parent.name}"
        for group in groups:
            sheet.frames += [Frame(name, tuple(group["box"]), group.get("trimmed", sheet.trimmed), pins.pop(name, None)) for name in group["names"]]
        sheet.frames.sort(key=lambda frame: frame.name.encode())  # the game numbers frames in this order
        names = [frame.name for frame in sheet.frames]
        if duplicates := {name for name in names if names.count(name) > 1}:
            raise ValueError(f"{sheet.name}: listed twice: {', '.join(duplicates)}")
        if pins:
            raise ValueError(f"{sheet.name}: pins for unknown frames: {', '.join(pins)}")
        if sheet.size and (bad := [name for name in names if not re.fullmatch(r"[a-z0-9_]+", name)]):
            raise ValueError(f"{sheet.name}: names may contain only lower-case letters, digits and underscores: {', '.join(bad)}")
        return sheet

    @property
    def name(self):
        return f"{self.folder.parent.name}/{self.folder.name}"

    def library(self):
        return Library(dict.fromkeys((self.folder, self.folder.parent, self.folder.parents[1] / "shared", ROOT / "shared")))

    def drawing(self, frame, library):
        """Returns the frame's picture as a complete SVG document, with a margin around its box."""
        width, height = frame.box
        if not library.has(frame.name):
            raise ValueError(f"{self.name}/{frame.name}: no drawing has this name")
        body = f'<use href="#{frame.name}" width="{width}" height="{height}"/>'
        return library.picture(body, (-MARGIN, -MARGIN, math.ceil(width) + 2 * MARGIN, math.ceil(height) + 2 * MARGIN), SCALE)

    def check(self, frame):
        alpha = frame.pixels[..., 3] > 40
        if not alpha.any():
            raise ValueError(f"{self.name}/{frame.name} is empty")
        edge = MARGIN * SCALE
        if self.size and frame.trimmed:
            right, bottom = edge + math.ceil(frame.box[0]) * SCALE, edge + math.ceil(frame.box[1]) * SCALE
            over = {"left": alpha[:, :edge], "top": alpha[:edge], "right": alpha[:, right:], "bottom": alpha[bottom:]}
            if out := [side for side, part in over.items() if part.any()]:
                raise ValueError(f"{self.name}/{frame.name} is cut off at the {' and '.join(out)} of its "
                                 f"{half_up(frame.box[0])} x {half_up(frame.box[1])} box")

    def trim(self, frame):
        """Removes the margin around the box. Trimmed frames keep only their pin, or their opaque part in whole units."""
        edge, (width, height) = MARGIN * SCALE, (math.ceil(v) for v in frame.box)
        inside = frame.pixels[edge:edge + height * SCALE, edge:edge + width * SCALE]
        if not frame.trimmed:
            frame.width, frame.height, frame.pixels = width, height, inside
            return
        rows, columns = (numpy.flatnonzero((inside[..., 3] > 4).any(axis=axis)) for axis in (1, 0))
        left, top = columns[0] // SCALE, rows[0] // SCALE
        right, bottom = columns[-1] // SCALE + 1, rows[-1] // SCALE + 1
        if frame.pin:
            _, _, w, h, x, y = frame.pin
            if left < x or top < y or right > x + w or bottom > y + h:
                raise ValueError(f"{self.name}/{frame.name}: drawn at {left},{top} to {right},{bottom}, "
                                 f"must stay within {x},{y} to {x + w},{y + h}")
            if x + w > half_up(frame.box[0]) + 2 or y + h > half_up(frame.box[1]) + 2:
                raise ValueError(f"{self.name}/{frame.name}: its pin extends more than 2 units beyond its box")
            left, top, right, bottom = x, y, x + w, y + h
            overhang = max(0, bottom * SCALE - inside.shape[0]), max(0, right * SCALE - inside.shape[1])
            inside = numpy.pad(inside, ((0, overhang[0]), (0, overhang[1]), (0, 0)))
        frame.source = int(left), int(top)
        frame.width, frame.height = int(right - left), int(bottom - top)
        frame.pixels = inside[top * SCALE:bottom * SCALE, left * SCALE:right * SCALE]

    def pack(self):
        """Packs the pictures, large ones first, each into the free rectangle that fits best. Tries several orders, and random ones last."""
        gap = max(GAP, 2 * self.extend)
        pinned = [frame for frame in self.frames if frame.pin]
        for frame in pinned:
            frame.x, frame.y = frame.pin[:2]
            if frame.x + frame.width > self.size[0] or frame.y + frame.height > self.size[1]:
                raise ValueError(f"{self.name}: {self.size[0]} x {self.size[1]} is too small for the pin of {frame.name}")
        rest = [frame for frame in self.frames if not frame.pin]
        orders = (lambda f: f.height * 1000 + f.width, lambda f: f.width * f.height, lambda f: max(f.width, f.height),
                  lambda f: f.width * 1000 + f.height, lambda f: f.width + f.height)
        rng = random.Random(1)  # fixed seed, so that each build gives the same sheet
        orders += (lambda f: f.width * rng.uniform(.7, 1.3),) * 100
        unplaced = None
        for order in orders:
            free = [(self.extend, self.extend, self.size[0] + gap - 2 * self.extend, self.size[1] + gap - 2 * self.extend)]
            for frame in pinned:
                free = _without(free, (frame.x, frame.y, frame.width + gap, frame.height + gap))
            for frame in sorted(rest, key=order, reverse=True):
                w, h = frame.width + gap, frame.height + gap
                fits = [(min(fw - w, fh - h), max(fw - w, fh - h), fy, fx) for fx, fy, fw, fh in free if fw >= w and fh >= h]
                if not fits:
                    unplaced = frame
                    break
                frame.y, frame.x = min(fits)[2:]
                free = _without(free, (frame.x, frame.y, w, h))
            else:
                return
        raise ValueError(f"{self.name}: {self.size[0]} x {self.size[1]} is too small, no room for {unplaced.name}")

    def image(self):
        """Returns the sheet in its largest size."""
        pixels = numpy.zeros((self.size[1] * SCALE, self.size[0] * SCALE, 4), numpy.uint8)
        for frame in self.frames:
            x, y, picture, around = frame.x * SCALE, frame.y * SCALE, frame.pixels, self.extend * SCALE
            if around:
                picture = numpy.pad(picture, ((around, around), (around, around), (0, 0)), "edge")
                x, y = x - around, y - around
            pixels[y:y + picture.shape[0], x:x + picture.shape[1]] = picture
        return pixels

    def build(self, out):
        """Writes the files if a source has changed since the last build or a file is missing. Returns whether it did."""
        library = self.library()
        drawings = [self.drawing(frame, library) for frame in self.frames]
        stamp = out / ".art" / self.name.replace("/", ".")
        recipe = [(self.folder / "sheet.toml").read_text(), pathlib.Path(__file__).read_text(), *drawings]
        state = [hashlib.sha256("\0".join(recipe).encode()).hexdigest(), os.path.relpath(self.folder.resolve(), out.resolve())]
        known = stamp.read_text().splitlines() if stamp.exists() else []
        if known[:2] == state and all((out / file).exists() for file in known[2:]):
            return False
        for frame, svg in zip(self.frames, drawings):
            frame.pixels = rasterise(svg)
            self.check(frame)
        target = out / self.output
        target.mkdir(parents=True, exist_ok=True)
        for frame in self.frames:
            self.trim(frame)
        if self.size:
            self.pack()
            files = write(self.image(), target / f"{self.folder.name}.png")
            table = {"sheetContentWidth": self.size[0], "sheetContentHeight": self.size[1],
                     "frames": [frame.entry() for frame in self.frames]}
            files.append(target / f"{self.folder.name}.json")
            files[-1].write_text(json.dumps(table, indent=1) + "\n")
        else:
            files = [file for frame in self.frames for file in write(frame.pixels, target / f"{frame.name}.{self.format}")]
        stamp.parent.mkdir(exist_ok=True)
        stamp.write_text("\n".join(state + [str(file.relative_to(out)) for file in files]))
        return True


def stamps(out):
    """Returns the lines of all stamp files: a hash of the sheet's sources, the path of its folder, and the files written for it."""
    return {stamp: stamp.read_text().splitlines() for stamp in (out / ".art").glob("*")}


def sweep(out, before):
    """Deletes the files in the stamps of `before` that no sheet produces any more, and the stamps of deleted sheets."""
    drawn = set()
    for stamp, lines in stamps(out).items():
        if len(lines) > 1 and (out.resolve() / lines[1] / "sheet.toml").exists():
            drawn.update(lines[2:])
        else:
            stamp.unlink()
    for file in {file for lines in before.values() for file in lines[2:]} - drawn:
        if not (out / file).is_symlink():  # a link to a finished picture in the sources has replaced it
            (out / file).unlink(missing_ok=True)


def _without(free, used):
    """Returns the free rectangles that remain after `used` is occupied. They are as large as possible, so they overlap."""
    ux, uy, uw, uh = used
    left = []
    for x, y, w, h in free:
        if ux >= x + w or ux + uw <= x or uy >= y + h or uy + uh <= y:
            left.append((x, y, w, h))
            continue
        left += [piece for piece in ((x, y, ux - x, h), (ux + uw, y, x + w - ux - uw, h),
                                     (x, y, w, uy - y), (x, uy + uh, w, y + h - uy - uh)) if piece[2] > 0 and piece[3] > 0]
    return [a for i, a in enumerate(left)
            if not any((b != a or j < i) and i != j and b[0] <= a[0] and b[1] <= a[1] and b[0] + b[2] >= a[0] + a[2]
                       and b[1] + b[3] >= a[1] + a[3] for j, b in enumerate(left))]


def rasterise(svg):
    """Renders an SVG document at its own size. Returns blue, green, red, alpha, with premultiplied colours."""
    handle = Rsvg.Handle.new_from_data(svg.encode())
    _, width, height = handle.get_intrinsic_size_in_pixels()
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, round(width), round(height))
    area = Rsvg.Rectangle()
    area.x, area.y, area.width, area.height = 0, 0, width, height
    handle.render_document(cairo.Context(surface), area)
    surface.flush()
    return numpy.ndarray((surface.get_height(), surface.get_width(), 4), numpy.uint8, surface.get_data()).copy()


def shrunk(pixels, factor):
    height, width, _ = pixels.shape
    blocks = pixels.reshape(height // factor, factor, width // factor, factor, 4)
    return (blocks.mean(axis=(1, 3), dtype=numpy.float32) + .5).astype(numpy.uint8)


def write(pixels, file):
    """Writes a file for each of the three sizes of a picture, and returns the files."""
    files = [file.with_name(file.stem + suffix + file.suffix) for suffix in SUFFIXES.values()]
    for size, each in zip(SUFFIXES, files):
        save(shrunk(pixels, SCALE // size) if size < SCALE else pixels, each)
    return files


def save(pixels, file):
    if file.suffix != ".jpg":
        return write_png(pixels, file)
    height, width, _ = pixels.shape
    colours = pixels[..., 2::-1].tobytes()
    picture = GdkPixbuf.Pixbuf.new_from_bytes(GLib.Bytes.new(colours), GdkPixbuf.Colorspace.RGB, False, 8, width, height, width * 3)
    picture.savev(str(file), "jpeg", ["quality"], ["92"])

