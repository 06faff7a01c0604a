"""What players build. Each thing stands on the middle of its tiles, 200 units a tile. Players see its left side (-x) and
its near one (-z)."""
import math

from animation import Clip, smooth
from geometry import Geometry, mix, random
from gltf import Bone
from things import FORWARD, rock

WOOD, WOOD2, BEAM, ROPE, STONE, DARK = '#B58251', '#9A6A41', '#6E4A33', '#D9C79A', '#A8A294', '#2B211B'
STRAW, STRAW2, RED, CREAM, IRON, SOIL = '#C39D58', '#B58E4B', '#C4523A', '#F0E3C4', '#6F7274', '#7A5A41'


def post(g, x, z, height, width=9, colour=BEAM, low=0):
    return g.tube([((x, low, z), width * 1.08), ((x, low + height, z), width * .92)], colour, corners=6, ref=FORWARD)


def rail(g, a, b, width=6, colour=WOOD2):
    return g.tube([(a, width), (b, width)], colour, corners=5, ref=(0, 1, 0) if abs(a[1] - b[1]) < 1 else FORWARD)


def planks(g, x, y, z, width, depth, count, colour=WOOD, colour2=WOOD2, height=8):
    """A floor or a table top of boards that run along x."""
    for i in range(count):
        g.box(x, y, z - depth / 2 + depth / count * (i + .5), width, height, depth / count - 1.5, colour if i % 2 else colour2)
    return g


def legs(g, width, depth, height, size=12, colour=BEAM):
    for x in (-1, 1):
        for z in (-1, 1):
            g.box(x * (width / 2 - size), height / 2, z * (depth / 2 - size), size, height, size, colour)
    return g


def workbench():
    g = planks(legs(Geometry(), 340, 130, 78), 0, 82, 0, 356, 140, 4, height=12)
    g.box(0, 30, 0, 320, 8, 110, WOOD2)
    g.box(-120, 94, 20, 46, 14, 30, IRON)
    g.tube([((40, 93, -30), 5), ((108, 93, -8), 5)], BEAM, corners=5)
    g.box(112, 96, -6, 18, 18, 34, IRON, yaw=.3)
    for i in range(3):
        g.tube([((-40 + i * 3, 42, -30 + i * 26), 10), ((70 + i * 3, 42, -30 + i * 26), 9)], WOOD, corners=6, ref=FORWARD)
    return g


def sewing_table():
    g = planks(legs(Geometry(), 320, 120, 76), 0, 80, 0, 336, 130, 4)
    for i, colour in enumerate(('#D8573A', '#3DA3C0', '#F2C84B')):
        g.tube([((-120 + i * 44, 92, -34), 11), ((-120 + i * 44, 92, 30), 11)], colour, corners=7)
    g.plate([(30, 87, -50), (130, 87, -44), (124, 87, 46), (20, 87, 40)], CREAM, CREAM)
    g.plate([(130, 87, -44), (172, 50, -42), (168, 46, 40), (124, 87, 46)], CREAM, mix(CREAM, BEAM, .2))
    return g


def kiln():
    g = Geometry().blob(0, 70, 0, 150, 150, 150, lambda k: '#C7A07A' if k > .2 else '#A97F5C', seed=7, rough=.06, flat_bottom=.44, detail=2)
    g.box(-140, 44, 0, 40, 88, 96, STONE)
    g.box(-158, 40, 0, 10, 62, 58, DARK)
    g.blob(-150, 18, 0, 18, 16, 24, '#FF9A3A', detail=0)
    g.tube([((20, 180, 10), 34), ((22, 262, 12), 26)], '#8C857A', corners=8, ref=FORWARD)
    for i in range(9):
        a = i / 9 * math.tau
        g.add(rock(seed=i + 3, width=26, height=26), x=math.cos(a) * 150, z=math.sin(a) * 150)
    return g


