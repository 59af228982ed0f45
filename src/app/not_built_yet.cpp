// Classes that exist so far only by their names: the hub makes them in their places from the first
// day. Whoever builds one takes its line into the source file of its own.
#include "engine/json.h"
#include "features/events/event_slot_ingame.h"
#include "features/events/promotion_event_manager.h"
#include "features/missions/daily_checker.h"
#include "features/missions/popup_level_up.h"
#include "features/profile/avata_datas.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/profile/settings_datas.h"
#include "features/security/over_money_get_datas.h"
#include "features/security/safe_deposit_datas.h"
#include "features/social/sns_mgr.h"
#include "platform_sdk/wrappers.h"
#include "slots/host/slot_game_scene_hd.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/game_controller.h"
#include "tables/base/game_queue_manager.h"
#include "tables/base/game_room_info.h"
#include "tables/base/player_info_controller.h"
#include "tables/base/proc_script.h"
#include "tables/blackjack/blackjack_game_scene_root.h"
#include "tables/holdem/holdem_scene_root.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

FIELDS(AniChangeCardNum)
FIELDS(AvataDatas)
FIELDS(BadugiGameController)
FIELDS(BaccarratGameSceneRoot)
FIELDS(BlackjackGameSceneRoot)
FIELDS(DailyChecker)
FIELDS(Event_Slot_ingame)
FIELDS(GameController, PlayerObj)
FIELDS(GameQueueManager)
FIELDS(GameRoomInfo)
FIELDS(HoldemSceneRoot)
FIELDS(OverMoneyGetDatas)
FIELDS(PlayerInfoController)
FIELDS(PopupLevelUp)
FIELDS(ProhibitedWordsManager)
FIELDS(ProcScript)
FIELDS(PromotionEventManager)
FIELDS(SafeDepositDatas)
FIELDS(SettingsDatas)
FIELDS(SlotGameScene_HD)
FIELDS(SnsMGR)
FIELDS(TaisaiSceneRoot)
FIELDS(VyrexIAPWrapper)
FIELDS(VyrexPushWrapper)
FIELDS(VyrexWebViewWrapper)

}  // namespace client
