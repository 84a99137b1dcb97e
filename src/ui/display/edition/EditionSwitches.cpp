/*
 * Reads the edition or the shadow setting at the moment a component is enabled, and sets objects
 * or materials to match. Nothing here listens for changes, so a setting changed later takes effect
 * when the object is next enabled.
 */
#include "ui/display/edition/EditionSwitches.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"

REGISTER_COMPONENT(DisableHCamera);
REGISTER_COMPONENT(DisableHObject);
REGISTER_COMPONENT(SwitchGameObjectForR18OrNot);
REGISTER_COMPONENT(SwitchMaterialForR18OrNot);

namespace {
bool IsAdult() { return ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::ADULT; }
bool IsShadowMode() { return ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_shadowMode); }

void ShowAll(const std::vector<Ref<Object>>& objects, bool shown) {
  for (const Ref<Object>& object : objects) {
    if (object) object->SetActive(shown);
  }
}
}  // namespace

void DisableHCamera::created() {
  // A camera assigned beforehand is kept.
  if (!cam) cam = GetObject().Find("Camera");
}

void DisableHCamera::enabled() { ShowAll({cam}, !IsShadowMode()); }

void DisableHObject::enabled() { ShowAll(objs, !IsShadowMode()); }

void SwitchGameObjectForR18OrNot::enabled() {
  ShowAll(R18Only, IsAdult());
  // The second call decides for an object that is in both lists.
  ShowAll(NormalOnly, !IsAdult());
}

void SwitchMaterialForR18OrNot::enabled() {
  for (const Ref<MeshRenderer>& mesh : TargetMeshes) {
    if (mesh) mesh->materials = IsAdult() ? R18Only : NormalOnly;
  }
}
