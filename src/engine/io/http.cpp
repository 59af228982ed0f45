/*
 * Sends requests with curl's multi interface and brings each answer to a state that the caller's
 * handles share with the transfer. Send prepares an HttpTransfer, and HttpClient queues it for the
 * one thread that runs curl, which posts the result back to complete the state. An abort or a
 * timeout completes the state first and marks it abandoned; the thread that runs curl then drops
 * the transfer. Requests for local files skip curl but complete the same state.
 */
#include "engine/io/http.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <fmt/format.h>

#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/json.h"
#include "engine/text/text.h"

namespace engine {

namespace detail {

// Held by shared_ptr from the handles, the transfer, the timer and posted tasks, so whichever ends
// last frees it. Across threads only the atomics may be touched; the answer itself travels by
// Post.
struct HttpState {
  // Used by the main thread only.
  HttpAnswer answer;
  bool done = false;
  RoutineHandle timer;
  // Shared with the transfer thread.
  std::atomic<uint64_t> received = 0, expected = 0;
  // Set by GiveUp; Move looks at it and destroys the transfer.
  std::atomic<bool> abandoned = false;

  // The first outcome counts.
  bool Complete(HttpAnswer with) {
    // An answer that was already posted when the caller aborted ends here, as does a timeout after
    // the answer.
    if (done) return false;
    answer = std::move(with);
    done = true;
    timer.Stop();
    return true;
  }
};

}  // namespace detail
using detail::HttpState;

namespace {

constexpr std::string_view kFile = "file://";

// The characters are unsigned because std::tolower is undefined for negative values.
bool SameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(
      a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

HttpAnswer Failed(HttpFailure failure, std::string error) {
  return {.failure = failure, .error = std::move(error)};
}

// --- the request's form -------------------------------------------------------------------------

std::string UrlEncodedForm(const std::vector<HttpField>& form) {
  // The fields a = "x y" and b = "1&2" give "a=x%20y&b=1%262".
  std::string body;
  for (const HttpField& field : form) {
    if (!body.empty()) body += '&';
    body += Http::Escape(field.name) + '=' + Http::Escape(field.value);
  }
  return body;
}

// A quote or a line break in a name would end the quoted text or begin a header of its own, so a"b
// becomes "a%22b".
std::string QuotedInHeader(std::string_view text) {
  std::string quoted = "\"";
  for (char c : text) {
    if (c == '"' || c == '\r' || c == '\n')
      quoted += fmt::format("%{:02X}", c);
    else
      quoted += c;
  }
  return quoted += '"';
}

std::string MultipartForm(const std::vector<HttpField>& form, std::string& contentType) {
  std::string boundary = "form-part";  // must not occur in the parts
  auto occurs = [&](const HttpField& field) {
    return field.value.find(boundary) != std::string::npos;
  };
  // Should a value contain "form-part-0", both "form-part" and "form-part-0" occur in it, and
  // "form-part-1" is taken.
  for (int i = 0; std::ranges::any_of(form, occurs); ++i) boundary = fmt::format("form-part-{}", i);

  std::string body;
  for (const HttpField& field : form) {
    body +=
        "--" + boundary + "\r\nContent-Disposition: form-data; name=" + QuotedInHeader(field.name);
    if (!field.fileName.empty())
      body +=
          "; filename=" + QuotedInHeader(field.fileName) + "\r\nContent-Type: " + field.fileType;
    body += "\r\n\r\n" + field.value + "\r\n";
  }
  contentType = "multipart/form-data; boundary=" + boundary;
  return body + "--" + boundary + "--\r\n";
}

// --- addresses ----------------------------------------------------------------------------------

struct FreeUrl {
  void operator()(CURLU* url) const { curl_url_cleanup(url); }
};

// curl allocates the text, so it is copied and given back with curl_free. A part that is absent
// gives an empty string.
std::string UrlPart(CURLU* url, CURLUPart part) {
  char* text = nullptr;
  if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
  std::string copy = text;
  curl_free(text);
  return copy;
}

bool IsLoopback(const std::string& host) {
  in_addr address;
  if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == 127;
  return host == "localhost" || host == "[::1]";
}

// Escapes blanks, control characters and bytes from 127 on, then lets curl split the address. "%"
// stays as it is, so "a b" becomes "a%20b" while an escaped "a%20b" isn't escaped twice.
struct Address {
  std::string text, scheme;  // the scheme is empty for a malformed address
  bool isLoopback = false;

  explicit Address(std::string_view url) {
    for (unsigned char c : url)  // callers append names without escaping them
      text += c > ' ' && c < 127 ? std::string(1, static_cast<char>(c)) : fmt::format("%{:02X}", c);
    std::unique_ptr<CURLU, FreeUrl> parsed(curl_url());
    if (curl_url_set(parsed.get(), CURLUPART_URL, text.c_str(), 0) != CURLUE_OK) return;
    scheme = UrlPart(parsed.get(), CURLUPART_SCHEME);
    isLoopback = IsLoopback(UrlPart(parsed.get(), CURLUPART_HOST));
  }
  bool IsPrivate() const { return scheme == "https" || (scheme == "http" && isLoopback); }
};

}  // namespace

// --- one transfer: lives where curl works -------------------------------------------------------

class HttpTransfer {
 public:
  HttpTransfer(HttpRequest request, std::shared_ptr<HttpState> state)
      : state_(std::move(state)), request_(std::move(request)), easy_(curl_easy_init()) {}
  // After Join this must run where curl runs, because it changes the multi handle and the shared
  // byte count. A transfer whose Prepare threw has joined neither and skips both. The header list
  // is freed last, as the easy handle uses it.
  ~HttpTransfer() {
    if (allBuffered_) *allBuffered_ -= buffered_;
    if (multi_) curl_multi_remove_handle(multi_, easy_);
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }
  HttpTransfer(const HttpTransfer&) = delete;

