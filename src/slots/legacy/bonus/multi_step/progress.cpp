/*
 * Starts the bonus game with its info and keeps a record of the picks, so that an interrupted game
 * can be replayed. A loaded record is counted by Init; after that AutoPlayState moves to the next
 * step and replays at high speed while it finds valid picks. The first step without one ends the
 * replay. Each pick is written back to the record, and new ones are sent to the hub as one byte
 * list.
 */
#include "slots/legacy/bonus/multi_step/progress.h"

#include "slots/legacy/bonus/wheel/multi_step_wheel.h"

namespace client::legacy {

FIELDS(RecverMessage)
METHODS(RecverMessage, StartBonusGame, GameResultScore, InteractionAniamiton, InteractionBonusText)
FIELDS(MultistepRestore)

void RecverMessage::StartBonusGame(const SlotBonusGameInfo& start) {
  GameSaveTotalScore = 0;
  info = start;
  // The info and its converted amounts are set before the message, so its receivers find the new
  // game's values.
  infoLongSize = scoreConvertLongSize(info);
  object->SendMessage("BonusMainStart");
}

void RecverMessage::GameResultScore() const {
  if (info.sender) info.sender->SendMessage("OnBonusGameTotalScore", TotalScore);
}

void RecverMessage::InteractionAniamiton(int value) const {
  if (info.interaction) info.interaction->SetInteger("Select", value);
}

void RecverMessage::InteractionBonusText() const {
  if (info.interaction) info.interaction->SetTrigger("Bonustext");
}

// --- the record

void MultistepRestore::Init() {
  // AutoPlayState counts up before it reads, so the first step becomes 0.
  playingStep = -1;
  autoPlay = AUTOPLAY_STEP::AUTOPLAY_OFF;
  // The record must be loaded before Init, since this count decides which picks are sent again.
  lastRestoreStep = GetLastRestoreStep();
}

void MultistepRestore::Clear() {
  loadDataList = {};
  restorViewOpenCard.clear();
}

int MultistepRestore::GetLastRestoreStep() const {
  // A pick of 0 means not played: picks 2, 1, 0, 0 give 2, the first open step. With no 0 the
  // result is the length of the list.
  const auto unplayed = std::ranges::find(loadDataList, 0, &MultistepSaveData::touchValue);
  return static_cast<int>(unplayed - loadDataList.begin());
}

MultistepSaveData MultistepRestore::GetRestoreGameData(int step) const {
  return step >= 0 && step < lastStep ? loadDataList[step] : MultistepSaveData();
}

bool MultistepRestore::CheckRestoreDataVerify(RecverMessage::MultiStepType type) const {
  const int pick = GetRestoreGameData().touchValue;
  // Only the steps of the lines have an upper limit from the game type; for later steps a pick
  // other than 0 is enough.
  return pick != 0 && (playingStep >= kLines || pick <= RecverMessage::GetGameTypeIndex(type));
}

void MultistepRestore::SetRestoreTouchValue(Ref<SceneObject> hub, MultistepSaveData data,
                                            bool isCardGame) {
  loadDataList.at(playingStep) = std::move(data);
  // With two saved picks, steps 0 and 1 are only replayed, and step 2 is the first to be sent.
  if (!hub || playingStep < lastRestoreStep) return;
  Bytes bytes;
  // The order is the picks of all steps, then the open cards, then the cards picked so far.
  // GetDataLoad reads the same order.
  for (const MultistepSaveData& step : loadDataList) bytes.push_back(step.touchValue);
  if (isCardGame) {
    std::ranges::copy(restorViewOpenCard, std::back_inserter(bytes));
    for (const MultistepSaveData& step : loadDataList)
      std::ranges::copy(step.gameData, std::back_inserter(bytes));
  }
  hub->SendMessage("OnSaveBonusGame", bytes);
}

void MultistepRestore::GetDataLoad(const Bytes& bytes, bool isCardGame) {
  // All checks come before the first write, so a rejected record leaves the present data as it
  // was.
  if (bytes.size() < lastStep) return;
  const ByteSpan cards = isCardGame ? ByteSpan(bytes).subspan(lastStep) : ByteSpan();
  // A card game whose record holds no cards still gets its picks.
  if (!cards.empty()) {
    if (cards.size() < kLines || cards.size() > kLines + lastStep) return;
    if (std::ranges::max(cards) >= kCards) return;
    restorViewOpenCard.assign(cards.begin(), cards.begin() + kLines);
    // The picked cards are stored without gaps, so the first belongs to step 0, the next to step
    // 1.
    for (size_t step = 0; uint8_t card : cards.subspan(kLines))
      loadDataList[step++].gameData = {card};
  }
  for (int step = 0; step < lastStep; ++step) loadDataList[step].touchValue = bytes[step];
}

// --- the replay

Routine MultistepRestore::AutoPlayState(Ref<SceneObject> hub, RecverMessage::MultiStepType type,
                                        Ref<MultiStepWheelController> wheel) {
  ++playingStep;
  if (!CheckRestoreDataVerify(type)) {
    StopAutoPlay(hub, wheel);
    // Every step without a valid pick comes through here, so the pause also applies after the
    // replay has ended.
    co_await Seconds(1);
  } else if (autoPlay == AUTOPLAY_STEP::AUTOPLAY_OFF) {
    // Set before the routine starts, and only from OFF, so the animation loop is started once per
    // Init.
    autoPlay = AUTOPLAY_STEP::AUTOPLAY_PLAY;
    StartRoutine(AnimationUpdate());
    if (wheel) wheel->SetMaxSpeed(true);
  }
}

void MultistepRestore::StopAutoPlay(Ref<SceneObject> hub, Ref<MultiStepWheelController> wheel) {
  autoPlay = AUTOPLAY_STEP::AUTOPLAY_STOP;
  if (wheel) wheel->SetMaxSpeed(false);
  if (hub) hub->SendMessage("OnShowRestore", false);
}

Routine MultistepRestore::AnimationUpdate() {
  for (; AutoPlaying(); co_await NextFrame())
    for (const Ref<Animator>& animator : object->GetComponentsInChildren<Animator>())
      animator->Update(1);
}

}  // namespace client::legacy
