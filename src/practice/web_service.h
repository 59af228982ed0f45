#pragma once
// A service of the operator's on the web. It can be made to answer badly:
//
//   server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 500; }, 2);
#include <functional>
#include <limits>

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
  std::vector<std::string> requested;  // the paths, in order

 protected:
  WebService();
  virtual HttpServer::Answer Answer(const HttpServer::Request& request) = 0;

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
