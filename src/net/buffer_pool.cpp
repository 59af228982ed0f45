/*
 * Lends out send buffers from a locked list and takes them back, so that a small message can reuse
 * the memory of an earlier one.
 */
#include "net/buffer_pool.h"

namespace client::BaseConnector {

namespace {
BodyWriter MakeBuffer(size_t size) {
  BodyWriter buffer;
  // Growing it and then clearing it leaves an empty buffer that has its room already.
  buffer.Add(size);
  buffer.Clear();
  return buffer;
}
}  // namespace

std::shared_ptr<BufferPool> BufferPool::Instance() {
  struct Holder {
    std::shared_ptr<BufferPool> pool = std::make_shared<BufferPool>();
  };
  return RunState<Holder>().pool;
}

BufferPool::BufferPool() {
  m_FreeBuffers.reserve(INITIAL_POOL_SIZE);
  for (size_t i = 0; i < INITIAL_POOL_SIZE; ++i) m_FreeBuffers.push_back(MakeBuffer(BUFFER_SIZE));
}

BodyWriter BufferPool::Checkout(size_t size) {
  if (size > BUFFER_SIZE) return MakeBuffer(size);
  {
    // Held only for the list, so that a new buffer is made outside the lock.
    std::lock_guard lock(cs_);
    if (!m_FreeBuffers.empty()) {
      BodyWriter buffer = std::move(m_FreeBuffers.back());
      m_FreeBuffers.pop_back();
      return buffer;
    }
  }
  return MakeBuffer(BUFFER_SIZE);
}

void BufferPool::Checkin(BodyWriter buffer) {
  // Must come before Clear, after which the size would be gone.
  if (buffer.Bytes().size() > BUFFER_SIZE) return;
  buffer.Clear();
  std::lock_guard lock(cs_);
  if (m_FreeBuffers.size() < INITIAL_POOL_SIZE) m_FreeBuffers.push_back(std::move(buffer));
}

}  // namespace client::BaseConnector
