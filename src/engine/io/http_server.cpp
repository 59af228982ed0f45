/*
 * Accepts connections on a loopback port, reads one request from each and sends back what a
 * handler returns, which may come late, in halves, cut short or not at all. Connections are read
 * and written on the I/O loop, while the handler runs on the main thread. A request therefore goes
 * from Accept over App::Post to State::Answer, and its answer returns through the queue in
 * Connection. State and Connection are shared, because pending socket operations can outlive the
 * HttpServer.
 */
#include "engine/io/http_server.h"

#include <fmt/format.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/status.hpp>
#include <boost/beast/http/string_body.hpp>

#include "engine/io/io.h"
#include "engine/text/text.h"

namespace engine {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;

namespace {

std::string Unescape(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    // An escape takes three characters: "%20" gives one space, and i skips the two digits. A "%"
    // of which ParseHex makes no number is kept as it stands.
    auto code = text[i] == '%' ? text::ParseHex(text.substr(i + 1, 2)) : std::nullopt;
    plain += code ? static_cast<char>(*code) : text[i];
    if (code) i += 2;
  }
  return plain;
}

// One request and its answer. All socket operations run on the I/O loop.
struct Connection : std::enable_shared_from_this<Connection> {
  Connection(Io& io, tcp::socket socket) : io(io), socket(std::move(socket)) {
    // 64 << 20 is 67,108,864 bytes. A larger body makes async_read fail, so the handler isn't
    // called for it.
    parser.body_limit(64 << 20);
  }

  Io& io;
  tcp::socket socket;
  boost::beast::flat_buffer buffer;
  http::request_parser<http::string_body> parser;
  // Touched on the I/O loop only. An empty string marks the end of the answer, which is why Send
  // drops empty pieces.
  std::deque<std::string> leaving;

  void Send(std::string_view bytes) {
    if (!bytes.empty()) Add(std::string(bytes));
  }
  void End() { Add(""); }

 private:
  void Add(std::string bytes) {
    io.Post([self = shared_from_this(), bytes = std::move(bytes)] {
      self->leaving.push_back(bytes);
      // With more than one piece queued, the front has already had its turn to start, and its
      // completion goes on from there. Two writes must not overlap on one socket.
      if (self->leaving.size() == 1) self->WriteNext();
    });
  }
  void WriteNext() {
    if (leaving.empty()) return;
    if (leaving.front().empty()) {
      Error ignored;
      socket.shutdown(tcp::socket::shutdown_both, ignored);
      socket.close(ignored);
      return;
    }
    // The buffer only refers to the front string, so the string stays queued until the write is
    // done. Adding behind it doesn't move it in a deque.
    asio::async_write(socket, asio::buffer(leaving.front()),
                      [self = shared_from_this()](const Error& error, size_t) {
                        self->leaving.pop_front();
                        if (!error) self->WriteNext();
                      });
  }
};

HttpServer::Request Read(const http::request<http::string_body>& message) {
  HttpServer::Request request{.method = message.method_string(), .body = message.body()};
  std::string_view target = message.target();
  // Split before unescaping, so that an escaped "%3F" stays in the path. For "/a%20b?x=1" end is
  // 6, the path "/a b" and the query "x=1".
  size_t end = std::min(target.find('?'), target.size());
  request.path = Unescape(target.substr(0, end));
  if (end < target.size()) request.query = target.substr(end + 1);
  for (auto& field : message) request.headers.emplace_back(field.name_string(), field.value());
  return request;
}

// Takes its arguments by value, since they and the view of the body must last across the waits.
Routine SendAnswer(std::shared_ptr<Connection> to, HttpServer::Answer answer, bool withBody) {
  if (answer.delay > 0) co_await RealSeconds(answer.delay);
  std::string head = fmt::format(
      "HTTP/1.1 {} {}\r\nConnection: close\r\n", answer.status,
      std::string_view(http::obsolete_reason(static_cast<http::status>(answer.status))));
  // Counts the whole body, even for HEAD or a cut one: with 10 bytes and a cutAt of 4 the client
  // is promised 10, gets 4 and sees the connection close.
  if (!answer.isUnpacked) head += fmt::format("Content-Length: {}\r\n", answer.body.size());
  for (auto& [name, value] : answer.headers) head += fmt::format("{}: {}\r\n", name, value);
  to->Send(head + "\r\n");

  std::string_view body = withBody ? std::string_view(answer.body) : std::string_view();
  body = body.substr(0, answer.cutAt);
  if (answer.pause > 0) {
    to->Send(body.substr(0, body.size() / 2));
    body.remove_prefix(body.size() / 2);
    co_await RealSeconds(answer.pause);
  }
  to->Send(body);
  to->End();
}

}  // namespace

struct HttpServer::State : std::enable_shared_from_this<State> {
  App& app = App::Current();
  Io& io = RunState<Io>();
  tcp::acceptor acceptor{io.Context()};
  Handler handler;                                  // main thread only; empty once closed
  std::vector<std::shared_ptr<Connection>> silent;  // main thread only

  void Accept() {
    acceptor.async_accept([self = shared_from_this()](const Error& error, tcp::socket socket) {
      if (error) return;  // closed
      self->Accept();
      auto connection = std::make_shared<Connection>(self->io, std::move(socket));
      http::async_read(connection->socket, connection->buffer, connection->parser,
                       [self, connection](const Error& error, size_t) {
                         if (!error)
                           self->app.Post([self, connection] { self->Answer(connection); });
                       });
    });
  }

  void Answer(const std::shared_ptr<Connection>& to) {
    // The server may have been destroyed since the request was posted.
    if (!handler) return;
    Request request = Read(to->parser.get());
    HttpServer::Answer answer = handler(request);
    if (answer.never)
      silent.push_back(to);
    else
      Forget(SendAnswer(to, std::move(answer), request.method != "HEAD"));
  }
};

HttpServer::HttpServer(Handler handler) : state_(std::make_shared<State>()) {
  state_->handler = std::move(handler);
  tcp::acceptor& acceptor = state_->acceptor;
  acceptor.open(tcp::v4());
  // Port 0 lets the system choose a free one, which Url reads back.
  acceptor.bind({asio::ip::address_v4::loopback(), 0});
  acceptor.listen();
  state_->Accept();
}

HttpServer::~HttpServer() {
  state_->handler = {};
  state_->silent.clear();
  // The pending accept holds the State. Closing on the I/O loop ends it with an error, and the
  // State can go.
  state_->io.Post([state = state_] { state->acceptor.close(); });
}

std::string HttpServer::Url() const {
  return fmt::format("http://127.0.0.1:{}", state_->acceptor.local_endpoint().port());
}

}  // namespace engine
