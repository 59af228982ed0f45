/*
 * Creates the holders of the features' data and fills the configuration from files on the content
 * server. The zone, client and global configuration share one path: LoadDataByPlatform fetches a
 * JSON list, picks the first record meant for this build's publisher and hands it to a callback
 * that stores it in Config(). LoadZoneData has to end before LoadWhitelistData starts, since the
 * zone record names the whitelist's file. A required file keeps its routine waiting through
 * outages and errors; an optional one lets it end.
 */
#include "app/hub/data.h"

#include "app/base/log.h"
#include "app/data/banner.h"
#include "app/data/config.h"
#include "app/data/game_code.h"
#include "app/data/hot_time.h"
#include "app/data/log_datas.h"
#include "app/data/room_request.h"
#include "app/data/settings_datas.h"
#include "app/data/small_datas.h"
#include "app/data/zone_data.h"
#include "app/device/build.h"
#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/popups/popup_common_msg.h"
#include "app/texts/localize.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "features/events/ranking_datas.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/mission_datas.h"
#include "features/profile/avata_datas.h"
#include "features/security/over_money_get_datas.h"
#include "features/security/safe_deposit_datas.h"
#include "features/shop/free_charge_datas.h"
#include "features/shop/shop_datas.h"
#include "features/shop/vip_datas.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/games/game_list_datas.h"
#include "net/connection_notice.h"
#include "slots/host/slot_game_datas.h"
#include "startup/login_datas.h"

