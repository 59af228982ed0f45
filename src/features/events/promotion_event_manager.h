#pragma once
#include "app/base/command.h"
#include "app/base/held.h"
#include "features/events/promotion.h"
#include "protocol/Kavrin/Lobby/CommonPromotionList_Ntf.h"
#include "protocol/irux_msg.h"

namespace client {

// Makes the promotions of the local list, tells them of scenes, and ends those that the lobby
// server no longer announces or whose time is over.
class PromotionEventManager : public Component {
  COMPONENT(PromotionEventManager, Component)
 public:
  using Notice = Kavrin::Lobby::CommonPromotionList_Ntf;

  Held<Notice> ServerPromotionList;
  Ref<client::LocalPromotionList> LocalPromotionList;
  std::map<std::string, std::shared_ptr<Promotion>, std::less<>> PromotionDic;  // the live ones

  void Init();  // once the bundles are there; throws without the list
  void CommonPromotionList_Ntf(Msg<Notice> notice);
  void DestroyPromotion(std::string_view name);
  void OnCreatePopup(Ref<SceneObject> popup);
  void OnSceneReady(const SceneRootReadyCommnad&);

  // By the server's list, else the local one; no time is compared. 0: in neither.
  bool IsActivePromotion(std::string_view name) const { return FindPeriod(name).has_value(); }
  int64_t GetPromotionStartTime(std::string_view name) const;
  int64_t GetPromotionEndTime(std::string_view name) const;

 protected:
  void OnEnabled() override;

 private:
  struct Period {
    int64_t start = 0, end = 0;
  };
  std::optional<Period> FindPeriod(std::string_view name) const;
  void AddPromotion(const client::LocalPromotionList::Data& entry);  // unless it is live
  Routine CheckEndPromotion();

  RoutineHandle endCheck_;
};

}  // namespace client
