"""The grounds of the five activities: pools KFIGURES, WINDTYP, RODURURU, and DICTWARP for both typing
tests. The program writes black on paper and white on the night.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402


def bar(here):
    return nav({i: None for i in range(10)}, here)


# ---------- Ziv Adavevi: star figures ----------
# The figures stand in the quiet part of the sky. Streaks fly between it and the panels, which are
# therefore a picture of their own too.
FAINT = [(10, 30), (58, 8), (212, 6), (330, 300), (398, 18), (6, 190), (44, 312), (120, 330), (520, 340), (600, 320), (560, 372), (90, 390), (404, 150), (8, 300)]
PANELS = panel(408, 6, 224, 282, 10, PAPER) + panel(164, 295, 312, 85, 10, PAPER) + f(rr(180, 336, 280, 2, 1), PAPER2)
night = sky(210, 150, (5, 4, 3, 2), (110, 190, 290), stars=FAINT) + bank(392, N(5), 20)
pool = Pool('KFIGURES', size=(640, 442), background=night + PANELS + bar(5))
pool.still('PANELS', PANELS, ground=('night', 3))


def star(size, ramp):
    points = [(0, -13), (3.6, -4.8), (12.4, -4), (5.8, 1.9), (7.6, 10.5), (0, 6), (-7.6, 10.5), (-5.8, 1.9), (-12.4, -4), (-3.6, -4.8)]
    shape = 'M%sZ' % ' '.join('%g,%g' % (x * size, y * size) for x, y in points)
    return two(shape, C(ramp, 14), C(ramp, 11), -2 * size, -1.5 * size)


SKY = ('night', 3)
pool.still('STAR', f(el(0, 0, 4), N(22)), box=(-5, -5, 10, 10), ground=SKY)
for name, ramp in (('STAR_GOLD', 'amber'), ('STAR_BLUE', 'cyan')):    # typed without a mistake, or not
    a = pool.animation(name)
    for size, ms in ((.5, 40), (1.1, 40), (1.6, 70), (1.3, 60), (.9, 60), (1, 1000)):
        a.frame(star(size, ramp), ms, box=(-22, -22, 44, 44), ground=SKY)
pool.save()


# ---------- Zidoviduzi Dadeva: a balloon crosses the sky ----------
def island(x, flag):
    """Its top is at y 190."""
    o = two('M%d,194 H%d C%d,214 %d,226 %d,228 C%d,226 %d,214 %d,194Z' % (x - 38, x + 38, x + 32, x + 14, x, x - 14, x - 32, x - 38), N(22), N(15), -8, -2)
    o += two(rr(x - 42, 188, 84, 12, 6), C('green', 9), C('green', 6), -4, -3)
    if flag: o = st('M%d,190 V138' % (x + 34), N(31), 3) + two('M%d,138 L%d,147 L%d,157Z' % (x + 34, x + 8, x + 34), C('amber', 13), C('amber', 9), -3, -3) + o
    return o


def cloud(x, y, size, tone):
    return at(x, y, size, f(rr(-34, 0, 68, 18, 9), tone) + f(el(-10, 0, 15), tone) + f(el(12, 3, 11), tone))


def balloon():
    """60 x 60, the driver looks out of the basket."""
    o = st('M17,34 L23,48 M43,34 L37,48', N(33), 1.6) + at(30, 44, .1, driver(2))
    shape = 'M30,1 C50,1 56,22 40,37 H20 C4,22 10,1 30,1Z'
    o += two(shape, C('coral', 7), C('coral', 4), -4, -2, f('M30,1 C38,6 38,30 34,38 H26 C22,30 22,6 30,1Z', C('amber', 15)))
    return o + two(rr(21, 47, 18, 12, 4), C('amber', 11), C('amber', 7), -3, -2) + f(rr(21, 47, 18, 3, 1.5), C('amber', 15))


def crossing():
    o = sky(320, 150, (12, 10, 8, 6), (130, 230, 340)) + moon(40, 44, 17) + at(598, 42, .9, thing('planet'), -8)
    for x, y, size, tone in ((180, 78, 1, 15), (300, 214, .9, 14), (452, 92, 1.2, 15), (128, 246, .8, 13), (532, 262, 1, 13)):
        o += cloud(x, y, size, N(tone))
    o += island(50, False) + island(590, True) + bank(330, N(10), 20) + bank(356, N(13), -16)
    o += f(rr(192, 10, 256, 28, 10), N(3))                            # nine fields
    return o + panel(158, 232, 324, 88, 10, PAPER) + f(rr(176, 275, 288, 2, 1), PAPER2) + panel(34, 325, 572, 80, 10, PAPER)


pool = Pool('WINDTYP', size=(640, 442), background=crossing() + bar(6))
pool.still('BALLOON', balloon(), box=(0, 0, 60, 60), whole=True, ground=('night', 10))
pool.still('CARD', panel(132, 62, 376, 151, 10, INK), ground=('night', 10))     # behind the text of a place
pool.save()

# ---------- Rodururu: facts on a time line ----------
# The guide looks over the ten places where the program writes them.
o = sky(546, 90, (12, 10, 8, 6), (110, 210, 330)) + clip(rr(0, 0, 640, 150, 0), at(546, 74, .72, guide(-3, mouth=.6)))
for x, y, k, r in ((484, 30, 'clock', -8), (608, 34, 'lens', 8), (492, 112, 'feather', 12), (606, 112, 'book', 10)):
    o += at(x, y, .7, thing(k), r)
o += panel(30, 10, 430, 126, 10, PAPER) + panel(30, 146, 580, 218, 10, PAPER)
o += f(rr(50, 166, 2, 180, 1), C('blue', 17))
for y in range(166, 347, 20):
    o += f(el(51, y, 5), C('blue', 17)) + f(el(51, y, 3), PAPER)
    if y < 346: o += f(rr(64, y + 10, 532, 1, 0), PAPER2)
Pool('RODURURU', size=(640, 442), background=o + bar(7)).save()


# ---------- Dare Zovez and Radeduvez Orididu ----------
# The scenery is seen between the lines and the clock. It begins below y 190, so that the lower field of
# a whole text hides it all. Both have their plate in the bar: the button of the other one lies above it.
def headphones():
    o = st('M-54,4 C-62,-104 62,-104 54,4', N(30), 8)
    for x in (-56, 56):
        o += two(rr(x - 12, -14, 24, 42, 11), C('cyan', 13), C('cyan', 9), -4, -3)
    return o


o = sky(320, 250, (12, 10, 8, 6), (130, 230, 340), stars=[p for p in STARS if p[1] > 194 and 50 < p[0] < 590])
o += at(166, 262, .78, guide(3, mouth=.6)) + at(438, 268, 1, car(driver(-2)), -4)
for x, y, k, r in ((292, 222, 'clock', 8), (316, 300, 'key', -10), (556, 214, 'planet', 0), (556, 312, 'feather', 8), (72, 212, 'plane', -8)):
    o += at(x, y, .8, thing(k), r)
o += f(rr(0, 350, 640, 92, 0), N(12)) + f(rr(0, 351, 640, 92, 0), N(4))
pool = Pool('DICTWARP', size=(640, 442), background=o + bar(8) + clip(rr(*nav_place(9), 0), bar(9)))
pool.still('HEADPHONES', o + at(166, 262, .78, headphones()), box=(108, 196, 116, 92), whole=True)      # of the guide, for a dictation
for mission in range(1, 26):
    for line in range(4):
        pool.sound('DS_%d_%d' % (mission, line), 'DS%d_%d' % (mission, line), channel=0)
pool.save()
Pool('DWDSDLG').save()                             # its box has only words
