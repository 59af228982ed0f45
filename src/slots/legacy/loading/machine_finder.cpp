/*
 * Binds a loaded design to the machine through the ids on its FinderID tags. FinderInit collects
 * and sorts the tags, refuses a design that lacks a needed one, and passes the rest to a Binder,
 * which picks a method by the hundreds of the id. These methods add components, fill fields and
 * connect clicks. The Binder looks up the scene's own components once, and shares three that it
 * adds on the way: director_, autoSpin_ and bet_. Work that needs the bound design, such as
 * switching off unused free reels, follows after the loop.
 */
#include "slots/legacy/loading/machine_finder.h"

#include "engine/content/localization.h"
#include "engine/ui/text.h"
#include "slots/legacy/bonus/select/select_game.h"
#include "slots/legacy/bonus/select_window.h"
#include "slots/legacy/components/buttons/bottom_bar.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/help.h"
#include "slots/legacy/components/display/interface_standard.h"
#include "slots/legacy/components/display/money_standard.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/components/features/bonus_standard.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/components/features/sto_controller.h"
#include "slots/legacy/design/animator_event.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/features/free_retrigger.h"
#include "slots/legacy/features/multiplier.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/features/unicorn.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/design_version.h"
#include "slots/legacy/reels/anticipation.h"
#include "slots/legacy/reels/pay_line.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/themes/jackpots/free_panel.h"
#include "slots/legacy/themes/jackpots/heart_game.h"
#include "slots/legacy/themes/vizudur/reels.h"
#include "zqlibs/text/draw_number.h"

namespace client::legacy {

// The lever of a classic machine spins when it is let go.
class SlotMachineLever : public Component, public PointerDownHandler, public PointerUpHandler {
  COMPONENT(SlotMachineLever, Component)
 public:
  // The release goes to the object that took the press.
  void OnPointerDown(PointerEvent&) override {}
  void OnPointerUp(PointerEvent&) override {
    FindInScene<SlotMachineGameButton>()->SpinButtonRever();
  }
};

FIELDS(SlotMachineLever)
FIELDS(SlotMachineFinder, version, versionText, mainReelManager, freeReelManager)

// The ids come in ascending order, and a later one may rely on what an earlier one has added.
class SlotMachineFinder::Binder {
 public:
  explicit Binder(SlotMachineFinder& finder) : finder_(finder) {}

  void Bind(OBJECT_ID id, SceneObject& tagged) {
    // Integer division gives the group: an id of 412 yields 4 and goes to BindGeometry, one of
    // 1103 yields 11 and goes to BindSound. A group without a case, such as 10, falls to
    // BindOther, which ignores ids that it doesn't know.
    switch (static_cast<int>(id) / 100) {
      case 0: return BindCore(id, tagged);
      case 1: return BindOption(id, tagged);
      case 2:
      case 3: return BindEvent(id, tagged);
      case 4: return BindGeometry(id, tagged);
      case 5:
      case 6:
      case 7: return BindFeature(id, tagged);
      case 8: return BindButton(id, tagged);
      case 9: return BindText(id, tagged);
      case 11: return BindSound(id, tagged);
      default: return BindOther(id, tagged);
    }
  }

 private:
  using enum FinderID::OBJECT_ID;

  void BindCore(OBJECT_ID id, SceneObject& tagged) {
    switch (id) {
      case vesrion: CheckDesignVersion(tagged, finder_.version, *finder_.versionText); break;
      case animation_director:
        // Later bindings copy director_ into the award, auto spin, bet and bonus parts. They would
        // copy an empty reference if this tag were bound after them.
        director_ = tagged.AddComponent<SlotMachineAnimatorDirector>();
        // The character's own tag is bound in a later group, but FindTarget searches the whole
        // list and can already return its object.
        director_->CharacterAnimator = finder_.FindTarget<Animator>(character_main);
        Hub().slotMachineAnimatorDirector = director_;
        FindInScene<SlotMachineEventAnimation>()->CharacterAnimator = director_->CharacterAnimator;
        break;
      case outGame_interface: tagged.AddComponent<OutGameInterface>(); break;
      case state_machine: TakeOverFlow(tagged); break;
      default: break;
    }
  }

