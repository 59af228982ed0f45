#pragma once
// How the practice operator answers. One rule a request, beside the others of its feature in
// rules_*.cpp; what a rule leaves alone stays empty, and errorCode 0 is success.
//
//   RULE(MyMoney_Req) { answer.money = player.account.money; }
//
// A notice sent by a rule (client.Send) goes out before the answer, one sent with
// client.SendLater(0, ...) after it.
#include "practice/operator.h"

namespace client::practice {

using Rule = std::function<void(Session& client, const IRuxMsg& request)>;
bool AddRule(uint32_t requestId, Rule rule);

template <class R>
using RuleBody = void (*)(Session& client, Player& player, const R& request,
                          typename R::Answer& answer);
template <class R>
bool AddRule(RuleBody<R> body) {
  return AddRule(R::msgid_, [body](Session& client, const IRuxMsg& request) {
    typename R::Answer answer;
    body(client, *client.player, static_cast<const R&>(request), answer);
    client.Send(answer);
  });
}

#define RULE(Request) PRACTICE_RULE(Request, ENGINE_JOIN(rule, __COUNTER__))
#define PRACTICE_RULE(Request, name)                                                          \
  static void name(::client::practice::Session&, ::client::practice::Player&, const Request&, \
                   Request::Answer&);                                                         \
  [[maybe_unused]] static const bool ENGINE_JOIN(name, Added) =                               \
      ::client::practice::AddRule<Request>(&name);                                            \
  static void name([[maybe_unused]] ::client::practice::Session& client,                      \
                   [[maybe_unused]] ::client::practice::Player& player,                       \
                   [[maybe_unused]] const Request& request,                                   \
                   [[maybe_unused]] Request::Answer& answer)

}  // namespace client::practice
