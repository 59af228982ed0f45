/*
 * Turns the slot server's scrambled records into structs, one for the set-up of a game and one for
 * the result of a spin. The Base64 entry points decode the text and pass the bytes on. Parse
 * unscrambles them in a FieldReader, hands that to a read function and turns a failed check into a
 * null result. The read functions depend on the order of their calls, since a field is known just
 * by its place in the record. The logger and the last game init share one run state.
 */
#include "slots/legacy/records/parser.h"

#include "engine/io/crypto.h"
#include "engine/text/bson.h"
#include "slots/legacy/records/cryptogram.h"
#include "slots/legacy/records/game_event.h"
#include "zqlibs/text/strings.h"

namespace client::legacy::SlotGameParser {

namespace {

using zq::ArrayExtensions::ToString;

// Every line is widened to one value a reel, so their number bounds the memory of a record.
constexpr size_t kMaxReels = 32;
constexpr int kMaxLines = 1000;

struct ParserState {
  std::function<void(std::string_view)> logger;
  Held<SlotInfoGameInit> gameInitInfo;
};

// Goes through an unscrambled record field by field, and logs each under its name.
class FieldReader {
 public:
  explicit FieldReader(ByteSpan scrambled) {
    Cryptogram::ShowBytes(scrambled);
    data_ = *Cryptogram::DecodeData(scrambled, Cryptogram::LEVEL_3);
    Cryptogram::ShowBytes(data_);
  }

  template <class T>
  T One(std::string_view name) {
    T value{};
    // ReadData gets the position from before the addition and answers the bytes taken, so an int32
    // read at 5 leaves the position at 9. If it throws, the position stays.
    position_ += Serializer::ReadData(value, data_, position_);
    if (Logger()) Log(Format("{0} is {1}", name, value));
    return value;
  }

  template <class T>
  std::vector<T> List(std::string_view name) {
    std::vector<T> list;
    position_ += Serializer::ReadCollection(list, data_, position_);
    LogList(name, list);
    return list;
  }

  template <class T>
  Grid<T> Lists(std::string_view name) {
    Grid<T> lists;
    position_ += Serializer::ReadCollection(lists, data_, position_);
    for (const std::vector<T>& list : lists) LogList(name, list);
    return lists;
  }

 private:
  template <class T>
  static void LogList(std::string_view name, const std::vector<T>& list) {
    if (Logger()) Log(Format("{0} is {1}", name, ToString(list, ", ")));
  }

