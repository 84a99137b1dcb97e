// Hands a JSON object, such as a block of stats, to the labels below it. Each DataSourceLabel shows
// the member that it names:
//
//   stats->SetSource(WriteJson(AbilityStatus::ParseToInt(status)));
// Source: BoundLabels.cpp
#pragma once

#include <string>
#include <string_view>

#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"
#include "engine/values/Json.h"

class Grid;
class Label;

class DataSource : public Component {
 public:
  // False, and nothing changes, when the text is no JSON.
  bool SetSource(std::string_view json);
  // On that object's source, which is added where it has none.
  static bool SetSource(Object& object, std::string_view json);
  // "0" for what is missing.
  std::string GetValue(std::string_view key) const;
  // How often it has been set.
  int Updates() const { return updates_; }

 private:
  Json JsonData;
  int updates_ = 0;

  FIELDS(DataSource, Component)
};

// Sits on a label and fades each new value in. A zero is not seen, and where the label stands in a
// grid it goes behind the others.
class DataSourceLabel : public Component {
 public:
  std::string Key;
  bool showZero = false;
  // Shows 0.25 as 25.
  bool isRate = false;

  void created() override;
  void frame() override;

 private:
  std::string Read() const;
  void Show(const std::string& value);

  Ref<Label> label;
  Ref<DataSource> source;
  Ref<Grid> grid;
  std::string lastValue;
  int lastUpdate_ = 0;
  Motion tweenCache;

  FIELDS(DataSourceLabel, Component, Key, showZero, isRate)
};
