#include "features/profile/prohibited_words_manager.h"

namespace client {

FIELDS(ProhibitedWordsManager)

}  // namespace client
