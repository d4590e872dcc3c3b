"""The checkpoint: nine words around an alarm clock. Pool CHECKPT.

A finished word moves the hands and lights a part of the ring; the next word only comes when both have
said so, and keys typed before that are lost. So the cues come early and the movement ends after them.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

X, Y = 340, 196                                    # the middle of the clock
GREEN, GLOW = C('green', 11), C('green', 14)
pool = Pool('CHECKPT', size=(640, 442))


def polar(r, degrees):
    a = math.radians(degrees - 90)
    return X + r * math.cos(a), Y + r * math.sin(a)


def part(i, fill, ink):
    """One of the nine parts of the ring, 0 to 8."""
    gap = math.degrees(1.2 / 120)
    (x0, y0), (x1, y1) = polar(120, -139.5 + 31 * i + gap), polar(120, -108.5 + 31 * i - gap)
    x, y = polar(120, -124 + 31 * i)
    return ('<path d="M%.2f,%.2f A120,120 0 0 1 %.2f,%.2f" fill="none" stroke="%s" stroke-width="34"/>' % (x0, y0, x1, y1, fill) +
            text(x, y + 6, str(i + 1), 17, ink, True, 'middle'))


def pointers(i):
    """The face with both hands; the long one points at part i."""
    a = -124 + 31 * i
    return (face() + at(X, Y, 1, f('M-4,8 L-2.6,-62 H2.6 L4,8Z', C('coral', 6)), a * .5 - 62) +
            at(X, Y, 1, f('M-5,14 L-3,-80 L0,-90 L3,-80 L5,14Z', N(11)), a) + two(el(X, Y, 11), C('amber', 13), C('amber', 9), -3, -3))


def face():
    return f(el(X, Y, 99), N(24)) + f(el(X, Y, 96), N(34)) + ''.join(f(el(*polar(84, k * 31 - 124), 2.5), N(26)) for k in range(9))


def bells(turn=0):
    """Both bells with the hammer between them."""
    o = ''.join(at(X + s * 92, 52, 1, two('M-42,16 A42,38 0 0 1 42,16Z', C('amber', 13), C('amber', 9), -6, -4), s * 33) for s in (-1, 1))
    return o + at(X, 44, 1, f(rr(-4, -30, 8, 30, 3), N(27)) + f(rr(-15, -36, 30, 13, 6), N(31)), turn)


def display(ground=2):
    """Where the word stands: near-white text on a dark ground."""
    o = f(rr(282, 282, 116, 112, 16), C('amber', 9)) + f(rr(282, 282, 114, 109, 16), C('amber', 13))
    return o + f(rr(288, 288, 104, 98, 11), N(ground)) + (f(rr(300, 334, 80, 2, 1), N(18)) if ground == 2 else '')


def clock(turn=0):
    o = bells(turn) + two(el(X, Y, 162), C('coral', 7), C('coral', 4), -12, -12) + f(el(X, Y, 144), N(7)) + f(el(X, Y, 140), N(4))
    return o + ''.join(part(i, N(12), N(30)) for i in range(9)) + face()


def scene():
    o = sky(X, Y, (11, 9, 7, 5), (210, 290, 400), stars=[s for s in STARS if s != (64, 52)]) + moon(582, 66, 26) + bank(366, N(8), 20) + bank(388, N(10), -16)
    for s in (-1, 1):
        o += st('M%s,330 L%s,386' % (n(X + s * 96), n(X + s * 122)), C('coral', 4), 20)
    o += text(20, 40, 'Checkpoint', 20, WHITE, True) + text(20, 61, 'Type nine words', 13, C('cyan', 16), True)
    return o + clock() + display() + at(84, 258, .88, guide(3), name='guide') + nav({i: None for i in range(10)})


a = pool.animation('BACKGROUND')
a.frame(scene(), 100)
a.hold('AFTER_INTRO', scene())

# ---------- the intro: the clock rings, then its display lights up ----------
a = pool.animation('SCREEN_FLASH_ON')


def rings(turn):
    """The hammer strikes one of the bells."""
    s = 1 if turn > 0 else -1
    waves = ''.join(st('M%s,%s Q%s,%s %s,%s' % tuple(n(v) for v in (X + s * (r + 118), 14 - r * .5, X + s * (r + 134), 24 - r * .3, X + s * (r + 138), 44)), C('amber', 14), 3)
                    for r in (0, 11))
    return f(rr(X - 24, 0, 48, 33, 0), N(11)) + at(X, 44, 1, f(rr(-4, -30, 8, 30, 3), N(27)) + f(rr(-15, -36, 30, 13, 6), N(31)), turn) + waves


everything = dict(box=(170, 0, 340, 411), ground=('night', 11))
for i in range(12):
    a.frame(pointers(4) + rings((22, -22)[i % 2]) + display(0), 70, **everything)
for ground, ms, where in ((11, 70, 3), (6, 90, 2), (22, 70, 1), (9, 70, .3), (4, 70, 0)):
    a.frame(pointers(where) + display(ground), ms, **everything)
a.hold('AFTER_INTRO')

# ---------- hands: the part that is due now shines with them ----------
ring = dict(box=(190, 46, 300, 300), ground=('night', 4), even=True)
a = pool.animation('CLOCK_HANDS')


def due(i, where):
    """The display overlaps the face, so it is drawn again."""
    return (part(i, ACTIVE, INK) if i < 9 else '') + pointers(where) + display()


a.hold('START', due(0, 0), **ring)
for i in range(1, 10):
    a.begin('WORD%d' % i)
    for step in (.3, .75):
        a.frame(due(i, i - 1 + step), 30, **ring)
    a.end('WORD%d' % i)
    a.begin('SIT_WORD%d' % i)
    for step, ms in ((1.08, 45), (.97, 45)):
        a.frame(due(i, i - 1 + step), ms, **ring)
    a.hold('REST%d' % i, due(i, i), **ring)
    a.end('SIT_WORD%d' % i)
a.begin('FINAL_ANIM')
TURN = 360 / 31
for k in range(1, 37):                             # three turns, slower and slower, to twelve o'clock
    ease = 1 - (1 - k / 36) ** 2
    a.frame(due(9, 9 + (4 - 9 + 3 * TURN) * ease), 50, **ring)
a.frame(due(9, 4), 700, **ring)
a.end('FINAL_ANIM')

# ---------- the parts of the ring ----------
for i in range(9):
    a = pool.animation('CLOCK%d' % (i + 1))
    a.frame(part(i, WHITE, INK), 30, **ring)
    a.begin('ALL_VISIBLE')
    a.frame(part(i, WHITE, INK), 60, **ring)
    a.frame(part(i, GLOW, INK), 90, **ring)
    a.hold('LIT', part(i, GREEN, INK), **ring)
    a.end('ALL_VISIBLE')
    a.begin('FINAL_ANIM')                          # a light runs round the ring
    for turn in range(3):
        a.frame(part(i, GREEN, INK), 60 + (i if turn == 0 else 0) * 60, **ring)
        a.frame(part(i, C('amber', 14), INK), 120, **ring)
        a.frame(part(i, GLOW, INK), 60, **ring)
        a.frame(part(i, GREEN, INK), 300, **ring)
    a.hold('STAY', part(i, GREEN, INK), **ring)
    a.end('FINAL_ANIM')

pool.sound('CheckPoint', channel=0)
pool.sound('ClockTck')
pool.sound('ClockWnd')
pool.save()
