"""All motions of people, and when they are shown: the clips of the models, and the documents in resources/animation."""
import json
import os

import person
from animation import Clip, wave
from person import arms, legs, trunk

STANDING = {**legs((3, 0, 0), (-4, 0, 0), (0, -1, 0), 3), **arms((2, 5, 12), (2, 5, 10)), **trunk(1)}


class Motion:
    """`then` is what follows: a clip. A motion without a pose is a mix of others, by the direction of the steps."""

    def __init__(self, name, length, pose, *tags, loops=False, then=None, **more):
        self.name, self.length, self.pose, self.tags, self.loops, self.then, self.more = name, length, pose, tags, loops, then, more

    def document(self):
        entry = {'Clip': self.name, 'IsLoop': self.loops, 'Length': self.length}
        if self.tags:
            entry['Tag'] = '|'.join(self.tags)
        if self.then:
            entry['Transitions'] = [{'Clip': self.then, 'Conditions': [{'Type': 'OnFinished', 'Value': '0'}]}]
        return {**entry, **self.more}


def loop(name, length, pose, *tags, **more):
    return Motion(name, length, pose, *tags, loops=True, **more)


DIRECTIONS = {'F': (1, 0), 'R': (0, 1), 'B': (-1, 0), 'L': (0, -1)}
# How fighters move with each sort of weapon: those that are held alike share their steps.
FIGHTERS = {'Barehand': 'Barehand', 'Onehand': 'Onehand', 'Twohand': 'Onehand', 'Shield': 'Onehand', 'Lance': 'Onehand',
            'Chainsaw': 'Onehand', 'Bow': 'Bow', 'Crossbow': 'Bow', 'Sling': 'Barehand'}
STEPS = {'Barehand_BattleRun': person.battle_walk, 'Onehand_BattleRun': person.battle_walk_armed,
         'Bow_BattleRun': person.battle_walk_with_bow, 'Bow_Aim_Walk': person.aim_walk}
MIXES = {f'{weapon}_BattleRun': f'{held}_BattleRun' for weapon, held in FIGHTERS.items()}
MIXES |= {f'{weapon}_Walk': f'{held}_BattleRun' for weapon, held in FIGHTERS.items() if weapon not in ('Barehand', 'Onehand')}
MIXES |= {f'{weapon}_Aim_Walk': 'Bow_Aim_Walk' if held == 'Bow' else f'{held}_BattleRun' for weapon, held in FIGHTERS.items()}
SEATED, UP = person.ride(False)(0), STANDING

