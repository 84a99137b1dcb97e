/*
 * Checks the gauge of action points and the dialogs that sell points against an account made by
 * hand. The fixture sets profile, stock and time before each test, so the expected numbers follow
 * from them. A port catches in fullAt the moment at which the points will be full.
 */
#include <limits>

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "features/gacha_shop/points/UIPlayLogConsume.h"
#include "features/gacha_shop/points/UIRecoverPoint.h"
#include "features/gacha_shop/points/UIRecoverPointButton.h"
#include "lobby/LobbyWithContent.h"
#include "lobby/ports/ReminderPorts.h"
#include "model/account/PlayLog.h"

namespace {

using Type = DefPointData::Type;

class PointsTest : public LobbyWithContent {
 protected:
  // The player had 11.25 action points five minutes ago; each takes five minutes.
  PointsTest() {
    account.myProfile =
        Read<UserInfo>(R"({"UID": "U1", "name": "Yun Hai", "point": {"ap": 11.25}})");
    // One point has come in since then, which makes 12.25. The gauge shows 12, and with a quarter
    // of the next one done 3:45 of its five minutes are left.
    account.myProfile->point_lastupdate["ap"] = now - TimeSpan::FromMinutes(5);
    account.myProfile->SetLvAndAP();
    account.myItems = {std::make_shared<Item>(20022, 1320)};
    ReminderPorts::Current().tellWhenPointsAreFull = [this](DateTime time) { fullAt = time; };
  }

  Label& AddLabel(Object& parent) { return Object::Create("label", &parent).Add<Label>(); }
  // In the message of the shown dialog.
  std::string ReadLabel(std::string_view path) const {
    return UIViewFlow::GetTop()->GetObject().Find(path)->Get<Label>()->Text();
  }

  // Set before the body of the constructor runs, which counts back from it.
  DateTime now = CorePorts::Current().serverTime();
  DateTime fullAt;
};

TEST_F(PointsTest, TheGaugeCountsDownToTheNextActionPoint) {
  Object& holder = Object::Create("gauge", &root);
  // Kept off until the labels are in place, so that the gauge has them when it wakes.
  holder.SetActive(false);
  auto& gauge = holder.Add<UIRecoverPointButton>();
  gauge.type = Type::ap;
  gauge.myPoint = AddLabel(holder);
  gauge.pointMax = AddLabel(holder);
  gauge.recoverTime = AddLabel(holder);
  holder.SetActive(true);
  EXPECT_EQ(gauge.myPoint->Text(), "12");
  EXPECT_EQ(gauge.recoverTime->Text(), "3:45");
  const int missing = account.myProfile->ap_max() - 12;
  EXPECT_EQ(gauge.pointMax->Text(), std::to_string(missing + 12));
  // The point under way needs 225 seconds and each one after it 300: with three missing that is
  // 225 + 600 = 825.
  EXPECT_EQ(fullAt, now + TimeSpan::FromSeconds(225 + (missing - 1) * 300));

  account.myProfile->point["ap"] = missing + 12;
  gauge.UpdateUI();
  EXPECT_FALSE(gauge.recoverTime->IsActive());
  // With nothing missing there is no moment to wait for, and MinValue says so.
  EXPECT_EQ(fullAt, DateTime::MinValue);
}

TEST_F(PointsTest, PointsAreSoldAtThePriceOfTheNextPurchase) {
  SetBackground("bg/lobby-middle");
  UIRecoverPoint::Open(Type::ap, [] {});
  Play(0.5f);
  Show("buy-points");
  EXPECT_EQ(ReadLabel("window/body/gain/change"),
            Caption::Get("2_lobby_recoverPoint_change", {"12", "72"}));
  EXPECT_EQ(ReadLabel("window/body/price/amount"), "20");
  // The open dialog has to follow the account. The last update still lies five minutes back, so
  // 12.25 counts as 13.25.
  account.myProfile->point["ap"] = 12.25;
  Play(0.1f);
  EXPECT_EQ(ReadLabel("window/body/gain/change"),
            Caption::Get("2_lobby_recoverPoint_change", {"13", "73"}));
  UIViewFlow::GetTop()->Close();
  UIPlayLogConsume::Open(Type::sp_randomgoods, [] {}, {3});
  Play(0.5f);
  Show("buy-use");
}

// The sanitizers watch the sums.
TEST_F(PointsTest, NumbersAtTheEndOfTheirRangeDoNotTurnOver) {
  // With 60 more this is 2147483707, which no int of 32 bits holds. Neither end of the range in
  // stock or counter may change that text.
  account.myProfile->point["ap"] = 2147483647;
  account.playLogs.emplace_back().key =
      DefPointData::GetInstance().GetDataInfo(Type::ap)->GetPlayLogKey({});
  for (int number : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
    account.myItems = {std::make_shared<Item>(20022, number)};
    account.playLogs.back().counter = number;
    UIRecoverPoint::Open(Type::ap, [] {});
    Play(0.5f);
    EXPECT_EQ(ReadLabel("window/body/gain/change"),
              Caption::Get("2_lobby_recoverPoint_change", {"2,147,483,647", "2,147,483,707"}));
    UIViewFlow::GetTop()->Close();
  }
}

}  // namespace
