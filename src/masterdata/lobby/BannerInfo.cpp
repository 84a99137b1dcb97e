/*
 * Shows a banner as a copied object or in a picture, and names whatever shows it after the
 * banner's bundle, asset and address. That name is the only record of what is on display: the next
 * call compares it to decide whether to keep or replace. Renaming such an object elsewhere
 * therefore makes the banner load again.
 */
#include "masterdata/lobby/BannerInfo.h"

#include "core/files/DownloadImgManager.h"
#include "core/files/FileManager.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/LangMaintainData.h"
#include "core/texts/ReplaceAll.h"
#include "engine/objects/Object.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/widgets/Picture.h"

namespace {
// Whatever shows the banner is named so, and is known by that.
std::string MarkOf(const BannerInfo& banner) {
  const std::string name = banner.bannerBundle + "_" + banner.bannerAsset;
  // Bundle "a", asset "b" and address "x/y" give "a_b_x_y".
  return banner.bannerURL.empty() ? name : name + "_" + ReplaceAll(banner.bannerURL, "/", "_");
}

std::string InPlayersLanguage(const std::string& name) {
  return ReplaceAll(name, ProjectConfig::KeyWord::LANGUAGE, LangMaintainData::GetLangTag());
}
}  // namespace

Object* BannerInfo::SetBanner(Object* parent, Object* ui, Picture* texture) const {
  if (!bannerIsTexture && bannerURL.empty()) {
    // Empties the picture, so that an earlier banner does not stay beside the object.
    if (texture) texture->SetTexture(nullptr);
    return SetPrefab(parent, ui);
  }
  // The banner is a picture now, so the object of an earlier one goes; the null answer tells the
  // caller to forget it.
  if (ui) ui->Destroy();
  SetTexture(texture);
  return nullptr;
}

void BannerInfo::SetTexture(Picture* texture) const {
  if (!texture) return;
  Object& object = texture->GetObject();
  // The name alone is not enough: a picture that is named but still has no texture tries again.
  if (object.Name() == MarkOf(*this) && texture->GetTexture()) return;
  object.SetName(MarkOf(*this));
  texture->SetTexture(GetTexture());
  // The package comes first, and the address is used only when that gave no texture.
  if (texture->GetTexture() || bannerURL.empty()) return;
  DownloadImgManager::GetInstance().DownloadImg(bannerURL, texture, nullptr, true);
}

std::shared_ptr<Texture> BannerInfo::GetTexture() const {
  if (bannerBundle.empty()) return nullptr;
  return FileManager::LoadTexture(InPlayersLanguage(bannerBundle), InPlayersLanguage(bannerAsset));
}

Object* BannerInfo::SetPrefab(Object* parent, Object* ui) const {
  if (ui && ui->Name() == MarkOf(*this)) return ui;
  // The old object is given up before the checks below, so when they fail no banner object
  // remains.
  if (ui) ui->Destroy();
  if (bannerBundle.empty() || bannerAsset.empty() || !parent) return nullptr;
  const auto prefab = FileManager::LoadPrefab(bannerBundle, bannerAsset);
  if (!prefab) return nullptr;
  Object& banner =
      Object::Copy(prefab->Original(), {parent, Object::CopyOptions::Active::Yes, true});
  banner.SetName(MarkOf(*this));
  return &banner;
}
