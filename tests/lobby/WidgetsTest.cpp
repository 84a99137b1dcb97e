// The lobby's small panels, as the content lays them out.
#include "core/scenes/EventNote.h"
#include "core/settings/ClientConfig.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "lobby/LobbyWithContent.h"
#include "lobby/gating/Locker.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "lobby/widgets/LobbyProfileUI.h"
#include "lobby/widgets/NotificationToggle.h"
#include "lobby/widgets/QuickUseItemController.h"
#include "lobby/widgets/TipsManager.h"
#include "ui/framework/cells/UITemplateCard.h"

namespace {

// Puts single panels from the real content under the root of the lobby, so the tests work with the
// objects and links that the layouts really have.
class WidgetsTest : public LobbyWithContent {
 protected:
  template <typename T>
  T& Put(std::string_view asset, Vec2 place = {}) {
    // Kept as long as the test, so that the asset outlives the panel copied from it.
    kept_.push_back(LoadAsset<TemplateAsset>(asset));
    Object& object = Object::Copy(kept_.back()->Original(),
                                  {.parent = &root, .active = Object::CopyOptions::Active::Yes});
    object.SetPosition({place.x, place.y});
    return *object.Get<T>();
  }

 private:
  std::vector<std::shared_ptr<TemplateAsset>> kept_;
};

TEST_F(WidgetsTest, TipsGoRound) {
  SetBackground("bg/lobby-middle");
  auto& tips = Put<TipsManager>("interface/tips", {0, -300});
  Play(0.1f);
  Show("tips");
  const int count = static_cast<int>(tips.Tips.size());
  // With a single tip, going back from the first would land on the same one and prove nothing.
  ASSERT_GT(count, 1);
  tips.SetTip(0);
  // One step back from 0 wraps to count - 1, and the step forward after it wraps to 0 again.
  tips.Prev();
  EXPECT_EQ(tips.current, count - 1);
  EXPECT_EQ(tips.Text->Text(), tips.Tips.back()->GetTip());
  tips.Next();
  EXPECT_EQ(tips.current, 0);
}

TEST_F(WidgetsTest, OffersWhatCanBeUsed) {
  SetBackground("bg/lobby-middle");
  std::vector<int> usable;
  // Takes the ids from the real table, in its order, so the test does not depend on certain items.
  for (const ItemInformation& item : *ItemData::GetInstance().GetTable()) {
    if (item.usage == ItemData::UsageType::Consumables) usable.push_back(item.id);
  }
  ASSERT_GE(usable.size(), 3u);
  usable.resize(3);
  for (int id : usable) account.myItems.push_back(std::make_shared<Item>(id, 5));
  // Reports success at once, without a dialog or a server.
  ItemDialogPorts::Current().useItem = [](int, auto used) { used(); };

  auto& bar = Put<QuickUseItemController>("screens/QuickUse", {-500, 0});
  // With no ids to offer, the bar keeps itself hidden.
  EXPECT_FALSE(bar.root->IsActive());
  bar.itemIDList = usable;
  bar.lastUsedItemClientConfigKey = ClientConfigKey::ForNumber::Key::last_used_exp_item;
  // The event makes the bar read the list and the key set just above. As no item has been
  // remembered yet, the first of the list is shown.
  EventNote::EventNote::TriggerEvent(EventNote::EventName::UpdateItem);
  EXPECT_EQ(bar.lastUsedItemCard->id, usable[0]);
  bar.openListButton->Get<Button>()->OnClick();
  Play(0.2f);
  Show("quick-use");

  // Written straight to the settings, as if the second item had been used last; Refresh then
  // prefers it to the first.
  ClientConfig::Set("last_used_exp_item", usable[1]);
  bar.Refresh();
  EXPECT_EQ(bar.lastUsedItemCard->id, usable[1]);
  // Used up: the first one that is left.
  account.myItems[1]->amount = 0;
  bar.Refresh();
  EXPECT_EQ(bar.lastUsedItemCard->id, usable[0]);
  bar.lastUsedItemCard->ClickThis();
  EXPECT_EQ(ClientConfig::Get<int>("last_used_exp_item"), usable[0]);
}

TEST_F(WidgetsTest, RemindersAreSwitchedByGroup) {
  auto& reminders = Put<NotificationToggle>("options/reminder");
  // Switched off while the group changes, so that the toggle is read for the new group when it
  // comes on again.
  reminders.SetActive(false);
  reminders.group = "apMax";
  reminders.SetActive(true);
  Play(0.05f);
  EXPECT_TRUE(reminders.toggle->Value());
  reminders.toggle->SetValue(false);
  // The setting holds the opposite of the toggle: true means switched off. A missing setting
  // therefore reads as switched on, which is what the first check sees.
  EXPECT_TRUE(ClientConfig::Get<bool>("NotificationsManager_apMax"));
  reminders.toggle->SetValue(true);
  EXPECT_FALSE(ClientConfig::Get<bool>("NotificationsManager_apMax"));
}

}  // namespace
