#pragma once
#include "app/popups/popup_base.h"

namespace client {

enum class BANISHVOTE_TYPE : int {
  Type_None,
  Type_Vote,  // agree or disagree
  Type_Result,
  Type_Already,
  Type_RegistAsk  // whether to call a vote
};
ENUM_NAMES(BANISHVOTE_TYPE, Type_None, Type_Vote, Type_Result, Type_Already, Type_RegistAsk)

// The window of a vote on sending a player away. Left alone, it disagrees and closes.
class PopupBanishVoteController : public PopupBase {
  COMPONENT(PopupBanishVoteController, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_userout_New";
  static void CreatePopup(std::function<void(PopupBanishVoteController&)> fill);

  Ref<SceneObject> Obj_Progress;
  Ref<Button> btnAgree, btnDisAgree, btnConfirm, btnCancel;
  Ref<Text> Message;
  Ref<Image> Image_VoteWaitTime;  // grows with the time that has passed
  int SeatNum = -1;               // of the target
  double StartTime = 0;
  float CountEndTime = 5;
  float RemainTime = 0;
  Vec2 box_Size;  // of the full bar
  bool SelectGage = false;
  BANISHVOTE_TYPE BanishType{};

  void SettingVoteWindow(BANISHVOTE_TYPE type, int seatNum, const std::string& nickname,
                         const std::string& resultText, int waitTime);
  void OnButtonAgree() { SendMyVoteResult(1); }
  void OnButtonDisAgree() { SendMyVoteResult(0); }
  void MyVoteTimeOver() { SendMyVoteResult(0); }
  void OnButtonConfirm();
  void OnButtonRegistYes();
  void OnButtonClose();

 protected:
  void OnFrame() override;

 private:
  void SendMyVoteResult(int agree);
};

}  // namespace client
