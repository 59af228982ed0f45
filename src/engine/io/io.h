#pragma once
// Where all sockets of a run are served: on one thread of its own or, under virtual time, at the
// beginning of each frame until nothing moves any more. So an answer over loopback is there a frame
// after its request, however busy the machine is, and a test repeats.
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

 private:
  std::unique_ptr<boost::asio::io_context> context_;
  std::thread thread_;
};

}  // namespace engine
