/*
 * Runs the popup for friends and messages against a practice server and checks its lists, its
 * texts and the requests it sends. A test usually prepares the server's side first, either its
 * records through Life() or its answers through op, and then opens the popup with OpenFriends,
 * since opening a list loads it. Answers that are changed later only affect what is loaded after
 * that. Taps, scrolling and pushed notices then drive the popup, and time has to run on, mostly
 * through Settle, before the result can be read. The last test needs no popup and calls the
 * marking of web addresses directly.
 */
#include "engine/platform/device.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/social/friends/popup_friend_msg.h"
#include "features/social/friends/popup_profile_mini.h"
#include "features/social/social_app.h"
#include "practice/missions/activity.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Req.h"
#include "protocol/Kavrin/Lobby/MessageAdminRead_Req.h"
#include "protocol/Kavrin/Lobby/Message_Content_Req.h"
#include "protocol/Kavrin/Lobby/Message_List_Req.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ntf.h"
#include "protocol/Kavrin/Lobby/Message_Send_Req.h"
#include "protocol/Kavrin/Lobby/Message_UnReadCount_Req.h"
#include "protocol/Kavrin/Lobby/MiniProfile_Info_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using namespace std::string_literals;

// Without a partner the popup opens on the friends; with one it opens on the conversation with
// that player. The reference holds only as long as the popup stays open.
PopupFriendMsg& OpenFriends(SocialApp& app, std::optional<Buddy_Info> partner = {}) {
  PopupFriendMsg::Open(std::move(partner));
  return app.Await<PopupFriendMsg>();
}

// One conversation with each of the first residents; the last of them is the newest.
void KeepRooms(SocialApp& app, size_t count) {
  // The administrator's messages go as well, so the list has no room for him, and index 0 is the
  // resident with the newest message: with three rooms, residents 2, 1 and 0 in this order.
  app.Life().conversations.clear();
  app.Life().adminMessages.clear();
  for (size_t i = 0; i < count; ++i)
    app.Life().AddMessage(app.Player(), app.Resident(i), false, "hello");
}

// A page holds 20, and only a shorter one proves the end. 19 friends need one request, 20 need a
// second that brings nobody, and 45 come as 20, 20 and 5.
TEST(FriendsTest, TheFriendListIsLoadedUpToItsFirstShortPage) {
  for (auto [friends, requests] : {std::pair(19, 1), {20, 2}, {45, 3}}) {
    SocialApp app;
    for (size_t i = 0; i < size_t(friends); ++i)
      app.Life().friends.insert(app.Resident(i).info.playerId);
    EXPECT_EQ(std::ssize(OpenFriends(app).MyFriendList), friends);
    EXPECT_EQ(app.Requests<Buddy_List_Req>(), requests);
  }
}

TEST(FriendsTest, AStrangerIsFoundBefriendedBlockedAndUnblocked) {
  SocialApp app;
  app.Life().friends.clear();
  PopupFriendMsg& popup = OpenFriends(app);
  EXPECT_TRUE(app.Shows("You have no friends"));
  app.Tap("Find players");
  for (auto [name, toast] : {std::pair("S", "at least two"), {"nobody", "Nobody has that"}}) {
    app.Type(popup.InputFindUser, name);
    app.Tap("Search");
    EXPECT_TRUE(app.Shows(toast));
    // Lets the toast go away, so the next round can't find the text of the one before.
    app.Run(3);
  }
  app.Type(popup.InputFindUser, "23sori");
  app.Tap("Search");
  // A stranger's name is masked in the hits, and the full name is expected only once he is a
  // friend.
  EXPECT_TRUE(app.Shows("23S***"));
  app.Tap("Avatar");
  app.Tap("Add friend");
  EXPECT_TRUE(app.Shows("23Sori"));
  // A friend can't be blocked from his profile, so the test goes through the managed friend list
  // below.
  EXPECT_FALSE(app.Await<PopupProfileMini>()._btnBlock->interactable);
  app.Back();
  app.Settle();

  app.Tap("Friends");
  app.Tap("Manage");
  app.Tap("Block");
  // Blocking also ends the friendship, so the only friend is gone from this list.
  EXPECT_TRUE(app.Shows("You have no friends"));
  app.Tap("Block list");
  EXPECT_TRUE(app.Shows("1 / 100"));
  app.Tap("Unblock all");
  EXPECT_TRUE(app.Life().blocked.empty());
  EXPECT_TRUE(app.Shows("You have blocked nobody"));
}

