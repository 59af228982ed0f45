/*
 * Plays the pearl bonus that closes the free games: the player picks one of three pearls, and each
 * following spin pays if it shows enough pearls. The result already fixes the colour and the
 * number of spins, so the pick decides just which pearl reveals them. SetState starts one routine
 * per state, and GameArraySetting, GameSpin, GameSpinStop and GameAward repeat until
 * currentSpinCount reaches SpinCount. A record of direction, stage and finished spins lets
 * OnPearlBonusGameStart resume in the middle. GameEnd sends the message that
 * VidUrOredidiFreeGameEnd waits for.
 */
#include "slots/legacy/themes/vid_ur_oredidi/pearl_bonus.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/records/game_info_extend.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/design_lookup.h"
#include "slots/legacy/themes/vid_ur_oredidi/effects.h"
#include "slots/legacy/themes/vid_ur_oredidi/free_game.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(VidUrOredidiPearlBonusGameFontManager)
FIELDS(VidUrOredidiPearlBonsGameState)
FIELDS(VidUrOredidiPearlBonusGameManager)
METHODS(VidUrOredidiPearlBonusGameManager, PearlButton, OnSTOCallback, SpinButtonTouch,
        OnStopReelSpinAll, AwardCheckCallBack, ChangeSymbol, OnSpinButton)
FIELDS(SlotGameRestoreFreePearlBonus)

namespace {

using PearlBonus = VidUrOredidiPearlBonusGameManager;

// With fewer pearls a spin pays nothing, although PearlPayRow still has a row for 5 or 6.
constexpr int kPearlsToWin = 7;
// The direction, the stage and the number of finished spins, a byte each.
constexpr size_t kPearlRecordSize = 3;
constexpr std::array<std::string_view, 3> kPearlColorNames{"green", "blue", "red"};
// Where the marks of the pay table go: by colour, and by pay row.
constexpr std::array<float, 3> tablePositionX{-40, 177, 395}, boxPositionX{-38, 179, 396};
// Indexed by PearlPayRow: 14 pearls give row 1 at 403, and 7 give (16 - 7) / 2 = 4 at 223. Fewer
// than 5 also give row 0, the top one, so a caller has to check kPearlsToWin first.
constexpr std::array<float, 6> boxPositionY{463, 403, 343, 283, 223, 163};

// From the top: 15 pearls, 13 or 14, and so on down to 5 or 6.
int PearlPayRow(int pearls) { return pearls >= 5 && pearls < 15 ? (16 - pearls) / 2 : 0; }

bool SavesEveryStep() { return RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max; }

void OfferStop(bool isOffered) {
  SlotGameButtonState& buttons = *FindInScene<SlotGameButtonState>();
  buttons.SetStop(isOffered);
  buttons.OnDisabledButtonSpin(!isOffered);
}

}  // namespace

void VidUrOredidiPearlBonusGameFontManager::TextInitialization() {
  for (const PearlSphereTextInfo& texts : textFont) {
    Design::Hidden(texts.selectObject);
    Design::Hidden(texts.nonSelectObject);
  }
}

Routine VidUrOredidiPearlBonusGameFontManager::TextViewer(int picked, float waitTime) {
  // TextInitialization must have hidden all texts before, because the loop below takes each pearl
  // without a visible selected text as not picked.
  textFont.at(picked).selectObject->SetActive(true);
  co_await Seconds(waitTime);
  for (const PearlSphereTextInfo& texts : textFont)
    if (!texts.selectObject->IsActiveSelf()) texts.nonSelectObject->SetActive(true);
  // The whole display lasts three times waitTime.
  co_await Seconds(2 * waitTime);
}

