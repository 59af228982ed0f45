#pragma once
// The items of the lobby's slot list. A poster downloads its machine, and then opens it.
#include "app/base/held.h"
#include "engine/ui/describable.h"
#include "lobby/scene/lobby_enum.h"

namespace client {

class SlotViewDataSource;
struct SlotGameData;
struct SlotViewItemData;

enum class SLOT_DOWN_STATE : int {
  NONE,  // installed and up to date
  NEED_DOWN,
  DOWN_RESERVATION,  // waits for others
  DOWN_LOADING,
  NEED_UPDATE,
  DOWN_LOADING_COMPLETE
};
ENUM_NAMES(SLOT_DOWN_STATE, NONE, NEED_DOWN, DOWN_RESERVATION, DOWN_LOADING, NEED_UPDATE,
           DOWN_LOADING_COMPLETE)

class SlotViewBaseItem : public Component {
  COMPONENT(SlotViewBaseItem, Component)
 public:
  Ref<SceneObject> ContentTrans;  // slides in
  virtual void UpdateItem(const SlotViewItemData& data, SlotViewDataSource& dataSource) = 0;
  void ScrollItemToLeft(float delay);  // slides the content in from the right
};

class SlotViewIndicatorItem : public SlotViewBaseItem {
  COMPONENT(SlotViewIndicatorItem, SlotViewBaseItem)
 public:
  Ref<Text> Title;
  void Init();  // takes the current width as the least one
  void UpdateItem(const SlotViewItemData& data, SlotViewDataSource& dataSource) override;

 private:
  float _baseWidth = 60;
};

class SlotViewPosterItemBadge : public Component {
  COMPONENT(SlotViewPosterItemBadge, Component)
 public:
  Ref<SceneObject> Badge_New, Badge_Hot, Badge_Featured, Badge_Ranking, Badge_popular,
      Badge_Recently;
  Held<SlotGameData> SlotCfg;

  void InitBadge(Held<SlotGameData> game);
  void SetBadgeState();  // hides the badge without a machine
};

// How far a machine is installed. Several posters and ranking rows may show the same one.
class SlotViewPosterItemInstall : public Component {
  COMPONENT(SlotViewPosterItemInstall, Component)
 public:
  Ref<SceneObject> NeedDownObject, ReservationObject, DownLoadingObject, NeedUpdateObject;
  Ref<SceneObject> DownLoadCompleteObject;  // for a second
  Ref<Image> ImgProgress;
  Ref<Text> TxtProgress;

  SLOT_DOWN_STATE enState = SLOT_DOWN_STATE::NONE;

  void SetMachine(int gameID);  // 0: none
  // Downloads the machine, or takes its download back. True: it is ready to be opened.
  bool Tap();
  void CheckInstallState();

  void SetInstallState(SLOT_DOWN_STATE state);
  void DownLoadStart();
  void DownloadProgress(float fraction);
  void DownLoadComplete();

 private:
  void SetSlotGameDownLoad();
  Routine ShowComplete();

  int gameID_ = 0;
  bool isListening_ = false;
};

class SlotViewPosterItemJackpot : public Component {
  COMPONENT(SlotViewPosterItemJackpot, Component)
 public:
  Ref<Text> TxtMoney;
  void SetJackPotInfo(int gameID);
};

class SlotViewPosterItem : public Component, public Describable {
  COMPONENT(SlotViewPosterItem, Component)
 public:
  Ref<Image> _imgPoster;
  Ref<SlotViewPosterItemBadge> BadgeScript;
  Ref<SlotViewPosterItemInstall> InstallScript;
  Ref<SlotViewPosterItemJackpot> JackPotScript;

  // A game with the id 0 is a blank place.
  void UpdateItem(SLOT_POSTER_KIND kind, Held<SlotGameData> game, SlotViewDataSource& dataSource);
  void OnClick_Click();
  const Held<SlotGameData>& GetData() const { return _slotCfg; }
  SLOT_DOWN_STATE GetDownLoadState() const { return InstallScript->enState; }

  static std::string NameOf(const SlotGameData& game);  // "Paper Cranes (1067)"
  void Describe(Description& out) override;

 private:
  void SetThemeInfo(SlotViewDataSource& dataSource);
  Ref<Sprite> GetSlotPosterSprite(SlotViewDataSource& dataSource) const;

  Held<SlotGameData> _slotCfg;
  int _gameID = 0;
  SLOT_POSTER_KIND _posterKind{};
};

class SlotADItem : public Component {
  COMPONENT(SlotADItem, Component)
 public:
  void OnClick_AD(std::string action);
};

class SlotViewPosterSingleItem : public SlotViewBaseItem {
  COMPONENT(SlotViewPosterSingleItem, SlotViewBaseItem)
 public:
  Ref<SlotViewPosterItem> PosterScript;
  void UpdateItem(const SlotViewItemData& data, SlotViewDataSource& dataSource) override;
};
class SlotViewPosterDoubleItem : public SlotViewBaseItem {
  COMPONENT(SlotViewPosterDoubleItem, SlotViewBaseItem)
 public:
  std::vector<Ref<SlotViewPosterItem>> PosterScripts;  // top, bottom
  void UpdateItem(const SlotViewItemData& data, SlotViewDataSource& dataSource) override;

 protected:
  void OnCreated() override;
};

}  // namespace client
