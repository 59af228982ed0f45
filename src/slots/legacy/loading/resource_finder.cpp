/*
 * Connects the objects of a loaded slot machine scene to the components that run the game.
 * SetFinder builds a short-lived Binder, whose BindAll goes through the scene area by area, looks
 * objects up by path, adds button and helper components and stores what it finds in the
 * controllers that the finder refers to. A lookup that must succeed throws Incomplete when it
 * fails, and SetFinder turns that into false; milder lookups leave a part out and go on. The order
 * of the steps matters, since some steps move, hide or destroy objects and later ones use
 * components that earlier ones added.
 */
#include "slots/legacy/loading/resource_finder.h"

#include "app/ui/animator_events.h"
#include "app/ui/touch_buttons.h"
#include "engine/content/localization.h"
#include "engine/ui/text.h"
#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_lists.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/display/interface_standard.h"
#include "slots/legacy/components/display/money_standard.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/components/features/bonus_standard.h"
#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/components/features/sto_controller.h"
#include "slots/legacy/features/special_symbols.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/host/messages.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/host/win_effect.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/hub/money_text.h"
#include "slots/legacy/loading/design_version.h"
#include "slots/legacy/reels/pay_line.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/reels/symbol.h"
#include "slots/legacy/texts/casino_text.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SlotResourceFinder, version, versionText, displayHelpVersion, mainReelManager,
       freeReelManager, stickyWildReelEvent, slotGameUserInterfaceStandard,
       slotGameControllerFreeStandard, slotGameControllerBonusStandard, slotGameButtonState,
       slotGameButton, slotGameControllerButton, slotGameMoneyBase, slotGameMoneyStandard,
       slotGameMoneyTextUUI2, slotGameSoundBase, slotGameSoundExtensionStandard,
       slotGameReelEventStandard, slotGameJackpotText, JacpotPopupEvent, slotEventAnimation,
       symbolManagerSprite, characterManager, slotScoreResult, effectController)

class SlotResourceFinder::Binder {
 public:
  struct Incomplete {};  // thrown once the box has told what the design lacks

  // The finder's interface, reel event, button state and button references must already be set,
  // because the members below dereference them during construction.
  explicit Binder(SlotResourceFinder& finder) : finder_(finder) {}

  // BindCore comes before the first UseFunc question, BindCameras before BindBottomBar, which
  // fetches the touch component added there, and BindInterface before BindFreeGames, which moves
  // the FreeGame object whose texts BindInterface finds by path.
  void BindAll() {
    BindCore();
    BindCameras();
    BindSounds();
    BindInterface();
    BindReels();
    if (!UseFunc(Flag::NO_BONUS)) BindBonusGame();
    BindBottomBar();
    BindReelEvents();
    BindResult();
    BindThemeParts();
    BindStage();
    BindWinEffect();
    BindFreeGames();
    finder_.JacpotPopupEvent->Init();
    FinishBinding();
  }

 private:
  using Place = Ref<SceneObject>;

  // Shows no message of its own, so pass it the result of a lookup that has already reported the
  // failure; otherwise loading stops without a word to the user.
  template <class T>
  static Ref<T> Required(Ref<T> found) {
    if (!found) throw Incomplete{};
    return found;
  }
  // The lookups differ in what a missing object costs: Quiet gives null without a message,
  // Optional gives null after a message, and Need gives a message and then abandons the whole
  // binding. Callers of the first two have to test for null.
  static Place Quiet(std::string_view path) { return GetCheckFinderObject(path, false); }
  static Place Optional(std::string_view path) { return GetCheckFinderObject(path, true); }
  static Place Need(std::string_view path) { return Required(Optional(path)); }
  // The path is relative to parent, which must not be null because the lookup calls Find on it
  // directly.
  static Place Need(Place parent, std::string_view path) {
    return Required(GetCheckFinderChildObject(parent, path, true));
  }
  template <class T>
  static Ref<T> Part(Place holder) {
    return Required(GetCheckFinderComponent<T>(holder));
  }
  template <class T>
  static Ref<T> Part(std::string_view path) {
    return Part<T>(Need(path));
  }
  // The object at the path is required, but sources in it are not: an object without any gives an
  // empty list and binding goes on.
  static std::vector<Ref<AudioSource>> SoundsOf(std::string_view path) {
    return Need(path)->GetComponentsInChildren<AudioSource>();
  }

