#pragma once

namespace Kavrin::Lobby {
struct PXmas2023_Login_Ntf;
}

namespace client::ChristmasEvent_Common {

void SetEventDate(const Kavrin::Lobby::PXmas2023_Login_Ntf& notice);

}  // namespace client::ChristmasEvent_Common
