"""Contact sheets: every frame of some sheets side by side, on a dark cave and, at phone size, on bright grass."""
import cairo
import numpy

from .sheets import SCALE, rasterise, shrunk

CAVE, GRASS, LABEL = (.23, .17, .33), (.56, .76, .30), (.86, .80, .92)


def _surface(pixels):
    height, width, _ = pixels.shape
    return cairo.ImageSurface.create_for_data(bytearray(numpy.ascontiguousarray(pixels).tobytes()), cairo.FORMAT_ARGB32, width, height)


def write(file, sheets, scale, width=1500):
    cells, x, y, row = [], 8, 8, 0
    for sheet in sheets:
        library = sheet.library()
        x, y, row = 8, y + row + 26, 0
        cells.append((None, sheet.name, x, y - 8))
        for frame in sheet.frames:
            frame.pixels = rasterise(sheet.drawing(frame, library))
            sheet.trim(frame)
            pixels = frame.pixels
            large, small = shrunk(pixels, SCALE // scale) if scale < SCALE else pixels, shrunk(pixels, SCALE)
            w = max(large.shape[1] + small.shape[1] + 12, 70)
            if x + w > width:
                x, y, row = 8, y + row + 18, 0
            cells.append(((large, small), frame.name, x, y))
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
    canvas.write_to_png(file)