void VidUrOredidiPearlBonsGameState::SetState(GAMESTATE next) {
  using State = VidUrOredidiPearlBonsGameState;
  // Indexed by the value of GAMESTATE, so both have to keep the same order.
  static constexpr std::array kRoutines{&State::DoGameInit,  &State::DoGameArraySetting,
                                        &State::DoGameSpin,  &State::DoGameSpinStop,
                                        &State::DoGameAward, &State::DoGameEnd};
  // Set before the routine starts, since that routine may itself call SetState.
  state = next;
  StartRoutine((this->*kRoutines.at(static_cast<size_t>(next)))());
}

// --- the start

void PearlBonus::Init(Ref<VidUrOredidiReelManager> reels) {
  vidUrOredidiReelManager = reels;
  mainAudioSource = object->AddComponent<AudioSource>();
  startEffectAudioSource = startEffecter->AddComponent<AudioSource>();
  ResetPickScreen();
  OnHidePaytable();
  // Remembered because PearlBonusGameInit points the button at this object; DoGameEnd puts the
  // target back.
  spinButtonTarget = spinButtonBase->sendMessageTarget;
  // Lets the reels' messages, such as OnStopReelSpinAll, reach this object.
  reels->reelManager->OnSendMessageTargets.push_back(object);
  reels->StartRoutine(reels->InitReelManagerActive(false, 0.5f));
}

Routine PearlBonus::OnPearlBonusGameStart(Ref<SlotGameController> hub) {
  const SlotInfoGameStart& result = hub->Result();
  auto bonus = SlotGameInfoExtend::GetPearlBonusInfo(result, hub->money->BetMoney());
  // Without a bonus in the result, what is still owed is paid at once, and the flow goes on
  // through GameEnd as usual.
  if (result.version == 0 || !bonus) {
    PayRemainder(*hub);
    co_return SetState(GAMESTATE::GameEnd);
  }
  spins_ = std::move(bonus->reel_info);
  // Zeros become kEmptyCell, the value by which WinSymbolAnimationPlay later skips cells without a
  // pearl.
  for (Grid<int>& rows : spins_)
    for (std::vector<int>& row : rows)
      std::ranges::replace(row, 0, VidUrOredidiReelManager::kEmptyCell);
  currentColor = CheckCurrentColor();
  hub->interfaceManager->OnGameMessage("");
  // The series total takes the whole bonus here, while the visible win grows spin by spin or
  // through AddAtOnce.
  hub->freeGameController->AddFreeGameScore(bonus->total_score);

  const Bytes& saved = restoreDataB = hub->restoreData.restoreData;
  // A shorter record, such as the lone direction byte, dates from before the bonus, so the pick
  // starts afresh.
  if (saved.size() < kPearlRecordSize) co_return SetState(GAMESTATE::GameInit);
  // Also the record after the last spin, which leaves nothing to show.
  if (saved.size() > kPearlRecordSize || saved[1] > kAwarding || saved[2] >= SpinCount())
    co_return PayAtOnceAndEnd(bonus->total_score);
  if (saved[1] == kUnpicked) co_return SetState(GAMESTATE::GameInit);
  // A record with kAwarding and 3 finished spins resumes at the award of the fourth spin.
  currentState = static_cast<Stage>(saved[1]);
  currentSpinCount = saved[2];
  co_await Resume();
}

void PearlBonus::PayRemainder(SlotGameController& hub) {
  // With a series total of 500 and 380 already won, 120 is added.
  const int64_t remaining = hub.Result().TotalFreeScore - hub.money->WinPoint;
  hub.freeGameController->AddFreeGameScore(remaining);
  BonusGame::AddAtOnce(remaining);
}

void PearlBonus::PayAtOnceAndEnd(int64_t score) {
  BonusGame::AddAtOnce(score);
  SetState(GAMESTATE::GameEnd);
}

