/*
 * Writes whole numbers on texts, at once or as a running count, and remembers the last number on
 * each text so that the next count can start there. Both kinds of text share the same templates:
 * CountTo reads the stored number and hands the steps to NumberCounter, whose callback goes
 * through Write, which stores each number as it draws it. SetNumberPlayer drives the same
 * functions with values set in content.
 */
#include "slots/framework/ui/set_number.h"

#include "engine/ui/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/foundation/number_counter.h"

namespace slots {

namespace {

// The last number on each text: a count goes on from it.
class ShownNumbers {
 public:
  // The identity has to match as well as the id, so an entry left by another object under the same
  // id reads as 0.
  int64_t Get(const Object& text) const {
    auto found = shown_.find(text.InstanceId());
    return found != shown_.end() && found->second.text == text.GetIdentity() ? found->second.number
                                                                             : 0;
  }
  void Set(const Object& text, int64_t number) {
    shown_[text.InstanceId()] = {text.GetIdentity(), number};
  }
  // Every 200th count drops the entries of destroyed texts.
  void CountUp() {
    if (++countUps_ % 200 == 0)
      std::erase_if(shown_, [](const auto& each) { return !each.second.text.Alive(); });
  }

 private:
  struct Shown {
    Identity text;
    int64_t number = 0;
  };
  std::unordered_map<int, Shown> shown_;
  int countUps_ = 0;
};

template <class T>
void Write(Ref<T> text, int64_t value, const NumberFormat& format) {
  if (!text) return;
  // The raw value is stored because the written text may be shortened or carry a prefix, and could
  // not be read back exactly.
  RunState<ShownNumbers>().Set(*text, value);
  text->text = format.Write(value);
}

template <class T>
int64_t Read(Ref<T> text) {
  return text ? RunState<ShownNumbers>().Get(*text) : 0;
}

template <class T>
void CountTo(Ref<T> text, int64_t value, const NumberFormat& format, float animationTime,
             EasingFunction::Ease ease) {
  if (!text) return;
  NumberCounter& counter = NumberCounter::Instance();
  // Has to come before Read: the earlier count can then no longer write over the new one, and the
  // start is the number stored last.
  counter.Kill(text);
  RunState<ShownNumbers>().CountUp();
  // Equal numbers leave nothing to count: 500 to 500 over 1.5 seconds keeps the text as it is,
  // while a time of 0 still writes, so that a new format shows.
  if (int64_t from = Read(text); value != from)
    counter.Run(text, from, value, animationTime, ease,
                [text, format](int64_t now) { Write(text, now, format); });
  else if (animationTime <= 0)
    Write(text, value, format);
}

}  // namespace

std::string NumberFormat::Write(int64_t value) const {
  // The kmb option is tested first, since useComma is true by default and would otherwise win.
  std::string text = kmb        ? StringUtils::ToKMB(value, *kmb)
                     : useComma ? StringUtils::ToComma(value)
                                : std::to_string(value);
  // The prefix goes before the sign too: -5 with the prefix "+ " becomes "+ -5".
  if (!prefix.empty() || !suffix.empty()) text = prefix + text + suffix;
  return text;
}

void SetNumber(Ref<Text> text, int64_t value, const NumberFormat& format) {
  Write(text, value, format);
}
void SetNumber(Ref<TextMesh> text, int64_t value, const NumberFormat& format) {
  Write(text, value, format);
}
void SetNumber(Ref<Text> text, int64_t value, const NumberFormat& format, float animationTime,
               EasingFunction::Ease ease) {
  CountTo(text, value, format, animationTime, ease);
}
void SetNumber(Ref<TextMesh> text, int64_t value, const NumberFormat& format, float animationTime,
               EasingFunction::Ease ease) {
  CountTo(text, value, format, animationTime, ease);
}
int64_t GetNumber(Ref<Text> text) { return Read(text); }
int64_t GetNumber(Ref<TextMesh> text) { return Read(text); }

// --- a count that content sets

FIELDS(SetNumberPlayer, playType, text, ease, prefix, suffix, startValue, endValue, duration)
METHODS(SetNumberPlayer, Play, Stop)

void SetNumberPlayer::OnCreated() {
  // Only the hook that matches playType plays; with Manual, none of the three does.
  if (playType == PlayType::OnCreated) Play();
}
void SetNumberPlayer::OnEnabled() {
  if (playType == PlayType::OnEnabled) Play();
}
void SetNumberPlayer::OnStarted() {
  if (playType == PlayType::OnStarted) Play();
}

void SetNumberPlayer::Play() {
  if (!text) return;
  NumberFormat format{.prefix = prefix, .suffix = suffix};
  // Stores startValue, so that the count below begins there and not at what the text showed
  // before.
  SetNumber(text, startValue, format);
  SetNumber(text, endValue, format, duration, ease);
}

// Passing a time, even 0, picks the overload that ends a running count; the one without a time
// would let it go on.
void SetNumberPlayer::Stop(bool reset) { SetNumber(text, reset ? 0 : endValue, {}, 0); }

}  // namespace slots
