"""What stands about: trees, rocks, shrubs, a hut and what lies beside it."""
import math

from geometry import Geometry, mix, random

FORWARD = (0, 0, 1)


def fern(seed=1, height=330, leaf='#5FA04E', leaf2='#86BF55', trunk='#8A5F42', leaves=9, length=190):
    g, chance = Geometry(), random(seed * 77 + 3)
    lean_x, lean_z = (chance() - .5) * 40, (chance() - .5) * 40
    rings = []
    for i in range(7):
        t = i / 6
        rings.append(((lean_x * t * t, height * t, lean_z * t * t), 15 - 5 * t if i % 2 else 19 - 7 * t))
    g.tube(rings, lambda k, i, _: mix(trunk, '#5B3D2C', .35) if i % 2 else trunk, corners=7, ref=FORWARD)
    for ring in range(2):
        for i in range(leaves):
            angle = (i + ring * .5 + (chance() - .5) * .25) / leaves * math.tau
            reach = length * (.68 if ring else 1) * (.9 + chance() * .2)
            c, s = math.cos(angle), math.sin(angle)

            def place(distance, up, wide):
                return (lean_x + c * distance - s * wide, height - 4 + ring * 10 + up, lean_z + s * distance + c * wide)
            up, width = (62, 22) if ring else (30, 28)
            profile = ((0, 0, 3), (reach * .3, up, width), (reach * .66, up * .72, width * .95),
                       (reach, -up * .9 - (0 if ring else 26), 2))
            below = mix(leaf, '#2E5B45', .4)
            for (d0, y0, w0), (d1, y1, w1) in zip(profile, profile[1:]):
                a, b = place(d0, y0, 0), place(d1, y1, 0)
                g.plate([a, b, place(d1, y1 - w1 * .55, w1), place(d0, y0 - w0 * .55, w0)], leaf2 if ring else leaf, below)
                g.plate([a, b, place(d1, y1 - w1 * .55, -w1), place(d0, y0 - w0 * .55, -w0)],
                        mix(leaf2, leaf, .3) if ring else mix(leaf, '#3E7A48', .45), below)
    return g.blob(lean_x, height + 8, lean_z, 16, 14, 16, '#C98B3F', detail=0)


def tree(seed=2, leaf='#6C9C52', light='#96B85C', dark='#41754C', trunk='#7D563C'):
    g, chance = Geometry(), random(seed * 131 + 7)
    g.tube([((0, 0, 0), 26), ((4, 24, 0), 17), ((8, 110, 4), 13), ((2, 200, 0), 10)], trunk, corners=7, ref=FORWARD)
    g.tube([((8, 120, 4), 8), ((54, 176, 20), 5)], trunk, corners=5, ref=FORWARD)
    for x, y, z, width, height in ((0, 262, 0, 96, 66), (-58, 214, 30, 66, 44), (62, 212, 24, 70, 46), (6, 226, -58, 74, 48),
                                   (10, 318, -6, 62, 44)):
        g.blob(x + (chance() - .5) * 14, y + (chance() - .5) * 10, z, width, height, width * .95,
               lambda k: light if k > .25 else dark if k < -.35 else leaf, seed=seed * 9 + x, rough=.13, flat_bottom=.55)
    return g


def pine(seed=3, leaf='#4F7F5B', light='#7BA56B', dark='#35614F', trunk='#6E4A33'):
    g, chance = Geometry(), random(seed * 57 + 5)
    g.tube([((0, 0, 0), 20), ((2, 30, 0), 13), ((0, 330, 0), 4)], trunk, corners=6, ref=FORWARD)
    for i, (y, width, height) in enumerate(((70, 112, 110), (140, 92, 106), (206, 70, 98), (268, 46, 92))):
        x, z = (chance() - .5) * 10, (chance() - .5) * 10
        g.tube([((x, y - 16, z), width * .62), ((x, y, z), width), ((x, y + height * .5, z), width * .46), ((x, y + height, z), 3)],
               lambda k, ring, side: dark if ring == 0 else mix(light, leaf, .5 + .5 * side) if ring == 2 else leaf,
               corners=8, ref=FORWARD, twist=i * .5)
    return g


