"""Those who guide new players: a dog, and K with her bike."""
import math

import person
from animation import Clip, smooth, step, through, wave
from animals import Walker, chain, coat, eyes, four_legs
from geometry import Dye, Geometry, Ring
from gltf import Bone
from person import arms, crouched, trunk

# --- The dog

DOG_LEGS = {'front': ((9, 54, 26), (9, 31, 22), (9, 8, 25)), 'hind': ((9, 54, -28), (9, 32, -21), (9, 8, -30))}
DOG_TAIL = ['Bip001_Tail', 'Bip001_Tail1', 'Bip001_Tail2']


def dog_skeleton():
    tail = chain(DOG_TAIL, [(0, 64, -38), (0, 74, -52), (0, 88, -58)])
    head = Bone('Bip001_Head', (0, 88, 46), Bone('Bip001_Jaw', (0, 80, 52)))
    return [Bone('Bip001', (0, 58, 0), Bone('Bip001_Pelvis', (0, 58, -26), tail),
                 Bone('Bip001_Spine', (0, 60, 8), Bone('Bip001_Neck', (0, 68, 34), head)), *four_legs(DOG_LEGS))]


def dog(back='#8C5A36', side='#B9824F', belly='#F3E3C3', dark='#4A3226', scarf='#E2574C'):
    back, side, scarf = Dye(back, 1), Dye(side, 2), Dye(scarf, 3)
    paint = coat(back, side, belly)
    g = Geometry('Bip001_Spine')
    g.tube([Ring((0, 60, -44), (9, 10), 'Bip001_Pelvis'), Ring((0, 58, -28), (13, 14), 'Bip001_Pelvis'), Ring((0, 57, 0), (13, 14), 'Bip001'),
            Ring((0, 58, 24), (14, 17), 'Bip001_Spine'), Ring((0, 70, 38), (9, 11), 'Bip001_Neck'), Ring((0, 82, 46), (8, 9), 'Bip001_Head')],
           lambda height, *_: paint(height))
    g.bone = 'Bip001_Head'
    g.tube([((0, 90, 36), (11, 11)), ((0, 92, 48), (14, 14)), ((0, 87, 60), (9, 9)), ((0, 84, 74), (6, 6)), ((0, 84, 79), (4, 4))],
           lambda height, ring, _: dark if ring > 3 else belly if ring > 1 and height < .2 else paint(height))
    g.bone = 'Bip001_Jaw'
    g.tube([((0, 79, 56), (6, 3)), ((0, 78, 72), (4, 2))], belly, corners=5)
    g.tube([Ring((0, 64, -42), (5, 5), 'Bip001_Tail'), Ring((0, 76, -53), (6, 6), 'Bip001_Tail1'), Ring((0, 96, -58), (2, 2), 'Bip001_Tail2')],
           lambda height, ring, _: belly if ring > 1 else back, corners=6)
    g.tube([Ring((0, 71, 33), (11, 12), 'Bip001_Neck'), Ring((0, 75, 41), (11, 12), 'Bip001_Neck')], scarf, corners=8)
    half, forward = Geometry('Bip001_Head'), (0, 0, 1)
    half.plate([(5, 102, 42), (13, 98, 46), (16, 112, 38)], back)
    for z, names in ((25, ('UpperArm', 'Forearm', 'Hand')), (-29, ('Thigh', 'Calf', 'Foot'))):
        upper, lower, foot = (f'Bip001_R_{name}' for name in names)
        half.tube([Ring((9, 56, z), (7, 9), {'Bip001': .3, upper: .7}), Ring((9, 31, z + (-3 if z > 0 else 8)), (4.5, 5), {upper: .5, lower: .5}),
                   Ring((9, 8, z), (4, 4), {lower: .5, foot: .5})], lambda height, ring, _: side if ring < 2 else belly, corners=6, ref=forward)
        half.bone = foot
        half.box(9, 4, z + 4, 9, 8, 14, belly, taper=.8)
    g.add(half)
    g.add(half, mirror=True)
    return [('Body', g), *eyes(g, 10.4, 94, 51.5, 4, 7, 7, side, .4)]


