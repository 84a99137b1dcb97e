#include "Templates.h"

#include "engine/values/Json.h"

void CheckTemplate(const std::filesystem::path&, const Json&) {}
