/*
 * Translates between the player's options as fields and the texts inside MyOption. LoadExOption
 * unpacks the texts and starts the comparison with the platform's consents; SaveExOption packs the
 * fields again and sends the whole record to the lobby server. Both directions share the table
 * kStoredOrders for the button orders, and must agree on the position of each piece in etcOption.
 * The list of usable buttons has to be filled before any order is loaded, because it filters them.
 */
#include "app/data/settings_datas.h"

#include "app/base/held.h"
#include "app/data/config.h"
#include "app/device/build.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/core/screen.h"
#include "engine/text/text.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/auth_types.h"
#include "platform_sdk/result.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/Lobby/ClientOption_Req.h"
#include "protocol/Kavrin/RENDER_MODE.h"
#include "protocol/Kavrin/SCREEN_FIX_MODE.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(SettingsDatas)

namespace {

// Where a game's button order is kept, and what stands in for one that is too short.
struct StoredOrder {
  // Member pointers, so that one loop can serve all the games: the list to fill, the text to read,
  // and the method that filters each button.
  SettingsDatas::Buttons SettingsDatas::* order;
  std::string ClientOptionModel::* stored;
  void (SettingsDatas::*add)(BETBUTTON_INDEX);
  std::string_view standard;
};
constexpr std::string_view kPokerOrder = "0|1|4|5|7|8";  // check, basic, half, full, call, die
constexpr std::string_view kHoldemOrder = "1|4|7|5|8";   // basic, half, call, full, die
// A game added here is both loaded and saved, since LoadButtonOrders and SaveExOption walk this
// table.
constexpr StoredOrder kStoredOrders[] = {
    {&SettingsDatas::BetButtonOrderBaduki, &ClientOptionModel::badukiButtonList,
     &SettingsDatas::AddBtnInfoBaduki, kPokerOrder},
    {&SettingsDatas::BetButtonOrderSPoker, &ClientOptionModel::pokerButtonList,
     &SettingsDatas::AddBtnInfoSPoker, kPokerOrder},
    {&SettingsDatas::BetButtonOrderNPoker, &ClientOptionModel::newpokerButtonList,
     &SettingsDatas::AddBtnInfoNPoker, kPokerOrder},
    {&SettingsDatas::BetButtonOrderHoldem, &ClientOptionModel::holdemButtonList,
     &SettingsDatas::AddBtnInfoHD, kHoldemOrder}};

}  // namespace

// Sets the default buttons, which a run that starts in a table's scene needs too.
void SettingsDatas::OnCreated() {
  // Must come before LoadButtonOrders: with an empty listUsingBetBtn, AddIfUsed would drop every
  // button.
  MakeUsingBetBtn();
  MakeUsingBetBtnInludeMax();
  LoadButtonOrders();
}

// Only membership counts for AddIfUsed; the sequence here does not set the order on the table.
void SettingsDatas::MakeUsingBetBtn() {
  listUsingBetBtn = {BETBUTTON_CHECK, BETBUTTON_BASIC, BETBUTTON_HALF,
                     BETBUTTON_CALL,  BETBUTTON_DIE,   BETBUTTON_FULL};
}

// Has MAX in place of FULL. AddIfUsed does not consult this list, so it has no influence on the
// loaded orders.
void SettingsDatas::MakeUsingBetBtnInludeMax() {
  listUsingBetBtnIncludeMax = {BETBUTTON_DIE,   BETBUTTON_BASIC, BETBUTTON_MAX,
                               BETBUTTON_CHECK, BETBUTTON_CALL,  BETBUTTON_HALF};
}

void SettingsDatas::AddIfUsed(Buttons& order, BETBUTTON_INDEX button) const {
  if (std::ranges::count(listUsingBetBtn, button) > 0) order.push_back(button);
}

// Does not look at listUsingBetBtn: everything but CHECK is taken.
void SettingsDatas::AddBtnInfoHD(BETBUTTON_INDEX button) {
  if (button != BETBUTTON_CHECK) BetButtonOrderHoldem.push_back(button);
}

// The consents are brought into line in the background; the options are usable on return, before
// the platform has answered.
void SettingsDatas::LoadExOption() {
  LoadEtcOption();
  LoadButtonOrders();
  Forget(SynchronizeConsents());
}

