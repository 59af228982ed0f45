/*
 * Builds and edits the cyclic row of ids that a reel runs through. Setup keeps the ids as the
 * source and Reset copies them into the working items, so later edits of ids, values and tags last
 * until the next Reset or Setup. A queued strip replaces both when ConsumeNextData is called.
 */
#include "slots/framework/reels/strips/reel_strip.h"

#include "engine/text/format.h"

namespace slots {

std::string ReelStripItem::ToDetailString() const {
  return Format("ID : {0} , Value : {1} , Tag : {2}", id, value, tag);
}

int ReelStrip::GetValidIndex(int index) const {
  int length = Length();
  if (index >= 0 && index < length) return index;
  if (length == 0) return 0;
  // C++ keeps the sign of the dividend: with 5 places, 7 gives 2, while -1 gives -1 and becomes 4.
  int rest = index % length;
  return rest < 0 ? rest + length : rest;
}

void ReelStrip::Setup(std::vector<std::string> ids) {
  source_ = std::move(ids);
  std::erase(source_, "");
  Reset();
}

void ReelStrip::Reset() {
  // CurrentIndex stays as it was, even past the end of a shorter strip; the getters wrap it.
  items_.clear();
  items_.reserve(source_.size());
  for (const std::string& id : source_) items_.push_back({.id = id});
}

void ReelStrip::ConsumeNextData() {
  if (!next_) return;
  Setup(std::move(*next_));
  next_.reset();
  ++ChangedCount;
}

void ReelStrip::RemoveAllIds() { items_.clear(); }

ReelStripItem& ReelStrip::AddID(std::string_view id) { return InsertID(Length(), id); }

ReelStripItem& ReelStrip::InsertID(int index, std::string_view id, std::string_view value) {
  return *items_.insert(items_.begin() + std::clamp(index, 0, Length()),
                        {.id = std::string(id), .value = std::string(value)});
}

void ReelStrip::SetID(std::string_view tag, std::string_view id) {
  for (ReelStripItem& item : items_)
    if (item.tag == tag) item.id = id;
}

void ReelStrip::SetAllTags(std::string_view id, std::string_view tag) {
  for (ReelStripItem& item : items_)
    if (item.id == id) item.tag = tag;
}

std::string ReelStrip::GetStripString() const {
  std::string text;
  for (const ReelStripItem& item : items_) {
    if (!text.empty()) text += ", ";
    text += item.id;
  }
  return text;
}

}  // namespace slots