def drying_rack():
    g = Geometry()
    for x in (-150, 150):
        rail(g, (x, 0, -46), (x, 168, 10), 8, BEAM)
        rail(g, (x, 0, 46), (x, 168, -10), 8, BEAM)
    rail(g, (-170, 158, 0), (170, 158, 0), 7)
    for i in range(4):
        x = -112 + i * 74
        colour = ('#A4573B', '#C98B5F', '#8A5A3A', '#B5714A')[i]
        g.plate([(x - 26, 156, 3), (x + 26, 156, 3), (x + 32, 96, 8), (x + 14, 62 + i % 2 * 12, 6), (x - 20, 70, 6), (x - 31, 104, 8)], colour)
    return g


def tent():
    g = Geometry()
    for x in (-168, 168):
        rail(g, (x, 0, -150), (x, 262, 14), 8, BEAM)
        rail(g, (x, 0, 150), (x, 262, -14), 8, BEAM)
    rail(g, (-182, 248, 0), (182, 248, 0), 7, BEAM)
    for side, colours in ((1, ('#C9A36E', '#B58E5A')), (-1, ('#D8B988', '#C9A36E'))):
        for i in range(4):
            a, b = -160 + i * 80, -80 + i * 80
            g.plate([(a, 244, 0), (b, 244, 0), (b, 120, side * 84), (a, 120, side * 84)], colours[i % 2])
            g.plate([(a, 120, side * 84), (b, 120, side * 84), (b, 8, side * 158), (a, 8, side * 158)], mix(colours[i % 2], BEAM, .12))
    g.plate([(160, 10, -150), (160, 10, 150), (160, 238, 0)], '#A98252')
    g.plate([(-158, 10, 40), (-158, 10, 150), (-158, 238, 0)], '#C9A36E')
    g.plate([(-158, 10, -150), (-158, 10, -60), (-158, 238, 0)], '#C9A36E')
    g.box(20, 8, 0, 250, 8, 120, RED)
    return g


def bed():
    g = planks(legs(Geometry(), 130, 330, 30), 0, 32, 0, 136, 336, 6)
    g.box(0, 46, 8, 122, 20, 300, CREAM)
    g.box(0, 52, 44, 128, 20, 230, '#3F7F97', top='#4C9FA8')
    g.box(0, 64, -120, 84, 16, 50, '#FFFFFF')
    g.box(0, 56, -166, 140, 84, 10, WOOD2)
    g.box(0, 40, 166, 140, 50, 10, WOOD2)
    return g


def chest():
    g = Geometry().box(0, 30, 0, 96, 54, 130, WOOD)
    g.tube([((0, 57, -66), (48, 26)), ((0, 57, 66), (48, 26))], WOOD2, corners=8)
    for z in (-46, 46):
        g.box(0, 42, z, 104, 84, 12, BEAM, taper=.8)
    g.box(-50, 54, 0, 8, 24, 20, '#F2C84B')
    return g


def chair():
    g = planks(legs(Geometry(), 84, 84, 44, 9), 0, 48, 0, 90, 90, 3)
    for z in (-36, 36):
        g.box(40, 82, z, 9, 70, 9, BEAM)
    for y in (78, 104):
        g.box(40, y, 0, 7, 14, 84, WOOD)
    return g


def table():
    g = planks(legs(Geometry(), 330, 130, 74), 0, 80, 0, 350, 146, 5, height=10)
    g.tube([((-80, 85, 10), 22), ((-80, 96, 10), 26)], '#C7A07A', corners=8, ref=FORWARD)
    for x, z in ((-90, 4), (-72, 16), (-78, 0)):
        g.blob(x, 98, z, 8, 8, 8, '#D8334A', detail=0)
    return g


def fence_post():
    g = Geometry()
    g.tube([((0, 0, 0), 12), ((0, 104, 0), 11), ((0, 122, 0), 2)], BEAM, corners=6, ref=FORWARD)
    return g.tube([((0, 76, 0), 13), ((0, 84, 0), 13)], ROPE, corners=6, ref=FORWARD)


def fence_wall(seed):
    g, chance = Geometry(), random(seed * 31 + 5)
    for y in (38, 82):
        rail(g, (0, y, -100), (0, y + (chance() - .5) * 6, 100), 6, WOOD2)
    for i in range(6):
        z, height = -80 + i * 32, 92 + chance() * 18
        g.box(-7, height / 2, z, 7, height, 21, WOOD if i % 2 else mix(WOOD, WOOD2, .6), taper=.96)
    return g


