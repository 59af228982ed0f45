/*
 * Tests the HTTP client against a small socket server written here, so that its requests can be
 * checked byte by byte and broken answers can be sent at will. Server accepts connections on its
 * own thread and passes the request text to a handler, whose returned string goes out unchanged as
 * the answer. HttpTest::Get sends a request, lets the app run until the call is done and returns
 * the result. Further tests cover file addresses, a server that shares the engine's own io
 * context, and the thread on which answers arrive.
 */
#include "engine/io/http.h"

#include <netinet/in.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>

#include "engine/io/files.h"
#include "engine/io/io.h"
#include "test_app.h"

namespace engine {
namespace {

// A server on a thread of its own, as a real one is: it answers each connection once. An empty
// answer keeps the connection open and silent, and so does every answer if it falls silent.
class Server {
 public:
  using Handler = std::function<std::string(const std::string& request)>;

  explicit Server(Handler handler, SSL_CTX* tls = nullptr, bool fallsSilent = false)
      : handler_(std::move(handler)),
        tls_(tls),
        fallsSilent_(fallsSilent),
        listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    // The port is left at zero, so the system picks a free one. getsockname reads it back below,
    // and Url builds addresses from it.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    // Once listen has succeeded the system queues connections, so a client may connect before the
    // thread reaches accept.
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) || listen(listener_, 16))
      throw std::runtime_error("no server");
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    // The thread starts last, when the members that Run uses are set.
    thread_ = std::thread([this] { Run(); });
  }
  ~Server() {
    // The shutdown makes the blocked accept fail, which ends Run. The listener is closed after the
    // join, so the thread never calls accept on a closed descriptor, and silent_ is no longer
    // touched by the thread when its connections are closed.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
    for (int silent : silent_) close(silent);
  }
  std::string Url(const std::string& path = "/") const {
    return (tls_ ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(port_) + path;
  }

 private:
  // Connections are served one after another on this thread. The two branches that continue skip
  // the close at the end and leave the socket to the destructor.
  void Run() {
    while (true) {
      int client = accept(listener_, nullptr, nullptr);
      if (client < 0) return;
      if (tls_) {
        SSL* ssl = SSL_new(tls_);
        SSL_set_fd(ssl, client);
        // Over TLS no request is read. The handler hears "reached" if the handshake succeeds, and
        // its answer is not sent.
        if (SSL_accept(ssl) == 1) handler_("reached");
        SSL_free(ssl);
      } else if (std::string answer = handler_(ReadRequest(client)); answer.empty()) {
        silent_.push_back(client);
        continue;
      } else {
        // MSG_NOSIGNAL keeps a client that has already hung up from ending the whole test process
        // with SIGPIPE.
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        if (fallsSilent_) {
          silent_.push_back(client);
          continue;
        }
      }
      close(client);
    }
  }
  // Reads until the header and the stated body are complete. The total is unknown, and so set to
  // the maximum, until the blank line has arrived. If the client closes early, what came so far is
  // returned.
  static std::string ReadRequest(int client) {
    std::string request;
    char part[4096];
    size_t total = SIZE_MAX;
    while (request.size() < total) {
      ssize_t count = recv(client, part, sizeof(part), 0);
      if (count <= 0) break;
      request.append(part, static_cast<size_t>(count));
      size_t end = request.find("\r\n\r\n");
      if (end == request.npos) continue;
      size_t length = request.find("Content-Length: ");
      // With the blank line at 100 and a stated length of 7, the total is 100 + 4 + 7 = 111. The
      // 16 skips "Content-Length: " itself. A match behind the header's end belongs to the body
      // and does not count; without a length the body is taken as empty.
      total = end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
    }
    return request;
  }

  Handler handler_;
  SSL_CTX* tls_;
  const bool fallsSilent_;
  int listener_;
  int port_ = 0;
  std::vector<int> silent_;
  std::thread thread_;
};

// Extra headers must each bring their own line end, because the blank line follows them directly.
std::string Ok(const std::string& body, const std::string& headers = "") {
  return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
         "\r\n" + body;
}

class HttpTest : public testing::Test {
 protected:
  TestApp app;
  // The answer, at whatever frame it arrives.
  HttpAnswer Get(HttpRequest request, double seconds = 60) {
    // The request is moved into the call, so the caller's copy, if there is one, stays usable. If
    // the time runs out, the expectation fails but the test goes on with the answer as it is.
    HttpCall call = Http::Send(std::move(request));
    EXPECT_FALSE(call.IsDone()) << "an answer comes in a later frame";
    EXPECT_TRUE(app.Until([&] { return call.IsDone(); }, seconds));
    return call.Answer();
  }
};

