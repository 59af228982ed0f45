/*
 * Keeps the round names on offer and a first-in, first-out queue of requests for them, which the
 * deal command fills and Take empties.
 */
#include "practice/slots/named_rounds.h"

#include "engine/text/text.h"
#include "terminal/commands.h"

namespace client::practice {

void NamedRounds::Offer(std::vector<std::string> names) {
  offered_ = std::move(names);
  // The new list must be in place first, because IsOffered searches it.
  std::erase_if(requested_, [this](const std::string& name) { return !IsOffered(name); });
}

bool NamedRounds::IsOffered(std::string_view name) const {
  return std::ranges::count(offered_, name) > 0;
}

bool NamedRounds::Request(std::string_view name) {
  if (!IsOffered(name)) return false;
  // The same name may wait here twice and is then dealt twice.
  requested_.emplace_back(name);
  return true;
}

std::optional<std::string> NamedRounds::Take() {
  if (requested_.empty()) return std::nullopt;
  std::string name = std::move(requested_.front());
  requested_.pop_front();
  return name;
}

COMMAND(deal, "[ROUND]", "practice: the slot machine's next paid spin begins that round") {
  NamedRounds& rounds = NamedRounds::Current();
  if (rounds.Offered().empty()) throw CommandError(Say("open a slot machine first"));
  // Serves as the reply to a bare "deal" and as the end of the error below.
  const std::string offered = Say("the rounds are {0}", text::Join(rounds.Offered(), ", "));
  if (arguments.empty()) return offered;
  if (!rounds.Request(arguments))
    throw CommandError(Say("there is no round {0}", arguments) + "; " + offered);
  return "";
}

}  // namespace client::practice
