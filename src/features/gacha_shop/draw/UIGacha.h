// The pieces of the draw's scene: a banner of the carousel, the artwork inside it, and the button
// of a draw.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/EventList.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/quantities/ConsumeButtonInfo.h"

class Label;
class Picture;
class UITaskGroupViewer;
class UITemplateCard;
struct GachaInfo;

// The root of a banner's artwork, which knows its banner by `id`. Only the title is needed.
class UIGachaPrefab : public Component {
 public:
  void Setup();

  EventList onSelectedEvent, deSelectedEvent;

  void enabled() override { Setup(); }

 private:
  void ShowGuarantee(const GachaInfo* banner);

  int id = -1;
  Ref<Label> gachaTitle;
  std::vector<Ref<UITemplateCard>> campaignV1_gifts;
  Ref<UITaskGroupViewer> extraTaskGroupViewer;
  Ref<Object> extraEnsure_total_root, extraEnsure_remain_root;
  Ref<Label> extraEnsure_total, extraEnsure_remain;
  std::string extraEnsure_remain_key = "2_gacha_shop_extraEnsure_remain";

  FIELDS(UIGachaPrefab, Component, id, gachaTitle, campaignV1_gifts, extraTaskGroupViewer,
         extraEnsure_total_root, extraEnsure_remain_root, extraEnsure_total, extraEnsure_remain,
         extraEnsure_remain_key, onSelectedEvent, deSelectedEvent)
};

class UIGacha : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(int id)>;

  void Setup(const GachaInfo& info, Callback cb);
  void SetSelected(bool isSelected);
  void SelectGacha() { clkCB(id); }

  int id = -1;

 private:
  void ShowArtwork(const GachaInfo& info);

  Ref<Picture> smallImg;
  Callback clkCB;
  Ref<Object> cache;
  Ref<UIGachaPrefab> cache_prefabScript;

  FIELDS(UIGacha, BaseScrollViewObject, smallImg)
  OPERATIONS(UIGacha, SelectGacha)
};

class GachaButtonInfo : public ConsumeButtonInfo {
 public:
  using ConsumeButtonInfo::Setup;
  // `combo` draws for `c_amount`; `daily` of them are left, or -1 without a limit.
  void Setup(std::shared_ptr<const GachaInfo> info, int c_amount, int combo, int daily);
  void RefreshContent() override;
  std::string GetButtonHint() const override;
  // Until it is set up again.
  void Disable();

 private:
  std::shared_ptr<const GachaInfo> gacha_info;
  int combo = 1;

  FIELDS(GachaButtonInfo, ConsumeButtonInfo)
};
