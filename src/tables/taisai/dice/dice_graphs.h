#pragma once
// The statistics of the history popup.
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

using Throws = std::vector<DiceHistoryInfo>;  // the newest first
std::span<const DiceHistoryInfo> Newest(const Throws& throws, int count);

// How often each face has come up.
class DiceGraphController : public Component {
  COMPONENT(DiceGraphController, Component)
 public:
  std::vector<Ref<Image>> ImgGraphArr;
  std::vector<Ref<Text>> TxtGraphArr;
  std::vector<float> RateList;
  float MaxHeight = 162;  // of a bar of 100 percent

  void SetGraph(const Throws& throws);
  std::string InWords() const;
};

// The shares of small, triple and big throws.
class STBGraphController : public Component {
  COMPONENT(STBGraphController, Component)
 public:
  Ref<Image> ImgSmallGraph, ImgTripleGraph, ImgBigGraph;
  Ref<Text> TxtSmallGraph, TxtTripleGraph, TxtBigGraph;
  std::vector<float> RateList;
  float MaxHeight = 162;

  void SetGraph(const Throws& throws);
  std::string InWords() const;
};

// A triple, with a line to its place on the scale of past rounds.
class DiceTripleHistoryItem : public Component {
  COMPONENT(DiceTripleHistoryItem, Component)
 public:
  Ref<SceneObject> Line;
  Ref<UILine> LineRender;
  std::vector<Ref<Image>> ImgDiceArr;
  std::vector<Ref<Sprite>> SprDiceNumArr;
  Ref<Text> TxtRound;
  Ref<SceneObject> LineDice;
  bool IsUsed = false;
  float TargetY = 0;
  int face = 0;

  void SetInfo(int curRound, const DiceHistoryInfo& info, DiceTripleHistoryItem& marker);
  void Clear();
};

// When the triples of the last 200 rounds fell.
class TrpleGraphController : public Component {
  COMPONENT(TrpleGraphController, Component)
 public:
  std::vector<Ref<DiceTripleHistoryItem>> ItemList;
  Ref<DiceTripleHistoryItem> Target;  // only marks places on the scale
  float Interval = 1.9f;              // between two rounds
  int MaxDisplayCount = 10;

  void SetGraph(const Throws& throws);
  Ref<DiceTripleHistoryItem> NearbyItem(int beforeRound);  // takes the nearest free row, if any
  std::string InWords() const;
};

}  // namespace client::taisai
