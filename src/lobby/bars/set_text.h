#pragma once
#include "engine/ui/text.h"

namespace client {

// A bar's layout may leave out any of its texts.
inline void SetText(const Ref<Text>& text, std::string value) {
  if (text) text->text = std::move(value);
}

}  // namespace client
