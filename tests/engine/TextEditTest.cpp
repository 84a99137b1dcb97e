/*
 * Drives a text editor with inserted text and key presses, and checks its length limit, its
 * filter, and how caret and selection move.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/input/TextEdit.h"

namespace {
void Press(TextEdit& edit, std::initializer_list<Key> keys, bool shift = false) {
  for (Key key : keys) edit.Handle({.kind = InputEvent::KeyDown, .key = key, .shift = shift});
}
}  // namespace

TEST(TextEdit, CountsAsTheServerDoes) {
  // Length is counted in UTF-16 units: one each for the first three characters, two for the bell.
  EXPECT_EQ(Utf16Length("aé琴🔔"), 5);
  TextEdit edit;
  edit.limit = 4;
  edit.SetText("琴琴琴🔔");
  EXPECT_EQ(edit.Text(), "琴琴琴");
  // One unit is free, but the bell needs two. Inserting stops there, so the a after it is dropped
  // too.
  edit.Insert("🔔a");
  EXPECT_EQ(edit.Text(), "琴琴琴");
  edit.Insert("ab");
  EXPECT_EQ(edit.Text(), "琴琴琴a");
}

TEST(TextEdit, TakesOnlyWhatIsValid) {
  TextEdit edit;
  edit.Insert("two\nlines");
  EXPECT_EQ(edit.Text(), "twolines");
  edit.validation = TextValidation::Alphanumeric;
  edit.SetText("ab-12 é琴Z");
  EXPECT_EQ(edit.Text(), "ab12Z");
}

TEST(TextEdit, MovesAndErasesByWholeCharacters) {
  TextEdit edit;
  edit.SetText("a琴e\u0301👍🏽");
  Press(edit, {Key::Backspace});
  EXPECT_EQ(edit.Text(), "a琴e\u0301");
  // Left steps over e and its accent together, Backspace takes 琴 and Delete the accented e. The
  // second Delete finds nothing, Backspace takes a, and the last one meets empty text.
  Press(edit,
        {Key::Left, Key::Backspace, Key::Delete, Key::Delete, Key::Backspace, Key::Backspace});
  EXPECT_EQ(edit.Text(), "");
}

TEST(TextEdit, ReplacesTheSelection) {
  TextEdit edit;
  edit.SetText("bell tower");
  Press(edit, {Key::Home});
  Press(edit, {Key::Right, Key::Right, Key::Right, Key::Right}, true);
  EXPECT_EQ(edit.Selected(), "bell");
  edit.Insert("clock");
  EXPECT_EQ(edit.Text(), "clock tower");
  edit.SelectAll();
  Press(edit, {Key::Delete});
  EXPECT_EQ(edit.Text(), "");
}
