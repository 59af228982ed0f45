#include "protocol/irux_msg.h"

#include <new>

namespace client {

namespace {

// Of a control block, in front of its message; keeps the alignment of the heap.
constexpr size_t kFront = 32;

// Allocates the control block in front of the message. It is freed last, and frees the memory of
// both.
template <class T>
struct InFront {
  using value_type = T;
  char* message;

  explicit InFront(void* message) : message(static_cast<char*>(message)) {}
  template <class U>
  InFront(const InFront<U>& other) : message(other.message) {}
  T* allocate(size_t) {
    static_assert(sizeof(T) <= kFront && kFront % alignof(std::max_align_t) == 0);
    return reinterpret_cast<T*>(message - kFront);
  }
  void deallocate(T*, size_t) { RuxMessage::operator delete(message); }
  bool operator==(const InFront&) const = default;
};

}  // namespace

void* RuxMessage::operator new(size_t size) {
  return static_cast<char*>(::operator new(kFront + size)) + kFront;
}
void RuxMessage::operator delete(void* message) {
  ::operator delete(static_cast<char*>(message) - kFront);
}

Msg<IRuxMsg> RuxMessage::Share(RuxMessage* made) {
  return Msg<IRuxMsg>(
      made, [](RuxMessage* message) { message->~RuxMessage(); }, InFront<char>(made));
}

}  // namespace client
