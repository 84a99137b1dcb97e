// The crew is seen as plates only. Whoever of them acts steps forward as her standing picture; all
// of these are made when the crew comes, and at most one is shown.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/objects/ComponentType.h"

class BattleUnitData;
class MyUnitSprite;
struct CardInformation;
struct PlayerData;

// Her picture shows for as long as this object does.
class ActionObject : public Component {
 public:
  std::shared_ptr<const ::BattleUnitData> BattleUnitData;

  void enabled() override;
  void disabled() override;

 private:
  FIELDS(ActionObject, Component)
};

class BattleCutController : public Component {
 public:
  static inline Ref<BattleCutController> instance;
  static BattleCutController* GetInstance() { return instance.Get(); }

  // Answers the picture's key, which those who look alike share; none without a template.
  std::string AddNewSpine(std::shared_ptr<const CardInformation> cardInfo,
                          const PlayerData* playerData);
  void OpenSpine(const std::string& key, ActionObject& rActionObject);
  // Hides that picture, unless another has taken its place.
  void CloseSpine(const ActionObject& rActionObject);
  // The picture that is shown plays the animation once, with the face of that skin.
  void Perform(const std::string& skin, const std::string& animation);

  void created() override { instance = this; }

 private:
  void ShowOnly(const std::string& key);

  Ref<MyUnitSprite> spineRef;
  std::map<std::string, Ref<MyUnitSprite>> spineList;
  Ref<ActionObject> prevActionObject;

  FIELDS(BattleCutController, Component, spineRef)
};
