#include <gtest/gtest.h>

#include "net/control_messages.h"
#include "net/syncher.h"

namespace client::BaseConnector {
namespace {

// The code that an operation fails with, as text.
template <class F>
std::string ErrorOf(F operation) {
  try {
    operation();
    return "";
  } catch (const BaseConnectorException& e) {
    return e.what();
  }
}

TEST(Syncher, AThreadWaitsForItsAnswer) {
  CSyncher syncher;
  auto answer = std::make_shared<OnTutorialMsg>();
  EXPECT_EQ(ErrorOf([&] { syncher.SetEvent(1, answer, ErrorCode::BASE_SUCCESS); }),
            "BASE_ERROR_NOT_EXIST_KEY");

  auto late = std::make_shared<SyncherItem>(1);
  syncher.WaitForEvent(late, 1);
  EXPECT_EQ(late->errorCode_, ErrorCode::BASE_ERROR_TIMEOUT);
  EXPECT_EQ(late->resMsg_, nullptr);

  auto item = std::make_shared<SyncherItem>(1);
  std::thread waiting([&] { syncher.WaitForEvent(item, 60'000); });
  while (!ErrorOf([&] { syncher.SetEvent(1, answer, ErrorCode::BASE_ERROR_CONFIG); }).empty()) {
  }
  waiting.join();
  EXPECT_EQ(item->resMsg_, answer);
  EXPECT_EQ(item->errorCode_, ErrorCode::BASE_ERROR_CONFIG);
}

TEST(Syncher, ItsEndWakesAll) {
  auto syncher = std::make_unique<CSyncher>();
  std::vector<std::thread> threads;
  auto wait = [&syncher = *syncher](int64_t key, int32_t milliSeconds) {
    return ErrorOf([&] { syncher.WaitForEvent(std::make_shared<SyncherItem>(key), milliSeconds); });
  };
  for (int64_t key = 0; key < 4; ++key)
    threads.emplace_back([=] {
      while (!wait(key, 60'000).empty()) {
      }
    });
  // All wait once a second item of each key is refused.
  for (int64_t key = 0; key < 4; ++key)
    while (wait(key, 0).empty()) {
    }
  syncher.reset();
  for (std::thread& thread : threads) thread.join();
}

TEST(Asyncher, OverdueItems) {
  CAsyncher asyncher;
  auto old = std::make_shared<ASyncherItem>(), fresh = std::make_shared<ASyncherItem>();
  asyncher.Register(old, 1);
  asyncher.Register(fresh, 2);
  EXPECT_EQ(ErrorOf([&] { asyncher.Register(old, 2); }), "BASE_ERROR_DUPLICATE");
  old->registeredTickCount_.SetCount(TickCount::Diff(TickCount::GetCurrent(), 5000));
  EXPECT_EQ(asyncher.PopItems(1000), std::vector{old});
  EXPECT_EQ(asyncher.PopItem(1), nullptr);
  EXPECT_EQ(asyncher.PopItem(2), fresh);
  EXPECT_EQ(ErrorOf([&] { asyncher.UnRegister(2); }), "BASE_ERROR_NOT_EXIST_KEY");
  EXPECT_EQ(TickCount::Diff(5, 2147483645), 7);
}

}  // namespace
}  // namespace client::BaseConnector
