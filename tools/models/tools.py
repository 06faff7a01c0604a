"""What people hold: tools and weapons. Each points ahead, along z, while the arm hangs; its bone finds the hand."""
import math

from geometry import Geometry
from gltf import Bone

WOOD, BARK, STONE, EDGE, CORD, BONE, IRON = '#A9794B', '#7D563C', '#8E9498', '#C9D2D3', '#D9C79B', '#EFE6CF', '#6F7A84'
HANDS = {'R': (35, 74, 17), 'L': (-35, 74, 17)}


def handle(begin, end, width=2.8, colour=WOOD, hand='R'):
    g, (x, y, z) = Geometry(f'Attachment_{hand}H'), HANDS[hand]
    return g.tube([((x, y, z + begin), width), ((x, y, z + end), width)], colour, corners=5)


def axe(head=STONE, edge=EDGE):
    x, y, z = HANDS['R']
    g = handle(-26, 56)
    g.box(x, y + 2, z + 46, 7, 18, 14, head)
    g.box(x, y + 16, z + 46, 4, 12, 22, edge)
    return g.tube([((x, y, z + 37), 4), ((x, y, z + 42), 4)], CORD, corners=5)


def knife():
    x, y, z = HANDS['R']
    return handle(-8, 10, 2.6, BARK).tube([((x, y, z + 9), (4, 1.6)), ((x, y, z + 24), (4.4, 1.4)), ((x, y, z + 38), (.4, .4))], EDGE, corners=4)


def hammer():
    x, y, z = HANDS['R']
    g = handle(-20, 46)
    g.box(x, y, z + 44, 14, 32, 15, STONE, taper=.9)
    return g.tube([((x, y, z + 31), 4), ((x, y, z + 36), 4)], CORD, corners=5)


def pickaxe():
    x, y, z = HANDS['R']
    g = handle(-34, 62)
    for side in (-1, 1):
        g.tube([((x, y, z + 58), (5, 5)), ((x, y + side * 22, z + 54), (4, 4)), ((x, y + side * 42, z + 44), (.6, .6))], STONE, corners=5)
    return g.tube([((x, y, z + 52), 6), ((x, y, z + 64), 6)], CORD, corners=5)


def shovel():
    x, y, z = HANDS['R']
    g = handle(-46, 60)
    g.box(x, y, z + 74, 24, 3, 34, WOOD, taper=.9)
    return g.box(x, y, z + 92, 20, 2.4, 8, BARK)


def sickle():
    x, y, z = HANDS['R']
    g = handle(-14, 16, colour=BARK)
    arc = [(y + 26 * (1 - math.cos(a)), z + 16 + 26 * math.sin(a), 4.2 - a) for a in (0, .6, 1.2, 1.8, 2.4, 3.0)]
    return g.tube([((x, up, ahead), (1.4, width)) for up, ahead, width in arc], BONE, corners=4)


def club():
    x, y, z = HANDS['R']
    return handle(-16, 20, colour=BARK).tube([((x, y, z + 18), 3.4), ((x, y, z + 40), 6.5), ((x, y, z + 62), 8.5), ((x, y, z + 70), 5)], BARK, corners=6)


def rod():
    x, y, z = HANDS['R']
    g = handle(-24, 30)
    g.tube([((x, y, z + 30), 2.2), ((x, y + 10, z + 90), 1.5), ((x, y + 26, z + 140), .7)], WOOD, corners=4)
    return g.tube([((x, y + 26, z + 140), .4), ((x, y - 50, z + 142), .4)], EDGE, corners=3)


def torch():
    x, y, z = HANDS['R']
    g = handle(-18, 34, colour=BARK)
    return g.tube([((x, y, z + 32), 4), ((x, y, z + 44), 6), ((x, y, z + 54), 3)], '#F08A3C', corners=6)


def sling():
    """Hanging from the hand, a stone in it."""
    x, y, z = HANDS['R']
    g = Geometry('Attachment_RH')
    for side in (-1, 1):
        g.tube([((x, y, z), .8), ((x + side * 3, y, z + 40), .8)], CORD, corners=3)
    return g.blob(x, y, z + 43, 5, 5, 5, STONE, detail=0)


def bow():
    """Upright in the left hand; its string lies behind."""
    x, y, z = HANDS['L']
    g = Geometry('Attachment_LH')
    limbs = [(up, 16 * (up / 62) ** 2) for up in (-62, -44, -22, 0, 22, 44, 62)]
    g.tube([((x + up, y, z - back), 2.6 - abs(up) / 45) for up, back in limbs], WOOD, corners=5)
    return g.tube([((x - 62, y, z - 16), .5), ((x + 62, y, z - 16), .5)], CORD, corners=3)


RIGHT = [Bone('Attachment_RH', HANDS['R'], Bone('Weapon_Tip', (35, 74, 77)), turn=(0, 90, 0))]
LEFT = [Bone('Attachment_LH', HANDS['L'], Bone('Weapon_Tip', (-35, 74, 20)), turn=(0, 90, 0))]
TOOLS = {'stone_axe': (axe(), RIGHT), 'iron_axe': (axe(IRON, '#DCE3E6'), RIGHT), 'stone_knife': (knife(), RIGHT), 'stone_hammer': (hammer(), RIGHT),
         'stone_pickaxe': (pickaxe(), RIGHT), 'wooden_shovel': (shovel(), RIGHT), 'bone_sickle': (sickle(), RIGHT), 'wooden_club': (club(), RIGHT),
         'fishing_rod': (rod(), RIGHT), 'torch': (torch(), RIGHT), 'sling': (sling(), RIGHT), 'hunting_bow': (bow(), LEFT)}