  // Adds the OutGameInterface component that BindWayOut later reaches through Instance(), so this
  // has to precede the bottom bar. A scene without GameFunction only causes a message, and the
  // flags component is then not added.
  void BindCore() {
    CheckDesignVersion(*Need("version"), finder_.version, *finder_.versionText);
    Need("OutGameInterface")->AddComponent<OutGameInterface>();
    if (Place gate = Quiet("SlotGameSendMessageGate"))
      gate->AddComponent<SlotGameSendMessageGate>();
    if (Place holder = Optional("GameFunction")) {
      Ref<SlotGameFunction> flags = holder->AddComponent<SlotGameFunction>();
      flags->SetParentObject(holder);
      flags->SlotGameFunctionInit();
    }
  }

  // The ButtonTouch added to the game camera is required again by BindAutoSpin, which would
  // abandon the binding if it were not there yet.
  static void BindCameras() {
    Need("Camera/GameCamera")->AddComponent<ButtonTouch>();
    if (Place camera = Optional("Camera/CinematicCamera")) camera->AddComponent<ButtonTouch>();
    Need("GUICamera")->SetParent(Need("/Camera"), true);
  }

  void BindSounds() {
    SlotGameSoundBase& music = *finder_.slotGameSoundBase;
    auto& stops = *finder_.slotGameSoundExtensionStandard;
    music.audioMainBgmSource = Part<AudioSource>("Sound/MainBGM");
    music.audioReelBgmSource = SoundsOf("Sound/MainLoop");
    music.audioFreeBgmSource = Part<AudioSource>("Sound/FreeBGM");
    // The result is dropped on purpose of the check alone: a design without this source is
    // refused, though nothing here keeps it.
    Part<AudioSource>("Sound/FreeLoop");
    stops.reelBreakFree = SoundsOf("Sound/ReelStop/Free");
    stops.reelBreakBonus = SoundsOf("Sound/ReelStop/Bonus");
    if (auto coins = SoundsOf("Sound/CoinLoop"); !coins.empty())
      finder_.slotGameMoneyStandard->SetSound(coins);
    // The design passes this number as the x of an object's local position, and the cast cuts off
    // the fraction, so 2.0 gives 2 and 1.9 gives 1. Without the object ReelBreakType keeps its
    // earlier value.
    if (Place option = Optional("Option/ReelBreakType"))
      stops.ReelBreakType = static_cast<int>(option->LocalPosition().x);
    Need("Sound/CoinLoop")->Destroy();
  }

  void BindInterface() {
    // One object has to carry both the CasinoText and the Localizer; lacking either one stops the
    // binding.
    Place message = Need("Cinematic/AnimatorNotControl/GameMessage/Text_Message");
    interface_.gameMessageText = Part<CasinoText>(message);
    interface_.gameMessageLocalizeText = Part<Localizer>(message);
    interface_.textBaseMultiply =
        Part<zq::zqLudraText>("FreeGame/GUI/Sprite_MultiplierBG/Text_Multiply");
    interface_.textFreeCount = Part<zq::zqLudraText>("FreeGame/GUI/Sprite_CountBG/Text_Count");
    interface_.effectWin = Need("/AwardEvent");
    reelEvents_.spriteBlind = Need("/AwardEvent/Sprite_Blind");
    // An object without children counts as absent, so freeAddCountEvent is then left as it was.
    if (Place added = Optional("FreeGame/FreeAwardSpin"); added && added->ChildCount() > 0)
      interface_.freeAddCountEvent = added;
    // Hidden only after the lookups of the object and of its Sprite_Blind child, so neither
    // depends on how Find treats inactive objects.
    interface_.effectWin->SetActive(false);

    auto& animators = finder_.slotEventAnimation->eventObjects;
    // Emptied first so that another run does not list the same animators twice. The two branches
    // read below leave out Cinematic/AnimatorNotControl, where the game message sits.
    animators.clear();
    for (const char* path : {"Character/AnimatorControl", "Cinematic/AnimatorControl"})
      for (const auto& animator : Need(path)->GetComponentsInChildren<Animator>())
        animators.push_back(animator);
  }

