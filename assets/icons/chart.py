"""The pieces of the sea chart, for paint-atlases: paper, its torn edges, islands, waves and small drawings. All of them
are white or grey; the chart tints them."""
import math


def smooth(points, closed=False):
    """A line through the points, with round corners."""
    middles = [((a[0] + b[0]) / 2, (a[1] + b[1]) / 2) for a, b in zip(points, points[1:] + points[:1])]
    if closed:
        path = f"M{middles[-1][0]:.1f},{middles[-1][1]:.1f}"
        return path + "".join(f"Q{p[0]:.1f},{p[1]:.1f} {m[0]:.1f},{m[1]:.1f}" for p, m in zip(points, middles)) + "Z"
    path = f"M{points[0][0]:.1f},{points[0][1]:.1f}"
    path += "".join(f"Q{p[0]:.1f},{p[1]:.1f} {m[0]:.1f},{m[1]:.1f}" for p, m in zip(points[1:-1], middles[1:-1]))
    return path + f"L{points[-1][0]:.1f},{points[-1][1]:.1f}"


def fill(path, tint="white", more=""):
    return f'<path d="{path}" fill="{tint}" {more}/>'


def stroke(path, width=3, tint="white", more=""):
    return (f'<path d="{path}" fill="none" stroke="{tint}" stroke-width="{width}" stroke-linecap="round" '
            f'stroke-linejoin="round" {more}/>')


def straight(points):
    return "M" + "L".join(f"{x:.1f},{y:.1f}" for x, y in points) + "Z"


