// Shows what the player's collection adds to every card, through the labels of a DataSource.
#pragma once

#include "engine/objects/ComponentType.h"

class DataSource;

class LibraryAbilityProfile : public Component {
 public:
  void Setup();
  // Finds the source among its children where none is named.
  void PreCheck();

  Ref<DataSource> libraryAbilityDataSource;

  void enabled() override { Setup(); }

 private:
  FIELDS(LibraryAbilityProfile, Component, libraryAbilityDataSource)
};
