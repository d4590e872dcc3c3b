"""The Final Challenge: a typing test, its report and the printed page. Pool FINALCH.

The car rises from the clouds while the intro tells the lesson's number; it is part of the scenery as
soon as it has arrived. When the child leaves the report, it flies off.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

GUIDE, CAR = (136, 306, .88), (474, 314)
DARK = C('plum', 2)                                # words on the paper
on_paper = dict(box=(74, 74, 506, 144), ground=('blue', 22), even=True)
pool = Pool('FINALCH', size=(640, 442))


def car_at(x, y):
    return at(x, y, 1, car(driver(2)), -4)


def scenery(with_car=True, arm=''):
    o = sky(320, 330, (12, 10, 8, 6), (120, 220, 340)) + moon(34, 44, 18) + bank(384, N(11), 20) + bank(404, N(14), -16)
    for x, y, k, r in ((264, 268, 'key', -12), (300, 330, 'feather', 0), (352, 264, 'planet', 0), (604, 262, 'lens', 10),
                       (612, 330, 'kite', 8), (34, 280, 'lantern', -8)):
        o += at(x, y, .8, thing(k), r)
    o += (car_at(*CAR) if with_car else '') + at(*GUIDE, guide(3, arm)) + panel(66, 30, 522, 196)
    o += text(82, 60, 'The Final Challenge', 18, WHITE, True) + f(rr(74, 74, 506, 144, 6), PAPER)
    return o + nav({i: None for i in range(10)}, here=1)


# ---------- intro ----------
RISE = [(i, 45) for i in range(26)]
ARRIVED = sum(ms for _, ms in RISE)
READY = 3200                                       # the whole intro

a = pool.animation('TYPING_AREA_BKND')
a.frame(scenery(False), ARRIVED)
a.hold('MAIN_BKND', scenery())
a = pool.animation('TYPING_AREA_BKND2')
a.frame('', READY)
a.hold('MAIN_BKND', ''.join(f(rr(88, y, 478, 2, 1), PAPER2) for y in (139, 206)), **on_paper)

a = pool.animation('INTRO_0')
for i, ms in RISE:
    t = i / (len(RISE) - 1)
    y = CAR[1] + 170 * (1 - t) ** 2 * math.cos(t * 4.4)    # it comes a little too high and settles
    a.frame(clip(rr(0, 0, 640, 411, 0), car_at(CAR[0] - 40 * (1 - t) ** 2, y)), ms, box=(320, 226, 320, 185), ground=('night', 11))
a.hold('STAY')

WAVE = 0, 16, 4, -14, 0, 16, 4, -14, 0
wave_box = dict(box=(50, 226, 260, 185), ground=('night', 11))


def waving(turn):
    """With the sky around him, which hides the arm that hangs in the background."""
    return clip(rr(*wave_box['box'], 0), scenery(False, arm_wave(turn)))


a = pool.animation('INTRO_1')
for turn in WAVE:
    a.frame(waving(turn), 130, **wave_box)
a.hold('STAY')

a = pool.animation('INTRO_2')
a.frame('', 900)
a.frame(text(327, 186, 'Type every line as well as you can.', 15, DARK, True, 'middle'), READY - 900, **on_paper)

DROP = (-46, 40), (-18, 40), (4, 50), (2, 40)
a = pool.animation('INTRO_3')
a.hold('NONE')
for i in range(1, 26):
    a.begin('LESSON_%d' % i)
    a.frame('', 300)
    number = text(327, 144, 'Lesson %d' % i, 44, C('plum', 1), True, 'middle')
    for y, ms in DROP:
        a.frame(clip(rr(74, 74, 506, 144, 0), at(0, y, 1, number)), ms, **on_paper)
    a.hold('STAY_%d' % i, number, **on_paper)
    a.end('LESSON_%d' % i)


def lights(on):
    """Three lamps in the title bar: the last one says go."""
    return ''.join(f(el(520 + i * 22, 54, 8), NAVY) + f(el(520 + i * 22, 54, 6), C('night', 18) if i >= on else C('green', 11) if on == 3 else C('amber', 13))
                   for i in range(3))


a = pool.animation('INTRO_4')
for on, ms in ((0, 1000), (1, 700), (2, 700), (3, READY - 2400)):
    a.frame(lights(on), ms, box=(500, 40, 80, 28), ground=('blue', 7), even=True)

pool.still('DISABLED_MISSION', tab(0, 'list', 'disabled'), box=(0, 350, 30, 56), ground=('night', 8))


# ---------- report ----------
def medal(turn):
    """A home key on two ribbons."""
    o = ''
    for dx, c in ((-13, 'coral'), (13, 'cyan')):
        o += two('M%d,158 h22 l%d,46 l-11,-9 l-11,9Z' % (150 + dx - 11, dx // 3), C(c, 9), C(c, 6), -4, 0)
    o += f(el(150, 137, 40), C('amber', 8)) + f(el(149, 135, 38), C('amber', 12)) + badge(150, 134, 22)
    return at(150, 97, 1, at(-150, -97, 1, o), turn)


def report(speed, turn, wave):
    o = f(rr(74, 74, 506, 144, 6), PAPER) + medal(turn)
    for y, s in ((93, 'Accuracy'), (153, 'Speed'))[:2 if speed else 1]:
        o += text(342, y + 35, s, 20, DARK, True, 'end') + f(rr(354, y, 106, 55, 8), WHITE)
    o += (text(470, 188, 'words per minute', 12, DARK, True) if speed else
          text(250, 186, 'From mission 7 on, your speed counts too.', 13, DARK, True))
    return o + waving(wave)


for name, speed in (('REPORT', True), ('REPORT_NO_WPM', False)):
    page = dict(box=(50, 74, 540, 337), ground=('night', 11))
    a = pool.animation(name)
    for turn, wave in ((16, 0), (-10, 8), (6, 16)):
        a.frame(report(speed, turn, wave), 60, **page)
    a.begin('SHOW_SCORE')
    for turn, wave in ((-4, 4), (2, -14), (0, 0), (0, 16), (0, 4), (0, -14), (0, 0), (0, 16), (0, 4), (0, -14)):
        a.frame(report(speed, turn, wave), 130, **page)
    a.hold('STAY', report(speed, 0, 0), **page)
    a.end('SHOW_SCORE')

# ---------- leaving ----------
a = pool.animation('LEAVING_0')                    # the sky behind the car, until it is gone
a.frame(scenery(False), 1500, box=(370, 240, 212, 140), whole=True)
a = pool.animation('LEAVING_1')
for i in range(30):
    t = i / 29
    a.frame(car_at(*CAR), 45, x=round(-14 * math.sin(min(t * 4, 1) * math.pi) + 330 * t ** 2.4), y=round(-44 * t ** 2), box=(370, 240, 212, 140), ground=('night', 10))
a.hold('GONE')
a = pool.animation('LEAVING_2')
for turn in WAVE + WAVE[1:]:
    a.frame(waving(turn), 90, **wave_box)
a = pool.animation('LEAVING_3')
a.frame(text(572, 60, 'Well done!', 18, C('amber', 14), True, 'end'), 1500, box=(440, 36, 140, 34), ground=('blue', 7), even=True)
for i, (x, y, r) in enumerate(((98, 100, -14), (206, 96, 12), (212, 176, 20))):
    a = pool.animation('LEAVING_%d' % (i + 4))
    a.frame('', 60 + 160 * i)
    for size, ms in ((.4, 40), (.9, 40), (1.25, 60), (1.1, 50)):
        a.frame(at(x, y, size, icons('ziv', C('amber', 11), PAPER), r), ms, **on_paper)
    a.hold('STAY', at(x, y, 1, icons('ziv', C('amber', 11), PAPER), r), **on_paper)

# ---------- the printed page ----------
FINE = 3                                           # so many times as fine as a picture on the screen


def page(speed):
    """The program writes the name, the mission, the scores and the text behind these words, which are
    chosen so that they end at much the same distance from them."""
    o = '<rect width="500" height="520" fill="%s"/>' % WHITE
    o += f(rr(0, 0, 500, 520, 14), C('plum', 11)) + f(rr(3, 3, 494, 514, 12), WHITE)
    o += f(rr(24, 100, 452, 2, 1), PAPER2) + f(rr(24, 236, 452, 2, 1), PAPER2) + f(rr(24, 402, 452, 2, 1), PAPER2)
    lines = [(37, 'Name:'), (79, 'Mission #:'), (177, 'Accuracy:'), (460, 'Accuracy:')] + speed * [(212, 'WPM:'), (494, 'WPM:')]
    for y, s in lines:
        o += text(42, y, s, 17, DARK, True)
    for y, s in ((140, 'My exercises'), (268, 'The text of the Final Challenge'), (430, 'My Final Challenge')):
        o += text(42, y, s, 15, C('cyan', 6), True)
    return at(0, 0, FINE, o + at(404, 176, .7, car(driver(2)), -4) + at(418, 452, .8, at(-150, -137, 1, medal(0))))


for name, speed in (('202', False), ('203', True)):
    pool.picture(name, page(speed), (500 * FINE, 520 * FINE))

pool.sound('FinalChallenge', channel=0)
pool.save()
