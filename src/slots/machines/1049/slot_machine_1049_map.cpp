// The bonus map: its gauge, its steps and the mega bonus at the end of a chapter.
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

// Runs beside the states, and may outlast the next answer.
Routine SlotMachine1049::PlayAllMapTrailEffects() {
  const FeatureInfo1049& info = CurrentFeatureInfo();
  // The trigger and the gauge are copied before the first wait, because by the time the trails
  // land the record and the flag may belong to another spin.
  bool isTriggered = bonusMapTrigger_;
  int64_t gauge = info.CurrentMapGauge, goal = info.GoalMapGauge;

  // Stays 0 when no high symbol sends a trail, and then the gauge is updated without waiting.
  float flight = 0;
  const ReelGroup& reels = *GetCurrentReelGroup();
  for (SymbolPosition cell : CellsFromBottom(reels)) {
    Ref<Symbol> symbol = SymbolIn(reels, cell);
    if (symbol->id != ID_SYMBOL_HIGH || info.IsNudge(cell.reelIndex)) continue;
    const MovableEffect::Preset& preset = mapTrailEffect->presets.at(0);
    // Time until a trail arrives, without its end effect: a total of 1.2 s with an end of 0.4 s
    // gives 0.8 s. The trails leave together and share one preset, so a single wait covers them.
    flight = preset.TotalDuration() - preset.endDuration;
    Fly(mapTrailEffectPool_, symbol->object->Position(), mapHUD->GetTrailPosition());
  }
  if (flight > 0) {
    Play(mapSymbolTrailSFX);
    co_await Wait(flight);
    Play(mapSymbolTrailEndSFX);
  }
  if (isTriggered) {
    // A triggering spin shows a full gauge instead of the record's new values. The gauge stays
    // like that until ResetGauge in PayMapStep or PlayMegaBonus.
    mapHUD->FullGauge(true);
    co_await Seconds(mapHUD->gaugeDuration);
    mapHUD->WinGauge();
  } else {
    mapHUD->UpdateGauge(gauge, goal, true);
  }
}

// --- a step

Routine SlotMachine1049::BonusMapState() {
  // The full gauge belongs to a routine that runs beside the states, so the map must not open over
  // it.
  co_await WaitForEndOfMapTrailEffect();
  co_await WaitForEndOfVaultTrailEffect();
  co_await Wait(DelayBeforeMap());
  bonusMap->Open(PrevFeatureInfo(), false, false);
  co_await Wait(mapNormalMapOpenDelay);
  // Goes one step on from the old index, for example from 4 to 5. The current record isn't used
  // because it may have moved on to the next chapter.
  bonusMap->MoveTo(PrevFeatureInfo().CurrentMapIndex + 1);
  co_await Wait(bonusMap->moveDuration);
  co_await Wait(mapNormalMapMoveAfterDelay);

  if (CurrentFeatureInfo().IsMegaFeatureTrigger)
    co_await PlayMegaBonus(CurrentFeatureInfo().MapFeatureWinCoins);
  else
    co_await PayMapStep(CurrentFeatureInfo().MapFeatureWinCoins);
  PlayModeBGM();
  // Reset before the next state is chosen, so neither the trigger nor a skip made on the map
  // carries over.
  bonusMapTrigger_ = skipResult = false;
  NextState(GetStateBeforeEnd());
}

// The full gauge shows for some time, to which the display of a line win counts.
float SlotMachine1049::DelayBeforeMap() const {
  const SpinResult& result = Info->SpinResult;
  // Without a line win the full gauge gets the whole 2 s; with a win above Normal the wait is just
  // 0.3 s.
  if (result.WinGrade == WinGrade::None) return mapBonusTriggerNoneHitDuration;
  if (result.WinGrade != WinGrade::Normal) return mapBonusTriggerHitDuration;
  std::optional<WinSoundInfo> sound;
  if (winSoundPlayer) sound = winSoundPlayer->GetInfo(result.WinCoinsHit, GetCurrentTotalBet());
  float shown = sound ? sound->duration : 0;
  // A win sound of 1.5 s gives 0.5 + 0.3 = 0.8 s. One of 3 s gives 0.3 s, as the difference is
  // held at 0, and no sound at all gives 2.3 s.
  return std::max(mapBonusTriggerNoneHitDuration - shown, 0.f) + mapBonusTriggerHitDuration;
}

