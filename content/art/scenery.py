"""Who and what floats in the night sky: shared by the pages before the mission board."""
from parts import *
from studio import LOOP

AIR = 'night', 7                                   # what the edges of all this mostly lie on
WAVE = 0, 8, 16, 8, 0, -7, -14, -7                 # degrees of the raised hand
TALK = .3, 1.1, .6, 1.2, .4, .9, .2, 1, .5, 1.2, .3, .8


def float_things(pool, places):
    """The thirteen things; each drifts around its place and leans a little, in its own time."""
    for i, ((x, y), kind) in enumerate(zip(places, THINGS)):
        a = pool.animation('SPR_FLOATTHING_%d' % i, LOOP)
        for step in range(48):
            t = 2 * math.pi * (step / 48 + i * .37)
            lean = (-10, 8, 0, 12, -6)[i % 5] + 4 * round(2 * math.sin(t))
            a.frame(at(26, 26, .8, thing(kind), lean), 140 + 11 * (i % 4), x=x - 26 + round(3 * math.cos(t)),
                    y=y - 26 + round(4 * math.sin(t)), box=(0, 0, 52, 52), ground=AIR)


def hover(pool, x, y, size):
    """The car rides on the air; its driver looks around."""
    a = pool.animation('SPR_CAR', LOOP)
    for step in range(64):
        t = 2 * math.pi * step / 32
        face = driver(3 if 20 <= step < 44 else -2, blink=step in (19, 44))
        a.frame(at(110, 80, size, car(face), -4), 110, x=x - 110, y=y - 80 + round(3 * math.sin(t)), box=(0, 0, 220, 160), ground=AIR)


def greet(pool, x, y, size, talk=0):
    """The guide waves, talks for so many milliseconds, rests, and waves again now and then."""
    a = pool.animation('SPR_BEARDEDGUY', LOOP)

    def pose(ms, wave=None, fall=0, mouth=1, blink=False, next='-'):
        arm = '' if wave is None else arm_wave(wave, fall)
        a.frame(at(x, y, size, guide(1, arm, mouth, blink)), ms, next, box=(0, 150, 270, 292), ground=AIR)

    for i in range(talk // 115):
        pose(115, WAVE[i % 8], mouth=TALK[i % len(TALK)], blink=i % 23 == 15)
    a.begin('REST')
    for wave in WAVE + WAVE + (0,):
        pose(115, wave)
    for fall in (.15, .4, .65, .85):
        pose(60, 0, fall)
    for ms in (2600, 3400, 2900):
        pose(ms)
        pose(130, blink=True)
    pose(2000)
    for fall in (.85, .65, .4, .15):
        pose(60, 0, fall)
    pose(60, 0, next='REST')
    a.end('REST')
