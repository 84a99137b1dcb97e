// When this device showed each pop-up banner last.
#pragma once

#include <string>

struct BannerInformation;

namespace BannerShowings {
// What a banner is remembered by.
std::string KeyOf(const BannerInformation& banner);
bool WasToday(const BannerInformation& banner);
void Record(const BannerInformation& banner);
}  // namespace BannerShowings
