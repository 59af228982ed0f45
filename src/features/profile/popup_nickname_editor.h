#pragma once

#include "app/base/command.h"
#include "app/popups/popup_base.h"
#include "app/texts/format.h"
#include "features/social/tb_item_info_list.h"

namespace client {

struct NickNameUpdateCommand : Command {};

// Where the player chooses a first nickname, or changes it for an item or for that item's price.
class PopupNicknameEditor : public PopupBase {
  COMPONENT(PopupNicknameEditor, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupNicknameEditor";
  enum class State : int { Create, Edit };

  Ref<Text> _txtTitle, _txtValid;
  Ref<InputField> _inputNickname;
  Ref<Button> _btnUse, _btnUseAfterBuy;
  Ref<Image> _imgPriceType;
  Ref<Text> _txtPrice;
  Ref<Button> _btnClose;
  Ref<Text> _txtItemCount;
  Color _colorGreen = Utils::Color::StrToColor("#33d37e"),
        _colorRed = Utils::Color::StrToColor("#F54189");

  static Routine Open(State state);  // ends when it has closed
  void SetState(State state);
  void Refresh();
  bool ValidateEditNickname();
  // Only the encoding "UNICODE" cuts: two bytes for each UTF-16 unit.
  static std::string SubstringByByte(std::string_view str, int ByteLength,
                                     std::string_view encoding);
  static const TB_ItemInfoList::TB_ItemInfo* GetNickNameItem();  // null: not in the catalogue
  static int GetNickNameItemCount();
  void OnBtnUseClicked() { Forget(Change(false)); }
  void OnBtnUseAfterBuyClicked() { Forget(Change(true)); }
  bool ProcessBackButton() override;

 protected:
  void OnStarted() override;

 private:
  bool MustBuy() const { return _state == State::Edit && GetNickNameItemCount() < 1; }
  std::string_view FindRefusal() const;  // the key of its text; empty: none
  void ShowVerdict(std::string text, bool isGood);
  Routine Change(bool buys);

  State _state = State::Create;
  int _priceType = 3;  // crystals
  int64_t _price = 5;
};

}  // namespace client
