"""Turns drawings into media pools.

A script below pools/ draws what one pool holds and declares its animations:

    from studio import Pool
    pool = Pool('LESSON', size=(640, 442), background=svg)
    a = pool.animation('INTRO_2', HOLD)
    a.begin('SLIDE')
    a.frame(svg, 80)                     # a drawing on the whole 640 x 442 picture ...
    a.frame(svg, 80, sound='Swish')      # ... is cut to what it covers, so frames cost little
    a.end('SLIDE')
    pool.save()

Many small drawings are quicker with `box`, the part of the screen that a drawing lies in.

The result is DAT/<POOL>.DAT, the pool in its text form, and pictures/<POOL>/*.bmp, which the
content builder packs into the pool's resource file. The same drawing always gives the same bytes.
Finished pictures are kept in cache/ under a hash of everything that went into them, so that a
second run draws only what changed.
"""
import concurrent.futures
import hashlib
import io
import itertools
import os
import pathlib
import re
import struct
import subprocess
import zlib

import numpy as np
from PIL import Image

import palette

OUT = pathlib.Path(os.environ.get('CONTENT_OUT', 'build/content'))
HOLD, LOOP_TELL, ONCE, LOOP = 0, 1, 2, 3           # what an animation does after its last frame
CLEAR = 0                                          # the transparent entry; art uses 10..245
FLAT = [v for c in palette.SYSTEM[:10] + palette.TABLE + palette.SYSTEM[10:] for v in c]
TABLE = np.array(palette.SYSTEM[:10] + palette.TABLE + palette.SYSTEM[10:], int)
GROUND = 'night', 13                               # what the edges of moving things mostly lie on
BUTTON_STATES = {'UP': 'up', 'DOWN': 'down', 'DISABLED': 'disabled', 'CURSOROVER': 'over', 'FOCUS': 'focus', 'FOCUS_DOWN': 'down'}
SHEET = 4_000_000                                  # pixels that one run of the renderer draws


def render(svg, w, h):
    """An SVG fragment as RGBA numbers."""
    doc = ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="0 0 %d %d">%s</svg>'
           % (w, h, w, h, svg))
    png = subprocess.run(['rsvg-convert', '--unlimited'], input=doc.encode(), check=True, capture_output=True).stdout
    return np.asarray(Image.open(io.BytesIO(png)).convert('RGBA'))


