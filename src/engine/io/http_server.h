#pragma once
// An HTTP server on this machine, for practice and tests. It can be a bad one as well.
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
    double delay = 0;         // real seconds before it
    double pause = 0;         // and between the halves of its body
    size_t cutAt = SIZE_MAX;  // after that much of the body the connection ends
    bool never = false;       // nothing comes, and the connection stays open
  };
  using Handler = std::function<Answer(const Request&)>;

  explicit HttpServer(Handler handler);  // is called on the main thread
  ~HttpServer();                         // nobody can connect from here on
  HttpServer(const HttpServer&) = delete;

  std::string Url() const;  // "http://127.0.0.1:8080"

 private:
  struct State;
  std::shared_ptr<State> state_;
};

}  // namespace engine
