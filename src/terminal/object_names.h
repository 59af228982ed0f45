#pragma once
// Words for a player, made from the names of objects that have no text of their own.
#include <string>
#include <string_view>

namespace client {

// Of a control or a number: "OnClickClose" and "Button_Close" are "Close", "betAmountText" is
// "Bet amount".
std::string NameInWords(std::string_view name);

// Of a screen: "PopupShop" is "Shop", "CommonBigWinPopup(Clone)" is "Big win", and
// "BlackjackGameSceneRoot" is "Blackjack".
std::string TitleInWords(std::string_view name);

}  // namespace client
