/*
 * Puts one character, copied from the "interface/character" template, through its set-ups and
 * checks what is then seen of it: a flat picture, a moving or still figure, a model, small figures
 * or an icon. Most tests take a card from the table or write one as JSON, start the set-up as a
 * routine and let frames pass with Play, since a big picture is not there at once. The others
 * cover speech, colours, skins, sorting and the figures kept for battle. Account and settings are
 * shared with the code under test, so they must be set before the call that reads them.
 */
#include "core/PackageForTests.h"
#include "core/settings/ClientConfig.h"
#include "engine/figures/Figure.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/cards/CardData.h"
#include "model/battle/Team.h"
#include "ui/display/DisplayTest.h"
#include "ui/display/character/MyUnitSprite.h"
#include "ui/display/character/SpineSkinHelper.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
// The row of the card table whose figure is "wenna". The tests also use 10102, whose figure is
// "omara".
constexpr int kWenna = 10101;

class MyUnitSpriteTest : public DisplayTest {
 protected:
  MyUnitSpriteTest() { she.GetObject().SetPosition({-300, 0, 0}); }

  MyUnitSprite& AddCharacter() {
    layout = LoadAsset<TemplateAsset>("interface/character");
    return *Object::Copy(layout->Original(), &root).Get<MyUnitSprite>();
  }
  static CardFace::CardPtr Card(int id) { return CardData::GetInstance().GetDataInfo(id); }
  // Makes a card that no table has. Fields that the JSON leaves out keep their defaults, so a test
  // names only what it is about.
  static CardFace::CardPtr Card(const std::string& json) { return Read<CardInformation>(json); }

  // Runs the routine on the character herself and gives it a few frames to finish. The callback
  // adds to ready, which is not reset here, so a test can count over several calls.
  void SetUpBig(const CardFace::CardPtr& card, int limit = 0) {
    she.StartRoutine(she.Setup_big(card, nullptr, false, [this] { ++ready; }, limit));
    Play(0.05f);
  }
  // The flat picture is asked first, so a figure behind it is not reported. "still" is a figure
  // that is shown with its time scale at 0. Models are not looked at and count as "none".
  std::string Form() const {
    if (she.texture->IsActive()) return "flat";
    if (!she.spineChar || !she.spineChar->IsActive()) return "none";
    return she.spineChar->Player()->At(0)->timeScale > 0 ? "moving" : "still";
  }

  // Must stand before she: members are set up in this order, and AddCharacter, which makes she,
  // writes to layout. The other way round, layout would be set up afterwards and lose the
  // template.
  std::shared_ptr<TemplateAsset> layout;
  MyUnitSprite& she = AddCharacter();
  int ready = 0;
};

TEST_F(MyUnitSpriteTest, ShowsTheFirstFormThatIsToBeHad) {
  const std::string figure = R"("tachieSpineBundle": "figures/wenna", "tachieSpineAsset": "wenna")";
  const std::string flat = R"("tachieBundle": "cardimage0", "tachieAsset": "wenna")";
  const std::string later = R"(, "tachieSpineUse_limit": 3)";
  const std::string lost =
      R"("tachieSpineBundle": "figures/wenna", "tachieSpineAsset": "nobody", )";
  // The number is the limit handed to Setup_big, to be weighed against the card's own 3. With 2
  // the flat picture is taken, with 3 the figure moves. A card without a flat picture shows its
  // figure at 2 as well, but frozen. A figure that cannot be loaded gives way to the flat picture,
  // and without one nothing is shown.
  const std::tuple<std::string, int, const char*> cases[] = {
      {figure, 0, "moving"},
      {figure + ", " + flat + later, 2, "flat"},
      {figure + ", " + flat + later, 3, "moving"},
      {figure + ", " + flat + later, MyUnitSprite::kNeverMoves, "flat"},
      {figure + later, 2, "still"},
      {figure + later, MyUnitSprite::kAlwaysMoves, "moving"},
      {lost + flat, 0, "flat"},
      {lost + R"("id": 1)", 0, "none"}};
  for (const auto& [card, limit, form] : cases) {
    // Without this, a case that shows nothing could be judged by the picture of the case before.
    she.Clear(true);
    ready = 0;
    SetUpBig(Card("{" + card + "}"), limit);
    EXPECT_EQ(Form(), form) << card << limit;
    // The callback tells of a picture that is there, so it stays away when none could be shown.
    EXPECT_EQ(ready, form == std::string("none") ? 0 : 1) << card << limit;
  }
}

