/*
 * Turns a pass's point totals into track entries and draws the cells for them. Each interval
 * between neighbouring totals becomes a point entry followed by a gauge entry. A point cell looks
 * up its normal and premium rewards in the stored missions and hands each to a reward widget,
 * while a gauge gets its bounds and the player's points as plain numbers. Nothing here watches the
 * stored data, so cells must be filled again when it changes. Presses go back through listeners
 * that carry the cell's point.
 */
#include "features/missions/pass/mission_pass_track.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_task.h"
#include "features/profile/avatar.h"
#include "features/social/inventory_helper.h"
#include "features/social/tb_item_effect_list.h"
#include "protocol/Kavrin/Lobby/ITEM_MAIN_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

FIELDS(MissionPassDistanceTable::MissionPassDistance, Point, Distance)
FIELDS(MissionPassDistanceTable, MissionPassDistanceList)
FIELDS(MissionPassViewPointReward, _reward, _btnNormalReward, _txtNormalCount, _imgNormalReward,
       _imgNormalRewardBig, _btnAvatarReward, _imgAvatar, _txtAvatarInfo, _rewardComplete)
FIELDS(MissionPassViewPoint, _active, _txtActivePoint, _deactive, _txtDeactivePoint, _normalReward,
       _premiumReward, _objLock, _minPointWidth)
METHODS(MissionPassViewPoint, OnClick_Normal, OnClick_Premium, OnClick_Lock)
FIELDS(MissionPassViewGauge, _imgGauge, _gaugeFx, _gaugeFxMask)

using namespace Kavrin::Lobby;
using Kavrin::REWARDTYPE;

// Totals of 0, 100 and 300 give a point and a gauge for 0 to 100, then a pair for 100 to 300; 300
// itself appears only as a NextPoint. Starting at 1 leaves the list empty when there are fewer
// than two totals.
void MissionPassDataSource::Set(MISSION_CATEGORY category) {
  ItemDatas.clear();
  const std::vector<int64_t>& points = Managers::Data().Mission().GetMissionPassAllPoints(category);
  for (size_t i = 1; i < points.size(); ++i)
    for (MissionPassListType type : {MissionPassListType::Point, MissionPassListType::Gauge})
      ItemDatas.push_back({points[i - 1], points[i], type});
}

const MissionPassItemData* MissionPassDataSource::GetItemDataByIndex(int index) const {
  return index >= 0 && index < std::ssize(ItemDatas) ? &ItemDatas[index] : nullptr;
}

// Both entries of an interval share its Point, so an entry found here is a point cell and not a
// gauge. With totals 0, 100 and 300, 50 points give index 2, while 150 give 4, the size of the
// list, as 300 has no entry. The search relies on ascending points.
int MissionPassDataSource::GetCurrentPositionIndex(int64_t point) const {
  return static_cast<int>(
      std::ranges::upper_bound(ItemDatas, point, {}, &MissionPassItemData::Point) -
      ItemDatas.begin());
}

// Takes the last row at or below the point: with rows at 0 and 100, a point of 150 uses the row at
// 100. A point before the first row gets 0.
int64_t MissionPassDistanceTable::GetDistance(int64_t point) const {
  int64_t distance = 0;
  for (const MissionPassDistance& row : MissionPassDistanceList) {
    if (row.Point > point) break;
    distance = row.Distance;
  }
  return distance;
}

// --- a reward -----------------------------------------------------------------------------------

void MissionPassViewPointReward::SetRewardInfo(const MissionPass_Comm_Data* entry, bool isLast,
                                               bool isActive) {
  // A missing entry and a claimed one both hide the two reward buttons, but only the claimed one
  // shows the completion mark.
  bool waits = entry && !entry->isRecvReward;
  // For an item reward, rewardCount holds the item's ID; for a currency it is the amount. The
  // value here therefore means something only where isItem is true.
  int itemId = waits ? static_cast<int>(entry->rewardCount) : 0;
  bool isItem = waits && entry->rewardType == REWARDTYPE::REWARDTYPE_ITEM;
  const auto* avatar = isItem ? FindAvatar(itemId) : nullptr;
  bool isCurrency = waits && InventoryHelper::IsCurrencyRewardType(entry->rewardType);
  SetShown(_rewardComplete, entry && entry->isRecvReward);
  SetShown(_btnAvatarReward, avatar);
  SetShown(_btnNormalReward, isCurrency);
  // A reward that is not reached yet stays visible but can't be pressed.
  _btnAvatarReward->interactable = _btnNormalReward->interactable = isActive;
  if (isCurrency) ShowCurrency(*entry, isLast);
  if (!avatar) return;
  _avatarName = LocalizeWapper::GetString(avatar->Name);
  _imgAvatar->SetAvatar(itemId);
  _txtAvatarInfo->text = GetItemPeriod(itemId);
}

