/*
 * Dresses the loading screen for a game and types out texts letter by letter. SetToolTip draws a
 * random tip key from the list for the lobby or the game, shows its localized text, and colours
 * and spins the icon. The typing component keeps the full text apart from the shown one and runs a
 * single routine that reads it anew at each step, so text and speed can change while it runs.
 */
#include "startup/game_loading_screen.h"

#include "app/data/game_code.h"
#include "app/screen.h"

namespace client {

// --- tips ---------------------------------------------------------------------------------------

FIELDS(LoadingTipTable, _lobbyTips, _baccaratTips, _blackjackTips, _taisaiTips, _etcTips)

std::string LoadingTipTable::GetTipKey_Game(int gameCode) const {
  switch (gameCode) {
    case GAME_CODE_BACCARAT: return RandomTipKey(_baccaratTips);
    case GAME_CODE_BLACKJACK: return RandomTipKey(_blackjackTips);
    case GAME_CODE_TAISAI: return RandomTipKey(_taisaiTips);
    // Any other game, hold'em among them, draws from the general tips.
    default: return RandomTipKey(_etcTips);
  }
}

std::string LoadingTipTable::RandomTipKey(const std::vector<std::string>& keys) {
  // An empty list has no index to draw, so the key is empty.
  if (keys.empty()) return {};
  return keys[RandomInt(0, static_cast<int>(keys.size()))];
}

// --- the screen ---------------------------------------------------------------------------------

FIELDS(GameLoadingScreen, ImgLoadingIcon, TxtGameTip, Baccarrat_Color, Blackjack_Color,
       Holdem_Color, Taisai_Color)

Color GameLoadingScreen::ColorOf(int gameCode) const {
  switch (gameCode) {
    case GAME_CODE_HOLDEM: return Holdem_Color;
    case GAME_CODE_BACCARAT: return Baccarrat_Color;
    case GAME_CODE_BLACKJACK: return Blackjack_Color;
    case GAME_CODE_TAISAI: return Taisai_Color;
    default: return {1, 1, 1, 1};
  }
}

void GameLoadingScreen::SetToolTip(int gameCode, bool bMoveLobby) {
  // Without a text field the icon is left alone too; without a tip table only the text stays as it
  // was.
  if (!TxtGameTip) return;
  if (Ref<LoadingTipTable> tips = LoadingTipTable::Get())
    TxtGameTip->text = LocalizeWapper::GetString(bMoveLobby ? tips->GetTipKey_Lobby()
                                                            : tips->GetTipKey_Game(gameCode));
  if (!ImgLoadingIcon) return;
  ImgLoadingIcon->color = ColorOf(gameCode);
  // -3600 degrees over a duration of 10 is ten full turns, one per unit of time. Linear easing
  // keeps the speed even where the endless loop starts over.
  Tween::LocalRotate(ImgLoadingIcon->object, {0, 0, -3600}, 10, Turn::Full)
      .SetEase(Ease::Linear)
      .SetLoops(-1);
}

// --- typing -------------------------------------------------------------------------------------

FIELDS(TextTypingAnimation, Txt, AutoStart, TypingSpeed, Repeat)

void TextTypingAnimation::OnCreated() {
  if (!Txt) Txt = GetComponent<Text>();
  // Keeps the text set in the scene, which DoTyping without arguments writes out.
  if (Txt) originText = Txt->text;
}
void TextTypingAnimation::OnEnabled() {
  if (AutoStart) DoTyping();
}

void TextTypingAnimation::DoTyping() { DoTyping(originText, TypingSpeed); }
void TextTypingAnimation::DoTyping(std::string text, float speed) {
  SetText(std::move(text));
  TypingSpeed = speed;
  // A routine still held is not started twice; it picks up the new text and speed by itself.
  if (!typing_) typing_ = StartRoutine(Type());
}
void TextTypingAnimation::SetText(std::string text) {
  originText = std::move(text);
  Txt->text = originText;
}
// Leaves the text as far as it has been written.
void TextTypingAnimation::Stop() { typing_.Stop(); }

// The text may change while it is written.
Routine TextTypingAnimation::Type() {
  do {
    Txt->SetEnabled(false);
    Txt->SetEnabled(true);
    Txt->text.clear();
    // This wait also lets a repeated empty text yield, as the loop below then has no steps.
    co_await Seconds(TypingSpeed);
    // The length is read at each step: if "hello" becomes "goodbye" after 3 letters, the next step
    // shows "good". If the new text is shorter than the count, the loop ends with the whole text
    // that SetText has put there.
    for (int count = 1; count <= text::Length(originText); ++count) {
      Txt->text = text::Substring(originText, 0, count);
      co_await Seconds(TypingSpeed);
    }
  } while (Repeat);
}

}  // namespace client