Routine PearlBonus::Resume() {
  // Comes first because it finds the text that UpdateRemainderSpinCount writes to.
  PearlBonusGameInit();
  ShowBackground();
  UpdateRemainderSpinCount(currentSpinCount);
  BonusSoundController::PlayBGM(mainAudioSource, pearlBonusMainBgm->clip);
  vidUrOredidiReelManager->ChangePosition(true);
  co_await NextFrame();

  int64_t paid = 0;
  // Spins finished before the break are not shown again: with currentSpinCount at 2, the wins of
  // spins 0 and 1 are paid together.
  for (int spin = 0; spin < currentSpinCount; ++spin) paid += WinOf(spin);
  BonusGame::AddAtOnce(paid);
  PearlSymbolColorSetting();
  // A spin that had not reached its award is played again from the start.
  if (currentState != kAwarding) co_return SetState(GAMESTATE::GameArraySetting);
  // The spin being awarded has already left the counter, though currentSpinCount does not include
  // it yet. Its symbols are put on the reels without a spin.
  UpdateRemainderSpinCount(currentSpinCount + 1);
  vidUrOredidiReelManager->DisplayReelStrips(currentColor, spins_[currentSpinCount]);
  SetState(GAMESTATE::GameAward);
}

void PearlBonus::PearlBonusGameInit() {
  for (const ColorParts& color : colors) {
    for (size_t row = 0; row < color.pays.size(); ++row)
      color.payTexts[row]->SetNumValue(
          static_cast<double>(color.pays[row] * Hub().money->BetMoney()));
    color.point->SetActive(true);
  }
  remainderSpinCountObj =
      Design::Part<zqLudraText>("FreeGameExtension/FreeGame/GUI/Sprite_CountBG/Text_Count");
  if (Ref<Animator> animator = GetComponent<Animator>()) animator->SetTrigger("start");
  // From here to DoGameEnd, touches of the spin button come to SpinButtonTouch.
  spinButtonBase->sendMessageTarget = object;
}

// Takes the colour of the first pearl found in any spin, and PearlsOf then counts that colour
// alone. Without a pearl it falls back to colour 0, so that the value can still be used as an
// index.
int PearlBonus::CheckCurrentColor() const {
  for (const Grid<int>& rows : spins_)
    for (int symbol : rows | std::views::join)
      for (int color = 0; color < std::ssize(colors); ++color)
        if (symbol == VidUrOredidiReelManager::kPearlOfColor[color]) return color;
  return 0;
}

// --- the pick

Routine PearlBonus::DoGameInit() {
  // PearlButton accepts a pick just while this stage holds.
  currentState = kUnpicked;
  currentSpinCount = 0;
  PearlBonusGameInit();
  BonusGame::StartCountdown(object, "OnSTOCallback");
  co_await PearlBonusGameStart();
}

Routine PearlBonus::PearlBonusGameStart() {
  startEffecter->SetActive(true);
  co_await VidUrOredidiFadeEffect::FadeInOut(startEffecter, true, fadeInOutTime);
  vidUrOredidiReelManager->ChangePosition(true);
  BonusSoundController::PlayBGM(startEffectAudioSource, pearlBonusInstroSound->clip);
}

// When the time runs out, a random pearl goes through the same path as a touch.
void PearlBonus::OnSTOCallback() { StartRoutine(PearlButton(std::to_string(RandomInt(0, 3)))); }

Routine PearlBonus::PearlButton(std::string value) {
  // The state stays GameInit while the reveal plays, so it is currentState that turns away a
  // second touch or a late countdown.
  if (state != GAMESTATE::GameInit || currentState != kUnpicked) co_return;
  const int picked = text::Parse<int>(value).value();
  BonusGame::StopCountdown();
  PearlSymbolColorSetting();
  currentState = kPicked;
  // A full record already stands for this bonus, and DoGameSpin writes the next one.
  if (restoreDataB.size() < kPearlRecordSize) SendRestoreData();
  UpdateRemainderSpinCount(0);
  mainAudioSource->PlayOneShot(pearlBonusSelectSound->clip);
  RevealPearls(picked);
  co_await fontManager->TextViewer(picked, waitingTime);

  ShowBackground();
  co_await VidUrOredidiFadeEffect::FadeInOut(startEffecter, false, fadeInOutTime);
  // The fade has left the screen transparent. It is made visible again for its next use, and
  // ResetPickScreen then hides it as a whole.
  VidUrOredidiFadeEffect::FadeSetting(*startEffecter, true);
  ResetPickScreen();
  fontManager->TextInitialization();
  BonusSoundController::PlayBGM(mainAudioSource, pearlBonusMainBgm->clip);
  SetState(GAMESTATE::GameArraySetting);
}

