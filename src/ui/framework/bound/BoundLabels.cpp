// The labels that follow data or other labels.
#include <charconv>
#include <cstdlib>
#include <optional>

#include "core/settings/ConfigStringData.h"
#include "core/texts/CountText.h"
#include "engine/Log.h"
#include "engine/values/NumberFormat.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "ui/framework/bound/CompareValue_ChangeColor.h"
#include "ui/framework/bound/CopyFromUILabel.h"
#include "ui/framework/bound/DataSource.h"

REGISTER_COMPONENT(DataSource);
REGISTER_COMPONENT(DataSourceLabel);
REGISTER_COMPONENT(CopyFromUILabel);
REGISTER_COMPONENT(CompareValue_ChangeColor);

namespace {
constexpr float kFadeSeconds = 0.18f;
// In front of a label's name.
constexpr char kSeen = '0', kUnseen = '1';

// Negative puts a first: "0Hp" against "1Mp" gives 0 - 1 = -1. Two labels with the same mark give
// 0.
int UnseenLast(const Object& a, const Object& b) {
  return a.Name().starts_with(kUnseen) - b.Name().starts_with(kUnseen);
}

// Reads a whole number as labels show it: "+1,250" gives 1250. The plus is skipped because
// from_chars does not take one. The entire text must be used up, so "12.5", "30%" and an empty
// text give nothing.
std::optional<int64_t> NumberIn(std::string text) {
  std::erase(text, ',');
  const char* end = text.data() + text.size();
  int64_t number = 0;
  const auto read = std::from_chars(text.data() + text.starts_with('+'), end, number);
  return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

// A configured text without a leading # leaves the colour as it was set on the component.
void TakeConfigured(const char* key, Color& color) {
  const std::string text = ConfigStringData::GetInstance().GetConfig(key);
  if (text.starts_with('#')) Color::Parse(text, color);
}
}  // namespace

// ---- DataSource

bool DataSource::SetSource(std::string_view json) {
  std::string error;
  // Parsed into a separate object, so that a bad text leaves the former data and the count
  // untouched.
  Json read = Json::Parse(json, &error);
  if (!error.empty()) return LogError(GetObject().Path() + ": " + error), false;
  JsonData = std::move(read);
  // Labels compare this count with the one they saw last, so it must rise with every new set of
  // data.
  ++updates_;
  return true;
}

bool DataSource::SetSource(Object& object, std::string_view json) {
  return object.GetOrAdd<DataSource>().SetSource(json);
}

std::string DataSource::GetValue(std::string_view key) const {
  const Json* value = JsonData.Find(key);
  if (!value) LogWarning("Cannot find " + std::string(key));
  // A null member counts as missing but is not logged. Both give the "0" that DataSourceLabel
  // hides by default.
  if (!value || value->IsNull()) return "0";
  if (value->IsText()) return value->ToText();
  return value->IsNumber() && !value->IsInt() ? FormatNumber(value->ToDouble()) : value->Write();
}

void DataSourceLabel::created() {
  label = GetComponent<Label>();
  grid = GetObject().GetInParents<Grid>();
  // The order is set only when the label is a direct child of the grid.
  if (grid && GetObject().Parent() == &grid->GetObject()) grid->SetOrder(UnseenLast);
}

void DataSourceLabel::frame() {
  // The source may be added after the label was made.
  if (!source) source = GetObject().GetInParents<DataSource>();
  // Both counts start at 0, so nothing happens before the source is first set, and later only once
  // per update.
  if (Key.empty() || !label || !source || source->Updates() == lastUpdate_) return;
  lastUpdate_ = source->Updates();
  const std::string value = Read();
  const bool isSeen = value != "0" || showZero;
  // An unchanged value does not fade in again. An unseen one always goes on, which also hides the
  // label and marks its name on the first update.
  if (isSeen && value == lastValue) return;
  // A fade still running would overwrite the alpha set next.
  tweenCache.Cancel();
  label->SetAlpha(0);
  lastValue = isSeen ? value : "";
  if (isSeen) Show(value);
  // The leading mark is what UnseenLast sorts by: Key "Hp" becomes "0Hp" when seen and "1Hp" when
  // not.
  GetObject().SetName((isSeen ? kSeen : kUnseen) + Key);
  if (grid) grid->RepositionLater();
}

std::string DataSourceLabel::Read() const {
  const std::string value = source->GetValue(Key);
  // The rate is scaled before frame() compares it with "0". Text that is no number counts as 0 for
  // atof.
  return isRate ? FormatNumber(std::atof(value.c_str()) * 100, "0.######") : value;
}

void DataSourceLabel::Show(const std::string& value) {
  const std::optional<int64_t> number = NumberIn(value);
  // Only whole numbers go through CountText; others, such as "12.5", are shown as they came.
  label->SetText(number ? CountText(*number) : value);
  tweenCache = Motion::Over(kFadeSeconds, [label = label](float now) { label->SetAlpha(now); });
  tweenCache.TieTo(label);
}

// ---- CopyFromUILabel

void CopyFromUILabel::enabled() {
  if (!thisLabel) thisLabel = GetComponent<Label>();
  if (!content.target) return;
  // Plainness is only ever switched on here: a target that is not plain leaves this label's own
  // setting alone.
  if (content.target->IsPlain()) thisLabel->SetPlain(true);
  thisLabel->SetText(content.target->Text());
}

// ---- CompareValue_ChangeColor

void CompareValue_ChangeColor::Init() {
  if (moreThanColorUseConfig) TakeConfigured("ui_compareColor_moreThan", MoreThan);
  if (lessThanColorUseConfig) TakeConfigured("ui_compareColor_lessThen", LessThan);
}

void CompareValue_ChangeColor::Compare() {
  if (!value1 || !value2) return;
  const std::optional<int64_t> before = NumberIn(value1->Text()), after = NumberIn(value2->Text());
  // While either text is no whole number, the label keeps the colour it has.
  if (!before || !after) return;
  // From 120 to 95 gives LessThan, from 95 to 120 MoreThan.
  const Color& color = *after < *before ? LessThan : *after > *before ? MoreThan : Same;
  // The label may be fading in.
  value2->SetColor(color.WithAlpha(value2->Alpha()));
}
