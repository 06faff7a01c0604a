"""People: one body, two sexes, and how they move. Which motion they show when, is in motions.py."""
import math

from animation import Clip, Leg, blend, smooth, step, through, wave
from geometry import Dye, Geometry, Own, Ring
from gltf import Bone

SKIN, BOOT, PANTS = Own('materials/people/skin'), '#5C4232', '#9A7A58'
NOSE, MOUTH, HAIR = Own('materials/people/skin', .42), Own('materials/people/skin', .26), Own('materials/people/hair')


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
                                     Bone('Bip001_Neck', (0, 137, 0), Bone('Bip001_Head', (0, 142, 1), Bone('Bip001_Lids', (0, 162, 16)))),
                                     arm('L', -1), arm('R', 1)))),
                      leg('L', -1), leg('R', 1)))]
LIDS_WAY = 9  # open, they are that deep in the head
SHUT = {'way:Bip001_Lids': (0, 0, LIDS_WAY * 1.2)}
PLACES = [Bone('Interaction_Point', (0, 100, 0)), Bone('Equipment', (0, 0, 0))]


def holes(cloth):
    """What is left of a sleeve or of a leg of trousers."""
    return lambda height, ring, side: SKIN if ring > 0 and side + ring * .5 > .6 else cloth


def body(male, skin=SKIN, shirt='#F3E6C8', vest='#3C6FA8', scarf='#FFC53D', pants=PANTS, boot=BOOT, hair=HAIR, style='traveller', torn=False, swings=False):
    """`style`: a traveller with his pack, a hunter in a long coat, somebody in a hoody, one of JOBS, or nothing but
    what is worn below: 'inner'. With `swings`, cloth hangs on the bones of SOFT."""
    shirt, vest, scarf = Dye(shirt, 1), Dye(vest, 2), Dye(scarf, 3)
    sleeve = holes(shirt) if torn else shirt
    pants = holes(pants) if torn else pants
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
               Ring((33 * broad, 106, 2), (7.5, 8.5), elbow)], sleeve, corners=6, ref=forward)
    half.tube([Ring((33 * broad, 108, 2), (6.5, 7), elbow), Ring((36 * broad, 84, 12), (5.5, 6), {fore: .6, hand: .4}),
               Ring((35 * broad, 73, 16), (6.5, 7.5), hand)], skin, corners=6, ref=forward)
    g.add(half)
    g.add(half, mirror=True)

    def coat(height, ring, side):
        if torn and (ring, side > 0) in ((1, True), (2, False)) and abs(side) > .3:
            return skin
        return boot if ring == 0 else shirt if height > .3 and abs(side) < .62 else vest
    waist = 18 if male else 16.5
    g.tube([Ring((0, 76, 0), (19, 14), 'Bip001_Pelvis'), Ring((0, 92, 0), (waist, 13.5), 'Bip001_Spine'),
            Ring((0, 112, 1), (22 * broad, 15), 'Bip001_Spine1'), Ring((0, 130, 0), (24 * broad, 14), 'Bip001_Spine2'),
            Ring((0, 138, 0), (12, 10), 'Bip001_Spine2')], coat, ref=forward)
    g.bone = 'Bip001_Spine2'
    g.tube([((0, 134, 0), (15, 14)), ((0, 143, 1), (13, 12))], scarf, ref=forward)
    if style in JOBS:
        work_clothes(g, style, vest, scarf)
    elif style != 'inner':
        end = 'Scarf_End' if swings else 'Bip001_Spine1'
        g.plate([(-8, 138, 13), (6, 138, 14), (2, 112, 20), (-8, 116, 18)], scarf, bones=('Bip001_Spine2', 'Bip001_Spine2', end, end))
    if style == 'traveller':  # his pack
        g.bone = 'Bip001_Spine1'
        g.box(0, 112, -22, 34, 40, 20, '#A8643C', taper=.86)
        g.tube([((-20, 136, -22), 7), ((20, 136, -22), 7)], '#D9C79B', corners=6, ref=forward)
        g.box(0, 106, -33, 20, 16, 6, '#8A4E30')
    elif style == 'hunter':  # the skirt of the coat, and a collar of fur
        hem = 'Coat_Skirt' if swings else 'Bip001_Pelvis'
        g.tube([Ring((0, 58, 0), (25, 21), {hem: .5, 'Bip001_R_Thigh': .25, 'Bip001_L_Thigh': .25}),
                Ring((0, 90, 0), (20, 15.5), 'Bip001_Pelvis')], vest, ref=forward)
        g.bone = 'Bip001_Spine2'
        g.tube([((0, 130, -1), (22, 18)), ((0, 141, -2), (19, 16))], '#D8CBB0', corners=9, ref=forward)

    # The head is larger than life, to be told apart from afar.
    head, hairs, lids = Geometry(), Geometry(), Geometry('Bip001_Lids')
    head.tube([((0, 141, 2), (11, 12)), ((0, 150, 3), (17, 18)), ((0, 166, 2), (19, 20)), ((0, 180, 0), (15, 16))], skin,
              ref=forward)
    for side in (-1, 1):
        head.box(side * 8, 159, 19.3, 5.5, 8, 2.4, '#2A211C', yaw=side * .4)  # they follow the curve of the face
        head.box(side * 8.3 - 1.1, 161, 20.3 + side * .45, 1.9, 2.4, .9, '#FFF6DC', yaw=side * .4)
        lids.box(side * 8, 159.4, 19.9 - LIDS_WAY, 7, 9.4, 2.4, skin, yaw=side * .4)
        lids.box(side * 8, 156, 20 - LIDS_WAY, 7, 1.8, 2.6, '#2A211C', yaw=side * .4)
    head.box(0, 154, 22, 5, 5, 5, NOSE)
    head.box(0, 147.6, 18.2, 8.5, 1.8, 3, MOUTH)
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
    if style == 'hoody':
        head.tube([((0, 144, -7), (17, 14)), ((0, 158, -6), (23, 20)), ((0, 174, -3), (23, 22)), ((0, 188, -4), (15, 15)), ((0, 193, -6), (4, 4))],
                  vest, ref=forward)
    g.bone = 'Bip001_Head'
    g.add(head, scale=1.2, y=-29).add(lids, scale=1.2, y=-29)
    hair_mesh = Geometry('Bip001_Head').add(hairs, scale=1.2, y=-29)
    return [('Body', g), ('Hair', hair_mesh)]