TEST(FriendsTest, ConnectedPlayersArePagedAndFiltered) {
  SocialApp app;
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Connected");
  // The tab opens with 20, and each scroll to the end brings one page: 40, then 45. The last round
  // shows that nothing is added after the short page.
  for (int expected : {40, 45, 45}) {
    popup.ListViewUser->MoveToItem(100);
    app.Settle();
    EXPECT_EQ(popup.ListViewUser->ItemCount(), expected);
  }
  popup.LocationDropDown->SetValue(2);
  app.Settle();
  EXPECT_EQ(popup.ListViewUser->ItemCount(), 3);

  // A list with only the player himself is put in directly, to reach a row that has no button for
  // writing.
  Buddy_Info myself;
  myself.playerId = MyInfo::Instance().PID();
  popup.SetDataList({myself}, 0);
  app.Settle();
  EXPECT_FALSE(ScreenText::Reach("MsgBtn")) << "he can't write to himself";
}

// Players come and go between two pages.
TEST(FriendsTest, PagesMayOverlapAndOneWithoutAnAnswerIsAskedForAgain) {
  SocialApp app;
  auto serve = [&] {
    app.op.On<Buddy_SearchConnectList_Req>([&](auto& client, const auto& request) {
      Buddy_SearchConnectList_Ans page;
      // Pages start 19 apart but hold up to 20, so neighbours share one player: 0 to 19, 19 to 38,
      // and 38 to 44.
      const size_t begin = 19 * static_cast<size_t>(std::max(request.page_number, 0));
      for (size_t i = begin; i < std::min<size_t>(begin + 20, 45); ++i)
        page.buddyList.push_back(app.Resident(i).info);
      client.Send(page);
    });
  };
  serve();
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Connected");
  auto scrollToTheEnd = [&] {
    // Back to the top first, so that going to the end is a new movement each time and can ask for
    // a page again.
    popup.ListViewUser->MoveToItem(0);
    popup.ListViewUser->MoveToItem(100);
  };
  app.op.Ignore<Buddy_SearchConnectList_Req>();
  scrollToTheEnd();
  // Longer than the client waits for an answer, so the request has failed before the server
  // answers again.
  app.Run(16);
  EXPECT_TRUE(app.TookError("timed out"));
  serve();
  // The lost page has to be asked for again, and the shared player counts once: 20 + 20 - 1 = 39,
  // then 39 + 7 - 1 = 45. Going on to the page after the lost one would give 26 or 27 instead of
  // 39.
  for (int expected : {39, 45, 45}) {
    scrollToTheEnd();
    app.Settle();
    EXPECT_EQ(popup.ListViewUser->ItemCount(), expected);
  }
}

TEST(FriendsTest, TheEndOfAFullPageOfHitsIsNotToldAsNobodyFound) {
  SocialApp app;
  app.op.On<Buddy_SearchNicknameList_Req>([&](auto& client, const auto& request) {
    Buddy_SearchNicknameList_Ans page;
    // The first page is full, so the client has to ask for another. This error then only means
    // that there are no more hits, and the 20 on the screen must stay without the toast for an
    // empty search.
    if (request.page_number > 0)
      page.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotFoundData);
    else
      for (size_t i = 0; i < 20; ++i) page.buddyList.push_back(app.Resident(i).info);
    client.Send(page);
  });
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Find players");
  app.Type(popup.InputFindUser, "Miso");
  app.Tap("Search");
  popup.ListViewUser->MoveToItem(100);
  app.Settle();
  EXPECT_EQ(app.Requests<Buddy_SearchNicknameList_Req>(), 2);
  EXPECT_EQ(popup.ListViewUser->ItemCount(), 20);
  EXPECT_FALSE(app.Shows("Nobody has that")) << app.ScreenInWords();
}

TEST(FriendsTest, AServerThatRepeatsAPageDoesNotHoldThePlayerUp) {
  SocialApp app;
  Buddy_List_Ans friends;
  Buddy_BlockList_Ans blocked;
  // Every request gets the same full page, so the wait for a shorter one would never end. Loading
  // has to stop at a page that brings nobody new, and the 20 must not be doubled.
  for (size_t i = 0; i < 20; ++i) {
    friends.buddyList.push_back(app.Resident(i).info);
    blocked.buddyList.push_back(app.Resident(20 + i).info);
  }
  app.op.Answer(friends);
  app.op.Answer(blocked);
  PopupFriendMsg& popup = OpenFriends(app);
  EXPECT_EQ(popup.MyFriendList.size(), 20u);
  EXPECT_EQ(popup.BlockUserList.size(), 20u);
}

