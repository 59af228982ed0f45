#include "app/hub/data.h"

#include "app/assets/file_path.h"
#include "app/data/config.h"
#include "app/data/game_code.h"
#include "app/data/player_prefs.h"
#include "app/data/room_request.h"
#include "app/data/zone_data.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/localize.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/games/game_list_datas.h"
#include "platform_sdk/auth_types.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/CasinoQuickStartInfo.h"
#include "protocol/Kavrin/QuickStartInfo.h"
#include "startup/developer/develop_helper.h"
#include "test_app.h"

namespace client {
namespace {

class DataTest : public testing::Test {
 protected:
  TestApp app;
  practice::ContentServer& server = practice::ContentServer::Current();
  DataManager& data = Managers::Data();
  ConfigDatas& config = data.Config();

  // Whether the load came to its end.
  bool Load(Routine load) {
    RoutineHandle running = Forget(std::move(load));
    return app.Until([&] { return !running.IsRunning(); }, 12);
  }
  // Confirms the open error popup, and returns which it was.
  std::string ConfirmError() {
    PopupMgr& popups = Managers::Popup();
    auto find = [&] {
      return popups.FindPopup<PopupCommonMsg_Title>(PopupCommonMsg_Title::PopupName);
    };
    if (!app.Until(find, 3)) return "no popup";
    app.Run(0.5);
    std::string code = find()->txtErrorCode->text;
    app.Press(find()->btnConfirm);
    EXPECT_TRUE(app.Until([&] { return !find(); }, 3));
    return code.substr(0, code.find('\n'));
  }
};

TEST_F(DataTest, HoldersHaveObjectsOfTheirNamesInOrder) {
  std::string names;
  for (SceneObject* child : data.object->Children()) names += child->name + " ";
  EXPECT_EQ(names,
            "GameListDatas ShopDatas CardGameChannelDatas CasinoGameChannelDatas SlotGameDatas "
            "BannerDatas AvataDatas GiftDatas VIPDatas GameRoomDatas LoginDatas RankingDatas "
            "SecureDatas ConfigDatas SettingsDatas LogDatas LevelDatas LuckyBonusDatas "
            "MissionDatas SafeDepositDatas HotTimeDatas FreeChargeDatas LawLimitMoneyDatas "
            "MoneyInsuranceDatas OverMoneyGetDatas ExchangeDatas ChangeEquipItemDatas ");
}

TEST_F(DataTest, TakesTheFirstRecordOfThisStore) {
  server.pages["/config/zone.json"] = R"([
      {"PublisherType": "", "MarketUrl": "nobody's"},
      {"MarketUrl": "nobody's either"},
      {"PublisherType": "AppStore", "MarketUrl": "another's"},
      {"PublisherType": "googleplay", "MarketUrl": "ours", "Unknown": 1},
      {"PublisherType": "GooglePlay", "MarketUrl": "too late"}])";
  ASSERT_TRUE(Load(data.LoadZoneData()));
  EXPECT_EQ(config.ZoneData->MarketUrl, "ours");

  server.config.LsZone = "review";
  ASSERT_TRUE(Load(data.LoadConfigData()));
  EXPECT_EQ(config.ConfigData->LsZone, "review");
  EXPECT_EQ(config.ConfigData->IsBanishOpen, "y") << "what the file leaves out has its default";
  ASSERT_TRUE(Load(data.LoadGlobalConfigData()));
  EXPECT_TRUE(config.GlobalConfigData);
  EXPECT_EQ(server.requested,
            (std::vector<std::string>{"/config/zone.json", "/config/AOS/ZuzaduDorur_1.0.0.json",
                                      "/config/global_config.json"}));
}

