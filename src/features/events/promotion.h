#pragma once
#include "engine/core/scene_object.h"

namespace client {

// A promotion of the season. The registry tells it of every scene that becomes ready.
class Promotion {
 public:
  // Its entry in the list of promotions that ships with the client.
  struct Entry {
    std::string promotionName;
    int64_t startTime = 0, endTime = 0;
    std::string desc;
  };

  virtual ~Promotion() = default;

  Ref<SceneObject> PromotionObj;
  Entry Data;

  virtual void OnActivatePromotion() {}
  virtual void OnSceneReady() {}
  virtual void OnSceneLobbyReady() {}
  virtual void OnSceneGameReady() {}
  virtual void OnCreatePopup(Ref<SceneObject> /*popup*/) {}
  virtual void OnDestroyPromotion();
};

}  // namespace client
