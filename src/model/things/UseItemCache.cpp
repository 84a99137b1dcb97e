/*
 * Hands out one shared object, so what one caller fills in another reads.
 */
#include "model/things/UseItemCache.h"

#include "engine/Singleton.h"

UseItemCache& UseItemCache::instance() { return Singleton<UseItemCache>(); }
