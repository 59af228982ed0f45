#pragma once
#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/gradient.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/types.h"

namespace slots {

struct Float2 {
  float x = 0, y = 0;
};
struct Float3 {
  float x = 0, y = 0, z = 0;
};
struct Float4 {
  float x = 0, y = 0, z = 0, w = 0;
};
struct Float5 {
  float x = 0, y = 0, z = 0, w = 0, v = 0;
};
struct Float6 {
  float x = 0, y = 0, z = 0, w = 0, v = 0, u = 0;
};

// Small operations that machines and reels share.
struct LudraExtensions {
  // --- lists
  template <class List, class T>
  static int IndexOf(const List& list, const T& item) {  // -1: it is not there
    auto found = std::find(std::begin(list), std::end(list), item);
    return found == std::end(list) ? -1 : static_cast<int>(found - std::begin(list));
  }
  template <class List, class T>
  static bool Contains(const List& list, const T& item) {
    return IndexOf(list, item) >= 0;
  }
  // Draws from the run's random generator.
  template <class T>
  static void Shuffle(std::vector<T>& list) {
    int count = static_cast<int>(list.size());
    for (int i = 0; i + 1 < count; ++i) std::swap(list[i], list[RandomInt(i, count)]);
  }
  // A grid of `targetLength` rows, filled row by row (sequenced) or column by column. Throws
  // std::out_of_range unless the list fills the rows evenly.
  template <class T>
  static std::vector<std::vector<T>> ConvertTo2D(const std::vector<T>& list, int targetLength,
                                                 bool sequenced) {
    auto rows = static_cast<size_t>(targetLength);
    if (targetLength <= 0 || list.size() % rows != 0) throw std::out_of_range("targetLength");
    std::vector<std::vector<T>> grid(rows);
    for (size_t i = 0, columns = list.size() / rows; i < list.size(); ++i)
      grid[sequenced ? i / columns : i % rows].push_back(list[i]);
    return grid;
  }
  // The elements' texts, each between prefix and suffix.
  template <class List>
  static std::string ToEachString(const List& list, std::string_view separator = ",",
                                  std::string_view prefix = {}, std::string_view suffix = {}) {
    std::string text;
    for (bool isFirst = true; const auto& each : list) {
      if (!std::exchange(isFirst, false)) text += separator;
      text.append(prefix).append(ElementText(each)).append(suffix);
    }
    return text;
  }

  // --- conversions. A list that is too short gives all zeros.
  static Float2 ToFloat2(std::span<const float> values);
  static Float3 ToFloat3(std::span<const float> values);
  static Float5 ToFloat5(std::span<const float> values);
  static Float6 ToFloat6(std::span<const float> values);
  static Vec2 ToVector2(std::span<const float> values);
  static Vec3 ToHorizontalVector(float degrees);

  // --- scene objects and cameras
  static void ToLayer(SceneObject& object, int layer);  // with all below it
  static void ToLayer(SceneObject& object, std::string_view layerName);
  static bool StartsWith(std::string_view finding, const std::vector<std::string>& values);
  // The target or its nearest ancestor whose name begins with one of the names.
  static Ref<SceneObject> FindInParent(Ref<SceneObject> target,
                                       const std::vector<std::string>& startNames);
  static void CopyToClipboard(std::string text);
  // What the camera sees, in world units; `defaultSize` without a camera.
  static Vec2 ClippingSizeOfOrthographic(Ref<Camera> camera, Vec2 defaultSize = {});
  static Vec2 ClippingSizeOfPerspective(Ref<Camera> camera, float distance, Vec2 defaultSize = {});

  // --- animators
  // Sets the trigger unless the current state has its name.
  static void SetTriggerDistinct(Animator& animator, std::string_view name);
  static bool IsStateName(Animator& animator, std::string_view name);
  static bool HasParameter(const Animator& animator, std::string_view paramName);
  static void ResetAllTriggers(Animator& animator);

  // --- rectangles and images. Resizing keeps the pivot in place.
  static void SetSizeDelta(SceneObject& rect, Vec2 newSize) { rect.SetSize(newSize); }
  static void SetWidth(SceneObject& rect, float width) { rect.SetSize({width, GetHeight(rect)}); }
  static void SetHeight(SceneObject& rect, float height) { rect.SetSize({GetWidth(rect), height}); }
  static float GetWidth(const SceneObject& rect) { return rect.Size().x; }
  static float GetHeight(const SceneObject& rect) { return rect.Size().y; }
  static void FullArea(SceneObject& rect);  // covers its parent
  static Rect GetWorldRect(const SceneObject& rect);
  template <class T>
  static void SetAlpha(T& text, float alpha) {
    text.color.a = alpha;
  }
  static void SetPicture(Image& image, Ref<Sprite> sprite);    // fades the sprite in
  static void ScaleToFit(Image& image, const Sprite& sprite);  // its shorter side fills the image
  static void ScaleToFit(Image& image, float targetSize);      // its longer side gets that length

  // --- gradients
  static bool Compare(const Gradient& gradient, const Gradient& otherGradient);  // by their keys
  // By `testInterval` evenly spaced samples.
  static bool QuickCompare(const Gradient& gradient, const Gradient& otherGradient,
                           int testInterval);

  // --- remaining times; negative ones count as 0
  static std::string ToHMS(int64_t seconds);                        // "25h 1m 1s"
  static std::string ToSummeryDHM(int64_t seconds, int unitCount);  // "1d 1h": the largest ones
  static std::string ToNDaysLeft(int64_t seconds);                  // "3DAYS LEFT", "05:03:09"
  // "2d 1h" from two days on, then "47:59:59"; at its end a text of its own, if there is one.
  static std::string ToSummaryDHMS(int64_t seconds, std::string_view endMessage = {});
  static std::string ToBoosterRewardHM(int minute);  // "90min", "2h"

 private:
  template <class T>
  static std::string ElementText(const T& element) {
    if constexpr (requires { element.ToString(); })
      return element.ToString();
    else if constexpr (requires { *element, !element; } &&
                       !std::convertible_to<T, std::string_view>)
      return element ? ElementText(*element) : "null";
    else if constexpr (requires { element.name; })
      return element.name;
    else
      return ToText(element);
  }
};

// A range that content sets.
struct RangeValue {
  RECORD(RangeValue)
  float min = 0, max = 0;
  float Random() const { return min == max ? min : RandomFloat(min, max); }
};

// Moves along the Bezier curve from where the object is now to the last way point.
struct TweenExtensions {
  static Tween DOBezierMove(Ref<SceneObject> target, std::vector<Vec3> wayPoints, float duration,
                            bool localPosition = false) {
    return localPosition
               ? Tween::LocalPath(target, std::move(wayPoints), duration, PathKind::Bezier)
               : Tween::Path(target, std::move(wayPoints), duration, PathKind::Bezier);
  }
  static Tween DOBezierLocalMove(Ref<SceneObject> target, std::vector<Vec3> wayPoints,
                                 float duration) {
    return DOBezierMove(target, std::move(wayPoints), duration, true);
  }
};

}  // namespace slots
