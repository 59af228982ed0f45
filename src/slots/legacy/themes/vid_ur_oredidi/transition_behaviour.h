// What happens to the belts, the cameras and the reels in the course of a free spin.
#pragma once
#include "slots/legacy/themes/vid_ur_oredidi/belt_camera.h"

namespace client::legacy {

struct VidUrOredidiTransitionSoundInterface {
  Ref<AudioSource> freeGameWildBeltSource;

  void WildBeltSoundPlay() const;
  void WildBeltSoundStop() const;
};

// All that the presentation keeps. It is built for the first spin, and serves all others.
struct VidUrOredidiStickyTransitionInterface {
  static constexpr int InfoNull = 0, wildInfo = 1, feverInfo = 2;  // in a result, by reel and place
  static constexpr float transitionReelRotateAddTime = 3;
  static constexpr float kRevealSeconds = 0.2f;  // for each belt

  int wildSymbolIndex = 10;
  // --- the design's originals
  Ref<Camera> transitionCamera;
  Ref<SceneObject> multipleBelt, wildBelt, wildBlack, linePointEffect, beltPositionObject;

  Ref<Animator> createLinePointEffect;  // points at the reel that stops next
  // --- by reel
  std::vector<VidUrOredidiTransitionStickybelt> stickyBeltList;
  std::vector<VidUrOredidiTransitionCamera> cameraFeverInfoList, cameraWildInfoList;

  int ReelCount() const { return static_cast<int>(stickyBeltList.size()); }
  bool HasAnimatedBelt(int reel) const {
    return reel < ReelCount() && stickyBeltList[reel].CheckLineFirstBelt(true, true);
  }
};

class VidUrOredidiTransitionBehaviour {
 public:
  using Record = VidUrOredidiStickyTransitionInterface;
  using Row = std::span<const int64_t>;  // what a result says of one reel, by place

  // False where the design lacks a part; then nothing is built.
  static bool Init(Record& record, Ref<SceneObject> freeGame, Ref<SceneObject> view,
                   const ReelList& reels);
  static bool ObjectFinder(Record& record, Ref<SceneObject> freeGame);

  // --- before the reels start
  static void SetBeltInfo(Record& record, const Grid<int64_t>& stickyBeltInfo,
                          Ref<SceneObject> view, const ReelList& reels, ReelDirection direction);
  static int GetStickyBeltInfo(Row row, int place);  // nothing past its end
  // Whether that place is the first with the value, in the direction of travel.
  static bool GetFindFirstBelt(Row row, int value, ReelDirection direction, int place);
  static bool GetFindWildBelt(Row row, int place);
  static bool GetStateBeltAnimation(ReelDirection direction, int place);
  static void SetTransitionCameraOn(Record& record);

  // --- these touch only reels with an animated belt
  static void ReelDelay(const Record& record, const ReelList& reels, float addTime,
                        bool isAddSpeed);
  static void ReelDelayLine(const Record& record, const ReelList& reels, int reel, float addTime,
                            bool isAddSpeed);
  static Routine ReelDelayTime(const Record& record, int reel);  // a short wait

  // --- while they spin
  static void GameUpdate(Record& record, const ReelList& reels, ReelDirection direction);
  static void StopLine(Record& record, const VidUrOredidiTransitionSoundInterface& sound,
                       const ReelList& reels, ReelDirection direction, int stoppedReels);
  static void ChackChangeWildSymbol(Record& record, const ReelList& reels, ReelDirection direction,
                                    int reel);

 private:
  static void SetBeltsOfReel(Record& record, Row row, Ref<SceneObject> view,
                             ReelDirection direction, int reel);
};

}  // namespace client::legacy
