// What the use of items asks of the features' dialogs (see core/Port.h). Each sets up the screen
// that was opened for it, and answers false when that screen is not such a dialog.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Port.h"
#include "masterdata/items/Stuff.h"

class Object;
struct ItemInformation;

struct ItemDialogPorts {
  static ItemDialogPorts& Current() { return FillPort<ItemDialogPorts>::Current(); }
  using Action = std::function<void()>;
  using ItemPtr = std::shared_ptr<const ItemInformation>;

  struct ChoiceBox {
    ItemPtr box;
    Stuff stuff;
    int max = 0;
    std::string message;
    std::function<void(int amount, int choiceID)> ok;
    Action cancel;
  };
  std::function<bool(Object& screen, ChoiceBox box)> showChoiceBox = Unfilled{"showChoiceBox"};

  // A cost to confirm. The lobby shows these screens once they are set up.
  struct Consumption {
    // The card or the piece that it is for; empty for none.
    std::string assetID;
    std::vector<Stuff> fixedConsume;
    Action okCB, noCB;
    std::string title;
    // Blocks of stats, and lines of text.
    std::vector<std::string> ability_json, lines;
    // A question before it goes on.
    std::string preAsk_title, preAsk_content;
    std::string hint;
  };
  std::function<bool(Object& screen, Consumption cost)> setUpConsumer = Unfilled{"setUpConsumer"};
  std::function<bool(Object& screen, Consumption cost)> setUpCardConsumer =
      Unfilled{"setUpCardConsumer"};

  // Books to choose among for a card. A screen that is shown already redraws itself.
  using FeedCallback = std::function<void(const std::vector<Stuff>& chosen)>;
  struct Feeding {
    std::string title, ability_json, assetID;
    std::vector<Stuff> offered;
    // For each point of experience.
    Stuff fixedCost;
    FeedCallback okCB;
    Action noCB;
  };
  std::function<bool(Object& screen, Feeding feeding)> setUpCardExp = Unfilled{"setUpCardExp"};

  // Uses an item, with all of these; `used` follows a success. The lobby answers it itself
  // (ItemUse.h).
  std::function<void(int itemID, Action used)> useItem = Unfilled{"useItem"};
};
