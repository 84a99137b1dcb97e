// The standing picture of a character display.
#include <algorithm>

#include "core/Ports.h"
#include "core/files/FileManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/ProjectConfig.h"
#include "core/utilities/MiscUtilities.h"
#include "engine/Log.h"
#include "engine/figures/Figure.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/Layers.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Picture.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/SmallFigures.h"
#include "ui/display/character/SpineSkinHelper.h"
#include "ui/display/character/UnitAvatar.h"

namespace {
std::string Configured(const char* key) { return ConfigStringData::GetInstance().GetConfig(key); }

// Names what is shown, for comparison with markLast_big. Package "a" and asset "b" give
// "big_s_a_b", or "big_s_static_a_b" for the still form, so changing between the two builds the
// figure anew.
std::string FigureMark(const std::string& package, const std::string& asset, bool isStill = false) {
  return Format(isStill ? "big_s_static_{0}_{1}" : "big_s_{0}_{1}", package, asset);
}
// Made from the avatar alone, not from the card: a male with hair 3 and face 5 gives
// "big_MALE_3_5".
std::string PlayerMark(const UserInfo& avatar) {
  return Format("big_{0}_{1}_{2}", avatar.gender == Gender::MALE ? "MALE" : "FEMALE", avatar.hairID,
                avatar.faceID);
}

// Of a picture there may be a form for all ages.
std::shared_ptr<Texture> LoadPicture(const std::string& package, const std::string& asset) {
  // Unless there is client info and the edition is other than NORMAL, asset "x" is first looked
  // for as "x_n" and only then as "x".
  bool isAdult = CorePorts::Current().hasClientInfo() &&
                 ProjectConfig::isAdult != ProjectConfig::EVENT_TYPE::NORMAL;
  auto picture = isAdult ? nullptr : FileManager::LoadTexture(package, asset + "_n");
  return picture ? picture : FileManager::LoadTexture(package, asset);
}

// Until the figure can be drawn; what is shown before it stays as long. Kept, so that it need not
// be loaded anew.
RoutineOf<std::shared_ptr<FigureData>> Prepare(std::string package, std::string asset) {
  auto figure = FileManager::LoadSpineAsset(package, asset);
  // A failed load skips the wait and comes back as null. The callers don't look at the result, but
  // test spineChar after MakeFigure.
  if (figure) figure->texture->Want();
  while (figure && !figure->texture->IsReady()) co_await NextFrame();
  co_return figure;
}
}  // namespace

// ---------------------------------------------------------------------------------------------

Routine MyUnitSprite::Setup_big(int id, AvatarPtr avatar, Action callback) {
  // An id without a card is itself the asset's name in the configured bundles, first as a figure
  // and, if that fails, as a picture. Skin and animations then come from ProjectConfig.
  if (auto card = CardData::GetInstance().Find(id)) {
    co_await Setup_big(card, avatar, true, callback, 0);
  } else {
    tachieSpineDefaultAnimate_idle = ProjectConfig::CHAR_ANIMATE_NAME_IDLE;
    tachieSpineDefaultAnimate_emo_wink = ProjectConfig::CHAR_ANIMATE_NAME_WINK;
    tachieSpineDefaultSkin = ProjectConfig::CHAR_SKIN_NAME();
    const std::string asset = std::to_string(id);
    const int turn = ++turn_;
    // The callback is not handed over here, because the end of this routine calls it.
    co_await ShowFigure(Configured("x_event_image_bundle_spine"), asset, false, {});
    if (!IsOutdated(turn)) {
      if (loadSpineResult) {
        SetSpineRootPosition(nullptr);
      } else if (ShowTexture(Configured("x_event_image_bundle_texture"), asset, callback)) {
        // ShowTexture was given the callback, so the call at the end is passed over.
        co_return;
      }
    }
  }
  if (IsAlive(InstanceID()) && callback) callback();
}

