#pragma once
#include "core/TransformOffset.h"