JOBS = ('engineer', 'officelook', 'school', 'farmer', 'waiter', 'soldier', 'house')


def work_clothes(g, job, vest, scarf):
    """What tells the clothes of a job from others, over the common shirt and vest."""
    leather, white, forward = '#7A4A2C', '#F4EEE0', (0, 0, 1)

    def apron(low):
        hips = {'Bip001_Pelvis': .5, 'Bip001_R_Thigh': .25, 'Bip001_L_Thigh': .25}
        g.plate([(-17, 94, 15.5), (17, 94, 15.5), (18, low, 21), (-18, low, 21)], white, bones=('Bip001_Pelvis', 'Bip001_Pelvis', hips, hips))
        g.tube([((0, 91, 0), (19.5, 15.5)), ((0, 95, 0), (19.5, 15.5))], white, ref=forward)

    g.bone = 'Bip001_Pelvis'
    if job == 'engineer':  # a belt full of tools, and bright stripes
        g.tube([((0, 86, 0), (20.5, 15.5)), ((0, 93, 0), (20, 15))], leather, ref=forward)
        for side in (-1, 1):
            g.box(side * 19, 81, 6, 8, 16, 12, leather, taper=1.1)
            g.box(side * 19, 92, 7, 3, 9, 3, '#C9D2D3')
    elif job == 'officelook':  # the skirt of the jacket
        g.tube([((0, 74, 0), (21.5, 16.5)), ((0, 92, 0), (19.5, 14.5))], vest, ref=forward)
    elif job == 'school':
        g.box(-25, 84, 0, 9, 24, 26, leather)
        g.box(-29.6, 88, 0, 1.5, 14, 24, '#A8643C')
    elif job == 'waiter':
        apron(50)
    elif job == 'soldier':
        g.tube([((0, 87, 0), (20.5, 15.5)), ((0, 93, 0), (20, 15))], '#4A4E34', ref=forward)
    elif job == 'house':
        apron(60)
        g.box(7, 78, 18.5, 13, 11, 2, scarf)

    g.bone = 'Bip001_Spine1'
    if job == 'engineer':
        for side in (-1, 1):
            g.box(side * 11, 116, 14.6, 4.5, 32, 3, scarf)
    elif job == 'officelook':
        g.box(0, 133, 14.4, 6, 5, 3, scarf)
        g.box(0, 118, 15.4, 6.5, 27, 2, scarf, taper=.6)
    elif job == 'school':
        g.plate([(13, 137, 13), (18, 134, 13), (-19, 93, 15), (-22, 98, 13)], leather)
        g.box(-5, 133, 14.8, 9, 7, 3, scarf, taper=.5)
        g.box(5, 133, 14.8, 9, 7, 3, scarf, taper=.5)
    elif job == 'farmer':  # dungarees
        g.box(0, 106, 14, 25, 27, 5, vest)
        g.box(0, 110, 17, 12, 9, 1.5, scarf)
        for side in (-1, 1):
            g.box(side * 10, 127, 13.2, 4.5, 19, 4, vest)
    elif job == 'waiter':
        for side in (-1, 1):
            g.box(side * 4.6, 135, 14.6, 7, 6, 3, scarf, taper=.7)
    elif job == 'soldier':
        for side in (-1, 1):
            g.box(side * 11, 104, 16, 12, 14, 7, '#6B7048', taper=.9)
            g.box(side * 11, 122, 14.4, 5, 22, 3, '#4A4E34')
        g.box(0, 112, -19, 32, 34, 14, '#5E6340', taper=.9)
    elif job == 'house':
        g.box(0, 108, 15, 22, 26, 3, white)


# Hair that swings: more bones on the head, each with the way to its tip, along its negative x axis. How stiff they are
# stands in the templates.
DOWN = (0, 0, 90)
SPINE = 'Bip001/Bip001_Pelvis/Bip001_Spine/Bip001_Spine1/Bip001_Spine2'
HEAD = SPINE + '/Bip001_Neck/Bip001_Head'
SCARF = (SPINE, Bone('Scarf_End', (0, 138, 14), turn=DOWN), {'Scarf_End': 26}, 35)
# What swings on costumes with that in their names: where it hangs, its bones with their lengths, and how far it turns.
SOFT = {'_hair_tail_': [(HEAD, Bone('Hair_Tail1', (0, 176, -29), Bone('Hair_Tail2', (0, 137, -44)), turn=DOWN),
                         {'Hair_Tail1': 38, 'Hair_Tail2': 28}, 50)],
        '_hair_long_': [(HEAD, Bone('Hair_Back', (0, 158, -20), turn=DOWN), {'Hair_Back': 55}, 25)],
        '_body_traveller_': [SCARF], '_body_hoody_': [SCARF],
        '_body_hunter_': [SCARF, ('Bip001/Bip001_Pelvis', Bone('Coat_Skirt', (0, 90, 0), turn=DOWN), {'Coat_Skirt': 34}, 20)]}


def soft_parts(costume):
    return next((parts for name, parts in SOFT.items() if name in costume), [])


def costume_skeleton(costume):
    parts = soft_parts(costume)

    def copy(bone):
        more = [soft for place, soft, _, _ in parts if place.endswith('/' + bone.name)]
        return Bone(bone.name, bone.at, *(copy(child) for child in bone.children), *more, turn=bone.turn)
    return [copy(bone) for bone in SKELETON]


def costume_components(costume):
    """What its template says beside the model."""
    bones = []
    for place, _, lengths, limit in soft_parts(costume):
        path = '@self/' + place
        for bone, length in lengths.items():
            path += '/' + bone
            bones.append({'Bone': path, 'Length': length, 'TipMass': 250, 'YawStiffness': 90, 'YawDamping': 7, 'PitchStiffness': 90,
                          'PitchDamping': 7, 'AngleLimit': limit})
    return {'JiggleBonesController': {'_jiggleBonesData': bones}} if bones else {}


