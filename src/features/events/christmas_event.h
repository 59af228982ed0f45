#pragma once

namespace Kavrin::Lobby {
struct PXmas2023_Login_Ntf;
}

namespace client::ChristmasEvent_Common {

void SetEventDate(const Kavrin::Lobby::PXmas2023_Login_Ntf& notice);
bool IsChristmasEvent();  // whether it runs now
bool IsOpenedPopup();     // false at the first call of a run

}  // namespace client::ChristmasEvent_Common