// Sends back what it got.
std::string Echo(const std::string& request) { return Ok(request, "X-Kind: echo\r\n"); }

TEST_F(HttpTest, EveryMethodMayCarryABody) {
  Server server(Echo);
  for (std::string method : {"GET", "POST", "PUT", "DELETE"}) {
    // The content type is given twice in different case. Header names ignore case, so the later
    // value must replace the first and not be sent beside it.
    HttpAnswer answer = Get({.method = method,
                             .url = server.Url("/a b?q=1"),
                             .headers = {{"Content-Type", "text/plain"},
                                         {"content-type", "application/json"},
                                         {"X-Empty", ""}},
                             .body = "{\"a\":1}"});
    ASSERT_TRUE(answer.Ok()) << answer.error;
    // The answer's body is the request as the server received it. The space in the path is
    // encoded, while the query keeps its question mark and equals sign.
    EXPECT_TRUE(answer.body.starts_with(method + " /a%20b?q=1 HTTP/1.1\r\n")) << answer.body;
    EXPECT_TRUE(answer.body.ends_with("\r\n\r\n{\"a\":1}")) << answer.body;
    EXPECT_NE(answer.body.find("\r\ncontent-type: application/json\r\n"), std::string::npos);
    EXPECT_EQ(answer.body.find("text/plain"), std::string::npos);
    EXPECT_NE(answer.body.find("\r\nUser-Agent: ZuzaduDorur/1.0.0\r\n"), std::string::npos);
    // A header with an empty value must still be sent and not be dropped.
    EXPECT_NE(answer.body.find("\r\nX-Empty:"), std::string::npos) << answer.body;
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.Header("x-kind"), "echo");
  }
  // A request without a body gets no default content type.
  EXPECT_EQ(Get({.method = "POST", .url = server.Url()}).body.find("Content-Type"),
            std::string::npos);
}

TEST_F(HttpTest, Forms) {
  Server server(Echo);
  // No method is given: the form itself makes this a POST. Without a file the fields are joined as
  // in a query, where the & inside a value becomes %26.
  std::string plain = Get({.url = server.Url(), .form = {{"pid", "a&b"}, {"image", ""}}}).body;
  EXPECT_TRUE(plain.starts_with("POST ")) << plain;
  EXPECT_TRUE(plain.ends_with("\r\n\r\npid=a%26b&image=")) << plain;

  // The length of 12 is given because the bytes begin with a zero, at which a plain literal would
  // end.
  std::string bytes("\0form-part\r\n", 12);
  std::string body =
      Get({.url = server.Url(), .form = {{"pid", "7"}, {"image", bytes, "me\".png"}}}).body;
  // The client chooses the boundary, so it is taken from the echoed header, behind the nine
  // characters of "boundary=". It must not occur in the file's bytes, or the part would end too
  // early.
  size_t at = body.find("boundary=") + 9;
  std::string boundary = body.substr(at, body.find("\r\n", at) - at);
  EXPECT_EQ(bytes.find(boundary), std::string::npos);
  // The file name in the third place turns the form into multipart. The quote in it becomes %22,
  // since a bare one would end the name.
  EXPECT_TRUE(body.ends_with("--" + boundary +
                             "\r\nContent-Disposition: form-data; name=\"pid\"\r\n\r\n7\r\n--" +
                             boundary +
                             "\r\nContent-Disposition: form-data; name=\"image\"; "
                             "filename=\"me%22.png\"\r\nContent-Type: application/octet-stream"
                             "\r\n\r\n" +
                             bytes + "\r\n--" + boundary + "--\r\n"))
      << body;
}