  // Moves the design's state graph onto the scene's StateMachine. The lists of its AnimatorEvent
  // are copied into a new component there, and the animation layer gets a new parent, both before
  // the graph is handed over and the design's object destroyed. The events and the layer are
  // optional, but the design must have an Animator.
  static void TakeOverFlow(SceneObject& design) {
    Ref<StateMachine> machine = FindInScene<StateMachine>();
    if (Ref<AnimatorEvent> events = design.GetComponent<AnimatorEvent>()) {
      Ref<AnimatorEvent> copy = machine->object->AddComponent<AnimatorEvent>();
      copy->setAudioList = events->setAudioList;
      copy->setLayerList = events->setLayerList;
      copy->setParamList = events->setParamList;
      copy->sendMessageList = events->sendMessageList;
      copy->setTransformList = events->setTransformList;
    }
    if (Ref<SceneObject> layer = design.Find("AnimationLayer"))
      layer->SetParent(machine->object, true);
    machine->animator->SetController(design.GetComponent<Animator>()->Controller());
    design.SetActive(false);  // or its own animator would run the graph for the rest of this frame
    design.Destroy();
  }

  // A design keeps its values in the transforms of these objects.
  void BindOption(OBJECT_ID id, SceneObject& tagged) {
    // For the simple options this is the whole value: x = 1.5 on option_resultDelay gives a delay
    // of 1.5. Other cases hand over the object itself or read its children.
    float value = tagged.LocalPosition().x;
    switch (id) {
      case option_gameFunc: {
        // The flags must be there before the buttons are bound, since UseFunc then decides which
        // methods their clicks call. The order of the groups sees to that.
        Ref<SlotGameFunction> flags = tagged.AddComponent<SlotGameFunction>();
        flags->SetParentObject(&tagged);
        flags->SlotGameFunctionInit();
        break;
      }
      case option_resultDelay: result_->delay = value; break;
      case option_bigWinDelay:
        winEffect_->delay = &tagged;
        winEffect_->slotMachineGameButton = gameButton_;
        break;
      case option_reelBreakType:
        // Rounded, because a cast alone would turn a position of 1.9999 into 1. The result must be
        // a valid value of the enum, as nothing checks it here.
        sounds_->InitReelBreakType =
            static_cast<SlotGameSoundExtensionCommon::ReelStopSoundType>(std::lrint(value));
        break;
      case option_restoreLevel: FindInScene<RestoreLevel>()->InitRestoreLevel(&tagged); break;
      case option_reelSpeedInfo: ReadSpeeds(tagged); break;
      case option_scatterDelay: retrigger_->ScatterDelay = value; break;
      default: break;
    }
  }

  static void ReadSpeeds(const SceneObject& table) {
    ReelSpeed::Presets presets;
    for (SceneObject* row : table.Children()) {
      Vec3 values = row->LocalPosition();
      // The row's name, not its place, selects the preset. Any name other than "Slow" and "Normal"
      // goes to slot 2, so of two such rows the later one counts.
      size_t slot = row->name == "Slow" ? 0 : row->name == "Normal" ? 1 : 2;
      // A position holds only three numbers, so the fourth is kept in the x of the row's scale.
      presets[slot] = ReelSpeedInfo{values.x, values.y, values.z, row->LocalScale().x};
    }
    FindInScene<ReelSpeed>()->SetReelSpeedInfo(presets);
  }

