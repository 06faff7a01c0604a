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
    g.box(0, 60, -122, 84, 14, 50, '#FFFFFF')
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


def lost_bundle():
    """A cloth that is knotted over somebody's things."""
    g = Geometry().blob(0, 24, 0, 46, 38, 42, lambda k: '#D8573A' if k > .1 else '#A8402E', seed=4, rough=.08, flat_bottom=.5, detail=1)
    g.tube([((0, 50, 0), 16), ((0, 62, 0), 8)], '#E07A52', corners=6, ref=FORWARD)
    for x, z in ((30, 10), (-28, 14), (6, -30)):
        g.plate([(0, 60, 0), (x, 78, z), (x * .8 + z * .4, 58, z * .8 - x * .4)], '#E07A52', '#C4523A')
    g.tube([((-66, 6, 30), 5), ((62, 14, -34), 4)], BEAM, corners=5)
    return g


SEAT = 44


def chair():
    """Its seat is no deeper than a thigh is long."""
    g = Geometry().add(planks(legs(Geometry(), 66, 84, SEAT - 8, 9), 0, SEAT - 4, 0, 70, 90, 3), x=14)
    for z in (-36, 36):
        g.box(45, 78, z, 9, 70, 9, BEAM)
    for y in (74, 100):
        g.box(45, y, 0, 7, 14, 84, WOOD)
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


SPIKE_SKELETON = Bone('Trap', (0, 0, 0), Bone('Spikes', (0, 4, 0)))


def spike_trap():
    g, spikes, chance = Geometry('Trap').box(0, 4, 0, 170, 8, 170, SOIL, taper=.94), Geometry('Spikes'), random(12)
    for i in range(16):
        x, z = -66 + i % 4 * 44 + (chance() - .5) * 14, -66 + i // 4 * 44 + (chance() - .5) * 14
        spikes.tube([((x, 4, z), 7), ((x + (chance() - .5) * 16, 62 + chance() * 14, z + (chance() - .5) * 16), .8)], '#D3AE7B', corners=5, ref=FORWARD)
    return g.add(spikes)


def spike_trap_clips():
    """Set up, it quivers and stands still; sprung, the spikes thrust to and fro; broken, they lie flat."""
    def tilt(x, z=0):
        return {'Spikes': (x, 0, z)}
    return [Clip('Damage_Open', .5, lambda t: tilt(6 * (1 - t) * math.sin(t * 20)), root='Trap'),
            Clip('Damage_Action', .7, lambda t: tilt(16 * (1 - t) * math.sin(t * 26), 10 * (1 - t) * math.cos(t * 20)), root='Trap'),
            Clip('Damage_Close', .6, lambda t: tilt(74 * smooth(t)), root='Trap')]


PIT_SKELETON = Bone('Trap', (0, 0, 0), Bone('Left', (-80, 10, 0)), Bone('Right', (80, 10, 0)))


def pit_trap():
    """A hole with stakes, under two flaps of twigs and leaves."""
    g, chance = Geometry('Trap'), random(31)
    g.tube([((0, -4, 0), 96), ((0, 7, 0), 84)], SOIL, corners=9).tube([((0, 6, 0), 80), ((0, 8, 0), 79)], DARK, corners=9)
    for x, z in ((-30, -34), (34, -22), (0, 12), (-36, 38), (32, 44)):
        g.tube([((x, 6, z), 6), ((x + 4, 34, z), .8)], '#D3AE7B', corners=5, ref=FORWARD)
    for bone, side in (('Left', -1), ('Right', 1)):
        flap = Geometry(bone).box(side * 40, 38, 0, 80, 5, 148, '#8C7A48')
        for i in range(9):
            x, z = side * (10 + i % 3 * 28), -54 + i // 3 * 52 + (chance() - .5) * 20
            flap.blob(x, 42, z, 24, 5, 20, '#7F9A4E' if i % 2 else '#A39A52', seed=i + 3, detail=0)
        for z in (-48, 8, 56):
            rail(flap, (side * 3, 43, z), (side * 84, 43, z + 10), 3)
        g.add(flap)
    return g