  // The design carries its layout numbers in transforms: the scale of SymbolSize, the y of
  // SymbolSpace and the x of ReelWidth. The main and free reels get the same position, width and
  // spacing.
  void BindReels() {
    SymbolManagerSprite& symbols = *finder_.symbolManagerSprite;
    symbols.Init();
    // baseSymbol is assigned between Init and FindBaseSymbol; keep it ahead of the latter, which
    // takes no argument and so can learn of the object only through shared state.
    symbols.baseSymbol = Need("SpriteSymbolBase/SymbolBase");
    symbols.symbolSize = Need("ReelInfo/SymbolSize")->LocalScale();
    symbols.FindBaseSymbol();
    int space = static_cast<int>(Need("ReelInfo/SymbolSpace")->Position().y);
    // Both parts are truncated before they are added, not after: a size of 150.6 and a space of
    // 10.9 give 150 + 10 = 160, while truncating the sum of 161.5 would give 161. The reels
    // receive the same truncated space, which keeps the two in step.
    symbols.symbolHeight["default"] = static_cast<int>(symbols.symbolSize.y) + space;
    for (Ref<ReelManager> reels : {finder_.mainReelManager, finder_.freeReelManager}) {
      reels->reelPosition = Need("ReelInfo/ReelPosition")->Position();
      reels->reelWidth = std::trunc(Need("ReelInfo/ReelWidth")->Position().x);
      reels->symbolSpace = static_cast<float>(space);
    }
  }

  // A game with the id 12 needs an object named 12_Bonus. If it is missing, a message appears and
  // the rest is skipped, yet loading still succeeds; once it is found, a missing BonusGame or
  // cover does fail the load. The cover is looked up before BonusGame moves to its new parent,
  // while its path still holds.
  void BindBonusGame() {
    Place game = Optional(Format("{0}_Bonus", BaseClient::GameID()));
    if (!game) return;
    auto& bonus = *finder_.slotGameControllerBonusStandard;
    Hub().bonusGameController->bonusGameObject = game;
    bonus.bonusCoverEvent = Part<Animator>("BonusGame/CoverMain");
    Need("BonusGame")->SetParent(bonus.object, true);
    bonus.bonusCoverEvent->object->SetActive(false);
  }

  void BindBottomBar() {
    auto bar = Need("MainGame/Controller/Canvas")->AddComponent<SlotGameBottomUICanvasButtons>();
    Place spin = Need("Button_Spin"), autoSpin = Need("Button_AutoSpin");
    // Help needs its object, whereas home and shop may be absent from the design. Any of the three
    // pointers in bar can end up null, as an object without a Button component is accepted too.
    bar->help = BindWayOut(Need("Button_Help"), &OutGameInterface::GoToHelp);
    bar->home = BindWayOut(Quiet("ButtonHome"), &OutGameInterface::GoToHome);
    bar->shop = BindWayOut(Quiet("ButtonShop"), &OutGameInterface::GoToShop);

    // The button state and the game button share this one ButtonBase, so a change made through
    // either is seen by both.
    buttonState_.buttonSpin = gameButton_.buttonSpin =
        SetButton(spin, finder_.slotGameControllerButton->object, "SpinButtonTouch", "0");
    buttonState_.buttonSpinAnimator = spin->GetComponent<Animator>();
    spin->AddComponent<SlotGameSpinButtonTab>();

    // Tells two designs apart: Button_Bet means a list of sprite buttons, and its absence is no
    // error but selects the canvas list under Bottom_Bet, which is then required. Either way bet
    // ends up non-null for the text lookups that follow.
    Place bet = Quiet("Button_Bet");
    if (bet)
      BindSpriteBets(bet);
    else
      BindCanvasBets(bet = Need("Bottom_Bet"), *bar);
    gameButton_.betPointText = Part<CasinoText>(Need(bet, "Text_BetPoint"));
    gameButton_.betLineText = Part<zq::zqLudraText>(Need(bet, "Text_bet"));
    BindAutoSpin(autoSpin);
    buttonState_.slotGameBottomUICanvasButtons = bar;
    if (Place won = Quiet("Text_WinPoint"))
      finder_.slotGameMoneyTextUUI2->winPointText = won->GetComponent<CasinoText>();
  }

