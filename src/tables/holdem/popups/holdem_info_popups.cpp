/*
 * Drives the emoticon and chat picker, the room's statistics with its last hands, and the chart of
 * hand ranks. Each popup opens and closes by playing a clip on its AniRoot, and whether it is open
 * is read from AniRoot itself. The first two also keep IsClose, which is set when closing begins
 * and reset on opening, so that clicks during the closing clip have no effect. The picker sends
 * its choice to the game server, while the other two only display what their caller hands them.
 */
#include "tables/holdem/popups/holdem_info_popups.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/ui/input_field.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/seats/holdem_hands.h"

namespace client {

using namespace holdem;

FIELDS(HoldemEmoticonPopup, AniRoot, EmoticonRoot, ChatRoot, EmoticonTapOn, ChatTapOn)
METHODS(HoldemEmoticonPopup, OnClickEmoticonTap, OnClickChatTap, OnClickEmoticon, OnClickChat,
        OnClickClose)
FIELDS(HoldemRoomInfoPopup, AniRoot, TxtRoomTitle, TxtPlayCount, TxtPlayerCount, TxtAveragePot,
       TxtMaxPot, TxtWinHandArr, WinHandArr1, WinHandArr2, WinHandArr3)
METHODS(HoldemRoomInfoPopup, OnClickClose)
FIELDS(HoldemJokboPopup, AniRoot, ImgFocusArr)
METHODS(HoldemJokboPopup, OnClickClosePopup)
FIELDS(HoldemInfoPopup)
METHODS(HoldemInfoPopup, OnClickInfoPoup)
FIELDS(ValueSettingUI, EmoticonShowTime, CardDistMoveTime, CardDistDelayTime, ChipThrowTime,
       GetChipMoveTime, HiddenShowTime, RoomOutDelayTime, ReslutDelayTime,
       BetweenOpenCardAndResultTime, OpenCardPlayTime)
METHODS(ValueSettingUI, OnButtonSave)

namespace {

// The time is counted in lengths of the clip: 0.5 is halfway, and from 1 on the clip has run to
// its end.
bool IsAtRest(const Ref<Animator>& animator) {
  return animator->CurrentState().normalizedTime >= 1;
}

std::string RoomTitle() {
  if (Room().roomType == GAMEROOM_TYPE_1VS1) return GetString("TEXT_POPUPHDRI_1V1");
  if (Room().roomType == GAMEROOM_TYPE_GOLD_FRIEND) return GetString("TEXT_POPUPHDRI_FRIEND");
  return LocalizeWapper::Format("TEXT_POPUPHDRI_MAXMEMBER", TableRoot().Data.HoldemSelectMaxUser);
}

// A fold is tested first, so a hand that was given up is worded as such whatever isWin says.
std::string ResultText(const Holdem::MiniGameResult& result) {
  return LocalizeWapper::Format(result.isFold  ? "TEXT_POPUPHDRI_R_GIVEUP"
                                : result.isWin ? "TEXT_POPUPHDRI_R_WIN"
                                               : "TEXT_POPUPHDRI_R_LOSE",
                                RankName(result.winJokbo));
}

}  // namespace

// --- emoticons ----------------------------------------------------------------------------------

void HoldemEmoticonPopup::OpenPopup() {
  if (IsShown(AniRoot)) return;
  IsClose = false;
  PlayFromStart(AniRoot, "HD_EmoticonPopup_In");
  // Each opening starts with the emoticons, whichever tab was left open before.
  SelectTab(false);
}

void HoldemEmoticonPopup::SelectTab(bool isChat) {
  SetShown(EmoticonRoot, !isChat);
  SetShown(EmoticonTapOn, !isChat);
  SetShown(ChatRoot, isChat);
  SetShown(ChatTapOn, isChat);
}

void HoldemEmoticonPopup::OnClickEmoticon(int emojiType) {
  // The popup stays visible during its closing clip, and a second tap in that time must not send
  // another emoticon. Chat phrases come through here too.
  if (IsClose) return;
  Holdem::HoldemEmoji_Req request;
  request.emojiType = static_cast<TEMOJI_TYPE>(emojiType);
  SendToGame(request);
  OnClickClose();
}

void HoldemEmoticonPopup::OnClickClose() {
  // The exchange returns the old value, so only the first call plays the clip and later ones do
  // not restart it.
  if (!std::exchange(IsClose, true)) PlayFromStart(AniRoot, "HD_EmoticonPopup_Disable");
}

// --- the room -----------------------------------------------------------------------------------

void HoldemRoomInfoPopup::OpenPopup(const Holdem::HoldemRoomProfileInRoom_Ans& answer) {
  if (IsShown(AniRoot)) return;
  IsClose = false;
  PlayFromStart(AniRoot, "HD_RoomInfo_In");
  SetInfo(answer.profile);
}

void HoldemRoomInfoPopup::SetInfo(const Holdem::RoomProfile& profile) {
  // The middle part is copied from the table's own label, which therefore has to be filled in
  // before the popup opens.
  TxtRoomTitle->text = RoomTitle() + " / " + TableRoot().TxtBBChip->text + " / NL";
  TxtPlayCount->text = std::to_string(profile.gameCount);
  TxtPlayerCount->text = std::to_string(profile.playUserCount);
  TxtAveragePot->text = MoneyText(static_cast<int64_t>(profile.potAverage));
  TxtMaxPot->text = MoneyText(static_cast<int64_t>(profile.potMax));

  const auto& results = profile.results;
  // With two results and three lines, the third line reads "-" and does not keep the text of an
  // earlier opening.
  for (size_t i = 0; i < TxtWinHandArr.size(); ++i)
    TxtWinHandArr[i]->text = i < results.size() ? ResultText(results[i]) : "-";
  for (size_t i = 0; const CardRow* row : {&WinHandArr1, &WinHandArr2, &WinHandArr3}) {
    HideAll(*row);
    // Zero for a hand that is missing, which leaves its row hidden; otherwise no more cards than
    // the row has pictures.
    size_t count = i < results.size() ? std::min(results[i].winCards.size(), row->size()) : 0;
    // A negative card stays hidden but keeps its place: 12, -1, 30 shows the first and third
    // pictures with a gap between them.
    for (size_t j = 0; j < count; ++j)
      if (int card = results[i].winCards[j]; card >= 0) {
        SetShown((*row)[j], true);
        (*row)[j]->Set(card);
      }
    ++i;
  }
}

void HoldemRoomInfoPopup::OnClickClose() {
  // Clicks are ignored until the opening clip has ended, and again once closing has begun.
  if (IsClose || !IsAtRest(AniRoot)) return;
  IsClose = true;
  PlayFromStart(AniRoot, "HD_RoomInfo_Disable");
}

void HoldemRoomInfoPopup::Describe(Description& out) {
  // Rows and result texts are paired by position, and the first row without a text ends the
  // description. Hidden cards are left out, since they may still hold the index of an earlier
  // hand.
  for (int i = 0; const CardRow* row : {&WinHandArr1, &WinHandArr2, &WinHandArr3}) {
    Ref<Text> result = ItemAt(TxtWinHandArr, i++);
    if (!result) return;
    std::string words = result->text;
    for (const Ref<SpriteSetter>& card : *row)
      if (IsShown(card)) words += " " + CardInWords(card->_index);
    out.Label(result, words);
  }
}

// --- the chart of hands -------------------------------------------------------------------------

void HoldemJokboPopup::OpenPopup(const Holdem::HandCardsInfo* hand) {
  // An open chart is not animated again; only its highlight changes. RefreshJokbo ignores a hidden
  // chart, so the clip is started first.
  if (!IsShown(AniRoot)) PlayFromStart(AniRoot, "HD_JokboPopup_In");
  RefreshJokbo(hand);
}

void HoldemJokboPopup::RefreshJokbo(const Holdem::HandCardsInfo* hand) {
  // The index -1 matches no picture, so without a hand nothing is highlighted.
  if (IsShown(AniRoot)) ShowOnly(ImgFocusArr, hand ? static_cast<int>(hand->jokbo) : -1);
}

void HoldemJokboPopup::OnClickClosePopup() {
  if (IsAtRest(AniRoot)) PlayFromStart(AniRoot, "HD_JokboPopup_Disable");
}

}  // namespace client
