/*
 * Collects four ingredients, sends them to the server and shows what comes back. The state is the
 * list of resources, the slots that show them with their counts, and the recipe in hand; taps and
 * changes in the player's items rewrite these, and MarkChosen then brings the marks in line.
 * LinesToSend joins the ids in the list with the counts in the slots, so both must hold the same
 * ids. The craft and cancel buttons are not set by those steps but follow the state in each frame.
 */
#include "features/expeditions/garden/FarmingCraftingPanel.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "core/scenes/EventNote.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Button.h"
#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "features/expeditions/ExpeditionAPI.h"
#include "features/expeditions/garden/CraftingCells.h"
#include "features/expeditions/garden/Garden.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "net/ExpeditionReplies.h"
#include "net/LogResult.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/cells/UIRecipeCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UILoading.h"

REGISTER_COMPONENT(FarmingCraftingPanel);

namespace {
// Free mixing stops at this many, and nothing is sent with fewer or more.
constexpr size_t kLines = 4;
constexpr float kGatherSeconds = 1.65f;

ClientData& Account() { return ClientData::instance(); }

// Multiplied in 64 bits and then held to the range of int: 50,000 times 50,000 is 2,500,000,000
// and comes out as 2,147,483,647 instead of overflowing.
int Times(int amount, int each) {
  return static_cast<int>(
      std::clamp<int64_t>(int64_t{amount} * each, 0, std::numeric_limits<int>::max()));
}

// Called in each frame, so the button is touched only when its state differs.
void Enable(Button& button, bool isEnabled) {
  if (button.IsInteractable() != isEnabled) button.SetInteractable(isEnabled);
}
}  // namespace

void FarmingCraftingPanel::enabled() {
  UIViewFlow::enabled();
  CloseWindows();
  ShowRecipeList();
  ShowResourceList();
  ShowLogList();
  Cancel();
  Listen(true);
  // A history that is already at hand is not fetched again; each finished crafting adds its own
  // entry to it.
  if (Account().farmingCraftingLogs.empty()) StartRoutine(QueryLog());
}

void FarmingCraftingPanel::disabled() { Listen(false); }

void FarmingCraftingPanel::Listen(bool listens) {
  using enum EventNote::EventName;
  using EventNote::Handler;
  using Panel = FarmingCraftingPanel;
  using Events = EventNote::EventNote;
  // One list serves both directions, so a name added below is registered and removed alike.
  const auto change = [listens](EventNote::EventName name, const EventNote::EventHandler& handler) {
    listens ? Events::RegisterEvent(name, handler) : Events::RemoveEvent(name, handler);
  };
  change(UpdateFarmingCraftingRecipe, Handler<&Panel::ShowRecipeList>(this));
  change(UpdateItem, Handler<&Panel::UpdateItemCB>(this));
  change(UpdateAsset, Handler<&Panel::UpdateItemCB>(this));
  change(UpdateFarmingCraftingLogs, Handler<&Panel::ShowLogList>(this));
}

void FarmingCraftingPanel::CloseWindows() {
  equipmentWindow->SetActive(false);
  logWindow->SetActive(false);
}

void FarmingCraftingPanel::CheckButtons() {
  Enable(*cancelButton, !resources.empty());
  Enable(*craftButton, canCrafting);
}

// ---- The two ways to work

void FarmingCraftingPanel::ToggleCraftingMode(bool on) {
  // False is ignored here, whereas ToggleEquipmentRecipes takes it as the choice of the item
  // recipes.
  if (on) SwitchToCraftingMode();
}

void FarmingCraftingPanel::ToggleRecipeMode(bool on) {
  if (on) SwitchToRecipeMode();
}

void FarmingCraftingPanel::ToggleEquipmentRecipes(bool on) {
  craftingType = on ? CraftingType::Equipment : CraftingType::Item;
  keepScrollPosAfterCrafting = false;
  ShowRecipeList();
}

