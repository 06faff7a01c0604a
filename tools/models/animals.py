"""Creatures: each is a side view drawn as rings from tail to head, with legs and the sign that tells its species."""
import math

from animation import Clip, Leg, smooth, step, through, wave
from geometry import BLACK, Dye, Geometry, Ring, add, mix, mul, norm, sub
from gltf import Bone

EYE_LIGHT, BONE_WHITE, NIGHT_EYE = '#FFF6DC', '#F5ECD8', '#FFD75E'


def coat(back, side, belly):
    """One colour by the place on the body."""
    return lambda height: back if height > .45 else belly if height < -.45 else side


def chain(names, places, *last):
    """Bones that hang on each other."""
    bone = None
    for name, at in reversed(list(zip(names, places))):
        bone = Bone(name, at, *([bone] if bone else last))
    return bone


def eyes(g, x, y, z, width, height, depth, lid, narrows=.2):
    """Open on the body, set into a head that narrows by so much towards the snout. The lids, and what glows at night, are
    meshes of their own."""
    open_eye, closed, glow = (Geometry('Bip001_Head') for _ in range(3))
    yaw = -math.atan(narrows)
    # The light lies flat on the eye, above its middle.
    out, ahead = width / 2, depth * .18
    c, s = math.cos(yaw), math.sin(yaw)
    open_eye.box(x, y, z, width, height, depth, BLACK, yaw=yaw)
    open_eye.box(x + out * c + ahead * s, y + height * .2, z - out * s + ahead * c, .8, height * .4, depth * .36, EYE_LIGHT, yaw=yaw)
    closed.box(x + .5, y, z, width + 1.5, height + 3, depth + 3, lid, yaw=yaw)
    glow.box(x + .5, y, z, width + .5, height * .7, depth * .7, NIGHT_EYE, yaw=yaw)
    meshes = []
    for part, into in ((open_eye, g), (closed, Geometry('Bip001_Head')), (glow, Geometry('Bip001_Head'))):
        into.add(part)
        into.add(part, mirror=True)
        meshes.append(into)
    return [('ClosedEyes', meshes[1]), ('NightEyes', meshes[2], 'Unlit/Color')]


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


def hind_leg(half, side, dark, bone):
    forward = (0, 0, 1)
    thigh, calf, link, foot = (f'Bip001_R_{part}' for part in ('Thigh', 'Calf', 'HorseLink', 'Foot'))
    half.tube([Ring((20, 112, -8), (15, 24), {'Bip001_Pelvis': .5, thigh: .5}), Ring((24, 80, 6), (12, 17), thigh),
               Ring((24, 58, 10), (8, 9), {thigh: .5, calf: .5})], side, corners=6, ref=forward)
    half.tube([Ring((24, 62, 12), (7, 8), calf), Ring((24, 34, -18), (5.5, 6), {calf: .5, link: .5}), Ring((24, 10, -8), (6, 6), foot)],
              dark, corners=5, ref=forward)
    half.bone = foot
    half.box(24, 6, 6, 19, 9, 34, dark, taper=.7)
    half.box(18, 4, 28, 5, 6, 14, bone, taper=.5)
    half.box(30, 4, 28, 5, 6, 14, bone, taper=.5)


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
    upper, fore, hand = (f'Bip001_R_{part}' for part in ('UpperArm', 'Forearm', 'Hand'))
    half.tube([Ring((22, 112, 66), (8, 9), upper), Ring((34, 92, 74), (6, 7), {upper: .5, fore: .5}), Ring((32, 84, 96), (4, 4), hand)],
              side, corners=5, ref=forward)
    half.plate([(26, 116, 62), (38, 92, 72), (42, 66, 36), (34, 78, 26)], accent, bones=(upper, upper, upper, upper))
    half.plate([(34, 94, 76), (33, 84, 96), (46, 58, 60), (42, 66, 38)], back, bones=(fore, fore, fore, fore))
    hind_leg(half, side, dark, bone)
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
    return [('Body', g), *eyes(g, 15.6, 192, 134, 5, 10, 13, side, .15)]


# --- A small eater of leaves on the same legs, with a pipe on its head

