#include "core/ConfigIntData.h"
#include "core/ConfigStringData.h"
#include "masterdata/ItemData.h"
#include "masterdata/Stuff.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/cells/UIRewardRes.h"

namespace {
struct Cells : ScreenFixture {
  Cells() {
    Fill(ConfigIntData::GetInstance(), "ConfigInt");
    Fill(ConfigStringData::GetInstance(), "ConfigString");
    Fill(ItemData::GetInstance(), "Item");
  }
  template <typename Table>
  static void Fill(Table& table, const std::string& name) {
    table.SetDataInfo(ReadFile("content/tables/" + name + ".json").value_or(""));
  }
};

TEST_F(Cells, Rewards) {
  Draw();
  OpenServed("screens");
  auto& screen = Open<UIRewardRes>("screens/UIRewardRes");
  std::vector<Stuff> list = {{20001, 12}, {20002, 2}, {20003, 900}, {20004, 1}, {20005, 6}};
  screen.Setup("", &list);
  Frames(6);
  SavePicture("rewards");
  for (int i = 6; i < 20; ++i) list.emplace_back(20000 + i, i);
  screen.Setup("", &list);
  Frames(6);
  SavePicture("rewards-many");
}
}  // namespace
