"""Scroll bars that lean, beside a page: a rail with a handle that slides in it.

The program moves the handle straight down, not along the rail. So the handle is a plate as wide as
all of its way, and a mask over it, a piece of the page with a slit, shows only what lies in the rail.
"""
from parts import *

RIM, TROUGH = N(12), N(2)


class LeaningSlider:
    """`top`, `bottom`: of the rail. `x`: its middle at the top. `lean`: pixels to the right for each
    one down. `up`, `down`: corners of the arrows, which are also what the pointer finds."""

    edge = dict(ground=('night', 12))

    def __init__(self, x, top, bottom, lean, up, down):
        self.x, self.top, self.bottom, self.lean, self.up, self.down = x, top, bottom, lean, up, down
        self.way = math.ceil(abs(lean) * (bottom - top))

    def leaning(self, grow, top, bottom, r):
        """An upright capsule around the rail's middle, leaning like the rail."""
        place = 'transform="matrix(1 0 %s 1 %s 0)"' % (self.lean, n(-self.lean * self.top))
        return rr(self.x - grow, top, 2 * grow, bottom - top, r), place

    def slot(self):
        return self.leaning(9, self.top, self.bottom, 8)

    def rail(self):
        """The whole instrument, to be painted on the page."""
        top, bottom = min(y for _, y in self.up) - 6, max(y for _, y in self.down) + 6
        o = ''
        for grow, color in ((5, PLUM), (3, SKYB), (2, NAVY), (0, RIM)):
            d, place = self.leaning(14 + grow, top - grow, bottom + grow, 16)
            o += f(d, color, place)
        d, place = self.slot()
        return o + f(d, TROUGH, place)

    def box(self):
        return round(self.x) - 13 - self.way, self.top, self.way + 26, self.bottom - self.top

    def mask(self, page):
        """The page around the handle's way, without the rail."""
        d, place = self.slot()
        return clip(rr(*self.box(), 0), without(d, page, place))

    def animate(self, pool, name):
        a = pool.animation(name)
        d, place = self.slot()
        a.hold('BACKGROUND', f(d, TROUGH, place), **self.edge)
        for label, corners in (('UPBTN_', self.up), ('DNBTN_', self.down)):
            shape = 'M' + ' L'.join('%d,%d' % p for p in corners) + 'Z'
            for state, color in (('UP', WHITE), ('DN', C('cyan', 13)), ('DIS', N(19))):
                a.hold(label + state, f(shape, color) + st(shape, color, 3), even=True, **self.edge)
        x, y, w, h = self.box()
        for state, face, top in (('UP', N(25), N(31)), ('DN', C('cyan', 12), C('cyan', 17))):
            a.begin('THUMB_' + state)
            for place in (y + 2, y + h - 50):
                ribs = ''.join(f(rr(x, place + k, w, 2, 0), top) for k in (0, 18, 23, 28))
                a.frame(f(rr(x, place, w, 48, 0), face) + ribs, 1000)
            a.end('THUMB_' + state)