// The picked pearl gets the server's colour and count; the others share what is left.
void PearlBonus::RevealPearls(int picked) {
  // With colour 1, 5 spins and pearl 0 picked, that pearl shows colour 1 and a 5; pearl 1 shows
  // colour 0 and a 3, pearl 2 colour 2 and a 7.
  std::vector<int> otherColors{0, 1, 2}, otherCounts{3, 5, 7};
  std::erase(otherColors, currentColor);
  // A number of spins other than 3, 5 or 7 is shown as 0.
  const int count = std::erase(otherCounts, SpinCount()) > 0 ? SpinCount() : 0;
  for (int i = 0, other = 0; i < std::ssize(colors); ++i) {
    ColorParts& pearl = colors[i];
    pearl.point->SetActive(false);
    pearl.glow->SetActive(false);
    if (i == picked) continue;
    pearl.button->disable = colors[otherColors[other]].revealed;
    fontManager->textFont[i].nonSelectCount->SetText(std::to_string(otherCounts[other++]));
  }
  ColorParts& pearl = colors.at(picked);
  pearl.effect->SetActive(true);
  // The revealed picture replaces the disabled one before the button is disabled, so that
  // disabling it shows the colour.
  pearl.button->disable = colors[currentColor].revealed;
  pearl.button->SetDISABLED(true);
  fontManager->textFont[picked].selectCount->SetText(std::to_string(count));
}

// Undoes RevealPearls for the next bonus. Init calls it too, when buttons and glows may be
// unassigned.
void PearlBonus::ResetPickScreen() {
  for (const ColorParts& pearl : colors) {
    if (pearl.button) pearl.button->SetDISABLED(false);
    if (pearl.glow) pearl.glow->SetActive(true);
    Design::Hidden(pearl.effect);
  }
  startEffecter->SetActive(false);
}

void PearlBonus::ShowBackground() {
  gameBackground->SetActive(true);
  // Not awaited, so the background fades in while the caller goes on; after a pick it overlaps the
  // fading pick screen.
  StartRoutine(VidUrOredidiFadeEffect::FadeInOut(gameBackground, true, fadeInOutTime));
}

void PearlBonus::OnHidePaytable() { Design::Hidden(gameBackground); }

// Needs currentColor, which selects the symbols, the frame and the column of the pay table mark.
void PearlBonus::PearlSymbolColorSetting() {
  vidUrOredidiReelManager->DisPlayReelStrips(currentColor);
  ShowFrame(true);
  payTableColorEffect->SetLocalPosition(
      {tablePositionX[currentColor], 362, payTableColorEffect->LocalPosition().z});
  payTableColorEffect->SetActive(true);
}

void PearlBonus::ShowFrame(bool isShown) {
  pearlBonusFrameEffect->Child(currentColor)->SetActive(isShown);
}

void PearlBonus::UpdateRemainderSpinCount(int startedSpins) {
  // The count includes the spin that is running: of 5 spins it shows 5 before the first and 4
  // during it.
  remainderSpinCountObj->SetText(std::to_string(SpinCount() - startedSpins));
}

// --- the spins

Routine PearlBonus::DoGameArraySetting() {
  // Reached after the pick, after a resume and after each award. With 5 spins, a currentSpinCount
  // of 4 starts the last one and 5 ends the bonus.
  co_return SetState(currentSpinCount < SpinCount() ? GAMESTATE::GameSpin : GAMESTATE::GameEnd);
}

