// The artwork that some cards have of their own, shown in place of her standing picture.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "core/texts/PropertyReference.h"
#include "engine/objects/ComponentType.h"

class CharacterCardCG;
struct Card;
struct CardInformation;

// Shows one artwork at a time, and keeps those that it has made.
class CardArtworks {
 public:
  // False, with nothing shown, for a card that has none. `card` may be null.
  bool Show(Object& root, std::shared_ptr<const CardInformation> info, const Card* card);
  // Null for none, and for one that is only a picture.
  CharacterCardCG* Shown() const;

 private:
  // By package and asset.
  std::map<std::string, Ref<Object>> characterCardCGDictionary;
  Ref<Object> hadlingcharacterCardCG;
};

// The artwork of the card that its layout names, looked up each time that it is shown. Without such
// a card it hides.
class UICardCG : public Component {
 public:
  void enabled() override;

  int cardID = -1;

 private:
  Ref<Object> characterCardCGRoot;
  // Another component's member that gives the card instead of `cardID`.
  std::optional<PropertyReference> cardIDReferences;

  CardArtworks artworks_;

  FIELDS(UICardCG, Component, cardID, characterCardCGRoot, cardIDReferences)
};
