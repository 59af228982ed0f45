/*
 * Plays through the player's profile, settings, nickname and related popups against a practice
 * server. The tests open a popup, press its controls, let the app run so that answers arrive, and
 * compare the widgets with the client's account data or the server's record. The server can be
 * told to refuse a request or leave it unanswered, which shows what the client keeps on failure.
 * Tests about a restart start the app twice on one data folder.
 */
#include "app/base/event.h"
#include "app/data/game_code.h"
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "engine/content/assets.h"
#include "engine/io/files.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/loop_list_view.h"
#include "features/profile/equipment/avatar_selector_view.h"
#include "features/profile/equipment/card_deck_profile_view.h"
#include "features/profile/equipment/frame_profile_view.h"
#include "features/profile/equipment/popup_change_avatar.h"
#include "features/profile/popup_more_details.h"
#include "features/profile/popup_nickname_editor.h"
#include "features/profile/popup_profile.h"
#include "features/profile/settings/popup_settings.h"
#include "features/profile/tabs/basic_profile_view.h"
#include "features/profile/tabs/currency_profile_view.h"
#include "features/profile/tabs/record_profile_view.h"
#include "features/security/popup_gold_bank.h"
#include "features/security/popup_third_password.h"
#include "features/security/safe/popup_safe_deposit.h"
#include "features/support/feature_app.h"
#include "monkey.h"
#include "practice/missions/activity.h"
#include "practice/profile/profiles.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/LevelRewardData.h"
#include "protocol/Kavrin/REWARDTYPE.h"
#include "protocol/Kavrin/SCREEN_FIX_MODE.h"

