#pragma once
// What the select games are made of: the components beside a game, and the base of all of them.
#include <queue>

#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"
#include "slots/legacy/bonus/hosted/hosted_game.h"

namespace client::legacy {

// What one pick reveals, whichever button is touched.
struct SelectBonusGameIndexInfo {
  int touchIndex = 0;
  int64_t score = 0;  // an amount, or a marker
  bool objectIsSelect = false;
  bool effectIsCollect = false;  // it ends the game without a second one
  int addedIndex = 0;            // its symbol in a formula
};

class SelectBonusGameAudioManager : public Component {
  COMPONENT(SelectBonusGameAudioManager, Component)
 public:
  Ref<AudioClip> mainBGM, secondBGM, buttonClick, secondButtonClick, collect, secondCollect;

  static Routine AudioFadeIn(Ref<AudioSource> target, Ref<AudioClip> clip, float time);
  static Routine AudioFadeOut(Ref<AudioSource> target, float time);
  Routine AudioFadeInOut(Ref<AudioSource> target, Ref<AudioClip> clip, float time);
};

// The select colours mark what the player has picked, the others what is revealed afterwards.
class SelectBonusGameFontManager : public Component {
  COMPONENT(SelectBonusGameFontManager, Component)
 public:
  FontStyle fontStyle = FontStyle::Normal;
  int scoreFontSize = 14;
  Color selectScoreColor, nonSelectScoreColor, fontShadowColor, fontOutLineColor;
  FontStyle secondMultipleFontStyle = FontStyle::Normal;
  int secondMultipleFontSize = 14;
  Color secondSelectMultipleColor, secondNonSelectMultipleColor;
  Color secondFontShadowColor, secondFontOutLineColor;

  static void FontColorChange(Text& target, Color color) { target.color = color; }
};

class SelectBonusGameSpriteManager : public Component {
  COMPONENT(SelectBonusGameSpriteManager, Component)
 public:
  Ref<Sprite> secondSymbolSelected, secondSymbolNoSelected;

  static void SpriteChange(SpriteRenderer& target, Ref<Sprite> sprite) { target.sprite = sprite; }
};

class SelectBonusGameTimerManager : public Component {
  COMPONENT(SelectBonusGameTimerManager, Component)
 public:
  float touchScoreViewTime = 0;  // from a touch to its value
  float scoreViewTime = 0.5f;    // from the ending pick to the values that were missed
  float secondMultipleViewTime = 0.5f;
  float secondIntroTime = 1, secondOuttroAnimation = 1;
  // Designs state these two, but no game waits for them.
  float resultIntroTime = 1, resultOuttroTime = 1;
};

class SelectBonusGameSecondValues : public Component {
  COMPONENT(SelectBonusGameSecondValues, Component)
 public:
  std::vector<std::string> values;  // "3X"
};

// Passes the touch of a design's button on to its game.
class SelectBonusGameButtonManager : public Component {
  COMPONENT(SelectBonusGameButtonManager, Component)
 public:
  Ref<SceneObject> manager;
  bool isTouch = false;  // locks it

  void ButtonEvent(std::string value);
};

class SelectBonusGamePublicFuncs : public HostedBonusGame {
  COMPONENT(SelectBonusGamePublicFuncs, HostedBonusGame)
 public:
  using Animators = std::vector<Ref<Animator>>;
  using Texts = std::vector<std::string>;
  using ScoreList = std::vector<int>;

  // --- the score list, whose picks begin at removeCount. 0 ends and collects, -1 ends with the
  // symbol of the second game.
  virtual std::vector<int64_t> ScoreListSetting(const ScoreList& list, int removeCount,
                                                int64_t betMoney) const;
  virtual int GetEndIndex(const ScoreList& list, int removeCount) const;
  virtual bool GetSecondGameActive(int secondGameValue) const { return secondGameValue != 1; }
  static int RemainderScore(const ScoreList& list, int endIndex, int totalScore);

  static constexpr auto CreatResultScoreList = BonusGame::CreateAddScoreList;
  static Ref<SceneObject> FindChildren(const SceneObject& parent, std::string_view name);
  static void AnimatorSetInt(const Animators& animators, std::string_view name, int value);
  static void AnimatorSetTrigger(const Animators& animators, std::string_view name);
  static std::string FindValueAndDelete(Texts& array, const std::string& value);  // or empty
  static std::queue<std::string> ListShuffleToQueue(Texts& list);
  static std::queue<std::string> ArrayShuffleToQueue(Texts array);

  static Routine ObjectMove(Ref<SceneObject> target, Vec3 destination, float time);
  static Routine ObjectFadeOut(Ref<SceneObject> target, Vec3 destination, float time);
  static Routine AudioFadeOut(Ref<AudioSource> target);  // in a second; the volume comes back

 protected:
  static std::span<const int> PicksOf(const ScoreList& list, int removeCount);
};

}  // namespace client::legacy
