/*
 * Builds a modal window in code, with a title, a scrolling message and a row of buttons, and
 * reports the pressed one to a callback. Show makes the object, fills in the fields, and then
 * calls BuildWindow and SetSize in that order, since the first reads the fields and the second
 * places the window the first made. Each button leads to Close, which tells the callback and
 * destroys the object.
 */
#include "zqlibs/message_box.h"

#include "engine/core/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"

namespace client::zq {

FIELDS(zqMessageBox, title, message)

namespace {

// The largest value of a signed 16-bit integer.
constexpr int kAboveAllCanvases = 32767;
constexpr float kRowHeight = 0.2f;  // of the title and of the buttons, in parts of the window

// A child that covers that part of its parent.
Ref<SceneObject> AddArea(std::string name, Ref<SceneObject> parent, Vec2 min = {0, 0},
                         Vec2 max = {1, 1}) {
  Ref<SceneObject> area = SceneObject::Create(std::move(name), parent);
  area->SetAnchors(min, max);
  area->SetSizeDelta({});
  return area;
}

void AddScrollingText(Ref<SceneObject> view, std::string words) {
  // The area is anchored to the view's top edge and has its pivot there, so the text grows
  // downwards as the fitter sets its height. The mask cuts off what does not fit, and the user
  // scrolls to it.
  Ref<SceneObject> content = AddArea("Text", view, {0, 1});
  content->SetPivot({0.5f, 1});
  content->AddComponent<Text>()->text = std::move(words);
  content->AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
  view->AddComponent<RectMask>();
  Ref<ScrollRect> scroll = view->AddComponent<ScrollRect>();
  scroll->content = content;
  scroll->horizontal = false;
  scroll->movementType = MovementType::Clamped;
}

}  // namespace

Ref<zqMessageBox> zqMessageBox::Show(std::string title, std::string message, ButtonType buttonType,
                                     MessageBoxCallback callback, float width, float height) {
  Ref<SceneObject> holder = SceneObject::Create("msgbox_" + title);
  holder->layer = Layers::kIgnoreRaycast;
  // OnCreated sees none of the fields set below, so the window cannot be built there.
  Ref<zqMessageBox> box = holder->AddComponent<zqMessageBox>();
  box->title = std::move(title);
  box->message = std::move(message);
  box->buttonType = buttonType;
  box->callback = std::move(callback);
  box->BuildWindow();
  box->SetSize(width, height);
  return box;
}

// The collider keeps touches from the sprite buttons behind it.
void zqMessageBox::OnCreated() {
  Ref<BoxCollider> boxCollider = GetComponent<BoxCollider>();
  // A collider already on the object is reused and resized.
  if (!boxCollider) boxCollider = object->AddComponent<BoxCollider>();
  Vec2 screen = Screen::Current().Size();
  boxCollider->size = {screen.x, screen.y, 1};
  boxCollider->center = {};
}

void zqMessageBox::BuildWindow() {
  Ref<SceneObject> canvas = SceneObject::Create("Canvas", object);
  canvas->AddComponent<Canvas>()->sortingOrder = kAboveAllCanvases;
  // The image covers the whole canvas, but at alpha 0 it does not show.
  AddArea("Blocker", canvas)->AddComponent<Image>()->SetAlpha(0);
  // Anchors and pivot all sit at the lower left corner, so SetSize can give position and size in
  // plain screen measures.
  window_ = AddArea("Window", canvas, {0, 0}, {0, 0});
  window_->SetPivot({0, 0});
  AddArea("Title", window_, {0, 1 - kRowHeight})->AddComponent<Text>()->text = title;
  // With rows of 0.2 the buttons take 0 to 0.2 of the height, the message 0.2 to 0.8 and the title
  // the rest.
  AddScrollingText(AddArea("Message", window_, {0, kRowHeight}, {1, 1 - kRowHeight}), message);

  // ButtonType::None leaves this empty; such a box stays until code calls Close or destroys it.
  std::vector<std::pair<std::string, Result>> buttons;
  if (buttonType == ButtonType::OK) buttons = {{"OK", Result::OK}};
  if (buttonType == ButtonType::YesNoCancel)
    buttons = {{"Yes", Result::Yes}, {"No", Result::No}, {"Cancel", Result::Cancel}};
  float left = 0;
  for (const auto& [label, result] : buttons) {
    // Three buttons get edges at 0, 1/3, 2/3 and 1. The division is reached only with at least one
    // button.
    float right = left + 1 / static_cast<float>(buttons.size());
    Ref<SceneObject> button = AddArea(label, window_, {left, 0}, {right, kRowHeight});
    button->AddComponent<Text>()->text = label;
    button->AddComponent<Button>()->onClick.Add(this, [this, result] { Close(result); });
    left = right;
  }
}

void zqMessageBox::SetSize(float width, float height) {
  const Screen& screen = Screen::Current();
  // On a 1280 by 720 screen a 400 by 200 window starts at 640 - 200 = 440 and 360 - 100 = 260.
  windowRect = {static_cast<float>(screen.width / 2) - width / 2,
                static_cast<float>(screen.height / 2) - height / 2, width, height};
  if (!window_) return;
  window_->SetAnchoredPosition({windowRect.x, windowRect.y});
  window_->SetSizeDelta(windowRect.Size());
}

void zqMessageBox::Close(Result result) {
  // The callback may destroy this box, so the object is held in a local that can still be tested
  // afterwards.
  Ref<SceneObject> holder = object;
  // The member is emptied before the call, so closing again, even from inside the callback, does
  // not report twice.
  if (MessageBoxCallback told = std::exchange(callback, nullptr)) told(result);
  if (holder) holder->Destroy();
}

}  // namespace client::zq
