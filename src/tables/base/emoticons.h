#pragma once
#include "engine/ui/pointer.h"

namespace client {

enum class EMOTICON : int {
  TYPE_GOOD,
  TYPE_OMG,
  TYPE_SMILE,
  TYPE_SAD,
  TYPE_ANGRY,
  TYPE_HURRY,
  TYPE_SORRY,
  TYPE_HELLO,
  TYPE_COUNT
};
ENUM_NAMES(EMOTICON, TYPE_GOOD, TYPE_OMG, TYPE_SMILE, TYPE_SAD, TYPE_ANGRY, TYPE_HURRY, TYPE_SORRY,
           TYPE_HELLO, TYPE_COUNT)

struct EmotionInfo {
  EMOTICON Type;
  std::string Name;
};

// The picture of one kind of emoticon.
class EmoticonItem : public Component {
  COMPONENT(EmoticonItem, Component)
 public:
  EMOTICON emoticon = EMOTICON::TYPE_GOOD;
  EMOTICON EmoticonType() const { return emoticon; }
};

// The bubble at a seat: shows one of its items at a time.
class Emoticons : public Component {
  COMPONENT(Emoticons, Component)
 public:
  std::vector<Ref<EmoticonItem>> items;  // left empty: all below it

  void Show(EMOTICON emoticonType);
  void Hide();

 protected:
  void OnCreated() override;
  void OnDisabled() override { Hide(); }
};

// An emoticon that is dragged onto a target of its owner's choice, or thrown across the table.
class EmoticonWidget : public Component,
                       public BeginDragHandler,
                       public DragHandler,
                       public EndDragHandler {
  COMPONENT(EmoticonWidget, Component)
 public:
  Vec3 originPos;
  Ref<SceneObject> originTrans;
  Ref<Animator> emoticonAni;
  bool dragLock = true;
  int emoticonType = 0;
  Vec3 startPos;
  std::function<void(Ref<SceneObject> target, int emoticonType)> endAction;
  std::function<Ref<SceneObject>(Ref<SceneObject> widget)> getTargetFunc;
  std::function<void(bool hasTarget, Ref<SceneObject> target)> targettingAction;

  void ResetPosition();
  void ThrowEmoticon(Vec3 start, Vec3 end) { StartRoutine(MoveEmoticon(start, end)); }

  void OnBeginDrag(PointerEvent&) override;
  void OnDrag(PointerEvent& touch) override;
  void OnEndDrag(PointerEvent&) override;

 protected:
  void OnCreated() override;

 private:
  Routine MoveEmoticon(Vec3 start, Vec3 end);  // destroys the object at its end
};

}  // namespace client
