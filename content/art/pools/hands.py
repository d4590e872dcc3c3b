"""The hands that show how a key is struck, in three skin tones: pools HAND0, HAND1 and HAND2.

Each hand is one animation. It rests at HOME_POSITION. HIT_<key> moves a finger to the key, PRESS_<key>
and RELEASE_<key> are the moments at which the key on the screen goes down and up, and the finger
returns. DEMO_SHIFT strikes the Shift key and keeps it down.
"""
import concurrent.futures
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from lesson_parts import *                         # noqa: E402
from studio import Pool                            # noqa: E402

TONES = 'skinA', 'skinB', 'skinC'
BOX = {'L': (0, 150, 330, 261), 'R': (230, 150, 400, 261)}     # the bar at the bottom stays free
LIFT = 7                                           # a finger rises between two keys
# How far the finger has come, how high it is lifted, and how long that lasts.
GO = (.3, .8, 45), (.78, .9, 45), (1, .5, 40)
BACK_HOME = (1, .5, 50), (.78, .9, 45), (.3, .8, 45), (0, -.3, 60)
STRIKE = 150
HOLD_SHIFT = 260                                   # the other hand strikes its key meanwhile


def pose(job):
    """The drawing of a hand on its way to a key; no key: at home."""
    side, k, way, lift = job
    if not k:
        return hand(side, skin=TONES[0])
    f = finger(k, side)[1]
    (x, y), (tx, ty) = rest(side, f), aim(k)
    return hand(side, {f: (x + (tx - x) * way, y + (ty - y) * way - lift * LIFT)}, TONES[0])


def in_tone(svg, skin):
    for i in (8, 9, 14, 16):
        svg = svg.replace(C(TONES[0], i), C(skin, i))
    return svg


def keys_of(side):
    return [(name, k) for name, k in NAMED.items() if finger(k, side)[0] == side]


def steps(side):
    """The sections of one hand: label, then (pose, milliseconds)."""
    for name, k in keys_of(side):
        way = lambda path: [((side, k, *at_[:2]), at_[2]) for at_ in path]
        down = [((side, k, 1, -.3), HOLD_SHIFT if 'SHIFT' in name else STRIKE)]
        yield name, way(GO), down, way(BACK_HOME)


POSES = [('L', '', 0, 0), ('R', '', 0, 0)]
POSES += [p for side in 'LR' for _, *parts in steps(side) for part in parts for p, _ in part]
POSES = list(dict.fromkeys(POSES))


def build(drawn, tone):
    pool = Pool('HAND%d' % tone, size=(640, 442))
    for side, name in (('L', 'LEFT'), ('R', 'RIGHT')):
        a = pool.animation(name + '_HAND')
        show = lambda p, ms, next='-': a.frame(in_tone(drawn[p], TONES[tone]), ms, next, box=BOX[side])
        a.begin('HOME_POSITION')
        show((side, '', 0, 0), 1000, 'HOME_POSITION')
        a.end('HOME_POSITION')
        a.begin('MOVING')
        for key, go, down, back in steps(side):
            for label, part in (('HIT_', go), ('PRESS_', down), ('RELEASE_', back)):
                a.begin(label + key)
                for p, ms in part:
                    show(p, ms, 'HOME_POSITION' if p is back[-1][0] else '-')
                a.end(label + key)
            if 'SHIFT' in key:
                a.begin('DEMO_SHIFT')
                for p, ms in go:
                    show(p, ms * 2)
                a.begin('PRESS_HOLD_SHIFT')
                show(down[0][0], 1000, 'PRESS_HOLD_SHIFT')
                a.end('PRESS_HOLD_SHIFT', 'DEMO_SHIFT')
        a.end('MOVING')
    pool.save()


if __name__ == '__main__':
    with concurrent.futures.ProcessPoolExecutor() as workers:
        drawn = dict(zip(POSES, workers.map(pose, POSES, chunksize=8)))
    for tone in range(3):
        build(drawn, tone)
