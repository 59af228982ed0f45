/*
 * Registers the fields of the caption components; CoinAmounts has none.
 */
#include "engine/ui/caption.h"

namespace engine {

FIELDS(Caption, words, hint)
FIELDS(Heading, words)
FIELDS(CoinAmounts)

}  // namespace engine
