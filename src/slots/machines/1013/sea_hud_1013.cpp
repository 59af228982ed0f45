/*
 * Drives the sea display of the slot: level marks and coral counters, a panel that lists what the
 * next level brings, and a lock for bets that are too low. SeaHUD1013 takes the sea data and
 * passes it on, first to the progress view and then to the detail panel, which is set to one level
 * past the progress view's current one. That order matters, because the progress view caps the
 * level before the panel reads it. Each view remembers what it last showed and skips work when the
 * level has not changed. The bet and the lock decide whether the panel may open.
 */
#include "slots/machines/1013/sea_hud_1013.h"

#include "engine/content/assets.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/display/toggles.h"
#include "slots/framework/framework.h"
#include "slots/framework/ui/lists/base_list_view.h"

namespace slots::s1013 {

FIELDS(SeaLevelIndicator1013, on, progress)
FIELDS(SeaProgress1013::CoralItem, collectingState, collectedState, animator, currentText, maxText,
       image)
FIELDS(SeaProgress1013::CoralSpriteInfo, id, sprite)
FIELDS(SeaProgress1013::UpgradeInfo, goal, coralID1, coralID2, coralID3)
FIELDS(SeaProgress1013, coralStartAnimTime, coralEndAnimTime, coralItem1, coralItem2, coralItem3,
       coralCollectedColor, collectSFX, indicatorRef, indicatorDistance, fullLevelView,
       coralSpriteList, upgradeInfoList, upgradeMaxGoal)
FIELDS(SeaDetail1013, rewardView, title, bonusView, allClearView, listView, listItemPoolRoot,
       fishLevelList, fishLevelFormat, coralLevelFormat)
FIELDS(SeaHUD1013, animator, progress, detail, lockView, lockBetText, detailButton,
       detailDisplayToggle, openDetailSFX, closeDetailSFX)
METHODS(SeaHUD1013, OnDetailButtonClicked, OpenDetail, CloseDetail, SetDetailButtonInteractable)

// --- levels

void SeaLevelIndicator1013::Set(LevelState state) {
  // Incomplete switches both off, which leaves the bare mark.
  on->SetActive(state == LevelState::Complete);
  progress->SetActive(state == LevelState::Progress);
}

void SeaProgress1013::Initialize(int maxSeaLevel, int seaLevel, int coralLevel,
                                 CoralCounts counts) {
  maxSeaLevel_ = maxSeaLevel;
  // No real level is -1, so the calls below cannot take the level for an unchanged one and skip
  // the first setup.
  CurrentSeaLevel = CurrentCoralLevel = -1;
  Ref<SceneObject> original = indicatorRef->object;
  // The last level has no mark, as fullLevelView stands for it. A maximum of 5 gives 4 marks at 0,
  // 1, 2 and 3 times indicatorDistance from the original.
  for (int i = 0; i < maxSeaLevel - 1; ++i) {
    indicators.push_back(Instantiate(indicatorRef, original->Parent()));
    indicators.back()->object->SetLocalPosition(original->LocalPosition() +
                                                Vec3(indicatorDistance * static_cast<float>(i), 0));
  }
  // The copies replace the template, so Initialize can run just once for each object.
  original->Destroy();
  // Comes before the corals, since a full sea changes the goals that SetCorals reads.
  SetSeaLevel(seaLevel);
  SetCorals(coralLevel, counts);
}

void SeaProgress1013::SetSeaLevel(int level) {
  if (level == CurrentSeaLevel) return;
  bool isFull = level >= maxSeaLevel_;
  // Capped, so that a level beyond the maximum still counts as the last one for the text and the
  // detail panel.
  CurrentSeaLevel = std::min(level, maxSeaLevel_);
  fullLevelView->SetActive(isFull);
  // A full sea has no next level, so every coral level gets the same final goal. The old goals are
  // overwritten, not kept.
  if (isFull)
    for (UpgradeInfo& info : upgradeInfoList) info.goal = upgradeMaxGoal;
  for (int mark = 1; Ref<SeaLevelIndicator1013> indicator : indicators) {
    using enum LevelState;
    indicator->object->SetActive(!isFull);
    // Marks count from 1. At level 3, marks 1 and 2 are complete, 3 is in progress and 4 is still
    // incomplete.
    indicator->Set(mark == level ? Progress : mark < level ? Complete : Incomplete);
    ++mark;
  }
}

// --- corals

auto SeaProgress1013::GetCoralData(int coralLevel, CoralCounts counts) const -> CoralData {
  // Brings the level into the range 1 to the size of the list, so 0 reads the first entry and 9 of
  // 6 the sixth. An empty list gives 1, and at() below then throws.
  int level = std::max(std::min(coralLevel, static_cast<int>(upgradeInfoList.size())), 1);
  if (level != coralLevel) LogWarning(Format("[SeaProgress1013] no coral level {0}", coralLevel));
  const UpgradeInfo& info = upgradeInfoList.at(level - 1);
  // Works on the method's own copy. With a goal of 5, a count of 7 is shown as 5.
  for (int& count : counts) count = std::min(count, info.goal);
  return {info, counts};
}

void SeaProgress1013::SetCorals(int coralLevel, CoralCounts counts) {
  CoralData data = GetCoralData(coralLevel, counts);
  // Only a change of level renews the pictures and goals. At the same level the old numbers stay,
  // so that ShowCounts can tell which have risen.
  if (std::exchange(CurrentCoralLevel, coralLevel) != coralLevel) ResetItems(data);
  ShowCounts(data, 0);
  ShowCollected(data);
}

Routine SeaProgress1013::SetCoralsWithAnimation(int coralLevel, CoralCounts counts) {
  CoralData data = GetCoralData(coralLevel, counts);
  CurrentCoralLevel = coralLevel;
  // The numbers run first and the collected look follows when they have had their time, so a coral
  // does not look finished while its number is still rising.
  ShowCounts(data, coralStartAnimTime);
  co_await Seconds(coralStartAnimTime);
  ShowCollected(data);
  co_await Seconds(coralEndAnimTime);
}

void SeaProgress1013::ResetItems(const CoralData& data) {
  std::array ids{data.info.coralID1, data.info.coralID2, data.info.coralID3};
  for (size_t i = 0; i < ids.size(); ++i) {
    CoralItem& item = *Items()[i];
    auto found = std::ranges::find(coralSpriteList, ids[i], &CoralSpriteInfo::id);
    // An id without an entry clears the picture, so the one from the level before does not linger.
    item.image->sprite = found == coralSpriteList.end() ? Ref<Sprite>() : found->sprite;
    item.image->SetNativeSize();
    item.maxText->text = std::to_string(data.info.goal);
    // Puts the count in here, before SetCorals goes on to ShowCounts, which looks for a rise.
    SetNumber(item.currentText, data.counts[i]);
  }
}

void SeaProgress1013::ShowCounts(const CoralData& data, float animationTime) {
  for (size_t i = 0; i < data.counts.size(); ++i) {
    CoralItem& item = *Items()[i];
    // Must compare before SetNumber below overwrites the old count. An equal or lower count is set
    // without trigger or sound.
    if (GetNumber(item.currentText) < data.counts[i]) {
      item.animator->SetTrigger("Collect");
      Play(collectSFX);
    }
    SetNumber(item.currentText, data.counts[i], {}, animationTime);
  }
}

void SeaProgress1013::ShowCollected(const CoralData& data) {
  for (size_t i = 0; i < data.counts.size(); ++i) {
    CoralItem& item = *Items()[i];
    bool isCollected = data.counts[i] >= data.info.goal;
    item.collectedState->SetActive(isCollected);
    // Stays on for a finished coral too; collectedState is added to it and the image takes the
    // collected colour.
    item.collectingState->SetActive(true);
    item.image->color = isCollected ? coralCollectedColor : Color();
  }
}

void SeaProgress1013::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Sea level {0} of {1}, corals", CurrentSeaLevel, maxSeaLevel_));
  for (CoralItem* item : Items()) out.Add(item->currentText->text + "/" + item->maxText->text);
}

