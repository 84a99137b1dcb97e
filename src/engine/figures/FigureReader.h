// Turns the text of a figure into its data. Stops at the first thing that is wrong and says where.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/figures/FigureData.h"
#include "engine/values/Json.h"

class FigureReader {
 public:
  std::shared_ptr<FigureData> Read(std::string_view text);
  std::shared_ptr<FigureData> Read(const Json& json);
  const std::string& Problem() const { return problem_; }

 private:
  void ReadBones(const Json& json);
  void ReadBone(const Json& json);
  void ReadFloor(const Json& json, FigureBone& bone);
  void ReadReaches(const Json& json);
  void ReadParts(const Json& json);
  void ReadPart(const std::string& name, const Json& json);
  void ReadSlots(const Json& json);
  void ReadSkins(const Json& json);
  void ReadAnimations(const Json& json);
  void ReadAnimation(const std::string& name, const Json& json);
  void ReadLine(FigureAnimation& animation, const std::string& name, const Json& whole, bool cycle);
  void ReadLooks(FigureAnimation& animation, int slot, const Json& keys);
  void ReadEvents(FigureAnimation& animation, const Json& json);
  // The keys of one number: entry `column` of each key.
  std::vector<FigureCurve::Key> ReadKeys(const Json& keys, int column, float factor, float shift);
  std::vector<FigureCurve::Key> KeysOf(const FigureAnimation& animation, const Json& line,
                                       const Json& whole, int column, float factor, float shift);

  int Bone(const Json& name);
  Vec2 Point(const Json& json) const;
  void Fail(const Json& at, const std::string& problem);

  std::shared_ptr<FigureData> data_;
  // What "move" is multiplied by, so that one animation fits tall and short figures.
  float unit_ = 1;
  std::string problem_;
};
