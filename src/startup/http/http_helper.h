#pragma once
// Posts a record to one address and hands what came to callbacks. One instance keeps one result:
// calls on it overwrite each other's.

#include "app/base/held.h"
#include "app/data/qm_models.h"
#include "engine/io/http.h"
#include "engine/text/json.h"

namespace client {

struct HttpResultModel {
  static constexpr int ServerError = -9999;    // the server refused, or failed to answer
  static constexpr int RequestError = -9998;   // the request could not be made
  static constexpr int CallbackError = -9997;  // the callback for the result has thrown

  bool bSuccess = true;
  std::string results;
  int errCode = 0;
  std::string errMsg;
};

// Where a server is, as a document on the web may state it.
struct KEServerInfo {
  RECORD(KEServerInfo)
  std::string ServerIP, ServerPort;
};

namespace KE::Framework {

class Http {
 public:
  using DoSomethingFeedback = std::function<void(const HttpResultModel&)>;
  using DoSomethingFeedbackError = std::function<void(const HttpResultModel&)>;

  explicit Http(std::string uri = {}) : Uri(std::move(uri)) {}
  std::string Uri;

  // After an error both callbacks are called.
  Routine Json(engine::Json body, DoSomethingFeedback callback, DoSomethingFeedbackError error);
  Routine Bson(engine::Json body, DoSomethingFeedback callback, DoSomethingFeedbackError error);
  // One of the two.
  Routine PostRequest(engine::Json body, DoSomethingFeedback callback,
                      DoSomethingFeedbackError error);
  Routine BsonRequest(engine::Json body, DoSomethingFeedback callback,
                      DoSomethingFeedbackError error);
  Task<HttpResultModel> JNetRequest(engine::Json body);
  Task<HttpResultModel> BNetRequest(engine::Json body);

  static std::string BsonWriter(const engine::Json& object);
  static engine::Json BsonReader(std::string_view bytes);

  // These throw if the document is missing or malformed.
  template <class T>
  static Task<T> DownloadData(std::string url) {
    HttpAnswer answer = co_await engine::Http::Send({.url = url});
    if (!answer.Ok()) throw JsonError(url + " : " + answer.error);
    co_return ReadRecord<T>(answer.body);
  }
  static Task<KEServerInfo> GetWebCall_ServerData(std::string url);
  static Task<Held<QMZoneModel>> GetZone(std::string market, std::string gameZone);

  void HttpCallback(const DoSomethingFeedback& callback);
  void HttpError(const DoSomethingFeedbackError& callback);

 private:
  // Reports to both callbacks; any failure is the server's.
  Routine PostAndReport(HttpRequest request, DoSomethingFeedback callback,
                        DoSomethingFeedbackError error);
  // Only status 200 is a success.
  Task<HttpResultModel> NetRequest(HttpRequest request);
  HttpResultModel _httpModel;
};

}  // namespace KE::Framework
}  // namespace client
