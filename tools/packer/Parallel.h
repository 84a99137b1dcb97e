// Runs work(0) to work(count - 1) on all processors and rethrows the first failure.
#pragma once

#include <cstddef>
#include <functional>

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work);