def dog_clips():
    walker = Walker(*(tuple((y, z) for _, y, z in DOG_LEGS[part]) for part in ('front', 'hind')))
    still = ((0, 0, 0),) * 4

    def pose(feet=still, hips=(0, 0, 0), wag=0, neck=0, head=0, look=0, jaw=0, body=(0, 0, 0), tail=0):
        result = {**walker.stand(feet, hips), 'Bip001': body, 'Bip001_Neck': (neck, look * .4, 0), 'Bip001_Head': (head, look * .6, 0), 'Bip001_Jaw': (jaw, 0, 0)}
        result.update({name: (tail, wag * (1 + i * .4), 0) for i, name in enumerate(DOG_TAIL)})
        return result

    def stand(t):
        return pose(wag=26 * wave(3 * t), jaw=8 + 4 * wave(4 * t), look=10 * wave(t))

    def move(length, lift, ground, gallop):
        def at(t):
            phases = (.0, .12, .5, .62) if gallop else (.25, .75, 0, .5)
            feet = [step(t + phase, length, lift, ground) for phase in phases]
            bob = wave(t) * (5 if gallop else 1.5)
            return pose(feet, (0, bob - 3, 0), 14 * wave(2 * t), -bob, bob * .6, jaw=10, body=(bob * (1.2 if gallop else .2), 0, 0))
        return at

    def bark(t):
        burst = max(0, wave(3 * t))
        return pose(hips=(0, -burst * 2, -burst * 2), wag=18 * wave(4 * t), neck=-14 - burst * 8, head=-6 - burst * 8, jaw=4 + burst * 30)

    def idle(t):
        scratch = smooth(wave(t) * 1.5)
        return pose(hips=(0, -3, 0), wag=10 * wave(2 * t), neck=34 * scratch, head=20 * scratch, look=30 * wave(2 * t))

    def lick(t):
        tongue = abs(wave(3 * t))
        return pose(((6, 0, 0), (4, 0, 0), (0, 0, 0), (0, 0, 0)), (0, -8, 0), 34 * wave(4 * t), 46, 14 + tongue * 10, jaw=10 + tongue * 12)

    # The hind legs fold, the front ones stay straight.
    def sitting(t=0.0):
        return pose(((-10, 0, 0), (-10, 0, 0), (22, 0, 0), (22, 0, 0)), (0, -17, -6), 18 * wave(2 * t), 26, 6, 12 * wave(t), 8 + 4 * wave(5 * t), body=(-28, 0, 0), tail=20)
    up = pose(wag=20)
    surprised = pose(((-8, 0, 0), (-8, 0, 0), (0, 0, 0), (0, 0, 0)), (0, -4, -8), 0, -22, -8, 30)
    low = pose(hips=(0, -14, 0), wag=10, neck=10)
    high = pose(((14, 16, 0), (14, 16, 0), (-10, 10, 0), (-10, 10, 0)), (0, 44, 0), 40, -18, -8, jaw=24, body=(-18, 0, 0))
    return [Clip('Dog_Stand', 2.4, stand, True), Clip('Dog_Walk', .8, move(16, 9, .6, False), True), Clip('Dog_Run', .42, move(34, 20, .4, True), True),
            Clip('Dog_Bark', 1.4, bark, True), Clip('Dog_Jump', 1.1, through((0, up), (.22, low), (.5, high), (.8, low), (1, up))),
            Clip('Dog_Turn', .6, lambda t: {**move(8, 8, .5, False)(2 * t), 'Bip001': (0, 180 * smooth(t), 0)}),
            Clip('Dog_Idle', 2.6, idle), Clip('Dog_Bike_Lick', 1.6, lick, True),
            Clip('Dog_Bike_Begin', 2.4, through((0, lick(0)), (.35, surprised), (.7, surprised), (1, sitting()))),
            Clip('Wolf_Sit_Looping_A', 2.2, sitting, True), Clip('Dog_Sit_End', .8, through((0, sitting()), (1, up)))]


# --- K and the bike

K_SKELETON = [Bone('Bike', (0, 0, 0), Bone('Bike_Wheel_F', (0, 36, 84)), Bone('Bike_Wheel_B', (0, 36, -84)), *person.SKELETON)]