def pit_trap_clips():
    """Set up, its cover settles; whoever steps on it falls through, and the flaps hang into the hole."""
    def flaps(angle):
        return {'Left': (0, 0, -angle), 'Right': (0, 0, angle)}
    return [Clip('Pit_Before', .5, lambda t: flaps(4 * (1 - t) * math.sin(t * 18)), root='Trap'),
            Clip('Pit_After', .5, lambda t: flaps(100 * smooth(min(1, t * 1.4))), root='Trap')]


SNARE_SKELETON = Bone('Trap', (0, 0, 0), Bone('Sapling', (62, 0, 62)))


def snare(is_sprung=False):
    """A young tree, held down by a string with a noose; sprung, it stands up, and the torn string hangs from it."""
    g, tree = Geometry('Trap'), Geometry('Sapling')
    way = [(62, 0, 62), (60, 70, 60), (66, 140, 66), (62, 206, 62)] if is_sprung else [(62, 0, 62), (56, 74, 56), (30, 116, 30), (-2, 104, -2)]
    tree.tube([(at, 8 - 1.8 * i) for i, at in enumerate(way)], BEAM, corners=6, ref=(1, 0, 0))
    for i, at in enumerate(way[1:]):
        tree.blob(at[0] + 12, at[1] + 8, at[2] - 8, 17 - i * 2, 9, 15 - i * 2, '#7F9A4E', seed=i + 5, detail=0)
    top = way[-1]
    end = (top[0] - 12, top[1] - 74, top[2] - 8) if is_sprung else (top[0], 8, top[2])
    rail(tree, top, end, 2.4, ROPE)
    if not is_sprung:
        ring = [(math.cos(i / 10 * math.tau) * 46 - 2, 7, math.sin(i / 10 * math.tau) * 46 - 2) for i in range(11)]
        for a, b in zip(ring, ring[1:]):
            rail(g, a, b, 3, ROPE)
    for x, z in ((-50, -6), (42, -30)):
        post(g, x, z, 26, 5)
    return g.add(tree)


def snare_clips():
    return [Clip('on_trapped', 1.1, lambda t: {'Sapling': (24 * (1 - t) ** 2 * math.sin(t * 30), 0, 20 * (1 - t) ** 2 * math.cos(t * 30))}, root='Trap')]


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


# It throws to the left. Whoever draws it stands behind the arm.
CATAPULT_SKELETON = Bone('Catapult', (0, 0, 0),
                         Bone('Turret', (0, 40, 0),
                              Bone('Arm', (10, 208, 0)), Bone('Attachment_Projectile', (-90, 330, 0)),
                              Bone('Attachment_Mount_01', (150, 54, 62)), Bone('Attachment_Magazine', (150, 54, -70))))


def catapult():
    g = Geometry('Catapult').tube([((0, 0, 0), 150), ((0, 20, 0), 146)], '#8C857A', corners=12, ref=FORWARD)
    g.tube([((0, 20, 0), 96), ((0, 40, 0), 90)], BEAM, corners=10, ref=FORWARD)
    turret = planks(Geometry('Turret'), 0, 48, 0, 430, 220, 6)
    for z in (-90, 90):
        turret.box(0, 66, z, 440, 28, 26, BEAM)
        rail(turret, (-60, 66, z), (10, 214, z * .9), 12, BEAM)
        rail(turret, (90, 66, z), (10, 214, z * .9), 10, BEAM)
    turret.tube([((10, 208, -100), 14), ((10, 208, 100), 14)], BEAM, corners=7)
    arm = rail(Geometry('Arm'), (92, 78, 0), (-60, 330, 0), 12, WOOD)
    arm.box(96, 66, 0, 62, 54, 74, STONE)
    arm.tube([((-60, 322, 0), 24), ((-66, 346, 0), 38)], WOOD2, corners=8, ref=FORWARD)
    return g.add(turret).add(arm)


