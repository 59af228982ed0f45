/*
 * Keeps the live promotions in PromotionDic and passes scenes and popups on to them. Init fills
 * the map from the bundled list; later notices from the server take out promotions that it has
 * dropped and put back local ones that it names. While one of the server's promotions is still
 * running, CheckEndPromotion goes through that list once a second and takes out those whose time
 * is over.
 */
#include "features/events/promotion_event_manager.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "tables/baccarat/seats/payback_rank.h"
#include "tables/blackjack/blackjack_rank.h"
#include "tables/taisai/seats/panels.h"

namespace client {

FIELDS(PromotionEventManager)

namespace {

// A name without a class here gives null, and AddPromotion then passes the entry over.
std::shared_ptr<Promotion> MakePromotion(std::string_view name) {
  if (name == "PMembersEvent") return std::make_shared<PMembersEvent>();
  if (name == "BlackjackRank") return std::make_shared<BlackjackRank>();
  if (name == "TaisaiRank") return std::make_shared<taisai::TaisaiRank>();
  if (name == "BaccarratRank") return std::make_shared<BaccarratRank>();
  return nullptr;
}

// Serves both the server's entries and the local ones; the pointer leads into the list and lasts
// no longer than it.
template <class Entry>
const Entry* FindPromotion(const std::vector<Entry>& list, std::string_view name) {
  auto found = std::ranges::find(list, name, &Entry::promotionName);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

void PromotionEventManager::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this, &PromotionEventManager::OnSceneReady);
  NetworkBroadcaster::On<Notice>().AddUntilDisabled(
      this, &PromotionEventManager::CommonPromotionList_Ntf);
}

void PromotionEventManager::Init() {
  PromotionDic.clear();
  LocalPromotionList = Managers::AssetBundle().GetAssetFromBundle<client::LocalPromotionList>(
      "zuzadudorur/localdata", "LocalPromotionList");
  for (const auto& entry : LocalPromotionList->datas) AddPromotion(entry);
}

void PromotionEventManager::AddPromotion(const client::LocalPromotionList::Data& entry) {
  // A live promotion keeps its object and data; of two entries with one name the first wins.
  if (PromotionDic.contains(entry.promotionName)) return;
  std::shared_ptr<Promotion> promotion = MakePromotion(entry.promotionName);
  if (!promotion) return;
  promotion->Data = entry;
  PromotionDic.emplace(entry.promotionName, std::move(promotion));
}

void PromotionEventManager::CommonPromotionList_Ntf(Msg<Notice> notice) {
  // The old list is needed to see what has gone: with A and B before and B and C now, A is ended,
  // and C is made if the local list has it and it is not live.
  Held<Notice> previous = std::exchange(ServerPromotionList, notice);
  if (!previous) return;
  for (const auto& entry : previous->data.lists) {
    const std::string& name = entry.promotionName;
    if (!FindPromotion(notice->data.lists, name) && name != "PBaccaratRankingPayBack" &&
        name != "PBaccaratOpen")
      DestroyPromotion(name);
  }
  if (LocalPromotionList)  // one that has ended may be announced again
    for (const auto& entry : LocalPromotionList->datas)
      if (FindPromotion(notice->data.lists, entry.promotionName)) AddPromotion(entry);
  // Stopped first, so that two checks do not run side by side.
  endCheck_.Stop();
  endCheck_ = StartRoutine(CheckEndPromotion());
}

Routine PromotionEventManager::CheckEndPromotion() {
  for (;;) {
    bool isAnyRunning = false;
    for (const auto& entry : ServerPromotionList->data.lists) {
      // An end time equal to now still counts as running. Once none is left the routine returns,
      // and a later notice starts it again.
      if (entry.endTime >= Utils::Time::GetNowTimeFromServer())
        isAnyRunning = true;
      else if (entry.promotionName != "PBaccaratOpen")
        DestroyPromotion(entry.promotionName);
    }
    if (!isAnyRunning) co_return;
    co_await Seconds(1);
  }
}

void PromotionEventManager::DestroyPromotion(std::string_view name) {
  auto found = PromotionDic.find(name);
  if (found == PromotionDic.end()) return;
  // Told before the erase, which may free the object.
  found->second->OnDestroyPromotion();
  PromotionDic.erase(found);
}

void PromotionEventManager::OnCreatePopup(Ref<SceneObject> popup) {
  // A handler must not end promotions from here: erasing the current entry would break the loop
  // over the map.
  for (const auto& [name, promotion] : PromotionDic) promotion->OnCreatePopup(popup);
}

void PromotionEventManager::OnSceneReady(const SceneRootReadyCommnad&) {
  for (const auto& [name, promotion] : PromotionDic) promotion->OnSceneReady();
}

// The server's period hides the local one, even when the two differ.
auto PromotionEventManager::FindPeriod(std::string_view name) const -> std::optional<Period> {
  if (ServerPromotionList)
    if (const auto* entry = FindPromotion(ServerPromotionList->data.lists, name))
      return Period{entry->startTime, entry->endTime};
  if (LocalPromotionList)
    if (const auto* entry = FindPromotion(LocalPromotionList->datas, name))
      return Period{entry->startTime, entry->endTime};
  return std::nullopt;
}

int64_t PromotionEventManager::GetPromotionStartTime(std::string_view name) const {
  return FindPeriod(name).value_or(Period()).start;
}
int64_t PromotionEventManager::GetPromotionEndTime(std::string_view name) const {
  return FindPeriod(name).value_or(Period()).end;
}

}  // namespace client