GATE_SKELETON = Bone('Gate', (0, 0, 0), Bone('Leaf_L', (-86, 0, 0)), Bone('Leaf_R', (86, 0, 0)))


def gate():
    g = Geometry('Gate')
    for x in (-100, 100):
        g.tube([((x, 0, 0), 16), ((x, 214, 0), 14)], BEAM, corners=7, ref=FORWARD)
        g.tube([((x, 96, 0), 18), ((x, 108, 0), 18)], ROPE, corners=7, ref=FORWARD)
    g.box(0, 214, 0, 250, 20, 26, WOOD2)
    g.box(0, 236, 0, 270, 14, 40, STRAW, taper=.9)
    for side, bone in ((-1, 'Leaf_L'), (1, 'Leaf_R')):
        leaf = Geometry(bone)
        for i in range(4):
            leaf.box(side * (75 - i * 21), 74, 0, 19.5, 128, 9, WOOD if i % 2 else WOOD2)
        for y in (36, 112):
            leaf.box(side * 43, y, -7, 82, 12, 7, BEAM)
        g.add(leaf)
    return g


def gate_clips():
    def swing(share):
        return {'Leaf_L': (0, -82 * share, 0), 'Leaf_R': (0, 82 * share, 0)}
    return [Clip('open_gate', .7, lambda t: swing(smooth(t)), root='Gate'), Clip('close_gate', .7, lambda t: swing(1 - smooth(t)), root='Gate')]


def spike_trap():
    g, chance = Geometry().box(0, 4, 0, 170, 8, 170, SOIL, taper=.94), random(12)
    for i in range(16):
        x, z = -66 + i % 4 * 44 + (chance() - .5) * 14, -66 + i // 4 * 44 + (chance() - .5) * 14
        g.tube([((x, 4, z), 7), ((x + (chance() - .5) * 16, 62 + chance() * 14, z + (chance() - .5) * 16), .8)], '#D3AE7B', corners=5, ref=FORWARD)
    return g


def watchtower():
    g = Geometry()
    for x in (-1, 1):
        for z in (-1, 1):
            rail(g, (x * 150, 0, z * 150), (x * 108, 420, z * 108), 14, BEAM)
    for y, half in ((90, 142), (210, 130)):
        for s in (-1, 1):
            rail(g, (-half, y, s * half), (half, y + 70, s * half), 7)
            rail(g, (s * half, y, half), (s * half, y + 70, -half), 7)
    planks(g, 0, 352, 0, 300, 300, 8)
    for s in (-1, 1):
        g.box(0, 392, s * 142, 300, 60, 10, WOOD)
        g.box(s * 142, 392, 0, 10, 60, 300, WOOD2)
    g.tube([((0, 470, 0), 190), ((0, 580, 0), 8)], lambda k, i, s: STRAW if s > 0 else STRAW2, corners=8, ref=FORWARD)
    g.tube([((-120, 422, -30), 5), ((-150, 430, 0), 7), ((-120, 422, 30), 5)], BEAM, corners=5)
    rail(g, (-166, 428, 0), (-60, 428, 0), 4, '#D3AE7B')
    return g


def catapult():
    g = Geometry()
    for z in (-90, 90):
        g.box(0, 34, z, 460, 30, 26, BEAM)
        for x in (-180, 180):
            g.tube([((x, 42, z * 1.3 - 12), 42), ((x, 42, z * 1.3 + 12), 42)], WOOD2, corners=10)
        rail(g, (-30, 48, z), (10, 210, z * .9), 12, BEAM)
        rail(g, (90, 48, z), (10, 210, z * .9), 10, BEAM)
    for x in (-200, 60, 200):
        g.box(x, 44, 0, 24, 24, 190, WOOD)
    g.tube([((10, 208, -100), 14), ((10, 208, 100), 14)], BEAM, corners=7)
    rail(g, (130, 60, 0), (-60, 330, 0), 12, WOOD)
    g.tube([((-60, 322, 0), 24), ((-66, 346, 0), 38)], WOOD2, corners=8, ref=FORWARD)
    return g.add(rock(seed=6, width=30, height=30), x=-64, y=336)


