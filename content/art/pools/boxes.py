"""Boxes above a screen: messages (pool SMSGBOX), help (HELP), and what the program says about itself
(CREDITS). Messages are white on the night of the children's pages, credits black on paper.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

on_box = dict(ground=('night', 9), even=True)

# ---------- messages ----------
pool = Pool('SMSGBOX')
pool.picture('MBTILE', '<rect width="64" height="64" fill="%s"/>' % N(9) + ''.join(f(el(x, y, r), N(14)) for x, y, r in ((13.5, 18.5, 1), (45.5, 50.5, 1.5), (54.5, 9.5, 1))), (64, 64))


def disc(ramp, face, shade, sign):
    return two(el(20, 20, 19), C(ramp, face), C(ramp, shade), -3, -3) + sign


def letter(s, color=INK):
    return text(20, 31, s, 30, color, True, 'middle')


pool.picture('MBII', disc('cyan', 13, 10, letter('i')), (40, 40), **on_box)
pool.picture('MBIQ', disc('amber', 13, 10, letter('?')), (40, 40), **on_box)
pool.picture('MBIE', disc('coral', 10, 7, st('M13,13 L27,27 M27,13 L13,27', INK, 5)), (40, 40), **on_box)
pool.picture('MBIS', disc('coral', 10, 7, f(rr(9, 16.5, 22, 7, 2), INK)), (40, 40), **on_box)
pool.picture('MBIA', two('M16,4 Q20,-2 24,4 L38,32 Q40,38 34,38 H6 Q0,38 2,32Z', C('amber', 13), C('amber', 10), -3, -3, text(20, 34, '!', 28, INK, True, 'middle')),
             (40, 40), **on_box)

# A row of buttons is drawn like this only when all of its labels are here. The bright one is what Return presses.
for label in ('OK', 'Yes', 'No', 'Cancel', 'Leave Program', "Don't Leave", 'Save', 'Save As...', 'Open', 'Retry', 'Abort', 'Exit', 'Delete', 'Rename', 'Text 1', 'Text 2'):
    w = max(84, round(width(label, 15, True)) + 32)
    for name, state, kind in (('UP', 'up', 'plain'), ('DN', 'down', 'primary'), ('FOCUS', 'focus', 'primary')):
        pool.still('MB_%s_%s' % (label.upper().replace(' ', '_'), name), button(0, 0, w, 30, label, state, kind, size=15), box=(0, 0, w, 30), **on_box)

# The password boxes have fixed places for theirs.
for name, w, label, kind in (('OK', 110, 'OK', 'primary'), ('CANCEL', 110, 'Cancel', 'plain'), ('OK_WIDE', 150, 'OK', 'primary'),
                             ('CANCEL_WIDE', 150, 'Cancel', 'plain'), ('CHANGE', 150, 'Change Password...', 'plain')):
    pool.button('PW_' + name, lambda state: button(0, 0, w, 24, label, state, kind, size=13), box=(0, 0, w, 24), **on_box)
pool.picture('PW_LOCK', st('M11,20 V13 A9,9 0 0 1 29,13 V20', N(28), 4.5) + two(rr(5, 18, 30, 21, 5), C('amber', 13), C('amber', 10), -3, -3, f(el(20, 26, 3.2), INK) + f(rr(18.6, 27, 2.8, 7, 1.4), INK)),
             (40, 40), **on_box)
pool.sound('SndLevel')
pool.save()

# ---------- help: three buttons below the page ----------
pool = Pool('HELP', size=(437, 422))
for name, x, w, label, kind in (('BTN_PREV', 30, 100, 'Previous', 'plain'), ('BTN_NEXT', 138, 100, 'Next', 'plain'), ('BTN_DONE', 307, 100, 'Done', 'primary')):
    pool.button(name, lambda state: button(x, 374, w, 30, label, state, kind), box=(x, 374, w, 30), **on_box)
pool.save()


# ---------- credits ----------
def credits():
    o = clip(rr(0, 0, 394, 438, 0), sky(200, 60, (11, 9, 7, 5), (70, 130, 210), 394, 110) + moon(348, 34, 15) + at(190, 46, .5, car(driver(2)), -4) +
             at(64, 62, .56, guide(3)) + at(286, 64, .7, thing('key'), 10) + at(128, 30, .6, thing('plane'), -8))
    o += f(rr(0, 96, 394, 342, 0), PAPER) + f(rr(0, 96, 394, 3, 0), SKYB)
    for edge, color in ((0, PLUM), (3, SKYB)):                        # the frame of all boxes
        o += '<rect x="%g" y="%g" width="%d" height="%d" fill="none" stroke="%s" stroke-width="%d"/>' % (
            (1.5, 1.5, 391, 435, color, 3) if not edge else (3.5, 3.5, 387, 431, color, 1))
    return o


pool = Pool('CREDITS', size=(394, 438))
pool.still('SPR_BACKGROUND', credits())
pool.save()
