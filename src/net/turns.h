#pragma once

namespace client {

// For requests whose answers could be taken for one another's: one caller after the other.
class Turns {
 public:
  // Waits until the turn before has ended. This one lasts for as long as the caller keeps it.
  Task<std::shared_ptr<void>> Take() {
    co_await While([this] { return !current_.expired(); });
    const std::shared_ptr<void> turn = std::make_shared<int>();
    current_ = turn;
    co_return turn;
  }

 private:
  std::weak_ptr<void> current_;
};

}  // namespace client
