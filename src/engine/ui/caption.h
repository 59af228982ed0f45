#pragma once
// Words that content gives the terminal where a real design would have a picture or a place on the
// screen to say what something is. The game never reads them.
#include <string>
#include <string_view>

#include "engine/core/component.h"

namespace engine {

// The hint of a control that touches reach though it ignores them: it is shown as unusable.
inline constexpr std::string_view kDisabledHint = "disabled";

// Names the text or the control on its object: "Lines: 20". Empty words hide all of the object.
class Caption : public Component {
  COMPONENT(Caption, Component)
 public:
  std::string words;
  std::string hint;  // of a control: "hold it for automatic play"
};

// Names the screen that its object and all below it belong to. Objects with the same words are
// shown as one screen, wherever they lie.
class Heading : public Component {
  COMPONENT(Heading, Component)
 public:
  std::string words;
};

// On the root of a machine: amounts below it are coins, thousandths of a chip, and the terminal
// says how many chips they are.
class CoinAmounts : public Component {
  COMPONENT(CoinAmounts, Component)
};

}  // namespace engine
