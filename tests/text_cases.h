#pragma once
#include <gtest/gtest.h>

// Made texts and what they should be. A failure tells the number of its case.
struct TextCase {
  std::string text, expected;
};
inline void Check(std::initializer_list<TextCase> cases) {
  int number = 0;
  for (const TextCase& each : cases) EXPECT_EQ(each.text, each.expected) << "case " << ++number;
}
