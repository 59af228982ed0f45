/*
 * Poses the card shoe and the card stack by count instead of letting their animations run:
 * FreezeAt stops the animator and jumps to a fraction of its current state.
 */
#include "tables/base/card_shoe.h"

#include "app/screen.h"

namespace client {

FIELDS(DealingShou, rootAni, Image_dealingycard2, Image_dealingycard, yCard_PosStart, yCard_PosEnd,
       yCardIndex)
FIELDS(Endcarddec, rootAni, totalCardNum, FirstClearPoint, CardClearPoint, curCnt)

namespace {
void FreezeAt(Animator& animator, double normalizedTime) {
  animator.speed = 0;
  animator.Play(animator.CurrentState().FullPath(), 0, normalizedTime);
}
}  // namespace

void DealingShou::SetShou(int remain, int total) {
  if (remain < 0 || total < 1) return;
  double dealt = static_cast<double>(total) - remain;
  FreezeAt(*rootAni, dealt / total);
  // With total 400, remain 100 and yCardIndex 20, the animation stands at 0.75 and the card at 0.8
  // of its way. It arrives at remain 20, where the other image replaces it.
  auto way = static_cast<float>(std::clamp((dealt + yCardIndex) / total, 0.0, 1.0));
  Image_dealingycard2->SetAnchoredPosition(yCard_PosStart + (yCard_PosEnd - yCard_PosStart) * way);
  Image_dealingycard2->SetActive(remain > yCardIndex);
  Image_dealingycard->SetActive(remain == yCardIndex);
}

void DealingShou::OffYCard() { Image_dealingycard->SetActive(false); }

void Endcarddec::SetCardStack(int cnt) {
  curCnt = cnt;
  object->SetActive(cnt >= 1);
  // The lower limit of 1 prevents a division by zero.
  if (cnt >= 1) FreezeAt(*rootAni, static_cast<double>(cnt) / std::max(totalCardNum, 1));
}

}  // namespace client
