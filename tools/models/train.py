"""The train that the story begins in. It runs along z; players look in from the right, so that side is low.

Each carriage has a cabin and an entrance behind it, with a roof of its own for each."""
import animals
import person
import things
from animation import Clip, smooth
from geometry import Dye, Geometry, mix, random
from gltf import Bone

LENGTH, CABIN, WIDTH = 2400, 1800, 460
FLOOR, FLOOR2, WALL, TRIM, GLASS, STEEL, SEAT, WOOD = (
    '#8A7A62', '#7D6D57', '#D8C9A4', '#A4573B', '#9FC3C9', '#6F7274', '#4F7F8A', '#A87B4F')


def body():
    """Floor, the wall behind, the low one in front, and the frames of the doors."""
    g, half = Geometry(), WIDTH / 2
    for i in range(12):
        g.box(0, -8, 100 + i * 200, WIDTH, 16, 200, FLOOR if i % 2 else FLOOR2)
    g.box(0, -34, LENGTH / 2, WIDTH - 60, 36, LENGTH, STEEL)
    g.box(-half, 46, LENGTH / 2, 12, 92, LENGTH, WALL)
    g.box(-half, 222, LENGTH / 2, 12, 36, LENGTH, TRIM)
    for i in range(13):
        g.box(-half, 148, i * 200 + (6 if i == 0 else -6 if i == 12 else 0), 12, 116, 34, WALL)
    for i in range(12):
        g.plate([(-half, 92, i * 200 + 17), (-half, 92, i * 200 + 183), (-half, 112, i * 200 + 183), (-half, 112, i * 200 + 17)], GLASS)
    g.box(half, 18, LENGTH / 2, 12, 36, LENGTH, TRIM)
    for z in (0, CABIN):
        for side in (-1, 1):
            g.box(side * 165, 55, z + 6, 130, 110, 12, WALL, top=TRIM)
    for z in (260, 480, LENGTH - 480, LENGTH - 260):
        for side in (-1, 1):
            g.tube([((side * 150, -74, z), 46), ((side * 170, -74, z), 46)], STEEL, corners=10)
    return g


def seats(first=180, count=7, worn=False):
    """Benches for two on both sides of the aisle."""
    g, chance = Geometry(), random(41)
    for i in range(count):
        for side in (-1, 1):
            z = first + i * 220
            colour = mix(SEAT, '#3A3A3A', .5 * chance()) if worn else SEAT
            lean = (chance() - .5) * .5 if worn else 0
            seat = Geometry()
            seat.box(0, 40, 0, 116, 14, 56, colour)
            seat.box(0, 78, -30, 116, 78, 12, colour, top=TRIM)
            seat.box(0, 17, 0, 100, 34, 40, STEEL)
            g.add(seat, x=side * 155, z=z, yaw=lean)
    return g


def luggage(seed=3):
    """Bags that have fallen down."""
    g, chance = Geometry(), random(seed * 97)
    for i in range(9):
        colour = ('#B4502F', '#5C7A4A', '#C69A4B', '#50607A')[i % 4]
        g.box((chance() - .5) * 380, 16, 120 + i * 180 + chance() * 60, 54, 32, 34, colour, top=mix(colour, '#FFFFFF', .15), yaw=chance() * 3)
    return g


def buffet():
    """The counter of the dining car, with what it sells."""
    g = Geometry()
    g.box(0, 52, 0, 74, 104, 420, WOOD, top='#E4D9B0')
    g.box(-96, 150, 0, 26, 10, 400, WOOD)
    g.box(-96, 196, 0, 26, 10, 400, WOOD)
    for i in range(9):
        g.tube([((-96, 155, -170 + i * 42), 9), ((-96, 178, -170 + i * 42), 6)], ('#5FA6A0', '#D96C4A', '#E3B04B')[i % 3], corners=6)
    for i in range(4):
        g.blob(6, 112, -130 + i * 82, 17, 10, 17, ('#D9A05B', '#C9764A')[i % 2], seed=i + 2)
    return g


def table():
    g = Geometry()
    g.box(0, 74, 0, 92, 8, 74, WOOD, top='#E4D9B0')
    g.tube([((0, 0, 0), 14), ((0, 8, 0), 5), ((0, 72, 0), 5)], STEEL, corners=6)
    g.tube([((14, 78, 8), 8), ((14, 92, 8), 9)], '#F3EDE0', corners=7)
    return g


def door():
    g = Geometry()
    g.box(0, 60, 0, 198, 120, 8, TRIM)
    g.box(0, 84, 0, 140, 44, 10, GLASS)
    return g.box(82, 58, 0, 8, 22, 18, STEEL)


