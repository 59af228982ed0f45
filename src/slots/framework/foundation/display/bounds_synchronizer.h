#pragma once
#include "slots/framework/types.h"

namespace slots {

// Scales one rendered object so that it stays as wide or as high as another.
class BoundsSynchronizer : public Component {
  COMPONENT(BoundsSynchronizer, Component)
 public:
  enum class SyncType { None, OnEnable, Update };

  Ref<Renderer> source, target;
  SyncType syncWidth = SyncType::OnEnable, syncHeight = SyncType::OnEnable;

  void Initialize();
  void SyncWidth();
  void SyncHeight();
  void SyncAll();

 protected:
  void OnEnabled() override { SyncAt(SyncType::OnEnable); }
  void OnStarted() override { Initialize(); }
  void OnFrame() override { SyncAt(SyncType::Update); }

 private:
  void SyncAt(SyncType time);
  bool IsReady();

  Vec2 rate_{1, 1};                              // of their sizes without scales
  Ref<Renderer> currentSource_, currentTarget_;  // for which that was measured
};
ENUM_NAMES(BoundsSynchronizer::SyncType, None, OnEnable, Update)

// Puts the mesh beside it into a sorting layer.
class MeshRendererSortingLayer : public Component {
  COMPONENT(MeshRendererSortingLayer, Component)
 public:
  std::string sortingLayerName;
  int sortingOrder = 0;

 protected:
  void OnCreated() override;
};

}  // namespace slots
