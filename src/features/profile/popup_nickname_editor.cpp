/*
 * Checks a nickname at each change of the field, sends it to the lobby and applies the accepted
 * name. FindRefusal picks the first reason against the text, and ValidateEditNickname turns it
 * into a coloured verdict and switches the buttons. Both buttons lead to Change, with a flag that
 * tells a purchase from a plain use. The ChangeNickname_Ans handler updates crystals, items and
 * the name without needing the popup, while Change shows the outcome and closes it.
 */
#include "features/profile/popup_nickname_editor.h"

#include "app/base/event.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/ui/input_field.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/shop/shop_datas.h"
#include "features/social/tb_item_info_list.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ChangeNickname_Req.h"
#include "startup/login_datas.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(PopupNicknameEditor, _txtTitle, _txtValid, _inputNickname, _btnUse, _btnUseAfterBuy,
       _imgPriceType, _txtPrice, _btnClose, _txtItemCount, _colorGreen, _colorRed)

namespace {

constexpr int kNicknameCategory = 700, kUsualNicknameItem = 5300;

// Falls back to a fixed id when the catalogue is absent or has no item of the nickname category,
// so counting and the search for an offer still have an id to work with.
int NicknameItemId() {
  const auto* item = PopupNicknameEditor::GetNickNameItem();
  return item ? item->ItemID : kUsualNicknameItem;
}

void ApplyNickname(const std::string& name) {
  MyInfo::Instance().SetNickName(name);
  Managers::Command().InvokeCommand(NickNameUpdateCommand());
}

}  // namespace

