#pragma once
#include "slots/framework/types.h"

namespace slots {

// One place of a strip.
struct ReelStripItem {
  std::string id;
  std::string value;  // what the symbol made from it shows, such as an amount of coins
  std::string tag;    // finds it again once its id has changed
  const std::string& ToString() const { return id; }
  std::string ToDetailString() const;
};

// The cyclic row of symbol ids that a reel runs through. Position p + 1 is above position p; a reel
// that stands at CurrentIndex shows it in its bottom row. Positions wrap at both ends.
class ReelStrip {
 public:
  int CurrentIndex = 0;
  int ChangedCount = 0;  // queued strips that were taken

  int Length() const { return static_cast<int>(items_.size()); }
  int GetValidIndex(int index) const;

  void Setup(std::vector<std::string> ids);  // the source; empty ids are dropped
  void Reset();                              // back to the source, without values and tags
  // A strip that waits until the reel may change.
  void SetNextData(std::vector<std::string> ids) { next_ = std::move(ids); }
  bool HasNextData() const { return next_.has_value(); }
  void ConsumeNextData();
  void RemoveAllIds();

  void Next() { Jump(CurrentIndex + 1); }
  void Prev() { Jump(CurrentIndex - 1); }
  void Jump(int index) { CurrentIndex = GetValidIndex(index); }

  // An empty strip has no positions: asking for one is an error.
  const ReelStripItem& GetInfo(int index) const { return items_.at(Wrap(index)); }
  const std::string& GetID(int index) const { return GetInfo(index).id; }
  const std::string& GetCurrentID() const { return GetID(CurrentIndex); }
  const std::string& GetValue(int index) const { return GetInfo(index).value; }
  const std::string& GetTag(int index) const { return GetInfo(index).tag; }

  ReelStripItem& AddID(std::string_view id);
  // Before a place that does not wrap: the length appends.
  ReelStripItem& InsertID(int index, std::string_view id, std::string_view value = {});
  void SetID(int index, std::string_view id) { items_.at(Wrap(index)).id = id; }
  void SetID(std::string_view tag, std::string_view id);  // of all that have the tag
  void SetValue(int index, std::string_view value) { items_.at(Wrap(index)).value = value; }
  void SetTag(int index, std::string_view tag) { items_.at(Wrap(index)).tag = tag; }
  void SetAllTags(std::string_view id, std::string_view tag);
  void RemoveTag(int index) { SetTag(index, {}); }

  std::string GetStripString() const;  // for logs
  std::string ToString() const { return GetStripString(); }

 private:
  size_t Wrap(int index) const { return static_cast<size_t>(GetValidIndex(index)); }

  std::vector<std::string> source_;
  std::vector<ReelStripItem> items_;
  std::optional<std::vector<std::string>> next_;
};

}  // namespace slots
