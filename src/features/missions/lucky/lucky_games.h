#pragma once
// The games that show a collected bonus. Their templates state the steps, as two sequences: the
// whole game and its short end after a skip. Each sequence calls ApplyTopMenu and then fades out.
#include "app/popups/popup_base.h"
#include "engine/animation/tween.h"
#include "engine/ui/describable.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "tables/taisai/dice/dice_cast_manager.h"

namespace client {

class LuckyBonusGameMultiple;
class LuckyBonusGameReward;
class SpriteSetter;
class UISequencePlayer;
class UISpriteNumber;

// The prize of a game and the balance that it counts up.
class LuckyPrize {
 public:
  LuckyBonusRewardData data;
  int64_t shownCoin = 0;

  void Show(LuckyBonusGameReward& line, LuckyBonusGameMultiple& gauge) const;
  void ShowCoin(const Ref<Text>& text, int64_t coin, bool reset);
  // Credits the prize, and calls `show` with each balance on the way to the new one.
  void Apply(Ref<Component> game, float seconds, std::function<void(int64_t)> show);
  void Settle();  // for a game that ends before its prize was credited
  // Keeps the numbers of `line` from the reader until the game has shown them.
  void Describe(Description& out, const LuckyBonusGameReward& line) const;
  bool isTold = false;

 private:
  Tween counting_;
  bool isApplied_ = false;
};

// What the box and the wheel have in common.
class PopupLuckyGame : public PopupBase {
  COMPONENT(PopupLuckyGame, PopupBase)
 public:
  Ref<Text> _txtTopMenuCoin;
  Ref<UISequencePlayer> _uISequencePlayer;
  Ref<LuckyBonusGameMultiple> _bonusMultiple;
  Ref<LuckyBonusGameReward> _bonusReward;

  void Init(const LuckyBonusRewardData& rewardData) { prize_.data = rewardData; }
  bool ProcessBackButton() override { return true; }
  void SetTopMenuCoin(int64_t coin, bool reset) { prize_.ShowCoin(_txtTopMenuCoin, coin, reset); }
  int64_t GetTopMenuCoin() const { return prize_.shownCoin; }

  // --- steps
  void PlayAnimation(std::string_view state) { PlayAnimation(Anim, state); }
  void PlayAnimation(const Ref<Animator>& animator, std::string_view state);
  void PlayAnimationShowMultipleUI(bool isPlay);
  void ApplyTopMenu(float tweenNumberDuration);
  virtual void NotifyFadeOutStart();

 protected:
  void OnStarted() override;
  void OnDestroyed() override;
  void ShowPrize();

  LuckyPrize prize_;
};

// A treasure box opens.
class PopupLuckyBox : public PopupLuckyGame {
  COMPONENT(PopupLuckyBox, PopupLuckyGame)
 public:
  static constexpr std::string_view PopupName = "PopupLuckyBox";

  Ref<CanvasGroup> _canvasGroup;
  Ref<SceneObject> _rectUIRoot;
  Ref<UISequencePlayer> _uISequenceSkipPlayer;
  std::string animationBox_Open_01 = "popup_bonus_treasurebox_open_01";
  std::string animationBox_Open_02 = "popup_bonus_treasurebox_open_02";

  static void Open(const LuckyBonusRewardData& reward, POPUP_DEPTH depth = POPUP_DEPTH::STAGE_00);
  void OnClick_Skip();

  // --- steps
  void InitUI();
  void NotifyFadeOutStart() override;
  void PlayAnimationOpenBox() { PlayAnimationOpenBox(Anim); }
  void PlayAnimationOpenBox(const Ref<Animator>& animator);
};

// One prize on the wheel.
class LuckyPangPangPiece : public Component {
  COMPONENT(LuckyPangPangPiece, Component)
 public:
  Ref<SpriteSetter> _spriteSetterPiece;
  std::vector<Color> _colorPieceTexts;
  std::vector<Ref<UISpriteNumber>> _spriteNumbers;
  Ref<Animator> _animator;
  Ref<SceneObject> _rectTransformNumber;
  std::string animation_Play = "popup_bonus_wow_blur";
  std::string animation_Play_Dim = "popup_bonus_wow_blur_dim";
  std::string animation_Dim = "popup_bonus_wow_dim";
  std::string animation_Play_End = "popup_bonus_wow_noBlur_noDim";
  int _rewardId = 0;

