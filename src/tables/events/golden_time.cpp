/*
 * Shows the hours of the room's golden stage and the player's golden gauge. InitGoldTime compares
 * the hours with the server's clock and picks the open or closed look. InitGoldGage turns the
 * gauge's counts into a fraction, which StartGage draws and SetGoldRatio writes as a percentage.
 * The remaining methods slide the gauge's tab and start effects or sounds.
 */
#include "tables/events/golden_time.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/text/datetime.h"
#include "engine/ui/particle_system.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(GoldenTime, GTimeOn, TextOn, GTimeOff, TextOff, GGage, GBonusPopup, TextBonus, GStartGage,
       GStartGageEffect, GTextGoldRatio, BtnGoldGage, Eft_Gold, Eft_100Gage, GoldText, bShow)
METHODS(GoldenTime, InitGoldTime, InitGoldGage, SetGoldRatio, ShowStageBonus,
        OnShowOrHideShowOrHide, ShoweftGold, ShoweftGold100)
FIELDS(GoldenStageEvent)
METHODS(GoldenStageEvent, PlaySound)

namespace {

int MinuteOfDay(int64_t unixSeconds) {
  DateTime time = Utils::Time::ConvertTime(unixSeconds);
  // 21:30 becomes 21 * 60 + 30 = 1290.
  return time.Hour() * 60 + time.Minute();
}

}  // namespace

bool GoldenTime::IsWindowOpen(int start, int end, int now) {
  // A start later than the end means that the hours run past midnight. From 22:00 to 02:00 (1320
  // to 120), both 1380 and 60 are open, while 600 is closed. Equal ends are never open.
  return start > end ? (now > 0 && now < end) || now > start : now > start && now < end;
}

void GoldenTime::InitGoldTime() {
  const Kavrin::RoomInfo& room = GameRoomInfo::Instance().RoomInfo.ri;
  int start = MinuteOfDay(room.goldenStageStartDate), end = MinuteOfDay(room.goldenStageEndDate);
  TextOn->text = TextOff->text =
      Format("{0:D2}:{1:D2}~{2:D2}:{3:D2}", start / 60, start % 60, end / 60, end % 60);
  bool isOpen = IsWindowOpen(start, end, MinuteOfDay(Utils::Time::GetNowTimeFromServer()));
  SetShown(GTimeOn, isOpen);
  SetShown(GTimeOff, !isOpen);
}

void GoldenTime::InitGoldGage() {
  const Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  // A maximum below 1 gives an empty gauge and avoids dividing by zero.
  float fraction = me.goldenGageMax < 1
                       ? 0
                       : static_cast<float>(me.goldenGage) / static_cast<float>(me.goldenGageMax);
  if (fraction > 1) {  // the gauge has been filled before
    // Only the part since the last filling counts: 2.5 shows as 0.5. A whole number such as 2
    // would leave 0, so it is shown as full.
    fraction -= std::floor(fraction);
    if (fraction == 0) fraction = 1;
  }
  StartGage(fraction, 0);
  SetGoldRatio(fraction);
}

void GoldenTime::StartGage(float fraction, float seconds) {
  if (!GStartGage) return;
  // Only an animated fill brings up the bonus; the setup with 0 seconds does not.
  if (seconds > 0) ShowStageBonus();
  float fill = std::min(fraction, 1.f);
  // The particles rise to the top edge of the fill: at half of a height of 200 they stand at 100.
  Tween tweens[] = {
      Tween::Fill(GStartGage, fill, seconds),
      Tween::LocalMoveY(GStartGageEffect->object, fill * GStartGage->object->Size().y, seconds)};
  for (Tween& tween : tweens) {
    tween.SetEase(Ease::InOutQuart);
    // With no duration the tweens are finished now, so the gauge jumps to its value.
    if (seconds <= 0) tween.Complete();
  }
}

void GoldenTime::SetGoldRatio(float fraction) {
  // The cast cuts off decimals, so 0.999 reads 99%. Unlike the fill, the text is not capped at 1.
  GTextGoldRatio->text = std::to_string(static_cast<int>(fraction * 100)) + "%";
}

void GoldenTime::ShowStageBonus() {
  if (!GameRoomInfo::Instance().RoomInfo.ri.goldenStageActive || !GBonusPopup) return;
  TextBonus->text = "+100%";
  GBonusPopup->SetActive(true);
}

void GoldenTime::OnShowOrHideShowOrHide() {
  bShow = !bShow;
  GageShow(bShow, 0.3f);
}

void GoldenTime::GageShow(bool isShown, float seconds) {
  Tween::LocalMoveX(BtnGoldGage->object, isShown ? -43 : 11, seconds).SetEase(Ease::InOutQuart);
}

void GoldenTime::ShoweftGold(int64_t amount) {
  GoldText->text = LocalizeWapper::Format("TEXT_GT_POKERCHIPCOUNT", amount);
  SetShown(Eft_Gold, true);
}

void GoldenTime::ShoweftGold100() { SetShown(Eft_100Gage, true); }

void GoldenStageEvent::PlaySound(int soundId) {
  // The id from the clip must be the number of an SND value, as it is cast without a check.
  Managers::Sound().PlaySFX(static_cast<SND>(soundId));
}

}  // namespace client