void FarmingCraftingPanel::SwitchTo(ControllStatus mode) {
  // Set before Cancel, which picks the visible list by it.
  status = mode;
  Cancel();
}

void FarmingCraftingPanel::Cancel() {
  resourceScrollView->SetActive(status == ControllStatus::Crafting);
  recipeScrollView->SetActive(status == ControllStatus::Recipe);
  currentRecipeData = nullptr;
  ClearResources();
  MarkChosen();
}

// Leaves currentRecipeData alone: an unlearned recipe clears the bench through here and must still
// be marked in its list.
void FarmingCraftingPanel::ClearResources() {
  resources.clear();
  for (const Ref<Slot>& slot : resourceSlotList) slot->Clear();
  rewardSlot->Clear();
  currentRecipeItemID = -1;
  canCrafting = false;
}

FarmingCraftingQualitySelection* FarmingCraftingPanel::SlotOf(int itemID) const {
  const auto slot = std::ranges::find(resourceSlotList, itemID,
                                      [](const Ref<Slot>& slot) { return slot->ItemID(); });
  return slot == resourceSlotList.end() ? nullptr : slot->Get();
}

bool FarmingCraftingPanel::IsChosen(int itemID) const {
  return std::ranges::find(resources, itemID, &Stuff::id) != resources.end();
}

// In both lists, and on the bench.
void FarmingCraftingPanel::MarkChosen() {
  for (UITemplateCard* card : resourceScrollView->Rows<UITemplateCard>()) {
    card->SetSelector(IsChosen(card->id));
  }
  for (UITemplateCard* card : recipeScrollView->Rows<UITemplateCard>()) {
    card->SetSelector(currentRecipeData && card->id == currentRecipeData->rewardItemID);
  }
  for (size_t i = 0; i < recipeResourceList.size(); ++i) {
    const int id = i < resourceSlotList.size() ? resourceSlotList[i]->ItemID() : -1;
    recipeResourceList[i]->SetActive(id >= 0);
    if (id >= 0) recipeResourceList[i]->Setup(0, Account().GetItem(id));
  }
  // The id is set after currentRecipeData and is back at -1 before MarkChosen runs whenever that
  // is dropped, so the first test guards the pointer.
  equipmentButton->SetActive(currentRecipeItemID != -1 &&
                             currentRecipeData->type == CraftingType::Equipment);
}

// ---- Any four things

void FarmingCraftingPanel::ShowResourceList() {
  const auto tapped = [this](UITemplateCard& card, auto) { ClickResourceItemCB(card); };
  resourceScrollView->Show<UITemplateCard>(
      Garden::HeldItems(ItemUsageType::FarmingCraftingResource),
      [tapped](UITemplateCard& card, const auto& item, int index) {
        card.Setup(index, item, tapped);
      });
}

void FarmingCraftingPanel::ClickResourceItemCB(const UITemplateCard& card) {
  if (status != ControllStatus::Crafting || !card.thisItem) return;
  if (IsChosen(card.id)) {
    // A second tap takes the item off again, and its slot stays a gap. After A, B, C, D without B,
    // a new E lands in the second slot but last in resources. That is why slots are found by id
    // and not by index.
    std::erase_if(resources, [&](const Stuff& line) { return line.id == card.id; });
    if (Slot* slot = SlotOf(card.id)) slot->Clear();
  } else if (resources.size() < kLines && card.amount > 0) {
    resources.emplace_back(card.id, 1);
    if (Slot* slot = SlotOf(-1)) slot->SetItem(card.id, card.amount, 1);
  }
  canCrafting = resources.size() == kLines;
  MarkChosen();
}

// ---- Recipes

std::vector<FarmingCraftingPanel::Recipe> FarmingCraftingPanel::SortedRecipes(CraftingType type) {
  std::vector<Recipe> recipes;
  for (const Recipe& recipe : Account().myFarmingCraftingRecipe) {
    if (recipe && recipe->type == type) recipes.push_back(recipe);
  }
  // False sorts before true, so a learned recipe with order 7 comes before an unlearned one with
  // order 2. The id settles equal orders.
  const auto place = [](const Recipe& recipe) {
    const auto item = ItemData::GetInstance().Find(recipe->id);
    return std::tuple(!recipe->IsLearned(), item ? item->order : 0, recipe->id);
  };
  StableSort(recipes, [&](const Recipe& a, const Recipe& b) { return place(a) < place(b); });
  return recipes;
}