TEST(FriendsTest, ARefusedOrMissingListIsToldAndNotShownAsEmpty) {
  SocialApp app;
  const std::string blocked = app.Resident(9).info.playerId;
  app.Life().blocked = {blocked};
  PopupFriendMsg& popup = OpenFriends(app);
  // Taken by value, as the error is written into a copy; one helper serves the three types of
  // answer.
  auto refuse = [&](auto answer) {
    answer.errorCode = 7777;
    app.op.Answer(answer);
  };
  // Refusals begin only after the popup has opened, so the block list has been loaded once and
  // there is something to lose.
  refuse(Buddy_BlockList_Ans());
  refuse(Buddy_SearchConnectList_Ans());
  refuse(Buddy_List_Ans());
  for (const char* tab : {"Block list", "Connected"}) {
    app.Tap(tab);
    EXPECT_TRUE(app.Shows("(7777)")) << tab;
    EXPECT_FALSE(popup.NoMsgNotice->IsActive()) << tab;
    app.Run(5);
  }
  // A refused reload must keep the blocked players already known; otherwise their messages would
  // count as those of strangers.
  EXPECT_TRUE(popup.IsBlock(blocked));
  popup.ClosePopup();
  PopupFriendMsg::Open();
  app.Settle();
  EXPECT_TRUE(app.Shows("(7777)"));
  // Without the friend list the popup doesn't open at all; the error is told instead.
  EXPECT_FALSE(PopupFriendMsg::Find());

  app.op.Ignore<Buddy_List_Req>();
  app.op.Ignore<MiniProfile_Info_Req>();
  // The plus signs turn the two lambdas, each of a type of its own, into plain function pointers,
  // so that one list can hold both.
  for (void (*open)() :
       {+[] { PopupFriendMsg::Open(); }, +[] { PopupProfileMini::Open("somebody"); }}) {
    open();
    app.Run(16);
    EXPECT_TRUE(app.TookError("timed out"));
    EXPECT_TRUE(app.Shows("The server does not answer."));
    app.Run(5);
  }

  // This code is how the server says that there is nobody, so unlike 7777 it has to lead to the
  // notice for an empty list.
  Buddy_List_Ans noFriends;
  noFriends.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotFoundData);
  app.op.Answer(noFriends);
  EXPECT_TRUE(OpenFriends(app).NoMsgNotice->IsActive());
}

TEST(FriendsTest, FiveThousandFriendsAndMessagesKeepOnlyTheirVisibleRows) {
  SocialApp app;
  PopupFriendMsg& popup = OpenFriends(app);
  // ASSERT_GE leaves only this lambda when it fails, and it needs one that returns nothing.
  auto scrollThrough = [&](LoopListView& list) {
    ASSERT_GE(list.ItemCount(), 5000);
    for (int row = 0; row < 5000; row += 100) list.MoveToItem(row);
    // Rows are reused while scrolling, so the number of row objects must follow the height of the
    // view and not the 5000 entries.
    EXPECT_LT(list.content->ChildCount(), 25u);
  };
  popup.SetDataList(BuddyList(5000, app.Resident(0).info), 0);
  scrollThrough(*popup.ListViewUser);
  app.Tap("Messages");
  popup.AddMessageItems(std::vector(5000, MessageTo("you", "You")), true);
  scrollThrough(*popup.ListViewMsgItem);
}

TEST(MessagesTest, TheTabOpensOnTheAdministratorWhoCannotBeAnswered) {
  SocialApp app;
  Kavrin::MessageAdminInfo newer = app.Life().adminMessages.at(0);
  // The copy gets the next number, so there are two messages, and opening the room has to mark
  // them read up to the higher one.
  newer.seq = app.Life().nextSeq++;
  app.Life().adminMessages.push_back(newer);
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Messages");
  EXPECT_TRUE(app.Shows("Gifts are waiting")) << app.ScreenInWords();
  EXPECT_FALSE(popup.MsgSendBoxRoot->IsActive());
  EXPECT_EQ(app.Life().adminMessagesRead, newer.seq);
  app.Tap("Clear");
  EXPECT_TRUE(app.Life().adminMessages.empty());
  EXPECT_TRUE(app.Shows("Welcome! Write"));
  // Clearing the administrator's messages removes his room, and the two rooms with players remain.
  EXPECT_EQ(popup.MsgRoomDataList.size(), 2u);
}