  // Passes null through: a null holder or one without a Button gives null and no click handler is
  // added.
  static Ref<Button> BindWayOut(Place holder, void (OutGameInterface::*way)()) {
    Ref<Button> button = holder ? holder->GetComponent<Button>() : nullptr;
    if (button) button->onClick.Add(&OutGameInterface::Instance(), way);
    return button;
  }

  // Picking an entry involves two messages. The entries are set up by the callers to send
  // SelectedListBox to the object that holds the list, while the list itself gets the controller's
  // object and the message given here, such as SetBetPerLine.
  template <class T>
  Ref<T> SetListButton(Place button, std::string message) {
    Ref<T> list = button->AddComponent<T>();
    list->listBox = Need(button, "List");
    list->sendMessageTarget = finder_.slotGameControllerButton->object;
    list->sendMessageName = std::move(message);
    return list;
  }

  void BindSpriteBets(Place bet) {
    // With a null target SetButton makes the button its own target, so the message goes to the
    // object that receives the ButtonBet component next.
    buttonState_.buttonBet = SetButton(bet, nullptr, "RepressListBoxButton", "");
    Ref<ButtonBet> list = SetListButton<ButtonBet>(bet, "SetBetPerLine");
    buttonState_.buttonBetListBox = gameButton_.buttonBet = list;
    // All nine entries, named 1 to 9, must exist. They are stored from index 0, so betButtons[0]
    // is the entry named 1.
    for (int number = 1; number <= 9; ++number) {
      std::string name = std::to_string(number);
      list->betButtons.push_back(
          SetButton(Need(bet, "List/" + name), bet, "SelectedListBox", name));
    }
    // May be null: this plain Find neither reports a missing effect nor stops the binding.
    list->buttonBetEffect = bet->Find("ButtonBetEffect");
  }

  void BindCanvasBets(Place bet, SlotGameBottomUICanvasButtons& bar) {
    ButtonBetList& list = *bet->AddComponent<ButtonBetList>();
    buttonState_.buttonBetList = &list;
    bar.bet = Part<Button>(Need(bet, "Click_Bet"));
    bar.bet->onClick.Add(&list, &ButtonBetList::RepressBetList);
    list.listBox = Need(bet, "List");
    // The number of children sets the number of bets, and they must be named 1, 2, 3 and so on
    // without gaps. With five children the names 1 to 5 are looked up, so an extra decorative
    // child in List would make the lookup of a sixth name fail.
    for (int i = 0; i < static_cast<int>(list.listBox->ChildCount()); ++i) {
      list.betButtons.push_back(Part<Button>(Need(list.listBox, std::to_string(i + 1))));
      // The handler gets the index, not the name: the entry named 3 calls SelectedBetList(2). i is
      // captured by copy because the loop variable is gone when the click comes, while list refers
      // to the component, which must outlive the handler.
      list.betButtons.back()->onClick.Add(&list, [&list, i] { list.SelectedBetList(i); });
    }
    list.buttonBetEffect = bet->Find("ButtonBetEffect");
  }

