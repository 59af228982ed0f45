/*
 * Passes calls for a bonus game on to the extension and prepares the argument that starts one.
 * Starting and stopping need an extension and wait for it to finish. Auto play can fall back to a
 * message to the bonus game's object, while data to save is dropped where the extension doesn't
 * take it.
 */
#include "slots/legacy/hub/bonus_controller.h"

#include "engine/animation/animator.h"
#include "slots/legacy/hub/controller.h"

namespace client::legacy {

FIELDS(SlotGameControllerBonusExtension, bonusController)
FIELDS(SlotGameControllerBonusBase, gameController, bonusGameObject, startBonusGameMessage,
       startAutoPlayMessage, extension)

namespace {
using BonusHook = SlotGameControllerBonusExtension::Hook;
}

SlotBonusGameInfo::SlotBonusGameInfo(Ref<SceneObject> sender, int64_t playPoint, int64_t winPoint,
                                     int64_t betMoney, int betPerLine, std::vector<int> scoreList,
                                     std::vector<double> jackpot, Ref<Animator> interaction)
    : sender(sender),
      playPoint(playPoint),
      winPoint(winPoint),
      betMoney(betMoney),
      betPerLine(betPerLine),
      scoreList(std::move(scoreList)),
      extra(std::move(jackpot)),
      interaction(interaction) {
  // With a bet of 500, {10, 5, 2} becomes {10, 2500, 1000}; an empty list or a single entry stays
  // as it is.
  for (size_t i = 1; i < extra.size(); ++i) extra[i] *= static_cast<double>(betMoney);
}

Routine SlotGameControllerBonusBase::StartBonusGame() {
  // Without an extension the routine logs and ends at once, so whoever waits for it goes on.
  if (!extension) co_return zqDebug::LogError("Bonus Extension is null.");
  co_await extension->StartBonusGame();
}

Routine SlotGameControllerBonusBase::StopBonusGame() {
  if (!extension) co_return zqDebug::LogError("Bonus Extension is null.");
  co_await extension->StopBonusGame();
}

void SlotGameControllerBonusBase::StartAutoPlay() {
  if (TakesOver(extension, BonusHook::StartAutoPlay)) return extension->StartAutoPlay();
  if (bonusGameObject) bonusGameObject->SendMessage(startAutoPlayMessage);
}

void SlotGameControllerBonusBase::SaveBonusGame(const Bytes& bonusGameData) {
  if (TakesOver(extension, BonusHook::SaveBonusGame)) extension->SaveBonusGame(bonusGameData);
}

}  // namespace client::legacy
