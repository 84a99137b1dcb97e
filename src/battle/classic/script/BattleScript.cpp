/*
 * Loads a battle's Lua texts and joins them into one program for the script host.
 */
#include "battle/classic/script/BattleScript.h"

#include "core/files/FileManager.h"
#include "engine/packages/Asset.h"

BattleScript BattleScript::Load(const std::string& name) {
  return {LoadFile(name), LoadFile("defaultFunction"), LoadFile("skillFunction")};
}

std::string BattleScript::LoadFile(const std::string& name) {
  const auto file = name.empty() ? nullptr : FileManager::LoadTextAssetBundle("script", name, "");
  return file ? file->text : "";
}

std::string BattleScript::Chunk() const {
  // The line break before `end` keeps a closing Lua comment in `code` from swallowing it.
  return "tovik = require \"csharpLib\"\nfunction call(turn, current)\n" + code + "\nend\n" +
         defaultFunction + "\n" + skillFunction;
}