  void BindAutoSpin(Place holder) {
    buttonState_.buttonAutoSpinStop = gameButton_.buttonAutoSpinStop =
        SetButton(Need(holder, "Button_AutoSpinStop"), finder_.slotGameControllerButton->object,
                  "AutoSpinButtonTouch", "");
    Ref<ButtonAutoSpin> list = SetListButton<ButtonAutoSpin>(holder, "OnClickAutoSpin");
    buttonState_.buttonAutoSpin = gameButton_.buttonAutoSpin = list;
    for (std::string_view count : autoSpinCounts) {
      // Only the object's name is changed for the endless choice: the entry is looked up as
      // List/Infinity but still sends -1. Other counts serve as both name and value.
      std::string name(count == "-1" ? "Infinity" : count);
      list->autoSpinButtons.push_back(
          SetButton(Need(holder, "List/" + name), holder, "SelectedListBox", std::string(count)));
    }
    list->gameCameraTouch = Part<ButtonTouch>("Camera/GameCamera");
    // SetButtonPath answers a missing button with a message and null; Required turns that null
    // into a failed load.
    list->quitAutoSpin = Required(
        SetButtonPath("MainGame/Controller/Canvas/QuitAutoSpin", holder, "QuitAutoSpin", ""));
    list->autoSpinCountText = Part<zq::zqLudraText>(Need(holder, "Text_AutoSpinCount"));
    list->autoSpinMoveText = Part<zq::zqLudraText>(Need(holder, "MoveCount/MoveCountText"));
    // Called once the entries, camera, quit button and texts are in place, so Init can rely on
    // them.
    list->Init();
    buttonState_.buttonAutoSpinPos = holder->LocalPosition();
  }

  void BindReelEvents() {
    reelEvents_.payLineController = Part<PayLineController>("PayLineController");
    reelEvents_.rtsAnimator = Part<Animator>("RTS");
    reelEvents_.slotGameButtonState = &buttonState_;
    if (Place table = Quiet("PayLine")) reelEvents_.payLineAnimator = Part<Animator>(table);
    // One object's position packs three delays: x for the usual one, y for free and automatic
    // play, z for all lines. Without the object the delays keep their earlier values.
    if (Place timing = Quiet("ReelInfo/PayLinesInfo")) {
      SlotGameReelEventBase& lines = *Hub().reelEvent;
      lines.lineEventDelay = timing->Position().x;
      lines.lineEventDelayFreeAndAuto = timing->Position().y;
      lines.lineEventDelayAll = timing->Position().z;
    }
    if (UseFunc(Flag::VIVAZUZOV_FREE)) {
      auto special = Need("SpecialSymbolEvent")->AddComponent<SpecialSymbolEvent>();
      reelEvents_.specialSymbolEvent = special;
      special->object->SetActive(false);
      FindInScene<SlotGameStateGameStop>()->extend = special;
    }
  }

  // Both objects are looked up before the test, so a design lacking both shows two messages. The
  // result panel is then left out without failing the load, but once both exist their text and
  // button are required.
  static void BindResult() {
    Place panel = Optional("Result"), holder = Optional("ShowResult");
    if (!panel || !holder) return;
    SlotScoreResult& result = *Part<SlotScoreResult>(holder);
    if (Place delay = Optional("Option/DelayResult")) result.delay = delay->LocalPosition().x;
    result.textScore = Part<CasinoText>("Result/Canvas/Text_Score");
    result.target = panel;
    // A canvas button calls PressOK directly and must also have an AudioSource. Otherwise
    // Result/Button_OK is required and sends PressOK as a message to the holder; enterSound is not
    // set in that case.
    if (Place button = Quiet("Result/Canvas/Button")) {
      result.enterSound = Part<AudioSource>(button);
      Part<Button>(button)->onClick.Add(&result, &SlotScoreResult::PressOK);
    } else {
      SetButton(Need("Result/Button_OK"), holder, "PressOK", "");
    }
    // Moved and hidden last, because the lookups above use paths that begin at Result.
    panel->SetParent(holder, true);
    panel->SetActive(false);
  }

