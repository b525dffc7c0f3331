"""Converts the drawings of assets/art to plain SVG. assets/art/README.md explains their notation."""
import copy
import itertools
import math
import re
import runpy
import xml.etree.ElementTree as ET

from . import lettering, palette
from .shapes import brush, number, outline, path, points, smooth

_REFERENCE = re.compile(r'(?:href="#|url\(#)([^")]+)')
_STYLE = "<style>.ink{fill:none;stroke:%s} .rim{fill:%s;stroke:%s} .ink,.rim{stroke-linejoin:round;stroke-linecap:round}</style>" % (
    (palette.INK,) * 3)


# Functions for the {expressions} in a <share>. heading(x, y) is the angle of a direction in degrees, for rotate().
_FUNCTIONS = {"__builtins__": {"int": int, "min": min, "max": max, "heading": lambda x, y: math.degrees(math.atan2(y, x))}}


def _element(tag, **attributes):
    return ET.Element(tag, {name.replace("_", "-"): str(value) for name, value in attributes.items() if value is not None})


def _use(name, **attributes):
    return _element("use", href="#" + name, **attributes)


def _transformed(pts, transforms):
    """Applies nested SVG transforms to points. The innermost transform is the last in the list."""
    for text in reversed(transforms):
        for kind, values in reversed(re.findall(r"(\w+)\(([^)]*)\)", text)):
            v = [float(t) for t in re.split(r"[ ,]+", values.strip())]
            if kind == "translate":
                pts = [(x + v[0], y + (v[1] if len(v) > 1 else 0)) for x, y in pts]
            elif kind == "scale":
                pts = [(x * v[0], y * v[-1]) for x, y in pts]
            elif kind == "rotate":
                c, s = math.cos(math.radians(v[0])), math.sin(math.radians(v[0]))
                ox, oy = v[1:] or (0, 0)
                pts = [((x - ox) * c - (y - oy) * s + ox, (x - ox) * s + (y - oy) * c + oy) for x, y in pts]
    return pts


def _local_direction(transforms, vector):
    """Converts a direction in the picture to the coordinates inside `transforms`, and keeps its length.

    So the light comes from the same side in rotated and mirrored groups."""
    o, a, b = _transformed([(0, 0), (1, 0), (0, 1)], transforms)
    ux, uy, vx, vy = a[0] - o[0], a[1] - o[1], b[0] - o[0], b[1] - o[1]
    area = ux * vy - uy * vx
    x, y = (vector[0] * vy - vector[1] * vx) / area, (vector[1] * ux - vector[0] * uy) / area
    factor = math.hypot(*vector) / (math.hypot(x, y) or 1)
    return x * factor, y * factor


def _scale(transforms):
    found = 1
    for text in transforms:
        for value in re.findall(r"scale\((-?[\d.]+)", text):
            found *= abs(float(value))
    return found


class Shares:
    """Templates. <share id="ring" w="40"> ... {w/2} ... </share> defines a template with the default of its parameter w, and
    <put id="ring" w="52"/> inserts it with another w."""

    def __init__(self):
        self.known = {}
        self.count = itertools.count(1)

    def fill(self, element, values=None, inside=()):
        """Returns a list with a copy of the element. Its <put> elements are replaced by their shares, and <slot/> by `inside`."""
        if element.tag is ET.Comment:
            return []
        if element.tag == "slot":
            return list(inside)

        def value(text):
            return re.sub(r"\{([^}]+)\}", lambda m: self._number(eval(m[1], _FUNCTIONS, values)), text) if values else text

        attributes = {name: value(text) for name, text in element.attrib.items()}
        children = [new for child in element for new in self.fill(child, values, inside)]
        if element.tag != "put":
            new = ET.Element(element.tag, attributes)
            new.text = element.text
            new.extend(children)
            return [new]
        name = attributes.pop("id")
        if name not in self.known:
            raise ValueError(f"<put id=\"{name}\"/>: no such share")
        share = self.known[name]
        own = {"uid": f"u{next(self.count)}"}
        for key, default in share.attrib.items():
            if key != "id":
                text = attributes.pop(key, default)
                own[key] = float(text) if re.fullmatch(r"-?[\d.]+", text) else text
        content = [new for child in share for new in self.fill(child, own, children)]
        if not attributes:
            return content
        group = ET.Element("g", attributes)
        group.extend(content)
        return [group]

    @staticmethod
    def _number(value):
        return number(value) if isinstance(value, float) else str(value)


