"""The box that players open in the shop, and the rig that carries the camera around it."""
import math

from animation import Clip, smooth, through
from geometry import Geometry
from gltf import Bone

WIDE, HIGH, DEEP = 150, 96, 110
FLAPS = {'Flap_Left': (-1, 0), 'Flap_Right': (1, 0), 'Flap_Back': (0, 1), 'Flap_Front': (0, -1)}


def box_skeleton():
    flaps = [Bone(name, (x * WIDE / 2, HIGH, z * DEEP / 2)) for name, (x, z) in FLAPS.items()]
    return [Bone('Box', (0, 0, 0), *flaps, Bone('Tape', (-WIDE / 2, HIGH + 2, 0)))]


def box(card='#C89A62', inside='#8A6238', tape='#E8E0C8', print_='#7A4A2A', ribbon=None):
    g = Geometry('Box')
    wall = 4
    for z in (-1, 1):
        g.box(0, HIGH / 2, z * (DEEP - wall) / 2, WIDE, HIGH, wall, card)
    for x in (-1, 1):
        g.box(x * (WIDE - wall) / 2, HIGH / 2, 0, wall, HIGH, DEEP - 2 * wall, card)
    g.box(0, wall / 2, 0, WIDE - 2 * wall, wall, DEEP - 2 * wall, inside)
    g.box(-WIDE / 4, HIGH * .3, -DEEP / 2 - 1, 34, 30, 2, print_)
    g.box(-WIDE / 4, HIGH * .3, -DEEP / 2 - 2, 22, 5, 2, card)
    if ribbon:
        g.box(WIDE * .22, HIGH / 2, 0, 22, HIGH + 2, DEEP + 3, ribbon)
    g.bone = 'Flap_Back'
    g.box(0, HIGH + 1, DEEP / 4, WIDE - 4, 2, DEEP / 2, inside)
    g.bone = 'Flap_Front'
    g.box(0, HIGH + 1, -DEEP / 4, WIDE - 4, 2, DEEP / 2, inside)
    g.bone = 'Flap_Left'
    g.box(-WIDE / 4, HIGH + 4, 0, WIDE / 2, 3, DEEP, card)
    g.bone = 'Flap_Right'
    g.box(WIDE / 4, HIGH + 4, 0, WIDE / 2, 3, DEEP, card)
    g.bone = 'Tape'
    g.box(0, HIGH + 7, 0, WIDE + 6, 2, 20, tape)
    return [('Box', g)]


def lid(open_, peel=None):
    """How far the lid is open, and how far the tape is off, from 0 to 1."""
    peel = open_ if peel is None else peel
    side, end = smooth((open_ - .25) / .75) * 128, smooth((open_ - .45) / .55) * 118
    return {'Flap_Left': (0, 0, side), 'Flap_Right': (0, 0, -side), 'Flap_Back': (end, 0, 0), 'Flap_Front': (-end, 0, 0),
            'Tape': (0, 0, smooth(peel / .4) * 158)}


def box_clips():
    def fall(t):
        high = 520 * (1 - t / .45) ** 2 if t < .45 else 34 * max(0, 1 - abs(t - .6) / .15)
        return {'hips': (0, high, 0), 'Box': (0, (1 - smooth(t / .45)) * 40, 0), **lid(0)}

    def jump(t):
        return {'hips': (0, 46 * max(0, 1 - abs(t - .2) / .2), 0), **lid(1)}
    return [Clip('begin', 1.5, fall, root='Box'), Clip('looping', 1.6, lambda t: lid(t), root='Box'),
            Clip('end', 1.4, jump, root='Box')]


CHIPS = [(math.sin(math.tau * i / 14), math.cos(math.tau * i / 14)) for i in range(14)]


def dust_skeleton():
    return [Bone('Dust', (0, 0, 0), *(Bone(f'Chip_{i}', (x * 70, -24, z * 70)) for i, (x, z) in enumerate(CHIPS)))]


def dust(colour='#A99B78'):
    """Chips that lie hidden below the stage until the box falls on it."""
    g = Geometry()
    for i, (x, z) in enumerate(CHIPS):
        g.bone = f'Chip_{i}'
        size = 9 + i * 5 % 8
        g.box(x * 70, -24, z * 70, size, size * .7, size, colour)
    return [('Dust', g)]


def dust_clips():
    def spread(t):
        flight = max(0, (t - .45) / .55)
        way = {f'way:Chip_{i}': (x * flight * (150 + i * 7 % 60), math.sin(flight * math.pi) * (60 + i * 11 % 40), z * flight * (150 + i * 7 % 60))
               for i, (x, z) in enumerate(CHIPS)}
        return way
    return [Clip('Take 001', 1, spread, root='Dust')]


def rig_skeleton():
    return [Bone('Camera_Origin', (0, 330, -520)), Bone('Camera_Target', (0, 70, 0)), Bone('Box_Location', (0, 0, 0))]


def rig():
    g = Geometry('Box_Location', jitter=0).box(0, -40, 0, 2, 2, 2, '#000000')
    return [('Anchor', g)]


def rig_clips():
    near = through((0, {'hips': (-260, 190, -200)}), (.7, {'hips': (0, 0, 0)}), (1, {'hips': (0, 0, 0)}))
    closer = through((0, {'hips': (0, 0, 0)}), (1, {'hips': (30, 20, 60)}))
    over = through((0, {'hips': (30, 20, 60)}), (1, {'hips': (0, 130, 190)}))
    return [Clip(name, length, pose, root='Camera_Origin') for name, length, pose in (('begin', 1.5, near), ('looping', 4, closer), ('end', 1.2, over))]


def stage(floor='#3D3729', ring='#57491F', glow='#FFD85B'):
    """A round stage with crates around it."""
    g = Geometry()
    for radius, height, colour in ((640, 0, floor), (240, 5, ring), (190, 9, floor)):
        corners = [(math.sin(math.tau * i / 16) * radius, height, math.cos(math.tau * i / 16) * radius) for i in range(16)]
        for i in range(16):
            g.triangle((0, height, 0), corners[i], corners[(i + 1) % 16], colour)
    for i, (x, z, size) in enumerate(((-330, 170, 110), (-250, 290, 84), (340, 210, 120), (260, 330, 90), (-400, 20, 80), (420, 60, 74))):
        g.box(x, size / 2, z, size, size, size, '#B58251' if i % 2 else '#A9794E')
        g.box(x, size / 2, z, size + 6, 12, size + 6, '#7A5238')
    for i in range(10):
        a = math.tau * (i + .5) / 10
        g.box(math.sin(a) * 225, 12, math.cos(a) * 225, 10, 10, 10, glow)
    return g
