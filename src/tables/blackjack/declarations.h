#pragma once
// The messages and classes that the headers of the Blackjack table name.
#include "protocol/blackjack.h"
#include "tables/base/common_messages.h"

namespace client {

namespace bj = Kavrin::BlackJack;

class BlackjackCard;
class BlackjackCardDeck;
class BlackjackDealer;
class BlackjackGameSceneRoot;
class BlackjackPlayer;
class BljCoinPot;
class ObjectPool;
class ProcScript;
class SpriteSetter;

}  // namespace client
