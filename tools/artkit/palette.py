"""The colours of assets/art/palette.toml, and gradients made from them."""
import pathlib
import re
import tomllib

ROOT = pathlib.Path(__file__).resolve().parents[2] / "assets/art"
_DATA = tomllib.loads((ROOT / "palette.toml").read_text())
INK, TONES = _DATA["ink"], _DATA["tones"]


def coloured(text):
    """Replaces names of colours such as $gold.l and $ink in a text by their values."""
    def tone(match):
        name, step = match.groups()
        if name not in TONES:
            raise ValueError(f"no tone '{name}' in palette.toml")
        return TONES[name]["hlbsd".index(step)]
    return re.sub(r"\$(\w+)\.([hlbsd])\b", tone, text).replace("$ink", INK) if "$" in text else text


def paint(name):
    """Returns a gradient of a tone, or None for other names.

    'gold' is for surfaces, 'gold-edge' for their lit edge. 'gold-x' is for tools that are drawn upright and rotated later,
    'gold-y' runs straight down, for buttons and plates."""
    match = re.fullmatch(r"(\w+?)(-[xy])?(-edge)?", name)
    if not match or match[1] not in TONES:
        return None
    high, light, base, shade, deep = TONES[match[1]]
    across = {None: 'x1=".1" y1="0" x2=".8" y2="1"', "-x": 'x1="0" y1=".1" x2="1" y2=".3"', "-y": 'x1="0" y1="0" x2="0" y2="1"'}[match[2]]
    stops = ((0, high, 1), (.42, light, .25), (.58, deep, 0), (1, deep, .75)) if match[3] else \
            ((0, light, 1), (.48, base, 1), (1, shade, 1))
    return f'<linearGradient id="{name}" {across}>' + "".join(
        f'<stop offset="{at}" stop-color="{colour}" stop-opacity="{opacity}"/>' for at, colour, opacity in stops) + "</linearGradient>"
