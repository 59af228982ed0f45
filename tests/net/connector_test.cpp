// Frames and the socket connector, against a peer that sends arbitrary bytes.
#include "net/raw_peer.h"
#include "net/raw_socket_connector.h"
#include "protocol/Kavrin/Lobby/ClientAliveCheck_Ans.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "protocol/registry.h"
#include "test_app.h"

namespace client {
namespace {

using BaseConnector::Connector;
using BaseConnector::ErrorText;
using BaseConnector::RawSocketConnector;
using Kavrin::Lobby::ClientAliveCheck_Ans;
using Kavrin::Lobby::ServerNotice_Ntf;
using Bytes = std::vector<uint8_t>;

// Checks how packets are framed and how the socket connector copes with split, foreign and broken
// data over loopback TCP. A test usually sends raw bytes from the peer, steps the app so that the
// connector reads them, and compares what Link has gathered. Link keeps the events and the
// received messages in two lists, filled by the connector's callbacks. TakeEvents empties the
// first, so an empty result means that nothing was reported since the last look.
TEST(PacketHeader, Layout) {
  BodyWriter made;
  PacketHeader::MakeHeader(1, 5, made);
  EXPECT_EQ(Bytes(made.Bytes().begin(), made.Bytes().end()),
            Bytes({'R', 'U', 'X', 2, 5, 0, 0, 0, 1, 0, 0, 0}));

  struct Case {
    const char* what;
    Bytes bytes;
    std::string error;
  };
  // The fourth byte has the byte order in its top bit and the version in its low bits. 0x82 is
  // version 2 with big-endian numbers; 0x7a is binary 0111 1010, and without bits 3 to 6 it is 2
  // again.
  const Case cases[] = {
      {"as sent", {'R', 'U', 'X', 2, 5, 0, 0, 0, 1, 0, 0, 0}, ""},
      {"big-endian", {'R', 'U', 'X', 0x82, 0, 0, 0, 5, 0, 0, 0, 1}, ""},
      {"unused bits", {'R', 'U', 'X', 0x7a, 5, 0, 0, 0, 1, 0, 0, 0}, ""},
      {"short", {'R', 'U', 'X', 2}, "InitHeader: packet header length check fail. length(4)"},
      {"foreign",
       {'R', 'U', 'Y', 2, 5, 0, 0, 0, 1, 0, 0, 0},
       "InitHeader: prifix check fail. prifix(RUY)"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    PacketHeader header;
    std::string error;
    try {
      header.InitHeader(c.bytes);
      EXPECT_EQ(header.GetPacketBodyLength(), 5);
      EXPECT_EQ(header.GetPacketMsgId(), 1u);
      EXPECT_EQ(header.GetVERSION(), 2);
    } catch (const PacketError& e) {
      error = e.what();
    }
    EXPECT_EQ(error, c.error);
  }
}

// A connection to a peer, and what the connector has told of it.
struct Link {
  TestApp& app;
  RawPeer peer;
  std::shared_ptr<RawSocketConnector> connector = std::make_shared<RawSocketConnector>();
  std::vector<std::string> events;
  std::vector<Msg<IRuxMsg>> received;

  explicit Link(TestApp& app) : app(app) {
    for (const MessageClass* message : MessagesOf("Kavrin::Lobby"))
      if (message->id == ServerNotice_Ntf::msgid_ || message->id == ClientAliveCheck_Ans::msgid_)
        connector->AddDispatchFunc(*message,
                                   [this](Connector&, Msg<IRuxMsg> m) { received.push_back(m); });
    connector->SetOnConnectedCallback(
        [this](Connector&, bool ok) { events.push_back(ok ? "connected" : "not connected"); });
    connector->SetOnDisconnectedCallback([this](Connector&) { events.push_back("disconnected"); });
    connector->SetOnDisconnect_SocketException_Callback(
        [this](Connector&, std::exception_ptr) { events.push_back("broken"); });
    connector->SetOnReceivedErrorCallback(
        [this](Connector&, std::exception_ptr e) { events.push_back(ErrorText(e)); });
  }
  // The callbacks hold a plain this, so the connector is silenced before the lists they write to
  // are destroyed.
  ~Link() { connector->Disconnect(); }

  void Connect() {
    ASSERT_TRUE(connector->Connect("127.0.0.1", peer.Listen()));
    // The system finishes the handshake for a listening socket by itself, so the connector can
    // report success in this step, before the peer accepts.
    app.Step();
    peer.Accept();
    ASSERT_TRUE(connector->IsConnected());
    ASSERT_EQ(TakeEvents(), std::vector<std::string>{"connected"});
  }
  std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }
};

ServerNotice_Ntf Notice(int32_t number, size_t textLength) {
  ServerNotice_Ntf notice;
  notice.Kind = number;
  notice.strChat.key.assign(textLength, static_cast<char>('a' + number % 26));
  return notice;
}

TEST(Connector, PacketsHoweverTheyAreSplit) {
  TestApp app;
  Link link(app);
  link.Connect();
  std::vector<Bytes> packets;
  Bytes stream;
  // Texts run from empty at 0 to 50,000 characters at 9, 19, 29 and 39. The unknown packet's body
  // spells the prefix: if its header alone were skipped, those three bytes would pass for the
  // start of a packet.
  for (int i = 0; i < 40; ++i) {
    packets.push_back(Packet(Notice(i, i % 10 == 9 ? 50'000 : static_cast<size_t>(i * 7))));
    stream.insert(stream.end(), packets.back().begin(), packets.back().end());
    // A message with an unknown id is skipped.
    stream.insert(stream.end(), {'R', 'U', 'X', 2, 3, 0, 0, 0, 9, 9, 9, 9, 'R', 'U', 'X'});
  }
  // One connection serves the four rounds, so bytes left over from one would spoil the next. At 61
  // bytes a long text takes over 800 sends.
  for (size_t piece : {stream.size(), size_t{4096}, size_t{1000}, size_t{61}}) {
    SCOPED_TRACE(piece);
    link.received.clear();
    for (size_t at = 0; at < stream.size(); at += piece) {
      link.peer.Send(std::span(stream).subspan(at, std::min(piece, stream.size() - at)));
      app.Step();
    }
    ASSERT_EQ(link.received.size(), packets.size());
    for (size_t i = 0; i < packets.size(); ++i) ASSERT_EQ(Packet(*link.received[i]), packets[i]);
  }
  EXPECT_EQ(link.TakeEvents(), std::vector<std::string>());
}

TEST(Connector, BigEndianPeer) {
  TestApp app;
  Link link(app);
  link.Connect();
  // 0x82 announces big-endian numbers for the length 17, the id and the body alike. So the id is
  // pushed from its highest byte down, and the timestamp ends in 1, 2 to give 0x102.
  Bytes packet = {'R', 'U', 'X', 0x82, 0, 0, 0, 17};
  for (int shift = 24; shift >= 0; shift -= 8)
    packet.push_back(static_cast<uint8_t>(ClientAliveCheck_Ans::msgid_ >> shift));
  packet.insert(packet.end(), {0, 0, 0, 0, 0, 0, 0, 7, 0, 0, 0, 0, 0, 0, 1, 2, 0});
  link.peer.Send(packet);
  app.Step();
  ASSERT_EQ(link.received.size(), 1u);
  auto& answer = static_cast<ClientAliveCheck_Ans&>(*link.received[0]);
  EXPECT_EQ(answer.errorCode, 7);
  EXPECT_EQ(answer.serverTimestamp, 0x102);
}

// The start of the next packet is unknown, so nothing after the fault is read.
TEST(Connector, NonsenseEndsTheConnection) {
  auto changed = [](size_t at, Bytes to) {
    Bytes packet = Packet(ClientAliveCheck_Ans());
    std::ranges::copy(to, packet.begin() + static_cast<ptrdiff_t>(at));
    return packet;
  };
  std::string id = std::to_string(ClientAliveCheck_Ans::msgid_);
  // ff ff ff 7f is 2147483647 in little-endian order, refused at once instead of waited for. In
  // the last case 58 bytes remain after the good packet: the header takes 12 and leaves 46, the
  // message reads 17 and leaves 29, and 46 - 29 isn't the 12 announced.
  const std::pair<Bytes, std::string> cases[] = {
      {changed(0, {'G', 'E', 'T'}), "InitHeader: prifix check fail. prifix(GET)"},
      {changed(4, {0xff, 0xff, 0xff, 0xff}), "packet body length check fail. length(-1)"},
      {changed(4, {0xff, 0xff, 0xff, 0x7f}), "packet body length check fail. length(2147483647)"},
      {changed(4, {12}), "DoDispatch: stream length check fail. msgid(" + id +
                             "), before(46), after(29), packet(12)"},
  };
  TestApp app;
  for (const auto& [packet, error] : cases) {
    SCOPED_TRACE(error);
    Link link(app);
    link.Connect();
    Bytes good = Packet(ClientAliveCheck_Ans());
    Bytes stream = good;
    stream.insert(stream.end(), packet.begin(), packet.end());
    stream.insert(stream.end(), good.begin(), good.end());
    link.peer.Send(stream);
    app.Step();
    EXPECT_EQ(link.received.size(), 1u);
    EXPECT_EQ(link.TakeEvents(), (std::vector<std::string>{error, "disconnected"}));
    EXPECT_FALSE(link.connector->IsConnected());
    EXPECT_FALSE(link.connector->Send(ClientAliveCheck_Ans()));
  }
}

TEST(Connector, AnOutdatedPacketTakesTheBufferWithIt) {
  TestApp app;
  Link link(app);
  link.Connect();
  Bytes good = Packet(ClientAliveCheck_Ans()), stream = good;
  // Byte 3 holds the version. With 1 in it the good packet behind is lost too, but no error or
  // disconnect follows, and a packet sent after the step arrives.
  stream[3] = 1;
  stream.insert(stream.end(), good.begin(), good.end());
  link.peer.Send(stream);
  app.Step();
  EXPECT_TRUE(link.received.empty());
  link.peer.Send(good);
  app.Step();
  EXPECT_EQ(link.received.size(), 1u);
  EXPECT_EQ(link.TakeEvents(), std::vector<std::string>());
}

TEST(Connector, EndsOfAConnection) {
  TestApp app;
  Bytes half = Packet(Notice(1, 100));
  // 50 bytes are the 12 of the header and 38 of a body of more than 100, so the connector is left
  // waiting for the rest.
  half.resize(50);
  {
    SCOPED_TRACE("the server dies in the middle of a packet");
    Link link(app);
    link.Connect();
    link.peer.Send(half);
    app.Step();
    link.peer.Close();
    app.Step();
    EXPECT_EQ(link.TakeEvents(), std::vector<std::string>{"disconnected"});
    EXPECT_TRUE(link.received.empty());
  }
  {
    SCOPED_TRACE("the connection breaks");
    Link link(app);
    link.Connect();
    link.peer.Reset();
    app.Step();
    EXPECT_EQ(link.TakeEvents(), std::vector<std::string>{"broken"});
    EXPECT_FALSE(link.connector->IsConnected());
  }
  {
    SCOPED_TRACE("silent after it was given up");
    Link link(app);
    link.Connect();
    link.peer.Send(Packet(Notice(1, 1)));
    // The packet is on its way but no step has run since, so it must not be delivered any more.
    // Ending the connection from this side raises no event either.
    link.connector->Disconnect();
    app.Step(3);
    EXPECT_EQ(link.TakeEvents(), std::vector<std::string>());
    EXPECT_TRUE(link.received.empty());
  }
}

// A server that stalls still acknowledges; a router that has forgotten the connection doesn't.
TEST(Connector, IsStuckWhileWhatItSendsIsLost) {
  TestApp app;
  Link link(app);
  link.Connect();
  auto send = [&] {
    link.connector->Send(Notice(1, 1));
    app.Step();
  };
  auto becomes = [&](bool isStuck, int tenths) {  // in real time, as the system repeats by it
    while (link.connector->IsStuck() != isStuck && --tenths >= 0)
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return link.connector->IsStuck() == isStuck;
  };
  send();
  EXPECT_FALSE(becomes(true, 5));
  for (bool isLasting : {false, true}) {
    link.peer.LoseWhatArrives(true);
    send();
    EXPECT_TRUE(becomes(true, 50));
    // In the first round the loss ends and a repeated packet gets through; in the second it goes
    // on, and Disconnect has to clear the state. The limit is 10 s, as TCP waits longer before
    // each further repeat.
    link.peer.LoseWhatArrives(isLasting);
    if (isLasting) link.connector->Disconnect();
    EXPECT_TRUE(becomes(false, 100));
  }
}

// Each player gets the addresses of a name in an order that stays the same for him.
TEST(Connector, ADeadAddressOfAServerGivesWayToTheNext) {
  TestApp app;
  Link link(app);
  const int32_t port = link.peer.Listen();
  constexpr in_addr_t kSilent = INADDR_LOOPBACK + 1;  // 127.0.0.2
  RawPeer silent(kSilent), only(kSilent);
  silent.Listen(0, port);
  only.Connect(port);  // no other has room
  link.connector->ConnectToOneOf({"127.0.0.1", "127.0.0.3", "127.0.0.2"}, port);
  // Giving up a silent address takes real time, hence the sleep. The empty task has the run look
  // at its sockets in the next frame.
  for (int i = 0; i < 500 && link.events.empty(); ++i, app.Step()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    RunState<Io>().Post([] {});
  }
  EXPECT_EQ(link.TakeEvents(), std::vector<std::string>{"connected"});
  EXPECT_EQ(link.connector->GetRemoteIP(), "127.0.0.1");
}

TEST(Connector, ConnectionsThatNeverCome) {
  TestApp app;
  for (const char* host : {"", "no-such-host.invalid", "::1", "1:2:nonsense"}) {
    SCOPED_TRACE(host);
    Link link(app);
    // Connect's result tells whether the text can be a host, not whether it can be reached: names
    // under .invalid are reserved and never resolve, yet it returns true.
    bool canBeHost = std::string_view(host) == "::1" || std::string_view(host).ends_with("invalid");
    EXPECT_EQ(link.connector->Connect(host, 1000), canBeHost);
    EXPECT_EQ(link.connector->GetRemoteIP(), "not defined");
    app.Step(3);
    EXPECT_EQ(link.TakeEvents(), std::vector<std::string>());
  }
  {
    SCOPED_TRACE("refused");
    Link link(app);
    EXPECT_TRUE(link.connector->Connect("127.0.0.1", 1));
    // True from Connect means that the attempt has begun. Send refuses until it succeeds, and the
    // failure comes later, through the callback with false.
    EXPECT_FALSE(link.connector->Send(ClientAliveCheck_Ans()));
    app.Step();
    EXPECT_EQ(link.TakeEvents(), std::vector<std::string>{"not connected"});
  }
}

}  // namespace
}  // namespace client
