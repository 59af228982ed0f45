/*
 * Plays a bonus round whose outcomes are fixed before the first touch. OpenBoxes and
 * OpenPopupStart prepare the round, then StartPickBonus stores the kinds and lets picks begin. A
 * pick runs from OpenPickBox through UpdatePickCount to GoOn, which either allows the next pick or
 * starts OpenUnPickBox for the result. isEnableClickBtn_ is the gate that keeps picks from
 * overlapping, and OnClickedBtn_Collect closes the round.
 */
#include "slots/machines/1018/pick_bonus_1018.h"

#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"
#include "slots/machines/1018/slot_machine_1018.h"

namespace slots::s1018 {

FIELDS(PickBox1018, box3X, box5X, boxFail, value1X, value2X, value3X, value5X, valueFail, valueSpin)
FIELDS(PickBonus1018, pickCountText, pickCountScaleValue, pickCountScaleTime, pickCountEase,
       pickBoxOpenTime, popupStart, popupStartDelayTime, popupResult, resultCoinText,
       resultCoinTime, pickBoxList, pickBonusPop, openUnpickTime, resultTime, resettingDelayTime,
       bonus_pick_sound, bonus_pick_failure_sound, bonus_all_open_sound, bonus_popup_start_sound,
       bonus_popup_result_sound, holdTypeOffWaitingTime)
METHODS(PickBonus1018, OnClickedBtn_Start, OnClickedBtn_Collect)

// --- a box

namespace {
// Member pointers let one static table serve every box.
struct BoxLook {
  Ref<SceneObject> PickBox1018::* frame;
  Ref<SceneObject> PickBox1018::* value;
  std::string_view words;
};

// The kind is the index into the table: kind 6 shows box3X with value3X, kind 8 box5X with
// value5X. Outside 0 to 9 the result is null, which callers must check.
const BoxLook* LookOf(int kind) {
  using B = PickBox1018;
  static constexpr BoxLook fail{&B::boxFail, &B::valueFail, "empty"};
  static constexpr BoxLook x1{&B::box3X, &B::value1X, "x1"}, x2{&B::box3X, &B::value2X, "x2"};
  static constexpr BoxLook x3{&B::box3X, &B::value3X, "x3"}, x5{&B::box5X, &B::value5X, "x5"};
  static constexpr BoxLook spin{&B::box5X, &B::valueSpin, "+2 picks"};
  static constexpr std::array looks{fail, fail, x1, x1, x2, x2, x3, x3, x5, spin};
  return kind >= 0 && kind < std::ssize(looks) ? &looks[kind] : nullptr;
}

Event<>& TimesUpOf(Ref<SceneObject> popup) {
  return popup->GetComponent<PopupAutoCloser>()->onTimesUp;
}
}  // namespace

void PickBox1018::SetButtonEnable(std::function<void(Ref<PickBox1018>)> onClick) {
  Ref<Button> button = GetComponent<Button>();
  button->interactable = true;
  button->onClick.Add(this, [this, onClick] { onClick(this); });
  GetComponent<Animator>()->Rebind();
}

void PickBox1018::SetButtonDisable() {
  Ref<Button> button = GetComponent<Button>();
  button->interactable = false;
  button->onClick.Clear();
}

// The button goes first, so an open box takes no second touch. An unknown kind shows no frame or
// value but still animates. A picked 0 sends TRIGGER_INT_FAIL, a picked 9 TRIGGER_INT_PICK, and an
// unpicked box TRIGGER_INT_UNPICK whatever its kind.
void PickBox1018::SetAnimatorTriggerInt(int kind, bool isPick) {
  SetButtonDisable();
  shownKind_ = kind;
  isPicked_ = isPick;
  if (const BoxLook* look = LookOf(kind)) {
    (this->*look->frame)->SetActive(true);
    (this->*look->value)->SetActive(true);
  } else {
    LogInfo(Format("SetAnimatorTriggerInt : {0} get default ", kind));
  }
  int value = !isPick ? TRIGGER_INT_UNPICK : IsFail(kind) ? TRIGGER_INT_FAIL : TRIGGER_INT_PICK;
  GetComponent<Animator>()->SetInteger(TRIGGER_NAME, value);
}

void PickBox1018::HideObjectAll() {
  // Without a shown kind, Describe adds no label.
  shownKind_.reset();
  for (auto part :
       {box3X, box5X, boxFail, value1X, value2X, value3X, value5X, valueFail, valueSpin})
    part->SetActive(false);
}

void PickBox1018::ResettingAnimator() {
  GetComponent<Animator>()->SetInteger(TRIGGER_NAME, 0);
  GetComponent<Animator>()->Rebind();
  HideObjectAll();
}

void PickBox1018::Describe(Description& out) {
  if (!shownKind_) return;
  const BoxLook* look = LookOf(*shownKind_);
  out.Label(GetComponent<Button>(), Format(isPicked_ ? "*{0}*" : "{0}", look ? look->words : "?"));
}

// --- the start

void PickBonus1018::OpenBoxes() {
  pickBonusPop->SetActive(true);
  GetComponent<Animator>()->SetTrigger("Start");
  for (Ref<PickBox1018> box : pickBoxList)
    box->SetButtonEnable([this](Ref<PickBox1018> touched) { OnClickedBtn_Box(touched); });
  // The boxes have their handlers now, but touches open nothing until GoOn sets this.
  isEnableClickBtn_ = false;
}

Routine PickBonus1018::OpenPopupStart(HoldType holdType,
                                      std::function<void()> callbackPopupResult) {
  // Cleared before the wait below, or the start of an earlier round would end it at once.
  isStart_ = false;
  onCallbackPopupResult_ = std::move(callbackPopupResult);
  co_await Seconds(popupStartDelayTime);
  popupStart->SetActive(true);
  Play(bonus_popup_start_sound);
  // Unless the hold type is On, a popup whose time runs out acts as if its button had been
  // clicked. Both handlers are added here, although the result popup opens much later.
  if (holdType != HoldType::On) {
    TimesUpOf(popupStart).Add(this, &PickBonus1018::OnClickedBtn_Start);
    TimesUpOf(popupResult).Add(this, &PickBonus1018::OnClickedBtn_Collect);
  }
  co_await Until([this] { return isStart_; });
}

void PickBonus1018::OnClickedBtn_Start() {
  isStart_ = true;
  popupStart->SetActive(false);
}

void PickBonus1018::StartPickBonus(HoldType holdType, int64_t resultCoins,
                                   std::vector<int> pickIndexes) {
  resultCoins_ = resultCoins;
  popupResult->SetActive(false);
  // Entries of -1 stand for no pick: {4, 9, 0, -1} leaves three kinds. This must precede
  // SetUnboxList, which reads the list.
  std::erase(pickIndexes, -1);
  triggerList_ = std::move(pickIndexes);
  SetUnboxList();
  pickCount_ = PICK_COUNT_START;
  pickCountText->text = std::to_string(pickCount_);
  selectedBoxList_.clear();
  // Started before GoOn, which stops it again when there is nothing to pick.
  if (holdType == HoldType::Off) automaticPicks_ = StartRoutine(PickWaitForHoldTypeOff());
  GoOn();
}

void PickBonus1018::SetUnboxList() {
  unboxList_.clear();
  // Collects the kinds that no pick will show. Picks of 4, 9, 0, 6 and 2 leave 1, 3, 5, 7 and 8
  // for the other boxes.
  for (int kind = 0; kind < kKinds; ++kind)
    if (!LudraExtensions::Contains(triggerList_, kind)) unboxList_.push_back(kind);
  LudraExtensions::Shuffle(unboxList_);
}

// --- picks

void PickBonus1018::OnClickedBtn_Box(Ref<PickBox1018> box) {
  // Even a touch that the gate refuses ends the automatic picks for this round.
  HoldOffCancle();
  if (isEnableClickBtn_) OpenPickBox(box);
}

// The long wait comes once, before the first pick. Since a touch on a box stops this routine, no
// box has been opened by hand when the loop starts at the first one.
Routine PickBonus1018::PickWaitForHoldTypeOff() {
  co_await Seconds(holdTypeOffWaitingTime);
  for (Ref<PickBox1018> box : pickBoxList) {
    OpenPickBox(box);
    co_await Until([this] { return isEnableClickBtn_; });
  }
}

void PickBonus1018::OpenPickBox(Ref<PickBox1018> box) {
  isEnableClickBtn_ = false;
  // The number of boxes opened so far is the index of the next kind, so the box is added to the
  // list only after this.
  int kind = triggerList_.at(selectedBoxList_.size());
  Play(PickBox1018::IsFail(kind) ? bonus_pick_failure_sound : bonus_pick_sound);
  box->SetAnimatorTriggerInt(kind, true);
  selectedBoxList_.push_back(box);
  StartRoutine(UpdatePickCount(kind));
}

// The pick is paid for before any extra ones arrive: with one left, kind 9 takes the count from 1
// to 0, then to 1 and 2. GoOn looks only after that, so the passing 0 does not end the round.
Routine PickBonus1018::UpdatePickCount(int kind) {
  co_await Seconds(pickBoxOpenTime);
  co_await PickCountTextEffect(-1);
  if (kind == INDEX_PICK_ADD) co_await PickCountTextEffect(2);
  GoOn();
}

// To the next pick, or to the result. A list that is too short ends the picks early.
void PickBonus1018::GoOn() {
  isEnableClickBtn_ = pickCount_ > 0 && selectedBoxList_.size() < triggerList_.size();
  if (isEnableClickBtn_) return;
  if (pickCount_ > 0) LogWarning(Format("[PickBonus1018] no kinds for {0} picks", pickCount_));
  // Otherwise the automatic loop would stay waiting at the gate and could resume when a later
  // round opens it.
  HoldOffCancle();
  StartRoutine(OpenUnPickBox());
}

Routine PickBonus1018::PickCountTextEffect(int count) {
  // Each step changes the number by one and has its own pulse, so a count of 2 pulses twice.
  for (int i = 0; i < std::abs(count); ++i) {
    pickCount_ += count < 1 ? -1 : 1;
    pickCountText->text = std::to_string(pickCount_);
    co_await Tween::Scale(pickCountText->object, pickCountScaleValue, pickCountScaleTime)
        .SetEase(pickCountEase);
    co_await Tween::Scale(pickCountText->object, 1.f, pickCountScaleTime);
  }
}

// --- the result

Routine PickBonus1018::OpenUnPickBox() {
  co_await Seconds(openUnpickTime);
  Play(bonus_all_open_sound);
  size_t next = 0;
  for (Ref<PickBox1018> box : pickBoxList) {
    if (LudraExtensions::Contains(selectedBoxList_, box)) continue;
    // Once the kinds run out, -1 opens the box without a frame or value.
    box->SetAnimatorTriggerInt(next < unboxList_.size() ? unboxList_[next++] : -1, false);
  }
  selectedBoxList_.clear();
  // Zeroed before the popup shows, so that the amount of an earlier round is not seen.
  SetNumber(resultCoinText, 0);
  co_await Seconds(resultTime);

  popupResult->SetActive(true);
  // The exchange empties the member before the call, so the callback runs once per round.
  if (auto callback = std::exchange(onCallbackPopupResult_, {})) callback();
  Play(bonus_popup_result_sound);
  SetNumber(resultCoinText, resultCoins_, {}, resultCoinTime);
  co_await Seconds(resettingDelayTime);
  for (Ref<PickBox1018> box : pickBoxList) box->ResettingAnimator();
}

void PickBonus1018::OnClickedBtn_Collect() {
  object->GetComponentInParent<SlotMachine1018>()->EndPickBonus();
  popupResult->SetActive(false);
  pickBonusPop->SetActive(false);
  GetComponent<Animator>()->Rebind();
  // Without clearing, the next round would add its handlers to these, and a round with hold type
  // On would still have its popups time out.
  TimesUpOf(popupStart).Clear();
  TimesUpOf(popupResult).Clear();
}

}  // namespace slots::s1018
