"""A student's results: pool CHARTS, one line for each mission, and pool GRAPHS, a curve over all of
them. The program writes black, so all of it stands on paper.
"""
import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from sliders import *                              # noqa: E402
from studio import Pool                            # noqa: E402

on_bar = dict(ground=('night', 3), even=True)


def field(x, y, w, h):
    return f(rr(x - 1, y - 1, w + 2, h + 2, 4), NAVY) + f(rr(x, y, w, h, 3), PAPER)


def night():
    return sky(320, 200, (9, 7, 5, 4), (170, 290, 400)) + bank(386, N(7), 20)


def flyer():
    return at(594, 18, .3, car(driver(-2)), -4)


# ---------- the bar ----------
# Its middle button is Print, at the place where all screens have it: for the charts it comes from the
# pool that they share.
PLACES = [(2, 413, 93, 28), nav_place(2), (140, 413, 84, 28)]


def bar_button(i, other, state):
    label, icon = (('Main Menu', 'back'), ('Print', None), (other, 'chart'))[i]
    return button(*PLACES[i], label, state, icon=icon, size=11, r=6, lip=2)


# ---------- charts ----------
# Where the program writes the columns, and what stands above them.
HEAD, TOP, ROW, ROWS = 85, 145, 22, 10
COLUMNS = [(63, 107), (115, 175), (180, 217), (219, 254), (257, 303), (305, 349), (351, 396), (399, 435), (439, 472), (481, 521), (530, 558)]
HEADS = [(0, 0, 'Mission\n#', None), (1, 1, 'Date', None), (2, 3, 'Lesson', 'lesson'), (4, 4, 'Ziv\nAdavevi', 'ziv'), (5, 5, 'Zid.\nDadeva', 'zid'), (6, 6, 'Rodu-\nruru', 'rod'),
         (7, 8, 'Dare\nZovez', 'dare'), (9, 9, 'Rad.\nOrididu', 'rad'), (10, 10, 'Note-\nbook', 'note')]
UNITS = [(2, 'Acc.'), (3, 'WPM'), (7, 'Acc.'), (8, 'WPM')]


def table():
    left, width = 56, 506
    o = panel(40, 58, 530, 338, 10) + f(rr(left, TOP - 1, width, ROWS * ROW + 2, 3), WHITE)
    for row in range(0, ROWS, 2):
        o += f(rr(left, TOP + row * ROW, width, ROW, 0), PAPER)
    for first, last, label, icon in HEADS:
        x = (COLUMNS[first][0] + COLUMNS[last][1]) / 2
        if first: o += f(rr(round((COLUMNS[first - 1][1] + COLUMNS[first][0]) / 2), HEAD, 1, TOP - HEAD + ROWS * ROW + 1, 0), C('blue', 17))
        for k, s in enumerate(reversed(label.split('\n'))):
            o += text(x, 105 - 11 * k, s, 11, WHITE, True, 'middle')
        if icon: o += at(round(x), 119, .66, icons(icon, C('cyan', 17), BOX))
    for column, s in UNITS:
        o += text(sum(COLUMNS[column]) / 2, 139, s, 11, C('cyan', 17), True, 'middle')
    for x, mark, s in ((56, 'N/A', 'no result in this mission'), (276, 'X', 'written in the Notebook')):
        o += text(x, 383, mark, 11, C('cyan', 17), True) + text(x + width_of(mark) + 7, 383, s, 11, WHITE, True)
    return o


def width_of(s):
    return width(s, 11, True)


def charts():
    o = night() + table() + panel(40, 6, 590, 62, 10) + text(50, 28, 'My High Scores', 16, WHITE, True) + flyer()
    for x, w, s in ((89, 253, 'Name'), (436, 46, 'Accuracy goal'), (556, 32, 'Speed goal')):
        o += text(x - 5, 53, s, 12, WHITE, True, 'end') + field(x, 37, w, 24)
    return o + text(593, 53, 'wpm', 12, WHITE, True) + nav({i: None for i in range(10)})


pool = Pool('CHARTS', size=(640, 442))
slider = LeaningSlider(609, 139, 341, -.1139, [(613, 115), (599, 131), (622, 128)], [(575, 347), (597, 344), (585, 360)])
page = charts() + slider.rail()
pool.still('SPR_BACKGROUND', page)
slider.animate(pool, 'SCROLLBAR')
pool.still('SPR_SCROLLBARMASK', slider.mask(page), **slider.edge)
for i, name in ((0, 'BACKTOPROGRAM'), (2, 'GRAPHS')):
    pool.button('BTN_' + name, lambda state: bar_button(i, 'Graphs', state), box=PLACES[i], **on_bar)
pool.save()


# ---------- graphs ----------
def graphs():
    """The two choices stand in the head, the graph with the student's name on the paper."""
    o = night() + panel(32, 6, 580, 380, 10) + text(44, 28, 'My Progress', 16, WHITE, True) + f(rr(38, 66, 568, 314, 5), PAPER)
    for x, s in ((110, 'Show'), (500, 'Drawn as')):
        o += text(x, 54, s, 13, WHITE, True, 'end')
    return o + nav({i: None for i in range(10)})


pool = Pool('GRAPHS', size=(640, 442))
pool.still('SPR_BACKGROUND', graphs())
pool.still('SPR_BACKGROUND_EXTRA', flyer(), ground=('blue', 7))
pool.still('SPR_BUTTONS_UP', ''.join(bar_button(i, 'Charts', 'up') for i in range(3)), box=(0, 411, 640, 31), **on_bar)
for i, name in enumerate(('BACK', 'PRINT', 'CHARTS')):
    for label, state in (('DOWN', 'down'), ('CURSOROVER', 'over'), ('FOCUS', 'focus')):
        pool.still('BTN_%s_%s' % (name, label), bar_button(i, 'Charts', state), box=PLACES[i], **on_bar)
pool.save()
