/*
 * Plays a collected lucky bonus as a box, a wheel or a dice throw, and credits its prize. Open
 * builds the game with the reward, the sequences of its template call the steps, and a LuckyPrize
 * keeps the prize and the shown balance. Start and end go out as events, on which the bonus popup
 * hides and comes back. ApplyTopMenu credits the prize; if a game can't be made, or is destroyed
 * before that step while the app runs, the prize is credited without it.
 */
#include "features/missions/lucky/lucky_games.h"

#include "app/base/event.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/sequence.h"
#include "app/ui/sprite_number.h"
#include "app/ui/sprite_setter.h"
#include "engine/ui/graphic.h"
#include "features/missions/lucky/lucky_bonus_widgets.h"
#include "lobby/channels/channel_view_item.h"
#include "protocol/Kavrin/Lobby/LuckyBonusType.h"

namespace client {

FIELDS(PopupLuckyGame, _txtTopMenuCoin, _uISequencePlayer, _bonusMultiple, _bonusReward)
METHODS(PopupLuckyGame, PlayAnimation, PlayAnimationShowMultipleUI, ApplyTopMenu,
        NotifyFadeOutStart)
FIELDS(PopupLuckyBox, _canvasGroup, _rectUIRoot, _uISequenceSkipPlayer, animationBox_Open_01,
       animationBox_Open_02)
METHODS(PopupLuckyBox, OnClick_Skip, InitUI, PlayAnimationOpenBox)
FIELDS(LuckyPangPangPiece, _spriteSetterPiece, _colorPieceTexts, _spriteNumbers, _animator,
       _rectTransformNumber, animation_Play, animation_Play_Dim, animation_Dim, animation_Play_End)
FIELDS(PopupLuckyPangPang, _transformRoot, _transformResultEffect, _itemPieces,
       _uISkipSequencePlayer)
METHODS(PopupLuckyPangPang, OnClick_Skip, InitSpin, PlaySpin, Skip, SwitchResultPieceAngle)
FIELDS(PopupLuckyDice, _uISequencePlayer, _uISequenceSkipPlayer, _txtPokerChipInfo, _txtTopChips,
       _txtSum, _txtPokerChip, _rewardUI, _spriteBG, _imgBG, _ground, _arrDice, _aimatorDice,
       _bonusMultiple, _bonusReward, _tickLimit, _shakeUp, _shakeDown, FadeOutScale,
       FadeOutAlphaTime, FadeOutScaleTime)
METHODS(PopupLuckyDice, OnClick_Skip, OnRandomShootAni, PlayAnimationShowMultipleUI, ApplyTopMenu,
        OnFadeOutAndClose)

using Kavrin::Lobby::LuckyBonusType;

namespace {

// Stopping the main sequence first keeps its remaining steps from running beside those of the skip
// sequence. Another click while the skip sequence plays does not start it over.
void SkipToEnd(const Ref<UISequencePlayer>& play, const Ref<UISequencePlayer>& skip) {
  if (play && play->IsPlay()) play->StopAllRoutines();
  if (skip && !skip->IsPlay()) skip->Play();
}

void AnnounceGameStart() {
  Managers::Event().DispatchEvent(EventName::POPUP_LUCKY_BONUS_FADE_IN_START);
}

// PopupLuckyBonus shows itself again on the second event, so a game that ended without it would
// leave that popup hidden.
void AnnounceGameEnd() {
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_BONUS_GAME);
  Managers::Event().DispatchEvent(EventName::POPUP_LUCKY_BONUS_FADE_OUT_START);
}

void FillWithTodaysBets(LuckyBonusGameMultiple& gauge, bool isPlay) {
  gauge.SetMultiple(Managers::Data().LuckyBonus().DailyCasinoBettingAmount, isPlay);
}

void EnableGradients(const SceneObject& root, bool isEnabled) {
  for (const auto& gradient : root.GetComponentsInChildren<TwoColorGradient>())
    gradient->SetEnabled(isEnabled);
}

// A popup can be dropped from the queue, as when a quick link closes them all.
template <class Game>
Routine OpenLuckyGame(LuckyBonusRewardData reward, POPUP_DEPTH depth) {
  // Stays false when the popup was dropped before it was made. No game will then credit the prize
  // or announce the end, so both are done below. The reward is taken by value because this routine
  // can outlive the call to Open.
  bool isMade = false;
  co_await OpenPopup<Game>(depth, [&](Game& game) {
    game.Init(reward);
    isMade = true;
  });
  if (isMade) co_return;
  reward.Apply();
  AnnounceGameEnd();
}

}  // namespace

