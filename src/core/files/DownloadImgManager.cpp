/*
 * Brings a picture by its address to a widget without holding up the frame. DownloadImg starts the
 * routine Download, which fills in the address, notes it in `wanted_` and takes the picture from
 * memory, from the device or from the web, in this order. Fetch leaves reading, decoding and
 * writing to BesideTheFrame. Show sets the picture only while `wanted_` still holds the same
 * address for that widget; a later request overwrites the entry, so an earlier one no longer sets
 * its picture.
 */
#include "core/files/DownloadImgManager.h"

#include <SDL_thread.h>

#include <chrono>
#include <future>

#include "core/Ports.h"
#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangEmptyRedirectData.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/files/Files.h"
#include "engine/graphics/PictureHeader.h"
#include "engine/graphics/Texture.h"
#include "engine/loop/BesideFrame.h"
#include "engine/objects/Object.h"
#include "engine/web/WebRequest.h"
#include "engine/widgets/Picture.h"

namespace {
using KeyWord = ProjectConfig::KeyWord;

std::string FillIn(std::string address) {
  bool isAdult = ProjectConfig::isAdult == ProjectConfig::EVENT_TYPE::ADULT;
  address = ReplaceAll(std::move(address), KeyWord::LANGUAGE, LangMaintainData::GetLangTag());
  address = ReplaceAll(std::move(address), KeyWord::CDN, CorePorts::Current().contentDomain());
  // For adults the mark vanishes, for others it becomes a suffix: "a[normal].png" turns into
  // "a.png" or "a_normal.png".
  return ReplaceAll(std::move(address), KeyWord::EVENT_TYPE_NORMAL, isAdult ? "" : "_normal");
}

// The same in every run: the file stays under this name.
std::string FileOf(std::string_view address) {
  // This is 32-bit FNV-1a, with its usual start and factor. The result is written as a signed
  // number, so some names begin with a minus; changing either step would leave the kept files
  // unfound.
  uint32_t hash = 2166136261;
  for (unsigned char c : address) hash = (hash ^ c) * 16777619;
  return DownloadImgManager::bannerDirectory() + std::to_string(static_cast<int32_t>(hash));
}

// Reading and decoding a large picture would take several frames.
class BesideTheFrame : public Waiter {
 public:
  using Result = std::shared_ptr<Texture>;
  explicit BesideTheFrame(std::function<Result()> work)
      : result_(BesideFrame::Do([work = std::move(work)] {
          Result result = work();
          // The picture library keeps its errors by thread, and this one ends here.
          if (!BesideFrame::isAtOnce) SDL_TLSCleanup();
          return result;
        })) {}
  // A future yields its result once, so call this a single time and after the co_await; earlier it
  // would block the frame.
  Result Take() { return result_.get(); }

 private:
  bool IsOver() override {
    return result_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  }
  BesideFrame running_;
  std::future<Result> result_;
};

// What is damaged is no picture, and is never kept. No digest vouches for these files, so they are
// PNG or JPEG, and no larger than a screen has use for.
std::shared_ptr<Texture> Decode(const std::string& bytes) {
  constexpr int kLargestSide = 4096;
  std::optional<PictureHeader> header = PictureHeader::Read(bytes);
  // The header gives the measurements before Pixels::Decode takes memory for the whole picture.
  if (!header || !header->Fits(kLargestSide)) return nullptr;
  std::optional<Pixels> pixels = Pixels::Decode(bytes);
  return pixels ? Texture::FromPixels(std::move(*pixels), AssetFile(bytes)) : nullptr;
}

std::shared_ptr<Texture> ReadKept(const std::string& file) {
  std::optional<std::string> bytes = ReadFile(file);
  if (!bytes) return nullptr;
  std::shared_ptr<Texture> texture = Decode(*bytes);
  // A damaged file would be read in vain at later requests too. Fetch takes the null as a sign to
  // ask the web.
  if (!texture) RemoveFile(file);
  return texture;
}

std::shared_ptr<Texture> Keep(const std::string& file, const std::string& bytes) {
  std::shared_ptr<Texture> texture = Decode(bytes);
  if (!texture) return nullptr;
  try {
    WriteFile(file, bytes);
  } catch (const std::runtime_error&) {
    // On a full disk the picture is shown all the same.
  }
  return texture;
}
}  // namespace

