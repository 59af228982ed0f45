#pragma once
// The data service: one holder per feature, and the content server's configuration files.
//
//   Managers::Data().Config().ConfigData->LsUrl

namespace client {

class AvataDatas;
class BannerDatas;
class CardGameChannelDatas;
class CasinoGameChannelDatas;
class ChangeEquipItemDatas;
class ConfigDatas;
class ExchangeDatas;
class FreeChargeDatas;
class GameListDatas;
class GameRoomDatas;
class GiftDatas;
class HotTimeDatas;
class LawLimitMoneyDatas;
class LevelDatas;
class LogDatas;
class LoginDatas;
class LuckyBonusDatas;
class MissionDatas;
class MoneyInsuranceDatas;
class OverMoneyGetDatas;
class RankingDatas;
class SafeDepositDatas;
class SecureDatas;
class SettingsDatas;
class ShopDatas;
class SlotGameDatas;
class VIPDatas;
struct ConfigData;
struct ZoneData;

class DataManager : public Component {
  COMPONENT(DataManager, Component)
 public:
  DataManager();
  ~DataManager() override;

  GameListDatas& GameList() const;
  ShopDatas& Shop() const;
  CardGameChannelDatas& CardGameChannel() const;
  CasinoGameChannelDatas& CasinoGameChannel() const;
  SlotGameDatas& SlotGame() const;
  BannerDatas& Banner() const;
  AvataDatas& Avata() const;
  GiftDatas& Gift() const;
  VIPDatas& VIP() const;
  GameRoomDatas& GameRoom() const;
  LoginDatas& Login() const;
  RankingDatas& Ranking() const;
  SecureDatas& Secure() const;
  ConfigDatas& Config() const;
  SettingsDatas& Settings() const;
  LogDatas& Log() const;
  LevelDatas& Level() const;
  LuckyBonusDatas& LuckyBonus() const;
  MissionDatas& Mission() const;
  client::SafeDepositDatas& SafeDepositDatas() const;
  HotTimeDatas& HotTimeEvent() const;
  FreeChargeDatas& FreeCharge() const;
  LawLimitMoneyDatas& LawLimitMoney() const;
  MoneyInsuranceDatas& MoneyInsurance() const;
  OverMoneyGetDatas& OverMoneyGet() const;
  client::ExchangeDatas& ExchangeDatas() const;
  client::ChangeEquipItemDatas& ChangeEquipItemDatas() const;

  // A holder on an object of its own below the service, named after its class.
  template <class T>
  Ref<T> AddDatas() {
    return SceneObject::Create(std::string(T::StaticClass().name), object)
        ->template AddComponent<T>();
  }

  // Each ends with the record for this store's build in Config(). Where the file cannot be had,
  // they show the error and do not end.
  Routine LoadZoneData();
  Routine LoadWhitelistData();  // what cannot be had is left out
  Routine LoadConfigData();
  // One that is not required ends quietly without the file, and keeps the record that is there.
  Routine LoadGlobalConfigData(bool isRequired = true);
  // Takes the first record of a JSON list that matches; for ZoneData, ConfigData, GlobalConfigData.
  template <class T>
  Routine LoadDataByPlatform(std::string url, std::function<bool(const T&)> match,
                             std::function<void(T)> callback, bool isRequired = true);
  // Of a record or a list of them: 1000 for the zone, 2000 for the client configuration, else 0.
  template <class T>
  static constexpr int TypeToUriKind() {
    auto isFor = []<class Record>(Record*) {
      return std::is_same_v<T, Record> || std::is_same_v<T, std::vector<Record>>;
    };
    return isFor(static_cast<ZoneData*>(nullptr))     ? 1000
           : isFor(static_cast<ConfigData*>(nullptr)) ? 2000
                                                      : 0;
  }

  void ClearGameChannel();
  // Whether the channels of a game, or the games of a main lobby, have arrived.
  bool HasGameChannelList(int gameCode) const;

 protected:
  void OnCreated() override;

 private:
  struct Holders;
  std::unique_ptr<Holders> holders_;
};

}  // namespace client
