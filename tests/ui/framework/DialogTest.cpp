#include "core/LanguageLoader.h"
#include "engine/widgets/Label.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUpOptions.h"

namespace {
struct Pictures : ScreenFixture, ::testing::WithParamInterface<int> {
  void Save(const std::string& name) { SavePicture(name + "-" + std::to_string(GetParam())); }
};

TEST_P(Pictures, Dialogs) {
  Draw(GetParam());
  auto& box = Open<UIPopUp_>("UIPopUp_");
  box.Msg("Harbour Office", "No word from the harbour. Try again in a moment.", [] {});
  Save("dialog-one");
  box.Msg(
      "Salt Stairs",
      "The stairs go down a long way.\\nThe lamps do not.\\n\\nSet out all the same?", [] {}, [] {},
      "Set out", "Later");
  Save("dialog-two");
  box.Msg("Harbour Office", "The clerk is looking for your papers.");
  Save("dialog-none");
  box.ForceClose();

  auto& input = Open<UIPopUpInput>("UIPopUpInput");
  const UIPopUpInputData rules("Captain", "", 12, TextValidation::None, 0, 2);
  input.Msg(
      "The register", "What shall the harbour call you?", [](auto&) {}, [] {}, &rules);
  Save("dialog-input");
  input.OK();
  Save("dialog-input-refused");
  input.ForceClose();

  auto& both = Open<UIPopUpDoubleInput>("UIPopUpDoubleInput");
  const UIPopUpDoubleInputData first("Twelve letters", "", 12, TextValidation::None, false, "Code",
                                     2, 2);
  const UIPopUpDoubleInputData second("", "abc", 12, TextValidation::None, false, "Password");
  both.Msg(
      "Moving house", "Both stand on the slip from your old device.", [](auto&, auto&) {}, [] {},
      first, second);
  Save("dialog-both");
  both.OK();
  Save("dialog-both-refused");
  both.ForceClose();

  auto& options = Open<UIPopUpOptions>("UIPopUpOptions");
  options.Msg("Language", "In which one shall we talk?",
              {{"English", {}}, {"日本語", {}}, {"简体中文", {}}}, {}, "Leave it");
  Save("dialog-options");
  options.Msg("Language", "In which one shall we talk?",
              {{"English", {}},
               {"日本語", {}},
               {"简体中文", {}},
               {"한국어", {}},
               {"繁體中文", {}},
               {"Deutsch", {}}},
              {}, "Leave it");
  Save("dialog-options-many");
  options.ForceClose();

  auto& toast = Open<UIPopUpNoReply>("UIPopUpNoReply");
  toast.QuickMsg("Not enough anchors. The market can wait.");
  Save("toast");

  Open<UILoading>("UILoading");
  auto cover = UILoading::Cover();
  Frames(10);
  Save("busy");
}
INSTANTIATE_TEST_SUITE_P(Screens, Pictures, ::testing::Values(1280, 1600));
}  // namespace