TEST(MessagesTest, AMessageIsCutChargedAndAnswered) {
  SocialApp app;
  // Leaves one free message for today, so the first round of the loop below costs nothing and the
  // second costs 100 chips.
  app.Life().messagesSent[practice::DayStart()] = 4;  // of the first VIP grade's 5
  // The length is counted in UTF-16 units, where the emoji takes two: 1 + 1 + 2 = 4, so the text
  // is cut right after it. Counted by whole characters, one more syllable would fit.
  MyInfo::Instance().Message_size = 4;
  const int64_t chips = MyInfo::Instance().Coin();
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(1).info);
  // Index 0 is the administrator's room, so the partner's comes second.
  EXPECT_EQ(popup.MsgRoomDataList.at(1)->GetOtherPID(), app.Resident(1).info.playerId);
  EXPECT_EQ(popup.TxtMsgSendBtn->text, "Say (1/20)");
  for (int64_t price : {0, 100}) {
    app.Type(popup.InputChatMsg, "안녕😀하세요");
    app.Tap("btnMessageSend");
    EXPECT_EQ(popup.MsgItemList.back().message, "안녕😀");
    EXPECT_EQ(MyInfo::Instance().Coin(), chips - price);
    EXPECT_EQ(popup.TxtMsgSendBtn->text, "Say");
  }
  // Two messages of the player and an answer to each make four, and answers that arrive in the
  // open room must not count as unread.
  EXPECT_TRUE(app.Until([&] { return popup.MsgItemList.size() == 4; }));
  EXPECT_EQ(popup.MsgRoomDataList.at(1)->MsgInfo.unReadCount, 0);

  for (auto [error, toast] : {std::pair(34, "has blocked you"),
                              {35, "You have blocked"},
                              {4007, "not possible with this account"},
                              {4008, "no more messages today"},
                              {4810, "too long"},
                              {7777, "(7777)"},
                              {5101, "too few chips"}}) {
    // Whatever the reason, a refused message has to stay in the input field for another try, and
    // the chips must remain at what the one paid message has left.
    Message_Send_Ans refusal;
    refusal.errorCode = error;
    app.op.Answer(refusal);
    app.Type(popup.InputChatMsg, "hi");
    app.Tap("btnMessageSend");
    EXPECT_TRUE(app.Shows(toast)) << error;
    EXPECT_EQ(popup.InputChatMsg->GetText(), "hi");
    EXPECT_EQ(MyInfo::Instance().Coin(), chips - 100);
    app.Run(3);
  }
}

TEST(MessagesTest, AMessageLostWithTheConnectionIsNeitherShownNorCounted) {
  SocialApp app;
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(1).info);
  // Kept from before the press, since a message that was never confirmed must not use up a free
  // one.
  const std::string freeMessages = popup.TxtMsgSendBtn->text;
  app.op.Ignore<Message_Send_Req>();
  app.Type(popup.InputChatMsg, "hi");
  app.Press("btnMessageSend");
  app.LoseConnection();
  // Has to come before the checks below, as popup would dangle if the lost connection had closed
  // it.
  ASSERT_TRUE(PopupFriendMsg::Find());
  EXPECT_TRUE(popup.MsgItemList.empty());
  EXPECT_EQ(popup.InputChatMsg->GetText(), "hi");
  EXPECT_EQ(popup.TxtMsgSendBtn->text, freeMessages);
}

TEST(MessagesTest, ProhibitedWordsAreMaskedUnlessTheMessageHasALink) {
  SocialApp app;
  // The words must be loaded before anything is typed, as nothing could be masked without them.
  ASSERT_EQ(app.Outcome(Managers::ProhibitedWords().LoadAsync()), "done");
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(3).info);
  // Five letters become five stars. The second text holds an address, a.bc, and goes out
  // unchanged, because stars inside a link would break it.
  for (auto [typed, sent] : {std::pair("you idiot", "you *****"), {"idiot a.bc", "idiot a.bc"}}) {
    app.Type(popup.InputChatMsg, typed);
    app.Tap("btnMessageSend");
    // The request itself is checked as well as the screen, so the masking has to happen before the
    // message is sent.
    EXPECT_EQ(app.op.Take<Message_Send_Req>()->messageInfo.message, sent);
    EXPECT_EQ(popup.MsgItemList.back().message, sent);
  }
}

