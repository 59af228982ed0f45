#pragma once
// The event bus: by name, delivered at the bus's next update. Of several dispatches of one name in
// between, only the last one's parameter arrives. For refreshes of what is shown; what must happen
// at once goes over the command bus (command.h).
//
//   void TopMenu::OnCoin(const EventParam* p) { Show(p->As<RefreshCoinEventParam>().curValue); }
//   Managers::Event().AddEventListener(EventName::REFRESH_COIN, this, &TopMenu::OnCoin);
//   Managers::Event().DispatchEvent(EventName::REFRESH_COIN, RefreshCoinEventParam(before, now));

namespace client {

struct EventParam {
  std::map<std::string, Value, std::less<>> values;  // for what has no class of its own

  virtual ~EventParam() = default;
  // Throws std::bad_cast where it is of another class.
  template <class T>
  const T& As() const {
    return dynamic_cast<const T&>(*this);
  }
};

template <class T>
struct ChangeEventParam : EventParam {
  T preValue, curValue;
  ChangeEventParam(T preValue, T curValue) : preValue(preValue), curValue(curValue) {}
};
struct RefreshMoneyEventParam : ChangeEventParam<int64_t> {
  using ChangeEventParam::ChangeEventParam;
};
struct RefreshCoinEventParam : ChangeEventParam<int64_t> {
  using ChangeEventParam::ChangeEventParam;
};
struct RefreshCrystalEventParam : ChangeEventParam<int64_t> {
  using ChangeEventParam::ChangeEventParam;
};
struct ChangeVipGradeEventParam : ChangeEventParam<int> {
  using ChangeEventParam::ChangeEventParam;
  std::string ToString() const;
};

namespace EventName {
inline constexpr std::string_view SCENE_ROOT_LOADED = "SCENE_ROOT_LOADED";
inline constexpr std::string_view SCENE_ROOT_READY = "SCENE_ROOT_READY";
inline constexpr std::string_view LOBBY_UPDATE_UI_TOP_MENU_GOODS = "LOBBY_UPDATE_UI_TOP_MENU_GOODS";
inline constexpr std::string_view LOBBY_UPDATE_UI_TOP_MESSAGE_NEW =
    "LOBBY_UPDATE_UI_TOP_MESSAGE_NEW";
inline constexpr std::string_view LOBBY_UPDATE_UI_TOP_MENU = "LOBBY_UPDATE_UI_TOP_MENU";
inline constexpr std::string_view LOBBY_UPDATE_UI_TOP_BACKBUTTON = "LOBBY_UPDATE_UI_TOP_BACKBUTTON";
inline constexpr std::string_view LOBBY_UPDATE_UI_TOP_JACKPOT_NOTI =
    "LOBBY_UPDATE_UI_TOP_JACKPOT_NOTI";
inline constexpr std::string_view LOBBY_UPDATE_UI_CENTER_CHANGE_BACKGROUND =
    "LOBBY_UPDATE_UI_CENTER_CHANGE_BACKGROUND";
inline constexpr std::string_view LOBBY_UPDATE_UI_BOTTOM_MENU = "LOBBY_UPDATE_UI_BOTTOM_MENU";
inline constexpr std::string_view LOBBY_UPDATE_UI_BOTTOM_MENU_INFO =
    "LOBBY_UPDATE_UI_BOTTOM_MENU_INFO";
inline constexpr std::string_view LOBBY_UPDATE_UI_BOTTOM_MENU_TYPE =
    "LOBBY_UPDATE_UI_BOTTOM_MENU_TYPE";
inline constexpr std::string_view LOBBY_UPDATE_UI_BONUS_GAME = "LOBBY_UPDATE_UI_BONUS_GAME";
inline constexpr std::string_view LOBBY_UPDATE_BONUS_GAME_SHOW_INFO =
    "LOBBY_UPDATE_BONUS_GAME_SHOW_INFO";
inline constexpr std::string_view LOBBY_UPDATE_BONUS_GAME_HIDE_INFO =
    "LOBBY_UPDATE_BONUS_GAME_HIDE_INFO";
inline constexpr std::string_view LOBBY_UPDATE_UI_EVENT_BANNER = "LOBBY_UPDATE_UI_EVENT_BANNER";
inline constexpr std::string_view LOBBY_UPDATE_POPUP_RANKING = "LOBBY_UPDATE_POPUP_RANKING";
inline constexpr std::string_view LOBBY_UPDATE_POPUP_RANKING_TAB = "LOBBY_UPDATE_POPUP_RANKING_TAB";
inline constexpr std::string_view LOBBY_UPDATE_POPUP_RANKING_SHOW_TOOLTIP =
    "LOBBY_UPDATE_POPUP_RANKING_SHOW_TOOLTIP";
inline constexpr std::string_view LOBBY_UPDATE_POPUP_RANKING_HIDE_TOOLTIP =
    "LOBBY_UPDATE_POPUP_RANKING_HIDE_TOOLTIP";
inline constexpr std::string_view LOBBY_UPDATE_SLOT_JACKPOT_MONEY =
    "LOBBY_UPDATE_SLOT_JACKPOT_MONEY";
inline constexpr std::string_view REFRESH_MOYNEY = "REFRESH_MOYNEY";
inline constexpr std::string_view REFRESH_COIN = "REFRESH_COIN";
inline constexpr std::string_view REFRESH_CRYSTAL = "REFRESH_CRYSTAL";
inline constexpr std::string_view CHANGE_VIPGRADE = "CHANGE_VIPGRADE";
inline constexpr std::string_view POPUP_LUCKY_BONUS_FADE_IN_START =
    "POPUP_LUCKY_BONUS_FADE_IN_START";
inline constexpr std::string_view POPUP_LUCKY_BONUS_FADE_OUT_START =
    "POPUP_LUCKY_BONUS_FADE_OUT_START";
inline constexpr std::string_view LOBBY_UPDATE_UI_LUCKY_BONUS = LOBBY_UPDATE_UI_BONUS_GAME;
inline constexpr std::string_view UPDATE_RANK_INGAME = "UPDATE_RANK_INGAME";
inline constexpr std::string_view UPDATE_RANK_INGAME_SCHEDULE = "UPDATE_RANK_INGAME_SCHEDULE";
}  // namespace EventName

class EventMgr : public Component {
  COMPONENT(EventMgr, Component)
 public:
  // The parameter is none where the dispatch gave none.
  using Function = std::function<void(const EventParam*)>;

