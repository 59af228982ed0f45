/*
 * Runs a bonus round in which bubbles are popped until one jackpot grade has won, then shows the
 * win and hands its coins to the caller. Initialize must come first, as it fills the pools and
 * connects the buttons; Show then clears the stage and Play starts a round. Clicks and auto play
 * both end in SelectBubble, and the winning pick starts Finish, which leads to ShowResult and from
 * there to Collect. The jackpot is fixed when Play builds picks_, so the choice of bubble decides
 * where a symbol appears, not which one. pickSymbolList_ records what each bubble has shown.
 */
#include "slots/machines/1013/pick_bonus_1013.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"

namespace slots::s1013 {

FIELDS(PickInfo, name, jackpotText, jackpotSkel, symbolPrefab)
FIELDS(PickBonus1013, root, symbolRoot, poolRoot, finishDelay, autoPlayDelay, grandPickInfo,
       majorPickInfo, minorPickInfo, miniPickInfo, bubbleIdleAnimCount, bubbleIdleAnimDelay,
       bubbleIntroDelay, bubbleIntroInterval, bubbleOutroInterval, bubbleOutroDuration,
       bubbleOutroRelativePosY, bubbleOutroEase, bubbleOutroEndDealy, bubbleDisableColor,
       bubbleButtonList, bubbleSelectSFX, bubbleAppearedSFX1, bubbleAppearedSFX2, hitSFX, resultSFX,
       resultRoot, topPick, topResult, resultGrandBG, resultMajorBG, resultMinorBG, resultMiniBG,
       resultCoinText, collectButton, resultEndDelay)
METHODS(PickBonus1013, Collect)

void PickInfo::Reset() {
  SetNumber(jackpotText, 0, {}, 0);
  jackpotText->object->SetActive(true);
  Animate(jackpotSkel, {}, "_idle");
  // Empties the list before the symbols go back, so a second Reset cannot return the same symbol
  // twice.
  for (Ref<SkeletonGraphic> symbol : std::exchange(taken, {})) {
    // Undoes the dimming from RevealOthers, which would otherwise show up again when the pool
    // hands the symbol out.
    symbol->color = {};
    pool.Return(symbol);
  }
}

void PickInfo::Animate(Ref<SkeletonGraphic> skeleton, std::string_view once,
                       std::string_view loop) const {
  if (once.empty()) {
    skeleton->SetAnimation(0, name + std::string(loop), true);
  } else {
    // The first call replaces what plays on track 0 and the second queues the loop behind it. In
    // the other order the loop would be thrown away.
    skeleton->SetAnimation(0, name + std::string(once), false);
    skeleton->AddAnimation(0, name + std::string(loop), true);
  }
}

// --- set-up

PickInfo* PickBonus1013::GetPickInfo(int jpIndex) {
  // Grades run from 0 for grand to 3 for mini, the order of PickInfos; -1, the mark of a whole
  // bubble, gives null.
  bool isKnown = jpIndex >= 0 && jpIndex < MatchThree::kGrades;
  return isKnown ? PickInfos()[jpIndex] : nullptr;
}

void PickBonus1013::Initialize() {
  // A second pass would add every click listener again, and one click would then pick twice.
  if (std::exchange(isInitialized_, true)) return;
  // A grade shows at most kGoal symbols in a round, counting both the picked ones and those
  // RevealOthers adds.
  for (PickInfo* info : PickInfos()) info->pool = {info->symbolPrefab, poolRoot, MatchThree::kGoal};
  for (size_t i = 0; i < bubbleButtonList.size(); ++i)
    bubbleButtonList[i]->onClick.Add(this, [this, i] { OnBubbleButtonClick(i); });
  Reset();
}

void PickBonus1013::Show() {
  Reset();
  root->SetActive(true);
}

void PickBonus1013::Reset() {
  wobble_.Stop();
  ResetBubbleButtons();
  for (PickInfo* info : PickInfos()) info->Reset();
  pickSymbolList_.assign(bubbleButtonList.size(), {});
  HideResult();
  // Has to follow HideResult, which switches topPick on. PlayCoroutine shows it again once the
  // bubbles are in.
  topPick->SetActive(false);
  winInfo_ = nullptr;
}

void PickBonus1013::ResetBubbleButtons() {
  for (Ref<Button> bubble : bubbleButtonList) bubble->object->SetActive(false);
}

void PickBonus1013::HideResult() {
  resultRoot->SetActive(false);
  topResult->SetActive(false);
  topPick->SetActive(true);
  ShowResultBackground(-1);
  resultCoinText->text.clear();
}

void PickBonus1013::ShowResultBackground(int jpIndex) {
  // The backgrounds are listed in grade order, so the running number can be compared with the
  // index. With -1 nothing matches and all four go dark.
  for (int grade = 0; auto background : {resultGrandBG, resultMajorBG, resultMinorBG, resultMiniBG})
    background->SetActive(grade++ == jpIndex);
}

// --- picks

void PickBonus1013::Play(bool enableAutoPlay, int jackpotIndex, Jackpots jackpots,
                         std::function<void()> onFinishStart,
                         std::function<void(int64_t)> onFinishEnd) {
  // While picks are open, a further call is dropped together with its callbacks.
  if (isPlay_) return;
  pickSymbolList_.assign(bubbleButtonList.size(), {});
  for (size_t grade = 0; PickInfo * info : PickInfos()) {
    info->coin = jackpots[grade++];
    SetNumber(info->jackpotText, info->coin, {}, 1);
    info->Animate(info->jackpotSkel, {}, "_idle");
  }
  picks_ = MatchThree(jackpotIndex);
  enableAutoPlay_ = enableAutoPlay;
  onFinishStart_ = std::move(onFinishStart);
  onFinishEnd_ = std::move(onFinishEnd);
  StartRoutine(PlayCoroutine());
}

Routine PickBonus1013::PlayCoroutine() {
  ResetBubbleButtons();
  co_await Seconds(bubbleIntroDelay);
  for (Ref<Button> bubble : bubbleButtonList) {
    bubble->object->SetActive(true);
    slots::Play(RandomInt(0, 2) == 1 ? bubbleAppearedSFX2 : bubbleAppearedSFX1);
    co_await Seconds(bubbleIntroInterval);
  }
  // Opens the picks after the last bubble has appeared; until then SelectBubble ignores clicks.
  isPlay_ = true;
  topResult->SetActive(false);
  topPick->SetActive(true);
  wobble_ = StartRoutine(RandomBubbleIdleAnimation());
  // Set after the intro, so a click on an early bubble does not call off auto play.
  autoPlayState_ = enableAutoPlay_ ? AutoPlayState::Ready : AutoPlayState::None;
  if (enableAutoPlay_) co_await AutoPlay();
}

Routine PickBonus1013::RandomBubbleIdleAnimation() {
  // Shuffles a copy, because a position in bubbleButtonList is also the bubble's index in
  // pickSymbolList_.
  for (std::vector<Ref<Button>> bubbles = bubbleButtonList; root->IsActive();) {
    LudraExtensions::Shuffle(bubbles);
    co_await Seconds(RandomFloat(bubbleIdleAnimDelay.x, bubbleIdleAnimDelay.y));
    int left = static_cast<int>(RandomFloat(bubbleIdleAnimCount.x, bubbleIdleAnimCount.y));
    // Hidden bubbles do not use up the count, since left drops only for active ones. With left at
    // 2 and the first bubble hidden, the second and third move.
    for (Ref<Button> bubble : bubbles)
      if (bubble->object->IsActive() && left-- > 0)
        bubble->object->GetComponentInChildren<SkeletonGraphic>()->SetAnimation(0, "bublle_Move",
                                                                                false);
  }
}

Routine PickBonus1013::AutoPlay() {
  // Counts the delay frame by frame instead of in one wait, so that a click can end auto play at
  // the next frame.
  for (float time = 0; time < autoPlayDelay; time += Clock::Delta()) {
    co_await NextFrame();
    if (autoPlayState_ == AutoPlayState::None) co_return;
  }
  autoPlayState_ = AutoPlayState::Playing;
  std::vector<size_t> order(bubbleButtonList.size());
  std::iota(order.begin(), order.end(), 0);
  LudraExtensions::Shuffle(order);
  // Walks through every bubble without a pause; after the winning pick SelectBubble returns at
  // once for the rest.
  for (size_t index : order) SelectBubble(index);
}

void PickBonus1013::OnBubbleButtonClick(size_t index) {
  if (autoPlayState_ == AutoPlayState::Playing) return;
  // Ends the waiting AutoPlay for this round. enableAutoPlay_ stays as it is, so the result still
  // collects itself.
  autoPlayState_ = AutoPlayState::None;
  SelectBubble(index);
}

void PickBonus1013::SelectBubble(size_t index) {
  // IsWon covers the time of finishDelay, when the round is decided but isPlay_ is still true.
  // Without it, a late click would start Finish again.
  if (!isPlay_ || picks_.IsWon()) return;
  slots::Play(bubbleSelectSFX);
  int grade = picks_.Pick();
  ShowPickSymbol(grade, index);
  PickInfo& info = *GetPickInfo(grade);
  info.Animate(info.jackpotSkel, "_idle2", "_idle");
  if (picks_.IsWon()) StartRoutine(Finish());
}

void PickBonus1013::ShowPickSymbol(int jpIndex, size_t index) {
  Ref<SceneObject> bubble = bubbleButtonList[index]->object;
  bubble->SetActive(false);
  PickInfo& info = *GetPickInfo(jpIndex);
  // Listed in taken so that Reset can give it back to the pool.
  Ref<SkeletonGraphic> symbol = info.taken.emplace_back(info.pool.Get());
  symbol->object->SetParent(symbolRoot);
  symbol->object->SetLocalPosition({bubble->LocalPosition().x, bubble->LocalPosition().y, 0});
  // Rebuilds the skeleton and its animation state, so it has to come before Animate.
  symbol->Initialize(true);
  info.Animate(symbol, "_pick", "_collect");
  pickSymbolList_[index] = {jpIndex, symbol};
}

// --- the result

Routine PickBonus1013::Finish() {
  co_await Seconds(finishDelay);
  if (onFinishStart_) onFinishStart_();
  isPlay_ = false;
  // RevealOthers animates through winInfo_, so this must be set before that call.
  winInfo_ = GetPickInfo(picks_.Winner());
  winInfo_->Animate(winInfo_->jackpotSkel, "_hit", "_hit_idle");
  winInfo_->jackpotText->object->SetActive(false);
  RevealOthers();
  slots::Play(hitSFX);
  co_await Seconds(resultEndDelay);

  slots::Play(resultSFX);
  SoundSystem::Instance().TurnDownWholeVolume(1, 0.3f, 0);
  // The last row goes in index order, the middle one backwards and the first forwards again. Every
  // entry needs a symbol by now, which RevealOthers has seen to.
  static constexpr std::array<size_t, 12> kSinkingOrder{8, 9, 10, 11, 7, 6, 5, 4, 0, 1, 2, 3};
  for (size_t index : kSinkingOrder) {
    Ref<SceneObject> symbol = pickSymbolList_.at(index).symbol->object;
    Tween::LocalMoveY(symbol, symbol->LocalPosition().y + bubbleOutroRelativePosY,
                      bubbleOutroDuration)
        .SetEase(bubbleOutroEase);
    co_await Seconds(bubbleOutroInterval);
  }
  // With the defaults the twelfth symbol starts after 1.1 seconds and lands at 1.5, while the
  // result comes at about 1.7 (12 * 0.1 + 0.5).
  co_await Seconds(bubbleOutroEndDealy);
  ShowResult(picks_.Winner(), winInfo_->coin);
}

void PickBonus1013::RevealOthers() {
  // Holds what is left of kGoal symbols per grade. If the winner has 3 and the others 2, 1 and 0,
  // then 1 + 2 + 3 = 6 remain, one for each of the 12 - 6 whole bubbles.
  std::vector<int> unshown;
  for (int grade = 0; grade < MatchThree::kGrades; ++grade)
    unshown.insert(unshown.end(), static_cast<size_t>(MatchThree::kGoal - picks_.Count(grade)),
                   grade);
  LudraExtensions::Shuffle(unshown);
  for (size_t index = 0, next = 0; index < pickSymbolList_.size(); ++index) {
    // A reference, not a copy: ShowPickSymbol fills this same entry, and the lines after it read
    // the new grade and symbol.
    const SymbolInfo& shown = pickSymbolList_[index];
    if (shown.jpIndex < 0) ShowPickSymbol(unshown.at(next++), index);
    if (shown.jpIndex == picks_.Winner())
      winInfo_->Animate(shown.symbol, {}, "_idle");
    else
      shown.symbol->color = bubbleDisableColor;
  }
}

void PickBonus1013::ShowResult(int jpIndex, int64_t coins) {
  resultRoot->SetActive(true);
  topResult->SetActive(true);
  topPick->SetActive(false);
  ShowResultBackground(jpIndex);
  collectButton->SetActive(true);
  resultCoinText->text = StringUtils::ToComma(coins);
  // The method is named by a string, so a rename must change it here and in Collect.
  if (enableAutoPlay_) Invoke("Collect", autoPlayDelay);
}

void PickBonus1013::Collect() {
  // Drops the automatic call still waiting, or a press of the button would be followed by a second
  // payout to onFinishEnd_.
  CancelInvoke("Collect");
  if (!winInfo_) return;
  SoundSystem::Instance().RestoreWholeVolume(1, 0.3f);
  Stop(resultSFX);
  collectButton->SetActive(false);
  if (onFinishEnd_) onFinishEnd_(winInfo_->coin);
}

void PickBonus1013::Describe(Description& out) {
  if (!root->IsActive()) return;
  for (PickInfo* info : PickInfos())
    out.Label(info->jackpotText, Say(info->name) + " " + info->jackpotText->text);
  if (resultRoot->IsActive()) return;
  Description::Rows rows;
  for (size_t index = 0; const SymbolInfo& shown : pickSymbolList_) {
    // Starts a row at indexes 0, 4 and 8; the one at 0 also makes sure that back() has a row to
    // return.
    if (index++ % 4 == 0) rows.emplace_back();
    rows.back().push_back(shown.jpIndex < 0 ? "o" : GetPickInfo(shown.jpIndex)->name);
  }
  out.Grid(rows);
}

}  // namespace slots::s1013
