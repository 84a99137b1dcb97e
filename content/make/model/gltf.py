"""Writes a model of rigid parts, with its pictures and animations, as one glTF 2.0 file."""
import json
import math
import struct
import zlib


def png(size, colour_at):
    """`colour_at(u, v)` gives "RRGGBB"."""
    rows = b''.join(b'\0' + b''.join(bytes.fromhex(colour_at((x + .5) / size, (y + .5) / size))
                                     for x in range(size)) for y in range(size))

    def chunk(kind, data):
        body = kind + data
        return struct.pack('>I', len(data)) + body + struct.pack('>I', zlib.crc32(body))

    head = struct.pack('>IIBBBBB', size, size, 8, 2, 0, 0, 0)
    return (b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', head)
            + chunk(b'IDAT', zlib.compress(rows, 9)) + chunk(b'IEND', b''))


def turn(x=0, y=0, z=0):
    """Degrees about x, then y, then z, as a quaternion."""
    (sx, cx), (sy, cy), (sz, cz) = ((math.sin(math.radians(a) / 2), math.cos(math.radians(a) / 2))
                                    for a in (x, y, z))
    return (sx * cy * cz - cx * sy * sz, cx * sy * cz + sx * cy * sz,
            cx * cy * sz - sx * sy * cz, cx * cy * cz + sx * sy * sz)


class Model:
    def __init__(self):
        self.data = bytearray()
        self.json = {'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': []}]}

    def _add(self, kind, entry):
        self.json.setdefault(kind, []).append(entry)
        return len(self.json[kind]) - 1

    def _view(self, data):
        view = {'buffer': 0, 'byteOffset': len(self.data), 'byteLength': len(data)}
        self.data += data + b'\0' * (-len(data) % 4)
        return self._add('bufferViews', view)

    def _numbers(self, rows, form='f'):
        flat = [number for row in rows for number in row]
        columns = list(zip(*rows))
        return self._add('accessors', {
            'bufferView': self._view(struct.pack(f'<{len(flat)}{form}', *flat)), 'count': len(rows),
            'componentType': 5126 if form == 'f' else 5123,
            'type': 'SCALAR' if len(columns) == 1 else f'VEC{len(columns)}',
            'min': [min(column) for column in columns], 'max': [max(column) for column in columns]})

    def material(self, picture):
        image = self._add('images', {'bufferView': self._view(picture), 'mimeType': 'image/png'})
        texture = {'index': self._add('textures', {'source': image})}
        return self._add('materials', {'doubleSided': True,
                                       'pbrMetallicRoughness': {'baseColorTexture': texture}})

    def part(self, name, parent, at, pieces=()):
        """A piece is (material, corners, triangles); a corner is (point, uv, colour)."""
        node = {'name': name, 'translation': at}
        primitives = [{
            'material': material, 'indices': self._numbers([(i,) for i in triangles], 'H'),
            'attributes': dict(zip(('POSITION', 'TEXCOORD_0', 'COLOR_0'),
                                   map(self._numbers, zip(*corners))))
        } for material, corners, triangles in pieces]
        if primitives:
            node['mesh'] = self._add('meshes', {'primitives': primitives})
        index = self._add('nodes', node)
        if parent is None:
            self.json['scenes'][0]['nodes'].append(index)
        else:
            self.json['nodes'][parent].setdefault('children', []).append(index)
        return index

    def animation(self, name, seconds, moves, loop=False):
        """`moves` has, by (part, "translation" or "rotation"), a function of the share of time."""
        steps = round(seconds * 15)
        times = self._numbers([(seconds * i / steps,) for i in range(steps + 1)])
        self._add('animations', {
            'name': name, 'extras': {'loop': loop},
            'samplers': [{'input': times,
                          'output': self._numbers([move(i / steps) for i in range(steps + 1)])}
                         for move in moves.values()],
            'channels': [{'sampler': i, 'target': {'node': node, 'path': path}}
                         for i, (node, path) in enumerate(moves)]})

    def write(self, path):
        text = json.dumps({**self.json, 'buffers': [{'byteLength': len(self.data)}]}).encode()
        text += b' ' * (-len(text) % 4)
        body = (struct.pack('<I4s', len(text), b'JSON') + text
                + struct.pack('<I4s', len(self.data), b'BIN\0') + self.data)
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_bytes(struct.pack('<4sII', b'glTF', 2, 12 + len(body)) + body)
