"""People: one body, two sexes, and how they move."""
import math

from animation import Clip, Leg, blend, smooth, step, through, wave
from geometry import Dye, Geometry, Ring, mix
from gltf import Bone

SKIN, BOOT, PANTS = '#D99A6C', '#5C4232', '#9A7A58'


def arm(side, x):
    return Bone(f'Bip001_{side}_Clavicle', (x * 10, 131, 0),
                Bone(f'Bip001_{side}_UpperArm', (x * 24, 128, 0),
                     Bone(f'Bip001_{side}_Forearm', (x * 33, 107, 2),
                          # What a hand holds points along -x of the attachment: ahead, while the arm hangs.
                          Bone(f'Bip001_{side}_Hand', (x * 35.5, 79, 14),
                               Bone(f'Attachment_{side}H', (x * 35, 74, 17), turn=(0, 90, 0))))))


def leg(side, x):
    return Bone(f'Bip001_{side}_Thigh', (x * 12, 86, 0),
                Bone(f'Bip001_{side}_Calf', (x * 14, 50, 3),
                     Bone(f'Bip001_{side}_Foot', (x * 14, 10, 1),
                          Bone(f'Bip001_{side}_Toe0', (x * 14, 4, 16)))))


SKELETON = [Bone('Bip001', (0, 84, 0),
                 Bone('Bip001_Pelvis', (0, 84, 0),
                      Bone('Bip001_Spine', (0, 93, 0),
                           Bone('Bip001_Spine1', (0, 106, 0),
                                Bone('Bip001_Spine2', (0, 118, 0),
                                     Bone('Bip001_Neck', (0, 137, 0), Bone('Bip001_Head', (0, 142, 1))),
                                     arm('L', -1), arm('R', 1)))),
                      leg('L', -1), leg('R', 1)))]
PLACES = [Bone('Interaction_Point', (0, 100, 0)), Bone('Equipment', (0, 0, 0))]


