#include "tables/poker/ani_change_card_num.h"

namespace client {

FIELDS(AniChangeCardNum, Num, NumAdd)

void AniChangeCardNum::SetData(int index) {
  Num->Set(index);
  NumAdd->Set(index);
}

}  // namespace client
