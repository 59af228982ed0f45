#pragma once

namespace client {

// The in-app log viewer. While it exists, the connections dump their messages.
class Reporter : public Component {
  COMPONENT(Reporter, Component)
 public:
  static constexpr size_t kMaxLines = 10000;
  std::deque<std::string> lines;  // the latest

 protected:
  void OnCreated() override;
};

}  // namespace client