ON_LOBBY(ChangeNickname_Ans) {
  if (m->errorCode != 0) return;
  MyInfo& me = MyInfo::Instance();
  me.SetCrystal(m->crystal, m->crystal_purchase);
  me.RemoveItem(m->removeItem);
  if (m->removeItem.no != 0)  // 0: the name was bought
    std::erase_if(me.PeriodicItemBag,
                  [&](const auto& item) { return item.no == m->removeItem.no; });
  // An empty name is left to Change, which still has the name it sent.
  if (!m->nickName.empty()) ApplyNickname(m->nickName);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

Routine PopupNicknameEditor::Open(State state) {
  return Dialogs::ShowUntilGone<PopupNicknameEditor>(
      [state](auto& popup) { popup.SetState(state); });
}

const TB_ItemInfoList::TB_ItemInfo* PopupNicknameEditor::GetNickNameItem() {
  if (Ref<TB_ItemInfoList> catalogue = TB_ItemInfoList::Get())
    for (const auto& item : catalogue->Datas)
      if (item.MainCategoryID == kNicknameCategory) return &item;
  return nullptr;
}

int PopupNicknameEditor::GetNickNameItemCount() {
  return MyInfo::Instance().GetItemCount(NicknameItemId());
}

std::string PopupNicknameEditor::SubstringByByte(std::string_view str, int ByteLength,
                                                 std::string_view encoding) {
  // A limit of 16 bytes keeps 8 units, so a ninth is cut off. With other encodings the text comes
  // back whole.
  return encoding == "UNICODE" ? text::Substring(str, 0, ByteLength / 2) : std::string(str);
}

// Sets the title, the close button and the item count. Which of the two use buttons is shown also
// depends on the state, but changes only at the next Refresh.
void PopupNicknameEditor::SetState(State state) {
  _state = state;
  bool isEdit = state == State::Edit;
  _txtTitle->text =
      LocalizeWapper::GetString(isEdit ? "POPUP_CHANGENICKNAME_TITLE" : "TEXT_POPUPNN_CREATE_T");
  _btnClose->object->SetActive(isEdit);
  _txtItemCount->object->SetActive(isEdit);
}

void PopupNicknameEditor::OnStarted() {
  _btnUse->onClick.Add(this, &PopupNicknameEditor::OnBtnUseClicked);
  _btnUseAfterBuy->onClick.Add(this, &PopupNicknameEditor::OnBtnUseAfterBuyClicked);
  _btnClose->onClick.Add(this, &PopupNicknameEditor::OnClickClose);
  _inputNickname->onValueChanged.Add(this, [this](const std::string& typed) {
    // The shortened text is written back without a notification, since a normal write would raise
    // this same event again. It comes before the check, so the verdict is about the text that
    // remains.
    _inputNickname->SetTextWithoutNotify(SubstringByByte(typed, 16, "UNICODE"));
    ValidateEditNickname();
  });
  const auto& goods = Managers::Data().Shop().GoodsList();
  auto offer =
      std::ranges::find(goods, NicknameItemId(), [](const auto& each) { return each->mainItemID; });
  // If the shop does not offer the item, the price type and price keep the defaults of the fields.
  if (offer != goods.end()) {
    _priceType = (*offer)->priceType;
    _price = (*offer)->price;
  }
  Refresh();
}

void PopupNicknameEditor::Refresh() {
  _txtItemCount->text =
      LocalizeWapper::Format("NICK_NAME_EDITOR_UI_NICK_NAME_COUNT_FORMAT", GetNickNameItemCount());
  // One of the two buttons is shown at a time. In Edit with no item it is the buying one; with at
  // least one item, and always in Create, it is the plain one.
  _btnUse->object->SetActive(!MustBuy());
  _btnUseAfterBuy->object->SetActive(MustBuy());
  if (MustBuy()) {
    _imgPriceType->sprite =
        Managers::AssetBundle().GetSprite("VPX_Item_S", Format("Item_S_{0}", _priceType));
    _txtPrice->text = Utils::Money::GetMoneyMarkString(_price);
  }
  ValidateEditNickname();
}

std::string_view PopupNicknameEditor::FindRefusal() const {
  const MyInfo& me = MyInfo::Instance();
  const std::string& name = _inputNickname->GetText();
  // The order decides which message appears. The balance comes first: with a price of 5 and a
  // balance of 4, an empty field too shows the message about too little money.
  if (MustBuy() && me.GetCurrencyByPriceType(_priceType) < _price)
    return "TEXT_POPUPNN_CHANGE_ANS_E_NOT_ENOUGH_CRYSTAL";
  if (name.empty()) return "TEXT_CHANGENICKNAME_INFO_1";
  if (name.find(' ') != name.npos) return "TEXT_POPUPNN_WARNING_EXIST_SPACE";
  if (text::Length(name) < 2) return "TEXT_POPUPNN_WARNING_MINWORDS";
  if (text::Trim(name) == me.NickName()) return "TEXT_CHANGENICKNAME_INFO_3";
  // With false, the check also refuses characters other than ASCII digits, Latin letters and
  // Hangul syllables.
  if (Managers::ProhibitedWords().CheckProhibitedWords(name, false))
    return "TEXT_POPUPNN_WARNING_PROHIBITEDWORDS";
  return {};
}

bool PopupNicknameEditor::ValidateEditNickname() {
  std::string_view refusal = FindRefusal();
  bool isValid = refusal.empty();
  ShowVerdict(LocalizeWapper::GetString(isValid ? "TEXT_POPUPNN_WARNING_USEABLE" : refusal),
              isValid);
  _btnUse->interactable = _btnUseAfterBuy->interactable = isValid;
  return isValid;
}

void PopupNicknameEditor::ShowVerdict(std::string text, bool isGood) {
  _txtValid->text = std::move(text);
  _txtValid->color = isGood ? _colorGreen : _colorRed;
}

// Outlives the popup: what the server has charged must reach the balances.
Routine PopupNicknameEditor::Change(bool buys) {
  // The answer about a new player's name may have come after the editor had given it up.
  if (_state == State::Create && _inputNickname->GetText() == MyInfo::Instance().NickName())
    co_return OnClickClose();
  // Checked again at the click, because the balance or the own name may have changed since the
  // last typing. The case above has to come first: FindRefusal turns down a name equal to the
  // player's present one.
  if (!ValidateEditNickname()) co_return;
  ChangeNickname_Req request;
  request.nickName = _inputNickname->GetText();
  auto answer = co_await AskLobby(request);
  // Kept for the login data whatever the error code says, but not for a purchase.
  if (!buys) Managers::Data().Login().ChangeNickNameAns = answer;
  if (answer->errorCode == 0) {
    // The name must be applied before the dialog, whose text reads it from MyInfo.
    if (answer->nickName.empty()) ApplyNickname(request.nickName);  // not every server repeats it
    co_await Managers::Popup().OpenConfirmPopupWithOneBtn(
        LocalizeWapper::GetString("TEXT_POPUPNN_CHANGE_ANS_T"),
        LocalizeWapper::Format("TEXT_POPUPNN_CHANGE_ANS", MyInfo::Instance().NickName()));
  }
  // The popup may have gone during the waits above. The lines below use its widgets, those between
  // the request and here do not.
  if (IsDestroyed()) co_return;
  // A refusal leaves the popup open with a red verdict, so another name can be tried. For errors
  // other than a duplicate, the code is put into the text only after an attempt to buy.
  if (answer->errorCode == 0)
    OnClickClose();
  else if (answer->errorCode == static_cast<int>(ErrorCode::ErrorCode_DuplicatedNickname))
    ShowVerdict(LocalizeWapper::GetString("TEXT_POPUPNN_CHANGE_ANS_E1016"), false);
  else
    ShowVerdict(LocalizeWapper::Format("TEXT_POPUPNN_CHANGE_ANS_E_ETC",
                                       buys ? std::to_string(answer->errorCode) : ""),
                false);
}

bool PopupNicknameEditor::ProcessBackButton() {
  // In Create nothing is closed and the result is false, so a first nickname can't be skipped
  // through this method.
  if (_state == State::Edit) OnClickClose();
  return _state == State::Edit;
}

}  // namespace client
