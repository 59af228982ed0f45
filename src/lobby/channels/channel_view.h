#pragma once
// A channel lobby: the channels of one game, with its title, an artwork and the recent winners.
#include "app/base/held.h"
#include "engine/ui/describable.h"
#include "lobby/scene/lobby_scroll_view_base.h"

namespace Kavrin {
struct ChannelWinning_Info;
}

namespace client {

class ChannelFeatureView;
struct CardChannelInfo;
struct EventParam;
struct PokerChipChannelData;

class ChannelView : public LobbyScrollViewBase, public Describable {
  COMPONENT(ChannelView, LobbyScrollViewBase)
 public:
  Ref<engine::CanvasGroup> _uiCanvasGroup;  // of the title and the winners
  Ref<engine::Image> _imgChannelTitle;
  Ref<ChannelFeatureView> ChannelFeature;
  Ref<SceneObject> _characterTransform;  // none: no artwork

  void EnableView(const LobbySceneCommand_LoadViewInfo& command) override;
  void OnUpdateScrollView(Place place, bool isMove) override;
  void OnClick_GameGuide();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  virtual int ItemCount() const = 0;
  // Makes the cards. Returns the winners of all channels.
  virtual std::vector<Kavrin::ChannelWinning_Info> MakeItems() = 0;
  virtual int RecommendedItem() const = 0;  // -1: none

  // The place is shown anew, for another balance or game.
  Routine RefreshTask(LobbySceneCommand_RefreshChannelView command, bool isMove);
  void StartRefresh(Routine task);  // in place of one under way
  void ShowWinners(const std::vector<Kavrin::ChannelWinning_Info>& winners);

 private:
  void RefreshCards(const EventParam*);
  Routine LoadUIAsync(float duration);
  Routine LoadCharacterAsync(float duration);
  void HideUI();
  void MoveToItem(int index);

  Ref<SceneObject> _objCharacter;  // named after its template
  Ref<engine::CanvasGroup> _objCharacterCanvasGroup;
  RoutineHandle refresh_, ui_, character_;  // a newer one ends the one before
};

class FyxCoinChannelView : public ChannelView {
  COMPONENT(FyxCoinChannelView, ChannelView)
 public:
  std::vector<Held<CardChannelInfo>> FyxCoinChannelList;

  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
  Held<CardChannelInfo> GetItemDataByIndex(int index) const;
  void RefreshFyxCoinChannel(const LobbySceneCommand_RefreshChannelView& command);
  Routine RefreshFyxCoinChannelTask(const LobbySceneCommand_RefreshChannelView& command);

 protected:
  void OnCreated() override;
  int ItemCount() const override { return static_cast<int>(FyxCoinChannelList.size()); }
  std::vector<Kavrin::ChannelWinning_Info> MakeItems() override;
  int RecommendedItem() const override;
};

class PokerChipChannelView : public ChannelView {
  COMPONENT(PokerChipChannelView, ChannelView)
 public:
  std::vector<PokerChipChannelData> PokerChipChannelList;

  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index) override;
  const PokerChipChannelData* GetItemDataByIndex(int index) const;  // null: none
  void RefreshPokerChipChannel(const LobbySceneCommand_RefreshChannelView& command);
  Routine RefreshPokerChipChannelTask(const LobbySceneCommand_RefreshChannelView& command);

 protected:
  void OnCreated() override;
  int ItemCount() const override;
  std::vector<Kavrin::ChannelWinning_Info> MakeItems() override;
  int RecommendedItem() const override;
};

}  // namespace client