def stump(width=24, height=30, bark='#7D563C', wood='#D3AE7B'):
    g = Geometry()
    g.tube([((0, 0, 0), width * 1.35), ((1, height * .4, 0), width * .95), ((2, height, 0), width * .88)], bark, corners=8, ref=FORWARD)
    return g.tube([((2, height, 0), width * .8), ((2, height + 2, 0), width * .74)], wood, corners=8, ref=FORWARD)


def flowers(seed=1, petal='#F2D16B', heart='#E07A3C'):
    g, chance = tuft(seed=seed, blades=4), random(seed * 29 + 3)
    for _ in range(5):
        a, distance, height = chance() * math.tau, 4 + chance() * 16, 18 + chance() * 14
        x, z = math.cos(a) * distance, math.sin(a) * distance
        g.plate([(x - 1.5, 0, z + 1.5), (x + 1.5, 0, z - 1.5), (x, height, z)], '#6F9A48')
        g.blob(x, height, z, 6, 4, 6, petal, detail=0)
        g.blob(x, height + 3, z, 2.6, 2.4, 2.6, heart, detail=0)
    return g


def reeds(seed=2, colour='#9DAE5E', head='#8A5A3A'):
    g, chance = Geometry(), random(seed * 41 + 9)
    for i in range(11):
        a, distance, height = chance() * math.tau, chance() * 26, 62 + chance() * 46
        x, z = math.cos(a) * distance, math.sin(a) * distance
        tip = (x + (chance() - .5) * 20, height, z + (chance() - .5) * 20)
        g.plate([(x - 3, 0, z + 3), (x + 3, 0, z - 3), tip], mix(colour, '#6F8A4A', chance() * .5))
        if i % 3 == 0:
            g.tube([((tip[0], height - 8, tip[2]), 3.4), ((tip[0], height + 12, tip[2]), 3)], head, corners=5, ref=FORWARD)
    return g


def pebbles(seed=4, count=6, size=1):
    g, chance = Geometry(), random(seed * 13 + 1)
    for i in range(count):
        a, distance, width = chance() * math.tau, (8 + chance() * 26) * size, (7 + chance() * 9) * size
        g.add(rock(seed=seed + i, width=width, height=width * .8), x=math.cos(a) * distance, z=math.sin(a) * distance)
    return g


def train_wreck(rust='#A4573B', rust2='#8A4733', steel='#6F7274', cream='#D8C9A4', glass='#2B2F33'):
    """A carriage that came to rest long ago, its wheels half in the ground, with plants on the roof."""
    g = Geometry()

    def place(car, x, z, yaw, sunk):
        return g.add(car, x=x, y=-sunk, z=z, yaw=yaw)
    car = Geometry()
    car.box(0, 120, 0, 640, 150, 190, rust)
    car.box(0, 214, 0, 640, 40, 190, cream, taper=.97)
    car.box(0, 246, 0, 620, 26, 184, rust2, taper=.9, top='#7F9152')
    for i in range(6):
        for side in (-1, 1):
            car.box(-260 + i * 104, 150, side * 95, 66, 52, 5, glass if (i * 3 + side) % 4 else rust2)
    for x in (-230, -130, 130, 230):
        for side in (-1, 1):
            car.tube([((x, 34, side * 84), 34), ((x, 34, side * 98), 34)], steel, corners=9)
    car.box(0, 40, 0, 620, 14, 120, steel)
    car.box(332, 60, 0, 26, 20, 60, steel)
    place(car, 0, 0, .05, 18)
    broken = Geometry()
    broken.box(0, 90, 0, 300, 130, 190, rust2, taper=.96)
    broken.box(10, 164, 0, 280, 24, 180, cream, taper=.9, top='#8FA45E')
    broken.box(-152, 96, 0, 6, 104, 150, glass)
    place(broken, 560, 110, .55, 26)
    for x, z, seed in ((-120, -150, 3), (240, 160, 5), (430, -40, 8), (-330, 60, 11)):
        g.add(bush(seed=seed, size=.8), x=x, z=z)
    for i in range(7):
        g.box(-520 + i * 64, 4, 10, 16, 8, 190, '#6E4A33', yaw=.05)
    for z in (-50, 70):
        g.box(-330, 12, z, 440, 8, 10, steel, yaw=.05)
    return g