Routine MyUnitSprite::Setup_big(CardPtr card, AvatarPtr avatar, bool setupSD, Action callback,
                                int limit) {
  if (!card) co_return;
  // Each new request raises turn_ and keeps its own number. After every wait it asks IsOutdated
  // with that number, so that an older request which loads slowly can't replace what a newer one
  // has shown.
  const int turn = ++turn_;
  unitID_cv = card->id;
  unitName_cv = card->GetName(avatar.get());
  if (setupSD) {
    // A frame passes after each of the small figures, and a newer request made meanwhile ends this
    // one.
    Setup_btChar_spine(card, avatar);
    co_await NextFrame();
    if (IsOutdated(turn)) co_return;
    Setup_mapChar_spine(card, avatar);
    co_await NextFrame();
    if (IsOutdated(turn)) co_return;
  }
  // Must come before a figure is made: ChangeSkinAndAnimate and ShowPlayer read these names when
  // they start it.
  TakeDefaults(*card);
  if (IsPlayersOwn(*card)) {
    co_await ShowPlayer(card, AvatarOr(avatar), callback);
    co_return;
  }

  const std::string package = card->GetTachieSpineBundle();
  // A card whose tachieSpineUse_limit is 3 gets no moving figure at limit 2, but does at 3. What
  // follows is then tried in order: 3D model, picture, and last the same figure held still.
  const bool moves = limit >= card->tachieSpineUse_limit;
  if (moves) co_await ShowFigure(package, card->tachieSpineAsset, false, callback);
  if (IsOutdated(turn)) co_return;
  // Without an attempt at the moving figure, loadSpineResult still speaks of an earlier request,
  // so moves has to be asked as well.
  if (!moves || !loadSpineResult) {
    if (Setup_3D(card->bt3DBundle, card->bt3DAsset)) co_return;
    if (ShowTexture(card->tachieBundle, card->tachieAsset, callback)) co_return;
    co_await ShowFigure(package, card->tachieSpineAsset, true, callback);
    if (IsOutdated(turn) || !loadSpineResult) co_return;
  }
  // Reached only with a figure in place, moving or still; the model and the picture have returned
  // before this.
  SetSpineRootPosition(card.get());
  SetupCallback_setup();
}

void MyUnitSprite::TakeDefaults(const CardInformation& card) {
  tachieSpineDefaultAnimate_idle = CardData::GetIdleName_tachie(&card);
  tachieSpineDefaultAnimate_emo_wink = CardData::GetWinkName_tachie(&card);
  tachieSpineDefaultSkin = CardData::GetSkinName_tachie(&card);
  const Names& wanted = card.tachieSpineDefaultAnimateOverride;
  // The card's own animations give way to a skin or animations already set through SetSpineInit
  // and not yet used up.
  if (init_animate.empty() && init_skin.empty() && !wanted.empty()) {
    SetSpineInit(tachieSpineDefaultSkin, wanted);
  }
}

Routine MyUnitSprite::ShowPlayer(CardPtr card, AvatarPtr avatar, Action callback) {
  if (!spineCharRoot || !spineCharGO || !avatar) co_return;
  const std::string mark = PlayerMark(*avatar);
  // The mark alone is not enough, since the figure itself may be gone. If both agree, the root is
  // only switched on again.
  if (mark == markLast_big && spineChar) {
    spineCharRoot->SetActive(true);
    co_return;
  }
  // Read, not raised: this is still the turn of the request that called.
  const int turn = turn_;
  co_await NextFrame();
  if (IsOutdated(turn)) co_return;

  const std::string package = card->GetTachieSpineBundle();
  const std::string asset = CardInformation::GetMainCardAsset(card->tachieSpineAsset, avatar.get());
  const auto prepared = co_await Prepare(package, asset);
  if (IsOutdated(turn)) co_return;
  MakeFigure(package, asset);
  if (!spineChar) {
    LogWarning(Format("Load spine failed. [MAIN] {0}, {1}.", package, asset));
    co_return;
  }
  mainCharHelper_big = GetObject().GetOrAdd<SpineSkinHelper>();
  // CanRefreshSpine later compares with this gender, to tell whether hair and face can be changed
  // without a new figure.
  mainCharHelper_big->SetCacheGender(avatar->gender);
  RefreshSpine(avatar->hairID, avatar->faceID);
  if (spineChar->HasAnimation(tachieSpineDefaultAnimate_idle)) {
    spineChar->SetAnimation(tachieSpineDefaultAnimate_idle);
  }
  // Written only once the figure stands, so that a failed or outdated load is never taken for the
  // one shown.
  markLast_big = mark;
  SetSpineRootPosition(card.get());
  SetupCallback_setup();
  if (callback) callback();
}

