#pragma once
// Winners of a game or its channels: their lines roll upwards through a window, one at a time, each
// with the winner's picture.

#include "app/base/held.h"
#include "engine/animation/tween.h"
#include "engine/content/assets.h"
#include "protocol/Kavrin/ChannelJackpot_Info.h"
#include "protocol/Kavrin/ChannelWinning_Info.h"

namespace client {

class Avatar;
class FrameView;

// --- the winner's picture

class GameFeatureAvatarView : public Component {
  COMPONENT(GameFeatureAvatarView, Component)
 public:
  Ref<Avatar> _avatar;
  Ref<Sprite> _emptySprite;
  Ref<SceneObject> _avatarGroup;
  Ref<FrameView> _frameView;

  virtual void SetAvatar(std::string_view avatarId, int frameId);
  virtual void Clear();

 protected:
  void OnCreated() override;
};

class ChannelFeatureAvatarView : public GameFeatureAvatarView {
  COMPONENT(ChannelFeatureAvatarView, GameFeatureAvatarView)
 public:
  Ref<SceneObject> _jackpotGroup;  // shown for a jackpot that has no winner yet

  void SetAvatar(std::string_view avatarId, int frameId) override;
  void Clear() override;

 protected:
  void OnCreated() override;
};

// --- the rolling

class WinnerTicker : public Component {
  COMPONENT(WinnerTicker, Component)
 public:
  Ref<SceneObject> RollingTrans;  // the window, hidden while there is nothing to show
  Ref<SceneObject> ViewTrans;     // parent of the lines

  void Init();     // stops, and clears the window
  void Play();     // from the first line
  void Rolling();  // to the next line, and so on

  Ref<SceneObject> GetItem();  // a line just below the window
  void ReturnItem(Ref<SceneObject> line) { line->SetActive(false); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<SceneObject> CurrentItem() const { return _currentItem; }

  virtual int Count() const { return 0; }
  virtual Ref<SceneObject> ItemTemplate() const { return {}; }
  virtual void Fill(const SceneObject&, int) {}
  virtual void ShowWinner(int) {}
  virtual void ClearWinner() {}

 private:
  std::vector<Ref<SceneObject>> _pool;  // all lines; those that wait are hidden
  int _currentIndex = -1;
  Ref<SceneObject> _currentItem;
  Sequence _sequence;
};

// With lines of a class of its own: an item is filled by SetData(data).
template <class Item, class Data>
class WinnerTickerOf : public WinnerTicker {
 public:
  void Reset() {
    Init();
    _datas.clear();
  }
  void SetDatas(std::vector<Data> datas) {
    _datas = std::move(datas);
    ShowRollingView(true);
  }
  void AddData(Data data) {
    _datas.push_back(std::move(data));
    ShowRollingView(true);
  }
  virtual void ShowRollingView(bool show) = 0;

 protected:
  int Count() const override { return static_cast<int>(_datas.size()); }
  Ref<SceneObject> ItemTemplate() const override {
    return _itemTemplate ? _itemTemplate->object : Ref<SceneObject>();
  }
  void Fill(const SceneObject& line, int index) override {
    line.GetComponent<Item>()->SetData(At(index));
  }
  const Data& At(int index) const { return _datas[index]; }

  Ref<Item> _itemTemplate;

 private:
  std::vector<Data> _datas;
};

// --- of a game's channels, above their list

enum class CHANNELFEATURE__TYPE : int {
  CHANNEL_FEATURE_NONE,
  CHANNEL_FEATURE_WINCOUNT,
  CHANNEL_FEATURE_GETMONEY
};

struct ChannelFeatureViewData {
  std::string AvatarId;
  int FrameId = 0;
  std::string FeatureName;
  std::string NickName;
  Held<Kavrin::ChannelWinning_Info> ChannelWinning;
  Held<Kavrin::ChannelJackpot_Info> ChannelJackPot;

  ChannelFeatureViewData(std::string avatarId, std::string featureName, std::string nickName,
                         Held<Kavrin::ChannelWinning_Info> info)
      : AvatarId(std::move(avatarId)),
        FeatureName(std::move(featureName)),
        NickName(std::move(nickName)),
        ChannelWinning(std::move(info)) {}
  ChannelFeatureViewData(std::string featureName, std::string jackpotmoney)
      : FeatureName(std::move(featureName)), NickName(std::move(jackpotmoney)) {}
};

class ChannelFeatureViewItem : public Component {
  COMPONENT(ChannelFeatureViewItem, Component)
 public:
  Ref<Text> _txtFeatureName, _txtNickName;

  void SetData(const ChannelFeatureViewData& data);
  const Held<Kavrin::ChannelWinning_Info>& GetWinningData() const { return _data; }

 private:
  Held<Kavrin::ChannelWinning_Info> _data;
};

class ChannelFeatureView : public WinnerTickerOf<ChannelFeatureViewItem, ChannelFeatureViewData> {
  COMPONENT(ChannelFeatureView, WinnerTickerOf)
 public:
  Ref<ChannelFeatureViewItem> _winnigTemplate, _itemJackpotTemplate;
  Ref<ChannelFeatureAvatarView> _avatarView;
  Ref<Text> EmptyText;
  Ref<SceneObject> EmptyTrans;

  void SetFeatureType(CHANNELFEATURE__TYPE type);
  void ShowRollingView(bool show) override;
  void ShowEmptyView(bool show);
  void OnClick();  // to the ranking that the shown winner leads

 protected:
  void OnCreated() override;
  void ShowWinner(int index) override;
  void ClearWinner() override;

 private:
  CHANNELFEATURE__TYPE _rankType{};
};

// --- of a game, on its poster

struct GameFeatureViewData {
  std::string FeatureContents;
  Kavrin::ChannelWinning_Info ChannelWinning;
};

class GameFeatureViewItem : public Component {
  COMPONENT(GameFeatureViewItem, Component)
 public:
  Ref<Text> _txtContents;

  void SetData(const GameFeatureViewData& data);
  const Kavrin::ChannelWinning_Info& GetWinningData() const { return _data; }

 private:
  Kavrin::ChannelWinning_Info _data;
};

class GameFeatureView : public WinnerTickerOf<GameFeatureViewItem, GameFeatureViewData> {
  COMPONENT(GameFeatureView, WinnerTickerOf)
 public:
  Ref<GameFeatureAvatarView> _avatarView;

  void SetFeatureType(CHANNELFEATURE__TYPE type);
  void SetAvatar(std::string_view avatarId, int frameId);
  void ShowRollingView(bool show) override;

 protected:
  void OnCreated() override;
  void ShowWinner(int index) override;
  void ClearWinner() override;

 private:
  CHANNELFEATURE__TYPE _rankType = CHANNELFEATURE__TYPE::CHANNEL_FEATURE_WINCOUNT;
};

}  // namespace client