// --- the prize ----------------------------------------------------------------------------------

void LuckyPrize::Show(LuckyBonusGameReward& line, LuckyBonusGameMultiple& gauge) const {
  line.SetRewardInfo(data.rewardCoin, data.totalRewardCoin, data.bettingMultiple);
  // The gauge starts empty; PlayAnimationShowMultipleUI fills it later.
  gauge.SetMultiple(0, false);
}

void LuckyPrize::ShowCoin(const Ref<Text>& text, int64_t coin, bool reset) {
  // A reset writes the text even if the amount is the same: shownCoin starts at 0, so a balance of
  // 0 would otherwise leave the template's text in place.
  if (std::exchange(shownCoin, coin) != coin || reset)
    WriteText(text, Utils::Money::GetMoneyMarkString(coin));
}

// The prize is credited at once, before the counting. A call during a running count kills it and
// goes on from shownCoin, so the number does not jump back after a skip. With 0 seconds the new
// balance appears immediately.
void LuckyPrize::Apply(Ref<Component> game, float seconds, std::function<void(int64_t)> show) {
  isApplied_ = true;
  if (data.bonusID != 0) data.Apply();  // a banner may name a game's template, which has no prize
  counting_.Kill();
  if (seconds > 0)
    counting_ = Tween::Value(game, shownCoin, data.resultCoin, seconds, std::move(show));
  else
    show(data.resultCoin);
}

// Runs when a game is destroyed. isApplied_ keeps a prize that Apply has credited from being
// credited again, and the last two checks skip the work while the app shuts down.
void LuckyPrize::Settle() {
  if (isApplied_ || data.bonusID == 0 || !App::IsRunning() || !Managers::IsCreate()) return;
  data.Apply();
  AnnounceGameEnd();
}

void LuckyPrize::Describe(Description& out, const LuckyBonusGameReward& line) const {
  if (isTold) return;
  for (const Ref<Text>& number : {line._txtTotalPrize, line._txtBasePrize, line._txtMultiple})
    out.Label(number, "");
}

// --- both popups --------------------------------------------------------------------------------

void PopupLuckyGame::OnStarted() {
  if (_uISequencePlayer) _uISequencePlayer->Play();
  AnnounceGameStart();
}

void PopupLuckyGame::OnDestroyed() {
  prize_.Settle();
  Base::OnDestroyed();
}

// Puts up the balance from before the prize, so that ApplyTopMenu has something to count: with a
// prevCoin of 5000 and a resultCoin of 8000 the text runs from 5000 to 8000.
void PopupLuckyGame::ShowPrize() {
  SetTopMenuCoin(prize_.data.prevCoin, true);
  prize_.Show(*_bonusReward, *_bonusMultiple);
}

void PopupLuckyGame::PlayAnimation(const Ref<Animator>& animator, std::string_view state) {
  PlayLuckyAnimation(animator, state);
}
void PopupLuckyGame::PlayAnimationShowMultipleUI(bool isPlay) {
  prize_.isTold = true;
  FillWithTodaysBets(*_bonusMultiple, isPlay);
}
void PopupLuckyGame::NotifyFadeOutStart() { AnnounceGameEnd(); }

void PopupLuckyGame::ApplyTopMenu(float tweenNumberDuration) {
  prize_.Apply(this, tweenNumberDuration, [this](int64_t coin) { SetTopMenuCoin(coin, false); });
}

// --- the box ------------------------------------------------------------------------------------

void PopupLuckyBox::Open(const LuckyBonusRewardData& reward, POPUP_DEPTH depth) {
  Forget(OpenLuckyGame<PopupLuckyBox>(reward, depth));
}
void PopupLuckyBox::OnClick_Skip() { SkipToEnd(_uISequencePlayer, _uISequenceSkipPlayer); }

