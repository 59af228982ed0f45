/*
 * Serves chat over web requests and hub connections that share the same groups in memory. A server
 * call registers a nickname and then issues a token; that token identifies the player in later web
 * calls and when the hub connects. A hub message is stored in its group and passed to the
 * connected members, while the web side lists groups and reads their history. The full group takes
 * in everyone and keeps no member list; a group of two is made when one player first looks up or
 * writes to the other.
 */
#include "practice/platform/chat_service.h"

#include "engine/io/crypto.h"
#include "engine/platform/platform.h"
#include "engine/text/datetime.h"
#include "platform_sdk/chat/chat_models.h"

namespace client::practice {

using platform::HubState;

namespace {

std::string FullGroup() { return vyrex::GroupInfo::FullChatGroupKey(); }

Json ChatResult(bool success, std::string message = {}, Json model = {}) {
  return Json::Object(
      {{"ResultNo", success ? 1 : 0}, {"ResultMsg", message}, {"ResultModel", model}});
}

}  // namespace

// --- the hub

class ChatService::Connection : public platform::HubConnection {
 public:
  // The connection refers back to the service without owning it, so the service must outlive it.
  explicit Connection(ChatService& service) : service_(service) {}
  std::string pid;

  HubState State() const override { return state_; }
  void Connect() override;
  void Close() override;
  void Send(std::string method, std::vector<std::string> argumentsJson) override;
  // A method the client has no handler for is dropped. Otherwise the handler gets the argument as
  // JSON text through platform::Later, not by a direct call.
  void Call(const std::string& method, const Json& argument) {
    if (auto handler = handlers_.find(method); handler != handlers_.end())
      platform::Later(handler->second, argument.Write());
  }