TEST_F(HttpTest, FailuresAreToldApart) {
  // "/missing" states no length, so its body ends when the connection closes. "/broken" promises 9
  // bytes and sends 4. Paths not listed here get an empty string, which leaves the client waiting
  // until its timeout.
  Server server([](const std::string& request) -> std::string {
    if (request.starts_with("GET /missing")) return "HTTP/1.1 404 Not Found\r\n\r\nno such page";
    if (request.starts_with("GET /broken"))
      return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf";
    if (request.starts_with("GET /away"))
      return "HTTP/1.1 302 Found\r\nLocation: http://127.0.0.1:1/\r\nContent-Length: 0\r\n\r\n";
    if (request.starts_with("GET /long")) return Ok(std::string(1000, 'x'));
    return "";
  });

  HttpAnswer missing = Get({.url = server.Url("/missing")});
  EXPECT_EQ(missing.failure, HttpFailure::Status);
  EXPECT_EQ(missing.status, 404);
  EXPECT_EQ(missing.body, "no such page");
  EXPECT_EQ(missing.error, "HTTP/1.1 404 Not Found");

  // The limit of 999 is one byte below the body of "/long". The host "127.0.0.1.example.com"
  // merely begins like the local address and must fail as other outside hosts do. The line break
  // in the last header value would begin a second header, so that request fails too.
  struct {
    HttpRequest request;
    HttpFailure failure;
  } cases[] = {
      {{.url = server.Url("/broken")}, HttpFailure::Connection},
      {{.url = server.Url("/away")}, HttpFailure::Connection},
      {{.url = server.Url("/silent"), .timeout = 5}, HttpFailure::Connection},
      {{.url = "http://127.0.0.1:1/"}, HttpFailure::Connection},
      {{.url = server.Url("/long"), .maxBytes = 999}, HttpFailure::Data},
      {{.url = "http://example.com/"}, HttpFailure::Connection},
      {{.url = "http://127.0.0.1.example.com/"}, HttpFailure::Connection},
      {{.url = "ftp://127.0.0.1/"}, HttpFailure::Connection},
      {{.url = server.Url(), .headers = {{"A", "b\r\nC: d"}}}, HttpFailure::Connection},
  };
  for (auto& [request, failure] : cases) {
    HttpAnswer answer = Get(request, 10);
    EXPECT_EQ(answer.failure, failure) << request.url;
    EXPECT_FALSE(answer.error.empty()) << request.url;
  }
}

// The limit counts unpacked bytes: 29 packed ones grow to 1000, which a limit of 1000 lets through
// and one of 999 does not. The explicit length of 29 is needed because the data contains zero
// bytes.
TEST_F(HttpTest, CompressedAnswersAreUnpackedAndTheirLimitHoldsForThat) {
  // 1000 times "x".
  constexpr std::string_view kPacked(
      "\x1f\x8b\x08\0\0\0\0\0\x02\x03\xab\xa8\x18\x05\xa3\x60\x14\x0c\x77\0\0\xe6\xc9\x41\x3b"
      "\xe8\x03\0\0",
      29);
  Server server(
      [&](const std::string&) { return Ok(std::string(kPacked), "Content-Encoding: gzip\r\n"); });
  HttpCall call = Http::Send({.url = server.Url(), .maxBytes = 1000});
  ASSERT_TRUE(app.Until([&] { return call.IsDone(); }));
  EXPECT_EQ(call.Answer().body, std::string(1000, 'x')) << call.Answer().error;
  EXPECT_EQ(call.ReceivedBytes(), 1000u);
  EXPECT_EQ(call.ExpectedBytes(), 0u) << "the stated length is that of the packed bytes";
  EXPECT_EQ(Get({.url = server.Url(), .maxBytes = 999}).failure, HttpFailure::Data);

  // "utf-8" names no compression, so the body is handed over as it came.
  Server mistaken([](const std::string&) { return Ok("plain", "Content-Encoding: utf-8\r\n"); });
  EXPECT_EQ(Get({.url = mistaken.Url()}).body, "plain");
}

// As after a change of network.
TEST_F(HttpTest, OpenConnectionsThatFallSilentAreLeft) {
  // This server answers once per connection and then keeps it open without a word. A client that
  // used the old connection again would wait in vain, so the second request succeeds within its
  // second if it goes over a new one.
  Server server(Echo, nullptr, true);
  EXPECT_TRUE(Get({.url = server.Url()}).Ok());
  std::this_thread::sleep_for(std::chrono::seconds(1));  // a login comes no sooner
  EXPECT_TRUE(Get({.url = server.Url(), .timeout = 1}).Ok());
}

TEST_F(HttpTest, AnUnknownCertificateIsRefused) {
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
  // Valid from an hour ago until an hour from now, so the dates are no ground for a refusal.
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
  X509_set_pubkey(certificate.get(), key.get());
  X509_NAME* name = X509_get_subject_name(certificate.get());
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1, 0);
  // Issuer and subject are the same and the certificate is signed with its own key, so no known
  // authority vouches for it.
  X509_set_issuer_name(certificate.get(), name);
  X509_sign(certificate.get(), key.get(), EVP_sha256());
  // Declared before the server, the context is released after it. The server's thread uses the
  // bare pointer until it is joined.
  std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> tls(SSL_CTX_new(TLS_server_method()),
                                                        SSL_CTX_free);
  ASSERT_EQ(SSL_CTX_use_certificate(tls.get(), certificate.get()), 1);
  ASSERT_EQ(SSL_CTX_use_PrivateKey(tls.get(), key.get()), 1);

  std::atomic<bool> reached = false;
  Server server(
      [&](const std::string&) {
        reached = true;
        return "";
      },
      tls.get());
  HttpAnswer answer = Get({.url = server.Url(), .headers = {{"Authorization", "secret"}}});
  EXPECT_EQ(answer.failure, HttpFailure::Connection);
  // Other causes also end in Connection. The text shows that it was the certificate this time.
  EXPECT_NE(answer.error.find("certificate"), std::string::npos) << answer.error;
}

