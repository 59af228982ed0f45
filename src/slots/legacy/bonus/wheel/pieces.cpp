/*
 * Ties the amounts on a wheel to its angles. A piece's two markers give its edges and middle, and
 * WheelPieceManager uses them to turn a score into an angle to stop at, or an angle back into a
 * piece. Its two lists run in parallel, so one index must mean the same piece in both. WheelInfo
 * keeps the design's values apart from a multiplied copy, and ClassicBonusGameInfo fills that copy
 * from the data of a starting game.
 */
#include "slots/legacy/bonus/wheel/pieces.h"

#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/design/casino_string.h"

namespace client::legacy {

FIELDS(Point, x, y)
FIELDS(WheelPieceValue, Index, ScoreText, Score)
FIELDS(WheelPieceRotationDefinition, center, piecePointA, piecePointB, centerPoint)
FIELDS(WheelPieceManager, pieceValues, pieceRotation, rotator, useCenterRotation)
FIELDS(WheelInfo, pieceValueManager, pieceValues)

// --- a piece

float WheelUtillity::GetAngleFromPoint(Point point, Point centerPoint) {
  // Measures clockwise from the top: a point above the centre gives 0, one to the right 90 and one
  // below 180. One to the left gives -90, since fmod keeps the sign.
  const float radians = std::atan2(point.y - centerPoint.y, point.x - centerPoint.x);
  return std::fmod(radians * -180 / std::numbers::pi_v<float> + 90, 360.f);
}

void WheelPieceRotationDefinition::OnCreated() {
  auto angleOf = [this](const SceneObject& marker) {
    const Vec3 at = marker.LocalPosition();
    // Takes out the turn that the wheel has at creation. A marker at 90 on a wheel turned by 30
    // gives 90 + 360 - 30 = 420; the result is not brought back into one turn.
    return WheelUtillity::GetAngleFromPoint({at.x, at.y}, centerPoint) + 360 -
           WithinOneTurn(center->Angles().z);
  };
  wheelPiece.PointA = angleOf(*piecePointA);
  wheelPiece.PointB = angleOf(*piecePointB);
  wheelPiece.Center = std::midpoint(wheelPiece.PointA, wheelPiece.PointB);
}

float WheelPieceRotationDefinition::GetRandomPointAB() const {
  return Lerp(wheelPiece.PointA, wheelPiece.PointB, RandomFloat(0, 1));
}

// --- all pieces

void WheelPieceManager::OnCreated() {
  FindPieces();
  if (rotator) return;
  zqDebug::LogWarning("BaseWheelRotator is null.");
  rotator = FindInScene<BaseWheelRotator>();
}

void WheelPieceManager::FindPieces() {
  // A list filled by the design is left as it is, and then pieceRotation has to be filled in the
  // same order too. Otherwise both are built together from the children.
  if (!pieceValues.empty()) return;
  pieceRotation.clear();
  for (SceneObject* piece : object->Children()) {
    pieceValues.push_back(piece->GetComponent<WheelPieceValue>());
    pieceRotation.push_back(piece->GetComponent<WheelPieceRotationDefinition>());
  }
}

void WheelPieceManager::SetAllWheelPieces(std::span<const int64_t> values,
                                          std::optional<std::string> text) {
  FindPieces();  // a WheelInfo above it is created first
  // Surplus values are ignored, and surplus pieces keep what they had.
  for (size_t i = 0; i < std::min(values.size(), pieceValues.size()); ++i) {
    WheelPieceValue& piece = *pieceValues[i];
    piece.Index = static_cast<int>(i);
    piece.Score = values[i];
    if (!piece.ScoreText) piece.ScoreText = piece.object->GetComponentInChildren<Text>(true);
    Ref<CasinoString> number = piece.ScoreText->GetComponent<CasinoString>();
    // An amount below 1 leaves the piece blank, but its Score is stored and can still be searched
    // for.
    if (piece.Score < 1) {
      piece.ScoreText->text.clear();
    } else if (text && number) {
      number->SetNumValue(static_cast<double>(piece.Score));
      // The suffix is added to the text that SetNumValue has just made, so these two calls cannot
      // change places.
      number->SetText(number->Text() + *text);
    } else {
      piece.ScoreText->text = std::to_string(piece.Score) + text.value_or("");
    }
  }
}

std::vector<int> WheelPieceManager::PiecesWith(int64_t score) const {
  std::vector<int> found;
  for (int i = 0; i < std::ssize(pieceValues); ++i)
    if (pieceValues[i]->Score == score) found.push_back(i);
  if (found.empty()) zqDebug::LogError("'pieceValues.Scores' count is zero.");
  return found;
}

float WheelPieceManager::GetRandomRotationValue(int64_t score,
                                                std::optional<bool> backRotate) const {
  const std::vector<int> pieces = PiecesWith(score);
  // With no such piece the answer is 0, which is also a possible angle; the logged error tells the
  // two apart.
  if (pieces.empty()) return 0;
  const int piece = pieces[RandomInt(0, static_cast<int>(pieces.size()))];
  // The caller's choice goes before the design's useCenterRotation. True gives the middle of the
  // piece, false a random point between its edges.
  return backRotate.value_or(useCenterRotation) ? GetCenter(piece) : GetRandomPointAB(piece);
}

// Finds the next piece with this score in the direction of the turn, if the centres rise with the
// index. For centres 380, 470 and 600 and a rotate of 450, RIGHT gives 380 and the other direction
// 470. Past the last one it starts over: 610 gives 380.
float WheelPieceManager::GetNearByRotationValue(int64_t score, float rotate) const {
  std::vector<int> pieces = PiecesWith(score);
  if (pieces.empty()) return 0;
  const bool isRight = rotator->rotationDirection == RotationDirection::RIGHT;
  if (isRight) std::ranges::reverse(pieces);
  for (int piece : pieces)
    if (isRight ? GetCenter(piece) < rotate : GetCenter(piece) > rotate) return GetCenter(piece);
  return GetCenter(pieces.front());
}

Ref<WheelPieceValue> WheelPieceManager::PieceAt(float angle) const {
  for (size_t i = 0; i < pieceRotation.size(); ++i) {
    const auto [a, b, middle] = pieceRotation[i]->wheelPiece;
    // The remainder is the shortest way round, so whole turns do not matter. For edges 400 and 440
    // the middle is 420, and an angle of 65 is 5 away, within the half width of 20. On a shared
    // edge the earlier piece wins.
    if (std::abs(std::remainder(angle - middle, 360.f)) <= std::abs(b - a) / 2)
      return pieceValues.at(i);
  }
  return {};
}

// --- values

void WheelInfo::OnCreated() {
  if (!pieceValueManager)
    pieceValueManager = object->GetComponentInChildren<WheelPieceManager>(true);
  tempPieceValues = pieceValues;
  SetWheelInfo();
}

void WheelInfo::SetMultiplicationAll(int64_t x) {
  // Starts from the design's values again, so calls do not build on each other: 100 times 2 and
  // later times 3 gives 300, not 600.
  tempPieceValues = pieceValues;
  for (int64_t& value : tempPieceValues) value *= x;
}

ClassicBonusGameInfo::ClassicBonusGameInfo(const SlotBonusGameInfo& start, Ref<WheelInfo> wheel)
    : wheelInfo(wheel ? wheel : FindInScene<WheelInfo>()), betMoney(start.betMoney) {
  constexpr size_t kFirstWin = 3;
  std::vector<int> list = start.scoreList;
  for (int entry : list) zqDebug::Log(Format("Score is {0}", entry * betMoney));
  // Pads a short list with zeros, so that the three entries read below exist.
  list.resize(std::max(list.size(), kFirstWin));
  totalPoint = betMoney * list[0];
  type = list[1];
  multiplication = list[2];
  // The entries from the fourth on are the wins. With a betMoney of 100, the list 30, 1, 2, 10, 20
  // gives a total of 3000, the points 1000 and 2000, and a wheelCount of 2.
  for (int win : std::span(list).subspan(kFirstWin)) points.push_back(betMoney * win);
  wheelCount = absWheelCount = static_cast<int>(points.size());
  // The pieces are multiplied by the bet per line, unlike the wins above. A wheel must have been
  // passed in or found in the scene by now.
  wheelInfo->SetMultiplicationAll(start.betPerLine);
  wheelInfo->SetWheelInfo();
}

}  // namespace client::legacy
