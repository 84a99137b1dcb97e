// The base of the dialogs that sell points, plays and uses for gems: the price, the request and
// what is said when it fails.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "masterdata/quests/DefPointData.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class Label;
struct Outcome;

class PurchaseDialog : public UIViewFlow {
 public:
  using Action = std::function<void()>;
  using Type = DefPointData::Type;

  void Close() override;

  Ref<Label> titleLabel, consumeLabel, consumeChangeLabel, dailyTimesLabel;
  Ref<Button> yesBtn;

  void enabled() override;
  void AccountFetched() override { Show(); }

 protected:
  PurchaseDialog() { isRootUI = false; }

  // Fills the dialog for `pointInfo`.
  virtual void Show() = 0;
  // Closes when the server has agreed.
  Routine Send(std::vector<int> parameters);
  virtual std::string FailureText(const Outcome& outcome) const = 0;

  // After so many purchases.
  int PriceAfter(int count) const;
  // -1 where there is no limit.
  static int TimesLeft(int limit, int count);
  // With what it leaves of the player's gems.
  void ShowPrice(int price, const char* changeKey);
  // How many are left of them; -1 for any number.
  void ShowLimit(int left, const std::string& text);

  RecordPtr<DefPointInformation> pointInfo;
  // Follows a purchase.
  Action recoverCB;

 private:
  FIELDS(PurchaseDialog, UIViewFlow, titleLabel, consumeLabel, consumeChangeLabel, dailyTimesLabel,
         yesBtn)
};