def bike(frame='#D8553F', dark='#2F2B28', metal='#A8A9AA', seat='#4A3226'):
    g, forward = Geometry('Bike'), (0, 0, 1)
    for bone, z in (('Bike_Wheel_F', 84), ('Bike_Wheel_B', -84)):
        g.bone = bone
        g.tube([((-8, 36, z), 36), ((8, 36, z), 36)], dark, corners=12)
        g.tube([((-10, 36, z), 17), ((10, 36, z), 17)], metal, corners=8)
    g.bone = 'Bike'
    g.box(0, 44, -4, 26, 34, 62, metal, taper=.85)
    g.tube([((0, 74, 40), (13, 13)), ((0, 78, 10), (16, 14)), ((0, 72, -14), (10, 8))], frame, corners=7)
    g.tube([((0, 72, -8), (13, 6)), ((0, 76, -56), (14, 7)), ((0, 84, -84), (8, 5))], seat, corners=7)
    for x in (-11, 11):
        g.tube([((x, 36, 84), 4), ((x, 104, 52), 4)], metal, corners=5, ref=forward)
        g.tube([((x, 36, -84), 4), ((x, 62, -20), 4)], metal, corners=5, ref=forward)
        g.tube([((x, 104, 52), 3), ((x * 3.2, 110, 42), 3.5)], dark, corners=5, ref=forward)
    g.tube([((0, 96, 58), 10), ((0, 96, 70), 8)], '#FFF0B8', corners=8, ref=forward)
    return g


def k():
    body = person.body(False, shirt='#F3E6C8', vest='#2F8C8A', scarf='#F08A3C', pants='#3B3A42', hair='#7A2E2A', style='hunter')
    (name, geometry, *rest), *others = body
    return [(name, geometry.add(bike()), *rest), *others]


BESIDE, AT_WORK = (-72, 0, 0), (-72, -46, 10)
ASIDE = (-44, 0, 0)  # whom she has revived stands up beside her


def k_clips():
    riding = person.ride(False)
    standing = person.stand(False)

    def seated(t, lean=0):
        return {**{name: turn for name, turn in riding(t).items() if name != 'hips'}, **arms((-66, 12, 24), (-66, 12, 24)), **trunk(14 + lean)}

    def off(pose, way=BESIDE):
        dip = pose.get('hips', (0, 0, 0))
        return {**{name: turn for name, turn in pose.items() if name != 'hips'}, 'way:Bip001': tuple(a + b for a, b in zip(way, dip))}

    def rolling(pose, way):
        turn = way / 36 * 180 / math.pi
        return {**pose, 'hips': (0, 0, way), 'Bike_Wheel_F': (turn % 360, 0, 0), 'Bike_Wheel_B': (turn % 360, 0, 0)}

    def begin(t):
        arrive, dismount = min(1, t / .6), max(0, (t - .68) / .32)
        pose = through((0, {**seated(0), 'way:Bip001': (0, 0, 0)}), (.5, {**off(standing(0), (-40, 16, 0))}), (1, off(standing(0))))(smooth(dismount))
        return rolling(pose, -1500 * (1 - arrive) ** 2)

    def leave(t):
        mount, away = min(1, t / .3), max(0, (t - .36) / .64)
        pose = through((0, off(standing(0), ASIDE)), (.5, off(standing(0), (-40, 16, 0))), (1, {**seated(0), 'way:Bip001': (0, 0, 0)}))(smooth(mount))
        return rolling(pose, 2600 * away ** 2)

    def press(t):
        return off({**person.revive(t), 'hips': (0, 0, 0)}, AT_WORK)
    return [Clip('K_Bike_Begin', 4.0, begin, root='Bike'), Clip('K_Bike_CPR', 1.2, press, True, root='Bike'),
            Clip('K_Bike_Getup', 1.4, through((0, press(0)), (1, off(standing(0), ASIDE))), root='Bike'),
            Clip('K_Bike_During', 2.6, lambda t: off(standing(t), ASIDE), True, root='Bike'), Clip('K_Bike_End', 4.5, leave, root='Bike')]
