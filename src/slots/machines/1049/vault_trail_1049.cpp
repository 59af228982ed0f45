/*
 * Lets a row of small pictures chase the head of a trail. The group checks the head at each end of
 * frame and, when it turns active, has its items play. Each item resets its mover and picture,
 * waits its own delay and then flies to the end point, while a sorting helper switches draw orders
 * by how far the item's target has moved.
 */
#include "slots/machines/1049/vault_trail_1049.h"

#include "engine/content/assets.h"
#include "engine/content/picture.h"
#include "engine/ui/renderer.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(SortingBounds1049::Info, sprite, sortingOrder)
FIELDS(SortingBounds1049, target, bounds, infoList)
FIELDS(VaultTrailItem1049, target, curveMovement, displaySpriteList, display, sortingBounds, delay,
       rotationRangeMin, rotationRangeMax, scaleRangeMin, scaleRangeMax, offsetRangeMin,
       offsetRangeMax)
FIELDS(VaultTrailItemGroup1049, target, interval)

void SortingBounds1049::OnCreated() {
  for (Info& info : infoList) info.defaultSortingOrder = info.sprite->sortingOrder;
}

void SortingBounds1049::OnLateFrame() {
  if (!target) return;
  Vec2 place = target->LocalPosition();
  // The centre is the first place seen since the last disable, because OnDisabled clears it.
  if (!centre_) centre_ = place;
  Vec2 way = place - *centre_;
  // bounds holds full sizes: with x at 4, offsets from -2 to 2 are inside, edges included.
  bool isInside = std::abs(way.x) <= bounds.x / 2 && std::abs(way.y) <= bounds.y / 2;
  for (const Info& info : infoList)
    info.sprite->sortingOrder = isInside ? info.defaultSortingOrder : info.sortingOrder;
}

void VaultTrailItem1049::Play(Vec3 start, Vec3 end) {
  curveMovement->object->SetPosition(start);
  curveMovement->object->SetActive(false);
  sortingBounds->target = target;
  object->SetPosition(target->Position());

  Ref<SceneObject> picture = display->object;
  picture->SetLocalAngles({0, 0, RandomFloat(rotationRangeMin, rotationRangeMax)});
  float scale = RandomFloat(scaleRangeMin, scaleRangeMax);
  picture->SetLocalScale({scale, scale, scale});
  picture->SetLocalPosition({RandomFloat(offsetRangeMin, offsetRangeMax),
                             RandomFloat(offsetRangeMin, offsetRangeMax), 0});
  if (auto* sprite = DrawOne(displaySpriteList)) display->sprite = *sprite;
  picture->SetActive(false);
  StartRoutine(MoveTo(end));
}

Routine VaultTrailItem1049::MoveTo(Vec3 end) {
  if (delay > 0) co_await Seconds(delay);
  curveMovement->object->SetActive(true);
  curveMovement->Move(end, [mover = curveMovement] { mover->object->SetActive(false); });
}

void VaultTrailItemGroup1049::OnCreated() {
  items_ = object->GetComponentsInChildren<VaultTrailItem1049>(true);
  // Overwrites each item's delay: with an interval of 0.1 they wait 0, 0.1, 0.2 and so on.
  for (float place = 0; const auto& item : items_) item->delay = interval * place++;
}

Routine VaultTrailItemGroup1049::Follow() {
  for (;;) {
    co_await EndOfFrame();
    // Only the change from off to on starts the items, so a head that stays active doesn't restart
    // them every frame.
    bool wasOn = std::exchange(isOn_, target->object->IsActive());
    if (isOn_ && !wasOn) PlayItems(target->object->Position(), target->CurrentTargetPosition);
  }
}

void VaultTrailItemGroup1049::PlayItems(Vec3 start, Vec3 end) {
  for (const auto& item : items_) item->Play(start, end);
}

}  // namespace slots::s1049
