/*
 * Draws the icon, frame, texts and numbers of one thing, found by `id` in the master data. The
 * overloads of Setup that take arguments only store what to show; the one without arguments does
 * the drawing, either at once or from enabled(). `isSetup_` links the two: it is true only after a
 * complete drawing. An id without a record empties the cell instead.
 */
#include "ui/framework/cells/UIStuff.h"

#include "core/texts/CountText.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/Asset.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/Stuff.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/widgets/StarAnimation.h"

REGISTER_COMPONENT(UIStuff);

namespace {
// Things that cannot be had anywhere in particular.
constexpr int kFirstCommonID = 10000, kLastCommonID = 10009;

}  // namespace

void UIStuff::Setup(const Stuff& stuff, bool needInitial) {
  id = stuff.id;
  amount = stuff.amount;
  // Marks the cell as not drawn, so that enabled() draws it later if `needInitial` is false.
  isSetup_ = false;
  if (needInitial) Setup();
}

void UIStuff::Setup(AssetPtr asset, Callback click, Callback press, bool needInitial) {
  this->asset = std::move(asset);
  clkCB = std::move(click);
  pressCB = std::move(press);
  // Read from the member, as the parameter has been moved from.
  id = this->asset ? this->asset->id : -1;
  amount = 1;
  isSetup_ = false;
  if (needInitial) Setup();
}

void UIStuff::Setup() {
  std::shared_ptr<const CardInformation> card;
  std::shared_ptr<const ItemInformation> item;
  std::shared_ptr<const QualificationInformation> qualify;
  std::shared_ptr<const EquipmentInformation> equipment;
  const auto info = SerialDataInfo::GetDataInfoByID(id, card, item, qualify, equipment);
  // Clear() also sets `id` to -1 and leaves `isSetup_` false, so enabled() will try again.
  if (!info) return Clear();

  // Without a `cardIcon`, cards and equipment are drawn into the ordinary icon like everything
  // else.
  const bool isCardLike = cardIcon && (card || equipment);
  if (isCardLike) {
    info->GetSprite(cardIcon.Get());
    ThingPictures::Hide(stuffIcon.Get());
    ThingPictures::Hide(stuffIcon_small.Get());
  } else {
    ThingPictures::Hide(cardIcon.Get());
    info->GetSprite(stuffIcon.Get());
    if (item) {
      item->GetSmallSprite(stuffIcon_small.Get());
    } else {
      ThingPictures::Hide(stuffIcon_small.Get());
    }
  }
  ShowPictures(*info);
  ShowNumbers(ClientData::instance().GetAmount(id), item.get());

  const std::string name = info->GetName();
  SetText(StuffName, name);
  // Only items and equipment have an info text here; for the other kinds it is emptied.
  std::string text = item || equipment ? info->GetInfo() : "";
  if (infoNeedName && (item || equipment)) text = "【" + name + "】\n" + text;
  SetText(StuffInfo, text);
  if (infoView) infoView->ResetPosition();
  isSetup_ = true;
}

void UIStuff::ShowPictures(const SerialDataInfo& info) {
  SerialDataInfo::SetDecorateIcons(decorateIcon, &info, decorateIcon_originDepth_);
  ThingPictures::ShowRareIcon(rareIcon.Get(), info.rare);
  // The first frame that succeeds is kept: by prefix and rarity, then the thing's own, then the
  // plain one for the rarity.
  if (!ThingPictures::ShowRankBorder(borderIcon.Get(), borderPrefix, info.rare) &&
      !ThingPictures::ShowOwnBorder(borderIcon.Get(), info)) {
    ThingPictures::ShowBorder(borderIcon.Get(), info.rare);
  }
  ThingPictures::ShowSecondIcons(secondIcon, info);
  info.GetTexture(stuffTexture.Get());
}

void UIStuff::ShowNumbers(int held, const ItemInformation* item) {
  // An amount of 0 is shown as a number unless `disableNumWhenZero` is set; -1 is hidden in both
  // cases.
  const bool hasNumber = disableNumWhenZero ? amount >= 1 : amount != -1;
  if (StuffNum) {
    StuffNum->SetText(CountText(amount));
    StuffNum->SetActive(hasNumber);
    if (needCheckNumEnough) {
      // Holding 3 of 5 gives the warning colour; holding exactly 5 gives the normal one.
      StuffNum->SetColor(held < amount ? StuffNumNotEnoughColor : StuffNumOriginColor);
    }
  }
  SetShown(StuffNumKey, StuffNum && hasNumber);

  // The held number is hidden only for items with the TASK_PT usage.
  const bool showsHeld = !item || !item->HasUsage(ItemData::UsageType::TASK_PT);
  if (StuffOwnNum) {
    StuffOwnNum->SetText(CountText(held));
    StuffOwnNum->SetActive(showsHeld);
  }
  SetShown(StuffOwnNumKey, showsHeld);
}

void UIStuff::Clear() {
  asset = nullptr;
  id = amount = -1;
  isSetup_ = false;
  for (const Ref<Sprite>& sprite : {cardIcon, stuffIcon, stuffIcon_small}) {
    ThingPictures::Hide(sprite.Get());
  }
  if (stuffTexture) stuffTexture->SetActive(false);
  for (const Ref<Object>& object : {StuffNumKey, StuffOwnNumKey, selectorUI})
    SetShown(object, false);
  for (const Ref<Label>& label : {StuffNum, StuffOwnNum, StuffInfo}) SetText(label, "");
  if (starsGrid) starsGrid->SetActive(true);
}

void UIStuff::enabled() {
  if (!isSetup_) Setup();
}

void UIStuff::ShowInfo() {
  Object* box = StuffInfo ? StuffInfo->GetObject().Parent() : nullptr;
  if (box) box->SetActive(true);
}

void UIStuff::ShowSpeedAccess() {
  // Does nothing for ids 10000 to 10009, both ends included.
  if (id < kFirstCommonID || id > kLastCommonID) UIPorts::Current().speedAccess(id, amount);
}

void UIStuff::SelectThis(bool yes) { SetShown(selectorUI, yes); }

void UIStuff::OnClk() {
  // The copy keeps the function alive if the callback sets this cell up anew and so replaces
  // `clkCB`.
  if (const Callback callback = clkCB) callback(*this, asset);
}
void UIStuff::OnLongPress() {
  if (const Callback callback = pressCB) callback(*this, asset);
}
