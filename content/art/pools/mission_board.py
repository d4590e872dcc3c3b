"""The mission board: pool MAIN. It is the panel of the flying car; the To Do List stands on its monitor.

FRAME bears the look of the lesson button and of Next Mission when nobody touches them. After log-on
the guide speaks on the monitor; then the picture opens to both sides, and the list is there. At the
end of the course he comes again, and there are fireworks outside.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from scenery import *                              # noqa: E402
from studio import ONCE, Pool                      # noqa: E402

GROUND = N(3)                                      # of the monitor: the program writes green and amber
on_monitor = dict(ground=('night', 3), even=True)
on_board = dict(ground=('night', 13), even=True)
pool = Pool('MAIN', size=(640, 442))


# ---------- the windows, and the mirror in which the driver is seen ----------
def windscreen():
    o = sky(320, 40, (12, 10, 8, 6), (130, 230, 340), h=200) + at(560, 60, 1.1, thing('planet')) + moon(70, 58, 22) + at(478, 34, .7, thing('kite'), 14) + at(150, 92, .6, thing('plane'), -8)
    o += '<path fill-rule="evenodd" fill="%s" d="M0,0 H640 V220 H0Z %s"/>' % (N(17), rr(8, 8, 624, 250, 30))
    o += '<path fill-rule="evenodd" fill="%s" d="M0,0 H640 V220 H0Z %s"/>' % (N(13), rr(6, 6, 628, 254, 32))
    return o + f('M-10,150 C120,112 520,112 650,150 V460 H-10Z', N(18)) + f(BOARD, N(13))


BOARD = 'M-10,154 C120,116 520,116 650,154 V460 H-10Z'
MIRROR = 236, 12, 140, 68


def mirror(look=2, blink=False):
    x, y, w, h = MIRROR
    glass = rr(x + 5, y + 5, w - 10, h - 10, h / 2 - 5)
    return clip(glass, f(glass, C('cyan', 5)) + f(el(x + w * .2, y + 4, w * .3, h * .7), C('cyan', 6)) +
                at(x + w / 2, y + h / 2 + 4, .64, driver(look, blink=blink)))


a = pool.animation('DRIVER', LOOP)
for ms, look, blink in ((2600, 2, 0), (130, 2, 1), (1700, 2, 0), (90, 0, 0), (1900, -3, 0), (130, -3, 1), (1300, -3, 0), (90, 0, 0), (2300, 3, 0), (130, 3, 1)):
    a.frame(mirror(look, blink), ms, box=(238, 14, 136, 64), ground=('night', 22))


# ---------- the machine that always runs, and its lamps ----------
def gear(x, y, r, teeth, c, c2, turn):
    """`turn` counts in teeth."""
    tooth = f(rr(-r * .16, -r * 1.2, r * .32, r * .5, r * .08), c)
    return at(x, y, 1, ''.join(at(0, 0, 1, tooth, i * 360 / teeth) for i in range(teeth)) + f(el(0, 0, r), c) + f(el(0, 0, r * .62), c2) + f(el(0, 0, r * .24), c),
              turn * 360 / teeth)


def lamp(x, y, c, on):
    a = C(c, {'amber': 12, 'cyan': 14, 'green': 11, 'coral': 8, 'pink': 10}[c])
    return f(el(x, y, 7), C(c, 4) if on else N(6)) + f(el(x, y, 4.5), a if on else N(16)) + f(el(x - 1.4, y - 1.6, 1.4), WHITE if on else N(22))


def machine(step, lit):
    o = f(rr(442, 181, 172, 83, 14), N(4))
    o += clip(rr(442, 181, 172, 83, 14), gear(486, 226, 28, 12, N(24), N(8), step) + gear(533, 214, 19, 9, C('amber', 9), C('amber', 4), .35 - step) +
              gear(573, 236, 24, 11, N(21), N(7), .25 + step))
    return o + ''.join(lamp(480 + i * 24, 372, c, i in lit) for i, c in enumerate(('green', 'amber', 'coral', 'cyan', 'green')))


a = pool.animation('BLINKING_LIGHTS', LOOP)
LIT = (0, 1, 3), (0, 3), (0, 2, 3), (2, 4), (1, 2, 4), (1, 4), (0, 1, 4), (0, 1)
for step in range(64):
    a.frame(machine(step % 8 / 8, LIT[step // 8]), 130, box=(440, 178, 176, 206), **on_board)


# ---------- buttons ----------
def lesson_key(state='up'):
    """The biggest key of the board. The digits are pictures of their own."""
    x, y, w, h = 28, 186, 140, 148
    face, top, dy = (C('cyan', 11), C('cyan', 9), 5) if state == 'down' else (C('cyan', 16), C('cyan', 19), 0) if state == 'over' else (C('cyan', 13), C('cyan', 17), 0)
    o = f(rr(x - 8, y - 8, w + 16, h + 16, 26), N(7)) + f(rr(x, y + dy, w, h - dy, 18), C('cyan', 7))
    if state in ('over', 'focus'):
        o += f(rr(x, y, w, h - 8, 18), WHITE)
        if state == 'focus': o += f(rr(x + 4, y + 4, w - 8, h - 16, 14), N(3))
        o += f(rr(x + 6, y + 6, w - 12, h - 20, 12), face) if state == 'focus' else f(rr(x + 4, y + 4, w - 8, h - 16, 14), face)
    else:
        o += f(rr(x, y + dy, w, h - 8, 18), top) + f(rr(x, y + dy + 2, w, h - 10, 18), face)
    return o + text(x + w / 2, y + dy + 32, 'Lesson', 20, INK, True, 'middle') + f(rr(x + w / 2 - 13, y + dy + h - 21, 26, 4, 2), INK)


def next_mission(state='up'):
    return button(438, 290, 180, 44, 'Next Mission', state, 'primary', size=18, r=12, lip=4)


for name, drawn, box in (('LESSON', lesson_key, (20, 178, 156, 164)), ('NEXT_MISSION', next_mission, (438, 290, 180, 44)),
                         ('PRINT_CERT', lambda state: button(438, 290, 180, 44, 'Print Certificate', state, 'primary', size=17, r=12, lip=4), (438, 290, 180, 44)),
                         ('BACK_TO_LOGIN', lambda state: button(2, 413, 135, 28, 'Back to Login', state, icon='back', size=12, r=6, lip=2), (2, 413, 135, 28))):
    ground = dict(ground=('night', 3), even=True) if name == 'BACK_TO_LOGIN' else on_board
    for label, state in (('UP', 'up'), ('DOWN', 'down'), ('CURSOROVER', 'over'), ('FOCUS', 'focus'), ('DISABLED', 'disabled')):
        if label == 'UP' and name in ('LESSON', 'NEXT_MISSION') or label == 'DISABLED' and name in ('LESSON', 'BACK_TO_LOGIN'): continue
        pool.still(name + '_' + label, drawn(state), box=box, **ground)

# The digits: 0 to 9 on the right, 1 and 2 on the left, nothing, and 1 to 9 alone.
DIGITS = [(str(i), 1) for i in range(10)] + [('1', -1), ('2', -1), ('', 0)] + [(str(i), 0) for i in range(1, 10)]
for look, dy, face in (('REGULAR', 0, 13), ('DOWN', 5, 11), ('CURSOROVER', 0, 16), ('FOCUS', 0, 13)):
    a = pool.animation('NUMBERS_' + look)
    for digit, side in DIGITS:
        a.frame(text(98 + side * 20, 298 + dy, digit, 72, INK, True, 'middle'), 1000, box=(40, 230, 116, 80), ground=('cyan', face), even=True)

# ---------- To Do List ----------
# The program stacks the lines by these heights. With the text at such a place in each of them, the
# rows look even.
TODO = {'ZIDOVIDUZIDADEVA': ('zid', 'Zidoviduzi Dadeva', 32, 22), 'RODURURU': ('rod', 'Rodururu', 25, 17), 'DAREZOVEZ': ('dare', 'Dare Zovez', 38, 19),
        'ZIVADAVEVI': ('ziv', 'Ziv Adavevi', 19, 9), 'RADEDUVEZORIDIDU': ('rad', 'Radeduvez Orididu', 28, 16), 'NOTEBOOK_LOWER': (None, 'Notebook', 25, 15)}


def line(x, y, icon, s, done):
    """x: left edge, y: middle."""
    o = f(el(x + 8, y, 7.5), C('green', 11)) + at(x + 8, y, .56, icons('tick', INK, INK)) if done else f(el(x + 8, y, 7.5), N(26)) + f(el(x + 8, y, 5.5), GROUND)
    color = N(28) if done else WHITE
    if icon: o += at(x + 29, y, .62, icons(icon, N(26) if done else C('cyan', 15), GROUND))
    return o + text(x + (42 if icon else 21), y + 4.5, s, 13, color, True)


for name, (icon, s, h, middle) in TODO.items():
    a = pool.animation('MISSION_' + name)
    for done in (True, False):
        a.frame(line(214, middle, icon, s, done), 1000, box=(212, 0, 190, h), whole=True, **on_monitor)
a = pool.animation('MISSION_NOTEBOOK_UPPER')
for done in (True, False):
    a.frame(line(304, 238, None, 'Notebook', done), 1000, box=(300, 229, 100, 18), **on_monitor)
a = pool.animation('MISSION_LESSON')
for i in range(26):
    a.frame(line(214, 238, None, 'Lesson %d' % i if i else 'Lesson', not i), 1000, box=(212, 229, 90, 18), **on_monitor)


# ---------- the board ----------
def board():
    x, y, w, h = MIRROR
    o = windscreen() + f(rr(x + w / 2 - 6, -6, 12, y + 12, 2), N(24)) + two(rr(x, y, w, h, h / 2), N(26), N(18), -4, -4) + mirror()
    o += two(rr(194, 134, 224, 278, 22), N(24), N(18), -5, -5) + f(rr(202, 142, 208, 262, 16), N(9)) + f(rr(204, 144, 204, 258, 14), GROUND)
    o += f(rr(262, 304, 88, 86, 18), N(6)) + f(rr(262, 304, 88, 78, 18), N(8)) + f(rr(272, 309, 68, 62, 13), N(5)) + f(rr(289, 351, 34, 7, 3.5), N(8))
    o += f(rr(212, 202, 188, 1, 0), N(16)) + text(281, 192, 'Mission', 15, near(0, 200, 0), True, 'end') + text(216, 218, 'To Do List', 13, C('cyan', 15), True)
    o += lesson_key() + f(rr(438, 176, 180, 92, 18), N(18)) + f(rr(438, 178, 180, 90, 17), N(8)) + machine(0, LIT[0]) + next_mission()
    for i in range(9):
        o += f(rr(26 + i * 17, 360, 9, 24, 4), N(6))
    return o + nav({i: None for i in range(10)})


pool.still('FRAME', board())

# ---------- the guide on the monitor ----------
SCREEN = 204, 203, 204, 199
screen_box = dict(box=SCREEN, **on_monitor)


def picture(inside=''):
    """What the monitor shows while the guide is there."""
    shape = rr(*SCREEN, 14)
    return clip(shape, f(shape, C('cyan', 5)) + f(el(306, 296, 120), C('cyan', 6)) + f(el(306, 296, 84), C('cyan', 7)) + inside)


def guide_at(y=304, wave=0, mouth=1, blink=False):
    return at(284, y, .78, guide(0, arm_wave(wave), mouth, blink))


moments = [(guide_at(y), 60) for y in (504, 444, 384, 334, 304, 296, 302)]
for i in range(49):
    speaks = i != 8                                # between the two sentences
    moments.append((guide_at(304, WAVE[i % 8] if i < 16 or i > 31 else 0, TALK[i % 12] if speaks else .3, i in (13, 29)), 115))
moments += [(guide_at(304, WAVE[i]), 100) for i in range(8)]
moments += [(guide_at(y), 50) for y in (294, 304, 340, 400, 470, 530)]
MOVIE = sum(ms for _, ms in moments)

pool.still('MISSION_INFO_BACKGROUND', picture(), **screen_box)
a = pool.animation('FATHER_TIME_MOVIE', ONCE)
for svg, ms in moments:
    a.frame(picture(svg), ms, **screen_box)

a = pool.animation('FATHER_TIME_COLLAPSE_LINES', ONCE)     # it starts together with the movie
for half in (8, 40, 102):
    a.frame(f(rr(306 - half, 301, 2 * half, 3, 1), C('cyan', 17)), 40, **screen_box)
a.frame('', MOVIE - 120 - 240)
for half in (10, 34, 64, 88, 99, 99):
    a.frame(f(rr(305, 302 - half, 2, 2 * half, 1), C('cyan', 17)), 40, **screen_box)

OPENING = 0, 3, 9, 19, 33, 50, 68, 84, 96
for name, side in (('LEFT', -1), ('RIGHT', 1)):
    a = pool.animation('FATHER_TIME_COLLAPSE_' + name, ONCE)
    for x in OPENING:
        left = 204 if side < 0 else 306 + x
        half = clip(rr(left, 203, 102 - x, 199, 0), at(side * x, 0, 1, picture()) + f(rr(306 - x - 2 if side < 0 else 306 + x, 203, 2, 199, 0), C('cyan', 15)))
        a.frame(clip(rr(*SCREEN, 14), half), 45, **screen_box)


# ---------- Play and Practice: no name, no number, no list ----------
def free_choice():
    o = f(rr(204, 144, 204, 258, 14), GROUND) + text(306, 176, 'Play and Practice', 17, near(0, 200, 0), True, 'middle') + f(rr(212, 202, 188, 1, 0), N(16))
    # Nothing on the monitor can be pressed, so it points to what can.
    for y, turn, lines in ((246, 0, ('The big key starts', 'the lesson.')), (340, -90, ('The buttons below', 'start the activities.'))):
        o += at(232, y, 1, st('M10,0 H-10 M-2,-8 L-10,0 L-2,8', C('cyan', 15), 3), turn)
        o += ''.join(text(256, y - 4 + 18 * i, s, 14, WHITE, True) for i, s in enumerate(lines))
    return o


pool.still('PLAY_PRACTICE_INFO_BACKGROUND', free_choice(), box=(204, 144, 204, 258), **on_monitor)


# ---------- the last mission is done ----------
PANES = rr(8, 8, 624, 250, 30)
SKYLINE = 'M-10,150 C120,112 520,112 650,150 V-20 H-10Z'


def pane(inner, left, right):
    return clip(PANES, clip(SKYLINE, clip(rr(left, 0, right - left, 200, 0), inner)))


def clear_sky():
    """Nothing shines through the words."""
    o = sky(320, 40, (12, 10, 8, 6), (130, 230, 340), h=200, stars=[(x, y) for x, y in STARS if x < 40 or 200 < x < 430 or x > 580])
    return pane(o, 0, 230) + pane(o, 382, 640)


a = pool.animation('FP_BACKGROUND_MASK')
a.frame(clear_sky() + picture(), 1000, ground=('night', 8))

# He waits two seconds, then says three sentences. His head keeps still, so that the mouth fits.
a = pool.animation('FP_FATHER_TIME')
a.begin('CHEER')
for i in range(8):
    a.frame(picture(guide_at(304, WAVE[i])), 125, next='CHEER' if i == 7 else '-', **screen_box)
a.end('CHEER')

MOUTH = 264, 322, 40, 32


def mouth(open_):
    return dict(svg=picture(guide_at(304, 0, open_)), box=MOUTH, whole=True, ground=('night', 3))


a = pool.animation('FP_FATHER_TIME_MOUTH')
a.frame(ms=2000, **mouth(.8))
for ms in (2800, 2600, 4400):
    for i in range(ms // 115 - 2):
        a.frame(ms=115, **mouth(TALK[i % 12]))
    a.frame(ms=230 + ms % 115, **mouth(.3))
a.frame(ms=1000, **mouth(.8))

# Fireworks beside the words, one after the other.
BURSTS = (32, 44, 'amber', 13, 0), (598, 104, 'pink', 11, 9), (212, 104, 'cyan', 14, 18), (404, 40, 'green', 12, 27), (34, 112, 'coral', 9, 36), (602, 40, 'amber', 13, 45)
ROUND = 54


def burst(x, y, ramp, i, age):
    if age >= 9: return ''                         # the next one starts
    o, far, tail = '', 21 * (1 - (1 - (age + 1) / 9) ** 2), max(0, age - 2) * 2.8
    for k in range(10):
        c, s = math.cos(k * math.pi / 5 + .2), math.sin(k * math.pi / 5 + .2)
        if tail < far: o += st('M%.1f,%.1f L%.1f,%.1f' % (x + tail * c, y + tail * s, x + far * c, y + far * s), C(ramp, i if age < 6 else i - 4), 2.6)
    return o


a = pool.animation('FP_BACKGROUND_LINES', LOOP)
for step in range(ROUND):
    o = ''.join(burst(x, y, ramp, i, (step - start) % ROUND) for x, y, ramp, i, start in BURSTS)
    a.frame(pane(o, 0, 232) + pane(o, 380, 640), 70, ground=('night', 8))

for name, x, lines in (('LEFT', 122, (('You did it!', 26, C('amber', 14)), ('Every mission is done.', 13, WHITE))),
                       ('RIGHT', 504, (('Well typed!', 26, C('amber', 14)), ('Print your certificate.', 13, WHITE)))):
    a = pool.animation('FP_BACKGROUND_INFO_' + name)
    for size in (.3, .7, 1.06, 1):
        a.frame(at(x, 66, size, ''.join(text(0, y, s, h, c, True, 'middle') for y, (s, h, c) in zip((0, 24), lines))), 60, ground=('night', 10), even=True)

# ---------- sounds ----------
for name in ('INTRO-A1', 'INTRO-A3', 'INTRO-A5', 'INTRO-B2', 'INTRO-B3', 'ENCOURAGE-1', 'PP_RETURN_1', 'PP_RETURN_2',
             *('PP_INTRO_%d' % i for i in range(1, 6)), *('FINAL_PAYOFF_%d' % i for i in range(1, 4))):
    pool.sound(name, channel=0)
pool.sound('TV_MONITOR', channel=2)
for name in ('BLINKING_LIGHTS', 'MECHANICAL_SOUND', 'CAR_MOVEMENT', 'FP_AMB', 'BACK_TO_LOGIN', 'NEXTMISSION', 'PRINT_CERT', 'LESSON',
             *('NUMBER%d' % i for i in range(1, 26))):
    pool.sound(name)
pool.save()
