#pragma once
#include "devtools/harness/sample_responses.h"
#include "engine/text/json.h"

namespace slots::sample {

enum class RetryError { None, NetworkOrHttp, JsonParsing };
ENUM_NAMES(RetryError, None, NetworkOrHttp, JsonParsing)

// Sends JSON objects to a REST endpoint and reads the answers into records, which derive from
// SampleClientResponse. Every request ends with a record, unless the client is destroyed first.
class SampleRestClient : public Component {
  COMPONENT(SampleRestClient, Component)
 public:
  static constexpr int DEFAULT_TIMEOUT = 10;  // seconds for each attempt
  static constexpr int DEFAULT_RETRY = 3;     // for each kind of failure
  static constexpr float DEFAULT_INTERVAL = 0.333333f;

  template <class T>
  using OnComplete = std::function<void(const T&)>;

  template <class T>
  struct RequestInfo {
    std::optional<T> data;  // none until the request is done
  };

  template <class T>
  struct Request {
    std::shared_ptr<RequestInfo<T>> info = std::make_shared<RequestInfo<T>>();

    const std::optional<T>& data() const { return info->data; }
    bool isDone() const { return info->data.has_value(); }
    bool isSuccess() const { return isDone() && IsAccepted(*info->data); }
    auto WaitForResponse() const {
      return Until([info = info] { return info->data.has_value(); });
    }
  };

  // How a request is sent.
  struct Options {
    int timeOut = DEFAULT_TIMEOUT;
    int retry = DEFAULT_RETRY;
    bool sendErrorLog = true;  // an answer that is not clean goes to OnErrorLog
  };

  Event<const std::string&> onErrorLogOccurred;
  RetryError RetryErrorInTest = RetryError::None;  // makes good answers fail in that way

  template <class T>
  Request<T> Get(std::string uri, Options options, OnComplete<T> onComplete = {}) {
    return Send<T>(std::move(uri), nullptr, "GET", std::move(onComplete), options);
  }
  template <class T>
  Request<T> Delete(std::string uri, Options options, OnComplete<T> onComplete = {}) {
    return Send<T>(std::move(uri), nullptr, "DELETE", std::move(onComplete), options);
  }
  // These add the default messages to `body`.
  template <class T>
  Request<T> Post(std::string uri, Json& body, Options options, OnComplete<T> onComplete = {}) {
    return Send<T>(std::move(uri), &body, "POST", std::move(onComplete), options);
  }
  template <class T>
  Request<T> Put(std::string uri, Json& body, Options options, OnComplete<T> onComplete = {}) {
    return Send<T>(std::move(uri), &body, "PUT", std::move(onComplete), options);
  }
  template <class T>
  Request<T> Send(std::string uri, Json* body, std::string method, OnComplete<T> onComplete,
                  Options options);

  // Members of every body.
  void AddDefaultMessage(std::string_view key, Json value) {
    defaultMessages_.Set(key, std::move(value));
  }
  void RemoveDefaultMessage(std::string_view key) { defaultMessages_.Remove(key); }
  void ClearDefaultMessages() { defaultMessages_ = Json::Object(); }

  void SetRetryErrorInTest(std::string_view name);  // an unknown name switches it off
  // The budgets are shared by all requests under way, and each new request renews them.
  void ResetRetryCount() { retryCounts_.clear(); }
  int ConsumeRetryCount(RetryError mode, int initialCount);  // those left; below 0: give up

  void OnErrorLog(std::string_view req, std::string_view resp, int64_t statusCode,
                  size_t downloadedBytes, int retryCount);

  // Throws JsonError for anything but an object that fits T.
  template <class T>
  static T ConvertJsonToObject(std::string_view jsonString) {
    Json json = Json::Parse(jsonString);
    if (!json.IsObject()) throw JsonError("an object is expected");
    return ReadRecord<T>(json);
  }

 protected:
  virtual void UpdateServerTime(int64_t /*timeStamp*/) {}  // after every successful transfer

 private:
  // A request, whatever the type of its record.
  struct Job {
    std::string method, uri, json;
    Options options;
    std::shared_ptr<SampleClientResponse> record;
    std::function<void(std::string_view)> read;  // fills the record, or throws JsonError
    std::function<void()> finish;
  };

  std::string WriteBody(Json* body) const;
  Routine SendRoutine(Job job);
  RetryError Read(const Job& job, const HttpAnswer& answer) const;
  void Finish(const Job& job, const HttpAnswer& answer, RetryError failure, int remaining);

  Json defaultMessages_ = Json::Object();
  std::map<RetryError, int> retryCounts_;
};

template <class T>
auto SampleRestClient::Send(std::string uri, Json* body, std::string method,
                            OnComplete<T> onComplete, Options options) -> Request<T> {
  Request<T> request;
  auto record = std::make_shared<T>();
  auto read = [record](std::string_view text) { *record = ConvertJsonToObject<T>(text); };
  auto finish = [record, onComplete, info = request.info] {
    // If it fails, a routine that awaits the handle must still get the record.
    if (onComplete) Try("SampleRestClient", [&] { onComplete(*record); });
    info->data = std::move(*record);
  };
  StartRoutine(SendRoutine(
      {std::move(method), std::move(uri), WriteBody(body), options, record, read, finish}));
  return request;
}

}  // namespace slots::sample