Routine PearlBonus::DoGameSpin() {
  spinButtonBase->SetDISABLED(true);
  currentState = kSpinning;
  // Saved before the reels move, so a break during the spin repeats it and does not lose it.
  SendRestoreData();
  vidUrOredidiReelManager->Spin();
  // currentSpinCount advances in AwardCheckCallBack, so the spin now starting is added by hand.
  UpdateRemainderSpinCount(currentSpinCount + 1);
  vidUrOredidiReelManager->Setting(spins_[currentSpinCount]);
  co_return;
}

void PearlBonus::SpinButtonTouch() {
  // Outside a spin, the same button cuts short the score that is counting up.
  if (state != GAMESTATE::GameSpin) return Hub().money->StopShowScore();
  vidUrOredidiReelManager->Break();
  OfferStop(false);
}

void PearlBonus::OnSpinButton() { FindInScene<SlotGameButtonState>()->OnEnableSpin(); }

Routine PearlBonus::DoGameSpinStop() {
  OfferStop(false);
  co_await NextFrame();
  SetState(GAMESTATE::GameAward);
}

// --- their awards

int PearlBonus::PearlsOf(int spin) const {
  return static_cast<int>(std::ranges::count(spins_[spin] | std::views::join,
                                             VidUrOredidiReelManager::kPearlOfColor[currentColor]));
}

int64_t PearlBonus::GetCurrentScore(int color, int pearls) const {
  // 9 pearls use row (16 - 9) / 2 = 3 of the colour's pays, multiplied by the bet.
  return colors.at(color).pays.at(PearlPayRow(pearls)) * Hub().money->BetMoney();
}

float PearlBonus::GetPayBoxPositionX(int color) { return boxPositionX.at(color); }
float PearlBonus::GetPayBoxPositionY(int pearls) { return boxPositionY[PearlPayRow(pearls)]; }

int64_t PearlBonus::WinOf(int spin) const {
  return PearlsOf(spin) >= kPearlsToWin ? GetCurrentScore(currentColor, PearlsOf(spin)) : 0;
}

Routine PearlBonus::DoGameAward() {
  currentState = kAwarding;
  // At lower restore levels the award is not saved, so a break here repeats the spin recorded by
  // DoGameSpin.
  if (SavesEveryStep()) SendRestoreData();
  ShowFrame(false);
  const int pearls = PearlsOf(currentSpinCount);
  // A losing spin skips the effects and goes straight to the step that a win reaches after its
  // count.
  if (pearls < kPearlsToWin) co_return co_await AwardCheckCallBack();

  const int64_t score = WinOf(currentSpinCount);
  // Mutes the music while the win counts up; AwardCheckCallBack brings it back.
  mainAudioSource->volume = 0;
  WinSymbolAnimationPlay(true);
  pearlBonusScoreEffect->SetTrigger("effect");
  if (score > 0) Hub().interfaceManager->OnGameScoreMessage(score);
  if (convertCurrentScoreObject) convertCurrentScoreObject->SetNumValue(static_cast<double>(score));
  payTableScoreEffect->SetLocalPosition(
      {GetPayBoxPositionX(currentColor), GetPayBoxPositionY(pearls), 0});
  payTableScoreEffect->SetActive(true);
  // The bonus goes on when the count calls AwardCheckCallBack by name, so that name has to stay in
  // the METHODS list above.
  BonusGame::CountUp(score, object, "AwardCheckCallBack");
}

void PearlBonus::WinSymbolAnimationPlay(bool isPlay) {
  const ReelManager& reels = *vidUrOredidiReelManager->reelManager;
  for (Cell place : VisibleCells(reels))
    if (ReelSprite& cell = CellOf(reels, place);
        cell.SymbolIndex != VidUrOredidiReelManager::kEmptyCell)
      cell.PlayScatter(isPlay, isPlay, false);
}