class Drawing:
    """Converts one definition to plain SVG.

    A <form> is a solid surface. In a <figure> it is cell-shaded: a lighter copy, shifted towards the light, covers most
    of the dark shape. In an <item> and everywhere else, it has a gradient and a lit edge. In figures and items, one thick outline
    is drawn below all forms.
    """

    def __init__(self, element):
        self.element = element
        self.id = element.get("id")
        self.cell_shaded = element.tag == "figure"
        self.gradient_suffix = "-x" if element.get("turn") else ""
        self.ink = float(element.get("ink", 1))
        self.reset()

    def reset(self):
        self.names, self.outlines, self.extent = set(), [], []

    def finished(self):
        if self.element.tag == "figure":
            return self.figure()
        if self.element.tag == "item":
            return self.item()
        return self.expand(self.element, [])

    def expand(self, element, transforms):
        attributes = {name: palette.coloured(value) for name, value in element.attrib.items()}
        if "mx" in attributes:  # mirrors the points: x becomes mx - x
            axis = float(attributes.pop("mx"))
            attributes["d"] = re.sub(r"(-?[\d.]+),(-?[\d.]+)", lambda m: f"{axis - float(m[1]):g},{m[2]}", attributes["d"])
        if element.tag == "brush":
            return _element("path", d=brush(attributes.pop("d"), float(attributes.pop("w")), attributes.pop("p", "mid")), **attributes)
        if "d" in attributes:
            attributes["d"] = path(attributes["d"])
        if element.tag == "form" and "transform" in attributes:
            moved = ET.Element("g", transform=attributes["transform"])
            moved.append(ET.Element("form", {name: value for name, value in element.attrib.items() if name != "transform"}))
            moved[0].extend(element)
            return self.expand(moved, transforms)
        if element.tag == "form":
            return self.form(element, attributes, transforms)
        if element.tag == "again":
            return _use(f"{self.id}-{attributes.pop('id')}", **attributes)
        if element.tag == "letters":
            return self.expand(ET.fromstring(lettering.lettering(**attributes)), transforms)
        if element.tag == "mass":
            return self.mass(element, attributes, transforms)
        if element.tag == "crack":
            return self.crack(attributes)
        if element.tag == "relief":
            return self.relief(attributes)
        if "id" in attributes and self.element.tag in ("figure", "item") and element is not self.element:
            attributes["id"] = f"{self.id}-{attributes['id']}"
        if self.gradient_suffix:
            for name in ("fill", "stroke"):
                if attributes.get(name, "").startswith("url(#") and attributes[name][5:-1] in palette.TONES:
                    attributes[name] = attributes[name][:-1] + "-x)"
        new = ET.Element(element.tag, attributes)
        new.text = palette.coloured(element.text or "")
        inner = transforms + [attributes["transform"]] if "transform" in attributes else transforms
        new.extend(self.expand(child, inner) for child in element)
        return new

    def form(self, element, a, transforms):
        part = a.get("id", "p")
        while part in self.names:
            part += "_"
        self.names.add(part)
        name = f"{self.id}-{part}"
        group = _element("g", opacity=a.get("opacity"), back=a.get("back"), front=a.get("front"))
        shape = ET.SubElement(group, "clipPath", id=name + "-clip")
        ET.SubElement(shape, "path", id=name, d=a["d"])
        inside = _element("g", clip_path=f"url(#{name}-clip)")
        details = [self.expand(c, transforms) for c in element]
        if self.cell_shaded:
            self.add_cell_shading(name, a, group, inside, details, transforms)
        else:
            self.add_gradient(name, a, group, inside, details)
        if len(inside):
            group.append(inside)
        scale = _scale(transforms)
        if a.get("ink") != "0":
            width = a.get("ink") if self.cell_shaded else None
            if not self.cell_shaded and ("ink" in a or scale != 1):
                width = number(float(a.get("ink", 1)) * self.ink / scale)
            group.append(_use(name, **{"class": "ink"}, stroke_width=width))
        if a.get("rim") != "0":
            self.outlines.append((name, " ".join(transforms), a.get("rim"), scale))
            self.extent += _transformed(outline(a["d"]), transforms)
        return group

    def mass(self, element, a, transforms):
        """Draws a landscape surface and clips its children to it.

        Optional: rim="colour width" adds light inside its edge, line="colour width" a thin outline."""
        name = a["id"]
        group = _element("g", opacity=a.get("opacity"))
        shape = ET.SubElement(group, "clipPath", id=name + "-clip")
        ET.SubElement(shape, "path", id=name, d=a["d"])
        group.append(_use(name, fill=a["fill"]))
        inside = ET.SubElement(group, "g", {"clip-path": f"url(#{name}-clip)"})
        inside.extend(self.expand(child, transforms) for child in element)
        for target, key, double in ((inside, "rim", 2), (group, "line", 1)):
            if key in a:
                colour, width = a[key].split()
                target.append(_use(name, fill="none", stroke=colour, stroke_width=number(float(width) * double), stroke_linejoin="round"))
        return group

    def add_cell_shading(self, name, a, group, inside, details, transforms):
        _, light, base, shade, _ = palette.TONES.get(a.get("t"), [None] * 5)
        base, shade = a.get("fill", base), a.get("shade", shade)
        shade_offset, light_offset = a.get("sh", self.element.get("sh", "-3 -4")), a.get("lt", self.element.get("lt", "1.6 2.2"))
        mirrored = self.element.get("flip")  # the finished picture is mirrored, so light it from the other side
        if shade_offset == "0":
            group.append(_use(name, fill=base))
        else:
            group.append(_use(name, fill=shade))
            dx, dy = map(float, shade_offset.split())
            dx, dy = _local_direction(transforms, (-dx if mirrored else dx, dy))
            moved = f"translate({number(dx)} {number(dy)})"
            if light_offset == "0":
                inside.append(_use(name, fill=base, transform=moved))
            else:
                lx, ly = map(float, light_offset.split())
                lx, ly = _local_direction(transforms, (-lx if mirrored else lx, ly))
                bright = ET.SubElement(inside, "g", {"clip-path": f"url(#{name}-clip)", "transform": moved})
                bright.append(_use(name, fill=light))
                bright.append(_use(name, fill=base, transform=f"translate({number(lx - dx)} {number(ly - dy)})"))
        volume = a.get("vol", "1")
        if volume != "0":
            if volume == "1":
                x, y = _local_direction(transforms, (1 if mirrored else -1, -1))
                volume = "volume" + ("-under" if y > .4 else "") + ("-flip" if x > .4 else "")
            inside.append(_use(name, fill=f"url(#{volume})"))
        inside.extend(details)

    def add_gradient(self, name, a, group, inside, details):
        tone = a.get("t")
        group.append(_use(name, fill=a.get("fill", f"url(#{tone}{self.gradient_suffix})")))
        inside.extend(details)
        edge = float(a.get("edge", 1.6))
        if tone and edge:
            inside.append(_use(name, fill="none", stroke=f"url(#{tone}{self.gradient_suffix}-edge)", stroke_width=number(edge * 2)))

    def rim(self, width):
        group = _element("g", **{"class": "rim"}, stroke_width=width)
        for name, transform, own, scale in self.outlines:
            group.append(_use(name, stroke_width=own or (number(float(width) / scale) if scale != 1 and not self.cell_shaded else None),
                              transform=transform or None))
        return group

    def figure(self):
        e = self.element
        body = [self.expand(child, []) for child in e]
        symbol = _element("symbol", id=self.id)
        root = ET.SubElement(symbol, "g", {"stroke-width": e.get("ink", "1")})
        place = ""
        if e.get("foot"):  # the position of its feet becomes the origin
            x, y = map(float, e.get("foot").split())
            place = f"translate({number(-x)} {number(-y)})"
        else:
            symbol.set("viewBox", f"0 0 {e.get('w')} {e.get('h')}")
        if e.get("fit"):
            x, y, scale = e.get("fit").split()
            place += f" translate({x} {y}) scale({scale})"
        if place:
            root.set("transform", place.strip())
        back = [part for part in body if part.attrib.pop("back", None)]
        front = [part for part in body if part.attrib.pop("front", None)]
        root.extend(back)
        top = root
        if e.get("cut"):  # hides everything below this y, as if sunk into the ground
            clip = ET.SubElement(root, "clipPath", {"id": self.id + "-cut"})
            ET.SubElement(clip, "rect", x="-60", y="-60", width="400", height=number(float(e.get("cut")) + 60))
            top = ET.SubElement(root, "g", {"clip-path": f"url(#{self.id}-cut)"})
        top.append(self.rim(e.get("rim", "3")))
        top.extend(part for part in body if part not in back and part not in front)
        root.extend(front)
        return symbol

    def item(self):
        """Measures the silhouette first, then scales the drawing so that it fits into its box with the outline (unless fit="0")."""
        e = self.element
        width, height, rim = float(e.get("w")), float(e.get("h")), e.get("rim", "2.4")
        fit = None
        if e.get("fit") != "0":
            for child in e:
                self.expand(child, [])
            (left, right), (top, bottom) = ((min(v), max(v)) for v in zip(*self.extent))
            x, y, w, h = map(float, e.get("room", f"0 0 {width} {height}").split())  # the part of the box to fit into
            margin = float(rim) / 2 + .8
            scale = min((w - 2 * margin) / (right - left), (h - 2 * margin) / (bottom - top), float(e.get("max", 1)))
            scale = math.floor(scale * 100) / 100
            dx, dy = x + w / 2 - scale * (left + right) / 2, y + h / 2 - scale * (top + bottom) / 2
            fit = f"translate({number(dx)} {number(dy)}) scale({scale:g})"
            self.reset()
        symbol = _element("symbol", id=self.id, viewBox=f"0 0 {e.get('w')} {e.get('h')}")
        group = ET.SubElement(symbol, "g", {"stroke-width": number(self.ink), "stroke-linejoin": "round", "stroke-linecap": "round"})
        body = [(child.get("back"), self.expand(child, [fit] if fit and not child.get("back") else [])) for child in e]
        for behind, part in body:
            part.attrib.pop("back", None)
            if behind:
                group.append(part)
        group.append(self.rim(rim))
        inner = ET.SubElement(group, "g", {"transform": fit} if fit else {})
        inner.extend(part for behind, part in body if not behind)
        return symbol

    @staticmethod
    def crack(a):
        """Draws a jagged crack that ends in a point, with a light lower edge."""
        pts, width = [p[:2] for p in points(a["d"])], float(a.get("w", 2))
        left, right = [], []
        for i, (x, y) in enumerate(pts):
            p, q = pts[max(0, i - 1)], pts[min(len(pts) - 1, i + 1)]
            length = math.dist(p, q)
            nx, ny = (p[1] - q[1]) / length, (q[0] - p[0]) / length
            half = width / 2 * (1 - i / (len(pts) - 1)) ** .7 * (1.15 if i % 2 else .85)
            left.append((x + nx * half, y + ny * half, True))
            right.append((x - nx * half, y - ny * half, True))
        d = smooth(left + right[-2::-1], True)
        group = _element("g")
        group.append(_element("path", d=d, fill=a.get("light", "#fffaf0"), transform="translate(.7 .9)"))
        group.append(_element("path", d=d, fill=a.get("dark", "#4a3658")))
        return group

    @staticmethod
    def relief(a):
        """Draws a raised sign on a button: dark edge, thick lower side, light face. With stroke="4", the path is a line of that width."""
        d, width = a["d"], float(a.get("stroke", 0))
        group = _element("g", transform=a.get("transform"), stroke_linejoin="round", stroke_linecap="round")
        face, side, dark = a.get("fill", "#fff3d6"), a.get("side", "#d9a06c"), palette.INK
        if width:
            group.set("fill", "none")
            for colour, extra, down in ((dark, 4, 1.2), (dark, 4, 0), (side, 0, 1.1), (face, 0, 0)):
                group.append(_element("path", d=d, stroke=colour, stroke_width=number(width + extra), transform=f"translate(0 {down})"))
        else:
            for down in (1.2, 0):
                group.append(_element("path", d=d, fill=dark, stroke=dark, stroke_width=4, transform=f"translate(0 {down})"))
            group.append(_element("path", d=d, fill=side, transform="translate(0 1.1)"))
            group.append(_element("path", d=d, fill=face, stroke="#fff8e4", stroke_width=.7))
        return group


