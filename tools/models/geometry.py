"""Meshes chipped from flat facets: tubes through rings, boxes, blobs and thin plates, one colour for each face.

Lengths are world units (a person is 180 high) in the game's own space: x right, y up, z forward; seen from outside, a
triangle's corners run clockwise."""
import math

BLACK = '#20201E'


def sub(a, b):
    return (a[0] - b[0], a[1] - b[1], a[2] - b[2])


def add(a, b):
    return (a[0] + b[0], a[1] + b[1], a[2] + b[2])


def mul(a, k):
    return (a[0] * k, a[1] * k, a[2] * k)


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def norm(a):
    length = math.hypot(*a) or 1
    return mul(a, 1 / length)


def random(seed):
    """Numbers from 0 to 1 that are the same everywhere and for ever."""
    state = [seed & 0xFFFFFFFF or 1]

    def value():
        s = state[0]
        s ^= (s << 13) & 0xFFFFFFFF
        s ^= s >> 17
        s ^= (s << 5) & 0xFFFFFFFF
        state[0] = s
        return s / 4294967296
    return value


def rgb(colour):
    if not isinstance(colour, str):
        return tuple(colour)
    number = int(colour[1:], 16)
    return ((number >> 16) / 255, (number >> 8 & 255) / 255, (number & 255) / 255)


def mix(a, b, share):
    return tuple(x + (y - x) * share for x, y in zip(rgb(a), rgb(b)))


class Ring:
    """A cross-section of a tube: centre, half width and half height, and the bone that it follows."""

    def __init__(self, at, r, bone=None, ref=None):
        self.at = at
        self.r = r if isinstance(r, (tuple, list)) else (r, r)
        self.bone = bone
        self.ref = ref


class Dye:
    """A colour that players can dye: the number says with which of the three dyes."""

    def __init__(self, colour, slot):
        self.colour = rgb(colour)
        self.slot = slot


class Own(Dye):
    """A surface with a colour of its own, such as skin: what players choose replaces it. `tone` is how light it is."""

    def __init__(self, material, tone=.5):
        self.material = material
        super().__init__((tone, tone, tone), material)