MOTIONS = [
    loop('Barehand_Stand', 2.6, person.stand(False)), loop('Onehand_Stand', 2.6, person.stand(True)),
    loop('Barehand_Stand_Tired', 1.8, person.stand(False, 1)),
    loop('Barehand_Run', .62, person.run(False), 'Run'), loop('Onehand_Run', .62, person.run(True), 'Run'),
    loop('Barehand_Walk', 1.0, person.walk(False), 'Run'), loop('Onehand_Walk', 1.0, person.walk(True), 'Run'),
    loop('Barehand_Walk_Tired', 1.3, person.walk(False, 22, 9, tired=True), 'Run'),
    loop('Barehand_Walk_Bush', .9, person.walk(False, 26, 30, 16), 'Run'),
    Motion('Jump', .8, person.jump(), 'Jump', 'Run', 'Irrevocable', 'BushResist'),
    loop('Barehand_Stand_Cold', 1.2, person.shiver), loop('Barehand_Stand_Hot', 2.2, person.fan),

    loop('Water_Swim', 1.4, person.swim, 'Run'), loop('Water_Idle', 1.8, person.tread), loop('WashBody', 1.6, person.wash),
    loop('Water_Wash', 1.6, person.wash_low), loop('Water_Gain', 2.0, person.draw_water),

    loop('Barehand_BattleStand', 1.4, person.battle_stand(False)), loop('Onehand_BattleStand', 1.4, person.battle_stand(True)),
    *(loop(f'{steps}_{name}', .8, pose(ahead, aside), 'Run') for steps, pose in STEPS.items() for name, (ahead, aside) in DIRECTIONS.items()),
    *(loop(mix, .8, None, 'Run') for mix in MIXES),
    Motion('Barehand_Attack', .7, person.punch(), 'Irrevocable', 'LookAtTarget'),
    Motion('Onehand_Attack', .8, person.thrust(), 'Irrevocable', 'LookAtTarget'),
    loop('Bow_Aim', 2.0, person.aim, 'LookAtTarget'), Motion('Bow_Attack', .6, person.shoot(), 'Irrevocable', 'LookAtTarget'),
    Motion('Sling_Attack', .8, person.throw(), 'Irrevocable', 'LookAtTarget'),
    Motion('Barehand_Damage', .5, person.hit()),
    Motion('Barehand_Damage_Blow_Begin', .6, person.blown_away(), 'Irrevocable', then='Barehand_Damage_Blow_Looping'),
    Motion('Barehand_Damage_Blow_Looping', .5, lambda t: person.ON_BACK, 'Irrevocable', then='Barehand_Damage_Blow_End'),
    Motion('Barehand_Damage_Blow_End', 1.1, person.get_up(person.ON_BACK), 'Irrevocable'),
    Motion('Prologue_Twohand_Attack_A', .9, person.chop(), 'Irrevocable', 'LookAtTarget'),
    Motion('Prologue_Twohand_AttackStrong', 1.3, person.chop(strong=True), 'Irrevocable', 'LookAtTarget'),
    Motion('Barehand_Dodge', .8, person.dodge(), 'Irrevocable'), Motion('Novice_Dodge', .8, person.roll(), 'Irrevocable', 'RootMotion'),
    Motion('Barehand_Die', 1.2, person.die(), 'Dead', then='Barehand_Dead'), loop('Barehand_Dead', 1.0, lambda t: person.FALLEN, 'Dead'),
    Motion('Barehand_GetUp', 1.4, person.get_up(person.FALLEN), 'Irrevocable'),
    loop('Barehand_CPR', 1.2, person.revive), loop('Barehand_CPR_Dead', 1.2, person.receive_cpr(person.TURNED_OVER), 'Dead'),
    Motion('Barehand_CPR_Stop', .8, person.between(person.receive_cpr(person.TURNED_OVER)(.125), person.TURNED_OVER), 'Dead', then='Barehand_Dead_OnBack'),
    loop('Barehand_Dead_OnBack', 1.0, lambda t: person.TURNED_OVER, 'Dead'),

    loop('Barehand_Gather_Low', 1.2, person.gather), loop('Barehand_Gather_High', 1.3, person.gather_high),
    loop('Barehand_Destroy', .9, person.swing_down(10)), loop('Onehand_Destroy', .9, person.swing_down()),
    loop('Twohand_Destroy', 1.1, person.swing_down(16)), loop('Barehand_DrinkRiver', 2.0, person.drink),
    loop('Onehand_Hammer', .8, person.hammer), loop('Craft_Sit', 1.8, person.weave),
    Motion('Craft_Success', 1.2, person.cheer()), Motion('Craft_Fail', 1.6, person.cry),
    loop('Farming_Gather', 1.2, person.gather), loop('Farming_Water', 1.6, person.water_plants),
    loop('Barehand_Eat', 1.0, person.eat),
    loop('Warp_Find', 2.4, person.search), Motion('Warp_Begin', 1.2, person.vanish(), 'Irrevocable'), Motion('Warp_End', 1.0, person.arrive(), 'Irrevocable'),
    loop('Occupy_Try', 1.6, person.claim), Motion('Occupy_Success', 1.6, person.triumph()),

    loop('Rest_Sit', 3.2, person.sit), loop('Rest_Sit_Chair', 3.2, person.sit_up), loop('Rest_Sleep', 3.6, person.sleep),

    Motion('Avatar_Greeting', 1.8, person.greet()), Motion('Avatar_Levelup', 1.4, person.cheer()), Motion('Avatar_Bow', 1.4, person.bow()),
    Motion('Avatar_Jump', .8, person.jump()), loop('Avatar_Dance', 1.2, person.dance), loop('Avatar_Crying', 1.8, person.cry),
    loop('Avatar_Speak', 2.0, person.speak), loop('Avatar_Laugh', 1.0, person.laugh), loop('Avatar_Ransack', 1.4, person.rummage),
    Motion('Avatar_Head_nod', 1.2, person.shake_head(12, 0)), Motion('Avatar_Head_shake', 1.4, person.shake_head(0, 24)),
    Motion('Avatar_Dress', 1.2, person.wash), loop('Play_Guitar_A', 1.6, person.play_guitar),
    loop('Play_Horn', 2.4, person.play_horn), loop('Play_Drum_A', 1.2, person.play_drum), loop('Play_Synth', 2.0, person.play_synth),

    Motion('Ride_Mount', .5, person.between(UP, SEATED), 'Riding', 'Irrevocable'),
    Motion('Ride_DisMount', .5, person.between(SEATED, UP), 'Irrevocable'),
    loop('Ride_Stand_Mount', 2.4, person.ride(False), 'Riding'), loop('Ride_Run_Mount', .8, person.ride(True), 'Riding', 'Run'),
    # A newcomer wakes up on the first beach.
    loop('Bike_Begin', 3.0, lambda t: {**person.ASHORE, 'Bip001_Spine1': (5 + wave(t) * 1.5, 0, 0)}, 'Irrevocable'),
    loop('Bike_CPR', 1.2, person.receive_cpr(person.ASHORE), 'Irrevocable'), Motion('Bike_Getup', 3.2, person.get_up(person.ASHORE), 'Irrevocable'),

    Motion('Ride_Whistle', 1.2, person.between(STANDING, {**STANDING, **arms((2, 6, 14), (-96, -6, 138))})),
    Motion('Ride_SendBack', 1.8, person.greet()),
]