def hair(style, below_hat=False):
    """One of HAIRS, or what is left of it below a hat."""
    forward, low = (0, 0, 1), [((0, 150, -9), (18, 13)), ((0, 162, -5), (21, 17)), ((0, 172, -2), (19, 18))]
    hairs = Geometry().tube(low if below_hat else [((0, 152, -9), (18, 13)), ((0, 166, -5), (21.5, 17)), ((0, 176, -1), (21, 20.5)),
                                                   ((0, 186, -2), (15, 15)), ((0, 190, -3), (6, 6))], HAIR, ref=forward)
    if style == 'short' and not below_hat:  # combed to one side
        hairs.tube([((-14, 177, 14), (5, 4)), ((-3, 183, 16), (9, 6)), ((11, 182, 14), (8, 6)), ((19, 174, 10), (3, 3))], HAIR, corners=6)
    if style == 'long':
        hairs.tube([Ring((0, 166, -14), (21, 12)), Ring((0, 146, -17), (23, 10), {'Bip001_Head': .5, 'Hair_Back': .5}),
                    Ring((0, 124, -20), (21, 8), 'Hair_Back'), Ring((0, 108, -20), (12, 3), 'Hair_Back')], HAIR, ref=forward)
        for side in (-1, 1):
            hairs.tube([((side * 17, 172, 8), (5, 6)), ((side * 20.5, 154, 8), (4.5, 6)), ((side * 20, 134, 6), (2, 2))], HAIR, corners=5, ref=forward)
    if style == 'bob':
        hairs.tube([((0, 140, -9), (22, 14)), ((0, 150, -8), (24.5, 17)), ((0, 164, -5), (23, 18))], HAIR, ref=forward)
    if style == 'tail':
        hairs.blob(0, 170, -22, 7, 7, 6, '#FFC53D', detail=0)
        hairs.tube([Ring((0, 171, -24), (5, 5), 'Hair_Tail1'), Ring((0, 160, -35), (9, 8), 'Hair_Tail1'),
                    Ring((0, 138, -37), (8, 7), {'Hair_Tail1': .4, 'Hair_Tail2': .6}), Ring((0, 116, -33), (1.5, 1.5), 'Hair_Tail2')], HAIR, corners=6, ref=forward)
    if style == 'curls':
        for ring, (y, wide, deep, count) in enumerate(((156, 20, 15, 7), (173, 20, 22, 9), (183, 13, 12, 6))[:1 if below_hat else 3]):
            for i in range(count):
                angle = (i + ring * .5) / count * math.tau
                x, z = math.sin(angle) * wide, math.cos(angle) * deep - 4
                if z < 6 or ring:
                    hairs.blob(x, y, z, 9, 8, 8, HAIR, seed=ring * 10 + i + 1, detail=0)
        if not below_hat:
            hairs.blob(0, 190, -3, 10, 7, 10, HAIR, detail=0)
    if style in ('long', 'bob', 'tail') and not below_hat:  # a fringe
        for x, y, z, width, length in ((-12, 175, 14, 9, 7), (-3, 179, 16, 9, 7), (7, 178, 16, 9, 6), (15, 172, 13, 7, 7)):
            hairs.tube([((x, y + 6, z - 5), (width * .6, 4)), ((x, y, z), (width, 4)), ((x - 2, y - length, z + 1), (width * .4, 1.5))], HAIR,
                       corners=5, ref=forward)
    return [('Hair', Geometry('Bip001_Head').add(hairs, scale=1.2, y=-29))]


HAIRS = {'m': ('short', 'long', 'tail', 'curls'), 'f': ('short', 'bob', 'long', 'tail', 'curls')}


def flat_hair(male):
    """What is left of the hair below a hat."""
    hairs = Geometry().tube([((0, 150, -9), (18, 13)), ((0, 162, -5), (21, 17)), ((0, 172, -2), (19, 18))], HAIR, ref=(0, 0, 1))
    if not male:
        hairs.tube([((0, 158, -20), (10, 8)), ((0, 138, -24), (8, 6)), ((0, 122, -22), (2, 2))], HAIR, corners=6, ref=(0, 0, 1))
    return [('Hair', Geometry('Bip001_Head').add(hairs, scale=1.2, y=-29))]


def straw_hat():
    hat, straw, band = Geometry(), Dye('#808080', 1), Dye('#808080', 2)
    hat.tube([((0, 172, -2), (38, 38)), ((0, 176, -2), (36, 36))], straw, corners=11, ref=(0, 0, 1))
    hat.tube([((0, 175, -2), (22, 21.5)), ((0, 181, -2), (21.5, 21))], band, corners=9, ref=(0, 0, 1))
    hat.tube([((0, 181, -2), (21, 20.5)), ((0, 193, -2), (15, 14.5))], straw, corners=9, ref=(0, 0, 1))
    return [('Head', Geometry('Bip001_Head').add(hat, scale=1.2, y=-29))]


def fur_hat():
    hat, fur, wool = Geometry(), Dye('#808080', 1), Dye('#808080', 2)
    hat.tube([((0, 166, -2), (24, 23.5)), ((0, 170, -2), (26, 25.5)), ((0, 178, -2), (25, 24.5)), ((0, 181, -2), (22, 21.5))], fur, corners=9, ref=(0, 0, 1))
    hat.tube([((0, 180, -2), (21.5, 21)), ((0, 192, -3), (16, 15.5)), ((0, 200, -4), (6, 6))], wool, corners=9, ref=(0, 0, 1))
    hat.blob(0, 203, -4, 7, 7, 7, fur, detail=1)
    return [('Head', Geometry('Bip001_Head').add(hat, scale=1.2, y=-29))]


def festival_mask():
    mask, wood, paint, plume = Geometry(), Dye('#808080', 1), Dye('#808080', 2), Dye('#808080', 3)
    mask.tube([((0, 153, 9), (17, 12)), ((0, 160, 9), (20, 13.5)), ((0, 171, 8), (19.5, 13)), ((0, 175, 8), (14, 10))], wood, corners=9, ref=(0, 0, 1))
    for side in (-1, 1):
        mask.box(side * 8, 165, 22, 8, 4.5, 3, '#241C18')
        mask.box(side * 9, 158, 22, 9, 2.5, 2.5, paint)
        mask.tube([((side * 6, 173, 18), 3.4), ((side * 12, 186, 17), 4.6), ((side * 19, 201, 12), .5)], plume, corners=4)
    mask.tube([((0, 173, 20), 4), ((0, 188, 19), 5), ((0, 208, 14), .5)], paint, corners=4)
    return [('Head', Geometry('Bip001_Head').add(mask, scale=1.2, y=-29))]


