"""Parts library: every function returns an SVG fragment. Light comes from the upper left."""
import math, itertools
from PIL import ImageFont
from palette import C, RAMP, contrast, near

INK, WHITE = C('ink', 0), C('ink', 21)
BOX, NAVY, SKYB, PLUM, ACTIVE = C('blue', 7), C('blue', 4), C('blue', 17), C('plum', 6), C('pink', 9)
N = lambda i: C('night', i)
PAPER, PAPER2 = C('blue', 22), C('blue', 20)               # light ground for the program's black text; its rulings and edges
_ids = itertools.count(1)
_fonts = {}

# ---------- helpers ----------
def n(v):
    s = '%.2f' % v
    return s.rstrip('0').rstrip('.') if '.' in s else s

def rr(x, y, w, h, r):
    r = min(r, w / 2, h / 2)
    return ('M%s,%s h%s a%s,%s 0 0 1 %s,%s v%s a%s,%s 0 0 1 -%s,%s h-%s a%s,%s 0 0 1 -%s,-%s v-%s a%s,%s 0 0 1 %s,-%s Z'
            % tuple(n(v) for v in (x + r, y, w - 2 * r, r, r, r, r, h - 2 * r, r, r, r, r, w - 2 * r, r, r, r, r, h - 2 * r, r, r, r, r)))

def el(cx, cy, rx, ry=None):
    ry = rx if ry is None else ry
    return 'M%s,%s a%s,%s 0 1 1 %s,0 a%s,%s 0 1 1 -%s,0 Z' % tuple(n(v) for v in (cx - rx, cy, rx, ry, 2 * rx, rx, ry, 2 * rx))

def f(d, c, x=''):
    return '<path d="%s" fill="%s" %s/>' % (d, c, x)

def st(d, c, w, x=''):
    return '<path d="%s" fill="none" stroke="%s" stroke-width="%s" stroke-linecap="round" stroke-linejoin="round" %s/>' % (d, c, n(w), x)

def clip(d, inner):
    i = 'c%d' % next(_ids)
    return '<clipPath id="%s"><path d="%s"/></clipPath><g clip-path="url(#%s)" style="isolation:isolate">%s</g>' % (i, d, i, inner)

def without(d, inner, x=''):
    """The drawing with a hole of that shape."""
    i = 'c%d' % next(_ids)
    return '<mask id="%s"><path d="M-999-999h2999v2999h-2999Z" fill="#fff"/>%s</mask><g mask="url(#%s)">%s</g>' % (i, f(d, '#000', x), i, inner)

def two(d, base, shade, dx=-5, dy=-4, inner=''):
    """The house shading: the shape in its shade tone, and the same shape moved towards the light in its base tone."""
    return clip(d, '<path d="M-999-999h2999v2999h-2999Z" fill="%s"/><path d="%s" transform="translate(%s,%s)" fill="%s"/>%s'
                % (shade, d, n(dx), n(dy), base, inner))

def at(x, y, s, inner, rot=0, flip=False, name=''):
    t = 'translate(%s,%s)' % (n(x), n(y))
    if rot: t += ' rotate(%s)' % n(rot)
    if s != 1 or flip: t += ' scale(%s,%s)' % (n(-s if flip else s), n(s))
    return '<g %stransform="%s">%s</g>' % ('id="%s" ' % name if name else '', t, inner)

def width(s, size, bold=False):
    k = (bold,)
    if k not in _fonts:
        _fonts[k] = ImageFont.truetype('/usr/share/fonts/truetype/liberation/LiberationSans-%s.ttf' % ('Bold' if bold else 'Regular'), 1000)
    return _fonts[k].getlength(s) * size / 1000

def text(x, y, s, size=13, fill=None, bold=False, anchor='start'):
    """Baseline at y. The start is rounded to a whole pixel, which keeps stems crisp."""
    w = width(s, size, bold)
    x = round(x - (w / 2 if anchor == 'middle' else w if anchor == 'end' else 0))
    s = s.replace('&', '&amp;').replace('<', '&lt;')
    return '<text x="%d" y="%d" font-family="Liberation Sans" font-size="%s" %sfill="%s">%s</text>' % (
        x, round(y), n(size), 'font-weight="bold" ' if bold else '', fill or WHITE, s)