TEST_F(DataTest, ABusyServerIsAskedThreeTimesAndThenWheneverThePlayerWantsIt) {
  std::string log;
  app->OnLog.Add([&](LogLevel, const std::string& line) { log += line; });
  auto fails = [](auto& answer) { answer.status = 500; };
  server.Disturb("zone.json", fails, 2);
  EXPECT_TRUE(Load(data.LoadZoneData()));
  EXPECT_EQ(server.requested.size(), 3u);

  server.Disturb("zone.json", fails, 6);
  Held<ZoneData> before = config.ZoneData;
  RoutineHandle load = Forget(data.LoadZoneData());
  for (size_t requests : {6, 9}) {
    ASSERT_TRUE(app.Sees(LocalizeWapper::GetString("TEXT_NC_LOGIN_ANS_E107"), 12));
    EXPECT_EQ(server.requested.size(), requests);
    EXPECT_FALSE(Managers::Indicator().IsShow());
    ConfirmError();
    app.Step();
    EXPECT_TRUE(Managers::Indicator().IsShow()) << "it is being asked";
  }
  EXPECT_NE(log.find("/config/zone.json : HTTP/1.1 500"), log.npos) << "or nobody finds the cause";
  EXPECT_TRUE(app.Until([&] { return !load.IsRunning(); }, 3));
  EXPECT_NE(config.ZoneData.Get(), before.Get());
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_FALSE(app->IsQuitting());
}

TEST_F(DataTest, WithoutAFileAndAStoreTheApplicationEnds) {
  server.Disturb("zone.json", [](auto& answer) { answer.status = 404; });
  EXPECT_FALSE(Load(data.LoadZoneData())) << "goes on without its file";
  EXPECT_EQ(server.requested.size(), 1u);
  EXPECT_EQ(ConfirmError(), "0x000032C8");
  EXPECT_TRUE(app->IsQuitting());
}

TEST_F(DataTest, WithoutItsFilesThePlayerIsSentToTheStore) {
  config.ZoneData = server.zone;
  config.ZoneData->MarketUrl = "https://store.invalid/app";
  server.Disturb(".json", [](auto& answer) { answer.status = 404; });
  EXPECT_FALSE(Load(data.LoadConfigData()));
  server.DisturbNothing();
  ConfirmError();
  EXPECT_TRUE(app.Until([&] { return config.ConfigData.Get(); }, 3)) << "it is asked for again";
  EXPECT_EQ(Device::Current().openedAddresses,
            (std::vector<std::string>{"https://store.invalid/app"}));
  EXPECT_FALSE(app->IsQuitting());
}

TEST_F(DataTest, TheMessageOfALoadThatWasStoppedEndsNothing) {
  server.Disturb(".json", [](auto& answer) { answer.status = 404; });
  RoutineHandle load = Forget(data.LoadConfigData());
  app.Run(9);
  load.Stop();
  EXPECT_EQ(ConfirmError(), "0x000032C8");
  EXPECT_FALSE(app->IsQuitting());
}

TEST_F(DataTest, AFileWithoutARecordIsAskedForAgainWhenItsMessageHasGone) {
  for (const char* page : {"{}", "[]", "null", R"([{"PublisherType": "AppStore"}])"}) {
    SCOPED_TRACE(page);
    config.GlobalConfigData = nullptr;
    server.requested.clear();
    server.pages["/config/global_config.json"] = page;
    EXPECT_FALSE(Load(data.LoadGlobalConfigData()));
    EXPECT_EQ(server.requested.size(), 1u);
    EXPECT_FALSE(config.GlobalConfigData);
    server.pages["/config/global_config.json"] = R"([{"PublisherType": "GooglePlay"}])";
    EXPECT_EQ(ConfirmError(), "0x000080E8");
    EXPECT_TRUE(app.Until([&] { return config.GlobalConfigData.Get(); }, 3));
  }
}

TEST_F(DataTest, AnInspectionOfTheFreeChargeIsAnnounced) {
  server.global.FreeCharge_Inspection = "y";
  EXPECT_TRUE(Load([]() -> Routine { co_await GlobalConfigData::CheckInspection(); }()));
  app.Run(0.5);
  EXPECT_TRUE(Managers::Popup().FindPopup(PopupCommonMsg_Title::PopupName));
}

