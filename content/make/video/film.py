"""Drawings as rows of numbers, and a camera that moves over them. Colours go from 0 to 1 and are
multiplied by their opacity."""
import ctypes as c

import numpy as np

sdl, images = c.CDLL('libSDL2-2.0.so.0'), c.CDLL('libSDL2_image-2.0.so.0')
RGBA = 0x16762004


class Surface(c.Structure):
    _fields_ = [('flags', c.c_uint32), ('format', c.c_void_p), ('w', c.c_int), ('h', c.c_int),
                ('pitch', c.c_int), ('pixels', c.c_void_p)]


images.IMG_Load.restype = sdl.SDL_ConvertSurfaceFormat.restype = c.POINTER(Surface)


def load(path):
    drawn = images.IMG_Load(str(path).encode())
    if not drawn:
        raise SystemExit(f'{path} cannot be drawn')
    s = sdl.SDL_ConvertSurfaceFormat(drawn, RGBA, 0).contents
    rows = np.frombuffer(c.string_at(s.pixels, s.pitch * s.h), np.uint8).reshape(s.h, -1, 4)
    picture = rows[:, :s.w].astype(np.float32) / 255
    picture[..., :3] *= picture[..., 3:]
    return picture


def _between(places, count):
    places = places.clip(0, count - 1.001)
    first = places.astype(int)
    return first, (places - first).astype(np.float32)


def look(picture, xs, ys):
    """The picture at these columns and rows."""
    (x, fx), (y, fy) = _between(xs, picture.shape[1]), _between(ys, picture.shape[0])
    rows = picture[y] + (picture[y + 1] - picture[y]) * fy[:, None, None]
    return rows[:, x] + (rows[:, x + 1] - rows[:, x]) * fx[None, :, None]


def pick(picture, xs, ys):
    """The picture at any points; its edge has to be clear."""
    (x, fx), (y, fy) = _between(xs, picture.shape[1]), _between(ys, picture.shape[0])
    fx, fy = fx[..., None], fy[..., None]
    top = picture[y, x] * (1 - fx) + picture[y, x + 1] * fx
    return top * (1 - fy) + (picture[y + 1, x] * (1 - fx) + picture[y + 1, x + 1] * fx) * fy


def over(below, above):
    return below * (1 - above[..., 3:]) + above[..., :3]


def glow(xs, ys, at, radius):
    across, down = (np.exp(-((v - middle) / radius) ** 2) for v, middle in zip((xs, ys), at))
    return np.outer(down, across).astype(np.float32)[..., None]


def ease(t, start, end):
    share = min(1, max(0, (t - start) / (end - start)))
    return share * share * (3 - 2 * share)
