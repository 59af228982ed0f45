/*
 * Lets animation clips act on the scene through keyed entries. A call passes a key, the method
 * looks it up in the list for its kind of action, and the entry found supplies the target and the
 * values. Audio calls take one more step, which fills in a missing source before it is used.
 */
#include "slots/legacy/design/animator_event.h"

#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/design/drawing.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(SetAudioInfo, key, type, target, clip)
FIELDS(SetLayerInfo, key, type, target, layer, sortingLayer)
FIELDS(SetParamInfo, key, type, target, name, boolValue, intValue, floatValue)
FIELDS(SendMessageInfo, key, target, messageName, messageValue)
FIELDS(SetTransformInfo, key, source, target)
FIELDS(AnimatorEvent, setAudioList, setLayerList, setParamList, sendMessageList, setTransformList)
METHODS(AnimatorEvent, SetLayer, SetParam, PlayAudio, StopAudio, SetPosition, AddPosition,
        SendMessageToRoot, SendMessageToTarget, PlayVibrate)

namespace {

template <class Info>
Info* FindByKey(std::vector<Info>& list, std::string_view key) {
  // With duplicate keys the first entry wins. The pointer leads into the list itself, so it holds
  // only until that list changes.
  auto found = std::ranges::find(list, key, &Info::key);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

void AnimatorEvent::SetLayer(std::string_view key) {
  const SetLayerInfo* info = FindByKey(setLayerList, key);
  if (!info) return;
  if (info->type == SetLayerInfo::TYPE::LAYER) {
    info->target->layer = info->layer;
  } else if (Ref<SortingLayerOrder> order = info->target->GetComponent<SortingLayerOrder>()) {
    // Going through the component keeps its stored layer and order equal to what is drawn. Written
    // straight to the renderer, the values would be undone by its next ApplySortingLayer.
    order->UpdateSortingLayer(info->sortingLayer, info->layer);
  } else {
    // This way needs a SpriteRenderer on the target.
    SpriteRenderer& sprite = *info->target->GetComponent<SpriteRenderer>();
    sprite.sortingLayerName = info->sortingLayer;
    sprite.sortingOrder = info->layer;
  }
}

void AnimatorEvent::SetParam(std::string_view key) {
  const SetParamInfo* info = FindByKey(setParamList, key);
  if (!info) return;
  switch (info->type) {
    case SetParamInfo::TYPE::BOOL: return info->target->SetBool(info->name, info->boolValue);
    case SetParamInfo::TYPE::INT: return info->target->SetInteger(info->name, info->intValue);
    case SetParamInfo::TYPE::FLOAT: return info->target->SetFloat(info->name, info->floatValue);
    // TRIGGER ends here and reads none of the three value fields.
    default: return info->target->SetTrigger(info->name);
  }
}

SetAudioInfo* AnimatorEvent::FindAudio(std::string_view key) {
  SetAudioInfo* info = FindByKey(setAudioList, key);
  // The source is stored in the entry, so a later StopAudio with this key acts on the one that
  // PlayAudio used.
  if (info && !info->target) info->target = GetComponent<AudioSource>();
  return info;
}

void AnimatorEvent::PlayAudio(std::string_view key) {
  const SetAudioInfo* info = FindAudio(key);
  if (!info) return;
  // An effect leaves the source's own clip and loop setting alone, while BGM below takes them
  // over.
  if (info->type == SetAudioInfo::TYPE::EFFECT) return info->target->PlayOneShot(info->clip);
  info->target->clip = info->clip;
  info->target->loop = true;
  info->target->Play();
}

void AnimatorEvent::StopAudio(std::string_view key) {
  const SetAudioInfo* info = FindAudio(key);
  // Only BGM is stopped, as only BGM changed the clip and loop that are reset here.
  if (!info || info->type != SetAudioInfo::TYPE::BGM) return;
  info->target->Stop();
  info->target->clip = nullptr;
  info->target->loop = false;
}

void AnimatorEvent::SetPosition(std::string_view key) {
  if (const SetTransformInfo* info = FindByKey(setTransformList, key))
    info->target->SetPosition(info->source->Position());
}

void AnimatorEvent::AddPosition(std::string_view key) {
  // The source's position serves as an offset: a target at x 1 with a source at x 3 moves to 4,
  // and to 7 if the event comes again.
  if (const SetTransformInfo* info = FindByKey(setTransformList, key))
    info->target->SetPosition(info->target->Position() + info->source->Position());
}

void AnimatorEvent::SendMessageToRoot(std::string_view key) {
  if (const SendMessageInfo* info = FindByKey(sendMessageList, key))
    info->target->Root().SendMessage(info->messageName, info->messageValue, kRequireReceiver);
}

void AnimatorEvent::SendMessageToTarget(std::string_view key) {
  if (const SendMessageInfo* info = FindByKey(sendMessageList, key))
    info->target->SendMessage(info->messageName, info->messageValue, kRequireReceiver);
}

}  // namespace client::legacy
