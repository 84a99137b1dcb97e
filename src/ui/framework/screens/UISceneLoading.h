// The cover over everything while one scene gives way to the next. The first scene that holds it
// brings it along for the rest of the process.
#pragma once

#include "engine/objects/ComponentType.h"

class Camera;

class UISceneLoading : public Component {
 public:
  static UISceneLoading* Instance() { return ins.Get(); }
  static void Open();
  static void Close();
  void OpenCamera();
  void CloseCamera();

  Ref<Camera> camera;

  void created() override;

 private:
  static inline Ref<UISceneLoading> ins;

  FIELDS(UISceneLoading, Component, camera)
};