def when(**conditions):
    return [{'Type': kind, 'Value': value} for kind, value in conditions.items()]


ARMED = 'ONEHAND|TWOHAND|SHIELD|LANCE|CHAINSAW'
# Of the clips of a state, the one with the most conditions that hold is shown.
STATES = {
    'Stand': [('Barehand_Stand', []), ('Onehand_Stand', when(Framework=ARMED)), ('Barehand_Stand_Tired', when(IsTired='true', StandState='Stand|Hot')),
              ('Barehand_Stand_Cold', when(StandState='Cold')), ('Barehand_Stand_Hot', when(StandState='Hot')),
              ('Barehand_BattleStand', when(StandState='BattleStand|HoldMode')),
              ('Onehand_BattleStand', when(StandState='BattleStand|HoldMode', Framework=ARMED)), ('Bow_Aim', when(StandState='BattleStand', Framework='BOW'))],
    'Run': [('Barehand_Run', []), ('Onehand_Run', when(Framework=ARMED)), ('Barehand_Walk_Bush', when(IsBushWhack='true', IsMoving='true')),
            ('Barehand_Walk_Tired', when(IsTired='true', IsMoving='true', IsRoadRunning='false')),
            ('Barehand_BattleRun', when(RunState='BattleRun|Aim|AimLoaded', IsMoving='true')),
            ('Onehand_BattleRun', when(RunState='BattleRun|Aim|AimLoaded', IsMoving='true', Framework=ARMED))],
    'Water_Swim': [('Water_Swim', when(IsSwimming='true')), ('Barehand_Walk_Bush', [])],
    'Water_Idle': [('Water_Idle', [])],
    'Rest': [('Rest_Sit', []), ('Rest_Sleep', when(IsSleep='true'))],
    'Die': [('Barehand_Die', [])],
    'Damage': [('Barehand_Damage', [])],
    'Blow_Begin': [('Barehand_Damage_Blow_Begin', [])],
    'Attack': [('Barehand_Attack', []), ('Onehand_Attack', when(Framework=ARMED)), ('Bow_Attack', when(Framework='BOW|CROSSBOW')),
               ('Sling_Attack', when(Framework='SLING'))],
}


def clips(male):
    prefix = 'M_' if male else 'F_'
    return [Clip(prefix + motion.name, motion.length, motion.pose, motion.loops) for motion in MOTIONS if motion.pose]


def blend_trees():
    order = list(DIRECTIONS)
    nodes = [{'Clip': '', 'Param': 90 * i} for i in range(len(order))]
    return [{'Name': mix, 'Parameter': 'DirAngle', 'ParamMin': 0, 'ParamMax': 360,
             'Clips': [{**node, 'Clip': f'{steps}_{name}'} for node, name in zip(nodes, order)]} for mix, steps in MIXES.items()]


def write_documents(folder):
    os.makedirs(folder, exist_ok=True)
    entries = {motion.name: motion.document() for motion in MOTIONS}
    states = [{'State': state, 'Clips': [{**entries[clip], 'Conditions': conditions} for clip, conditions in choices]}
              for state, choices in STATES.items()]
    levels = {'Irrevocable': 2, 'Jump': 2, 'Riding': 3, 'Dead': 4}
    for name, document in (('clips', list(entries.values())), ('states', states), ('blend_trees', blend_trees()), ('tag_levels', levels)):
        rows = [json.dumps(row) for row in document] if isinstance(document, list) else None
        text = '[\n  ' + ',\n  '.join(rows) + '\n]\n' if rows else json.dumps(document, indent=2) + '\n'
        with open(os.path.join(folder, f'player_{name}.json'), 'w') as file:
            file.write(text)