def body(male, skin=SKIN, shirt='#F3E6C8', vest='#3C6FA8', scarf='#FFC53D', pants=PANTS, boot=BOOT, hair='#7A4630'):
    shirt, vest, scarf = Dye(shirt, 1), Dye(vest, 2), Dye(scarf, 3)
    broad = 1.1 if male else 1
    g = Geometry('Bip001_Spine1')

    half = Geometry()  # the right side; the left is its mirror image
    thigh, calf, foot, knee = 'Bip001_R_Thigh', 'Bip001_R_Calf', 'Bip001_R_Foot', {'Bip001_R_Thigh': .5, 'Bip001_R_Calf': .5}
    forward = (0, 0, 1)
    half.tube([Ring((9, 91, 0), (8, 11), 'Bip001_Pelvis'), Ring((12, 77, 1), (11, 12.5), {'Bip001_Pelvis': .35, thigh: .65}),
               Ring((14, 50, 3.4), (9, 10), knee), Ring((14, 30, 2), (8, 9), calf)], pants, corners=6, ref=forward)
    half.tube([Ring((14, 34, 2), (10, 11), calf), Ring((14, 8, 1), (9, 11), foot)], boot, corners=6, ref=forward)
    half.bone = foot
    half.box(14, 5.5, 7, 18, 11, 32, boot, taper=.82)

    upper, fore, hand = 'Bip001_R_UpperArm', 'Bip001_R_Forearm', 'Bip001_R_Hand'
    elbow = {upper: .5, fore: .5}
    half.tube([Ring((14 * broad, 131, 0), (5, 7), 'Bip001_R_Clavicle'), Ring((25 * broad, 126, 0), (9, 9.5), upper),
               Ring((33 * broad, 106, 2), (7.5, 8.5), elbow)], shirt, corners=6, ref=forward)
    half.tube([Ring((33 * broad, 108, 2), (6.5, 7), elbow), Ring((36 * broad, 84, 12), (5.5, 6), {fore: .6, hand: .4}),
               Ring((35 * broad, 73, 16), (6.5, 7.5), hand)], skin, corners=6, ref=forward)
    g.add(half)
    g.add(half, mirror=True)

    def coat(height, ring, side):
        return boot if ring == 0 else shirt if height > .3 and abs(side) < .62 else vest
    waist = 18 if male else 16.5
    g.tube([Ring((0, 76, 0), (19, 14), 'Bip001_Pelvis'), Ring((0, 92, 0), (waist, 13.5), 'Bip001_Spine'),
            Ring((0, 112, 1), (22 * broad, 15), 'Bip001_Spine1'), Ring((0, 130, 0), (24 * broad, 14), 'Bip001_Spine2'),
            Ring((0, 138, 0), (12, 10), 'Bip001_Spine2')], coat, ref=forward)
    g.bone = 'Bip001_Spine2'
    g.tube([((0, 134, 0), (15, 14)), ((0, 143, 1), (13, 12))], scarf, ref=forward)
    g.plate([(-8, 138, 13), (6, 138, 14), (2, 112, 20), (-8, 116, 18)], scarf,
            bones=('Bip001_Spine2', 'Bip001_Spine2', 'Bip001_Spine1', 'Bip001_Spine1'))
    # The pack.
    g.bone = 'Bip001_Spine1'
    g.box(0, 112, -22, 34, 40, 20, '#A8643C', taper=.86)
    g.tube([((-20, 136, -22), 7), ((20, 136, -22), 7)], '#D9C79B', corners=6, ref=forward)
    g.box(0, 106, -33, 20, 16, 6, '#8A4E30')

    # The head is larger than life, to be told apart from afar.
    head, hairs = Geometry(), Geometry()
    head.tube([((0, 141, 2), (11, 12)), ((0, 150, 3), (17, 18)), ((0, 166, 2), (19, 20)), ((0, 180, 0), (15, 16))], skin,
              ref=forward)
    for side in (-1, 1):
        head.box(side * 8, 159, 19.6, 5.5, 8, 2.4, '#2A211C')
        head.box(side * 8 - 1.2, 161, 20.6, 1.9, 2.4, 1.6, '#FFF6DC')
    head.box(0, 154, 22, 5, 5, 5, mix(skin, '#B4623F', .35))
    if male:
        for side in (-1, 1):
            head.box(side * 8, 166.5, 20, 8, 2.6, 2.6, hair)
    cap = [((0, 152, -9), (18, 13)), ((0, 166, -5), (21.5, 17)), ((0, 176, -1), (21, 20.5)), ((0, 186, -2), (15, 15)),
           ((0, 190, -3), (6, 6))]
    hairs.tube(cap, hair, ref=forward)
    if male:  # brushed up
        for x, y, z, width, height, lean in ((-12, 181, 13, 9, 12, -.9), (-3, 184, 15, 9, 14, -.3), (7, 183, 14, 9, 13, .4),
                                             (15, 177, 9, 8, 10, 1.0), (-17, 175, 6, 7, 9, -1.2)):
            hairs.tube([((x, y - 9, z - 6), (width, 6)), ((x + lean * 2, y + 2, z), (width * .8, 5)),
                        ((x + lean * 6, y + height, z - 1), (1, 1))], hair, corners=5, ref=forward)
    else:  # a fringe and a bun
        for x, y, z, width, length, lean in ((-13, 172, 14, 9, 7, -.5), (-4, 177, 16, 9, 6, -.2), (4, 176, 17, 10, 7, .2),
                                             (14, 170, 14, 8, 8, .6)):
            hairs.tube([((x, y + 7, z - 5), (width * .6, 4)), ((x + lean, y, z), (width, 4)),
                        ((x + lean * 5, y - length, z + 1), (width * .35, 1.5))], hair, corners=5, ref=forward)
        hairs.blob(0, 186, -20, 11, 11, 11, hair, detail=0)
        hairs.box(0, 182, -13, 12, 5, 5, scarf)
    g.bone = 'Bip001_Head'
    g.add(head, scale=1.2, y=-29)
    hair_mesh = Geometry('Bip001_Head').add(hairs, scale=1.2, y=-29)
    return [('Body', g), ('Hair', hair_mesh)]


def spear():
    """A tool for the right hand; its bone finds that of whoever holds it."""
    g = Geometry('Attachment_RH')
    x, y, z = 35, 74, 17
    g.tube([((x, y, z - 78), 2.6), ((x, y, z + 96), 2.6)], '#A9794B', corners=5)
    g.tube([((x, y, z + 92), (7, 3)), ((x, y, z + 106), (8, 3.5)), ((x, y, z + 130), (.5, .5))], '#C9D2D3', corners=4, twist=0)
    g.tube([((x, y, z + 84), 4.4), ((x, y, z + 94), 4.4)], Dye('#FFC53D', 1), corners=5)
    return [('Spear', g)]


SPEAR_SKELETON = [Bone('Attachment_RH', (35, 74, 17), Bone('Weapon_Tip', (35, 74, 147)), turn=(0, 90, 0))]

# --- How they move

LEG = Leg((86, 0), (50, 3), (10, 1))


def legs(left, right, hips=(0, 0, 0), spread=0):
    """Feet as (forward, lift, sole) from their rest."""
    pose = {'hips': hips}
    for side, x, (forward, lift, sole) in (('L', -1, left), ('R', 1, right)):
        thigh, calf, foot = LEG.reach(forward, lift, hips, sole)
        pose[f'Bip001_{side}_Thigh'] = (thigh, 0, x * spread)
        pose[f'Bip001_{side}_Calf'] = (calf, 0, 0)
        pose[f'Bip001_{side}_Foot'] = (foot, 0, -x * spread)
    return pose


