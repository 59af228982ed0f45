// How the main reels give way to the link board, and come back.
#include "engine/ui/canvas.h"
#include "slots/machines/1020/link_feature.h"
#include "slots/machines/1020/link_feature_gate_animation.h"
#include "slots/machines/1020/link_feature_hud.h"
#include "slots/machines/1020/slot_machine_1020.h"
#include "slots/machines/common/common.h"

namespace slots::s1020 {

// --- states

Routine SlotMachine1020::LinkFeatureStartState() {
  // A press left over from an earlier feature would open the gate without waiting, and spins are
  // refused until the board is ready.
  featureStartTrigger_ = spinEnabled_ = false;
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  reelGroup->ClearExtraStopDelayTimes();
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  reelGroupHelper->SetVisualSymbolsByID(coinSymbolID, SymbolVisualType::Appear, 0, true, true);
  Play(linkFeatureHitSFX);
  co_await Seconds(coinLightStartDelay);
  co_await CoinLightEffect();
  co_await Seconds(coinLightEndDelay);
  DispatchWinCoins(0, 0, WinGrade::None, true);

  co_await CloseGateOverReels();
  co_await WaitForFeatureStart();
  Play(gateOpenSound);
  linkFeatureHUD->Show();
  featureStartButton->object->SetActive(false);
  linkFeatureGateAnim->Resume();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  ZoomRoot(rootFeatureScale, rootFeatureY, rootFeatureMoveDuration);
  co_await Seconds(rootFeatureMoveDuration);

  Play(bonusBgm);
  // Has to come before Play, which lasts as long as the respins: while it is false, StartSpin
  // drops presses.
  spinEnabled_ = true;
  DispatchUseSpinUI(true);
  co_await linkFeature->Play();
  NextState(LINK_FEATURE_END_STATE);
}

Routine SlotMachine1020::LinkFeatureEndState() {
  spinEnabled_ = false;
  DispatchUseSpinUI(false);
  co_await ShowFeatureWin();

  // The substitute looks are global, so they must go before the main reels show again.
  ChangeSubstitueSymbolVisualsByReelGroupType(ReelGroupType::Main);
  Play(gateSound);
  // Unlike on the way in, the gate isn't paused. The boards change places in the callback, while
  // this routine goes on to the zoom.
  linkFeatureGateAnim->EndAnimation([this](auto) {
    SwitchReelGroup(ReelGroupType::Main);
    linkFeatureHUD->Hide();
  });
  co_await Seconds(rootMainScaleDelay);
  ZoomRoot(rootMainScale, rootMainY, rootMainMoveDuration);
  Play(CurrentBgm());
  co_await Seconds(rootMainMoveDuration);
  // Nothing here waits for the callback, so the waits above must outlast the closing of the gate:
  // 0.3 + 2 = 2.3 seconds by default.
  spinEnabled_ = true;
  NextState(Base::GetStateBeforeEnd());  // the override would choose this feature again
}

Routine SlotMachine1020::ShowFeatureWin() {
  // A grand jackpot takes the place of the ordinary win show. The music stops before it, but plays
  // on until the end of an ordinary one.
  if (const CoinInfo* grand = coinManager_->GetGrand()) {
    Stop(bonusBgm);
    co_await HitJackpot(0, grand->Coin, Info->TotalWinCoins, false);
  } else {
    co_await HitFeatureWin(*this);
    Stop(bonusBgm);
  }
  co_await Seconds(1);
}

// --- the way there

Routine SlotMachine1020::CoinLightEffect() {
  for (int column = 0; column < reelGroup->Column(); ++column) {
    Ref<BaseReel> reel = reelGroup->GetReel(column);
    for (const Ref<Symbol>& symbol : MainSymbols(*reel))
      if (symbol->id == coinSymbolID) symbol->SetVisual(SymbolVisualType::Etc1, 0);
    co_await Seconds(coinLightInterval);
  }
}

// The gate stays closed until it is resumed.
Routine SlotMachine1020::CloseGateOverReels() {
  ChangeSubstitueSymbolVisualsByReelGroupType(ReelGroupType::Link);
  Stop(CurrentBgm());
  Play(gateCloseSound);
  Completion<> closed;
  linkFeatureGateAnim->StartAnimation([this, closed](auto) {
    closed.Set();
    linkFeatureGateAnim->Pause();
    SwitchReelGroup(ReelGroupType::Link);
    // Reads the symbols of the main reels, which are switched off by now, so that the board opens
    // with the picture the gate closed on.
    SetupLinkFeature();
  });
  co_await closed;
}

Routine SlotMachine1020::WaitForFeatureStart() {
  featureStartButton->object->SetActive(true);
  // A fade left from the last feature would work against the alpha set here.
  Tween::KillOf(featureStartButton);
  featureStartButton->alpha = 0;
  Tween::Fade(featureStartButton, 1, 0.3);
  // Ends once OnFeatureStartTrigger has set the flag. The limit applies just while auto close is
  // on, but the time counts either way: turning it on after 6 seconds, with a limit of 5, ends the
  // wait at the next check.
  for (float time = 0; !featureStartTrigger_; time += Clock::Delta()) {
    if (IsAutoClose() && time >= rootFeatureAutoStartDelay) break;
    co_await NextFrame();
  }
}

void SlotMachine1020::SetupLinkFeature() {
  linkFeature->Initialize(GetCurrentTotalBet(), coinSymbolID, coinManager_, coinHelper_,
                          GetCurrentSymbolList(), Info->finalJackpotCoins);
  // Auto spin begins switched on whatever the player has chosen, and OnAutoSpinHandler may change
  // it later; fast spin is taken over as it stands.
  linkFeature->autoSpin = true;
  linkFeature->fastSpin = fastSpin;
}

// --- the main reels and the link board

auto SlotMachine1020::GetCurrentReelGrouopType() const -> ReelGroupType {
  // The active object itself is the mode, so the answer changes when SwitchReelGroup runs behind
  // the gate, not when a state begins.
  return linkFeature->object->IsActive() ? ReelGroupType::Link : ReelGroupType::Main;
}

void SlotMachine1020::SwitchReelGroup(ReelGroupType type) {
  reelGroup->object->SetActive(type == ReelGroupType::Main);
  linkFeature->object->SetActive(type == ReelGroupType::Link);
}

// Row by row from the top.
std::vector<std::string> SlotMachine1020::GetCurrentSymbolList() const {
  return VisibleSymbolIds(*reelGroup);
}

// On the link board, symbols other than coins have a second idle look.
void SlotMachine1020::ChangeSubstitueSymbolVisualsByReelGroupType(ReelGroupType type) {
  if (type == ReelGroupType::Main) {
    // Goes before the visuals are set, so that Idle means the first look again.
    Symbol::RemoveAllSubstituteVisualsAtGlobal();
    reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
    return;
  }
  for (const std::string& id : SymbolIdsUpTo(12, coinSymbolID))
    Symbol::AddSubstituteVisualAtGlobal(id, {SymbolVisualType::Idle, 0},
                                        {SymbolVisualType::Idle, 1});
}

void SlotMachine1020::ZoomRoot(float scale, float y, float duration) {
  Vec3 size(scale, scale, 1);
  // A duration of 0, as in OnCreated, places the root at once; x and z stay as they are.
  if (duration > 0) {
    Tween::Scale(root, size, duration).SetEase(Ease::OutQuint);
    Tween::LocalMoveY(root, y, duration).SetEase(Ease::OutQuint);
  } else {
    Vec3 place = root->LocalPosition();
    root->SetLocalScale(size);
    root->SetLocalPosition({place.x, y, place.z});
  }
}

void SlotMachine1020::OnAutoSpinHandler(bool on) {
  // On the main reels this can be ignored, since SetupLinkFeature sets the flag at each start. In
  // free spins, switching auto spin off leaves the board on auto.
  if (GetCurrentReelGrouopType() == ReelGroupType::Link)
    linkFeature->autoSpin = on || CurrentReelMode == ReelMode::Free;
}
void SlotMachine1020::OnFastSpinHandler(bool on) {
  if (GetCurrentReelGrouopType() == ReelGroupType::Link) linkFeature->fastSpin = on;
}

}  // namespace slots::s1020