def field():
    g = Geometry().box(0, 3, 0, 192, 6, 192, SOIL, taper=.97)
    for i in range(4):
        x = -72 + i * 48
        g.tube([((x, 6, -90), (17, 9)), ((x, 6, 90), (17, 9))], mix(SOIL, '#5B3D2C', .35), corners=6, ref=(0, 1, 0))
    return g


def well():
    g = Geometry()
    for row in range(3):
        for i in range(12):
            a = (i + row % 2 * .5) / 12 * math.tau
            g.box(math.cos(a) * 92, 18 + row * 28, math.sin(a) * 92, 26, 26, 46, STONE if (i + row) % 3 else '#8C857A', yaw=-a)
    g.tube([((0, 50, 0), 80), ((0, 52, 0), 80)], '#4C9FA8', corners=12, ref=FORWARD)
    for z in (-104, 104):
        g.box(0, 120, z, 16, 240, 16, BEAM)
    rail(g, (0, 190, -112), (0, 190, 112), 9)
    for s in (-1, 1):
        for i in range(4):
            a, b = -128 + i * 64, -64 + i * 64
            g.plate([(0, 290, a), (0, 290, b), (s * 92, 222, b), (s * 92, 222, a)], STRAW if i % 2 else STRAW2)
    rail(g, (0, 188, 0), (0, 118, 0), 2.5, ROPE)
    return g.tube([((0, 92, 0), 15), ((0, 120, 0), 19)], WOOD, corners=8, ref=FORWARD)


def pet_cage():
    g = planks(Geometry(), 0, 4, 0, 560, 560, 10, STRAW, STRAW2, 6)
    for i in range(13):
        at = -276 + i * 46
        for s in (-1, 1):
            if s > 0 or not 4 < i < 8:
                post(g, s * 276, at, 128, 6, WOOD2)
            post(g, at, s * 276, 128, 6, WOOD2)
    for y in (60, 118):
        for s in (-1, 1):
            rail(g, (-276, y, s * 276), (276, y, s * 276), 6, BEAM)
        rail(g, (276, y, -276), (276, y, 276), 6, BEAM)
        rail(g, (-276, y, -276), (-276, y, -84), 6, BEAM)
        rail(g, (-276, y, 84), (-276, y, 276), 6, BEAM)
    g.box(190, 26, 180, 70, 34, 150, WOOD)
    return g.box(190, 42, 180, 56, 4, 136, STRAW)


def fish_trap():
    g = Geometry()
    for i in range(10):
        a = i / 10 * math.tau
        y, z = math.sin(a), math.cos(a)
        rail(g, (-74, 26 + y * 30, z * 34), (70, 26 + y * 16, z * 18), 3, STRAW)
    for x, r in ((-70, 33), (-20, 28), (30, 22), (68, 17)):
        g.tube([((x, 26, 0), (r, r)), ((x + 5, 26, 0), (r, r))], ROPE, corners=10)
    return post(g, 84, 30, 120, 6)


def bridge(begins=False):
    """A deck 60 above the ground; where it begins, it comes up from the left."""
    g, top = Geometry(), 60
    for i in range(8):
        x = -100 + 25 * (i + .5)
        y = top * (i + .5) / 8 if begins else top
        g.box(x, y - 5, 0, 23, 10, 196, WOOD if i % 2 else WOOD2)
    for z in (-84, 84):
        if begins:
            rail(g, (-98, 2, z), (100, top - 14, z), 8, BEAM)
        else:
            rail(g, (-100, top - 16, z), (100, top - 16, z), 8, BEAM)
            for x in (-60, 60):
                post(g, x, z, top + 50, 9, BEAM, low=-60)
    return g


def notice_board():
    g = Geometry()
    for x in (-140, 140):
        post(g, x, 0, 196, 11)
    for i in range(4):
        g.box(0, 76 + i * 30, 0, 300, 28, 12, WOOD if i % 2 else WOOD2)
    for s in (-1, 1):
        g.plate([(-170, 218, 0), (170, 218, 0), (170, 190, s * 34), (-170, 190, s * 34)], STRAW if s > 0 else STRAW2)
    return g