TEST_F(HttpTest, ProgressAndAbort) {
  Server server([&](const std::string& request) -> std::string {
    // The 77 bytes are announced but never sent. For a HEAD request the client must not wait for
    // them.
    if (request.starts_with("HEAD")) return "HTTP/1.1 200 OK\r\nContent-Length: 77\r\n\r\n";
    return "";
  });
  EXPECT_EQ(Get({.method = "HEAD", .url = server.Url()}).Header("Content-Length"), "77");

  HttpCall call = Http::Send({.url = server.Url()});
  app.Step(3);
  EXPECT_FALSE(call.IsDone());
  EXPECT_EQ(call.Progress(), 0);
  // An abort takes effect at once, without a frame in between, and the steps after it must cope
  // with a call that has ended.
  call.Abort();
  EXPECT_TRUE(call.IsDone());
  EXPECT_EQ(call.Answer().failure, HttpFailure::Aborted);
  app.Step(3);
  // A call that was never sent counts as done, so waiting for one does not hang.
  EXPECT_TRUE(HttpCall().IsDone());
}

TEST_F(HttpTest, FilesOfTheApplicationHaveAddresses) {
  std::string folder = files::DataFolder();
  // The name holds both a space and the three characters "%20". The address uses it as it stands,
  // so decoding it would look for another file.
  files::Write(folder + "/a b%20.txt", "text");
  EXPECT_EQ(Get({.url = "file://" + folder + "/a b%20.txt"}).body, "text");
  EXPECT_EQ(Get({.url = "file://" + folder + "/none"}).failure, HttpFailure::Connection);
  EXPECT_EQ(Get({.url = "file:///etc/passwd"}).failure, HttpFailure::Connection);
  EXPECT_EQ(Get({.url = "file://" + folder + "/../../etc/passwd"}).failure,
            HttpFailure::Connection);
  // The link's path lies inside the data folder but its target does not, so comparing path texts
  // is not enough: the place it leads to decides.
  std::filesystem::create_symlink("/etc", folder + "/link");
  EXPECT_EQ(Get({.url = "file://" + folder + "/link/passwd"}).failure, HttpFailure::Connection);
}

// A server that runs in this process is served between the frames: no frame passes for nothing.
TEST_F(HttpTest, AnswersFromThisProcessTakeOneFrame) {
  using boost::asio::ip::tcp;
  // The acceptor uses the engine's own context, so its handlers run when the app steps and need no
  // thread.
  auto& context = RunState<Io>().Context();
  tcp::acceptor acceptor(context, {boost::asio::ip::address_v4::loopback(), 0});
  // Both strings and the socket are used by the handlers after this function has moved on, so they
  // must live until the exchange is over.
  std::string request, answer = Ok("here");
  tcp::socket client(context);
  acceptor.async_accept(client, [&](auto) {
    boost::asio::async_read_until(
        client, boost::asio::dynamic_buffer(request), "\r\n\r\n", [&](auto, size_t) {
          boost::asio::async_write(client, boost::asio::buffer(answer), [](auto, size_t) {});
        });
  });
  HttpCall call = Http::Send(
      {.url = "http://localhost:" + std::to_string(acceptor.local_endpoint().port()) + "/"});
  // One step has to carry accepting, reading, writing and the client's receiving.
  app.Step();
  ASSERT_TRUE(call.IsDone());
  EXPECT_EQ(call.Answer().body, "here");
}

// In real time, transfers have a thread of their own.
TEST(HttpThread, AnswersArriveOnTheMainThread) {
  App app({.quiet = true});
  Server server(Echo);
  std::vector<std::thread::id> answeredOn;
  auto ask = [](std::string url, std::vector<std::thread::id>& on) -> Routine {
    HttpAnswer answer = co_await Http::Send({.url = url});
    if (answer.Ok()) on.push_back(std::this_thread::get_id());
    // Two successful answers end the run. A failed one is not counted, so Run would then not be
    // ended from here.
    if (on.size() == 2) App::Current().Quit();
  };
  Forget(ask(server.Url(), answeredOn));
  Forget(ask(server.Url(), answeredOn));
  app.Run();
  EXPECT_EQ(answeredOn, std::vector(2, std::this_thread::get_id()));
  // Nothing waits for this call. The server, declared after the app, is destroyed first, and then
  // the app must end with the transfer possibly unfinished.
  Http::Send({.url = server.Url()});  // a run may end while one is under way
}

}  // namespace
}  // namespace engine
