#pragma once
// The platform's chat, for one run: its service on the web, and the hub's end of each connection.
// Players register with {"Pid", "NickName"}.
#include "engine/platform/hub_connection.h"
#include "practice/platform/requests.h"

namespace client::practice {

class ChatService {
 public:
  web::Reply Answer(const web::Request& request, const web::Path& path);
  std::shared_ptr<platform::HubConnection> MakeConnection();

 private:
  class Connection;
  struct Message {
    std::string writer, type, text, date;
  };
  struct Group {
    std::map<std::string, std::string> partnerOf;  // by member; the full group has none
    std::set<std::string> unreadBy;
    std::vector<Message> messages;
  };

  web::Reply AnswerPlayer(const std::string& operation, const std::string& form,
                          const std::string& pid);
  std::string GroupOf(const std::string& pid, const std::string& partner);  // makes it
  void Post(const std::string& groupKey, Message message);
  void TellOthers(const std::string& pid, const std::string& method, const Json& argument);
  std::vector<std::shared_ptr<Connection>> Connected() const;
  Json Partner(const std::string& pid);
  Json History(const Group& group, const std::string& reader);

  std::map<std::string, std::string> nicknames_;  // by pid
  std::map<std::string, std::string> pids_;       // by token
  std::map<std::string, Group> groups_;
  std::vector<std::weak_ptr<Connection>> connections_;
};

}  // namespace client::practice