namespace client {

FIELDS(DataManager)

// --- the holders --------------------------------------------------------------------------------

struct DataManager::Holders {
  // These are empty until OnCreated fills them, and the getters dereference them as they are, so
  // the service has to be created before its data is asked for.
  Ref<GameListDatas> gameList;
  Ref<ShopDatas> shop;
  Ref<CardGameChannelDatas> cardGameChannel;
  Ref<CasinoGameChannelDatas> casinoGameChannel;
  Ref<SlotGameDatas> slotGame;
  Ref<BannerDatas> banner;
  Ref<AvataDatas> avata;
  Ref<GiftDatas> gift;
  Ref<VIPDatas> vip;
  Ref<GameRoomDatas> gameRoom;
  Ref<LoginDatas> login;
  Ref<RankingDatas> ranking;
  Ref<SecureDatas> secure;
  Ref<ConfigDatas> config;
  Ref<SettingsDatas> settings;
  Ref<LogDatas> log;
  Ref<LevelDatas> level;
  Ref<LuckyBonusDatas> luckyBonus;
  Ref<MissionDatas> mission;
  // The class is qualified because, inside DataManager, the plain name finds the getter of the
  // same name.
  Ref<client::SafeDepositDatas> safeDeposit;
  Ref<HotTimeDatas> hotTime;
  Ref<FreeChargeDatas> freeCharge;
  Ref<LawLimitMoneyDatas> lawLimitMoney;
  Ref<MoneyInsuranceDatas> moneyInsurance;
  Ref<OverMoneyGetDatas> overMoneyGet;
  Ref<client::ExchangeDatas> exchange;
  Ref<client::ChangeEquipItemDatas> changeEquipItem;
};

// Constructor and destructor are defined in this file because unique_ptr must see the whole of
// Holders to delete it, and data.h only declares it.
DataManager::DataManager() : holders_(std::make_unique<Holders>()) {}
DataManager::~DataManager() = default;

void DataManager::OnCreated() {
  // The comma fold runs from left to right, so the holders are created in the order of the
  // arguments. The class is deduced from each Ref: h.gameList leads to AddDatas<GameListDatas>().
  auto add = [this]<class... T>(Ref<T>&... inOrder) { ((inOrder = AddDatas<T>()), ...); };
  Holders& h = *holders_;
  // A new holder needs a place here as well as a field, or its getter dereferences an empty Ref.
  add(h.gameList, h.shop, h.cardGameChannel, h.casinoGameChannel, h.slotGame, h.banner, h.avata,
      h.gift, h.vip, h.gameRoom, h.login, h.ranking, h.secure, h.config, h.settings, h.log, h.level,
      h.luckyBonus, h.mission, h.safeDeposit, h.hotTime, h.freeCharge, h.lawLimitMoney,
      h.moneyInsurance, h.overMoneyGet, h.exchange, h.changeEquipItem);
}

GameListDatas& DataManager::GameList() const { return *holders_->gameList; }
ShopDatas& DataManager::Shop() const { return *holders_->shop; }
CardGameChannelDatas& DataManager::CardGameChannel() const { return *holders_->cardGameChannel; }
CasinoGameChannelDatas& DataManager::CasinoGameChannel() const {
  return *holders_->casinoGameChannel;
}
SlotGameDatas& DataManager::SlotGame() const { return *holders_->slotGame; }
BannerDatas& DataManager::Banner() const { return *holders_->banner; }
AvataDatas& DataManager::Avata() const { return *holders_->avata; }
GiftDatas& DataManager::Gift() const { return *holders_->gift; }
VIPDatas& DataManager::VIP() const { return *holders_->vip; }
GameRoomDatas& DataManager::GameRoom() const { return *holders_->gameRoom; }
LoginDatas& DataManager::Login() const { return *holders_->login; }
RankingDatas& DataManager::Ranking() const { return *holders_->ranking; }
SecureDatas& DataManager::Secure() const { return *holders_->secure; }
ConfigDatas& DataManager::Config() const { return *holders_->config; }
SettingsDatas& DataManager::Settings() const { return *holders_->settings; }
LogDatas& DataManager::Log() const { return *holders_->log; }
LevelDatas& DataManager::Level() const { return *holders_->level; }
LuckyBonusDatas& DataManager::LuckyBonus() const { return *holders_->luckyBonus; }
MissionDatas& DataManager::Mission() const { return *holders_->mission; }
client::SafeDepositDatas& DataManager::SafeDepositDatas() const { return *holders_->safeDeposit; }
HotTimeDatas& DataManager::HotTimeEvent() const { return *holders_->hotTime; }
FreeChargeDatas& DataManager::FreeCharge() const { return *holders_->freeCharge; }
LawLimitMoneyDatas& DataManager::LawLimitMoney() const { return *holders_->lawLimitMoney; }
MoneyInsuranceDatas& DataManager::MoneyInsurance() const { return *holders_->moneyInsurance; }
OverMoneyGetDatas& DataManager::OverMoneyGet() const { return *holders_->overMoneyGet; }
client::ExchangeDatas& DataManager::ExchangeDatas() const { return *holders_->exchange; }
client::ChangeEquipItemDatas& DataManager::ChangeEquipItemDatas() const {
  return *holders_->changeEquipItem;
}

// --- the content server's files -----------------------------------------------------------------

namespace {

// The base address may come with or without its final slash: "cfg" and "cfg/" both give
// "cfg/zone.json".
std::string FileUrl(std::string_view name) {
  std::string url = Managers::Publisher().CurrentPlatform().GetClientConfigUrlString();
  if (!url.ends_with('/')) url += '/';
  return url.append(name);
}

// The record's text is compared with the enum's name, whatever the case. A record with an empty
// PublisherType matches no build, so it can't serve as a default for all of them.
template <class T>
bool IsForThisStore(const T& record) {
  return !record.PublisherType.empty() &&
         text::EqualsIgnoreCase(
             record.PublisherType,
             EnumName(Managers::Publisher().CurrentPublisher().GetPublisherType()));
}

// A firewall or a gateway may give a page in a file's place. None of these files begins like one.
bool IsBusyOrPage(const HttpAnswer& answer) {
  // Such a page can come with a success status, so Ok() alone doesn't show that the file has
  // arrived. Trimming finds the '<' behind leading blanks too.
  return answer.IsBusy() || (answer.Ok() && text::Trim(answer.body).starts_with('<'));
}

// Sends at least once, then again while the answer is unusable and the patience lasts. The last
// answer is returned whatever it is, so a page can still come back with Ok() true; the callers
// have to cope with that. Only the final failure is logged, not each attempt.
Task<HttpAnswer> AskPatiently(HttpRequest request, double seconds = 10) {
  HttpAnswer answer;
  Patience patience(seconds);
  do answer = co_await Http::Send(request);
  while (IsBusyOrPage(answer) && co_await patience.Wait());
  if (!answer.Ok()) DebugLog::KELog(request.url + " : " + answer.error);
  co_return answer;
}

// The store's address comes from the zone record. If the zone file itself can't be had and no
// earlier record is there, the application quits instead.
void OpenStoreOrQuit() {
  DebugLog::SendApplicationInsightLog("LoadDataByPlatform Error", "13000");
  const Held<ZoneData>& zone = Managers::Data().Config().ZoneData;
  if (zone && !zone->MarketUrl.empty())
    Device::Current().OpenAddress(zone->MarketUrl);
  else
    Managers::Publisher().CurrentPlatform().QuitApplication();
}

}  // namespace

// This is no coroutine: it works out the address at once and returns the routine of
// LoadDataByPlatform. The callback captures this, so the service has to outlive the routine.
Routine DataManager::LoadZoneData() {
  return LoadDataByPlatform<ZoneData>(
      FileUrl(Utils::Build::HasSymbol_QM_QA() ? "zone_qa.json" : "zone.json"),
      IsForThisStore<ZoneData>, [this](ZoneData record) { Config().ZoneData = std::move(record); });
}

// Without a zone record there is no file name, and the routine ends at once. A busy server is
// asked again for as long as it stays busy, while any other failure leaves the list as it was.
// Keys are stored trimmed and in lower case, " AB1 " as "ab1", so a lookup has to use lower case
// too.
Routine DataManager::LoadWhitelistData() {
  if (!Config().ZoneData) co_return;
  std::string url = FileUrl(Config().ZoneData->Maintenance.WhiteList);
  DebugLog::KELog("LoadWhitelistData() : " + url);
  HttpAnswer answer;
  OutageNotice outage;  // without the list the application ends
  while ((answer = co_await AskPatiently({.url = url})).IsBusy()) co_await outage.Show();
  if (!answer.Ok()) co_return;
  // A server that has no list may give a page, whose lines name no device.
  for (const std::string& line : text::Split(answer.body, "\n"))
    if (std::string_view key = text::Trim(line); !key.empty())
      Config().Whitelist.push_back(text::ToLower(key));
}

Routine DataManager::LoadConfigData() {
  DebugLog::KELog("[LoadConfigData]");
  return LoadDataByPlatform<ConfigData>(
      Managers::Publisher().CurrentPlatform().GetConfigUrl(), IsForThisStore<ConfigData>,
      [this](ConfigData record) { Config().ConfigData = std::move(record); });
}

Routine DataManager::LoadGlobalConfigData(bool isRequired) {
  DebugLog::KELog("[LoadGlobalConfigData]");
  std::string url = Managers::Publisher().CurrentPlatform().GetGlobalConfigUrl();
  DebugLog::KELog("[LoadGlobalConfigData] url = " + url);
  return LoadDataByPlatform<GlobalConfigData>(
      url, IsForThisStore<GlobalConfigData>,
      [this](GlobalConfigData record) { Config().GlobalConfigData = std::move(record); },
      isRequired);
}

// The address and both functions are taken by value: the routine is suspended across downloads and
// popups, and references to a caller's temporaries would dangle by then.
template <class T>
Routine DataManager::LoadDataByPlatform(std::string url, std::function<bool(const T&)> match,
                                        std::function<void(T)> callback, bool isRequired) {
  DebugLog::KELog(Format("LoadDataByPlatform<{0}> : {1}", T::StaticClass().name, url));
  // For a file that isn't required the player waits, and shall not wait for long.
  const HttpRequest request{.url = url, .timeout = isRequired ? 0.0 : 5.0};
  OutageNotice outage;
  for (;;) {
    const HttpAnswer answer = co_await AskPatiently(request, isRequired ? 10 : 0);
    // A required file that is missing is asked for again behind the outage notice, without an
    // error box. An optional one falls through with no records and ends below.
    if (isRequired && answer.IsMissing()) {
      co_await outage.Show();
      continue;
    }
    // The list stays empty when the download failed or the JSON couldn't be read, because a throw
    // comes before the assignment. So the search below finds nothing, and these cases share one
    // path with a list that has no match.
    std::vector<T> records;
    if (answer.Ok()) try {
        records = ReadRecord<std::vector<T>>(answer.body);
      } catch (const JsonError& error) {
        DebugLog::KELog(url + " : " + error.what());  // handled below like a file without a record
      }
    // The order in the file decides: of two records for this publisher, the second is ignored. The
    // record can be moved out because the list is dropped right after.
    if (auto record = std::ranges::find_if(records, match); record != records.end()) {
      callback(std::move(*record));
      co_await EndOfFrame();
      co_return;
    }
    if (!isRequired) co_return;
    // The caller can't go on without the file. It may be had again when the message has gone, which
    // another one can replace.
    if (answer.Ok()) DebugLog::SendApplicationInsightLog("LoadDataByPlatform data == null");
    // A token for this round of the loop; its value is never read. The popup's callback holds only
    // a weak_ptr to it, which expires when the round ends or the routine is destroyed. A
    // shared_ptr there would keep the token alive, and a popup left from an abandoned login could
    // still quit the application.
    const auto waiting = std::make_shared<bool>();
    // The code tells the two failures apart. A list that arrived as "[]" gives 33000 and the
    // not-found text, and its callback quits. A download that failed gives 13000, and its callback
    // opens the store or quits.
    auto notice = PopupCommonMsg_Title::CreateError(
        answer.Ok() ? 33000 : 13000,
        LocalizeWapper::GetString(answer.Ok() ? "MAINTENANCE_DATA_ERROR_NOT_FOUND"
                                              : "MAINTENANCE_EXCEED_APP_FORCE_INFO"),
        [caller = std::weak_ptr(waiting), isFound = answer.Ok()] {
          if (caller.expired()) return;  // after a change of network, another login has gone on
          if (isFound)
            Managers::Publisher().CurrentPlatform().QuitApplication();
          else
            OpenStoreOrQuit();
        });
    co_await notice->Gone;
  }
}

// --- channels -----------------------------------------------------------------------------------

void DataManager::ClearGameChannel() {
  // A list added for a table game has to be cleared here too, or HasGameChannelList goes on
  // reporting old channels. Slot data and the lobbies' game lists are left alone, so its answer
  // for those doesn't change.
  CardGameChannelDatas& card = CardGameChannel();
  // The loop goes over pointers so that the lists themselves are emptied and not copies. All
  // twelve must have one type for the deduction to work.
  for (auto* list :
       {&card.ChannelListSPoker, &card.ChannelListSPokerGold, &card.ChannelListSPokerMtoM,
        &card.ChannelListBadugi, &card.ChannelListBadugiGold, &card.ChannelListBadugiMtoM,
        &card.ChannelListNewPoker, &card.ChannelListNewPokerGold, &card.ChannelListNewPokerMtoM,
        &card.ChannelListHoldem, &card.ChannelListHoldemGold, &card.ChannelListHoldemMtoM})
    list->clear();
  CasinoGameChannelDatas& casino = CasinoGameChannel();
  casino.ChannelListBaccarat.clear();
  casino.ChannelListTaisai.clear();
  casino.ChannelListBlackjack.clear();
}

// For a card game only the plain list counts: with nothing but Gold or MtoM channels the answer is
// false. An answer from the server that held no channels looks the same as none yet. Slots have no
// channel list here, so their holder is asked whether its data came. Unknown codes give false.
bool DataManager::HasGameChannelList(int gameCode) const {
  switch (gameCode) {
    case GAME_CODE_POKER: return !CardGameChannel().ChannelListSPoker.empty();
    case GAME_CODE_BADUKI: return !CardGameChannel().ChannelListBadugi.empty();
    case GAME_CODE_NEWPOKER: return !CardGameChannel().ChannelListNewPoker.empty();
    case GAME_CODE_HOLDEM: return !CardGameChannel().ChannelListHoldem.empty();
    case GAME_CODE_BACCARAT: return !CasinoGameChannel().ChannelListBaccarat.empty();
    case GAME_CODE_BLACKJACK: return !CasinoGameChannel().ChannelListBlackjack.empty();
    case GAME_CODE_TAISAI: return !CasinoGameChannel().ChannelListTaisai.empty();
    case GAME_CODE_SLOT: return SlotGame().IsReceiveData();
    case LOBBY_FYXCOIN: return !GameList().FyxCoinGameList.empty();
    case LOBBY_POKERCHIP: return !GameList().PokerChipGameList.empty();
    default: return false;
  }
}

}  // namespace client
