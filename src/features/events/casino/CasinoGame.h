// What the casino's four games share: the campaign, the coins, the free plays and both requests.
// The server decides every play; a game collects the stake and shows what it is told.
//
//   if (!FindCampaign(&CampaignInfo::dice)) return;
//   const auto rows = co_await FetchRows<CasinoData::Dice>();
//   const ResultPtr roll = co_await Play(&APIData::GetCasinoResult::dice, stakes);
//
// The template's `displayType` tells the server which game it is.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/packages/AssetField.h"
#include "engine/sound/AudioClip.h"
#include "features/events/casino/CasinoAPI.h"
#include "model/features/CampaignInfo.h"
#include "net/CasinoData.h"
#include "ui/framework/screens/UIViewFlow.h"

class Label;
class UITemplateCard;

class CasinoGame : public UIViewFlow {
 public:
  void Close() override;
  void AccountFetched() override {
    if (settings_) ShowCoins();
  }

  // The card appears anew with the prize. Where nothing is won it stays as it is.
  static void ShowPrize(UITemplateCard& card, int id, int amount);
  // Shows the first `count` and hides the others.
  static void ShowFirst(const std::vector<Ref<Object>>& pictures, int count);
  static void ShowOnly(const std::vector<Ref<Object>>& pictures, int index);

 protected:
  using ResultPtr = std::shared_ptr<CasinoResult>;
  using Voices = std::vector<std::shared_ptr<AudioClip>>;

  // Closes the screen where there is no campaign, no coin or no record of this game.
  bool FindCampaign(std::shared_ptr<CampaignInfo::Casino> CampaignInfo::*game);
  const CampaignInfo::Casino& Settings() const { return *settings_; }
  bool HasFreePlay() const;
  bool CanPay() const;
  // The coins, and where the layout has them the price of a play and the free plays.
  void ShowCoins();

  // None after a failure, which the player has read and which has closed the screen.
  template <typename Row>
  RoutineOf<std::optional<std::vector<Row>>> FetchRows(std::optional<size_t> wanted = {});
  // Null after a failure, which the player has read. The account has the prize already.
  RoutineOf<ResultPtr> Play(ResultPtr APIData::GetCasinoResult::*game, ServerAPI::Bets bets = {});
  // What cannot be shown counts as a failed play.
  virtual bool CanShow(const CasinoResult&) const { return true; }

  static void PlayMusic(const std::string& name);
  static void SayOneOf(const Voices& voices);
  static void ShowAnew(Object& object);

 private:
  // Takes a reply's text; false, perhaps with a reason, when it is of no use.
  using Read = std::function<bool(const std::string& text, std::string* why)>;
  RoutineOf<bool> Fetch(Read read);

  Ref<UITemplateCard> coin, coin_consume;
  Ref<Object> freeDice;
  Ref<Label> freeDiceTimes;
  int coinID_ = 0;
  std::shared_ptr<CampaignInfo::Casino> settings_;

  FIELDS(CasinoGame, UIViewFlow, coin, coin_consume, freeDice, freeDiceTimes)
};

// The music of a casino screen that plays none itself.
class CasinoCloseCallback : public Component {
 public:
  void CloseHandle();
  void started() override;

 private:
  FIELDS(CasinoCloseCallback, Component)
  OPERATIONS(CasinoCloseCallback, CloseHandle)
};

// ---------------------------------------------------------------------------------------------

template <typename Row>
RoutineOf<std::optional<std::vector<Row>>> CasinoGame::FetchRows(std::optional<size_t> wanted) {
  APIData::GetCasinoData<Row> reply;
  const bool hasCome = co_await Fetch([&](const std::string& text, std::string* why) {
    return ReadJson(text, reply, why) && (!wanted || reply.casinoData.size() == *wanted);
  });
  if (!hasCome) co_return std::nullopt;
  co_return std::move(reply.casinoData);
}
