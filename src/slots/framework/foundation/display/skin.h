#pragma once
#include "slots/framework/types.h"

namespace slots {

enum class SkinType { None, Christmas };
ENUM_NAMES(SkinType, None, Christmas)

// Shows the look of a season: that of all machines, or one of its own.
class Skin : public Component {
  COMPONENT(Skin, Component)
 public:
  bool useGlobalSkin = true;
  SkinType currentSkin = SkinType::None;

  static void SetGlobalSkin(SkinType skin);
  static SkinType GetGlobalSkin();
  static std::string ConvertToSkinName(SkinType skin);  // in lower case
  static SkinType ConvertToSkinType(std::string_view text);

  SkinType GetSkin() const { return useGlobalSkin ? GetGlobalSkin() : currentSkin; }
  void SetSkin(SkinType skin);
  void UpdateSkin() { OnUpdateSkin(GetSkin()); }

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

// Shows the objects of a skin in place of those of the others. One that it has none for changes
// nothing.
class GameObjectSkin : public Skin {
  COMPONENT(GameObjectSkin, Skin)
 public:
  struct SkinInfo {
    RECORD(SkinInfo)
    SkinType skinType = SkinType::None;
    Ref<SceneObject> target;
  };
  std::vector<SkinInfo> skinInfoList;
  Ref<SceneObject> Current;

 protected:
  void OnUpdateSkin(SkinType skin) override;
};
class AnimatorSkin : public Skin {
  COMPONENT(AnimatorSkin, Skin)
 public:
  struct SkinInfo {
    RECORD(SkinInfo)
    SkinType skinType = SkinType::None;
    Ref<Animator> target;
  };
  std::vector<SkinInfo> skinInfoList;
  Ref<Animator> Current;

 protected:
  void OnUpdateSkin(SkinType skin) override;
};

}  // namespace slots
