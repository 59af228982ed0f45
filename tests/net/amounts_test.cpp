/*
 * Fills one answer with the largest and smallest integers and checks which fields LimitAmounts
 * draws into its range and which it leaves alone.
 */
#include <gmock/gmock.h>

#include "net/amounts.h"
#include "protocol/Kavrin/Baccarat/BaccaratQuickStart_Ans.h"

namespace client {
namespace {

TEST(Amounts, ComeIntoARangeAndNumbersOfRoomsStay) {
  Kavrin::Baccarat::BaccaratQuickStart_Ans answer;
  answer.roomInfo.rid = answer.roomInfo.maxChips = INT64_MAX;
  answer.roomInfo.no = answer.roomInfo.minChips = INT64_MIN;
  answer.roomInfo.maxSeat = INT32_MIN;
  answer.playerInfos.resize(2);
  answer.playerInfos[0].chips = 250;
  answer.playerInfos[1].chips = INT64_MAX;
  LimitAmounts(answer);

  EXPECT_EQ(answer.roomInfo.rid, INT64_MAX);
  EXPECT_EQ(answer.roomInfo.no, INT64_MIN);
  const auto most = answer.playerInfos[1].chips;
  // The limit is above 2 to the power of 50, yet fifty such amounts can be added without
  // overflowing 64 bits.
  EXPECT_THAT(most, testing::AllOf(testing::Gt(int64_t{1} << 50), testing::Lt(INT64_MAX / 50)));
  EXPECT_EQ(answer.roomInfo.maxChips, most);
  EXPECT_EQ(answer.roomInfo.minChips, -most);
  EXPECT_GT(answer.roomInfo.maxSeat, INT32_MIN / 2);
  EXPECT_EQ(answer.playerInfos[0].chips, 250);
}

}  // namespace
}  // namespace client