def cover(start, end):
    """What hides a part of the train from those who are elsewhere."""
    g, half, length, middle = Geometry(), WIDTH / 2 + 8, end - start, (start + end) / 2
    g.box(0, 252, middle, WIDTH + 20, 24, length, TRIM, top='#8A4733')
    g.box(half, 46, middle, 10, 100, length, TRIM)
    g.box(half, 214, middle, 10, 56, length, WALL)
    for z in range(start, end, 200):
        g.box(half, 140, z + 100, 10, 94, 160, GLASS)
        g.box(half, 140, z + 6, 10, 94, 36, WALL)
    return g


def lightning():
    """What a flash shows: windows full of light, and their shapes on the floor."""
    g, wall = Geometry(jitter=0), 2 - WIDTH / 2
    for i in range(12):
        a, b = i * 200 + 17, i * 200 + 183
        g.plate([(wall, 92, a), (wall, 92, b), (wall, 204, b), (wall, 204, a)], '#FFFFFF')
        g.plate([(-150, 3, a + 30), (-150, 3, b + 30), (70, 3, b + 80), (70, 3, a + 80)], '#FFFFFF')
    return g


def axe():
    """For emergencies: red, and sharp enough. It lies in the right hand, as a spear does."""
    g, (x, y, z) = Geometry('Attachment_RH'), person.SPEAR_SKELETON[0].at
    g.tube([((x, y, z - 26), 2.8), ((x, y, z + 58), 2.6)], Dye('#A68E5A', 3), corners=5)
    g.box(x, y + 6, z + 50, 4, 34, 16, Dye('#B40000', 1))
    g.box(x, y + 25, z + 50, 3, 8, 24, Dye('#C9CCCE', 2))
    return [('Axe', g)]


def bag(colour='#C69A4B'):
    g = Geometry()
    g.box(0, 15, 0, 46, 30, 28, colour, top=mix(colour, '#FFFFFF', .2), taper=.9)
    return g.tube([((-12, 30, 0), 3), ((0, 40, 0), 3), ((12, 30, 0), 3)], TRIM, corners=5)


def axe_box():
    g = Geometry()
    g.box(0, 130, 0, 10, 96, 70, '#B40000')
    g.box(6, 130, 0, 4, 82, 56, GLASS)
    g.box(10, 132, 0, 4, 66, 7, WOOD)
    return g.box(10, 158, 8, 5, 16, 30, '#C9CCCE')


def doll():
    """A small dinosaur of cloth."""
    g = Geometry()
    g.blob(0, 16, 0, 13, 13, 18, '#7FA650')
    g.blob(0, 33, 12, 9, 9, 11, '#95BE3C', seed=4)
    g.tube([((0, 14, -12), 7), ((0, 9, -30), 2)], '#7FA650', corners=5)
    return g


def meadow(chance, width, size, y, colour):
    """Flat ground in facets. Its edges are straight, so that any two pieces fit together."""
    g, columns, rows = Geometry(jitter=.05), 26, 10
    across, along = width / columns, size / rows

    def corner(column, row):
        free = 0 < column < columns and 0 < row < rows
        shift = [(chance() - .5) * .7 if free else 0 for _ in range(2)]
        return (column + shift[0]) * across - width / 2, y, (row + shift[1]) * along
    corners = [[corner(column, row) for row in range(rows + 1)] for column in range(columns + 1)]
    for here, beside in zip(corners, corners[1:]):
        for row in range(rows):
            g.quad(here[row], here[row + 1], beside[row + 1], beside[row], colour)
    return g


def land(seed=1, size=2000):
    """A piece of the country: the track, and fields on both sides of it."""
    g, chance = Geometry(), random(seed * 211 + 5)
    g.add(meadow(random(seed * 89 + 3), 5200, size, -134, '#8FA45E'))
    g.box(0, -132, size / 2, 520, 12, size, '#B9A98A')
    for side in (-1, 1):
        g.box(side * 150, -122, size / 2, 16, 10, size, STEEL)
    for i in range(20):
        g.box(0, -126, i * 100 + 50, 420, 8, 30, '#6E4A33')
    for _ in range(10):
        g.add(things.bush(seed=int(chance() * 90) + 1, size=.8), x=(700 + chance() * 1500) * (1 if chance() > .5 else -1), y=-134, z=chance() * size)
    return g


def trees(seed=1, size=2000):
    g, chance = Geometry(), random(seed * 67 + 9)
    for i in range(9):
        plant = (things.tree, things.pine)[i % 2](seed=seed + i)
        g.add(plant, x=-650 - chance() * 1500, y=-134, z=chance() * size, scale=1.1 + chance() * .5)
    return g