BEARDS = ('full', 'goatee', 'moustache')


def beard(style):
    g = Geometry()
    if style == 'full':
        g.tube([((0, 157, 12), (15, 10)), ((0, 147, 14), (13, 10)), ((0, 136, 15), (5, 5))], HAIR, corners=7, ref=(0, 0, 1))
    elif style == 'goatee':
        g.tube([((0, 147, 16), (6, 6)), ((0, 141, 18), (6.5, 5)), ((0, 132, 19), (2, 2))], HAIR, corners=6, ref=(0, 0, 1))
    if style != 'full':
        for side in (-1, 1):
            g.tube([((side * 1, 150.5, 22), (2.6, 2)), ((side * 7, 150, 21.5), (2.8, 2)), ((side * 13, 148 if style == 'goatee' else 153, 19), (.6, .6))],
                   HAIR, corners=5)
    return [('Beard', Geometry('Bip001_Head').add(g, scale=1.2, y=-29))]


def costumes():
    """All that people can wear: name, meshes."""
    grey = '#808080'
    for male, sex in ((True, 'm'), (False, 'f')):
        # The game tells a woman by the name of what she wears below.
        yield f'{"Male" if male else "Female"}_inner_01', body(male, shirt=grey, vest=grey, scarf=grey, pants=SKIN, boot=SKIN, style='inner')[:1]
        for style in ('hunter', 'hoody', *JOBS):
            yield f'{sex}_body_{style}_01', body(male, shirt=grey, vest=grey, scarf=grey, style=style, swings=True)[:1]
            if style != 'hunter':  # new players choose among these
                yield f'{sex}_body_{style}_torn_01', body(male, shirt=grey, vest=grey, scarf=grey, style=style, torn=True, swings=True)[:1]
        yield f'{sex}_body_traveller_01', body(male, swings=True)[:1]
        yield f'{sex}_hair_island_01', body(male)[1:]
        yield f'{sex}_hair_island_02', flat_hair(male)
        for style in HAIRS[sex]:
            yield f'{sex}_hair_{style}_01', hair(style)
            yield f'{sex}_hair_{style}_02', hair(style, below_hat=True)
    for style in BEARDS:
        yield f'm_beard_{style}_01', beard(style)
    yield 'u_head_straw_02', straw_hat()
    yield 'u_head_fur_02', fur_hat()
    yield 'u_head_mask_01', festival_mask()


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


def chop(strong=False):
    """Both hands on the axe: from the shoulder across, or from high above with the whole body."""
    rest = {**legs((16, 0, 0), (-14, 0, 0), (0, -8, 0), 5), **arms((-52, -10, 62), (-30, 12, 74)), **trunk(8, 14)}
    if strong:
        back = {**legs((8, 0, 0), (-20, 0, 0), (0, -4, -10), 6), **arms((-150, -12, 70), (-164, 10, 78)), **trunk(-22, 20)}
        leap = {**legs((26, 16, 0), (-24, 20, 30), (0, 18, 6), 6), **arms((-158, -12, 60), (-168, 10, 64)), **trunk(-18, 8)}
        hit = {**legs((34, 0, 0), (-28, 0, 30), (0, -34, 18), 6), **arms((-44, -12, 12), (-48, 4, 10)), **trunk(56, -8)}
        return through((0, rest), (.3, back), (.42, leap), (.54, hit), (.72, hit), (1, rest))
    back = {**legs((12, 0, 0), (-18, 0, 0), (0, -10, -8), 5), **arms((-96, -24, 58), (-70, 44, 96)), **trunk(0, 52)}
    hit = {**legs((28, 0, 0), (-24, 0, 26), (0, -18, 14), 5), **arms((-64, 18, 16), (-66, -22, 12)), **trunk(26, -44)}
    return through((0, rest), (.34, back), (.5, hit), (.64, hit), (1, rest))


def dodge():
    """A leap aside and back, low over the ground."""
    rest = {**legs((14, 0, 0), (-12, 0, 0), (0, -8, 0), 5), **arms((-44, 12, 84), (-36, 14, 92)), **trunk(10, 12)}
    low = {**crouched(34, -8, 16), **arms((-20, 40, 50), (-30, 30, 60)), **trunk(30, 18, -14)}
    away = {**legs((18, 26, 0), (-20, 18, 20), (0, 12, -16), 16), **arms((-60, 60, 30), (-40, 58, 30)), **trunk(14, 10, -26)}
    land = {**crouched(44, -4, 20), **arms((-40, 42, 40), (-10, 50, 20)), **trunk(40, -8, 10)}
    return through((0, rest), (.16, low), (.44, away), (.66, land), (1, rest))


def roll():
    """Head over heels, forward: it carries him away."""
    way, low = 260, 44
    curled = {**crouched(0), **arms((-70, 6, 104), (-70, 6, 104)), **trunk(78, head=(34, 0, 0)),
              'Bip001_L_Thigh': (-112, 0, -6), 'Bip001_L_Calf': (124, 0, 0), 'Bip001_R_Thigh': (-104, 0, 6), 'Bip001_R_Calf': (118, 0, 0)}

    def pose(t):
        curl = smooth(t / .26) * smooth((1 - t) / .26)
        over = smooth((t - .12) / .72)
        return {**blend(READY, curled, curl), 'hips': (0, -8 - (low - 22 * math.sin(over * math.pi)) * curl, way * smooth(t)),
                'Bip001': (360 * over, 0, 0)}
    return pose


def blown_away():
    """Off his feet and onto his back."""
    start = {**legs(STANDING, STANDING), **arms((0, 4, 8), (0, 4, 8)), **trunk()}
    up = {'hips': (0, 4, -14), 'Bip001': (-46, 0, 0), **arms((-80, 40, 20), (-80, 40, 20)), 'Bip001_L_Thigh': (-46, 0, -8),
          'Bip001_L_Calf': (30, 0, 0), 'Bip001_R_Thigh': (-34, 0, 8), 'Bip001_R_Calf': (20, 0, 0), **trunk(14)}
    return through((0, start), (.45, up), (.85, ON_BACK), (1, ON_BACK))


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


