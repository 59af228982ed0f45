#pragma once
// Reading the requests to the practice platform, and answering in its form.
#include "engine/io/http_server.h"
#include "engine/text/json.h"
#include "platform_sdk/detail_code.h"

namespace client::practice::web {

using Request = HttpServer::Request;
using Reply = HttpServer::Answer;
using Path = std::vector<std::string>;  // the parts of a request's path, padded with empty ones

std::string Header(const Request& request, std::string_view name);
std::string Bearer(const Request& request);
Json Body(const Request& request);
// A field of a query or a URL-encoded form; empty if there is none.
std::string Field(std::string_view fields, std::string_view name);

Reply Give(const Json& answer);
Reply Deny(int code, std::string_view why);
Reply Deny(vyrex::DetailCode code, std::string_view why);

}  // namespace client::practice::web