def entries(img, ground, cover=127):
    """RGBA numbers in palette entries; what they leave open is CLEAR.

    A moving picture has no half-covered pixels: its edge is mixed with `ground`, the colour it
    mostly lies on (a ramp and a step). Pixels covered by more than `cover` of 255 belong to it."""
    img = img.astype(int)
    a = img[..., 3:]
    below = np.array(palette.RAMP[ground[0]][ground[1]])
    out = palette.quantise((img[..., :3] * a + below * (255 - a) + 127) // 255)
    out[a[..., 0] <= cover] = CLEAR
    return out


def with_ids(svg, prefix):
    """The same drawing with its clip paths numbered from 1, whatever was drawn before it."""
    names = {}
    return re.sub(r'(id="|url\(#)c(\d+)',
                  lambda m: '%s%s%d' % (m[1], prefix, names.setdefault(m[2], len(names) + 1)), svg)


def kept_path(job):
    name = hashlib.sha256(repr((job, palette.TABLE)).encode()).hexdigest()[:32]
    return OUT / 'cache' / name


def kept(path):
    """(pixels, x, y) of a drawing that was finished before."""
    data = path.read_bytes()
    x, y, w, h = struct.unpack('<4i', data[:16])
    return np.frombuffer(zlib.decompress(data[16:]), np.uint8).reshape(h, w), x, y


def finish(jobs):
    """Draws one sheet of pictures and keeps each, cut to what it covers. Runs in a worker."""
    sheet, top = [], 0
    for i, (svg, (x, y, w, h), *_) in enumerate(jobs):
        sheet.append('<svg x="0" y="%d" width="%d" height="%d" viewBox="%d %d %d %d">%s</svg>'
                     % (top, w, h, x, y, w, h, with_ids(svg, 'j%dc' % i)))
        top += h
    img = render(''.join(sheet), max(job[1][2] for job in jobs), top)
    top = 0
    for job in jobs:
        _, (x, y, w, h), ground, whole, cover = job
        part = img[top:top + h, :w]
        top += h
        solid = part[..., 3] > cover
        rows, columns = np.nonzero(solid.any(1))[0], np.nonzero(solid.any(0))[0]
        if whole:
            pixels = entries(part, ground, cover)
        elif len(rows):
            x, y = x + int(columns[0]), y + int(rows[0])
            pixels = entries(part[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1], ground, cover)
        else:                                      # an empty drawing is one transparent pixel
            x, y, pixels = 0, 0, np.full((1, 1), CLEAR, np.uint8)
        path = kept_path(job)
        part = path.with_suffix('.%d' % os.getpid())
        part.write_bytes(struct.pack('<4i', x, y, *pixels.shape[::-1]) + zlib.compress(pixels.tobytes(), 1))
        part.rename(path)


def finished(jobs):
    """(pixels, x, y) of every drawing: from the cache, or drawn now on all cores."""
    (OUT / 'cache').mkdir(parents=True, exist_ok=True)
    new = [job for job in jobs if not kept_path(job).exists()]
    share = min(SHEET, sum(job[1][2] * job[1][3] for job in new) // (os.cpu_count() or 1) + 1)
    sheets, room = [], 0
    for job in sorted(new, key=lambda job: job[1][2]):     # equal widths share a sheet
        size = job[1][2] * job[1][3]
        if room < size or len(sheets[-1]) == 100:
            sheets.append([])
            room = share
        sheets[-1].append(job)
        room -= size
    if sheets:
        with concurrent.futures.ProcessPoolExecutor() as workers:
            list(workers.map(finish, sheets))
    return [kept(kept_path(job)) for job in jobs]


class Animation:
    """One animation record: labels and frames, in order."""

    def __init__(self, pool, name, mode):
        self.pool, self.name, self.mode, self.lines = pool, name, mode, []

    def begin(self, *labels):
        self.lines += ['BEGIN ' + label for label in labels]

    def end(self, *labels):
        self.lines += ['END ' + label for label in labels]

    def frame(self, svg, ms, next='-', sound='-', x=0, y=0, box=None, whole=False, ground=GROUND, even=False, level=100):
        """A frame that shows the drawing for `ms`. `next` is a label to go on at (a frame that
        names its own label holds). The drawing's origin lies at (x, y) from the sprite's.
        `box` (left, top, width, height) is the part of the drawing to show; `whole` keeps it at
        that size, for places that are reckoned from the picture's edge. `even`: the ground has that
        one colour all around, so the edge may be as smooth as on a painted picture."""
        number = self.pool.drawing(svg, box, ground, whole, even)
        self.lines.append(('FRAME', number, ms, x, y, next, sound, level))

    def hold(self, label, svg='', **how):
        """A state that lasts until the program starts another one."""
        self.begin(label)
        self.frame(svg, 1000, next=label, **how)
        self.end(label)


class Pool:
    def __init__(self, name, size=None, background=None, header=()):
        """`background`: a drawing that covers the whole screen. `header`: further header lines."""
        self.name, self.size, self.header = name, size or (640, 442), list(header)
        self.background, self.sizeGiven = background, size is not None
        self.numbers = {}
        self.pictures, self.sounds, self.animations = [], [], []

    def drawing(self, svg, box=None, ground=GROUND, whole=False, even=False):
        job = with_ids(svg, 'c'), box or (0, 0, *self.size), ground, whole, 12 if even else 127
        return self.numbers.setdefault(job, len(self.numbers))

    def picture(self, name, svg, size, ground=GROUND, even=False):
        """A picture that the program looks up by its own name; it keeps its full size."""
        self.pictures.append((name, self.drawing(svg, (0, 0, *size), ground, True, even)))

    def sound(self, name, source=None, channel=-1):
        """A sound from XWV/<source>.XWV. Channels: 0 narration, 1 key names, -1 any free one."""
        self.sounds.append((name, source or name.upper(), channel))

    def animation(self, name, mode=HOLD):
        self.animations.append(Animation(self, name, mode))
        return self.animations[-1]

    def still(self, name, svg, **how):
        """An animation that only stands there."""
        self.animation(name, HOLD).frame(svg, 1000, **how)

    def button(self, name, drawn, **how):
        """A push button: `drawn` gives its drawing for a state of parts.button()."""
        a = self.animation(name)
        for label, state in BUTTON_STATES.items():
            a.hold(label, drawn(state), **how)

    def save(self):
        folder = OUT / 'pictures' / self.name
        folder.mkdir(parents=True, exist_ok=True)
        written = set()

        def keep(name, pixels):
            im = Image.fromarray(pixels, 'P')
            im.putpalette(FLAT)
            data = io.BytesIO()
            im.save(data, 'BMP')
            path = folder / (name + '.bmp')
            if not path.exists() or path.read_bytes() != data.getvalue():
                path.write_bytes(data.getvalue())
            written.add(path.name)

        background = self.drawing(self.background, whole=True) if self.background else None
        done = finished(list(self.numbers))
        lines = ['HEADER']
        if self.sizeGiven:
            lines.append('SIZE %d %d' % self.size)
        if self.background:
            keep('BACKGROUND', done[background][0])
            lines.append('BACKGROUNDDIB BACKGROUND')
        lines += ['RESOURCEDLL', *self.header, 'ENDHEADER']

        shown = {}                                 # the same pixels at another place are one picture

        def picture(number):
            pixels = done[number][0]
            key = pixels.shape, pixels.tobytes()
            if key not in shown:
                shown[key] = 'P%d' % len(shown)
                keep(shown[key], pixels)
                lines.append('DIB %s %s %d 0' % (shown[key], shown[key], CLEAR))
            return shown[key]

        for number in sorted({line[1] for a in self.animations for line in a.lines if line[0] == 'FRAME'}):
            picture(number)
        for i, (name, number) in enumerate(self.pictures):
            keep('N%d' % i, done[number][0])
            lines.append('DIB %s N%d %d 0' % (name, i, CLEAR))
        for name, source, channel in self.sounds:
            lines.append('SOUND %s %s F %d' % (name, source, channel))
        for a in self.animations:
            lines.append('ANIMATION %s %d' % (a.name, a.mode))
            for line in a.lines:
                if line[0] == 'FRAME':
                    _, number, ms, x, y, next, sound, level = line
                    _, dx, dy = done[number]
                    line = 'FRAME %s %d %d %d %s %s 0 %d' % (picture(number), ms, x + dx, y + dy, next, sound, level)
                lines.append(line)

        for path in folder.iterdir():
            if path.name not in written:
                path.unlink()
        (OUT / 'DAT').mkdir(parents=True, exist_ok=True)
        (OUT / 'DAT' / (self.name + '.DAT')).write_text('\r\n'.join(lines) + '\r\n')