class Geometry:
    def __init__(self, bone=None, jitter=.035):
        self.triangles = []  # (corners, colour, dye, bones of the corners)
        self.bone = bone     # for everything that names none
        self.jitter = jitter

    def __len__(self):
        return len(self.triangles)

    def vertices(self, joints):
        """Each as (place, normal, colour as bytes, texture coordinates, (joint, weight)...), and the triangles' corners."""
        known, rows, indices = {}, [], []
        for corners, colour, dye, bones in self.triangles:
            normal = norm(cross(sub(corners[1], corners[0]), sub(corners[2], corners[0])))
            for corner, bone in zip(corners, bones):
                weights = bone if isinstance(bone, dict) else {bone: 1}
                row = (corner, normal, tuple(max(0, min(255, round(c * 255))) for c in colour) + (255,), (0.0 if isinstance(dye, str) else float(dye), 0.0),
                       tuple(sorted((joints[b], w) for b, w in weights.items())) if joints else ())
                if row not in known:
                    known[row] = len(rows)
                    rows.append(row)
                indices.append(known[row])
        return rows, indices

    def parts(self, material):
        """One for each material: `material`, and those of surfaces with colours of their own."""
        parts = {}
        for triangle in self.triangles:
            name = triangle[2] if isinstance(triangle[2], str) else material
            parts.setdefault(name, Geometry(self.bone)).triangles.append(triangle)
        return list(parts.items())

    def triangle(self, a, b, c, colour, bones=None):
        dye = colour.slot if isinstance(colour, Dye) else 0
        colour = colour.colour if isinstance(colour, Dye) else rgb(colour)
        # Each face is a little lighter or darker than its neighbours, always by the same amount.
        wave = math.sin((a[0] + b[0] * 2 + c[0] * 3) * .113 + (a[1] + b[1] * 2 + c[1] * 3) * .271 +
                        (a[2] + b[2] * 2 + c[2] * 3) * .193) * 43758.5453
        tone = 1 + (wave - math.floor(wave) - .5) * 2 * self.jitter
        self.triangles.append(((a, b, c), mul(colour, tone), dye, bones or (self.bone,) * 3))

    def quad(self, a, b, c, d, colour, bones=None):
        bones = bones or (self.bone,) * 4
        self.triangle(a, b, c, colour, (bones[0], bones[1], bones[2]))
        self.triangle(a, c, d, colour, (bones[0], bones[2], bones[3]))

    def tube(self, rings, colour, corners=8, ref=(0, 1, 0), twist=.5):
        """`colour` may be a function of (height from -1 below to 1 on top, ring, side)."""
        rings = [ring if isinstance(ring, Ring) else Ring(*ring) for ring in rings]
        outline = []
        for i, ring in enumerate(rings):
            along = norm(sub(rings[min(len(rings) - 1, i + 1)].at, rings[max(0, i - 1)].at))
            side = cross(ring.ref or ref, along)
            side = norm(side if math.hypot(*side) > 1e-6 else cross((0, 0, 1), along))
            up = cross(along, side)
            points = []
            for k in range(corners):
                angle = (k + twist) / corners * math.tau
                points.append(add(ring.at, add(mul(side, math.cos(angle) * ring.r[0]), mul(up, math.sin(angle) * ring.r[1]))))
            outline.append(points)

        def paint(k, i):
            angle = (k + twist + .5) / corners * math.tau
            return colour(math.sin(angle), i, math.cos(angle)) if callable(colour) else colour

        def bone(i):
            return rings[i].bone or self.bone

        for i in range(len(rings) - 1):
            for k in range(corners):
                n = (k + 1) % corners
                self.quad(outline[i][k], outline[i][n], outline[i + 1][n], outline[i + 1][k], paint(k, i),
                          (bone(i), bone(i), bone(i + 1), bone(i + 1)))
        for end, is_last in ((0, False), (len(rings) - 1, True)):
            for k in range(corners):
                a, b = outline[end][k], outline[end][(k + 1) % corners]
                if not is_last:
                    a, b = b, a
                self.triangle(rings[end].at, a, b, paint(k, min(end, len(rings) - 2)), (bone(end),) * 3)
        return self

    def box(self, x, y, z, width, height, depth, colour, top=None, taper=1, yaw=0):
        c, s = math.cos(yaw), math.sin(yaw)

        def place(px, py, pz):
            return (x + px * c + pz * s, py, z - px * s + pz * c)
        w, d, low, high = width / 2, depth / 2, y - height / 2, y + height / 2
        corners = ((-w, -d), (w, -d), (w, d), (-w, d))
        below = [place(px, low, pz) for px, pz in corners]
        above = [place(px * taper, high, pz * taper) for px, pz in corners]
        self.quad(above[3], above[2], above[1], above[0], top or colour)
        self.quad(*below, colour)
        for i in range(4):
            j = (i + 1) % 4
            self.quad(below[j], below[i], above[i], above[j], colour)
        return self

    def plate(self, points, colour, back=None, bones=None):
        """Thin, seen from both sides."""
        bones = bones or (self.bone,) * len(points)
        for i in range(1, len(points) - 1):
            self.triangle(points[0], points[i], points[i + 1], colour, (bones[0], bones[i], bones[i + 1]))
            self.triangle(points[0], points[i + 1], points[i], back or colour, (bones[0], bones[i + 1], bones[i]))
        return self

    def blob(self, x, y, z, rx, ry, rz, colour, seed=1, rough=.12, detail=1, flat_bottom=0):
        """A lump; `colour` may be a function of the height from -1 to 1."""
        chance = random(seed)
        moved = {}

        def place(point):
            key = tuple(f'{0 if abs(v) < .0005 else v:.3f}' for v in point)
            if key not in moved:
                factor = 1 + (chance() - .5) * 2 * rough
                height = point[1] * factor
                if flat_bottom and height < -flat_bottom:
                    height = -flat_bottom
                moved[key] = (x + point[0] * factor * rx, y + height * ry, z + point[2] * factor * rz)
            return moved[key]
        for face in icosphere(detail):
            a, b, c = (place(point) for point in face)
            height = ((a[1] + b[1] + c[1]) / 3 - y) / ry
            self.triangle(a, b, c, colour(height) if callable(colour) else colour)
        return self

    def add(self, other, x=0, y=0, z=0, yaw=0, scale=1, mirror=False):
        """Takes in another geometry. Mirrored, what follows bones of the right follows those of the left."""
        c, s = math.cos(yaw), math.sin(yaw)

        def place(p):
            px, py, pz = (-p[0] if mirror else p[0]) * scale, p[1] * scale, p[2] * scale
            return (x + px * c + pz * s, y + py, z - px * s + pz * c)
        for corners, colour, dye, bones in other.triangles:
            corners = tuple(place(p) for p in corners)
            if mirror:
                corners, bones = corners[::-1], tuple(other_side(bone) for bone in bones[::-1])
            self.triangles.append((corners, colour, dye, tuple(bone or self.bone for bone in bones)))
        return self


def other_side(bone):
    if isinstance(bone, dict):
        return {other_side(name): weight for name, weight in bone.items()}
    return bone and bone.replace('_R_', '_L_')


def icosphere(detail):
    t = (1 + math.sqrt(5)) / 2
    v = [(-1, t, 0), (1, t, 0), (-1, -t, 0), (1, -t, 0), (0, -1, t), (0, 1, t), (0, -1, -t), (0, 1, -t), (t, 0, -1),
         (t, 0, 1), (-t, 0, -1), (-t, 0, 1)]
    faces = [(0, 11, 5), (0, 5, 1), (0, 1, 7), (0, 7, 10), (0, 10, 11), (1, 5, 9), (5, 11, 4), (11, 10, 2), (10, 7, 6),
             (7, 1, 8), (3, 9, 4), (3, 4, 2), (3, 2, 6), (3, 6, 8), (3, 8, 9), (4, 9, 5), (2, 4, 11), (6, 2, 10),
             (8, 6, 7), (9, 8, 1)]
    result = [tuple(norm(v[i]) for i in face) for face in faces]
    for _ in range(detail):
        finer = []
        for a, b, c in result:
            ab, bc, ca = norm(add(a, b)), norm(add(b, c)), norm(add(c, a))
            finer += [(a, ab, ca), (ab, b, bc), (bc, c, ca), (ab, bc, ca)]
        result = finer
    return result
