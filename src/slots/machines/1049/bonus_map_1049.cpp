/*
 * Builds a row of places from prefabs, shows which of them the player has passed and what they
 * paid, and moves an indicator along them. Initialize must come before Open, which refreshes each
 * place from the feature record, sets the indicator at once and scrolls the list to it; MoveTo
 * makes the same move with an animation. Close and EndClose form two stages, with the closing
 * animation in between. A separate component makes the background texture trail the list's
 * scrolling.
 */
#include "slots/machines/1049/bonus_map_1049.h"

#include "engine/animation/skeleton.h"
#include "engine/content/assets.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(BonusMapItem1049, indicatorPoint, jumpEffectPoint, resultText, displayList, clearList,
       clearExtras)
FIELDS(BonusMap1049, mapCount, moveDuration, moveCurve, megaItemIndexList, rootAnim, indicator,
       indicatorSkeleton, jumpEffect, listView, mapStartItemReference, mapEndItemReference,
       mapItemReference, mapMegaItemReference, closeButtonList, indicatorMoveSFX)
METHODS(BonusMap1049, EndClose)
FIELDS(BonusMapScroll1049, image, listView, speed, accRate)

// --- one place

void BonusMapItem1049::SetChapter(int chapter) {
  currentChapter_ = chapter;
  SetDisplay(chapter);
}
void BonusMapItem1049::SetDisplay(int index) { ShowOnly(displayList, index); }

void BonusMapItem1049::SetClear(bool on) {
  SetShown(clearExtras, on);
  // The picture depends on the chapter, so SetChapter has to come first. When off, -1 is passed,
  // which is no position in the list.
  ShowOnly(clearList, on ? currentChapter_ : -1);
}

void BonusMapItem1049::SetResult(std::string_view text) {
  if (resultText) resultText->text = text;
}

// --- the map

bool BonusMap1049::IsMegaItem(int index) const {
  // Item 0 is the start, so item numbers are one ahead of the step numbers in the list: step 4 is
  // item 5.
  return LudraExtensions::Contains(megaItemIndexList, index - 1);
}

void BonusMap1049::Initialize() {
  // A second call would add the start and end to mapCount again and double the items.
  if (!mapItemList_.empty()) return;
  // From here on mapCount counts items: 25 steps become 27, with the start at 0 and the end at 26.
  mapCount += 2;
  for (int i = 0, chapter = 0; i < mapCount; ++i) {
    Ref<BonusMapItem1049> original = i == 0              ? mapStartItemReference
                                     : i == mapCount - 1 ? mapEndItemReference
                                     : IsMegaItem(i)     ? mapMegaItemReference
                                                         : mapItemReference;
    mapItemList_.push_back(Instantiate(original, object));
    mapItemList_.back()->SetChapter(chapter);
    // Raised after the item has been given its chapter, so a mega item still belongs to the
    // chapter that it ends and the next item opens a new one.
    chapter += IsMegaItem(i);
  }
  listView->Initialize();
  for (const auto& item : mapItemList_) listView->AddItem(item->object);
}

void BonusMap1049::Open(const FeatureInfo1049& info, bool interactable, bool useCloseButton,
                        std::function<void()> onClose) {
  IsOpen = true;
  // Lets Close work again after an earlier closing.
  isClose_ = false;
  onClose_ = std::move(onClose);
  jumpEffect->SetActive(false);
  Reactivate(object);  // it may still be closing
  listView->enableDrag = interactable;
  for (const Ref<Button>& button : closeButtonList) {
    // The map is opened many times with the same buttons, so old handlers are removed before one
    // is added.
    button->onClick.Clear();
    button->object->SetActive(useCloseButton);
    if (useCloseButton) button->onClick.Add(this, [this] { Close(); });
  }
  int index = info.CurrentMapIndex;
  for (int i = 0; const auto& item : mapItemList_) {
    item->SetClear(i <= index);
    // Results are counted from 0 and steps from item 1. At index 3, items 0 to 3 are marked clear,
    // items 1 to 3 show results 0 to 2, and later ones are blanked in case an earlier opening
    // filled them.
    item->SetResult(i >= 1 && i <= index ? info.GetMapWinCoins(i - 1) : "");
    ++i;
  }
  MoveIndicator(index, 0, {});
  // Scrolls to two items before the indicator, but not before the first: item 5 gives 3, item 1
  // gives 0. MoveIndicator has to run first, as it sets indicatorIndex_.
  listView->GoTo(std::max(0, indicatorIndex_ + LISTVIEW_INDEX_OFFSET));
}

