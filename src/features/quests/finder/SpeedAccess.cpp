/*
 * Shows one item with the lines that SourcesOf found and takes the player to the one that is
 * tapped. Setup fills the screen and starts a routine that enables the button of a box once its
 * rates have arrived. A tap goes from the row through ClickCB to CommandManager. Close is the
 * common way out, also for an unknown item, and runs closeCB.
 */
#include "features/quests/finder/SpeedAccess.h"

#include "core/files/FileManager.h"
#include "core/texts/Caption.h"
#include "core/time/UITimePeriod.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "features/gacha_shop/draw/GachaAPI.h"
#include "features/gacha_shop/draw/UIGachaInfoPanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(SpeedAccessCard);
REGISTER_COMPONENT(SpeedAccess);

void SpeedAccessCard::Setup(const SpeedAccessData& data, Callback cb) {
  this->cb = std::move(cb);
  command = data.command;
  const CommandData own = command.value_or(CommandData());
  const std::string& name = data.title.empty() ? own.displaySpeedAccessTitle : data.title;
  // A row that has no heading label shows the heading's text in its title instead.
  SetText(command || !heading ? title : heading, name);
  SetText(subTitle, data.subTitle.empty() ? own.displaySpeedAccessSubTitle : data.subTitle);
  SetShown(heading, !command);
  SetShown(source, command.has_value());
  // Checked once here and kept: until the next Setup, a tap on a line with a hint shows that hint
  // and goes nowhere.
  invalidHint = command ? CommandManager::PrecheckCanExecute(own) : "";
  SetText(lockHint, invalidHint);
  SetShown(lockHint, !invalidHint.empty());
  SetShown(iconSprite, GetSprite(data.iconName));
}

bool SpeedAccessCard::GetSprite(const std::string& path) {
  if (!iconSprite || path.empty()) return false;
  const auto [package, name] = FileManager::AnalysisPath(path);
  // A path without a package keeps the atlas that the sprite already has.
  if (!package.empty()) iconSprite->SetAtlas(FileManager::LoadIcon(package));
  iconSprite->SetSpriteName(std::string(name));
  return iconSprite->IsValid();
}

void SpeedAccessCard::Clk() {
  if (!command) return;
  if (!invalidHint.empty()) {
    ::StartRoutine(Inform(Caption::Get("uipop_system"), invalidHint));
  } else if (const Callback click = cb) {
    // `click` is a copy, because the tap closes the finder and the row may be set up anew while it
    // runs.
    click(*command);
  }
}

// ---- The finder

void SpeedAccess::Setup(const Stuff& wanted, RecordPtr<ItemInformation> item, Use use) {
  // Read before `info` is replaced. The same item again leaves the list where it was scrolled.
  const bool sameAsLastOne = info && info->id == wanted.id;
  info = item ? std::move(item) : ItemData::GetInstance().Find(wanted.id);
  useCB = std::move(use);
  if (!info) {
    LogWarning(Format("Cannot find {0} ItemData.", wanted.id));
    return Close();
  }
  SetActive(true);
  target->Setup(0, wanted);
  useBtn->SetActive(useCB != nullptr);
  timeHint->SetActive(!info->dateEnd.empty());
  if (!info->dateEnd.empty()) timeHint->Setup(info->Time());
  scrollView->Show<SpeedAccessCard>(
      SourcesOf(*info),
      [this](SpeedAccessCard& row, const SpeedAccessData& line) {
        row.Setup(line, [this](const CommandData& command) { ClickCB(command); });
      },
      sameAsLastOne ? kListStays : kListToStart);
  // Comes before the new routine starts, so that a late reply for the last item cannot enable a
  // button for this one.
  StopAllRoutines();
  StartRoutine(GachaRateAPI());
}

void SpeedAccess::Close() {
  // Emptied before it is called, so a second Close does not run it again and the callback may set
  // a new one.
  const auto closed = std::exchange(closeCB, nullptr);
  isRootUI = openingIndex() < 1;
  UIViewFlow::Close();
  if (closed) closed();
}

void SpeedAccess::UseIt() {
  // Both are copied before Close, whose closeCB may call Setup and replace them.
  const Use use = useCB;
  const auto item = info;
  Close();
  if (use) use(item);
}

void SpeedAccess::ClickCB(CommandData command) {
  // The command came by value, as the row that holds it may change once screens close. Execute has
  // to be last, or CloseAllUI could close the destination too.
  Close();
  LobbyMode::instance->Screens().CloseAllUI();
  CommandManager::Execute(command);
}

Routine SpeedAccess::GachaRateAPI() {
  const bool isChoice = info->HasUsage(ItemUsageType::ChoiceBox);
  const bool isBox = isChoice || info->HasUsage(ItemUsageType::GachaBox);
  gachaRate->SetActive(isBox && !isChoice);
  choiceInfo->SetActive(isBox && isChoice);
  if (!isBox) co_return;
  const Ref<Button> button = isChoice ? choiceInfo : gachaRate;
  const int gachaID = info->param1;
  // Stays off unless the reply arrives and the rates then hold this gacha; a failure shows no
  // message.
  button->SetInteractable(false);
  const auto request = [gachaID](ServerAPI::callback_sro cb) {
    return ServerAPI::GetGachaBoxList([cb](ServerResponseObject& reply, bool) { cb(reply); },
                                      {gachaID});
  };
  if (co_await AskFor<APIData::Response>(Asking{.showsFailure = false}, request)) {
    button->SetInteractable(ClientData::instance().item_gachaRateList.Contains(gachaID));
  }
}

void SpeedAccess::ShowRates(const std::string& key) {
  const auto gacha = ClientData::instance().item_gachaList.Get(info->param1);
  if (!gacha) return;
  auto* rates = LobbyMode::instance->Screens().OpenUIByConfig<UIGachaInfoPanel>(key, false);
  if (rates) rates->Setup(*gacha);
}
