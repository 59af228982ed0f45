/*
 * Fills the items of the slot list from their data: headings, and columns of one or two posters. A
 * column hands each game to a poster, which sets its picture and passes the machine on to its
 * badge, jackpot and install parts. The install part then follows the shared downloader through
 * OnChange and keeps the last state seen in enState. A click goes to the install part first, and
 * the game is entered only when that part has nothing left to load. Items are filled again for
 * other data, so each update has to replace what the former one left.
 */
#include "slots/host/posters/slot_posters.h"

#include "app/assets/assets.h"
#include "app/base/log.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/navigation/locator.h"
#include "app/sound/sound.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"
#include "lobby/bars/lobby_scene_bottom_main.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/scene/lobby_scene_root.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/posters/slot_view.h"

namespace client {

FIELDS(SlotViewBaseItem, ContentTrans)
FIELDS(SlotViewIndicatorItem, Title)
FIELDS(SlotViewPosterItemBadge, Badge_New, Badge_Hot, Badge_Featured, Badge_Ranking, Badge_popular,
       Badge_Recently)
FIELDS(SlotViewPosterItemInstall, NeedDownObject, ReservationObject, DownLoadingObject,
       NeedUpdateObject, DownLoadCompleteObject, ImgProgress, TxtProgress)
FIELDS(SlotViewPosterItemJackpot, TxtMoney)
FIELDS(SlotViewPosterItem, _imgPoster, BadgeScript, InstallScript, JackPotScript)
METHODS(SlotViewPosterItem, OnClick_Click)
FIELDS(SlotADItem)
METHODS(SlotADItem, OnClick_AD)
FIELDS(SlotViewPosterSingleItem, PosterScript)
FIELDS(SlotViewPosterDoubleItem, PosterScripts)

using enum SLOT_ASSET_TYPE;
using enum SLOT_DOWN_STATE;

void SlotViewBaseItem::ScrollItemToLeft(float delay) {
  LobbyScrollViewBase::ScrollItemToLeft(ContentTrans, delay, Ease::InOutQuart);
}

// --- headings -----------------------------------------------------------------------------------

void SlotViewIndicatorItem::Init() { _baseWidth = object->Size().x; }
void SlotViewIndicatorItem::UpdateItem(const SlotViewItemData& data, SlotViewDataSource&) {
  using enum SLOT_INDICATOR_TYPE;
  SLOT_INDICATOR_TYPE section = data.IndicatorData.enIndicatorType;
  std::string_view key = section == INDICATOR_RECOMMEND  ? "TEXT_SLOT_INDICATOR_RECOMMEND"
                         : section == INDICATOR_RELATION ? "TEXT_SLOT_INDICATOR_RELATION"
                         : section == INDICATOR_ALL      ? "TEXT_SLOT_INDICATOR_ALL"
                                                         : "";
  Title->text = key.empty() ? std::string() : LocalizeWapper::GetString(key);
  // The width is derived from _baseWidth and not from the current size, so that an item reused for
  // a shorter title shrinks again. With a base of 60, a title of 85 gives 85, and a following one
  // of 40 gives 60.
  object->SetSize({std::max(_baseWidth, Title->PreferredWidth()), object->Size().y});
}

// --- columns ------------------------------------------------------------------------------------

void SlotViewPosterSingleItem::UpdateItem(const SlotViewItemData& data,
                                          SlotViewDataSource& dataSource) {
  // back() needs at least one game in the column.
  PosterScript->UpdateItem(SLOT_POSTER_KIND::SINGLE, data.PosterData.PosterDatas.back(),
                           dataSource);
}

void SlotViewPosterDoubleItem::OnCreated() {
  // The posters stay hidden until UpdateItem gives them a game, which turns them on again.
  for (const Ref<SlotViewPosterItem>& poster : PosterScripts) poster->object->SetActive(false);
}
void SlotViewPosterDoubleItem::UpdateItem(const SlotViewItemData& data,
                                          SlotViewDataSource& dataSource) {
  const std::vector<Held<SlotGameData>>& games = data.PosterData.PosterDatas;
  if (games.empty()) return;
  object->SetActive(true);
  // A place without a game gets a default SlotGameData and not an empty handle: the poster ignores
  // an empty handle and would keep showing the machine of an earlier column.
  for (size_t i = 0; i < PosterScripts.size(); ++i)
    PosterScripts[i]->UpdateItem(SLOT_POSTER_KIND::DOUBLE,
                                 i < games.size() ? games[i] : Held<SlotGameData>(SlotGameData()),
                                 dataSource);
}

void SlotADItem::OnClick_AD(std::string action) { DebugLog::KELog("Click_Code : " + action); }

// --- what a poster shows ------------------------------------------------------------------------

void SlotViewPosterItemBadge::InitBadge(Held<SlotGameData> game) {
  SlotCfg = std::move(game);
  SetBadgeState();
}
void SlotViewPosterItemBadge::SetBadgeState() {
  using enum SLOT_BADGE_TYPE;
  if (!SlotCfg) return object->SetActive(false);
  const SlotGameData& game = *SlotCfg;
  SLOT_BADGE_TYPE type = game.SlotBadgeType;
  // The machine played last is marked in the section of all machines, but only if it has no other
  // badge: a new one keeps TYPE_NEW there. The local copy of the type leaves the game's data
  // unchanged.
  if (type == TYPE_NONE && game.slotPlacementType == SLOT_INDICATOR_TYPE::INDICATOR_ALL &&
      game.GID == Managers::Data().SlotGame().LastPlaySlotID)
    type = TYPE_RECENTLY;
  object->SetActive(type != TYPE_NONE);
  SetShown(Badge_New, type == TYPE_NEW);
  SetShown(Badge_Hot, type == TYPE_HOT);
  SetShown(Badge_Featured, type == TYPE_FEATURED);
  SetShown(Badge_Ranking, type == TYPE_RANK);
  SetShown(Badge_popular, type == TYPE_POPULAR);
  SetShown(Badge_Recently, type == TYPE_RECENTLY);
}

void SlotViewPosterItemJackpot::SetJackPotInfo(int gameID) {
  int64_t money = Managers::Data().SlotGame().GetSlotGameJackpotMoney(gameID);
  // Without a positive amount the whole jackpot display is hidden, though the text is still
  // written.
  object->SetActive(money > 0);
  if (TxtMoney) TxtMoney->text = Utils::Money::GetCommaNumber(money);
}

namespace {
// The order matters to StateOf, where the first bundle that needs loading decides the state.
constexpr SLOT_ASSET_TYPE kBundles[] = {ASSET_TYPE_GAME, ASSET_TYPE_LOAD, ASSET_TYPE_HELP};

SLOT_DOWN_STATE StateOf(int gameID) {
  if (gameID == 0) return NONE;
  const SlotBundleManager& bundles = Managers::SlotBundle();
  // The downloader is asked before the bundles, since a machine that is queued or loading still
  // lacks bundles and would otherwise count as NEED_DOWN.
  if (auto unit = bundles.Downloader().GetDownLoadUnit(gameID))
    return unit->IsDownLoading ? DOWN_LOADING : DOWN_RESERVATION;
  for (SLOT_ASSET_TYPE type : kBundles) {
    SLOT_ASSET_INSTALL_STATE state = bundles.IsRequiredDownLoad_SlotAssetById(gameID, type);
    // If the game bundle is current and the load bundle is outdated, the result is NEED_UPDATE. If
    // the game bundle has to be downloaded, it is NEED_DOWN, whatever the other two need.
    if (state != SLOT_ASSET_INSTALL_STATE::NONE)
      return state == SLOT_ASSET_INSTALL_STATE::NEED_UPDATE ? NEED_UPDATE : NEED_DOWN;
  }
  return NONE;
}
}  // namespace

void SlotViewPosterItemInstall::SetMachine(int gameID) {
  // The handler is added once per component, however often the machine changes. It compares with
  // gameID_ at the time of the call, so it follows the machine shown now.
  if (!std::exchange(isListening_, true))
    Managers::SlotBundle().Downloader().OnChange.Add(this, [this](int changed) {
      if (changed == gameID_) CheckInstallState();
    });
  gameID_ = gameID;
  // Forgets the state of the former machine. Otherwise a poster that goes from a loading machine
  // to an installed one would announce a finished download.
  enState = NONE;
  CheckInstallState();
}

void SlotViewPosterItemInstall::CheckInstallState() {
  SLOT_DOWN_STATE state = StateOf(gameID_);
  // Only the step from loading to NONE counts as completion. A download that ends with a bundle
  // still lacking gives NEED_DOWN or NEED_UPDATE and falls through to the next line.
  if (enState == DOWN_LOADING && state == NONE) return DownLoadComplete();
  if (state != DOWN_LOADING) return SetInstallState(state);
  if (enState != DOWN_LOADING) DownLoadStart();
  // StateOf returns DOWN_LOADING only for a machine that has a unit, so the pointer is set here.
  // DownLoadStart runs on the first report alone; later ones just move the progress.
  DownloadProgress(Managers::SlotBundle().Downloader().GetDownLoadUnit(gameID_)->Fraction);
}

bool SlotViewPosterItemInstall::Tap() {
  // One that has yet to begin is taken back.
  if (Managers::SlotBundle().Downloader().RemoveDownLoadList(gameID_)) return false;
  // The remaining states start nothing: NONE lets the caller open the machine, while a running
  // download ignores the tap.
  if (enState != NEED_DOWN && enState != NEED_UPDATE) return enState == NONE;
  SoundHelper::ClickNormalButton();
  SetSlotGameDownLoad();
  return false;
}

void SlotViewPosterItemInstall::SetSlotGameDownLoad() {
  auto unit = std::make_shared<SlotGameDownInfoUnit>();
  for (SLOT_ASSET_TYPE type : kBundles)
    if (Managers::SlotBundle().IsRequiredDownLoad_SlotAssetById(gameID_, type) !=
        SLOT_ASSET_INSTALL_STATE::NONE)
      unit->SetSlotDownLoadItem(gameID_, type,
                                SlotBundleManager::GetAssetBundleName(gameID_, type));
  // The bundles may have arrived since enState was set. Then there is nothing to queue, and the
  // display is brought up to date instead.
  if (unit->SlotDownLoadItemList.empty())
    CheckInstallState();
  else
    Managers::SlotBundle().Downloader().AddDownLoadList(gameID_, std::move(unit));
}

// Shows the one mark that fits the state and hides the rest. NONE hides the whole object, and the
// completion mark is off in each case, so DownLoadComplete has to turn both on afterwards.
void SlotViewPosterItemInstall::SetInstallState(SLOT_DOWN_STATE state) {
  enState = state;
  object->SetActive(state != NONE);
  SetShown(NeedDownObject, state == NEED_DOWN);
  SetShown(ReservationObject, state == DOWN_RESERVATION);
  SetShown(DownLoadingObject, state == DOWN_LOADING);
  SetShown(NeedUpdateObject, state == NEED_UPDATE);
  SetShown(DownLoadCompleteObject, false);
}
void SlotViewPosterItemInstall::DownLoadStart() {
  SetInstallState(DOWN_LOADING);
  DownloadProgress(0);
}
void SlotViewPosterItemInstall::DownloadProgress(float fraction) {
  if (ImgProgress) ImgProgress->fillAmount = fraction;
  // The percentage is cut off, not rounded: 0.456 gives 45. The text has no percent sign;
  // SlotViewPosterItem::Describe adds one.
  if (TxtProgress) TxtProgress->text = std::to_string(static_cast<int>(fraction * 100));
}
void SlotViewPosterItemInstall::DownLoadComplete() {
  // enState becomes NONE before the mark is shown, so a tap can already open the machine during
  // that second.
  SetInstallState(NONE);
  if (!DownLoadCompleteObject) return;
  // SetInstallState(NONE) has just hidden the object that carries the completion mark.
  object->SetActive(true);
  if (object->IsActive()) StartRoutine(ShowComplete());  // its list may be hidden by now
}
Routine SlotViewPosterItemInstall::ShowComplete() {
  DownLoadCompleteObject->SetActive(true);
  co_await Seconds(1);
  DownLoadCompleteObject->SetActive(false);
}

// --- posters ------------------------------------------------------------------------------------

void SlotViewPosterItem::UpdateItem(SLOT_POSTER_KIND kind, Held<SlotGameData> game,
                                    SlotViewDataSource& dataSource) {
  // An empty handle leaves the poster as it was; a blank place is asked for with the id 0.
  if (!game) return;
  object->SetActive(true);
  _slotCfg = game;
  _gameID = static_cast<int>(game->GID);
  _posterKind = kind;
  // Comes last, because the sprite name is built from _gameID and _posterKind, and the badge reads
  // _slotCfg.
  SetThemeInfo(dataSource);
}

Ref<Sprite> SlotViewPosterItem::GetSlotPosterSprite(SlotViewDataSource& dataSource) const {
  std::string_view size = _posterKind == SLOT_POSTER_KIND::DOUBLE ? "S" : "L";
  // Machine 1067 in a double column gives Slot_Poster_S_1067 from the bundle VPX_SlotPoster_S; in
  // a single column both names have L.
  std::string name = Format("Slot_Poster_{0}_{1}", size, _gameID);
  // The entry is made before the sprite is fetched, so one lookup serves both cases. The cache
  // belongs to the data source and is shared by the posters that it fills.
  auto [cached, isNew] = dataSource.CachedPosters.try_emplace(name);
  if (isNew)
    cached->second = Managers::AssetBundle().GetSprite(Format("VPX_SlotPoster_{0}", size), name);
  return cached->second;
}

void SlotViewPosterItem::SetThemeInfo(SlotViewDataSource& dataSource) {
  _imgPoster->sprite = GetSlotPosterSprite(dataSource);
  // Both are hidden first, so that a blank place keeps neither from the former machine. The calls
  // below show them again where there is something to show.
  BadgeScript->object->SetActive(false);
  JackPotScript->object->SetActive(false);
  if (_gameID != 0) {
    BadgeScript->InitBadge(_slotCfg);
    JackPotScript->SetJackPotInfo(_gameID);
  }
  // Also called with 0: the install part then drops its former machine, stops reacting to its
  // downloads and hides itself.
  InstallScript->SetMachine(_gameID);
}

void SlotViewPosterItem::OnClick_Click() {
  if (!_slotCfg || _gameID == 0 || _gameID == static_cast<int>(SLOT_GID_TYPE::TYPE_COMINGSOON))
    return;
  // The player is on the way to another lobby, whose answer would take the machine's place.
  Ref<LobbySceneRoot> scene = Managers::Context().LobbyScene();
  if (scene && scene->MainBottomScript && scene->MainBottomScript->IsLeaving(BottomGameTab::Slot))
    return;
  // Tap has effects of its own, such as starting or cancelling a download, so it comes after the
  // checks above and runs once per click.
  if (InstallScript->Tap())
    LobbyTasks::EnterSlotGame(_slotCfg, Managers::Locator().Last()->ToString());
}

// SlotView::Describe uses the same form, so a machine has the same name in and out of view.
std::string SlotViewPosterItem::NameOf(const SlotGameData& game) {
  return Format("{0} ({1})", game.SlotName, game.GID);
}

void SlotViewPosterItem::Describe(Description& out) {
  out.HideChildren();
  std::string words;  // none for a blank place
  if (_slotCfg && _gameID != 0) {
    words = NameOf(*_slotCfg);
    // Adds the texts on the poster to its name: a jackpot text of 1,500 becomes ", jackpot 1,500",
    // and a progress text of 45 becomes ", 45%".
    for (const Ref<Text>& mark : object->GetComponentsInChildren<Text>())
      if (!mark->text.empty())
        words += (JackPotScript && mark == JackPotScript->TxtMoney ? ", jackpot " : ", ") +
                 mark->text + (InstallScript && mark == InstallScript->TxtProgress ? "%" : "");
  }
  out.Label(GetComponent<Button>(), words, std::to_string(_gameID));
}

}  // namespace client
