// The characters and sounds that the game brings: its packed content and its tables, on a stage
// that can be looked at.
#pragma once

#include <string>
#include <string_view>

#include "engine/graphics/Window.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/sound/AudioMixer.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "masterdata/Table.h"
#include "model/ModelTest.h"

class DisplayTest : public ModelTest {
 protected:
  DisplayTest() {
    // A static local is set up by the first test of the process and then kept, so the packages are
    // opened once and stay open. The tables below are filled again for each test, as a test may
    // put other rows into them.
    static const auto packages = OpenPackages();
    for (std::string table :
         {"ConfigString", "ConfigDouble", "ConfigInt", "Card", "CharBase", "CharLines", "Radio"}) {
      Fill(table, *ReadFile("content/tables/" + table + ".json"));
    }
    root.Add<InterfaceRoot>();
    root.Add<Camera>();
    root.Add<Panel>().depth = -10;
  }

  // ASSERT_TRUE returns from the function around it, which a constructor does not allow, hence
  // this void helper. A failure leaves only Fill, and the caller goes on.
  static void Fill(const std::string& table, std::string json) {
    ASSERT_TRUE(TableFile::Fill(table + ".json", std::move(json))) << table;
  }

  // Sounds go on with the frames, and pictures get the time that they need.
  static void Play(float seconds) {
    // Time passes in whole frames and is rounded up: Play(0.02f) makes two steps, at 0 and at
    // 1/60, and so lasts 1/30 of a second.
    constexpr float kStep = 1 / 60.f;
    for (float passed = 0; passed < seconds; passed += kStep) {
      Texture::FinishAll();
      FrameLoop::Step(kStep);
      AudioMixer::Main().Skip(kStep);
    }
  }

  // Saves NAME.png in the folder "pictures" of the build.
  static void Show(const std::string& name) {
    Window window("", 1920, 1080);
    Painter::ShowOn(&window);
    // A step of no length draws the stage on the new window without moving any animation on. It
    // has to stand between ShowOn and Capture.
    FrameLoop::Step(0);
    WriteFile(BuiltInContent::Folder() + "/../../pictures/" + name + ".png",
              Painter::Capture().EncodePng());
    // The window dies with this function, so the painter must let go of it first.
    Painter::ShowOn(nullptr);
  }
  void SetBackground(std::string_view path) {
    Object& object = Object::Create("background", &root);
    object.SetSize({2400, 1080});
    object.Add<Picture>().SetTexture(LoadAsset<Texture>(path));
  }

  // Set up before the constructor's body runs, which already adds to it, and before the members of
  // derived fixtures that hang their objects on it.
  Object& root = Object::Create("root");

 private:
  static std::vector<std::shared_ptr<Package>> OpenPackages() {
    std::vector<std::shared_ptr<Package>> packages;
    const std::string folder = BuiltInContent::Folder() + "/../served/android/";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      // The folder ends in a slash, so what is left is the path below it, as in "figures/wenna".
      // Only a "filelist" at the top is passed over.
      std::string name = file.path().string().substr(folder.size());
      if (file.is_regular_file() && name != "filelist") {
        packages.push_back(Package::OpenFile(name, file.path().string()));
      }
    }
    return packages;
  }
};
