#pragma once
// The chips on the board, those to choose from, and the label of a bet.

#include "engine/ui/describable.h"
#include "tables/taisai/taisai_common.h"

namespace client::taisai {

// Five denominations, the smallest first, and how many chips of each make an amount.
using ChipUnits = std::array<int64_t, 5>;
using ChipCounts = std::array<int, 5>;

// A stack is three columns of ten: one in front, then one behind it on either side.
inline constexpr int kStackPlaces = 30;
Vec3 StackOffset(int place);

class TaisaiChip : public Component {
  COMPONENT(TaisaiChip, Component)
 public:
  Ref<SpriteSetter> ImageSetter;
  Ref<Animator> AniRoot;
  int64_t ChipValue = 0;
  Vec3 ChipLocalPosition;  // its offset within its stack

  // A value that has no face keeps the face that the chip had.
  void SetChip(int64_t chipValue, bool isAddAni);
  void SetChip(const BetChipConfig& chipConfig);
  void PutInStack(Vec3 foot, int place);  // beyond the last place it stays where it is
};
using ChipList = std::vector<Ref<TaisaiChip>>;

class TaisaiChipPool : public Component {
  COMPONENT(TaisaiChipPool, Component)
 public:
  std::deque<Ref<TaisaiChip>> ChipQueue;  // the free ones
  int PreLoadCount = 500;
  int CurPoolCount = 0;  // made so far

  void InitPool();
  Ref<TaisaiChip> AllocChip();
  void DeallocChip(Ref<TaisaiChip> chip);

 protected:
  void OnDestroyed() override;

 private:
  Ref<TaisaiChip> CreateChip();
};

// One of the five chips that the player bets with. The last is the highest bet that he may place.
class TaisaiSelectChip : public Component, public Describable {
  COMPONENT(TaisaiSelectChip, Component)
 public:
  Ref<SpriteSetter> ChipImageSetter, DisableChipImageSetter;
  Ref<Image> ImgChip, ImgDisableChip;
  Ref<Text> TxtValue;
  int64_t ChipDivideValue = 0;  // not read
  int64_t ChipValue = 0;
  bool IsMaxChip = false;
  BetChipConfig ChipConfig;
  TCHANNEL_CODE ChannelCode{};
  std::string MarkValue;
  std::string OriginColorTextValue;  // the label at rest

  void InitChip(const BetChipConfig& chipConfig, TCHANNEL_CODE channelCode);
  void OnClickSelectChip();
  void ReturnOriginText();
  void SetDisable(int64_t remainChip);
  bool IsDisabled() const;
  void Describe(Description& out) override;

 private:
  std::string Caption() const;
  void ScaleTo(float scale);
};

// The player's own stake on a spot.
class TaisaiTotalBetText : public Component, public Describable {
  COMPONENT(TaisaiTotalBetText, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtTotalChipBig, TxtTotalChipSmall;

  void SetText(int64_t totalChip, bool isPlayAni);  // nothing staked hides it
  void Describe(Description& out) override;
};

}  // namespace client::taisai
