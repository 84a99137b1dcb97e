// The profile of one card. It knows which card is shown and which come before and after; all that
// is seen and done stands in its pages (ProfilePage.h).
//
//   if (CharaProfile* profile = CharaProfile::GetCharaProfileUI()) {
//     profile->InitialData({.assetID = chosen, .assetidList = all, .closeCB = refill});
//     profile->Open();
//   }
//
// One that stands inside another screen sets `isIgnoreManagement`, and leaves the lobby alone.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "features/cards/profile/CardView.h"
#include "lobby/commands/Destinations.h"
#include "model/Records.h"
#include "ui/framework/screens/UIViewFlow.h"

class ProfilePage;
struct CharEventInformation;

// A screen that can turn to one heroine, by the id of her base card.
class ISpecifyCharacter {
 public:
  virtual ~ISpecifyCharacter() = default;
  virtual void SpecifyCharacterID(int baseCharID) = 0;
};

// The list of what is said about a card.
class GossipScreen {
 public:
  virtual ~GossipScreen() = default;
  virtual void Setup(bool active, std::shared_ptr<Card> card) = 0;
};

class CharaProfile : public UIViewFlow, public ISpecifyCharacter, public CardScreen {
 public:
  using Action = std::function<void()>;
  using StoryPtr = std::shared_ptr<const CharEventInformation>;

  // The lobby's, still hidden. Null when they cannot be opened.
  static CharaProfile* GetCharaProfileUI();
  static CharaProfile* GetBaseCharaProfileUI();
  static CharaProfile* GetMemoryCardProfileUI();
  static CharaProfile* GetProfileUI(CardType kind);
  static CharaProfile* GetCharaEquipmentUI();

  struct Opening {
    std::string assetID;
    // The cards to page through.
    std::vector<std::string> assetidList;
    // They are then those of `ClientData::targetTempPlayerCards`.
    bool isOtherPlayerData = false;
    // Opened from a team that is about to set out.
    bool isPreparingBattle = false;
    // Either may be empty. The second hears which card was shown last.
    Action closeCB;
    std::function<void(const std::string& assetID)> closeCBWithAssetID;
  };
  // Shows nothing yet, and leaves nothing of the opener before.
  void InitialData(Opening opening);
  void InitialData(const std::string& assetID) override { InitialData(Opening{assetID}); }
  // One that is shown is drawn anew.
  void Open();
  void Close() override;
  void OnFocus() override;
  // Among the heroines whom the player has met.
  void RefreshByCharacterID(int baseCharID);
  void SpecifyCharacterID(int baseCharID) override { RefreshByCharacterID(baseCharID); }
  // Turns to that card and keeps all else.
  void TurnTo(std::string assetID);

  // Finds the card anew and draws it, at once. Without a card it closes.
  virtual void Show();
  // Nothing while it is hidden.
  void RefreshUI();
  // RefreshUI, for as long as the profile exists.
  Action Refresher();

  virtual void Next() { Page(1); }
  virtual void Prev() { Page(-1); }
  virtual bool CanPage() const { return opening_.assetidList.size() > 1; }

  // ---- Pages.
  void SwitchTo(ProfilePage& page);
  // Null where the layout has none.
  template <typename Page>
  Page* PageOf() const {
    return GetObject().GetInChildren<Page>(true);
  }

  // ---- What the pages ask.
  const CardView& View() const { return view; }
  const Opening& Opened() const { return opening_; }
  bool IsMemory() const { return displayType == "MemoryCardPanel"; }
  virtual bool OffersGossip() const { return !isEnemy; }
  // As far as this card has earned it, her profile's story is told.
  virtual std::shared_ptr<const Card> CardOfBaseInfo() const { return view.card; }
  struct Stories {
    std::vector<StoryPtr> list;
    // Whose conditions count.
    std::shared_ptr<const Card> card;
    bool notOwn = false;
    // When set, a touched story is handed to it instead of being watched, unlocked or fought.
    std::function<void(StoryPtr story)> replay;
  };
  virtual Stories GetStories() const;

  // The heroine's collection, which follows the paging while it is open.
  void OpenLibrary_Specific();
  void CloseLibrary_Specific();

  void enabled() override;
  void AccountFetched() override { RefreshUI(); }
  void afterFrame() override;

  // The card of an opponent.
  bool isEnemy = false;

 protected:
  CharaProfile() { isRootUI = false; }
  template <typename T>
  friend struct ComponentTypeMaker;

  // The card to be shown; an empty view when there is none.
  virtual CardView PresetCard();
  // Before another card is shown.
  void ForgetCard();

 private:
  void Page(int step);

  const std::vector<Ref<ProfilePage>>& Pages();
  void SwitchLobby(bool isShown) const;

  bool playSFXOnEnable = true;

  Opening opening_;
  // The cards and things of the other player who is shown.
  std::pair<RecordList<Card>, RecordList<Asset>> owners_;
  CardView view;
  std::vector<Ref<ProfilePage>> pages_;
  // The next drawing begins with the first page.
  bool forceShowAbility = true;
  bool needsDrawing_ = false, hasHiddenLobby_ = false;
  Ref<UIViewFlow> libraryPanelCache;

  FIELDS(CharaProfile, UIViewFlow, playSFXOnEnable)
  OPERATIONS(CharaProfile, Next, Prev, OpenLibrary_Specific, CloseLibrary_Specific)
};
