#pragma once
// Words for a player in place of the names of objects that have no text of their own.

namespace client {

// From the texts (content/names.jsonc, or any key), for an object, a picture or a caption of that
// name. Empty: there are none; "-": its value says enough.
const std::string& GivenWords(std::string_view name);

// The given words, or else those that the name itself holds.
std::string ControlName(std::string_view name);

// --- made from the name

// Of a control: "OnClickClose" and "Button_Close" are "Close", "Box3" is "Box 3".
std::string NameInWords(std::string_view name);

// Of a number, without a unit that says nothing: "totalWinCoinsText" is "Total win".
std::string AmountInWords(std::string_view name);

// Of a screen: "PopupShop" is "Shop", "CommonBigWinPopup(Clone)" is "Big win", and
// "BlackjackGameSceneRoot" is "Blackjack".
std::string TitleInWords(std::string_view name);

}  // namespace client
