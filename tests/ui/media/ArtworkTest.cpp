// A card's artwork and model: the viewer, the reveal, the pool of sets, and the editions' switches.
#include <gtest/gtest.h>

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "engine/clips/ClipPlayer.h"
#include "engine/figures/Figure.h"
#include "engine/objects/Scene.h"
#include "engine/values/Clock.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/artwork/CardAnimate.h"
#include "ui/display/artwork/CharacterCardCG.h"
#include "ui/display/artwork/RenderTextureSceneManager.h"
#include "ui/display/artwork/RenderTextureSceneObject.h"
#include "ui/display/artwork/SignalReceiverProxy.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/edition/EditionSwitches.h"
#include "ui/framework/Ports.h"

namespace {
using Pool = RenderTextureSceneManager;

// Tests a card's pictures and models with records taken from the real card table. Record supplies
// a copy that a test may change, ModelSet asks the pool for a model's set and returns its key, and
// Set looks up the live set under a key. A call of ModelSet is a request that counts as a hold and
// renews the set's time of use, whereas Set is used for looking.
class ArtworkTest : public DisplayTest {
 protected:
  // The edition is a static value and would otherwise carry over into the next test.
  ~ArtworkTest() override { ProjectConfig::isAdult = ProjectConfig::EVENT_TYPE::NORMAL; }

