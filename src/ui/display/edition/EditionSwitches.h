// Adapt a piece of a scene to the edition, and to the player's wish to see people as shadows. Each
// acts whenever its object is shown, and passes over what is missing.
#pragma once

#include <vector>

#include "engine/models/MeshRenderer.h"
#include "engine/objects/ComponentType.h"

// Hides a camera in shadow mode.
class DisableHCamera : public Component {
 public:
  // Without one, the child "Camera".
  Ref<Object> cam;

  void created() override;
  void enabled() override;

  FIELDS(DisableHCamera, Component, cam)
};

// Hides objects in shadow mode.
class DisableHObject : public Component {
 public:
  std::vector<Ref<Object>> objs;

  void enabled() override;

  FIELDS(DisableHObject, Component, objs)
};

class SwitchGameObjectForR18OrNot : public Component {
 public:
  std::vector<Ref<Object>> R18Only, NormalOnly;

  void enabled() override;

  FIELDS(SwitchGameObjectForR18OrNot, Component, R18Only, NormalOnly)
};

class SwitchMaterialForR18OrNot : public Component {
 public:
  std::vector<Ref<MeshRenderer>> TargetMeshes;
  std::vector<Material> R18Only, NormalOnly;

  void enabled() override;

  FIELDS(SwitchMaterialForR18OrNot, Component, TargetMeshes, R18Only, NormalOnly)
};