namespace client {

using namespace Kavrin;

namespace {

TEST(OwnProfile, ChoicesHoldAfterARestartAndAtATable) {
  // A random number in the name keeps the data of another run out of this one.
  std::string folder = testing::TempDir() + "profile-" + std::to_string(std::random_device()());
  {
    // The block ends this app before the next one opens the same folder.
    FeatureApp run(folder);
    PopupProfile::Open(PopupProfile::CategoryType::Basic);
    run.app.Run(2);
    run.app.Press(
        run.Find<AvatarSelectorView>()->_listView->GetShownItem(1)->GetComponent<Button>());
    run.Play({"expect Your avatar has changed", "press Frames", "press Iron FyxCoin frame",
              "press Card decks", "press Use", "press Close"});
    PopupSettings::Open(PopupSettings::CategoryType::Basic);
    run.Play({"press Music", "press Bet buttons", "press Call", "press Bet", "press Close"});
  }
  // The choices now have to come from what was saved: avatar, frame and deck in the account, music
  // and button order in the options.
  FeatureApp run(folder);
  const auto& account = run.Me().userInfo_client;
  EXPECT_EQ(std::tuple(account.curAvatarItemGroupCode, account.curFrameItemGroupCode,
                       account.curCardDeckItemGroupCode),
            std::tuple(1502, 6001, 2501));
  const SettingsDatas& settings = Managers::Data().Settings();
  EXPECT_FALSE(settings.MyOption.sound);
  EXPECT_EQ(settings.MyOption.badukiButtonList, "0|7|4|5|1|8");
  EXPECT_EQ(settings.BetButtonOrderBaduki.at(1), BETBUTTON_INDEX::BETBUTTON_CALL);

  run.app.Run(10);
  run.Play({"press FyxCoin games", "wait 3", "press Badugi", "expect Semi-pro", "press Semi-pro",
            "expect Start within 30", "press Start", "expect your turn within 30"});
  // Full has to stand before Bet in the description of the screen, which shows that the table
  // follows the chosen order.
  std::string table = run.app.ScreenInWords();
  size_t ante = table.find("] Bet ");
  ASSERT_NE(ante, table.npos) << table;
  EXPECT_LT(table.find("] Full "), ante) << table;
  // Sprite names contain the item codes, so the three choices can be found among the pictures at
  // the table.
  std::string pictures;
  for (const Ref<Image>& image : World::Current().FindComponents<Image>())
    if (image->IsActive() && image->sprite) pictures += image->sprite->name + " ";
  for (const char* picture : {"Avatar_Square_M_1502", "_6001", "Carddeck_B_2501"})
    EXPECT_NE(pictures.find(picture), pictures.npos) << picture << " in " << pictures;
  files::Delete(folder);
}

TEST(OwnProfile, AFrameThatRunsOutGivesWayToOneThatLasts) {
  FeatureApp run;
  // Lets the frame run out 8 seconds from now: time enough to put it on, and over by the end of
  // the 10 seconds below.
  for (auto& item : run.Me().PeriodicItemBag)
    if (item.itemID == 6021)
      item.endUsedDate = practice::DateText(Utils::Time::GetNowTimeFromServer() + 8);
  PopupProfile::Open(PopupProfile::CategoryType::Frame);
  run.Play({"press Christmas frame 1"});
  EXPECT_EQ(run.Me().userInfo_client.curFrameItemGroupCode, 6021);
  run.app.Run(10);
  EXPECT_EQ(run.Player().account.curFrameItemGroupCode, 6001);
  auto row = run.Find<FrameProfileView>()->FindItemData(6021);
  ASSERT_TRUE(row) << "it is listed like any other that he doesn't have";
  // The row stays in the list but has no end date any more, since the item is no longer owned.
  EXPECT_FALSE(row->HasEnd());
}

TEST(OwnProfile, WhatIsWornStaysWhenAnotherHasRunOut) {
  FeatureApp run;
  const int worn = run.Me().userInfo_client.curAvatarItemGroupCode;
  PopupProfile::Open(PopupProfile::CategoryType::Basic);
  run.app.Run(2);
  Ref<AvatarSelectorView> avatars = run.Find<AvatarSelectorView>();
  run.app.Press(avatars->_listView->GetShownItem(1)->GetComponent<Button>());
  run.app.Run(2);
  const int chosen = run.Me().userInfo_client.curAvatarItemGroupCode;
  ASSERT_NE(chosen, worn);
  // Takes the other avatars out of the bag but leaves the rest. With 1502 chosen, 1502 / 100 is
  // 15, so a 1503 would go while a deck 2501, of group 25, would stay.
  std::erase_if(run.Me().PeriodicItemBag, [&](const auto& item) {
    return item.itemID != chosen && item.itemID != worn && item.itemID / 100 == chosen / 100;
  });
  // The third row stands for an avatar that is gone from the bag by now, so the press brings a
  // notice and no change.
  run.app.Press(avatars->_listView->GetShownItem(2)->GetComponent<Button>());
  run.Play({"press OK"});
  run.app.Run(1);
  EXPECT_EQ(run.Me().userInfo_client.curAvatarItemGroupCode, chosen);
}

TEST(OwnProfile, SettingsAreSavedAlsoBySigningOut) {
  FeatureApp run;
  // The server's record is held from before, since nobody is signed in when it is read.
  const practice::Player& player = run.Player();
  PopupSettings::Open(PopupSettings::CategoryType::Basic);
  // The popup isn't closed before, so signing out itself has to save the options.
  run.Play({"press Music", "press Account", "press Sign out", "press Sign out"});
  EXPECT_TRUE(run.Reaches("Scene_Login"));
  EXPECT_FALSE(practice::Profiles::Current().Of(player).option.sound);
}

TEST(OwnProfile, ASwitchWithoutAnAnswerGoesBack) {
  FeatureApp run;
  PopupSettings::Open(PopupSettings::CategoryType::Basic);
  run.Play({"press Account"});
  const std::string before = run.app.ScreenInWords();
  run.op.nextMishap = {.request = "MoveGameMoneyStateChange_Req", .isSilent = true};
  run.Play(
      {"press Allow money exchange", "expect The server does not answer within 20", "press OK"});
  EXPECT_EQ(run.app.ScreenInWords(), before);
}

TEST(OwnProfile, ARefusedTabStaysEmptyUntilBalancesChange) {
  FeatureApp run;
  // The mishap meets one request, so the one that the event below sets off gets a proper answer.
  run.op.nextMishap = {.request = "MyProfileMoney_Req", .errorCode = 7};
  PopupProfile::Open(PopupProfile::CategoryType::Currency);
  run.app.Run(2);
  Ref<CurrencyProfileView> balances = run.Find<CurrencyProfileView>();
  EXPECT_FALSE(balances->_goContainer->IsActive());
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  run.app.Run(1);
  EXPECT_TRUE(balances->_goContainer->IsActive());
}

TEST(OwnProfile, InsuranceAndFreeChargesAreThoseOfTheShop) {
  FeatureApp run;
  practice::Customer& customer = practice::Shop::Current().Of(run.Player());
  customer.insuredMoney = 7'000'000;
  // One chip charge used leaves 2, while the FyxCoin count stays at 3, so the two must not be
  // mixed up.
  customer.chipChargesUsed = 1;
  PopupProfile::Open(PopupProfile::CategoryType::Currency);
  EXPECT_TRUE(run.Shows("Standard (FyxCoins)"));
  const CurrencyProfileView& view = *run.Find<CurrencyProfileView>();
  EXPECT_EQ(view._txtFyxcoinInsurance->text, "7M");
  EXPECT_EQ(view._txtFyxcoinFreeChargeCount->text, "3 left");
  EXPECT_EQ(view._txtPokerchipFreeChargeCount->text, "2 left");
}

TEST(OwnProfile, WhatTheServerDoesNotTellOrTheClientDoesNotKnowStaysEmpty) {
  FeatureApp run;
  PopupProfile::Open(PopupProfile::CategoryType::Basic);
  run.app.Run(2);
  PlayerInfoLevelRewardItem& reward = *run.Find<PlayerInfoLevelRewardItem>();
  LevelRewardData data;
  data.type = REWARDTYPE::REWARDTYPE_MONEY;
  data.amount = 5;
  // An amount follows the words "The next level brings:". The text set below replaces the whole
  // sentence, so those words have to go.
  reward.SetData(data);
  EXPECT_EQ(reward._txtReward->text, "5");
  EXPECT_TRUE(run.app.Shows("The next level brings: 5")) << run.app.ScreenInWords();
  reward.SetText("This is the highest level");
  EXPECT_TRUE(run.app.Shows("This is the highest level"));
  EXPECT_FALSE(run.app.Shows("brings: This"));
  // The client knows no item with this number, so neither text nor picture of the reward before
  // may remain.
  data.type = REWARDTYPE::REWARDTYPE_ITEM;
  data.itemID = 999'999;
  reward.SetData(data);
  EXPECT_EQ(reward._txtReward->text, "");
  EXPECT_FALSE(reward._imgReward->IsActive());

  Managers::Popup().CloseAllPopup();
  // The popup opens although its request is refused; just the online count is missing.
  run.op.nextMishap = {.request = "SeeMoreMenu_Req", .errorCode = 7};
  PopupMoreDetails::Open();
  EXPECT_TRUE(run.Shows("Friends and messages"));
  EXPECT_FALSE(run.app.Shows("online")) << run.app.ScreenInWords();
}

TEST(OwnProfile, AnExchangeWithoutAnAnswerIsNoSuccess) {
  FeatureApp run;
  // Code 0 goes with silence and ends in a time-out, 1108 with a refusal; each has its own
  // message.
  for (int code : {0, 1108}) {
    run.op.nextMishap = {.request = "MoveGameMoney_Req", .errorCode = code, .isSilent = code == 0};
    PopupMoreDetails::Open();
    run.Play({"press Exchange with the PC games", "press Exchange",
              code == 0 ? "expect The server does not answer within 20"
                        : "expect The exchange has failed within 20",
              "press OK"});
  }
}

TEST(OwnProfile, AReceivedDeckCanBeUsedAtOnceAndGivesWayAfterARestart) {
  std::string folder = testing::TempDir() + "profile-" + std::to_string(std::random_device()());
  {
    FeatureApp run(folder);
    auto& gifts = practice::Community::Current().Of(run.Player()).gifts;
    // Leaves the gifts whose codes are like those of card decks, as 2501 / 1000 = 2, so that the
    // first one to receive is a deck.
    std::erase_if(gifts, [](const auto& gift) { return gift.model.rewardId / 1000 != 2; });
    int deck = static_cast<int>(gifts.at(0).model.rewardId);
    run.Play({"press Storage box", "press Receive"});
    run.app.Run(5);
    Managers::Popup().CloseAllPopup();
    PopupProfile::Open(PopupProfile::CategoryType::CardDeck);
    run.app.Run(1);
    Ref<CardDeckProfileView> decks = run.Find<CardDeckProfileView>();
    // The new deck has to be listed without a restart, as its row is pressed next.
    ASSERT_TRUE(decks->FindItemData(deck));
    decks->OnItemClicked(3);
    run.app.Run(1);
    EXPECT_EQ(run.Player().account.curCardDeckItemGroupCode, deck);
    run.op.nextMishap = {.request = "ChangeItem_Req", .errorCode = 15};  // "already in use"
    decks->OnItemClicked(0);
    run.app.Run(1);
    // Despite the refusal the client goes over to 2500, because the code says that this deck is
    // worn already.
    EXPECT_EQ(run.Me().userInfo_client.curCardDeckItemGroupCode, 2500);
  }
  FeatureApp run(folder);
  EXPECT_EQ(run.Me().userInfo_client.curCardDeckItemGroupCode, 2500);
  files::Delete(folder);
}

TEST(OwnProfile, EachRecordHasItsOwnFiguresAndGameCode) {
  using enum RecordProfileView::OptionType;
  FeatureApp run;
  PopupProfile::Open(PopupProfile::CategoryType::Record);
  run.app.Run(2);
  Ref<RecordProfileView> view = run.Find<RecordProfileView>();
  // Each row gives the game in the dropdown, the tab, the expected code, how many figures the
  // totals show and whether there is a loss limit button. Baccarat stands twice, since its second
  // tab shows 3 figures instead of 2 under the same code 2001.
  const struct {
    RecordProfileView::OptionType game;
    int tab, gameCode, figures;
    bool hasLossLimit;
  } cases[] = {
      {Baccarat, 0, 2001, 2, false}, {Baccarat, 1, 2001, 3, false}, {Blackjack, 0, 2002, 3, false},
      {Taisai, 0, 2003, 3, false},   {Baduki, 0, 1002, 2, true},    {SPoker, 0, 1001, 2, true},
      {NPoker, 0, 1003, 2, true},    {Holdem, 1, 1008, 1, false},   {Slot, 0, 2004, 2, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.gameCode);
    view->_dropdown->SetValue(static_cast<int>(each.game));
    // Tab 0 isn't set, so those rows rely on the tab that choosing a game leaves open.
    if (each.tab != 0) view->_tabGroup->SetTabIndex(each.tab);
    EXPECT_EQ(view->_todayRecordView->GameCode, each.gameCode);
    EXPECT_EQ(view->_todayRecordView->_btnLossLimit->IsActive(), each.hasLossLimit);
    EXPECT_EQ(std::ranges::count_if(view->_totalRecordView->_txtEtc,
                                    [](const auto& value) { return value->IsActive(); }),
              each.figures);
  }
}

TEST(OwnProfile, TheRecordTellsWhatTheGamesHaveBrought) {
  FeatureApp run;
  practice::Player& player = run.Player();
  // Two gains above 0 are won and -2,000 is lost. The highest prize is 5,000 and the profit 5,000
  // + 0 - 2,000 + 3,000 = 6,000.
  for (int64_t gain : {5'000, 0, -2'000, 3'000})
    practice::NoteRound(player, {.gameCode = GAME_CODE_BLACKJACK, .bet = 1'000, .gain = gain});
  // The win noted next is no round of its own: the count stays at 1, the highest prize is 8,000
  // and the profit -1,000 + 8,000 = 7,000.
  practice::NoteRound(player, {.gameCode = GAME_CODE_SLOT, .bet = 1'000, .gain = -1'000});
  practice::NoteSlotWin(player, 8'000);

  // Today's rounds, highest prize and profit; then the rounds and the highest prize of all time.
  auto figures = [&](RecordProfileView::OptionType game) {
    // Opened anew for each call, so that the figures are up to date after the clock has moved.
    PopupProfile::Open(PopupProfile::CategoryType::Record);
    run.app.Run(2);
    Ref<RecordProfileView> view = run.Find<RecordProfileView>();
    view->_dropdown->SetValue(static_cast<int>(game));
    run.app.Run(2);
    const TodayRecordView& today = *view->_todayRecordView;
    const TotalRecordView& total = *view->_totalRecordView;
    auto rounds = [&](const RecordPanel& panel) {
      // Slots have a plain count of rounds where the other games tell won and lost.
      return game == RecordProfileView::OptionType::Slot
                 ? panel._countRecordView->_txtCount->text
                 : panel._progressRecordView->_txtWinLoss->text;
    };
    std::vector<std::string> texts{rounds(today), today._txtHighestPrize->text,
                                   today._txtProfit->text, rounds(total),
                                   total._txtEtc.at(0)->text};
    Managers::Popup().CloseAllPopup();
    run.app.Run(1);
    return text::Join(texts, "; ");
  };
  using enum RecordProfileView::OptionType;
  EXPECT_EQ(figures(Blackjack), "2 won, 1 lost; 5K; 6K; 2 won, 1 lost; 5K") << "a tie is neither";
  EXPECT_EQ(figures(Slot), "1 times; 8K; 7K; 1 times; 8K");
  // A day later today's figures start at 0, while those of all time stay.
  Clock::ShiftWall(24 * 3600);
  EXPECT_EQ(figures(Blackjack), "0 won, 0 lost; 0; 0; 2 won, 1 lost; 5K");
}

TEST(OwnProfile, ANicknameBoughtInAClosedEditorIsStillPaidOnce) {
  FeatureApp run;
  int crystals = run.Me().Crystal();
  Forget(PopupNicknameEditor::Open(PopupNicknameEditor::State::Edit));
  // Haneul is taken, and trying it costs nothing. The name typed next has nine syllables, of which
  // eight are kept.
  run.Play({"type _inputNickname Haneul", "press Buy and use", "expect Somebody has that nickname",
            "type _inputNickname 가나다라마바사아자"});
  Ref<Button> buy = run.Find<PopupNicknameEditor>()->_btnUseAfterBuy;
  run.app.Press(buy);
  // The locked button keeps a second press from paying again while the answer is under way.
  EXPECT_FALSE(CanPress(buy));
  // The editor goes before its answer comes, yet the name and the price of 5 crystals must reach
  // the account.
  Managers::Popup().CloseAllPopup();
  run.app.Run(2);
  EXPECT_EQ(run.Me().NickName(), "가나다라마바사아");
  EXPECT_EQ(run.Me().Crystal(), crystals - 5);

  // So does one whose answer comes too late.
  Forget(PopupNicknameEditor::Open(PopupNicknameEditor::State::Edit));
  run.Play({"type _inputNickname Haru"});
  // The answer takes longer than the client waits, so the time-out comes first and the late answer
  // still has to be booked.
  run.op.latency = 16;
  run.app.Press(run.Find<PopupNicknameEditor>()->_btnUseAfterBuy);
  run.app.Run(18);
  EXPECT_TRUE(run.app.TookError("timed out"));
  EXPECT_EQ(run.Me().NickName(), "Haru");
  EXPECT_EQ(run.Me().Crystal(), crystals - 10);
}

TEST(OwnProfile, DamagedOptionsFallBackOneByOne) {
  using enum BETBUTTON_INDEX;
  TestApp app;
  SettingsDatas& settings = Managers::Data().Settings();
  settings.MyOption.etcOption = "/T/x/2/False/maybe";
  // This list has five entries where the one saved in the first test has six; the order that
  // results must still begin with Check.
  settings.MyOption.badukiButtonList = "8|7|5|4|1";
  settings.MyOption.pokerButtonList = "9|8|2|7|1|0";
  settings.MyOption.holdemButtonList = "1|x|7|5|8";
  settings.LoadExOption();
  EXPECT_EQ(settings.ScreenFixMode, SCREEN_FIX_MODE::MODE_BOTH);
  EXPECT_FALSE(settings.ShowLobbyChatFC);
  EXPECT_TRUE(settings.ShowLobbyChatSC);
  EXPECT_EQ(settings.BetButtonOrderBaduki.front(), BETBUTTON_CHECK);
  EXPECT_EQ(settings.BetButtonOrderSPoker,
            (std::vector{BETBUTTON_DIE, BETBUTTON_CALL, BETBUTTON_BASIC, BETBUTTON_CHECK,
                         BETBUTTON_HALF, BETBUTTON_FULL}))
      << "no button is lost";
  // The x must not cost a button: all five places are filled.
  EXPECT_EQ(settings.BetButtonOrderHoldem.size(), 5u);
}

// Random play on each screen in turn.
TEST(OwnProfile, RandomPressesLeaveNoError) {
  FeatureApp run;
  std::mt19937 random(7);
  const std::function<void()> screens[] = {
      [] { PopupProfile::Open(PopupProfile::CategoryType::Basic); },
      [] { PopupSettings::Open(PopupSettings::CategoryType::Basic); },
      PopupMoreDetails::Open,
      PopupGoldBank::CreatePopup,
      PopupSafeDeposit::Open,
      Popup_ThirdPassword_Modify::Open,
      PopupLobbyProfile_ChangeAvatar::CreatePopup};
  for (const auto& open : screens) {
    for (int press = 0; press < 120; ++press) {
      // A press may have closed the popup, so it is opened again whenever nothing is left.
      if (Managers::Popup().PopupList.empty()) open();
      run.app.Run(0.5);
      // If nothing has opened by now, the turn is skipped rather than spent on the lobby behind.
      if (Managers::Popup().PopupList.empty()) continue;
      // Signing out would leave the lobby, where the remaining screens have to be opened.
      UseAnyControl(random,
                    [](auto&, const ScreenItem& item) { return item.name != "_btnLogout"; });
    }
    run.app.Run(2);
    Managers::Popup().CloseAllPopup();
  }
  EXPECT_FALSE(Managers::Indicator().IsShow());
}

}  // namespace

}  // namespace client
