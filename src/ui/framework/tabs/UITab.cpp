/*
 * Builds a bar of tabs from a list of names and keeps track of the active one. The names come from
 * kTabSets by display type or from the caller, and both ways lead to Rebuild, whose routine fills
 * the scroll view or the table through SetupCell. A tap returns through the cell's cb to
 * SelectTabCB, which changes activeTab, builds again and tells the screen. Once built with tabs,
 * the bar counts as initialized and ignores another Initialize, unless that brings a different
 * list.
 */
#include "ui/framework/tabs/UITab.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <set>

#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/TaskData.h"
#include "model/ClientData.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/lists/BaseUITableObject.h"
#include "ui/framework/tabs/UITabObject.h"
#include "ui/framework/widgets/HintUI.h"

REGISTER_COMPONENT(UITab);
REGISTER_COMPONENT(UITabObject);

namespace {

using Names = std::vector<std::string>;
using Category = BattleAreaData::Information::Category;

template <typename Key, typename NameOf>
Names NamesOfAll(std::initializer_list<Key> keys, NameOf nameOf) {
  Names names;
  // The order of the keys is kept, so the first of them becomes the tab that the bar begins on.
  for (const Key& key : keys) names.emplace_back(nameOf(key));
  return names;
}
Names TaskTabs() {
  return NamesOfAll({TaskType::Daily, TaskType::Weekly, TaskType::NoLimit},
                    [](TaskType type) { return TaskData::Information::GetType(type); });
}
Names AreaTabs(std::initializer_list<Category> categories) {
  return NamesOfAll(categories, [](Category category) {
    return BattleAreaData::Information::GetCategory(category);
  });
}
Names ConfiguredTabs(std::initializer_list<const char*> keys) {
  return NamesOfAll(keys,
                    [](const char* key) { return ConfigStringData::GetInstance().GetConfig(key); });
}
// One for each heroine of whom the player has a card.
Names HeroineTabs() {
  // The set drops duplicates and sorts by number: cards with the origins 7, 3 and 7 give "all",
  // "3", "7".
  std::set<int> origins;
  for (const auto& card : ClientData::instance().myCards) {
    if (CharBaseData::GetInstance().IsBaseChar(card->id)) continue;
    // A card without a data record adds no tab.
    if (const auto info = CardData::GetInstance().GetDataInfo(card->id)) {
      origins.insert(info->originIDBind);
    }
  }
  // This entry keeps the list from being empty even for a player without cards, which Initialize
  // relies on when it takes the first tab.
  Names names{"all"};
  for (int origin : origins) names.push_back(std::to_string(origin));
  return names;
}

// Each begins on its first tab.
struct TabSet {
  std::string_view displayType;
  // A function rather than a list, because the names depend on the configuration and the player's
  // cards and must be read when the bar is set up. It must return at least one name.
  Names (*tabs)();
  // Without a value the bar keeps the order that it has.
  std::optional<SortOrder> order;
};
constexpr TabSet kTabSets[] = {
    {"TaskPanel", TaskTabs, SortOrder::ASCENDING},
    {"KnightFree",
     [] {
       return ConfiguredTabs({"2_lobby_knight_list_recommand", "2_lobby_knight_list_invite",
                              "2_lobby_knight_list_apply"});
     },
     SortOrder::DESCENDING},
    {"KnightInfo",
     [] {
       return ConfiguredTabs({"2_lobby_knight_info", "2_lobby_knight_list_members",
                              "2_lobby_knight_list_applies", "2_lobby_knight_list_manage"});
     },
     SortOrder::ASCENDING},
    {"SocialPanel",
     [] {
       return Names{"mylist", "applylist", "confirmlist", "recommandlist"};
     },
     SortOrder::ASCENDING},
    {"CardPanel", HeroineTabs, std::nullopt},
    {"BattleArea",
     [] {
       return AreaTabs({Category::MAIN, Category::OTHER, Category::EVENT});
     },
     SortOrder::DESCENDING},
    {"BattleArea_event", [] { return AreaTabs({Category::EVENT}); }, SortOrder::DESCENDING},
    {"Character",
     [] {
       return Names{"tab_0", "tab_1", "tab_3"};
     },
     SortOrder::ASCENDING},
};

}  // namespace

void UITabObject::RefreshUI() {
  if (hint) {
    // The hint's key leaves out the text after the sign and is lower case: "BattleArea" with
    // "12@Harbour" gives "battlearea_12".
    hint->key = displayType + "_" + key.substr(0, key.find('@'));
    for (char& letter : hint->key) {
      // The inner cast is needed because tolower is undefined for a negative char, which a byte
      // beyond ASCII can be.
      letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    }
    hint->RefreshUI();
  }
  UISortNFilterObject::RefreshUI();
}

// ---- Building

void UITab::Initialize(const std::string& displayType, Action cb, SetupTab setupTabCB) {
  // A bar that is built ignores the whole call, its display type and callbacks included.
  if (isInitialize) return;
  this->displayType = displayType;
  // A display type that is not in the table therefore ends with no tabs. The bar then stays
  // uninitialized, and a later call can still build it.
  if (!isDynamicTabList) tabList.clear();
  const auto set = std::ranges::find(kTabSets, displayType, &TabSet::displayType);
  if (set != std::end(kTabSets) && !isDynamicTabList) {
    tabList = set->tabs();
    activeTab = tabList.front();
    order = set->order.value_or(order);
  }
  okCB = std::move(cb);
  setupTabCallback = std::move(setupTabCB);
  RefreshOrderUI();
  Rebuild();
}