  void BindThemeParts() {
    if (UseFunc(Flag::RARUVIRAZEREV_FREE)) {
      auto& texts = finder_.slotGameJackpotText->raruvIrazerevJackpot;
      // Resets the list as well as filling index 0, so a repeated run does not shift the grades.
      // The order of the names decides the index: Peta is 1, Tera 2, Giga 3 and Mega 4.
      texts.assign(1, nullptr);  // by grade, and there is no grade 0
      for (const char* grade : {"Peta", "Tera", "Giga", "Mega"})
        texts.push_back(Part<CasinoText>(std::string("Jackpot/Canvas/Text_") + grade));
    }
    if (UseFunc(Flag::STIKY_WILD)) {
      auto sticky = FindInScene<StickyWildReelStopReelEvent>();
      // The state has a single extend slot, which BindReelEvents may already have filled with the
      // special symbol event. This step runs later, so with both flags on the sticky wild replaces
      // it.
      FindInScene<SlotGameStateGameStop>()->extend = sticky;
      sticky->stickyWildReelEvent = finder_.stickyWildReelEvent;
    }
  }

  void BindStage() {
    if (Place holder = Quiet("STO")) {
      Ref<SlotGameSTOController> countdown = holder->AddComponent<SlotGameSTOController>();
      // Neither the animator nor the text object is checked, so both may be null when Init runs.
      countdown->targetAnimator = holder->GetComponent<Animator>();
      countdown->targetText = holder->Find("Root/count");
      interface_.stoController = countdown;
      countdown->Init();
    }
    FindInScene<RestoreLevel>()->InitRestoreLevel(Need("RestoreLevel"));
    CharacterManager& characters = *finder_.characterManager;
    characters.character = Need("Character");
    characters.interaction = Need("InteractionCharacter");
  }

  void BindWinEffect() {
    WinEffect& win = *Part<WinEffect>("WinEffect");
    win.effect = Part<Animator>("/Effect");
    win.scoreText = Part<CasinoText>(Need(win.effect->object, "BigWin_Point"));
    // The object itself is kept, unlike in BindResult, where the delay is read from the position
    // once and stored as a number.
    win.scoreDelay = Need("Option/DelayBigWin");
    if (Place popup = Quiet("/Effect/FreegamePopup")) {
      // The text objects are required, but their CasinoText components are not checked and can be
      // null. DelayScatter is demanded only of designs that have this popup.
      win.freeCountText = Need(popup, "FreeCountText")->GetComponent<CasinoText>();
      win.freeScoreText = Need(popup, "FreeScoreText")->GetComponent<CasinoText>();
      win.scatterDelay = Need("Option/DelayScatter");
    }
    if (Quiet("/Effect/5_Of_A_Kind")) {
      Ref<SlotGameFiveOfKinds> five = FindInScene<SlotGameFiveOfKinds>();
      // Shares the animator found above, so this must stay after win.effect is set.
      five->effect = win.effect;
      SlotGameSendMessageGate::Instance().slotGameFiveOfKinds = five;
    }
    FindInScene<WinScoreEffect>()->slotGameButton = &gameButton_;

    Place toast = Need("/JackpotTounamentWinPopup/ToastPopup");
    gameButton_.slotGameShareToastPopup = toast->AddComponent<SlotGameShareToastPopup>();
    gameButton_.slotGameShareToastPopup->audioSource = toast->GetComponent<AudioSource>();
  }