# --- The end of the line: a carriage with its visitors, and with the camera that watches them.

SKELETON = [Bone('Train', (0, 0, 0), Bone('MainDummy', (0, 0, 0)), Bone('Raptor', (0, 0, 0)), Bone('Trex', (-900, 500, 100)),
                 Bone('Main_Camera_003', (640, 640, -760)), Bone('Main_Camera_003.Target', (0, 60, 40)),
                 Bone('attach_fov', (0, 0, 0), turn=(0, -42, 0)))]


def stiff(meshes, bone, scale=1, **place):
    """An animal that moves as one piece."""
    g = Geometry(bone)
    for _, mesh, *_ in meshes:
        loose = Geometry()
        loose.triangles = [(corners, colour, dye, (None,) * 3) for corners, colour, dye, _ in mesh.triangles]
        g.add(loose, scale=scale, **place)
    return g


def visitors():
    floor = Geometry('MainDummy').box(0, -4, 0, WIDTH - 30, 10, 700, FLOOR2)
    trex = stiff(animals.raptor(back='#5A4636', side='#8A6B4E', accent='#C9764A', dark='#3A2E24'), 'Trex', scale=4.2, x=-900, y=-260, z=-520, yaw=.9)
    return [('floor', floor), ('raptor_actor', stiff(animals.raptor(), 'Raptor')), ('trex', trex)]


def path(*keys):
    """Through (share of the clip, place), smoothly."""
    def at(t):
        for (start, a), (end, b) in zip(keys, keys[1:]):
            if t <= end:
                share = smooth((t - start) / (end - start))
                return tuple(x + (y - x) * share for x, y in zip(a, b))
        return keys[-1][1]
    return at


def clip(name, length, moves, turns=lambda t: {}, events=()):
    made = Clip(name, length, turns, events=events, root='Train')
    made.moves = {bone: [at(time / length) for time in made.times] for bone, at in moves.items()}
    return made


def clips():
    still, away = (0, 0, 0), (0, -3000, 0)
    leap = clip('RaptorJump', 3.2, {
        'Raptor': path((0, (-700, 260, -260)), (.25, (-500, 280, -220)), (.45, (-40, 90, -40)), (.52, still), (1, still)),
        'Trex': path((0, away), (1, away)),
        'Main_Camera_003': path((0, (220, 160, -120)), (.5, still), (1, still))})
    attack = clip('Train07_AttackingByTrex', 6, {
        'Trex': path((0, (-900, 200, 0)), (.2, (-900, 200, 0)), (.32, (160, 0, 60)), (.5, (220, -40, 60)), (.72, (-100, 320, 0)), (1, (-700, 700, 0))),
        'Raptor': path((0, still), (.5, still), (.72, (-320, 360, -60)), (1, (-920, 740, -60))),
        'MainDummy': path((0, still), (.34, still), (.4, (0, -20, 0)), (.6, (0, -12, 20)), (1, (0, -30, 40))),
        'Main_Camera_003': path((0, still), (.3, (60, -40, 60)), (.36, (40, 30, 30)), (.42, (70, -20, 70)), (1, (260, 200, -160)))},
        lambda t: {'MainDummy': (0, 0, -5 * smooth((t - .32) / .3)), 'Trex': (10 * smooth((t - .3) / .1) - 18 * smooth((t - .5) / .2), 0, 0)},
        events=((1.7, 'Lightning', ''), (5.2, 'OnFinishCutScene', '')))
    return [leap, attack]


def raptor_clips():
    """Its motions in the first fight, under the names that the fight knows."""
    known = {clip.name: clip for clip in animals.raptor_clips()}
    return [known[name].named(f'Raptor_{motion}') for motion, name in (
        ('Stand', 'stand'), ('Threat', 'alert'), ('Walk', 'walk'), ('Run', 'run'), ('Limp', 'walk'), ('Flinch', 'hit'), ('Groggy', 'rest'),
        ('DamageBlow', 'dead'), ('Attack_Jump', 'attack_normal'))]


def models():
    return {'body': body(), 'seats': seats(), 'seats_worn': seats(worn=True), 'luggage': luggage(), 'buffet': buffet(), 'table': table(), 'door': door(),
            'cover_long': cover(0, CABIN), 'cover_short': cover(CABIN, LENGTH), 'bag': bag(), 'axe_box': axe_box(), 'doll': doll(),
            **{f'land_{i}': land(i) for i in (1, 2)}, **{f'trees_{i}': trees(i) for i in (1, 2)}}