class Library:
    """The drawings that a sheet can use: its own, those of its parent folder and the shared ones. Each is converted on first use."""

    def __init__(self, folders):
        self.shares, self.top, self.owner, self.done = Shares(), {}, {}, {}
        for folder in folders:  # sorted by precedence: the first folder that has a name wins
            here = {}
            for file in sorted(folder.glob("*.svg")):
                try:
                    root = ET.parse(file).getroot()
                except ET.ParseError as error:
                    raise ValueError(f"{file}: {error}") from None
                self._add(root, file, here)
            for file in sorted(folder.glob("*.py")):
                self._add(ET.fromstring(runpy.run_path(str(file))["svg"]()), file, here)

    def _add(self, root, file, here):
        for element in root:
            name = element.get("id")
            if name is None:
                raise ValueError(f"{file}: <{element.tag}> without an id")
            if name in here:
                raise ValueError(f"{file}: '{name}' is drawn twice, here and in {here[name]}")
            here[name] = file
            if element.tag == "share":
                self.shares.known.setdefault(name, element)
            elif name not in self.top:
                self.top[name] = element
                prefix = name + "-" if element.tag in ("figure", "item") else ""
                for part in element.iter():
                    if part is not element and part.get("id") and part.tag not in ("put", "set", "drop"):  # their ids are references
                        self.owner.setdefault(prefix + part.get("id"), name)
                        self.owner.setdefault(f"{name}-{part.get('id')}", name)

    def has(self, name):
        return name in self.top

    def variant(self, element):
        """Returns the changed copy of a figure that <variant id of="other" ...> describes.

        <set id="part" .../> changes attributes of a part. If <set> has children, they replace the children of the part.
        <drop id="part"/> removes a part. All other children are added on top. tones="basalt=ice crown=white" replaces the tone
        basalt with ice, and crown with white."""
        if element.get("of") not in self.top:
            raise ValueError(f"{element.get('id')}: there is no drawing '{element.get('of')}'")
        other = self.top[element.get("of")]
        other = self.variant(other) if other.tag == "variant" else copy.deepcopy(other)
        other.attrib.update({name: value for name, value in element.attrib.items() if name not in ("of", "tones")})
        for change in element:
            if change.tag not in ("set", "drop"):
                other.append(change)
                continue
            for parent in other.iter():
                for part in list(parent):
                    if part.get("id") == change.get("id"):
                        if change.tag == "drop":
                            parent.remove(part)
                        else:
                            part.attrib.update({k: v for k, v in change.attrib.items() if k != "id"})
                            if len(change):
                                part[:] = list(change)
        tones = dict(pair.split("=") for pair in element.get("tones", "").split())
        if tones:
            other = self.shares.fill(other)[0]
        for part in other.iter() if tones else ():
            for name, value in part.attrib.items():
                part.set(name, tones.get(value, value) if name == "t" else
                         re.sub(r"\$(\w+)\.", lambda match: f"${tones.get(match[1], match[1])}.", value))
        return other

    def definition(self, name):
        """Returns the id and the plain SVG of the top-level definition that contains `name`."""
        top = name if name in self.top else self.owner.get(name)
        if top is None:
            text = palette.paint(name) or lettering.glyph(name)
            if text is None:
                raise ValueError(f"there is no drawing, tone or letter '{name}'")
            return name, text
        if top not in self.done:
            element = self.top[top]
            if element.tag == "variant":
                element = self.variant(element)
            try:
                self.done[top] = ET.tostring(Drawing(self.shares.fill(element)[0]).finished(), encoding="unicode")
            except (ValueError, KeyError, SyntaxError, NameError, IndexError) as error:
                raise ValueError(f"{top}: {error}") from error
            self.owner.update((part, top) for part in re.findall(r' id="([^"]+)"', self.done[top]))
        return top, self.done[top]

    def picture(self, body, box, scale=1):
        """Returns a complete SVG document: the body and all definitions that it refers to."""
        needed, todo = {}, [body]
        while todo:
            for reference in _REFERENCE.findall(todo.pop()):
                name, text = self.definition(reference)
                if name not in needed:
                    needed[name] = text
                    todo.append(text)
        x, y, w, h = box
        return (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{x} {y} {w} {h}" width="{w * scale}" height="{h * scale}">'
                f'<defs>{_STYLE}{"".join(needed.values())}</defs>{body}</svg>')
