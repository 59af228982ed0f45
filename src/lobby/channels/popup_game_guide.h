#pragma once
// The rules of a table game: a row of pictures, one page each.
#include "app/popups/popup_base.h"
#include "engine/content/assets.h"
#include "engine/ui/describable.h"
#include "lobby/scene/page_dots.h"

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
  void Refresh();  // builds the pages and the dots

  void InitAllDots();
  void ResetDots();  // one per page, also after the pages have changed
  void CreateDots(int count);
  void AppendDots(int count) { CreateDots(count); }
  void RemoveDots(int count) { dots_.RemoveLast(count); }
  void CreateOneDot(Ref<SceneObject> parent, Ref<SceneObject> original) {
    dots_.Append(parent, original);
  }
  void UpdateAllDots();  // to the page in view
  void RefreshAllDots(int selected);

  // Only the end of a drag turns a page.
  void OnBeginDrag() {}
  void OnDraging() {}
  void OnEndDrag();
  void OnDotClicked(int index);
  // The next page is behind the left button, the one before behind the right button.
  void OnBtnLeftClicked();
  void OnBtnRightClicked();

  void Describe(Description& out) override { dots_.Describe(out, "Page"); }

 protected:
  void OnStarted() override { Refresh(); }

 private:
  Ref<LoopListItem> OnGetItemByIndex(Ref<LoopListView> list, int index);
  void OnSnapNearestChanged(Ref<LoopListView>, Ref<LoopListItem>) { UpdateAllDots(); }

  Type _type = Type::None;
  PageDots dots_{this, [this](int index) { OnDotClicked(index); }};
};
ENUM_NAMES(PopupGameGuide::Type, None, SPoker, NPoker, Baduki, Holdem, Baccarat, Blackjack, Taisai)

}  // namespace client