def incense_burner():
    g = Geometry().tube([((0, 0, 0), 44), ((0, 14, 0), 36), ((0, 46, 0), 16), ((0, 66, 0), 20), ((0, 100, 0), 44), ((0, 110, 0), 46)], '#8C857A', corners=8, ref=FORWARD)
    g.tube([((0, 108, 0), 36), ((0, 112, 0), 34)], '#5B3D2C', corners=8, ref=FORWARD)
    for i in range(3):
        rail(g, (-10 + i * 10, 110, i * 6 - 6), (-14 + i * 14, 150, i * 8 - 8), 1.8, RED)
    return g


def estate_flag():
    g = Geometry().add(rock(seed=8, width=40, height=30))
    post(g, 0, 0, 330, 8)
    g.blob(0, 336, 0, 12, 12, 12, '#F2C84B', detail=0)
    for i in range(4):
        a, b = i * 34, i * 34 + 34
        wave = (math.sin(i * 1.4) * 9, math.sin(i * 1.4 + 1.4) * 9)
        g.plate([(wave[0], 312, a), (wave[1], 308, b), (wave[1], 214 + i * 4, b), (wave[0], 212, a)], RED if i % 2 else '#D8573A')
    return g


def laboratory():
    g = planks(Geometry(), 0, 8, 0, 580, 580, 10, height=16)
    for x in (-270, 270):
        for z in (-270, 270):
            post(g, x, z, 250, 16)
    for s in (-1, 1):
        for i in range(6):
            a, b = -300 + i * 100, -200 + i * 100
            g.plate([(a, 380, 0), (b, 380, 0), (b, 240, s * 316), (a, 240, s * 316)], '#5E8C92' if i % 2 else '#4F7B82')
    g.add(workbench(), x=60, z=170, y=16)
    g.add(sewing_table(), x=40, z=-170, y=16)
    for i, colour in enumerate(('#95BE3C', '#E26D33', '#3DA3C0')):
        g.tube([((-90 + i * 60, 104, 150), 13), ((-90 + i * 60, 124, 150), 5), ((-90 + i * 60, 140, 150), 5)], colour, corners=7, ref=FORWARD)
    return g


def port():
    g = planks(Geometry(), 0, 30, 0, 790, 420, 9, height=14)
    for x in (-360, -120, 120, 360):
        for z in (-200, 200):
            post(g, x, z, 130, 14, low=-70)
    for i in range(4):
        g.box(250, 68, -120 + i * 62, 56, 56, 56, WOOD if i % 2 else WOOD2)
    post(g, 330, -150, 360, 12)
    return g.plate([(330, 350, -140), (330, 350, 60), (330, 250, -40)], CREAM)


def warphole_gate():
    g, stones = Geometry(), 13
    for i in range(stones):
        a = math.pi * i / (stones - 1)
        g.box(0, 30 + math.sin(a) * 300, math.cos(a) * 210, 76, 70, 76, '#5C6B8A' if i % 2 else '#74839F', taper=.92)
    return g.tube([((-3, 190, 0), (170, 170)), ((3, 190, 0), (170, 170))], '#8FE0E8', corners=14)


def supply_crack():
    g, chance = Geometry(), random(91)
    for i in range(14):
        a = i / 14 * math.tau
        g.add(rock(seed=i + 20, width=30 + chance() * 22, height=34 + chance() * 30, colour='#7C746C'), x=math.cos(a) * 150, z=math.sin(a) * 150)
    return g.tube([((0, 4, 0), 132), ((0, 8, 0), 120)], '#6A4FA3', corners=12, ref=FORWARD)


# --- Houses: pieces that fit together

def house_tile():
    return planks(Geometry(), 0, 0, 0, 199, 199, 5, '#C2965F', '#B0834E', 6)


def house_wall(kind=''):
    """Along z, its face to the left."""
    g, count, high = Geometry(), 5, 196
    for i in range(count):
        z, colour, wide = -100 + 40 * (i + .5), WOOD if i % 2 else WOOD2, 39
        if kind and 0 < i < 4:
            if kind == 'window':
                g.box(0, 42, z, 12, 84, wide, colour)
            g.box(0, high - 18, z, 12, 36, wide, colour)
        else:
            g.box(0, high / 2, z, 12, high, wide, colour)
    return g.box(-8, 20, 0, 6, 9, 200, BEAM) if kind != 'door' else g


