// What is on: the campaigns in a list, and beside it the chosen one with its picture, its own
// content and the way to it.
#pragma once

#include <functional>
#include <vector>

#include "masterdata/lobby/CampaignListData.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Label;
class Picture;

// A row of the list, and also the details. Any of the widgets may be missing.
class UICampaignContent : public Component {
 public:
  using Record = RecordPtr<CampaignListInformation>;
  using Clicked = std::function<void(UICampaignContent& cell)>;

  void Setup(Record record, Clicked clicked = {});
  void Clear();
  void SwitchBannerState(bool isSelected);
  const Record& GetDataInfo() const { return dataInfo; }

  void ClickBannerCallback();
  void ClickGoBtnCallback();

  Ref<Picture> bannerTex, contentTex;
  // The campaign's own template is opened below it.
  Ref<Object> contentRoot;
  Ref<Label> titleLabel;
  Ref<Object> goButton;
  std::vector<Ref<Object>> selectHintObjList;

 private:
  void SetUI();
  void OpenContent();

  Record dataInfo;
  Clicked clickBannerCB;

  FIELDS(UICampaignContent, Component, bannerTex, contentTex, contentRoot, titleLabel, goButton,
         selectHintObjList)
  OPERATIONS(UICampaignContent, ClickBannerCallback, ClickGoBtnCallback)
};

// The content of campaigns that bring none of their own: the caption "campaign_about_" + its key.
class CampaignBlurb : public Component {
 public:
  Ref<Label> label;

  void enabled() override;

 private:
  FIELDS(CampaignBlurb, Component, label)
};

class UICampaignListPanel : public UIViewFlow {
 public:
  void Refresh();
  void ClickBannerCallback(UICampaignContent& cell);

  Ref<BaseScrollView> BannerView;
  Ref<UICampaignContent> selectContent;

  void enabled() override;

 private:
  Ref<UICampaignContent> selectBanner;

  FIELDS(UICampaignListPanel, UIViewFlow, BannerView, selectContent)
};
