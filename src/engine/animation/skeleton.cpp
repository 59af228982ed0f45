/*
 * Keeps time for skeletal animations on numbered tracks and raises their start, event and
 * completion notices. SetAnimation and AddAnimation put entries on a track or in its queue;
 * Advance moves the current entry on, reports what it passed and hands over to the next.
 * Initialize must come first, as TrackAt gives no track before that. Handlers run in the middle of
 * this and may change the tracks, so state is checked again after they return.
 */
#include "engine/animation/skeleton.h"

namespace engine {

FIELDS(SkeletonClipEvent, name, time)
FIELDS(SkeletonClip, name, length, events)
FIELDS(SkeletonDataAsset, animations)
FIELDS(SkeletonAnimation, skeletonDataAsset, initialSkinName, startingAnimation, startingLoop,
       timeScale, color)
FIELDS(SkeletonGraphic, skeletonDataAsset, initialSkinName, startingAnimation, startingLoop,
       timeScale)

namespace {
// Absorbs rounding from summed frame times, so that an entry a hair short of its end still counts
// as there.
constexpr double kTrackTolerance = 1e-6;
constexpr int kMaxTracks = 64;
}  // namespace

const SkeletonClip* SkeletonDataAsset::Find(std::string_view animation) const {
  for (const SkeletonClip& clip : animations)
    if (clip.name == animation) return &clip;
  return nullptr;
}

void SkeletonPlayer::Initialize(bool overwrite) {
  if (ready_ && !overwrite) return;
  // Set before the starting animation, which TrackAt would otherwise refuse.
  ready_ = true;
  tracks_.clear();
  skin_ = initialSkinName;
  if (!startingAnimation.empty()) SetAnimation(0, startingAnimation, startingLoop);
}

SkeletonPlayer::Track* SkeletonPlayer::TrackAt(int track) {
  if (!ready_ || track < 0 || track >= kMaxTracks) return nullptr;
  // Growing may move the tracks, so a pointer from an earlier call must not be kept across this
  // one.
  if (tracks_.size() <= static_cast<size_t>(track)) tracks_.resize(static_cast<size_t>(track) + 1);
  return &tracks_[static_cast<size_t>(track)];
}

SkeletonPlayer::Entry SkeletonPlayer::MakeEntry(std::string_view animation, bool loop) const {
  auto entry = std::make_shared<TrackEntry>();
  entry->animation = animation;
  entry->loop = loop;
  // An unlisted animation, or a player with no data, keeps the entry's default duration and has no
  // events, but still plays and completes.
  if (const SkeletonClip* clip = skeletonDataAsset ? skeletonDataAsset->Find(animation) : nullptr) {
    entry->duration = clip->length;
    entry->events_ = clip->events;
  }
  return entry;
}

Ref<TrackEntry> SkeletonPlayer::SetAnimation(int track, std::string_view animation, bool loop) {
  Track* on = TrackAt(track);
  if (!on) return {};
  // The queue is emptied before Begin raises the start, so whatever a handler queues then stays.
  on->next.clear();
  Entry entry = MakeEntry(animation, loop);
  Begin(track, entry, 0);
  return entry.get();
}

Ref<TrackEntry> SkeletonPlayer::AddAnimation(int track, std::string_view animation, bool loop,
                                             double delay) {
  Track* on = TrackAt(track);
  if (!on) return {};
  if (!on->current) return SetAnimation(track, animation, loop);
  // The start is counted in the time of the entry just ahead, be it playing or still queued.
  const TrackEntry& before = on->next.empty() ? *on->current : *on->next.back();
  Entry entry = MakeEntry(animation, loop);
  if (delay > 0)
    entry->startsAt_ = delay;
  else if (before.loop)
    entry->startsAt_ = before.duration * (std::floor(before.Passes() + kTrackTolerance) + 1);
  else
    entry->startsAt_ = before.duration;
  on->next.push_back(entry);
  return entry.get();
}

Ref<TrackEntry> SkeletonPlayer::Current(int track) const {
  auto index = static_cast<size_t>(track);
  return index < tracks_.size() ? tracks_[index].current.get() : nullptr;
}

void SkeletonPlayer::ClearTrack(int track) {
  if (Track* on = TrackAt(track)) *on = {};
}

void SkeletonPlayer::Begin(int track, Entry entry, double time) {
  // In place before the notice goes out, so a handler asking for the current entry gets this one.
  tracks_[static_cast<size_t>(track)].current = entry;
  entry->trackTime = time;
  entry->startFrame_ = Clock::Frame();
  OnAnimationStart.Raise(entry.get());
}

// Handlers may put something else on the track, or clear all.
void SkeletonPlayer::Advance(double seconds, bool byFrame) {
  // Goes by index and reads the size anew, since a handler can grow or clear the tracks.
  for (size_t i = 0; i < tracks_.size(); ++i) {
    // This copy keeps the entry alive if a handler replaces it.
    Entry entry = tracks_[i].current;
    if (!entry) continue;
    // An animation that started in this frame has no elapsed time yet.
    if (!byFrame || entry->startFrame_ != Clock::Frame())
      entry->trackTime += seconds * timeScale * entry->timeScale;
    // One long step can run through several queued entries.
    while (entry) {
      Entry next = tracks_[i].next.empty() ? nullptr : tracks_[i].next.front();
      bool ends = next && entry->trackTime >= next->startsAt_ - kTrackTolerance;
      // An entry that is being replaced reports only up to the moment its successor starts.
      RaiseEvents(entry, ends ? next->startsAt_ : entry->trackTime);
      if (!ends || i >= tracks_.size() || tracks_[i].current != entry || tracks_[i].next.empty())
        break;
      tracks_[i].next.pop_front();
      // Time left over carries on: a start at 1.0 reached at 1.05 begins the next entry at 0.05,
      // and the loop then reports that stretch.
      Begin(static_cast<int>(i), next, std::max(entry->trackTime - next->startsAt_, 0.0));
      entry = i < tracks_.size() && tracks_[i].current == next ? next : nullptr;
    }
  }
}

void SkeletonPlayer::RaiseEvents(const Entry& entry, double until) {
  // Moved forward before anything is raised, so a handler that advances the player does not get
  // the same events again. The initial -1 lets an event at time 0 through.
  const double from = std::exchange(entry->shown_, until + kTrackTolerance);
  until += kTrackTolerance;
  const double length = entry->duration;
  const bool loops = entry->loop && length > 0;
  auto passAt = [&](double time) { return loops ? std::max(std::floor(time / length), 0.0) : 0.0; };
  // Visits every pass touched since the last report. With a looping length of 1, going from 0.9 to
  // 2.1 covers passes 0 to 2 and completes at 1 and 2. Without looping there is only pass 0, so it
  // completes once.
  for (double pass = passAt(from), last = passAt(until); pass <= last; ++pass) {
    for (const SkeletonClipEvent& event : entry->events_) {
      double time = pass * length + event.time;
      if (time > from && time <= until) OnAnimationEvent.Raise(entry.get(), event.name);
    }
    double end = (pass + 1) * length;
    if (end > from && end <= until) OnAnimationComplete.Raise(entry.get());
  }
}

}  // namespace engine
