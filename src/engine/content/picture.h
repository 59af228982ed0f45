#pragma once
#include "engine/content/assets.h"

namespace engine {

// The screen as it is now; whoever takes it destroys it. This engine paints nothing, so only the
// size is known.
Ref<Texture> CaptureScreen();

// The bytes of a PNG file. Black where the pixels are not known.
std::string EncodePng(const Texture& picture);

}  // namespace engine