def limbs(left_arm, right_arm, left_leg, right_leg, foot):
    """Of somebody on the ground: turns of upper arm and forearm, thigh and calf."""
    parts = {f'Bip001_{side}_{part}': turn for side, arm, leg in (('L', left_arm, left_leg), ('R', right_arm, right_leg))
             for part, turn in zip(('UpperArm', 'Forearm', 'Thigh', 'Calf'), arm + leg)}
    return {**parts, 'Bip001_L_Foot': (foot, 0, 0), 'Bip001_R_Foot': (foot, 0, 0)}


# Lying, the whole body turns about the hips, and each limb reaches the ground.
ON_BACK = {'hips': (0, -69, 0), 'Bip001': (-90, 0, 0), **trunk(14, head=(10, 26, 0)),
           **limbs(((121, 0, -29), (59, 0, 0)), ((33, 0, 22), (-12, 0, 5)), ((-2, -60, -8), (-6, 0, 2)), ((-9, 60, 12), (-5, 0, -2)), 30)}
# Washed ashore: knees fallen to one side, a hand on the belly.
ASHORE = {**SHUT, 'hips': (0, -69, 0), 'Bip001': (-90, 0, 0), **trunk(14, head=(12, -32, 0)),
          **limbs(((25, 0, -22), (-81, 0, 57)), ((135, 0, 21), (48, 0, -14)), ((-32, 50, 13), (29, 0, 14)), ((-40, 60, 26), (44, 0, -18)), 26)}
# Dead: on the face, as he fell.
FALLEN = {**SHUT, 'hips': (0, -69, 0), 'Bip001': (90, 0, 0), **trunk(-12, head=(-12, 66, 6)),
          **limbs(((-124, 0, -22), (-15, 0, 33)), ((-23, 0, 26), (49, 0, 0)), ((-2, -20, 1), (-5, 0, -6)), ((-32, 40, 24), (46, 0, -31)), 62)}
# By who helps him: the chest is where he lay.
TURNED_OVER = {**ON_BACK, **SHUT, 'hips': (0, -69, -30), 'Bip001': (-90, 180, 0)}
ALL_FOURS = {'hips': (0, -40, -30), 'Bip001': (76, 0, 0), **trunk(0, head=(-40, 0, 0)),
             **limbs(((-82, 0, 0), (0, 0, 10)), ((-82, 0, 0), (0, 0, -10)), ((-78, 0, 0), (91, 0, 0)), ((-78, 0, 0), (91, 0, 0)), 50)}
ON_A_KNEE = {**legs((20, 0, 0), (-26, 0, 34), (0, -38, 0), 6), **arms((-50, 6, 20), (-20, 10, 30)), **trunk(40, head=(-16, 0, 0))}
KNEES = {**crouched(36, -6), **arms((20, 20, 20), (26, 22, 14)), **trunk(-14, 10, head=(-16, 0, 0))}
UPRIGHT = {**legs(STANDING, STANDING), **arms((0, 4, 8), (0, 4, 8)), **trunk()}


def receive_cpr(lying):
    bend, (nod, *turn) = lying['Bip001_Spine1'][0], lying['Bip001_Head']

    def pose(t):
        press = max(0, wave(2 * t))
        return {**lying, 'Bip001_Spine1': (bend - press * 5, 0, 0), 'Bip001_Head': (nod + press * 5, *turn)}
    return pose


def die():
    return through((0, UPRIGHT), (.34, KNEES), (.6, ALL_FOURS), (.82, FALLEN), (1, FALLEN))


def get_up(lying):
    """Who lies on his face pushes himself up; others sit up first."""
    return through((0, lying), (.34, ALL_FOURS if lying is FALLEN else SITTING), (.64, ON_A_KNEE), (1, UPRIGHT))


# --- In fights


def battle_stand(holds):
    def pose(t):
        breath = wave(t)
        ready = {**legs((16, 0, 0), (-14, 0, 0), (breath, -8 + breath * 1.6, 0), 5),
                 **arms((-44 - breath * 3, 12, 84), (-36 + breath * 3, 14, 92)), **trunk(10 + breath * 2, 12)}
        return holding(ready, 58) if holds else ready
    return pose


def battle_walk(ahead, aside, holds=False):
    """Steps of a fighter who keeps his eyes on somebody: `ahead` and `aside` from -1 to 1."""
    def pose(t):
        pose = {}
        hips = (wave(t) * 1.2, -9 - math.cos(t * 2 * math.tau) * 1.6, 0)
        for side, x, phase in (('L', -1, 0), ('R', 1, .5)):
            forward, lift, sole = step(t + phase, 24, 12, .56)
            thigh, calf, foot = LEG.reach(forward * ahead, lift, hips, sole * abs(ahead))
            pose[f'Bip001_{side}_Thigh'] = (thigh, 0, x * 6 + forward * aside * .7)
            pose[f'Bip001_{side}_Calf'] = (calf, 0, 0)
            pose[f'Bip001_{side}_Foot'] = (foot, 0, -x * 6 - forward * aside * .7)
        pose.update({'hips': hips, **arms((-44, 12, 84), (-36, 14, 92)), **trunk(11, 12 + wave(t) * 3)})
        return holding(pose, 58) if holds else pose
    return pose


def battle_walk_armed(ahead, aside):
    return battle_walk(ahead, aside, True)


def battle_walk_with_bow(ahead, aside):
    """The bow low in the left hand, the right one near its string."""
    steps = battle_walk(ahead, aside)
    return lambda t: {**steps(t), **arms((-34, 16, 22), (-26, 8, 84)), **trunk(10, 20 + wave(t) * 3)}


def aim_walk(ahead, aside):
    steps = battle_walk(ahead, aside)

    def pose(t):
        aiming = aim(t)
        return {**steps(t), **{bone: turn for bone, turn in aiming.items() if any(part in bone for part in ('arm', 'Arm', 'Spine', 'Head'))}}
    return pose


