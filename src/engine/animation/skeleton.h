#pragma once
// 2D skeletal animations: what plays on which track, and how far it is. No poses are kept.
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/asset.h"
#include "engine/ui/graphic.h"

namespace engine {

struct SkeletonClipEvent {
  RECORD(SkeletonClipEvent)
  std::string name;
  double time = 0;
};
struct SkeletonClip {
  RECORD(SkeletonClip)
  std::string name;
  double length = 0.1;
  std::vector<SkeletonClipEvent> events;  // in order of time
};

class SkeletonDataAsset : public Asset {
  ASSET(SkeletonDataAsset, Asset)
 public:
  std::vector<SkeletonClip> animations;  // an unlisted animation lasts 0.1 s
  const SkeletonClip* Find(std::string_view animation) const;
};

// An animation on a track, until another takes its place.
class TrackEntry : public Object {
 public:
  std::string animation;
  bool loop = false;
  double duration = 0.1;  // of one pass
  double timeScale = 1;
  double trackTime = 0;  // goes on past the end

  double Passes() const { return duration > 0 ? trackTime / duration : 1 + trackTime; }
  bool IsComplete() const { return Passes() >= 1; }

 private:
  friend class SkeletonPlayer;
  std::vector<SkeletonClipEvent> events_;
  double shown_ = -1;    // events up to this time were raised
  double startsAt_ = 0;  // if queued: the start, in the previous entry's time
  int64_t startFrame_ = -1;
};

// Base of the skeletal animations; look it up by this type where either kind may be used.
class SkeletonPlayer {
 public:
  Ref<SkeletonDataAsset> skeletonDataAsset;
  std::string initialSkinName;
  std::string startingAnimation;  // played when it is initialised
  bool startingLoop = false;
  double timeScale = 1;

  Event<Ref<TrackEntry>> OnAnimationStart;
  Event<Ref<TrackEntry>> OnAnimationComplete;  // with each pass
  Event<Ref<TrackEntry>, const std::string&> OnAnimationEvent;

  virtual ~SkeletonPlayer() = default;

  // False until the object has been active once or Initialize has been called.
  bool IsReady() const { return ready_; }
  // Sets the skeleton up from its data, with empty tracks and the initial skin. Without `overwrite`
  // a skeleton that is ready is left alone.
  void Initialize(bool overwrite);

  // Replaces everything on the track. Returns null while the skeleton is not ready.
  Ref<TrackEntry> SetAnimation(int track, std::string_view animation, bool loop);
  // Queues an animation to start when the last one ends its pass, or `delay` seconds after its
  // start.
  Ref<TrackEntry> AddAnimation(int track, std::string_view animation, bool loop, double delay = 0);
  Ref<TrackEntry> Current(int track = 0) const;
  void ClearTrack(int track);
  void ClearTracks() { tracks_.clear(); }

  const std::string& Skin() const { return skin_; }
  void SetSkin(std::string_view name) { skin_ = name; }

  void Update(double seconds) { Advance(seconds, false); }  // advances it manually
  virtual bool IsRunning() const = 0;                       // switched on and active

 protected:
  void Advance(double seconds, bool byFrame);

 private:
  using Entry = std::shared_ptr<TrackEntry>;
  struct Track {
    Entry current;
    std::deque<Entry> next;
  };
  Track* TrackAt(int track);
  Entry MakeEntry(std::string_view animation, bool loop) const;
  void Begin(int track, Entry entry, double time);
  void RaiseEvents(const Entry& entry, double until);

  std::vector<Track> tracks_;
  std::string skin_;
  bool ready_ = false;
};

// A skeleton in world space.
class SkeletonAnimation : public Component, public SkeletonPlayer {
  COMPONENT(SkeletonAnimation, Component)
 public:
  Color color;
  bool IsRunning() const override { return IsActive(); }

 protected:
  void OnCreated() override { Initialize(false); }
  void OnAnimate() override { Advance(Clock::Delta(), true); }
};

// A skeleton on a canvas.
class SkeletonGraphic : public Graphic, public SkeletonPlayer {
  COMPONENT(SkeletonGraphic, Graphic)
 public:
  bool IsRunning() const override { return IsActive(); }

 protected:
  void OnCreated() override { Initialize(false); }
  void OnAnimate() override { Advance(Clock::Delta(), true); }
};

// Waits until what now plays on a track has played once. Ends at once if nothing does.
template <class T>
  requires std::derived_from<T, SkeletonPlayer>
auto WaitForEnd(Ref<T> player, int track = 0) {
  return While([player, entry = player ? player->Current(track) : nullptr] {
    return player && player->IsRunning() && entry && !entry->IsComplete();
  });
}

}  // namespace engine
