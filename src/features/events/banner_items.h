#pragma once
// The pages of the lobby's banners, and where they lead.
#include "protocol/Kavrin/Lobby/LINK_ACTION_TYPE.h"

namespace client {

struct BannerData;

namespace BannerHelper {
// `openTab` is the channel of a ranking; `content` an address or the name of a popup.
void BannerAction(Kavrin::Lobby::LINK_ACTION_TYPE type, int openTab, std::string content = {});
int GetBannerRankingChannelCode(std::string_view groupID);  // 0: no group of a table game
}  // namespace BannerHelper

class BannerItemBase : public Component {
  COMPONENT(BannerItemBase, Component)
 public:
  Ref<SkeletonGraphic> _spine;
  void SpineAnimationPlay(bool toRight);
};

// One of the faces that content has prepared. It opens the Christmas event.
class BannerItemPrefab : public BannerItemBase {
  COMPONENT(BannerItemPrefab, BannerItemBase)
 public:
  Ref<SceneObject> Prefab;
  std::vector<Ref<SceneObject>> Banner;
  Ref<SceneObject> _objLoading;

  void Init(int listIndex);
  void SetBannerInfo(const BannerData& banner);  // by the name of the face
  void SetBannerPrefab(std::string_view templateName);
  void OnClick_Banner();
};

}  // namespace client
