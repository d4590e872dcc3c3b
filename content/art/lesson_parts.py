"""Keyboard and hands for the lessons: both are built from numbers, so they can be posed."""
from shapely.geometry import Point, Polygon
from shapely.ops import unary_union
from shapely import affinity
import numpy as np
from parts import *

# ---------- keyboard: 15 units of 40 px, 5 rows of 37 px ----------
X0, Y0, U, ROW = 14, 155, 40, 37
ROWS = [
    [('`', 1)] + [(c, 1) for c in '1234567890-='] + [('Back', 2)],
    [('Tab', 1.5)] + [(c, 1) for c in 'QWERTYUIOP[]'] + [('\\', 1.5)],
    [('Caps', 1.75)] + [(c, 1) for c in "ASDFGHJKL;'"] + [('Enter', 2.25)],
    [('Shift', 2.25)] + [(c, 1) for c in 'ZXCVBNM,./'] + [('Shift ', 2.75)],
    [('Ctrl', 1.5), ('Win', 1.25), ('Alt', 1.25), (' ', 7), ('Alt ', 1.25), ('Menu', 1.25), ('Ctrl ', 1.5)],
]
PAINTED = ['`', '=', 'Back', 'Tab', '\\', 'Caps', 'Ctrl', 'Win', 'Alt', 'Alt ', 'Menu', 'Ctrl ']     # never typed: part of the background
HOME = 'ASDFJKL;'
FINGER = ['1QAZ', '2WSX', '3EDC', '45RTFGVB', '67YUHJNM', '8IK,', '9OL.', "0-P[];'/"]          # neighbours differ in tone: each finger sees its keys

def keymap():
    m = {}
    for r, row in enumerate(ROWS):
        u = 0
        for k, w in row:
            m[k] = (X0 + u * U + 1, Y0 + r * ROW + 1, w * U - 2, ROW - 2)
            u += w
    return m

KEY = keymap()

# The keys that lessons know, by the names of their pictures, and the signs on them (main sign, sign with Shift).
NAMED = {**{c: c for c in 'ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789'}, 'SEMICOLON': ';', 'APOSTROPHE': "'", 'COMMA': ',', 'PERIOD': '.',
         'FORWARDSLASH': '/', 'LEFTBRACKET': '[', 'RIGHTBRACKET': ']', 'HYPHEN': '-', 'LEFTSHIFT': 'Shift', 'RIGHTSHIFT': 'Shift ',
         'ENTER': 'Enter', 'SPACEBAR': ' '}
SHIFTED = {'1': '!', '2': '@', '4': '$', '5': '%', '9': '(', '0': ')', '-': '_', ';': ':', "'": '"', '/': '?'}

def finger(k, side=None):
    """Who types a key: the side of the hand and its finger, 0 little .. 3 index, 4 thumb. The 6 key is taught either way."""
    if k in ('Shift', 'Shift ', 'Enter', ' '):
        return {'Shift': ('L', 0), 'Shift ': ('R', 0), 'Enter': ('R', 0), ' ': ('R', 4)}[k]
    z = next(i for i, keys in enumerate(FINGER) if k in keys)
    return (side, 3) if k == '6' and side else ('L', z) if z < 4 else ('R', 7 - z)

def aim(k):
    """Where the tip of a finger strikes a key: below its sign; on a wide key near the other keys."""
    x, y, w, h = KEY[k]
    return {'Shift': x + w - 26, 'Shift ': x + 26, 'Enter': x + 22, ' ': x + w * .462}.get(k, x + w / 2), y + h / 2 + (5 if k == ' ' else 13)

def tones(k):
    """Face, light and lip of a key that rests."""
    if k in PAINTED: return N(9), N(11), N(7)
    if k in HOME: return N(24), N(28), N(15)
    z = next((i for i, q in enumerate(FINGER) if k in q), 0 if k != ' ' else 1)
    return (N(20), N(24), N(12)) if z % 2 else (N(16), N(20), N(9))

def sign(k, ink, dy=0):
    """What is printed on a key; a second sign, typed with Shift, stands beside the main one."""
    x, y, w, h = KEY[k]
    s = k.strip()
    if len(s) > 1: return text(x + (8 if k == 'Shift' else 44), y + dy + 20, s, 12, ink, True)     # beside the finger
    if s in SHIFTED: return text(x + w / 2 - 7, y + dy + 19, s, 16, ink, True, 'middle') + text(x + w / 2 + 8, y + dy + 17, SHIFTED[s], 13, ink, True, 'middle')
    return text(x + w / 2, y + dy + 19, s, 16, ink, True, 'middle') if s else ''

def shade(x, y, w, h, ink):
    """Stripes from the lower left to the upper right."""
    return clip(rr(x, y, w, h, 4), f(''.join('M%s,%s l%s,-%s h5 l-%s,%s Z' % tuple(n(v) for v in (x + i, y + h, h, h, h, h)) for i in range(-int(h), int(w), 11)), ink))