void UITab::Initialize(const std::string& displayType, std::vector<std::string> tabList,
                       bool ascending, Action cb, SetupTab setupTabCB) {
  // Another list makes a built bar start over; the same list leaves it and its active tab alone.
  if (tabList != this->tabList) isInitialize = false;
  if (isInitialize) return;
  order = ascending ? SortOrder::ASCENDING : SortOrder::DESCENDING;
  // {"1", "2", "3"} begins on "1" when ascending and on "3" when descending, the one that a scroll
  // view then lists first. This has to happen before the list is moved away below.
  if (!tabList.empty()) activeTab = ascending ? tabList.front() : tabList.back();
  this->tabList = std::move(tabList);
  // Must be set before the call below, which would otherwise clear the list or put one from
  // kTabSets in its place. It is not reset here, so the bar keeps to lists from its callers.
  isDynamicTabList = true;
  Initialize(displayType, std::move(cb), std::move(setupTabCB));
}

// On the persistent host, because screens set their bars up while they are still hidden.
void UITab::Rebuild() {
  // A build still under way is stopped, so that two routines do not fill the same rows.
  rebuild_.Stop();
  rebuild_ = ::StartRoutine(RefreshTabUI());
}

Routine UITab::RefreshTabUI() {
  // The routine does not run on the bar and can outlast it, so this reference is checked before
  // the bar's fields are touched after the wait.
  const Ref<UITab> self(this);
  // If both widgets are set, the scroll view is used and the table is left alone.
  if (scrollView) {
    co_await SetupScrollView();
  } else if (uiTable) {
    co_await SetupUITable();
  }
  // Set after the rows are filled, so SetupScrollView can still tell a first build from a later
  // one. An empty list leaves it false.
  if (self) isInitialize = !tabList.empty();
}

Routine UITab::SetupScrollView() {
  scrollView->SetSort(order == SortOrder::ASCENDING ? BaseScrollView::SortByNumericNameAscending
                                                    : BaseScrollView::SortByNumericNameDesc);
  auto fill = [this](int index, const std::string& name, BaseScrollViewObject& row, bool& isUsed) {
    isUsed = SetupCell(index, name, row.GetObject());
  };
  return scrollView->ShowList(tabList, fill, {},
                              isToTop || !isInitialize ? kListToStart : kListStays);
}

Routine UITab::SetupUITable() {
  // The table runs ascending whatever the bar's order is; the order affects the scroll view alone.
  uiTable->SetSort(BaseScrollView::SortByNumericNameAscending);
  auto fill = [this](int index, const std::string& name, BaseUITableObject& row, bool& isUsed) {
    isUsed = SetupCell(index, name, row.GetObject());
    // The row is switched on or off here as well as reported through isUsed, which is all that the
    // scroll view's version does.
    row.SetActive(isUsed);
  };
  return uiTable->ShowListWithInfo(tabList, fill);
}

bool UITab::SetupCell(int index, const std::string& name, Object& row) {
  // False means that the row is not used: for an empty name, a row without a UITabObject, or a tab
  // that the configuration hides.
  if (name.empty()) return false;
  auto* tab = row.Get<UITabObject>();
  if (!tab) return LogWarning("Get UITabObject failed [2] (key: " + name + ")"), false;
  // The display type is the cell's own, not the bar's. A cell with "character" and the tab "tab_1"
  // asks for "uitab_state_character_tab_1"; a 1 there hides the tab, and without an entry it
  // shows.
  const std::string state = "uitab_state_" + tab->displayType + "_" + name;
  if (ConfigIntData::GetInstance().GetConfig(state, 0) == 1) return false;

  // These fields come before Show, because a cell that is enabled without a key or a callback
  // switches itself off.
  tab->isThis = name == activeTab;
  tab->key = name;
  tab->cb = [this](const std::string& chosen) { SelectTabCB(chosen); };
  tab->SetupUID(Format(Caption::Get("2_lobby_sort_format_5+id"), index, name));
  tab->Show();
  // Runs after Show, so that what the screen changes on the cell is not drawn over by this build.
  if (setupTabCallback) setupTabCallback(*tab, name);
  if (Button* button = row.Get<Button>()) {
    // The name must be in place before RegisterID, or the button would register under its former
    // one.
    button->buttonID = name;
    button->RegisterID();
  }
  return true;
}

// ---- Choosing

void UITab::SelectTabCB(const std::string& tab) {
  // Tapping the active tab changes nothing, and a tap during a build is dropped, so the rows being
  // filled all compare with the same activeTab.
  if (tab == activeTab || rebuild_.IsRunning()) return;
  activeTab = tab;
  Rebuild();
  // The screen already sees the new activeTab, but the rebuild need not have finished. The copy
  // lets it replace okCB while this runs.
  if (const Action changed = okCB) changed();
}

// The tabs themselves are not built again: the arrows turn and the screen is told, while a scroll
// view takes up the new order at its next build.
void UITab::ChangeOrder() {
  order = Flipped(order);
  RefreshOrderUI();
  if (const Action changed = okCB) changed();
}

void UITab::RefreshOrderUI() { ShowOrderArrows(order, order_ascending, order_descending); }

// Moves the mark to activeTab on the rows that exist, without a rebuild and without telling the
// screen or running setupTabCallback.
void UITab::RefreshTabSelection() {
  auto mark = [this](const auto& rows) {
    for (const auto& row : rows) {
      UITabObject* tab = row ? row->template GetComponent<UITabObject>() : nullptr;
      // A row without a key was never filled and has nothing to draw.
      if (!tab || tab->key.empty()) continue;
      tab->isThis = tab->key == activeTab;
      tab->RefreshUI();
    }
  };
  if (scrollView) return mark(scrollView->GetObjects());
  if (uiTable) mark(uiTable->GetAllObjects());
}