  // Throws std::invalid_argument with what is wrong with the request.
  void Prepare() {
    SetAddress();
    // SetBody adds a form's Content-Type to the request's headers, so it has to come before
    // SetHeaders.
    SetBody();
    SetHeaders();
    // HttpClient::End finds the transfer by this pointer, and the callbacks get it too, so the
    // object must stay at its address.
    curl_easy_setopt(easy_, CURLOPT_PRIVATE, this);
    // Without this curl may use signals to time out a look-up, which doesn't suit a program with
    // threads.
    curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
    // A request that is given up during the look-up of its host doesn't wait for the name server.
    curl_easy_setopt(easy_, CURLOPT_QUICK_EXIT, 1L);
    // A network that changes leaves open connections silent, without an error. So a connection is
    // used again only within a second, and never shared, as later versions of HTTP would do.
    curl_easy_setopt(easy_, CURLOPT_MAXAGE_CONN, 0L);
    // So is a name's address: a hotel's network first gives its own for all names.
    curl_easy_setopt(easy_, CURLOPT_DNS_CACHE_TIMEOUT, 1L);
    curl_easy_setopt(easy_, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
    curl_easy_setopt(easy_, CURLOPT_ERRORBUFFER, error_);
    curl_easy_setopt(easy_, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(easy_, CURLOPT_SSL_VERIFYHOST, 2L);
    // The request's own timeout isn't given to curl; Send starts EndAfter for it. Otherwise,
    // connecting may take 30 seconds, and a transfer ends after 30 seconds below one byte a
    // second.
    if (request_.timeout <= 0) {  // with a limit of its own, an answer may take all of that
      curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT, 30L);
      curl_easy_setopt(easy_, CURLOPT_LOW_SPEED_LIMIT, 1L);
      curl_easy_setopt(easy_, CURLOPT_LOW_SPEED_TIME, 30L);
    }
    curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy_, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(easy_, CURLOPT_HEADERDATA, this);
  }

  // To be called on the thread that runs curl. OnBody uses the count, so it is set before the
  // transfer can move.
  void Join(CURLM* multi, size_t& allBuffered) {
    allBuffered_ = &allBuffered;
    curl_multi_add_handle(multi, easy_);
    multi_ = multi;
  }
  bool IsAbandoned() const { return state_->abandoned; }
  const std::shared_ptr<HttpState>& State() const { return state_; }

  // A callback that refuses data makes curl report a mere write error, so the refusal is looked at
  // first for the real reason. A 404 becomes a Status failure with its status line as the error
  // and keeps its body. Call it once, since the answer is moved out.
  HttpAnswer Finish(CURLcode code) {
    if (!refusal_.empty()) {
      Fail(HttpFailure::Data, refusal_);
    } else if (code != CURLE_OK) {
      bool unreadable = code == CURLE_BAD_CONTENT_ENCODING || code == CURLE_WEIRD_SERVER_REPLY;
      Fail(unreadable ? HttpFailure::Data : HttpFailure::Connection,
           *error_ ? error_ : curl_easy_strerror(code));
      // If the connection breaks after a status of 200 has come, the answer must not look like a
      // 200.
      if (!unreadable) answer_.status = 0;
    } else if (answer_.status >= 400) {
      Fail(HttpFailure::Status, statusLine_);
    }
    return std::move(answer_);
  }

 private:
  void Fail(HttpFailure failure, std::string error) {
    answer_.failure = failure;
    answer_.error = std::move(error);
  }

  void SetAddress() {
    const Address address(request_.url);
    if (address.scheme.empty()) throw std::invalid_argument("the address is malformed");
    if (!address.IsPrivate()) throw std::invalid_argument("the address is not https");
    // curl copies this string, so the local address may go away.
    curl_easy_setopt(easy_, CURLOPT_URL, address.text.c_str());
    curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
    // Also a request that began with http on this machine can be redirected to https only.
    curl_easy_setopt(easy_, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(easy_, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy_, CURLOPT_MAXREDIRS, 10L);
    // A proxy would look for a loopback address on its own machine.
    if (address.isLoopback) curl_easy_setopt(easy_, CURLOPT_NOPROXY, "*");
  }

  void SetBody() {
    if (!request_.form.empty()) {
      bool hasFile =
          std::ranges::any_of(request_.form, [](auto& f) { return !f.fileName.empty(); });
      std::string type = "application/x-www-form-urlencoded";
      request_.body = hasFile ? MultipartForm(request_.form, type) : UrlEncodedForm(request_.form);
      request_.method = "POST";
      // Added at the end, it wins over a Content-Type that the caller gave, because SetHeaders
      // keeps the last of a name.
      request_.headers.emplace_back("Content-Type", type);
      request_.form.clear();
    }
    const std::string& method = request_.method;
    // The method goes into the request line as it is, so "get" or "GET /x" is refused.
    if (method.empty() || !std::ranges::all_of(method, [](char c) { return c >= 'A' && c <= 'Z'; }))
      throw std::invalid_argument("no HTTP method: " + method);
    if (method == "HEAD") {
      curl_easy_setopt(easy_, CURLOPT_NOBODY, 1L);
      return;  // not compressed: who asks for the length alone wants that of the content
    }
    curl_easy_setopt(easy_, CURLOPT_ACCEPT_ENCODING, "gzip");
    // POST and PUT announce a length even if it is 0. Other methods send a body only if there is
    // one.
    if (!request_.body.empty() || method == "POST" || method == "PUT") {
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.body.size()));
      // curl doesn't copy the body but reads it from request_ while sending, so it must stay
      // unchanged from here on. The size is given because the body may contain zero bytes.
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDS, request_.body.data());
    }
    // POSTFIELDS makes curl send a POST; this replaces the word alone, so a DELETE can carry a
    // body. curl keeps such a method after a redirection as well.
    if (method != "POST") curl_easy_setopt(easy_, CURLOPT_CUSTOMREQUEST, method.c_str());
  }

