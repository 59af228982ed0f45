#pragma once
// How much of the heap is in use, for the soaks.
#include <malloc.h>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
inline size_t AllocatedBytes() { return __sanitizer_get_current_allocated_bytes(); }
#else
inline size_t AllocatedBytes() {
  struct mallinfo2 heap = mallinfo2();
  return heap.uordblks + heap.hblkhd;
}
#endif
