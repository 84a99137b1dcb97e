// A log on the screen, for where nobody sees the real one. Without a panel in the scene the calls
// do nothing.
//
//   LogSystem::Msg("tapped");
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Label;

class LogSystem : public Component {
 public:
  static void Msg(const std::string& message);
  static void Open();
  static void Close();
  static void Clear();

  void LogMsg(const std::string& message);
  void OpenUI();
  void CloseUI();
  void ClearMsg();

  void created() override { loggerUI = this; }

 private:
  static inline Ref<LogSystem> loggerUI;

  // Both may be missing.
  Ref<Object> uiRoot;
  Ref<Label> logLabel;

  FIELDS(LogSystem, Component, uiRoot, logLabel)
  OPERATIONS(LogSystem, LogMsg, OpenUI, CloseUI, ClearMsg)
};
