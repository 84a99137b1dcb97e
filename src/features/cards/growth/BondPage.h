// A card's bond: how far it has come, what it adds, and the gifts that raise it. Any of its widgets
// may be missing.
#pragma once

#include <memory>
#include <vector>

#include "features/cards/profile/ProfilePage.h"
#include "masterdata/items/Stuff.h"

class BaseScrollView;
class ExpAnimation;
class ItemSelector_kizuna;
class Label;
struct Item;

class BondPage : public ProfilePage {
 public:
  void ShowContent() override;
  void Forget() override { lastKizuna = -1; }
  void Left() override;

 private:
  void ShowStats();
  void ShowGifts();
  void RefreshKizunaExp(int value);
  // One kind, with the question how many; and what was counted out in the list.
  void ClickKizunaItemCB(const Item& item);
  Routine ConfirmGifts(std::vector<Stuff> gifts);
  Routine Give(std::vector<Stuff> gifts);

  Ref<Label> kizuna_cardName, kizuna_cardTitle;
  std::vector<Ref<ExpAnimation>> kizuna_exp;
  Ref<BaseScrollView> kizunaAbilityScrollView;
  Ref<ItemSelector_kizuna> kizunaItemPanel;
  // Stands in the gifts' place for a card that is not the player's.
  Ref<Object> summary;
  // What the bars showed last; -1 for another card.
  int lastKizuna = -1;

  FIELDS(BondPage, ProfilePage, kizuna_cardName, kizuna_cardTitle, kizuna_exp,
         kizunaAbilityScrollView, kizunaItemPanel, summary)
};