// --- what the next level brings

void SeaDetail1013::Initialize(std::string_view slotID, int maxSeaLevel) {
  maxSeaLevel_ = maxSeaLevel;
  currentSeaLevel_ = -1;
  // May be null, which AddItem allows for.
  slotAB_ = AssetBundleSystem::Instance().GetLoadedAssetBundle(AssetBundleName::Slot(slotID));
  listView->Initialize();  // the panel is closed, so the list is not initialized
  // Captures the root itself, so that the function does not depend on this object.
  listItemPool_ = GameObjectPool<Image>(listItemPoolRoot, 5, [root = listItemPoolRoot] {
    return SceneObject::Create("Item", root)->AddComponent<Image>();
  });
}

void SeaDetail1013::Set(int seaLevel) {
  if (std::exchange(currentSeaLevel_, seaLevel) == seaLevel) return;
  // Takes the items off the list before they return to the pool, where AddItem may soon fetch them
  // for the new level.
  listView->RemoveAllItems(false);
  for (Ref<Image> item : std::exchange(items_, {})) listItemPool_.Return(item);

  // The display passes the current level plus one. With a maximum of 5, level 5 arrives here as 6
  // and means that nothing is left to bring.
  bool isAllClear = seaLevel > maxSeaLevel_;
  for (Ref<SceneObject> part : {Ref<SceneObject>(listView->object), bonusView, rewardView, title})
    part->SetActive(!isAllClear);
  allClearView->SetActive(isAllClear);
  // Levels count from 1 while the list starts at 0, so a level below 1 would make at() throw.
  if (isAllClear || seaLevel < 1) return;

  fish_ = 0;
  // AddItem returns true as 1, so fish_ counts only names whose sprite was found.
  for (const std::string& name : text::Split(fishLevelList.at(seaLevel - 1), ","))
    fish_ += AddItem(Format(fishLevelFormat, name));
  // Asks for coral 1, 2, 3 and so on until a sprite is missing, so the numbers must have no gap:
  // with 1, 2 and 4, the last is not shown.
  int coral = 1;
  while (AddItem(Format(coralLevelFormat, seaLevel, coral))) ++coral;
  if (!items_.empty()) listView->GoToFirst();
}