def drawings(mosaic, chances):
    pieces = {}

    def add(name, width, height, drawing):
        pieces[name] = (width, height, 0, drawing)

    # Paper: a quiet mosaic that can be repeated.
    size, tiles = 128, []
    for triangle, _, chance in mosaic(3, size, 11, 0.8, wraps=True):
        tint = "#" + f"{round(236 + 19 * chance):02x}" * 3
        for dx in (-size, 0, size):
            for dy in (-size, 0, size):
                moved = [(x + dx, y + dy) for x, y in triangle]
                if all(max(p[i] for p in moved) > -3 and min(p[i] for p in moved) < size + 3 for i in (0, 1)):
                    tiles.append(fill(straight(moved), tint, f'stroke="{tint}" stroke-width="0.7"'))
    add("bg_map", size, size, "".join(tiles))

    # The upper edge, chipped in three ways, and the upper left corner. The paper begins at 8 and has a line at 20.
    chip = chances(77)
    paper = "#f5f5f5"
    for number in (1, 2, 3):
        edge = [(-3, 8)] + [(x, 8 + (next(chip) - 0.5) * 5) for x in range(12, 124, 14)] + [(131, 8)]
        add(f"bg_map_outline_0{number}", 128, 48, fill(straight(edge + [(131, 51), (-3, 51)]), paper) +
            '<rect x="-3" y="19" width="134" height="2" fill="#9a9a9a"/>')
    add("bg_map_outline_00", 48, 48, fill("M8,51L8,30L14,15L30,8L51,8L51,51Z", paper) +
        '<path d="M20,51V33L25,25L33,20H51" fill="none" stroke="#9a9a9a" stroke-width="2"/>')
    add("map_square", 8, 8, '<rect x="-3" y="-3" width="14" height="14" fill="white"/>')

    # Stains and folds.
    def stain(width, height, seed, share, corner=False):
        chance, spots = chances(seed), []
        for _ in range(3):
            reach = (0.5 + 0.5 * next(chance)) * share
            centre = (0, height) if corner else (width / 2, height / 2)
            ring = [(centre[0] + math.cos(a * math.pi / 6) * width * reach * (0.75 + 0.25 * next(chance)),
                     centre[1] + math.sin(a * math.pi / 6) * height * reach * (0.75 + 0.25 * next(chance)))
                    for a in range(12)]
            spots.append(fill(straight(ring), "#3a2c18", 'fill-opacity="0.05"'))
        return "".join(spots)

    add("bg_map_grunge_01", 200, 200, stain(200, 200, 3, 0.95, True))
    add("bg_map_grunge_02", 200, 200, stain(200, 200, 4, 0.8, True))
    add("bg_map_grunge_03", 120, 60, stain(120, 60, 5, 0.48))
    add("bg_map_grunge_04", 90, 48, stain(90, 48, 6, 0.48))
    add("bg_map_grunge_05", 160, 160, stain(160, 160, 7, 0.48))
    add("explore_map_highlight", 64, 64,
        '<defs><linearGradient id="fold" x1="0" y1="1" x2="1" y2="0"><stop offset="0" stop-color="white" stop-opacity="0.06"/>'
        '<stop offset="1" stop-color="white" stop-opacity="0"/></linearGradient></defs>'
        '<rect x="-3" y="-3" width="70" height="70" fill="url(#fold)"/>')
    add("explore_map_cross_blot", 32, 32, stroke("M16,6V26M6,16H26", 1.5, "#4a3a20", 'stroke-opacity="0.35"'))

    # A compass, light and dark like everything that is chipped.
    rose = []
    for turn in range(8):
        reach, half = (78, 15) if turn % 2 == 0 else (46, 10)
        angle = turn * math.pi / 4
        tip = (90 + math.sin(angle) * reach, 90 - math.cos(angle) * reach)
        for side, tint in ((1, "#efe6cf"), (-1, "#8f7a4f")):
            foot = (90 + math.sin(angle + side * math.pi / 4) * half, 90 - math.cos(angle + side * math.pi / 4) * half)
            rose.append((turn % 2, fill(straight([(90, 90), tip, foot]), tint)))
    ring = '<circle cx="90" cy="90" r="60" fill="none" stroke="#efe6cf" stroke-width="2" stroke-opacity="0.6"/>'
    north = fill("M84,10V1L96,10V1", "none", 'stroke="#efe6cf" stroke-width="2.5"')
    add("explore_map_compass", 180, 180, ring + "".join(d for odd, d in sorted(rose, key=lambda r: -r[0])) + north)

    # On the water.
    add("img_sailing_wave1", 48, 20, stroke("M4,14Q10,4 16,14Q22,4 28,14Q34,4 40,14", 2.5))
    add("img_sailing_wave2", 34, 16, stroke("M4,11Q10,3 16,11Q22,3 28,11", 2.5))
    marks = ["M8,28Q24,10 40,28M24,19V8M18,12H30", "M8,24Q18,12 32,24L40,16V32L32,24Q18,36 8,24Z",
             "M6,18Q14,10 20,20Q26,10 34,18M20,32Q26,26 30,32Q34,26 40,32", "M12,12L36,36M36,12L12,36",
             "M24,6L28,20L42,24L28,28L24,42L20,28L6,24L20,20Z"]
    for number, mark in enumerate(marks, 1):
        add(f"img_scatter_0{number}", 48, 48, stroke(mark, 2.2, "#2d4a52", 'stroke-opacity="0.4"'))

    # Islands, seen from above: a shore, and land in facets. The own one is larger.
    def island(size, seed):
        chance = chances(seed)
        ring = [(size / 2 + math.cos(a * math.pi / 5) * size * (0.37 + 0.1 * next(chance)),
                 size / 2 + math.sin(a * math.pi / 5) * size * (0.33 + 0.1 * next(chance))) for a in range(10)]
        top = (size * 0.46, size * 0.42)
        land = [(size / 2 + (x - size / 2) * 0.82, size / 2 + (y - size / 2) * 0.82) for x, y in ring]
        shore = fill(straight(ring), "#ffffff", 'fill-opacity="0.45"')
        facets = []
        for a, b in zip(land, land[1:] + land[:1]):
            middle = (a[0] + b[0]) / 2 * 0.42 + (a[1] + b[1]) / 2 * 0.58
            light = max(0.66, min(1, 1.28 - 0.55 * middle / size))
            tint = "#" + f"{round(255 * light):02x}" * 3
            facets.append(fill(straight([top, a, b]), tint, f'stroke="{tint}" stroke-width="0.6"'))
        return shore + "".join(facets)

    add("explore_map_island", 92, 92, island(92, 41))
    add("explore_map_myisland", 128, 128, island(128, 57))
    for number, seed in enumerate((8, 23)):
        chance = chances(seed)
        puffs = [(50 + i * 34, 66 - 14 * math.sin(i * 0.9) - 8 * next(chance), 26 + 16 * next(chance)) for i in range(5)]
        shape = "".join(fill(straight([(x + math.cos(a * math.pi / 4 + 0.4) * r * 1.25, y + math.sin(a * math.pi / 4 + 0.4) * r)
                                       for a in range(8)]), "#ffffff") for x, y, r in puffs)
        add(f"explore_map_cloud_0{number}", 236, 120, f'<g opacity="0.9">{shape}</g>')

    # Edges of the pale sheets. White lies on the left, or below.
    def teeth(length, depth, count, seed):
        chance = chances(seed)
        return [(depth * (0.35 + 0.6 * (i % 2) + 0.1 * next(chance)), i * length / count) for i in range(count + 1)]

    for name, seed in (("stable_area_wave_01", 31), ("stable_area_wave_02", 32)):
        edge = teeth(320, 40, 8, seed)
        edge[0], edge[-1] = (edge[0][0], -3), (edge[-1][0], 323)
        add(name, 44, 320, fill(smooth(edge) + "L-3,323L-3,-3Z"))
    edge = [(y, 40 - x) for x, y in teeth(320, 36, 8, 33)]
    edge[0], edge[-1] = (-3, edge[0][1]), (323, edge[-1][1])
    add("stable_area_wave_00", 320, 44, fill(smooth(edge) + "L323,47L-3,47Z"))
    return pieces


# These are repeated, or lie edge to edge.
ENDLESS = ["bg_map", "bg_map_outline_00", "bg_map_outline_01", "bg_map_outline_02", "bg_map_outline_03", "map_square",
           "explore_map_highlight", "stable_area_wave_00", "stable_area_wave_01", "stable_area_wave_02"]
