"""Writes PNG files that load quickly."""
import struct
import zlib

import numpy


def write_png(pixels, file):
    """Writes pixels in the order blue, green, red, alpha, with premultiplied colours.

    Rows are stored without a PNG filter: libpng reads them in less than half the time, and the files hardly grow."""
    height, width, _ = pixels.shape
    colours, alpha = numpy.split(pixels[..., [2, 1, 0, 3]].astype(numpy.uint16), [3], axis=2)
    colours = (colours * 255 + alpha // 2) // numpy.maximum(alpha, 1)
    rows = numpy.zeros((height, 1 + 4 * width), numpy.uint8)  # the first byte of a row is its filter type: 0 is none
    rows[:, 1:] = numpy.dstack((colours, alpha)).reshape(height, -1)
    with open(file, "wb") as out:
        out.write(b"\x89PNG\r\n\x1a\n")
        for kind, data in ((b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)),
                           (b"IDAT", zlib.compress(rows.tobytes())), (b"IEND", b"")):
            out.write(struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data)))
