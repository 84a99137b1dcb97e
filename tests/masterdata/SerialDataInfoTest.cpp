/*
 * Reads single records from JSON and checks what they derive from their fields: the kind of an ID,
 * the name shown, sort keys, limits and pictures. Several of these answers also depend on state
 * outside the record, such as ConfigIntData, the captions given by the fixture and AccountPort.
 * The ID ranges are kept once they have been worked out, so ClearStaticData has to follow a change
 * of the settings.
 */
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/AccountPort.h"
#include "masterdata/SerialDataInfo.h"

namespace {
using Type = SerialDataInfo::Type;

class SerialDataInfoTest : public CoreTest {
 protected:
  SerialDataInfoTest() {
    UseCaptions(R"({"2_lobby_sort_format_8_8": {"en": "{0:0000}_{1:0000}"}})");
  }
};

SerialDataInfo Read(const std::string& json) {
  SerialDataInfo record;
  EXPECT_TRUE(ReadJson(json, record)) << json;
  return record;
}
}  // namespace

TEST_F(SerialDataInfoTest, SplitsTheIdsByKind) {
  SerialDataInfo item = Read(R"({"id":300})");
  EXPECT_EQ(item.GetDataType(), Type::UNKNOWN);
  ConfigIntData::GetInstance().SetDataInfo(R"([
    {"key":"serialRange","content":100},
    {"key":"serialIndexItem","content":3}, {"key":"serialRangeItem","content":50},
    {"key":"serialIndexCard","content":1}, {"key":"serialRangeCard","content":100}])");
  // Still UNKNOWN although the settings now cover 300, because the first call has already fixed
  // the ranges.
  EXPECT_EQ(item.GetDataType(), Type::UNKNOWN);
  SerialDataInfo::ClearStaticData();
  EXPECT_EQ(item.GetDataType(), Type::ITEM);
  // A kind begins at its index times serialRange and is as wide as its own range. Cards run from 1
  // * 100 to 199, items from 3 * 100 to 349; the end, 350, is outside.
  const std::pair<int, Type> cases[] = {
      {99, Type::UNKNOWN},  {100, Type::CARD}, {199, Type::CARD},    {200, Type::UNKNOWN},
      {299, Type::UNKNOWN}, {349, Type::ITEM}, {350, Type::UNKNOWN}, {-1, Type::UNKNOWN}};
  for (const auto& [id, type] : cases) EXPECT_EQ(SerialDataInfo::GetDataTypeByID(id), type) << id;
  EXPECT_EQ(SerialDataInfo::GetDataTypeRange(Type::ITEM), std::pair(300, 350));
}

TEST_F(SerialDataInfoTest, NamesThePlayer) {
  SerialDataInfo record = Read(R"({"name":{"en":"<name>'s lantern"}})");
  EXPECT_EQ(record.GetName(), "<name>'s lantern");
  // Until a name is there the placeholder stays in the text. The same record must then give the
  // new name, so GetName may not hold on to its first result.
  AccountPort::Current().eventName = [] { return "Mika"; };
  EXPECT_EQ(record.GetName(), "Mika's lantern");
  EXPECT_EQ(record.GetInfo(), "");
}

TEST_F(SerialDataInfoTest, SortsByOrderOrByPlace) {
  SerialDataInfo record = Read(R"({"id":12,"order":3})");
  // Starts at 0 so that the -1 below proves that GetSortUID wrote to it.
  double value = 0;
  EXPECT_EQ(record.GetSortUID("GAIN", 7, value), "0007_0012");
  EXPECT_EQ(record.GetSortUID("RARE", 7, value), "0003_0012_0007");
  EXPECT_EQ(value, -1);
}

TEST_F(SerialDataInfoTest, KnowsItsLimits) {
  SerialDataInfo record = Read(R"({"rare":3,"id_extraRequire2":70,"id_extraRequire6":0})");
  EXPECT_EQ(record.RareMax(), 3);
  EXPECT_EQ(Read(R"({"rare":3,"rareMax":5})").RareMax(), 5);

  // An override of 80 serves count 1, for which the record has nothing. The 0 for count 2 does not
  // count as an override, so the record's 70 stands.
  std::map<int, int> overrides = {{1, 80}, {2, 0}};
  EXPECT_EQ(record.GetExtraRequireByCount(2), 70);
  EXPECT_EQ(record.GetExtraRequireByCount(2, &overrides), 70);
  EXPECT_EQ(record.GetExtraRequireByCount(1, &overrides), 80);
  // Count 6 has a field, but its 0 means no requirement, just like a field that is absent.
  for (int count : {0, 1, 6, 7}) EXPECT_EQ(record.GetExtraRequireByCount(count), -1) << count;
}

TEST_F(SerialDataInfoTest, HidesPicturesThatAreMissing) {
  Object& object = Object::Create("icon");
  EXPECT_FALSE(Read(R"({"atlasName":"no/atlas"})").GetSprite(&object.Add<Sprite>()));
  EXPECT_FALSE(object.IsActive());
  // The missing sprite has switched the object off. Without this line the check after GetTexture
  // would pass even if GetTexture did nothing.
  object.SetActive(true);
  Read(R"({"textureBundle":"no","textureName":"picture"})").GetTexture(&object.Add<Picture>());
  EXPECT_FALSE(object.IsActive());
  EXPECT_EQ(Logged("Cannot find texture from no, name is picture"), 1);
  EXPECT_FALSE(SerialDataInfo().GetSprite(nullptr));
}
