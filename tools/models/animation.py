"""Clips from functions that say how a body stands at a moment.

A pose is a dictionary from bones to turns about (x, y, z) in degrees, with the hips' way from their rest under 'hips'
and the way of any other bone under 'way:' and its name.
About x, a positive turn bends the trunk forward and swings a hanging limb back; about y it looks to the right; about z
it lifts the right arm away from the body."""
import math
from copy import copy

FRAMES = 24  # poses a second


class Clip:
    def __init__(self, name, length, pose, loops=False, events=(), root='Bip001'):
        self.name, self.loops = name, loops
        self.events = [{'time': time, 'operation': operation, 'text': text} for time, operation, text in events]
        count = max(2, round(length * FRAMES) + 1)
        self.times = [length * i / (count - 1) for i in range(count)]
        poses = [pose(time / length) for time in self.times]
        if loops:
            poses[-1] = poses[0]
        # A bone that one pose names rests in the others.
        keys = {name for pose in poses for name in pose} - {'hips'}
        names = sorted(key for key in keys if not key.startswith('way:'))
        self.turns = {name: [pose.get(name, (0, 0, 0)) for pose in poses] for name in names}
        self.moves = {root: [pose.get('hips', (0, 0, 0)) for pose in poses]}
        for key in sorted(keys - set(names)):
            self.moves[key[4:]] = [pose.get(key, (0, 0, 0)) for pose in poses]

    def named(self, name):
        other = copy(self)
        other.name = name
        return other


def smooth(t):
    t = max(0, min(1, t))
    return t * t * (3 - 2 * t)


def blend(a, b, share):
    rest = (0, 0, 0)
    return {name: tuple(x + (y - x) * share for x, y in zip(a.get(name, rest), b.get(name, rest)))
            for name in {**a, **b}}


def through(*keys):
    """A pose function that passes smoothly through (share of the clip, pose)."""
    def pose(t):
        for (start, a), (end, b) in zip(keys, keys[1:]):
            if t <= end:
                return blend(a, b, smooth((t - start) / (end - start)))
        return keys[-1][1]
    return pose


def wave(t, phase=0.0):
    return math.sin((t + phase) * math.tau)


class Leg:
    """Finds the turns of a leg whose foot has to be somewhere: hip, knee and ankle as (height, forward)."""

    def __init__(self, hip, knee, ankle):
        self.hip, self.ankle = hip, ankle
        self.upper = math.dist(hip, knee)
        self.lower = math.dist(knee, ankle)
        self.upper_rest = math.atan2(knee[1] - hip[1], hip[0] - knee[0])
        self.lower_rest = math.atan2(ankle[1] - knee[1], knee[0] - ankle[0])

    def reach(self, forward, lift, hips=(0, 0, 0), sole=0.0, bends_back=False):
        """The turns of thigh, calf and foot about x when the ankle is that far ahead of and above its rest."""
        down = self.hip[0] + hips[1] - self.ankle[0] - lift
        ahead = self.ankle[1] + forward - self.hip[1] - hips[2]
        distance = min(math.hypot(down, ahead), (self.upper + self.lower) * .999)
        direction = math.atan2(ahead, down)
        knee = math.acos(max(-1, min(1, (self.upper ** 2 + self.lower ** 2 - distance ** 2) / (2 * self.upper * self.lower))))
        thigh = math.acos(max(-1, min(1, (self.upper ** 2 + distance ** 2 - self.lower ** 2) / (2 * self.upper * distance))))
        side = -1 if bends_back else 1
        upper = direction + side * thigh
        lower = upper - side * (math.pi - knee)
        turn_upper = -math.degrees(upper - self.upper_rest)
        turn_lower = -math.degrees(lower - self.lower_rest) - turn_upper
        return turn_upper, turn_lower, sole - turn_upper - turn_lower


def step(t, stride, height, ground=.5):
    """Where a walking foot is: on the ground it goes back evenly, then it swings forward. (forward, lift, sole)"""
    t %= 1
    if t < ground:
        return stride * (1 - 2 * t / ground), 0, 0
    swing = (t - ground) / (1 - ground)
    return stride * (2 * smooth(swing) - 1), height * math.sin(swing * math.pi) ** 1.3, 34 * math.sin(swing * math.pi * 1.5) * (1 - swing)
