/*
 * Stacks sprites upwards until a wanted length is reached, using those of earlier runs again and
 * hiding the ones left over. The seed of each run is written to randomStateJSON, from which the
 * same choices can be drawn again as long as the names and sizes stay the same.
 */
#include "ui/framework/widgets/UISpriteStitching.h"

#include <algorithm>
#include <charconv>

#include "engine/values/Clock.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(UISpriteStitching);

namespace {
constexpr float kFinishOffset = 18.7f;

void PlaceSprite(Sprite& sprite, int position, float xOffset = 0) {
  sprite.GetObject().SetPosition({xOffset, static_cast<float>(position), 0});
}
}  // namespace

void UISpriteStitching::Generate(int length) {
  totalSpriteLength = length / 2;
  Generate();
}

void UISpriteStitching::Generate() {
  if (!atlas) return;
  totalSpriteLength = std::min(totalSpriteLength, maxTotalSpriteLength);
  Random chance = TakeChance();
  HideAll();

  // One higher, so that no seam shows above it.
  int top = ShowPiece(startSprite_, "Start", startSpriteName) + 1;
  startSprite_->SetSize({startSprite_->Size().x, static_cast<float>(top)});
  PlaceSprite(*startSprite_, 0);
  // A start piece that fills the length by itself gets no finish.
  if (top >= totalSpriteLength) return;

  const int finish = ShowPiece(finishSprite_, "Finish", finishSpriteName);
  const int choices = static_cast<int>(contactSpriteNameList.size());
  // Room for the finish is counted in, but the last piece may overshoot. With a length of 500, a
  // top of 101, a finish of 80 and pieces of 150, top goes to 251, 401 and 551, and there 631 ends
  // the loop.
  for (size_t i = 0; choices > 0 && top + finish < totalSpriteLength; ++i) {
    if (i == contactSpriteList_.size()) contactSpriteList_.emplace_back();
    const int height = ShowPiece(contactSpriteList_[i], Format("Contact{0}", i),
                                 contactSpriteNameList[chance.Range(0, choices)]);
    PlaceSprite(*contactSpriteList_[i], top);
    // A piece without height would never bring the loop to its end.
    if (height <= 0) break;
    top += height;
  }
  PlaceSprite(*finishSprite_, top, kFinishOffset);
}

// A generator of its own leaves the shared one undisturbed.
Random UISpriteStitching::TakeChance() {
  auto state = static_cast<uint64_t>(Clock::UtcNow().Ticks());
  if (useRandomStateJSON) {
    // Text that does not start with a number leaves the clock's value in `state`.
    std::from_chars(randomStateJSON.data(), randomStateJSON.data() + randomStateJSON.size(), state);
  }
  randomStateJSON = std::to_string(state);
  return Random(state);
}

void UISpriteStitching::HideAll() {
  if (startSprite_) startSprite_->SetActive(false);
  if (finishSprite_) finishSprite_->SetActive(false);
  // Pieces that no longer exist go first, since the next loop uses each one unchecked.
  std::erase_if(contactSpriteList_, [](const Ref<Sprite>& piece) { return !piece; });
  for (const Ref<Sprite>& piece : contactSpriteList_) piece->SetActive(false);
}

int UISpriteStitching::ShowPiece(Ref<Sprite>& piece, const std::string& objectName,
                                 const std::string& spriteName) {
  if (!piece) {
    piece = Object::Create(objectName, &GetObject()).Add<Sprite>();
    // The pivot is at the middle of the lower edge, so a piece's position is where it begins.
    piece->SetPivot({0.5f, 0});
  }
  piece->SetActive(true);
  piece->SetAtlas(atlas);
  piece->SetSpriteName(spriteName);
  piece->SetSize(piece->IsValid() ? piece->PixelSize() : Vec2());
  return static_cast<int>(piece->Size().y);
}
