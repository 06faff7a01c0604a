"""Writes models as binary glTF. The game's space is left-handed, glTF's is not: x changes its sign on the way."""
import json
import math
import struct

from geometry import sub

FLOAT, USHORT, UBYTE, UINT = 5126, 5123, 5121, 5125


class Bone:
    """A named place in the rest pose, with the bones that hang on it. `at` is in the model's space; `turn` (degrees
    about x, y, z) serves bones that things are attached to."""

    def __init__(self, name, at, *children, turn=(0, 0, 0)):
        self.name, self.at, self.children, self.turn = name, at, children, turn

    def each(self, parent=None):
        yield self, parent
        for child in self.children:
            yield from child.each(self)


def quaternion(degrees):
    """Turned about z, then x, then y, as the game does; (x, y, z, w) in the game's space."""
    x, y, z = (math.radians(d) / 2 for d in degrees)
    qx, qy, qz = (math.sin(x), 0, 0, math.cos(x)), (0, math.sin(y), 0, math.cos(y)), (0, 0, math.sin(z), math.cos(z))
    return times(qy, times(qx, qz))


def times(a, b):
    return (a[3] * b[0] + a[0] * b[3] + a[1] * b[2] - a[2] * b[1], a[3] * b[1] - a[0] * b[2] + a[1] * b[3] + a[2] * b[0],
            a[3] * b[2] + a[0] * b[1] - a[1] * b[0] + a[2] * b[3], a[3] * b[3] - a[0] * b[0] - a[1] * b[1] - a[2] * b[2])


def flip_place(p):
    return (-p[0] + 0.0, p[1], p[2])


def flip_turn(q):
    return (q[0], -q[1], -q[2], q[3])


def turned(q, p):
    """The vector `p` turned by `q`."""
    x, y, z, _ = times(times(q, (*p, 0)), turned_back(q))
    return x, y, z


def turned_back(q):
    return (-q[0], -q[1], -q[2], q[3])


class Writer:
    def __init__(self):
        self.bytes = bytearray()
        self.json = {'asset': {'version': '2.0', 'generator': 'make-models'}, 'scene': 0, 'scenes': [{'nodes': []}],
                     'nodes': [], 'accessors': [], 'bufferViews': []}

    def accessor(self, rows, kind, form, bounds=False, normalized=False):
        width = {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4, 'MAT4': 16}[kind]
        letter = {FLOAT: 'f', USHORT: 'H', UBYTE: 'B', UINT: 'I'}[form]
        flat = [value for row in rows for value in (row if width > 1 else (row,))]
        while len(self.bytes) % 4:
            self.bytes.append(0)
        start = len(self.bytes)
        self.bytes += struct.pack(f'<{len(flat)}{letter}', *flat)
        self.json['bufferViews'].append({'buffer': 0, 'byteOffset': start, 'byteLength': len(self.bytes) - start})
        accessor = {'bufferView': len(self.json['bufferViews']) - 1, 'componentType': form, 'count': len(rows), 'type': kind}
        if normalized:
            accessor['normalized'] = True
        if bounds:
            columns = list(zip(*rows)) if width > 1 else [rows]
            accessor['min'], accessor['max'] = ([f32(f(column)) for column in columns] for f in (min, max))
        self.json['accessors'].append(accessor)
        return len(self.json['accessors']) - 1

    def node(self, **values):
        self.json['nodes'].append(values)
        return len(self.json['nodes']) - 1

    def write(self, path):
        while len(self.bytes) % 4:
            self.bytes.append(0)
        self.json['buffers'] = [{'byteLength': len(self.bytes)}]
        text = json.dumps(self.json, separators=(',', ':')).encode()
        text += b' ' * (-len(text) % 4)
        with open(path, 'wb') as file:
            file.write(struct.pack('<4sII', b'glTF', 2, 12 + 8 + len(text) + 8 + len(self.bytes)))
            file.write(struct.pack('<I4s', len(text), b'JSON') + text)
            file.write(struct.pack('<I4s', len(self.bytes), b'BIN\0') + self.bytes)


def f32(value):
    return struct.unpack('<f', struct.pack('<f', value))[0]


def parts_of(geometry, material):
    return geometry.parts(material) if hasattr(geometry, 'parts') else [(material, geometry)]