  void SetHeaders() {
    HttpHeaders all;
    for (auto& [name, value] : request_.headers) {
      // A line break would begin another header, and a zero byte would cut the line in the C
      // string. The explicit length 3 keeps that zero in the set.
      if (name.empty() || (name + value).find_first_of(std::string_view("\r\n\0", 3)) != name.npos)
        throw std::invalid_argument("a malformed header");
      // "A: 1" followed by "a: 2" leaves the single header "a: 2", in the first one's place.
      auto same = std::ranges::find_if(all, [&](auto& h) { return SameName(h.first, name); });
      if (same == all.end()) same = all.emplace(all.end());
      *same = {name, value};
    }
    auto add = [&](const std::string& line) {
      headers_ = curl_slist_append(headers_, line.c_str());
    };
    // Empty values stop curl from adding these headers; the request's own replace them.
    add("Expect:");
    add("Content-Type:");
    // To curl, "Name:" means to leave a header out, and "Name;" to send it with an empty value.
    for (auto& [name, value] : all) add(value.empty() ? name + ";" : name + ": " + value);
    curl_easy_setopt(easy_, CURLOPT_HTTPHEADER, headers_);
    // Firewalls turn away who doesn't say what he is.
    const Device& device = Device::Current();
    curl_easy_setopt(easy_, CURLOPT_USERAGENT,
                     (device.productName + "/" + device.appVersion).c_str());
  }

