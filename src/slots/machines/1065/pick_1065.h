/*
 * Declares the tiles, the jackpot display and the boards of a bonus played in two stages. Pick1065
 * holds the state of a round and the routines common to both boards, while SuperPick1065 and
 * JackpotPick1065 add their kinds and decide in OnClickPickSymbol when the round is over. Tiles
 * know nothing of the board: they report clicks through a callback and are given a kind before
 * they show it. A round runs from an Init with arguments through PickRoutine and
 * PreEndPickRountine to EndPickRoutine, and the jackpot board puts PrePickRoutine ahead of the
 * picks.
 */
#pragma once
// The two boards of the pot's bonus. The server has decided each; whichever tile the player opens
// shows the next kind of a list in which the server's is the first to come three times.
#include "slots/machines/1065/views_1065.h"

namespace slots::s1065 {

// What the first board wins: how the second one is played.
enum class SuperPickMode {
  // The values 1 to 4 match SUPER_PICK_KIND, and the machine casts the server's number straight to
  // this type, so the order must not change.
  NONE,
  REMOVE_5_JACKPOT,
  UPGRADE_JACKPOT,
  DOUBLE_PICK_JACKPOT,
  SINGLE_PICK_JACKPOT,
};

// Handles opening, dimming and hit effects for both boards. A subclass supplies only the face and
// the wording of a kind, through ShowKind and KindInWords.
class PickSymbol1065 : public Component, public Describable {
  COMPONENT(PickSymbol1065, Component)
 public:
  using Callback = std::function<void(PickSymbol1065&)>;
  static constexpr std::string_view OPEN_TRIGGER_NAME = "Open", ALMOST_TRIGGER_NAME = "Almost",
                                    DIM_TRIGGER_NAME = "Dim", HIT_TRIGGER_NAME = "Hit",
                                    PICKME_TRIGGER_NAME = "PickMe", SET_TRIGGER_NAME = "Set";
  Ref<Animator> ani;
  Ref<Button> button;
  Ref<SceneObject> root;

  virtual void Init(Callback callback);
  virtual void Release();
  virtual void Pick();
  virtual Routine AlmostPick(float delay);
  virtual void Pickme() { SetTrigger(PICKME_TRIGGER_NAME); }
  virtual void Dim(bool set);  // set: shows its kind first
  virtual Routine Hit(float delay, std::function<void()> callback);
  virtual void OnClickButton();

  void SetPickIndex(int kind) { pickIndex = kind; }
  int GetPickIndex() const { return pickIndex; }
  void SetButton(bool interactable);
  void SetPosition(float x, float y) { root->SetPosition({x, y, 0}); }
  void SetTrigger(std::string_view name);
  void SetInteger(std::string_view name, int value);
  void Describe(Description& out) override;

 protected:
  virtual void ShowKind() {}
  virtual std::string KindInWords() const { return std::to_string(pickIndex); }

 private:
  // Follows the triggers sent to ani so that Describe can tell the tile's state. The Almost and
  // PickMe triggers leave it as it is.
  enum class Look { Closed, Open, Dimmed, Hit };

  Callback pickCallback;
  // Init does not reset this, so on a closed tile it may still be the kind of the round before.
  int pickIndex = 0;
  Look look_ = Look::Closed;
};

class SuperPickSymbol1065 : public PickSymbol1065 {
  COMPONENT(SuperPickSymbol1065, PickSymbol1065)
 public:
  // One of these is fired ahead of Set to choose the face; SetSuperPick keeps them in the order of
  // kinds 1 to 4.
  static constexpr std::string_view REMOVE_5_TRIGGER_NAME = "Remove",
                                    UPGRADE_JACKPOT_TRIGGER_NAME = "Upgrade",
                                    DOUBLE_JACKPOT_TRIGGER_NAME = "Double",
                                    SINGLE_JACKPOT_TRIGGER_NAME = "Single";
  void SetSuperPick();

