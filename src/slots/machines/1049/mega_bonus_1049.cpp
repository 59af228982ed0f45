/*
 * Plays a bonus in which the player climbs floor by floor and opens one box on each. Initialize
 * must run once before Show, which lays out the board, and Play then starts the Climb routine. For
 * each floor, Climb runs NextState, IdleState and SelectState in turn until an End prize, an
 * unusable floor or the top, and EndState closes the game. The prizes are dealt beforehand, so the
 * pick decides only which box shows the result. Coins and multiples are summed separately and
 * multiplied at the end.
 */
#include "slots/machines/1049/mega_bonus_1049.h"

#include "engine/animation/skeleton.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {
namespace {

void LogMegaState(std::string_view state) { LogDebug("MegaBonusGame Enter State :{0}", state); }

}  // namespace

FIELDS(MegaBonusGameItem1049::BonusInfo, megaBonusType, target, text)
FIELDS(MegaBonusGameItem1049, bonusRoot, normalObject, openedObject, normalAnimator, bonusInfoList,
       dimOnColor, dimOnOpenedColor, dimOffColor, button)
METHODS(MegaBonusGameItem1049, OnClick)
FIELDS(MegaBonusGame1049::FloorInfo, target, itemList)
FIELDS(MegaBonusGame1049::ChapterBG, indicator, frame)
FIELDS(MegaBonusGame1049, multipleIncreaseDuration, coinIncreaseDuration, totalCoinIncreaseDuration,
       indicatorMoveDuration, stageOnScaleDuration, autoPlayWaitingTime, autoPlaySelectDelay,
       itemOpenDuration, floorResultDelay, endDelay, stageOnScale, stageOffScale, stageItemOffset,
       multipleTrailOffset, coinTrailOffset, stageOnScaleAnimCurve, indicatorMoveCurve, character,
       multipleText, coinText, multipleAnim, pickOne, stage, indicator, poolRoot, floorInfoList,
       chapterBgList, bonusTrailEffectRef, pickOneSFX, pickRandomSFX1, pickRandomSFX2, pickEndSFX,
       trailStartSFX, trailEndSFX, trailEndCoinSFX, trailEndMultipleSFX, resultMultipleStartSFX,
       resultMultipleMoveSFX, resultCoinSFX)
METHODS(MegaBonusGame1049, MoveMultipleAnimation, EndMultipleAnimation)

// --- a box

void MegaBonusGameItem1049::Initialize() {
  // Dim colours only what is gathered here, so this must run before the first Reset.
  if (graphics_.empty()) graphics_ = object->GetComponentsInChildren<Graphic>(true);
}

void MegaBonusGameItem1049::Reset() {
  SetInteractable(false);
  Dim(true, false);
  OpenBonus(MegaBonusType::None);
  SetNormalItemAnimation(false);
  onClick.Clear();
}

void MegaBonusGameItem1049::SetInteractable(bool on) { button->interactable = on; }

void MegaBonusGameItem1049::Dim(bool on, bool opened, float duration) {
  // An unlit box has one of two colours, depending on whether it has been opened; a lit one
  // ignores the second argument.
  Color color = !on ? dimOffColor : opened ? dimOnOpenedColor : dimOnColor;
  for (const Ref<Graphic>& graphic : graphics_) {
    // A colour tween still running would overwrite the colour set here.
    Tween::KillOf(graphic);
    if (duration > 0)
      Tween::Color(graphic, color, duration);
    else
      graphic->color = color;
  }
}

void MegaBonusGameItem1049::OpenBonus(MegaBonusType type, std::string_view text) {
  IsBonusOpen = type != MegaBonusType::None;
  // Without a text, Describe gets the name of the type instead, while the label of the box below
  // keeps its old text.
  prizeInWords_ = text.empty() ? EnumName(type) : std::string(text);
  normalObject->SetActive(!IsBonusOpen);
  openedObject->SetActive(IsBonusOpen);
  bonusRoot->SetActive(IsBonusOpen);
  for (const BonusInfo& info : bonusInfoList) {
    SetShown(info.target, info.megaBonusType == type);
    if (info.megaBonusType == type && info.text && !text.empty()) info.text->text = text;
  }
}

void MegaBonusGameItem1049::SetNormalItemAnimation(bool on) {
  SetOnlyTrigger(normalAnimator, on ? NORMAL_ANIM_TRIGGER_ON : NORMAL_ANIM_TRIGGER_OFF);
}

// --- the board

