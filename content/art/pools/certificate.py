"""The certificate for the whole course, to be printed: pool CERTIF. It fills a sheet, and the program
writes the name in its middle, in the box NAME. Twice as fine as a picture on the screen.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402

DARK = C('plum', 1)
WIDTH, HEIGHT, FINE = 690, 740, 2
NAME = 50, 162, 640, 262                           # as in student_print_jobs.cpp, there in fine pixels


def medal(x, y, size):
    """A home key on two ribbons."""
    o = ''
    for dx, c in ((-22, 'coral'), (22, 'cyan')):
        o += two('M%d,30 h34 l%d,80 l-17,-14 l-17,14Z' % (dx - 17, dx // 4), C(c, 9), C(c, 6), -5, 0)
    o += f(el(1, 3, 62), C('amber', 8)) + f(el(0, 0, 60), C('amber', 12)) + f(el(0, 0, 50), C('amber', 14))
    return at(x, y, size, o + badge(0, -2, 32))


def frame():
    """A coloured edge with a key cap in each corner, round a white sheet."""
    o = f(rr(0, 0, WIDTH, HEIGHT, 0), WHITE) + f(rr(0, 0, WIDTH, HEIGHT, 22), C('night', 18)) + f(rr(7, 7, WIDTH - 14, HEIGHT - 14, 16), C('amber', 12))
    o += f(rr(11, 11, WIDTH - 22, HEIGHT - 22, 13), WHITE)
    for x, y, s in ((42, 44, 'F'), (WIDTH - 42, 44, 'J')):
        o += f(rr(x - 19, y - 18, 38, 40, 9), C('night', 26)) + f(rr(x - 19, y - 20, 38, 37, 9), C('night', 33))
        o += f(rr(x - 14, y - 17, 28, 28, 6), WHITE) + text(x, y + 5, s, 21, DARK, True, 'middle') + f(rr(x - 5, y + 7, 10, 2, 1), DARK)
    return o


def scene():
    """The guide and the driver celebrate in their night sky."""
    o = at(26, 356, 1, sky(320, 140, (13, 11, 9, 7), (110, 200, 300), 638, 296) + moon(560, 52, 22) + bank(222, N(12), 20, 296, 700) + bank(248, N(15), -16, 296, 700))
    for x, y, k, r in ((72, 400, 'lantern', -8), (250, 396, 'kite', 8), (456, 392, 'planet', 0), (640, 584, 'feather', 10), (398, 592, 'key', -10),
                       (48, 520, 'apple', -6), (536, 606, 'plane', -8)):
        o += at(x, y, .95, thing(k), r)
    o += at(146, 478, .92, guide(3, arm_wave())) + at(516, 514, 1.16, car(driver(-2)), -4, True)
    return clip(rr(26, 356, 638, 296, 12), o) + medal(345, 436, 1)


def page():
    o = frame()
    o += text(345, 96, 'Certificate', 68, DARK, True, 'middle')
    o += text(345, 146, 'This certificate belongs to', 18, DARK, True, 'middle')
    o += f(rr(NAME[0], NAME[3] + 4, NAME[2] - NAME[0], 3, 1.5), C('amber', 11))
    for y, s in ((308, 'who has finished every mission of Tapwise 3'), (335, 'and can type with all ten fingers.')):
        o += text(345, y, s, 20, DARK, True, 'middle')
    o += scene()
    for x, s in ((40, 'Date'), (368, 'Teacher')):
        w = width(s, 15, True)
        o += text(x, 704, s, 15, DARK, True) + f(rr(x + w + 10, 704, 282 - w, 2, 0), DARK)
    return at(0, 0, FINE, o)


pool = Pool('CERTIF')
pool.picture('FNLCRT', page(), (WIDTH * FINE, HEIGHT * FINE), ground=('ink', 21))
pool.save()
