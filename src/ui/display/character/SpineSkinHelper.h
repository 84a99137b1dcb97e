// Dresses a figure in the face and hair that the player has chosen.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/cards/Gender.h"

class Figure;

class SpineSkinHelper : public Component {
 public:
  void Refresh();
  // For whom the figure was made.
  void SetCacheGender(Gender gender) { cacheGender_ = gender; }
  Gender GetCacheGender() const { return cacheGender_; }

  Ref<Figure> Skeleton;
  int FaceID = 1, HairID = 1;

 protected:
  // The skins that make up the whole.
  virtual std::vector<std::string> Parts() const;

 private:
  Gender cacheGender_ = Gender::FEMALE;

  FIELDS(SpineSkinHelper, Component, Skeleton, FaceID, HairID)
  OPERATIONS(SpineSkinHelper, Refresh)
};

// The same for figures that serve women and men.
class SpineAvatarHelper : public SpineSkinHelper {
 public:
  int Gender = 0;

 protected:
  std::vector<std::string> Parts() const override;

  FIELDS(SpineAvatarHelper, SpineSkinHelper, Gender)
};