  // A heroine's record to be changed.
  static std::shared_ptr<CardInformation> Record(int id = 0) {
    const Json table = Json::Parse(*ReadFile("content/tables/Card.json"));
    for (const Json& row : table.Items()) {
      // The first row with a 3D asset serves for all tests here; without one the result is null.
      if (!row.Find("asset3D")) continue;
      // Copied, so that changing the id or an asset name doesn't reach the table's own record.
      // Another id gives the same model a different key in the pool.
      auto record = std::make_shared<CardInformation>(
          *CardData::GetInstance().GetDataInfo(row["id"].ToInt()));
      if (id != 0) record->id = id;
      return record;
    }
    return nullptr;
  }
  static std::string ModelSet(const Pool::CardPtr& info) {
    return Pool::GetInstance().GetRenderTextureSceneObject(Pool::Shows::Model, info, nullptr).key;
  }
  static RenderTextureSceneObject* Set(const std::string& key) {
    return Pool::GetInstance().GetRenderTextureSceneRawGameObject(key);
  }
};

TEST_F(ArtworkTest, EachOpeningMakesANewViewer) {
  const auto info = Record();
  const Ref<CharacterCardCG> first = CharacterCardCG::Open(info->id, &root);
  const Ref<CharacterCardCG> second = CharacterCardCG::Open(info->id, &root);
  Play(0.1f);
  // Opening the second viewer destroyed the first, which takes effect within the time just played.
  EXPECT_FALSE(first);
  EXPECT_EQ(CharacterCardCG::GetActive(), second.Get());
  EXPECT_EQ(second->GetObject().Name(), "[cg]screens_CharacterCardCG");
  // An unknown id fails early and leaves the viewer that is open as it was.
  EXPECT_FALSE(CharacterCardCG::Open(-5, &root));
  EXPECT_TRUE(second->IsActive());

  // An awakened card's piece that is no viewer leaves nothing behind.
  Card card;
  card.extraQualify[Card::QualifyKey::awaken] = true;
  info->cgPrefab2Asset = "RewardCell";
  EXPECT_FALSE(CharacterCardCG::Open(info, &card, &root));
  Play(0.1f);
  // The one child left is the second viewer: the first is destroyed and the unsuitable piece has
  // been removed. Unlike the unknown id, this attempt does hide the open viewer.
  EXPECT_EQ(root.ChildCount(), 1u);
  EXPECT_FALSE(second->IsActive());
}

TEST_F(ArtworkTest, MovesFromItsLimitBreakOnAlsoAfterItWasHidden) {
  const auto info = Record();
  info->tachieSpineUse_limit = 3;
  // One below the record's limit and exactly on it: at 2 the picture stands still, at 3 it moves.
  for (int limit : {2, 3}) {
    Card card;
    card.limit = limit;
    const Ref<CharacterCardCG> viewer = CharacterCardCG::Open(info, &card, &root);
    // The second pass checks the picture after hiding and showing, when the moving figure has to
    // be there again.
    for (int showing = 0; showing < 2; ++showing) {
      Play(0.1f);
      EXPECT_EQ(static_cast<bool>(viewer->myUnitSprite->spineChar), limit == 3);
      UIPorts::Current().showCardArtwork(false);
      EXPECT_FALSE(viewer->IsActive());
      UIPorts::Current().showCardArtwork(true);
    }
  }
}

TEST_F(ArtworkTest, ARevealFillsItsSlotsAndEndsOnce) {
  const int id = Record()->id;
  int ended = 0;
  Ref<CardAnimate> reveal =
      CardAnimate::Open("screens", "CardAnimate", {id, 0, id}, [&] { ++ended; });
  std::vector<size_t> filled;
  for (const Ref<Object>& slot : reveal->cards) filled.push_back(slot->ChildCount());
  // Slots are filled by position. The id 0 leaves its slot empty without moving the next card up,
  // and the two slots beyond the list stay empty.
  EXPECT_EQ(filled, (std::vector<size_t>{1, 0, 1, 0, 0}));
  Play(3.9f);
  EXPECT_EQ(ended, 0);
  // The reveal ends by itself between 3.9 and 4.2 seconds, removes its object and calls back once.
  Play(0.3f);
  EXPECT_FALSE(reveal);
  EXPECT_EQ(ended, 1);

  CardAnimate::Open("screens", "CardAnimate", {}, [&] { ++ended; })->GetObject().Destroy();
  const size_t roots = SceneManager::Active().Roots().size();
  EXPECT_FALSE(CardAnimate::Open("screens", "RewardCell", {}, [&] { ++ended; }));
  Play(0.1f);
  // Destroying a reveal early and failing to open one add a single call between them.
  EXPECT_EQ(ended, 2);
  // The destroyed reveal may still have been among the roots when they were counted, so fewer is
  // fine, but the failed opening must not add one.
  EXPECT_LE(SceneManager::Active().Roots().size(), roots);
}

TEST_F(ArtworkTest, AModelsSetIsSharedUntilTheLastHolderGoes) {
  const std::string key = ModelSet(Record(7));
  EXPECT_EQ(key, "7_");
  const Ref<RenderTextureSceneObject> set = Set(key);
  EXPECT_TRUE(set->GetItem()->Get<ClipPlayer>()->IsPlaying("idle_f"));
  Object& holder = Object::Create("holder");
  // Asks a second time for the same set, which makes two holds: this one ends with the holder, the
  // other with the explicit release below.
  holder.Add<AutoReleaseRenderTexture>().SetKey(ModelSet(Record(7)));
  Pool::GetInstance().ReleaseRenderTextureSceneObject(key);
  EXPECT_EQ(Set(key), set.Get());
  holder.Destroy();
  Play(0.1f);
  EXPECT_FALSE(set);
  // The first place is free again, so the next set stands there and not further along.
  EXPECT_EQ(Set(ModelSet(Record(8)))->GetObject().Position().x, 10000);
}

TEST_F(ArtworkTest, TheSetAskedForLongestAgoGivesWay) {
  Pool::GetInstance().RTSMaxCount = 2;
  // Fixing the clock makes the order of requests depend on the hours given and not on how fast the
  // test runs.
  auto at = [](int hour, int id) {
    Clock::Fix(DateTime(2026, 5, 1, hour));
    return ModelSet(Record(id));
  };
  at(1, 1);
  at(1, 2);
  // Both places are taken by sets asked for at this same hour, so neither is older and the request
  // gets an empty key.
  EXPECT_EQ(at(1, 3), "") << "none was asked for before now";
  // Renews set 1, which leaves set 2 as the oldest.
  at(2, 1);
  // Set 3 takes over the place of set 2, the second one, at 20000.
  EXPECT_EQ(Set(at(3, 3))->GetObject().Position().x, 20000);
  EXPECT_TRUE(Set("1_"));
  EXPECT_FALSE(Set("2_"));
}

TEST_F(ArtworkTest, ASetThatWentWithItsSceneIsMadeAnew) {
  // Destroyed behind the pool's back, without a release. The pool has to notice that its entry is
  // dead and build the set again in the same place.
  Set(ModelSet(Record(7)))->GetObject().Destroy();
  Play(0.1f);
  EXPECT_EQ(Set(ModelSet(Record(7)))->GetObject().Position().x, 10000);
}

TEST_F(ArtworkTest, AProxyHearsSignalsInPlaceOfTheReceiver) {
  int hits = 0;
  auto& receiver = root.Add<SignalReceiver>();
  receiver.reactions.emplace_back().signal = "hit";
  receiver.ReactionTo("hit").Add([&] { ++hits; });
  root.Add<SignalReceiverProxy>();
  SignalListener::TellAll(root, "hit");
  SignalListener::TellAll(root, "other");
  EXPECT_FALSE(receiver.IsEnabled());
  // The proxy switches the receiver off and runs its reactions itself. If both listened, the count
  // would be 2; the signal without a reaction adds nothing.
  EXPECT_EQ(hits, 1);
}

TEST_F(ArtworkTest, SwitchesFollowTheEditionWhenTheirPieceIsShown) {
  using Edition = ProjectConfig::EVENT_TYPE;
  Object& piece = Object::Create("piece", &root);
  Object &camera = Object::Create("Camera", &piece), &lamp = Object::Create("lamp", &piece),
         &night = Object::Create("night", &piece), &day = Object::Create("day", &piece);
  // Gets no reference, so it has to find the child called "Camera" by itself.
  piece.Add<DisableHCamera>();
  // The null entry, like the one in TargetMeshes below, has to be skipped without keeping the next
  // from being switched.
  piece.Add<DisableHObject>().objs = {nullptr, lamp};
  auto& objects = piece.Add<SwitchGameObjectForR18OrNot>();
  objects.R18Only = {night};
  objects.NormalOnly = {day};
  auto& mesh = piece.Add<MeshRenderer>();
  auto& materials = piece.Add<SwitchMaterialForR18OrNot>();
  materials.TargetMeshes = {nullptr, mesh};
  // Lists of different length, so that the number of materials on the mesh tells which one was
  // applied.
  materials.R18Only.resize(2);
  materials.NormalOnly.resize(1);
  CorePorts::Current().hasClientInfo = [] { return true; };
  ClientConfig::Set(ClientConfigKey::ForBool::system_shadowMode, true);

  for (Edition edition : {Edition::NORMAL, Edition::ADULT}) {
    ProjectConfig::isAdult = edition;
    // The switches act when the piece is shown, so it is hidden and shown again after each change
    // of edition.
    piece.SetActive(false);
    piece.SetActive(true);
    const bool isGeneral = edition == Edition::NORMAL;
    for (const Object* object : {&camera, &lamp, &day}) EXPECT_EQ(object->IsActive(), isGeneral);
    EXPECT_NE(night.IsActive(), isGeneral);
    EXPECT_EQ(mesh.materials.size(), isGeneral ? 1u : 2u);
  }
}
}  // namespace