void BonusMap1049::MoveTo(int index, std::function<void()> onComplete) {
  MoveIndicator(index, moveDuration, std::move(onComplete));
  listView->GoTo(std::max(0, indicatorIndex_ + LISTVIEW_INDEX_OFFSET), moveDuration);
}

void BonusMap1049::MoveIndicator(int index, float duration, std::function<void()> onComplete) {
  indicatorIndex_ = std::clamp(index, 0, mapCount - 1);
  Ref<BonusMapItem1049> item = mapItemList_.at(indicatorIndex_);
  Ref<SceneObject> marker = indicator->object;
  // The marker becomes a child of its target before it moves, because the place below is given in
  // that item's local coordinates.
  marker->SetParent(item->object, true);
  marker->SetLocalScale({1, 1, 1});
  // An earlier flight would go on writing the position and pull the marker away from its new
  // target.
  Tween::KillOf(marker);
  Vec3 place = item->object->ToLocal(item->indicatorPoint->Position());
  if (duration <= 0) {
    marker->SetLocalPosition(place);
    if (onComplete) onComplete();
    indicatorSkeleton->SetAnimation(0, "Map_Idle", true);
    return;
  }
  Play(indicatorMoveSFX);
  indicator->SetTrigger("Jump");
  indicatorSkeleton->SetAnimation(0, "Map_Jump", false);
  // Queued behind the jump, which plays once, so that the skeleton returns to its idle loop.
  indicatorSkeleton->AddAnimation(0, "Map_Idle", true);
  Tween::LocalMove(marker, place, duration)
      .SetEase(moveCurve)
      .OnComplete(this, [this, item, onComplete] {
        // The effect is moved to the landing place before it is switched on again, so it does not
        // flash at the previous one.
        jumpEffect->SetParent(item->object);
        jumpEffect->SetPosition(item->jumpEffectPoint->Position());
        Reactivate(jumpEffect);
        if (onComplete) onComplete();
      });
}

void BonusMap1049::Close(bool animation) {
  // Repeated calls, such as a second press during the animation, do nothing until Open resets the
  // flag.
  if (std::exchange(isClose_, true)) return;
  IsOpen = false;
  // IsOpen is already false while the animation plays; the object stays active until EndClose,
  // which also tells the opener.
  animation ? rootAnim->SetTrigger("Close") : EndClose();
}

void BonusMap1049::EndClose() {
  object->SetActive(false);
  if (onClose_) onClose_();
}

void BonusMap1049::Describe(Description& out) {
  out.HideChildren();
  out.Line("Bonus map");
  // The last item, the end, is left out.
  for (int i = 0; i + 1 < std::ssize(mapItemList_); ++i) {
    Ref<Text> result = mapItemList_[i]->resultText;
    std::string words = IsMegaItem(i) ? "mega" : i == 0 ? "start" : "o";
    if (result && !result->text.empty()) words = result->text;
    if (i == indicatorIndex_) words = "<" + words + ">";
    // A new line begins at the start and after each mega item, so one line holds one chapter. The
    // indicator's item stands in angle brackets.
    i == 0 || IsMegaItem(i - 1) ? out.Line(words) : out.Add(words);
  }
  for (const Ref<Button>& button : closeButtonList) out.Label(button, "Close the map");
}

// --- its background

void BonusMapScroll1049::OnEnabled() {
  // The offset is written to a copy, so other users of the same material do not scroll along. The
  // copy is made once, kept when the component is enabled again, and destroyed with it.
  if (!material_ && image->material) image->material = material_ = CopyAsset(image->material);
  if (material_) StartRoutine(Scroll());
}

void BonusMapScroll1049::OnDestroyed() {
  if (material_) DestroyAsset(material_);
}

Routine BonusMapScroll1049::Scroll() {
  for (float velocity = 0, offset = 0;;) {
    co_await EndOfFrame();
    // Closes a fixed share of the gap each frame, so the background starts and stops softly. At a
    // list velocity of 1000 and the default 0.005, the first frame gives 5, the second 9.975, and
    // the first offset is -0.005.
    velocity += (listView->Velocity() - velocity) * accRate;
    offset += velocity * speed * -0.001f;
    material_->mainTextureOffset = {offset, 0};
  }
}

}  // namespace slots::s1049
