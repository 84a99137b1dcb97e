/*
 * Draws the dialogs in their different states and checks how they are answered. The pictures are
 * only saved here, once for each value of the parameter, and nothing is expected of them. The
 * other tests mostly go through the static Open functions, which pass a request to the box
 * registered with InitUIPopUp, or answer it themselves when there is none. Answers are collected
 * as words in `calls`, so one comparison covers which callbacks ran, how often and in what order.
 */
#include "core/texts/LanguageLoader.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "ui/framework/ScreenFixture.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUpOptions.h"

namespace {
struct Pictures : ScreenFixture, ::testing::WithParamInterface<int> {
  // The parameter is part of the name, so that the two runs don't overwrite each other's pictures.
  void Save(const std::string& name) { SavePicture(name + "-" + std::to_string(GetParam())); }
};

TEST_P(Pictures, Dialogs) {
  Draw(GetParam());
  auto& box = Open<UIPopUp_>("UIPopUp_");
  // The number of callbacks decides the form of the box: one gives a single answer, two give a
  // choice, and none leaves only the message.
  box.Msg("Harbour Office", "No word from the harbour. Try again in a moment.", [] {});
  Save("dialog-one");
  // The text holds a backslash and an n, as texts from tables do, and the box turns them into a
  // line break.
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
  input.Msg("The register", "What shall the harbour call you?", [](auto&) {}, [] {}, &rules);
  Save("dialog-input");
  // The field is empty while at least 2 letters are asked for, so the dialog stays open with its
  // refusal, ready for the next picture.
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
  // The second text is filled in beforehand, but the first is empty and needs 2 letters, so this
  // is refused too.
  both.OK();
  Save("dialog-both-refused");
  both.ForceClose();

  auto& options = Open<UIPopUpOptions>("UIPopUpOptions");
  options.Msg("Language", "In which one shall we talk?",
              {{"English", {}}, {"日本語", {}}, {"简体中文", {}}}, {}, "Leave it");
  Save("dialog-options");
  // Asked again in the box that is still open, now with twice as many rows.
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

struct Dialogs : ScreenFixture {
  // What was called, in its order.
  std::string calls;
  // The action refers to this fixture, so it must not outlive the test.
  UIPopUp_::Action Call(const std::string& name) {
    return [this, name] { calls += name + " "; };
  }
};

TEST_F(Dialogs, WithoutADialogTheCallGoesOnAtOnce) {
  // No box has been registered, and each request is answered as if by itself: a message with OK, a
  // question with No, an input with an empty text and a choice with its way out. Without a
  // callback nothing happens, so the last three calls only have to return.
  UIPopUp_::Open("", "", Call("ok"));
  UIPopUp_::Open("", "", Call("yes"), Call("no"));
  UIPopUpInput::Open("", "", [&](auto& text) { calls += "text" + text + " "; });
  UIPopUpOptions::Open("", "", {}, Call("none"));
  UIPopUp_::Open("", "");
  UIPopUp_::Close();
  UIPopUpNoReply::Quick("");
  EXPECT_EQ(calls, "ok no text none ");
}

TEST_F(Dialogs, TheMessageBoxIsAnsweredByTouchAndByTheBackKey) {
  auto& box = Open<UIPopUp_>("UIPopUp_");
  // From here on the static Open calls reach this box.
  UIPopUp_::InitUIPopUp(nullptr, &box);
  UIPopUp_::Open("Title", "One\\nTwo", Call("old"));
  EXPECT_EQ(box.Message->Text(), "One\nTwo");
  EXPECT_EQ(box.LabelOK->Text(), "All right");
  // A new request takes the place of the old one, which then never hears an answer.
  UIPopUp_::Open("Title", "Sure?", Call("yes"), Call("no"), "Set out");
  EXPECT_EQ(box.LabelYes->Text(), "Set out");
  EXPECT_EQ(box.LabelNo->Text(), "No");
  Frames(30);
  // The answer also closes the box.
  Tap(*box.ButtonYes);
  EXPECT_FALSE(box.IsActive());

  UIPopUp_::Open("Title", "Sure?", Call("yes"), Call("no"));
  Frames();
  // The back key takes the cautious answer: No where there is a choice, OK where that is the only
  // button.
  PressBack();
  UIPopUp_::Open("Title", "Done.", Call("ok"));
  Frames();
  PressBack();
  EXPECT_EQ(calls, "yes no ok ");
  // There is nothing to answer here.
  UIPopUp_::Open("Title", "Wait.");
  Frames();
  // A message without buttons can't be dismissed by the player and waits for the code that opened
  // it.
  PressBack();
  EXPECT_TRUE(box.IsActive());
}

TEST_F(Dialogs, ACallbackMayOpenTheBoxAgainWithAnAlignmentOfItsOwn) {
  auto& box = Open<UIPopUp_>("UIPopUp_");
  UIPopUp_::InitUIPopUp(nullptr, &box);
  // OK has to hide the box before it runs the callback. Done the other way round, it would close
  // the second message that the callback has just opened. In the same way, the alignment set in
  // here must not be put back by the rest of OK.
  UIPopUp_::Open("", "First", [] {
    UIPopUp_::Open("", "Second", UIPopUp_::Action());
    UIPopUp_::SetMsgAlignment(TextAlign::Left);
  });
  box.OK();
  EXPECT_TRUE(box.IsActive());
  EXPECT_EQ(box.Message->Align(), TextAlign::Left);
  // The second message has an empty action, which OK has to bear. With no new request, the
  // alignment returns to the centre.
  box.OK();
  EXPECT_EQ(box.Message->Align(), TextAlign::Center);
}

TEST_F(Dialogs, ATextIsCheckedWhileItIsTypedAndWhenItIsConfirmed) {
  auto& dialog = Open<UIPopUpInput>("UIPopUpInput");
  std::string confirmed;
  const auto ask = [&](const std::string& value) {
    // The dash means that nothing was confirmed, which an empty text could not tell from a
    // confirmed empty one.
    confirmed = "-";
    // At most 10 letters and at least 3.
    const UIPopUpInputData rules("", value, 10, TextValidation::None, 2, 3);
    dialog.Msg("", "", [&](auto& text) { confirmed = text; }, &rules);
  };
  const auto refusal = [&] {
    // The caption may keep an old text while it is hidden, so only a visible one counts.
    return dialog.ErrorGameObject->IsActive() ? dialog.ErrorCaption->Text() : "";
  };
  ask("");
  EXPECT_FALSE(dialog.ChangeHint->IsActive());
  EXPECT_TRUE(dialog.Input->IsSelected());
  // Too short only counts once the text was long enough.
  for (auto [typed, expected] : std::vector<std::pair<std::string, std::string>>{
           {"a", ""}, {"abc", ""}, {"ab", "3 letters at least."}, {"abc", ""}}) {
    // The first "a" passes without a word, but "ab" is refused after "abc" has been reached.
    // Reaching three letters again takes the refusal away.
    dialog.Input->SetText(typed);
    EXPECT_EQ(refusal(), expected) << typed;
  }
  struct Case {
    std::string text, refusal, confirmed;
  };
  // On OK the length counts whatever was typed before: "a" is refused this time, 11 letters are
  // too many and 10 just fit. A line break written as backslash and n is taken out, which leaves
  // "onetwo". A refused text keeps the dialog open.
  for (const Case& test :
       {Case{"a", "3 letters at least.", "-"}, Case{"12345678901", "10 letters at most.", "-"},
        Case{"1234567890", "", "1234567890"}, Case{"one\\ntwo", "", "onetwo"}}) {
    ask("");
    dialog.Input->SetText(test.text);
    dialog.OK();
    EXPECT_EQ(refusal(), test.refusal) << test.text;
    EXPECT_EQ(confirmed, test.confirmed);
    EXPECT_EQ(dialog.IsActive(), test.confirmed == "-");
  }
}

TEST_F(Dialogs, OfTwoTextsTheFirstWrongOneIsNamed) {
  auto& dialog = Open<UIPopUpDoubleInput>("UIPopUpDoubleInput");
  const UIPopUpDoubleInputData code("", "", 4, TextValidation::None, false, "Code", 2, 2);
  const UIPopUpDoubleInputData word("", "", 4, TextValidation::None, false, "Word", 2, 2);
  dialog.Msg("", "", [&](auto& first, auto& second) { calls = first + second; }, code, word);
  // Both texts are empty and both are wrong, but only the first is named. Once "ab" is in order,
  // the 5 letters of the second exceed its 4 and it is named in turn.
  dialog.OK();
  EXPECT_EQ(dialog.ErrorCaption->Text(), "Code: 2 letters at least.");
  dialog.Input1->SetText("ab");
  dialog.Input2->SetText("12345");
  dialog.OK();
  EXPECT_EQ(dialog.ErrorCaption->Text(), "Word: 4 letters at most.");
  dialog.Input2->SetText("12");
  dialog.OK();
  EXPECT_EQ(calls, "ab12");
}

TEST_F(Dialogs, AChoiceAnswersWithItsPlace) {
  auto& dialog = Open<UIPopUpOptions>("UIPopUpOptions");
  UIPopUpOptions::InitUIPopUp(nullptr, &dialog);
  UIPopUpOptions::Options options;
  for (const char* name : {"a", "b", "c"}) {
    // The name is copied, as the loop variable has moved on by the time a row is tapped.
    options.push_back(
        {name, [&, name](int index) { calls += name + std::to_string(index) + " "; }});
  }
  UIPopUpOptions::Open("", "", options, Call("none"));
  // The dialog does not show at once; it comes up in the frames that follow.
  EXPECT_FALSE(dialog.IsActive());
  Frames(30);
  const auto rows = dialog.GetObject().GetAllInChildren<UIPopUpOptions_selection>();
  ASSERT_EQ(rows.size(), 3u);
  // Rows count from 0, so the middle one answers with 1. The back key answers with the last
  // callback instead of a row.
  Tap(rows[1]->GetObject());
  EXPECT_FALSE(dialog.IsActive());
  UIPopUpOptions::Open("", "", options, Call("none"));
  Frames(30);
  PressBack();
  EXPECT_EQ(calls, "b1 none ");
}

TEST_F(Dialogs, AToastGoesByItself) {
  auto& toast = Open<UIPopUpNoReply>("UIPopUpNoReply");
  toast.QuickMsg("In the bag.");
  Frames(60);
  EXPECT_TRUE(toast.IsActive());
  // A second message starts the time anew. The toast is still there 190 frames after the first
  // one, yet gone 190 frames after the second, so the first message's time no longer counts.
  toast.QuickMsg("She liked that.");
  Frames(130);
  EXPECT_TRUE(toast.IsActive());
  Frames(60);
  EXPECT_FALSE(toast.IsActive());
}
}  // namespace