def arms(left, right):
    """Each as (shoulder back, shoulder out, elbow bent)."""
    pose = {}
    for side, x, (back, out, bent) in (('L', -1, left), ('R', 1, right)):
        pose[f'Bip001_{side}_UpperArm'] = (back, 0, x * out)
        pose[f'Bip001_{side}_Forearm'] = (-bent, 0, 0)
    return pose


def trunk(bend=0, turn=0, tilt=0, head=None):
    """Spread over the spine; the head keeps looking ahead unless told otherwise."""
    pose = {name: (bend / 3, turn / 3, tilt / 3) for name in ('Bip001_Spine', 'Bip001_Spine1', 'Bip001_Spine2')}
    pose['Bip001_Head'] = head or (-bend * .8, -turn * .8, -tilt * .8)
    return pose


STANDING = (0, 0, 0)


def holding(pose, lean=0):
    """Turns the right hand so that the tool in it stands upright, or leans forward."""
    bend = sum(pose.get(bone, (0, 0, 0))[0] for bone in
               ('Bip001_Spine', 'Bip001_Spine1', 'Bip001_Spine2', 'Bip001_R_UpperArm', 'Bip001_R_Forearm'))
    return {**pose, 'Bip001_R_Hand': (lean - 90 - bend, 0, 0)}


def stand(holds, tired=0):
    def pose(t):
        breath = wave(t)
        sway = wave(t, .2)
        hips = (sway * 1.2, -1.6 - tired * 9 + breath * (.6 + tired), -tired * 6)
        right = (-14, 6, 50 + breath * 2) if holds else (2 + breath, 5 + breath, 10)
        if tired:  # hands on the knees
            return {**legs((6, 0, 0), (-4, 0, 0), hips, 5), **arms((-34, 10, 18 - breath * 3), (-34, 10, 18 - breath * 3)),
                    **trunk(46 + breath * 4, head=(-16 - breath * 3, 0, 0))}
        pose = {**legs((3, 0, 0), (-4, 0, 0), hips, 3), **arms((2 - breath, 5 + breath, 12), right),
                **trunk(1 + breath * 1.4, sway * 2, head=(-1 - breath, sway * 3, 0))}
        return holding(pose, 3) if holds else pose
    return pose


def walk(holds, stride=30, lift=15, bend=5, tired=False):
    def pose(t):
        left, right = step(t, stride, lift, .56), step(t + .5, stride, lift, .56)
        hips = (wave(t) * 1.5, -3.2 - math.cos(t * 2 * math.tau) * 1.7, 0)
        swing = math.cos(t * math.tau)
        free = (swing * 24, 5, 16 + 8 * swing)
        right_arm = (-14 - swing * 6, 7, 52) if holds else (-swing * 24, 5, 16 - 8 * swing)
        pose = {**legs(left, right, hips), **arms(free, right_arm),
                **trunk(22 if tired else bend, -swing * 7, head=(0, 0, 0) if tired else None)}
        pose['Bip001_Pelvis'] = (0, swing * 5, 0)
        return holding(pose, 8 + swing * 4) if holds else pose
    return pose


def run(holds):
    def pose(t):
        left, right = step(t, 52, 34, .4), step(t + .5, 52, 34, .4)
        # In the air twice a round.
        hips = (0, -6 + 6 * wave(2 * t, -.05), 2)
        swing = math.cos(t * math.tau)
        right_arm = (-18 - swing * 14, 10, 62) if holds else (-swing * 46 + 6, 8, 78)
        pose = {**legs(left, right, hips), **arms((swing * 46 + 6, 8, 78), right_arm), **trunk(17, -swing * 14)}
        pose['Bip001_Pelvis'] = (4, swing * 9, 0)
        return holding(pose, 48 + swing * 6) if holds else pose
    return pose


def crouched(depth, forward=0, split=12):
    return legs((split, 0, 0), (-split, 0, 14 * min(1, depth / 30)), (0, -depth, forward), 6)


READY = {**legs((16, 0, 0), (-14, 0, 0), (0, -8, 0), 5), **arms((-44, 12, 84), (-36, 14, 92)), **trunk(10, 12)}


def punch():
    back = {**legs((16, 0, 0), (-16, 0, 0), (0, -10, -5), 5), **arms((-50, 14, 84), (20, 20, 112)), **trunk(6, 34)}
    hit = {**legs((18, 0, 0), (-18, 0, 24), (0, -11, 12), 5), **arms((-20, 16, 104), (-88, 4, 6)), **trunk(16, -36)}
    return through((0, READY), (.3, back), (.45, hit), (.6, hit), (1, READY))