void FarmingCraftingPanel::ShowRecipeList(Event) {
  const auto tapped = [this](UITemplateCard& card, auto) { ClickRecipeItemCB(card); };
  const auto fill = [tapped](UIRecipeCard& row, const Recipe& recipe, int index) {
    row.itemCard->Setup(index, Stuff(recipe->rewardItemID, 0), tapped);
    // That it is known, and the button for a look at the piece.
    row.itemCard->UpdateExtraHintUI(
        {recipe->IsLearned(), recipe->IsLearned() && recipe->type == CraftingType::Equipment});
    row.Setup(recipe);
  };
  // Read and reset in one step: a single redraw keeps its place, and the next one starts at the
  // top again.
  const bool stays = std::exchange(keepScrollPosAfterCrafting, false);
  recipeScrollView->Show<UIRecipeCard>(SortedRecipes(craftingType), fill,
                                       stays ? kListStays : kListToStart);
  MarkChosen();
}

void FarmingCraftingPanel::ClickRecipeItemCB(const UITemplateCard& card) {
  currentRecipeItemID = -1;
  SetRecipeReources(card.id, 1);
  MarkChosen();
}

void FarmingCraftingPanel::SetRecipeReources(int recipeRewardID, int amount) {
  const Recipe recipe = Account().GetFarmingCraftingRecipeByRewardID(recipeRewardID);
  if (!recipe) return;
  currentRecipeData = recipe;
  if (!recipe->IsLearned()) return ClearResources();

  currentRecipeItemID = recipeRewardID;
  resources = recipe->ResourceItems();
  const int most = Account().GetCraftingMaxAmount(recipe.get());
  // The count is cut to what the player can pay: with 5 in the slot and enough for 3, -1 gives 3.
  // With enough for none it is still 1, so the slots show what a single piece needs, while
  // canCrafting turns false below.
  const int times = std::max(1, std::min(amount == -1 ? rewardSlot->Value() : amount, most));
  rewardSlot->SetItem(recipeRewardID, most, times);
  OnRecipeAmountChange(times);
  canCrafting = most > 0;
}

// Refills the ingredient slots for this many pieces: 4 pieces of a recipe that needs 3 of an item
// ask for 12. The amounts in resources stay those of one piece, since what is sent is read from
// the slots.
void FarmingCraftingPanel::OnRecipeAmountChange(int amount) {
  if (currentRecipeItemID == -1) return;
  const std::vector<Stuff> needs = currentRecipeData->ResourceItems();
  for (size_t i = 0; i < std::min(needs.size(), resourceSlotList.size()); ++i) {
    resourceSlotList[i]->ShowItem(needs[i].id, Account().GetItemAmount(needs[i].id),
                                  Times(amount, needs[i].amount));
  }
}

void FarmingCraftingPanel::UpdateItemCB(Event) {
  // What has run out leaves the list first, so that the loop below empties its slot. In free
  // mixing the slots that stay filled start again at 1.
  std::erase_if(resources, [](const Stuff& line) { return !Account().IsItemEnough(line.id, 1); });
  for (const Ref<Slot>& slot : resourceSlotList) {
    const int id = slot->ItemID();
    IsChosen(id) ? slot->SetItem(id, Account().GetItemAmount(id), 1) : slot->Clear();
  }
  if (status == ControllStatus::Recipe) {
    // Puts back in full what the steps above took from a recipe, so that a missing ingredient
    // shows as short and not as a gap. The loop did not touch the reward slot, so its count is
    // still there to be kept.
    SetRecipeReources(currentRecipeItemID, -1);
  } else {
    canCrafting = resources.size() == kLines;
  }
  // Also behind the recipes, or it would offer what they have used up.
  ShowResourceList();
  MarkChosen();
}