TEST_F(MyUnitSpriteTest, AModelGivesWayToTheNextPictureAndToNone) {
  she.character3DRoot = Object::Create("models", &she.GetObject());
  const auto model = Card(R"({"bt3DBundle": "models", "bt3DAsset": "dinghy",
                              "tachieSpineUse_limit": 3})");
  SetUpBig(Card(kWenna));
  SetUpBig(model);
  EXPECT_TRUE(she.character3D);
  // The figure of the card before has gone, and Form() does not see models.
  EXPECT_EQ(Form(), "none");
  SetUpBig(Card(R"({"tachieBundle": "cardimage0", "tachieAsset": "wenna",
                    "tachieSpineUse_limit": 3})"));
  EXPECT_FALSE(she.character3D);
  EXPECT_EQ(Form(), "flat");
  SetUpBig(model);
  // Clearing takes the model away too, not just figures and flat pictures.
  she.Clear_big(true);
  EXPECT_FALSE(she.character3D);
}

TEST_F(MyUnitSpriteTest, KeepsAPictureThatIsThereAlready) {
  auto card = Card(R"({"tachieSpineBundle": "figures/wenna", "tachieSpineAsset": "wenna",
                       "tachieExtraPrefab": "interface/speech"})");
  SetUpBig(card);
  Figure* figure = she.spineChar.Get();
  // The same card again keeps the very same figure and does not call back a second time, so ready
  // stays at 1.
  SetUpBig(card);
  EXPECT_EQ(she.spineChar.Get(), figure);
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(figure->GetObject().ChildCount(), 1u) << "its effect is added once";

  // After a clear the same card must not be taken for one that is still shown, or nothing would
  // come back.
  she.Clear(false);
  SetUpBig(card);
  EXPECT_EQ(Form(), "moving");
  // Hiding her drops the figure, and showing her again does not bring it back without a new
  // set-up.
  she.SetActive(false);
  EXPECT_FALSE(she.spineChar);
  she.SetActive(true);
  SetUpBig(card);
  EXPECT_EQ(Form(), "moving");
}

TEST_F(MyUnitSpriteTest, AFigureMadeOnALiftedScreenComesDownWithIt) {
  // Read before the screen is lifted, as this is the order that the figure has to return to.
  const int authored = she.spineCharSortOrder;
  Object& below = Object::Create("below", &root);
  below.Add<Panel>().sortingOrder = 50;
  below.Add<UIViewFlow>();
  // Lifts her above the panel at 50. The figure is made only after that, so it has to take on the
  // raised order by itself.
  UIViewFlow::PutUIToTheTop(she.GetObject());
  SetUpBig(Card(kWenna));
  EXPECT_GT(she.spineChar->SortingOrder(), 50);
  // Once the flow is cleared, the same call no longer lifts her, and the figure that was made in
  // between goes back to the authored order without a new set-up.
  UIViewFlow::ClearViewFlow(false);
  UIViewFlow::PutUIToTheTop(she.GetObject());
  EXPECT_EQ(she.spineChar->SortingOrder(), authored);
}

TEST_F(MyUnitSpriteTest, TheLaterOfTwoSetupsWinsAndLeavesNobodyBehind) {
  // One that takes longer was asked for first.
  she.StartRoutine(she.Setup_big(Card(kWenna), nullptr, true, {}, 0));
  // Overtakes the set-up above. When that one is done loading it must notice that it is out of
  // date, and the single child shows that it added no figure.
  she.StartRoutine(she.Setup_big(Card(10102), nullptr, false, {}, 0));
  Play(0.2f);
  EXPECT_EQ(she.spineChar->GetObject().Name(), "omara");
  EXPECT_EQ(she.spineCharRoot->ChildCount(), 1u);

  she.StartRoutine(she.Setup_big(Card(kWenna), nullptr, true, {}, 0));
  // Clearing also calls off a set-up that is still under way, or "wenna" would appear after it.
  she.Clear(true);
  Play(0.2f);
  EXPECT_EQ(Form(), "none");

  // On the host that outlives her.
  StartRoutine(she.Setup_big(Card(kWenna), nullptr, true, {}, 0));
  she.GetObject().Destroy();
  log.clear();
  Play(0.1f);
  // The message is put together only on failure, when the log has an entry for front() to return.
  EXPECT_TRUE(log.empty()) << log.front();
}