def catapult_clips():
    drawn = 122

    def arm(angle):
        return {'Arm': (0, 0, angle)}

    def throw(t):
        return arm(drawn + 8 - (drawn + 8) * min(1, t / .12) ** 2 if t < .4 else drawn * smooth((t - .4) / .6))
    name = 'Turret_Catapult_'
    return [Clip(name + 'Stand_Before', 1, lambda t: arm(0), loops=True, root='Catapult'),
            Clip(name + 'Unmount_Stand', 1.2, lambda t: arm(drawn * smooth(t)), root='Catapult'),
            Clip(name + 'Stand', 1, lambda t: arm(drawn), loops=True, root='Catapult'),
            Clip(name + 'Turn', .5, lambda t: arm(drawn + math.sin(t * math.tau)), loops=True, root='Catapult'),
            Clip(name + 'Reload', .8, lambda t: arm(drawn + 8 * smooth(t)), root='Catapult'),
            Clip(name + 'Attack', 2.4, throw, root='Catapult'),
            Clip(name + 'Stand_Unmount', 1.2, lambda t: arm(drawn * (1 - smooth(t))), root='Catapult')]


def projectiles(rows):
    """A heap of stones to throw."""
    g, seed = Geometry(), 30
    for row in range(rows):
        for i in range(rows - row):
            seed += 1
            g.add(rock(seed=seed, width=19, height=19), x=(i - (rows - row - 1) / 2) * 32, y=row * 25)
    return g


def field():
    """Dark soil, heaped into rows of clods, so that what grows on it is seen first."""
    g, dark, chance = Geometry(), '#5E4433', random(53)
    edge = [(math.cos(i / 16 * math.tau), math.sin(i / 16 * math.tau)) for i in range(16)]
    edge = [(x / max(abs(x), abs(z)) * (97 + chance() * 7), 2, z / max(abs(x), abs(z)) * (97 + chance() * 7)) for x, z in edge]
    for a, b in zip(edge, edge[1:] + edge[:1]):
        g.triangle((0, 2, 0), b, a, dark)
    for row in range(4):
        z = -94
        while z < 84:
            length, width, height = 24 + chance() * 22, 12 + chance() * 7, 8 + chance() * 7
            x, end = -72 + row * 48 + (chance() - .5) * 9, min(z + length, 96)
            top = (x + (chance() - .5) * 8, 2 + height, (z + end) / 2)
            corners = [(x - width, 2, z + 3), (x - width * .8, 2, end - 2), (x + width, 2, end - 4), (x + width * .9, 2, z)]
            for (a, b), tone in zip(zip(corners, corners[1:] + corners[:1]), (.75, .45, .05, .2)):
                g.triangle(top, a, b, mix(dark, SOIL, tone))
            z = end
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


FISH_SKELETON = Bone('Trap', (0, 0, 0), Bone('Basket', (84, 0, 0)))


def fish_trap_clips():
    """Empty, it rocks in the water; with a fish in it, it shakes; broken, it lies on its side."""
    def roll(x, y=0):
        return {'Basket': (x, y, 0)}
    return [Clip('Basket_Open', .8, lambda t: roll(12 * (1 - t) * math.sin(t * 14)), root='Trap'),
            Clip('Basket_Close_Looping', 1.2, lambda t: roll(9 * math.sin(t * math.tau * 3), 5 * math.sin(t * math.tau * 2)), loops=True, root='Trap'),
            Clip('Basket_Close', .7, lambda t: roll(70 * smooth(t)), root='Trap')]


def fish_trap():
    g, stake = Geometry('Basket'), Geometry('Trap')
    for i in range(10):
        a = i / 10 * math.tau
        y, z = math.sin(a), math.cos(a)
        rail(g, (-74, 26 + y * 30, z * 34), (70, 26 + y * 16, z * 18), 3, STRAW)
    for x, r in ((-70, 33), (-20, 28), (30, 22), (68, 17)):
        g.tube([((x, 26, 0), (r, r)), ((x + 5, 26, 0), (r, r))], ROPE, corners=10)
    return g.add(post(stake, 84, 30, 120, 6))


def bridge(begins=False):
    """A deck 60 above the ground; where it begins, it comes up from the right."""
    g, top = Geometry(), 60
    for i in range(8):
        x = -100 + 25 * (i + .5)
        y = top * (7.5 - i) / 8 if begins else top
        g.box(x, y - 5, 0, 23, 10, 196, WOOD if i % 2 else WOOD2)
    for z in (-84, 84):
        if begins:
            rail(g, (98, 2, z), (-100, top - 14, z), 8, BEAM)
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


