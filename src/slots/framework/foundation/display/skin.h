#pragma once
#include "engine/animation/animator.h"
#include "slots/framework/foundation/pools.h"

namespace slots {

enum class SkinType { None, Christmas };
ENUM_NAMES(SkinType, None, Christmas)

// Shows a seasonal look: the global one, or one of its own.
class Skin : public Component {
  COMPONENT(Skin, Component)
 public:
  bool useGlobalSkin = true;
  SkinType currentSkin = SkinType::None;

  static Event<SkinType>& onGlobalSkinChanged() { return RunState<Global>().onChanged; }
  static void SetGlobalSkin(SkinType skin);
  static SkinType GetGlobalSkin();
  static std::string ConvertToSkinName(SkinType skin);  // in lower case
  static SkinType ConvertToSkinType(std::string_view text);

  SkinType GetSkin() const { return useGlobalSkin ? GetGlobalSkin() : currentSkin; }
  void SetSkin(SkinType skin);
  void UpdateSkin() { OnUpdateSkin(GetSkin()); }
  void SubscribeGlobalEvent();  // done at the first enabling
  void UnsubscribeGlobalEvent();

 protected:
  virtual void OnUpdateSkin(SkinType skin) = 0;
  void OnEnabled() override;

 private:
  struct Global {
    SkinType skin = SkinType::None;
    Event<SkinType> onChanged;
  };
  bool isSubscribed_ = false;
};

// Shows the targets of a skin in place of those of the others. A skin without entries changes
// nothing. T is SceneObject or a component.
template <class T>
class VisualSkin : public Skin {
 public:
  struct VisualInfo {
    SkinType skinType = SkinType::None;
    Ref<T> target;
  };
  Ref<T> Current;

  virtual std::vector<VisualInfo> GetInfoList() const = 0;

 protected:
  void OnUpdateSkin(SkinType skin) override {
    std::vector<VisualInfo> infos = GetInfoList();
    if (std::ranges::count(infos, skin, &VisualInfo::skinType) == 0) return;
    for (const VisualInfo& info : infos) {
      bool isShown = info.skinType == skin;
      if (info.target) detail::ObjectOf(info.target)->SetActive(isShown);
      if (isShown) Current = info.target;
    }
  }
};

class GameObjectSkin : public VisualSkin<SceneObject> {
  COMPONENT(GameObjectSkin, Skin)
 public:
  struct SkinInfo : VisualInfo {
    RECORD(SkinInfo)
  };
  std::vector<SkinInfo> skinInfoList;

  std::vector<VisualInfo> GetInfoList() const override {
    return {skinInfoList.begin(), skinInfoList.end()};
  }
};

class AnimatorSkin : public VisualSkin<Animator> {
  COMPONENT(AnimatorSkin, Skin)
 public:
  struct SkinInfo : VisualInfo {
    RECORD(SkinInfo)
  };
  std::vector<SkinInfo> skinInfoList;

  std::vector<VisualInfo> GetInfoList() const override {
    return {skinInfoList.begin(), skinInfoList.end()};
  }
};

}  // namespace slots
