#pragma once
// What the design of the cocktail game states.
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/hub/bonus_controller.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

// Each by button.
struct ZedaruzerIdidiSprites {
  RECORD(ZedaruzerIdidiSprites)
  std::vector<Ref<Sprite>> normal, effect, disable;
};

// A row of three buttons. Its first text is the one under the picked button.
struct Sector {
  RECORD(Sector)
  std::vector<Ref<ButtonBase>> buttons;
  std::vector<Ref<zqLudraText>> scores;
  Ref<SpriteRenderer> backgroundEffect;
};

// All that the game needs of a row, gathered from the design.
struct SectorPartition {
  Ref<SceneObject> parent;
  Ref<SpriteRenderer> sectorEffect;  // lit while it is the row to pick from
  std::vector<Ref<ButtonBase>> buttons;
  ZedaruzerIdidiSprites buttonsImage;
  std::vector<Ref<zqLudraText>> scores;
};

// Beside the game, which reads it. The object has the children "Top", "Middle", "Bottom" and
// "Second", the last with "Buttons", "Scores" and "Multiple" below it.
class ZedaruzerIdidiData : public Component {
  COMPONENT(ZedaruzerIdidiData, Component)
 public:
  std::vector<Sector> sector;    // from the top
  std::vector<float> sectorPos;  // the height of sectorEffect on each row
  std::vector<Ref<SpriteRenderer>> sectorBackgroundEffect;
  std::vector<ZedaruzerIdidiSprites> buttonSprites;
  ZedaruzerIdidiSprites secondSButtonSprites;
  Ref<Animator> effectAnimator;
  Ref<SceneObject> secondMoveObject;  // flies from the second pick to the glass
  std::vector<Ref<zqLudraText>> movingScores;
  Ref<SpriteRenderer> sectorEffect;
  Ref<SpriteRenderer> glass;
  Ref<Sprite> glassSprite;
  ZedaruzerIdidiSprites glassSprites;
  Ref<SpriteRenderer> shaker, shakeBackground;
  Ref<zqLudraText> windowScore;
  Ref<SceneObject> window;
  Ref<zqLudraText> currentScore;
  Ref<AnimationClip> clickEffect, shakeEffect, glassEffect, cockatilComplete;
  Ref<SceneObject> skipCollider;
  Ref<AudioSource> mainAudio, coinAudio;
  Ref<AudioClip> mainBgm, buttonSound, secondButtonSound, coinStandardSound, coinClimixSound;
  Ref<AudioClip> shakerSound, cocktailsPourSound, resultSound;
  Color selectedScoreColorTop, selectedScoreColorBottom;
  Color noSelectScoreColorTop, noSelectScoreColorBottom;

  // --- found by Init
  std::vector<SectorPartition> rows;
  Ref<SceneObject> second;
  Ref<AudioSource> secondAudio;
  std::vector<Ref<ButtonBase>> secondButtons;
  std::vector<Ref<zqLudraText>> secondScores;  // each is named after its multiplier
  std::vector<Ref<SpriteRenderer>> secondMultiples;

  void Init();
  // A disabled button looks like an enabled one until a pick changes that.
  void ButtonSpriteSetting();
  void SecondButtonSpriteSetting();
  void ShowScore(zqLudraText& score, Vec3 position, bool isSelected) const;

 protected:
  void OnCreated() override { Init(); }
};

// Takes the messages of the window and of the design for the game beside it.
class ZedaruzerIdidiMessageRecever : public Component {
  COMPONENT(ZedaruzerIdidiMessageRecever, Component)
 public:
  void StartBonusGame(const SlotBonusGameInfo& start);
  void ResultWindow(const std::string& value);
};

}  // namespace client::legacy
