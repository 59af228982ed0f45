/*
 * Forwards a bonus game's countdown and messages to the interface looked up at creation, testing
 * for it at each call.
 */
#include "slots/legacy/bonus/casino_sender.h"

namespace client::legacy {

FIELDS(CasinoSender)
METHODS(CasinoSender, OnGameScoreMessage)

void CasinoSender::OnSTOChangeCallback(Ref<SceneObject> target, std::string methodName) const {
  // Call this before OnSTOEventStart, which carries no target of its own.
  if (interfaceManager)
    interfaceManager->OnSTOEventCallback({.target = target, .methodName = std::move(methodName)});
}

void CasinoSender::OnSTOEventStart() const {
  if (interfaceManager) interfaceManager->OnSTOEventStart();
}

void CasinoSender::OnSTOEventEnd() const {
  if (interfaceManager) interfaceManager->OnSTOEventEnd();
}

void CasinoSender::OnGameMessage(std::string_view text) const {
  if (interfaceManager) interfaceManager->OnGameMessage(text);
}

void CasinoSender::OnGameScoreMessage(int64_t score) const {
  if (interfaceManager) interfaceManager->OnGameScoreMessage(score);
}

}  // namespace client::legacy
