#pragma once
// What all bonus games do alike: read the score list, and ask things of the open machine.
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy::BonusGame {

// --- the score list: the total in total bets, the type of the game, then what belongs to the game

int Entry(const SlotBonusGameInfo& info, size_t index);       // 0 past its end
int64_t Amount(const SlotBonusGameInfo& info, size_t index);  // that entry times the total bet
inline int64_t Total(const SlotBonusGameInfo& info) { return Amount(info, 0); }
inline int Type(const SlotBonusGameInfo& info) { return Entry(info, 1); }

// --- the win. The listener gets the message when it is done; from a count-up, with the shown win.

void CountUp(int64_t score, Ref<SceneObject> listener, std::string message);
void AddAtOnce(int64_t score);
// Appends what the hub's OnAddScore takes.
ValueList CreateAddScoreList(ValueList list, int64_t score, Ref<SceneObject> listener,
                             std::string message, bool isAnimation);
void ShowResult(int64_t total, Ref<SceneObject> listener = {}, std::string message = {});

bool IsMachineOpen();  // a design can also be tried alone

// --- the countdown, which sends the message during auto spin when the player doesn't act. Without
// a machine there is none.

void StartCountdown(Ref<SceneObject> listener, std::string message);
void StopCountdown();

}  // namespace client::legacy::BonusGame