TEST_F(MyUnitSpriteTest, ById) {
  auto setUp = [this](int id) {
    ready = 0;
    she.StartRoutine(she.Setup_big(id, nullptr, [this] { ++ready; }));
    Play(0.1f);
  };
  setUp(kWenna);
  // For a known card the callback comes twice, for an unknown id once. The unknown id also takes
  // away the figure that was there.
  EXPECT_EQ(ready, 2);
  EXPECT_EQ(Form(), "moving");
  setUp(77);
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(Form(), "none");
}

TEST_F(MyUnitSpriteTest, TellsOnceBothPictureAndCallerAreThere) {
  int told = 0;
  // The preset callback needs both the finished picture and SetupCallback_calling, in either
  // order. Round one reaches 1 with the picture. In round two the picture leaves it at 1, and the
  // caller makes it 2.
  for (bool callerFirst : {true, false}) {
    she.Clear(true);
    she.PresetBeforeSetup([&told] { ++told; });
    if (callerFirst) she.SetupCallback_calling();
    SetUpBig(Card(kWenna));
    if (!callerFirst) {
      EXPECT_EQ(told, 1);
      she.SetupCallback_calling();
    }
    EXPECT_EQ(told, callerFirst ? 1 : 2);
  }
}

TEST_F(MyUnitSpriteTest, TakesTheSkinOfThisEdition) {
  // Skins in the figure, the one asked for, the one worn. "normal_red" goes before "red", and so
  // does "a_normal_default", though "normal_x" does not. Then comes "red" itself, and if nothing
  // fits no skin is put on.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {R"({"red": {}, "normal_red": {}})", "red", "normal_red"},
      {R"({"normal_x": {}, "a_normal_default": {}, "red": {}})", "red", "a_normal_default"},
      {R"({"blue": {}, "red": {}})", "red", "red"},
      {R"({"blue": {}})", "red", "none"}};
  for (const auto& [skins, wanted, expected] : cases) {
    auto& figure = Object::Create("figure").Add<Figure>();
    // A single bone is enough here, since only the names of the skins count.
    figure.SetData(FigureData::Read(
        std::string(
            R"({"bones": [{"name": "all", "at": [0, 0]}], "parts": {}, "slots": [], "skins": )") +
        skins + "}"));
    ASSERT_TRUE(figure.Data());
    MyUnitSprite::SetSkinCheck(figure, wanted);
    const auto& worn = figure.Pose()->Skin();
    EXPECT_EQ(worn ? worn->Name() : "none", expected) << skins;
  }
}

TEST_F(MyUnitSpriteTest, SpeaksForAsLongAsItTakesToRead) {
  SetBackground("bg/room-far");
  SetUpBig(Card(kWenna));
  she.CV_TriggerSpeak(CVManager::Type::home);
  Play(0.5f);
  Show("character-speaks");
  Widget& bubble = *she.CVPopUpWidget;
  EXPECT_EQ(she.CVPopUpName->Text(), "Wenna");
  EXPECT_GT(she.CVPopUpMessage->Text().size(), 30u);
  EXPECT_EQ(she.spineChar->AnimationName(), "talk");
  EXPECT_FLOAT_EQ(bubble.Alpha(), 1);
  // The voice has ended by 2.5 seconds but the bubble stays, and by 8.5 it has gone. Its time is
  // thus not bound to the length of the voice.
  Play(2);
  EXPECT_FALSE(CVManager::IsSpeaking()) << "the voice is short";
  EXPECT_FLOAT_EQ(bubble.Alpha(), 1);
  Play(6);
  EXPECT_EQ(bubble.Alpha(), 0);
  EXPECT_EQ(she.spineChar->AnimationName(), "emo_wink");
  EXPECT_EQ(she.spineChar->Pose()->Skin()->Name(), "00");

  // A line that begins while the last bubble fades stands in full.
  she.CV_TriggerSpeak(CVManager::Type::home);
  Play(0.5f);
  // Taken while the bubble stands still, to be compared with where it stands after an interrupted
  // close.
  const Vec3 place = bubble.GetObject().Position();
  she.CV_Close(false);
  // Stops in the middle of the fade. What is left of it must not go on pulling at the alpha or the
  // place of the new bubble.
  Play(0.2f);
  she.CV_TriggerSpeak(CVManager::Type::home);
  Play(1);
  EXPECT_FLOAT_EQ(bubble.Alpha(), 1);
  EXPECT_EQ(bubble.GetObject().Position().y, place.y);

  she.CV_Close(false);
  Play(0.1f);
  // Closing at once overrides the gentle close begun before it: bubble and voice are gone without
  // another frame. The half second after it shows that the older fade does not bring the bubble
  // back.
  she.CV_Close(true);
  EXPECT_EQ(bubble.Alpha(), 0);
  EXPECT_FALSE(CVManager::IsSpeaking());
  Play(0.5f);
  EXPECT_EQ(bubble.Alpha(), 0);
}

