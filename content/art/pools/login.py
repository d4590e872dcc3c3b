"""The log-on page: pool LOGIN. A child finds the class and the name, or types a new name.

Every part comes twice: with a list of classes (names in _NETWORK), and without one. The rings around
lists and fields lie above the text, so they are hollow.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from scenery import *                              # noqa: E402
from studio import Pool                            # noqa: E402

THINGS_AT = [(602, 328), (560, 368), (504, 382), (448, 385), (392, 380), (338, 354), (318, 306), (34, 136), (150, 150), (214, 196), (300, 214),
             (292, 258), (612, 284)]
# app/pages/login_screen.cpp and teacher_list.cpp put the lists and fields on these places.
TEACHERS, CLASSES, STUDENTS = (9, 26, 134, 140), (178, 26, 132, 134), (347, 26, 253, 134)      # the lists
FIRST, LAST = (347, 191, 122, 24), (477, 191, 129, 24)            # the name fields
BOX_BLUE = dict(ground=('blue', 7), even=True)
pool = Pool('LOGIN', size=(640, 442))


# ---------- background ----------
def field(x, y, w, h):
    return f(rr(x - 1, y - 1, w + 2, h + 2, 4), NAVY) + f(rr(x, y, w, h, 3), PAPER)


def step(x, number, words):
    """A heading that says what to choose first."""
    return f(el(x + 7, 15.5, 6.5), C('cyan', 13)) + text(x + 7, 19.5, number, 11, INK, True, 'middle') + text(x + 20, 20, words, 13, WHITE, True)


def page(classes):
    o = sky(70, 72, (11, 9, 7, 5), (130, 250, 390)) + moon(72, 66, 36) + bank(388, N(9), 20) + bank(410, N(12), -16)
    if classes:
        o += panel(170, 3, 164, 164) + step(180, '1', 'Your class') + f(rr(*CLASSES, 3), PAPER)
    o += panel(339, 3, 286, 255) + f(rr(*STUDENTS, 3), PAPER)
    return o + (step(349, '2', 'Your name') if classes else text(353, 20, 'Your name', 13, WHITE, True))


pool.still('NETWORK_BKGND', page(True))
pool.still('STANDALONE_BKGND', page(False))
# Only in the editions that know teachers; it covers the moon.
pool.still('TCHRLIST_BKGND_NETWORK', panel(2, 3, 165, 170) + text(15, 20, 'Your teacher', 13, WHITE, True) + f(rr(*TEACHERS, 3), PAPER), ground=('night', 7))
# Only while names can be typed.
for name, label, (x, y, w, h) in (('EDIT', 'First Name', FIRST), ('EDIT_LAST', 'Last Name', LAST)):
    pool.still(name + '_LABEL', text(x + 4, 184, label, 13, WHITE, True) + field(x, y, w, h), **BOX_BLUE)


# ---------- rings around what has the keyboard ----------
def ring(x, y, w, h, r):
    return '<path fill-rule="evenodd" fill="%s" d="%s %s"/>' % (ACTIVE, rr(x - 3, y - 3, w + 6, h + 6, r + 3), rr(x, y, w, h, r))


for name, (x, y, w, h) in (('TCHRLIST', TEACHERS), ('CLASSLIST', CLASSES), ('STUDLIST', STUDENTS), ('EDIT', FIRST), ('EDIT_LASTNAME', LAST)):
    if name.endswith('LIST'): w += 17                             # the scroll bar is part of it
    for suffix in ('_NETWORK',) if name in ('TCHRLIST', 'CLASSLIST') else ('', '_NETWORK'):
        pool.still(name + '_HIGHLIGHT' + suffix, ring(x, y, w, h, 3), **BOX_BLUE)


# ---------- scroll bars, 14 wide ----------
def arrow(x, y, up, state):
    face = {'UP': N(21), 'DN': N(15), 'DIS': C('blue', 18)}[state]
    track = f(rr(x, y + 7 if up else y, 14, 7, 0), PAPER2)        # below its inner corners
    return track + f(rr(x, y, 14, 14, 5), face) + at(x + 7, y + 7, 1, st('M-3.4,1.8 L0,-1.8 L3.4,1.8' if up else 'M-3.4,-1.8 L0,1.8 L3.4,-1.8', WHITE, 2))


def scroll_bar(name, x, y, h):
    """The thumb runs from the place of its first frame to that of its second one."""
    a = pool.animation(name)
    a.hold('BACKGROUND', f(rr(x, y, 14, h, 5), PAPER2), **BOX_BLUE)
    for state in ('UP', 'DN', 'DIS'):
        a.hold('UPBTN_' + state, arrow(x, y, True, state), **BOX_BLUE)
        a.hold('DNBTN_' + state, arrow(x, y + h - 14, False, state), **BOX_BLUE)
    for state, color in (('UP', N(26)), ('DN', N(20))):
        a.begin('THUMB_' + state)
        for top in (y + 17, y + h - 17 - 38):
            a.frame(f(rr(x + 2, top, 10, 38, 4), color), 1000, ground=('blue', 20), even=True)
        a.end('THUMB_' + state)


scroll_bar('TEACHER_SCROLL', 146, 26, 140)
scroll_bar('CLASS_SCROLL', 313, 26, 134)
scroll_bar('STUD_SCROLL', 603, 26, 134)
scroll_bar('STUD_NETWORK_SCROLL', 603, 26, 134)

# ---------- buttons: each state is an animation of its own ----------
STATES = {'UP': 'up', 'DOWN': 'down', 'FOCUS': 'focus', 'FOCUS_DOWN': 'down', 'CURSOROVER': 'over'}
for name, (x, y, w, h), label, kind, size, ground in (
        ('DONE', (477, 222, 129, 28), 'OK', 'primary', 15, ('blue', 7)),
        ('OLD_GAME', (347, 222, 122, 28), 'Old Game', 'primary', 15, ('blue', 7)),
        ('NEW_GAME', (477, 222, 129, 28), 'New Game', 'primary', 15, ('blue', 7)),
        ('QUIT', (546, 408, 80, 28), 'Quit', 'plain', 13, ('night', 12))):
    for state, look in STATES.items():
        drawn = button(x, y, w, h, label, look, kind if look in ('focus', 'down') else 'plain', size=size)      # bright: what Return presses
        for suffix in ('', '_NETWORK'):
            pool.still('%s_BTN_%s%s' % (name, state, suffix), drawn, box=(x, y, w, h), ground=ground, even=True)
pool.button('BTN_PLAY_AND_PRACTICE', lambda state: button(392, 408, 146, 28, 'Play and Practice', state), box=(392, 408, 146, 28), ground=('night', 12), even=True)

# ---------- scenery ----------
float_things(pool, THINGS_AT)
hover(pool, 456, 316, .84)
greet(pool, 88, 258, .95, talk=4700)

for i in range(1, 5):
    pool.sound('Login%d' % i, channel=2)
for name in ('OK', 'Quit', 'PlayPrac'):
    pool.sound(name)
pool.save()
