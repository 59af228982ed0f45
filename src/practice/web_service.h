#pragma once
// A service of the operator's on the web. It can be made to answer badly:
//
//   server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 500; }, 2);

#include "engine/io/http_server.h"

namespace client::practice {

class WebService {
 public:
  virtual ~WebService() = default;
  std::string Url() const { return server_.Url(); }

  using Disturbance = std::function<void(HttpServer::Answer&)>;
  // Addresses with that ending, for so many times.
  void Disturb(std::string ending, Disturbance how, int times = std::numeric_limits<int>::max());
  void DisturbNothing() { disturbed_.clear(); }
  std::vector<std::string> requested;  // the latest paths, in order

 protected:
  WebService();
  virtual HttpServer::Answer Answer(const HttpServer::Request& request) = 0;

  // Adds to a list that is kept for inspection. A long session drops its oldest entries.
  template <class T>
  static void Record(std::vector<T>& list, T entry) {
    constexpr size_t kKept = 500;
    if (list.size() == 2 * kKept) list.erase(list.begin(), list.begin() + kKept);
    list.push_back(std::move(entry));
  }

 private:
  struct Disturbed {
    std::string ending;
    Disturbance how;
    int times;
  };
  std::vector<Disturbed> disturbed_;
  HttpServer server_;
};

}  // namespace client::practice
