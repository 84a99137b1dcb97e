"""Writes pictures as an Ogg Theora video, with the system's encoder."""
import ctypes as c
import struct

import numpy as np

c.CDLL('libtheoradec.so.1', c.RTLD_GLOBAL)  # the encoder leans on it
encoder = c.CDLL('libtheoraenc.so.1')
encoder.th_encode_alloc.restype = c.c_void_p


class Info(c.Structure):
    _fields_ = [('version', c.c_ubyte * 3)] + [(name, c.c_uint32) for name in (
        'frame_width frame_height pic_width pic_height pic_x pic_y fps_numerator fps_denominator '
        'aspect_numerator aspect_denominator colorspace pixel_fmt target_bitrate quality '
        'keyframe_granule_shift').split()]


class Plane(c.Structure):
    _fields_ = [('width', c.c_int), ('height', c.c_int), ('stride', c.c_int), ('data', c.c_void_p)]


class Packet(c.Structure):
    _fields_ = [('packet', c.c_void_p), ('bytes', c.c_long), ('b_o_s', c.c_long),
                ('e_o_s', c.c_long), ('granulepos', c.c_int64), ('packetno', c.c_int64)]


class Comment(c.Structure):
    _fields_ = [('texts', c.c_void_p), ('lengths', c.c_void_p), ('count', c.c_int),
                ('vendor', c.c_char_p)]


def _crc_of_byte(value):
    value <<= 24
    for _ in range(8):
        value = (value << 1 ^ (0x04C11DB7 if value >> 31 else 0)) & 0xFFFFFFFF
    return value


CRC = [_crc_of_byte(value) for value in range(256)]


def _pages(packets):
    """Each packet begins a page, and goes on over as many as it needs."""
    number = 0
    for index, (data, position) in enumerate(packets):
        lacing = [255] * (len(data) // 255) + [len(data) % 255]
        for first in range(0, len(lacing), 255):
            part, ends = lacing[first:first + 255], first + 255 >= len(lacing)
            flags = (first > 0) | (index == 0) << 1 | (ends and index == len(packets) - 1) << 2
            page = bytearray(struct.pack('<4sBBqIIIB', b'OggS', 0, flags, position if ends else -1,
                                         9, number, 0, len(part)))
            page += bytes(part) + data[first * 255:first * 255 + sum(part)]
            crc = 0
            for byte in page:
                crc = crc << 8 & 0xFFFFFFFF ^ CRC[crc >> 24 ^ byte]
            page[22:26] = struct.pack('<I', crc)
            number += 1
            yield page


def _planes(rgb):
    """Light at full size, blue and red at half."""
    half = (rgb[::2, ::2] + rgb[1::2, ::2] + rgb[::2, 1::2] + rgb[1::2, 1::2]) / 4
    planes = (rgb @ np.float32([65.481, 128.553, 24.966]) + 16,
              half @ np.float32([-37.797, -74.203, 112]) + 128,
              half @ np.float32([112, -93.786, -18.214]) + 128)
    return [np.ascontiguousarray(plane.round(), np.uint8) for plane in planes]


def write(path, picture_at, frames, size, rate, quality):
    """`picture_at(seconds)` gives rows of red, green and blue from 0 to 1. Both sides are multiples
    of 16; the quality goes up to 63."""
    width, height = size
    info = Info((3, 2, 1), width, height, width, height, 0, 0, rate, 1, 1, 1, 0, 0, 0, quality, 6)
    context = c.c_void_p(encoder.th_encode_alloc(c.byref(info)))
    packet, comment, packets = Packet(), Comment(), []

    def keep():
        packets.append((c.string_at(packet.packet, packet.bytes), packet.granulepos))

    while encoder.th_encode_flushheader(context, c.byref(comment), c.byref(packet)) > 0:
        keep()
    for frame in range(frames):
        planes = _planes(picture_at(frame / rate).clip(0, 1))
        given = (Plane * 3)(*[Plane(p.shape[1], p.shape[0], p.shape[1], p.ctypes.data)
                              for p in planes])
        if encoder.th_encode_ycbcr_in(context, given) != 0:
            raise SystemExit(f'The encoder refuses frame {frame}')
        while encoder.th_encode_packetout(context, frame == frames - 1, c.byref(packet)) > 0:
            keep()
    encoder.th_encode_free(context)
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(b''.join(_pages(packets)))
