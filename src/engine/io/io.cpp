#include "engine/io/io.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>

namespace engine {

Io::Io() : context_(std::make_unique<boost::asio::io_context>(1)) {
  App& app = App::Current();
  if (app.options.virtualTime) {
    app.AddTraffic([this] { return Settle(); });
  } else {
    thread_ = std::thread([this] {
      auto stay = boost::asio::make_work_guard(*context_);
      context_->run();
    });
  }
}

Io::~Io() {
  context_->stop();
  if (thread_.joinable()) thread_.join();
}

void Io::Post(std::function<void()> call) {
  boost::asio::post(*context_, std::move(call));
  posted_ = true;
}

// Asking the system costs more than an idle frame does. Traffic within the run begins with Post or
// with a transfer, which makes the frame settle again; only peers outside of it have to be polled.
bool Io::Settle() {
  constexpr int kFramesPerPoll = 64;
  bool isRepeated = std::exchange(frame_, Clock::Frame()) == Clock::Frame();
  if (!isRepeated && !posted_ && frame_ % kFramesPerPoll != 0) return false;
  posted_ = false;
  context_->restart();
  return context_->poll() != 0;
}

}  // namespace engine
