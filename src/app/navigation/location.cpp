/*
 * Gives places their log text and decides what they may be pushed onto. Locator::Push calls
 * Validation while the old stack is still whole, so a place that is about to be dropped counts
 * too. A channel asks for a main lobby in the stack, a table for the channel of its own game.
 */
#include "app/navigation/location.h"

#include <cxxabi.h>

#include "app/navigation/locator.h"

namespace client {

std::string Location::ToString() const {
  // The demangler allocates with malloc, hence free as the deleter.
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr), std::free);
  std::string_view full = name.get();
  // "client::Location_Login" has its last colon at 7, so the text from 8 on is kept. Without a
  // colon, npos + 1 wraps to 0 and keeps the whole name.
  return std::string(full.substr(full.rfind(':') + 1));
}
std::string Location_Lobby_Channel_Baccarat::ToString() const {
  return Location::ToString() + "(" + EnumName(CustomMode) + ")";
}

bool Location_Lobby_Channel::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby>();
}
bool Location_InGame_SPoker::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_SPoker>();
}
bool Location_InGame_Badugi::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_Badugi>();
}
bool Location_InGame_NPoker::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_NPoker>();
}
bool Location_InGame_Holdem::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_Holdem>();
}
bool Location_InGame_Baccarat::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_Baccarat>();
}
bool Location_InGame_Blackjack::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_Blackjack>();
}
bool Location_InGame_Taisai::Validation(const Locator& locator) const {
  return locator.Contain<Location_Lobby_Channel_Taisai>();
}

}  // namespace client