bool SeaDetail1013::AddItem(const std::string& spriteName) {
  Ref<Sprite> sprite = slotAB_ ? slotAB_->GetAsset<Sprite>(spriteName) : Ref<Sprite>();
  // Leaves before an item is taken from the pool. Without a bundle this also ends the coral loop
  // in Set at its first step.
  if (!sprite) return false;
  Ref<Image> item = items_.emplace_back(listItemPool_.Get());
  item->sprite = sprite;
  item->SetNativeSize();
  listView->AddItem(item->object);
  return true;
}

void SeaDetail1013::Describe(Description& out) {
  out.HideChildren();
  if (allClearView->IsActive()) return out.Line("The sea is complete");
  // Fish and corals share items_, so the corals are the rest: 5 items with 3 fish make 2.
  auto corals = std::ssize(items_) - fish_;
  out.Line(Format(corals == 1 ? "Sea level {0} brings {1} fish and {2} coral"
                              : "Sea level {0} brings {1} fish and {2} corals",
                  currentSeaLevel_, fish_, corals));
}

// --- the whole display

void SeaHUD1013::Initialize(SlotMachine& slotMachine, int maxSeaLevel, const SeaExtras& sea,
                            int64_t currentTotalBet) {
  progress->Initialize(maxSeaLevel, sea.seaLevel, sea.coralLevel, sea.corals);
  SetTotalBet(sea.minTotalBet, currentTotalBet);
  detail->Initialize(slotMachine.GetID(), maxSeaLevel);
  // Reads the level that progress->Initialize has set and capped, so it cannot move above that
  // call.
  detail->Set(progress->CurrentSeaLevel + 1);
  isDetailOpen_ = false;
  detailDisplayToggle->SetIsOn(true);
  slotMachine.OnTotalBetChange.Add(this, &SeaHUD1013::OnTotalBetChangeHandler);
}

