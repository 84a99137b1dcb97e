/*
 * Switches to the title scene as soon as it starts; messages appear only where a label is bound.
 */
#include "startup/editions/QuillonGamerWebInitial.h"

#include "core/scenes/MySceneManager.h"
#include "engine/widgets/Label.h"

REGISTER_COMPONENT(QuillonGamerWebInitial);

void QuillonGamerWebInitial::started() { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); }

void QuillonGamerWebInitial::ShowMessage(std::string text) {
  if (message) message->SetText(text);
}
