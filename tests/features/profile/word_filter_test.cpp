/*
 * Checks the word filter on a small set of words: which nicknames and messages it refuses, and how
 * it masks a message without moving its blanks.
 */
#include "features/profile/prohibited_words_manager.h"
#include "test_app.h"

namespace client {

namespace {

struct WordFilter : testing::Test {
  // The row with an empty first cell is left out whole, so "skipped" is allowed below; the quotes
  // keep "x,y" one word.
  WordFilter() { filter.LoadData("a,b\r\nadmin,\"x,y\"\n,skipped\n666,바보", "bad\nabab\n\n바보"); }
  TestApp app;
  ProhibitedWordsManager& filter =
      *SceneObject::Create("Filter")->AddComponent<ProhibitedWordsManager>();
};

TEST_F(WordFilter, JudgesNicknames) {
  for (const char* name : {"a b", "a_b", "café", "ㅋㅋ", "a1234", "myadmin", "666", "왕바보다"})
    EXPECT_TRUE(filter.CheckProhibitedWords(name, false)) << name;
  for (const char* name : {"a123", "Admin", "a666", "skipped", "하늘7"})
    EXPECT_FALSE(filter.CheckProhibitedWords(name, false)) << name;
  EXPECT_FALSE(filter.CheckProhibitedWords("café", true));
  EXPECT_TRUE(filter.CheckProhibitedWords("(x,y)", true));
}

TEST_F(WordFilter, MasksMessagesAroundTheirBlanks) {
  // In "xababab" the word abab is found at 1 and again at 3, and the overlapping finds cover six
  // letters. Long numbers get stars whatever sign is passed.
  for (auto [message, masked] : {std::pair{" So  BA d ", " So  ## # "},
                                 {"12345 12 34", "1**** 12 34"},
                                 {"12345678", "********"},
                                 {"xababab", "x######"},
                                 {"이 바 보야😀", "이 # #야😀"}})
    EXPECT_EQ(filter.ReplaceProhibitedWords2(message, '#'), masked);
}

}  // namespace

}  // namespace client
