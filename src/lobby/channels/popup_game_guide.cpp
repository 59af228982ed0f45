/*
 * Shows the rules of a game as a row of pictures that snaps to one page at a time, with a dot per
 * page and two buttons. Open hands the type to SetType, which picks the pictures and the title;
 * Refresh then builds dots and list, and does nothing while the type is None, so the type has to
 * be set first. Dots, buttons and the end of a drag all move the list through SnapTo. The list
 * reports its nearest page back, and that alone updates the dots and buttons.
 */
#include "lobby/channels/popup_game_guide.h"

#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "engine/ui/loop_list_view.h"

namespace client {

FIELDS(PopupGameGuideSO, sprites)
FIELDS(PopupGameGuideItem, _imgGameGuide)
FIELDS(PopupGameGuide, _txtTitle, _loopListView, _dotsRoot, _dotTemplate, _btnLeft, _btnRight,
       _dataSource)

void PopupGameGuideItem::SetSprite(Ref<Sprite> sprite) { _imgGameGuide->sprite = sprite; }

void PopupGameGuide::Open(Type type) {
  Forget(OpenPopup<PopupGameGuide>(POPUP_DEPTH::STAGE_00,
                                   [type](PopupGameGuide& popup) { popup.SetType(type); }));
}

// The enumerator's name is part of the asset name and of the title's key: Holdem gives
// "HoldemGameGuideSO" and "GAME_GUIDE_UI_TITLE_HOLDEM". Renaming an enumerator means renaming
// both.
std::string PopupGameGuide::GetDataSourceAssetName(Type type) {
  return EnumName(type) + "GameGuideSO";
}
std::string PopupGameGuide::GetTitle(Type type) {
  return LocalizeWapper::GetString("GAME_GUIDE_UI_TITLE_" + text::ToUpper(EnumName(type)));
}
int PopupGameGuide::PageCount() const {
  return _dataSource ? static_cast<int>(_dataSource->sprites.size()) : 0;
}

void PopupGameGuide::SetType(Type type) {
  _type = type;
  // If the bundle has no such asset, the data source set before stays in use.
  if (auto pages = Managers::AssetBundle().GetAssetFromBundle<PopupGameGuideSO>(
          "zuzadudorur/localdata", GetDataSourceAssetName(type)))
    _dataSource = pages;
  _txtTitle->text = GetTitle(type);
}

void PopupGameGuide::Refresh() {
  if (_type == Type::None) return;
  // Appends a full set of dots, so this is for the first build; ResetDots is the one that adapts
  // an existing set.
  InitAllDots();
  _loopListView->onEndDrag.Add(this, &PopupGameGuide::OnEndDrag);
  _loopListView->onSnapNearestChanged.Add(this, &PopupGameGuide::OnSnapNearestChanged);
  _loopListView->Init(PageCount(), this, &PopupGameGuide::OnGetItemByIndex,
                      {.smoothRate = 0.1f,
                       .snapFinishThreshold = 0.01f,
                       .snapSpeedThreshold = 25,
                       .itemDefaultSize = 60});
  _btnLeft->onClick.Add(this, &PopupGameGuide::OnBtnLeftClicked);
  _btnRight->onClick.Add(this, &PopupGameGuide::OnBtnRightClicked);
}

Ref<LoopListItem> PopupGameGuide::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (index < 0 || index >= PageCount()) return {};
  Ref<LoopListItem> item = list->NewItem("ItemPrefab");
  item->GetComponent<PopupGameGuideItem>()->SetSprite(_dataSource->sprites[index]);
  return item;
}

// --- dots ---------------------------------------------------------------------------------------

void PopupGameGuide::InitAllDots() {
  _dotTemplate->SetActive(false);
  CreateDots(PageCount());
}

// At most one of the two steps changes anything. With 5 pages and 3 dots, 2 are appended and 0
// removed; with 3 pages and 5 dots, the count of -2 appends nothing and 2 are removed.
void PopupGameGuide::ResetDots() {
  AppendDots(PageCount() - dots_.Count());
  RemoveDots(dots_.Count() - PageCount());
  UpdateAllDots();
}

void PopupGameGuide::CreateDots(int count) {
  for (int i = 0; i < count; ++i) CreateOneDot(_dotsRoot, _dotTemplate);
}

void PopupGameGuide::UpdateAllDots() {
  // The nearest index is checked against pages and dots, as either may be out of step with the
  // list while it is being built or changed.
  int page = _loopListView->NearestIndex();
  if (page >= 0 && page < PageCount() && page < dots_.Count()) RefreshAllDots(page);
}

void PopupGameGuide::RefreshAllDots(int selected) {
  dots_.Select(selected);
  // With 4 pages, page 0 shows only the left button, pages 1 and 2 show both, and page 3 only the
  // right one.
  _btnLeft->object->SetActive(selected == 0 || selected < PageCount() - 1);
  _btnRight->object->SetActive(selected > 0);
}

// --- moving -------------------------------------------------------------------------------------

void PopupGameGuide::OnDotClicked(int index) {
  constexpr float kMaxSpeed = 9999;
  int page = _loopListView->NearestIndex();
  if (page >= 0 && page < PageCount() && index != page) _loopListView->SnapTo(index, kMaxSpeed);
}
void PopupGameGuide::OnBtnLeftClicked() { OnDotClicked(_loopListView->NearestIndex() + 1); }
void PopupGameGuide::OnBtnRightClicked() { OnDotClicked(_loopListView->NearestIndex() - 1); }

void PopupGameGuide::OnEndDrag() {
  constexpr float kFling = 50;  // units a second
  float speed = _loopListView->DragSpeed();
  int page = _loopListView->NearestIndex();
  Ref<LoopListItem> item = _loopListView->GetShownItem(page);
  if (!item) return _loopListView->ClearSnap();
  // A fling turns the page only if the nearest page's offset is zero or has the same sign as the
  // speed. On page 2, speed 60 with x 5 leads to page 1, and speed -60 with x -5 to page 3; speed
  // 60 with x -5, or a slow 30, settles on page 2.
  float x = _loopListView->DistanceFromStart(*item);
  if (speed >= kFling && x >= 0)
    --page;
  else if (speed <= -kFling && x <= 0)
    ++page;
  _loopListView->SnapTo(page);
}

}  // namespace client
