"""The shared palette: 236 colours (entries 10..245) built as ordered ramps in Oklab."""
import numpy as np

def _lin(c):
    c = np.asarray(c, float) / 255
    return np.where(c <= .04045, c / 12.92, ((c + .055) / 1.055) ** 2.4)

def _gam(c):
    c = np.clip(c, 0, 1)
    return np.where(c <= .0031308, c * 12.92, 1.055 * c ** (1 / 2.4) - .055) * 255

M1 = np.array([[.4122214708, .5363325363, .0514459929], [.2119034982, .6806995451, .1073969566],
               [.0883024619, .2817188376, .6299787005]])
M2 = np.array([[.2104542553, .7936177850, -.0040720468], [1.9779984951, -2.4285922050, .4505937099],
               [.0259040371, .7827717662, -.8086757660]])

def oklab(rgb):
    return np.cbrt(_lin(rgb) @ M1.T) @ M2.T

def unoklab(lab):
    return _gam((lab @ np.linalg.inv(M2).T) ** 3 @ np.linalg.inv(M1).T)

# name, length, anchors (position in ramp, RGB).  Between anchors: straight line in Oklab.
RAMPS = [
    ('ink',   22, [(0, (10, 6, 26)), (7, (62, 54, 92)), (14, (150, 144, 178)), (21, (255, 255, 255))]),
    ('night', 36, [(0, (13, 7, 40)), (9, (34, 20, 88)), (18, (66, 42, 144)), (26, (112, 84, 204)),
                   (35, (218, 204, 255))]),
    ('blue',  24, [(0, (14, 12, 62)), (4, (30, 31, 127)), (7, (42, 0, 170)), (17, (150, 176, 255)),
                   (23, (240, 245, 255))]),
    ('plum',  14, [(0, (44, 18, 70)), (6, (128, 72, 158)), (13, (232, 200, 246))]),
    ('coral', 14, [(0, (76, 16, 62)), (4, (208, 26, 58)), (7, (240, 84, 98)), (10, (255, 138, 124)), (13, (255, 214, 200))]),
    # 0-4: skin seen through dark to light keys; 5-17: skin from shade to light
    ('skinA', 18, [(0, (110, 86, 108)), (4, (143, 109, 164)), (5, (134, 104, 124)), (8, (184, 140, 144)), (11, (212, 169, 160)), (14, (246, 200, 174)), (17, (255, 231, 214))]),
    ('skinB', 18, [(0, (135, 96, 98)), (4, (159, 113, 140)), (5, (146, 102, 107)), (8, (171, 118, 113)), (11, (197, 139, 118)), (14, (228, 164, 126)), (17, (250, 208, 172))]),
    ('skinC', 18, [(0, (109, 69, 76)), (4, (128, 83, 110)), (5, (104, 62, 80)), (8, (121, 76, 82)), (11, (139, 88, 82)), (14, (160, 102, 82)), (17, (196, 136, 116))]),
    ('cyan',  20, [(0, (12, 34, 74)), (8, (10, 136, 178)), (13, (70, 222, 240)), (19, (232, 253, 255))]),   # 13 is entry 187
    ('pink',  18, [(0, (70, 10, 84)), (9, (248, 68, 248)), (17, (255, 226, 255))]),
    ('amber', 18, [(0, (58, 26, 52)), (5, (146, 70, 44)), (10, (246, 162, 44)), (14, (255, 218, 110)),
                   (17, (255, 246, 214))]),
    ('green', 16, [(0, (10, 40, 60)), (5, (14, 118, 98)), (10, (48, 214, 104)), (12, (116, 234, 158)), (15, (222, 255, 228))]),
]
FIRST = 10
assert sum(r[1] for r in RAMPS) == 236, sum(r[1] for r in RAMPS)

RAMP, START, TABLE = {}, {}, []
for name, n, anchors in RAMPS:
    labs = oklab(np.array([a[1] for a in anchors], float))
    pos = [a[0] for a in anchors]
    lab = np.stack([np.interp(range(n), pos, labs[:, k]) for k in range(3)], 1)
    rgb = np.rint(unoklab(lab)).astype(int)
    for p, a in anchors:
        rgb[p] = a
    START[name] = FIRST + len(TABLE)
    RAMP[name] = [tuple(int(v) for v in c) for c in rgb]
    TABLE += RAMP[name]

assert RAMP['cyan'][187 - START['cyan']] == (70, 222, 240)       # the program fills the progress bar with entry 187

def near(r, g, b):
    """What the program gets when it asks for a colour: the nearest of our entries by RGB distance."""
    return '#%02x%02x%02x' % min(TABLE, key=lambda c: (c[0] - r) ** 2 + (c[1] - g) ** 2 + (c[2] - b) ** 2)

def C(ramp, i):
    """'#rrggbb' of step i of a ramp: every flat fill in the art is one of these."""
    return '#%02x%02x%02x' % RAMP[ramp][i]

def lum(c):
    if isinstance(c, str):
        c = [int(c[i:i + 2], 16) for i in (1, 3, 5)]
    return float(_lin(c) @ [.2126, .7152, .0722])

def contrast(a, b):
    a, b = sorted((lum(a), lum(b)))
    return (b + .05) / (a + .05)

SYSTEM = [(0,0,0),(128,0,0),(0,128,0),(128,128,0),(0,0,128),(128,0,128),(0,128,128),(192,192,192),(192,220,192),(166,202,240),
          (255,251,240),(160,160,164),(128,128,128),(255,0,0),(0,255,0),(255,255,0),(0,0,255),(255,0,255),(0,255,255),(255,255,255)]

_known = np.zeros(1 << 24, np.uint8)                             # RGB -> palette index, filled as colours turn up; 0 = not yet

def quantise(img):
    """RGB array -> array of palette indexes 10..245, nearest colour in Oklab, no dithering."""
    key = img[..., 0].astype(np.int32) << 16 | img[..., 1].astype(np.int32) << 8 | img[..., 2].astype(np.int32)
    new = np.unique(key[_known[key] == 0])
    if len(new):
        lab = oklab(np.stack([new >> 16, new >> 8 & 255, new & 255], 1).astype(float))
        pal = oklab(np.array(TABLE, float))
        best = [((c[:, None] - pal[None]) ** 2).sum(2).argmin(1) for c in np.array_split(lab, len(lab) // 4000 + 1)]
        _known[new] = np.concatenate(best) + FIRST
    return _known[key]

def write_txt(path):
    with open(path, 'w') as f:
        for i, c in enumerate(TABLE):
            f.write('%d %d %d %d\n' % (FIRST + i, *c))