def punching_machine():
    """A leather ball on a post, a coin box below and a board for the score behind."""
    g = Geometry().box(0, 14, 0, 150, 28, 110, BEAM)
    for x in (-62, 62):
        post(g, x, -40, 290, 10)
    g.box(0, 262, -40, 170, 64, 14, RED)
    for i in range(3):
        g.box(-42 + i * 42, 262, -31, 30, 42, 6, '#F2C84B')
    g.tube([((0, 28, 0), 34), ((0, 104, 0), 30)], WOOD, corners=8, ref=FORWARD)
    g.box(0, 84, 32, 30, 8, 8, '#F2C84B')
    g.tube([((0, 104, 0), 7), ((0, 150, 0), 7)], '#8C857A', corners=6, ref=FORWARD)
    g.blob(0, 178, 0, 38, 42, 38, '#8A4B2E', detail=1)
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


# How high people stand who walk on these.
DECKS = {'port': 20, 'balloon_port': 22, 'laboratory': 16}


def port():
    g = planks(Geometry(), 0, DECKS['port'] - 6, 0, 790, 790, 17, height=12)
    for x in (-360, -120, 120, 360):
        for z in (-385, 385):
            post(g, x, z, 130, 14, low=-70)
    for i in range(4):
        g.box(250, 48, -120 + i * 62, 56, 56, 56, WOOD if i % 2 else WOOD2)
    post(g, 330, -150, 360, 12)
    return g.plate([(330, 350, -140), (330, 350, 60), (330, 250, -40)], CREAM)


def raft():
    """Logs that are tied together, and a mast with a torn sail."""
    g = Geometry()
    for i in range(8):
        z, reach = -190 + i * 54, 230 + 26 * math.sin(i * 2.4)
        g.tube([((-reach, 26, z), 27), ((reach, 26, z), 25)], WOOD if i % 2 else WOOD2, corners=7, ref=(0, 1, 0))
    for x in (-150, 150):
        g.tube([((x, 54, -222), 9), ((x, 54, 220), 9)], BEAM, corners=5, ref=(0, 1, 0))
        for i in range(8):
            g.tube([((x - 12, 40, -190 + i * 54), 12), ((x + 12, 40, -190 + i * 54), 12)], ROPE, corners=6, ref=(0, 1, 0))
    post(g, 30, 0, 400, 11, low=30)
    rail(g, (30, 392, -150), (30, 392, 150), 6)
    for low, colour in ((((26, 388, 140), (8, 170, 128)), CREAM), (((8, 170, 128), (2, 140, 10)), mix(CREAM, STRAW, .2)),
                        (((2, 140, 10), (8, 190, -128)), CREAM), (((8, 190, -128), (26, 388, -140)), mix(CREAM, STRAW, .2))):
        g.plate([(-16, 290, 0), *low], colour)
    g.plate([(-16, 290, 0), (26, 388, -140), (26, 388, 140)], mix(CREAM, STRAW, .1))
    return g.box(-140, 78, 90, 60, 50, 60, WOOD2)


def balloon_port():
    g = planks(Geometry(), 0, 16, 0, 560, 560, 10, height=12)
    for x in (-260, 260):
        for z in (-260, 260):
            post(g, x, z, 150, 12)
            g.tube([((x, 130, z), 4), ((x * .3, 60, z * .3), 4)], ROPE, corners=5)
    return g


def warphole_gate():
    g, stones = Geometry(), 13
    for i in range(stones):
        a = math.pi * i / (stones - 1)
        g.box(0, 30 + math.sin(a) * 300, math.cos(a) * 210, 76, 70, 76, '#5C6B8A' if i % 2 else '#74839F', taper=.92)
    return g.tube([((-3, 190, 0), (170, 170)), ((3, 190, 0), (170, 170))], '#8FE0E8', corners=14)


def parcel(g, x, y, z, size, yaw=0, colour=WOOD):
    """A crate with a band around it."""
    g.box(x, y + size / 2, z, size, size, size, colour, yaw=yaw)
    return g.box(x, y + size / 2, z, size + 3, size * .2, size + 3, BEAM, yaw=yaw)