void MegaBonusGame1049::Initialize() {
  // A second run would record the positions again, perhaps those of boxes already on the stage,
  // and replace the effect pool.
  if (std::exchange(isInit_, true)) return;
  for (FloorInfo& floor : floorInfoList)
    for (const auto& box : floor.itemList) {
      // The home position within the floor, taken before PutOnStage moves the box; PutBoxesBack
      // relies on the same order of boxes.
      floor.originLocalPositions.push_back(box->object->LocalPosition());
      box->Initialize();
    }
  bonusTrailEffectPool_ = EffectPool(bonusTrailEffectRef, poolRoot, 3);
}

void MegaBonusGame1049::Show(int chapter) {
  Reactivate(object);
  multipleAnim->SetTrigger("Idle");
  isMultipleAnimationPlay_ = false;
  currentCoin_ = currentMultiple_ = 0;
  SetNumber(multipleText, 0, {.suffix = "X"}, 0);
  SetNumber(coinText, 0, {}, 0);
  // Blanked after the numbers are set, so no zero is shown before the first prize arrives.
  multipleText->text = coinText->text = "";
  character->Initialize(true);
  character->SetAnimation(0, "Pick_Idle", true);
  for (int i = 0; const ChapterBG& bg : chapterBgList) {
    SetShown(bg.indicator, i == chapter);
    SetShown(bg.frame, i++ == chapter);
  }
  // Dims and closes all boxes, so it has to come before PutOnStage lights up the first floor.
  for (const FloorInfo& floor : floorInfoList)
    for (const auto& box : floor.itemList) box->Reset();
  PutBoxesBack();
  MoveIndicator(0, 0);
  PutOnStage(0);
  pickOne->object->SetActive(false);
}

void MegaBonusGame1049::Hide() {
  IsPlaying = false;
  object->SetActive(false);
}

// Undoes PutOnStage for all floors: it stops the scaling and restores parent, position and size.
// The parent is set before the local position, which is relative to it.
void MegaBonusGame1049::PutBoxesBack() {
  for (const FloorInfo& floor : floorInfoList)
    for (size_t i = 0; const auto& box : floor.itemList) {
      Tween::KillOf(box->object);
      box->object->SetParent(floor.target, true);
      box->object->SetLocalPosition(floor.originLocalPositions.at(i++));
      box->object->SetLocalScale({stageOffScale, stageOffScale, stageOffScale});
      box->onClick.Clear();
    }
}

// Adds the offset to the current position, so a second call without PutBoxesBack between would
// shift the boxes twice. Both Show and NextState keep to that order.
void MegaBonusGame1049::PutOnStage(size_t floor) {
  for (const auto& box : floorInfoList.at(floor).itemList) {
    box->Dim(false, false);
    box->SetNormalItemAnimation(true);
    box->object->SetParent(stage, true);
    box->object->SetLocalPosition(box->object->LocalPosition() + stageItemOffset);
    Tween::Scale(box->object, stageOnScale, stageOnScaleDuration).SetEase(stageOnScaleAnimCurve);
  }
}

void MegaBonusGame1049::MoveIndicator(size_t floor, float duration) {
  Tween::KillOf(indicator);
  Vec3 place = indicator->Position();
  // Only the height follows the floor; the other coordinates stay.
  place.y = floorInfoList.at(floor).target->Position().y;
  if (duration > 0)
    Tween::MoveY(indicator, place.y, duration).SetEase(indicatorMoveCurve);
  else
    indicator->SetPosition(place);
}

void MegaBonusGame1049::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Mega bonus: {0} {1}", coinText->text, multipleText->text));
  // Lists the top floor first. The test comes before the decrement takes effect in the body, so
  // with 6 floors the index runs from 5 to 0 and the unsigned value never wraps inside the loop.
  for (size_t floor = floorInfoList.size(); floor-- > 0;) {
    std::string line = Say("Floor {0}:", floor + 1);
    for (int number = 1; const auto& box : floorInfoList[floor].itemList) {
      line += "  " + (box->IsBonusOpen ? Say(box->PrizeInWords()) : "?");
      if (box->button->interactable) out.Label(box->button, Format("Box {0}", number));
      ++number;
    }
    out.Line(line);
  }
}

// --- the game

