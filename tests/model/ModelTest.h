// What tests of the account share: an empty account, and tables filled from a line of text.
#pragma once

#include "core/CoreTest.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "engine/values/Json.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/items/Item.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"

class ModelTest : public CoreTest {
 protected:
  // {"playerLevelMax": 20, "2_lobby_shop_freeHint": "shop_free", "teamTraining_consumeFactor": 0.5}
  static void Configure(const std::string& values) {
    // Sorts the values by their JSON kind into the three tables. A whole number goes to the int
    // table, so a double setting needs a value such as 0.5.
    Json all = Json::Parse(values), whole, real, text;
    for (const auto& [key, value] : all.Entries()) {
      Json row;
      row.Set("key", Json(key));
      row.Set("content", value);
      (value.IsText() ? text : value.IsInt() ? whole : real).Add(row);
    }
    // A kind that doesn't occur is skipped, which leaves its table as it was. For a kind that does
    // occur, pass every setting the test still needs, as SetDataInfo gets just these rows.
    if (whole.Size()) ConfigIntData::GetInstance().SetDataInfo(whole.Write());
    if (real.Size()) ConfigDoubleData::GetInstance().SetDataInfo(real.Write());
    if (text.Size()) ConfigStringData::GetInstance().SetDataInfo(text.Write());
  }

  template <typename Record>
  static std::shared_ptr<Record> Read(const std::string& json) {
    auto record = std::make_shared<Record>();
    std::string problems;
    // A parse error fails the test but doesn't end it; the caller still gets a record, never null.
    EXPECT_TRUE(ReadJson(json, *record, &problems)) << problems;
    return record;
  }
  template <typename Record>
  static RecordList<Record> ReadList(const std::string& json) {
    RecordList<Record> list;
    std::string problems;
    EXPECT_TRUE(ReadJson(json, list, &problems)) << problems;
    return list;
  }

  // Each level of the curve takes that much more.
  static void AddCurve(int curve, int perLevel, int levels = 50) {
    // Outlives the call, so that a second curve is handed over together with the first. An empty
    // table means a fresh start, and the rows of earlier tests are dropped.
    static std::string rows;
    if (ExpCurveData::GetInstance().GetTable()->empty()) rows.clear();
    for (int level = 1; level <= levels; ++level) {
      rows += (rows.empty() ? "" : ",") + std::string(R"({"curve": )") + std::to_string(curve) +
              R"(, "level": )" + std::to_string(level) + R"(, "totalExperience": )" +
              std::to_string(perLevel * level) + "}";
    }
    // With perLevel 100, level 4 has a total of 400 and level 5 of 500.
    ExpCurveData::GetInstance().SetDataInfo("[" + rows + "]");
  }

  ClientData& account = ClientData::instance();
};
