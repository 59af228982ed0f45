/*
 * Checks that the loss warning starts exactly at its amount: -500 reaches 500, -499 doesn't.
 */
#include "tables/base/loss_limit.h"
#include "test_app.h"

namespace client {
namespace {

TEST(LossLimit, TheMarkComesWithTheWarningAmount) {
  // Negating this value would overflow, so each argument is tried with it.
  constexpr int64_t kLeast = std::numeric_limits<int64_t>::min();
  for (auto [total, warning, reached] : {std::tuple(-500L, 500L, true),
                                         {-499L, 500L, false},
                                         {kLeast, 500L, true},
                                         {0L, kLeast, true}})
    EXPECT_EQ(HasReachedLossWarning(total, warning), reached) << total;
}

}  // namespace
}  // namespace client
