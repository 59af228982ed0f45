// The client checks content only when it uses it. This test checks all of it, and lives here
// because the tests of this folder are linked with every machine.
#include "test_app.h"

namespace client {
namespace {

TEST(AllContent, MatchesTheClasses) {
  TestApp app;
  Content::Current().Check();
}

}  // namespace
}  // namespace client
