"""Where the fingers rest, told before each lesson: pool HOMEREM.

Six sprites play side by side, so they all get the same frames: a table of moments says what each of
them shows. The first one comes to the front or goes to the back when the child skips ahead; it
stands alone. The pictures follow the three spoken sentences.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from lesson_parts import *                         # noqa: E402
from studio import Pool                            # noqa: E402

LEFT, RIGHT = 'ASDF', ';LKJ'                       # little finger first
DARK = C('plum', 1)


def room():
    o = desk() + keyboard() + text(624, 372, 'Press any key', 13, C('cyan', 16), True, 'end') + text(624, 388, 'to go on.', 13, C('cyan', 16), True, 'end')
    return o + nav({i: None for i in range(10)}, here=1)


pool = Pool('HOMEREM', size=(640, 442), background=room())


# ---------- who speaks, on a screen of his or her own ----------
def speaker(who, mouth, blink):
    inside = rr(21, 15, 136, 122, 12)
    return (two(rr(14, 8, 150, 136, 18), N(26), N(18), -4, -4) + f(inside, C('cyan', 5)) +
            clip(inside, f(el(89, 90, 62), C('cyan', 6)) + at(89, 78, .72, who(1, mouth=mouth, blink=blink))))


def bubble():
    return f('M188,64 L172,76 L188,88Z', PAPER) + f(rr(184, 12, 432, 126, 16), C('blue', 18)) + f(rr(184, 12, 432, 123, 16), PAPER)


def chips(x, s, keys):
    o = text(x, 46, s, 15, DARK, True)
    for i, k in enumerate(keys):
        o += f(rr(x + i * 45, 62, 40, 42, 8), N(15)) + f(rr(x + i * 45, 62, 40, 39, 8), N(28)) + f(rr(x + i * 45, 63, 40, 38, 8), N(24))
        o += text(x + i * 45 + 20, 89, k, 20, WHITE, True, 'middle')
    return o


WORDS = [text(400, 82, 'Put your fingers on the home keys.', 22, DARK, True, 'middle'),
         chips(206, 'Left hand', LEFT) + chips(416, 'Right hand', RIGHT[::-1]),
         text(400, 70, 'Your thumbs rest on the space bar.', 22, DARK, True, 'middle') +
         text(400, 102, 'Feel the little bumps on F and J.', 15, DARK, True, 'middle')]


def lights(known, now):
    return ''.join(keycap(k, 'next' if k in now else 'up', True) for k in known)


def glove(side, y=0):
    """A flyer's glove: it fits whoever speaks and whoever watches."""
    x, o = 178 if side == 'L' else 390, hand(side, skin='skinA')
    for i, c in ((8, C('cyan', 6)), (9, C('cyan', 7)), (14, C('cyan', 10)), (16, C('cyan', 11))):
        o = o.replace(C('skinA', i), c)
    return at(0, y, 1, o + f(rr(x - 82, 390, 164, 60, 12), C('amber', 9)) + f(rr(x - 82, 387, 164, 14, 7), C('amber', 13)))


# ---------- moments: section, milliseconds, what is seen ----------
FALL, RISE = (-150, -104, -60, -26, -4, 6, 3, 0), (170, 128, 84, 46, 18, -4, -2, 0)
TALK = .3, 1.1, .6, 1.2, .4, .9, .2, 1, .5, 1.2, .3, .8
moments = [('INTRO', 45, dict(top=a, hands=b, words=0)) for a, b in zip(FALL, RISE)]


def say(ms, **seen):
    """A stretch of speech: the mouth moves, the eyes close now and then."""
    for _ in range(round(ms / 110)):
        i = len(moments)
        moments.append(('THE_REMINDER', 110, dict(seen, mouth=TALK[i % len(TALK)], blink=i % 31 == 0)))


say(1980, words=0)
say(1100, words=1)                                 # "Left hand", and each key as it is named
known = ''
for k, ms in zip(LEFT + RIGHT[::-1], (330, 330, 220, 990, 330, 330, 440, 880)):
    known += k
    say(ms, words=1, known=known, now=k)
say(3200, words=2, known=known + ' ', now=' ')
moments += [('LEAVE', 45, dict(top=y, known=known, words=2)) for y in FALL[::-1]]

TOP = dict(box=(8, 4, 612, 142), ground=('night', 8), even=True)
BOXES = {'L': (0, 150, 330, 261), 'R': (230, 150, 330, 261)}
ROLES = {
    'BEG_0': lambda m: (speaker(guide, m.get('mouth', .3), m.get('blink', False)), TOP),
    'BEG_0A': lambda m: (speaker(driver, m.get('mouth', .3), m.get('blink', False)), TOP),
    'BEG_1': lambda m: (lights(m.get('known', ''), m.get('now', '')), dict(box=(8, 150, 612, 195), ground=('night', 5), even=True)),
    'BEG_2': lambda m: (HANDS['L', m.get('hands', 0)], dict(box=BOXES['L'])),
    'BEG_3': lambda m: (HANDS['R', m.get('hands', 0)], dict(box=BOXES['R'])),
    'BEG_4': lambda m: (bubble(), TOP),
    'BEG_5': lambda m: (WORDS[m['words']] if 'words' in m else '', dict(TOP, ground=('blue', 22))),
}
HANDS = {(side, y): glove(side, y) for side in 'LR' for y in RISE}
for name, role in ROLES.items():
    a = pool.animation(name)
    section = None
    for label, ms, seen in moments:
        if label != section:
            if section: a.end(section)
            a.begin(label)
            section = label
        svg, how = role(seen)
        a.frame(svg, ms, y=seen.get('top', 0) if how['box'] == TOP['box'] else 0, **how)
    a.end(section)

for name in ('HomePosition', 'HomeDir1', 'HomeDir2'):
    pool.sound(name, channel=0)
pool.save()
