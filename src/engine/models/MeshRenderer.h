// Draws one rigid part of a model. A model is a template of such parts, which its clips move. There
// are no lamps: all parts stand in the one flat light of the scene.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/models/MeshData.h"
#include "engine/packages/AssetField.h"
#include "engine/values/VectorFields.h"
#include "engine/widgets/Renderer.h"

struct Material {
  // Without one the colour alone is seen.
  std::shared_ptr<Texture> texture;
  Color color;
  // Which part of the texture is shown, from its lower left corner; it repeats beyond its edges.
  Vec2 offset, scale{1, 1};

  FIELDS(Material, void, texture, color, offset, scale)
};

class MeshRenderer : public Renderer {
 public:
  std::shared_ptr<MeshData> mesh;
  // One for each piece of the mesh; a piece without one is not drawn.
  std::vector<Material> materials;

  // White in every new scene. Its opacity does not count.
  static Color AmbientLight();
  static void SetAmbientLight(Color light);

  void AddDrawCalls(std::vector<DrawCall>& calls) override;

  FIELDS(MeshRenderer, Renderer, mesh, materials)
};
