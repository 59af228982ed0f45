/*
 * Adds pages to a list view together with a marker and a title for each, and keeps marker and
 * title in step with the page the list is at. Pages have to come in through Add, because a marker
 * is matched to its page by index alone.
 */
#include "slots/framework/ui/lists/paytable_list.h"

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/ui/lists/base_list_view.h"

namespace slots {

FIELDS(PaytableList, listView, pageIndicatorRoot, pageIndicatorReference, pageMoveTime, titleText)

void PaytableList::OnCreated() {
  listView->onTargetIndexChanged.Add(this, &PaytableList::OnTargetIndexChanged);
}

void PaytableList::Add(std::string title, Ref<SceneObject> page) {
  Ref<GameObjectVisibleToggle> indicator = Instantiate(pageIndicatorReference, pageIndicatorRoot);
  // The count before the page is added is the page's own index.
  if (auto button = indicator->object->GetComponentInChildren<Button>(true))
    button->onClick.Add(this, [this, number = listView->GetCount()] { GoTo(number, true); });
  infoList_.push_back({std::move(title), indicator});
  listView->AddItem(page);
}

void PaytableList::GoTo(int index, bool animation) {
  listView->GoTo(index, animation ? pageMoveTime : 0);
  OnTargetIndexChanged(index);
}

void PaytableList::OnTargetIndexChanged(int index) {
  for (int i = 0; const PageInfo& page : infoList_) {
    page.indicator->SetIsOn(i == index);
    if (i++ == index && titleText) titleText->text = page.title;
  }
}

}  // namespace slots
