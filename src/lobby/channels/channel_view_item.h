#pragma once
// The cards of a channel lobby. A tap asks for a seat in the channel.
#include "lobby/channels/channel_infos.h"

namespace client {

class JackpotViewItem : public Component {
  COMPONENT(JackpotViewItem, Component)
 public:
  Ref<Text> JackPotMoney;
  void SetJackpotInfo(int64_t jackPotMoney);
};

// Colours its image from the top left to the bottom right.
class TwoColorGradient : public Component {
  COMPONENT(TwoColorGradient, Component)
 public:
  Color color1{1, 1, 1, 1}, color2{1, 1, 1, 1};
};

class ChannelViewItem : public Component {
  COMPONENT(ChannelViewItem, Component)
 public:
  Ref<SceneObject> Contents;  // slides in
  Ref<engine::Button> Button;
  Ref<SceneObject> LockObject;  // over a channel that doesn't admit the player's balance
  Ref<SceneObject> BBSBimg;
  Ref<Text> ChannelName, JoinMoney;
  Ref<JackpotViewItem> JackPotView;

  void Init();
  void ScrollItemToLeft(float delay);
  virtual bool IsEnterable() const = 0;
  virtual void OnClick() = 0;

 protected:
  void ShowJackpot(const std::vector<Kavrin::ChannelJackpot_Info>& jackpots);
};

class FyxCoinChannelViewItem : public ChannelViewItem {
  COMPONENT(FyxCoinChannelViewItem, ChannelViewItem)
 public:
  Ref<Text> FreeChannelName;
  Held<CardChannelInfo> ChannelInfo;

  void UpdateItem(Held<CardChannelInfo> info);
  bool IsEnterable() const override;
  void OnClick() override;
};

class PokerChipChannelViewItem : public ChannelViewItem {
  COMPONENT(PokerChipChannelViewItem, ChannelViewItem)
 public:
  Ref<Image> _imgEmblemBack, _imgChannelEmblem;  // of casino channels
  PokerChipChannelData ChannelInfo;

  void UpdateItem(PokerChipChannelData info);
  bool IsEnterable() const override;
  void OnClick() override;

 private:
  void ShowCasinoChannel(const CasinoChannelInfo& channel);
};

}  // namespace client