TEST_F(MyUnitSpriteTest, FadesAndBecomesAShadow) {
  SetUpBig(Card(kWenna));
  Figure& figure = *she.spineChar;
  // The colour, the alpha to start from, the alpha to end at and the seconds between. The start is
  // applied at once, before any frame passes, and at 0.5 seconds the alpha is about 0.5.
  she.SetColor({0.5f, 0.5f, 0.5f}, 0, 1, 1);
  EXPECT_EQ(figure.color, (Color{0.5f, 0.5f, 0.5f, 0}));
  Play(0.5f);
  EXPECT_NEAR(figure.color.a, 0.5f, 0.05f);
  Play(0.6f);
  EXPECT_EQ(figure.color, (Color{0.5f, 0.5f, 0.5f, 1}));

  // Gives the two tags numbers of this test's own, and the card below carries both.
  Fill("ConfigInt", R"([{"key": "tag_npc", "content": 31}, {"key": "tag_Woman", "content": 5}])");
  she.SetCardTag(Card(R"({"tag": [31, 5]})").get());
  ClientConfig::Set("system_NPCFemaleEventShadowMode", true);
  // Tag and setting are picked up as frames pass, not by the calls themselves, so a step is needed
  // before looking.
  Play(0.02f);
  EXPECT_EQ(figure.color, (Color{0, 0, 0, 1}));
  EXPECT_EQ(figure.shader.look, Shader::Look::Outline);
  SetBackground("bg/room-far");
  Show("character-shadow");
  // This fade would take five seconds, yet two frames later the alpha is 0: a shadow takes the end
  // of the fade straight away.
  she.SetColor({}, 1, 0, 5);
  Play(0.02f);
  EXPECT_EQ(figure.color, (Color{0, 0, 0, 0})) << "who has left is not seen as a shadow either";

  she.SetCardTag(nullptr);
  Play(0.02f);
  // Without the tag the plain look and the colour that was last set come back, with the alpha at
  // the end of its fade.
  EXPECT_EQ(figure.color, (Color{1, 1, 1, 0}));
  EXPECT_EQ(figure.shader.look, Shader::Look::Plain);
}

TEST_F(MyUnitSpriteTest, SmallFiguresStandInForThoseThatAreLost) {
  auto place = [this](const char* name) { return Ref(Object::Create(name, &she.GetObject())); };
  // Each kind gets a place of its own, so that the children counted below are battle figures
  // alone.
  she.spineBattleCharRoot = place("battle");
  she.spineMapCharRoot = place("map");
  she.spineBattleCharGO = she.spineMapCharGO = she.spineCharGO;

  // Small figures are there as soon as the call returns, so no frames have to pass before the
  // check.
  she.Setup_btChar_spine(Card(kWenna), nullptr);
  EXPECT_EQ(she.spineBattleChar->GetObject().Name(), "wenna");
  she.TriggerWoundAnimation();
  EXPECT_EQ(she.spineBattleChar->AnimationName(), "hurt");
  // Long enough for "hurt" to end and hand over to "idle".
  Play(1);
  EXPECT_EQ(she.spineBattleChar->AnimationName(), "idle");

  auto lost = Card(R"({"btSpineBundle": "figures/wenna", "btSpineAsset": "nobody",
                       "btSpineScale": 0.5, "mapSpineBundle": "figures/wenna"})");
  she.Setup_btChar_spine(lost, nullptr);
  she.Setup_mapChar_spine(lost, nullptr);
  // Lets frames pass so that "wenna" from the set-up before is gone when the children are counted.
  Play(0.02f);
  EXPECT_EQ(she.spineBattleCharRoot->ChildCount(), 1u);
  EXPECT_EQ(she.spineBattleChar->GetObject().Name(), "nobody");
  EXPECT_EQ(she.spineBattleChar->GetObject().Scale().x, 0.5f);
  EXPECT_EQ(she.spineBattleChar->Data(), LoadAsset<FigureData>("figures/purse_gull/purse_gull"));
  EXPECT_EQ(she.spineMapChar->Data(), she.spineBattleChar->Data());
  EXPECT_EQ(Logged("Load BattleSD failed, use default BattleSD."), 1);
  EXPECT_EQ(Logged("Load MapSD failed, use default MapSD."), 1);
}

