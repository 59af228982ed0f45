#pragma once
// What both finders do with the version of a design.

namespace client::legacy {

// The marker's x is the design's version. Another one than expected is reported, and no obstacle.
void CheckDesignVersion(const SceneObject& marker, int expected, Text& label);
// Adds the version of the server's data, and copies the label into the help if that has a place.
void AddServerVersion(Text& label, Ref<SceneObject> placeInHelp);
// Hands the configured win grades to the money, and drops the design's copy of the texts.
void FinishBinding();

}  // namespace client::legacy
