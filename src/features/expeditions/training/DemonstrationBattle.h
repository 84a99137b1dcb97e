// A lane battle that runs inside the lobby, for show: the player's team against the opponents of a
// layer of training, again and again. It is fought far from the interface and seen on a picture.
// Nothing of it reaches the server.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "battle/rules/BattleDataCache.h"
#include "engine/objects/Object.h"
#include "engine/packages/AssetField.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/tweens/Motion.h"
#include "engine/values/VectorFields.h"

class Picture;
class RenderTexture;
struct BattleMapInformation;

class DemonstrationBattle : public Component {
 public:
  // The area's quest of that number, or else the next lower one; null when there is none.
  static std::shared_ptr<const BattleMapInformation> QuestFor(int areaID, int layer);

  // Goes on with the battle that was left, unless that was another layer's or the seed, which hides
  // its stats, has changed since.
  void Play(int layer);

  void frame() override;
  void disabled() override;
  void destroyed() override { Discard(); }

 private:
  // As large as the interface.
  void MakeTexture();
  int AreaID() const;
  Routine StartOver();
  Routine PlayLater();
  void Discard();
  void FadeTo(float brightness);

  Ref<Picture> texture;
  // Without it nothing is shown.
  std::shared_ptr<TemplateAsset> battleTemplate;
  Vec3 position;
  std::string battleSceneAreaIDKey = "2_lobby_teamTraining_battleSceneAreaID";
  float battleSceneFadeDuration = 0.5f;

  std::optional<BattleHold> hold_;
  std::shared_ptr<RenderTexture> renderTexture;
  Ref<Object> battleSceneObject;
  bool isBattleScenePlaying = false;
  int layer_ = -1, seed_ = 0;
  Motion fade_;

  FIELDS(DemonstrationBattle, Component, texture, battleTemplate, position, battleSceneAreaIDKey,
         battleSceneFadeDuration)
};
