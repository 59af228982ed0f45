#include "tables/holdem/holdem_app.h"
namespace client {
TEST(HoldemLook, Around) {
  HoldemApp run;
  ASSERT_TRUE(run.Sit("win"));
  for (auto* t : {"your turn", "Board:", "wins"}) {
    EXPECT_TRUE(run.CallsUntil(t));
    puts(run.app.ScreenInWords().c_str());
  }
}
}
