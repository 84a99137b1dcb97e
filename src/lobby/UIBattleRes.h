// The screen that shows what a battle has brought, and leads on: back, or into the next battle.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

struct BattleResult;

class UIBattleRes : public Component {
 public:
  using Action = std::function<void()>;
  using Result = std::shared_ptr<BattleResult>;
  using Members = std::vector<std::string>;

  // Each of these shows the screen.
  virtual void Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                          Action close, bool nowExpAlreadyUpdated);
  // `isAutoContinuous`: one of a series of the same quest.
  virtual void Initialize(const std::string& titleKey, Result settle, const Members& memberList,
                          Action close, Action next, bool isAutoContinuous);
  // For a campaign's or a boss's loop.
  virtual void Initialize_PVE(const std::string& titleKey, Result settle, const Members& memberList,
                              Action close, Action next);

  virtual void Close();
  virtual void GoNextQuest();

 private:
  Action closeCB, autoNextCB;

  FIELDS(UIBattleRes, Component)
  OPERATIONS(UIBattleRes, Close, GoNextQuest)
};
