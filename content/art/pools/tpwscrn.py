"""What all activity screens share: pool TPWSCRN. The navigation bar, the mission information panel
and the spoken names of the keys.

A name in this pool hides the same name in the pool of a screen.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from lesson_parts import *                         # noqa: E402
from studio import Pool                            # noqa: E402

pool = Pool('TPWSCRN', size=(640, 442))

# ---------- navigation bar ----------
# Button, its place in the bar, the sound that names it.
BAR = [('MAINMENU', 0, 'MainMenu'), ('LESSON', 1, 'Lesson'), ('PRINT', 2, 'Print'), ('NOTEBOOK', 3, 'Notebook'), ('CHARTS', 4, 'Charts'),
       ('ZIVADAVEVI', 5, 'KeyFig'), ('ZIDOVIDUZIDADEVA', 6, 'WindTyp'), ('RODURURU', 7, 'Rodururu'), ('DAREZOVEZ', 8, 'DareZove'),
       ('RADEDUVEZORIDIDU', 9, 'DictStat')]
for name, i, sound in BAR:
    s, icon = NAV[i]
    pool.button('BTN_' + name, lambda state: button(*nav_place(i), s, state, icon=icon, size=11, r=6, lip=2),
                box=nav_place(i), ground=('night', 3), even=True)
    pool.sound(sound)

# ---------- mission information: a tab at the left edge pulls out a panel ----------
TOP, WIDE, OPEN, MOVING = 334, 286, 122, 105       # the program reckons its texts from the lower edge of these two heights
AWAY = 256                                         # so far left, the panel's handle lies where the tab was


def info():
    box = f(rr(-12, TOP, 274, 75, 10), SKYB) + f(rr(-12, TOP + 1, 273, 73, 9), N(3))
    return clip(rr(256, 340, 40, 70, 0), tab(256, 'back')) + box


on_keys = dict(ground=('night', 8))
pool.button('BTN_MISSIONINFO', lambda state: tab(0, 'list', state), box=(0, 350, 30, 56), **on_keys)
pool.button('BTN_MISSIONINFO_BACK', lambda state: clip(rr(262, 340, 40, 70, 0), tab(256, 'back', state)), box=(262, 350, 24, 56), **on_keys)

still = lambda a, ms: a.frame(info(), ms, box=(0, TOP, WIDE, OPEN), whole=True, **on_keys)
moving = lambda a, x: a.frame(info(), 35, x=x, box=(0, TOP, WIDE, MOVING), whole=True, **on_keys)
a = pool.animation('SPR_MISSIONINFO_SLIDEOUT')
for part in (1, .8, .55, .34, .18, .08, .02):
    moving(a, -round(AWAY * part))
still(a, 30)
a = pool.animation('SPR_MISSIONINFO_SLIDEBACK')
still(a, 30)
for part in (.05, .18, .4, .66, .88, 1):
    moving(a, -round(AWAY * part))


def item(icon, done, number=''):
    """One line of the To Do List as a small key, 28 x 35."""
    face, lip = (C('green', 11), C('green', 7)) if done else (N(21), N(12))
    o = f(rr(0, 0, 28, 35, 6), lip) + f(rr(0, 0, 28, 33, 6), face)
    if number: return o + text(14, 22, number, 17, WHITE, True, 'middle')
    ink = INK if done else WHITE
    return o + at(14, 11 if done else 16, .7, icons(icon, ink, face)) + (at(14, 26, .42, icons('tick', INK, INK)) if done else '')


for i in range(1, 26):
    pool.picture('SPR_LESSON_%d' % i, item('lesson', False, str(i)), (28, 35), ('night', 3), True)
pool.picture('SPR_LESSON_DONE', item('lesson', True), (28, 35), ('night', 3), True)
# In a row the program sets three of them closer than the others: they are that much wider.
for name, icon, wide in (('ZIDOVIDUZIDADEVA', 'zid', 28), ('RODURURU', 'rod', 32), ('DAREZOVEZ', 'dare', 30), ('NOTEBOOK', 'note', 30),
                         ('ZIVADAVEVI', 'ziv', 28), ('RADEDUVEZORIDIDU', 'rad', 28)):
    pool.picture('SPR_' + name, item(icon, False), (wide, 35), ('night', 3), True)
    pool.picture('SPR_%s_DONE' % name, item(icon, True), (wide, 35), ('night', 3), True)

for name in ('MissionL', 'MissionR', 'MissionS'):
    pool.sound(name)
for name in ('StepDone', 'StepSlip', 'RoundEnd'):                     # of the activities
    pool.sound(name, channel=2)

# ---------- the names of the keys, all on channel 1: the next correct key cuts them off ----------
for name in [*'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789', 'Apos', 'AtSi', 'BkSl', 'Colo', 'Comm', 'Doll', 'Entr', 'Excl', 'Hyph', 'LBrt', 'LftP',
             'Perc', 'Peri', 'Ques', 'Quot', 'RBrt', 'RgtP', 'Semi', 'Shif', 'SpBr', 'Unde']:
    pool.sound('Type' + name, channel=1)

pool.save()