void MissionPassViewPointReward::Describe(Description& out) {
  out.Label(_btnAvatarReward, _avatarName + " " + _txtAvatarInfo->text);
}

void MissionPassViewPointReward::ShowCurrency(const MissionPass_Comm_Data& entry, bool isLast) {
  SetShown(_imgNormalRewardBig, isLast);
  SetShown(_imgNormalReward, !isLast);
  bool isFyxCoin = entry.rewardType == REWARDTYPE::REWARDTYPE_MONEY;
  if (isLast && (isFyxCoin || entry.rewardType == REWARDTYPE::REWARDTYPE_COIN))
    _imgNormalRewardBig->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Mission",
        isFyxCoin ? "Mission_Popup_Pass_reward_fyxcoin" : "Mission_Popup_Pass_reward_pokerchip");
  else  // the big image too, which would otherwise keep the picture of another reward
    _imgNormalReward->sprite = _imgNormalRewardBig->sprite =
        MissionHelper::GetIcon(entry.rewardType);
  _txtNormalCount->text = Utils::Money::GetMoneyMarkString(entry.rewardCount);
}

const TB_ItemInfoList::TB_ItemInfo* MissionPassViewPointReward::FindAvatar(int itemId) {
  const auto* item = TB_ItemInfoList::Find(itemId);
  return item && item->MainCategoryID == static_cast<int>(ITEM_MAIN_CATEGORY::AVATAR) ? item
                                                                                      : nullptr;
}

std::string MissionPassViewPointReward::GetItemPeriod(int itemId) {
  Ref<TB_ItemEffectList> effects = TB_ItemEffectList::Get();
  if (!effects || !effects->Dict().contains(itemId)) return {};
  int64_t seconds = effects->Dict().at(itemId).Duration;
  // -1 stands for no time limit. Zero and other negative durations end in an empty text, like an
  // item without an effect row.
  if (seconds == -1) return LocalizeWapper::GetString("SHOP_UI_UNLIMITED");
  return seconds > 0 ? LocalizeWapper::Format("SHOP_UI_DAYS_FORMAT", Utils::Time::CheckDay(seconds))
                     : "";
}

// --- a point ------------------------------------------------------------------------------------

void MissionPassViewPoint::SetPoint(int64_t point, MISSION_CATEGORY category, bool isLast) {
  // Kept for Tell, so that a reused cell reports the point it shows now.
  _point = point;
  const MissionDatas& missions = Managers::Data().Mission();
  bool isReached = missions.GetMissionPassCurrentPoint(category) >= point;
  _normalReward->SetRewardInfo(missions.GetPassRewardInfo(category, point, false), isLast,
                               isReached);
  _premiumReward->SetRewardInfo(missions.GetPassRewardInfo(category, point, true), isLast,
                                isReached);
  // The category's pass must be stored before this call, as it is read without a test. The lock
  // depends on the pass alone, so reached and unreached points both show it.
  SetShown(_objLock, !missions.GetMissionPassData(category)->isPremium);
  SetShown(_active, isReached);
  SetShown(_deactive, !isReached);
  _txtActivePoint->text = _txtDeactivePoint->text = ToText(point, "N0");
}

float MissionPassViewPoint::GetPointWidth(int64_t point) const {
  // Ten units for each character plus ten: five characters give 60, while three give 40 and are
  // raised to the default minimum of 45.
  return static_cast<float>(std::max(_minPointWidth, 10 * text::Length(ToText(point, "N0")) + 10));
}

void MissionPassViewPoint::Tell(const Action& action) {
  SoundHelper::ClickNormalButton();
  if (action) action(_point);
}

// --- a gauge ------------------------------------------------------------------------------------

void MissionPassViewGauge::SetGauge(int64_t start, int64_t next, int64_t point) {
  // The upper bound is excluded: a total equal to next fills this gauge and belongs to the
  // following one. Equal bounds can't pass this test either, which keeps the division below from
  // dividing by zero.
  IsProgressGague = start <= point && point < next;
  SetShowFx(IsProgressGague);
  if (!IsProgressGague) {
    _imgGauge->fillAmount = point < next ? 0 : 1;
    return;
  }
  // From 100 to 300 with 150 points, 50 / 200 fills 0.25, and the effect gets a quarter of the
  // mask's width.
  _imgGauge->fillAmount = static_cast<float>(point - start) / static_cast<float>(next - start);
  _gaugeFx->SetSize({_imgGauge->fillAmount * _gaugeFxMask->Size().x, _gaugeFx->Size().y});
}

}  // namespace client
