/*
 * Hands out the one shared UseItemCache, held by the Singleton template.
 */
#include "model/UseItemCache.h"

#include "engine/Singleton.h"

UseItemCache& UseItemCache::instance() { return Singleton<UseItemCache>(); }