  // The cover, GUI and event animators are found by their FreeGame paths before the object gets
  // its new parent, and the cover and GUI are hidden at the end. Lookups by the old path belong
  // before this step.
  void BindFreeGames() {
    auto& free = *finder_.slotGameControllerFreeStandard;
    free.freeCoverEvent = Part<Animator>("FreeGame/CoverMain");
    free.freeGUIEvent = Part<Animator>("FreeGame/GUI");
    interface_.freeMultiplyEvent = Part<Animator>("FreeGame/Event");
    finder_.StartRoutine(free.UpdateFreeGameCount(0));
    Need("FreeGame")->SetParent(free.object, true);
    free.freeCoverEvent->object->SetActive(false);
    free.freeGUIEvent->object->SetActive(false);
  }

  SlotResourceFinder& finder_;
  // These references are initialized from finder_, so finder_ has to stay declared above them:
  // members are initialized in the order of declaration.
  SlotGameUserInterfaceStandard& interface_ = *finder_.slotGameUserInterfaceStandard;
  SlotGameReelEventStandard& reelEvents_ = *finder_.slotGameReelEventStandard;
  SlotGameButtonState& buttonState_ = *finder_.slotGameButtonState;
  SlotGameButton& gameButton_ = *finder_.slotGameButton;
};

// Only Incomplete becomes false; other exceptions pass through. Nothing is rolled back on failure,
// so components added, objects moved and references stored before the failing step remain.
bool SlotResourceFinder::SetFinder() {
  try {
    Binder(*this).BindAll();
    return true;
  } catch (const Binder::Incomplete&) {
    return false;
  }
}

void SlotResourceFinder::RefreshVersionText() {
  AddServerVersion(*versionText, displayHelpVersion);
}

// Returns null for a missing object whatever popup says; popup only decides whether the user is
// told.
Ref<SceneObject> SlotResourceFinder::GetCheckFinderObject(std::string_view path, bool popup) {
  Ref<SceneObject> found = World::Current().Find(path);
  if (!found && popup) BaseClient::POPUP_ErrorFinder(std::string(path) + " is null");
  return found;
}

Ref<SceneObject> SlotResourceFinder::GetCheckFinderChildObject(Ref<SceneObject> parent,
                                                               std::string_view path, bool popup) {
  Ref<SceneObject> found = parent->Find(path);
  if (!found && popup) BaseClient::POPUP_ErrorFinder(std::string(path) + " is null");
  return found;
}

// For a holder named Bet and the type Button the message reads
// "objectName::Bet::componentName::Button is null".
void SlotResourceFinder::ReportMissing(const SceneObject& holder, const Class& type) {
  BaseClient::POPUP_ErrorFinder(
      Format("objectName::{0}::componentName::{1} is null", holder.name, std::string(type.name)));
}

// The button must not be null. A null target means the button's own object, and an Animator on it
// brings a ButtonAnimator along. The audio source is optional and stays null if the object has
// none.
Ref<ButtonBase> SlotResourceFinder::SetButton(Ref<SceneObject> button, Ref<SceneObject> target,
                                              std::string message, std::string value) {
  Ref<ButtonBase> base = button->AddComponent<ButtonBase>();
  if (Ref<Animator> looks = button->GetComponent<Animator>())
    button->AddComponent<ButtonAnimator>()->animator = looks;
  base->sendMessageTarget = target ? target : button;
  base->audioSource = button->GetComponent<AudioSource>();
  base->sendMessageName = std::move(message);
  base->sendMessageValue = std::move(value);
  return base;
}

// Unlike SetButton, this leaves a null target null and sets up neither animator nor sound. A
// missing button gives null after a message, so the caller must check the result.
Ref<ButtonBase> SlotResourceFinder::SetButtonPath(std::string_view path, Ref<SceneObject> target,
                                                  std::string message, std::string value) {
  Ref<SceneObject> button = GetCheckFinderObject(path, true);
  if (!button) return nullptr;
  Ref<ButtonBase> base = button->AddComponent<ButtonBase>();
  base->sendMessageTarget = target;
  base->sendMessageName = std::move(message);
  base->sendMessageValue = std::move(value);
  return base;
}

}  // namespace client::legacy