def swing_down(deep=0):
    """A tool high over the shoulder, then down."""
    rest = {**legs((14, 0, 0), (-12, 0, 0), (0, -6, 0), 5), **arms((-30, 10, 40), (-28, 8, 50)), **trunk(8, 6)}
    high = {**legs((14, 0, 0), (-14, 0, 0), (0, -3, -5), 5), **arms((-120, 14, 50), (-158, 16, 64)), **trunk(-14, 22)}
    low = {**legs((18, 0, 0), (-18, 0, 18), (0, -18 - deep, 10), 5), **arms((-50, 4, 20), (-52, -6, 14)),
           **trunk(38 + deep, -20)}
    return through((0, rest), (.34, high), (.5, low), (.64, low), (1, rest))


def thrust():
    """The spear forward, in a straight line."""
    rest = {**legs((16, 0, 0), (-14, 0, 0), (0, -8, 0), 5), **arms((-40, 10, 60), (4, 14, 74)), **trunk(8, 18)}
    back = {**legs((14, 0, 0), (-18, 0, 0), (0, -12, -8), 5), **arms((-62, 10, 40), (34, 18, 92)), **trunk(4, 40)}
    hit = {**legs((30, 0, 0), (-26, 0, 30), (0, -18, 16), 5), **arms((10, 22, 50), (-78, 6, 10)), **trunk(22, -30)}
    rest, back, hit = holding(rest, 60), holding(back, 84), holding(hit, 92)
    return through((0, rest), (.32, back), (.46, hit), (.62, hit), (1, rest))


def gather(t):
    reach = wave(t) * .5 + .5
    return {**crouched(42, 4), **arms((-62 - reach * 16, 2, 20 + reach * 26), (-78 + reach * 16, 2, 46 - reach * 26)),
            **trunk(46 + reach * 6, wave(t) * 6, head=(-12, 0, 0))}


def drink(t):
    up = smooth(wave(t) * .8 + .5)
    return {**crouched(46, 2), **arms((-70 - up * 14, -6, 24 + up * 94), (-70 - up * 14, -6, 24 + up * 94)),
            **trunk(48 - up * 18, head=(-10 - up * 4, 0, 0))}


def revive(t):
    press = max(0, wave(2 * t))
    pose = {**crouched(48, 6, 6), **arms((-70, -8, 6 + 10 * (1 - press)), (-70, -8, 6 + 10 * (1 - press))),
            **trunk(40 + press * 12, head=(2, 0, 0))}
    return pose


# On the back: the whole body turns about the hips.
LYING = {'hips': (0, -70, 0), 'Bip001': (-88, 0, 0), **arms((8, 34, 14), (4, 28, 20)),
         'Bip001_L_Thigh': (-8, 0, -7), 'Bip001_L_Calf': (14, 0, 0), 'Bip001_R_Thigh': (-2, 0, 9), 'Bip001_R_Calf': (4, 0, 0),
         'Bip001_Head': (4, 18, 0)}
KNEES = {**crouched(36, -6), **arms((20, 20, 20), (26, 22, 14)), **trunk(-14, 10, head=(-16, 0, 0))}


def die():
    start = {**legs(STANDING, STANDING), **arms((0, 4, 8), (0, 4, 8)), **trunk()}
    return through((0, start), (.35, KNEES), (.75, LYING), (.84, {**LYING, 'hips': (0, -67, 0)}), (1, LYING))


def clips(male):
    prefix = 'M_' if male else 'F_'
    made = []
    for hands, holds in (('Barehand', False), ('Onehand', True)):
        made += [(f'{hands}_Stand', 2.6, stand(holds), True), (f'{hands}_Walk', 1.0, walk(holds), True),
                 (f'{hands}_Run', .62, run(holds), True)]
    made += [('Barehand_Attack', .7, punch(), False), ('Onehand_Attack', .8, thrust(), False),
             ('Barehand_Stand_Tired', 1.8, stand(False, 1), True), ('Barehand_Walk_Tired', 1.3, walk(False, 22, 9, tired=True), True),
             ('Barehand_Gather_Low', 1.2, gather, True), ('Barehand_Destroy', .9, swing_down(10), True),
             ('Barehand_DrinkRiver', 2.0, drink, True), ('Barehand_CPR', 1.2, revive, True),
             ('Barehand_Die', 1.2, die(), False), ('Barehand_CPR_Dead', 1.0, lambda t: LYING, True),
             ('Barehand_CPR_Stop', .8, lambda t: LYING, False)]
    return [Clip(prefix + name, length, pose, loops) for name, length, pose, loops in made]
