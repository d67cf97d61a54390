#pragma once
#include <cstddef>

size_t CountAllocations(); // with new, since the start
