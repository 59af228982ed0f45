#pragma once
// For the source files of the Blackjack table: its messages, sounds and hands.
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
#include "protocol/Kavrin/BanishFromRoom_Req.h"
#include "protocol/Kavrin/ChangeSeatStatus_Req.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "tables/base/room_codes.h"
#include "tables/base/table_common.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client::blackjack {

using enum bj::TBLACKJACKT_GAME_STATE;
using enum bj::TBlackJackJokbo;
using enum bj::TCHIP_BET_BUTTONTYPE;
using enum bj::TURNBET_BUTTONTYPE;
using enum Kavrin::TRESERVATION_TYPE;

inline constexpr std::string_view kSoundBundle = "blackjack/blackjack_sounds";
inline constexpr std::string_view kFlightId = "tweenObject";  // of all flights of cards and chips

inline Ref<AudioSource> PlayFx(std::string_view name, float volume = 1) {
  return Managers::Sound().PlaySFXFromBundle(kSoundBundle, name, volume);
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
