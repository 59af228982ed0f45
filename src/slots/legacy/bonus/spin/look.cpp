#include "slots/legacy/bonus/spin/look.h"

#include "engine/animation/tween.h"

namespace client::legacy {

FIELDS(SpinBonusGameImageStore, rubyReel, sapphireReel, emeraldReel, silverReel, woodReel, rubyMain,
       sapphireMain, emeraldMain, silverMain, woodMain, rubyReelBack, sapphireReelBack,
       emeraldReelBack, silverReelBack, woodReelBack, rubyReelSymbol, sapphireReelSymbol,
       emeraldReelSymbol, silverReelSymbol, woodReelSymbol, question)
FIELDS(SpinBonusGameUIManager::MainObjects, mainBackGround, reel, reelSprite, question, uiStyle)
FIELDS(SpinBonusGameUIManager::SubObjects, subObjects, symbol1, symbol2, symbol3, score, effect,
       subObjectNumber)
FIELDS(SpinBonusGameUIManager::ScoreManager, winText)
FIELDS(SpinBonusGameUIManager::PayTable, ruby, sapphire, emerald, silver, wood, lightEffects, light)
FIELDS(SpinBonusGameUIManager::Result, menu, subScore, totalScore)
FIELDS(SpinBonusGameUIManager::VerticalFever, fever, feverObject4, feverObject5, fever2, fever3,
       fever5, mainWhiteBoard, subWhiteBoard4, subWhiteBoard5)
FIELDS(SpinBonusGameUIManager::SphereFever, feverRotater, reel, rotateDefaultY, rotateType)
FIELDS(SpinBonusGameUIManager, gameObjectActive, mainObjects, subObjects, result, verticalFever,
       sphereFever, payBox, dragButton, payTable, scoreManager)

namespace {

using Look = SpinBonusGameUIManager;

void ShowAll(const Look::Objects& objects, bool active) {
  for (const Ref<SceneObject>& each : objects) each->SetActive(active);
}
void HideTexts(const Look::Texts& texts) {
  for (const Ref<CasinoText>& each : texts) each->object->SetActive(false);
}

}  // namespace

void Look::OnStarted() {
  if (!currentTypeName.empty()) return;  // a restore has begun the game already
  gameObjectActive->SetActive(false);
  dragButton->SetActive(false);
}

void Look::Init(const SpinBonusGameInfo& info) {
  SetGameType(info.gameType, info.absCount);
  payTable.SetPayTable(info.gameScore->scores, info.betMoney);
  scoreManager.SetScoreManager(0);
  result.CloseResultMenu();
  payBox->SetActive(false);
  dragButton->SetActive(false);
  verticalFever.SetActive(false);
  for (int board : {4, 5}) verticalFever.SetSubFever(board, 0);
  gameObjectActive->SetActive(true);
  if (!currentTypeName.empty()) payTable.ShowLight(currentTypeName);
}

void Look::SetGameType(int gameType, int subObjectNumber) {
  const SpinBonusGameImageStore& image = *GetComponent<SpinBonusGameImageStore>();
  auto use = [&](const char* name, Ref<Mesh> reel, Ref<Sprite> main, const Sprites& backs,
                 const Sprites& symbols) {
    currentTypeName = name;
    mainObjects.Init(reel, main);
    subObjects.Init(backs, symbols, image.question.at(gameType), subObjectNumber);
  };
  switch (gameType) {
    case SpinBonus::Ruby:
      return use("ruby", image.rubyReel, image.rubyMain, image.rubyReelBack, image.rubyReelSymbol);
    case SpinBonus::Sapphire:
      return use("sapphire", image.sapphireReel, image.sapphireMain, image.sapphireReelBack,
                 image.sapphireReelSymbol);
    case SpinBonus::Emerald:
      return use("emerald", image.emeraldReel, image.emeraldMain, image.emeraldReelBack,
                 image.emeraldReelSymbol);
    case SpinBonus::Silver:
      return use("silver", image.silverReel, image.silverMain, image.silverReelBack,
                 image.silverReelSymbol);
    case SpinBonus::Wood:
      return use("wood", image.woodReel, image.woodMain, image.woodReelBack, image.woodReelSymbol);
  }
}

// --- reels and panels

void Look::MainObjects::Init(Ref<Mesh> mesh, Ref<Sprite> sprite) {
  for (const Ref<MeshFilter>& filter : reelSprite) filter->mesh = mesh;
  for (const Ref<SpriteRenderer>& background : mainBackGround) background->sprite = sprite;
  if (uiStyle == UIStyle::Vertical) ReelAllSetActive(false);  // until the game has faded in
}

void Look::MainObjects::ReelAllSetActive(bool active) { ShowAll(reel, active); }
void Look::MainObjects::QuestionSetActive(bool active) { ShowAll(question, active); }
void Look::MainObjects::QuestionSetActive(int index, bool active) {
  if (!question.empty()) question.at(index)->SetActive(active);
}

void Look::SubObjects::Init(Sprites backs, Sprites symbols, Ref<Sprite> question, int number) {
  reelBack = std::move(backs);
  reelSymbol = std::move(symbols);
  HideTexts(score);
  ShowAll(effect, false);
  for (int panel = 0; panel < subObjectNumber; ++panel) {
    subObjects.at(panel)->sprite = reelBack.at(Blank);
    SetSymbol(panel, question, question, question);
  }
  if (number < SpinBonus::kLeastSpins || number > SpinBonus::kMostSpins) return;
  for (int panel = SpinBonus::kLeastSpins; panel < SpinBonus::kMostSpins; ++panel)
    subObjects.at(panel)->object->SetActive(panel < number);
}

void Look::SubObjects::SetSymbol(int index, Ref<Sprite> first, Ref<Sprite> second,
                                 Ref<Sprite> third) {
  SetSymbol(index, first);
  if (symbol2.empty()) return;
  symbol2.at(index)->sprite = second;
  symbol3.at(index)->sprite = third;
}
void Look::SubObjects::SetSymbol(int index, int first, int second, int third) {
  SetSymbol(index, GetReelSymbol(first), GetReelSymbol(second), GetReelSymbol(third));
}

void Look::SubObjects::SetScore(int index, int64_t amount) {
  score.at(index)->object->SetActive(true);
  score[index]->SetNumValue(static_cast<double>(amount));
}

// --- amounts

void Look::ScoreManager::SetScoreManager(int64_t amount) {
  amount_ = amount;
  if (winText) winText->SetNumValue(static_cast<double>(amount));
}

void Look::PayTable::SetPayTable(const Grid<int>& scores, int64_t betMoney) {
  for (size_t type = 0; const Texts* column : {&ruby, &sapphire, &emerald, &silver, &wood}) {
    for (size_t symbol = 0; symbol < std::min<size_t>(column->size(), SpinBonus::None); ++symbol)
      (*column)[symbol]->SetNumValue(static_cast<double>(betMoney * scores[type][symbol]));
    ++type;
  }
  HideLightEffect();
}
void Look::PayTable::HideLightEffect() { ShowAll(lightEffects, false); }

void Look::Result::CloseResultMenu() {
  menu->SetActive(false);
  HideTexts(subScore);
}

// --- multipliers

Ref<Sprite> Look::VerticalFever::SpriteOf(int number) const {
  return number == 5 ? fever5 : number == 3 ? fever3 : number == 2 ? fever2 : nullptr;
}

void Look::VerticalFever::SetActive(bool active) {
  for (const Ref<SpriteRenderer>& shown : {fever, feverObject4, feverObject5})
    if (shown) shown->object->SetActive(active);
}

void Look::VerticalFever::StartFever(int number, int board) {
  if (Ref<Sprite> sprite = SpriteOf(number)) {
    fever->sprite = sprite;
    mainWhiteBoard->SetInteger("Fever", number);
    SetSubFever(board, number);
  }
  fever->object->SetActive(true);
}

void Look::VerticalFever::EndFever() {
  mainWhiteBoard->SetInteger("Fever", 0);
  fever->object->SetActive(false);
}

void Look::VerticalFever::ShowFeverSprite(int board, int number) {
  Ref<SpriteRenderer> shown = board == 4 ? feverObject4 : board == 5 ? feverObject5 : nullptr;
  if (!shown) return;
  shown->object->SetActive(true);
  shown->sprite = SpriteOf(number);
}

void Look::VerticalFever::SetSubFever(int board, int number) {
  if (Ref<Animator> shown = board == 4 ? subWhiteBoard4 : board == 5 ? subWhiteBoard5 : nullptr)
    shown->SetInteger("Fever", number);
}

void Look::SphereFever::MoveTarget(float move, float time, float delay) {
  if (!feverRotater) return;
  Tween::KillOf(feverRotater);
  Tween::MoveX(feverRotater, move, time).SetDelay(delay);
}

void Look::SphereFever::RotateTarget(int number, float time) {
  const float turn = number == 5 ? 60 : number == 3 ? 300 : number == 2 ? 180 : 0;
  if (!reel || turn == 0) return;
  Vec3 angles = reel->LocalAngles();
  angles.y = rotateDefaultY + turn;
  Tween::LocalRotate(reel, angles, time).SetEase(rotateType);
}

}  // namespace client::legacy