def mid(y, h, size):
    return round(y + h / 2 + size * .344)

# ---------- what the program writes: whole-pixel advances, nearest palette colour ----------
def advance(ch, size, bold=True):
    return round(width(ch, size, bold))

def say_width(s, size, bold=True, spacing=0):
    return sum(advance(c, size, bold) + spacing for c in s)

def say(box, s, size, rgb=(0, 0, 0), align=0, spacing=0, middle=True, bold=True):
    """One line in box (left, top, right, bottom); align 0 left, 1 right, 2 centre."""
    l, t, r, b = box
    w, up, down = say_width(s, size, bold, spacing), round(size * .905), round(size * .212)
    x = l if align == 0 else r - w if align == 1 else l + (r - l - w) // 2
    y = t + ((b - t - up - down) // 2 if middle else 0) + up
    o = ''
    for ch in s:
        if ch != ' ':
            o += text(x, y, ch, size, near(*rgb), bold)
        x += advance(ch, size, bold) + spacing
    return '<g class="program">%s</g>' % o

def caret(x, y, size, w=2):
    return f(rr(x, y, w, round(size * .905) + round(size * .212), 0), near(0, 0, 0))

# ---------- sky ----------
STARS = [(22,18),(64,52),(118,24),(150,88),(204,10),(262,40),(318,14),(372,58),(428,22),(486,70),(540,16),(604,44),(626,104),(36,128),
         (96,170),(572,150),(8,210),(632,232),(330,120),(444,140),(236,150),(250,222),(622,296),(14,330)]

def sky(cx, cy, steps=(9, 7, 5, 4), radii=(150, 270, 400), w=640, h=442, stars=None):
    """Night sky: flat rings of light around one source; no gradient, so nothing to dither."""
    o = '<rect width="%d" height="%d" fill="%s"/>' % (w, h, C('night', steps[-1]))
    for r, i in sorted(zip(radii, steps), reverse=True):
        o += f(el(cx, cy, r), C('night', i))
    for k, (x, y) in enumerate(STARS if stars is None else stars):
        r = (1, 1.5, 1, 2)[k % 4]
        o += f(el(x + .5, y + .5, r), C('night', 31 if r > 1 else 24))
    return '<g id="sky">%s</g>' % o

def moon(x, y, r):
    N = lambda i: C('night', i)
    return (f(el(x, y, r * 1.5), N(12)) + f(el(x, y, r * 1.24), N(15)) +
            two(el(x, y, r), C('plum', 13), C('night', 31), -r * .2, -r * .14,
                f(el(x - r * .35, y - r * .2, r * .2), C('night', 33)) + f(el(x + r * .22, y + r * .35, r * .26), C('night', 29)) +
                f(el(x + r * .2, y - r * .45, r * .12), C('night', 33))))

def bank(y, base, x=0, h=442, w=640):
    """Cloud bank that runs off the bottom of the screen: low, even scallops with their crest at y."""
    o = ''.join(f(el(x + i * 74, y + 52 + (0, 7, -4)[i % 3], 52), base) for i in range(-1, 11))
    return o + '<rect y="%s" width="%d" height="%d" fill="%s"/>' % (n(y + 24), w, h, base)

# ---------- panels and buttons ----------
def panel(x, y, w, h, r=10, fill=None):
    """Box: the program's own three frame colours, outside in, then its fill (white text) or PAPER (black text)."""
    return (f(rr(x, y, w, h, r), PLUM) + f(rr(x + 2, y + 2, w - 4, h - 4, r - 2), SKYB) +
            f(rr(x + 3, y + 3, w - 6, h - 6, r - 3), NAVY) + f(rr(x + 5, y + 5, w - 10, h - 10, r - 5), fill or BOX))

KINDS = {  # face, top light, lip, text
    'plain':   (C('night', 21), C('night', 26), C('night', 12), WHITE),
    'primary': (C('cyan', 13), C('cyan', 17), C('cyan', 7), INK),
    'quiet':   (C('night', 16), C('night', 20), C('night', 6), WHITE),
}


def button(x, y, w, h, label='', state='up', kind='plain', icon=None, size=13, r=8, lip=3):
    """A key cap: face + lip. Pressing moves the face down onto the lip. Rings lie inside the cap, so neighbours may stand close."""
    face, top, under, ink = KINDS[kind]
    main, dy = kind == 'primary', 0
    if state == 'down':
        dy, (face, top) = lip - 1, (C('cyan', 11), C('cyan', 9)) if main else (N(17), N(14))
    elif state == 'disabled':
        face, top, under, ink = N(12), N(13), N(9), N(26)
    elif state == 'over':
        face, top = (C('cyan', 16), C('cyan', 19)) if main else (N(24), N(30))
    fh, cy = h - lip, y + dy
    o = f(rr(x, cy, w, h - dy, r), under)
    if state in ('over', 'focus'):
        o += f(rr(x, cy, w, fh, r), C('cyan', 13) if state == 'over' and not main else WHITE)
        o += f(rr(x + 2, cy + 2, w - 4, fh - 4, r - 2), N(3) if state == 'focus' else face) + (f(rr(x + 3, cy + 3, w - 6, fh - 6, r - 3), face) if state == 'focus' else '')
    else:
        o += f(rr(x, cy, w, fh, r), top) + f(rr(x, cy + 1, w, fh - 1, r), face)
    lines = label.split('\n')
    tw = max(width(s, size, True) for s in lines) if label else 0
    iw = round(size * 1.15) if icon else 0
    gap = (4 if size < 13 else 7) if icon and label else 0
    x0 = x + (w - tw - iw - gap) / 2
    if icon:
        o += at(round(x0) + iw / 2, cy + fh / 2, iw / 25, icons(icon, ink, face))
    for i, s in enumerate(lines):
        base = mid(cy, fh, size) if len(lines) == 1 else round(cy + fh / 2) - 2 + i * 11
        o += text(x0 + iw + gap if icon else x + w / 2, base, s, size, ink, True, 'start' if icon else 'middle')
    return '<g class="button %s">%s</g>' % (state, o)

def icons(k, c, bg):
    """Icons: 24 x 24 about the origin, one colour, 2.6 px round strokes or solid shapes. Each activity keeps its icon everywhere."""
    S = lambda d, w=2.6: st(d, c, w)
    F = lambda d: f(d, c)
    H = lambda d: f(d, bg)
    return {
        'lesson': lambda: F(rr(-13, -9, 26, 19, 4)) + ''.join(H(rr(-9.6 + 5.2 * i, -5, 3.6, 3.6, 1)) for i in range(4)) + H(rr(-6.5, 2.4, 13, 3.6, 1.2)),
        'ziv':    lambda: F('M0,-13 L3.7,-4.6 12.6,-4 5.8,1.8 8,10.8 0,6 -8,10.8 -5.8,1.8 -12.6,-4 -3.7,-4.6Z') ,
        'zid':    lambda: F('M0,-14 C15,-14 15,1 4,3.6 H-4 C-15,1 -15,-14 0,-14Z') + S('M-3,5 L-2.2,9 M3,5 L2.2,9', 1.4) + F(rr(-4, 9, 8, 5, 1.4)) + st('M0,-13 V3', bg, 1.8),
        'rod':    lambda: F(rr(-13, -8, 8, 14, 2)) + F(rr(-3.6, 4, 7.2, 3, 1)) + F(rr(5, -8, 8, 14, 2)),
        'dare':   lambda: S(el(0, 2, 10)) + S('M0,2 V-3.5 M0,2 L3.5,4.5') + S('M-3,-12 H3'),
        'rad':    lambda: S('M-10.4,3 V0 A10.4,10.4 0 0 1 10.4,0 V3', 2.8) + F(rr(-13, 1, 7, 11, 3)) + F(rr(6, 1, 7, 11, 3)),
        'note':   lambda: F(rr(-9, -12, 20, 24, 3)) + H(rr(-3.6, -7, 10.6, 2.6, 1)) + H(rr(-3.6, -2, 7.6, 2.6, 1)) + ''.join(S('M-11.4,%d H-7' % y, 2) for y in (-7, 0, 7)),
        'chart':  lambda: F(rr(-12, 1, 6, 10, 2)) + F(rr(-3, -5, 6, 16, 2)) + F(rr(6, -11, 6, 22, 2)),
        'list':   lambda: ''.join(F(el(-9, y, 2.4)) + S('M-3,%d H11' % y, 3.2) for y in (-8, 0, 8)),
        'back':   lambda: S('M5,-9 L-5,0 L5,9', 3.6),
        'tick':   lambda: S('M-7,0 L-2,6 L8,-6', 3.6),
    }[k]()

# ---------- the navigation bar: ten buttons, one place for all screens ----------
NAV = [('Main\nMenu', None), ('Lesson', None), ('Print', None), ('Notebook', None), ('Charts', None), ('Ziv\nAdavevi', 'ziv'),
       ('Zidoviduzi\nDadeva', 'zid'), ('Rodururu', 'rod'), ('Dare\nZovez', 'dare'), ('Radeduvez\nOrididu', 'rad')]
NAV_W = [40, 50, 39, 63, 48, 69, 80, 76, 60, 84]

def nav_place(i):
    return 2 + sum(NAV_W[:i]) + 3 * i, 413, NAV_W[i], 28

def nav(states={}, here=None):
    """states: {number: state or None for absent}; here: the screen we are on, painted into the bar as a dark plate."""
    o = f(rr(0, 411, 640, 31, 0), N(3)) + f(rr(0, 411, 640, 1, 0), N(12))
    for i, (s, icon) in enumerate(NAV):
        if i == here:
            x, y, w, h = nav_place(i)
            o += f(rr(x, y, w, h, 6), C('cyan', 5)) + ''.join(text(x + w / 2, mid(y, h, 11) if '\n' not in s else y + 12 + 11 * k, t, 11, C('cyan', 17), True, 'middle') for k, t in enumerate(s.split('\n')))
        elif states.get(i, 'up'):
            o += button(*nav_place(i), s, states.get(i, 'up'), icon=icon, size=11, r=6, lip=2)
    return '<g id="nav">%s</g>' % o

def tab(x, icon, state='up'):
    """A key cap that grows out of the left edge or out of a panel; x: the line that it grows from."""
    face, top, lip, ink, ring, dy = N(19), N(24), N(12), WHITE, '', 0
    if state == 'down': face, top, dy = N(16), N(13), 1
    elif state == 'disabled': face, top, lip, ink = N(12), N(13), N(9), N(26)
    elif state in ('over', 'focus'):
        top = C('cyan', 13) if state == 'over' else WHITE
        ring = f(rr(x - 10, 354, 36, 46, 7), N(24) if state == 'over' else N(19))
    o = f(rr(x - 10, 352, 38, 52, 9), lip) + f(rr(x - 10, 352 + dy, 38, 50 - dy, 9), top)
    return o + (ring or f(rr(x - 10, 353 + dy, 38, 49 - dy, 9), face)) + at(x + 13, 377 + dy, .62, icons(icon, ink, face))

# ---------- the guide ----------
def eyes(places, rx, ry, shine, look, blink):
    """Solid dark ovals with one light dot; closed they are a short line."""
    if blink: return ''.join(st('M%s,%s h%s' % (n(x + look - rx), n(y + 1), n(2 * rx)), C('ink', 1), 2) for x, y in places)
    return ''.join(f(el(x + look, y, rx, ry), C('ink', 1)) + f(el(x + look - shine * .9, y - shine * 1.4, shine), WHITE) for x, y in places)

def guide(look=0, arm='', mouth=1, blink=False):
    """Origin: between the eyes. Head about 100 wide; the coat reaches down to y=204. `arm` is one of arm_wave(); without it both hang.
    He talks by `mouth` (0.2 nearly closed .. 1.3 wide open)."""
    skin, skin2 = C('skinA', 14), C('skinB', 15)
    coat, coat2 = C('amber', 10), C('amber', 7)
    cap, cap2 = C('amber', 4), C('amber', 2)
    wool, wool2 = C('cyan', 10), C('cyan', 7)
    hair, hair2 = WHITE, C('night', 33)
    # body: the sleeves lie behind it and are one shape with it at the shoulders
    o = sleeve(1, -1) + (arm or sleeve(1))
    o += f('M-62,204 V120 L-62,84 Q-46,77 -30,74 H30 Q46,77 60,85 L62,120 V204Z', coat)
    o += f('M62,204 V128 Q53,150 52,204Z', coat2) + f('M-64,204 L-62,128 Q-58,150 -58,204Z', coat2)
    o += st('M0,110 V204', coat2, 2.5)
    for y in (134, 162, 190):
        o += f(el(10, y, 4.2), C('amber', 15))
    # home key badge: the guide and the car wear it
    o += badge(-33, 142, 13)
    # scarf
    o += two('M-48,68 C-42,54 42,54 48,68 C56,86 40,100 0,100 C-40,100 -56,86 -48,68Z', wool, wool2, -6, -6)
    # helmet with ear flaps
    o += two('M-52,-24 C-52,-84 52,-84 52,-24 V10 C52,26 30,26 30,10 H-30 C-30,26 -52,26 -52,10Z', cap, cap2, -9, 0)
    # beard: one solid shape; the face lies on top of it
    o += two('M-36,-18 C-44,-18 -46,-6 -46,2 C-49,40 -42,78 -12,100 C-4,106 4,106 12,100 C42,78 49,40 46,2 C46,-6 44,-18 36,-18Z', hair, hair2, -10, -4)
    o += two('M-36,-18 Q0,-28 36,-18 V-6 C35,14 20,24 0,24 C-20,24 -35,14 -36,-6Z', skin, skin2, -6, 0)
    o += f('M-40,-30 H40 V-17 Q0,-28 -40,-17Z', cap)
    o += goggles(-44)
    # cheeks, mouth
    o += f(el(-24, 8, 7, 5.5), C('coral', 11)) + f(el(24, 8, 7, 5.5), C('coral', 10))
    o += clip('M-12,32 C-9,%s 9,%s 12,32Z' % (n(32 + 21 * mouth), n(32 + 21 * mouth)), f(el(0, 38, 16), C('coral', 1)) + f(el(0, 52, 9, 8), C('coral', 7)))
    # moustache: its shade falls on the beard
    m = 'M0,20 C8,12 22,16 30,26 C34,30 40,28 42,24 C44,36 34,42 24,41 C12,40 4,36 0,31 C-4,36 -12,40 -24,41 C-34,42 -44,36 -42,24 C-40,28 -34,30 -30,26 C-22,16 -8,12 0,20Z'
    o += clip('M-60,29 H60 V70 H-60Z', f(m, C('night', 32), 'transform="translate(1,2)"')) + f(m, hair, 'transform="translate(0,-3)"')
    # nose, eyes, brows
    o += two(el(0, 11, 10, 8.5), C('coral', 12), C('coral', 11), -3, -3)
    o += eyes([(-16, -5), (16, -5)], 4.2, 5.4, 1.6, look, blink)
    o += st('M-25,-17 Q-17,-23 -9,-18', hair, 6.5) + st('M9,-18 Q17,-23 25,-17', hair, 6.5)
    return '<g class="guide">%s</g>' % o

def driver(look=0, mouth=1, blink=False):
    """Who drives the car: the same origin and parts as the guide, so both blink and look the same way."""
    S = lambda i: C('skinC', i)
    o = two('M-74,130 C-74,84 -50,62 -24,58 H24 C50,62 74,84 74,130Z', C('cyan', 10), C('cyan', 7), -8, 0)
    o += two('M-22,40 H22 V66 C22,78 -22,78 -22,66Z', S(12), S(9), -5, 0)
    o += two('M-50,-22 C-50,-82 50,-82 50,-22 V14 C50,32 28,32 28,14 H-28 C-28,32 -50,32 -50,14Z', C('coral', 7), C('coral', 4), -8, 0)
    o += two('M-38,-16 Q0,-34 38,-16 V12 C38,40 20,54 0,54 C-20,54 -38,40 -38,12Z', S(16), S(13), -7, -2)
    o += f('M-38,-14 C-34,-34 34,-34 38,-14 C26,-24 14,-16 4,-23 C-8,-14 -26,-24 -38,-14Z', C('plum', 0))
    o += goggles(-46)
    o += eyes([(-17, 2), (17, 2)], 5, 6.6, 1.9, look, blink)
    for x in (-17, 17):
        o += st('M%d,-10 Q%d,-15 %d,-10' % (x - 8, x, x + 8), C('plum', 0), 3.4)
    o += f(el(-27, 16, 7, 5), C('coral', 9)) + f(el(27, 16, 7, 5), C('coral', 9)) + st('M-4,15 Q0,18 4,15', S(11), 3)
    return '<g class="driver">%s</g>' % (o + clip('M-14,26 C-9,%s 9,%s 14,26Z' % (n(26 + 18 * mouth), n(26 + 18 * mouth)), f(rr(-20, 20, 40, 30, 0), C('coral', 1)) + f(rr(-20, 20, 40, 9.5, 0), WHITE)))

def goggles(y):
    o = st('M-50,%d C-30,%d 30,%d 50,%d' % (y + 8, y - 1, y - 1, y + 8), C('amber', 1), 7)
    for x in (-17, 17):
        o += two(el(x, y, 16, 15), C('amber', 13), C('amber', 9), -3, -3)
        o += clip(el(x, y, 11, 10.5), f(el(x, y, 12), C('cyan', 9)) + f('M%s,%s h9 l-16,40 h-9Z' % (n(x + 2), n(y - 16)), C('cyan', 15)))
    return o + f(rr(-4, y - 3, 8, 6, 3), C('amber', 9))

def badge(x, y, r):
    """A home key with its bump."""
    o = f(rr(x - r, y - r, r * 2, r * 2 + r * .18, r * .42), C('amber', 5)) + f(rr(x - r, y - r, r * 2, r * 1.86, r * .42), C('amber', 15))
    return o + f(rr(x - r * .72, y - r * .84, r * 1.44, r * 1.4, r * .3), WHITE) + f(rr(x - r * .4, y + r * .12, r * .8, r * .26, r * .13), C('plum', 4))

def palm():
    """Raised open hand, fingers up, origin at the wrist."""
    skin, skin2 = C('skinA', 14), C('skinB', 15)
    o = st('M-9,-12 L-23,-24', skin, 10)
    for x0, x1, y1, w in ((-9, -13, -40, 9), (-3, -4, -46, 9.5), (4, 6, -44, 9.5), (10, 15, -37, 8.5)):
        o += st('M%s,-16 L%s,%s' % (n(x0), n(x1), n(y1)), skin, w)
    o += f(rr(-14, -28, 28, 34, 11), skin) + st('M-5,-12 Q3,-15 8,-22', skin2, 2.2)
    return o

def joints(fall):
    """Shoulder, elbow and wrist of the guide's arm, and where its hand points (degrees from straight up).
    On its way down the forearm swings towards us, and so looks shorter."""
    upper, lower = math.radians(112 + 52 * fall), math.radians(8 + 170 * fall)
    length = 40 - 16 * math.sin(math.pi * fall) + 30 * fall ** 4
    x, y = 55 + 60 * math.sin(upper), 102 - 60 * math.cos(upper)
    return (55, 102), (x, y), (x + length * math.sin(lower), y - length * math.cos(lower)), math.degrees(lower)

def sleeve(fall, side=1):
    """side: 1 on our right, -1 on our left."""
    line = 'M' + ' L'.join('%s,%s' % (n(side * x), n(y)) for x, y in joints(fall)[:3])
    return clip('M-220,0 H220 V204 H-220Z', st(line, C('amber', 7), 38) + at(-3, -2, 1, st(line, C('amber', 10), 32)))

def arm_wave(turn=0, fall=0):
    """Raised arm, origin at the guide's origin. The hand waves by `turn` degrees; `fall` lowers the arm, up to 1."""
    *_, wrist, angle = joints(fall)
    cuff = two(rr(-21, -21, 42, 16, 7), C('amber', 14), C('amber', 11), -5, -3)
    return sleeve(fall) + clip('M0,-40 H220 V204 H0Z', at(*wrist, 1, at(0, -20, 1, palm(), turn) + cuff, angle + turn / 3))

# ---------- the car ----------
def car(driver=''):
    """Origin: middle of the body; about 190 x 100; flies to the right."""
    red, red2 = C('coral', 7), C('coral', 5)
    o = f(el(-46, 44, 34, 9), C('cyan', 5)) + f(el(46, 44, 34, 9), C('cyan', 5))
    for x in (-46, 46):
        o += f(el(x, 41, 25, 6), C('cyan', 9)) + f(el(x, 38, 18, 4.5), C('cyan', 15))
        o += two(rr(x - 25, 24, 50, 13, 6.5), C('ink', 10), C('ink', 6), -4, -3)
    o += two('M-92,-34 C-96,-44 -84,-48 -74,-42 C-60,-34 -52,-22 -50,-10 H-84Z', red, red2, -6, 0)
    glass = 'M-48,-14 C-44,-64 34,-68 52,-14Z'
    o += clip(glass, f(glass, C('cyan', 7)) + f('M-44,-70 H-16 L-36,0 H-64Z', C('cyan', 10)) + f('M8,-70 H15 L-5,0 H-12Z', C('cyan', 10)) +
              f(rr(-34, -32, 13, 30, 6), C('plum', 3)) + f(rr(-34, -20, 32, 14, 6), C('plum', 3)) + (at(-8, -31, .3, driver) if driver else '') +
              st('M28,-14 L20,-28 M14,-25 L26,-31', C('plum', 2), 3.5))
    o += st('M-48,-14 C-44,-64 34,-68 52,-14', C('cyan', 16), 3)
    body = 'M-94,4 C-94,-12 -80,-18 -60,-18 H48 C78,-16 96,-4 96,10 C96,24 84,30 66,30 H-68 C-86,30 -94,20 -94,4Z'
    o += two(body, red, red2, -6, -9, f(rr(-100, 5, 210, 6, 0), C('amber', 16)))
    o += badge(0, 8, 17)
    o += f(el(86, 4, 7, 8), C('amber', 16)) + f(el(84, 2, 3, 4), WHITE)
    o += f(rr(-94, -6, 8, 12, 4), C('amber', 12))
    return o

# ---------- the thirteen floating things: each fits a circle of radius 20 about its origin ----------
def thing(k):
    A, K, Y, N, R, G, P = (lambda i, r=r: C(r, i) for r in ('amber', 'ink', 'cyan', 'night', 'coral', 'green', 'plum'))
    if k == 'kite':
        o = st('M2,10 C6,14 -2,16 4,20', K(15), 2) + f('M-2,15 l-5,-3 v6Z M5,15 l5,-3 v6Z', R(9))
        return o + f('M2,-19 L17,-5 L2,12 L-13,-5Z', R(7)) + f('M2,-19 L-13,-5 H2Z', Y(15)) + f('M2,-5 H17 L2,12Z', A(12)) + f('M2,-5 H-13 L2,12Z', R(8))
    if k == 'clock':
        o = st('M-9,14 L-12,18 M9,14 L12,18', K(10), 4) + two(el(-10, -14, 6.5), R(7), R(5), -2, -2) + two(el(10, -14, 6.5), R(7), R(5), -2, -2)
        return o + two(el(0, 1, 16), R(7), R(5), -4, -3) + f(el(0, 1, 11.5), WHITE) + st('M0,-6 V1 L5,4', P(2), 2.6)
    if k == 'compass':
        o = two(el(0, 0, 18), A(13), A(9), -4, -3) + f(el(0, 0, 13), N(7))
        return o + at(0, 0, 1, f('M-4,0 L0,-11 L4,0Z', R(8)) + f('M-4,0 L0,11 L4,0Z', WHITE) + f(el(0, 0, 1.8), N(7)), 32)
    if k == 'book':
        o = two(rr(-15, -18, 30, 36, 5), G(8), G(5), -4, 0) + f(rr(-11, 11, 26, 5, 2), WHITE)
        return o + f(rr(-6, -11, 14, 4, 2), G(14)) + f(rr(-6, -4, 9, 4, 2), G(14))
    if k == 'key':
        o = f(rr(-17, -16, 34, 34, 7), N(20)) + f(rr(-17, -17, 34, 30, 7), N(33)) + f(rr(-13, -15, 26, 23, 5), WHITE)
        return o + '<text x="-6.5" y="3" font-family="Liberation Sans" font-weight="bold" font-size="18" fill="%s">A</text>' % N(12)
    if k == 'cup':
        o = st('M11,-4 C21,-6 20,9 9,7', Y(13), 4) + two('M-15,-8 H13 V2 C13,12 7,15 -1,15 C-9,15 -15,12 -15,2Z', Y(15), Y(11), -5, -3)
        return o + f(el(-1, -8, 14, 3.6), A(4)) + st('M-5,-13 q-3,-3 0,-6 M3,-13 q-3,-3 0,-6', N(31), 2.4)
    if k == 'plane':
        return f('M-19,-3 L19,-15 L-4,6Z', WHITE) + f('M-4,6 L19,-15 L8,15Z', N(32)) + f('M-4,6 L19,-15 L-3,16Z', N(27))
    if k == 'feather':
        o = two('M-8,14 C-20,-2 -4,-20 16,-19 C19,0 8,14 -8,14Z', C('pink', 14), C('pink', 11), -4, -4)
        return o + st('M-15,19 C-6,6 2,-4 10,-12', WHITE, 2.4)
    if k == 'lantern':
        o = st('M-7,-12 A7,7 0 0 1 7,-12', K(14), 3) + f(rr(-11, -11, 22, 26, 6), A(11)) + f(el(0, 3, 7, 9), A(16))
        return o + two(rr(-13, -14, 26, 6, 3), K(11), K(7), -3, -2) + two(rr(-13, 12, 26, 6, 3), K(11), K(7), -3, -2)
    if k == 'lens':
        o = st('M8,8 L16,16', A(6), 6.5) + two(el(-3, -3, 15), A(13), A(9), -3, -3)
        return o + clip(el(-3, -3, 10.5), f(el(-3, -3, 12), Y(12)) + f('M0,-18 h7 l-16,34 h-7Z', Y(17)))
    if k == 'planet':
        ring = st('M-12,4 C-26,12 -16,14 0,7 C16,0 26,-10 12,-6', A(14), 3.4)
        return two(el(0, 0, 13), P(10), P(7), -4, -3) + ring
    if k == 'umbrella':
        o = st('M0,-6 V12 C0,19 9,19 9,12', K(15), 3) + st('M0,-18 V-14', K(15), 3)
        return o + two('M-19,1 C-18,-22 18,-22 19,1 C15,-3 10,-3 6.5,1 C3,-3 -3,-3 -6.5,1 C-10,-3 -15,-3 -19,1Z', R(9), R(6), -5, 0)
    if k == 'apple':
        o = two('M0,-8 C8,-15 18,-8 17,2 C16,12 8,20 0,16 C-8,20 -16,12 -17,2 C-18,-8 -8,-15 0,-8Z', G(10), G(7), -5, -3)
        return o + st('M0,-8 C0,-12 1,-15 3,-18', A(4), 3) + f('M4,-13 C8,-20 14,-19 16,-18 C14,-12 8,-10 4,-13Z', G(13))

THINGS = ['kite', 'clock', 'compass', 'book', 'key', 'cup', 'plane', 'feather', 'lantern', 'lens', 'planet', 'umbrella', 'apple']
