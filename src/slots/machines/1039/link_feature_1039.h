#pragma once
#include "engine/animation/curve.h"
#include "engine/ui/toggle.h"
#include "slots/machines/1039/link_feature_item_1039.h"

namespace slots::s1039 {

// The link game: plays each respin on its boards, one in the ordinary game and four in a Bonanza,
// and then shows what has landed. The server's counters decide when it ends.
class LinkFeature1039 : public Component {
  COMPONENT(LinkFeature1039, Component)
 public:
  using Board = LinkFeatureItem1039;

  std::vector<std::string> linkSubstitutableIds;  // have their second idle look in the game
  Ref<Board> singleLink;
  std::vector<Ref<Board>> multiLinks;  // in the order in which they are unlocked
  Ref<SlotMachine1039> slotMachine;
  float readyToFristSpinDuration = 1;
  float fullPumpkinPopupDuration = 2, fullPumpkinSymbolDuration = 2;
  float addLinkHitDuration = 0.5f, addLinkCountInterval = 0.5f, addLinkCountAfterDelay = 0.5f;
  float sumReady = 1, sumInterval = 0.5f, sumEndDelay = 0.4f;
  bool sumAtOnce = false;  // on all boards together
  float unlockSymbolHitDuration = 2, unlockSymbolDelay = 1, unlockMachineDuration = 2;
  float unlockMoveDuration = 2, unlockMoveDelay = 0;
  Curve unlockMoveCurve = Curve::Linear();
  float multiplierSymbolHitDuration = 0.5f, multipliedSymbolApplyDuration = 0.5f;
  float multipliedSymbolFailDuration = 0.5f, multipliedSymbolApplyEndDuration = 0.3f;
  bool multiplierAtOnce = true;
  float resultReadyDuration = 0.5f, resultCollectReadyDuration = 0.5f, resultJackpotDelay = 0.5f;
  float resultCollectIntervalNormal = 0.55f, resultCollectIntervalBonanaza = 0.4f;
  float resultAddDuration = 0.25f, resultCollectEndDelay = 0.5f;
  Ref<SlotUI1039> slotUI;
  float spinWinStopDelay = 0.4f, spinLoseStopDelay = 0.3f;
  Ref<SoundPlayer> sfxFullPumpkin, sfxAppearLink, sfxAppearJackpotLink, sfxAppearSpecial;
  Ref<SoundPlayer> sfxAppearFull, sfxAppearUnlock, sfxTrailPlus, sfxTrailPlusEnd;
  Ref<SoundPlayer> sfxMultiplier, sfxMultiplied, sfxSumReady, sfxSum;
  std::vector<Ref<SoundPlayer>> sfxSumReceives;
  Ref<SoundPlayer> sfxUnock, sfxReadyToCollectA, sfxReadyToCollectB, sfxReadyToCollectC;
  Ref<SoundPlayer> sfxCollect, sfxCollectBlue, sfxJackpot, sfxJackpotUILight, sfxJackpotPopup;
  Ref<SoundPlayer> sfxReelStop, sfxLinkCount;

  int RemainCount = 0, SpinCount = 0;  // the client's own count of respins

  void Init();
  Ref<Board> GetMultiLink(int index) const { return multiLinks.at(index); }
  // Without start symbols the boards show the server's: the game is resumed.
  void LinkRespinStart(const std::optional<std::vector<std::string>>& startSymbolIDs,
                       bool isBonanaza, int unlockedCount);
  void OpenBottomPanel();
  void OnReelStripChangedListener();
  bool CacheLinkJackpotCoins();
  void LinkRespinEnd();
  void PlayReelStopSound(int cell, int boardIndex);

  // --- what the machine runs in its states
  Routine ReadyToFirstSpin();
  Routine SpinStartState();
  Routine SpinPreStopState();
  Routine SpinStopState() { co_return; }
  Routine SpinEndState();
  Routine LinkResultState();

  // --- the steps after a respin, in their order
  Routine UnlockOtherMachines();
  Routine AddRemainCount();
  Routine AddDirectPayToSumSymbols();
  Routine MultiplyLinkPays();
  Routine ApplyFullPumpkin();
  bool IsAllFeatureComplete() const;  // no step that runs beside others is under way

  // --- about the boards of the game
  bool CheckUnlockSymbolStopped() const { return AnyBoard(&Board::UnlockSymbolStopped); }
  bool CheckSumSymbolStopped() const { return AnyBoard(&Board::SumSymbolStopped); }
  bool CheckMultiplierSymbolStopped() const { return AnyBoard(&Board::MultiplierSymbolStopped); }
  bool CheckMoreSymbolStopped() const { return AnyBoard(&Board::MoreSymbolStopped); }
  bool CheckHasFullPumpkin() const { return AnyBoard(&Board::IsFullPumpkin); }
  bool HasNextLockedLinkItem() const { return static_cast<bool>(GetNextLockedLinkItem()); }
  Ref<Board> GetNextLockedLinkItem() const;

 private:
  using BoardTest = bool (Board::*)() const;

  bool AnyBoard(BoardTest test) const;
  Routine RunOnBoards(BoardTest needsStep, bool atOnce, std::function<Routine(Board&)> step);
  Routine UnlockBoard(Ref<Symbol> key, Ref<Board> locked);

  std::vector<Ref<Board>> activatedLinkItems;
  std::vector<RoutineHandle> featureYieldsList;
};

// For developers: whether the boards show sums and multipliers together or in turn.
class LinkFeatureDebug1039 : public Component {
  COMPONENT(LinkFeatureDebug1039, Component)
 public:
  Ref<LinkFeature1039> linkFeature;
  Ref<Toggle> sumToggle, mulToggle;

 protected:
  void OnStarted() override;
};

}  // namespace slots::s1039
