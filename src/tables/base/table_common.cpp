/*
 * Gives the tables short calls in place of the managers for network, indicator, sound and popups.
 * Refusals are worded by building a text key from the request's name and the error code, with a
 * general text for codes that have none. The animation helpers at the end restart a state or play
 * an effect once.
 */
#include "tables/base/table_common.h"

#include "app/screen.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "tables/base/room_codes.h"

namespace client {

void SendToGame(const IRuxMsg& request) { Managers::GameNetwork().GameSend(request); }
void SendToLobby(const IRuxMsg& request) { Managers::LobbyNetwork().LobbySend(request); }

void ShowSpinner() { Managers::Indicator().ShowLoading(true, false); }
void ShowDimSpinner() { Managers::Indicator().ShowLoading(true); }
void HideSpinner() { Managers::Indicator().ShowLoading(false); }
void BlockBriefly() { Managers::Indicator().ShowTimeLoading(3, false, true); }

Ref<AudioSource> PlaySound(SND sound) { return Managers::Sound().PlaySFX(sound); }
void PlayVoice(SND line) { Managers::Sound().PlayVoice(line); }
void PlayClickSound() {
  Managers::Sound().PlaySFXFromBundle("submodule/submodule_vantry_game_common", "fx_botton");
}

std::string MoneyText(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount); }

void ShowRefusal(std::string_view titleKey, std::string message) {
  Managers::Popup().CreateMsgOneBtnPopup(LocalizeWapper::GetString(titleKey), std::move(message));
}

namespace {
void ShowRefusalOf(std::string request, int errorCode, std::initializer_list<int> codesWithText) {
  // With "TEXT_BJSR_MAKEROOM" code 6051 gives the key "TEXT_BJSR_MAKEROOM_ANS_E6051"; a code not
  // listed gives "TEXT_BJSR_MAKEROOM_ANS_E_ETC", with the code handed over as its argument.
  bool hasText = std::ranges::count(codesWithText, errorCode) > 0;
  ShowRefusal(request + "_ANS_E_T",
              LocalizeWapper::Format(
                  request + "_ANS_E" + (hasText ? std::to_string(errorCode) : "_ETC"), errorCode));
}
}  // namespace

void ShowMakeRoomRefusal(std::string_view prefix, int errorCode) {
  ShowRefusalOf(std::string(prefix) + "MAKEROOM", errorCode, {kNotEnoughGold, kKicked});
}

void ShowBanishRefusal(std::string_view prefix, int errorCode) {
  constexpr int kNotAllowed = 1206;
  ShowRefusalOf(std::string(prefix) + "BANISHFROMROOM", errorCode, {kNotAllowed});
}

std::string RefusalText(int errorCode) {
  // No answer is no refusal by the server, so it reads as a timeout instead of showing its number.
  return errorCode == kNoAnswer ? LocalizeWapper::GetString("NETWORK_ERROR_TIMEOUT")
                                : LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", errorCode);
}

void PlayFromStart(const Ref<Animator>& animator, std::string_view state) {
  if (!animator) return;
  animator->object->SetActive(true);
  animator->SetEnabled(true);
  // The current state is read only after the object and the animator are on; the last 0 rewinds it
  // even if it is already playing.
  animator->Play(state.empty() ? animator->CurrentState().FullPath() : std::string(state), 0, 0);
}

// Takes the reference by value, as the coroutine still needs it after the caller has gone on.
Routine PlayOnce(Ref<Animator> effect) {
  SetShown(effect, true);
  co_await WaitForEnd(effect);
  SetShown(effect, false);
}

}  // namespace client
