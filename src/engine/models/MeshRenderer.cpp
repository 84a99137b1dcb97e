/*
 * Emits one draw call for each mesh piece that has a material, tinted by a light shared by all
 * renderers. That light is stored with the scene it was set for, and once that scene is gone the
 * default colour applies again.
 */
#include "engine/models/MeshRenderer.h"

#include <algorithm>

#include "engine/Singleton.h"
#include "engine/objects/Scene.h"

REGISTER_COMPONENT(MeshRenderer);

namespace {
struct Ambient {
  Ref<Scene> scene;
  Color light;
};
}  // namespace

Color MeshRenderer::AmbientLight() {
  const Ambient& ambient = Singleton<Ambient>();
  return ambient.scene ? ambient.light : Color{};
}

void MeshRenderer::SetAmbientLight(Color light) {
  Singleton<Ambient>() = {SceneManager::Active(), light.WithAlpha(1)};
}

void MeshRenderer::AddDrawCalls(std::vector<DrawCall>& calls) {
  if (!mesh) return;
  // The shorter list decides: three pieces with two materials give two calls.
  for (size_t i = 0; i < std::min(mesh->pieces.size(), materials.size()); ++i) {
    const Material& material = materials[i];
    DrawCall call;
    call.mesh = &mesh->mesh;
    call.texture = (material.texture ? material.texture : Texture::White()).get();
    call.first = mesh->pieces[i].first;
    call.count = mesh->pieces[i].count;
    call.tint = material.color * AmbientLight();
    call.textureOffset = material.offset;
    call.textureScale = material.scale;
    call.deep = true;
    calls.push_back(call);
  }
}