def piper(back='#C9873E', side='#E2B05A', belly='#F6E9C8', accent='#D1495B', dark='#7A4A2B', bone='#F3EAD3'):
    back, side, accent = Dye(back, 1), Dye(side, 2), Dye(accent, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001_Spine')
    g.tube([Ring((0, 132, -228), (3, 4), 'Bip001_Tail3'), Ring((0, 126, -170), (8, 14), 'Bip001_Tail2'),
            Ring((0, 120, -105), (15, 23), 'Bip001_Tail1'), Ring((0, 114, -52), (26, 33), {'Bip001_Tail': .6, 'Bip001_Pelvis': .4}),
            Ring((0, 108, -8), (38, 44), 'Bip001_Pelvis'), Ring((0, 108, 34), (38, 43), 'Bip001_Spine'),
            Ring((0, 120, 68), (26, 30), {'Bip001_Spine1': .7, 'Bip001_Neck': .3}), Ring((0, 142, 90), (15, 19), 'Bip001_Neck'),
            Ring((0, 166, 102), (12, 15), 'Bip001_Neck1'), Ring((0, 184, 114), (14, 15), 'Bip001_Head')],
           lambda height, ring, _: dark if ring < 7 and ring % 2 and height > .8 else paint(height))
    g.bone = 'Bip001_Head'  # short, with a flat beak
    g.tube([((0, 188, 96), (15, 17)), ((0, 190, 122), (19, 20)), ((0, 182, 146), (14, 14)), ((0, 176, 164), (16, 8)),
            ((0, 174, 178), (13, 5))], lambda height, ring, _: bone if ring > 2 else paint(height))
    g.bone = 'Bip001_Jaw'
    g.tube([((0, 170, 122), (12, 6)), ((0, 167, 172), (11, 4))], belly, corners=6)
    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    upper, fore, hand = (f'Bip001_R_{part}' for part in ('UpperArm', 'Forearm', 'Hand'))
    half.tube([Ring((22, 112, 66), (8, 10), upper), Ring((30, 90, 76), (6, 7), {upper: .5, fore: .5}), Ring((28, 78, 92), (5, 5), hand)],
              side, corners=5, ref=forward)
    hind_leg(half, side, dark, bone)
    g.add(half)
    g.add(half, mirror=True)
    # The sign: a long pipe that bends back from the brow.
    g.bone = 'Bip001_Head'
    g.tube([((0, 200, 126), (7, 9)), ((0, 222, 104), (7, 10)), ((0, 234, 70), (6, 9)), ((0, 230, 38), (4, 6))], accent, corners=6)
    for i in range(5):  # and a low comb along the back
        z, y = 50 - i * 34, 150 - i * 2
        held = ('Bip001_Spine', 'Bip001_Spine', 'Bip001_Pelvis', 'Bip001_Tail', 'Bip001_Tail1')[i]
        g.plate([(0, y - 6, z + 12), (0, y + 12, z - 8), (0, y - 8, z - 16)], accent, bones=(held,) * 3)
    return [('Body', g), *eyes(g, 15.8, 194, 128, 5, 11, 13, side)]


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
    struck = {**on_two_legs((20, 0, 0), (-20, 0, 0), (0, -18, -12)), **balance(-14, 16, -24, 20, 20, 60, 24)}

    def rest(t):
        return {**on_two_legs((20, 0, 0), (14, 0, 0), (0, -62, 0)), **balance(wave(t), 8 * wave(t, .2), 4 + 2 * wave(t), 0, arms=40, look=20 * wave(t, .4))}

    def sleep(t):
        return {**on_two_legs((20, 0, 0), (14, 0, 0), (0, -66, 0)), **balance(6 + wave(t) * 2, 14, 62, 44, arms=50, look=40)}
    return [Clip('stand', 2.4, stand, True), Clip('idle', 3.2, alert, True), Clip('alert', 3.2, alert, True),
            Clip('eat', 1.6, eat, True), Clip('walk', .9, move(36, 22, .58, 4, 5, 9), True),
            Clip('run', .5, move(62, 40, .42, 12, 9, 12), True),
            Clip('attack_normal', .8, through((0, ready), (.35, back), (.5, bite), (.6, snap), (1, ready))),
            Clip('hit', .5, through((0, ready), (.25, struck), (1, ready))), Clip('rest', 4, rest, True), Clip('sleep', 4.5, sleep, True),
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
    struck = pose((0, -8 * size, -14 * size), -12, 26, (-4, 0, 5))

    def lie(neck_bend):
        return lambda t: {**walker.stand(((24 * size, 0, 0), (20 * size, 0, 0), (16 * size, 0, 0), (20 * size, 0, 0)), (0, (-56 + wave(t)) * size, 0)),
                          **bends(4, neck_bend + 3 * wave(t), 10 * wave(t, .3), .12, t)}
    return [Clip('stand', 3.0, stand, True), Clip('idle', 3.0, stand, True), Clip('alert', 2.0, lambda t: pose((0, 0, 0), -14, 24 * wave(t)), True),
            Clip('eat', 2.4, eat, True), Clip('walk', 1.5, move(stride, stride * .5, .62, 1.6 * size), True),
            Clip('run', .8, move(stride * 1.7, stride * .8, .5, 3 * size), True),
            Clip('attack_normal', 1.0, through((0, ready), (.4, low), (.56, toss), (.66, toss), (1, ready))),
            Clip('hit', .6, through((0, ready), (.25, struck), (1, ready))), Clip('rest', 4.5, lie(0), True), Clip('sleep', 5, lie(head_down * .7), True),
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
    return [('Body', g), *eyes(g, 31, 146, 198, 8, 12, 14, side, .33)]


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
    body = [Ring((0, 150, -520), (4, 4), 'Bip001_Tail3'), Ring((0, 170, -400), (14, 15), 'Bip001_Tail2'),
            Ring((0, 216, -280), (34, 38), 'Bip001_Tail1'), Ring((0, 262, -180), (66, 70), {'Bip001_Tail': .5, 'Bip001_Pelvis': .5}),
            Ring((0, 282, -70), (96, 96), 'Bip001_Pelvis'), Ring((0, 290, 40), (98, 100), 'Bip001'),
            Ring((0, 306, 140), (70, 78), 'Bip001_Spine'), Ring((0, 350, 210), (42, 50), 'Bip001_Neck'),
            Ring((0, 430, 268), (30, 34), 'Bip001_Neck1'), Ring((0, 530, 306), (23, 26), 'Bip001_Neck2'),
            Ring((0, 620, 330), (18, 21), 'Bip001_Neck3'), Ring((0, 672, 352), (16, 18), 'Bip001_Head')]
    g.tube(body, lambda height, ring, _: dark if height > .8 and ring % 2 else paint(height))
    g.bone = 'Bip001_Head'
    g.tube([((0, 676, 334), (18, 18)), ((0, 684, 366), (24, 24)), ((0, 674, 402), (20, 17)), ((0, 664, 426), (13, 10))],
           lambda height, *_: belly if height < -.3 else side)
    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    for x, z, names, bend in ((58, 120, ('UpperArm', 'Forearm', 'Hand'), 8), (62, -130, ('Thigh', 'Calf', 'Foot'), -8)):
        upper, lower, foot = (f'Bip001_R_{name}' for name in names)
        half.tube([Ring((x, 270, z), (38, 48), {'Bip001': .4, upper: .6}), Ring((x + 4, 160, z + bend), (30, 34), {upper: .5, lower: .5}),
                   Ring((x + 4, 50, z), (26, 28), {lower: .5, foot: .5}), Ring((x + 4, 0, z + 2), (31, 34), foot)],
                  lambda height, ring, _: dark if ring == 2 else side, corners=7, ref=forward)
    g.add(half)
    g.add(half, mirror=True)
    # The sign: a comb down the neck. Each spike stands on the neck's back, and follows what it stands on.
    spine = [ring for ring in body if ring.at[1] >= 350]
    for low, high in zip(spine, spine[1:]):
        for share in (.2, .65):
            y, z, deep = (a + (b - a) * share for a, b in zip((*low.at[1:], low.r[1]), (*high.at[1:], high.r[1])))
            up = norm(sub(high.at, low.at))
            back = (0, up[2], -up[1])
            root = add((0, y, z), mul(back, deep * .8))
            held = {low.bone: 1 - share, high.bone: share}
            g.plate([add(root, mul(up, 17)), add(root, add(mul(back, 27), mul(up, -4))), add(root, mul(up, -17))], accent, bones=(held,) * 3)
    return [('Body', g), *eyes(g, 20.2, 689, 376, 5, 11, 13, side, .12)]


def longneck_clips():
    walker = Walker(*(tuple((y, z) for _, y, z in LONGNECK_LEGS[part]) for part in ('front', 'hind')))
    return heavy_clips(walker, HORNED_TAIL, LONGNECK_NECK, 60, 150, 2)


# --- One that flies, with a blade on its head

def glider_skeleton():
    def side(name, x):
        return [chain([f'Bip001_{name}_{part}' for part in ('UpperArm', 'Forearm', 'Hand')], [(x * 14, 72, 12), (x * 84, 76, 18), (x * 168, 72, 6)]),
                chain([f'Bip001_{name}_{part}' for part in ('Thigh', 'Calf', 'Foot')], [(x * 10, 54, -18), (x * 13, 32, -24), (x * 13, 8, -18)])]
    neck = chain(['Bip001_Neck', 'Bip001_Head'], [(0, 78, 26), (0, 100, 44)], Bone('Bip001_Jaw', (0, 94, 50)))
    tail = chain(['Bip001_Tail', 'Bip001_Tail3'], [(0, 60, -36), (0, 60, -62)])
    (left_wing, left_leg), (right_wing, right_leg) = side('L', -1), side('R', 1)
    return [Bone('Bip001', (0, 60, 0), Bone('Bip001_Pelvis', (0, 60, -14), tail, left_leg, right_leg),
                 Bone('Bip001_Spine', (0, 64, 8), neck, left_wing, right_wing))]


def glider(back='#4E6FA3', side='#7FA3CF', belly='#F4EAD2', accent='#F2784B', dark='#33466B', bone='#F5D38A'):
    back, side, accent = Dye(back, 1), Dye(side, 2), Dye(accent, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001_Spine')
    g.tube([Ring((0, 60, -66), (4, 4), 'Bip001_Tail3'), Ring((0, 60, -38), (13, 12), 'Bip001_Tail'), Ring((0, 60, -14), (19, 18), 'Bip001_Pelvis'),
            Ring((0, 64, 10), (21, 20), 'Bip001_Spine'), Ring((0, 78, 28), (13, 14), 'Bip001_Neck'), Ring((0, 98, 42), (11, 12), 'Bip001_Head')],
           lambda height, *_: paint(height))
    g.bone = 'Bip001_Head'
    g.tube([((0, 104, 30), (11, 12)), ((0, 106, 50), (14, 14)), ((0, 102, 70), (9, 9)), ((0, 96, 100), (5, 5)), ((0, 91, 128), (2, 2))],
           lambda height, ring, _: bone if ring > 1 else paint(height))
    g.bone = 'Bip001_Jaw'
    g.tube([((0, 94, 56), (7, 4)), ((0, 88, 118), (2, 2))], bone, corners=5)
    g.bone = 'Bip001_Head'  # the sign
    g.plate([(0, 112, 60), (0, 134, 22), (0, 128, -26), (0, 106, 20)], accent)
    half = Geometry('Bip001_Head')
    upper, fore, hand = (f'Bip001_R_{part}' for part in ('UpperArm', 'Forearm', 'Hand'))
    elbow, wrist = {upper: .5, fore: .5}, {fore: .5, hand: .5}
    half.tube([Ring((12, 72, 16), (6, 7), upper), Ring((84, 78, 26), (5, 5), elbow), Ring((168, 74, 16), (4, 4), wrist), Ring((266, 66, -34), (2, 2), hand)],
              dark, corners=5)
    half.plate([(12, 72, 12), (84, 77, 24), (84, 70, -56), (12, 62, -46)], side, belly, bones=(upper, elbow, elbow, 'Bip001_Pelvis'))
    half.plate([(84, 77, 24), (168, 73, 14), (168, 68, -60), (84, 70, -56)], side, belly, bones=(elbow, wrist, wrist, elbow))
    half.plate([(168, 73, 14), (266, 66, -34), (168, 68, -60)], accent, belly, bones=(wrist, hand, wrist))
    thigh, calf, foot = (f'Bip001_R_{part}' for part in ('Thigh', 'Calf', 'Foot'))
    half.tube([Ring((10, 54, -18), (7, 8), thigh), Ring((13, 32, -24), (4, 4), {thigh: .5, calf: .5}), Ring((13, 6, -18), (4, 4), foot)], dark, corners=5, ref=(0, 0, 1))
    half.bone = foot
    half.box(13, 4, -10, 10, 6, 20, bone, taper=.7)
    g.add(half)
    g.add(half, mirror=True)
    return [('Body', g), *eyes(g, 11.8, 109, 52, 4, 8, 9, side)]


def glider_clips():
    high, low = 400, 150  # above the roofs, and where a fight takes it

    def wings(lift, bend=0, sweep=0):
        pose = {}
        for side, s in (('L', -1), ('R', 1)):
            pose[f'Bip001_{side}_UpperArm'] = (0, s * sweep, s * lift)
            pose[f'Bip001_{side}_Forearm'] = (0, -s * sweep * 1.5, s * bend)
            pose[f'Bip001_{side}_Hand'] = (0, -s * sweep * .6, s * bend * .8)
        return pose

    def legs(thigh, calf):
        return {f'Bip001_{side}_{part}': (turn, 0, 0) for side in 'LR' for part, turn in (('Thigh', thigh), ('Calf', calf))}

    def fly(height, depth, lean, lift=0):
        def pose(t):
            return {**wings(depth * wave(t), depth * .7 * wave(t, -.18)), **legs(50, 20), 'Bip001': (lean, 0, 0), 'Bip001_Neck': (-lean * .6, 0, 0),
                    'hips': (0, height + lift - depth * .35 * wave(t, .05), 0)}
        return pose

    def grounded(neck, turn=0.0, up=0.0):
        return {**wings(26 + up, -64, 34), **legs(0, 0), 'Bip001': (-18, 0, 0), 'Bip001_Neck': (neck, turn, 0), 'hips': (0, 4, 0)}
    dive = {**wings(58, -20, 30), **legs(-40, -10), 'Bip001': (34, 0, 0), 'Bip001_Jaw': (24, 0, 0), 'hips': (0, low - 60, 40)}
    above = {**wings(40, 10), **legs(20, 10), 'Bip001': (-24, 0, 0), 'hips': (0, low + 40, -20)}
    level = {**wings(4), **legs(50, 20), 'hips': (0, low, 0)}
    struck = {**wings(-30, -30), **legs(0, 20), 'Bip001': (-26, 10, 20), 'hips': (0, low - 24, -16)}
    falling = {**wings(60, 30), **legs(0, 0), 'Bip001': (40, 0, 40), 'hips': (0, 60, 0)}
    fallen = {**wings(-4, 6, 10), **legs(70, 10), 'Bip001': (6, 0, 8), 'Bip001_Neck': (30, 30, 0), 'Bip001_Jaw': (16, 0, 0), 'hips': (0, -42, 0)}
    return [Clip('stand', 1.1, fly(high, 26, -14), True), Clip('idle', 1.1, fly(high, 26, -14), True), Clip('alert', .8, fly(low, 34, -24, 20), True), Clip('battle_stand', 1.1, fly(low, 26, -14), True),
            Clip('eat', 2, lambda t: grounded(40 + 20 * wave(2 * t)), True), Clip('walk', 1.6, fly(high, 12, 8), True), Clip('run', .7, fly(high, 34, 14, 20), True),
            Clip('attack_normal', .9, through((0, level), (.35, above), (.55, dive), (1, level))),
            Clip('hit', .5, through((0, level), (.3, struck), (1, level))), Clip('rest', 3, fly(high, 6, 4), True),
            Clip('sleep', 4, lambda t: grounded(50 + 3 * wave(t), 60), True), Clip('dead', 1.1, through((0, level), (.5, falling), (.8, fallen), (1, fallen)))]


# What each motion is for; the rest follows from the names.
BATTLE = {'battle_idle': 'alert', 'battle_stand': 'stand', 'groggy': 'rest', 'blow': 'hit'}


def motion_set(model, clips, walk_speed, run_speed):
    """The document that tells the client which clips belong to a creature, and the servers what they are for."""
    def clip(name):
        return f'clip:models/{model}/{name}'
    names = {clip.name for clip in clips}
    assert {'stand', 'idle', 'eat', 'alert', 'dead', 'walk', 'run', 'sleep', 'rest', 'attack_normal', 'hit'} <= names
    return {
        'normal_motions': [{'key': key, 'motion': clip(key)} for key in ('stand', 'idle', 'eat', 'alert', 'dead')],
        'normal_3states': [{'key': 'sleep_motions', 'during': clip('sleep')}],
        'weighted_motions': [{'key': 'rest_motions', 'elems': [{'motion': clip('rest'), 'duration': [4, 9]}]}],
        'move_sets': [{'key': 'move_motion_sets', 'elems': [{'name': f'{model}_move_set', 'motions': [
            {'motion': clip('walk'), 'base_move_speed': walk_speed}, {'motion': clip('run'), 'base_move_speed': run_speed}]}]}],
        'comabt_motions': [{'key': key, 'motion': clip(key if key in names else name)} for key, name in BATTLE.items()],
        'combat_attacks': [{'key': 'attack_normal', 'meta': {'motion': clip('attack_normal'), 'bound_enemy': True},
                            'attack_info': [{'frame': 12, 'sub_action_id': 'attack_normal_0'}]}]}


# --- What pets wear

def riding_skeleton(skeleton, *places):
    """The creature's own bones, with places on some of them: (bone, name, at)."""
    def copy(bone):
        held = [Bone(name, at) for on, name, at in places if on == bone.name]
        return Bone(bone.name, bone.at, *[copy(child) for child in bone.children], *held)
    return [copy(bone) for bone in skeleton]


REIN = 9


def rein_skeleton():
    """One beside the other: what pulls one of them leaves the rest alone."""
    return [Bone(f'Rein_{i}', (0, 0, i * 10)) for i in range(REIN)]


def rein(leather='#8A4B2D'):
    g = Geometry('Rein_0')
    return g.tube([Ring((0, 0, i * 10), 1.8, f'Rein_{i}') for i in range(REIN)], leather, corners=5)


def path_to(skeleton, name):
    """Down the bones, for documents."""
    for bone in skeleton:
        if bone.name == name:
            return name
        below = path_to(bone.children, name)
        if below:
            return f'{bone.name}/{below}'
    return None


def saddle(width, top, z, leather='#8A4B2D', blanket='#E2574C', trim='#F3D9A0'):
    """Sits on the back at `top`; the creature is `width` wide there."""
    g = Geometry('Bip001_Spine')
    for s in (-1, 1):
        g.plate([(s * 4, top + 2, z - 42), (s * 4, top + 2, z + 42), (s * width, top - width * .8, z + 34), (s * width, top - width * .8, z - 34)], blanket)
        g.plate([(s * width, top - width * .8, z + 34), (s * width, top - width * .8, z - 34), (s * width, top - width * .95, z - 34), (s * width, top - width * .95, z + 34)], trim)
        g.box(s * (width * .7 + 4), top - width * .5, z, 6, width * .9, 10, leather)
        g.box(s * (width + 3), top - width - 6, z, 9, 8, 20, trim)
    g.tube([((0, top + 2, z - 32), (width * .5, 8)), ((0, top + 3, z), (width * .6, 8)), ((0, top + 4, z + 28), (width * .42, 8))], leather, corners=8)
    g.box(0, top + 16, z - 34, width * .8, 20, 8, leather, taper=.7)
    g.box(0, top + 15, z + 32, 12, 18, 9, trim, taper=.7)
    return [('Saddle', g)]


def bridle(width, y, z, leather='#8A4B2D', trim='#F3D9A0'):
    """Around the snout."""
    g = Geometry('Bip001_Head')
    for s in (-1, 1):
        g.box(s * (width + 1), y, z, 3, 9, 34, leather)
        g.box(s * (width + 2), y, z + 12, 4, 11, 11, trim)
    g.box(0, y + width * .75, z + 12, width * 2 + 6, 4, 8, leather)
    return [('Bridle', g)]
