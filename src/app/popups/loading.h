#pragma once

namespace client {

struct SceneRootReadyCommnad;

// The busy indicator. It hides itself when the next scene is ready, and after 30 seconds.
class Loading : public Component {
  COMPONENT(Loading, Component)
 public:
  Ref<engine::Canvas> Canvas;
  Ref<Image> ImgCircle;
  Ref<Image> ImgBlocker;
  Ref<Text> TxtRemainTime;
  float Alpha = 0.74f;         // of the blocker
  float RotationTime = 10;     // seconds of one run of the spinner
  double fCheckTimeBegin = 0;  // of this showing; 0: it does not end by itself
  float fLimitTime = 30;
  int scopes = 0;  // of BusyScope

  // Usual calls: (true, false, false, true) with a clear blocker, (true, true, false, true) with a
  // dim one, (true, true, true, true) for the countdown to a reconnection. Showing what is shown
  // changes nothing.
  void ShowLoading(bool bShow, bool bShowBlocker = true, bool isShowRemainTime = false,
                   bool bShowIndicator = true);
  void ShowLoading(float alpha, bool isShowIndicator);
  void ShowTimeLoading(float fTime, bool bShowBlocker, bool bShowIndicator);
  void HideLoading();
  bool IsShow() const { return isShow_; }

  void LoadingStep(bool bShowBlocker, bool bShowIndicator);
  void LoadingStepWithBlocker(float alpha, bool isShowIndicator);
  void SetShowIndicator(bool isShow);
  void RunLoadingCircle();  // called by name
  void SetRemainTimeText(std::string text);
  void SetCheckTime(bool show);
  double GetTimePassed() const;
  void OnSceneReady(const SceneRootReadyCommnad&);

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void Begin();
  bool isShow_ = false;
};

// When its scene has loaded, sends an object a message.
class LoadSceneNotify : public Component {
  COMPONENT(LoadSceneNotify, Component)
 public:
  std::string notifySceneName, notifyMessageName, notifyGameObject;

 protected:
  void OnStarted() override;
};

class LoadingBarSprite : public Component {
  COMPONENT(LoadingBarSprite, Component)
 public:
  float loadingBarSize = 30;
  void LoadingStart() { SetPercentage(0); }
  void SetPercentage(float fraction);
};

}  // namespace client
