/*
 * Answers each request through the derived class, then lets at most one disturbance alter the
 * answer: the earliest added whose ending matches the path and which has uses left.
 */
#include "practice/web_service.h"

namespace client::practice {

WebService::WebService()
    : server_([this](const HttpServer::Request& request) {
        Record(requested, request.path);
        HttpServer::Answer answer = Answer(request);
        for (Disturbed& each : disturbed_)
          if (each.times > 0 && request.path.ends_with(each.ending)) {
            --each.times;
            each.how(answer);
            break;
          }
        return answer;
      }) {}

void WebService::Disturb(std::string ending, Disturbance how, int times) {
  disturbed_.push_back({std::move(ending), std::move(how), times});
}

}  // namespace client::practice