// Sends the events of AnnounceGameEnd in the opposite order, the fade-out first.
void PopupLuckyBox::NotifyFadeOutStart() {
  Managers::Event().DispatchEvent(EventName::POPUP_LUCKY_BONUS_FADE_OUT_START);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_BONUS_GAME);
}

void PopupLuckyBox::InitUI() {
  ShowPrize();
  EnableGradients(*_rectUIRoot, true);
  _canvasGroup->alpha = 1;
  _rectUIRoot->SetLocalScale({1, 1, 1});
}

void PopupLuckyBox::PlayAnimationOpenBox(const Ref<Animator>& animator) {
  // An id of 4 or more plays animationBox_Open_01, an id of 3 or less animationBox_Open_02.
  PlayAnimation(animator, prize_.data.rewardID >= 4 ? animationBox_Open_01 : animationBox_Open_02);
}

// --- the wheel ----------------------------------------------------------------------------------

void LuckyPangPangPiece::Set(int index, int rewardId, int value) {
  // Play and Ship compare this id with the won one, so Set has to run before them.
  _rewardId = rewardId;
  // Sprites and colours repeat when there are more pieces than entries: with 4 sprites, piece 5
  // gets sprite 1. The checks for empty lists also prevent a remainder by zero.
  if (_spriteSetterPiece && _spriteSetterPiece->Length() > 0)
    _spriteSetterPiece->Set(index % _spriteSetterPiece->Length());
  Color tint = _colorPieceTexts.empty()
                   ? Color()
                   : _colorPieceTexts[static_cast<size_t>(index) % _colorPieceTexts.size()];
  for (const Ref<UISpriteNumber>& number : _spriteNumbers) {
    if (!number) continue;
    number->SetNumberColorTint(tint.r, tint.g, tint.b, tint.a);
    number->SetNumber(value);
  }
  // Numbers of five digits or more are drawn smaller: 9999 keeps its size, 10000 gets 0.9.
  float scale = value > 9999 ? 0.9f : 1;
  if (_rectTransformNumber) _rectTransformNumber->SetLocalScale({scale, scale, scale});
}

void LuckyPangPangPiece::Play(int rewardId) {
  PlayLuckyAnimation(_animator, rewardId == _rewardId ? animation_Play : animation_Play_Dim);
}
void LuckyPangPangPiece::Ship(int rewardId) {
  PlayLuckyAnimation(_animator, rewardId == _rewardId ? animation_Play_End : animation_Dim);
}

void PopupLuckyPangPang::Open(const LuckyBonusRewardData& reward, POPUP_DEPTH depth) {
  Forget(OpenLuckyGame<PopupLuckyPangPang>(reward, depth));
}
void PopupLuckyPangPang::OnClick_Skip() { SkipToEnd(_uISequencePlayer, _uISkipSequencePlayer); }

void PopupLuckyPangPang::InitSpin() {
  // LayOutPrizes reads the angles of the pieces, so the wheel goes back to 0 first; a turn left
  // from before would distort the result angle.
  for (const Ref<SceneObject>& part : {_transformRoot, _transformResultEffect})
    if (part) part->SetAngles({});
  _resultEulerAngles = {};
  LayOutPrizes();
  ShowPrize();
}

void PopupLuckyPangPang::LayOutPrizes() {
  const LuckyBonusData* wheel =
      Managers::Data().LuckyBonus().Get(static_cast<int>(LuckyBonusType::LuckyPangPang));
  if (!wheel) return;
  // A copy, so that the shuffle leaves the order in the shared table alone.
  auto prizes = wheel->TableInfo.luckyBonusRewardInfos;
  std::ranges::shuffle(prizes, App::Current().Random());
  for (size_t i = 0; i < std::min(prizes.size(), _itemPieces.size()); ++i) {
    if (!_itemPieces[i]) continue;
    _itemPieces[i]->Set(static_cast<int>(i), prizes[i].rewardId, prizes[i].rewardMoney);
    // Turning the wheel by the opposite of the piece's angle brings that piece to 0: a winner at
    // 90 gives -90.
    if (prizes[i].rewardId == prize_.data.rewardID)
      _resultEulerAngles.z = -_itemPieces[i]->object->Angles().z;
  }
}

void PopupLuckyPangPang::PlaySpin() {
  for (const auto& piece : _itemPieces)
    if (piece) piece->Play(prize_.data.rewardID);
}