def throw():
    """A stone out of a sling: round above the head, then ahead."""
    back = {**legs((14, 0, 0), (-18, 0, 0), (0, -9, -6), 5), **arms((-60, 16, 30), (-150, 40, 70)), **trunk(-4, 38)}
    over = {**legs((18, 0, 0), (-18, 0, 10), (0, -8, 2), 5), **arms((-30, 20, 50), (-176, 4, 30)), **trunk(4, 4)}
    gone = {**legs((24, 0, 0), (-22, 0, 26), (0, -13, 12), 5), **arms((14, 22, 50), (-74, -10, 8)), **trunk(24, -34)}
    return through((0, READY), (.24, back), (.38, over), (.5, gone), (.66, gone), (1, READY))


def hit():
    start = {**legs((6, 0, 0), (-6, 0, 0), (0, -4, 0), 4), **arms((0, 8, 20), (0, 8, 20)), **trunk(4)}
    bent = {**legs((10, 0, 0), (-16, 0, 10), (0, -14, -9), 5), **arms((-30, 26, 70), (-24, 30, 74)),
            **trunk(34, 14, head=(10, 0, 0))}
    return through((0, start), (.25, bent), (.5, bent), (1, start))


def aim(t):
    """A bow drawn to the ear."""
    breath = wave(t) * .8
    return {**legs((18, 0, 0), (-16, 0, 0), (0, -6, 0), 6), **arms((-88 + breath, 10, 4), (-70 + breath, 40, 128)),
            **trunk(2, 34, head=(0, -30, 0))}


def shoot():
    return through((0, aim(0)), (.12, {**aim(0), **arms((-86, 12, 4), (-60, 62, 96))}), (.5, {**aim(0), **arms((-84, 12, 8), (-50, 56, 90))}),
                   (1, aim(0)))


# --- In water. The body lies deep in it: its hips are that much below the surface.


def swim(t):
    stroke = math.sin(t * math.tau)
    pull = smooth(.5 + .5 * math.cos(t * math.tau))
    kick = wave(2 * t) * 16
    return {'hips': (0, 26 + wave(2 * t) * 2, 0), 'Bip001': (66 + stroke * 4, 0, 0),
            **arms((-176 + pull * 92, 18 + 44 * (1 - pull), 12 + 40 * pull), (-176 + pull * 92, 18 + 44 * (1 - pull), 12 + 40 * pull)),
            'Bip001_L_Thigh': (10 + kick, 0, -6), 'Bip001_L_Calf': (14 - kick * .4, 0, 0), 'Bip001_L_Foot': (36, 0, 0),
            'Bip001_R_Thigh': (10 - kick, 0, 6), 'Bip001_R_Calf': (14 + kick * .4, 0, 0), 'Bip001_R_Foot': (36, 0, 0),
            'Bip001_Spine1': (-8, 0, 0), 'Bip001_Neck': (-24, 0, 0), 'Bip001_Head': (-26, 0, 0)}


def tread(t):
    """Upright in deep water."""
    def pedal(phase):
        return (-34 + wave(t + phase) * 22, 0, 0), (46 + wave(t + phase, .25) * 26, 0, 0)
    (left, left_knee), (right, right_knee) = pedal(0), pedal(.5)
    sweep = wave(t * 2)
    return {'hips': (0, wave(t) * 4, 0), 'Bip001': (8, 0, 0), 'Bip001_L_Thigh': left, 'Bip001_L_Calf': left_knee,
            'Bip001_R_Thigh': right, 'Bip001_R_Calf': right_knee, **arms((-30 + sweep * 16, 54, 22), (-30 - sweep * 16, 54, 22)),
            'Bip001_Head': (-6, 0, 0)}


def wash(t):
    rub = wave(2 * t)
    return {**legs((8, 0, 0), (-8, 0, 0), (0, -6, 0), 5), **arms((-96 + rub * 12, -8, 96), (-70 - rub * 14, -14, 118)),
            **trunk(16, rub * 5, head=(8, rub * 6, 0))}


def wash_low(t):
    """Water from the river over neck and arms."""
    up = smooth(wave(t) * .8 + .5)
    return {**crouched(34 - up * 10, 2), **arms((-64 - up * 50, -4, 24 + up * 90), (-60 - up * 62, -8, 20 + up * 104)),
            **trunk(44 - up * 26, wave(t, .2) * 8, head=(-6 + up * 14, 0, 0))}


def draw_water(t):
    """Something dipped in and lifted out."""
    up = smooth(wave(t) * .8 + .5)
    return {**crouched(44 - up * 18, 3), **arms((-66 + up * 14, 2, 14 + up * 46), (-74 + up * 12, 0, 10 + up * 52)),
            **trunk(50 - up * 26, -6, head=(-8, 0, 0))}


# --- At work


def gather_high(t):
    reach = wave(t) * .5 + .5
    return {**legs((6, 0, 0), (-6, 0, 0), (0, -2 + reach * 3, 2), 4),
            **arms((-132 - reach * 26, 8, 26 - reach * 16), (-158 + reach * 26, 8, 10 + reach * 16)),
            **trunk(-6, wave(t) * 6, head=(-22, 0, 0))}


def hammer(t):
    """On the knees, a tool going up and down."""
    up = smooth(.5 + .5 * wave(t)) if t < .6 else smooth(.5 + .5 * wave(t))
    return {**crouched(50, 4, 8), **arms((-58, -4, 34), (-60 - up * 66, 6, 46 + up * 40)),
            **trunk(34 - up * 14, -8, head=(4, 0, 0))}


def weave(t):
    """Sitting, both hands busy."""
    busy = wave(2 * t)
    return {**SITTING, **arms((-52 + busy * 9, -6, 74 - busy * 12), (-52 - busy * 9, -6, 74 + busy * 12)),
            **trunk(18 + wave(t) * 2, head=(14, wave(t) * 5, 0))}


def water_plants(t):
    pour = smooth(.5 + .5 * wave(t))
    return {**legs((14, 0, 0), (-10, 0, 0), (0, -10, 2), 5), **arms((-58, 4, 30), (-62 - pour * 8, 0, 40 - pour * 18)),
            **trunk(22 + pour * 5, 4, head=(6, 0, 0))}


