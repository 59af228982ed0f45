#pragma once

namespace engine {

// A repeatable run that writes nothing to the console.
inline AppOptions Quiet() { return {.seed = 1, .virtualTime = true, .quiet = true}; }

}  // namespace engine
