// The profile of a player: the own one with the controls that change it, or what is known of
// somebody else. Any of its widgets may be missing.
//
//   ProfilePersonal::Show(UID);
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "model/account/SupportTime.h"
#include "ui/framework/cells/TagLabels.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class ChangeAvatar;
class MyUnitSprite;
class ProgressBar;
class UIPlayerTitle;
class UITemplateCard;
struct Card;
struct PlayerData;
struct UserInfo;

class ProfilePersonal : public UIViewFlow {
 public:
  // The lobby's, as it was left; null outside the lobby.
  static ProfilePersonal* GetInstance();
  // Nothing opens for a player of whom the account knows nothing.
  static void Show(const std::string& UID);

  // These open it. One that is open already is not drawn anew.
  void Setup(const std::string& UID);
  void Setup(std::shared_ptr<const PlayerData> info);
  void RefreshUI();
  void Close() override;

  // ---- The controls of the own profile.
  void ChangeName();
  void ChangeEventName();
  void ChangeIntro();
  void ChangeDisplay_profile() { ChangeDisplay(SupportTime::represents_profile); }
  void ChangeDisplay_battle() { ChangeDisplay(SupportTime::represents_battle_normal); }
  void ChangeDisplay_MemoryCard() { ChangeDisplay(SupportTime::represents_memoryCard); }
  void Change_Avatar();
  void SelectProfileTag();
  // It is drawn anew once the lobby hears that the Captain's looks have changed.
  void ActiveWatchDog_ChangeAvatar() { watchDog_avatarChange = true; }

  // ---- Those of every profile.
  void CopyPublicID();
  void WatchTagInfo(Ref<Object> tag);

  void enabled() override;
  void AccountFetched() override { RefreshUI(); }
  void frame() override;

 private:
  void Open(const std::string& UID, std::shared_ptr<const PlayerData> info);
  std::shared_ptr<const UserInfo> Profile() const;
  std::shared_ptr<Card> Represent(SupportTime timing) const;

  void ShowTexts(const UserInfo& profile);
  void ShowLevel(const UserInfo& profile);
  void ShowTotals(const UserInfo& profile);
  void ShowFigures();
  void ShowArtwork(const Card* card);
  void ShowCell(UITemplateCard& cell, std::shared_ptr<Card> card);
  void RefreshProfileTagList();
  void OpenOthersCard(const Card& card) const;

  void ChangeDisplay(SupportTime selectTiming);
  void SetDisplay(SupportTime selectTiming, const std::string& assetID);
  void Edit(RoutineOf<Answer> edit) { ::StartRoutine(RedrawAfter(std::move(edit))); }
  Routine RedrawAfter(RoutineOf<Answer> edit);

  Ref<Label> myName, myEventName, myLevel, Level, MyExpRate, MyExpLabel;
  Ref<ProgressBar> MyExpProgress;
  Ref<UIPlayerTitle> myTitle_ui;
  Ref<Label> myPublicID, myKnightName, myIntroduction;
  Ref<Label> myBirthDay, myBirthDay_month, myBirthDay_day;
  Ref<MyUnitSprite> represnet_profile, represnet_mainAvatar;
  Ref<UITemplateCard> represnet_battle, represnet_memoryCard;
  Ref<Object> characterCardCGRoot;
  Ref<ChangeAvatar> changeAvatar_panel;
  // The tags as a label each, or joined in one.
  Ref<Arrangement> tagTable;
  Ref<Object> tagPrefab;
  Ref<Label> tagLabel, infoLabel;
  Ref<SwitchGOButton> infoBtn;
  Ref<Label> myTeamTrainingLayer, myYggdrasillCount, myExpeditionCollectionTotalLevel;
  Ref<Label> amount_charBpSum, amount_charLvSum, amount_char, amount_title, amount_friend;
  Ref<Label> amount_loginDay, pvpHighestRank;
  // Shown only on the own profile.
  std::vector<Ref<Object>> btnChange;

  std::string myUID;
  // The record of somebody else; null for the player's own profile.
  std::shared_ptr<const PlayerData> myData;
  bool isMyProfile = false, watchDog_avatarChange = false;
  std::vector<Ref<Label>> tagList;
  TagLabels::Explanations infoList;
  std::map<std::string, Ref<Object>> characterCardCGDictionary;
  Ref<Object> hadlingcharacterCardCG;

  FIELDS(ProfilePersonal, UIViewFlow, myName, myEventName, myLevel, Level, MyExpRate, MyExpLabel,
         MyExpProgress, myTitle_ui, myPublicID, myKnightName, myIntroduction, myBirthDay,
         myBirthDay_month, myBirthDay_day, represnet_profile, represnet_mainAvatar,
         represnet_battle, represnet_memoryCard, characterCardCGRoot, changeAvatar_panel, tagTable,
         tagPrefab, tagLabel, infoLabel, infoBtn, myTeamTrainingLayer, myYggdrasillCount,
         myExpeditionCollectionTotalLevel, amount_charBpSum, amount_charLvSum, amount_char,
         amount_title, amount_friend, amount_loginDay, pvpHighestRank, btnChange)
  OPERATIONS(ProfilePersonal, RefreshUI, ChangeName, ChangeEventName, ChangeIntro,
             ChangeDisplay_profile, ChangeDisplay_battle, ChangeDisplay_MemoryCard, Change_Avatar,
             SelectProfileTag, ActiveWatchDog_ChangeAvatar, CopyPublicID, WatchTagInfo)
};
