"""Pictures for the desktop: the pointing hand that the pointer becomes over a button, and the program's icon."""
import pathlib
import struct
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
from palette import C                              # noqa: E402
from parts import badge                            # noqa: E402
from studio import OUT, render                     # noqa: E402

SIZE, TIP = 32, (10, 2)                            # pixels; the point that clicks
FINGERS = [(8, 2, 20), (13, 10, 10), (18, 11, 9), (23, 12, 8)]    # left, top, length: index to little finger


def capsule(x, y, w, h, grow, color):
    return '<rect x="%g" y="%g" width="%g" height="%g" rx="%g" fill="%s"/>' % (
        x - grow, y - grow, w + 2 * grow, h + 2 * grow, w / 2 + grow, color)


def hand(grow, color):
    o = ''.join(capsule(x, y, 5, h, grow, color) for x, y, h in FINGERS)
    o += '<g transform="rotate(-38 6 20)">%s</g>' % capsule(4, 15, 5, 11, grow, color)
    return o + '<rect x="%g" y="%g" width="%g" height="%g" rx="%g" fill="%s"/>' % (
        8 - grow, 16 - grow, 20 + 2 * grow, 13 + 2 * grow, 5 + grow, color)


seams = ''.join('<path d="M%g,%g v6" stroke="%s" stroke-width="1"/>' % (x - .5, 13, C('night', 30)) for x, *_ in FINGERS[1:])
image = render(hand(1.4, C('ink', 1)) + hand(0, '#ffffff') + seams, SIZE, SIZE)


def save(name, image, tip=(0, 0)):
    path = OUT / 'resources/_CUR' / name
    path.parent.mkdir(parents=True, exist_ok=True)
    pixels = [a << 24 | r << 16 | g << 8 | b for r, g, b, a in image.reshape(-1, 4).tolist()]
    path.write_bytes(struct.pack('>4H%dI' % len(pixels), image.shape[1], image.shape[0], *tip, *pixels))


save('CRSR_BUTTON', image, TIP)
icon = '<g transform="scale(4)">%s</g>' % badge(8, 7.3, 7)
save('PROGRAM', render(icon, 64, 64))
# The same for the desktop's menu.
(OUT / 'resources/_CUR/PROGRAM.svg').write_text(
    '<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64" viewBox="0 0 64 64">%s</svg>\n' % icon)