Routine MyUnitSprite::Setup_big_spine(std::string package, std::string asset, Action callback) {
  // This is no coroutine itself, so turn_ rises at the call, and ShowFigure takes the raised
  // number as its own.
  ++turn_;
  return ShowFigure(std::move(package), std::move(asset), false, std::move(callback));
}
Routine MyUnitSprite::Setup_big_spine_static(std::string package, std::string asset,
                                             Action callback) {
  ++turn_;
  return ShowFigure(std::move(package), std::move(asset), true, std::move(callback));
}
bool MyUnitSprite::Setup_big_texture(const std::string& package, const std::string& asset,
                                     Action callback) {
  ++turn_;
  return ShowTexture(package, asset, callback);
}

// The caller reads loadSpineResult after waiting: true if the wanted figure is in place, whether
// new or kept. The callback runs only for a new one. Package and asset are taken by value because
// references could dangle across the waits.
Routine MyUnitSprite::ShowFigure(std::string package, std::string asset, bool isStill,
                                 Action callback) {
  loadSpineResult = false;
  if (!spineCharRoot || !spineCharGO || package.empty() || asset.empty()) co_return;
  const std::string mark = FigureMark(package, asset, isStill);
  if (mark == markLast_big && spineChar) {
    loadSpineResult = true;
    co_return;
  }
  const int turn = turn_;
  co_await NextFrame();
  if (IsOutdated(turn)) co_return;
  const auto prepared = co_await Prepare(package, asset);
  if (IsOutdated(turn)) co_return;

  // The old picture gives way in the same frame in which the new one is there.
  MakeFigure(package, asset);
  loadSpineResult = static_cast<bool>(spineChar);
  if (!spineChar) {
    LogWarning(Format("Load spine failed: {0}, {1}.", package, asset));
    co_return;
  }
  // A still figure is the ordinary one without sway and with its tracks at time scale 0.
  if (isStill) spineChar->Pose()->swayShare = 0;
  // What SetSpineInit stored is used up by this one figure; the next begins with the defaults
  // unless it is set again. Empty values make ChangeSkinAndAnimate choose the defaults here too.
  ChangeSkinAndAnimate(std::exchange(init_skin, {}), std::exchange(init_animate, {}),
                       isStill ? 0 : 1);
  markLast_big = mark;
  if (callback) callback();
}

// spineCharRoot and spineCharGO must be there; both callers check them. The root is switched off
// before the figure is built, and SetSpineRootPosition switches it on once the place is right.
void MyUnitSprite::MakeFigure(const std::string& package, const std::string& asset) {
  RemoveBig();
  spineCharRoot->SetActive(false);
  spineChar = SmallFigures::Make(package, asset,
                                 {spineCharRoot.Get(), spineCharGO.Get(), spineCharSortOrder});
  PaintLooseShadow();
}

// True means that the picture is up, new or kept; false lets Setup_big go on to the next form. The
// callback runs only for a new picture. Empty names hide the widget.
bool MyUnitSprite::ShowTexture(const std::string& package, const std::string& asset,
                               const Action& callback) {
  if (!texture) return false;
  if (package.empty() || asset.empty()) {
    texture->SetActive(false);
    return false;
  }
  const std::string mark = Format("big_t_{0}_{1}", package, asset);
  // An equal mark counts only while the widget still holds a texture.
  if (mark == markLast_big && texture->GetTexture()) return true;

  RemoveBig();
  std::shared_ptr<Texture> picture = LoadPicture(package, asset);
  texture->SetColor({});
  if (!picture) return false;
  texture->SetTexture(std::move(picture));
  texture->SetActive(true);
  markLast_big = mark;
  if (callback) callback();
  return true;
}

bool MyUnitSprite::Setup_3D(const std::string& package, const std::string& asset) {
  if (package.empty() || asset.empty() || !character3DRoot) return false;
  // The asset's name, given to the copy below, decides whether the model is kept. A kept model is
  // not loaded again, only set back to its resting place.
  if (!character3D || character3D->Name() != asset) {
    RemoveBig();
    auto model = FileManager::Load3D(package, asset);
    if (!model) return false;
    character3D = Object::Copy(model->Original(), character3DRoot.Get());
    character3D->SetName(asset);
    // The copy has to be on the root's layer to be seen by the same cameras.
    SetLayerOfAll(*character3D, character3DRoot->Layer());
  }
  MiscUtilities::ResetLocalTransformation(*character3D);
  return true;
}

