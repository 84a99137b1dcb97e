/*
 * Turns key events and clicks into edits of edit_, and shows the outcome on the label with a
 * caret. SetText, OnSelect, OnClick and HandleKeyboard each end their change with ShowText, which
 * sets the label's text first and the caret after it. Places are byte offsets of three kinds: in
 * the typed text, in the shown text, where a secret has dots, and in the visible cut of that,
 * which begins at shownFrom_. ShownPlace and TypedPlace convert between the first two, and
 * shownFrom_ is the distance between the last two.
 */
#include "engine/widgets/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Clipboard.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/TextCaret.h"

REGISTER_COMPONENT(InputField);

namespace {
constexpr double kBlinkSeconds = 0.5;
constexpr std::string_view kActive = "-active";
constexpr std::string_view kDot = "•";

// In UTF-8 the later bytes of a character have the form 10xxxxxx, so "é", which is C3 A9, counts
// once.
bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

// A place between two letters of a line, and how far from its start that is.
struct Stop {
  size_t byte;
  float pen;
};

// Measures the whole text on one line of its own, because the label's layout holds just the
// visible cut. The end of the text is added last, so even an empty text yields one stop and
// callers may use back().
std::vector<Stop> StopsOf(const Label& label, const std::string& text) {
  const TextStyle style{.size = label.FontSize(), .bold = label.IsBold()};
  const auto letters = std::make_shared<const RichText>(RichText::Plain(text));
  const TextLayout layout(letters, style, 0, 1, TextAlign::Left);
  std::vector<Stop> stops;
  for (const TextLayout::Glyph& glyph : layout.Glyphs())
    if (stops.empty() || stops.back().byte < glyph.byte) stops.push_back({glyph.byte, glyph.at.x});
  stops.push_back({text.size(), layout.Size().x});
  return stops;
}
}  // namespace

void InputField::created() { ShowText(); }

void InputField::disabled() {
  if (isSelected_) EventSystem::Select(nullptr);
  // Select(nullptr) may have come back through OnSelect and cleared the flag already, hence the
  // second look at it.
  if (isSelected_) OnSelect(false);  // a hidden object is told nothing
}

void InputField::SetText(std::string_view text) {
  const std::string before = edit_.Text();
  edit_.SetText(text);
  ShowText();
  // Compares what edit_ kept, not what was passed in: a text that is cut back to the old one
  // raises no event.
  if (edit_.Text() != before) onChange.Invoke(GetObject(), edit_.Text());
}

void InputField::SetPlaceholder(std::string_view text) {
  placeholder_ = text;
  ShowText();
}

void InputField::Select() { EventSystem::Select(&GetObject()); }

void InputField::OnSelect(bool isSelected) {
  isSelected_ = isSelected;
  composition_.clear();
  if (isSelected) {
    blinkSince_ = Time::UnscaledNow();
    PlaceKeyboard();
  } else {
    Input::Main().textPlace.reset();
  }
  if (Sprite* sprite = GetComponent<Sprite>(); sprite && sprite->GetAtlas()) {
    std::string name = sprite->SpriteName();
    // The suffix comes off before it may go on, so being selected twice does not add it twice. A
    // name that the atlas lacks leaves the sprite as it is.
    if (name.ends_with(kActive)) name.resize(name.size() - kActive.size());
    if (isSelected) name += kActive;
    if (sprite->GetAtlas()->Find(name)) sprite->SetSpriteName(name);
  }
  ShowText();
}

void InputField::OnClick() {
  // Without typed text the label may show the placeholder, whose places mean nothing in edit_.
  if (!label || edit_.Text().empty()) return;
  const Vec2 place = EventSystem::CurrentPlaceOn(label->GetObject());
  // PlaceAt counts from the start of the visible cut, so shownFrom_ has to be added before
  // TypedPlace can map the place back.
  const size_t shown = shownFrom_ + TextCaret::PlaceAt(*label, place);
  edit_.MoveTo(TypedPlace(shown));
  ShowText();
}

