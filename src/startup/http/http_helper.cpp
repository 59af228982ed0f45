/*
 * Posts JSON or BSON bodies to Uri and keeps the outcome in _httpModel, which the callbacks
 * receive. Json and Bson run through PostAndReport, which accepts any answer that is Ok. The other
 * posts run through NetRequest, which also wants status 200. Each send replaces the whole model,
 * so no error of an earlier call survives.
 */
#include "startup/http/http_helper.h"

#include "app/data/config.h"
#include "app/screen.h"
#include "engine/text/bson.h"

namespace client {
FIELDS(KEServerInfo, ServerIP, ServerPort)
}

namespace client::KE::Framework {

namespace {

HttpRequest JsonPost(const std::string& url, const engine::Json& body) {
  return {.method = "POST",
          .url = url,
          .headers = {{"Content-Type", "application/json"}},
          .body = body.Write()};
}
HttpRequest BsonPost(const std::string& url, const engine::Json& body) {
  return {.method = "POST",
          .url = url,
          .headers = {{"Content-Type", "application/bson"}},
          .body = Http::BsonWriter(body)};
}

}  // namespace

Routine Http::PostAndReport(HttpRequest request, DoSomethingFeedback callback,
                            DoSomethingFeedbackError error) {
  // This header goes out in addition to the request's own method; requests through NetRequest
  // don't carry it.
  request.headers.push_back({"Method", "POST"});
  HttpAnswer answer = co_await engine::Http::Send(std::move(request));
  _httpModel = {.bSuccess = answer.Ok(), .results = std::move(answer.body)};
  if (!answer.Ok()) {
    _httpModel.errCode = HttpResultModel::ServerError;
    _httpModel.errMsg = answer.error;
    // The error callback runs first, and the general one below follows in either case.
    HttpError(error);
  }
  HttpCallback(callback);
}

Routine Http::Json(engine::Json body, DoSomethingFeedback callback,
                   DoSomethingFeedbackError error) {
  return PostAndReport(JsonPost(Uri, body), std::move(callback), std::move(error));
}
Routine Http::Bson(engine::Json body, DoSomethingFeedback callback,
                   DoSomethingFeedbackError error) {
  return PostAndReport(BsonPost(Uri, body), std::move(callback), std::move(error));
}

Task<HttpResultModel> Http::NetRequest(HttpRequest request) {
  HttpAnswer answer = co_await engine::Http::Send(std::move(request));
  _httpModel = {.bSuccess = answer.Ok() && answer.status == 200, .results = std::move(answer.body)};
  if (!_httpModel.bSuccess) {
    // Tells an unwelcome answer from none. An Ok answer with status 204 gives ServerError and
    // "status 204"; a failure other than Status gives RequestError and the transport's own text.
    bool isAnswered = answer.Ok() || answer.failure == HttpFailure::Status;
    _httpModel.errCode = isAnswered ? HttpResultModel::ServerError : HttpResultModel::RequestError;
    _httpModel.errMsg = answer.Ok() ? "status " + std::to_string(answer.status) : answer.error;
  }
  co_return _httpModel;
}

Task<HttpResultModel> Http::JNetRequest(engine::Json body) {
  return NetRequest(JsonPost(Uri, body));
}
Task<HttpResultModel> Http::BNetRequest(engine::Json body) {
  HttpRequest request = BsonPost(Uri, body);
  // Set here and not in BsonPost, so Bson keeps the default timeout.
  request.timeout = 20;
  return NetRequest(std::move(request));
}

Routine Http::PostRequest(engine::Json body, DoSomethingFeedback callback,
                          DoSomethingFeedbackError error) {
  // The returned copy is ignored, since _httpModel holds the same result.
  co_await JNetRequest(std::move(body));
  _httpModel.bSuccess ? HttpCallback(callback) : HttpError(error);
  // Whoever awaits this goes on only after the frame's end; BsonRequest has no such wait.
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
    // A callback that throws is called a second time with this code, so it must bear running
    // twice. An exception from the second call is passed on.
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
  // The first zone that matches both names wins; without one the result is null, whereas a failed
  // download throws.
  for (const QMZoneModel& zone : zones)
    if (zone.market == market && zone.gameZone == gameZone) co_return zone;
  co_return nullptr;
}

}  // namespace client::KE::Framework