TEST(MessagesTest, AMessageForAnotherRoomMovesItToTheFrontWithItsCount) {
  SocialApp app;
  KeepRooms(app, 3);
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(2).info);
  Message_Send_Ntf notice;
  notice.messageInfo =
      app.Life().AddMessage(app.Player(), app.Resident(0), false, "a long\ngreeting");
  // Nine notices and the unread message from KeepRooms make 10, which the badge shows as 9+.
  for (int i = 0; i < 9; ++i) app.op.lobby.Push(notice);
  app.Settle();
  EXPECT_EQ(popup.MsgRoomDataList.at(0)->MsgInfo.unReadCount, 10);
  EXPECT_TRUE(app.Shows("9+"));
  // The line break becomes a space, and the preview ends after ten characters.
  EXPECT_TRUE(app.Shows("a long gre..."));
  // The conversation on the screen belongs to another player, so its one message stays alone.
  EXPECT_EQ(popup.MsgItemList.size(), 1u);
}

// A press in between would load the tab twice at a time.
TEST(MessagesTest, TheScreenIsBusyUntilTheWholeTabHasLoaded) {
  SocialApp app;
  // Holds back a single answer for a second, so that the tab is half loaded when the indicator is
  // checked.
  app.op.On<Message_UnReadCount_Req>([](auto& client, const auto&) {
    client.SendLater(1, std::make_shared<Message_UnReadCount_Ans>());
  });
  PopupFriendMsg::Open(app.Resident(0).info);
  ASSERT_TRUE(app.Until([] { return PopupFriendMsg::Find(); }));
  app.Run(0.5);  // the blocked players have come
  EXPECT_TRUE(Managers::Indicator().IsShow());
  app.Run(2);
  app.Settle();
}

TEST(MessagesTest, ATabThatIsOpenedAgainWhileItLoadsShowsEachRoomOnce) {
  // With 0.2 seconds for each answer, these moments catch the first load at different steps.
  for (double moment : {0.1, 0.3, 0.5, 0.7}) {
    SCOPED_TRACE(moment);
    SocialApp app;
    PopupFriendMsg& popup = OpenFriends(app);
    app.op.latency = 0.2;
    popup.InitSendMsgMode(app.Resident(1).info);
    app.Run(moment);
    popup.InitSendMsgMode(app.Resident(2).info);
    app.Run(3);
    // The administrator stands for all rooms: if both loads had added theirs, he would be counted
    // twice. The partner must be the one asked for last.
    EXPECT_EQ(std::ranges::count(popup.MsgRoomDataList, true, &MsgRoomData::IsAdmin), 1);
    EXPECT_EQ(popup.OtherInfo.value().playerId, app.Resident(2).info.playerId);
  }
}

TEST(MessagesTest, AMessageDoesNotChangeWhomThePlayerWritesTo) {
  SocialApp app;
  KeepRooms(app, 3);
  PopupFriendMsg& popup = OpenFriends(app);
  PopupProfileMini::Open(app.Resident(1).info.playerId);
  app.Await<PopupProfileMini>();
  // Comes from somebody else while the profile is open, so it may move a room to the front but
  // must not change the one that Write opens.
  Message_Send_Ntf notice;
  notice.messageInfo = app.Life().AddMessage(app.Player(), app.Resident(0), false, "psst");
  app.op.lobby.Push(notice);
  app.Settle();
  app.Tap("Write");
  EXPECT_EQ(popup.OtherInfo.value().playerId, app.Resident(1).info.playerId);
  ASSERT_EQ(popup.MsgItemList.size(), 1u);
  EXPECT_EQ(popup.MsgItemList[0].sender_PlayerID, app.Resident(1).info.playerId);
}