def search(t):
    """A hand above the eyes."""
    look = wave(t)
    return {**legs((4, 0, 0), (-4, 0, 0), (look * 2, -2, 0), 4), **arms((4, 6, 14), (-112, 18, 118)),
            **trunk(2, look * 26, head=(-4, look * 14, 0))}


def eat(t):
    bite = smooth(.5 + .5 * wave(t))
    return {**legs((4, 0, 0), (-4, 0, 0), (0, -2, 0), 4), **arms((-36, 2, 92), (-52 - bite * 12, -8, 106 + bite * 24)),
            **trunk(4, head=(8 - bite * 10 + wave(3 * t) * 2, 0, 0))}


def rummage(t):
    """Both hands in a bag on the ground."""
    dig = wave(2 * t)
    return {**crouched(44, 2, 4), **arms((-58 + dig * 14, 4, 30 - dig * 16), (-58 - dig * 14, 4, 30 + dig * 16)),
            **trunk(44, dig * 8, head=(6, -dig * 4, 0))}


# --- Through a warphole

GATHERED = {**legs((4, 0, 14), (-4, 0, 14), (0, -30, 0), 4), **arms((-70, -16, 118), (-70, -16, 118)), **trunk(38, head=(20, 0, 0))}
STRETCHED = {**legs((0, 0, 34), (0, 0, 34), (0, 30, 0), 2), **arms((-172, 4, 4), (-172, 4, 4)), **trunk(-8, head=(-14, 0, 0))}


def vanish():
    return through((0, {**legs(STANDING, STANDING), **arms((0, 4, 8), (0, 4, 8)), **trunk()}), (.45, GATHERED), (.8, STRETCHED), (1, STRETCHED))


def arrive():
    end = {**legs((3, 0, 0), (-4, 0, 0), (0, -1, 0), 3), **arms((2, 5, 12), (2, 5, 10)), **trunk(1)}
    return through((0, STRETCHED), (.3, GATHERED), (.5, GATHERED), (1, end))


def claim(t):
    """Both hands against the air above a warphole, which pushes back."""
    push, tremble = wave(t), wave(5 * t)
    return {**legs((20, 0, 0), (-18, 0, 6), (0, -12 - push * 3, 2 + push * 3), 8),
            **arms((-88 + push * 4 + tremble, 10, 26 - push * 12), (-88 + push * 4 - tremble, 10, 26 - push * 12)),
            **trunk(14 + push * 4, tremble * .6, head=(-10, 0, 0))}


def triumph():
    """A fist into the air."""
    start = {**legs((3, 0, 0), (-4, 0, 0), (0, -1, 0), 3), **arms((2, 5, 12), (2, 5, 10)), **trunk(1)}
    low = {**crouched(18, 0, 8), **arms((6, 10, 40), (24, 14, 112)), **trunk(14, 16)}
    high = {**legs((6, 0, 0), (-6, 0, 0), (0, 0, 0), 8), **arms((8, 16, 62), (-166, 8, 8)), **trunk(-6, -10, head=(-14, 0, 0))}
    return through((0, start), (.2, low), (.36, high), (.46, {**high, **arms((8, 16, 62), (-150, 8, 34))}), (.56, high), (.8, high), (1, start))


# --- At rest

SITTING = legs((52, 0, 0), (44, 0, 0), (0, -71, -10), 14)  # on the ground, knees up


def sit(t):
    breath = wave(t)
    return {**SITTING, **arms((-40 - breath, 8, 26), (-36 - breath, 10, 30)), **trunk(8 + breath * 1.6, wave(t, .3) * 4)}


def sit_up(t):
    """On a seat, which is where the ground is for those who sit on that: knees bent over its edge, leaning back."""
    breath = wave(t)
    return {'hips': (0, -71, 0), 'Bip001_L_Thigh': (-82, 0, -9), 'Bip001_L_Calf': (74, 0, 0), 'Bip001_L_Foot': (8, 0, 0),
            'Bip001_R_Thigh': (-78, 0, 7), 'Bip001_R_Calf': (88, 0, 0), 'Bip001_R_Foot': (-10, 0, 0),
            **arms((-20 - breath, 2, 30), (-16 - breath, 3, 34)), **trunk(-10 + breath * 1.6, wave(t, .3) * 4)}


def sleep(t):
    """On his side, a hand below the cheek."""
    breath = wave(t)
    return {**SHUT, 'hips': (8, -58, 0), 'Bip001': (0, -90, 88), **trunk(12 + breath * 1.5, 0, -3, head=(12 - breath, 0, -4)),
            **limbs(((-78, 0, 36), (-88, 0, 17)), ((-68 - breath, 0, -51), (6, 0, -13)), ((-46, 0, 0), (96, 0, 0)), ((-69, 0, -21), (100, 0, -13)), 20)}


def shiver(t):
    """Arms about the body, in the cold."""
    shake = wave(4 * t) * 1.4
    return {**legs((2, 0, 0), (-2, 0, 0), (shake, -5, 0), 1), **arms((-42, -20 + shake, 112), (-36, -22 - shake, 120)),
            **trunk(16 + shake, head=(10 + shake, 0, 0))}


def fan(t):
    """A hand for a fan, in the heat."""
    air = wave(3 * t)
    return {**legs((4, 0, 0), (-4, 0, 0), (wave(t) * 2, -4, 0), 4), **arms((4, 8, 14), (-58 + air * 4, 2, 112 + air * 16)),
            **trunk(9 + wave(t) * 2, head=(-10, wave(t) * 6, 6))}


# --- To others


def greet():
    start = {**legs((3, 0, 0), (-4, 0, 0), (0, -1, 0), 3), **arms((2, 5, 12), (2, 5, 10)), **trunk(1)}

    def waving(lean):
        return {**start, **arms((2, 6, 14), (-150, 24 + lean, 26)), **trunk(-3, -6, lean * .15, head=(-4, 4, lean * .2))}
    return through((0, start), (.2, waving(0)), (.34, waving(26)), (.48, waving(-14)), (.62, waving(26)), (.78, waving(-4)), (1, start))


