/*
 * Posts JSON or BSON bodies to Uri through one routine, Post, which turns the answer into
 * _httpModel. The callers then pass that model to callbacks or return a copy of it. Success means
 * that the answer is Ok; the status is not looked at separately. The model is shared by all calls
 * on an instance, so one call should finish before the next begins.
 */
#include "startup/http_helper.h"

#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/text/bson.h"

namespace client::KE::Framework {

namespace {

HttpRequest JsonPost(const std::string& url, const engine::Json& body) {
  return {.method = "POST",
          .url = url,
          .headers = {{"Content-Type", "application/json"}},
          .body = body.Write()};
}
HttpRequest BsonPost(const std::string& url, const engine::Json& body) {
  // Every BSON post gets this timeout, while JSON posts keep the default of HttpRequest.
  return {.method = "POST",
          .url = url,
          .headers = {{"Content-Type", "application/bson"}},
          .body = Http::BsonWriter(body),
          .timeout = 20};
}

}  // namespace

Routine Http::Post(HttpRequest request) {
  HttpAnswer answer = co_await engine::Http::Send(std::move(request));
  _httpModel = {.bSuccess = answer.Ok(), .results = std::move(answer.body)};
  // On success the error code and text keep the defaults they were just reset to.
  if (answer.Ok()) co_return;
  // Only a Data failure counts as a request that could not be made; any other is put down to the
  // server.
  _httpModel.errCode = answer.failure == HttpFailure::Data ? HttpResultModel::RequestError
                                                           : HttpResultModel::ServerError;
  _httpModel.errMsg = answer.error;
}

Routine Http::Json(engine::Json body, DoSomethingFeedback callback,
                   DoSomethingFeedbackError error) {
  co_await Post(JsonPost(Uri, body));
  // A failure reaches both callbacks, the error one first; PostRequest and BsonRequest call just
  // one of them.
  if (!_httpModel.bSuccess) HttpError(error);
  HttpCallback(callback);
}
Routine Http::Bson(engine::Json body, DoSomethingFeedback callback,
                   DoSomethingFeedbackError error) {
  co_await Post(BsonPost(Uri, body));
  if (!_httpModel.bSuccess) HttpError(error);
  HttpCallback(callback);
}

Task<HttpResultModel> Http::JNetRequest(engine::Json body) {
  co_await Post(JsonPost(Uri, body));
  co_return _httpModel;
}
Task<HttpResultModel> Http::BNetRequest(engine::Json body) {
  co_await Post(BsonPost(Uri, body));
  co_return _httpModel;
}

Routine Http::PostRequest(engine::Json body, DoSomethingFeedback callback,
                          DoSomethingFeedbackError error) {
  co_await JNetRequest(std::move(body));
  _httpModel.bSuccess ? HttpCallback(callback) : HttpError(error);
  // Holds back whoever awaits this until the frame ends, after the callback has run.
  co_await EndOfFrame();
}
Routine Http::BsonRequest(engine::Json body, DoSomethingFeedback callback,
                          DoSomethingFeedbackError error) {
  co_await BNetRequest(std::move(body));
  _httpModel.bSuccess ? HttpCallback(callback) : HttpError(error);
}

void Http::HttpCallback(const DoSomethingFeedback& callback) {
  if (!callback) return;
  try {
    callback(_httpModel);
  } catch (const std::exception& e) {
    // The callback that threw is called again with this code and the exception's text. It must
    // therefore cope with a second call, whose own exception is not caught.
    _httpModel.errCode = HttpResultModel::CallbackError;
    _httpModel.errMsg = e.what();
    callback(_httpModel);
  }
}
void Http::HttpError(const DoSomethingFeedbackError& callback) {
  if (callback) callback(_httpModel);
}

std::string Http::BsonWriter(const engine::Json& object) { return WriteBson(object); }
engine::Json Http::BsonReader(std::string_view bytes) { return ReadBson(bytes); }

Task<KEServerInfo> Http::GetWebCall_ServerData(std::string url) {
  return DownloadData<KEServerInfo>(std::move(url));
}

Task<Held<QMZoneModel>> Http::GetZone(std::string market, std::string gameZone) {
  auto zones = co_await DownloadData<std::vector<QMZoneModel>>(Managers::Data().Config().CDNUrl +
                                                               "/config/zone.set");
  // Both names must match, and the first such zone wins. No match gives null, but a failed
  // download throws.
  for (const QMZoneModel& zone : zones)
    if (zone.market == market && zone.gameZone == gameZone) co_return zone;
  co_return nullptr;
}

}  // namespace client::KE::Framework