  void BindEvent(OBJECT_ID id, SceneObject& tagged) {
    switch (id) {
      case character_main: FindInScene<CharacterManager>()->character = &tagged; break;
      case character_interaction: FindInScene<CharacterManager>()->interaction = &tagged; break;
      case event_effectController:
        tagged.AddComponent<EffectController>()->director = director_;
        break;
      case event_award:
        // The interface and the reel events share this one object, which stays hidden until it is
        // needed.
        interface_->effectWin = reelEvents_->awardEvent = &tagged;
        reelEvents_->director = director_;
        tagged.SetActive(false);
        break;
      case event_autoSpin: BindAutoSpin(tagged); break;
      case event_payLineController:
        reelEvents_->payLineController = tagged.GetComponent<PayLineController>();
        reelEvents_->paylines = &tagged;
        break;
      case event_stoAnimator: {
        Ref<SlotGameSTOController> countdown = tagged.AddComponent<SlotGameSTOController>();
        countdown->targetAnimator = tagged.GetComponent<Animator>();
        countdown->targetText = finder_.FindTarget(text_stoCount);
        // Takes the place of whatever controller the interface held before.
        interface_->stoController = countdown;
        // Comes last, once the animator and the text are set.
        countdown->Init();
        break;
      }
      case event_classicRever:
        Bar(tagged).rever = tagged.GetComponent<Image>();
        tagged.AddComponent<SlotMachineLever>();
        break;
      case event_pharaohFree: Add(reelEvents_->slotMachinePharaohSymbolEvent, tagged); break;
      case event_jackpotToaost:
        Add(gameButton_->slotGameShareToastPopup, tagged).audioSource =
            tagged.GetComponent<AudioSource>();
        break;
      case event_attachWild: Add(reelEvents_->slotMachineAttachWildEvent, tagged); break;
      case event_attachBlockSymbol: Add(reelEvents_->slotMachineUnicornSymbolEvent, tagged); break;
      case event_attachSymbol: Add(reelEvents_->slotMachineAttachSymbolEvent, tagged); break;
      default: break;
    }
  }

  void BindAutoSpin(SceneObject& tagged) {
    // Also fills autoSpin_, on which button_quitAutoSpin and, in classic machines,
    // button_stopAutoSpin rely. Both are in the button group and so are bound later.
    SlotMachineButtonAutoSpin& list = Add(autoSpin_, tagged);
    buttonState_->buttonAutoSpin = gameButton_->slotMachineButtonAutoSpin = autoSpin_;
    list.slotGameControllerButton = Hub().button;
    list.slotMachineGameButtonState = buttonState_;
    // The buttons and texts belong to later groups, so they are fetched from the tag list here
    // instead of waiting for their own turn.
    list.buttonSpin = finder_.FindTarget<Selectable>(button_spin);
    list.buttonAutoSpins = finder_.FindTargets<Button>(button_autoSpinList);
    list.animatorAutoSpin = director_;
    list.autoSpinCountText = finder_.FindTarget<CasinoString>(text_autoSpinCount);
    list.autoSpinMoveText = finder_.FindTarget<CasinoString>(text_autoSpinMoveCount);
    // Buttons and counts are paired by position, up to the end of the shorter list: with four
    // buttons and five counts, the fifth count can't be chosen. The index is captured by value
    // because the loop is over when a click comes, while the list refers to the component itself.
    for (size_t i = 0; i < std::min(autoSpinCounts.size(), list.buttonAutoSpins.size()); ++i)
      list.buttonAutoSpins[i]->onClick.Add(&list,
                                           [&list, i] { list.SelectedListBox(autoSpinCounts[i]); });
  }

  void BindGeometry(OBJECT_ID id, SceneObject& tagged) {
    SymbolManagerSprite& symbols = SymbolManagerSprite::Instance();
    if (id == symbol_symbolBase) {
      symbols.Init();
      symbols.baseSymbol = &tagged;
    } else if (id == symbol_symbolSize) {
      // The scale holds the symbol size. Each child gives the height for the symbol that bears its
      // name, with any fraction cut: a child "Wild" at y = 2 gives 2.
      symbols.symbolSize = tagged.LocalScale();
      for (SceneObject* symbol : tagged.Children())
        symbols.symbolHeight[symbol->name] = static_cast<int>(symbol->LocalPosition().y);
    }
    // The main and the free reels get the same position and width, and either manager may be
    // unset. For the two symbol ids above, neither test matches and the loop changes nothing.
    for (Ref<ReelManager> reels : {finder_.mainReelManager, finder_.freeReelManager}) {
      if (reels && id == symbol_reelPostion) reels->reelPosition = tagged.Position();
      if (reels && id == symbol_reelWidth) reels->reelWidth = tagged.Position().x;
    }
  }

