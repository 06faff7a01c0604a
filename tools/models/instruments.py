"""What players make music with. Each hangs on the bones that hold it, as in person.py."""
from geometry import Dye, Geometry
from gltf import Bone


def held(side, name):
    """A hand, and in it what trembles."""
    x = 35 if side == 'R' else -35
    return Bone(f'Attachment_{side}H', (x, 74, 17), Bone(name, (x, 74, 17)), turn=(0, 90, 0))


CHEST = [Bone('Bip001_Spine1', (0, 106, 0), Bone('Strings', (6, 99, 24)))]

WOOD, LIGHT, DARK = Dye('#B9763F', 1), Dye('#E0B36C', 2), '#4A3426'


def guitar():
    """It hangs before the chest, its neck in the left hand."""
    g = Geometry('Bip001_Spine1')
    for x, r in ((16, 15), (-2, 11)):
        g.tube([((x, 96 - (x - 16) * .3, 15), r), ((x, 96 - (x - 16) * .3, 24), r)], WOOD, corners=8)
        g.tube([((x, 96 - (x - 16) * .3, 23.8), r - 2), ((x, 96 - (x - 16) * .3, 24.8), r - 2)], LIGHT, corners=8)
    g.tube([((4, 100, 24.5), 4), ((4, 100, 25.2), 4)], DARK, corners=8)
    g.tube([((-6, 103, 24), 2.6), ((-50, 117, 25), 2.2)], DARK, corners=4)
    g.tube([((-50, 117, 25), 4), ((-60, 120, 25), 3)], WOOD, corners=4)
    strings = Geometry('Strings')
    for offset in (-1.5, 0, 1.5):
        strings.tube([((16, 96 + offset, 26), .35), ((-52, 117.5 + offset, 27), .35)], '#E8E5DF', corners=3)
    return [('Guitar', g), ('Strings_Mesh', strings)]


def horn():
    """A horn of an animal, with a mouthpiece. The hand that holds it before the face is turned over."""
    g, (x, y, z) = Geometry('Horn'), (35, 74, 17)
    g.tube([((x, y, z + 16), 1.6), ((x, y, z), 2.6), ((x, y - 4, z - 16), 4.5), ((x, y - 14, z - 30), 8), ((x, y - 24, z - 36), 11)], LIGHT, corners=7)
    g.tube([((x, y, z - 3), 3.4), ((x, y, z + 3), 3.6)], WOOD, corners=7)
    return [('Horn_Mesh', g)]


def sticks():
    """One in each hand."""
    both = []
    for side, x in (('R', 35), ('L', -35)):
        g = Geometry(f'Stick_{side}')
        g.tube([((x, 74, 9), 1.3), ((x, 74, 48), 1.1)], LIGHT, corners=5)
        g.blob(x, 74, 50, 3, 3, 3.4, WOOD)
        both.append((f'Stick_{side}_Mesh', g))
    return both


# The model, its shape, its bones, and which of them tremble when it is struck.
INSTRUMENTS = [('instrument_guitar01.FBX', guitar, CHEST, ['Bip001_Spine1/Strings']),
               ('instrument_horn01.fbx', horn, [held('R', 'Horn')], ['Attachment_RH/Horn']),
               ('instrument_drumstick.fbx', sticks, [held('R', 'Stick_R'), held('L', 'Stick_L')],
                ['Attachment_RH/Stick_R', 'Attachment_LH/Stick_L'])]