void InputField::frame() {
  if (!isSelected_) return;
  PlaceKeyboard();
  if (!Input::Main().Keyboard().empty()) HandleKeyboard();
  // The caret is seen in the first half of each cycle of one second: 1.3 seconds after blinkSince_
  // the remainder is 0.3 and it shows. Each batch of keyboard events restarts the cycle, so it
  // stays visible during typing.
  const double shownFor = std::fmod(Time::UnscaledNow() - blinkSince_, 2 * kBlinkSeconds);
  if (caret_) caret_->SetCaretVisible(shownFor < kBlinkSeconds);
}

void InputField::HandleKeyboard() {
  const std::string before = edit_.Text();
  bool isSubmitted = false;
  for (const InputEvent& event : Input::Main().Keyboard()) {
    if (event.kind == InputEvent::Composition) composition_ = event.text;
    if (event.kind == InputEvent::Text) composition_.clear();
    // While characters are being put together the keys belong to the system's window for that.
    const bool isKey = event.kind == InputEvent::KeyDown;
    // An Enter that is skipped here does not submit. A Text event empties composition_, so keys
    // that follow it in the same frame count again.
    if (isKey && (!composition_.empty() || HandleClipboard(event))) continue;
    isSubmitted = isSubmitted || (isKey && event.key == Key::Enter);
    edit_.Handle(event);
  }
  blinkSince_ = Time::UnscaledNow();
  ShowText();
  // Handlers run once, after the whole batch: three letters in one frame make one onChange, and it
  // comes before onSubmit.
  if (edit_.Text() != before) onChange.Invoke(GetObject(), edit_.Text());
  if (isSubmitted) onSubmit.Invoke(GetObject(), edit_.Text());
}

// True means that the key is used up and must not reach edit_, even if nothing was selected. With
// isSecret, X and C are used up too but leave the clipboard as it was.
bool InputField::HandleClipboard(const InputEvent& event) {
  if (!event.control) return false;
  Clipboard& clipboard = *Device::Current().clipboard;
  const bool isCut = event.key == Key::X;
  const bool copies = (isCut || event.key == Key::C) && !isSecret;
  if (copies && !edit_.Selected().empty()) clipboard.Copy(edit_.Selected());
  if (isCut) edit_.Insert("");
  if (event.key == Key::V) edit_.Insert(clipboard.Text());
  return isCut || event.key == Key::C || event.key == Key::V;
}

std::string InputField::Shown(std::string_view text) const {
  if (!isSecret) return std::string(text);
  std::string dots;
  for (char byte : text)
    if (BeginsCharacter(byte)) dots += kDot;
  return dots;
}

// A dot takes three bytes: in a secret "aé", place 3 in the typed text becomes place 6 in the
// shown one.
size_t InputField::ShownPlace(size_t place) const {
  return isSecret ? Shown(std::string_view(edit_.Text()).substr(0, place)).size() : place;
}

// Counts characters until as many have passed as there are dots before the place. In a secret
// "aéb", shown place 6 means two dots, and the loop stops at byte 3, where "b" begins. Without a
// secret it starts at the place itself and only moves on if that is inside a character.
size_t InputField::TypedPlace(size_t shown) const {
  const std::string& text = edit_.Text();
  size_t typed = isSecret ? 0 : shown;
  for (size_t dots = isSecret ? shown / kDot.size() : 0; typed < text.size(); ++typed) {
    if (BeginsCharacter(text[typed]) && dots-- == 0) break;
  }
  return typed;
}

