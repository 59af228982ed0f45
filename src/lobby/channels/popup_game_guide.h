#pragma once
// The rules of a table game: a row of pictures, one page each.
#include "app/popups/popup_base.h"
#include "engine/content/assets.h"
#include "engine/ui/describable.h"

namespace engine {
class Button;
class Image;
class LoopListItem;
class LoopListView;
class Text;
}  // namespace engine

namespace client {

// The pages of a guide.
class PopupGameGuideSO : public Asset {
  ASSET(PopupGameGuideSO, Asset)
 public:
  std::vector<Ref<Sprite>> sprites;
};

class PopupGameGuideItem : public Component {
  COMPONENT(PopupGameGuideItem, Component)
 public:
  Ref<Image> _imgGameGuide;
  void SetSprite(Ref<Sprite> sprite);
};

class PopupGameGuide : public PopupBase, public Describable {
  COMPONENT(PopupGameGuide, PopupBase)
 public:
  enum class Type : int { None, SPoker, NPoker, Baduki, Holdem, Baccarat, Blackjack, Taisai };
  static constexpr std::string_view PopupName = "PopupGameGuide";
  static void Open(Type type);

  Ref<Text> _txtTitle;
  Ref<LoopListView> _loopListView;  // snaps to one page at a time
  Ref<SceneObject> _dotsRoot, _dotTemplate;
  Ref<Button> _btnLeft, _btnRight;
  Ref<PopupGameGuideSO> _dataSource;

  void SetType(Type type);
  static std::string GetDataSourceAssetName(Type type);
  static std::string GetTitle(Type type);
  int PageCount() const;

  void OnDotClicked(int index);
  // The next page is behind the left button, the one before behind the right button.
  void OnBtnLeftClicked();
  void OnBtnRightClicked();

  void Describe(Description& out) override;

 protected:
  void OnStarted() override { Refresh(); }

 private:
  struct DotElem {
    Ref<SceneObject> dotElemRoot, dotNormal, dotSelect;
  };
  void Refresh();
  void ResetDots();  // one per page
  void CreateOneDot();
  void UpdateAllDots();
  void RefreshAllDots(int selected);
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnSnapNearestChanged(Ref<LoopListView>, Ref<LoopListItem>) { UpdateAllDots(); }
  void OnEndDrag();

  Type _type = Type::None;
  std::vector<DotElem> _dotElemList;
};
ENUM_NAMES(PopupGameGuide::Type, None, SPoker, NPoker, Baduki, Holdem, Baccarat, Blackjack, Taisai)

}  // namespace client
