// Builds a strip upwards from its object: a start piece, middle pieces drawn by chance and a finish
// piece. The world tree's trunk is one.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Atlas.h"
#include "engine/objects/ComponentType.h"
#include "engine/packages/AssetField.h"

class Random;
class Sprite;

class UISpriteStitching : public Component {
 public:
  // For half that length.
  void Generate(int length);
  void Generate();

  std::shared_ptr<Atlas> atlas;
  std::string startSpriteName, finishSpriteName;
  std::vector<std::string> contactSpriteNameList;
  int maxTotalSpriteLength = 9000, totalSpriteLength = 0;
  // Repeats the layout whose state of chance was kept below.
  bool useRandomStateJSON = false;
  std::string randomStateJSON;

 private:
  void Build() { Generate(); }
  Random TakeChance();
  void HideAll();
  // Made where it is missing; answers its height.
  int ShowPiece(Ref<Sprite>& piece, const std::string& objectName, const std::string& spriteName);

  Ref<Sprite> startSprite_, finishSprite_;
  std::vector<Ref<Sprite>> contactSpriteList_;

  FIELDS(UISpriteStitching, Component, atlas, startSpriteName, finishSpriteName,
         contactSpriteNameList, maxTotalSpriteLength, totalSpriteLength, useRandomStateJSON,
         randomStateJSON, startSprite_, finishSprite_, contactSpriteList_)
  OPERATIONS(UISpriteStitching, Build)
};
