#pragma once
#include "app/popups/popup_base.h"
#include "engine/ui/describable.h"
#include "features/social/inventory_helper.h"

namespace client {

class EraseProgress;
class ScratchCardManager;

struct PopupScratch_Param : Popup_Param {
  Kavrin::REWARDTYPE RewardType{};
  int64_t RewardCount = 0;
  int64_t coin = 0;
};

// The prize of a lottery ticket under a scratch card. The server has drawn it already.
class PopupScratch : public PopupBase, public Describable {
  COMPONENT(PopupScratch, PopupBase)
 public:
  using Type = ScratchType;

  Ref<Image> ImgReward;
  Ref<Text> TxtReward;
  Ref<Button> BtnScratchClose;
  Ref<Image> ImgScratchSurface;
  Ref<client::ScratchCardManager> ScratchCardManager;
  Ref<client::EraseProgress> EraseProgress;
  std::vector<Ref<ParticleSystem>> ParticleEffects;

  // Ends when the card has closed.
  static Routine Open(Type type, Kavrin::REWARDTYPE rewardType, int64_t rewardCount);
  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  void OnClickClose() override;
  void SetReward(Kavrin::REWARDTYPE rewardType, int64_t rewardCount);
  void UpdateParticleEffect();
  Routine FadeOut(float time);
  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  bool IsScratchMove = false;                // scratching has begun
  bool IsInBound = false;                    // the effects emit
  std::vector<float> ParticleEmissionValue;  // the rates that the template gave them
};

}  // namespace client
