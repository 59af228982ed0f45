/*
 * Checks that bytes in EUC-KR and UTF-16LE become UTF-8, and that an unknown encoding name throws.
 */
#include "engine/text/encoding.h"

#include "test_app.h"

namespace client {
namespace {

TEST(Encoding, TablesOfTextsAreDecodedToUtf8) {
  using namespace std::string_view_literals;
  EXPECT_EQ(text::Decode("a,\xC4\xA8", "EUC-KR"), "a,칩");
  // The sv suffix keeps the length, since \0 would end a plain string; the leading byte order mark
  // is dropped.
  EXPECT_EQ(text::Decode("\xFF\xFE,\0\x69\xCE"sv, "UTF-16LE"), ",칩");
  EXPECT_THROW(text::Decode("a", "no such encoding"), std::invalid_argument);
}

}  // namespace
}  // namespace client
