#pragma once
// The small views on the Hold'em table.
#include "tables/holdem/holdem_messages.h"

namespace Kavrin {
struct GoldSavingUserData;
}

namespace client {

class SpriteSetter;

// A chip of a bet or of the main pot, from the game manager's pool.
class HoldemChip : public Component {
  COMPONENT(HoldemChip, Component)
 public:
  enum class ChipAniType : int { Normal, Allin, MainPot };

  Ref<Animator> AniRoot;
  Ref<SpriteSetter> Setter;  // 0 to 3: a room's four units; 4 to 11: gold from 1 to 10,000,000
  int64_t Chip = 0;

  // The chip appears after that delay, so that a stack grows from its bottom.
  void SetChip(int64_t amount, ChipAniType type, double delay = 0);
};

namespace holdem {
// The values of the chips that make up an amount, smallest first, as are the units. Of more than
// `most` chips, the first keeps the largest and the second the smallest.
std::vector<int64_t> LargestChipsOf(int64_t amount, std::span<const int64_t> units, int most);
std::vector<int64_t> SmallestChipsOf(int64_t amount, std::span<const int64_t> units, int most);
}  // namespace holdem

// The notice of what a hand has put into the gold bank.
class HoldemChipSaving : public Component {
  COMPONENT(HoldemChipSaving, Component)
 public:
  Ref<SpriteSetter> SprSetterMembers;
  Ref<Animator> AniRoot;
  Ref<Text> TxtDesc;

  void ShowChipSavig(const Kavrin::GoldSavingUserData& data);
};

class HoldemBlindIcon : public Component {
  COMPONENT(HoldemBlindIcon, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<SpriteSetter> SprSetter;
  bool IsBigBlind = false;

  void SetIcon(bool isBigBlind);
  void PlayStartAni(const SceneObject& target);
  void PlayEndAni();
};

class HoldemJackpot : public Component {
  COMPONENT(HoldemJackpot, Component)
 public:
  Ref<Text> TxtJackpotChip;

  void RefreshJackPot(int64_t amount);
};

// A chat phrase beside a seat. Its clips hide it again.
class HoldemSpeechBubble : public Component {
  COMPONENT(HoldemSpeechBubble, Component)
 public:
  Ref<Animator> AniRoot;
  std::vector<Ref<Image>> ImgChat;  // by emoji type, from 10
  Ref<Image> BG1, BG2;

  void Show(int uiSeatNum, TEMOJI_TYPE type);
  std::string PhraseInWords() const;
};

// The table's effect for a winning hand from a straight on.
class HoldemWinJokboFx : public Component {
  COMPONENT(HoldemWinJokboFx, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtMoney1, TxtMoney2;
  Ref<SpriteSetter> SprSetterUnit1, SprSetterUnit2;
  std::vector<Ref<SpriteSetter>> JokboCardArr;

  void SetWinJokbo(const Holdem::PotResultChipInfo& info);
  double NormalizedTime() const;
};

}  // namespace client
