/*
 * Plays one line of a ladder game, with either plain targets or playing cards. Init resets a line,
 * then GameControllerEvent walks through its phases, plays the items tagged with each and stops at
 * the pick phase until the player, the countdown or a saved pick chooses a target. The pick
 * reveals the values, reports to the parent and lets the walk go on. The two kinds of line supply
 * the items, the hold times and the look of the reveal, and the card line also invents ranks that
 * fit the values.
 */
#include "slots/legacy/bonus/multi_step/lines.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "engine/ui/view_helpers.h"

namespace client::legacy {

FIELDS(MultiStepLine, delayRestoreTime)
METHODS(MultiStepLine, ButtonTouch, STOButtonTouch)
FIELDS(MultiStepController, ani_Click_Ago_01, ani_Click_Ago_02, ani_Click_Ago_03, ani_Click,
       ani_Click_After_01, ani_Click_After_02, ani_Click_After_03, aniInfoArray)
FIELDS(MultiStepServe, aniTimeClickPrev01, aniTimeClickPrev02, aniTimeClickPrev03, animationClick,
       aniTimeClickAfter01, aniTimeClickAfter02, aniTimeClickAfter03, aniInfoArray)

namespace {

constexpr int kRanks = 13, kSuits = 4;

// The two overloads let CountTagged work on both kinds of item list.
int TagOf(const MultiStep::AniInfo& item) { return static_cast<int>(item.AniState); }
int TagOf(const Ref<MultiStepVegas::AnimationInfo>& item) {
  return static_cast<int>(item->aniState);
}

int CountTagged(const auto& items, int tag) {
  return static_cast<int>(
      std::ranges::count_if(items, [tag](const auto& item) { return TagOf(item) == tag; }));
}

void CloseTouchArea(const SceneObject& item) {
  if (Ref<BoxCollider> area = item.GetComponent<BoxCollider>()) area->SetEnabled(false);
}

// The client deals rank 12 as index 0, the highest card.
std::string CardInWords(int card) {
  constexpr std::array ranks{"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
  return ranks[card % kRanks];
}

}  // namespace

// --- a line -------------------------------------------------------------------------------------

void MultiStepLine::Init(bool fever, std::vector<int64_t> values) {
  stepState = StepState::MULTISTEP_WAIT;
  // A countdown pick left from the game before would otherwise be taken as soon as the pick phase
  // begins.
  StoValue.reset();
  phase_ = picked_ = 0;
  object->SetActive(false);
  InfoInit();
  isFever = fever;
  scoreList = std::move(values);
}

Routine MultiStepLine::GameControllerEvent(uint8_t savedPick, bool isAuto, bool isSecond) {
  object->SetActive(true);
  stepState = StepState::MULTISTEP_PLAYING;
  const std::vector<std::optional<float>> holds = HoldTimes();
  const bool hasTargets = GetStateCount(kPick) > 0;
  // The hold times also set the number of phases: 9 entries, with indexes 0 to 8, let the walk
  // enter phases 1 to 9. A phase without items costs one frame and no hold.
  for (const int end = static_cast<int>(holds.size()); phase_ < end; co_await NextFrame()) {
    // The countdown starts after the hold of the phase before the pick. With three values the call
    // passes 1 and 4, which yields a target from 1 to 3.
    if (hasTargets && phase_ == kBeforePick && !isAuto)
      SendInterfaceStartMessage("STOButtonTouch", 1, static_cast<int>(scoreList.size()) + 1);
    if (hasTargets && phase_ == kPick) {
      if (isAuto) Pick(savedPick, 0);
      // The countdown's choice is only stored by STOButtonTouch and used here, so one that arrives
      // before the pick phase waits for it.
      if (StoValue) ButtonTouch(*StoValue);
      continue;
    }
    // The hold of the pick phase is served after the pick, since the phase itself lasts until
    // someone picks. HoldTimes must therefore always have a value at kPick.
    if (phase_ == kPicked && !isAuto) co_await Seconds(*holds[kPick]);
    const int entered = ++phase_;
    if (GetStateCount(entered) == 0) continue;
    PlayPhase(entered);
    // The last phase entered equals the size of the list, so it has no hold and must not be looked
    // up.
    if (!isAuto && entered < end && holds[entered]) co_await Seconds(*holds[entered]);
  }
  // A line that is not followed by a wheel stays here until stepState is set to MULTISTEP_END from
  // outside this routine.
  co_await Until([=, this] { return isSecond || stepState == StepState::MULTISTEP_END; });
}

void MultiStepLine::ButtonTouch(int pick) {
  if (phase_ != kPick) return;  // the player and the countdown may both have picked
  SendInterfaceEndMessage();
  Pick(pick, Win() != 0 ? delayRestoreTime : 0);
}

void MultiStepLine::Pick(int pick, float reportDelay) {
  // Leaving the pick phase first makes ButtonTouch ignore any further touch.
  phase_ = kPicked;
  // A saved pick may lie outside the targets of this line; 9 on a line with three becomes 3.
  picked_ = std::clamp(pick, 1, GetStateCount(kPick));
  TouchedEvent(picked_);
  // The win is reported by a routine of its own after the delay, while the pick is sent for saving
  // at once.
  StartRoutine(OnSendAddScore(reportDelay));
  SendRestoreData(picked_);
}

Routine MultiStepLine::OnSendAddScore(float delay) {
  co_await Seconds(delay);
  object->Parent()->SendMessage("OnSendAddScore", Ref(this));
}

void MultiStepLine::SendRestoreData(int pick) const {
  object->Parent()->SendMessage("OnTouchValue",
                                MultistepSaveData{static_cast<uint8_t>(pick), GameData()});
}

std::string MultiStepLine::TargetInWords(size_t valueIndex) const {
  const int64_t value = ValueAt(valueIndex);
  return isFever ? Format("{0}X", value) : value == 0 ? Say("Collect") : ToText(value, "N0");
}

std::string MultiStepLine::NameInWords() const {
  return text::Replace(object->name, "Line", "Line ");
}

void MultiStepLine::Describe(Description& out) {
  std::string line = TitleInWords();
  // With pick 2 of three targets, the values shown are those at indexes 1, 0 and 2, and the middle
  // one is marked.
  for (int target = 1; picked_ > 0 && target <= GetStateCount(kPick); ++target)
    line +=
        Format(target == picked_ ? " >{0}<" : " {0}", TargetInWords(ValueIndex(target, picked_)));
  out.Line(line);
  if (picked_ > 0) out.HideChildren();
}

// --- picks --------------------------------------------------------------------------------------

int MultiStepController::GetStateCount(int tag) const { return CountTagged(aniInfoArray, tag); }

void MultiStepController::SetNumberWidth(int optionNumSymbolCount) {
  for (const MultiStep::AniInfo& item : aniInfoArray)
    if (auto look = item.GetGameObject->GetComponent<MultiStep::AniSprite>())
      look->optionNumSymbolCount = optionNumSymbolCount;
}

void MultiStepController::InfoInit() {
  for (int number = 0; MultiStep::AniInfo & item : aniInfoArray) {
    item.GetGameObject->SetActive(false);
    item.Init();
    // Targets are numbered from 1 in array order, and items of other phases get no number.
    // ButtonTouch expects these numbers.
    if (TagOf(item) == kPick) item.TouchInit(++number);
  }
}

std::vector<std::optional<float>> MultiStepController::HoldTimes() const {
  // The index is the phase: 1 to 3 lead up to the pick, 4 is the pick, and 6 to 8 follow it.
  return {std::nullopt, ani_Click_Ago_01,   ani_Click_Ago_02,   ani_Click_Ago_03,  ani_Click,
          std::nullopt, ani_Click_After_01, ani_Click_After_02, ani_Click_After_03};
}

void MultiStepController::PlayPhase(int tag) {
  using enum MultiStep::ViewEventAniType;
  // An item for the other outcome is skipped; those marked with neither type play in both cases.
  const auto forbidden = Win() == 0 ? VIEW_WIN : VIEW_COLLECT;
  for (MultiStep::AniInfo& item : aniInfoArray)
    if (TagOf(item) == tag && item.viewEventType != forbidden) item.PlayAni();
}

void MultiStepController::TouchedEvent(int pick) {
  for (MultiStep::AniInfo& item : aniInfoArray) {
    // The touch areas of all items close, not just that of the picked target.
    CloseTouchArea(*item.GetGameObject);
    if (TagOf(item) != kPick) continue;
    item.showScore = ValueAt(ValueIndex(item.TouchIndex, pick));
    if (item.TouchIndex == pick) item.buttonBase->SetDISABLED(true);
    item.PlayTouchAni(isFever, item.TouchIndex == pick);
  }
}

// --- cards --------------------------------------------------------------------------------------

int MultiStepServe::GetRandomCardOpenIndex() { return GetCardNumber(RandomInt(3, 10)); }

int MultiStepServe::GetCardNumber(int rank) {
  // Rank 5 in suit 1 gives 5 + 13 = 18, and rank 12 in suit 2 gives 0 + 26 = 26, an ace.
  return (rank == 12 ? 0 : rank) + RandomInt(0, kSuits) * kRanks;
}

std::vector<int> MultiStepServe::GetRandomOtherCardIndex(int openCard,
                                                         const std::vector<int64_t>& values,
                                                         int savedCard) {
  // Takes the suit off, so card 18 has rank 5, and counts an ace as 13, above the other ranks.
  const int openRank = openCard % kRanks == 0 ? kRanks : openCard % kRanks;
  // The lowest winning rank is at most 10, so that three cards in a row end at 12, the ace, at the
  // latest.
  const int lowestWinner = RandomInt(openRank + 1, 11);
  std::vector<int> cards;
  for (auto value = values.begin(); value != values.end(); ++value) {
    // Equal values take the ranks that follow each other.
    const auto place = std::ranges::count_if(values, [&](int64_t each) { return each < *value; }) +
                       std::count(values.begin(), value, *value);
    // With open rank 5, a lowest winner of 7 and values 500, 0 and 200, the ranks are 9, one from
    // 1 to 4, and 8. The zero counts as a lower value and so raises the places of the others.
    cards.push_back(GetCardNumber(*value == 0 ? RandomInt(1, openRank)
                                              : lowestWinner + static_cast<int>(place)));
  }
  // Only the first card is restored, because the picked target shows the first value. The others
  // are drawn anew.
  if (savedCard != kNoCard && !cards.empty()) cards[0] = savedCard;
  return cards;
}

std::vector<int> MultiStepServe::HideCardSetting(int openCard,
                                                 const MultistepSaveData& saved) const {
  return GetRandomOtherCardIndex(openCard, scoreList,
                                 saved.gameData.empty() ? kNoCard : saved.gameData[0]);
}

int MultiStepServe::GetStateCount(int tag) const { return CountTagged(aniInfoArray, tag); }

void MultiStepServe::SetNumberWidth(int optionNumSymbolCount) {
  for (const auto& item : aniInfoArray) item->optionNumSymbolCount = optionNumSymbolCount;
}

void MultiStepServe::InfoInit() {
  for (int number = 0; const auto& item : aniInfoArray) {
    item->object->SetActive(false);
    if (TagOf(item) != kPick) continue;
    item->TouchInit(++number);
    item->buttonBase->SetDISABLED(false);  // it may be the pick of the game before
  }
}

std::vector<std::optional<float>> MultiStepServe::HoldTimes() const {
  // Phases 5 and 6 have no hold here, and the holds after the pick belong to phases 7 to 9, one
  // later than on the plain lines.
  return {std::nullopt,        aniTimeClickPrev01, aniTimeClickPrev02, aniTimeClickPrev03,
          animationClick,      std::nullopt,       std::nullopt,       aniTimeClickAfter01,
          aniTimeClickAfter02, aniTimeClickAfter03};
}

void MultiStepServe::PlayPhase(int tag) {
  for (const auto& item : aniInfoArray) {
    if (TagOf(item) != tag) continue;
    item->object->SetActive(true);
    // The hidden cards must be set before the line plays, as without them the items are only made
    // active.
    if (!viewHideCardArray.empty()) item->SetAniPlay(isFever, viewOpenCard);
  }
}

void MultiStepServe::TouchedEvent(int pick) {
  for (const auto& item : aniInfoArray) {
    CloseTouchArea(*item->object);
    if (TagOf(item) != kPick) continue;
    const size_t index = ValueIndex(item->touchIndex, pick);
    item->object->SetActive(true);
    item->showScore = ValueAt(index);
    // Index 0 is the picked target, whatever its number.
    if (index == 0) item->buttonBase->SetDISABLED(true);
    item->SetTouchAniPlay(isFever, index == 0, CardAt(index));
  }
}

int MultiStepServe::CardAt(size_t index) const { return ItemAt(viewHideCardArray, index); }

Bytes MultiStepServe::GameData() const {
  // A card is at most 51 and fits in one byte. An empty result tells HideCardSetting that there is
  // no card to restore.
  return viewHideCardArray.empty() ? Bytes() : Bytes{static_cast<uint8_t>(CardAt(0))};
}

std::string MultiStepServe::TargetInWords(size_t valueIndex) const {
  const std::string value = Base::TargetInWords(valueIndex);
  return isFever ? value : Format("{0} ({1})", value, CardInWords(CardAt(valueIndex)));
}

std::string MultiStepServe::TitleInWords() const {
  return isFever ? Base::TitleInWords()
                 : Say("{0}, higher than {1}:", Say(NameInWords()), CardInWords(viewOpenCard));
}

}  // namespace client::legacy