void MegaBonusGame1049::Play(bool requestAutoPlay, std::vector<MegaBonusFloorInfo1049> floors) {
  if (!object->IsActive())
    return LogWarning("MapMegaBonusGame - 비활성화 중에는 플레이 할 수 없음!");
  // A call during a running game is ignored. The flag drops in EndState or in Hide.
  if (std::exchange(IsPlaying, true)) return;
  requestAutoPlay_ = requestAutoPlay;
  enableAutoPlay_ = false;
  StartRoutine(Climb(std::move(floors)));
}

// Takes the floors by value because the routine outlives the call to Play, and its reference to
// each dealt floor points into this copy.
Routine MegaBonusGame1049::Climb(std::vector<MegaBonusFloorInfo1049> floors) {
  co_await NextFrame();
  for (size_t floor = 0; floor < std::min(floors.size(), floorInfoList.size()); ++floor) {
    const MegaBonusFloorInfo1049& dealt = floors[floor];
    // The pick must be a valid index and the prizes must match the boxes one to one, since
    // SelectState indexes both lists alike. Otherwise the climb stops, but EndState still runs and
    // clears IsPlaying.
    if (dealt.selectIndex < 0 || dealt.selectIndex >= std::ssize(dealt.itemList) ||
        dealt.itemList.size() != floorInfoList[floor].itemList.size()) {
      LogWarning(Format("MegaBonusGame - no pick for floor {0}", floor));
      break;
    }
    co_await NextState(floor);
    int pick = co_await IdleState(floor);
    if (!co_await SelectState(floor, dealt, pick)) break;
  }
  co_await EndState();
}

Routine MegaBonusGame1049::NextState(size_t floor) {
  LogMegaState(STATE_NEXT);
  LogDebug("FloorIndex : {0}", floor);
  // The first floor needs no move, as Show has already put the indicator there.
  float duration = floor == 0 ? 0 : indicatorMoveDuration;
  PutBoxesBack();
  MoveIndicator(floor, duration);
  PutOnStage(floor);
  co_await Seconds(duration);
  // The top floor gets no prompt to pick.
  if (floor + 1 == floorInfoList.size()) co_return;
  // The qualified name is needed, because the member Play hides the free function of that name.
  slots::Play(pickOneSFX);
  pickOne->object->SetActive(true);
  pickOne->SetTrigger("Open");
}

// Returns the index of the picked box. Auto play can begin only on the first floor, if it was
// requested and no click came within autoPlayWaitingTime. From then on, each later floor just
// waits autoPlaySelectDelay. A player who clicks on the first floor keeps picking by hand, and
// those floors wait without a time limit.
Task<int> MegaBonusGame1049::IdleState(size_t floor) {
  LogMegaState(STATE_IDLE);
  const auto& boxes = floorInfoList[floor].itemList;
  // Shared with the click handlers, which hold it by value and so never refer to a local of this
  // routine.
  auto pick = std::make_shared<int>(-1);
  if (enableAutoPlay_) {
    co_await Seconds(autoPlaySelectDelay);
  } else {
    for (int i = 0; const auto& box : boxes) {
      box->SetInteractable(true);
      box->onClick.Add(this, [pick, index = i++] { *pick = index; });
    }
    for (float waited = 0; *pick < 0 && !enableAutoPlay_; waited += Clock::Delta()) {
      co_await NextFrame();
      enableAutoPlay_ =
          *pick < 0 && floor == 0 && requestAutoPlay_ && waited >= autoPlayWaitingTime;
    }
  }
  // Closes the boxes to further clicks before the result is shown.
  for (const auto& box : boxes) {
    box->onClick.Clear();
    box->SetInteractable(false);
  }
  // A random box does not change the prize, because SelectState moves the dealt one under it.
  co_return *pick >= 0 ? *pick : RandomInt(0, static_cast<int>(boxes.size()));
}