def house_door():
    """The frame; the leaf is a thing of its own."""
    g = Geometry()
    for z in (-60, 60):
        g.box(0, 81, z, 20, 162, 9, BEAM)
    return g.box(0, 163, 0, 22, 10, 130, BEAM)


def door_leaf():
    g = Geometry()
    for i in range(4):
        g.box(0, 79, 14 + i * 28, 8, 154, 27, '#8A5F42' if i % 2 else '#7A5238')
    for y in (34, 124):
        g.box(-6, y, 56, 5, 10, 108, IRON)
    return g


def house_window():
    g = Geometry()
    for y in (84, 160):
        g.box(0, y, 0, 20, 9, 132, BEAM)
    for z in (-62, 0, 62):
        g.box(0, 122, z, 14, 70, 7, BEAM)
    for s in (-1, 1):
        g.box(-12, 122, s * 86, 5, 72, 38, '#3F7F97')
    return g


def house_pillar():
    return Geometry().tube([((0, 0, 0), 17), ((0, 208, 0), 14)], BEAM, corners=7, ref=FORWARD)


def house_roof(across, is_gable, colours):
    """`across` tiles wide, its ridge along x. A gable looks to the left and is half as long as it is wide."""
    g, half = Geometry(), across * 100
    length, ridge, eaves = (half if is_gable else 200), 200 + across * 46, 200
    low, high = -length / 2 - (28 if is_gable else 0), length / 2
    for s in (1, -1):
        for k in range(3):
            a, b = k / 3, min((k + 1) / 3 + .05, 1)
            za, zb = (half + 26) * (1 - a), (half + 26) * (1 - b)
            ya, yb = (eaves - 12 + (ridge - eaves + 12) * share + 7 * k for share in (a, b))
            pieces = max(2, round((high - low) / 48))
            for i in range(pieces):
                xa, xb = (low + (high - low) * j / pieces for j in (i, i + 1))
                g.plate([(xa, yb, s * zb), (xb, yb, s * zb), (xb, ya, s * za), ((xa + xb) / 2, ya - 10, s * (za + 8)), (xa, ya, s * za)], colours[(i + k) % 2])
    g.tube([((low - 6, ridge + 14, 0), 11), ((high, ridge + 14, 0), 11)], BEAM, corners=6, ref=FORWARD)
    if is_gable:
        g.plate([(-length / 2 + 4, eaves - 6, -half), (-length / 2 + 4, eaves - 6, half), (-length / 2 + 4, ridge, 0)], WOOD2)
        for s in (-1, 1):
            rail(g, (low - 3, eaves - 16, s * (half + 34)), (low - 3, ridge + 34, -s * 18), 7, BEAM)
    return g


# --- Sites

def site():  # it stays under the finished building
    return Geometry().box(0, 0, 0, 196, 3, 196, '#A08A66', taper=.97)


def scaffolding(height=150):
    g = Geometry()
    for x in (-86, 86):
        for z in (-86, 86):
            post(g, x, z, height, 6, WOOD2)
    rail(g, (-86, 10, -86), (86, height - 20, -86), 4)
    rail(g, (86, 10, 86), (-86, height - 20, 86), 4)
    return planks(g, 0, height * .62, 30, 190, 110, 3, height=6)


def shovel():
    g = Geometry().tube([((0, 40, 0), 5), ((26, 170, 0), 5)], WOOD, corners=6, ref=FORWARD)
    g.box(28, 174, 0, 8, 8, 44, BEAM)
    return g.box(-4, 18, 0, 6, 52, 40, IRON, taper=1.2)


def box(width, height, depth, x=0, z=0, low=0):
    """Nobody walks through it."""
    return {'Center': [x, low + height / 2, z], 'Size': [width, height, depth]}


def place(name, x, y, z, yaw=0):
    return {'name': name, 'at': [x, y, z], 'rotate': [0, yaw, 0]}