  // curl calls this for each header line, with its line break. Returning less than the size ends
  // the transfer, and Finish then reports refusal_.
  static size_t OnHeader(char* data, size_t, size_t size, void* user) {
    auto& self = *static_cast<HttpTransfer*>(user);
    // curl limits the headers, but not the trailers of a chunked body, which also arrive here.
    constexpr size_t kMaxHeaderBytes = 64 << 10;
    // The size of an entry is added so that many tiny headers count with the memory they take. The
    // sum runs on through redirections.
    self.headerBytes_ += size + sizeof(HttpHeaders::value_type);
    if (self.headerBytes_ > kMaxHeaderBytes) {
      self.refusal_ = "the answer's headers are too long";
      return 0;
    }
    std::string_view line(data, size);
    while (line.ends_with('\n') || line.ends_with('\r')) line.remove_suffix(1);
    if (line.starts_with("HTTP/")) {  // also after a redirection
      // A new status line begins another answer, so the headers of the one before are dropped.
      self.statusLine_ = line;
      self.answer_.headers.clear();
      self.answer_.status = self.Status();
    } else if (size_t colon = line.find(':'); colon != line.npos) {
      std::string_view value = line.substr(colon + 1);
      // For a blank value find_first_not_of gives npos, and the minimum removes the whole value
      // instead of running past its end.
      value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
      self.answer_.headers.emplace_back(line.substr(0, colon), value);
    } else if (line.empty()) {
      // Some servers name a character set here, such as "utf-8", and curl would refuse the answer.
      const bool isPacked = SameName(self.answer_.Header("Content-Encoding"), "gzip");
      curl_easy_setopt(self.easy_, CURLOPT_HTTP_CONTENT_DECODING, long{isPacked});
      curl_off_t length = -1;
      // The announced length of a packed answer counts packed bytes, but OnBody counts unpacked
      // ones, and Progress would exceed 1. An unknown length is -1 and becomes 0.
      if (!isPacked) curl_easy_getinfo(self.easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
      self.state_->expected = static_cast<uint64_t>(std::max<curl_off_t>(length, 0));
    }
    return size;
  }
  int Status() const {
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    return static_cast<int>(status);
  }

  // Gets the body after unpacking, so a small packed answer that unpacks to a huge one meets the
  // limits too. An answer of exactly maxBytes passes; one byte more is refused.
  static size_t OnBody(char* data, size_t, size_t size, void* user) {
    auto& self = *static_cast<HttpTransfer*>(user);
    self.state_->received += size;
    if (self.state_->received > self.request_.maxBytes) {
      self.refusal_ = "the answer is too long";
      return 0;
    }
    // Both counts grow together, before the check, so the destructor gives back just what this
    // transfer added, also after a refusal.
    self.buffered_ += size;
    if ((*self.allBuffered_ += size) > Http::kMaxBufferedBytes) {
      self.refusal_ = "the answers under way are too long";
      return 0;
    }
    self.answer_.body.append(data, size);
    return size;
  }

  std::shared_ptr<HttpState> state_;
  HttpRequest request_;
  CURL* easy_;
  CURLM* multi_ = nullptr;
  curl_slist* headers_ = nullptr;
  // curl writes here while the transfer runs; if it stays empty, Finish falls back on the general
  // text for the code.
  char error_[CURL_ERROR_SIZE] = "";
  HttpAnswer answer_;
  std::string statusLine_;
  size_t headerBytes_ = 0;
  size_t buffered_ = 0;
  size_t* allBuffered_ = nullptr;
  std::string refusal_;  // why the answer was not taken
};

// --- all transfers of a run ---------------------------------------------------------------------

// Transfers run on their own thread. Under virtual time they run on the main thread between frames,
// so that an answer from this process arrives by the next frame. An external server needs real
// time, so each frame waits briefly while a request is idle.
class HttpClient {
 public:
  HttpClient() : app_(App::Current()) {
    // Static, so that curl is initialised once in the process, however many clients follow each
    // other.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK) throw std::runtime_error("the HTTP library does not start");
    multi_ = curl_multi_init();
    if (app_.options.virtualTime)
      app_.AddTraffic([this] { return Settle(); });
    else
      thread_ = std::thread([this] {
        while (!stopping_) Move(1000);
      });
  }
  // The order matters: the flag is set before the wake-up, so the thread sees it on its next turn,
  // and only after the join may this thread touch curl's handles. The running transfers take
  // themselves out of the multi handle, so they go before it.
  ~HttpClient() {
    stopping_ = true;
    Wake();
    if (thread_.joinable()) thread_.join();
    running_.clear();
    curl_multi_cleanup(multi_);
  }