def cheer():
    start = {**legs((3, 0, 0), (-3, 0, 0), (0, -2, 0), 4), **arms((2, 6, 14), (2, 6, 14)), **trunk(2)}
    low = {**crouched(22, 0, 6), **arms((20, 10, 60), (20, 10, 60)), **trunk(18)}
    high = {**legs((2, 0, 30), (-6, 4, 40), (0, 34, 0), 8), **arms((-164, 20, 12), (-164, 20, 12)), **trunk(-10, head=(-12, 0, 0))}
    return through((0, start), (.2, low), (.42, high), (.6, low), (.8, {**start, **arms((-160, 26, 16), (-160, 26, 16))}), (1, start))


def speak(t):
    """Hands that tell half of it."""
    left, right = wave(t), wave(t, .35)
    return {**legs((4, 0, 0), (-4, 0, 0), (left, -2, 0), 4), **arms((-26 - left * 12, 10, 74 + left * 12), (-30 - right * 16, 12, 70 + right * 16)),
            **trunk(3, left * 5, head=(-3 + wave(2 * t) * 4, left * 6, 0))}


def laugh(t):
    shake = abs(wave(2 * t))
    return {**legs((4, 0, 0), (-4, 0, 0), (0, -4 - shake * 2, -2), 4), **arms((-30, -14, 104), (-26, -16, 110)),
            **trunk(-8 + shake * 6, head=(-20 + shake * 6, 0, 0))}


def shake_head(nod, turn):
    """Yes or no."""
    still = {**legs((3, 0, 0), (-4, 0, 0), (0, -1, 0), 3), **arms((2, 5, 12), (2, 5, 10))}

    def pose(t):
        share = math.sin(t * math.pi) * wave(2 * t)
        return {**still, **trunk(1, head=(-1 + abs(share) * nod * 1.6, share * turn, 0))}
    return pose


def dance(t):
    beat, side = abs(math.sin(t * 2 * math.tau)), wave(t)
    return {**legs((side * 10, max(0, side) * 10, 0), (-side * 10, max(0, -side) * 10, 0), (side * 9, -8 - beat * 7, 0), 8),
            **arms((-70 - side * 60, 26, 70), (-70 + side * 60, 26, 70)), **trunk(6, side * 20, side * 10, head=(0, -side * 12, side * 8))}


def bow():
    start = {**legs(STANDING, STANDING), **arms((2, 4, 8), (2, 4, 8)), **trunk()}
    low = {**legs(STANDING, STANDING, (0, -2, -8)), **arms((-26, 2, 10), (-26, 2, 10)), **trunk(56, head=(16, 0, 0))}
    return through((0, start), (.4, low), (.62, low), (1, start))


def cry(t):
    sob = wave(3 * t)
    return {**crouched(30 + sob * 1.5, -2, 4), **arms((-88, -16, 128), (-88, -16, 128)), **trunk(34 + sob * 3, head=(22 + sob * 3, 0, 0))}


def jump():
    start = {**legs((6, 0, 0), (-6, 0, 0), (0, -3, 0), 4), **arms((4, 8, 24), (4, 8, 24)), **trunk(4)}
    low = {**crouched(30, 2, 8), **arms((44, 12, 26), (44, 12, 26)), **trunk(28)}
    high = {**legs((22, 22, 10), (-18, 14, 36), (0, 74, 0), 5), **arms((-112, 22, 34), (-100, 24, 40)), **trunk(10)}
    land = {**crouched(26, 2, 10), **arms((-30, 26, 30), (-30, 26, 30)), **trunk(22)}
    return through((0, start), (.18, low), (.5, high), (.8, land), (1, start))


def play_guitar(t):
    strum = wave(4 * t)
    return {**legs((8, 0, 0), (-6, 0, 0), (wave(t) * 3, -4 + wave(2 * t), 0), 5), **arms((-62, 34, 78), (-30 + strum * 12, 8, 84)),
            **trunk(8, wave(t) * 8, wave(t) * 3, head=(8, -10, 0))}


def play_horn(t):
    """The mouthpiece at the lips, both hands on the horn; trunk and head breathe as one."""
    breath = wave(t)
    return {**legs((8, 0, 0), (-6, 0, 0), (0, -3 + breath, 0), 5), **trunk(-4 - breath * 3, wave(t) * 4, 0, head=(-10, 0, 0)),
            'Bip001_R_UpperArm': (-63, -33, 5), 'Bip001_R_Forearm': (-49, -30, 0), 'Bip001_R_Hand': (-13, -5, 38),
            'Bip001_L_UpperArm': (-65, 8, 22), 'Bip001_L_Forearm': (-19, -3, 0)}


def play_drum(t):
    left, right = wave(2 * t), wave(2 * t + .5)
    return {**legs((10, 0, 0), (-8, 0, 0), (0, -6 + wave(4 * t), 0), 7), **arms((-42 + left * 14, 12, 62 + left * 18), (-42 + right * 14, 12, 62 + right * 18)),
            **trunk(12, wave(t) * 5, wave(t) * 3, head=(6 + wave(4 * t) * 5, 0, 0))}


def play_synth(t):
    left, right, walk = wave(3 * t), wave(3 * t + .4), wave(t)
    return {**legs((5, 0, 0), (-5, 0, 0), (walk * 3, -4, 0), 6), **arms((-48 + left * 7, 10 + walk * 14, 58 + left * 10), (-48 + right * 7, 10 - walk * 14, 58 + right * 10)),
            **trunk(10, walk * 12, walk * 3, head=(10, 0, 0))}


# --- On somebody's back


def ride(speed):
    def pose(t):
        bob = wave(2 * t if speed else t) * (5 if speed else 1)
        return {'hips': (0, bob, 0), 'Bip001_L_Thigh': (-62, 0, -34), 'Bip001_L_Calf': (66, 0, 0), 'Bip001_L_Foot': (-8, 0, 0),
                'Bip001_R_Thigh': (-62, 0, 34), 'Bip001_R_Calf': (66, 0, 0), 'Bip001_R_Foot': (-8, 0, 0),
                **arms((-48 + bob, 6, 42), (-48 + bob, 6, 42)), **trunk((16 if speed else 4) - bob * .6)}
    return pose


def between(start, end):
    """The way from one pose to another."""
    return through((0, start), (1, end))