void SeaHUD1013::UpdateHUD(const SeaExtras& sea) {
  SetTotalBet(sea.minTotalBet, currentTotalBet_);
  progress->SetSeaLevel(sea.seaLevel);
  progress->SetCorals(sea.coralLevel, sea.corals);
  detail->Set(progress->CurrentSeaLevel + 1);
}

// Takes the data by value, because the routine still needs it after its first wait, when the
// caller's object may be gone.
Routine SeaHUD1013::WaitForUpdateHUD(SeaExtras sea) {
  SetTotalBet(sea.minTotalBet, currentTotalBet_);
  progress->SetSeaLevel(sea.seaLevel);
  co_await progress->SetCoralsWithAnimation(sea.coralLevel, sea.corals);
  // Waits for the coral animation, so the panel does not turn to the next level ahead of the
  // counters.
  detail->Set(progress->CurrentSeaLevel + 1);
}

void SeaHUD1013::SetTotalBet(int64_t minTotalBet, int64_t currentTotalBet) {
  LogDebug("seaInfo.minTotalBet : {0}  , seaInfo.TotalBet : {1}", minTotalBet, currentTotalBet);
  minTotalBet_ = minTotalBet;
  currentTotalBet_ = currentTotalBet;
  bool isLock = GetLock(minTotalBet, currentTotalBet);
  // The button and the lock view take turns: one is shown exactly when the other is hidden.
  UpdateDetailButton(isLock);
  lockView->SetActive(isLock);
  if (!isLock) return;
  lockBetText->text = StringUtils::ToKMB(
      minTotalBet,
      {.minLength = 2, .ignoreDecimalPointUnderKilos = true, .ignorZeroDecimalPoint = true});
  // A bet that falls below the limit closes a panel that is already open; if none is open, the
  // call does nothing.
  CloseDetail();
}

void SeaHUD1013::UpdateDetailButton(bool isLock) { detailButton->object->SetActive(!isLock); }
void SeaHUD1013::SetDetailButtonInteractable(bool isOn) { detailButton->interactable = isOn; }

void SeaHUD1013::OnDetailButtonClicked() { isDetailOpen_ ? CloseDetail() : OpenDetail(); }

void SeaHUD1013::OpenDetail() {
  // Checks the lock itself, since the method can be called without the button.
  if (isDetailOpen_ || GetLock(minTotalBet_, currentTotalBet_)) return;
  Play(openDetailSFX);
  isDetailOpen_ = true;
  detailDisplayToggle->SetOn(false);
  animator->SetTrigger("InfoOn");
}

void SeaHUD1013::CloseDetail() {
  // Clears the flag and tests its old value in one step, so that closing twice does not repeat the
  // sound and the trigger.
  if (!std::exchange(isDetailOpen_, false)) return;
  Play(closeDetailSFX);
  detailDisplayToggle->SetOn(true);
  animator->SetTrigger("InfoOff");
}

// The animator begins anew, with the panel closed.
void SeaHUD1013::OnEnabled() {
  // The flag has to be cleared first, or OpenDetail would take the panel for open and return. If
  // the lock has hidden the button, the panel stays closed.
  if (std::exchange(isDetailOpen_, false) && detailButton->object->IsActive()) OpenDetail();
}

}  // namespace slots::s1013