def keycap(k, state='up', label=False):
    """state: up, down (struck: lit), next (the shaded key, to be typed now), soft (the same, between two flashes)."""
    x, y, w, h = KEY[k]
    face, top, lip = tones(k)
    ink, ring, dy = WHITE if k not in PAINTED else N(9), '', 0
    if state == 'down':
        face, top, lip, ink, dy = C('pink', 11), C('pink', 8), C('pink', 5), INK, 2
    elif state in ('next', 'soft'):
        face, top, lip, ink = C('pink', 9 if state == 'next' else 13), WHITE, C('pink', 5), INK
        ring = f(rr(x, y, w, h - 3, 6), WHITE) + f(rr(x + 2, y + 2, w - 4, h - 7, 4), face)
        ring += shade(x + 2, y + 2, w - 4, h - 7, C('pink', 12 if state == 'next' else 15))
    o = f(rr(x, y, w, h, 6), lip) + (ring or f(rr(x, y + dy, w, h - 3, 6), top) + f(rr(x, y + dy + 1, w, h - 4, 6), face))
    if label: o += sign(k, ink, dy)
    if k in 'FJ': o += f(rr(x + w / 2 - 4, y + dy + h - 8, 8, 2, 1), ink)
    return o

def desk():
    """The quiet night behind the keyboard."""
    o = '<rect width="640" height="442" fill="%s"/>' % N(8)
    for x, y, r in ((26, 40, 1), (34, 96, 1.5), (14, 128, 1), (626, 30, 1), (70, 356, 1.5), (50, 398, 2), (82, 386, 1), (500, 396, 1)):
        o += f(el(x + .5, y + .5, r), N(31 if r > 1 else 24))
    return o

def keybed():
    """The keyboard without the keys that lessons know."""
    return f(rr(8, 150, 612, 195, 11), N(13)) + f(rr(8, 150, 612, 193, 11), N(5)) + ''.join(keycap(k) for k in PAINTED)

def keyboard(labels='', states={}):
    """labels: the keys that show their sign (the taught ones and the home keys); '' = a blank keyboard, as in the exercises."""
    o = keybed() + ''.join(keycap(k, states.get(k, 'up'), k in labels) for k in NAMED.values())
    return '<g id="keyboard">%s</g>' % o

# ---------- hands ----------
def soften(g, sigma=4):
    """Round the whole outline: resample every pixel and blur along its length."""
    c = np.array(g.exterior.coords)
    along = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(c, axis=0).T))])
    at_ = np.arange(int(along[-1])) * along[-1] / int(along[-1])
    c = np.stack([np.interp(at_, along, c[:, 0]), np.interp(at_, along, c[:, 1])], 1)
    k = np.arange(-12, 13); w = np.exp(-k * k / 2 / sigma ** 2); w /= w.sum()
    return Polygon(sum(np.roll(c, i, 0) * v for i, v in zip(k, w))).buffer(.3, 4)

def topath(g):
    polys = [g] if g.geom_type == 'Polygon' else [p for p in getattr(g, 'geoms', []) if p.geom_type == 'Polygon']
    d = ''
    for p in polys:
        if p.area < 3: continue
        for ring in [p.exterior, *p.interiors]:
            c = list(ring.simplify(.12).coords)[:-1]
            d += 'M' + ' '.join('%.1f,%.1f' % q for q in c) + 'Z'
    return d

def limb(pts):
    """Tapered chain of (x, y, radius)."""
    return unary_union([unary_union([Point(x, y).buffer(r, 12) for x, y, r in pair]).convex_hull for pair in zip(pts, pts[1:])])

# Left hand, relative to the F key's centre; little .. index: knuckle x, y, radii at knuckle, middle joint, tip
FINGERS = [(-106, 113, 12.5, 11, 9.3), (-76, 97, 13, 11.5, 9.5), (-43, 91, 13.5, 12, 10), (-10, 97, 13.5, 12, 10)]
REST = [(-119, 19), (-80, 17), (-40, 16), (-1, 18)]
BACK = [(-86, 220, 26), (-36, 220, 26), (-102, 158, 20)]
THUMB = [(-26, 190, 30), (8, 150, 20), (30, 116, 14.5), (43, 86, 11.5)]
FOREARM = [(-61, 222, 51), (-61, 320, 55)]               # comes into the picture when the hand goes up
# What a finger does by itself; for more, the whole hand moves. Lengths are shares of its length at home.
STRIKING, WAITING = [(.76, 1), (.76, 1.1), (.76, 1.1), (.76, 1.1)], (.88, 1.04)
SPREAD = [(-16, 7), (-6, 6), (-6, 6), (-6, 20)]          # degrees to the left and right: few where a neighbour is