  void Add(std::unique_ptr<HttpTransfer> transfer) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(transfer));
    }
    Wake();
  }
  // Of the multi handle's functions, curl allows this one to be called from another thread while
  // the handle is being polled.
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  static constexpr int kPatience = 1;  // milliseconds a frame

  bool Settle() {
    // The lock ends with this statement. TakeAdded locks the same mutex, which would block if it
    // were still held.
    if (std::lock_guard lock(mutex_); running_.empty() && added_.empty()) return false;
    bool newFrame = std::exchange(frame_, Clock::Frame()) != Clock::Frame();
    // Waits only in a new frame, if the last one moved nothing and a request is running. Say frame
    // 7 moves data: frame 8 sees that and doesn't wait, and if it moves nothing, frame 9 waits one
    // millisecond.
    bool resting = newFrame && !std::exchange(movedInFrame_, false) && !running_.empty();
    bool moved = Move(resting ? kPatience : 0);
    movedInFrame_ |= moved;
    return moved;
  }

  // Waits at most that long for something to do; false if there was nothing.
  bool Move(int milliseconds) {
    int ready = 0;
    // curl sets this to 0 if a timer of its own is due now, and to -1 if it has none.
    long due = -1;
    curl_multi_poll(multi_, nullptr, 0, milliseconds, &ready);
    curl_multi_timeout(multi_, &due);
    // A sum and not "||", so that both sides run. Abandoned transfers are destroyed here, on the
    // thread that may remove them from curl.
    bool changed = TakeAdded() + std::erase_if(running_, [](auto& t) { return t->IsAbandoned(); });
    if (!changed && ready == 0 && due != 0) return false;

    int count;
    curl_multi_perform(multi_, &count);
    while (CURLMsg* message = curl_multi_info_read(multi_, &count))
      if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
    return true;
  }

  size_t TakeAdded() {
    std::vector<std::unique_ptr<HttpTransfer>> added;
    {
      std::lock_guard lock(mutex_);
      // Swapped under the lock and joined outside it, so that Add never waits for curl.
      added.swap(added_);
    }
    for (auto& transfer : added) {
      transfer->Join(multi_, buffered_);
      running_.push_back(std::move(transfer));
    }
    return added.size();
  }

  void End(CURL* easy, CURLcode code) {
    HttpTransfer* ended = nullptr;
    curl_easy_getinfo(easy, CURLINFO_PRIVATE, &ended);
    // Finish runs here, and only the state and the answer go into the task, so the transfer can be
    // destroyed at once.
    app_.Post([state = ended->State(), answer = ended->Finish(code)]() mutable {
      state->Complete(std::move(answer));
    });
    std::erase_if(running_, [&](auto& t) { return t.get() == ended; });
  }

  App& app_;
  CURLM* multi_;
  // Changed only through the transfers that have joined, on the thread that runs curl, so it needs
  // no lock.
  size_t buffered_ = 0;  // bytes of the bodies under way
  std::thread thread_;
  std::atomic<bool> stopping_ = false;
  std::mutex mutex_;
  std::vector<std::unique_ptr<HttpTransfer>> added_;
  std::vector<std::unique_ptr<HttpTransfer>> running_;  // used only on the thread that runs curl
  int64_t frame_ = -1;
  bool movedInFrame_ = true;
};

// --- sending ------------------------------------------------------------------------------------

namespace {

// If the state is done, nothing is left to stop. Otherwise the wake-up lets the client drop the
// transfer now and not at the end of its wait of up to a second.
void GiveUp(HttpState& state, HttpFailure failure, std::string error) {
  if (!state.Complete(Failed(failure, std::move(error)))) return;
  state.abandoned = true;
  if (HttpClient* client = App::Current().FindState<HttpClient>()) client->Wake();
}

// The pointer is taken by value, since a reference might not outlive the wait.
Routine EndAfter(std::shared_ptr<HttpState> state, double seconds) {
  co_await RealSeconds(seconds);
  GiveUp(*state, HttpFailure::Connection, "timed out");
}

HttpAnswer ReadFile(const HttpRequest& request) {
  std::string path = request.url.substr(kFile.size());
  if (!files::IsInside(path, files::DataFolder()) &&
      !files::IsInside(path, App::Current().options.contentFolder))
    return Failed(HttpFailure::Connection, "the file is not the application's");
  try {
    std::optional<std::string> bytes = files::Read(path);
    if (!bytes) return Failed(HttpFailure::Connection, "there is no such file");
    HttpAnswer answer{.status = 200};
    // A HEAD request learns the length too, though it gets no body.
    answer.headers = {{"Content-Length", std::to_string(bytes->size())}};
    if (request.method != "HEAD") answer.body = std::move(*bytes);
    return answer;
  } catch (const std::exception& error) {
    return Failed(HttpFailure::Data, error.what());
  }
}

}  // namespace

