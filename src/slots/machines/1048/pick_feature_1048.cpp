/*
 * Runs one pick game, from dealing the bubbles to reporting the winning kind. OnStart must come
 * first, since it chooses the board and keeps the callback that later steps use. A pop goes
 * through OnClickBubble to the board, which reports gauge steps to SetGauge and says when its last
 * result is out. Result then calls onResult_, and OnEnd gives the bubbles back for the next game.
 */
#include "slots/machines/1048/pick_feature_1048.h"

#include "slots/framework/framework.h"

namespace slots::s1048 {

FIELDS(PickFeature1048, pickBubble, bubblePool, pickProgressHUD, dimdPanel, topBubblePick, utilText,
       pickBoardInfos, startDelayTime, bubbleOpenTime, bubbleCloseTime, closeStartDelayTime,
       closeEndDelayTime, pickMoveTime, allBubbleOpenDelayTime, resultStartDelayTime, AutoPlayTime,
       pickEffect, effectPool, effectMoveTime, effectMoveEase, effectDelayTime, bubbleMatchSound,
       bubblePickTrailSound, utilTextOpenSound, batchCount, BaseBubbleCount)

void PickFeature1048::OnCreated() {
  // Fifteen is a full board at the default settings, five kinds of three bubbles.
  bubbleOP_ = {pickBubble, bubblePool, 15};
  effectOP_ = {pickEffect, effectPool, 5};
  dimdPanel->object->SetActive(false);
}

void PickFeature1048::OnEnabled() {
  autoPlay_ = {};
  // Enabling hides the boards, so OnStart has to run after it to show its own.
  for (const BoardInfo1048& board : pickBoardInfos) board.mainBoardParent->SetActive(false);
}

Routine PickFeature1048::OnStart(BubbleList centerInfos, Held<SlotMachineInfo> info,
                                 std::vector<int64_t> jackpots, ResultCallback callbackResult,
                                 bool isAuto) {
  if (centerInfos.empty()) throw std::runtime_error("the pick game has no bubbles");
  onResult_ = std::move(callbackResult);
  dimdPanel->object->SetActive(false);
  topBubblePick->object->SetActive(true);
  topBubblePick->Initialize(centerInfos);

  // Five kinds use board 0, three use board 2 and one uses board 4. This must be set before the
  // first Board() call, which would otherwise return the last game's layout.
  currentBoard_ = static_cast<size_t>(BaseBubbleCount) - centerInfos.size();
  Board().mainBoardParent->SetActive(true);
  Board().SetResutlInfo(*info, centerInfos);
  BubbleList kinds = SortedByValue(centerInfos);
  // Must precede LayOut, whose ShowOn calls look for entries by the cores assigned here.
  pickProgressHUD->OnStart(kinds, jackpots);
  LayOut(kinds);
  co_await Seconds(startDelayTime);
  co_await topBubblePick->OnMoveBubbleToHUD();

  // With a single kind there is nothing to choose, so it wins without a pop and the colliders stay
  // off.
  if (kinds.size() == 1) {
    Board().SetResultBubble(kinds[0]->core);
    Board().DisbleCollider();
    StartRoutine(Result());
    co_return;
  }
  if (Board().GetPickInfoCount() == 0) throw std::runtime_error("the pick game has no results");
  utilText->SetActive(true);
  Play(utilTextOpenSound);
  Board().EnableCollider();
  if (isAuto)
    autoPlay_ = After(AutoPlayTime, [this] {
      autoPlay_ = {};  // its own pops don't stop it
      // The number of pops is fixed before the first one, because pickInfo holds just the results
      // still to come.
      for (int slot = 0, pops = Board().GetPickInfoCount(); slot < pops; ++slot)
        Board().GetBubble(slot)->OnClicked();
    });
}

void PickFeature1048::LayOut(const BubbleList& kinds) {
  for (int slot = 0; BubbleInfo1048 * kind : kinds) {
    const BubbleCoreValue& core = kind->core;
    pickProgressHUD->ShowOn(core);
    for (int i = 0; i < batchCount; ++i) {
      Ref<PickBubble1048> bubble = bubbleOP_.Get();
      bubble->SetActive(core, [this](int popped) { OnClickBubble(popped); });
      Board().SetBubbles(slot++, bubble);
      Board().SetInfoValue(core.value, core.index, core.originValue);
    }
  }
}

void PickFeature1048::OnClickBubble(int slotIndex) {
  // A pop by the player cancels the pending auto play. Later pops find an empty handle.
  std::exchange(autoPlay_, {}).Stop();
  if (!Board().OnPickBubble(slotIndex, std::bind_front(&PickFeature1048::SetGauge, this))) return;
  // Keeps further bubbles from being popped while Result waits.
  Board().DisbleCollider();
  StartRoutine(Result());
}

Routine PickFeature1048::OnEffect(Ref<PickBubble1048> bubble, int count) {
  BubbleCoreValue kind = bubble->GetCoreInfo();
  co_await Seconds(effectDelayTime);
  auto* entry = pickProgressHUD->GetProgressInfo(kind);
  if (!entry) co_return;
  Ref<PickEffect1048> trail = effectOP_.Get();
  trail->object->SetPosition(bubble->object->Position());
  trail->object->SetLocalScale({1, 1, 1});
  trail->OnEffect(kind.index);
  Play(bubblePickTrailSound);
  co_await Tween::Move(trail->object, entry->bubbleTarget->Position(), effectMoveTime)
      .SetEase(effectMoveEase);
  effectOP_.Return(trail);
  // The gauge moves when the trail arrives, not at the pop.
  pickProgressHUD->GaugeOn(kind, count);
}

Routine PickFeature1048::Result() {
  co_await Seconds(allBubbleOpenDelayTime);
  Play(bubbleMatchSound);
  Board().OnShowingResult();
  // This is a copy, so the colour put into kind below leaves the board's result as it was. OnHit
  // still gets the stored kind.
  auto [kind, mul] = Board().resultBubbleInfo;
  pickProgressHUD->OnHit(kind);
  co_await Seconds(resultStartDelayTime);
  kind.index = kind.ShownColor();
  onResult_(kind, mul);
}

void PickFeature1048::OnEnd() {
  utilText->SetActive(false);
  Board().ReturnPickBubbles(bubbleOP_);
  Board().ClearMainBoard();
  topBubblePick->ReturnObject();
  topBubblePick->object->SetActive(false);
}

void PickFeature1048::ShowDimd() { dimdPanel->object->SetActive(true); }
void PickFeature1048::HideDimd() { dimdPanel->SetTrigger(TRIGGER_OFF); }

}  // namespace slots::s1048
