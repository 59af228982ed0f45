/*
 * Makes the chat's HTTP calls. ChatUserSync and GenerateToken post JSON to the server API to
 * obtain a token; the others post a form with that token through GetResult, which reports its
 * failures as a result number instead of throwing. Calls without a token parameter use the one
 * stored by Init, so Init must have run before them.
 */
#include "engine/io/http.h"
#include "platform_sdk/chat/chat.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"

namespace vyrex {

namespace {

// Null without an answer in JSON.
Task<Json> CallServerApi(std::string operation, Json data) {
  HttpAnswer answer =
      co_await Http::Send({.method = "POST",
                           .url = VyrexURLS::Current().VyrexChatURL + "/ServerApi/" + operation,
                           .headers = {{"Content-Type", "application/json"}},
                           .body = data.IsNull() ? "" : data.Write()});
  // The status is not looked at: whatever parses as JSON is returned, and everything else becomes
  // null.
  co_return Json::TryParse(answer.body).value_or(Json());
}

// Builds a result that looks like the service's own, so callers test ResultNo in one way for both.
// A ResultModel, if R has one, keeps its default.
template <class R>
R ChatFailure(int resultNo, std::string message) {
  R result;
  result.ResultNo = resultNo;
  result.ResultMsg = std::move(message);
  return result;
}

// The parameters are taken by value, so the task owns its token and form after the calling method
// has returned.
template <class R>
Task<R> GetResult(std::string operation, std::string token, std::vector<HttpField> form = {}) {
  // Nothing is sent without a token; the caller sees the same code as for a 401.
  if (token.empty()) co_return ChatFailure<R>(R::Unauthorized, "there is no chat token");
  HttpAnswer answer =
      co_await Http::Send({.method = "POST",
                           .url = VyrexURLS::Current().VyrexChatURL + "/Api/Chat/" + operation,
                           .headers = {{"Content-Type", "application/x-www-form-urlencoded"},
                                       {"Authorization", "Bearer " + token}},
                           .form = std::move(form)});
  // Tested before parsing, so the body of a 401 does not matter.
  if (answer.status == 401)
    co_return ChatFailure<R>(R::Unauthorized, "Status: 401, Message: Unauthorized");
  Util::VyrexDebug("=== res " + answer.body);
  try {
    // Other error statuses are parsed as well: a 500 whose body is {"ResultNo": 5} comes back as
    // ResultNo 5.
    co_return ReadChatResult<R>(Json::Parse(answer.body));
  } catch (const JsonError& error) {
    // An unreadable body gives the parser's message if the request succeeded, otherwise the
    // request's own error.
    co_return ChatFailure<R>(R::SystemError, answer.Ok() ? error.what() : answer.error);
  }
}

}  // namespace

Task<std::string> VyrexChat::ChatUserSync(Json data) {
  // data is copied here because GenerateToken needs it again below. Any ResultNo other than 1, or
  // no readable answer, ends in an empty token without a second request.
  Json answer = co_await CallServerApi("ChatUserSync", data);
  if (answer["ResultNo"].Text() != "1") co_return std::string();
  co_return co_await GenerateToken(std::move(data));
}
Task<std::string> VyrexChat::GenerateToken(Json data) {
  Json answer = co_await CallServerApi("GenerateToken", std::move(data));
  co_return answer["ResultToken"].Text();
}

Task<VyrexChatGetFullGroupUserListResult> VyrexChat::GetFullGroupUserList(std::string accessToken) {
  return GetResult<VyrexChatGetFullGroupUserListResult>("GetFullGroupUserList", accessToken);
}
Task<VyrexChatGetMyGroupListResult> VyrexChat::GetMyGroupList(std::string accessToken) {
  return GetResult<VyrexChatGetMyGroupListResult>("GetMyGroupList", accessToken);
}
Task<VyrexChatGetGroupKeyByPidResult> VyrexChat::GetGroupKeyByPid(std::string accessToken,
                                                                  std::string pid) {
  return GetResult<VyrexChatGetGroupKeyByPidResult>("GetGroupKeyByPid", accessToken,
                                                    {{"Pid", pid}});
}
Task<VyrexChatGetGroupDetailResult> VyrexChat::GetGroupDetail(std::string groupKey) {
  return GetResult<VyrexChatGetGroupDetailResult>("GetGroupDetail", StoredToken(),
                                                  {{"GroupKey", groupKey}});
}
Task<VyrexChatGetPrevFullGroupMessageResult> VyrexChat::GetPrevFullGroupMessage() {
  // The full group is asked for by title id, not by the group key that GetGroupDetail sends.
  return GetResult<VyrexChatGetPrevFullGroupMessageResult>("GetTopGroupMessage", StoredToken(),
                                                           {{"titleId", Util::TitleId()}});
}
Task<VyrexChatSetGroupRemoveResult> VyrexChat::SetGroupRemove(std::string groupKey) {
  return GetResult<VyrexChatSetGroupRemoveResult>("SetGroupRemove", StoredToken(),
                                                  {{"GroupKey", groupKey}});
}
Task<VyrexChatSetOverGroupRemoveResult> VyrexChat::SetOverGroupRemove() {
  return GetResult<VyrexChatSetOverGroupRemoveResult>("SetOverGroupRemove", StoredToken());
}

}  // namespace vyrex