HttpCall Http::Send(HttpRequest request) {
  auto state = std::make_shared<HttpState>();
  if (request.url.starts_with(kFile)) {
    App::Current().Post([state, request = std::move(request)] {
      HttpAnswer answer = ReadFile(request);
      state->received = answer.body.size();
      state->Complete(std::move(answer));
    });
    return HttpCall(state);
  }
  // Kept here because the request is moved into the transfer.
  double timeout = request.timeout;
  try {
    auto transfer = std::make_unique<HttpTransfer>(std::move(request), state);
    // Prepared before it is added: from Add on, the transfer belongs to the thread that runs curl.
    // A request found wrong here never reaches the client and fails through a posted task.
    transfer->Prepare();
    RunState<HttpClient>().Add(std::move(transfer));
    if (timeout > 0) state->timer = Forget(EndAfter(state, timeout));
  } catch (const std::invalid_argument& error) {
    App::Current().Post([state, text = std::string(error.what())] {
      state->Complete(Failed(HttpFailure::Connection, text));
    });
  }
  return HttpCall(state);
}

bool Http::IsPrivate(std::string_view url) { return Address(url).IsPrivate(); }

std::string Http::Escape(std::string_view text) {
  std::string escaped;
  for (unsigned char c : text) {
    // The test for 128 keeps a locale from counting higher bytes as letters. "é" is the bytes C3
    // A9 and becomes "%C3%A9".
    if (c < 128 && (std::isalnum(c) || c == '-' || c == '.' || c == '_' || c == '~'))
      escaped += static_cast<char>(c);
    else
      escaped += fmt::format("%{:02X}", c);
  }
  return escaped;
}

// A page with status 200 where JSON was due counts as missing. A 404 doesn't: it is the service's
// answer.
bool HttpAnswer::IsMissing() const { return IsBusy() || (Ok() && !Json::TryParse(body)); }
bool HttpAnswer::IsBareRefusal() const {
  return (status == 401 || status == 403) && text::IsBlank(body);
}

// The view points into this answer's headers and must not outlive them. Of several with one name,
// the first is given.
std::string_view HttpAnswer::Header(std::string_view name) const {
  for (auto& [key, value] : headers)
    if (SameName(key, name)) return value;
  return {};
}

// The time runs from the first call, not from construction. With 10 seconds the pauses are 2 and
// 6: at 0, 2 fits; at 2, 2 + 6 = 8 fits; at 8, the next pause of 18 would end at 26, beyond 10, so
// it gives false.
Task<bool> Patience::Wait() {
  const double now = Clock::Real();
  if (!end_) end_ = now + seconds_;
  if (now + pause_ > *end_) co_return false;
  co_await RealSeconds(std::exchange(pause_, 3 * pause_));
  co_return true;
}

// --- the handle ---------------------------------------------------------------------------------

bool detail::HttpIsDone::operator()() const { return !state || state->done; }
HttpAnswer detail::HttpWait::await_resume() const { return HttpCall(condition.state).Answer(); }

const HttpAnswer& HttpCall::Answer() const {
  static const HttpAnswer none{.failure = HttpFailure::Aborted, .error = "no request"};
  return state_ ? state_->answer : none;
}
uint64_t HttpCall::ReceivedBytes() const { return state_ ? state_->received.load() : 0; }
uint64_t HttpCall::ExpectedBytes() const { return state_ ? state_->expected.load() : 0; }
// An ended request gives 1 even if it failed.
float HttpCall::Progress() const {
  if (IsDone()) return 1;
  uint64_t expected = ExpectedBytes();
  return expected ? static_cast<float>(double(state_->received) / double(expected)) : 0;
}
// Does nothing once the request is done. A file's posted read still runs, but Complete ignores its
// answer.
void HttpCall::Abort() const {
  if (state_) GiveUp(*state_, HttpFailure::Aborted, "aborted");
}

}  // namespace engine
