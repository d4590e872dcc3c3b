"""Play and Practice: whoever comes here chooses a mission, a level and goals. Pool PLAYPRAC."""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from scenery import *                              # noqa: E402
from studio import Pool                            # noqa: E402

THINGS_AT = [(592, 318), (566, 374), (516, 402), (456, 410), (396, 404), (344, 376), (330, 320), (24, 300), (252, 292), (290, 346),
             (262, 400), (204, 296), (610, 276)]


def scene():
    return sky(456, 340, (12, 10, 8, 6), (110, 210, 330)) + moon(22, 58, 11) + bank(396, N(9), 20) + bank(416, N(12), -16)


pool = Pool('PLAYPRAC', size=(640, 442), background=scene())
float_things(pool, THINGS_AT)
hover(pool, 456, 338, .84)
greet(pool, 104, 315, .76)


# ---------- the console ----------
def plate(x, w):
    """A goal stands on it, with its unit behind the number."""
    return f(rr(x, 152, w, 36, 5), PAPER2)


def console():
    o = panel(44, 10, 552, 238, 12) + text(63, 38, 'Play and Practice', 18, WHITE, True) + text(63, 175, 'Your goals', 15, WHITE, True)
    for x, y, s in ((63, 69, 'Mission'), (365, 69, 'Level'), (195, 145, 'Accuracy'), (365, 145, 'Speed')):
        o += text(x, y, s, 13, WHITE, True)
    o += plate(195, 122) + plate(365, 200)
    return o + text(305, 176, '%', 15, INK, True, 'middle') + text(496, 167, 'words', 12, INK, True) + text(496, 181, 'per minute', 12, INK, True)


pool.still('SPR_POPUPBKGND', console())
for name, x, w, s, kind in (('BTN_LOGIN_SCREEN', 288, 146, 'Back to Login', 'plain'), ('BTN_OKAY', 444, 121, 'OK', 'primary')):
    pool.button(name, lambda state: button(x, 203, w, 30, s, state, kind, size=15 if s == 'OK' else 13), box=(x, 203, w, 30), ground=('blue', 7), even=True)

for name in ('OK', 'LoginScr'):
    pool.sound(name)
pool.save()