def cargo_receiver():
    """A small warphole lies on the ground, and what has come out of it hangs on a hoist or stands beside it."""
    g, stones = planks(Geometry(), 0, 8, 0, 356, 356, 7, height=14), 11
    for i in range(stones):
        a = i / stones * math.tau
        g.box(math.cos(a) * 112 - 40, 34, math.sin(a) * 112, 50, 40, 58, '#5C6B8A' if i % 2 else '#74839F', taper=.9, yaw=-a)
    g.tube([((-40, 17, 0), (94, 94)), ((-40, 24, 0), (94, 94))], '#8FE0E8', corners=14, ref=FORWARD)
    for z in (-1, 1):
        rail(g, (118, 10, z * 150), (96, 300, z * 24), 11, BEAM)
    rail(g, (104, 292, 0), (-66, 262, 0), 11, BEAM)
    rail(g, (108, 150, 0), (10, 272, 0), 7)
    rail(g, (-44, 262, 0), (-44, 188, 0), 3, ROPE)
    parcel(g, -44, 112, 0, 76, .3)
    parcel(g, 122, 15, -62, 84, .1, WOOD2)
    parcel(g, 126, 15, 44, 74, -.2)
    return parcel(g, 122, 99, -56, 60, .5)


def supply_crack():
    """The ground hides what lies below it, so the depth is painted: walls that darken downwards, lit from the upper left."""
    g, chance = Geometry(), random(91)
    for i in range(14):
        a = i / 14 * math.tau
        g.add(rock(seed=i + 20, width=30 + chance() * 22, height=34 + chance() * 30, colour='#7C746C'), x=math.cos(a) * 150, z=math.sin(a) * 150)
    rings = [[(math.cos((i + depth / 2) / 11 * math.tau) * reach * (.9 + chance() * .2), 8 - depth,
               math.sin((i + depth / 2) / 11 * math.tau) * reach * (.9 + chance() * .2)) for i in range(11)]
             for depth, reach in enumerate((138, 104, 70, 38))]
    for depth, (outer, inner) in enumerate(zip(rings, rings[1:])):
        for i in range(11):
            a, b, c, d = outer[i], outer[(i + 1) % 11], inner[(i + 1) % 11], inner[i]
            lit = .5 + .5 * (a[0] - a[2]) / math.hypot(a[0], a[2]) / math.sqrt(2)  # the wall opposite the light
            wall = mix(mix('#3E2C6E', '#9C7BDA', lit), '#140F26', depth * .36)
            g.quad(d, c, b, a, wall)
    for i in range(11):
        g.triangle((0, 4, 0), rings[3][(i + 1) % 11], rings[3][i], '#140F26')
    for x, z, height in ((-34, 30, 46), (22, -12, 62), (46, 40, 34)):
        g.tube([((x, 2, z), 9), ((x + 3, height * .7, z), 8), ((x + 5, height, z), .5)], '#C9B2FF', corners=5, ref=FORWARD)
    return g


# --- A carriage that has come off the rails: players live in it

RUST, PAINT, LINING = '#9A5B3C', '#B4502F', '#8C6F55'


def wreck_wall(length, along_x, door=()):
    """With windows; `door` is the part of it that is open, from and to."""
    g, pieces = Geometry(), round(length / 92)
    for i in range(pieces):
        a = -length / 2 + length / pieces * (i + .5)
        if door and door[0] < a < door[1]:
            continue
        has_window = i % 2 and 0 < i < pieces - 1
        for y, height, colour in ((52, 104, PAINT if i % 3 else RUST), (202, 56, PAINT)) if has_window else ((115, 230, RUST if i % 4 == 0 else PAINT),):
            wide = length / pieces - 1
            g.box(a if along_x else 0, y, 0 if along_x else a, wide if along_x else 14, height, 14 if along_x else wide, colour)
    return g


def wreck_floor():
    g = planks(Geometry(), 0, 6, 0, 1080, 500, 9, LINING, '#7A5F49', 10)
    for x in (-380, 380):
        for z in (-180, 180):
            g.tube([((x, 4, z - 16), 44), ((x, 4, z + 16), 44)], IRON, corners=10)
    return g


def wreck_back():
    return Geometry().add(wreck_wall(1080, True), z=244).add(wreck_wall(480, False), x=534)


