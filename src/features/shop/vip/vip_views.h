#pragma once
// The parts of the VIP popups, and the VIP part of the profile. Lists hold grade 1 first.
#include "engine/animation/tween.h"

namespace Kavrin {
struct VIPInfo;
}

namespace client {

// The card of one grade's benefits. Its template leaves out what the grade lacks.
class PopupVIPBenefitInfo : public Component {
  COMPONENT(PopupVIPBenefitInfo, Component)
 public:
  Ref<Text> _txtDealerDiscount, _txtFreeMsg, _txtFyxCoinFreeCharge_User,
      _txtFyxCoinFreeCharge_Reward, _txtBonusCoupon, _txtAutoPass, _txtCardDeck, _txtInGameBank,
      _txtCustomerService;

  void SetBenefitInfo(int vipGrade);
  static int GetBonusCouponRate(const Kavrin::VIPInfo& info);
  // Fills the card of that grade and hides the others.
  static void ShowOnly(const std::vector<Ref<PopupVIPBenefitInfo>>& cards, int vipGrade);
};

class PopupCurrentVIPInfo : public Component {
  COMPONENT(PopupCurrentVIPInfo, Component)
 public:
  std::vector<Ref<PopupVIPBenefitInfo>> _benefits;
  void SetCurrentVIPInfo(int myVipGrade) { PopupVIPBenefitInfo::ShowOnly(_benefits, myVipGrade); }
};

// A grade's column in the table of all benefits.
class PopupVIPGradeBenefit : public Component {
  COMPONENT(PopupVIPGradeBenefit, Component)
 public:
  Ref<Image> _imgEffect;  // marks the player's grade
  Ref<Text> _txtVIPGrade, _txtDealerDiscount, _txtBonusCoupon, _txtFreeMsg, _txtFyxCoinFreeCharge,
      _txtAutoPass, _txtCardDeck, _txtCustomerService;

  void SetVIPGradeBenefit(const Kavrin::VIPInfo& info);
  static int GetBonusCouponRate(const Kavrin::VIPInfo& info);  // by the item catalogue
};

// A grade's mark on the gauge.
class PopupNextVIPGrade : public Component {
  COMPONENT(PopupNextVIPGrade, Component)
 public:
  Ref<Image> _imgVIPGrade, _imgLock;
  Ref<Text> _txtVIPGradeValue;
  Ref<SceneObject> _objOn, _objOff;

  void InitVipGrade(int vipGrade);
  void SetReachedVIPGrade(int nextVipGrade);

 protected:
  void OnDisabled() override;

 private:
  int _vipGrade = 0;
  Tween unlocking_, lighting_;
};

// The progress toward next month's grade.
class PopupNextVIPInfo : public Component {
  COMPONENT(PopupNextVIPInfo, Component)
 public:
  Ref<Image> _imgGauge;
  Ref<Text> _txtRequiredAmount;
  std::vector<Ref<PopupNextVIPGrade>> _nextVIPGrade;

  void SetNextVIPInfo(int nextVipGrade, float gauge, int requiredAmount);

 protected:
  void OnDisabled() override { filling_.Complete(); }

 private:
  void MarkReached(int nextVipGrade);  // the grades that the gauge has passed

  Tween filling_;
  int marked_ = 0;
};

// In the profile: the grade's emblem and two of its benefits.
class PlayerInfoVipView : public Component {
  COMPONENT(PlayerInfoVipView, Component)
 public:
  Ref<Button> _btnVipRewardView;
  Ref<SceneObject> _vipRoot;
  std::vector<Ref<Text>> _txtVipRewardName, _txtVipRewardValue;  // two of each

  void SetData(int vipGrade, const Kavrin::VIPInfo& vipInfo);
  static int GetBonusCouponRate(const Kavrin::VIPInfo& info) {
    return PopupVIPBenefitInfo::GetBonusCouponRate(info);
  }
  void OnBtnVipRewardView();

 protected:
  void OnCreated() override;
};

}  // namespace client
