/*
 * Sets the default answers that are not given beside their fields.
 */
#include "masterdata/AccountPort.h"

#include "core/Port.h"
#include "core/utilities/MiscUtilities.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"

AccountPort::AccountPort() {
  storyText = MiscUtilities::RegText;
  cards = []() -> const CardList& {
    // The question returns a reference, so the empty list is static; a plain local would be gone
    // by the time the caller reads it.
    static const CardList none;
    return none;
  };
  items = []() -> const ItemList& {
    static const ItemList none;
    return none;
  };
  assets = [](const std::vector<std::string>&) { return AssetList(); };
  amount = [](int) { return 0; };
  questProgress = []() -> const QuestProgress& {
    static const QuestProgress none;
    return none;
  };
  // Asks through Current() at each call, so an `amount` filled in later counts here too.
  isItemEnough = [](int id, int wanted) { return Current().amount(id) >= wanted; };
}

AccountPort& AccountPort::Current() { return FillPort<AccountPort>::Current(); }