// Builds the mark that a setup for this card would leave and compares it with the last one. Only
// the moving figure's mark is built, so a card shown as a picture or as a still figure counts as
// not the same.
bool MyUnitSprite::IsSameCard(int id, CardPtr card, AvatarPtr avatar) const {
  if (!card) card = CardData::GetInstance().Find(id);
  if (!card) {
    return markLast_big == FigureMark(Configured("x_event_image_bundle_spine"), std::to_string(id));
  }
  if (!IsPlayersOwn(*card)) {
    return markLast_big == FigureMark(card->GetTachieSpineBundle(), card->GetTachieSpineAsset());
  }
  avatar = AvatarOr(std::move(avatar));
  return avatar && markLast_big == PlayerMark(*avatar);
}

// ---------------------------------------------------------------------------------------------

void MyUnitSprite::SetSpineRootPosition(const CardInformation* card) {
  if (!spineCharRoot) return;
  Vec3 place = spineCharRoot->Position();
  // Worked out from zero rather than added to the old place, so repeated calls don't drift. A base
  // height of -1 and a card height of 0.25 put the root at y = -0.75; z stays as it was.
  place.x = 0;
  place.y = static_cast<float>(ConfigDoubleData::GetInstance().GetConfig("tachie_baseHeight", -1));
  if (card) {
    place.x = static_cast<float>(card->GetTachieNormalX());
    place.y += static_cast<float>(card->GetTachieNormalHeight());
  }
  if (card && spineChar) {
    Object& figure = spineChar->GetObject();
    const auto scale = static_cast<float>(card->GetTachieNormalScale());
    // A scale of zero or less leaves the figure at the size it has.
    if (scale > 0) figure.SetScale({scale, scale, scale});
    figure.SetRotation({0, 0, card->GetTachieNormalRotate()});
    AddExtraEffect(card->GetTachieNormalExtraPrefab());
  }
  spineCharRoot->SetPosition(place);
  spineCharRoot->SetActive(true);
}

void MyUnitSprite::AddExtraEffect(const std::string& path) {
  const std::string name = FileManager::AnalysisPath(path).asset;
  Object& figure = spineChar->GetObject();
  // The copy below carries the asset's name, so an effect already on the figure is found here and
  // not added twice when the place is set again. The caller makes sure that spineChar is there.
  if (name.empty() || figure.Find(name)) return;
  auto effect = FileManager::LoadFX(path);
  if (!effect) return;
  Object& copy = Object::Copy(effect->Original(), {.parent = &figure, .resetPlace = true});
  copy.SetName(name);
  SetLayerOfAll(copy, figure.Layer());
}

void MyUnitSprite::CancelSpinePositionOffset() {
  if (!spineCharRoot) return;
  Vec3 place = spineCharRoot->Position();
  // Only the sideways shift is undone; the height stays.
  place.x = 0;
  spineCharRoot->SetPosition(place);
}

// ---------------------------------------------------------------------------------------------

void MyUnitSprite::SetSpineInit(std::string skin, Names animations) {
  init_skin = std::move(skin);
  init_animate = std::move(animations);
}

// The place in the list becomes the track: the wink on 0 and the idle on 1, or the idle on 0 if
// the figure has no wink. Needs spineChar.
MyUnitSprite::Names MyUnitSprite::DefaultAnimations() const {
  Names names;
  for (const std::string& name :
       {tachieSpineDefaultAnimate_emo_wink, tachieSpineDefaultAnimate_idle}) {
    if (spineChar->HasAnimation(name)) names.push_back(name);
  }
  return names;
}

