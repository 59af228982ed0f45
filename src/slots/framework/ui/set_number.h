#pragma once
// Every amount on a slot screen is written by these, so that a count goes on from what is shown:
//
//   SetNumber(winText, 0);                                at once, with commas
//   SetNumber(winText, coins, {.prefix = "+ "}, 1.5f);    counts up
//   SetNumber(coinText, value, {.kmb = StringUtils::GeneralKMBOption()});
#include "engine/animation/easing_function.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots {

struct NumberFormat {
  bool useComma = true;
  std::string prefix, suffix;
  std::optional<StringUtils::KMBOption> kmb;  // in place of commas

  std::string Write(int64_t value) const;
};

// At once; a count that runs on the text goes on. No text is no error.
void SetNumber(Ref<Text> text, int64_t value, const NumberFormat& format = {});
void SetNumber(Ref<TextMesh> text, int64_t value, const NumberFormat& format = {});
// Counts from what it shows; a count that runs on the text ends. Without time, at once.
void SetNumber(Ref<Text> text, int64_t value, const NumberFormat& format, float animationTime,
               EasingFunction::Ease ease = EasingFunction::Ease::Linear);
void SetNumber(Ref<TextMesh> text, int64_t value, const NumberFormat& format, float animationTime,
               EasingFunction::Ease ease = EasingFunction::Ease::Linear);
int64_t GetNumber(Ref<Text> text);  // what it shows; 0 if none was written on it
int64_t GetNumber(Ref<TextMesh> text);

// Plays one count.
class SetNumberPlayer : public Component {
  COMPONENT(SetNumberPlayer, Component)
 public:
  enum class PlayType { Manual, OnCreated, OnEnabled, OnStarted };

  PlayType playType = PlayType::Manual;
  Ref<slots::Text> text;
  EasingFunction::Ease ease = EasingFunction::Ease::Linear;
  std::string prefix, suffix;
  int64_t startValue = 0, endValue = 0;
  float duration = 1;

  void Play();
  void Stop(bool reset);  // shows 0, or the end

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
};
ENUM_NAMES(SetNumberPlayer::PlayType, Manual, OnCreated, OnEnabled, OnStarted)

}  // namespace slots