  void Set(int index, int rewardId, int value);
  void Play(int rewardId);  // the spin, lit if it carries that prize
  void Ship(int rewardId);  // its end
};

// A wheel of prizes comes to rest with the won one at angle 0.
class PopupLuckyPangPang : public PopupLuckyGame, public Describable {
  COMPONENT(PopupLuckyPangPang, PopupLuckyGame)
 public:
  static constexpr std::string_view PopupName = "PopupLuckyPangPang";

  Ref<SceneObject> _transformRoot, _transformResultEffect;
  std::vector<Ref<LuckyPangPangPiece>> _itemPieces;
  Ref<UISequencePlayer> _uISkipSequencePlayer;

  static void Open(const LuckyBonusRewardData& reward, POPUP_DEPTH depth = POPUP_DEPTH::STAGE_00);
  void OnClick_Skip();
  void Describe(Description& out) override;

  // --- steps
  void InitSpin();
  void PlaySpin();
  void Skip();
  void SwitchResultPieceAngle();

 private:
  void LayOutPrizes();

  Vec3 _resultEulerAngles;
};

// Three dice whose total, times the base prize, is the prize. It is no popup but an object of the
// scene, and switches all canvases off while it plays.
class PopupLuckyDice : public Component, public Describable {
  COMPONENT(PopupLuckyDice, Component)
 public:
  static constexpr std::string_view PopupName = "PopupLuckyDice";

  Ref<UISequencePlayer> _uISequencePlayer, _uISequenceSkipPlayer;
  Ref<Text> _txtPokerChipInfo, _txtTopChips, _txtSum, _txtPokerChip;
  Ref<SceneObject> _rewardUI;
  std::vector<Ref<SceneObject>> _spriteBG;  // the background during the game
  std::vector<Ref<Image>> _imgBG;           // and while it fades out
  Ref<SceneObject> _ground;
  std::vector<Ref<taisai::Dice>> _arrDice;
  Ref<Animator> _aimatorDice;
  Ref<LuckyBonusGameMultiple> _bonusMultiple;
  Ref<LuckyBonusGameReward> _bonusReward;
  float _tickLimit = 0.14f, _shakeUp = 0.61f, _shakeDown = 0.66f;
  float FadeOutScale = 0.7f, FadeOutAlphaTime = 0.5f, FadeOutScaleTime = 0.5f;
  std::function<void()> OnClose;

  static void Open(const LuckyBonusRewardData& reward);
  static Vec3 GetDiceRotation(int num, float randomAngle, float addRot);
  void SetData(std::vector<Ref<Canvas>> canvases, const LuckyBonusRewardData& reward);
  void SetDiceNum(int sum);  // invents faces with that total
  void SetTopMenuCoin(int64_t coin, bool reset);
  int64_t GetTopMenuCoin() const { return prize_.shownCoin; }
  void OnRandomShake();
  void NotifyFadeInStart();
  void NotifyFadeOutStart();
  void OnClick_Skip();
  void Describe(Description& out) override;

  // --- steps
  void OnRandomShootAni();
  void PlayAnimationShowMultipleUI(bool isPlay);
  void ApplyTopMenu(float tweenNumberDuration);
  void OnFadeOutAndClose(float time);

 protected:
  void OnStarted() override { Begin(); }
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void Begin();
  void RestoreCanvases();
  Routine FadeOut();

  std::vector<Ref<Canvas>> _arrLobbyCanvas;
  float _tick = 0;
  bool _isDiceShoot = false;
  LuckyPrize prize_;
};

}  // namespace client
