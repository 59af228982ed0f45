#pragma once
// What the player sees of the spin bonus. A "board" is the panel of the fourth or the fifth spin,
// by that number, and a "fever" their multiplier.
#include "engine/animation/animator.h"
#include "engine/animation/ease.h"
#include "engine/ui/mesh.h"
#include "slots/legacy/bonus/spin/game_info.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

class SpinBonusGameImageStore : public Component {
  COMPONENT(SpinBonusGameImageStore, Component)
 public:
  using Sprites = std::vector<Ref<Sprite>>;

  Ref<Mesh> rubyReel, sapphireReel, emeraldReel, silverReel, woodReel;
  Ref<Sprite> rubyMain, sapphireMain, emeraldMain, silverMain, woodMain;
  // The blank back of a panel, and that of a lost spin.
  Sprites rubyReelBack, sapphireReelBack, emeraldReelBack, silverReelBack, woodReelBack;
  // By symbol; the eighth is for a spin not played yet.
  Sprites rubyReelSymbol, sapphireReelSymbol, emeraldReelSymbol, silverReelSymbol, woodReelSymbol;
  Sprites question;  // by game type
};

class SpinBonusGameUIManager : public Component {
  COMPONENT(SpinBonusGameUIManager, Component)
 public:
  using Sprites = SpinBonusGameImageStore::Sprites;
  using Objects = std::vector<Ref<SceneObject>>;
  using Renderers = std::vector<Ref<SpriteRenderer>>;
  using Texts = std::vector<Ref<CasinoText>>;
  enum class UIStyle { Vertical, Sphere };

  struct MainObjects {
    RECORD(MainObjects)
    Renderers mainBackGround;
    Objects reel;
    std::vector<Ref<MeshFilter>> reelSprite;
    Objects question;  // over a reel that has not turned yet
    UIStyle uiStyle = UIStyle::Vertical;

    void Init(Ref<Mesh> mesh, Ref<Sprite> sprite);
    void ReelAllSetActive(bool active);
    void ReelSetActive(bool active, int index) { reel.at(index)->SetActive(active); }
    void QuestionSetActive(int index, bool active);
    void QuestionSetActive(bool active);
  };

  // A panel for each spin. The sphere style shows one symbol on it.
  struct SubObjects {
    RECORD(SubObjects)
    enum SubBackPannel { Blank, Fail };
    Sprites reelBack, reelSymbol;  // of the game type
    Renderers subObjects, symbol1, symbol2, symbol3;
    Texts score;
    Objects effect;
    int subObjectNumber = SpinBonus::kMostSpins;

    void Init(Sprites backs, Sprites symbols, Ref<Sprite> question, int number);
    void SetSymbol(int index, Ref<Sprite> first, Ref<Sprite> second, Ref<Sprite> third);
    void SetSymbol(int index, int first, int second, int third);
    void SetSymbol(int index, Ref<Sprite> first) { symbol1.at(index)->sprite = first; }
    void SetSymbol(int index, int first) { SetSymbol(index, GetReelSymbol(first)); }
    void SetScore(int index, int64_t amount);
    void FailScore(int index) { score.at(index)->SetNumValue(0); }
    void ShowEffect(int index) { effect.at(index)->SetActive(true); }
    void FailPannel(int index) { subObjects.at(index)->sprite = reelBack.at(Fail); }
    void FailSymbol(int index) { SetSymbol(index, reelBack.at(Fail)); }
    Ref<Sprite> GetReelSymbol(int index) const { return reelSymbol.at(index); }
  };

  struct ScoreManager {
    RECORD(ScoreManager)
    Ref<CasinoText> winText;  // may be none

    void SetScoreManager(int64_t amount);
    void AddWinScore(int64_t amount) { SetScoreManager(GetScore() + amount); }
    int64_t GetScore() const { return amount_; }

   private:
    int64_t amount_ = 0;
  };

  struct PayTable {
    RECORD(PayTable)
    Texts ruby, sapphire, emerald, silver, wood;  // by symbol
    Objects lightEffects;
    Ref<Animator> light;  // has a trigger for the name of each game type

    void SetPayTable(const Grid<int>& scores, int64_t betMoney);
    void ShowLight(std::string_view name) { light->SetTrigger(name); }
    void ShowLightEffect(int symbol) { lightEffects.at(symbol)->SetActive(true); }
    void HideLightEffect();
  };

  struct Result {
    RECORD(Result)
    Ref<SceneObject> menu;
    Texts subScore;
    Ref<CasinoText> totalScore;

    void CloseResultMenu();
  };

  struct VerticalFever {
    RECORD(VerticalFever)
    Ref<SpriteRenderer> fever, feverObject4, feverObject5;
    Ref<Sprite> fever2, fever3, fever5;
    Ref<Animator> mainWhiteBoard, subWhiteBoard4, subWhiteBoard5;

    void SetActive(bool active);
    void StartFever(int number, int board);
    void EndFever();
    void ShowFeverSprite(int board, int number);
    void SetSubFever(int board, int number);

   private:
    Ref<Sprite> SpriteOf(int number) const;
  };

  struct SphereFever {
    RECORD(SphereFever)
    Ref<SceneObject> feverRotater;  // slides in and out
    Ref<SceneObject> reel;          // turns to the multiplier
    float rotateDefaultY = 0;
    Ease rotateType = Ease::Unset;

    void MoveTarget(float move, float time, float delay);
    void RotateTarget(int number, float time);
  };

  Ref<SceneObject> gameObjectActive;  // the root of all that is seen
  MainObjects mainObjects;
  SubObjects subObjects;
  Result result;
  VerticalFever verticalFever;
  SphereFever sphereFever;
  Ref<SceneObject> payBox;      // shown while a win is awarded
  Ref<SceneObject> dragButton;  // the levers
  PayTable payTable;
  ScoreManager scoreManager;
  std::string currentTypeName;

  bool IsVertical() const { return mainObjects.uiStyle == UIStyle::Vertical; }
  void Init(const SpinBonusGameInfo& info);
  void SetGameType(int gameType, int subObjectNumber);  // an unknown type changes nothing

 protected:
  void OnStarted() override;
};
ENUM_NAMES(SpinBonusGameUIManager::UIStyle, Vertical, Sphere)

}  // namespace client::legacy