def highway(concrete='#B9B2A4', asphalt='#5D5C5E', paint='#E4D9B0', rust='#8A4733'):
    """What is left of a road on pillars: one whole piece, one that has come down, and bars that stick out."""
    g = Geometry()

    def piece(length):
        p = Geometry()
        p.box(0, 0, 0, length, 26, 330, concrete, top=asphalt)
        for z in (-158, 158):
            p.box(0, 30, z, length, 36, 14, concrete)
        for i in range(int(length // 120)):
            p.box(-length / 2 + 60 + i * 120, 14, 0, 56, 2, 9, paint)
        for i in range(6):
            p.tube([((length / 2, -4, -130 + i * 52), 3), ((length / 2 + 34, -12 + i % 3 * 10, -126 + i * 52), 2)], rust, corners=4)
        return p
    for x in (-300, 90):
        for z in (-90, 90):
            g.tube([((x, 0, z), 34), ((x, 30, z), 27), ((x, 230, z), 25)], concrete, corners=8, ref=FORWARD)
        g.box(x, 236, 0, 70, 24, 300, concrete)
    g.add(piece(760), x=-110, y=262)
    slab = piece(420)
    for corners, colour, dye, bones in slab.triangles:  # one end on the ground
        lean = [(x + 520, 120 - (x + 210) * .42 + y, z + 30) for x, y, z in corners]
        g.triangles.append((tuple(lean), colour, dye, tuple(bone or g.bone for bone in bones)))
    for x, z, seed, size in ((330, -150, 4, 46), (420, 190, 9, 62), (720, -60, 12, 38), (-80, 40, 15, 50)):
        g.add(rock(seed=seed, width=size, height=size * .8, colour='#A8A294'), x=x, z=z)
    return g


def rock(seed=3, width=70, height=60, colour='#968F84', top='#B3AB9A', dark='#6F6A64', moss=None):
    return Geometry().blob(0, height * .34, 0, width, height, width * .86,
                           lambda k: moss or top if k > .42 else dark if k < -.1 else colour, seed=seed, rough=.22, flat_bottom=.34)


def bush(seed=4, size=1, leaf='#5E9450', light='#8AB058', dark='#3C6F49', berry=None):
    def paint(k):
        return light if k > .3 else dark if k < -.2 else leaf
    g = Geometry()
    g.blob(0, 30 * size, 0, 46 * size, 38 * size, 44 * size, paint, seed=seed, rough=.2, flat_bottom=.6)
    g.blob(34 * size, 22 * size, 16 * size, 32 * size, 27 * size, 30 * size, paint, seed=seed + 5, rough=.2, flat_bottom=.6)
    if berry:
        chance = random(seed)
        for _ in range(9):
            a, b = chance() * math.tau, chance() * .9 + .2
            g.blob(math.cos(a) * 44 * size * math.cos(b), 30 * size + math.sin(b) * 38 * size, math.sin(a) * 44 * size * math.cos(b),
                   6, 6, 6, berry, detail=0)
    return g


def tuft(colour='#7FA84C', size=1, blades=5, seed=1):
    g, chance = Geometry(), random(seed * 17 + 1)
    for _ in range(blades):
        a, distance, height = chance() * math.tau, chance() * 10 * size, (18 + chance() * 16) * size
        x, z = math.cos(a) * distance, math.sin(a) * distance
        g.plate([(x - 3 * size, 0, z + 3 * size), (x + 3 * size, 0, z - 3 * size),
                 (x + math.cos(a) * 8 * size, height, z + math.sin(a) * 8 * size)], colour)
    return g


def clover(seed=1, colour='#6E9C4C'):
    """Broad leaves close to the ground."""
    g, chance = Geometry(), random(seed * 23 + 7)
    for _ in range(5):
        a, distance, size = chance() * math.tau, chance() * 15, 7 + chance() * 7
        x, z, height = math.cos(a) * distance, math.sin(a) * distance, 7 + chance() * 9
        g.plate([(x, 2, z), (x + size, height, z - size * .5), (x + size * .3, height + 5, z + size * .4), (x - size, height, z + size * .5)],
                mix(colour, '#A3C26A', chance() * .5))
    return g


def meadow(seed=1, of=tuft, count=5, spread=62, **look):
    """Many small plants that share a picture: dense in the middle, a few strays around."""
    g, chance = Geometry(), random(seed * 71 + 13)
    for i in range(count):
        distance = spread * (i + chance()) ** 1.5 / count ** 1.5
        a = i * 2.4 + chance() * 1.2
        g.add(of(seed=seed * 7 + i, **look), x=math.cos(a) * distance, z=math.sin(a) * distance, scale=1.5 - .8 * distance / spread + chance() * .3)
    return g


def hut(wood='#B58251', wood2='#9A6A41', beam='#6E4A33', thatch='#C39D58', thatch2='#B58E4B', cloth='#D8573A'):
    """2 x 2 tiles: wall pieces 200 wide, a pillar at each corner, a gable roof. Doors are on the sides that players see."""
    wide, high, planks = 200, 190, 5
    g = Geometry()
    g.box(0, 9, 0, 428, 18, 428, '#8C857A', taper=.985, top='#A69C88')

    def wall(kind):
        w = Geometry()
        for i in range(planks):
            x, colour, width = -wide / 2 + wide / planks * (i + .5), wood if i % 2 else wood2, wide / planks - 1.5
            if kind == 'door' and 0 < i < 4:
                w.box(x, 18 + high - 17, 0, width, 34, 12, colour)
            elif kind == 'window' and 0 < i < 4:
                w.box(x, 18 + 42, 0, width, 84, 12, colour)
                w.box(x, 18 + high - 20, 0, width, 40, 12, colour)
            else:
                w.box(x, 18 + high / 2, 0, width, high, 12, colour)
        if kind == 'door':
            w.box(0, 18 + 78, -8, 120, 156, 3, '#2B211B')
            for x in (-62, 62):
                w.box(x, 18 + 78, 4, 10, 160, 14, beam)
            w.box(0, 18 + 159, 5, 146, 11, 16, beam)
            for i in range(4):
                w.plate([(-57 + i * 28, 172, 9), (-29 + i * 28, 172, 9), (-33 + i * 28, 122 - i % 2 * 14, 12),
                         (-52 + i * 28, 130 - i % 2 * 12, 12)], cloth if i % 2 else '#F0E3C4')
        if kind == 'window':
            w.box(0, 18 + 117, -6, 120, 66, 3, '#2B211B')
            for y in (84, 150):
                w.box(0, 18 + y, 8, 136, 8, 16, beam)
            w.box(0, 18 + 117, 2, 7, 62, 8, beam)
        return w.box(0, 18 + 22, 8, wide, 9, 8, beam)
    quarter = math.pi / 2
    for kind, x, z, turns in (('door', -100, 200, 0), ('window', 100, 200, 0), ('window', 200, 100, 1), ('plain', 200, -100, 1),
                              ('plain', -100, -200, 2), ('plain', 100, -200, 2), ('plain', -200, 100, 3), ('plain', -200, -100, 3)):
        g.add(wall(kind), x=x, z=z, yaw=turns * quarter)
    for x in (-200, 200):
        for z in (-200, 200):
            g.tube([((x, 0, z), 17), ((x, 222, z), 14)], beam, corners=7, ref=FORWARD)
    eaves_y, ridge_y, eaves, length, pieces = 204, 372, 236, 240, 10
    for s in (1, -1):  # three courses of thatch on each side, with a ragged edge
        for k in range(3):
            a, b = k / 3, min((k + 1) / 3 + .05, 1)
            za, zb, lift = eaves * (1 - a), eaves * (1 - b), 8 * k + 6
            ya, yb = (eaves_y + (ridge_y - eaves_y) * share + lift for share in (a, b))
            for i in range(pieces):
                xa, xb = (-length + 2 * length * j / pieces for j in (i, i + 1))
                colour = thatch if (i + k) % 2 else thatch2
                g.plate([(xa, yb, s * zb), (xb, yb, s * zb), (xb, ya, s * za), ((xa + xb) / 2, ya - 12, s * (za + 10)), (xa, ya, s * za)],
                        colour)
    for x in (-length + 30, length - 30):
        g.plate([(x, eaves_y + 4, -200), (x, eaves_y + 4, 200), (x, ridge_y - 8, 0)], wood2)
    g.tube([((-length - 16, ridge_y + 20, 0), 12), ((length + 16, ridge_y + 20, 0), 12)], beam, corners=6, ref=FORWARD)
    for s in (1, -1):
        for t in (1, -1):
            g.tube([((s * (length + 3), eaves_y - 14, t * (eaves + 14)), 8), ((s * (length + 3), ridge_y + 46, -t * 26), 7)], beam,
                   corners=5, ref=FORWARD)
    return g


def campfire():
    g = Geometry()
    for i in range(8):
        a = i / 8 * math.tau
        g.add(rock(seed=i + 5, width=15, height=15), x=math.cos(a) * 40, z=math.sin(a) * 40)
    for i in range(4):
        a = i / 4 * math.pi + .3
        g.tube([((math.cos(a) * 32, 6, math.sin(a) * 32), 6), ((-math.cos(a) * 20, 22, -math.sin(a) * 20), 5)], '#6E4A33', corners=5,
               ref=FORWARD)
    return g


def flame():
    g = Geometry(jitter=0)
    for x, z, width, height, colour in ((0, 0, 22, 78, '#FF9A3A'), (12, 10, 13, 48, '#FFC23D'), (-10, 12, 12, 40, '#FFD96B'),
                                        (2, 14, 9, 34, '#FFF1B0')):
        g.tube([((x, 10, z), width * .7), ((x, 10 + height * .28, z), width), ((x + 3, 10 + height, z), .6)], colour, corners=5,
               ref=FORWARD)
    return g


def crate(wood='#B58251', beam='#7A5238'):
    g = Geometry().box(0, 30, 0, 62, 60, 62, wood)
    for s in (-1, 1):
        for y in (6, 54):
            g.box(0, y, s * 31, 68, 10, 6, beam)
            g.box(s * 31, y, 0, 6, 10, 68, beam)
        for t in (-1, 1):
            g.box(s * 31, 30, t * 31, 9, 62, 9, beam)
    return g


def sea_chest(wood='#A5764C', dark='#2B211B', band='#6F7274', weed='#5E7F4E', sand='#DCC79A'):
    """Washed ashore: open, and half in the sand. Players see its left and its near side."""
    g = Geometry().blob(0, 0, 0, 104, 26, 124, sand, seed=5, flat_bottom=.5)
    g.box(0, 34, 0, 96, 68, 136, wood).box(0, 68, 0, 80, 3, 118, dark)
    for z in (-46, 46):
        g.box(0, 35, z, 101, 69, 12, band)
    g.plate([(48, 66, -68), (48, 66, 68), (84, 148, 68), (84, 148, -68)], mix(wood, '#FFFFFF', .12), mix(wood, dark, .45))
    for z in (-46, 46):
        g.plate([(46, 66, z - 6), (46, 66, z + 6), (82, 150, z + 6), (82, 150, z - 6)], band)
    g.tube([((-30, 72, -26), 15), ((22, 72, 24), 15)], '#D9C79A', corners=7)
    for x, z, reach in ((-50, 22, 58), (-50, -30, 36), (-18, -70, 44)):
        g.plate([(x, 70, z - 7), (x, 70, z + 7), (x - (3 if x < -40 else -14), 70 - reach, z + (4 if x < -40 else -3)), (x - (3 if x < -40 else 0), 70 - reach, z - 4)], weed)
    return g


def feed_basket(wicker='#C79A5E', rim='#8A5F42', leaf='#86BF55', fruit='#D8334A'):
    g = Geometry().tube([((0, 0, 0), 30), ((0, 14, 0), 38), ((0, 30, 0), 42)], lambda k, i, _: mix(wicker, rim, .3) if i % 2 else wicker, corners=9, ref=FORWARD)
    g.tube([((0, 28, 0), 45), ((0, 36, 0), 45)], rim, corners=9, ref=FORWARD)
    g.blob(0, 36, 0, 36, 14, 36, leaf, seed=4)
    for i in range(5):
        angle = i / 5 * math.tau
        g.blob(math.cos(angle) * 20, 47, math.sin(angle) * 20, 8, 8, 8, fruit, seed=i + 2, detail=0)
    return g


def balloon(wicker='#C79A5E', beam='#7A5238', light='#F6E6C0', red='#D8553F', gold='#F2B84B'):
    """The basket stands on the ground; one can look out over its edge."""
    g = Geometry().box(0, 5, 0, 130, 10, 130, beam)
    for s in (-1, 1):
        g.box(s * 62, 34, 0, 8, 60, 130, wicker)
        g.box(0, 34, s * 62, 130, 60, 8, wicker)
        g.box(s * 62, 66, 0, 14, 8, 140, beam)
        g.box(0, 66, s * 62, 140, 8, 14, beam)
        for t in (-1, 1):
            g.tube([((s * 60, 66, t * 60), 2.5), ((s * 92, 330, t * 92), 2.5)], beam, corners=4, ref=FORWARD)
    g.box(0, 240, 0, 34, 26, 34, '#5B5A56')
    rings = [((0, 318, 0), 96), ((0, 380, 0), 168), ((0, 470, 0), 240), ((0, 580, 0), 272), ((0, 690, 0), 244), ((0, 770, 0), 160), ((0, 806, 0), 50)]
    sides = 16
    g.tube(rings, lambda height, ring, across: gold if ring == 0 else (red if round((math.atan2(height, across) / math.tau) * sides - .5) % 2 else light), corners=sides, ref=FORWARD)
    return g


def log():
    g = Geometry().tube([((-60, 14, 0), 14), ((60, 14, 0), 13)], '#8A5F42', ref=FORWARD)
    for x in (-61, 61):
        g.tube([((x - .5, 14, 0), 11), ((x + .5, 14, 0), 11)], '#DDB98A', ref=FORWARD)
    return g


def fence(wood='#A9794E', dark='#7A5238', rope='#D9C79A'):
    """Along one side of an estate's cell: it runs 800 units forward."""
    g = Geometry()
    for i in range(4):
        z = i * 200 + 30
        g.tube([((0, 0, z), 9), ((0, 62, z), 8), ((0, 72, z), 3)], wood if i % 2 else dark, corners=6, ref=FORWARD)
        for height in (28, 52):
            g.tube([((0, height, z), 3), ((0, height - 9, z + 100), 3), ((0, height, z + 200), 3)], rope, corners=4)
    return g


def estate_line():
    """A stripe on the ground, as long as such a fence."""
    return Geometry(jitter=0).plate([(-9, 4, 0), (-9, 4, 800), (9, 4, 800), (9, 4, 0)], '#FFFFFF')


def spot(corners=12):
    """A flat disc of one unit across, facing up."""
    g = Geometry(jitter=0)
    ring = [(math.sin(math.tau * i / corners) / 2, 0, math.cos(math.tau * i / corners) / 2) for i in range(corners)]
    for i in range(corners):
        g.triangle((0, 0, 0), ring[i], ring[(i + 1) % corners], '#FFFFFF')
    return g


def beacon(colour='#FFD85B'):
    """It floats over whoever is to be followed."""
    return Geometry().tube([((0, 0, 0), .5), ((0, 22, 0), 12), ((0, 36, 0), .5)], colour, corners=4, ref=FORWARD)


def arrow(wood='#8A5A33', stone='#E4ECEE', feather='#F6EFE0', band='#D8432F'):
    """It points backwards, and lies in the hand at its end. Thick enough to be seen from above."""
    g = Geometry().tube([((0, 0, 0), 1.8), ((0, 0, -84), 1.8)], wood, corners=5)
    g.tube([((0, 0, -82), (6, 2)), ((0, 0, -104), (.3, .3))], stone, corners=4, twist=0)
    g.tube([((0, 0, -26), 2.6), ((0, 0, -31), 2.6)], band, corners=5)
    for twist in (0, .25):
        g.tube([((0, 0, 4), (9, .6)), ((0, 0, -24), (5, .6))], feather, corners=4, twist=twist)
    return g