  void BindFeature(OBJECT_ID id, SceneObject& tagged) {
    // Empty where the object has no Animator. Among the cases below, free_multiple calls it
    // directly and therefore needs one.
    Ref<Animator> animator = tagged.GetComponent<Animator>();
    switch (id) {
      case result_root:
        result_->target = &tagged;
        tagged.SetActive(false);
        break;
      case jackpot_result:
        jackpotResult_->target = &tagged;
        jackpotResult_->slotMachineGameButton = gameButton_;
        jackpotResult_->slotMachineGameButtonState = buttonState_;
        break;
      case free_root:
        tagged.SetParent(FindInScene<SlotMachineGameControllerFreeStandard>()->object, true);
        break;
      case free_multiple: {
        // The component goes onto the parent while the animator stays on the tagged object, so the
        // tag must not sit on a root object. The same holds for the sticky and block wild cases.
        auto& multiplier = Add(reelEvents_->slotMachineMultiplierEvent, *tagged.Parent());
        multiplier.multiplierAnimator = animator;
        // The first clip's length becomes the delay. Without clips the component keeps its
        // default.
        if (auto clips = animator->Clips(); !clips.empty())
          multiplier.showDelayTime = static_cast<float>(clips[0]->length);
        break;
      }
      case free_sticky:
        Add(reelEvents_->slotMachineStickyWildEvent, *tagged.Parent()).stickyAnimator = animator;
        break;
      case free_vezirovorJackpot: BindJackpotPanel(tagged); break;
      case free_blockWild:
        Add(reelEvents_->slotMachineBlockWildEvent, *tagged.Parent()).blockWildAnimator = animator;
        break;
      case bonus_game:
        Hub().bonusGameController->bonusGameObject = &tagged;
        bonus_->slotMachineAnimatorDirector = director_;
        // The child count is tested because the manager is added to the first child.
        if (tagged.GetComponent<QuadrupleSelectWindow>() && tagged.ChildCount() > 0)
          tagged.Children()[0]->AddComponent<NewSelectBonusGameManager>();
        break;
      case bonus_root: tagged.SetParent(bonus_->object, true); break;
      default: break;
    }
  }

  void BindJackpotPanel(SceneObject& tagged) {
    JackpotFree& panel = Add(reelEvents_->vezirovorJackpot, tagged);
    panel.slotMachineGameButtonState = buttonState_;
    panel.jackpotAnimator = tagged.GetComponent<Animator>();
    panel.panelScores = finder_.FindTargets<CasinoString>(free_vezirovorJackpot_scores);
    // One number is stored per score, in the same order, so an index means the same entry in both
    // lists. The text must begin with the number: "5" gives 5, but "x5" gives 0.
    for (const auto& score : panel.panelScores)  // the design writes the multipliers there
      panel.jackpotFever.push_back(std::atoi(score->object->GetComponent<Text>()->text.c_str()));
    FindInScene<SlotMachineStateVezirOvorJackpot>()->jackpotFree = &panel;
    result_->vezirovorspecialScore = finder_.FindTarget<CasinoString>(text_vezirovorSpecialScore);
    result_->vezirovorFreeScore = finder_.FindTarget<CasinoString>(text_vezirovorFreeScore);
    result_->vezirovorTotalScore = finder_.FindTarget<CasinoString>(text_vezirovorTotalScore);
  }

