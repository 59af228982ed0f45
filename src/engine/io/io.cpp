#include "engine/io/io.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>

namespace engine {

Io::Io() : context_(std::make_unique<boost::asio::io_context>(1)) {
  App& app = App::Current();
  if (app.options.virtualTime) {
    app.AddTraffic([this] {
      context_->restart();
      return context_->poll() != 0;
    });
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

}  // namespace engine