void PopupLuckyPangPang::Skip() {
  for (const auto& piece : _itemPieces)
    if (piece) piece->Ship(prize_.data.rewardID);
}

// Needs the angle that LayOutPrizes has stored, so InitSpin has to come first.
void PopupLuckyPangPang::SwitchResultPieceAngle() {
  if (_transformRoot) _transformRoot->SetAngles(_resultEulerAngles);
}

void PopupLuckyPangPang::Describe(Description& out) {
  prize_.Describe(out, *_bonusReward);
  out.Line("Wheel:");
  for (const auto& piece : _itemPieces) {
    if (!piece || piece->_spriteNumbers.empty()) continue;
    // The remainder folds full turns away: 359.5 becomes -0.5 and counts as on top, just as 0.5
    // does.
    bool isOnTop = std::abs(std::remainder(piece->object->Angles().z, 360.f)) < 1;
    out.Add(Format(isOnTop ? "*{0}*" : "{0}", piece->_spriteNumbers[0]->GetNumber()));
  }
}

// --- the dice -----------------------------------------------------------------------------------

void PopupLuckyDice::Open(const LuckyBonusRewardData& reward) {
  // Collected before the game is created, so that its own canvases are not among those switched
  // off.
  std::vector<Ref<Canvas>> canvases = World::Current().FindComponents<Canvas>();
  // Canvases that are already off are left out, or RestoreCanvases would switch them on.
  std::erase_if(canvases, [](const Ref<Canvas>& canvas) { return !canvas->IsEnabled(); });
  auto game = Managers::AssetBundle().InstantiateFromBundle<PopupLuckyDice>(PopupName);
  if (!game) {
    reward.Apply();
    AnnounceGameEnd();
    return;
  }
  for (const Ref<Canvas>& canvas : canvases) canvas->SetEnabled(false);
  game->SetData(std::move(canvases), reward);
}

void PopupLuckyDice::SetData(std::vector<Ref<Canvas>> canvases,
                             const LuckyBonusRewardData& reward) {
  _arrLobbyCanvas = std::move(canvases);
  prize_.data = reward;
  SetTopMenuCoin(reward.prevCoin, true);
  prize_.Show(*_bonusReward, *_bonusMultiple);
  const LuckyBonusData* dice =
      Managers::Data().LuckyBonus().Get(static_cast<int>(LuckyBonusType::LuckyDice));
  int basePrize = dice ? dice->TableInfo.basePrize : 0;
  _txtPokerChip->text = std::to_string(basePrize);
  _txtPokerChipInfo->text =
      LocalizeWapper::Format("TEXT_BONUS_LUCKYDICE_INFO", _txtPokerChip->text);
  // The total of the dice follows from the prize: a rewardCoin of 11000 with a base prize of 1000
  // gives 11. The check avoids a division by zero.
  int sum = basePrize > 0 ? static_cast<int>(reward.rewardCoin / basePrize) : 0;
  _txtSum->text = std::to_string(sum);
  // Begin turns the dice to their values, so the faces have to be set before it.
  SetDiceNum(sum);
  Begin();
}

// Each die first gets a random face of at most a third of the sum, so the rest can't become
// negative; the rest then fills the dice in order, up to 6 each. For 11 the faces may start as 2,
// 1 and 2 with a rest of 6: the first takes 4, the second 2, which makes 6, 3 and 2. The clamp
// keeps the sum within what three dice can show.
void PopupLuckyDice::SetDiceNum(int sum) {
  auto dice = std::span(_arrDice).first(std::min<size_t>(_arrDice.size(), 3));
  int rest = sum = std::clamp(sum, 3, 18);
  for (const auto& die : dice) rest -= die->Value = RandomInt(1, sum / 3);
  for (const auto& die : dice) {
    int more = std::min(rest, 6 - die->Value);
    die->Value += more;
    rest -= more;
  }
}

Vec3 PopupLuckyDice::GetDiceRotation(int num, float randomAngle, float addRot) {
  return taisai::DiceCastManager::GetDiceRotation(num, randomAngle, addRot);
}

void PopupLuckyDice::Begin() {
  for (const auto& die : _arrDice) die->object->SetLocalAngles(GetDiceRotation(die->Value, 0, 0));
  OnRandomShake();
  NotifyFadeInStart();
}

