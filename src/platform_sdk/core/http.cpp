/*
 * Sends requests over Http::Send by two routes. MakeApiCall awaits one request, reports it to
 * telemetry and returns the whole answer, which MakeApiCallForText reduces to a text.
 * SendTamselLog only queues a record; the routine SendLogs posts the queue one by one and ends
 * when it is empty, without MakeApiCall's trace and report.
 */
#include "platform_sdk/core/http.h"

#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

FIELDS(VyrexHttp)

namespace {

// Names only: values may be secrets.
void TraceCall(const VyrexHttp::Call& call) {
  if (Vyrex::Instance().Settings.zone == Zone::REAL) return;
  std::string line = "debug Header :: mode :: + " + EnumName(call.mode) + ", URL :: " + call.url;
  for (auto& [name, value] : call.headers) line += ", [ headerKey :: " + name + " ]";
  for (auto& [name, value] : call.body.GetMembers()) line += ", [ bodyKey :: " + name + " ]";
  Util::VyrexDebug(line);
}

void Report(const VyrexHttp::Call& call, const HttpAnswer& answer, int64_t start, double duration) {
  std::string_view path = call.url;
  // The query is cut off so that calls differing only in parameters share one operation name: Get
  // with "shop/list?pid=7" gives "GET shop/list". Without a "?" the whole text stays.
  path = path.substr(0, path.find('?'));
  engine::Platform::Current().telemetry->TrackRequest(
      {.operation = text::ToUpper(EnumName(call.mode)) + " " + std::string(path),
       .url = call.url,
       .status = answer.status,
       .start = start,
       .duration = duration,
       .success = answer.Ok()});
}

}  // namespace

Task<HttpAnswer> VyrexHttp::MakeApiCall(Call call) {
  TraceCall(call);
  HttpRequest request{
      .method = "POST", .url = call.url, .form = call.form, .timeout = call.timeout};
  // A form overrides mode and body: the request stays the POST set up above and gets no JSON
  // content type here.
  if (call.form.empty()) {
    request.method = text::ToUpper(EnumName(call.mode));
    request.headers = {{"Content-Type", "application/json"}};
    if (!call.body.IsNull())
      request.body = call.body.IsText() ? call.body.Text() : call.body.Write();
  }
  request.headers.emplace_back("Vyrex-Accept-Language", Locale::Current().GetLocaleCode());
  request.headers.insert(request.headers.end(), call.headers.begin(), call.headers.end());

  constexpr int64_t kSecond = 1'000'000;
  // Integer division drops the part of a second: 5'700'000 becomes 5'000'000. The duration is
  // measured apart and keeps its fraction.
  int64_t start = Clock::WallMicroseconds() / kSecond * kSecond;
  double begin = Clock::Real();
  HttpAnswer answer = co_await Http::Send(std::move(request));
  Report(call, answer, start, Clock::Real() - begin);
  Util::VyrexDebug("==== MakeVyrexApiCall:responseCode: " + std::to_string(answer.status));
  co_return answer;
}

Task<std::string> VyrexHttp::MakeApiCallForText(Call call) {
  const HttpAnswer answer = co_await MakeApiCall(std::move(call));
  // The services refuse with an "error". Other JSON, as of a gateway, would read like a success.
  const auto refusal = answer.Ok() ? std::nullopt : Json::TryParse(answer.body);
  // A failed answer whose body is JSON without "error" yields answer.error. A successful one, or a
  // failed one that is no JSON, goes through TextOf.
  co_return refusal && !refusal->Has("error") ? answer.error : TextOf(answer);
}
std::string VyrexHttp::TextOf(const HttpAnswer& answer) {
  bool isAnswer = answer.status == 200 || answer.status == 204 || !answer.body.empty();
  return isAnswer ? answer.body : answer.error;
}

void VyrexHttp::SendTamselLog(std::string fullUrl, std::string payload, Answered callback) {
  // Queued before the routine starts, because SendLogs ends at once on an empty queue. A running
  // SendLogs finds the record after its pause; a second one would post in parallel.
  ListTamselLogContainer.push_back({std::move(fullUrl), std::move(payload), std::move(callback)});
  if (!sending_) sending_ = StartRoutine(SendLogs());
}

Routine VyrexHttp::SendLogs() {
  while (!ListTamselLogContainer.empty()) {
    VyrexHttpContainer record = std::move(ListTamselLogContainer.front());
    ListTamselLogContainer.pop_front();
    // Read at the sending of each record, so a language changed meanwhile shows in the headers but
    // not in the payload.
    const Locale& locale = Locale::Current();
    HttpAnswer answer =
        co_await Http::Send({.method = "POST",
                             .url = std::move(record.FullUrl),
                             .headers = {{"Content-Type", "application/json"},
                                         {"Vyrex-Accept-Language", locale.GetLocaleCode()},
                                         {"X-Vyrex-Language", locale.vyrexLanguageCode},
                                         {"X-Vyrex-Country", locale.vyrexCountryCode},
                                         {"logkey", Util::Current().TamselLogKey}},
                             .body = std::move(record.Payload)});
    // An exception leaving this routine would strand the records still queued.
    try {
      if (record.InvokeSuccessCallback) record.InvokeSuccessCallback(answer.body);
    } catch (const std::exception& error) {
      LogWarning(std::string("Vyrex Unhandled error in VyrexHttp: ") + error.what());
    }
    // Servers count requests, and in the end refuse all of a player's that has too many.
    co_await RealSeconds(0.5);
  }
}

}  // namespace vyrex
