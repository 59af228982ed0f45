#pragma once
#include <cstddef>

// How often this program has taken memory from the heap.
size_t AllocationCount();
