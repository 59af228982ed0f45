#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct CasinoBanish_Param : Popup_Param {
  int banishSeat = -1;
  std::string playerId;  // who sits there
};

// Asks whether to send a player out of a Blackjack or Baccarat room.
class CasinoBanishPopup : public PopupBase {
  COMPONENT(CasinoBanishPopup, PopupBase)
 public:
  int banishSeat = -1;
  std::string playerId;

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  void OnButtonOk();

 protected:
  virtual std::string PlayerAt(int seat) const = 0;  // his id; empty: the seat is free
};

class Popup_Bct_Banish : public CasinoBanishPopup {
  COMPONENT(Popup_Bct_Banish, CasinoBanishPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_Bct_Banish";
  static void CreatePopup(std::shared_ptr<CasinoBanish_Param> param);

 protected:
  std::string PlayerAt(int seat) const override;
};

class Popup_BJ_Banish : public CasinoBanishPopup {
  COMPONENT(Popup_BJ_Banish, CasinoBanishPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_BJ_Banish";
  static void CreatePopup(std::shared_ptr<CasinoBanish_Param> param);

 protected:
  std::string PlayerAt(int seat) const override;
};

}  // namespace client
