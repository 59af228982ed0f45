/*
 * Sends each request as a routine of its own and repeats it while it fails and budget is left.
 * `Send` writes the body and starts SendRoutine; `Read` sorts each answer into a filled record or
 * a kind of failure, and ConsumeRetryCount decides on another attempt. `Finish` then completes the
 * record and hands it to the caller, for failures too. The retry budgets and default messages are
 * shared by all requests of the client.
 */
#include "devtools/harness/sample_rest_client.h"

#include "app/screen.h"
#include "devtools/pages/log_secrets.h"
#include "engine/io/http.h"

namespace slots::sample {

FIELDS(LoginData, coin)
FIELDS(SampleLoginResponse, data)
FIELDS(SampleRestClient)

using devtools::WithoutSecrets;

namespace {

// Works on UTF-16 units: an accented letter becomes one question mark, and a character outside the
// basic plane, which takes two units, becomes two.
std::string ToAscii(std::string_view json) {
  std::string ascii;
  for (char16_t unit : text::ToUnits(json)) ascii += unit < 0x80 ? static_cast<char>(unit) : '?';
  return ascii;
}

// Also true of an answer that has arrived but could not be taken.
bool IsTransferOk(const HttpAnswer& answer) {
  return answer.Ok() || answer.failure == HttpFailure::Data;
}

}  // namespace

void SampleRestClient::SetRetryErrorInTest(std::string_view name) {
  RetryErrorInTest = EnumParse<RetryError>(name).value_or(RetryError::None);
}

// A budget of 3 yields 2, 1 and 0, which allow three retries, and then -1, so a request running
// alone makes up to four attempts. A budget of 0 yields -1 at once. Each kind of failure has its
// own count.
int SampleRestClient::ConsumeRetryCount(RetryError mode, int initialCount) {
  if (mode == RetryError::None) return -1;
  return --retryCounts_.try_emplace(mode, initialCount).first->second;
}

std::string SampleRestClient::WriteBody(Json* body) const {
  if (!body) return {};
  // Writes into the caller's object, and a default replaces a member of the same name.
  for (const auto& [key, value] : defaultMessages_.GetMembers()) body->Set(key, value);
  return body->Write();
}

Routine SampleRestClient::SendRoutine(Job job) {
  LogInfo(Format("[RestClient] Request - method : {0} , uri : {1} , json : {2}", job.method,
                 job.uri, WithoutSecrets(job.json)));
  ResetRetryCount();
  // Built once, so every attempt sends the same body, even if the default messages change in
  // between.
  const HttpRequest request{.method = job.method,
                            .url = job.uri,
                            .headers = {{"Content-Type", "application/json"},
                                        {"Cache-Control", "max-age=0, no-cache, no-store"},
                                        {"Pragma", "no-cache"}},
                            .body = ToAscii(job.json),
                            .timeout = static_cast<double>(job.options.timeOut)};
  for (;;) {
    HttpAnswer answer = co_await Http::Send(request);
    RetryError failure = Read(job, answer);
    int remaining = ConsumeRetryCount(failure, job.options.retry);
    // Success leaves here too, because RetryError::None yields -1.
    if (remaining < 0) co_return Finish(job, answer, failure, remaining);
    LogInfo(Format("[RestClient] Retry - remain count : {0}", remaining));
    co_await Seconds(DEFAULT_INTERVAL);
  }
}

// Fills the record, or tells how the attempt has failed.
RetryError SampleRestClient::Read(const Job& job, const HttpAnswer& answer) const {
  if (!answer.Ok() || RetryErrorInTest == RetryError::NetworkOrHttp) {
    LogInfo(Format("[RestClient] Response - success : {0} , code : {1} , error : {2}\n{3}",
                   IsTransferOk(answer), answer.status, answer.error, WithoutSecrets(job.json)));
    return RetryError::NetworkOrHttp;
  }
  // An empty body counts as a parsing failure and is retried like one.
  if (!answer.body.empty() && RetryErrorInTest != RetryError::JsonParsing) {
    LogInfo(Format("[RestClient] Response - success : {0} , code : {1} , json : {2}", true,
                   answer.status, WithoutSecrets(answer.body)));
    try {
      // The record is assigned only once the whole text has been converted, so a failure leaves it
      // as it was.
      job.read(answer.body);
      return RetryError::None;
    } catch (const JsonError&) {
      // An unreadable answer counts as an empty one.
    }
  }
  LogInfo(
      Format("[RestClient] Response - success : {0} , code : {1}, JSON parsing error json : {2}",
             true, answer.status, WithoutSecrets(answer.body)));
  return RetryError::JsonParsing;
}

void SampleRestClient::Finish(const Job& job, const HttpAnswer& answer, RetryError failure,
                              int remaining) {
  SampleClientResponse& record = *job.record;
  if (failure == RetryError::None) {
    record.rawData = answer.body;
  } else {
    // Needed because an unreadable answer still counts as transferred: `isSuccess` becomes true
    // below, and only a `ret` other than 0 makes IsAccepted refuse the record.
    record.ret = 1;
    record.error = failure == RetryError::JsonParsing
                       ? Format("Json parsing error ({0})", answer.status)
                   : answer.error.empty() ? "Network Error"
                                          : answer.error;
  }
  record.isSuccess = IsTransferOk(answer);
  record.statusCode = answer.status;
  if (record.isSuccess) UpdateServerTime(record.ts);
  // Looser than IsAccepted: a `ret` below 0 without an error text is not logged, though it isn't
  // accepted either.
  bool isClean = record.isSuccess && record.ret <= 0 && record.error.empty();
  if (!isClean && job.options.sendErrorLog)
    OnErrorLog(job.json, record.rawData, answer.status, answer.body.size(),
               job.options.retry - remaining);
  // Comes last, because it shows the record to the callback and then moves it into the request's
  // handle; fields set later would reach neither.
  job.finish();
}

void SampleRestClient::OnErrorLog(std::string_view req, std::string_view resp, int64_t statusCode,
                                  size_t downloadedBytes, int retryCount) {
  std::string line =
      Format("statusCode : {0}, downloadedBytes : {1}, retryCount : {2}, req : {3}, resp : {4}",
             statusCode, downloadedBytes, retryCount, req, resp);
  // No error: the first login of a device is always refused.
  LogWarning("Error Log : " + WithoutSecrets(line));
  onErrorLogOccurred(line);
}

}  // namespace slots::sample