def write_model(path, meshes, skeleton=None, clips=(), material='LitSphere/Diffuse', empties=()):
    """`meshes` is a list of (node name, Geometry[, shader]). `skeleton` is a list of root bones, `clips` of
    animation.Clip, `empties` of bones that are only places."""
    writer = Writer()
    roots = writer.json['scenes'][0]['nodes']
    places, joints = {}, []

    def add_bones(bone, parent_at=(0, 0, 0), around=(0, 0, 0, 1)):
        values = {'name': bone.name, 'translation': flip_place(turned(turned_back(around), sub(bone.at, parent_at)))}
        if any(bone.turn):
            values['rotation'] = flip_turn(quaternion(bone.turn))
        index = writer.node(**values)
        turn = times(around, quaternion(bone.turn))
        places[bone.name] = (index, bone.at, turn)
        joints.append(index)
        children = [add_bones(child, bone.at, turn) for child in bone.children]
        if children:
            writer.json['nodes'][index]['children'] = children
        return index
    for bone in skeleton or ():
        roots.append(add_bones(bone))
    joint_of = {writer.json['nodes'][node]['name']: i for i, node in enumerate(joints)}

    if skeleton:
        inverse = []
        for node in joints:
            _, at, turn = places[writer.json['nodes'][node]['name']]
            back = turned_back(flip_turn(turn))
            columns = [turned(back, axis) for axis in ((1, 0, 0), (0, 1, 0), (0, 0, 1))]
            x, y, z = turned(back, flip_place(at))
            inverse.append((*columns[0], 0, *columns[1], 0, *columns[2], 0, -x, -y, -z, 1))
        writer.json['skins'] = [{'joints': joints, 'skeleton': roots[0],
                                 'inverseBindMatrices': writer.accessor(inverse, 'MAT4', FLOAT)}]

    writer.json['meshes'], writer.json['materials'] = [], []
    shaders = []
    for name, geometry, *shader in meshes:
        primitives = []
        for shader, part in parts_of(geometry, shader[0] if shader else material):
            if shader not in shaders:
                shaders.append(shader)
                writer.json['materials'].append({'name': shader})
            rows, indices = part.vertices(joint_of)
            attributes = {
                'POSITION': writer.accessor([flip_place(row[0]) for row in rows], 'VEC3', FLOAT, bounds=True),
                'NORMAL': writer.accessor([flip_place(row[1]) for row in rows], 'VEC3', FLOAT),
                'COLOR_0': writer.accessor([row[2] for row in rows], 'VEC4', UBYTE, normalized=True),
                'TEXCOORD_0': writer.accessor([row[3] for row in rows], 'VEC2', FLOAT)}
            if skeleton:
                padded = [list(row[4]) + [(0, 0)] * (4 - len(row[4])) for row in rows]
                attributes['JOINTS_0'] = writer.accessor([tuple(j for j, _ in row) for row in padded], 'VEC4', UBYTE)
                attributes['WEIGHTS_0'] = writer.accessor([tuple(w for _, w in row) for row in padded], 'VEC4', FLOAT)
            primitives.append({
                'attributes': attributes, 'indices': writer.accessor(indices[::-1], 'SCALAR', USHORT if len(rows) < 65536 else UINT),
                'material': shaders.index(shader)})
        node = {'name': name, 'mesh': len(writer.json['meshes'])}
        if skeleton:
            node['skin'] = 0
        writer.json['meshes'].append({'name': name, 'primitives': primitives})
        roots.append(writer.node(**node))
    for empty in empties:
        roots.append(writer.node(name=empty.name, translation=flip_place(empty.at)))

    if clips:
        writer.json['animations'] = []
    for clip in clips:
        animation = {'name': clip.name, 'channels': [], 'samplers': []}
        times_accessor = writer.accessor(clip.times, 'SCALAR', FLOAT, bounds=True)
        start_accessor = writer.accessor([0.0], 'SCALAR', FLOAT, bounds=True)
        for bone, turns in clip.turns.items():
            stays = all(turn == turns[0] for turn in turns)
            turns = [flip_turn(quaternion(turn)) for turn in (turns[:1] if stays else turns)]
            channel(writer, animation, start_accessor if stays else times_accessor, turns, 'VEC4', places[bone][0], 'rotation')
        for bone, moves in clip.moves.items():
            index = places[bone][0]
            start = writer.json['nodes'][index]['translation']
            moves = [tuple(a + b for a, b in zip(start, flip_place(move))) for move in moves]
            channel(writer, animation, times_accessor, moves, 'VEC3', index, 'translation')
        if clip.loops or clip.events:
            animation['extras'] = {'loop': clip.loops, 'events': clip.events}
        writer.json['animations'].append(animation)
    writer.write(path)


def channel(writer, animation, times_accessor, rows, kind, node, path):
    animation['samplers'].append({'input': times_accessor, 'output': writer.accessor(rows, kind, FLOAT)})
    animation['channels'].append({'sampler': len(animation['samplers']) - 1, 'target': {'node': node, 'path': path}})
