// The pages of a profile that only tell: who she is, what she looks like and what she is worth.
// Any of their widgets may be missing.
#pragma once

#include <string>
#include <vector>

#include "core/settings/ProjectConfig.h"
#include "engine/values/VectorFields.h"
#include "features/cards/profile/ProfilePage.h"
#include "features/cards/profile/UICardCG.h"
#include "ui/framework/cells/TagLabels.h"

class Arrangement;
class Button;
class DataSource;
class Grid;
class Label;
class MyUnitSprite;
class NumAnimation;
class Picture;
class RoleIconDisplayer;
class ScrollView;
class Sprite;
class StarAnimation;
class SwitchGOButton;
class UIChangeExperience;
struct CharBaseInformation;

// She herself before her background, with her name and the buttons around her.
class FigurePage : public ProfilePage {
 public:
  void Show() override;
  void Forget() override;
  void enabled() override { isShort = true; }

  void CV();
  // Between the near view and the one from head to foot; a card with an artwork speaks instead.
  void SwitchFacePosition();
  // Hides all but her, or brings it back.
  void SwitchInfoUIState();
  void SetupFullBodyTex();
  void TriggerFavorite();

 private:
  Routine ShowFigure();
  void ShowArtwork();
  void ShowPlate();
  void UpdateFacePosition(float seconds);
  void UpdateFavoriteUI();

  Ref<MyUnitSprite> Face;
  Ref<Object> faceParent;
  Vec3 face_short_pos{0, -330, 0}, face_short_scale{2.5f, 2.5f, 2.5f};
  Vec3 face_long_pos{0, -30, 0}, face_long_scale{1.2f, 1.2f, 1.2f};
  Ref<Object> characterCardCGRoot;
  Ref<Picture> bg;
  Ref<Label> Title, Name;
  Ref<Sprite> rareIcon, borderIcon;
  Ref<Grid> starGrid;
  std::vector<Ref<StarAnimation>> stars;
  // Shown while she has too few limit breaks to move.
  std::vector<Ref<Object>> limitObject_unreach6Hint;
  std::vector<Ref<Object>> pagingControls;
  Ref<SwitchGOButton> favoriteBtn;
  // Shown while the rest is hidden, to bring it back.
  Ref<Object> returnTouch;
  Ref<MyUnitSprite> fullBodySprite;
  Ref<Picture> fullBodyTexture;

  CardArtworks artworks_;
  std::vector<Ref<Object>> hidden_;
  bool isShort = true;
  int lastPlayCVCardID = -1;

  FIELDS(FigurePage, ProfilePage, Face, faceParent, face_short_pos, face_short_scale, face_long_pos,
         face_long_scale, characterCardCGRoot, bg, Title, Name, rareIcon, borderIcon, starGrid,
         stars, limitObject_unreach6Hint, pagingControls, favoriteBtn, returnTouch, fullBodySprite,
         fullBodyTexture)
  OPERATIONS(FigurePage, CV, SwitchFacePosition, SwitchInfoUIState, SetupFullBodyTex,
             TriggerFavorite)
};

// Level, power, stats, resistances and tags.
class AbilityPage : public ProfilePage {
 public:
  void ShowContent() override;
  void Forget() override;

  // Explains the stat or the tag that the object is named after.
  void WatchInfo(Ref<Object> pressed);
  // With or without what is carried but not worn.
  void SwitchEquipAbilityUI();

 private:
  void UpdateAbilityUI();
  void ShowKind();
  void ShowPassiveSkill();

  Ref<UIChangeExperience> LvExpInfo;
  Ref<NumAnimation> BPNum;
  Ref<DataSource> ability_total, ability_base, ability_extra, resistance;
  bool ability_extra_invisibleZero = true;
  Ref<SwitchGOButton> switchEquipAbility;
  Ref<Arrangement> tagTable;
  Ref<Object> tagPrefab;
  // A sign's name is its prefix and the number of the element.
  std::string elemS_prefix, elemB_prefix;
  Ref<Sprite> ElemS, ElemB, JobS;
  Ref<Label> Job;
  // For a card without a page of skills: what its passive one does.
  Ref<Label> passiveSkillLabel;
  Ref<RoleIconDisplayer> roleIconDisplayer;
  Ref<Grid> limitGrid;
  std::vector<Ref<StarAnimation>> limits;
  Ref<SwitchGOButton> infoBtn;
  Ref<Label> infoLabel;

  std::vector<Ref<Label>> tagList;
  TagLabels::Explanations infoList;
  bool isShowIsntEquipAbility = ProjectConfig::DEFAULT_PROFILE_SHOW_ISNTEQUIP_ABILITY;

  FIELDS(AbilityPage, ProfilePage, LvExpInfo, BPNum, ability_total, ability_base, ability_extra,
         resistance, ability_extra_invisibleZero, switchEquipAbility, tagTable, tagPrefab,
         elemS_prefix, elemB_prefix, ElemS, ElemB, JobS, Job, roleIconDisplayer, limitGrid, limits,
         infoBtn, infoLabel, passiveSkillLabel)
  OPERATIONS(AbilityPage, WatchInfo, SwitchEquipAbilityUI)
};

// What is on file about her, and the ways to what else there is of her.
class AboutPage : public ProfilePage {
 public:
  void ShowContent() override;

  void OpenGossipPanel();
  void PreviewEvent();
  // What other players say about her.
  void Comment();

 private:
  void ShowFacts(const CharBaseInformation* charInfo);

  Ref<ScrollView> base_infoView;
  Ref<Arrangement> base_table;
  Ref<Label> base_info, base_voice, base_cv, base_lastName, base_birthday, base_birthplace;
  Ref<Label> base_height, base_weight, base_age, base_camp, base_favorate, base_hate;
  Ref<Object> gossipBtn, libraryBtn, PreviewEventBtn;
  Ref<Arrangement> tlGrid;

  FIELDS(AboutPage, ProfilePage, base_infoView, base_table, base_info, base_voice, base_cv,
         base_lastName, base_birthday, base_birthplace, base_height, base_weight, base_age,
         base_camp, base_favorate, base_hate, gossipBtn, libraryBtn, PreviewEventBtn, tlGrid)
  OPERATIONS(AboutPage, OpenGossipPanel, PreviewEvent, Comment)
};

// The panel that slides in with what she adds to the collection. What stands on it is a page of its
// own.
class LibraryAbilityPage : public ProfilePage {
 public:
  void Show() override;
  void Left() override { Slide(false); }

  void OpenLibraryAbility() { Slide(true); }
  void CloseLibraryAbility() { Slide(false); }

 private:
  void Slide(bool opens);

  Ref<Object> libraryAbilityButton, libraryAbilityObject;
  Vec3 libraryAbilityOpenPos, libraryAbilityClosePos;
  bool isOpenlibraryAbility = false;

  FIELDS(LibraryAbilityPage, ProfilePage, libraryAbilityButton, libraryAbilityObject,
         libraryAbilityOpenPos, libraryAbilityClosePos)
  OPERATIONS(LibraryAbilityPage, OpenLibraryAbility, CloseLibraryAbility)
};
