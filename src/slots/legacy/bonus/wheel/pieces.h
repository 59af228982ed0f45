#pragma once
// The pieces of a wheel. An angle is that by which the wheel must be turned for a place of it to be
// under the pointer, in degrees.
#include "engine/ui/text.h"
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy {

class BaseWheelRotator;

struct Point {
  RECORD(Point)
  float x = 0, y = 0;
};

namespace WheelUtillity {
float GetAngleFromPoint(Point point, Point centerPoint);  // clockwise from up: -90 to below 270
}

class WheelPieceValue : public Component {
  COMPONENT(WheelPieceValue, Component)
 public:
  int Index = 0;
  Ref<Text> ScoreText;  // none: the first below it
  int64_t Score = 0;
};

struct WheelRotationValue {
  float PointA = 0, PointB = 0, Center = 0;
};

// Measures its piece when it is created, by a marker on each edge.
class WheelPieceRotationDefinition : public Component {
  COMPONENT(WheelPieceRotationDefinition, Component)
 public:
  Ref<SceneObject> center, piecePointA, piecePointB;
  Point centerPoint;
  WheelRotationValue wheelPiece;

  float GetCenter() const { return wheelPiece.Center; }
  float GetRandomPointAB() const;

 protected:
  void OnCreated() override;
};

class WheelPieceManager : public Component {
  COMPONENT(WheelPieceManager, Component)
 public:
  // Empty: those of its children.
  std::vector<Ref<WheelPieceValue>> pieceValues;
  std::vector<Ref<WheelPieceRotationDefinition>> pieceRotation;
  Ref<BaseWheelRotator> rotator;
  bool useCenterRotation = false;

  // The text follows each score; a piece without a score shows nothing.
  void SetAllWheelPieces(std::span<const int64_t> values, std::optional<std::string> text = {});
  // These answer 0 where no piece holds the score. The first takes any piece that does, and stops
  // on its centre where the wheel is to turn back.
  float GetRandomRotationValue(int64_t score, std::optional<bool> backRotate = {}) const;
  float GetNearByRotationValue(int64_t score, float rotate) const;  // the next one ahead
  float GetCenter(int index) const { return pieceRotation.at(index)->GetCenter(); }
  float GetRandomPointAB(int index) const { return pieceRotation.at(index)->GetRandomPointAB(); }
  Ref<WheelPieceValue> PieceAt(float angle) const;

 protected:
  void OnCreated() override;

 private:
  void FindPieces();
  std::vector<int> PiecesWith(int64_t score) const;
};

// The design's value of each piece, and what the bet makes of it.
class WheelInfo : public Component {
  COMPONENT(WheelInfo, Component)
 public:
  Ref<WheelPieceManager> pieceValueManager;  // none: the first below it
  std::vector<int64_t> pieceValues;
  std::vector<int64_t> tempPieceValues;

  void SetWheelInfo() { pieceValueManager->SetAllWheelPieces(tempPieceValues); }
  void SetMultiplicationAll(int64_t x);

 protected:
  void OnCreated() override;
};

// The bonus list of a wheel game: the total, the type, a multiplier and the win of each spin.
// Making it scales the wheel, or else the scene's first, to the bet per line.
struct ClassicBonusGameInfo {
  Ref<WheelInfo> wheelInfo;
  int64_t totalPoint = 0;
  int multiplication = 0, type = 0;
  std::vector<int64_t> points;
  int wheelCount = 0;  // spins left
  int absWheelCount = 0;
  int64_t betMoney = 0;

  explicit ClassicBonusGameInfo(const SlotBonusGameInfo& start, Ref<WheelInfo> wheel = {});
  int GetCount() const { return absWheelCount - wheelCount; }
};

}  // namespace client::legacy
