"""The ground of the import utility: pool IMPORT. White text and standard buttons stand on it."""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from parts import *                                # noqa: E402
from studio import Pool                            # noqa: E402


def page():
    """The texts have a calm blue ground; below them, what has been typed flies over to the new program."""
    o = sky(320, 400, (11, 9, 7, 5), (130, 240, 350)) + bank(396, N(9), 20) + panel(10, 8, 620, 342, 12)
    for x, k in ((70, 'book'), (118, 'feather'), (166, 'key')):
        o += at(x, 396 - (x - 70) * .1, .9, thing(k), -6)
    for x in (208, 226, 244):
        o += f(el(x, 392 - (x - 208) * .1, 2.5), C('cyan', 13))
    return o + at(322, 388, .68, car(driver(-2)), -4)


Pool('IMPORT', size=(640, 442), background=page()).save()
