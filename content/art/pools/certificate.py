"""The certificate for the whole course, to be printed: pool CERTIF. The program writes the name in
yellow, 18 points, from (108, 23) to (670, 51).
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

DARK = C('plum', 1)


def medal(x, y, size):
    """A home key on two ribbons."""
    o = ''
    for dx, c in ((-22, 'coral'), (22, 'cyan')):
        o += two('M%d,30 h34 l%d,80 l-17,-14 l-17,14Z' % (dx - 17, dx // 4), C(c, 9), C(c, 6), -5, 0)
    o += f(el(1, 3, 62), C('amber', 8)) + f(el(0, 0, 60), C('amber', 12)) + f(el(0, 0, 50), C('amber', 14))
    return at(x, y, size, o + badge(0, -2, 32))


def page():
    o = f(rr(0, 0, 690, 520, 0), N(4)) + f(rr(8, 70, 674, 442, 10), C('blue', 18)) + f(rr(11, 73, 668, 436, 8), WHITE)
    o += text(30, 44, 'Name:', 18, WHITE, True)
    o += text(345, 136, 'Final Certificate', 48, DARK, True, 'middle')
    for y, s in ((184, 'This student has finished every mission of Tapwise 3'), (210, 'and can type with all ten fingers.')):
        o += text(345, y, s, 20, DARK, True, 'middle')
    o += clip(rr(11, 230, 668, 216, 0), at(130, 304, .8, guide(3, arm_wave()))) + medal(345, 314, 1) + at(546, 322, 1.08, car(driver(-2)), 3, True)
    for x, y, k, r in ((440, 250, 'planet', 0), (600, 250, 'kite', 10), (446, 396, 'feather', 0), (48, 256, 'lantern', -8), (636, 396, 'key', 8)):
        o += at(x, y, .9, thing(k), r)
    o += f(rr(11, 446, 668, 63, 0), WHITE) + f(rr(11, 446, 668, 2, 0), PAPER2)
    for x, s in ((40, 'Date'), (368, 'Teacher')):
        w = width(s, 15, True)
        o += text(x, 490, s, 15, DARK, True) + f(rr(x + w + 10, 490, 282 - w, 2, 0), DARK)
    return o


pool = Pool('CERTIF')
pool.picture('FNLCRT', page(), (690, 520), ground=('ink', 21))
pool.save()