  void BindButton(OBJECT_ID id, SceneObject& tagged) {
    Ref<Button> button = tagged.GetComponent<Button>();
    // Dereferencing and taking the address turns a Ref or a pointer into a plain pointer. The
    // tagged object must have a Button wherever this is called.
    auto onClick = [&](auto target, auto method) { button->onClick.Add(&*target, method); };
    switch (id) {
      case button_spin: BindSpin(tagged); break;
      case button_bet: BindBet(tagged, *button); break;
      case button_betList:
        // Relies on bet_, which exists once button_bet is bound. FinderInit refuses a design that
        // has this list without that button.
        bet_->betButtons = tagged.GetComponentsInChildren<Button>();
        bet_->betList = &tagged;
        bet_->slotMachineGameButton = gameButton_;
        bet_->InitBetListBox();
        break;
      case button_stopAutoSpin:
        // In a classic machine the click goes directly to the auto spin component, so
        // event_autoSpin must have been bound. Elsewhere the game button handles it.
        if (UseFunc(Flag::CLASSIC))
          onClick(autoSpin_, &SlotMachineButtonAutoSpin::OnEndAutoSpinClassic);
        else
          onClick(gameButton_, &SlotMachineGameButton::AutoSpinButtonTouch);
        buttonState_->buttonAutoSpinStop = button;
        buttonState_->buttonAutoSpinPos = tagged.LocalPosition();
        break;
      case button_quitAutoSpin:
        onClick(autoSpin_, &SlotMachineButtonAutoSpin::ListOuttro);
        // Several objects may carry this id, and each one adds itself to the list.
        autoSpin_->buttonQuitAutoSpin.push_back(&tagged);
        break;
      case button_help:
        // A help object without a Button is accepted, but gets neither a click nor a place in the
        // bar.
        if (!button) break;
        onClick(&OutGameInterface::Instance(), &OutGameInterface::GoToHelp);
        Bar(tagged).help = button;
        break;
      case button_resultOK: onClick(result_, &SlotMachineScoreResult::PressOK); break;
      case button_home:
        onClick(&OutGameInterface::Instance(), &OutGameInterface::GoToHome);
        Bar(tagged).home = button;
        break;
      case button_shop:
        onClick(&OutGameInterface::Instance(), &OutGameInterface::GoToShop);
        Bar(tagged).shop = button;
        break;
      case button_maxbet:
        onClick(bet_, &SlotMachineButtonBet::MaxBet);
        Bar(tagged).maxBet = button;
        break;
      case button_jackpotResultOk:
        onClick(jackpotResult_, &SlotMachineJackpotResult::OnPressOK);
        break;
      case button_bigWinSkip:
        gameButton_->bigwinExit = button;
        onClick(gameButton_, &SlotMachineGameButton::BigWinExitTouch);
        break;
      case button_bigWinShare:
        gameButton_->bigwinShare = button;
        onClick(gameButton_, &SlotMachineGameButton::BigWinShareTouch);
        break;
      default: break;
    }
  }

  void BindSpin(SceneObject& tagged) {
    Ref<SlotMachineLongPressButton> press = tagged.AddComponent<SlotMachineLongPressButton>();
    press->onClick.Add(&*gameButton_, &SlotMachineGameButton::SpinButtonTouch);
    // Only the long press depends on the flag; a short one calls the same method in all machines.
    press->onLongPress.Add(&*gameButton_, UseFunc(Flag::CLASSIC)
                                              ? &SlotMachineGameButton::SpinButtonTabClassic
                                              : &SlotMachineGameButton::SpinButtonTab);
    gameButton_->buttonSpin = buttonState_->buttonSpin = tagged.GetComponent<Selectable>();
    gameButton_->buttonSpinAudio = finder_.FindTarget<AudioSource>(sound_buttonClick);
    buttonState_->buttonSpinAnimator = tagged.GetComponent<Animator>();
    reelEvents_->slotMachineButtonState = buttonState_;
  }

