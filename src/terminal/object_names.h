#pragma once
// Words for a player, made from the names of objects that have no text of their own.

namespace client {

// Of a control: "OnClickClose" and "Button_Close" are "Close", "Box3" is "Box 3".
std::string NameInWords(std::string_view name);

// Of a number, without a unit that says nothing: "totalWinCoinsText" is "Total win".
std::string AmountInWords(std::string_view name);

// Of a screen: "PopupShop" is "Shop", "CommonBigWinPopup(Clone)" is "Big win", and
// "BlackjackGameSceneRoot" is "Blackjack".
std::string TitleInWords(std::string_view name);

}  // namespace client
