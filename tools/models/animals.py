"""Creatures: each is a side view drawn as rings from tail to head, with legs and the sign that tells its species."""
import math

from animation import Clip, Leg, smooth, step, through, wave
from geometry import BLACK, Dye, Geometry, Ring, mix
from gltf import Bone

EYE_LIGHT, BONE_WHITE = '#FFF6DC', '#F5ECD8'


def coat(back, side, belly):
    """One colour by the place on the body."""
    return lambda height: back if height > .45 else belly if height < -.45 else side


def chain(names, places, *last):
    """Bones that hang on each other."""
    bone = None
    for name, at in reversed(list(zip(names, places))):
        bone = Bone(name, at, *([bone] if bone else last))
    return bone


# --- A hunter on two legs, with a feather crest

def raptor_skeleton():
    def leg(side, x):
        return chain([f'Bip001_{side}_{part}' for part in ('Thigh', 'Calf', 'HorseLink', 'Foot')],
                     [(x * 20, 112, -8), (x * 24, 61, 11), (x * 24, 34, -18), (x * 24, 10, -8)])

    def arm(side, x):
        return chain([f'Bip001_{side}_{part}' for part in ('UpperArm', 'Forearm', 'Hand')],
                     [(x * 22, 112, 66), (x * 34, 92, 74), (x * 32, 84, 96)])
    neck = chain(['Bip001_Neck', 'Bip001_Neck1', 'Bip001_Head'], [(0, 126, 80), (0, 158, 100), (0, 184, 110)],
                 Bone('Bip001_Jaw', (0, 173, 116)))
    tail = chain(['Bip001_Tail', 'Bip001_Tail1', 'Bip001_Tail2', 'Bip001_Tail3'],
                 [(0, 113, -52), (0, 120, -105), (0, 130, -165), (0, 137, -215)])
    return [Bone('Bip001', (0, 112, -8),
                 Bone('Bip001_Pelvis', (0, 112, -8), tail, leg('L', -1), leg('R', 1),
                      Bone('Bip001_Spine', (0, 110, 22), Bone('Bip001_Spine1', (0, 112, 54), neck, arm('L', -1), arm('R', 1)))))]


