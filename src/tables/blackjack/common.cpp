/*
 * Puts bundle prefabs under an anchor and picks one hand out of a message's list.
 */
#include "tables/blackjack/common.h"

#include "app/screen.h"
#include "app/ui/ui_util.h"

namespace client::blackjack {

Ref<SceneObject> PlaceAsset(std::string_view assetName, Ref<SceneObject> anchor, int siblingIndex,
                            bool isActive, Vec3 position) {
  Ref<SceneObject> made = Utils::UI::SetPrefab(
      Managers::AssetBundle().InstantiateFromBundle(assetName), anchor, siblingIndex, isActive);
  made->SetLocalPosition(position);
  return made;
}

const bj::BlackJackCardList& HandOf(const bj::BlackJackCardInfo& hands, int index) {
  // Static because a reference to it is returned: it must outlive the call when the index is out
  // of range.
  static const bj::BlackJackCardList kEmpty;
  if (index < 0 || index >= std::ssize(hands.cardList)) return kEmpty;
  return hands.cardList[index];
}

}  // namespace client::blackjack
