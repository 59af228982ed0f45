// What the symbol in the hunting zone pays, and how it raises the enemies' coins.
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

// "6" gives 0 and "9" gives 3; the player's "10" gives -1, as does any other symbol.
int SlotMachine1046::EnemyIndexOf(std::string_view symbolID) {
  auto found = std::ranges::find(kEnemyIDs, symbolID);
  return found == kEnemyIDs.end() ? -1 : static_cast<int>(found - kEnemyIDs.begin());
}

Ref<Symbol> SlotMachine1046::HuntedSymbol() const { return SymbolIn(*reelGroup, kHuntingCell); }

void SlotMachine1046::SetupHuntingBonusInfoList() {
  // Zeroed first, since a current of 0 counts as no earlier value: each enemy then takes the
  // answered coins without a rise.
  huntingBonusList = {};
  UpdateHuntingBonusInfoList(false);
}

void SlotMachine1046::UpdateHuntingBonusInfoList(bool clear) {
  Extras extras = SpinExtras(*Info);
  for (int index = EXTRA_QUEST_ENEMIES_BONUS_INDEX; HuntingBonusInfo & enemy : huntingBonusList) {
    int64_t coins = extras.At(index);
    // From {100, 100}, an answer of 250 gives {100, 250}, and 250 again gives {250, 250}. The old
    // next becomes current only where the extra is there, clear is off and current is not 0.
    // Has(index++) must stay the first operand: behind another condition it could be skipped, and
    // the following enemies would read the wrong extra.
    bool rises = extras.Has(index++) && !clear && enemy.current != 0;
    enemy = {rises ? enemy.next : coins, coins};
  }
}

bool SlotMachine1046::HasHuntingBonus() const {
  // Hunting pay comes as wins with a feature number from 1 up.
  return std::ranges::any_of(Info->SpinResult.AllWins(),
                             [](const auto& win) { return win.feature >= 1; });
}

// The zone pays before the line wins, and the enemies' coins rise after them. The last free spin
// skips the rise.
Routine SlotMachine1046::WithHunting(Routine showLineWins) {
  if (HasHuntingBonus()) co_await HitHuntingZone();
  co_await std::move(showLineWins);
  if (HasHuntingBonus() && !Info->IsFreespinEnd) co_await UpgradeHuntingBonus();
}

// --- the hit

Routine SlotMachine1046::HitHuntingZone() {
  huntingZone->Hit();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  Ref<Symbol> symbol = HuntedSymbol();
  Vec3 place = symbol->object->Position();
  // The place is kept to put the symbol back at the end of this method.
  symbol->object->SetPosition({place.x, place.y, -5});  // in front of the others

  int enemy = EnemyIndexOf(symbol->id);
  // Another symbol in the cell gets no show, but the coins below are still counted.
  if (enemy >= 0 || symbol->id == HUNTING_SYMBOL_PLAYER) {
    const Ref<SoundPlayer> sounds[] = {huntingHitSFX1, huntingHitSFX2, huntingHitSFX3,
                                       huntingHitSFX4};
    if (enemy >= 0) enemiesHUD->LoopAnimation(enemy);
    Play(enemy >= 0 ? sounds[enemy] : huntingHerculesHitSFX);
    co_await HitSymbolInHuntingZone(symbol);
    co_await Seconds(huntingZoneEnemiesHitStartDelay);
    enemy >= 0 ? enemiesHUD->AppearAnimation(enemy) : enemiesHUD->AppearAnimationAll();
    co_await Seconds(0.2);
  }

  // One feature per enemy, and those without a win are passed over: features 1 and 3 with 200 and
  // 300 make 500.
  int64_t winCoins = 0;
  for (int feature = 1; feature <= EXTRA_QUEST_ENEMIES_BONUS_COUNT; ++feature)
    if (const auto* win = Info->SpinResult.GetFeatureWinInfo(feature)) winCoins += win->winCoins;
  // Info that is already chosen is kept; otherwise it is picked by the hunting coins alone.
  if (!winSoundInfo && winSoundPlayer)
    winSoundInfo = winSoundPlayer->GetInfo(winCoins, GetCurrentTotalBet());
  float half = huntingZoneEnemiesHitEndDelay / 2;
  DispatchWinCoins(winCoins, half, WinGrade::None, true);
  // Set between the two dispatches: the first may start the count from the beginning, while the
  // second passes the same true but reaches the base as false.
  alwaysInitWinCoinsDispatch_ = true;
  co_await Seconds(half);
  DispatchWinCoins(winCoins, 0, WinGrade::None, true);
  co_await Seconds(half);
  symbol->object->SetPosition(place);
}

