#include "features/profile/settings_datas.h"

namespace client {

FIELDS(SettingsDatas)

}  // namespace client