  void BindBet(SceneObject& tagged, Button& button) {
    Bar(tagged).bet = &button;
    // From here on bet_ is set. The bet list and the maximum bet button use it while they are
    // being bound, so their ids must stay above that of button_bet.
    SlotMachineButtonBet& bet = Add(bet_, tagged);
    button.onClick.Add(&bet, &SlotMachineButtonBet::RepressListBoxButton);
    buttonState_->slotMachineButtonBet = gameButton_->slotMachineButtonBet = bet_;
    bet.slotGameControllerButton = Hub().button;
    bet.slotMachineAnimatorDirector = director_;
    bet.buttonBetEffect = finder_.FindTarget(event_buttonBetEffect);
    // Switched off only for a button that shows its states by swapping sprites.
    bet.useAnimator = button.transition != Transition::SpriteSwap;
  }

  void BindText(OBJECT_ID id, SceneObject& tagged) {
    // Empty for tags that carry another kind of text, such as text_Single_Jackpot, whose case
    // fetches its own component.
    Ref<CasinoString> text = tagged.GetComponent<CasinoString>();
    switch (id) {
      case text_gameMessage:
        interface_->gameMessageText = text;
        interface_->gameMessageLocalizeText = tagged.GetComponent<Localizer>();
        break;
      case text_winPoint:
        moneyText_->winPointText = text;
        // Hides the object of the money text component, which need not be the tagged one.
        moneyText_->object->SetActive(false);
        break;
      case text_betPoint: gameButton_->betPointText = text; break;
      case text_betLine: gameButton_->betLineText = text; break;
      case text_resultScore: result_->textScore = text; break;
      case text_BigWin: winEffect_->scoreText = text; break;
      case text_FreeCount: interface_->textFreeCount = text; break;
      case text_Multiply: interface_->textBaseMultiply = text; break;
      case text_Single_Jackpot:
        jackpotText_->singleText = tagged.GetComponent<zq::zqDrawNumber>();
        break;
      case text_freeCountText: retrigger_->freeCountText = text; break;
      case text_freeScoreText: retrigger_->freeScoreText = text; break;
      case text_jackpotResultScore: jackpotResult_->textScore = text; break;
      case text_jackpotLevel1:
      case text_jackpotLevel2:
      case text_jackpotLevel3:
      case text_jackpotLevel4:
        // Repeated for each level, but after the first time the size no longer changes and filled
        // slots are kept. The four ids must be consecutive: text_jackpotLevel3 goes to slot 1 + 2
        // = 3, and slot 0 stays empty.
        jackpotText_->jackpots.resize(5);  // by grade, and there is no grade 0
        jackpotText_->jackpots[1 + static_cast<int>(id) - static_cast<int>(text_jackpotLevel1)] =
            text;
        break;
      default: break;
    }
  }

  void BindSound(OBJECT_ID id, SceneObject& tagged) {
    SlotGameSoundBase& music = *Hub().sound;
    Ref<AudioSource> own = tagged.GetComponent<AudioSource>();
    // Ids that stand for a group of sounds take this list, those for a single piece of music take
    // the source on the object itself.
    std::vector<Ref<AudioSource>> all = tagged.GetComponentsInChildren<AudioSource>();
    switch (id) {
      case sound_mainBGM: music.audioMainBgmSource = own; break;
      case sound_freeBGM: music.audioFreeBgmSource = own; break;
      case sound_reelStopFree: sounds_->reelBreakFree = all; break;
      case sound_reelStopBonus: sounds_->reelBreakBonus = all; break;
      case sound_coinLoop: FindInScene<SlotMachineGameMoneyStandard>()->SetSound(all); break;
      case sound_reelBGM: music.audioReelBgmSource = all; break;
      case sound_mainCoinBGM: music.audioMainCoinAudio = own; break;
      case sound_freeCoinBGM: music.audioFreeCoinAudio = own; break;
      case sound_reelStopMinorBonus: sounds_->reelBreakMinorBonus = all; break;
      case sound_reelStopJackpot: sounds_->reelBreakJackpot = all; break;
      default: break;
    }
  }

