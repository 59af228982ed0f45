#pragma once
// Which named round the practice operator deals next, for slot machines of any generation. A dealer
// offers the names of the machine that a player opens, and takes a request at each paid spin.
//
//   NamedRounds::Current().Request("link");      in ./run: deal link

namespace client::practice {

class NamedRounds {
 public:
  static NamedRounds& Current() { return RunState<NamedRounds>(); }

  // Requests for rounds that are no longer offered are dropped.
  void Offer(std::vector<std::string> names);
  const std::vector<std::string>& Offered() const { return offered_; }

  // Requests are dealt in order. False for a name that is not offered.
  [[nodiscard]] bool Request(std::string_view name);
  std::optional<std::string> Take();
  bool HasRequests() const { return !requested_.empty(); }
  void ClearRequests() { requested_.clear(); }

 private:
  bool IsOffered(std::string_view name) const;

  std::vector<std::string> offered_;
  std::deque<std::string> requested_;
};

}  // namespace client::practice
