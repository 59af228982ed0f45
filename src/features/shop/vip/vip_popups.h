#pragma once
#include "app/base/held.h"
#include "app/popups/popup_base.h"

namespace Kavrin::Lobby {
struct VIPInfo_Ntf;
}

namespace client {

class PopupCurrentVIPInfo;
class PopupNextVIPInfo;
class PopupVIPBenefitInfo;
class PopupVIPGradeBenefit;

// The player's grade with its benefits, and his progress toward next month's.
class Popup_VIP : public PopupBase {
  COMPONENT(Popup_VIP, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_VIP";
  Ref<PopupCurrentVIPInfo> _currentInfo;
  Ref<PopupNextVIPInfo> _nextInfo;

  static Routine Open();  // fetches the standing; ends when the popup is there
  void Init();
  void OnClick_Info();
  void OnClick_Benefit();
};

// What must be paid for each grade above the first.
class Popup_VIPInfo : public PopupBase {
  COMPONENT(Popup_VIPInfo, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_VIPInfo";
  std::vector<Ref<Text>> _txtPaymentArray;

  static void Open();
  void Init();
};

// The benefits of all grades.
class Popup_VIPBenefit : public PopupBase {
  COMPONENT(Popup_VIPBenefit, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_VIPBenefit";
  std::vector<Ref<PopupVIPGradeBenefit>> _popupVIPGrades;

  static void Open();
  void Init();
};

// Announces the grade of the new month.
class Popup_VIPChangeGrade : public PopupBase {
  COMPONENT(Popup_VIPChangeGrade, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_VIPChangeGrade";
  enum class CHANGE_GRADE_TYPE : int { NONE, UP, DOWN, STAY };

  std::vector<Ref<PopupVIPBenefitInfo>> _benefits;
  Ref<SceneObject> _objGradeUp, _objGradeDown, _objGradeStay;
  CHANGE_GRADE_TYPE _changeType = CHANGE_GRADE_TYPE::NONE;

  static Routine Open(Held<Kavrin::Lobby::VIPInfo_Ntf> notice);  // ends when it has closed
  void Init(const Kavrin::Lobby::VIPInfo_Ntf& notice);           // also stores the new standing
  void OnClick_VIP();
};

}  // namespace client
