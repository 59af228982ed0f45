#pragma once
// Every request to the platform, and the queue of log records to its log service.

#include "engine/io/http.h"
#include "platform_sdk/core/mono_singleton.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

class VyrexHttp : public MonoSingleton<VyrexHttp> {
  COMPONENT(VyrexHttp, MonoSingleton<VyrexHttp>)
 public:
  enum class Mode : int { Get, Post, Put, Delete };
  struct Call {
    Mode mode = Mode::Get;
    std::string url;
    HttpHeaders headers;
    Json body;                    // an object; or a text that is sent as it is
    std::vector<HttpField> form;  // instead of a body, always posted
    double timeout = 0;           // total seconds, where somebody waits; 0: until the line stalls
  };

  static Task<HttpAnswer> MakeApiCall(Call call);
  // The answer's text; that of the failure where there is none.
  static std::string TextOf(const HttpAnswer& answer);
  // For callers to whom JSON without an "error" is a success: no refusal reads like that.
  static Task<std::string> MakeApiCallForText(Call call);

  // Records are posted one after another, each once, with a pause between them. Calls back with the
  // answer's text, empty without one.
  using Answered = std::function<void(std::string answer)>;
  void SendTamselLog(std::string fullUrl, std::string payload, Answered callback);

 private:
  struct VyrexHttpContainer {
    std::string FullUrl, Payload;
    Answered InvokeSuccessCallback;
  };
  Routine SendLogs();
  std::deque<VyrexHttpContainer> ListTamselLogContainer;
  RoutineHandle sending_;
};
ENUM_NAMES(VyrexHttp::Mode, Get, Post, Put, Delete)

}  // namespace vyrex
