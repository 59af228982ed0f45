#pragma once
// The words that all tables have for their servers, sounds, texts and views.
#include "engine/ui/view_helpers.h"

namespace client {

enum class SND : int;
struct IRuxMsg;

// --- the servers
void SendToGame(const IRuxMsg& request);
void SendToLobby(const IRuxMsg& request);

// The busy indicator. Both block the table; the second also darkens it.
void ShowSpinner();
void ShowDimSpinner();
void HideSpinner();
// Only until a second press does no harm, for what must not cost a player his turn: until
// HideSpinner, but three seconds at most.
void BlockBriefly();

// --- sounds and texts
Ref<AudioSource> PlaySound(SND sound);
void PlayVoice(SND line);
void PlayClickSound();  // of a menu's button

std::string MoneyText(int64_t amount);
void ShowRefusal(std::string_view titleKey, std::string message);  // a box with an OK
// The same, in the words of the table whose keys begin with `prefix`, as "TEXT_BJSR_".
void ShowMakeRoomRefusal(std::string_view prefix, int errorCode);
void ShowBanishRefusal(std::string_view prefix, int errorCode);
std::string RefusalText(int errorCode);  // where the refused request has none of its own

// --- views

// Shows the animator's object and plays the state from its start; without a name the current one.
void PlayFromStart(const Ref<Animator>& animator, std::string_view state = {});
// Shows the effect, and hides it when its animation has ended.
Routine PlayOnce(Ref<Animator> effect);

}  // namespace client
