#pragma once
#include "engine/core/asset.h"

namespace client {

// The promotions that ship with the bundles.
class LocalPromotionList : public Asset {
  ASSET(LocalPromotionList, Asset)
 public:
  struct Data {
    RECORD(Data)
    std::string promotionName;
    int64_t startTime = 0, endTime = 0;
    std::string desc;
  };
  std::vector<Data> datas;
};

// A promotion of the season. The registry tells it of every scene that becomes ready.
class Promotion {
 public:
  virtual ~Promotion() = default;

  Ref<SceneObject> PromotionObj;
  LocalPromotionList::Data Data;

  static std::string SceneName();  // of the active scene
  virtual void OnActivatePromotion() {}
  virtual void OnSceneReady() {}
  virtual void OnSceneLobbyReady() {}
  virtual void OnSceneGameReady() {}
  virtual void OnCreatePopup(Ref<SceneObject> /*popup*/) {}
  virtual void OnDestroyPromotion();
};

// Keeps the question at leaving the game, on which membership is advertised.
class PMembersEvent : public Promotion {
 public:
  void OnCreatePopup(Ref<SceneObject> popup) override;
  void OnEndClick();
};

}  // namespace client
