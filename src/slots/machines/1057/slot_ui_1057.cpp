/*
 * Shows the free spins' frame, the link feature's counter and running win, and the jackpots, and
 * covers the screen while the boards change. The running win lives in coinValue: opening the
 * bottom panel resets it, and each coin or grand jackpot adds to it before the text counts up. A
 * transition keeps the callback it is given until the animation, or Close, runs it.
 */
#include "slots/machines/1057/slot_ui_1057.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/common/coin_link/coins.h"
#include "slots/machines/common/common.h"

namespace slots::s1057 {

FIELDS(SlotUI1057, jackpotHUD, jackpotAnim, baseUI, linkUI, bottomUI, bottomUIText, coinEndTarget,
       coinAddDuration, freespinStartSFX)
FIELDS(JackpotPopup1057, anim, jackpotCoinText, jackpotCoinDurations, miniSFX, minorSFX, majorSFX,
       grandSFX)
FIELDS(LinkStartPopup1057)
FIELDS(FreeTransition1057, anim)
METHODS(FreeTransition1057, ExecuteTransition)
FIELDS(LinkTransition1057)

void SlotUI1057::FreespinStart() {
  Play(freespinStartSFX);
  baseUI->SetBool("In", true);
}
void SlotUI1057::FreespinEnd() { baseUI->SetBool("In", false); }

// --- the counter

void SlotUI1057::OpenLink() { linkUI->object->SetActive(true); }
void SlotUI1057::CloseLink() { linkUI->object->SetActive(false); }
// Only triggers the closing animation; the object stays active until CloseLink, which therefore
// has to come later.
void SlotUI1057::EndLink() { linkUI->SetTrigger("End"); }
void SlotUI1057::RecoveryLinkCount() { linkUI->SetTrigger("Recovery"); }
void SlotUI1057::UseLinkCount() { linkUI->SetTrigger("Down"); }

// --- the win

void SlotUI1057::OpenLinkBottomUI() {
  coinValue = 0;
  bottomUI->object->SetActive(true);
  SetNumber(bottomUIText, 0);
  // Leaves the panel blank instead of showing a 0 until the first amount arrives.
  bottomUIText->text.clear();
}

// The text gets the new sum, not the amount: with 200 collected, an amount of 300 counts up to
// 500.
void SlotUI1057::HitGrandJackpot(int64_t amount, float duration) {
  SetNumber(bottomUIText, coinValue += amount, {}, duration);
}

void SlotUI1057::HitLinkSymbol(int64_t amount) {
  SetNumber(bottomUIText, coinValue += amount, {}, coinAddDuration);
  bottomUI->SetTrigger("Hit");
}

void SlotUI1057::EndLinkBottomUI() { bottomUI->SetTrigger("End"); }
void SlotUI1057::CloseLinkBottomUI() { bottomUI->object->SetActive(false); }

// --- jackpots

void SlotUI1057::WinJackpot(int kind) { jackpotAnim->SetInteger("Grade", kind); }

// Needs Setup to have been called, as the amount comes from the machine. A kind at or above the
// machine's jackpot count is ignored.
void SlotUI1057::UpdateToNextJackpotValue(int kind) {
  if (kind < slot->GetJackpotCoinsCount()) SetJackpotValue(kind, slot->GetJackpotCoins(kind));
}

void SlotUI1057::SetJackpotValue(int kind, int64_t amount) {
  jackpotHUD->SetCoins(kind, amount, true);
}

void JackpotPopup1057::Open(int kind, int64_t amount) {
  constexpr std::string_view triggers[] = {"Grand", "Major", "Minor", "MIni"};
  constexpr int kMini = 3;
  // A kind outside 0 to 3 is treated as the mini, so 7 becomes 3. The triggers and the sounds
  // below share this order, and jackpotCoinDurations needs an entry for the resulting kind,
  // because at() throws without one.
  if (kind < 0 || kind > kMini) kind = kMini;
  kind_ = kind;
  anim->SetTrigger(triggers[kind]);
  Play(std::array{grandSFX, majorSFX, minorSFX, miniSFX}[kind]);
  SetNumber(jackpotCoinText, 0);
  SetNumber(jackpotCoinText, amount, {}, GetCoinDuration(kind));
}

// Reads the text as it stands, so during the count it gives the number reached so far.
void JackpotPopup1057::Describe(Description& out) {
  std::string name = kind_ == kGrandCoin ? "grand" : JackpotCoinName(kind_);
  out.Label(jackpotCoinText, Format("The {0} jackpot: {1}", name, jackpotCoinText->text));
}

// --- transitions

void FreeTransition1057::Run(bool isIn, std::function<void()> onTransition) {
  // Stored before the animator is told, so it is there when the animation asks for it. A callback
  // still waiting from an earlier run is replaced and never runs.
  onTransition_ = std::move(onTransition);
  anim->SetBool("IsIn", isIn);
}

void FreeTransition1057::ExecuteTransition() {
  // The member is emptied before the call, so a second call, even one from inside the callback,
  // finds nothing to run.
  if (auto onTransition = std::exchange(onTransition_, {})) onTransition();
}

void LinkTransition1057::Run(bool isIn, std::function<void()> onTransition) {
  object->SetActive(true);
  Base::Run(isIn, std::move(onTransition));
}

void LinkTransition1057::Close() {
  ExecuteTransition();  // the reels change places even if the animation was late
  object->SetActive(false);
}

}  // namespace slots::s1057
