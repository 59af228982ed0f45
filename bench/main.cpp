/*
 * Holds the main of the benchmarks and replaces the global operator new, so that heap allocations
 * can be counted.
 */
#include <benchmark/benchmark.h>

#include "bench/allocations.h"

namespace {
std::atomic<size_t> allocations;
}

size_t AllocationCount() { return allocations; }

void* operator new(size_t size) {
  // Relaxed suffices, as the count orders no other memory.
  allocations.fetch_add(1, std::memory_order_relaxed);
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

BENCHMARK_MAIN();
