/*
 * Checks the stack of places that tells where the player is: what a push replaces, which pushes
 * are refused, and what LocatorHelper reads from the result. The stack is compared as text, with
 * the shallowest place first.
 */
#include "app/navigation/locator.h"

#include "app/hub/managers.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator_helper.h"
#include "lobby/scene/lobby_enum.h"
#include "test_app.h"

namespace client {
namespace {

using Mode = Kavrin::Baccarat::BaccaratCustomMode;

class LocatorTest : public testing::Test {
 protected:
  TestApp app;
  Locator& locator = Managers::Locator();
  template <class T, class... A>
  void Push(A... arguments) {
    locator.Push(std::make_shared<T>(arguments...));
  }
};

TEST_F(LocatorTest, APlaceReplacesWhatIsAsDeepOrDeeper) {
  Push<Location_Login>();
  Push<Location_Lobby_Slot>();
  Push<Location_Lobby_Channel_SPoker>();
  Push<Location_InGame_SPoker>();
  // The login is missing because a lobby is as deep and took its place. The channel and the game
  // each went one level deeper.
  EXPECT_EQ(locator.ToString(),
            "Locator : Location_Lobby_Slot > Location_Lobby_Channel_SPoker > "
            "Location_InGame_SPoker");
  // A channel removes the old channel and the game above it but keeps the lobby below.
  Push<Location_Lobby_Channel_Baccarat>(Mode::Classic);
  EXPECT_EQ(locator.ToString(),
            "Locator : Location_Lobby_Slot > Location_Lobby_Channel_Baccarat(Classic)");
}

TEST_F(LocatorTest, APlaceThatCannotFollowIsRefused) {
  Push<Location_Login>();
  // A channel needs a lobby below it, and the login is none.
  EXPECT_THROW(Push<Location_Lobby_Channel_Holdem>(), std::runtime_error);
  Push<Location_Lobby_FyxCoin>();
  Push<Location_Lobby_Channel_SPoker>();
  // A game has to match the channel below it: Holdem can't follow SPoker.
  EXPECT_THROW(Push<Location_InGame_Holdem>(), std::runtime_error);
  EXPECT_THROW(locator.Push(nullptr), std::runtime_error);
  // None of the refused pushes, the null one included, has changed the stack.
  EXPECT_EQ(locator.ToString(), "Locator : Location_Lobby_FyxCoin > Location_Lobby_Channel_SPoker");
  EXPECT_TRUE(app.TookError("Locator : Invalid"));
}

TEST_F(LocatorTest, HelperAnswersFromTheWholeStack) {
  EXPECT_EQ(LocatorHelper::GetLocationGameCode(), GAME_CODE_NULL);
  EXPECT_EQ(LocatorHelper::GetChannelMode(), CARD_GAME_CHANNEL_MODE::NONE);
  EXPECT_EQ(LocatorHelper::GetBaccaratCustomMode(), Mode::None);

  Push<Location_Lobby_Slot>();
  Push<Location_InGame_Slot>();
  // Answered by the lobby at the bottom even though a game lies on top, while IsLobby is false
  // inside a game.
  EXPECT_TRUE(LocatorHelper::IsMainLobby());
  EXPECT_FALSE(LocatorHelper::IsLobby());
  EXPECT_EQ(LocatorHelper::GetChannelMode(), CARD_GAME_CHANNEL_MODE::POKERCHIP);
  EXPECT_EQ(LocatorHelper::GetLocationGameCode(), GAME_CODE_SLOT);

  Push<Location_Lobby_FyxCoin>();
  Push<Location_Lobby_Channel_Holdem>();
  EXPECT_TRUE(LocatorHelper::IsChannelLobby());
  EXPECT_TRUE(LocatorHelper::IsLobby());
  LocatorHelper::CheckValidationLocationPositionValue(1);
  EXPECT_TRUE(LocatorHelper::IsFyxCoin());
  // The value 1 agrees with the coin lobby and changes nothing. The value 2 swaps the lobby but
  // keeps the channel above it, which a plain push of a lobby would remove.
  LocatorHelper::CheckValidationLocationPositionValue(2);
  EXPECT_EQ(locator.ToString(),
            "Locator : Location_Lobby_PokerChip > Location_Lobby_Channel_Holdem");
}

}  // namespace
}  // namespace client
