/*
 * Declares types without their bodies, so that a header can use them in pointers, references and
 * function declarations without including their definitions. Code that creates one, reads a member
 * or needs the size of a class must include the full definition.
 */
#pragma once
// The engine's classes by name, for headers that only refer to them.
#include <cstdint>

namespace engine {
class AnimationClip;
class Animator;
class AudioClip;
class AudioMixer;
class AudioMixerGroup;
class AudioSource;
class BoxCollider;
class Button;
class Camera;
class Canvas;
class CanvasGroup;
class CanvasScaler;
class ContentNode;
class ContentSizeFitter;
class DateTime;
class Description;
class Dropdown;
class EventSystem;
class Font;
class Graphic;
class GraphicRaycaster;
class GridLayoutGroup;
class HorizontalLayoutGroup;
class Image;
class InputField;
class Json;
class LayoutElement;
class LineRenderer;
class Localizer;
class LoopListItem;
class LoopListView;
class Material;
class Mesh;
class MeshFilter;
class MeshRenderer;
class ParticleSystem;
class Renderer;
class ScrollRect;
class SkeletonAnimation;
class SkeletonGraphic;
class Slider;
class SoftMask;
class SortingGroup;
class Sprite;
class SpriteMask;
class SpriteRenderer;
class Text;
class TextMesh;
class Texture;
class Toggle;
class ToggleGroup;
class UILine;
class VerticalLayoutGroup;
struct HttpAnswer;
// The definitions must repeat these underlying types: uint8_t here and below, and int, the
// default, for TextAnchor.
enum class Reachability : uint8_t;
enum class ScreenOrientation : uint8_t;
enum class TextAnchor;
}  // namespace engine