// Plays animation i on track i, all looping at once. The tracks count goes in as the number used
// last time and comes out as the number used now. The result is the longest animation's own
// length, not adjusted for timeScale.
float MyUnitSprite::PlayTogether(Figure& figure, const Names& animations, float timeScale,
                                 int& tracks) {
  FigurePlayer& player = *figure.Player();
  const int count = static_cast<int>(animations.size());
  float longest = 0;
  for (int i = 0; i < count; ++i) {
    const FigureAnimation* animation = figure.Data()->FindAnimation(animations[i]);
    if (!animation) {
      LogError("[Error] Spine SetAnimation: " + animations[i]);
      // An unknown name leaves its track as it was; the names after it keep their numbers.
      continue;
    }
    // What plays there already goes on without a jerk.
    auto track = player.At(i);
    if (!track || track->Name() != animation->name) track = player.Play(i, animation->name, true);
    track->timeScale = timeScale;
    longest = std::max(longest, animation->length);
  }
  // Tracks left over from a longer list are blended out: after three animations, a list of two
  // empties track 2.
  for (int i = count; i < tracks; ++i) player.PlayNothing(i, figure.Data()->mix);
  tracks = count;
  return longest;
}

// Without a figure nothing happens and the length is 0. The skin is the one given, else
// tachieSpineDefaultSkin, else the project's.
float MyUnitSprite::ChangeSkinAndAnimate(const std::string& skin, Names animations,
                                         float timeScale) {
  if (!spineChar || !spineChar->Data()) return 0;
  if (animations.empty()) animations = DefaultAnimations();
  const float longest = PlayTogether(*spineChar, animations, timeScale, tracks_);
  std::string wanted = skin.empty() ? tachieSpineDefaultSkin : skin;
  SetSkinCheck(*spineChar, wanted.empty() ? ProjectConfig::CHAR_SKIN_NAME() : wanted);
  return longest;
}

// Looks for the skin's form for the current type. For "00" and the word "normal" that is
// "normal_00", else the first skin whose name holds "normal" together with "00" or "default". Null
// sends SetSkinCheck on to the plain name.
std::shared_ptr<const FigureSkin> MyUnitSprite::GetTypeSkin(const Figure& skeleton,
                                                            const std::string& skin) {
  using Type = ProjectConfig::SKIN_TYPE_;
  Type type = ProjectConfig::SKIN_TYPE;
  if (type == Type::ADULT) {
    if (ClientConfig::Get<bool>(ClientConfigKey::ForBool::system_mosaicMode)) type = Type::MOSAIC;
    if (type == Type::ADULT && CorePorts::Current().hasClientInfo()) return nullptr;
  }
  // Indexed by the type's value, so the order must match SKIN_TYPE_.
  constexpr const char* kWords[] = {"normal", "adult", "mosaic"};
  const std::string word = kWords[static_cast<size_t>(type)];
  const FigureData& data = *skeleton.Data();
  if (auto exact = data.FindSkin(word + "_" + skin)) return exact;
  // The first fit in the data's order wins, so a "default" skin may come before one that holds the
  // wanted name.
  auto fits = std::ranges::find_if(data.skins, [&word, &skin](const auto& other) {
    auto holds = [&other](const std::string& part) {
      return other->Name().find(part) != part.npos;
    };
    return holds(word) && (holds(skin) || holds("default"));
  });
  return fits == data.skins.end() ? nullptr : *fits;
}

void MyUnitSprite::SetSkinCheck(Figure& skeleton, const std::string& skin) {
  if (skin.empty() || !skeleton.Pose()) return;
  auto found = GetTypeSkin(skeleton, skin);
  if (!found) found = skeleton.Data()->FindSkin(skin);
  // With no skin found the figure keeps the one it wears.
  if (!found) return;
  skeleton.Pose()->SetSkin(std::move(found));
  // The slots are put to rest and the figure refreshed after the skin is set, so that both work
  // with the new one.
  skeleton.Pose()->RestSlots();
  skeleton.Refresh();
}

bool MyUnitSprite::CanRefreshSpine(Gender gender) const {
  return mainCharHelper_big && mainCharHelper_big->Skeleton &&
         mainCharHelper_big->GetCacheGender() == gender;
}

bool MyUnitSprite::RefreshSpine(int hairID, int faceID) {
  if (!mainCharHelper_big) return false;
  // Handed over each time, because the helper stays on the object while spineChar is replaced by
  // MakeFigure.
  mainCharHelper_big->Skeleton = spineChar;
  mainCharHelper_big->FaceID = faceID;
  mainCharHelper_big->HairID = hairID;
  mainCharHelper_big->Refresh();
  return true;
}
