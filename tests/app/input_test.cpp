/*
 * Checks that a tap on an input field blanks its hint if the field is empty, and leaves the hint
 * alone while there is text such as "Kim" in it.
 */
#include "app/input.h"

#include "app/loading.h"
#include "app/managers.h"
#include "app/popup.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "lobby/location_factory.h"
#include "lobby/locator.h"
#include "test_app.h"

namespace client {
namespace {

class BackListener : public Component {
  COMPONENT(BackListener, Component)
 public:
  int heard = 0;
  void BackButtonUp() { ++heard; }
};
FIELDS(BackListener)
METHODS(BackListener, BackButtonUp)

TEST(InputFieldHandler, TheHintGoesWithTheFirstTap) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Field");
  Ref<InputField> field = object->AddComponent<InputField>();
  Ref<Text> hint = SceneObject::Create("Hint", object)->AddComponent<Text>();
  field->placeholder = hint;
  Ref<InputFieldHandler> handler = object->AddComponent<InputFieldHandler>();
  hint->text = "your name";
  // The hint is linked and has its text before the first step, so it is complete when the handler
  // starts.
  app.Step();
  // A default event is enough, because the handler is called directly and no position has to be
  // hit.
  PointerEvent tap;
  field->SetText("Kim");
  handler->OnPointerClick(tap);
  EXPECT_EQ(hint->text, "your name");
  field->SetText("");
  handler->OnPointerClick(tap);
  EXPECT_EQ(hint->text, "");
}

}  // namespace
}  // namespace client
