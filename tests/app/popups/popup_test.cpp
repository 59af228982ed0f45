/*
 * Checks the popup manager and the popups built on it: depths, waiting requests, the back key, the
 * blocker, messages, toasts and a few special popups. Creating a popup only makes a request, so
 * tests wait with Open or WaitFor until it can be found. Its end is seen in three ways: OnClose is
 * called, the parameter's Gone is done, and it leaves PopupList. Toasts live in the same list but
 * follow rules of their own, which many cases check next to those for stages and dialogs.
 */
#include "app/popups/popup.h"

#include "app/base/command.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/popups/popup_alram.h"
#include "app/popups/popup_common_msg.h"
#include "app/popups/popup_maintenance.h"
#include "app/popups/popup_parts.h"
#include "app/sound/sound.h"
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/content/localization.h"
#include "engine/platform/fake.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "lobby/scene/popup_end.h"
#include "practice/content_server.h"
#include "tables/popups/screenshot.h"
#include "test_app.h"

namespace client {
namespace {

using enum POPUP_DEPTH;

// The three test popups add nothing to PopupBase, so what is seen is the work of the base and the
// manager. Their last letters serve as short names in the tests.
class TestPopupA : public PopupBase {
  COMPONENT(TestPopupA, PopupBase)
};
class TestPopupB : public PopupBase {
  COMPONENT(TestPopupB, PopupBase)
};
class TestPopupC : public PopupBase {
  COMPONENT(TestPopupC, PopupBase)
};
FIELDS(TestPopupA)
FIELDS(TestPopupB)
FIELDS(TestPopupC)

class PopupTest : public testing::Test {
 protected:
  TestApp app;
  PopupMgr& popups = Managers::Popup();
  std::string closed;  // those whose OnClose was called

  PopupTest() { Localization::Current().SetLanguage("en"); }