def wreck_front():
    g = Geometry().add(wreck_wall(1080, True, door=(-70, 70)), z=-244).add(wreck_wall(480, False), x=-534)
    for i in range(9):
        a, b = -552 + i * 122.6, -552 + (i + 1) * 122.6 - 2
        for s in (-1, 1):
            g.plate([(a, 292, 0), (b, 292, 0), (b, 236, s * 262), (a, 236, s * 262)], RUST if i % 3 == 1 else mix(PAINT, '#5B3D2C', .35))
    return g


def wreck_lamp():
    return Geometry(jitter=0).blob(-90, 190, -262, 11, 13, 11, '#FFE7A0', detail=0)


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


def house_wall_deco():
    """A horned skull on a board; the wall's face is to the left."""
    g = Geometry().box(-13, 128, 0, 8, 62, 52, BEAM)
    g.tube([((-18, 146, 0), (17, 13)), ((-26, 126, 0), (13, 10)), ((-30, 104, 0), (7, 6))], CREAM, corners=7, ref=FORWARD)
    for s in (-1, 1):
        g.tube([((-20, 150, s * 12), 6), ((-24, 162, s * 36), 5), ((-30, 186, s * 46), .8)], '#E0D2B0', corners=6, ref=FORWARD)
    return g


def inner_shadow():
    """The dusk behind an open door."""
    return Geometry(jitter=0).plate([(4, 4, -96), (4, 4, 96), (4, 190, 96), (4, 190, -96)], '#241D17')


def light_beam():
    """One unit long, so that it can be stretched to whom it follows."""
    return Geometry(jitter=0).tube([((0, 0, 0), 5), ((1, 0, 0), 62)], '#FFF0B8', corners=10)


# --- Sites

def site():
    """Trodden earth around a middle, with chipped edges. It stays under the finished building; tiles beside each other
    become one patch."""
    g, chance, count = Geometry(jitter=0), random(37), 20
    edge = []
    for i in range(count):
        a = i / count * math.tau
        square = 1 / max(abs(math.cos(a)), abs(math.sin(a)))
        reach = min(square, 1.24) * (103 + chance() * 13)
        edge.append((math.cos(a) * reach, 1.5, math.sin(a) * reach))
    for i in range(count):
        g.triangle((0, 1.5, 0), edge[(i + 1) % count], edge[i], '#FFFFFF')
    return g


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


def touched(width, height, depth):
    """People walk over it, but a finger meets it."""
    return {'IsTrigger': True, **box(width, height, depth)}


def roof(middle, width, height, depth):
    """Nobody bumps into it, but who is behind it has an outline."""
    box = {'Center': [0, middle, 0], 'Size': [width, height, depth], 'IsTrigger': True}
    return {'name': 'Roof', 'tag': 'Blockable', 'components': {'BoxCollider': box}}


def place(name, x, y, z, yaw=0):
    return {'name': name, 'at': [x, y, z], 'rotate': [0, yaw, 0]}


SMOKE = {'name': 'Smoke', 'components': {'ParticleSystem': {
    'Materials': ['material:materials/smoke'], 'Rate': 4, 'Shape': 'Cone', 'ShapeSize': 10, 'ShapeAngle': 9,
    'Lifetime': {'Low': 2.4, 'High': 3.4}, 'Speed': {'Low': 55, 'High': 75}, 'StartSize': {'Low': 50, 'High': 80},
    'StartAngle': {'Low': -30, 'High': 30}, 'Turn': {'Low': -16, 'High': 16}, 'StartColor': '#E4DED2',
    'SizeOverLife': {'Keys': [{'Time': 0, 'Value': .4}, {'Time': .5, 'Value': 1}, {'Time': 1, 'Value': 1.7}]},
    'ColorOverLife': {'Keys': [{'Time': 0, 'Color': '#E8DCC800'}, {'Time': 0.25, 'Color': '#F0E9DC80'}, {'Time': 0.6, 'Color': '#FFFFFF58'}, {'Time': 1, 'Color': '#FFFFFF00'}]}}}}
SEARCH_LIGHT = {'name': 'SearchLight', 'layer': 0, 'at': [0, 452, 0], 'components': {'SearchLight': {'_fixBoneRotation': [0, -90, 0]}},
                'children': [{'name': 'Beam', 'model': {'file': 'models/buildings/light_beam', 'castsShadow': False}}]}