Task<bool> MegaBonusGame1049::SelectState(size_t floor, MegaBonusFloorInfo1049 dealt, int pick) {
  LogMegaState(STATE_SELECT);
  pickOne->SetTrigger("Close");
  std::vector<MegaBonusItemInfo1049>& prizes = dealt.itemList;
  // Copied before the erase, which removes the original. With prizes A, B, C, selectIndex 2 and
  // pick 0, the erase leaves A, B and the insert gives C, A, B, so the picked box holds C and the
  // others keep their order.
  MegaBonusItemInfo1049 won = prizes[dealt.selectIndex];
  prizes.erase(prizes.begin() + dealt.selectIndex);
  prizes.insert(prizes.begin() + pick, won);

  const auto& boxes = floorInfoList[floor].itemList;
  auto picked = static_cast<size_t>(pick);
  auto open = [&](size_t i) {
    boxes[i]->OpenBonus(prizes[i].bonusType, prizes[i].value);
    boxes[i]->SetNormalItemAnimation(false);
  };
  bool winsAll = won.bonusType == MegaBonusType::WinAll;
  bool ends = won.bonusType == MegaBonusType::End;
  open(picked);
  slots::Play(ends ? pickEndSFX : DrawPercentBelow(50) ? pickRandomSFX1 : pickRandomSFX2);
  co_await Seconds(itemOpenDuration);

  for (size_t i = 0; i < boxes.size(); ++i) {
    if (i == picked) continue;
    open(i);
    // With WinAll the other boxes stay lit, because they are collected as well.
    if (!winsAll) boxes[i]->Dim(true, true);
  }
  character->SetAnimation(0, ends ? "Pick_End" : "Pick_Win", false);
  character->AddAnimation(0, "Pick_Idle", true);
  co_await Seconds(itemOpenDuration + floorResultDelay);

  for (size_t i = 0; i < boxes.size(); ++i) {
    // Normally only the picked box pays. With WinAll all boxes are collected from left to right in
    // list order, and an End among them also stops the climb.
    if (i != picked && !winsAll) continue;
    ends |= prizes[i].bonusType == MegaBonusType::End;
    co_await Collect(boxes[i], prizes[i]);
  }
  co_return !ends;
}

Routine MegaBonusGame1049::Collect(Ref<MegaBonusGameItem1049> box, MegaBonusItemInfo1049 prize) {
  bool isCoin = prize.bonusType == MegaBonusType::coin;
  // The other types carry nothing to add, so they return without a trail or a wait.
  if (!isCoin && prize.bonusType != MegaBonusType::Multiple) co_return;
  (isCoin ? currentCoin_ : currentMultiple_) += prize.origin;
  // The total has already grown here, but the text changes only when the trail reports EndEffect
  // and ShowCollected reads the total.
  Vec3 target = isCoin ? coinText->object->Position() + coinTrailOffset
                       : multipleText->object->Position() + multipleTrailOffset;

  Ref<MovableEffect> trail = bonusTrailEffectPool_.Get();
  trail->object->SetParent(object);
  trail->object->SetPosition(box->object->Position());
  slots::Play(trailStartSFX);
  trail->Play(
      target, [this, trail] { bonusTrailEffectPool_.Return(trail); },
      [this, isCoin](MovableEffect::State state) {
        if (state == MovableEffect::State::EndEffect) ShowCollected(isCoin);
      });
  const MovableEffect::Preset& preset = trail->presets.at(0);
  // Lasts as long as the trail's first preset, so that several prizes fly one after another.
  co_await Seconds(preset.moveDelay + preset.movableEffect->duration);
}

void MegaBonusGame1049::ShowCollected(bool isCoin) {
  slots::Play(trailEndSFX);
  slots::Play(isCoin ? trailEndCoinSFX : trailEndMultipleSFX);
  if (isCoin)
    SetNumber(coinText, currentCoin_, {}, coinIncreaseDuration);
  else
    SetNumber(multipleText, currentMultiple_, {.suffix = "x"}, multipleIncreaseDuration);
}

Routine MegaBonusGame1049::EndState() {
  LogMegaState(STATE_END);
  co_await Seconds(endDelay);
  // Without a multiple the coins stay as they are. Otherwise the summed multiples apply once: 500
  // coins with multiples 2 and 3 give 500 * 5 = 2500.
  if (currentMultiple_ >= 1) {
    // Raised before the trigger, since the wait below ends as soon as the flag is down; Show
    // lowers it for a new game.
    isMultipleAnimationPlay_ = true;
    multipleAnim->SetTrigger("Hit");
    slots::Play(resultMultipleStartSFX);
    co_await While([this] { return isMultipleAnimationPlay_; });
    slots::Play(resultCoinSFX);
    multipleText->text.clear();
    SetNumber(coinText, SafeProduct(currentMultiple_, currentCoin_), {}, totalCoinIncreaseDuration);
  }
  character->SetAnimation(0, "Pick_WinEnd", true);
  co_await Seconds(totalCoinIncreaseDuration);
  // Cleared last, so whoever watches the flag sees the final count through first.
  IsPlaying = false;
}

void MegaBonusGame1049::MoveMultipleAnimation() { slots::Play(resultMultipleMoveSFX); }

}  // namespace slots::s1049
