// A lobby with the tables, captions and dialogs of the game, but without an interface of its own.
#pragma once

#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyScreens.h"
#include "ui/display/DisplayTest.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUp_.h"

class LobbyWithContent : public DisplayTest {
 protected:
  LobbyWithContent() {
    for (std::string table : {"Item", "Next", "DefPoint", "Curve", "ExpCurve", "Tips"}) {
      Fill(table, *ReadFile("content/tables/" + table + ".json"));
    }
    UseCaptions(AllCaptions());
    CorePorts::Current().serverTime = [] { return DateTime(2026, 12, 24, 20); };
    UIPopUp_::InitUIPopUp(&root);
    UIPopUpNoReply::InitUIPopUp(&root);
    lobby.WidgetRoot = root;
    lobby.Screens().WidgetCamera = root;
    LobbyMode::instance = lobby;
    LobbyMode::isBackLobby = false;
  }

  // What the player is told in the message box; empty while there is none.
  static std::string Message() {
    const Ref<UIPopUp_> box = UIPopUp_::ins;
    return box && box->IsActive() ? box->Message->Text() : "";
  }

  // Hidden, so that it does not begin to fill itself.
  static Object& MakeHall(Object& root) {
    Object& hall = Object::Create("hall", &root);
    hall.SetActive(false);
    return hall;
  }

  LobbyMode& lobby = MakeHall(root).Add<LobbyMode>();

 private:
  static std::string AllCaptions() {
    Json all = Json::Object({});
    for (const auto& file : std::filesystem::recursive_directory_iterator("content/captions")) {
      if (!file.is_regular_file()) continue;
      const Json captions = Json::Parse(*ReadFile(file.path().string()));
      for (const auto& [key, text] : captions.Entries()) {
        all.Set(key, text.IsText() ? Json::Object({{"en", text}}) : text);
      }
    }
    return all.Write();
  }
};