// A piece that is missing or damaged leaves its value as it is.
void SettingsDatas::LoadEtcOption() {
  // The positions are those that SaveExOption writes: 1 tutorial, 2 render mode, 3 fix mode, 4 and
  // 5 the chat switches.
  std::vector<std::string> pieces = text::Split(MyOption.etcOption, "/");
  // Unlike the other values, this one falls back to "F" when its piece is missing.
  ShowTutorial = pieces.size() >= 2 ? pieces[1] : "F";
  // Pads a short text with empty pieces, so the indexes below stay in range.
  pieces.resize(6);
  if (auto mode = text::Parse<int>(pieces[2]))
    ScreenRenderMode = RENDER_MODE(*mode);
  else if (Utils::Platform::IsStandalonePlatform)
    ScreenRenderMode = RENDER_MODE::MODE_HIGH;

  Vec2 screen = Screen::Current().Size();
  float aspect = screen.x / screen.y, designed = Managers::Data().Config().Screen_Rate();
  // The saved fix mode counts only on a screen of exactly the designed shape. Otherwise the shape
  // decides: with a design rate of 1.78, a screen of 2400 by 1080 (2.22) gets MODE_HEIGHT, and one
  // of 1024 by 768 (1.33) gets MODE_WIDTH.
  if (aspect != designed)
    ScreenFixMode = aspect > designed ? SCREEN_FIX_MODE::MODE_HEIGHT : SCREEN_FIX_MODE::MODE_WIDTH;
  else if (auto mode = text::Parse<int>(pieces[3]))
    ScreenFixMode = SCREEN_FIX_MODE(*mode);

  ShowLobbyChatFC = text::Parse<bool>(pieces[4]).value_or(ShowLobbyChatFC);
  ShowLobbyChatSC = text::Parse<bool>(pieces[5]).value_or(ShowLobbyChatSC);
}

void SettingsDatas::LoadButtonOrders() {
  // An empty piece, as a trailing "|" may leave, is no damage; the loop below skips it.
  auto isDamaged = [](const std::string& piece) {
    return !piece.empty() && !text::Parse<int>(piece);
  };
  for (const StoredOrder& game : kStoredOrders) {
    std::vector<std::string> pieces = text::Split(MyOption.*game.stored, "|");
    std::vector<std::string> standard = text::Split(game.standard, "|");
    // One unreadable piece or too few of them discards the whole saved order, as the rest could
    // not be trusted to be in place.
    if (pieces.size() < standard.size() || std::ranges::any_of(pieces, isDamaged))
      pieces = standard;
    Buttons& order = this->*game.order;
    // Loading runs more than once, in OnCreated and again in LoadExOption, and the add methods
    // only append.
    order.clear();
    for (const std::string& piece : pieces)
      if (auto button = text::Parse<int>(piece)) (this->*game.add)(BETBUTTON_INDEX(*button));
    // An older client may have saved others, which are no longer used, in their place.
    for (const std::string& piece : standard)
      if (const BETBUTTON_INDEX button{*text::Parse<int>(piece)};
          !std::ranges::count(order, button))
        (this->*game.add)(button);
  }
}

// The lobby server's record wins over what the platform holds.
Routine SettingsDatas::SynchronizeConsents() {
  using enum vyrex::TermsType;
  // May yield nothing. Then held stays empty and each consent counts as not given.
  Held<vyrex::TermsResult> terms = co_await Managers::VyrexPush().GetTermsInfoAll();
  std::map<vyrex::TermsType, bool> held, wanted;
  if (terms) held = terms->GetTermsInfo();
  // Built after the wait, so it takes MyOption as it is by then.
  wanted = {{pushAgreement, MyOption.push},
            {gamePushAgreement, MyOption.inviteFriendlyGame},
            {nightPushAgreement, MyOption.pushNight},
            {smsAgreement, MyOption.SMS}};
  // A consent that the platform does not list reads as false through held[], so only a wanted one
  // that is missing causes an update. One difference sends all four.
  if (std::ranges::any_of(wanted,
                          [&](auto consent) { return held[consent.first] != consent.second; }))
    co_await Managers::VyrexPush().UpdateTermsInfo(wanted);
}

void SettingsDatas::SaveExOption() {
  auto word = [](bool value) { return value ? "True" : "False"; };
  // The texts joined here must not contain "/", or the later pieces would shift when LoadEtcOption
  // splits them.
  MyOption.etcOption = text::Join(
      {TempSaveBetButtonInfo, ShowTutorial, std::to_string(static_cast<int>(ScreenRenderMode)),
       std::to_string(static_cast<int>(ScreenFixMode)), word(ShowLobbyChatFC),
       word(ShowLobbyChatSC)},
      "/");
  for (const StoredOrder& game : kStoredOrders) {
    std::vector<std::string> pieces;
    for (BETBUTTON_INDEX button : this->*game.order)
      pieces.push_back(std::to_string(static_cast<int>(button)));
    // An empty order leaves the stored text as it was instead of erasing it.
    if (!pieces.empty()) MyOption.*game.stored = text::Join(pieces, "|");
  }
  // Sent only after the packing above, since the request carries a copy of MyOption.
  ClientOption_Req request;
  request.isSave = true;
  request.option = MyOption;
  Managers::LobbyNetwork().LobbySend(request);
}

}  // namespace client
