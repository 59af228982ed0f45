#pragma once
// A memory game for the time that a login takes: pairs of cards, a number of tries, no reward.

namespace client {

class FindCardManager;

class FindCard : public Component {
  COMPONENT(FindCard, Component)
 public:
  Ref<Image> ImgFront, ImgBack;
  int Index = 0;  // of its face: two cards have the same
  bool IsOpen = false;
  bool IsFind = false;
  float RotateSpeed = 600;  // degrees a second
  float Angle = 0;
  Ref<FindCardManager> Manager;

  void OnClickCard();
  void OpenCard();
  void CloseCard();
  void Deal(int face, Ref<Sprite> sprite);

 private:
  Routine TurnOpen();
  Routine TurnClosed();
  void Turn(float angle);
  void ShowFront(bool show);
};

class FindCardManager : public Component {
  COMPONENT(FindCardManager, Component)
 public:
  Ref<SceneObject> Root;
  std::vector<Ref<FindCard>> CardArr;      // in dealing order: two for each face
  std::vector<Ref<Sprite>> CardSpriteArr;  // the faces
  std::vector<Ref<Image>> ImgSelectArr;    // the mark of a found card, by its place among the cards
  Ref<Text> TxtBestScore, TxtCurScore, TxtRemainChance, TxtPairScore;
  Ref<SceneObject> BtnStart, BtnGotoPoker, Sucess, Fail;
  Ref<Canvas> MainCanvas;
  Ref<SceneObject> XButton;
  std::vector<int> ScoreArr = {50, 60, 70, 80, 90, 100};  // what a found card may earn
  int ChanceCount = 20;
  Ref<FindCard> SelectCard1, SelectCard2;  // the current try

  // --- buttons
  void OnClickStart();
  void OnClickGotoPoker() { _isDestroy = true; }
  void OnClickClose();
  void CheckSelectCard(Ref<FindCard> card);

  // --- the login
  void ShowGotoPokerButton();
  bool IsDestroy() const { return _isDestroy; }  // the player wants to go on
  void DestroyGame() { Root->Destroy(); }

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;

 private:
  void Shuffle();
  Routine Preview();
  void Judge();
  Routine ShowPairScore(Ref<FindCard> first, Ref<FindCard> second);
  Routine ShowResult(bool success);
  void AddScore(int points);

  bool _isEnd = false;  // the login has ended
  bool _isDestroy = false;
  bool IsStart = false;  // cards may be picked
  int BestScore = 0, CurScore = 0, RemainChance = 0;
  std::vector<Ref<Text>> PairScoreQueue;  // that are free
  std::vector<Ref<SceneObject>> PairEffectQueue;
};

}  // namespace client
