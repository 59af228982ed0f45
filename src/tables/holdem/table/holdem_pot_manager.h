#pragma once
#include "engine/ui/describable.h"
#include "tables/holdem/holdem_messages.h"

namespace client {

class HoldemChip;

// Draws the pots that the server has computed, and pays them out at the result.
class HoldemPotManager : public Component, public Describable {
  COMPONENT(HoldemPotManager, Component)
 public:
  using Pots = std::vector<Holdem::PotInfo>;  // the main pot first

  Ref<Animator> AniMainPotCase;
  Ref<SceneObject> MainPotFx, ChipRoot;
  std::vector<Ref<SceneObject>> PotPositionList;  // ten columns of chips, under one parent
  Ref<Text> TxtTotalPotChip;
  // --- side pots; the lists follow SidePotsInfo
  Ref<Animator> AniSidePot;
  std::vector<Ref<SceneObject>> SidePotArr, MySidePotFxArr, BigSideNumArr;
  std::vector<Ref<Text>> TxtSideChipArr;
  Ref<SceneObject> SidePotBG, SidePotOpenBtn, SidePotCloseBtn;
  Ref<SceneObject> BigSidePot;  // for one that exceeds the main pot
  Ref<Text> TxtBigSideChip;
  std::vector<Ref<SceneObject>> SideChipRootArr;  // the piles that fly, in the server's order

  int64_t CurMainPotChip = 0;  // that the chips on the table stand for
  std::vector<Ref<HoldemChip>> TotalChipList;
  Pots SidePotsInfo;  // the player's own first, and then by size

  static std::string GetSidePotMoneyString(int64_t chip);
  void Clear();
  void SetBettingPot(Pots& potsInfo);         // empties the list: it is drawn once
  void SetMainPotText(const Pots& potsInfo);  // during a street the amount runs ahead of the chips
  Routine CorShowWinResult(Msg<Holdem::HoldemGameResult_Ntf> m);
  void OnClickSideInfoOpen() { ExpandSidePots(true); }
  void OnClickSideInfoClose() { ExpandSidePots(false); }

  void Describe(Description& out) override;

 private:
  void DrawMainPot(int64_t amount);
  void DrawSidePots(int64_t mainPot, Pots sidePots);
  void ShowSidePotEntries();
  void ExpandSidePots(bool isExpanded);
  void ReturnChips();
  void DestroyCopies();
  void CopyMainPot(const Holdem::HoldemGameResult_Ntf& m);
  void ShowWinners(const Holdem::HoldemGameResult_Ntf& m);
  void FlyMainPot(const Holdem::HoldemGameResult_Ntf& m);
  bool FlySidePots(const Holdem::HoldemGameResult_Ntf& m);  // whether there were any

  std::vector<Ref<SceneObject>> WinChipRootList;  // a copy of the main pot for each of its winners
  std::string MainPotAniName, SidePotAniName;
};

}  // namespace client
