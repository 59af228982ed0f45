#pragma once
// The I/O loop for all sockets of a run. It has its own thread or, under virtual time, runs at the
// start of each frame until it is idle. An answer over loopback therefore arrives one frame after
// its request however busy the machine is, which makes tests repeatable. External peers are polled
// every few frames.
#include <atomic>
#include <functional>
#include <memory>
#include <thread>

namespace boost::asio {
class io_context;
}

namespace engine {

class Io {
 public:
  Io();
  ~Io();

  boost::asio::io_context& Context() { return *context_; }
  bool HasThread() const { return thread_.joinable(); }
  // Runs the call on the I/O loop. Thread-safe.
  void Post(std::function<void()> call);

 private:
  bool Settle();

  std::unique_ptr<boost::asio::io_context> context_;
  std::thread thread_;
  std::atomic<bool> posted_ = false;
  int64_t frame_ = -1;  // of the last Settle
};

}  // namespace engine
