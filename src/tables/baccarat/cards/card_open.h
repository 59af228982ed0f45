#pragma once
// The plain ways of turning a card, one class for each place in a hand.
#include "app/data/data_table.h"
#include "engine/ui/describable.h"
#include "protocol/baccarat.h"

namespace client {

class SpriteSetter;

// How dramatic the turning of a card is, by the hand's score so far and the card's points.
class BctCardOpenEffectDataTable : public BaseDataTable<BctCardOpenEffectDataTable> {
  ASSET(BctCardOpenEffectDataTable, BaseDataTable<BctCardOpenEffectDataTable>)
 public:
  struct BaccaratCardOpenEffectData {
    RECORD(BaccaratCardOpenEffectData)
    int openscore = 0;
    int eft = 0;  // 1 to 4; 0: by chance
  };
  struct BaccaratCardOpenEffectGroup {
    RECORD(BaccaratCardOpenEffectGroup)
    int basescore = 0;
    std::vector<BaccaratCardOpenEffectData> data;
  };
  std::vector<BaccaratCardOpenEffectGroup> _groups;

  int GetBctCardOpenEft(int preScore, const Kavrin::Baccarat::BaccaratCard& card);  // -1: no row

 private:
  std::map<std::pair<int, int>, int> _dataDict;
};

// What shows cards of the Player's or the Banker's hand.
class BctCardView : public Component, public Describable {
  COMPONENT(BctCardView, Component)
 public:
  using Cards = std::vector<Kavrin::Baccarat::BaccaratCard>;

  Ref<Animator> animator;
  Kavrin::Baccarat::TBUTTON_TYPE type{};

 protected:
  bool IsBanker() const { return type == Kavrin::Baccarat::TBUTTON_TYPE::TBUTTON_TYPE_BANKER; }
  static int StyleOf(const Cards& cards, int position);
  static void ShowFace(const Ref<SpriteSetter>& image, const Cards& cards, int position);
  static void ShowBack(const Ref<SpriteSetter>& image);  // if the language has one
  static std::string InWords(const Ref<SpriteSetter>& image, bool isCovered = false);
  bool IsBefore(double normalizedTime) const;  // in the animator's current state
};

class BctCardOpen : public BctCardView {
  COMPONENT(BctCardOpen, BctCardView)
 public:
  Ref<SpriteSetter> cardImage;
  float originPosX = 0, originPosY = 0;
  float downMoveTime = 0.5f;
  std::string aniStateName;  // of the last turn, also that of an earlier round

  static std::string CardBackImageName();

  virtual void OpenCard(const Cards& cards, int position) = 0;
  virtual void Win_MoveDown();
  virtual void ForceOpenCardEnd(int cardIndex);  // face up at once
  virtual void MoveFront() {}
  void SetOriginPos();
  void ResetCardPosition() { SetOriginPos(); }
  void SetCardScale(float x, float y, float z) { object->SetLocalScale({x, y, z}); }

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void StepForward();
  virtual bool IsCovered() const { return false; }

 private:
  bool hasOrigin_ = false;
};

// The first card is flipped.
class eft_bct_open1 : public BctCardOpen {
  COMPONENT(eft_bct_open1, BctCardOpen)
 public:
  void OpenCard(const Cards& cards, int position) override;
  void Win_MoveDown() override { StepForward(); }
  void MoveFront() override;

 private:
  Routine Flip(int cardIndex);
};

// Later cards come out from under a cover, in one of four styles.
class BctCoveredCardOpen : public BctCardOpen {
  COMPONENT(BctCoveredCardOpen, BctCardOpen)
 public:
  Ref<SpriteSetter> Image_cover, Image_cover2;  // by side
  Ref<SpriteSetter> Image_4upcard;              // the face under the peeled cover

  void OpenCard(const Cards& cards, int position) override;
  void Win_MoveDown() override { StepForward(); }
  void ForceOpenCardEnd(int cardIndex) override;

 protected:
  virtual std::string StateName(std::string_view styleSuffix) const = 0;
  bool IsCovered() const override;
};

class eft_bct_open2 : public BctCoveredCardOpen {
  COMPONENT(eft_bct_open2, BctCoveredCardOpen)
 protected:
  std::string StateName(std::string_view styleSuffix) const override;
};

class eft_bct_open3 : public BctCoveredCardOpen {
  COMPONENT(eft_bct_open3, BctCoveredCardOpen)
 protected:
  std::string StateName(std::string_view styleSuffix) const override;
};

// All three turns in one component, for scenes that bind them to clips.
class Eft_bct_cardopen : public Component {
  COMPONENT(Eft_bct_cardopen, Component)
 public:
  Ref<Animator> Image_open1, open2;
  Ref<SpriteSetter> openCard1, openCard2, Image_cover;

  void Open1(int cardNum) { StartRoutine(CardOpen1(cardNum)); }
  void Open2(int betPart, int cardNum);
  void Open3(int betPart, int cardNum);

 private:
  Routine CardOpen1(int cardNum);
  Routine OpenCard3(float angle, float distance);
};

}  // namespace client