TEST_F(DataTest, TheWhitelistGrowsByCleanLines) {
  server.pages["/config/whitelist.txt"] = "  ABC-1\r\n\r\n\ndef\t";
  EXPECT_TRUE(Load(data.LoadWhitelistData()));
  EXPECT_TRUE(server.requested.empty()) << "its name is in the zone's record";
  config.ZoneData = server.zone;
  EXPECT_TRUE(Load(data.LoadWhitelistData()));
  EXPECT_EQ(config.Whitelist, (std::vector<std::string>{"abc-1", "def"}));
  server.Disturb("whitelist.txt", [](auto& answer) { answer.status = 404; });
  EXPECT_TRUE(Load(data.LoadWhitelistData()));
  EXPECT_EQ(config.Whitelist.size(), 2u);
}

TEST_F(DataTest, ChannelsOfTheGames) {
  const int codes[] = {GAME_CODE_POKER,  GAME_CODE_BADUKI,   GAME_CODE_NEWPOKER,
                       GAME_CODE_HOLDEM, GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK,
                       GAME_CODE_TAISAI, LOBBY_FYXCOIN,      LOBBY_POKERCHIP};
  auto known = [&] {
    return std::ranges::count_if(codes, [&](int code) { return data.HasGameChannelList(code); });
  };
  EXPECT_EQ(known(), 0);
  CardGameChannelDatas& card = data.CardGameChannel();
  card.ChannelListHoldemGold.resize(1);
  EXPECT_EQ(known(), 0);
  for (auto* list : {&card.ChannelListSPoker, &card.ChannelListBadugi, &card.ChannelListNewPoker,
                     &card.ChannelListHoldem})
    list->resize(1);
  data.CasinoGameChannel().ChannelListBaccarat.resize(1);
  data.CasinoGameChannel().ChannelListBlackjack.resize(1);
  data.CasinoGameChannel().ChannelListTaisai.resize(1);
  data.GameList().FyxCoinGameList.resize(1);
  data.GameList().PokerChipGameList.resize(1);
  EXPECT_EQ(known(), 9);
  EXPECT_FALSE(data.HasGameChannelList(GAME_CODE_NULL));
  data.ClearGameChannel();
  EXPECT_EQ(known(), 2) << "only the lists of games stay";
  EXPECT_TRUE(card.ChannelListHoldemGold.empty());
}

// --- configuration records ----------------------------------------------------------------------

// The file has Korean times, and the phone is in Singapore.
TEST(GlobalConfigData, InspectionTimes) {
  TestApp app;
  SetDeviceZone(TimeSpan(8, 0, 0));
  GlobalConfigData global;
  global.FreeCharge_Inspection_Start = "2024/12/24_09:30";
  global.FreeCharge_Inspection_End = "2024-12-24_18:00";
  using enum GlobalConfigData::ChargeType;
  EXPECT_EQ(global.GetInspectionTime(Free), "");
  global.FreeCharge_Inspection = "Y";
  EXPECT_EQ(global.GetInspectionTime(Free), "");
  global.FreeCharge_Inspection = global.VideoCharge_Inspection = "y";
  EXPECT_EQ(global.GetInspectionTime(Free), "무료 충전소 점검 중입니다.\n12월 24일 08:30 ~ 17:00");
  EXPECT_EQ(global.FreeCharge_EndDateTime, DateTime(2024, 12, 24, 17));
  global.GetInspectionTime(Video);
  EXPECT_EQ(global.VideoCharge_StartDateTime, DateTime::Min());
}