// ---- Making it

std::vector<Stuff> FarmingCraftingPanel::LinesToSend() const {
  if (resources.size() != kLines) return {};
  std::vector<Stuff> lines = resources;
  for (Stuff& line : lines) {
    // In recipe mode this replaces the amount for one piece with the amount for the chosen number
    // of pieces.
    if (const Slot* slot = SlotOf(line.id)) line.amount = slot->Value();
    // One line that cannot be paid empties the whole list, so no partial bench is sent.
    if (!Account().IsItemEnough(line.id, line.amount)) return {};
  }
  return lines;
}

Routine FarmingCraftingPanel::ClickCraftingConfirm() {
  // Taken before the waits, so the server and the history get the same lines even if the slots
  // change meanwhile.
  const std::vector<Stuff> lines = LinesToSend();
  if (lines.empty()) co_return;
  // Meant for a recipe list that is redrawn while the answer comes in. It is dropped after the
  // answer, failed or not, so that an unrelated redraw later does not keep its place by mistake.
  keepScrollPosAfterCrafting = true;
  {
    // Held for the length of the effect; the block ends before the server is asked.
    const auto cover = UILoading::Cover();
    SpiritGatherEffect->Play();
    co_await Seconds(kGatherSeconds);
  }
  const Answer answer = co_await Ask(Garden::kAsking, ServerAPI::FarmingCrafting, lines);
  keepScrollPosAfterCrafting = false;
  if (!answer) co_return;

  APIData::FarmingCraftingResult outcome;
  ReadJson(answer.text, outcome);
  const std::vector<Stuff> made = RewardsOf(answer);
  // Recorded before the result screen is opened, so the entry stands even when no screen comes up.
  Account().AddFarmingCraftingLog({lines, made, outcome.resultType});
  Object* screen = Garden::OpenResultScreen(answer);
  if (auto* result = screen ? screen->Get<UIFarmingCraftingRewardRes>() : nullptr) {
    result->Setup(outcome.resultType, "2_lobby_farmingCrafting_result_title", made);
  }
}

// ---- The history

Routine FarmingCraftingPanel::QueryLog() {
  const Answer answer = co_await Ask(Asking{.followsUp = true}, ServerAPI::FarmingCraftingLog);
  APIData::LogResult<FarmingCraftingLog> history;
  // A failed or unreadable answer changes nothing, so a history that is still empty is asked for
  // at the next opening.
  if (answer && ReadJson(answer.text, history)) {
    Account().UpdateFarmingCraftingLogs(std::move(history.list));
  }
}

void FarmingCraftingPanel::ShowLogList(Event) {
  logScrollView->Show<UIFarmingCraftingLogObject>(
      Account().farmingCraftingLogs,
      [](UIFarmingCraftingLogObject& row, const FarmingCraftingLog& log) { row.Setup(log); });
}

// ---- A look at the piece that a recipe makes

void FarmingCraftingPanel::ShowRewardEquipmentInfo() {
  // For a recipe that was touched but is not learned the id is -1, and nothing opens.
  if (currentRecipeItemID != -1) Preview(currentRecipeItemID);
}

void FarmingCraftingPanel::ShowRecipeEquipmentInfo(Ref<Object> recipeCard) {
  // The recipe comes from the row around the given object and not from the bench, so a piece can
  // be looked at without choosing its recipe.
  const auto* card = recipeCard->GetInParents<UIRecipeCard>();
  if (card && card->recipeData && card->recipeData->IsLearned()) {
    Preview(card->recipeData->rewardItemID);
  }
}

void FarmingCraftingPanel::Preview(int equipmentID) {
  equipmentWindow->SetActive(true);
  // An id that gives no preview closes the window again, so it does not stay open without a piece.
  if (!equipmentInfo->SetupPreviewByID(equipmentID, 0, 0)) equipmentWindow->SetActive(false);
}
