"""The Notebook: pool JOURNAL. It flies in and opens, then the page, the tools and the scroll bar come.

The program puts a white sheet where the text goes, exactly as large as the text; the painted paper
reaches a little further.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from sliders import *                              # noqa: E402
from studio import Pool                            # noqa: E402

TEXT = 60, 42, 504, 276                            # seven inches wide, as on the printed page
PAPER_BOX = 46, 34, 526, 292
COVER = 22, 6, 556, 328
COVER_RED, COVER_DARK = C('coral', 4), C('coral', 2)

pool = Pool('JOURNAL', size=(640, 442))
slider = LeaningSlider(611, 62, 306, -.085, [(611, 33), (600, 50), (621, 48)], [(576, 313), (597, 311), (585, 330)])


# ---------- the notebook ----------
def desk():
    return sky(320, 180, (10, 8, 6, 5), (180, 290, 400)) + bank(372, N(9), 20) + nav({i: None for i in range(10)})


def cover(part=1):
    """Closed, with our sign; the lid is as wide as that part of it while it opens to the left."""
    x, y, w, h = COVER
    o = two(rr(x, y, w * part, h, 14), COVER_RED, COVER_DARK, -5, -4)
    face = at(w / 2, h / 2 - 16, 1, badge(0, 0, 52)) + text(w / 2, h - 62, 'My Notebook', 30, WHITE, True, 'middle')
    return o + f(rr(x + 30 * part, y, 5 * part, h, 0), COVER_DARK) + '<g transform="translate(%d,%d) scale(%s,1)">%s</g>' % (x, y, part, face)


def open_book():
    x, y, w, h = COVER
    px, py, pw, ph = PAPER_BOX
    o = two(rr(x, y, w, h, 14), COVER_RED, COVER_DARK, -5, -4) + text(px + 4, 26, 'My Notebook', 16, WHITE, True)
    o += f(rr(px + 3, py + 3, pw, ph, 4), C('night', 32)) + f(rr(px, py, pw, ph, 4), WHITE)
    for k in range(12):                            # the coil
        cy = py + 17 + k * 23.4
        o += f(el(px + 5, cy, 2.8), N(8)) + st('M%s,%s C%s,%s %s,%s %s,%s' % tuple(n(v) for v in (px + 5, cy, px - 7, cy - 8, px - 20, cy - 5, px - 16, cy + 3)), N(31), 3)
    return o


page = desk() + open_book() + slider.rail()
a = pool.animation('SPR_START0')
a.frame(desk(), 1000)                              # a click goes on at once to the last frame
a.frame(page, 10)

a = pool.animation('SPR_START1')
for k, (size, lean) in enumerate(((.2, 40), (.34, 30), (.5, 20), (.66, 11), (.82, 4), (.95, 0))):
    cx, cy = COVER[0] + COVER[2] / 2, COVER[1] + COVER[3] / 2
    a.frame(at(cx, cy + 240 * (1 - size), size, at(-cx, -cy, 1, cover()), lean), 70)
a.frame(cover(), 220)
for part in (.8, .52, .22):
    a.frame(open_book() + cover(part), 70)
a.frame(open_book(), 200)


# ---------- where things lie: a place at each of two corners ----------
def corners(name, x, y, w, h):
    a = pool.animation(name)
    for place in ((x, y), (x + w, y + h)):
        a.frame('', 1000, x=place[0], y=place[1])


corners('TEXT_RECT', *TEXT)
slider.animate(pool, 'SCROLLBAR')
pool.still('SPR_SCROLLMASK', slider.mask(page), **slider.edge)


# ---------- tools for what is written ----------
def letters(s, size, more='', face='Sans'):
    return lambda ink: ('<text x="0" y="%s" text-anchor="middle" font-family="Liberation %s" font-size="%s" fill="%s" %s>%s</text>'
                        % (n(size * .35), face, size, ink, more, s))


def lines(*ends):
    """Left and right end of each line of a paragraph."""
    return lambda ink: ''.join(st('M%d,%s H%d' % (x0, n(-7.5 + 5 * k), x1), ink, 2.4) for k, (x0, x1) in enumerate(ends))


BOLD = 'font-weight="bold"'
TOOLS = [('Style', [('BOLD', letters('B', 18, BOLD)), ('ITALIC', letters('I', 18, 'font-style="italic"', 'Serif')),
                    ('UNDERLINE', lambda ink: letters('U', 16)(ink) + st('M-6,9.5 H6', ink, 1.8))]),
         ('Size', [('SMALL', letters('A', 12, BOLD)), ('MEDIUM', letters('A', 17, BOLD)), ('BIG', letters('A', 23, BOLD))]),
         ('Letters', [('FONT1', letters('Hi', 17, '', 'Serif')), ('FONT2', letters('Hi', 16)), ('FONT3', letters('Hi', 16, '', 'Mono'))]),
         ('Lines', [('LEFT_JUSTIFY', lines((-10, 10), (-10, 3), (-10, 8), (-10, 0))), ('CENTER_JUSTIFY', lines((-10, 10), (-6, 6), (-9, 9), (-5, 5))),
                    ('RIGHT_JUSTIFY', lines((-10, 10), (-3, 10), (-8, 10), (0, 10)))])]
WIDE, HIGH, LEFT, UP = 36, 32, 40, 348


def tool(x, sign, state):
    """A key with a drawn sign, which goes down with it."""
    ink = N(26) if state == 'disabled' else WHITE
    return button(x, UP, WIDE, HIGH, '', state) + at(x + WIDE / 2, UP + HIGH / 2 - 1.5 + 2 * (state == 'down'), 1, sign(ink))


board = panel(28, 341, 544, 65, 10)
for group, (title, tools) in enumerate(TOOLS):
    x = LEFT + group * 135
    board += text(x + 57, 397, title, 12, WHITE, True, 'middle')
    for k, (name, sign) in enumerate(tools):
        place = x + k * (WIDE + 3)
        pool.button(name + '_BUTTON', lambda state: tool(place, sign, state), box=(place, UP, WIDE, HIGH), ground=('blue', 7), even=True)
pool.still('STATIC', board + at(606, 372, 1.25, thing('feather')))

# ---------- tools for the document, in the bar ----------
# The way out and Print are where all screens have them. The others are wide, so that the hints with
# their keys stand side by side.
PLACES = {'CLOSE': (2, 413, 93, 28), 'PRINT': nav_place(2), 'NEW': (140, 413, 84, 28), 'OPEN': (227, 413, 84, 28), 'SAVE': (314, 413, 60, 28),
          'SPELL': (377, 413, 110, 28), 'HELP': (490, 413, 60, 28)}
LABELS = {'CLOSE': 'Main Menu', 'SPELL': 'Check Spelling'}
for name, place in PLACES.items():
    label, icon = LABELS.get(name, name.title()), 'back' if name == 'CLOSE' else None
    pool.button(name + '_BUTTON', lambda state: button(*place, label, state, icon=icon, size=11, r=6, lip=2), box=place, ground=('night', 3), even=True)
pool.save()