Routine SlotMachine1046::HitSymbolInHuntingZone(Ref<Symbol> symbol) {
  symbol->SetVisual(SymbolVisualType::Etc1);
  symbol->SetVisual(SymbolVisualType::Etc7);
  const SpinResult& result = Info->SpinResult;
  // Equal counts mean that there are no line wins. The symbol's idle look is then replaced, so a
  // return to Idle keeps the hit look.
  if (result.GetWinInfoCountOfAllMachines() == result.GetFeatureWinInfoCount())
    symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, SymbolVisualType::Etc7, 0);
  // Not awaited: the zone's tween below has the same duration, so waiting for that one covers
  // both.
  PlayScaleInfo(symbol->object, huntingZoneStartHitScaleInfo);
  co_await WaitForEndOfScaleInfoPlayed(huntingZone->object, huntingZoneStartHitScaleInfo);
  co_await Seconds(huntingZoneHitDuration);
  PlayScaleInfo(symbol->object, huntingZoneEndHitScaleInfo);
  co_await WaitForEndOfScaleInfoPlayed(huntingZone->object, huntingZoneEndHitScaleInfo);
}

// --- the attack

Routine SlotMachine1046::UpgradeHuntingBonus() {
  using AttackType = HuntingZone1046::AttackType;
  // The line wins may still be repeating at this point, so they are ended before the attack takes
  // the stage.
  paylinesHelper->Clear();
  StopRepeatWinningLines(true);
  Ref<Symbol> target = HuntedSymbol();
  target->SetVisual(SymbolVisualType::Etc2);
  bool isPlayer = target->id == HUNTING_SYMBOL_PLAYER;
  if (isPlayer) {
    target->SetVisual(SymbolVisualType::Etc3);
    ShowHerculerAttackEffect();
    Play(huntingHerculesAttackSFX);
    co_await Seconds(2);
    co_await huntingZone->WaitForEndOfAttack(AttackType::AllEnemies);
  } else {
    // Both looks are replaced, so the symbol keeps this one when it goes idle and when the reel
    // turns again.
    for (SymbolVisualType look : {SymbolVisualType::Idle, SymbolVisualType::Spin})
      target->AddSubstituteVisual(look, 0, SymbolVisualType::Etc9, 0);
    Play(huntingAttackSFX);
    // The enemy's index is used directly as the attack type; -1 is raised to 0 and so falls to the
    // first.
    co_await huntingZone->WaitForEndOfAttack(AttackType(std::max(EnemyIndexOf(target->id), 0)));
  }

  for (int i = 0; const HuntingBonusInfo& enemy : huntingBonusList) {
    enemiesHUD->SetCoinValue(i, enemy.next, enemiesHudAttackCoinDuration);
    // The coins are set for each enemy, but only those that change play the attack. For the
    // player, all of them play it together after the loop.
    if (!isPlayer && enemy.current != enemy.next) enemiesHUD->AttackAnimation(i);
    ++i;
  }
  if (isPlayer) {
    enemiesHUD->AttackAnimationAll();
    target->SetVisual(SymbolVisualType::Etc4);
  }
  co_await Seconds(1.5);
  HideHerculerAttackEffect();
}

void SlotMachine1046::ShowHerculerAttackEffect() {
  // Needs an entry of this id in shakeInfoList to have an effect.
  Shake("attack_hercules");
  herculerAttackEffect->SetPosition(huntingZone->object->Position());
  herculerAttackEffect->SetActive(true);
}

void SlotMachine1046::OnCenterReelStateStart(ReelState state) {
  // Acts only as the centre reel bounces at the end of a free choice, and below only if the player
  // has landed there.
  if (state != ReelState::Bounce || !Info->IsFreeChoiceEnd) return;
  Ref<Symbol> symbol = HuntedSymbol();
  if (symbol->id != HUNTING_SYMBOL_PLAYER) return;
  symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, SymbolVisualType::Idle, 1);
  // The look is set again so that the replacement just added shows on a symbol that has already
  // landed.
  symbol->SetVisual(SymbolVisualType::Idle);
}

// --- showing and hiding

void SlotMachine1046::SetEnemiesHudActive(bool on) {
  enemiesHUD->object->SetActive(on);
  if (!on) return;
  for (int i = 0; const HuntingBonusInfo& enemy : huntingBonusList) {
    LogDebug("SetEnemiesHudActive index : {0} , coin : {1}", i, enemy.current);
    // Uses current with a duration of 0: the old coins appear at once, and the attack is left to
    // count them up to next.
    enemiesHUD->SetCoinValue(i++, enemy.current, 0);
  }
}

void SlotMachine1046::PlaceHuntingZone() const {
  huntingZone->object->SetPosition(
      reelGroup->GetSymbolPos(kHuntingCell.reelIndex, kHuntingCell.mainIndex));
}

void SlotMachine1046::ShowHuntingZone() const {
  PlaceHuntingZone();
  huntingZone->ShowImmediately();
}

Routine SlotMachine1046::WaitForShowOfHuntingZone() const {
  // This is no routine itself, so the zone is placed at the call, before the returned routine is
  // awaited.
  PlaceHuntingZone();
  return huntingZone->WaitForEndOfShow();
}

Routine SlotMachine1046::WaitForHideOfHuntingZone(HuntingZone1046::EventHandler handler) const {
  // Likewise plays at the call, not when the hiding is awaited.
  Play(freeOutroSFX);
  return huntingZone->WaitForEndOfHide(std::move(handler));
}

}  // namespace slots::s1046