void InputField::ShowText() {
  if (!label) return;
  std::string whole = edit_.Text();
  // The composition goes into a copy, at the caret, and edit_ does not hold it. The caret is
  // therefore shown behind it, by its shown length.
  whole.insert(edit_.Caret(), composition_);
  const bool isEmpty = whole.empty();
  label->SetPlain(true);
  label->SetColor((isEmpty ? placeholderColor : textColor).WithAlpha(label->Alpha()));
  const size_t caret = ShownPlace(edit_.Caret()) + Shown(composition_).size();
  label->SetText(isEmpty ? placeholder_ : VisiblePart(Shown(whole), caret));
  ShowCaret();
}

// All of a text that may have several lines; of a single line as much around the caret as fits.
std::string InputField::VisiblePart(const std::string& whole, size_t caret) {
  // A caret that has moved left of the cut pulls the start of the cut along.
  shownFrom_ = std::min(shownFrom_, caret);
  const float width = label->Size().x;
  const Overflow overflow = label->GetOverflow();
  const std::vector<Stop> stops = StopsOf(*label, whole);
  if (overflow == Overflow::Wrap || overflow == Overflow::Resize || stops.back().pen <= width) {
    shownFrom_ = 0;
    return whole;
  }
  // Finds the first stop that is not before the byte. The search ends because the byte is at most
  // the caret, and the last stop is the end of the text.
  auto at = [&](size_t byte) {
    size_t stop = 0;
    while (stops[stop].byte < byte) ++stop;
    return stop;
  };
  // First moves the start right until the caret fits, then back left while the rest of the text
  // would still fit, so that deleting at the end leaves no gap. With letters 30 wide, a width of
  // 100 and the caret after the fifth, the start goes to pen 60 and three letters show.
  // Unselected, the cut begins at the start of the text.
  size_t first = isSelected_ ? at(shownFrom_) : 0;
  const float caretPen = isSelected_ ? stops[at(caret)].pen : 0;
  while (isSelected_ && caretPen - stops[first].pen > width) ++first;
  while (first > 0 && stops.back().pen - stops[first - 1].pen <= width) --first;
  size_t last = first;
  while (last + 1 < stops.size() && stops[last + 1].pen - stops[first].pen <= width) ++last;
  shownFrom_ = stops[first].byte;
  return whole.substr(shownFrom_, stops[last].byte - shownFrom_);
}

// Must run after VisiblePart has set shownFrom_ for this caret: the subtraction below is unsigned
// and would wrap if the cut began behind the caret. The caret object is made at the first
// selection and then reused.
void InputField::ShowCaret() {
  if (!isSelected_) {
    if (caret_) caret_->SetActive(false);
    return;
  }
  if (!caret_) {
    Object& object = Object::Create("caret", &label->GetObject());
    object.SetLayer(label->GetObject().Layer());
    caret_ = object.Add<TextCaret>();
    caret_->SetDepth(label->Depth() + 1);
    caret_->SetColor(textColor);
  }
  caret_->SetActive(true);
  caret_->SetCaretVisible(true);
  const bool isEmpty = edit_.Text().empty() && composition_.empty();
  const size_t caret =
      isEmpty ? 0 : ShownPlace(edit_.Caret()) + Shown(composition_).size() - shownFrom_;
  // An anchor left of the cut is held at its start, so the selection is drawn from the first
  // visible letter.
  const size_t anchor = std::max(ShownPlace(edit_.Anchor()), shownFrom_) - shownFrom_;
  const bool hasSelection = composition_.empty() && edit_.Anchor() != edit_.Caret();
  caret_->Show(*label, caret, hasSelection ? anchor : caret);
}

// Called each frame while selected, so the place follows an object or camera that moves.
void InputField::PlaceKeyboard() const {
  const Camera* camera = Camera::ForLayer(GetObject().Layer());
  const Widget* widget = GetComponent<Widget>();
  if (!camera || !widget) return;
  const auto corners = widget->WorldCorners();
  const Vec2 low = camera->WorldToScreen(corners[0]), high = camera->WorldToScreen(corners[2]);
  Input::Main().textPlace = Rect{(low + high) * 0.5f, high - low};
}