 private:
  ChatService& service_;
  HubState state_ = HubState::Initial;
};

// The bearer token from the prepared headers decides who this is. With an unknown one the
// connection ends up closed, pid stays unset and nobody is told.
void ChatService::Connection::Connect() {
  std::map<std::string, std::string> headers;
  if (PrepareRequest) PrepareRequest(headers);
  auto player = service_.pids_.find(web::Bearer({.headers = {headers.begin(), headers.end()}}));
  if (player == service_.pids_.end()) {
    state_ = HubState::Closed;
    return platform::Later(OnError, std::string("Unauthorized"));
  }
  pid = player->second;
  state_ = HubState::Connected;
  platform::Later(OnConnected);
  service_.TellOthers(pid, "FullGroupAddMember", service_.Partner(pid));
}

void ChatService::Connection::Close() {
  // The others hear of it only if the connection was open, so a second Close, or one after a
  // refused Connect, announces nothing. OnClosed is queued in either case.
  if (std::exchange(state_, HubState::Closed) == HubState::Connected)
    service_.TellOthers(pid, "FullGroupOutMember", pid);
  platform::Later(OnClosed);
}

void ChatService::Connection::Send(std::string method, std::vector<std::string> argumentsJson) {
  if (state_ != HubState::Connected) return;
  // Each argument is a JSON document of its own: "\"hello\"" gives hello. A missing one makes at()
  // throw.
  auto argument = [&](size_t index) { return Json::Parse(argumentsJson.at(index)).Text(); };
  // The full group's call has text, then type; SendMessage has partner, text, type. Message wants
  // the type before the text, hence the swapped indexes. An unregistered partner or an unknown
  // group key falls through to OnErrorChat.
  if (method == "ChatConnectedChange")
    Call("ChatConnectedChangeResult", Json::Parse(argumentsJson.at(0)));
  else if (method == "FullGroupSendMessage")
    service_.Post(FullGroup(), {pid, argument(1), argument(0)});
  else if (method == "SendMessage" && service_.nicknames_.contains(argument(0)))
    service_.Post(service_.GroupOf(pid, argument(0)), {pid, argument(2), argument(1)});
  else if (method == "ReadMessage" && service_.groups_.contains(argument(0)))
    service_.groups_[argument(0)].unreadBy.erase(pid);
  else
    Call("OnErrorChat", ChatResult(false, method + " failed"));
}

// Whoever receives the connection owns it. The service keeps a weak pointer, and Connected passes
// over those that have expired.
std::shared_ptr<platform::HubConnection> ChatService::MakeConnection() {
  auto connection = std::make_shared<Connection>(*this);
  connections_.push_back(connection);
  return connection;
}

std::vector<std::shared_ptr<ChatService::Connection>> ChatService::Connected() const {
  std::vector<std::shared_ptr<Connection>> connected;
  for (const auto& known : connections_)
    if (auto connection = known.lock(); connection && connection->State() == HubState::Connected)
      connected.push_back(connection);
  return connected;
}

// Skips by player and not by connection, so a second connection of the same player hears nothing
// either.
void ChatService::TellOthers(const std::string& pid, const std::string& method,
                             const Json& argument) {
  for (const auto& connection : Connected())
    if (connection->pid != pid) connection->Call(method, argument);
}

void ChatService::Post(const std::string& groupKey, Message message) {
  Group& group = groups_[groupKey];
  bool isFull = groupKey == FullGroup();
  message.date = DateTime::UtcNow().ToText("yyyy-MM-dd HH:mm:ss", InvariantCulture());
  group.messages.push_back(message);
  // The partner is marked even while connected; ReadMessage takes the mark away. The writer is
  // surely a member here, because SendMessage calls GroupOf just before. The full group has no
  // unread marks.
  if (!isFull) group.unreadBy.insert(group.partnerOf[message.writer]);
  Json told = Json::Object({{"GroupType", isFull ? "FC" : "SC"},
                            {"GroupKey", groupKey},
                            {"Pid", message.writer},
                            {"NickName", nicknames_[message.writer]},
                            {"MessageType", message.type},
                            {"Message", message.text},
                            {"GroupListMessage", message.text},
                            {"CreateDate", message.date}});
  // The writer's own connections get the same content under another method name, as the echo of
  // what was sent.
  for (const auto& connection : Connected())
    if (isFull || group.partnerOf.contains(connection->pid))
      connection->Call(
          connection->pid == message.writer ? "CallerReceivedMessage" : "ReceivedMessage", told);
}

// --- the service

std::string ChatService::GroupOf(const std::string& pid, const std::string& partner) {
  // Sorting the two ids gives both directions one key: "b" writing to "a" and "a" to "b" both use
  // "a_b".
  std::string key = std::min(pid, partner) + "_" + std::max(pid, partner);
  // Sets both members anew, which brings back one who had removed the group. The messages are
  // untouched.
  groups_[key].partnerOf = {{pid, partner}, {partner, pid}};
  return key;
}

// Pass registered pids only: indexing nicknames_ would add an unknown one, and being in that map
// is what counts as registered.
Json ChatService::Partner(const std::string& pid) {
  return Json::Object({{"PartnerPid", pid}, {"PartnerNickName", nicknames_[pid]}});
}

// The list is oldest first, and IsMine depends on the reader, so the same group reads differently
// for its two members.
Json ChatService::History(const Group& group, const std::string& reader) {
  Json list = Json::Array();
  for (const Message& message : group.messages)
    list.Add(Json::Object({{"IsMine", message.writer == reader ? "Y" : "N"},
                           {"WriterPid", message.writer},
                           {"WriterNickName", nicknames_[message.writer]},
                           {"ContentsType", message.type},
                           {"Contents", message.text},
                           {"CreateDate", message.date}}));
  return list;
}

// /ServerApi/OPERATION, /Api/Chat/OPERATION
web::Reply ChatService::Answer(const web::Request& request, const web::Path& path) {
  // Here the player comes from the token. In the server's calls below, it is the Pid in the body.
  if (path[0] == "Api") {
    auto player = pids_.find(web::Bearer(request));
    if (player == pids_.end()) return {.status = 401};
    return AnswerPlayer(path[2], request.body, player->second);
  }
  Json data = web::Body(request);
  std::string pid = data["Pid"].Text();
  if (path[1] == "ChatUserSync" && !pid.empty()) nicknames_[pid] = data["NickName"].Text();
  // Computed after the registration above, so a ChatUserSync that adds the player already reports
  // success.
  Json answer = ChatResult(nicknames_.contains(pid));
  if (path[1] == "GenerateToken" && nicknames_.contains(pid)) {
    // 24 random bytes make 32 characters of Base64. A new token does not end the earlier ones,
    // since the map is keyed by token.
    std::string token = crypto::Base64Url(crypto::RandomBytes(24));
    pids_[token] = pid;
    answer.Set("ResultToken", token);
  }
  return web::Give(answer);
}

web::Reply ChatService::AnswerPlayer(const std::string& operation, const std::string& form,
                                     const std::string& pid) {
  auto success = [](Json model = {}, std::string message = {}) {
    return web::Give(ChatResult(true, std::move(message), std::move(model)));
  };
  Json list = Json::Array();
  if (operation == "GetTopGroupMessage") return success(History(groups_[FullGroup()], pid));
  if (operation == "SetOverGroupRemove") return success();  // groups are not limited here
  // There is one entry for each open connection, so a player connected twice is listed twice.
  if (operation == "GetFullGroupUserList") {
    for (const auto& connection : Connected()) list.Add(Partner(connection->pid));
    return success(list);
  }
  if (operation == "GetMyGroupList") {
    // The full group has no partnerOf entries and so drops out, as does a group this player has
    // removed.
    for (auto& [key, group] : groups_)
      if (group.partnerOf.contains(pid))
        list.Add(Partner(group.partnerOf[pid])
                     .Set("GroupKey", key)
                     .Set("IsNewMessage", group.unreadBy.contains(pid))
                     .Set("LastMessage", group.messages.empty() ? "" : group.messages.back().text));
    return success(list);
  }
  // The key travels in the message field and the partner in the model. The group is made if the
  // two have none yet.
  if (std::string partner = web::Field(form, "Pid");
      operation == "GetGroupKeyByPid" && nicknames_.contains(partner))
    return success(Partner(partner), GroupOf(pid, partner));

  // The remaining operations need a group the player belongs to. A stranger gets the same answer
  // as for a missing key, and this comes before the 404 for an unknown operation.
  auto found = groups_.find(web::Field(form, "GroupKey"));
  if (found == groups_.end() || !found->second.partnerOf.contains(pid))
    return web::Give(ChatResult(false, "no such group"));
  Group& group = found->second;
  if (operation == "GetGroupDetail")
    return success(Json::Object(
        {{"PartnerInfo", Partner(group.partnerOf[pid])}, {"MessageList", History(group, pid)}}));
  if (operation != "SetGroupRemove") return {.status = 404};
  // Only this player's membership goes. The partner still sees the group and its history, and
  // GroupOf can restore the entry.
  group.partnerOf.erase(pid);
  return success();
}

}  // namespace client::practice