TEST(MessagesTest, RoomsAndOlderMessagesComeInPages) {
  SocialApp app;
  KeepRooms(app, 45);
  // Resident 44 has the newest room, which opens first; his conversation holds 26 messages, one
  // greeting and these 25.
  for (int i = 0; i < 25; ++i) app.Life().AddMessage(app.Player(), app.Resident(44), true, "again");
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Messages");
  for (int page = 1; page < 4; ++page) {
    popup.ListViewMsgRoom->MoveToItem(100);
    popup.ListViewMsgRoom->RefreshAllShownItem();
    app.Settle();
  }
  EXPECT_EQ(popup.MsgRoomDataList.size(), 45u);
  // 45 rooms come as 20, 20 and 5. The loop scrolls once more than there are pages left, and the
  // short page has to prevent a fourth request.
  EXPECT_EQ(app.Requests<Message_List_Req>(), 3);

  ASSERT_EQ(popup.MsgItemList.size(), 20u);
  popup.ListViewMsgItem->MoveToItem(0);
  app.Do("drag ListViewMsgItem down 50");
  app.Settle();
  // The 20 newest come first, and pulling the list down adds the remaining 6 in front, with the
  // greeting as the oldest.
  EXPECT_EQ(popup.MsgItemList.size(), 26u);
  EXPECT_EQ(popup.MsgItemList.front().message, "hello");
}

TEST(MessagesTest, OlderMessagesComeAlsoAfterNewOnesAndALostAnswer) {
  SocialApp app;
  KeepRooms(app, 1);
  // Makes 45 messages with the greeting, of which opening the room loads the newest 20 and leaves
  // 25 for the pulls below.
  for (int i = 0; i < 44; ++i)
    app.Life().AddMessage(app.Player(), app.Resident(0), true, std::to_string(i));
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(0).info);
  Message_Send_Ntf notice;
  notice.messageInfo = app.Life().AddMessage(app.Player(), app.Resident(0), false, "new");
  app.op.lobby.Push(notice);
  // These add more than a whole page at the lower end, which must not shift the place from which
  // older messages are asked for.
  for (int i = 0; i < 21; ++i) {
    popup.InputChatMsg->SetText("mine");
    popup.OnClickSendMsg();
    app.Settle();
  }
  app.Run(10);  // he has written back
  // The answer to another one was lost, so that it isn't shown.
  app.Life().AddMessage(app.Player(), app.Resident(0), true, "lost");
  const size_t atFirst = popup.MsgItemList.size();
  const size_t all = app.Life().conversations.begin()->second.size();

  auto pull = [&] {
    popup.ListViewMsgItem->MoveToItem(0);
    app.Do("drag ListViewMsgItem down 50");
  };
  // The first pull gets no answer. It must neither use the page up nor keep later pulls from
  // asking for it.
  app.op.Ignore<Message_Content_Req>();
  pull();
  app.Run(16);
  EXPECT_TRUE(app.TookError("timed out"));
  app.op.FollowRule<Message_Content_Req>();
  for (int page = 0; page < 3; ++page) {
    pull();
    app.Settle();
  }
  // Not shown yet are the 25 older messages and the lost one, which makes 26.
  EXPECT_EQ(atFirst, all - 26);
  // The 25 come in two pages, and the third pull finds nothing more. Only the lost message stays
  // out, as it is newer than the place where the older pages begin.
  EXPECT_EQ(popup.MsgItemList.size(), all - 1);
  EXPECT_EQ(popup.MsgItemList.front().message, "hello");
}

TEST(MessagesTest, AMessageThatComesWhileItsConversationLoadsIsShownOnce) {
  SocialApp app;
  KeepRooms(app, 2);
  PopupFriendMsg& popup = OpenFriends(app, app.Resident(1).info);
  Message_Send_Ntf notice;
  // The server already has the message when the room is asked for, so it comes twice, in the
  // loaded page and in the notice. With the greeting, 2 have to be shown and not 3.
  notice.messageInfo = app.Life().AddMessage(app.Player(), app.Resident(0), false, "new");
  app.op.latency = 0.2;
  popup.SelectMessageRoom(popup.MsgRoomDataList.back());
  app.op.lobby.Push(notice);
  app.Settle();
  EXPECT_EQ(popup.MsgItemList.size(), 2u);
}

TEST(MessagesTest, DeletingRoomsOpensTheNextOne) {
  // The room after the deleted ones opens: without 1 it is 2, and behind the last one the search
  // starts again at 0. The numbers are places in the list before the deletion.
  const struct {
    std::vector<size_t> marked;
    int opened;  // -1: none is left
  } cases[] = {{{0, 1, 2}, 3}, {{1}, 2}, {{3}, 0}, {{0, 1, 2, 3}, -1}};
  for (const auto& each : cases) {
    SocialApp app;
    KeepRooms(app, 4);
    PopupFriendMsg& popup = OpenFriends(app);
    app.Tap("Messages");
    app.Tap("Edit");
    // A copy, because the popup's own list gets shorter, and the expected places refer to the old
    // order.
    const std::vector<MsgRoom> rooms = popup.MsgRoomDataList;
    for (size_t i : each.marked)
      app.Press(
          popup.ListViewMsgRoom->ShownItems()[i]->GetComponent<MsgRoomInfo>()->ToggleCheckBox);
    app.Tap("Delete marked");
    EXPECT_EQ(app.Life().conversations.size(), 4 - each.marked.size());
    if (each.opened < 0)
      EXPECT_TRUE(app.Shows("You have no messages"));
    else
      EXPECT_EQ(popup.OtherInfo.value().playerId, rooms[size_t(each.opened)]->GetOtherPID());
  }
}

