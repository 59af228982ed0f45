#pragma once
#include "app/popups/popup_base.h"

namespace client {

class Avatar;

// What a claim on the mission pass gave. Rewards are known by an id: 1 to 3 are the currencies, 29
// purchased crystals, all others items.
class PopupMissionPassComplete : public PopupBase {
  COMPONENT(PopupMissionPassComplete, PopupBase)
 public:
  using Rewards = std::map<int, int64_t>;
  static constexpr std::string_view PopupName = "PopupMissionPassComplete";

  Ref<SceneObject> _fyxCoin, _pokerChip, _crystal, _avatar;
  Ref<Text> _txtFyxCoin, _txtPokerChip, _txtCrystal, _txtAvatar;
  Ref<Avatar> _imgAvatar;
  Ref<Text> _desc;

  static void Open(Rewards rewards);
  static void Open(int itemID, int64_t count);
  void Init(Rewards rewards);
  void Init(int itemID, int64_t count);
  static std::string GetItemRewardName(int itemID, int subCategory);

 protected:
  void OnCreated() override;

 private:
  void SetReward(int itemID, int64_t count);
};

}  // namespace client
