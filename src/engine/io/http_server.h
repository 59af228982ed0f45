#pragma once
// A loopback HTTP server for practice and tests. It can also simulate slow and broken answers.
//
//   HttpServer server([](const HttpServer::Request& request) -> HttpServer::Answer {
//     return {.body = "hello " + request.path};
//   });
//   Http::Send({.url = server.Url() + "/you"});
#include <functional>
#include <memory>
#include <string>

#include "engine/io/http.h"

namespace engine {

class HttpServer {
 public:
  struct Request {
    std::string method;
    std::string path;   // "/a b", without the query
    std::string query;  // as it was sent
    HttpHeaders headers;
    std::string body;
  };
  struct Answer {
    int status = 200;
    std::string body;
    HttpHeaders headers;
    double delay = 0;         // real seconds before the answer
    double pause = 0;         // real seconds between the halves of the body
    size_t cutAt = SIZE_MAX;  // closes the connection after this many bytes of the body
    bool never = false;       // nothing comes, and the connection stays open
    bool isUnpacked = false;  // by a cache on the way, which then doesn't know the length
  };
  using Handler = std::function<Answer(const Request&)>;

  explicit HttpServer(Handler handler);  // is called on the main thread
  ~HttpServer();                         // stops accepting connections
  HttpServer(const HttpServer&) = delete;

  std::string Url() const;  // "http://127.0.0.1:8080"

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace engine