TEST_F(MyUnitSpriteTest, KeepsTheFiguresOfTheTeamsForTheNextBattle) {
  account.myCards =
      ReadList<::Card>(R"([{"assetID": "a", "id": 10101}, {"assetID": "b", "id": 10102}])");
  // The team holds asset "b", which is card 10102 and so "omara", and an empty place that has to
  // be skipped. "wenna" is owned but in no team, so she is not prepared.
  account.myTeams = ReadList<Team>(R"([{"member": ["b", ""]}])");
  auto isLoaded = [](const char* name) {
    // What nobody keeps is read anew, with another picture.
    std::weak_ptr<FigureData> figure =
        LoadAsset<FigureData>(std::string("figures/") + name + "/" + name);
    return !figure.expired();
  };
  MyUnitSprite::PreloadBtChar_team();
  EXPECT_FALSE(isLoaded("wenna"));
  EXPECT_TRUE(isLoaded("omara"));
  CorePorts::Current().dropPreparedFigures();
  EXPECT_FALSE(isLoaded("omara"));
}

TEST_F(MyUnitSpriteTest, AnIconWithoutAnAtlasOfItsOwnUsesTheAuthoredOne) {
  auto& icon = Object::Create("icon", &root).Add<Sprite>();
  // Set before the first set-up, which swaps the atlas for that of the card. The icon "#default"
  // has to find its way back to this one.
  icon.SetAtlas(LoadAsset<Atlas>("interface/parts"));
  she.sprite = icon;
  she.Setup_small(Card(kWenna), nullptr);
  EXPECT_EQ(icon.GetAtlas(), LoadAsset<Atlas>("portraits/faces"));
  EXPECT_TRUE(icon.IsValid());
  she.Setup_small("#default", "badge");
  EXPECT_EQ(icon.GetAtlas(), LoadAsset<Atlas>("interface/parts"));
  EXPECT_TRUE(icon.IsValid());
  she.Clear_small();
  EXPECT_FALSE(icon.IsValid());
}

// The player's own character has a figure for each gender, dressed in a face and hair.
TEST_F(MyUnitSpriteTest, ThePlayersOwnCharacterChangesInPlace) {
  // Both genders get the same data, so the object's name is what tells them apart.
  const std::string figure = R"({"bones": [{"name": "all", "at": [0, 0]}], "parts": {}, "slots": [],
      "skins": {"face1": {}, "hair1": {}, "1": {}}, "animations": {"idle": {"length": 1}}})";
  const std::string png = Pixels(1, 1).EncodePng();
  // Held until the end of the test, as the second set-up loads from it again.
  auto package = Package::OpenBytes("figures/captain", MakePackage({{"figure/her.json", figure},
                                                                    {"figure/her.png", png},
                                                                    {"figure/him.json", figure},
                                                                    {"figure/him.png", png}}));
  // The asset names both figures around a "#": gender 0 takes "her", gender 1 takes "him".
  auto card = Card(R"({"isMain": true, "isUsedSkin": true, "tachieSpineBundle": "figures/captain",
                       "tachieSpineAsset": "her#him"})");
  account.myProfile = Read<UserInfo>(R"({"gender": 1, "hairID": 1, "faceID": 2})");
  SetUpBig(card);
  ASSERT_TRUE(she.spineChar);
  EXPECT_EQ(she.spineChar->GetObject().Name(), "him");
  EXPECT_EQ(she.spineChar->Pose()->Skin()->Name(), "Custom");
  EXPECT_TRUE(she.IsSameCard(0, card, nullptr));
  // A refresh changes the look of the figure that is there, so it is possible only for the gender
  // already shown.
  EXPECT_TRUE(she.CanRefreshSpine(Gender::MALE));
  EXPECT_FALSE(she.CanRefreshSpine(Gender::FEMALE));
  EXPECT_TRUE(she.RefreshSpine(3, 1));

  account.myProfile = Read<UserInfo>(R"({"gender": 0, "hairID": 1, "faceID": 2})");
  // The card is the same, but the player's gender has changed. If this still counted as the same
  // card, the set-up below would keep "him".
  EXPECT_FALSE(she.IsSameCard(0, card, nullptr));
  SetUpBig(card);
  EXPECT_EQ(she.spineChar->GetObject().Name(), "her");
}
}  // namespace