// The common end of winning and losing spins. It undoes the award's effects, which does no harm
// when none were shown.
Routine PearlBonus::AwardCheckCallBack() {
  mainAudioSource->volume = 1;
  ShowFrame(true);
  payTableScoreEffect->SetActive(false);
  WinSymbolAnimationPlay(false);
  currentState = kSpinning;
  // Counted before the save: the record then says that this spin is finished, and Resume pays it
  // and goes on with the next. After the last spin the count equals SpinCount, which
  // OnPearlBonusGameStart pays out at once.
  ++currentSpinCount;
  if (SavesEveryStep()) SendRestoreData();
  Hub().interfaceManager->OnGameMessage("Good Luck");
  co_await NextFrame();
  SetState(GAMESTATE::GameArraySetting);
}

Routine PearlBonus::DoGameEnd() {
  // The button goes back to its former target before the waiting state is told that the bonus is
  // over.
  spinButtonBase->sendMessageTarget = spinButtonTarget;
  ShowFrame(false);
  mainAudioSource->Stop();
  FindInScene<VidUrOredidiFreeGameEnd>()->object->SendMessage("OnPearlBonusGameEnd");
  co_return;
}

void PearlBonus::SendRestoreData() {
  // The first byte of the earlier record is carried along, so the direction survives; without a
  // record, down is written.
  const Bytes record{restoreDataB.empty() ? kSavedDown : restoreDataB[0], currentState,
                     static_cast<uint8_t>(currentSpinCount)};
  // A record equal to the one the bonus started from is not sent again, as when a resumed spin
  // starts over.
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None && record != restoreDataB)
    FindInScene<InGameNetwork>()->SendRestoreData(SavedStep::kPearlBonus, record);
}

void PearlBonus::Describe(Description& out) {
  // During the pick the children describe themselves; afterwards they are hidden and the lines
  // below take their place.
  if (state == GAMESTATE::GameInit && currentState == kUnpicked) return out.Line("Pick a pearl");
  out.HideChildren();
  if (state == GAMESTATE::GameEnd) return;
  out.Line(Format("Pearl bonus: {0} spins with {1} pearls", SpinCount(),
                  kPearlColorNames[currentColor]));
  for (const PearlSphereTextInfo& pearl : fontManager->textFont)
    if (pearl.nonSelectObject->IsActive())
      out.Line(Format("Not picked: {0} spins", pearl.nonSelectCount->Text()));
  if (gameBackground->IsActive()) {
    Description::Rows rows;
    // The lowest count of each paying row: 13 also covers 14, and 7 also covers 8.
    for (int least : {15, 13, 11, 9, kPearlsToWin})
      rows.push_back({Format("{0}+ pearls pay", least),
                      Format("{0:N0}", GetCurrentScore(currentColor, least))});
    out.Grid(rows);
  }
  if (currentState == kAwarding)
    out.Line(Format("This spin shows {0} pearls", PearlsOf(currentSpinCount)));
}

// --- the restore

Routine SlotGameRestoreFreePearlBonus::OnRestoreGame() {
  co_await OnFreeGameSetting(true);
  slotGameButtonState->OnRestoreFreeGame();
  co_await RestoreVidUrOredidi();
  // The bonus adds its own total.
  const auto bonus =
      SlotGameInfoExtend::GetPearlBonusInfo(Result(), gameController->money->BetMoney());
  // With a series total of 900 and a bonus of 250, 650 is added here and OnPearlBonusGameStart
  // adds the rest. Without a bonus the whole total is added.
  const int64_t score = Result().TotalFreeScore - (bonus ? bonus->total_score : 0);
  gameController->freeGameController->AddFreeGameScore(score);
  OnAddScore(score);
  co_await Seconds(1);
  Finish(SlotGameState::FreeEnd);
}

}  // namespace client::legacy
