// The title that a player wears. On the player's own it also offers to change it.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/Port.h"
#include "engine/objects/ComponentType.h"

class UIItem;
struct Item;

struct TitlePorts {
  static TitlePorts& Current() { return FillPort<TitlePorts>::Current(); }
  // Answers with the title, with null for none, and not at all on cancel.
  std::function<void(std::function<void(std::shared_ptr<Item> title)> chosen)> chooseTitle =
      Unfilled{"chooseTitle"};
};

class UIPlayerTitle : public Component {
 public:
  // Empty for the signed-in player.
  void SetUID(const std::string& uid);
  void RefreshUI();
  void ChangeTitle();

  void enabled() override { RefreshUI(); }

 private:
  Routine ChangeTitle_CB(std::shared_ptr<Item> item);

  Ref<UIItem> ui;
  Ref<Object> empty;
  std::string UID;

  FIELDS(UIPlayerTitle, Component, ui, empty)
  OPERATIONS(UIPlayerTitle, RefreshUI, ChangeTitle)
};
