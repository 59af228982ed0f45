#pragma once
// What the servers tell every table. The messages of a game itself are in its own header, as
// protocol/blackjack.h.
#include "protocol/Kavrin/BanishFromRoom_Ans.h"
#include "protocol/Kavrin/BanishFromRoom_Ntf.h"
#include "protocol/Kavrin/CasinoServerNotice_Ntf.h"
#include "protocol/Kavrin/ChangeSeatStatus_Ans.h"
#include "protocol/Kavrin/ChangeSeatStatus_Ntf.h"
#include "protocol/Kavrin/GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/OverMoney_InGame_Ntf.h"
#include "protocol/Kavrin/ReservationCancle_Ans.h"