  using Param = std::shared_ptr<Popup_Param>;
  // Returns without waiting for the popup. The parameter is handed back so that a test can watch
  // Gone even for a request that never opens.
  Param Request(std::string name, POPUP_DEPTH depth) {
    auto param = std::make_shared<Popup_Param>();
    // Copies the name, because the popup may close long after this call has returned.
    param->OnClose = [this, name](PopupBase&) { closed += name; };
    popups.CreatePopup<PopupBase>("TestPopup" + name, depth, param);
    return param;
  }
  Ref<PopupBase> Open(std::string name, POPUP_DEPTH depth) {
    Request(name, depth);
    return WaitFor<PopupBase>("TestPopup" + name);
  }
  template <class T>
  Ref<T> WaitFor(std::string_view name = T::PopupName) {
    EXPECT_TRUE(app.Until([&] { return popups.FindPopup<T>(name); })) << name;
    app.Run(0.3);  // its first frame, and the blocker's fade
    // Looked up again, since the popup may have been closed during the run; the result is empty
    // then.
    return popups.FindPopup<T>(name);
  }
  // The open ones from below, as "AB".
  std::string Names() const {
    std::string names;
    // "TestPopup" has nine characters, so the letter is what remains. This suits just the test
    // popups.
    for (const Ref<PopupBase>& popup : popups.PopupList)
      names += popup->paramBase->strName.substr(9);
    return names;
  }
};

// --- the manager --------------------------------------------------------------------------------

TEST_F(PopupTest, DepthsDecideWhatANewPopupCloses) {
  // Of these rows only the first closes something: a STAGE_00 popup ends the STAGE_01 one and the
  // dialog, the lower first. One of equal depth stays, as does a toast, and a new STAGE_03, a
  // dialog or a toast leaves the others open.
  struct {
    POPUP_DEPTH a, b, added;
    std::string_view open, closed;
  } cases[] = {
      {STAGE_01, DIALOG, STAGE_00, "C", "AB"}, {STAGE_00, NONE, STAGE_00, "ABC", ""},
      {STAGE_00, DIALOG, STAGE_03, "ABC", ""}, {STAGE_04, DIALOG, NONE, "ABC", ""},
      {STAGE_04, STAGE_02, DIALOG, "ABC", ""},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(EnumName(each.added) + " above " + EnumName(each.a));
    Open("A", each.a);
    Open("B", each.b);
    Open("C", each.added);
    EXPECT_EQ(Names(), each.open);
    EXPECT_EQ(closed, each.closed);
    popups.CloseAllPopup();
    // Emptied after the closing, which may add letters of its own.
    closed.clear();
  }
}

TEST_F(PopupTest, RequestsWaitInOrderAndMayBeDropped) {
  Request("A", DIALOG);  // taken at once
  Param first = Request("B", DIALOG), toast = Request("C", NONE);
  // Has the name of a request that still waits, so it drops that one and goes to the end, behind
  // C. The dropped one's OnClose isn't called.
  Param second = Request("B", STAGE_01);
  EXPECT_TRUE(first->Gone.IsDone());  // the later one of that name counts
  EXPECT_FALSE(second->Gone.IsDone());
  app.Step(10);
  EXPECT_EQ(Names(), "ACB");
  EXPECT_EQ(closed, "");

  Request("A", DIALOG);
  Param dropped = Request("B", DIALOG);
  // A STAGE_00 request also clears what waits before it: B is given up at once, before a step, and
  // never opens.
  Request("C", STAGE_00);
  EXPECT_TRUE(dropped->Gone.IsDone());
  app.Step(10);
  EXPECT_EQ(Names(), "C");
  EXPECT_TRUE(toast->Gone.IsDone());
  // The B of the first half and the new A were closed by C. The old A and the toast C were
  // replaced by requests of their own names, and the waiting B never opened, so none of these is
  // told.
  EXPECT_EQ(closed, "BA");  // one that is replaced is not told
}

TEST_F(PopupTest, AFailureDoesNotHoldUpTheNextOne) {
  auto broken = std::make_shared<Popup_Param>();
  // Fails after the popup's object has been made, whereas the next request fails because there is
  // no template. The queue has to get past both.
  broken->OnCreate = [](PopupBase&) { throw std::runtime_error("no data"); };
  popups.CreatePopup<PopupBase>("TestPopupA", DIALOG, broken);
  auto missing = std::make_shared<Popup_Param>();
  popups.CreatePopup<PopupBase>("Nowhere", DIALOG, missing);
  Open("B", DIALOG);
  EXPECT_EQ(Names(), "B");
  // Whoever waits for Gone is released by a failure too.
  EXPECT_TRUE(broken->Gone.IsDone() && missing->Gone.IsDone());
  EXPECT_TRUE(app.TookError("there is no template Nowhere"));
  EXPECT_TRUE(app.TookError("no data"));
  // The half-made popup must not stay behind in the world.
  EXPECT_FALSE(World::Current().FindComponent<TestPopupA>());
}

TEST_F(PopupTest, ClosingByDepthSparesToasts) {
  Open("A", STAGE_02);
  Open("B", DIALOG);
  Open("C", NONE);
  // A toast is open, but asking by its depth closes nothing.
  EXPECT_FALSE(popups.ClosePopupByDepth(NONE));
  // Takes the topmost dialog and leaves A open, although A itself was opened with STAGE_02.
  EXPECT_TRUE(popups.ClosePopupByDepth(STAGE_02));  // counts as a dialog's
  EXPECT_EQ(Names(), "AC");
  EXPECT_TRUE(popups.ClosePopupByDepth(STAGE_00));
  EXPECT_EQ(Names(), "C");
  // A was closed two calls ago, so there is nothing left to close.
  EXPECT_FALSE(popups.ClosePopup("TestPopupA"));
  // Asked for by its type, a toast does close.
  EXPECT_TRUE(popups.ClosePopup<TestPopupC>());
}

TEST_F(PopupTest, OneThatTheEndOfAnotherClosesIsToldOnce) {
  Ref<PopupBase> first = Open("A", STAGE_01);
  Open("B", DIALOG);
  // Replaces the callback that Request set, so it has to write the letter itself. It closes B
  // while the manager is busy closing both, and B must still be told once: "AB", not "ABB".
  first->paramBase->OnClose = [this](PopupBase&) {
    closed += "A";
    popups.FindPopup("TestPopupB")->ClosePopup();
  };
  EXPECT_TRUE(popups.ClosePopupByDepth(STAGE_00));
  EXPECT_EQ(closed, "AB");
}

TEST_F(PopupTest, BackGoesToTheTopMostThatTakesIt) {
  EXPECT_FALSE(popups.ProcessBackButton());
  Open("A", STAGE_01);
  // B refuses the back key and the toast C above doesn't take it, so the key goes down to A.
  Open("B", DIALOG)->paramBase->IsEnableBackButton = false;
  Open("C", NONE);
  app.Back();
  EXPECT_EQ(Names(), "BC");
  // What is left doesn't take the key, and the caller learns that nobody used it.
  EXPECT_FALSE(popups.ProcessBackButton());
}

TEST_F(PopupTest, TheBlockerLiesBelowTheTopMostThatAsksForIt) {
  auto order = [&] {
    std::string names;
    // The canvas draws its children in order, so the text reads from back to front, with "-" for
    // the blocker.
    for (SceneObject* each : popups.Canvas_Default->object->Children())
      names += each->GetComponent<PopupBackBlocker>() ? "-" : each->name.substr(9, 1);
    return names;
  };
  Image& dim = *popups.popupBlocker->imgBlocker;
  EXPECT_FALSE(dim.object->IsActive());
  Ref<PopupBase> a = Open("A", DIALOG), b = Open("B", DIALOG);
  EXPECT_EQ(order(), "A-B");
  EXPECT_NEAR(dim.Alpha(), popups.popupBlocker->originColor.a, 0.01);
  // The flag is read when the list is updated, hence the call that follows. The blocker then moves
  // below A, the topmost that still asks for it.
  b->paramBase->IsShowBlocker = false;
  popups.UpdatePopupList();
  EXPECT_EQ(order(), "-AB");
  b->ClosePopup();
  // The popup goes without telling the manager. The list must leave it out all the same, and the
  // blocker must still fade.
  a->object->DestroyNow();  // behind the manager's back
  EXPECT_EQ(Names(), "");
  // The blocker fades instead of vanishing: it is there after 0.1 seconds and gone after 0.3.
  app.Run(0.1);
  EXPECT_TRUE(dim.object->IsActive());
  app.Run(0.2);
  EXPECT_FALSE(dim.object->IsActive());
}

// Listens to both commands and keeps their order in one string.
struct LobbyEars : Component {
  std::string heard;
  void OnStagesClosed(const ClosePopupCommnad&) { heard += "stages "; }
  void OnDialogsClosed(const CloseDialogPopupCommnad&) { heard += "dialogs "; }
};

TEST_F(PopupTest, TheLobbyIsToldWhenItsPopupsHaveClosed) {
  LobbyEars ears;
  Managers::Command().AddCommandListener(&ears, &LobbyEars::OnStagesClosed);
  Managers::Command().AddCommandListener(&ears, &LobbyEars::OnDialogsClosed);
  Open("A", DIALOG)->ClosePopup();
  EXPECT_EQ(ears.heard, "");  // not in the lobby
  Managers::Locator().Push(std::make_shared<Location_Lobby_Slot>());
  Ref<PopupBase> stage = Open("A", STAGE_01);
  // The stage A stays open, so just the dialogs are reported as closed.
  Open("B", DIALOG)->ClosePopup();
  EXPECT_EQ(ears.heard, "dialogs ");
  Open("B", DIALOG);
  // The other way round: the dialog B is still open, and just the stages are reported.
  stage->ClosePopup();
  EXPECT_EQ(ears.heard, "dialogs stages ");
}

TEST_F(PopupTest, ClosesAtTheEndOfItsCloseAnimation) {
  popups.CreateBasicMsgPopup("Title", "Text");
  Ref<PopupCommonMsg_Title> popup = WaitFor<PopupCommonMsg_Title>();
  // Starts the closing animation. The popup can be found for 0.1 seconds more, is out of the list
  // after 0.3, and its object is gone one step later.
  popup->OnClickClose();
  app.Run(0.1);
  EXPECT_TRUE(popups.FindPopup(PopupCommonMsg_Title::PopupName));
  app.Run(0.2);
  EXPECT_FALSE(popups.FindPopup(PopupCommonMsg_Title::PopupName));
  app.Step();
  EXPECT_FALSE(popup);
}

TEST_F(PopupTest, ButtonsSoundByTheirNames) {
  practice::ContentServer::Current().BringBundles();
  Ref<SceneObject> root = SceneObject::Create("Popup");
  // The name picks the sound, and spelling matters: "tab_1" and "Tab1" get different ones.
  struct {
    std::string name, sound;
  } cases[] = {{"SnsConnected_Btn", "se_ui_button_01"},
               {"tab_1", "se_ui_button_03"},
               {"Tab1", "se_ui_button_02"},
               {"Toggle", "se_ui_button_03"}};
  for (auto& each : cases) SceneObject::Create(each.name, root)->AddComponent<Button>();
  auto toggle = root->Find("Toggle")->AddComponent<Toggle>();
  // The loop gave this object a button like the others. It has to go so that the toggle is the
  // Selectable that the press below finds.
  root->Find("Toggle")->GetComponent<Button>()->DestroyNow();
  // Switched on before the sounds are attached, so that the change made after it can go the other
  // way.
  toggle->SetIsOn(true);
  PopupBase::AssembleBtnClickEvent(root);
  auto playing = [&] {
    for (auto& source : Managers::Sound().object->GetComponentsInChildren<AudioSource>())
      if (source->IsPlaying()) return source->clip->name;
    return std::string();
  };
  // A change made by code is silent. The press further down turns the toggle on again and is
  // heard.
  toggle->SetIsOn(false);
  EXPECT_EQ(playing(), "");
  for (auto& each : cases) {
    app.Press(root->Find(each.name)->GetComponent<Selectable>());
    EXPECT_EQ(playing(), each.sound) << each.name;
    // Lets the click end, or the next row could find this sound still playing.
    app.Run(0.5);
  }
}

// --- messages -----------------------------------------------------------------------------------

TEST_F(PopupTest, MessagesShowTheButtonsThatHaveAnAnswer) {
  std::string answer;
  // Keeps its own copy of the text, because the callback runs after the argument is gone, and a
  // reference to the answer that every row shares.
  auto say = [&](std::string text) { return [&answer, text] { answer = text; }; };
  // The last column is what the back key answers: the confirm button's answer if it stands alone,
  // otherwise that of the cancel button, or of the X if there is one.
  struct {
    std::string_view name;
    std::function<void()> open;
    std::string_view title, buttons, answerOfBack;
  } cases[] = {
      {"one button", [&] { popups.CreateBasicMsgPopup("", "?", {.onConfirm = say("yes")}); }, "",
       "OK", "yes"},
      {"without an answer", [&] { popups.CreateTwoBtnMsgPopup("", "?"); }, "Notice", "OK Cancel",
       ""},
      {"two buttons",
       [&] { popups.CreateMsgPopup("T", "?", {.txtCancel = "No", .onCancel = say("no")}); }, "T",
       "OK No", "no"},
      {"three buttons",
       [&] {
         // All three buttons are shown, and back counts as the X: the answer is "closed" and not
         // "no".
         popups.CreateTwoBtnMsgPopup("T", "?",
                                     {.txtConfirm = "Yes",
                                      .txtCancel = "No",
                                      .onCancel = say("no"),
                                      .onClose = say("closed")});
       },
       "T", "Yes No X", "closed"},
      {"later", [&] { popups.CreateMsgOneBtnPopup("T", "?", {.txtConfirm = "Go"}); }, "T", "Go",
       ""},
      {"error", [&] { popups.CreateErrorPopup(-1, "?", say("seen")); }, "Error", "OK", "seen"},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.name);
    answer.clear();
    each.open();
    Ref<PopupCommonMsg_Title> popup = WaitFor<PopupCommonMsg_Title>();
    EXPECT_EQ(popup->txtTitle->text, each.title);
    std::string buttons = popup->txtBtnConfirm->text;
    if (popup->btnCancel->IsActive()) buttons += " " + popup->txtBtnCancel->text;
    if (popup->btnClose->IsActive()) buttons += " X";
    EXPECT_EQ(buttons, each.buttons);
    app.Back();
    // Leaves time for the closing animation, as the list must be empty before the next row opens a
    // popup of the same name.
    app.Run(0.5);
    EXPECT_EQ(answer, each.answerOfBack);
    EXPECT_EQ(popups.PopupList.size(), 0u);
  }
}

TEST_F(PopupTest, OnlyTheFirstAnswerOfAMessageCounts) {
  std::string answers;
  popups.CreateTwoBtnMsgPopup(
      "", "Leave?",
      {.onConfirm = [&] { answers += "yes "; }, .onCancel = [&] { answers += "no "; }});
  app.Step(3);
  auto popup = popups.FindPopup<PopupCommonMsg>("PopupCommonMsg_Title");
  ASSERT_TRUE(popup);
  popup->OnClickConfirm();
  // The popup still exists while it closes, so further clicks do reach it and have to be ignored.
  popup->OnClickCancel();
  popup->OnClickClose();  // the back key
  EXPECT_EQ(answers, "yes ");
}

TEST_F(PopupTest, ErrorsShowTheirCode) {
  popups.CreateErrorPopup(107, "Lost");
  Ref<PopupCommonMsg_Title> popup = WaitFor<PopupCommonMsg_Title>();
  // The code is written as eight hexadecimal digits: 107 is 6 * 16 + 11, so 6B. Below, -1 shows
  // its 32-bit pattern, FFFFFFFF.
  EXPECT_EQ(popup->txtErrorCode->text, "0x0000006B\nv1.0.0");
  popup->SetErrorCode(-1);
  EXPECT_EQ(popup->txtErrorCode->text, "0xFFFFFFFF\nv1.0.0");
}

TEST_F(PopupTest, MissingIconsAreLeftOut) {
  practice::ContentServer::Current().BringBundles();
  popups.CreateTwoBtnMsgPopupWithIcons("T", "?",
                                       {.listIconName = {"Nowhere", "TestPopupA"}, .iconScale = 2});
  auto popup = WaitFor<PopupCommonMsg_Title>(PopupCommonMsg_Title::PopupName_Icon);
  // There is no icon called "Nowhere". It gets no empty place, and the other one is still shown at
  // the asked scale of 2.
  ASSERT_EQ(popup->trIconContainer->ChildCount(), 1u);
  EXPECT_EQ(popup->trIconContainer->Child(0)->LocalScale().x, 2);
}

TEST_F(PopupTest, WhoAsksGetsAnAnswerWhateverHappens) {
  std::string answers;
  // Takes what it needs as parameters, which a coroutine keeps in its frame; captures would stay
  // in the lambda object. The references must outlive the question.
  auto ask = [](PopupMgr& popups, bool two, std::string& answers) -> Routine {
    bool yes = two ? co_await popups.OpenConfirmPopupWithTwoBtn("T", "?")
                   : co_await popups.OpenConfirmPopupWithOneBtn("T", "?", {.autoClose = true});
    answers += yes ? "yes " : "no ";
  };
  auto open = [&](bool two) {
    // Nobody waits for the routine here, so the answer turns up in the string whenever the popup
    // ends.
    Forget(ask(popups, two, answers));
    return WaitFor<PopupCommonMsg_Title>();
  };
  app.Press(open(true)->btnConfirm);
  app.Run(0.5);
  app.Press(open(true)->btnCancel);
  app.Run(0.5);
  // The X of a question with one button means no, although there is no cancel button.
  app.Press(open(false)->btnClose);
  app.Run(0.5);
  EXPECT_EQ(answers, "yes no no ");

  answers.clear();
  open(true);
  // Replaces the question that is still open. Whoever waits for that one gets "no" at once.
  open(false);  // in its place
  EXPECT_EQ(answers, "no ");
  // Nobody presses anything; autoClose confirms within these five seconds.
  app.Run(5);
  EXPECT_EQ(answers, "no yes ");  // confirms itself
  open(true);
  // Closing everything answers an open question with "no", one step later.
  popups.CloseAllPopup();
  app.Step();
  EXPECT_EQ(answers, "no yes no ");
}

// --- toasts -------------------------------------------------------------------------------------

TEST_F(PopupTest, ToastsComeByPriorityASecondApart) {
  std::vector<std::string> shown;
  std::vector<double> at;
  // Notes a toast when its text differs from the last one noted, so each is recorded once however
  // many frames it stays.
  auto watch = [&] {
    Ref<PopupAlramController> toast = World::Current().FindComponent<PopupAlramController>();
    if (!toast || (!shown.empty() && shown.back() == toast->Text_Contents->text)) return;
    shown.push_back(toast->Text_Contents->text);
    at.push_back(Clock::Game());
  };
  double begin = Clock::Game();
  popups.ShowAlramPopup("second", 1.5f, 0, 0);
  // Asked for second but shown first: its default priority goes before the one given to the
  // others, which keep their own order.
  popups.ShowAlramPopup("first");
  popups.ShowAlramPopup("third", 1.5f, 0, 0);
  // The comma makes each round a step followed by a look, so no frame is missed.
  for (int i = 0; i < 240; ++i) app.Step(), watch();
  EXPECT_EQ(shown, (std::vector<std::string>{"first", "second", "third"}));
  EXPECT_NEAR(at[0] - begin, 0.1, 0.1);
  EXPECT_NEAR(at[1] - at[0], 1, 0.1);
  EXPECT_NEAR(at[2] - at[1], 1, 0.1);
  app.Run(1);
  EXPECT_FALSE(World::Current().FindComponent<PopupAlramController>());
}

TEST_F(PopupTest, AToastMovesUpForOneOfAnotherKind) {
  popups.ShowAlramPopup("below", 3);
  Ref<PopupAlramController> first = WaitFor<PopupAlramController>();
  EXPECT_FALSE(popups.ProcessBackButton());
  // Measured before the second toast comes, because this is how far the first has to move up.
  float height = first->Anim->object->GetRect().height;
  // Uses another template, so it doesn't wait for the first toast or replace it; both are open at
  // the end.
  popups.ShowAlramPopup("above", 3, 0, -1, 26, true, "Popup_Alarm_FreeCharge");
  app.Run(1);
  EXPECT_NEAR(first->Anim->object->LocalPosition().y, height, 0.5);
  EXPECT_EQ(popups.GetPopupDepthNum(NONE), 2);
}

TEST_F(PopupTest, AToastTakesNoTouchesInAGame) {
  popups.ShowAlramPopup("in the lobby");
  EXPECT_TRUE(WaitFor<PopupAlramController>()->IsShowBlocker());
  // The first toast has to be gone, or the next wait would find it instead of the new one.
  app.Run(3);
  // The locator refuses a game without its channel and a channel without its lobby, so the whole
  // path is pushed.
  Managers::Locator().Push(std::make_shared<Location_Lobby_PokerChip>());
  Managers::Locator().Push(std::make_shared<Location_Lobby_Channel_Holdem>());
  Managers::Locator().Push(std::make_shared<Location_InGame_Holdem>());
  popups.ShowAlramPopup("at a table");
  EXPECT_FALSE(WaitFor<PopupAlramController>()->IsShowBlocker()) << "it may be the player's turn";
}

TEST_F(PopupTest, AScreenshotIsConfirmedTheWayThePlaceShowsNotices) {
  platform::FakePhone phone;
  Managers::Screenshot().CaptureScreenshot();
  EXPECT_EQ(WaitFor<PopupAlramController>()->Text_Contents->text, "The picture was saved.");
  // Lets the toast end, since the list checked below holds toasts too.
  app.Run(3);
  Managers::Locator().Push(std::make_shared<Location_Lobby_PokerChip>());
  Managers::Locator().Push(std::make_shared<Location_Lobby_Channel_Blackjack>());
  Managers::Screenshot().CaptureScreenshot();
  app.Run(1);  // the table has its own notices, and is not there yet
  EXPECT_TRUE(popups.PopupList.empty());
}

// --- notices and questions of their own ---------------------------------------------------------

TEST_F(PopupTest, MaintenanceHasACancelButtonOnlyForAnAnswer) {
  int confirmed = 0;
  auto param = std::make_shared<PopupMaintenance_Param>();
  param->OnConfirm = [&] { ++confirmed; };
  PopupMaintenance::CreatePopup(param);
  Ref<PopupMaintenance> popup = WaitFor<PopupMaintenance>();
  // The parameter has no answer for cancelling, so the button is hidden.
  EXPECT_FALSE(popup->ObjCancleButton->IsActive());
  popup->OnClickConfirm();
  // The second click must not confirm again.
  popup->OnClickConfirm();
  EXPECT_EQ(confirmed, 1);
  // Done without a step of the app: this popup closes within the click.
  EXPECT_TRUE(param->Gone.IsDone());
}

TEST_F(PopupTest, LeavingTheLobbyIsAskedByMembership) {
  // A reference into the player's record, so each assignment below decides what the next Open
  // shows.
  auto& grade = MyInfo::Instance().userInfo_client.members_grade;
  grade = 0;
  PopupEnd::Open();
  Ref<PopupEnd> popup = WaitFor<PopupEnd>();
  EXPECT_TRUE(popup->Member1->IsActive() && !popup->Member2->IsActive());
  // Closes this popup, so that the next wait finds the new one and not this.
  app.Press(popup->BtnContinue);
  grade = 118;
  PopupEnd::Open();
  popup = WaitFor<PopupEnd>();
  EXPECT_TRUE(popup->Member2->IsActive() && !popup->Member1->IsActive());
  // For this grade an ordinary message asks instead of PopupEnd. It doesn't take the back key, so
  // the player has to press a button.
  grade = 116;
  PopupEnd::Open();
  Ref<PopupCommonMsg> question = WaitFor<PopupCommonMsg_Title>();
  EXPECT_FALSE(question->ProcessBackButton());
  // In this question the cancel button is the one that quits the app.
  app.Press(question->btnCancel);
  EXPECT_TRUE(app->IsQuitting());
}

}  // namespace
}  // namespace client
