// The shape of one rigid part of a model, in pieces that each have a material of their own. The
// packer writes it from glTF:
//
//   { "points": [x, y, z, ...], "uv": [u, v, ...], "colors": [r, g, b, a, ...],
//     "pieces": [[three corners for each triangle], ...] }
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/graphics/Mesh.h"
#include "engine/packages/Asset.h"

struct MeshData {
  // A stretch of the mesh's indices.
  struct Piece {
    uint32_t first = 0, count = 0;
  };

  Mesh mesh;
  std::vector<Piece> pieces;

  static constexpr AssetKind kAssetKind = AssetKind::Mesh;
  static std::shared_ptr<MeshData> FromAsset(AssetBytes bytes);
};
