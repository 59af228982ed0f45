#include "app/device/input.h"

#include "app/hub/managers.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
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

TEST(BackButton, GoesToPopupsThenToTheScene) {
  TestApp app;
  Managers::Command();
  Ref<BackListener> root = SceneObject::Create("Root")->AddComponent<BackListener>();
  root->object->tag = "SceneRoot";
  auto isHeard = [&] {
    app.Back();
    return std::exchange(root->heard, 0) == 1;
  };
  EXPECT_TRUE(isHeard());

  Managers::Indicator().ShowLoading(true);
  EXPECT_FALSE(isHeard());
  Managers::Indicator().HideLoading();

  Managers::Popup().CreateMsgOneBtnPopup("title", "text");
  ASSERT_TRUE(app.Until([] { return !Managers::Popup().PopupList.empty(); }, 3));
  app.Run(1);
  EXPECT_FALSE(isHeard());
  EXPECT_TRUE(app.Until([] { return Managers::Popup().PopupList.empty(); }, 3));
  EXPECT_TRUE(isHeard());

  Managers::Locator().Push(std::make_shared<Location_InGame_Slot>());
  EXPECT_FALSE(isHeard());
}

TEST(InputFieldHandler, TheHintGoesWithTheFirstTap) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Field");
  Ref<InputField> field = object->AddComponent<InputField>();
  Ref<Text> hint = SceneObject::Create("Hint", object)->AddComponent<Text>();
  field->placeholder = hint;
  Ref<InputFieldHandler> handler = object->AddComponent<InputFieldHandler>();
  hint->text = "your name";
  app.Step();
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