  // An object has one function per name: registering again replaces it. It is called only while the
  // object is active.
  void AddEventListener(std::string_view eventName, Ref<SceneObject> listener, Function function);
  template <class L, class C>
  void AddEventListener(std::string_view eventName, L* listener,
                        void (C::*method)(const EventParam*)) {
    AddEventListener(eventName, listener->object,
                     [listener, method](const EventParam* param) { (listener->*method)(param); });
  }
  void RemoveEventListener(std::string_view eventName, Ref<SceneObject> listener);
  void RemoveAllEventListener(Ref<SceneObject> listener);

  // An event whose name has never had a listener is dropped.
  void DispatchEvent(std::string_view eventName) { Dispatch(eventName, nullptr); }
  template <std::derived_from<EventParam> T>
  void DispatchEvent(std::string_view eventName, T eventParams) {
    Dispatch(eventName, std::make_shared<T>(std::move(eventParams)));
  }

 protected:
  void OnFrame() override;

 private:
  struct EventListener {
    Ref<SceneObject> listener;
    Function function;
  };
  struct Pending {
    std::string name;
    std::shared_ptr<const EventParam> param;
  };
  void Dispatch(std::string_view eventName, std::shared_ptr<const EventParam> param);

  std::map<std::string, std::vector<EventListener>, std::less<>> dicEventListeners;
  std::vector<Pending> dicDispatchEvent;  // in the order of their first dispatch
};

}  // namespace client