TEST(MessagesTest, DeletingALoadedPageBringsTheNextOne) {
  SocialApp app;
  KeepRooms(app, 46);
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Messages");
  app.Tap("Edit");
  const std::string next = popup.MsgRoomDataList.at(2)->GetOtherPID();
  app.Press(popup.ListViewMsgRoom->ShownItems()[1]->GetComponent<MsgRoomInfo>()->ToggleCheckBox);
  app.Tap("Delete marked");
  EXPECT_EQ(popup.OtherInfo.value().playerId, next);
  app.Tap("Edit");
  app.Press(popup.DeleteAllSelect);
  app.Tap("Delete marked");
  // One room is deleted first, which leaves 45. Marking all takes only the 20 that are loaded, so
  // 25 remain, and the next 20 have to come without any scrolling.
  EXPECT_EQ(app.Life().conversations.size(), 25u);
  EXPECT_EQ(popup.MsgRoomDataList.size(), 20u);
}

TEST(MessagesTest, ARefusedListOfRoomsIsNotShownAsEmpty) {
  SocialApp app;
  Message_UnReadCount_Ans noAdmin;
  noAdmin.errorCode = 7777;
  app.op.Answer(noAdmin);
  PopupFriendMsg& popup = OpenFriends(app);
  app.Tap("Messages");
  EXPECT_EQ(popup.MsgRoomDataList.size(), 2u);  // they need nothing of the administrator
  Message_List_Ans noRooms;
  noRooms.errorCode = 7777;
  app.op.Answer(noRooms);
  // Leaving the tab and coming back loads the rooms again, this time with the refusal.
  app.Tap("Friends");
  app.Tap("Messages");
  EXPECT_FALSE(app.Shows("You have no messages"));
}

TEST(MessagesTest, ALinkOpensAsAWebPageUntilItsMessageIsReported) {
  SocialApp app;
  OpenFriends(app, app.Resident(8).info);
  app.Tap("chips.example.com");
  EXPECT_EQ(Device::Current().openedAddresses,
            std::vector<std::string>{"http://chips.example.com"});
  app.Tap("Report");
  app.Tap("Report this");
  app.Tap("Advertising");
  app.Tap("Send the report");
  EXPECT_TRUE(app.Shows("You have reported this message"));
  EXPECT_FALSE(app.Shows("Report this"));
  // The notice now stands in place of the text, so a tap on it must not open the address again;
  // the count stays at 1.
  app.Tap("You have reported");
  EXPECT_EQ(Device::Current().openedAddresses.size(), 1u);
}

TEST(MessagesTest, OnlyWebAddressesAreLinks) {
  TestApp app;
  // None of these may become a link: a capital letter, two other schemes, and a very long run of
  // letters, which also has to be gone through without exhausting the stack.
  for (const std::string& text :
       {"Example.com"s, "file:///etc/a.txt"s, "javascript:a.bc"s, std::string(200'000, 'a')})
    EXPECT_EQ(MarkWebAddresses(text).lastAddress, "");
  // A size tag could make the real address too small to read, so tags have to be taken out of the
  // text. With two addresses in it, the last one counts.
  const LinkedText disguised = MarkWebAddresses("a.bc <size=1> d.ef </size>");
  EXPECT_EQ(disguised.lastAddress, "d.ef");
  EXPECT_EQ(disguised.text.find("<size"), std::string::npos) << "the address must be seen";
  // The same address twice must get one pair of tags each. Replacing by the address's text would
  // mark the first one twice. The tab between them has to stay.
  EXPECT_EQ(MarkWebAddresses("a.bc\ta.bc").text,
            "<color=#2222FF>a.bc</color>\t<color=#2222FF>a.bc</color>");
}

}  // namespace
}  // namespace client