 protected:
  void ShowKind() override { SetSuperPick(); }
  std::string KindInWords() const override;
};

class JackpotPickSymbol1065 : public PickSymbol1065 {
  COMPONENT(JackpotPickSymbol1065, PickSymbol1065)
 public:
  // Receives the kind itself, 5 to 9, and not an index counted from 0.
  static constexpr std::string_view JACKPOT_GRADE_INT_NAME = "Grade";
  void SetJackpot();

 protected:
  void ShowKind() override { SetJackpot(); }
  std::string KindInWords() const override;
};

class PickJackpotUI1065 : public Component, public Describable {
  COMPONENT(PickJackpotUI1065, Component)
 public:
  static constexpr std::string_view IDLE_TRIGGER_NAME = "Idle", HIT_TRIGGER_NAME = "Hit",
                                    LOCK_TRIGGER_NAME = "Lock";
  Ref<Animator> jackpotAni;
  Ref<Text> jackpotText;

  void Show(std::string_view trigger);
  void Describe(Description& out) override;

 private:
  // The last trigger shown, empty before the first Show. It is only a view, so Show must be given
  // text that outlives this component, such as the constants above.
  std::string_view look_;
};

// The jackpots above a board. All its lists have the highest first.
class PickJackpotHUD1065 : public Component {
  COMPONENT(PickJackpotHUD1065, Component)
 public:
  static constexpr std::string_view IDLE_TRIGGER_NAME = "Idle", UPGRADE_TRIGGER_NAME = "Upgrade",
                                    REMOVED_TRIGGER_NAME = "Removed";
  Ref<Animator> jackpotHUDAni;
  std::vector<Ref<PickJackpotUI1065>> jackpotUIList;
  float jackpotTextDuration = 1;

  void SetJackpot(const std::vector<int64_t>& values, const std::vector<bool>& locks);
  void SetJackpot(int jackpot, int64_t value);
  void UpgradeJackpot(const std::vector<int64_t>& values);
  void RemoveJackpot();
  void HitJackpot(int jackpot);
};

// Keeps one round's state. After calling Init() a derived board has to set the winning kinds,
// build the list and start the counts before PickRoutine runs.
class Pick1065 : public Component {
  COMPONENT(Pick1065, Component)
 public:
  using Tiles = std::vector<Ref<PickSymbol1065>>;
  // One short of the three tiles that win on either board.
  static constexpr int ALMOST_PICK_NUM = 2;
  static constexpr std::string_view START_SUPER_PICK_TRIGGER_NAME = "Super",
                                    START_JACKPOT_PICK_TRIGGER_NAME = "Jackpot",
                                    CHANGE_JACKPOT_PICK_TRIGGER_NAME = "Next",
                                    END_PICK_TRIGGER_NAME = "Close";
  Ref<SceneObject> root;
  Ref<Animator> ani;
  // The board of modes deals twelve kinds and the board of jackpots fifteen for distinct winners,
  // counting removed ones. With more tiles than kinds EndPickRoutine throws.
  Tiles pickSymbolList;
  Ref<PickJackpotHUD1065> jackpotHUD;
  float notPickIdleDelay = 3, pickOpenDelay = 0.4f, lastPickDelay = 1;

  virtual void Init();
  virtual Routine PreEndPickRountine();
  virtual Routine EndPickRoutine();
  virtual void OnClickPickSymbol(PickSymbol1065& symbol);

  void SetActive(bool show) { root->SetActive(show); }
  void SetJackpot(const std::vector<int64_t>& values, const std::vector<bool>& locks) {
    jackpotHUD->SetJackpot(values, locks);
  }
  void SetJackpot(int jackpot, int64_t coin) { jackpotHUD->SetJackpot(jackpot, coin); }
  void SetSavePickedDictionary(std::span<const int> kinds);
  void StartSuperPickAni();
  void StartJackpotPickAni();
  void ChangeJackpotPickAni();
  void EndPickAni();
  Routine PickRoutine();  // until the board is decided
  void HitPickSymbol(int index, std::function<void()> callback);
  void SetAlmostPick(std::span<const int> kinds);