def shimmer(at, turn, radius, motion):
    """Shards of light that move over a round surface."""
    return {'name': 'Shimmer', 'layer': 0, 'at': at, 'rotate': turn, 'scale': [radius, radius, 1],
            'components': {**motion, 'MeshRenderer': {'Mesh': 'mesh:models/disc/Disc', 'Materials': ['material:materials/shimmer']}}}


RISING = {'AnimationScrollTexture': {'_speedX': .02, '_speedY': .07}}
FLICKERING = {'AnimationSpriteSheet': {'_uvX': 2, '_uvY': 2, '_fps': .4}}
REST = 'Attachment_Player_Rest_'


def drawing_board(x, y, z, size, yaw=0):
    """Where a picture hangs, to be seen from both sides."""
    return {'name': 'drawing_board', 'active': False, 'layer': 0, 'at': [x, y, z], 'rotate': [0, yaw, 0], 'scale': [size, size, 1], 'components': {'ApngTexture': {}},
            'model': {'file': 'models/quad', 'castsShadow': False}}


def text_board(y, z, width, height):
    """Where words stand, on the front and on the back."""
    label = {'Label': {'Width': width // 3, 'Height': height // 3, 'FontSize': min(50, int(height * .8 / 3)), 'MinFontSize': 10, 'Overflow': 'Shrink', 'Alignment': 'Center', 'Color': '#2B211B'}}
    return {'name': 'text_board', 'active': False, 'at': [0, y, 0], 'components': {'Panel': {'RenderQueueStart': 2990}},
            'children': [{'name': 'Front', 'at': [0, 0, -z], 'scale': [3, 3, 3], 'components': label},
                         {'name': 'Back', 'at': [0, 0, z], 'rotate': [0, 180, 0], 'scale': [3, 3, 3], 'components': label}]}


def seen(particle, sound='', delay=0):
    """What a hit or a fall shows."""
    return {'Particles': [{'Value': {'Path': f'Particle/{particle}.prefab'}, 'Delay': delay}],
            'Audios': [{'Value': {'Path': sound}, 'Delay': delay}] if sound else []}


# Of everything that can be hit.
HIT = {'DamagedEffect': {'_damagedEffects': seen('FX_Building_Hit_01'), '_destroyedEffects': seen('FX_Building_Fall_01', 'fall', .1)}}


def trap(kind):
    events = {'OnConstruct': ('FX_BuildingCom_01', 'craft'), 'OnTrapped': ('FX_Building_Hit_01', 'hit_blade'), 'OnBreak': ('FX_Building_Fall_01', 'fall')}
    fields = {}
    for event, (particle, sound) in events.items():
        fields['_particle' + event] = {'Path': f'Particle/{particle}.prefab'}
        fields['_sound' + event] = {'Path': sound}
    return {'AnimatingProp': {}, kind: fields}


NO_TARGETS = ('house_', 'train_wreck_', 'site', 'scaffolding', 'preview_', 'fence_wall', 'port', 'raft', 'balloon_port', 'lost_bundle')

# What is heard beside them for as long as they stand.
SOUNDS = {'kiln': 'embers', 'incense_burner': 'embers', 'well': 'water', 'fish_trap': 'water', 'warphole_gate': 'hum', 'cargo_receiver': 'hum'}

# Name, shape, what stands in the way, what else belongs to it.
THINGS = [
    ('workbench', workbench(), [box(350, 100, 140)], []),
    ('sewing_table', sewing_table(), [box(330, 100, 130)], []),
    ('kiln', kiln(), [box(310, 180, 310)], [{**SMOKE, 'at': [22, 264, 12]}]),
    ('drying_rack', drying_rack(), [box(330, 170, 70)], []),
    ('tent', tent(), [box(330, 250, 40, z=130), box(330, 250, 40, z=-130), box(20, 250, 280, x=160)], [place(REST + '1', 20, 14, 0, -90)]),
    ('bed', bed(), [box(130, 60, 330)], [place(REST + '1', 0, 62, -28)]),
    ('chest', chest(), [box(100, 84, 134)], []),
    ('lost_bundle', lost_bundle(), [touched(100, 80, 100)], []),
    ('chair', chair(), [box(90, 60, 90)], [place(REST + '1', 12, SEAT, 0, -90)]),
    ('table', table(), [box(350, 86, 146)], []),
    ('fence', fence_post(), [box(28, 120, 28)], []),
    ('fence_wall_a', fence_wall(1), [box(24, 110, 200)], []),
    ('fence_wall_b', fence_wall(2), [box(24, 110, 200)], []),
    ('watchtower', watchtower(), [box(300, 420, 300)], [SEARCH_LIGHT]),
    ('field', field(), [touched(190, 60, 190)], []),
    ('well', well(), [box(220, 100, 220)], [roof(245, 215, 90, 256)]),
    ('pet_cage', pet_cage(), [box(560, 128, 16, z=276), box(560, 128, 16, z=-276), box(16, 128, 560, x=276), box(16, 128, 190, x=-276, z=180), box(16, 128, 190, x=-276, z=-180), touched(560, 24, 560)], []),
    ('notice_board', notice_board(), [box(310, 210, 30)], [drawing_board(0, 122, -9, 108), text_board(122, 8, 280, 100)]),
    ('punching_machine', punching_machine(), [box(150, 290, 110)], []),
    ('incense_burner', incense_burner(), [box(90, 110, 90)], [{**SMOKE, 'at': [-8, 150, 0]}]),
    ('estate_flag', estate_flag(), [box(50, 300, 50)], [drawing_board(-12, 264, 66, 72, 90)]),
    ('laboratory', laboratory(), [box(320, 110, 140, x=60, z=170), box(320, 110, 140, x=40, z=-170)], [roof(320, 600, 120, 632)]),
    ('port', port(), [touched(790, 50, 790), box(60, 100, 246, x=250, z=-27), box(30, 360, 30, x=330, z=-150)], []),
    ('raft', raft(), [box(520, 80, 420)], []),
    ('balloon_port', balloon_port(), [touched(560, 24, 560)], [{'name': 'Balloon', 'at': [0, 22, 0], 'components': {'VehicleAirBalloon': {'_localizedName': '열기구', '_spinePitchAtRiding': 0}}, 'children': [
        {'name': 'Axis', 'children': [{'name': 'Mesh', 'model': 'models/prop/vehicle/hot_airballoon/hot_airballoon_01'},
                                      {'name': 'Attachment_Mount_01', 'at': [0, 10, 0]}]}]}]),
    ('warphole_gate', warphole_gate(), [box(80, 330, 90, z=210), box(80, 330, 90, z=-210), touched(40, 350, 340)],
     [shimmer([x, 190, 0], [0, 90, 0], 164, RISING) for x in (-5, 5)]),
    ('cargo_receiver', cargo_receiver(), [box(290, 50, 270, x=-40), box(100, 160, 330, x=122)], [shimmer([-40, 27, 0], [90, 0, 0], 92, RISING)]),
    ('supply_crack', supply_crack(), [box(280, 50, 280)], [shimmer([0, 9, 0], [90, 0, 0], 96, FLICKERING)]),
    ('house_tile_1f', house_tile(), [], []),
    ('house_wall', house_wall(), [box(24, 200, 200)], []),
    ('house_wall_window', house_wall('window'), [box(24, 200, 200)], []),
    ('house_wall_door', house_wall('door'), [box(24, 200, 40, z=80), box(24, 200, 40, z=-80)], []),
    ('house_window', house_window(), [], []),
    ('house_wall_deco', house_wall_deco(), [], []),
    ('train_wreck_floor', wreck_floor(), [], [place(REST + '1', -300, 12, 120, 180)]),
    ('train_wreck_back', wreck_back(), [box(1080, 230, 20, z=244), box(20, 230, 480, x=534)], []),
    ('train_wreck_front', wreck_front(), [box(470, 230, 20, x=-305, z=-244), box(470, 230, 20, x=305, z=-244), box(20, 230, 480, x=-534)], []),
    ('train_wreck_light', wreck_lamp(), [], [{'name': 'Glow', 'at': [-90, 190, -262], 'components': {'NightLight': {'_lightScale': 4, 'Radius': 500}}}]),
    ('scaffolding', scaffolding(), [], []),
    ('scaffolding_high', scaffolding(300), [], []),
    ('preview_shovel', shovel(), [], [])]
