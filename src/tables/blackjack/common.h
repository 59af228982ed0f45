#pragma once
// For the source files of the Blackjack table: its messages, sounds and small operations on views.
#include "app/base/log.h"
#include "app/base/proc_script.h"
#include "app/hub/context_manager.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/sound/snd.h"
#include "app/sound/sound.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/object_pool.h"
#include "app/ui/sprite_setter.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/view_helpers.h"
#include "net/network_controller_game.h"
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "protocol/Kavrin/CasinoServerNotice_Ntf.h"
#include "protocol/Kavrin/ChangeSeatStatus_Ntf.h"
#include "protocol/Kavrin/ChangeSeatStatus_Req.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "protocol/blackjack.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client::blackjack {

using enum bj::TBLACKJACKT_GAME_STATE;
using enum bj::TBlackJackJokbo;
using enum bj::TCHIP_BET_BUTTONTYPE;
using enum bj::TURNBET_BUTTONTYPE;
using enum Kavrin::TRESERVATION_TYPE;

inline constexpr std::string_view kSoundBundle = "blackjack/blackjack_sounds";
inline constexpr std::string_view kFlightId = "tweenObject";  // of all flights of cards and chips
inline constexpr int kNotEnoughGold = 6051;

// --- sounds, texts and requests

inline Ref<AudioSource> Sound(std::string_view name, float volume = 1) {
  return Managers::Sound().PlaySFXFromBundle(kSoundBundle, name, volume);
}
inline void MenuSound() {
  Managers::Sound().PlaySFXFromBundle("submodule/submodule_vantry_game_common", "fx_botton");
}
inline void Voice(SND line) { Managers::Sound().PlayVoice(line); }

inline std::string MoneyText(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount); }

inline void Send(const IRuxMsg& request) { Managers::GameNetwork().GameSend(request); }
inline void ShowSpinner() { Managers::Indicator().ShowLoading(true, false, false, true); }
inline void HideSpinner() { Managers::Indicator().ShowLoading(false); }

// --- views

template <class... View>
void HideAll(const View&... views) {
  (SetShown(views, false), ...);
}
template <class... View>
void ShowAll(const View&... views) {
  (SetShown(views, true), ...);
}
template <class T>
bool IsUp(const Ref<T>& view) {
  return view && view->object->IsActiveSelf();
}

// Shows the animator's object and plays the state from its start.
inline void ShowState(const Ref<Animator>& animator, std::string_view state) {
  if (!animator) return;
  animator->object->SetActive(true);
  animator->SetEnabled(true);
  animator->Play(state, 0, 0);
}
// An animator begins anew when its object is activated.
inline void Replay(const Ref<Animator>& animator) {
  HideAll(animator);
  ShowAll(animator);
}

// An object of the bundles under an anchor.
Ref<SceneObject> PlaceAsset(std::string_view assetName, Ref<SceneObject> anchor, int siblingIndex,
                            bool isActive, Vec3 position = {});

// --- hands. What a message lacks reads as an empty hand, or as a card that lies face down.

const bj::BlackJackCardList& HandOf(const bj::BlackJackCardInfo& hands, int index = 0);
inline int CardsIn(const bj::BlackJackCardList& hand) {
  return static_cast<int>(hand.lists.size());
}
inline int CardOf(const bj::BlackJackCardList& hand, int index) {
  return index >= 0 && index < CardsIn(hand) ? hand.lists[index] : -1;
}
inline bool IsFace(int card) { return card >= 0 && card < 52; }
inline bool IsAce(int card) { return IsFace(card) && card % 13 == 12; }

}  // namespace client::blackjack