  void BindOther(OBJECT_ID id, SceneObject& tagged) {
    if (id == help_active) {
      // The page can be used untested because FinderInit has already refused a design with
      // help_active but no help_page.
      finder_.FindTarget(help_page)->AddComponent<ScrollRectSnap>();
      // Looked up before the help is switched off below. AddServerVersion later puts a copy of the
      // version label there, if the object was found.
      finder_.displayHelpVersion = World::Current().Find("DisplayVersion");
      tagged.AddComponent<HelpManager>();
      tagged.SetActive(false);
      tagged.SetLocalPosition({});
    } else if (id == rot_info) {
      std::vector<std::array<int, 3>> rows;
      ReadAnticipationRows(tagged, rows);
      FindInScene<ROTManager>()->SetClassicROTTypes(static_cast<int>(tagged.Position().x),
                                                    std::move(rows), 100);
    } else if (id == jack_game) {
      auto game = tagged.AddComponent<SlotMachineDoRuvarezEzivJackpotGameManager>();
      // The state that starts the jackpot game and the one that ends it must share the same
      // manager.
      FindInScene<SlotMachineStateJackpotGameStart>()->slotMachineJackpotGameManager = game;
      FindInScene<SlotMachineStateJackpotGameEnd>()->slotMachineJackpotGameManager = game;
    }
  }

  static void ReadAnticipationRows(const SceneObject& parent,
                                   std::vector<std::array<int, 3>>& rows) {
    // Goes depth first, a row before its children: A with a child B, followed by C, gives A, B, C.
    // An inactive row is left out with everything below it. Fractions are cut, so a position of
    // (1, 2.5, 0) gives 1, 2, 0.
    for (SceneObject* row : parent.Children()) {
      if (!row->IsActiveSelf()) continue;
      auto [x, y, z] = row->LocalPosition();
      rows.push_back({static_cast<int>(x), static_cast<int>(y), static_cast<int>(z)});
      ReadAnticipationRows(*row, rows);
    }
  }

  template <class T>
  static T& Add(Ref<T>& field, SceneObject& holder) {
    // If two tags with the same id come here, both objects get a component, but the field keeps
    // only the later one.
    field = holder.AddComponent<T>();
    return *field;
  }
  SlotGameBottomUICanvasButtons& Bar(SceneObject& holder) {
    return *finder_.GetSlotGameBottomUICanvasButtons(holder);
  }

