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

// --- sounds and texts
Ref<AudioSource> PlaySound(SND sound);
void PlayVoice(SND line);
void PlayClickSound();  // of a menu's button

std::string MoneyText(int64_t amount);
void ShowRefusal(std::string_view titleKey, std::string message);  // a box with an OK

// --- views. These add to the engine's own.
using engine::IsShown, engine::SetShown;

template <std::derived_from<Component> T>
bool IsShown(const Ref<T>& view) {
  return view && view->object->IsActiveSelf();
}
template <std::ranges::range List>
void SetShown(const List& views, bool shown) {
  for (const auto& view : views) SetShown(view, shown);
}
// Each argument is a view or a list of views.
template <class... Views>
void ShowAll(const Views&... views) {
  (SetShown(views, true), ...);
}
template <class... Views>
void HideAll(const Views&... views) {
  (SetShown(views, false), ...);
}
template <class View>
void ShowOnly(const std::vector<View>& views, int index) {
  HideAll(views);
  SetShown(ItemAt(views, index), true);
}

// Shows the animator's object and plays the state from its start; without a name the current one.
void PlayFromStart(const Ref<Animator>& animator, std::string_view state = {});
// Shows the effect, and hides it when its animation has ended.
Routine PlayOnce(Ref<Animator> effect);

}  // namespace client
