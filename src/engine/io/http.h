#pragma once
// HTTP. Answers arrive on the main thread.
//
//   HttpAnswer answer = co_await Http::Send({.url = url, .timeout = 10});
//   if (!answer.Ok()) ...
//
// Addresses are https; plain http reaches only this machine, and "file://" only the data and
// content folders. Certificates are always checked.
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/wait.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpField {
  std::string name, value;
  std::string fileName;  // if set, the field is a file upload
  std::string fileType = "application/octet-stream";
};

struct HttpRequest {
  std::string method = "GET";
  std::string url;
  HttpHeaders headers;          // the last of several with one name wins
  std::string body;             // with any method
  std::vector<HttpField> form;  // instead of a body: URL-encoded, or multipart if it has a file
  double timeout = 0;           // total real seconds; 0: it ends once nothing comes for 30 s
  size_t maxBytes = 4 << 20;    // a longer answer is refused, as unpacked; enough for pictures
};

enum class HttpFailure : uint8_t {
  None,
  Connection,  // no answer, or not in time
  Status,      // an answer with a status from 400 on
  Data,        // an answer that could not be taken: too long or broken
  Aborted,     // by the caller
};

struct HttpAnswer {
  HttpFailure failure = HttpFailure::None;
  int status = 0;  // 0 without an answer
  std::string body;
  std::string error;  // the failure in words
  HttpHeaders headers;

  bool Ok() const { return failure == HttpFailure::None; }
  // Says nothing but that the service may answer later. All else is its answer, and would be the
  // same again.
  bool IsBusy() const {
    return failure == HttpFailure::Connection || status == 408 || status == 429 || status >= 500;
  }
  // The same for a JSON file, in whose place a firewall, a cache or a gateway may give a page.
  bool IsMissing() const;
  // A service that answers in JSON refuses without a word. A page with such a status is no refusal.
  bool IsBareRefusal() const;
  std::string_view Header(std::string_view name) const;  // in any case; empty if absent
};

namespace detail {
struct HttpState;
struct HttpIsDone {
  std::shared_ptr<HttpState> state;
  bool operator()() const;
};
struct HttpWait : ConditionWait<HttpIsDone> {
  using ConditionWait<HttpIsDone>::ConditionWait;
  HttpAnswer await_resume() const;
};
}  // namespace detail

// A request in progress, to be awaited or polled. Copies refer to the same request, which continues
// even when all of them are gone.
class HttpCall {
 public:
  HttpCall() = default;  // no request; counts as aborted
  explicit HttpCall(std::shared_ptr<detail::HttpState> state) : state_(std::move(state)) {}
  explicit operator bool() const { return state_ != nullptr; }

  bool IsDone() const { return detail::HttpIsDone{state_}(); }
  const HttpAnswer& Answer() const;  // empty until it is done
  uint64_t ReceivedBytes() const;
  uint64_t ExpectedBytes() const;  // as announced by the server; 0 if unknown, or if compressed
  float Progress() const;          // of the body, 0 to 1; 0 while its length is unknown
  void Abort() const;              // ends the request at once
  detail::HttpWait operator co_await() const { return detail::HttpWait({state_}); }

 private:
  std::shared_ptr<detail::HttpState> state_;
};

struct Http {
  static constexpr size_t kMaxBundleBytes = 24 << 20;
  // Limits the memory of all answers in progress together; the one that exceeds it fails.
  static constexpr size_t kMaxBufferedBytes = 40 << 20;

  static HttpCall Send(HttpRequest request);
  // For use in an address or a form: all but letters, digits and "-._~" as %XX.
  static std::string Escape(std::string_view text);
  // Whether nobody on the way can read what goes to that address: https, or http to this machine.
  // Requests go to no other; a page that gets a secret should neither.
  static bool IsPrivate(std::string_view url);
};

// The pauses before a service that is busy is asked again, as while it starts anew:
//
//   Patience patience;
//   do answer = co_await Http::Send(request);
//   while (answer.IsBusy() && co_await patience.Wait());
class Patience {
 public:
  // The last question begins at most so long after the first failure. With 0 it follows at once.
  explicit Patience(double seconds = 10) : seconds_(seconds), pause_(seconds / 5) {}
  // Each pause is longer than the last. False: it has been asked often enough.
  Task<bool> Wait();

 private:
  double seconds_, pause_;
  std::optional<double> end_;
};

}  // namespace engine
