#pragma once
// The two ways in which themed free games of the older machines bring wilds. The first child of
// each component's object is the original of what it shows.
#include "engine/ui/describable.h"
#include "slots/legacy/features/cells.h"

namespace client::legacy {

enum class WildEffectStyle { RARUV_IRAZEREV, DID_ED_EZAZIZ };
ENUM_NAMES(WildEffectStyle, RARUV_IRAZEREV, DID_ED_EZAZIZ)

// Drops a block on each reel whose top cell has an attached wild.
class WildBlockEffect : public Component, public Describable {
  COMPONENT(WildBlockEffect, Component)
 public:
  using StateEffect = WildEffectStyle;

  float startDelay = 0;  // of the dragon; the x of "ReelInfo/TransDelay" replaces it

  Routine InitWildBlock(Grid<int64_t> winReelInfo, StateEffect effectType);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine DropBlocks(Grid<int64_t> winReelInfo, StateEffect effectType);
  void CreateWildBlock(int row, StateEffect effectType);
  static Routine ShowWildBlock(Ref<Animator> animator, StateEffect effectType, int row);

  Ref<ParticleSystem> particleWild;
  std::map<int, Ref<SceneObject>> blocks_;  // by reel, until the reel carries them away
};

// Throws single wilds in a random order, with objects that it makes once.
class WildThrowingEffect : public Component, public Describable {
  COMPONENT(WildThrowingEffect, Component)
 public:
  using StateEffect = WildEffectStyle;

  float startDelay = 0;
  float removeDelay = 2;
  int maxCount = 11;  // copies at first, besides the original; a spin with more wilds adds to them

  Routine ShowEffect(Grid<int64_t> winReelInfo, StateEffect style);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void Create();
  void AddCopy(Ref<Animator> original);
  Routine Show();
  void Reset();
  float GetDelay() const;

  Ref<ParticleSystem> particleWild;
  Ref<AudioSource> audioSource;
  std::vector<Ref<Animator>> animators;
  std::vector<Cell> wildList;  // each is thrown by the animator of its position
  StateEffect currentGameState = StateEffect::RARUV_IRAZEREV;
};

// Beside WildThrowingEffect, for the event of a throw's clip.
class WildThrowingClipEvent : public Component {
  COMPONENT(WildThrowingClipEvent, Component)
 public:
  void ChangeWildSymbol(float index);
};

}  // namespace client::legacy
