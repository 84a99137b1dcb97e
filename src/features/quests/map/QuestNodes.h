// Quests as the nodes of a map: those of the story map, and the icons beside the quest list.
#pragma once

#include "features/quests/map/NodeMap.h"
#include "masterdata/quests/BattleMapInformation.h"

class Button;
class Label;
class MyUnitSprite;
class QuestSelectorQuest;
class StarAnimation;

namespace NodeMap {

struct QuestMapIconNodeData : INodeData {
  enum State { kLocked = -1, kOpen = 0, kPassed = 1 };

  // In the state that the player's progress gives it.
  QuestMapIconNodeData(std::shared_ptr<const BattleMapInformation> quest, int spineSortOrder);
  void UpdateState();

  float MapX() const override { return info->mapX; }
  float MapY() const override { return info->mapY; }
  int ID() const override { return info->questID; }

  std::shared_ptr<const BattleMapInformation> info;
  // It has a story.
  bool isEvent = false;
  // Among the map's figures the higher one stands in front.
  int spineSortOrder = 0;
  // The node follows it from frame to frame.
  State state = kLocked;
};

// Any of its widgets may be missing. Once the quest is passed, the icon NAME becomes NAME-passed
// where its atlas has that.
class QuestMapIconNode : public BaseNodeMapNode {
 public:
  void Setup(NodeData data, ClickCallback click) override;
  QuestMapIconNodeData& Data() const { return static_cast<QuestMapIconNodeData&>(*nodeData); }

  void frame() override { UpdateState(); }

 protected:
  // Whether it stays on the map once it is passed, and whether it can be entered then.
  virtual bool StaysWhenPassed() const;
  virtual bool CanEnterAgain() const;

 private:
  void ShowIcon();
  bool ShowFigure();
  void UpdateState();

  Ref<Label> Name, subName, playLogLimit;
  Ref<Object> InfoObject, EventObject, BattleObject, r18Hint;
  // Shown while the quest waits to be played.
  Ref<Object> openHint;
  Ref<Sprite> Icon;
  Ref<MyUnitSprite> face;
  Ref<Button> enterBtn;
  Ref<Locker> locker;
  // Stands at the second place beside a figure.
  Ref<Object> hintTransform;
  Vec2 terrainPos, facePos;
  Ref<QuestSelectorQuest> questUI;
  bool hasIcon_ = false, hasFigure_ = false;

  FIELDS(QuestMapIconNode, BaseNodeMapNode, Name, subName, playLogLimit, InfoObject, EventObject,
         BattleObject, r18Hint, openHint, Icon, face, enterBtn, locker, hintTransform, terrainPos,
         facePos, questUI)
};

// Joins a quest to the first one that it asks for in its own area.
class QuestMapController : public BaseNodeMapController {
 public:
  BaseNodeMapNode* FindPreviousNode(const BaseNodeMapNode& node) const override;

 private:
  FIELDS(QuestMapController, BaseNodeMapController)
};

}  // namespace NodeMap

// Beside the quest list a passed quest stays, with its stars.
class MapIconNode : public NodeMap::QuestMapIconNode {
 public:
  void Setup(NodeMap::NodeData data, NodeMap::ClickCallback click) override;

 protected:
  bool StaysWhenPassed() const override { return true; }
  bool CanEnterAgain() const override { return true; }

 private:
  std::vector<Ref<StarAnimation>> StarObjects;

  FIELDS(MapIconNode, NodeMap::QuestMapIconNode, StarObjects)
};

// The map in an area's map piece.
class QuestMap : public NodeMap::QuestMapController {
 public:
  using Callback = std::function<void(int areaID, int questID)>;
  // What a quest asks for has to be added before it.
  NodeMap::BaseNodeMapNode* AddNode(std::shared_ptr<const BattleMapInformation> info, Callback cb);

 private:
  FIELDS(QuestMap, NodeMap::QuestMapController)
};
