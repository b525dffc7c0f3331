"""Contact sheets show all frames of some sheets side by side: on the dark colour of a cave, and at phone size on bright green."""
import math
import pathlib

import cairo
import numpy

from .sheets import SCALE, rasterise, shrunk

CAVE, GRASS, LABEL = (.23, .17, .33), (.56, .76, .30), (.86, .80, .92)


def _surface(pixels):
    height, width, _ = pixels.shape
    return cairo.ImageSurface.create_for_data(bytearray(numpy.ascontiguousarray(pixels).tobytes()), cairo.FORMAT_ARGB32, width, height)


def _draw(sheet, scale):
    """Yields each frame's name, its picture in both sizes, and the width of both together."""
    library = sheet.library()
    for frame in sheet.frames:
        frame.pixels = rasterise(sheet.drawing(frame, library))
        sheet.trim(frame)
        pixels = frame.pixels
        large, small = shrunk(pixels, SCALE // scale) if scale < SCALE else pixels, shrunk(pixels, SCALE)
        yield frame.name, large, small, max(large.shape[1] + small.shape[1] + 12, 70)


def write(file, sheets, scale):
    drawn = [(sheet.name, list(_draw(sheet, scale))) for sheet in sheets]
    # Aim for a square, because cairo limits the height of a picture. The factor 2 is for rows that are half empty.
    sizes = [(w + 6, large.shape[0] + 18) for _, frames in drawn for _, large, _, w in frames]
    width = 16 + max(math.isqrt(2 * sum(w * h for w, h in sizes)), max(w for w, _ in sizes))
    cells, x, y, row = [], 8, 8, 0
    for sheet, frames in drawn:
        x, y, row = 8, y + row + 26, 0
        cells.append((None, sheet, x, y - 8))
        for name, large, small, w in frames:
            if x + w > width:
                x, y, row = 8, y + row + 18, 0
            cells.append(((large, small), name, x, y))
            x, row = x + w + 6, max(row, large.shape[0])
    canvas = cairo.ImageSurface(cairo.FORMAT_RGB24, width, y + row + 24)
    page = cairo.Context(canvas)
    page.set_source_rgb(*CAVE)
    page.paint()
    page.select_font_face("sans-serif")
    for pictures, name, x, y in cells:
        page.set_source_rgb(*LABEL)
        page.set_font_size(9 if pictures else 15)
        if not pictures:
            page.move_to(x, y)
            page.show_text(name)
            continue
        large, small = pictures
        page.move_to(x, y + large.shape[0] + 10)
        page.show_text(name)
        page.set_source_surface(_surface(large), x, y)
        page.paint()
        left = x + large.shape[1] + 4
        page.set_source_rgb(*GRASS)
        page.rectangle(left, y, small.shape[1] + 6, small.shape[0] + 6)
        page.fill()
        page.set_source_surface(_surface(small), left + 3, y + 3)
        page.paint()
    pathlib.Path(file).parent.mkdir(parents=True, exist_ok=True)
    canvas.write_to_png(file)
