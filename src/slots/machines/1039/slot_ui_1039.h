#pragma once
// What surrounds the reels: the panels, the zoom, and the transition to and from the link game.
#include "engine/animation/ease.h"
#include "slots/framework/ui/jackpot_hud.h"

namespace slots::s1039 {

// The jackpot board, the link game's panel with its spins and its total, and the info panel.
class SlotUI1039 : public Component {
  COMPONENT(SlotUI1039, Component)
 public:
  Ref<Animator> animJackpot;
  Ref<Button> infoButton;
  Ref<Animator> infoPopup;
  float infoAutoCloseDurtion = 0, closeDuration = 0;
  Ref<Animator> animBottom;
  Ref<Text> bottomCountText, bottomResultText;
  Ref<ParticleSystem> ptcBottomHit, ptcAddCount;  // optional
  Ref<SceneObject> spin, spins;                   // singular and plural label
  Ref<JackpotHUD> jackpotHUD;

  // --- the link game's panel
  void LinkRespinStart() { ShowLinkPanel(true); }
  void LinkRespinEnd() { ShowLinkPanel(false); }
  int GetLinkCount() const { return linkCount; }
  void SetLinkCount(int count, bool useAnim);
  void SpinStart() { SetLinkCount(linkCount - 1, false); }
  void AddRemainCount();
  void SetResult(int64_t coin, float duration);
  void ReadyToResult();
  void AddResult(int64_t coin, float duration);
  void HideResultPanel();

  // --- the jackpot board
  void StopJackpotAnimation() { AnimateJackpots(-1, -1); }
  void JackpotLongspin(int grade) { AnimateJackpots(grade, -1); }
  void JackpotHit(int grade) { AnimateJackpots(-1, grade); }
  void SetJackpotValue(int grade, int64_t value) { jackpotHUD->SetCoins(grade, value, true); }

  // --- the info panel
  void OnInfoClick() { isPopupOpen ? CloseInfo() : OpenInfo(); }
  void OpenInfo();
  void CloseInfo();

 protected:
  void OnCreated() override;

 private:
  void ShowLinkPanel(bool on);
  void AnimateJackpots(int longSpinGrade, int hitGrade);
  bool IsTouchedBesideInfoButton() const;
  Routine ShowInfo();

  double infoCloseTime = 0;
  bool isPopupOpen = false;
  RoutineHandle showInfo_;
  int64_t resultValue = 0;
  int linkCount = 0;
};

// Moves and scales several objects together.
class ZoomInOut1039 : public Component {
  COMPONENT(ZoomInOut1039, Component)
 public:
  struct ZoomTarget {
    RECORD(ZoomTarget)
    Ref<SceneObject> target;
    bool isCanvas = false;               // its units are a hundredth of the world's
    float moveScale = 1, zoomScale = 1;  // its share of a move and of a zoom
  };

  bool useZoom = false;  // for ZoomIn alone
  std::vector<ZoomTarget> zoomTargets;
  float moveRateX = -0.01f, moveRateY = -0.01f;
  float moveDuration = 0.6f;
  Ease moveEase = Ease::OutQuint;
  float zoomScale = 1, zoomDuration = 0.6f;
  Ease zoomEase = Ease::OutQuint;
  float zoomOutDuration1 = 0.4f, zoomOutDuration2 = 0.3f;  // after a success, after a failure
  Ease zoomOutEase1 = Ease::OutExpo, zoomOutEase2 = Ease::InOutSine;
  float emphasisScale = 1.01f, emphasisDuration1 = 0.6f, emphasisDuration2 = 0.6f;
  Ease emphasisEase1 = Ease::OutQuint, emphasisEase2 = Ease::InSine;
  float linkZoomDelay = 0.5f, linkZoomScale = 1.025f;
  float linkZoomDuration = 0.3f, linkZoomOutDuration = 0.3f;
  Ease linkZoomEase = Ease::OutQuint, linkZoomOutEase = Ease::OutQuint;
  bool isZoomIn = false;

  void ZoomIn(Vec3 position, float timeScale);
  void ZoomOut(bool success);
  void LinkResultZoomIn();
  void LinkResultZoomOut();
  void Emphasis() { StartRoutine(Pulse()); }
  Vec2 GetMovePos(Vec3 position) const { return {position.x * moveRateX, position.y * moveRateY}; }

 private:
  void Kill();
  void Move(Vec2 offset, float duration, Ease ease);
  void Zoom(float scale, float duration, Ease ease, float delay = 0);
  Routine Pulse();
};

// Lets the machine wait for the events of the transition's clips.
class LinkTransitionListener1039 : public Component {
  COMPONENT(LinkTransitionListener1039, Component)
 public:
  Routine ListenInEvent(std::function<void()> onTransition, std::function<void()> onBottomPanel);
  Routine ListenOutEvent(std::function<void()> onTransition);

  void Transition() { callTransition = true; }
  void ShowBottomPanel() { callShowBottomPanel = true; }
  void End() { callEnd = true; }
  void ResetFlag() { callTransition = callShowBottomPanel = callEnd = false; }

 private:
  bool callTransition = false, callShowBottomPanel = false, callEnd = false;
};

}  // namespace slots::s1039