  Bytes data_;
  int position_ = 0;
};

// Throws a kind of std::logic_error, which is what Parse catches, so a failed check rejects the
// whole record instead of leaving it half filled.
void Require(bool holds, const char* otherwise) {
  if (!holds) throw std::out_of_range(otherwise);
}

int64_t CheckedSum(int64_t a, int64_t b) {
  Require(!__builtin_add_overflow(a, b, &a), "an amount is too large");
  return a;
}

int64_t CheckedProduct(int64_t a, int64_t b) {
  Require(!__builtin_mul_overflow(a, b, &a), "an amount is too large");
  return a;
}

SlotInfoGameInit ReadGameInit(FieldReader in) {
  SlotInfoGameInit info;
  // Values that aren't kept are still read, because the reading itself moves on to the next field.
  // Dropping or swapping a line would shift what follows.
  in.One<int32_t>("Total Bytes");
  in.One<uint8_t>("Crypto Version");
  info.version = in.One<int32_t>("Version");
  info.GameMode = static_cast<SlotGameMode>(in.One<int32_t>("GameMode"));
  info.Row = in.One<int32_t>("row");
  info.Col = in.One<int32_t>("col");
  in.One<uint8_t>("Crypto Symbol");
  info.WildIndexes = in.List<int32_t>("wildSymbol");
  info.SpecialIndexes = in.List<int32_t>("specialSymbol");
  info.FreeIndexes = in.List<int32_t>("freeSymbol");
  info.BonusIndexes = in.List<int32_t>("bonusSymbol");
  info.MainReelStrips = in.Lists<int32_t>("dispReelStrip");
  info.FreeReelStrips = in.Lists<int32_t>("dispFreeStrip");
  info.PayLines = in.Lists<int32_t>("payLine");
  info.lineStep = in.List<int32_t>("lineStep");
  info.probStep = in.List<float>("probStep");
  const auto most = static_cast<int>(kMaxReels);
  Require(info.Row <= most && info.Col <= most, "there are too many reels");
  Require(info.lineStep.empty() || info.lineStep[0] <= kMaxLines, "there are too many lines");
  return info;
}

// From version 4 on the symbols are stored reel by reel, before that row by row. A grid of 3 rows
// on 5 reels is therefore 5 lists of 3 or 3 lists of 5, and both give 5.
size_t ReelCount(const SlotInfoGameStart& info) {
  bool isByReel = info.cryptoVersion >= 4;
  Require(isByReel || !info.DisplaySymbolInfo.empty(), "the symbols have no rows");
  size_t reels = isByReel ? info.DisplaySymbolInfo.size() : info.DisplaySymbolInfo[0].size();
  Require(reels <= kMaxReels, "there are too many reels");
  return reels;
}

// Rows beyond those of the reels hold the events of the game.
void TakeCells(SlotInfoGameStart& info, Grid<int64_t> cells, size_t reels, int64_t totalBet) {
  for (std::vector<int64_t>& row : cells) {
    // A score row is added for event rows too, so WinReelScore keeps the row order of the record
    // while the cells are split between two lists.
    std::vector<int64_t>& scores = info.WinReelScore.emplace_back();
    for (int64_t eventSet : row) {
      // With a total bet of 50, a symbol score of 3 becomes 150.
      scores.push_back(CheckedProduct(totalBet, SlotGameEvent::GetSymbolScore(eventSet)));
      // Scores of 0 or less stay in their row but don't enter the total.
      if (scores.back() > 0)
        info.TotalSymbolScore = CheckedSum(info.TotalSymbolScore, scores.back());
    }
    (info.WinReelInfo.size() < reels ? info.WinReelInfo : info.WinEventInfo)
        .push_back(std::move(row));
  }
}

// A line comes as its number above a mask of its reels, and its pay in bets per line. A pay of 0
// or 256 marks a line that is shown but pays next to nothing.
void TakeLine(SlotInfoGameStart& info, const std::vector<uint16_t>& line, size_t reels) {
  Require(line.size() >= 2, "a winning line is too short");
  const unsigned mask = line[0] % 256;
  int64_t amount = line[1] == 0 || line[1] == 256 ? 1 : int64_t{line[1]} * info.BetPerLine;
  std::vector<int64_t> row{line[0] / 256};
  for (size_t reel = 0; reel < reels; ++reel)
    row.push_back(mask >> reel & 1 ? std::exchange(amount, 1) : 0);
  // This reads the row, so it must run before the move below.
  info.TotalLineScore = CheckedSum(info.TotalLineScore, info.LineScores.emplace_back(row).score);
  info.WinLineScore.push_back(std::move(row));
}

// The oldest records hold amounts where later ones hold multiples of the total bet.
void TurnAmountsIntoBets(SlotInfoGameStart& info, int64_t totalBet) {
  auto divide = [&](int& amount) {
    amount = totalBet != 0 ? static_cast<int>(amount / totalBet) : 0;
  };
  if (info.FreeScatterScore() >= 1) divide(info.FreeGameInfo[2]);
  for (size_t i = 0; i < info.BonusGameInfo.size(); ++i) {
    int& entry = info.BonusGameInfo[i];
    // Entries 1 and 2 and the values -4 to -1 are kept as they are. With a total bet of 50, {100,
    // 3, 7, -2, 250} becomes {2, 3, 7, -2, 5}.
    bool isCode = i == 1 || i == 2 || (entry >= -4 && entry <= -1);
    if (!isCode) divide(entry);
  }
}

// The first value of an entry tells its type and the rest belong to it. If a type comes twice, the
// later entry replaces the earlier.
void TakeExtras(SlotInfoGameStart& info) {
  for (const std::vector<int>& entry : info.ExtraInfo) {
    Require(!entry.empty(), "an extra entry has no type");
    if (entry[0] == SlotInfoGameStart::EXTRA_REEL_ORDER)
      info.ReelStopOrder.assign(entry.begin() + 1, entry.end());
    if (entry[0] == SlotInfoGameStart::EXTRA_USER_SELECT) {
      // The type alone means that the choice is still open, and any value after it that it was
      // made. Without such an entry both flags keep their defaults.
      info.DidUserSelect = entry.size() > 1;
      info.HasUserSelect = !info.DidUserSelect;
    }
  }
}

SlotInfoGameStart ReadGameStart(FieldReader in) {
  SlotInfoGameStart info;
  in.One<int32_t>("totalBytes");
  info.cryptoVersion = in.One<uint8_t>("Crypto Version");
  // Older records lack this field, and reading it anyway would take the first bytes of the total
  // score.
  if (info.cryptoVersion >= 2) info.version = in.One<int32_t>("version");
  info.TotalScore = in.One<int64_t>("totalScore");
  info.TotalFreeScore = in.One<int64_t>("totalFreeScore");
  info.AddFreeResultScore = in.One<int64_t>("addFreeResultScore");
  in.One<uint8_t>("cryptoSymbol");
  info.BetPerLine = in.One<int32_t>("betPerLine");
  info.SelectLine = in.One<int32_t>("selectLine");
  info.BaseMultiplier = in.One<int32_t>("baseMultiplier");
  info.TotalFreeCount = in.One<int32_t>("totalFreeCount");
  for (const Bytes& symbols : in.Lists<uint8_t>("dispSymbolInfo"))
    info.DisplaySymbolInfo.emplace_back(symbols.begin(), symbols.end());
  in.List<int32_t>("missionIndex");
  info.FreeGameInfo = in.List<int32_t>("winFreeInfo");
  info.BonusGameInfo = in.List<int32_t>("winBonusInfo");
  Grid<int64_t> cells = in.Lists<int64_t>("winReelInfo");
  Grid<uint16_t> lines = in.Lists<uint16_t>("winLineScore");
  if (info.cryptoVersion >= 3) info.ExtraInfo = in.Lists<int32_t>("extraInfo");
  info.winJackpot = in.List<double>("winJackpot");

  const int64_t totalBet = int64_t{info.SelectLine} * info.BetPerLine;
  const size_t reels = ReelCount(info);
  TakeCells(info, std::move(cells), reels, totalBet);
  for (const std::vector<uint16_t>& line : lines) TakeLine(info, line, reels);
  if (info.cryptoVersion == 1) TurnAmountsIntoBets(info, totalBet);
  TakeExtras(info);
  // The record's own totals add these without a check.
  CheckedSum(info.TotalLineScore, info.TotalSymbolScore);
  CheckedSum(info.TotalScore, info.AddFreeResultScore);
  return info;
}

// Range errors, failed checks and any other std::logic_error end in a log line and a null result,
// while other exceptions, such as std::bad_alloc, go on to the caller. The closing log line
// appears only if the whole record was read.
template <class T>
Held<T> Parse(std::string_view record, ByteSpan data, T (*read)(FieldReader)) {
  try {
    if (Logger()) Log(Format("================ <Parse Begin> {0} =================", record));
    T info = read(FieldReader(data));
    if (Logger()) Log(Format("================ <Parse End> {0} =================", record));
    return Held<T>(std::move(info));
  } catch (const std::logic_error& error) {
    Log(Format("Parse{0} Exception,  {1}", record, std::string_view(error.what())));
    return nullptr;
  }
}

}  // namespace

std::function<void(std::string_view)>& Logger() { return RunState<ParserState>().logger; }
Held<SlotInfoGameInit>& GameInitInfo() { return RunState<ParserState>().gameInitInfo; }

// A message is built by the caller before this check, so costly ones test Logger() themselves
// first.
void Log(std::string_view message) {
  if (Logger()) Logger()(message);
}

Held<SlotInfoGameInit> ParseGameInitFromBase64(std::string_view text, int gameID) {
  std::optional<Bytes> data = crypto::FromBase64(text);
  return text.empty() || !data ? nullptr : ParseGameInitFromByteArray(*data, gameID);
}

// Reading doesn't set GameID, so it comes from the argument. The result is stored even if it is
// null, which clears what an earlier record left.
Held<SlotInfoGameInit> ParseGameInitFromByteArray(ByteSpan data, int gameID) {
  Held<SlotInfoGameInit> info = Parse("GameInit", data, ReadGameInit);
  if (info) info->GameID = static_cast<CasinoGameInfo::SlotGameID>(gameID);
  return GameInitInfo() = info;
}

Held<SlotInfoGameStart> ParseGameStartFromBase64(std::string_view text, int) {
  std::optional<Bytes> data = crypto::FromBase64(text);
  return text.empty() || !data ? nullptr : ParseGameStartFromByteArray(*data);
}

Held<SlotInfoGameStart> ParseGameStartFromByteArray(ByteSpan data, int) {
  return Parse("GameStart", data, ReadGameStart);
}

void ShowStartInfoData(const SlotInfoGameStart& info) {
  if (!Logger()) return;
  auto showRows = [](std::string_view title, const auto& rows) {
    Log(title);
    Log(ToString(rows, ", ", "\n"));
  };
  Log("================ <Show Info Begin> GameStart =================");
  Log(Format("TotalScore : {0}", info.TotalScore));
  Log(Format("TotalFreeScore : {0}", info.TotalFreeScore));
  Log(Format("TotalFreeCount : {0}", info.TotalFreeCount));
  Log(Format("AddFreeResultScore : {0}", info.AddFreeResultScore));
  Log(Format("BaseMultiplier : {0}", info.BaseMultiplier));
  Log(Format("Real TotalScore : {0}", info.RealTotalScore()));
  showRows("DisplaySymbolInfo : ", info.DisplaySymbolInfo);
  showRows("WinReelInfo : ", info.WinReelInfo);
  if (info.WinEventInfo.empty())
    Log("WinEventInfo is null.");
  else
    showRows("WinEventInfo : ", info.WinEventInfo);
  showRows("WinReelScore : ", info.WinReelScore);
  showRows("WinLineScore : ", info.WinLineScore);
  Log("FreeGameInfo : " + ToString(info.FreeGameInfo, ", "));
  Log("BonusGameInfo : " + ToString(info.BonusGameInfo, ", "));
  Log("================ <Show Info End> GameStart =================");
}

// The handler covers the whole function and rethrows, so the caller still has to deal with the
// error after it is logged.
Bytes Serialize(const Json& table) try {
  std::string bytes = WriteBson(table);
  return {bytes.begin(), bytes.end()};
} catch (const JsonError& error) {
  Log(std::string("Failed to serialize. Reason: ") + error.what());
  throw;
}

Json Deserialize(ByteSpan bytes) try {
  return ReadBson(crypto::ToString(bytes));
} catch (const JsonError& error) {
  Log(std::string("Failed to deserialize. Reason: ") + error.what());
  throw;
}

}  // namespace client::legacy::SlotGameParser
