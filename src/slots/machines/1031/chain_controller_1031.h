#pragma once
#include "slots/framework/foundation/pools.h"

namespace slots::s1031 {

// Draws the chain around the locked cells, and around the holes that they enclose.
class ChainController1031 : public Component {
  COMPONENT(ChainController1031, Component)
 public:
  // A cell, or its lower left corner; rows count from the bottom.
  struct TilePos {
    int x = 0, y = 0;
    bool operator==(const TilePos&) const = default;
  };
  static constexpr float factorMax = 1.5f;  // of a line that is not revealed yet

  float lockingTimePerDot = 0.05f;
  Ref<LineRenderer> lineRendererReference;
  Ref<SceneObject> lineRendererPool, lineRendererTarget;
  Ref<SoundPlayer> lockingChainSound, lockingExtraChainSound;
  Ref<Camera> ppCamera;  // only logged
  float width = 1, height = 1, depth = 1;
  float factorMin = 0;

  std::vector<Ref<LineRenderer>> activeRenderer;

  void Initialize();                         // takes all lines away
  Routine DrawLine(std::vector<int> locks);  // until the outer one is revealed
  // A cell of each hole that gets a line of its own.
  static std::vector<int> ReturnDrawLineList(const std::vector<int>& locks);

 protected:
  void OnCreated() override;

 private:
  std::vector<Vec3> SetLineList(const std::vector<int>& locks);
  std::optional<TilePos> GetStartTilePos() const;
  std::vector<Vec3> Trace(TilePos start) const;
  TilePos GetNextVector(TilePos corner, TilePos previous) const;
  Routine DrawLineExtra(int hole);
  Routine Reveal(std::vector<Vec3> points, Ref<SoundPlayer> sound);

  GameObjectPool<LineRenderer> lineRendererOP_;
  std::vector<TilePos> symbolPosList_;
};

}  // namespace slots::s1031
