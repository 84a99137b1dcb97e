/*
 * Switches a cover camera on and off for the core ports. The first component created claims ins
 * and lives on across scenes; Open and Close do nothing while there is none.
 */
#include "ui/framework/screens/UISceneLoading.h"

#include "core/Port.h"
#include "core/Ports.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Camera.h"

REGISTER_COMPONENT(UISceneLoading);

namespace {
const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.openSceneCover = UISceneLoading::Open;
  ports.closeSceneCover = UISceneLoading::Close;
});
}  // namespace

void UISceneLoading::Open() {
  if (ins) ins->OpenCamera();
}
void UISceneLoading::Close() {
  if (ins) ins->CloseCamera();
}

void UISceneLoading::OpenCamera() {
  if (camera) camera->SetActive(true);
}
void UISceneLoading::CloseCamera() {
  if (camera) camera->SetActive(false);
}

void UISceneLoading::created() {
  // A later scene may bring its own copy, which removes itself here so that the ports keep
  // switching the first one's camera.
  if (ins) return GetObject().Destroy();
  ins = this;
  GetObject().KeepAcrossScenes();
}
