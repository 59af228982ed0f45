/*
 * Marks the bets that the player's VIP grade does not reach yet, by showing the icon of the needed
 * grade at each such button.
 */
#include "slots/host/dv_min_vip_bet_button.h"

#include "engine/content/assets.h"
#include "engine/ui/image.h"
#include "engine/ui/renderer.h"

namespace client {

FIELDS(DVMinVipBetButton, SprVipGrade, ImgVipGrade)
FIELDS(DVMinVipBetButtonController, buttonBetLists, vipGradeSprList)

void DVMinVipBetButton::SetVipIcon(bool show, Ref<Sprite> sprite) {
  object->SetActive(show);
  if (SprVipGrade) SprVipGrade->sprite = sprite;
  if (ImgVipGrade) ImgVipGrade->sprite = sprite;
}

void DVMinVipBetButtonController::SetMinVipBetList(int myVipGrade,
                                                   const std::vector<int>& minVipBetList) {
  for (size_t i = 0; i < std::min(buttonBetLists.size(), minVipBetList.size()); ++i) {
    int grade = minVipBetList[i];
    // Grade 3 takes sprite index 2 and shows to a player of grade 2, not of grade 3. Grade 0 is
    // clamped to index 0.
    buttonBetLists[i]->SetVipIcon(myVipGrade < grade, vipGradeSprList.at(std::max(grade - 1, 0)));
  }
}

}  // namespace client
