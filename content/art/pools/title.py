"""The first seconds: the sign (pool SPLASH), and the flight that writes the name (pool TITLE).

On the title page the program draws dark blue streaks and balls above SPR_ANIM_0 and below the others.
They fly out from (320, 180), so that ground is the darkest of the night.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from scenery import *                              # noqa: E402
from studio import Pool                            # noqa: E402

# ---------- splash: the home key is struck, and light spreads ----------
pool = Pool('SPLASH', size=(640, 442), background='<rect width="640" height="442" fill="%s"/>' % N(1))
KEY_Y = 186


def home_key(down, lit):
    """The sign, 132 wide; it sinks by up to 12."""
    o = ''.join(f(rr(320 - 66 - r, KEY_Y - 66 - r + 6, 132 + 2 * r, 138 + 2 * r, 34 + r * .7), N(c)) for r, c in lit)
    o += f(rr(254, KEY_Y - 66 + down, 132, 150 - down, 34), C('amber', 5)) + f(rr(254, KEY_Y - 66 + down, 132, 132, 34), C('amber', 15))
    return o + f(rr(271, KEY_Y - 56 + down, 98, 98, 24), WHITE) + f(rr(292, KEY_Y + 14 + down, 56, 15, 7.5), C('plum', 4))


def sparks(t):
    """Strokes that fly off."""
    o = ''
    for k in range(12):
        c, s = math.cos(k * math.pi / 6 + math.pi / 12), math.sin(k * math.pi / 6 + math.pi / 12)
        o += st('M%.1f,%.1f L%.1f,%.1f' % tuple(v for r in (116 + 46 * t ** .6, 128 + 66 * t ** .4) for v in (320 + r * c, KEY_Y + r * s)), C('amber', 14 - round(6 * t)), 5 - 3 * t)
    return o


NAME = text(320, KEY_Y + 190, 'Tapwise 3', 44, WHITE, True, 'middle')
LIT = (56, 4), (34, 7), (14, 11)
on_night = dict(ground=('night', 1), even=True)
a = pool.animation('SIGN')
for size, ms in ((.2, 40), (.5, 40), (.8, 40), (1.04, 50), (1.02, 50), (1, 500)):
    a.frame(at(320, KEY_Y, size, at(-320, -KEY_Y, 1, home_key(0, ()))), ms, **on_night)
for down, ms in ((6, 35), (13, 130), (9, 40), (3, 40)):
    a.frame(home_key(down, ((14, 5),)), ms, **on_night)
for i in range(10):
    a.frame(home_key(0, [(r, c) for r, c in LIT if r < 20 + 12 * i]) + sparks(i / 9), 55, **on_night)
for y, ms in ((40, 45), (14, 45), (-3, 45), (0, 1500)):
    a.frame(home_key(0, LIT) + clip(rr(0, 330, 640, 60, 0), at(0, y, 1, NAME)), ms, **on_night)
pool.save()

# ---------- title ----------
pool = Pool('TITLE', size=(640, 442))
LENGTH = 8600
far = [(x, y) for x, y in STARS if not 40 < y < 230]


def ground():
    o = '<rect width="640" height="442" fill="%s"/>' % N(1)
    o += ''.join(f(el(x + .5, y + .5, (1, 1.5, 1, 2)[k % 4]), N(22 + 3 * (k % 3))) for k, (x, y) in enumerate(far))
    return o + bank(384, N(5), 20) + bank(406, N(8), -16)


pool.animation('SPR_ANIM_0').frame(ground(), LENGTH)

# The car flies past and leaves the keys behind it; afterwards they are typed once.
LETTERS = 'TAPWISE3'
SIDE, STEP, LEFT, TOP = 60, 65, 50, 92


def place(i):
    return LEFT + i * STEP + (22 if i == 7 else 0)


def letter(i, size=1, down=0):
    s, x, lit = LETTERS[i], place(i), down > 0
    ramp = ('cyan', 13, 17, 7) if s == '3' else ('pink', 11, 15, 5) if lit else ('night', 33, 35, 20)
    face, top, lip = (C(ramp[0], k) for k in ramp[1:])
    o = f(rr(0, down, SIDE, SIDE + 8 - down, 14), lip) + f(rr(0, down, SIDE, SIDE, 14), top) + f(rr(0, down + 2, SIDE, SIDE - 2, 14), face)
    o += text(SIDE / 2, down + 45, s, 42, INK, True, 'middle')
    return at(x + SIDE / 2, TOP + SIDE / 2, size, at(-SIDE / 2, -SIDE / 2, 1, o))


POP = .35, .8, 1.12, 1.04, 1
FLIGHT, TICK = 44, 50                              # frames of the car's way past, and how long each lasts


def car_x(i):
    return -120 + 900 * i / FLIGHT


born = [next(t for t in range(FLIGHT * 2) if car_x(t) - 100 > place(i) + SIDE) for i in range(8)]
a = pool.animation('SPR_ANIM_1')
keys = dict(box=(30, 76, 580, 104), ground=('night', 3))
for t in range(max(born) + len(POP)):
    a.frame(''.join(letter(i, POP[min(t - born[i], 4)]) for i in range(8) if t >= born[i]), TICK, **keys)
a.frame(''.join(letter(i) for i in range(8)), 700, **keys)
for struck in range(8):
    for down in (6, 3):
        a.frame(''.join(letter(i, down=down if i == struck else 0) for i in range(8)), 75 if down == 6 else 45, **keys)
a.frame(''.join(letter(i) for i in range(8)), 1000, **keys)

# It comes back from the right, nearer to the clouds, and stays.
a = pool.animation('SPR_ANIM_2')
flying = dict(box=(0, 0, 220, 150), ground=('night', 3))
for t in range(FLIGHT):
    a.frame(at(110, 78, 1, car(driver(2)), -4), TICK, x=round(car_x(t)) - 110, y=TOP - 48 + round(5 * math.sin(t / 4)), **flying)
a.frame('', 300)
for t in range(30):
    back = (1 - t / 29) ** 2
    a.frame(at(110, 78, .9, car(driver(-2)), 3, True), TICK, x=round(474 + 260 * back) - 110, y=round(318 - 40 * back) - 78, **flying)
a.begin('HOVER')
for t in range(32):
    a.frame(at(110, 78, .9, car(driver(2 if t > 16 else -2, blink=t == 16)), 3, True), 110, next='HOVER' if t == 31 else '-',
            x=364, y=240 + round(3 * math.sin(t * math.pi / 16)), **flying)
a.end('HOVER')

a = pool.animation('SPR_ANIM_3')
a.frame('', 3200)
words = text(320, 212, 'Keyboarding tutor for schools', 20, WHITE, True, 'middle')
for y, ms in ((26, 40), (12, 40), (3, 40), (-2, 50), (0, 1000)):
    a.frame(clip(rr(0, 190, 640, 32, 0), at(0, y, 1, words)), ms, box=(120, 186, 400, 40), ground=('night', 1), even=True)

a = pool.animation('SPR_ANIM_4')                   # the guide comes up and waves
a.frame('', 3000)


def guide_at(y, wave, blink=False):
    return dict(svg=at(112, y, .85, guide(2, arm_wave(wave), .8, blink)), box=(10, 210, 250, 232), ground=('night', 5))


for y in (500, 430, 374, 330, 302, 292, 294):
    a.frame(ms=55, **guide_at(y, 0))
a.begin('WAVE')
for i in range(32):
    a.frame(ms=120, next='WAVE' if i == 31 else '-', **guide_at(296, WAVE[i % 8] if i < 16 else 0, i == 24))
a.end('WAVE')

a = pool.animation('SPR_ANIM_5')
a.frame('', 2600)
a.frame(text(624, 428, 'Press any key to start.', 13, WHITE, True, 'end'), 1000, box=(440, 410, 190, 28), ground=('night', 8), even=True)
pool.still('SPR_ANIM_6', at(596, 44, 1, thing('planet'), -8), ground=('night', 1))
pool.still('SPR_ANIM_7', moon(46, 40, 17), ground=('night', 1))
pool.save()
