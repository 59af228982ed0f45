#pragma once
// Where all sockets of a run are served: on one thread of its own or, under virtual time, at the
// beginning of each frame until nothing moves any more. So an answer over loopback is there a frame
// after its request, however busy the machine is, and a test repeats. Peers outside of the run are
// heard within some frames.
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
  // Runs the call where the sockets are served. Thread-safe.
  void Post(std::function<void()> call);

 private:
  bool Settle();

  std::unique_ptr<boost::asio::io_context> context_;
  std::thread thread_;
  std::atomic<bool> posted_ = false;
  int64_t frame_ = -1;  // of the last Settle
};

}  // namespace engine
