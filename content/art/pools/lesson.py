"""What the typing lessons show around the hands: pool LESSON, shared by warm-up, new keys, exercises
and Power Booster.

The paper for the program's black text is part of the background, so that everything on layers 1 to 5
can leave it open. An animation that only has states holds each of them; its first frame is the
state before the program chose one.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from lesson_parts import *                         # noqa: E402
from studio import Pool                            # noqa: E402

PAPER_GROUND = 'blue', 22
pool = Pool('LESSON', size=(640, 442))


# ---------- background ----------
def paper(top=-20, bottom=145):
    return panel(38, top, 564, bottom - top, 10, PAPER)


room = desk() + keybed() + nav({i: None for i in range(10)}, here=1)
a = pool.animation('BACKGROUND')
a.frame(room + paper(), 400)
a.hold('MAIN_BKND', room + paper())

track = f(rr(625, 70, 20, 278, 7), N(3)) + f(rr(629, 74, 16, 270, 4), N(12)) + at(631, 58, .56, icons('ziv', C('amber', 13), N(8)))
pool.still('PROGRESS_BAR_BKND', track, box=(620, 46, 20, 306), ground=('night', 8), even=True)


def ruling(x, y, w):
    return f(rr(x, y, w, 2, 1), PAPER2)


a = pool.animation('TYPING_AREA_BKND')
on_paper = dict(box=(46, 0, 548, 140), ground=PAPER_GROUND, even=True)


def task(s, x=53, y=133, anchor='start'):
    return text(x, y, s, 12, C('plum', 2), True, anchor)


a.hold('PRACTICE', ruling(96, 54, 468) + task('Type this key'), **on_paper)
a.hold('EX_1', ruling(96, 50, 468) + task('Type this key'), **on_paper)
a.hold('EX_2', ruling(96, 50, 468) + task('Type this key', 252, 81, 'end') + f(rr(262, 59, 112, 36, 8), C('blue', 18)) + f(rr(264, 61, 108, 32, 6), WHITE), **on_paper)
a.hold('EX_3', ruling(98, 38, 446) + ruling(98, 78, 446) + task('Copy the line'), **on_paper)


def report():
    """The end of the exercises. The paper comes down over the keyboard, as far as the fingertips, and has room for large figures between two stars."""
    o = room + paper(bottom=236) + f(rr(71, 116, 498, 68, 34), C('amber', 12)) + f(rr(74, 119, 492, 62, 31), C('amber', 17))
    o += ''.join(at(x, 150, 1.7, icons('ziv', C('amber', 10), PAPER)) for x in (105, 535))
    return o + text(320, 211, 'Press any key to go on.', 14, C('plum', 2), True, 'middle')


a.hold('EX_REPORT', report(), box=(38, 0, 564, 236))


# ---------- the intro: paper comes down from the top edge; in the warm-up the lesson's number stands on it ----------
FALL = (-150, 40), (-118, 40), (-78, 40), (-44, 40), (-20, 40), (-5, 40), (3, 50), (2, 50), (0, 60)
fall_time = sum(ms for _, ms in FALL)

a = pool.animation('INTRO_1')
a.frame(desk(), fall_time, box=(38, 0, 564, 146))
a.hold('OPEN')

a = pool.animation('INTRO_2')
for y, ms in FALL:
    a.frame(paper(-40), ms, y=y, box=(38, -40, 564, 185), ground=('night', 8), even=True)
a.frame('', 10)

TITLE = [(-140, 40), (-92, 40), (-50, 40), (-18, 40), (2, 40), (7, 50), (4, 40), (0, 1700), (-4, 40), (4, 40), (-24, 40), (-76, 40), (-140, 40)]
CAP = 352, 20, 100, 102                            # the key that bears the number


def title(a, svg, ground):
    """Everything of the title falls and rises together."""
    a.frame('', fall_time)
    for y, ms in TITLE:
        a.frame(svg, ms, y=y, box=(46, 0, 548, 140), ground=ground, even=True)


def number(s, place):
    """place: 0 the only digit, -1 tens, 1 units."""
    return text(CAP[0] + CAP[2] / 2 + place * 17, CAP[1] + 66, s, 60, INK, True, 'middle')


x, y, w, h = CAP
a = pool.animation('LESSON_TITLE')
title(a, text(x - 22, y + 64, 'Lesson', 44, C('plum', 1), True, 'end') + f(rr(x, y, w, h, 18), C('cyan', 7)) +
      f(rr(x, y, w, h - 8, 18), C('cyan', 17)) + f(rr(x, y + 2, w, h - 10, 18), C('cyan', 13)) + f(rr(x + w / 2 - 13, y + h - 22, 26, 4, 2), INK), PAPER_GROUND)
a.frame('', 10)

for name, digits in (('TITLE_DIGIT_1', [('LESN_%d' % i, str(i), 0) for i in range(1, 10)] + [('FIRSTDIGIT_%d' % i, str(i), -1) for i in (1, 2)]),
                     ('TITLE_DIGIT_2', [('LESN_%d' % i, str(i % 10), 1) for i in range(10, 26)])):
    a = pool.animation(name)
    a.hold('GONE')
    for label, s, place in digits:
        a.begin(label)
        title(a, number(s, place), ('cyan', 13))
        a.frame('', 10, next='GONE')
        a.end(label)

# ---------- below the keyboard ----------
a = pool.animation('LESSON_LABEL')
for name, s in (('WARMUP', 'Warm-Up'), ('LEARN_NEW_KEYS', 'New Keys'), ('EXERCISE_1', 'Exercise 1'), ('EXERCISE_2', 'Exercise 2'),
                ('EXERCISE_3', 'Exercise 3'), ('POWER_BOOSTER', 'Power Booster')):
    a.hold(name, f(rr(508, 352, 116, 24, 6), N(12)) + text(518, 368, s, 13, C('cyan', 16), True), box=(500, 350, 130, 30), ground=('night', 8), even=True)

for name, s in (('SLOW_BTN', 'Slow hands'), ('FAST_BTN', 'Fast hands')):
    pool.button(name, lambda state: button(532, 380, 92, 27, s, state, size=12, r=6), box=(530, 378, 100, 32), ground=('night', 8), even=True)

# ---------- keys ----------
for name, k in NAMED.items():
    x, y, w, h = KEY[k]
    around = dict(box=(int(x), int(y), int(w), int(h)), ground=('night', 5), even=True)
    a = pool.animation('BLANK_KEY_' + name)
    a.hold('UP', keycap(k), **around)
    a.hold('DOWN', keycap(k, 'down'), **around)

    face = next(i for i in range(36) if N(i) == tones(k)[0])
    a = pool.animation('LABEL_FOR_KEY_' + name)
    a.hold('NO_LABEL')
    a.hold('PLAIN_LABEL', sign(k, WHITE), box=around['box'], ground=('night', face), even=True)
    a.begin('FLASH')
    for _ in range(2):
        a.frame(keycap(k, 'next', True), 190, **around)
        a.frame(keycap(k, 'soft', True), 130, **around)
    a.end('FLASH')
    a.hold('HIGHLIGHT_UP', keycap(k, 'next', True), **around)
    a.hold('HIGHLIGHT_DOWN', keycap(k, 'down', True), **around)


# ---------- the key to type, below the line ----------
def cap(x, w, s, bright):
    face, top, lip = (ACTIVE, C('pink', 13), C('pink', 5)) if bright else (N(24), N(28), N(15))
    size = 26 if len(s) == 1 else 17
    o = f(rr(x, 98, w, 40, 8), lip) + f(rr(x, 98, w, 37, 8), top) + f(rr(x, 99, w, 36, 8), face)
    return o + text(x + w / 2, 98 + (27 if size == 26 else 24), s, size, INK if bright else WHITE, True, 'middle')


SIGNS = {'ENTER': 'Enter', 'SPACEBAR': 'Space', 'EXCLAMATIONPOINT': '!', 'QUOTE': '"', 'DOLLAR': '$', 'PERCENT': '%', 'APOSTROPHE': "'",
         'LEFTPARENTHESIS': '(', 'RIGHTPARENTHESIS': ')', 'COMMA': ',', 'HYPHEN': '-', 'PERIOD': '.', 'FORWARDSLASH': '/', 'COLON': ':',
         'SEMICOLON': ';', 'QUESTIONMARK': '?', 'ATSIGN': '@', 'LEFTBRACKET': '[', 'RIGHTBRACKET': ']',
         **{c: c for c in '_abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'}}
a = pool.animation('WHICH_KEY_DISPLAY')
a.hold('BLANK')
a.hold('KEY_BLANK')
a.hold('KEY_BLANK_B')
for name, s in SIGNS.items():
    w = 46 if len(s) == 1 else 84
    for label, bright in (('KEY_' + name, False), ('KEY_%s_B' % name, True)):
        a.hold(label, cap(320 - w // 2, w, s, bright), box=(270, 96, 100, 44), ground=PAPER_GROUND, even=True)

a = pool.animation('SHIFT_KEY_DISPLAY')            # on the side of the hand that holds it
a.hold('BLANK')
a.hold('KEY_LEFTSHIFT', cap(213, 76, 'Shift', False), box=(205, 96, 90, 44), ground=PAPER_GROUND, even=True)
a.hold('KEY_RIGHTSHIFT', cap(351, 76, 'Shift', False), box=(345, 96, 90, 44), ground=PAPER_GROUND, even=True)


# ---------- dots on the fingertips, where the keys bear no labels ----------
def dot(x, y, r):
    return f(el(x, y, r), WHITE) + f(el(x, y, r - 2), ACTIVE)


PULSE = [(5, 50), (8, 50), (10, 60), (9, 190), (7, 60), (6, 110), (7, 60), (9, 60), (10, 60), (9, 300)]
for side, name, fingers in (('L', 'LEFT', (3, 2, 1, 0)), ('R', 'RIGHT', (4, 3, 2, 1, 0))):
    a = pool.animation(name + '_FLASHING_DOT')
    a.hold('NO_FLASING')
    for i in fingers:
        label = '%s_%s' % (name, ('PINKY', 'RING', 'MIDDLE', 'INDEX', 'THUMB')[i])
        x, y = rest(side, i)
        a.begin(label)
        for r, ms in PULSE:
            a.frame(dot(x, y, r), ms, box=(int(x) - 12, int(y) - 12, 26, 26), ground=('skinB', 14))
        a.end(label)
        a.hold(label + '_LOOP')                    # the finger leaves now and strikes

# ---------- sounds ----------
for name in ('AlwaysComeback', 'Exercises', 'FindLeftShift', 'FindRightShift', 'GameBreak2', 'GameBreak3', 'GameBreak4', 'GameBreak5', 'HoldIt',
             'LearnNewKeys', 'PowerBooster5', 'PracticeThe', 'PracticeTyping', 'PressKey', 'PressShadedKey', 'Reach', 'TypeLSh', 'TypeRSh', 'WarmUp'):
    pool.sound(name, channel=0)
for name in ('ButtonToggle', 'FastBtn', 'SlowBtn'):
    pool.sound(name)

pool.save()
