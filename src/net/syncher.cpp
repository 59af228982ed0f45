/*
 * Lets answers be matched to waiting requests by key. CSyncher blocks the caller in WaitForEvent
 * until SetEvent, a wake-up of all or the time limit ends the wait, and keeps its item in
 * waitItems_ just that long; CAsyncher only stores requests until someone takes them out by key or
 * by age. Each class guards its own map with its cs_.
 */
#include "net/syncher.h"

namespace client::BaseConnector {

int32_t TickCount::GetCurrent() {
  auto now = std::chrono::steady_clock::now().time_since_epoch();
  // The mask keeps the low 31 bits, so the value is never negative and begins again at 0 after
  // 2147483648 ms, about 24.8 days.
  return static_cast<int32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count() &
                              0x7fffffff);
}

// ------------------------------------------------------------------------------------------------

CSyncher::~CSyncher() {
  std::unique_lock lock(cs_);
  WakeAll();
  left_.wait(lock, [this] { return waitItems_.empty(); });
}

void CSyncher::WaitForEvent(const std::shared_ptr<SyncherItem>& item, int32_t milliSeconds) {
  if (!item) throw BaseConnectorException(ErrorCode::BASE_ERROR_INVALID_PARAM);
  std::unique_lock lock(cs_);
  item->errorCode_ = ErrorCode::BASE_ERROR_TIMEOUT;  // also for an item that is refused
  if (!waitItems_.emplace(item->key_, item).second)
    throw BaseConnectorException(ErrorCode::BASE_ERROR_DUPLICATE);
  // wait_for releases cs_ while it sleeps, which lets SetEvent in. The condition resets isSet_ as
  // it reads it, so that the item can be waited for again.
  item->event_.wait_for(lock, std::chrono::milliseconds(milliSeconds),
                        [&] { return std::exchange(item->isSet_, false); });
  waitItems_.erase(item->key_);
  left_.notify_all();
}

void CSyncher::SetEvent(int64_t key, Msg<IRuxMsg> resMsg, ErrorCode errorCode) {
  if (!resMsg) throw BaseConnectorException(ErrorCode::BASE_ERROR_INVALID_PARAM);
  std::lock_guard lock(cs_);
  auto found = waitItems_.find(key);
  if (found == waitItems_.end()) throw BaseConnectorException(ErrorCode::BASE_ERROR_NOT_EXIST_KEY);
  SyncherItem& item = *found->second;
  item.resMsg_ = std::move(resMsg);
  item.errorCode_ = errorCode;
  item.isSet_ = true;
  item.event_.notify_one();
}

void CSyncher::SetAllEvent() {
  std::lock_guard lock(cs_);
  WakeAll();
}

// The caller holds cs_, which can't be locked a second time here.
void CSyncher::WakeAll() {
  for (auto& [key, item] : waitItems_) {
    item->errorCode_ = ErrorCode::BASE_ERROR_TIMEOUT;
    item->isSet_ = true;
    item->event_.notify_one();
  }
}

// ------------------------------------------------------------------------------------------------

void ASyncherItem::clear() {
  key_ = 0;
  errorCode_ = ErrorCode::BASE_SUCCESS;
  reqMsg_ = resMsg_ = nullptr;
}

void CAsyncher::Register(const Item& item, int64_t key) {
  if (!item) throw BaseConnectorException(ErrorCode::BASE_ERROR_INVALID_PARAM);
  std::lock_guard lock(cs_);
  item->key_ = key;
  if (!waitItems_.emplace(key, item).second)
    throw BaseConnectorException(ErrorCode::BASE_ERROR_DUPLICATE);
  // Waiting time counts from here; as cs_ is still held, PopItems can't see the entry with an
  // older count.
  item->registeredTickCount_.SetCount();
}

void CAsyncher::UnRegister(int64_t key) {
  std::lock_guard lock(cs_);
  if (waitItems_.erase(key) == 0) throw BaseConnectorException(ErrorCode::BASE_ERROR_NOT_EXIST_KEY);
}

CAsyncher::Item CAsyncher::PopItem(int64_t key) {
  std::lock_guard lock(cs_);
  auto taken = waitItems_.extract(key);
  return taken ? std::move(taken.mapped()) : nullptr;
}

std::vector<CAsyncher::Item> CAsyncher::PopItems(int32_t timeout) {
  std::lock_guard lock(cs_);
  int32_t now = TickCount::GetCurrent();
  std::vector<Item> due;
  for (auto at = waitItems_.begin(); at != waitItems_.end();) {
    // With a timeout of 500, an item registered at 1000 stays at 1500 and is taken at 1501.
    if (TickCount::Diff(now, at->second->registeredTickCount_.GetCount()) > timeout) {
      due.push_back(std::move(at->second));
      at = waitItems_.erase(at);
    } else {
      ++at;
    }
  }
  return due;
}

}  // namespace client::BaseConnector
