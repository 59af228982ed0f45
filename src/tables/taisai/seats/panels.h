#pragma once
// The panels around the board.
#include "app/base/singleton.h"
#include "engine/ui/describable.h"
#include "features/events/promotion.h"
#include "protocol/Kavrin/TRESERVATION_TYPE.h"
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

// Slides in from the right: changing rooms, leaving, and three options.
class TaisaiMenu : public Component, public Describable {
  COMPONENT(TaisaiMenu, Component)
 public:
  Ref<SceneObject> MenuPopup;
  Ref<SceneObject> RoomLeaveReserve;  // the bar that shows a reservation
  Ref<SceneObject> EmoticonOn, EmoticonOff, AutoEmoticonOn, AutoEmoticonOff;
  Ref<SceneObject> ShowOnlyMyChipOn, ShowOnlyMyChipOff;
  Ref<SceneObject> CloseBG;
  Ref<Text> TxtLeaveReserve;
  Ref<SceneObject> VoiceChatSpeakerBtn;
  Ref<Image> ImgRoomMove, ImgRoomMake, ImgRoomMoveBtn, ImgRoomMakeBtn;
  Ref<Text> TxtRoomMove, TxtRoomMake;
  bool isOpen = false;

  void Init();
  void SetLeaveReserve(Kavrin::TRESERVATION_TYPE type);
  void OnClickMenu();
  void OnClickClose() { Slide(false); }
  void CloseForDice();  // nothing may cover them
  void OnClickEmoticonOn() { SetEmoticon(true); }
  void OnClickEmoticonOff() { SetEmoticon(false); }
  void OnClickAutoEmoticonOn() { SetAutoEmoticon(true); }
  void OnClickAutoEmoticonOff() { SetAutoEmoticon(false); }
  void OnClickShowOnlyMyChipOn() { SetShowOnlyMyChip(true); }
  void OnClickShowOnlyMyChipOff() { SetShowOnlyMyChip(false); }
  void OnClickRoomMove();
  void OnClickRoomMake();
  void OnClickRoomLeave();
  void OnClickGuide();
  void OnClickCancleRoomLeaveReserve();
  void Describe(Description& out) override;

 private:
  void Slide(bool open);
  void SetEmoticon(bool isOn);
  void SetAutoEmoticon(bool isOn);
  void SetShowOnlyMyChip(bool isOn);
  template <class Request>
  void AskToGo(Request request);

  double diceEnd_ = 0;  // if no result comes
};

// In place of the chip selector while the player cannot bet.
class TaisaiWatch : public Component {
  COMPONENT(TaisaiWatch, Component)
 public:
  Ref<Text> TxtObserver, TxtPrevGame, TxtWaitStarTime, TxtWaitStartDesc;
  Ref<SceneObject> WaitStart;
  float WaitTime = 0;

  void Init() { Close(); }
  void SetOserver() { ShowWatching("TEXT_TAIW_CURGAME"); }
  void SetPrevGame() { ShowWatching("TEXT_TAIW_PREVGAME"); }
  void SetWaitStartTime();  // counts down, then starts the room that the player has created
  void Close();

 private:
  void Open(bool isCountdown);
  void ShowWatching(std::string_view textKey);
  Routine CorWaitStart();
};

// A button of the emoticon panel; a copy of it plays at a seat.
class TaisaiEmoticon : public Component {
  COMPONENT(TaisaiEmoticon, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Button> Btn;
  TEMOJI_TYPE Type{};

  void Init();
  void OnClickEmoticon();
  void PlayAnimation(bool isRevers);
  std::string_view Name() const;
};

class TaisaiEmoticonManager : public MonoSingleton<TaisaiEmoticonManager>, public Describable {
  COMPONENT(TaisaiEmoticonManager, MonoSingleton<TaisaiEmoticonManager>)
 public:
  Ref<SceneObject> EmoticonRoot;
  std::vector<Ref<TaisaiEmoticon>> EmoticonArr;
  float RemainTime = 0;  // until the next one may be sent
  float LimitTime = 2;

  void Init();
  void OpenEmoticon() { EmoticonRoot->SetActive(true); }
  void OnClickEmoticonClose() { EmoticonRoot->SetActive(false); }
  void SendEmoticon(TEMOJI_TYPE type);
  Ref<TaisaiEmoticon> GetEmoticon(TEMOJI_TYPE type) const;
  void Describe(Description& out) override;

 protected:
  void OnFrame() override;
};

// Brings the ranking's widget to the table while the ranking runs in its channel.
class TaisaiRank : public Promotion {
 public:
  void OnSceneReady() override;
  void OnSceneGameReady() override;
};

}  // namespace client::taisai
