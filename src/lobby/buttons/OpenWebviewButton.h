// Opens a web page, or does what a link of the game says. Hidden while there is nothing to open.
#pragma once

#include <optional>
#include <string>

#include "engine/objects/ComponentType.h"
#include "lobby/commands/CommandData.h"

class HintUI;
class Label;
class Sprite;
class WebViewPage;

class OpenWebviewButton : public Component {
 public:
  void OnClk();
  void Setup(CommandData command);

  // The lobby's where none is given.
  Ref<WebViewPage> webView;
  Ref<Sprite> iconSprite;
  Ref<Label> displayLabel;
  Ref<HintUI> hint;
  // An address, "#" and a key of the configuration, or a navigation command as JSON.
  std::string url;
  std::optional<CommandData> command;
  // The caption of the page's title.
  std::string titleKey;

  void enabled() override;

 private:
  void ResolveUrl();

  FIELDS(OpenWebviewButton, Component, webView, iconSprite, displayLabel, hint, url, command,
         titleKey)
  OPERATIONS(OpenWebviewButton, OnClk)
};
