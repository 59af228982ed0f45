#pragma once
// What content puts on a rectangle to size and place it.
#include "slots/framework/types.h"

namespace slots {

// Shrinks a text that is longer than its rectangle, towards the side at which it is aligned.
class TextFit : public Component {
  COMPONENT(TextFit, Component)
 public:
  enum class FitType { Horizontal, Vertical };
  FitType fitType = FitType::Horizontal;  // the axis on which it must fit

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Fit();

  Ref<Text> text_;
  Vec2 textSize_, rectSize_;  // at the last fit
};
ENUM_NAMES(TextFit::FitType, Horizontal, Vertical)

enum class RectTrasnformOverrideType { Position, Size, Scale, LeftAndRight };
ENUM_NAMES(RectTrasnformOverrideType, Position, Size, Scale, LeftAndRight)
enum class RectTrasnformOverrideOS { Default, iOS, MS };
ENUM_NAMES(RectTrasnformOverrideOS, Default, iOS, MS)

struct RectTransformOverrideValue {
  RECORD(RectTransformOverrideValue)
  RectTrasnformOverrideOS os = RectTrasnformOverrideOS::iOS;
  Vec2 value;
};

// Places its rectangle in another way on some platforms.
class RectTransformOverride : public Component {
  COMPONENT(RectTransformOverride, Component)
 public:
  RectTrasnformOverrideType overrideType = RectTrasnformOverrideType::Position;
  std::vector<RectTransformOverrideValue> overrideValues;
  RectTrasnformOverrideOS currentOs = RectTrasnformOverrideOS::Default;

 protected:
  void OnEnabled() override;
};

enum class RectTransformSnapshotType { Size };
ENUM_NAMES(RectTransformSnapshotType, Size)

struct RectTransformSnapshotValue {
  RECORD(RectTransformSnapshotValue)
  Vec2 on, off;
};

// Gives its rectangle one of two sizes.
class RectTransformSnapshot : public Component {
  COMPONENT(RectTransformSnapshot, Component)
 public:
  RectTransformSnapshotType snapshotType = RectTransformSnapshotType::Size;
  RectTransformSnapshotValue snapshotValue;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  void UpdateSnapshot();

 private:
  bool isOn = false;
};

// Two that tell content when the value set on them changes, to preview the above.
class RectTransformOverrideSimulate : public Component {
  COMPONENT(RectTransformOverrideSimulate, Component)
 public:
  RectTrasnformOverrideOS targetOS = RectTrasnformOverrideOS::Default;
  Event<RectTrasnformOverrideOS> onTargetOsChanged;

 protected:
  void OnFrame() override;

 private:
  RectTrasnformOverrideOS valueBefore_ = RectTrasnformOverrideOS::Default;
};
class RectTransformSnapshotSimulate : public Component {
  COMPONENT(RectTransformSnapshotSimulate, Component)
 public:
  bool targetValue = false;
  Event<bool> onTargetValueChanged;

 protected:
  void OnFrame() override;

 private:
  bool prevValue_ = false;
};

}  // namespace slots