def raptor(back='#2F7F86', side='#43A19C', belly='#EFE0BC', accent='#F08A3C', dark='#1F4F58', bone='#F3EAD3'):
    back, side, accent = Dye(back, 1), Dye(side, 2), Dye(accent, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001_Spine')
    g.tube([Ring((0, 138, -232), (3, 3), 'Bip001_Tail3'), Ring((0, 130, -170), (7, 8), 'Bip001_Tail2'),
            Ring((0, 120, -105), (12, 14), 'Bip001_Tail1'), Ring((0, 112, -52), (20, 24), {'Bip001_Tail': .6, 'Bip001_Pelvis': .4}),
            Ring((0, 108, -8), (29, 35), 'Bip001_Pelvis'), Ring((0, 108, 36), (29, 36), 'Bip001_Spine'),
            Ring((0, 118, 70), (22, 28), {'Bip001_Spine1': .7, 'Bip001_Neck': .3}), Ring((0, 138, 92), (14, 20), 'Bip001_Neck'),
            Ring((0, 164, 104), (12, 16), 'Bip001_Neck1'), Ring((0, 182, 116), (13, 15), 'Bip001_Head')],
           lambda height, ring, _: dark if ring < 5 and ring % 2 == 0 and height > .45 else paint(height))
    g.bone = 'Bip001_Head'  # a long wedge, bigger than life
    g.tube([((0, 188, 98), (14, 16)), ((0, 190, 122), (20, 21)), ((0, 186, 148), (16, 16)), ((0, 180, 176), (11, 11)),
            ((0, 176, 194), (6, 6))], lambda height, *_: back if height > .45 else belly if height < -.3 else side)
    g.bone = 'Bip001_Jaw'
    g.tube([((0, 168, 124), (13, 6)), ((0, 164, 160), (9, 5)), ((0, 163, 184), (5, 3))], belly, corners=6)

    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    half.box(19, 192, 134, 5, 10, 13, BLACK)
    half.box(21, 195, 138, 3, 4, 4, EYE_LIGHT)
    upper, fore, hand = (f'Bip001_R_{part}' for part in ('UpperArm', 'Forearm', 'Hand'))
    half.tube([Ring((22, 112, 66), (8, 9), upper), Ring((34, 92, 74), (6, 7), {upper: .5, fore: .5}), Ring((32, 84, 96), (4, 4), hand)],
              side, corners=5, ref=forward)
    half.plate([(26, 116, 62), (38, 92, 72), (42, 66, 36), (34, 78, 26)], accent, bones=(upper, upper, upper, upper))
    half.plate([(34, 94, 76), (33, 84, 96), (46, 58, 60), (42, 66, 38)], back, bones=(fore, fore, fore, fore))
    thigh, calf, link, foot = (f'Bip001_R_{part}' for part in ('Thigh', 'Calf', 'HorseLink', 'Foot'))
    half.tube([Ring((20, 112, -8), (15, 24), {'Bip001_Pelvis': .5, thigh: .5}), Ring((24, 80, 6), (12, 17), thigh),
               Ring((24, 58, 10), (8, 9), {thigh: .5, calf: .5})], side, corners=6, ref=forward)
    half.tube([Ring((24, 62, 12), (7, 8), calf), Ring((24, 34, -18), (5.5, 6), {calf: .5, link: .5}), Ring((24, 10, -8), (6, 6), foot)],
              dark, corners=5, ref=forward)
    half.bone = foot
    half.box(24, 6, 6, 19, 9, 34, dark, taper=.7)
    half.box(18, 4, 28, 5, 6, 14, bone, taper=.5)
    half.box(30, 4, 28, 5, 6, 14, bone, taper=.5)
    half.plate([(14, 10, 2), (12, 26, 10), (12, 22, 24), (14, 12, 14)], bone)
    g.add(half)
    g.add(half, mirror=True)
    # The sign: a feather crest, and a fan at the tail.
    for i in range(5):
        z, y, size = 96 - i * 12, 206 - i * 14 + (2 if i == 0 else 0), 1 - i * .1
        held = 'Bip001_Head' if i < 2 else 'Bip001_Neck1' if i < 4 else 'Bip001_Neck'
        g.plate([(0, y - 10, z + 6), (0, y + 26 * size, z - 34 * size), (0, y - 18, z - 14)], accent, bones=(held,) * 3)
    g.bone = 'Bip001_Tail3'
    for s in (-1, 1):
        g.plate([(0, 136, -214), (s * 34, 132, -256), (s * 22, 130, -300), (0, 136, -286)], accent)
        g.plate([(0, 138, -196), (s * 24, 134, -222), (s * 34, 132, -256), (0, 136, -240)], back)
    return [('Body', g)]


RAPTOR_LEG = Leg((112, -8), (61, 11), (34, -18))


def on_two_legs(left, right, hips=(0, 0, 0)):
    pose = {'hips': hips}
    for side, (forward, lift, sole) in (('L', left), ('R', right)):
        thigh, calf, link = RAPTOR_LEG.reach(forward, lift, hips)
        for part, turn in (('Thigh', thigh), ('Calf', calf), ('HorseLink', link + sole), ('Foot', -sole * .6)):
            pose[f'Bip001_{side}_{part}'] = (turn, 0, 0)
    return pose


def balance(bend=0, sway=0, neck=0, head=0, jaw=0, arms=0, look=0):
    """Trunk and tail against each other; sway goes along the tail as a wave."""
    pose = {'Bip001_Spine': (bend * .5, -sway * .3, 0), 'Bip001_Spine1': (bend * .5, -sway * .2, 0),
            'Bip001_Neck': (neck * .5, look * .3, 0), 'Bip001_Neck1': (neck * .5, look * .3, 0),
            'Bip001_Head': (head - neck - bend, look * .4, 0), 'Bip001_Jaw': (jaw, 0, 0)}
    for i, name in enumerate(('Bip001_Tail', 'Bip001_Tail1', 'Bip001_Tail2', 'Bip001_Tail3')):
        pose[name] = (bend * .2, sway * (.6 + i * .35), 0)
    for s in 'LR':
        pose[f'Bip001_{s}_UpperArm'] = (arms, 0, 0)
        pose[f'Bip001_{s}_Forearm'] = (-arms * .6, 0, 0)
    return pose


def raptor_clips():
    def stand(t):
        breath = wave(t)
        return {**on_two_legs((6, 0, 0), (-8, 0, 0), (0, -3 + breath * 1.2, 0)),
                **balance(breath, 5 * wave(t, .1), breath * 2, 0, arms=6 + breath * 3, look=8 * wave(t, .3))}

    def move(stride, lift, ground, bend, drop, tail):
        def pose(t):
            swing = math.cos(t * math.tau)
            hips = (0, -drop - math.cos(2 * t * math.tau) * drop * .4, 0)
            return {**on_two_legs(step(t, stride, lift, ground), step(t + .5, stride, lift, ground), hips),
                    **balance(bend, swing * tail, -bend * .6 + math.cos(2 * t * math.tau) * 4, 0, arms=24 + swing * 6),
                    'Bip001_Pelvis': (0, swing * 5, 0)}
        return pose

    def eat(t):
        bite = smooth(wave(2 * t) * .7 + .4)
        return {**on_two_legs((22, 0, 0), (-16, 0, 0), (0, -16, 0)), **balance(40, 6 * wave(t), 46, 56 + bite * 12, 2 + bite * 13, 30)}

    def alert(t):
        look = smooth(wave(t) * 1.6 + .5) * 2 - 1
        return {**on_two_legs((4, 0, 0), (-6, 0, 0)), **balance(-10, 4 * wave(2 * t), -12, 0, arms=10, look=look * 46)}
    ready = {**on_two_legs((14, 0, 0), (-14, 0, 0), (0, -8, 0)), **balance(8, 6, 6, 0, 4, 26)}
    back = {**on_two_legs((10, 0, 0), (-20, 0, 0), (0, -20, -14)), **balance(-8, -10, -34, -6, 10, 60)}
    bite = {**on_two_legs((34, 0, 0), (-22, 0, 20), (0, -14, 26)), **balance(20, 12, 40, 6, 34, -30)}
    snap = {**on_two_legs((34, 0, 0), (-22, 0, 20), (0, -16, 26)), **balance(24, 12, 44, 12, 0, -20)}
    side = {**on_two_legs((30, 8, 0), (-6, 0, 0), (0, -6, 0)), **balance(6, 26, 34, 10, 18, 40, 30), 'Bip001': (0, 0, 84),
            'hips': (0, -84, 0)}
    stagger = {**on_two_legs((20, 0, 0), (-16, 0, 0), (0, -34, 0)), **balance(16, -18, -20, -20, 24, 50), 'Bip001': (0, 0, 18)}
    return [Clip('stand', 2.4, stand, True), Clip('idle', 3.2, alert, True), Clip('alert', 3.2, alert, True),
            Clip('eat', 1.6, eat, True), Clip('walk', .9, move(36, 22, .58, 4, 5, 9), True),
            Clip('run', .5, move(62, 40, .42, 12, 9, 12), True),
            Clip('attack_normal', .8, through((0, ready), (.35, back), (.5, bite), (.6, snap), (1, ready))),
            Clip('dead', 1.2, through((0, ready), (.35, stagger), (.75, side), (1, side)))]


# --- Heavy ones on four legs

class Walker:
    """Four legs at the same distance on both sides: (hip, knee, ankle) in front and behind as (height, forward)."""

    def __init__(self, front, hind):
        self.legs = {'front': Leg(*front), 'hind': Leg(*hind)}

    def stand(self, feet, hips=(0, 0, 0)):
        """Feet as left front, right front, left hind, right hind."""
        pose = {'hips': hips}
        for foot, side, part in zip(feet, 'LRLR', ('front', 'front', 'hind', 'hind')):
            names = ('UpperArm', 'Forearm', 'Hand') if part == 'front' else ('Thigh', 'Calf', 'Foot')
            turns = self.legs[part].reach(foot[0], foot[1], hips, foot[2], bends_back=part == 'hind')
            for name, turn in zip(names, turns):
                pose[f'Bip001_{side}_{name}'] = (turn, 0, 0)
        return pose


def four_legs(skeleton_places):
    """The bones of the legs on one side as (x, y, z) from the hip down, for both sides."""
    bones = []
    for side, x in (('L', -1), ('R', 1)):
        for part, names in (('front', ('UpperArm', 'Forearm', 'Hand')), ('hind', ('Thigh', 'Calf', 'Foot'))):
            bones.append(chain([f'Bip001_{side}_{name}' for name in names],
                               [(x * px, py, pz) for px, py, pz in skeleton_places[part]]))
    return bones


def heavy_clips(walker, tail, neck, stride, head_down, size):
    """Slow and broad. `tail` and `neck` are the names of their bones from the body outwards."""
    def bends(tail_sway=0, neck_bend=0, neck_turn=0, lag=0.0, t=0.0):
        pose = {name: (0, tail_sway * wave(t, -lag * i) * (1 + i * .3), 0) for i, name in enumerate(tail)}
        pose.update({name: (neck_bend / len(neck), neck_turn / len(neck), 0) for name in neck})
        return pose
    still = ((0, 0, 0),) * 4

    def stand(t):
        breath = wave(t)
        return {**walker.stand(still, (0, (-1.5 + breath) * size, 0)), **bends(5, 2 + breath * 2, 6 * wave(t, .4), .12, t)}

    def move(length, lift, ground, bob):
        def pose(t):
            feet = [step(t + phase, length, lift, ground) for phase in (.25, .75, 0, .5)]
            hips = (2 * size * wave(t), (-2.5 - math.cos(2 * t * math.tau)) * bob, 0)
            return {**walker.stand(feet, hips), **bends(7, 4 + 3 * wave(2 * t), 3 * wave(t), .1, t), 'Bip001': (0, 0, -2 * wave(t))}
        return pose

    def eat(t):
        return {**walker.stand(((6, 0, 0), (-6, 0, 0), (0, 0, 0), (0, 0, 0)), (0, -5 * size, 0)),
                **bends(4, head_down + 5 * wave(3 * t), 5 * wave(t), .12, t)}

    def pose(hips, neck_bend, neck_turn=0, root=(0, 0, 0), feet=still):
        return {**walker.stand(feet, hips), **bends(0, neck_bend, neck_turn), 'Bip001': root}
    ready = pose((0, -3 * size, 0), 8)
    low = pose((0, -10 * size, -16 * size), 40)
    toss = pose((0, -4 * size, 22 * size), -26, 12, (-4, 0, 0))
    knees = pose((0, -40 * size, 0), 14, root=(6, 0, 10))
    side = pose((0, -70 * size, 0), 10, 10, (0, 0, 78), ((14, 30, 0), (4, 0, 0), (-10, 30, 0), (6, 0, 0)))
    return [Clip('stand', 3.0, stand, True), Clip('idle', 3.0, stand, True), Clip('alert', 2.0, lambda t: pose((0, 0, 0), -14, 24 * wave(t)), True),
            Clip('eat', 2.4, eat, True), Clip('walk', 1.5, move(stride, stride * .5, .62, 1.6 * size), True),
            Clip('run', .8, move(stride * 1.7, stride * .8, .5, 3 * size), True),
            Clip('attack_normal', 1.0, through((0, ready), (.4, low), (.56, toss), (.66, toss), (1, ready))),
            Clip('dead', 1.6, through((0, ready), (.35, knees), (.75, side), (1, side)))]


HORNED_LEGS = {'front': ((42, 124, 88), (46, 70, 95), (46, 16, 88)), 'hind': ((46, 124, -84), (50, 70, -91), (50, 16, -84))}
HORNED_TAIL = ['Bip001_Tail', 'Bip001_Tail1', 'Bip001_Tail2', 'Bip001_Tail3']


def horned_skeleton():
    tail = chain(HORNED_TAIL, [(0, 132, -115), (0, 120, -160), (0, 104, -200), (0, 92, -235)])
    neck = chain(['Bip001_Neck', 'Bip001_Head'], [(0, 146, 112), (0, 146, 146)])
    return [Bone('Bip001', (0, 138, 0), Bone('Bip001_Pelvis', (0, 138, -70), tail),
                 Bone('Bip001_Spine', (0, 142, 20), neck), *four_legs(HORNED_LEGS))]


def horned(back='#A4553F', side='#C87650', belly='#EFDDBF', accent='#F5C24A', accent2='#2F8C8A', dark='#7C3D33'):
    back, side, accent = Dye(back, 1), Dye(side, 2), Dye(accent, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001_Spine')
    g.tube([Ring((0, 84, -262), (5, 5), 'Bip001_Tail3'), Ring((0, 104, -200), (15, 17), 'Bip001_Tail2'),
            Ring((0, 128, -140), (38, 42), {'Bip001_Tail': .6, 'Bip001_Pelvis': .4}), Ring((0, 138, -70), (66, 66), 'Bip001_Pelvis'),
            Ring((0, 142, 0), (74, 74), 'Bip001'), Ring((0, 144, 66), (64, 64), 'Bip001_Spine'),
            Ring((0, 146, 116), (44, 46), {'Bip001_Spine': .6, 'Bip001_Neck': .4}), Ring((0, 146, 150), (36, 38), 'Bip001_Head')],
           lambda height, ring, _: dark if height > .8 and 1 < ring < 6 else paint(height))
    g.bone = 'Bip001_Head'
    g.tube([((0, 146, 140), (40, 40)), ((0, 138, 180), (42, 40)), ((0, 122, 222), (28, 28)), ((0, 106, 252), (14, 18)),
            ((0, 92, 262), (5, 9))], lambda height, ring, _: BONE_WHITE if ring >= 3 else paint(height))
    # The sign: a frill of plates in two colours, edged with spikes.
    plates = 9

    def place(angle, radius, forward):
        return (math.cos(angle) * radius * 1.12, 158 + math.sin(angle) * radius, 142 + forward)
    for i in range(plates):
        a, b = (-.42 + k * (math.pi + .84) / plates for k in (i, i + 1))
        g.plate([place(a, 34, 6), place(b, 34, 6), place(b, 80, -26), place(a, 80, -26)], dark, accent if i % 2 else accent2)
        g.plate([place(a, 80, -26), place(b, 80, -26), place((a + b) / 2, 104, -38)], BONE_WHITE)
    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    half.tube([((24, 166, 180), (10, 10)), ((36, 192, 212), (7, 7)), ((38, 206, 254), (1, 1))], BONE_WHITE, corners=6)
    half.box(38, 146, 198, 8, 12, 14, BLACK)
    half.box(42, 150, 202, 3, 5, 5, EYE_LIGHT)
    for x, z, names, bend in ((42, 88, ('UpperArm', 'Forearm', 'Hand'), 6), (46, -84, ('Thigh', 'Calf', 'Foot'), -4)):
        upper, lower, foot = (f'Bip001_R_{name}' for name in names)
        half.tube([Ring((x, 124, z), (26, 32), {'Bip001': .4, upper: .6}), Ring((x + 4, 72, z + bend), (21, 23), {upper: .5, lower: .5}),
                   Ring((x + 4, 20, z), (19, 20), {lower: .5, foot: .5}), Ring((x + 4, 0, z + 2), (22, 24), foot)],
                  lambda height, ring, _: dark if ring == 2 else side, corners=7, ref=forward)
        half.bone = foot
        for d in (-11, 0, 11):
            half.box(x + 4 + d, 5, z + 24, 8, 10, 8, BONE_WHITE)
    g.add(half)
    g.add(half, mirror=True)
    g.tube([((0, 136, 232), (8, 9)), ((0, 158, 250), (1, 1))], BONE_WHITE, corners=5, ref=forward)
    return [('Body', g)]


def horned_clips():
    walker = Walker(*(tuple((y, z) for _, y, z in HORNED_LEGS[part]) for part in ('front', 'hind')))
    return heavy_clips(walker, HORNED_TAIL, ['Bip001_Neck', 'Bip001_Head'], 34, 46, 1)


LONGNECK_LEGS = {'front': ((58, 270, 120), (62, 160, 131), (62, 42, 120)), 'hind': ((62, 270, -130), (66, 160, -141), (66, 42, -130))}
LONGNECK_NECK = ['Bip001_Neck', 'Bip001_Neck1', 'Bip001_Neck2', 'Bip001_Neck3', 'Bip001_Head']


def longneck_skeleton():
    tail = chain(HORNED_TAIL, [(0, 250, -190), (0, 216, -280), (0, 176, -390), (0, 156, -470)])
    neck = chain(LONGNECK_NECK, [(0, 330, 180), (0, 420, 262), (0, 520, 302), (0, 610, 328), (0, 676, 350)])
    return [Bone('Bip001', (0, 285, 0), Bone('Bip001_Pelvis', (0, 285, -70), tail), Bone('Bip001_Spine', (0, 290, 60), neck),
                 *four_legs(LONGNECK_LEGS))]


def longneck(back='#5C7C6A', side='#7C9B7C', belly='#E3DCC0', dark='#486656', accent='#E9B44C'):
    back, side, accent = Dye(back, 1), Dye(side, 2), Dye(accent, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001')
    g.tube([Ring((0, 150, -520), (4, 4), 'Bip001_Tail3'), Ring((0, 170, -400), (14, 15), 'Bip001_Tail2'),
            Ring((0, 216, -280), (34, 38), 'Bip001_Tail1'), Ring((0, 262, -180), (66, 70), {'Bip001_Tail': .5, 'Bip001_Pelvis': .5}),
            Ring((0, 282, -70), (96, 96), 'Bip001_Pelvis'), Ring((0, 290, 40), (98, 100), 'Bip001'),
            Ring((0, 306, 140), (70, 78), 'Bip001_Spine'), Ring((0, 350, 210), (42, 50), 'Bip001_Neck'),
            Ring((0, 430, 268), (30, 34), 'Bip001_Neck1'), Ring((0, 530, 306), (23, 26), 'Bip001_Neck2'),
            Ring((0, 620, 330), (18, 21), 'Bip001_Neck3'), Ring((0, 672, 352), (16, 18), 'Bip001_Head')],
           lambda height, ring, _: dark if height > .8 and ring % 2 else paint(height))
    g.bone = 'Bip001_Head'
    g.tube([((0, 676, 334), (18, 18)), ((0, 684, 366), (24, 24)), ((0, 674, 402), (20, 17)), ((0, 664, 426), (13, 10))],
           lambda height, *_: belly if height < -.3 else side)
    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    half.box(23, 690, 376, 5, 11, 13, BLACK)
    half.box(25, 693, 380, 3, 4, 4, EYE_LIGHT)
    for x, z, names, bend in ((58, 120, ('UpperArm', 'Forearm', 'Hand'), 8), (62, -130, ('Thigh', 'Calf', 'Foot'), -8)):
        upper, lower, foot = (f'Bip001_R_{name}' for name in names)
        half.tube([Ring((x, 270, z), (38, 48), {'Bip001': .4, upper: .6}), Ring((x + 4, 160, z + bend), (30, 34), {upper: .5, lower: .5}),
                   Ring((x + 4, 50, z), (26, 28), {lower: .5, foot: .5}), Ring((x + 4, 0, z + 2), (31, 34), foot)],
                  lambda height, ring, _: dark if ring == 2 else side, corners=7, ref=forward)
    g.add(half)
    g.add(half, mirror=True)
    for i, y in enumerate((398, 424, 452, 484, 520, 556, 592, 628, 664)):  # the sign: a comb down the neck
        z = 200 + i * 17
        held = LONGNECK_NECK[min(4, 1 + i // 2)]
        g.plate([(0, y - 6, z + 14), (0, y + 20, z - 14), (0, y - 30, z - 8)], accent, bones=(held,) * 3)
    return [('Body', g)]


def longneck_clips():
    walker = Walker(*(tuple((y, z) for _, y, z in LONGNECK_LEGS[part]) for part in ('front', 'hind')))
    return heavy_clips(walker, HORNED_TAIL, LONGNECK_NECK, 60, 150, 2)
