// The background and the logo of an area, each placed as its record says.
#pragma once

#include <string>

class Picture;
struct AreaInformation;

// Either picture may be missing; one without a texture hides.
void ShowAreaPictures(const AreaInformation& area, Picture* background, Picture* logo,
                      const std::string& defaultBackground = {});