TEST(GlobalConfigData, SlotIdsOfTheChristmasSkin) {
  TestApp app;
  GlobalConfigData global;
  struct {
    const char* text;
    std::vector<int> ids;
  } cases[] = {{"1001, 1002", {1001, 1002}}, {"7,x", {1001, 1002}}, {"", {1001, 1002}}, {"5", {5}}};
  for (auto& [text, ids] : cases) {
    global.SlotId_ApplyChristmasSkin = text;
    global.ParseChristmasSkinSlotIds();
    EXPECT_EQ(global.ApplyChristmasSkinSlotIdList, ids) << text;
  }
}

// --- what is kept of entries and sign-ins -------------------------------------------------------

TEST(GameRoomDatas, TheTicketTellsTheGame) {
  TestApp app;
  GameRoomDatas& room = Managers::Data().GameRoom();
  Held<RequestGameRoom> request = room.RequestGameRoomInfo;
  EXPECT_EQ(request->GameCode(), GAME_CODE_NULL);
  Kavrin::CasinoQuickStartInfo casino;
  casino.gameCode = static_cast<decltype(casino.gameCode)>(GAME_CODE_TAISAI);
  request->CasinoGameQuickStartInfo = casino;
  EXPECT_EQ(request->GameCode(), GAME_CODE_TAISAI);
  Kavrin::QuickStartInfo card;
  card.gameCode = static_cast<decltype(card.gameCode)>(GAME_CODE_HOLDEM);
  request->CardGameQuickStartInfo = card;
  EXPECT_EQ(request->GameCode(), GAME_CODE_HOLDEM);
  room.Clear();
  EXPECT_EQ(room.RequestGameRoomInfo->GameCode(), GAME_CODE_NULL);
  EXPECT_EQ(request->GameCode(), GAME_CODE_HOLDEM) << "who holds the old one keeps it";
}

TEST(PlayerPrefs, EachPlayerHasHisOwnLastLobby) {
  TestApp app;
  using namespace Utils::PlayerPrefs;
  EXPECT_EQ(LoadLastLoginPlatform(), vyrex::Platform::None);
  SaveLastLoginPlatform(vyrex::Platform::Google);
  EXPECT_EQ(LoadLastLoginPlatform(), vyrex::Platform::Google);

  SaveLastPlayGame(LOBBY_FYXCOIN, "ann");
  SaveLastPlayGame(LOBBY_POKERCHIP, "bob");
  auto last = [](std::string player) {
    DevelopHelper::Data().ID = player;
    return LoadLastPlayGame();
  };
  EXPECT_EQ(last("ann"), LOBBY_FYXCOIN);
  DeletePlayGame("ann");
  EXPECT_EQ(last("ann"), 0);
  EXPECT_EQ(last("bob"), LOBBY_POKERCHIP);
  SaveLastLoginGameCode(GAME_CODE_SLOT);
  EXPECT_EQ(GetInt("LAST_LOGIN_bob"), GAME_CODE_SLOT);
}

TEST(FileUtilities, FailuresAreToldApart) {
  TestApp app;
  using namespace AssetBundles::Utility;
  std::string path = Utils::FilePath::GetDataPath("a/b/file.txt"), text = "old";
  EXPECT_FALSE(TryReadTextFile(path, text));
  EXPECT_EQ(text, "");
  EXPECT_FALSE(TryDeleteFile(path));
  bool diskFull = true;
  EXPECT_TRUE(TrySaveFile(path, "hello", &diskFull));
  EXPECT_FALSE(diskFull);
  EXPECT_TRUE(TryReadTextFile(path, text));
  EXPECT_EQ(text, "hello");
  EXPECT_EQ(GetFileSize(path), "5");
  EXPECT_EQ(GetFileHash(path), Utils::FilePath::GetMD5FromText("hello"));
  EXPECT_FALSE(TrySaveFile(path + "/below", "no folder can be there", &diskFull));
  EXPECT_FALSE(diskFull);
  EXPECT_TRUE(TryDeleteFile(path));
  EXPECT_FALSE(Exists(path));
}

}  // namespace
}  // namespace client