  template <class T>
  struct InScene : Ref<T> {
    // Runs when the Binder is built, before the first tag is bound. A component that the bound ids
    // use must therefore already be in the scene, since a later one wouldn't be noticed.
    InScene() : Ref<T>(FindInScene<T>()) {}
  };
  SlotMachineFinder& finder_;
  InScene<SlotMachineGameUserInterfaceStandard> interface_;
  InScene<SlotMachineReelEventStandard> reelEvents_;
  InScene<SlotMachineGameButtonState> buttonState_;
  InScene<SlotMachineGameButton> gameButton_;
  InScene<SlotMachineGameSoundExtensionStandard> sounds_;
  InScene<SlotMachineGameMoneyTextUUI> moneyText_;
  InScene<SlotMachineGameControllerBonusStandard> bonus_;
  InScene<SlotMachineScoreResult> result_;
  InScene<SlotMachineJackpotResult> jackpotResult_;
  InScene<SlotMachineWinScoreEffect> winEffect_;
  InScene<SlotMachineFreeRetrigger> retrigger_;
  InScene<SlotGameJackpotText> jackpotText_;
  // This and the next two start empty and are filled by animation_director, event_autoSpin and
  // button_bet. Other bindings copy their value at that moment, and a later change doesn't reach
  // those copies.
  Ref<SlotMachineAnimatorDirector> director_;
  Ref<SlotMachineButtonAutoSpin> autoSpin_;
  Ref<SlotMachineButtonBet> bet_;
};

namespace {

// What every design must have, and what the objects of this one can't be bound without.
std::vector<FinderID::OBJECT_ID> NeededObjects(const SlotMachineFinder& finder) {
  using enum FinderID::OBJECT_ID;
  // Without these two, the machine would have no state graph to run and no flags to ask for.
  std::vector needed{state_machine, option_gameFunc};
  // If the first of a pair is present, the second is needed as well. A design with a bet list but
  // no bet button is thus refused with the name of button_bet. The same partner may be added
  // twice, which only repeats the check.
  for (auto [id, partner] : {std::pair(button_betList, button_bet),
                             {button_maxbet, button_bet},
                             {button_quitAutoSpin, event_autoSpin},
                             {help_active, help_page}})
    if (finder.FindTarget(id)) needed.push_back(partner);
  return needed;
}

}  // namespace

bool SlotMachineFinder::FinderInit() {
  // FindTarget searches this list, so it has to be filled before NeededObjects asks for anything.
  designObjects = World::Current().FindComponents<FinderID>();
  // Ascending ids are what the Binder relies on. The stable sort keeps tags with equal ids in the
  // order in which they were found, and FindTarget returns the first of them.
  std::ranges::stable_sort(designObjects, {}, [](const Ref<FinderID>& tag) { return tag->id; });
  // Checked before anything is bound, so a refused design is left as it was. The message names
  // only the first object that is missing.
  for (OBJECT_ID needed : NeededObjects(*this)) {
    if (FindTarget(needed)) continue;
    BaseClient::POPUP_ErrorFinder(Format("{0} is null", EnumName(needed)));
    return false;
  }
  Binder binder(*this);
  for (const auto& tag : designObjects) binder.Bind(tag->id, *tag->object);
  // Has to wait for the loop, which binds the flags. A machine may also have no free reels at all.
  if (UseFunc(Flag::NO_FREE) && freeReelManager) freeReelManager->object->SetActive(false);
  SymbolManagerSprite::Instance().FindBaseSymbol();
  FindInScene<JackpotTounamentWinPopup>()->Init();
  Rot_SetType();
  FinishBinding();
  return true;
}

void SlotMachineFinder::Rot_SetType() {
  ROTManager& anticipation = *FindInScene<ROTManager>();
  // With neither flag the type stays as it is; with both, B wins because it is tested last.
  if (UseFunc(Flag::ROT_TYPE_A)) anticipation.rotType = ROTManager::ROT_TYPE::ROT_A;
  if (UseFunc(Flag::ROT_TYPE_B)) anticipation.rotType = ROTManager::ROT_TYPE::ROT_B;
}

// Needs the server's init data and a finished FinderInit. Since the version is appended, a second
// call would add another line to the label and another copy to the help.
void SlotMachineFinder::RefreshVerisonText() { AddServerVersion(*versionText, displayHelpVersion); }

Ref<SceneObject> SlotMachineFinder::FindTarget(OBJECT_ID id) const {
  // The list is still used after the binding, in which TakeOverFlow destroys a tagged object, so
  // an entry is tested before its id is read.
  for (const auto& tag : designObjects)
    if (tag && tag->id == id) return tag->object;
  return nullptr;
}

Ref<SceneObject> SlotMachineFinder::FindOrLog(OBJECT_ID id) const {
  Ref<SceneObject> target = FindTarget(id);
  // For objects that a design may lack: the gap is only logged, and the caller has to cope with an
  // empty result.
  if (!target) zqDebug::Log(Format("{0} is null", EnumName(id)));
  return target;
}

Ref<SlotGameBottomUICanvasButtons> SlotMachineFinder::GetSlotGameBottomUICanvasButtons(
    SceneObject& holder) {
  // A reference, so that a newly made bar is stored in the button state and the next button finds
  // it. The first part of the bar to be bound thus decides which object carries the component, and
  // later holders are ignored.
  auto& bar = FindInScene<SlotMachineGameButtonState>()->slotGameBottomUICanvasButtons;
  if (!bar) bar = holder.AddComponent<SlotGameBottomUICanvasButtons>();
  return bar;
}

}  // namespace client::legacy