void PopupLuckyDice::OnFrame() {
  if (_isDiceShoot) return;
  _tick += static_cast<float>(Clock::FixedDelta());
  if (_tick > _tickLimit) _tick = 0;
  _ground->SetLocalPosition({0, 0, _tick < _tickLimit / 2 ? _shakeUp : _shakeDown});
}

void PopupLuckyDice::OnRandomShake() {
  _aimatorDice->Play(Format("DiceAniRoot_Ready_00{0}_1", RandomInt(1, 4)), 0, 0);
}

void PopupLuckyDice::OnRandomShootAni() {
  int motion = RandomInt(1, 6);
  _aimatorDice->CrossFade(Format("DiceAniRoot_Shoot_00{0}_{1}", motion, RandomInt(3, 6)), 0.1);
  // From here on OnFrame leaves the ground still and Describe names the faces.
  _isDiceShoot = true;
}

void PopupLuckyDice::PlayAnimationShowMultipleUI(bool isPlay) {
  prize_.isTold = true;
  FillWithTodaysBets(*_bonusMultiple, isPlay);
}
void PopupLuckyDice::NotifyFadeInStart() { AnnounceGameStart(); }
void PopupLuckyDice::NotifyFadeOutStart() { AnnounceGameEnd(); }

void PopupLuckyDice::ApplyTopMenu(float tweenNumberDuration) {
  prize_.Apply(this, tweenNumberDuration, [this](int64_t coin) { SetTopMenuCoin(coin, false); });
}

void PopupLuckyDice::SetTopMenuCoin(int64_t coin, bool reset) {
  prize_.ShowCoin(_txtTopChips, coin, reset);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

void PopupLuckyDice::OnClick_Skip() {
  // Comes before the click sound, which it would otherwise cut off.
  Managers::Sound().StopSFX();
  SoundHelper::ClickNormalButton();
  SkipToEnd(_uISequencePlayer, _uISequenceSkipPlayer);
}

void PopupLuckyDice::OnFadeOutAndClose(float time) {
  NotifyFadeOutStart();
  // Replaces both durations before FadeOut starts, since that routine reads them.
  FadeOutAlphaTime = FadeOutScaleTime = time;
  StartRoutine(FadeOut());
}

Routine PopupLuckyDice::FadeOut() {
  // The canvases come back first, so that they are there behind the game while it fades.
  RestoreCanvases();
  HideAll(_spriteBG);
  ShowAll(_imgBG);
  EnableGradients(*_rewardUI, false);
  for (const auto& graphic : _rewardUI->GetComponentsInChildren<Graphic>())
    Tween::Fade(graphic, 0, FadeOutAlphaTime);
  Tween::Scale(_rewardUI, FadeOutScale, FadeOutScaleTime);
  for (const Ref<Image>& image : _imgBG) Tween::Fade(image, 0, FadeOutAlphaTime);
  // The wait follows the alpha time alone, so a longer scale time would be cut short by the
  // destruction.
  co_await Seconds(FadeOutAlphaTime);
  object->Destroy();
  // Emptied before the call, so the callback can't run a second time.
  if (OnClose) std::exchange(OnClose, nullptr)();
}

// The list is emptied as it is taken, so the call from OnDestroyed after a fade-out changes
// nothing. Canvases that are gone by then are skipped.
void PopupLuckyDice::RestoreCanvases() {
  for (const Ref<Canvas>& canvas : std::exchange(_arrLobbyCanvas, {}))
    if (canvas) canvas->SetEnabled(true);
}

// The canvases of the popups outlive a scene that ends in the middle of the game.
void PopupLuckyDice::OnDestroyed() {
  if (App::IsRunning()) RestoreCanvases();
  prize_.Settle();
}

void PopupLuckyDice::Describe(Description& out) {
  prize_.Describe(out, *_bonusReward);
  // The faces are fixed before the throw, so they are held back until then; otherwise the reader
  // would learn the result early.
  out.Line(_isDiceShoot ? "Dice:" : "The dice are being shaken");
  if (_isDiceShoot)
    for (const auto& die : _arrDice) out.Add(std::to_string(die->Value));
}

}  // namespace client