Routine SlotMachine1049::PayMapStep(int64_t winCoins) {
  Completion<> coinsArrived;
  // Waits only until the popup begins to close, so that the gauge and the map are put away behind
  // it while its coins still fly.
  co_await OpenMapResultPopup(winCoins, PrevFeatureInfo().CurrentMapChapter, coinsArrived)
      .WaitForStartClosing();
  mapHUD->ResetGauge();
  bonusMap->Close(false);
  // The win display must not start before the coins have landed.
  co_await coinsArrived;
  ShowMapChapter();
  WinGrade grade = GetWinGrade(winCoins);
  skipResult = false;  // a skip so far was meant for what came before
  co_await HitNormal(grade, winCoins, Info->TotalWinCoins, true, false);
  if (IsBigWin(grade)) co_await HitBigwin(grade, winCoins, Info->TotalWinCoins, false, false);
  co_await Seconds(normalBonusCloseDelay);
}

Routine SlotMachine1049::PlayMegaBonus(int64_t winCoins) {
  co_await OpenMapMegaStartPopup();
  megaBonusIntro->Show([this] {
    bonusMap->Close(false);
    // The chapter that has just been finished is in the previous record; the current one may
    // already name the next.
    megaBonusGame->Show(PrevFeatureInfo().CurrentMapChapter);
    StopRepeatWinningLines(true);
    ClearPaylines();
    ResetVaultBonusSymbols();
  });
  co_await megaBonusIntro->WaitForHide();

  Play(pickBGM);
  megaBonusGame->Play(holdType == HoldType::Off, CurrentFeatureInfo().MegaBonusFloorInfoList);
  co_await While([this] { return megaBonusGame->IsPlaying; });
  co_await OpenMapMegaResultPopup(winCoins);

  megaBonusIntro->Show([this] {
    // The picking game is taken away while the intro runs, and the win is paid only once the
    // machine is back in view.
    mapHUD->ResetGauge();
    megaBonusGame->Hide();
  });
  co_await megaBonusIntro->WaitForHide();
  ShowMapChapter();
  co_await HitFeatureWin(*this, winCoins, Info->TotalWinCoins);
}

void SlotMachine1049::ShowMapChapter() {
  mapHUD->SetChapter(CurrentFeatureInfo().CurrentMapChapter, CurrentFeatureInfo().CurrentMapIndex);
}

// --- popups

PopupObject<MapResultWinPopup1049> SlotMachine1049::OpenMapResultPopup(int64_t coins, int chapter,
                                                                       Completion<> coinsArrived) {
  // The lambda holds a copy that shares its state with the caller's. It serves as the error
  // handler too: if the popup fails, the coins count as arrived and PayMapStep doesn't wait
  // forever.
  auto arrive = [coinsArrived] { coinsArrived.Set(); };
  return OpenPopup<MapResultWinPopup1049>(POPUP_MAP_RESULT_1049)
      .OnInitialize(&MapResultWinPopup1049::Initialize, MachineUI, chapter, coins, arrive)
      .OnError(arrive);
}

Routine SlotMachine1049::OpenMapMegaStartPopup() {
  return OpenPopup<FeaturePopup>(POPUP_MAP_MEGA_START_1049)
      .OnInitialize(&FeaturePopup::Initialize, IsAutoClose(), false)
      .WaitForClose();
}

Routine SlotMachine1049::OpenMapMegaResultPopup(int64_t coins) {
  return OpenPopup<ResultWinPopup>(POPUP_MAP_MEGA_RESULT_1049)
      .OnInitialize(&ResultWinPopup::Initialize, coins, IsAutoClose(), GetShareAction())
      .WaitForClose();
}

Routine SlotMachine1049::TestMapResult() {
  Completion<> coinsArrived;
  // Shows a made-up win of 100,000,000 for chapter 0; nothing is paid out.
  auto opened = OpenMapResultPopup(100'000'000, 0, coinsArrived);
  co_await coinsArrived;
  co_await Seconds(normalBonusCloseDelay);
  // There is no popup to close if opening it failed.
  if (auto popup = opened.GetPopup()) popup->Close();
}

// --- a look at the map between spins

void SlotMachine1049::OpenCurrentBonusMap() {
  // The map can be looked at only between regular spins, since BonusMapState opens the same
  // object.
  if (Info->IsFreespin || CurrentState != SlotMachineState::IDLE) return;
  auto showBars = [this](bool on) {
    DispatchGameUiRaycast(on);
    DispatchOutsideUiActive(on, OutsideUIType::Top, true);
    DispatchOutsideUiActive(on, OutsideUIType::Side, true);
  };
  showBars(false);
  // The callback keeps its own copy of showBars, because it runs long after this method has
  // returned. It is what brings the bars and the touches back.
  bonusMap->Open(CurrentFeatureInfo(), true, true, [showBars] { showBars(true); });
}

}  // namespace slots::s1049