DownloadImgManager& DownloadImgManager::GetInstance() { return Singleton<DownloadImgManager>(); }

std::string DownloadImgManager::bannerDirectory() { return PersistentFolder() + "/banner/"; }

void DownloadImgManager::DownloadImg(std::string_view address, Picture* widget,
                                     Object* loadingSprite, bool needCache) {
  if (address.empty() || !widget) return;
  // The bare pointers become Refs here, since the widget or the sprite may be gone before the
  // picture comes.
  CoRoutineHub::GetInstance().StartRoutine(
      Download({std::string(address), widget, loadingSprite, needCache}));
}

bool DownloadImgManager::IsDownloading(const Picture* widget) const {
  return widget && wanted_.contains(widget->InstanceID());
}

Routine DownloadImgManager::Download(Request request) {
  std::string address = FillIn(request.address);
  // Taken now, because the id is still needed to clear `wanted_` when the widget itself is gone.
  uint64_t widgetID = request.widget.InstanceID();
  GetInstance().wanted_[widgetID] = address;
  if (!request.widget->IsActive()) request.widget->SetActive(true);
  if (request.loadingSprite) request.loadingSprite->SetActive(true);

  auto texture = std::make_shared<std::shared_ptr<Texture>>(GetInstance().Remembered(address));
  if (!*texture) co_await Fetch(address, texture);
  co_await NextFrame();

  // `request.address` still has its placeholders, unlike `address`. The second try gets a tag in
  // place of the language one, finds no such placeholder left, and so the recursion ends after one
  // step.
  bool triesOtherLanguage =
      !*texture && request.address.find(KeyWord::LANGUAGE) != std::string::npos;
  if (triesOtherLanguage && request.widget && GetInstance().IsWanted(widgetID, address)) {
    std::string tag =
        LangEmptyRedirectData::GetLangEmptyRedirectTag(LangMaintainData::GetLangTag());
    request.address = ReplaceAll(std::move(request.address), KeyWord::LANGUAGE, tag);
    co_return co_await Download(std::move(request));
  }
  if (request.loadingSprite) request.loadingSprite->SetActive(false);
  // Filed under the filled-in address: a picture found by the second try is remembered under that
  // language's address, not under the first.
  if (*texture && request.needCache) GetInstance().banner_[address] = *texture;
  GetInstance().Show(request.widget, widgetID, address, *texture);
}

Routine DownloadImgManager::Fetch(std::string address,
                                  std::shared_ptr<std::shared_ptr<Texture>> texture) {
  std::string file = FileOf(address);
  BesideTheFrame kept([file] { return ReadKept(file); });
  co_await kept;
  *texture = kept.Take();
  if (*texture) co_return;

  WebRequest request = WebRequest::Get(address);
  request.Send();
  co_await Until([&request] { return request.IsDone(); });
  if (request.Succeeded()) {
    BesideTheFrame made([file, bytes = request.TakeBody()] { return Keep(file, bytes); });
    co_await made;
    *texture = made.Take();
  }
  if (!*texture) LogWarning("download failed: " + address);
}

std::shared_ptr<Texture> DownloadImgManager::Remembered(const std::string& address) const {
  auto found = banner_.find(address);
  return found == banner_.end() ? nullptr : found->second;
}

// Only the latest wish counts: a widget may have been given another picture meanwhile.
bool DownloadImgManager::IsWanted(uint64_t widgetID, const std::string& address) const {
  auto wanted = wanted_.find(widgetID);
  return wanted != wanted_.end() && wanted->second == address;
}

void DownloadImgManager::Show(Ref<Picture> widget, uint64_t widgetID, const std::string& address,
                              std::shared_ptr<Texture> texture) {
  if (!IsWanted(widgetID, address)) return;
  // Cleared before the tests below, so IsDownloading turns false also when there is no picture or
  // no widget any more.
  wanted_.erase(widgetID);
  if (!widget || !texture) return;
  widget->SetTexture(std::move(texture));
  // The object is named after the last part: "banner/summer.png" gives "summer.png". Without a
  // slash, npos + 1 is 0 and the whole address is used.
  widget->GetObject().SetName(address.substr(address.rfind('/') + 1));
}
