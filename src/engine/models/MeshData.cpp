/*
 * Turns the JSON text of a mesh asset into one vertex list and one index list, with a Piece
 * marking each material's stretch of indices. Data that does not fit together gives null instead
 * of a partial mesh.
 */
#include "engine/models/MeshData.h"

#include <algorithm>

#include "engine/values/Color.h"
#include "engine/values/Fields.h"

namespace {
struct MeshText {
  std::vector<float> points, uv, colors;
  std::vector<std::vector<int>> pieces;

  FIELDS(MeshText, void, points, uv, colors, pieces)
};
}  // namespace

std::shared_ptr<MeshData> MeshData::FromAsset(AssetBytes bytes) {
  MeshText text;
  if (!ReadJson(std::move(bytes.data), text)) return nullptr;
  const size_t count = text.points.size() / 3;
  if (count == 0 || text.uv.size() != count * 2 || text.colors.size() != count * 4) return nullptr;

  auto data = std::make_shared<MeshData>();
  Mesh& mesh = data->mesh;
  for (size_t i = 0; i < count; ++i) {
    const float *at = &text.points[i * 3], *uv = &text.uv[i * 2], *c = &text.colors[i * 4];
    mesh.vertices.push_back(
        {{at[0], at[1]}, {uv[0], uv[1]}, Color{c[0], c[1], c[2], c[3]}.Packed(), at[2]});
  }
  // A negative corner becomes a huge number in the cast, so this one comparison rejects it too.
  auto isCorner = [count](int corner) { return static_cast<size_t>(corner) < count; };
  for (const std::vector<int>& corners : text.pieces) {
    if (corners.size() % 3 != 0 || !std::ranges::all_of(corners, isCorner)) return nullptr;
    // The stretch starts where the indices end so far: pieces of 6 and 3 corners become {0, 6} and
    // {6, 3}.
    data->pieces.push_back(
        {static_cast<uint32_t>(mesh.indices.size()), static_cast<uint32_t>(corners.size())});
    mesh.indices.insert(mesh.indices.end(), corners.begin(), corners.end());
  }
  mesh.ChangedAll();
  return data;
}
