/*
 * Shows one of up to three pictures behind the lobby and cross-fades to another when a change
 * command arrives. OnCreated picks the first picture from the last played game and the channel
 * mode and shows it without a fade. From then on _currentType names the picture that is shown or
 * fading in.
 */
#include "lobby/scene/lobby_change_background.h"

#include "app/base/extensions.h"
#include "app/data/config.h"
#include "app/data/game_code.h"
#include "app/data/player_prefs.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "lobby/scene/lobby_commands.h"

namespace client {

FIELDS(LobbyChangeBackground, _imgSlot, _imgFyxCoin, _imgPokerChip, _goChristmasEventParticle)

Ref<Image> LobbyChangeBackground::ImageOf(LOBBY_BACKGROUND_TYPE type) const {
  switch (type) {
    case LOBBY_BACKGROUND_TYPE::SLOT: return _imgSlot;
    case LOBBY_BACKGROUND_TYPE::FYXCOIN: return _imgFyxCoin;
    case LOBBY_BACKGROUND_TYPE::POKERCHIP: return _imgPokerChip;
    default: return {};
  }
}

void LobbyChangeBackground::OnCreated() {
  Managers::Command().AddCommandListener(this, &LobbyChangeBackground::OnChangeBackground);
  int lobby = Utils::PlayerPrefs::LoadLastPlayGame();
  if (lobby == 0 || lobby == GAME_CODE_SLOT)
    _currentType = LOBBY_BACKGROUND_TYPE::SLOT;
  else
    _currentType = LocatorHelper::GetChannelMode() != CARD_GAME_CHANNEL_MODE::FYXCOIN
                       ? LOBBY_BACKGROUND_TYPE::POKERCHIP
                       : LOBBY_BACKGROUND_TYPE::FYXCOIN;
  // Sets each picture outright, so that the one of _currentType starts enabled and opaque whatever
  // state the others were saved in.
  for (const Ref<Image>& image : {_imgSlot, _imgFyxCoin, _imgPokerChip}) {
    if (!image) continue;
    bool isShown = image == ImageOf(_currentType);
    image->SetEnabled(isShown);
    image->SetAlpha(isShown ? 1 : 0);
  }
  const auto& config = Managers::Data().Config().GlobalConfigData;
  SetShown(_goChristmasEventParticle, config && StringExtension::ToBool(config->IsXMasEvent));
}

void LobbyChangeBackground::OnChangeBackground(const LobbyCommandChangeBackground& command) {
  constexpr double kFade = 1;
  if (command.BackType == _currentType) return;
  if (Ref<Image> old = ImageOf(std::exchange(_currentType, command.BackType))) {
    Tween::KillOf(old);
    Tween::Fade(old, 0, kFade).OnComplete(this, [old] { old->SetEnabled(false); });
  }
  if (Ref<Image> shown = ImageOf(_currentType)) {
    // Without this, a fade-out still under way would end by disabling the picture that is now
    // wanted.
    Tween::KillOf(shown);
    // A picture caught while fading out is still enabled and goes on from its present alpha.
    if (!shown->IsEnabled()) {
      shown->SetAlpha(0);
      shown->SetEnabled(true);
    }
    Tween::Fade(shown, 1, kFade);
  }
}

}  // namespace client
