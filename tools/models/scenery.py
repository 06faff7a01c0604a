"""Grounds for scenes that stand alone, such as the title; the islands of the game make theirs from the server's map."""
import math

TILE = 200


class Ground:
    """Square tiles of up to four kinds. Each corner gets the share of the tiles that meet there."""

    def __init__(self, rows):
        self.rows = rows  # texts of digits, north first

    def kind(self, x, z):
        z = max(0, min(len(self.rows) - 1, z))
        return int(self.rows[len(self.rows) - 1 - z][max(0, min(len(self.rows[0]) - 1, x))])

    def __len__(self):
        return len(self.rows) * len(self.rows[0]) * 2

    def vertices(self, _):
        rows, indices = [], []
        wide, deep = len(self.rows[0]), len(self.rows)
        for z in range(deep):
            for x in range(wide):
                first = len(rows)
                for dx, dz in ((0, 0), (0, 1), (1, 0), (1, 1)):
                    shares = [0, 0, 0, 0]
                    for bx, bz in ((0, 0), (1, 0), (0, 1), (1, 1)):
                        shares[self.kind(x + dx - bx, z + dz - bz)] += .25
                    # glTF measures texture coordinates from above.
                    uv = (x % 2 * .25 + dx * .25, 1 - (z % 2 * .5 + dz * .5))
                    rows.append((((x + dx - wide / 2) * TILE, 0, (z + dz - deep / 2) * TILE), (0, 1, 0),
                                 tuple(round(share * 255) for share in shares), uv, ()))
                indices += [first, first + 3, first + 2, first + 1, first + 3, first]
        return rows, indices


class Disc:
    """A polygon that fills a circle of radius 1, upright, with the middle of a picture on it."""

    def __init__(self, corners=14):
        self.corners = corners

    def __len__(self):
        return self.corners - 2

    def vertices(self, _):
        places = [(math.cos(i / self.corners * math.tau), math.sin(i / self.corners * math.tau)) for i in range(self.corners)]
        rows = [((x, y, 0), (0, 0, -1), (255, 255, 255, 255), (.5 + x / 2, .5 - y / 2), ()) for x, y in places]
        return rows, [corner for i in range(1, self.corners - 1) for corner in (0, i + 1, i)]


class Quad:
    """An upright rectangle around its middle: for pictures that lie on the ground or stand in the world."""

    def __init__(self, width=1, height=1):
        self.width, self.height = width, height

    def __len__(self):
        return 2

    def vertices(self, _):
        rows = [(((x - .5) * self.width, (y - .5) * self.height, 0), (0, 0, -1), (255, 255, 255, 255), (x, 1 - y), ()) for x, y in ((0, 0), (0, 1), (1, 1), (1, 0))]
        return rows, [0, 1, 2, 0, 2, 3]
