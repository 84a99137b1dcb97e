// Expeditions as the nodes of the idle map.
#pragma once

#include "features/quests/map/NodeMap.h"

class Button;
class Label;
struct ExpeditionInformation;

namespace NodeMap {

struct IdleGameMapIconNodeData : INodeData {
  enum State { kLocked = -1, kOpen = 1 };

  // In the state that the player's progress gives it.
  explicit IdleGameMapIconNodeData(std::shared_ptr<const ExpeditionInformation> expedition);
  void UpdateState();

  float MapX() const override;
  float MapY() const override;
  int ID() const override;

  std::shared_ptr<const ExpeditionInformation> info;
  State state = kLocked;
};

// Any of its widgets may be missing.
class IdleGameMapIconNode : public BaseNodeMapNode {
 public:
  void Setup(NodeData data, ClickCallback click) override;
  void Click() override;
  void Select(bool isSelected) override;
  // Marks the expedition that is under way.
  void SetCurrentNodeHint(bool isCurrent);
  IdleGameMapIconNodeData& Data() const { return static_cast<IdleGameMapIconNodeData&>(*nodeData); }

  void frame() override;

 private:
  Ref<Label> Name;
  Ref<Object> InfoObject, currentNodeHint, selectHint;
  Ref<Sprite> Icon;
  Ref<Button> enterBtn;
  Ref<Locker> locker;
  Ref<Object> hintTransform;
  Vec2 terrainPos;

  FIELDS(IdleGameMapIconNode, BaseNodeMapNode, Name, InfoObject, currentNodeHint, selectHint, Icon,
         enterBtn, locker, hintTransform, terrainPos)
};

class IdleGameMapController : public BaseNodeMapController {
 public:
  BaseNodeMapNode* FindPreviousNode(const BaseNodeMapNode& node) const override;
  void SelectNode(int selectedID, int currentID);

 private:
  FIELDS(IdleGameMapController, BaseNodeMapController)
};

}  // namespace NodeMap