 protected:
  // Shuffles the pairs with a third of each winner; the other kinds' thirds follow.
  void BuildSelectList(std::span<const int> pairs, std::span<const int> kinds,
                       const std::vector<int>& winners);
  int Reveal(PickSymbol1065& symbol);  // opens it with the next kind, which it returns
  void MarkPicked(PickSymbol1065& symbol);

  // Opened tiles per kind, used to find the kinds that lack one more. Tiles removed before the
  // picks are not counted.
  std::map<int, int> savePickedDic;
  // A tile is in one of these lists at a time; MarkPicked moves it from the first to the second.
  Tiles notPickedSymbolList, pickedSymbolList;
  // The kinds in the order they will be revealed, whichever tiles are clicked.
  std::vector<int> pickSelectList;
  size_t pickSelectIndex = 0;
  int selectIndex = 0, doubleSelectIndex = 0;  // the winning kinds
  int selectCount = 0, doubleSelectCount = 0;
  // Ends PickRoutine at its next check and makes the tiles' callbacks ignore further clicks.
  bool isCompletePick = false;
  float time = 0;  // since the last click or hint
};

class SuperPick1065 : public Pick1065 {
  COMPONENT(SuperPick1065, Pick1065)
 public:
  static constexpr std::array SUPER_PICK_KIND{1, 2, 3, 4};
  // Two of each kind, so the pairs alone can complete none.
  static constexpr std::array SUPER_PICK_ARRAY{1, 1, 2, 2, 3, 3, 4, 4};
  static constexpr int SELECT_SUPER_PICK_NUM = 3;
  Ref<SoundPlayer> sfxPick, sfxMatch;

  using Base::Init;
  // Would hide the version without arguments, which it calls first, but for the using line above.
  void Init(int index);  // throws for a result that no picks could complete
  void SetSelectSuperPickList();
  void OnClickPickSymbol(PickSymbol1065& symbol) override;
};

class JackpotPick1065 : public Pick1065 {
  COMPONENT(JackpotPick1065, Pick1065)
 public:
  // The kinds are the jackpots' own numbers, so a picked kind goes to the HUD unchanged.
  static constexpr std::array JACKPOT_KIND{5, 6, 7, 8, 9};
  static constexpr std::array JACKPOT_ARRAY{5, 5, 6, 6, 7, 7, 8, 8, 9, 9};
  static constexpr int REMOVE_JACKPOT = 5, SELECT_JACKPOT_NUM = 3;
  // ShowCaption switches all three together, so at most one is visible.
  Ref<SceneObject> normalPickTextObject, doublePickTextObject1, doublePickTextObject2;
  float preJackpotPickDelay = 0.5f, preUpgradeJackpotDelay = 1.5f;
  // Layouts may state these two; nothing waits for them.
  float preRemove5JackpotDelay = 0, preDoublePickJackpotDelay = 0;
  // With these defaults the removal takes 1 + 3 x 0.3 = 1.9 seconds before the first pick.
  float removeJackpotHUDDelay = 1, removeJackpotPickDelay = 0.3f;
  Ref<SoundPlayer> sfxPick, sfxMatch, sfxRemoveJackpot, sfxUpgradeJackpot;

  using Base::Init;
  void Init(SuperPickMode mode, int index1, int index2);  // throws as the other board's
  void SetSelectJakcpotList();
  void SetUpgradeJackpot(const std::vector<int64_t>& values);  // the lowest first
  Routine PrePickRoutine();
  Routine RemoveJackpotRoutine();
  Routine UpgradeJackpotRoutine();
  // Puts the usual caption back after a bonus, since double mode leaves one of its own showing.
  void SetPickTextObject() { ShowCaption(normalPickTextObject); }
  void OnClickPickSymbol(PickSymbol1065& symbol) override;
  void SetCompletePick(bool isComplete, int index);

 private:
  bool IsDouble() const { return pickMode == SuperPickMode::DOUBLE_PICK_JACKPOT; }
  void ShowCaption(Ref<SceneObject> shown);

  SuperPickMode pickMode = SuperPickMode::NONE;
  std::vector<int64_t> upgradeJackpotList;
};

}  // namespace slots::s1065
