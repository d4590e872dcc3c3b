"""The certificate for the whole course, to be printed: pool CERTIF. It fills a sheet, and the program
writes the name in yellow, 18 points, from (108, 23) to (670, 51). Twice as fine as a picture on the
screen.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

DARK = C('plum', 1)
WIDTH, HEIGHT, FINE = 690, 744, 2


def medal(x, y, size):
    """A home key on two ribbons."""
    o = ''
    for dx, c in ((-22, 'coral'), (22, 'cyan')):
        o += two('M%d,30 h34 l%d,80 l-17,-14 l-17,14Z' % (dx - 17, dx // 4), C(c, 9), C(c, 6), -5, 0)
    o += f(el(1, 3, 62), C('amber', 8)) + f(el(0, 0, 60), C('amber', 12)) + f(el(0, 0, 50), C('amber', 14))
    return at(x, y, size, o + badge(0, -2, 32))


def frame():
    """A coloured edge with the name's band at its top, and a key cap in each corner of the white below."""
    o = f(rr(0, 0, WIDTH, HEIGHT, 0), WHITE) + f(rr(0, 0, WIDTH, HEIGHT, 22), C('night', 18)) + f(rr(7, 7, WIDTH - 14, HEIGHT - 14, 16), C('amber', 12))
    o += f(rr(11, 11, WIDTH - 22, HEIGHT - 22, 13), WHITE) + clip(rr(11, 11, WIDTH - 22, HEIGHT - 22, 13), f(rr(0, 0, WIDTH, 63, 0), C('night', 18)) + f(rr(0, 63, WIDTH, 4, 0), C('amber', 12)))
    o += text(100, 44, 'Name:', 23, WHITE, True, 'end')
    for x, y, s in ((42, 102, 'F'), (WIDTH - 42, 102, 'J')):
        o += f(rr(x - 19, y - 18, 38, 40, 9), C('night', 26)) + f(rr(x - 19, y - 20, 38, 37, 9), C('night', 33))
        o += f(rr(x - 14, y - 17, 28, 28, 6), WHITE) + text(x, y + 5, s, 21, DARK, True, 'middle') + f(rr(x - 5, y + 7, 10, 2, 1), DARK)
    return o


def scene():
    """The guide and the driver celebrate in their night sky."""
    x, y, w, h = 26, 244, 638, 424
    o = at(x, y, 1, sky(320, 200, (13, 11, 9, 7), (150, 270, 400), w, h) + moon(560, 66, 28) + bank(338, N(12), 20, h, 700) + bank(370, N(15), -16, h, 700))
    for dx, dy, k, r in ((52, 56, 'lantern', -8), (236, 52, 'kite', 8), (474, 60, 'planet', 0), (606, 330, 'feather', 10), (388, 340, 'key', -10),
                         (30, 220, 'apple', -6), (520, 372, 'plane', -8)):
        o += at(x + dx, y + dy, 1.1, thing(k), r)
    o += at(166, 440, 1.22, guide(3, arm_wave())) + at(514, 480, 1.3, car(driver(-2)), -4, True)
    return clip(rr(x, y, w, h, 12), o) + medal(376, 340, 1)


def page():
    o = frame() + text(345, 146, 'Final Certificate', 62, DARK, True, 'middle')
    for y, s in ((190, 'This student has finished every mission of Tapwise 3'), (217, 'and can type with all ten fingers.')):
        o += text(345, y, s, 20, DARK, True, 'middle')
    o += scene()
    for x, s in ((40, 'Date'), (368, 'Teacher')):
        w = width(s, 15, True)
        o += text(x, 711, s, 15, DARK, True) + f(rr(x + w + 10, 711, 282 - w, 2, 0), DARK)
    return at(0, 0, FINE, o)


pool = Pool('CERTIF')
pool.picture('FNLCRT', page(), (WIDTH * FINE, HEIGHT * FINE), ground=('ink', 21))
pool.save()