SMOKE = {'name': 'Smoke', 'components': {'ParticleSystem': {
    'Materials': ['material:materials/chips'], 'Rate': 3.5, 'Shape': 'Cone', 'ShapeSize': 10, 'ShapeAngle': 9,
    'Lifetime': {'Low': 2.4, 'High': 3.4}, 'Speed': {'Low': 55, 'High': 75}, 'StartSize': {'Low': 14, 'High': 22},
    'StartAngle': {'Low': 0, 'High': 360}, 'StartColor': '#D9D3C6',
    'ColorOverLife': {'Keys': [{'Time': 0, 'Color': '#FFFFFF00'}, {'Time': 0.2, 'Color': '#FFFFFF80'}, {'Time': 1, 'Color': '#FFFFFF00'}]}}}}
REST = 'Attachment_Player_Rest_'

# Name, shape, what stands in the way, what else belongs to it.
# What is heard beside them for as long as they stand.
SOUNDS = {'kiln': 'embers', 'incense_burner': 'embers', 'well': 'water', 'fish_trap': 'water', 'warphole_gate': 'hum'}

THINGS = [
    ('workbench', workbench(), [box(350, 100, 140)], []),
    ('sewing_table', sewing_table(), [box(330, 100, 130)], []),
    ('kiln', kiln(), [box(310, 180, 310)], [{**SMOKE, 'at': [22, 264, 12]}]),
    ('drying_rack', drying_rack(), [box(330, 170, 70)], []),
    ('tent', tent(), [box(330, 250, 40, z=130), box(330, 250, 40, z=-130), box(20, 250, 280, x=160)], [place(REST + '1', 20, 14, 0, 90)]),
    ('bed', bed(), [box(130, 60, 330)], [place(REST + '1', 0, 62, 30)]),
    ('chest', chest(), [box(100, 84, 134)], []),
    ('chair', chair(), [box(90, 60, 90)], [place(REST + '1', -10, 20, 0, -90)]),
    ('table', table(), [box(350, 86, 146)], []),
    ('fence', fence_post(), [box(28, 120, 28)], []),
    ('fence_wall_a', fence_wall(1), [box(24, 110, 200)], []),
    ('fence_wall_b', fence_wall(2), [box(24, 110, 200)], []),
    ('spike_trap', spike_trap(), [box(170, 60, 170)], []),
    ('watchtower', watchtower(), [box(300, 420, 300)], []),
    ('catapult', catapult(), [box(460, 240, 240)], []),
    ('field', field(), [], []),
    ('well', well(), [box(220, 100, 220)], []),
    ('pet_cage', pet_cage(), [box(560, 128, 16, z=276), box(560, 128, 16, z=-276), box(16, 128, 560, x=276), box(16, 128, 190, x=-276, z=180), box(16, 128, 190, x=-276, z=-180)], []),
    ('fish_trap', fish_trap(), [box(150, 60, 70)], []),
    ('notice_board', notice_board(), [box(310, 210, 30)], []),
    ('incense_burner', incense_burner(), [box(90, 110, 90)], [{**SMOKE, 'at': [-8, 150, 0]}]),
    ('estate_flag', estate_flag(), [box(50, 300, 50)], []),
    ('laboratory', laboratory(), [box(320, 110, 140, x=60, z=170), box(320, 110, 140, x=40, z=-170)], []),
    ('port', port(), [], []),
    ('warphole_gate', warphole_gate(), [box(80, 330, 90, z=210), box(80, 330, 90, z=-210)], []),
    ('supply_crack', supply_crack(), [box(280, 50, 280)], []),
    ('house_tile_1f', house_tile(), [], []),
    ('house_wall', house_wall(), [box(24, 200, 200)], []),
    ('house_wall_window', house_wall('window'), [box(24, 200, 200)], []),
    ('house_wall_door', house_wall('door'), [box(24, 200, 40, z=80), box(24, 200, 40, z=-80)], []),
    ('house_window', house_window(), [], []),
    ('site', site(), [], []),
    ('scaffolding', scaffolding(), [], []),
    ('scaffolding_high', scaffolding(300), [], []),
    ('preview_shovel', shovel(), [], [])]
