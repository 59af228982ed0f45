#pragma once
// Components that set the drawing order of their object, once.

namespace client {

class MeshSortingOrder : public Component {
  COMPONENT(MeshSortingOrder, Component)
 public:
  std::string sotingLayer;
  int orderInLayer = 0;

 protected:
  void OnCreated() override;
};

class SkinnedMeshSortingOrder : public Component {
  COMPONENT(SkinnedMeshSortingOrder, Component)
 public:
  std::string sortingLayer;
  int orderInLayer = 0;

 protected:
  void OnCreated() override;
};

class ParticleSortingOrder : public Component {
  COMPONENT(ParticleSortingOrder, Component)
 public:
  std::string sortingLayer;
  int orderInLayer = 0;

 protected:
  void OnCreated() override;
};

// Gives graphics materials of their own with a place in the order of drawing.
class SetUGUIRenderQueue : public Component {
  COMPONENT(SetUGUIRenderQueue, Component)
 public:
  int renderQueue = 3010;  // kept as the material's number "renderQueue"
  bool setChildren = true;

 protected:
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  std::vector<Ref<Material>> made_;
};

}  // namespace client
