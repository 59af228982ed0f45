// The parts of the free games' presentation, which the extensions of the flow drive all alike.
#pragma once
#include "engine/content/audio.h"
#include "slots/legacy/records/serializer.h"
#include "slots/legacy/reels/reel_strips.h"

namespace client::legacy {

class ButtonBase;
class CasinoText;

using ReelDirection = ReelStripsSprite::ReelDirection;
using ReelList = std::vector<Ref<ReelStripsSprite>>;

class VidUrOredidiManager : public Component {
  COMPONENT(VidUrOredidiManager, Component)
 public:
  ReelDirection reelDisrection = ReelDirection::DOWN;

  void Init(Ref<SceneObject> design, ReelList reels, Ref<SceneObject> view);

  virtual void SetStickyBeltInfo(const Grid<int64_t>& /*stickyBeltInfo*/) {}
  virtual void MoveSelectBtn() {}
  virtual void End() {}
  virtual Routine GameTimeStep() { co_await NextFrame(); }
  virtual void SetBetMoney(int64_t /*betMoney*/, int /*baseBetMoney*/) {}
  virtual void GameUpdate() {}
  virtual Routine StopReelLine(int /*stoppedReels*/) { co_await NextFrame(); }
  virtual void ChangeWildSymbol(int /*lineIndex*/) {}
  virtual void StickyBeltOff(int /*lineIndex*/) {}
  virtual void SetReelDelaySymbol() {}
  virtual void SetReelResetSymbol() {}
  virtual void TouchMoveSelect() {}
  virtual void SetRestoreEvent() {}

 protected:
  virtual void Init() {}

  Ref<SceneObject> parentFreeGame;  // takes the copies that a manager makes
  Ref<SceneObject> freeGame;        // the design's "FreeGame", with their originals
  ReelList freeReelStripsSprite;
};

// The pay table of the free games, by the bet per line.
class VidUrOredidiPayTable : public VidUrOredidiManager {
  COMPONENT(VidUrOredidiPayTable, VidUrOredidiManager)
 public:
  std::vector<Ref<CasinoText>> freePayTextList;  // not read: the texts are those of the clone

  void End() override;
  Routine GameTimeStep() override;
  void SetBetMoney(int64_t bet, int baseBet) override;

 protected:
  void Init() override;

 private:
  Ref<SceneObject> freePayTable;
  int64_t betMoney = 0;
  int baseBetMoney = 1;
  FreeGamePayTableSetting payTableSetting;
};

struct VidUrOredidiUpAndDownSoundInterface {
  Ref<AudioSource> freeGameIntroBtmSource, freeGameSelectSource;

  void IntoBgmPlay() const { freeGameIntroBtmSource->Play(); }
  void IntoBgmStop() const { freeGameIntroBtmSource->Stop(); }
  void SelectPlay() const { freeGameSelectSource->Play(); }
};

// The two arrows, which tell the parent of this object "down" or "up".
class VidUrOredidiSelectUpAndDown : public VidUrOredidiManager {
  COMPONENT(VidUrOredidiSelectUpAndDown, VidUrOredidiManager)
 public:
  std::string sendMessageName = "OnFreeMovingSelect";

  void MoveSelectBtn() override;
  void TouchMoveSelect() override { ShowArrows(true, true); }
  Routine GameTimeStep() override;

 protected:
  void Init() override;

 private:
  Ref<ButtonBase> MakeArrow(std::string_view name, std::string value);
  void ShowArrows(bool isShown, bool takesTouches);

  VidUrOredidiUpAndDownSoundInterface vidUrOredidiUpAndDownSoundInterface;
  Ref<ButtonBase> LeftArrow, RightArrow;
};

}  // namespace client::legacy