def rest(side, f):
    """Where a fingertip lies at home, on the screen."""
    x, y, w, h = KEY['F' if side == 'L' else 'J']
    tx, ty = REST[f] if f < 4 else THUMB[-1][:2]
    return x + w / 2 + (tx if side == 'L' else -tx), y + h / 2 + ty

def bend(finger, x, y, lengths, spread=(0, 0)):
    """How near to a place a fingertip comes while its knuckle stays where it is."""
    kx, ky = FINGERS[finger][:2]
    rx, ry = REST[finger][0] - kx, REST[finger][1] - ky
    turn = math.degrees(math.atan2(rx * (y - ky) - ry * (x - kx), rx * (x - kx) + ry * (y - ky)))
    a = math.atan2(ry, rx) + math.radians(np.clip(turn, *spread))
    along = (x - kx) * math.cos(a) + (y - ky) * math.sin(a)
    length = np.clip(along, *(share * math.hypot(rx, ry) for share in lengths))
    return kx + length * math.cos(a), ky + length * math.sin(a)

def follow(finger, x, y):
    """How far the hand moves so that a finger reaches a place."""
    tx, ty = bend(finger, x, y, STRIKING[finger], SPREAD[finger])
    return x - tx, y - ty

def hand(side, reach=None, skin='skinB'):
    """side 'L'/'R'; reach {finger 0..4: (x, y)} in screen pixels (0 little .. 3 index, 4 thumb)."""
    fx, fy, fw, fh = KEY['F' if side == 'L' else 'J']
    ox, oy, m = fx + fw / 2, fy + fh / 2, 1 if side == 'L' else -1
    reach = {k: ((x - ox) * m, y - oy) for k, (x, y) in (reach or {}).items()}
    far = next((i for i in reach if i < 4), None)
    mx, my = follow(far, *reach[far]) if far is not None else (0, 0)
    # The hand is built around its own origin and then put in its place, so it keeps its shape.
    reach = {k: (x - mx, y - my) for k, (x, y) in reach.items()}
    ox, oy = ox + m * mx, oy + my
    S = lambda i: C(skin, i)
    T = lambda g: affinity.translate(affinity.scale(g, m, 1, origin=(0, 0)), ox, oy)
    P = lambda x, y: (ox + m * x, oy + y)
    chains = []
    for i, (kx, ky, r0, r1, r2) in enumerate(FINGERS):
        tx, ty = reach.get(i) or bend(i, REST[i][0] - mx, REST[i][1] - my, WAITING)     # the others stay near their keys
        bow = (-3, -1.5, 0, 2)[i]                          # fingers curve gently outwards
        chains.append([(kx, ky, r0), (kx + (tx - kx) * .5 + bow, ky + (ty - ky) * .5, r1), (tx, ty, r2)])
    th = THUMB[:-1] + [(*reach.get(4, THUMB[-1][:2]), THUMB[-1][2])]
    back = unary_union([Point(x, y).buffer(r, 12) for x, y, r in [c[0] for c in chains] + BACK]).convex_hull
    body = unary_union([back, limb(th), limb(FOREARM)]).buffer(14, 12).buffer(-14, 12)
    shape = unary_union([limb(c) for c in chains] + [body]).buffer(3.4, 8).buffer(-3.4, 8)
    sh = T(soften(shape))
    lit = sh.intersection(affinity.translate(sh, -3.5, -2.5))
    o = f(topath(sh), S(8)) + f(topath(lit), S(14))
    for a, b in zip(chains, chains[1:]):                   # a short fold runs from each web into the back of the hand
        x, y = (a[0][0] + b[0][0]) / 2, (a[0][1] + b[0][1]) / 2 + 8
        while shape.contains(Point(x, y)): y -= .5
        lean = (-52 - x) * .1
        o += f('M%s,%s L%s,%s Q%s,%s %s,%s Q%s,%s %s,%sZ' % tuple(n(v) for v in (
            *P(x - 2.6, y - .5), *P(x + 2.6, y - .5), *P(x + 1 + lean * .4, y + 7), *P(x + lean, y + 17), *P(x - 1 + lean * .4, y + 7), *P(x - 2.6, y - .5))), S(8))
    for c in chains + [th[-2:]]:
        (bx, by, br), (tx, ty, r2) = c[-2], c[-1]
        L = math.hypot(tx - bx, ty - by); ux, uy = (tx - bx) / L, (ty - by) / L
        ang = math.degrees(math.atan2(ux * m, -uy))
        x, y = P(tx + ux * r2 * .15, ty + uy * r2 * .15)
        o += at(x, y, 1, f(rr(-r2 * .55, -r2 * .62, r2 * 1.1, r2 * 1.25, r2 * .5), S(16)), ang)
        if len(c) == 3:
            x, y = P(bx, by)
            o += at(x, y, 1, st('M%s,1 Q0,-2 %s,1' % (n(-br * .45), n(br * .45)), S(9), 1.8), ang)
    return '<g class="hand">%s</g>' % o
