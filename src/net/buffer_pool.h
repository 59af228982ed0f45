#pragma once
// Buffers for what is being sent, shared by all connections of the run. From any thread.

#include "protocol/stream_helper.h"

namespace client::BaseConnector {

class BufferPool {
 public:
  static constexpr size_t INITIAL_POOL_SIZE = 512;
  static constexpr size_t BUFFER_SIZE = 1024;

  // Shared, because a connection may outlive the run's state.
  static std::shared_ptr<BufferPool> Instance();
  BufferPool();

  // Empty, with room for that many bytes and at least for BUFFER_SIZE.
  BodyWriter Checkout(size_t size);
  // Larger buffers, and more than the pool began with, are not kept.
  void Checkin(BodyWriter buffer);

 private:
  std::mutex cs_;
  std::vector<BodyWriter> m_FreeBuffers;
};

}  // namespace client::BaseConnector
