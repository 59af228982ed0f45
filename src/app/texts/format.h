#pragma once
// Names, amounts of money and colours as text.

namespace client {

inline namespace LobbyEnum {
enum class CASINO_CHANNEL : int;
}

namespace StringExtension {
bool ToBool(std::string_view text);  // a flag of a configuration: only "y" is true
}

namespace Utils::String {

// A web address in a message.
inline constexpr std::string_view UrlPattern =
    R"(^(http:\/\/ www\.|https:\/\/www\.|http:\/\/|https:\/\/)?[a-z0-9]+([\-\.]{1}[a-z0-9]+)*\.[a-z]{2,5}(:[0-9]{1,5})?(\/.*)?$)";

// Positions and lengths count UTF-16 units.
std::string Mid(std::string_view text, int nStart, int nLength);  // nStart from 1
std::string Left(std::string_view text, int nLength);
std::string Right(std::string_view text, int nLength);
std::string GetZeroFillString(int64_t number, int count);

// A stored nickname is a prefix, a hyphen and the name.
std::string ConvertNickName(std::string_view nickname, bool isDisableMasking = false);
std::string GetNameChange(std::string_view name);   // masked
bool isDisableNickName(std::string_view nickname);  // of one of the system's prefixes
void NickNameCopy(std::string_view nickname);       // to the clipboard, with a toast

std::string GetStringWinRate(int win, int total);
std::string GetStringWinRate(float rate);
std::string ConvetCardNumber(int cardNumber);  // 0 is "2", 12 is "A"

template <class... Texts>
std::string SetString(const Texts&... texts) {
  std::string joined;
  (joined.append(std::string_view(texts)), ...);
  return joined;
}

// Where the pattern begins in the text, overlapping places too.
std::vector<int> SearchString(std::string_view text, std::string_view pattern);
// Per prefix of the pattern, the length of its longest proper prefix that is a suffix too.
std::vector<int> ComputeLPSArray(std::u16string_view pattern);

bool IsKeyExistInJson(const engine::Json* node, std::string_view key);  // `node` may be null

// The form in which the lobby server takes passwords.
std::string GetHashString(std::string_view text);
// AES-128 in CBC mode, as Base64; of the key the first 16 bytes count. The same text always gives
// the same cipher, and changes to it may go unnoticed: crypto::Seal is for secrets of our own.
std::string Encrypt(std::string_view text, std::string_view key);
std::optional<std::string> Decrypt(std::string_view text, std::string_view key);
// Only a disguise: anybody can undo it. For up to 47 characters, without emoji.
std::string EncryptCustom(std::string_view text);
std::optional<std::string> DecryptCustom(std::string_view text);

}  // namespace Utils::String

namespace Utils::Money {

struct MoneyUnitPart {
  int64_t count = 0;
  std::string unit;
};

// The largest `count` units of the amount, all of them below 1: "12억 3456만". {0} of the unit
// format is the number, written as markType says, {1} its unit.
std::string GetMoneyMarkString(int64_t money, int count = 2, std::string_view separator = " ",
                               std::string_view unitFormat = {}, std::string_view markType = {});
std::string GetMoneyMarkLong(int64_t money, std::string_view unitFormat = {});
std::string GetMoneyMarkShort(int64_t money, std::string_view unitFormat = {});
std::vector<MoneyUnitPart> GetMoneyMarkUnit(int64_t money, int count);
std::string GetShortMoneyMark(int64_t money);                  // 1.2K
std::string GetGlobalMoneyMark(int64_t money, int64_t digit);  // in units only above `digit`
std::string GetMoneyMarkKR(int64_t money, int maxStep = 0);
std::string GetCommaNumber(int64_t money);
std::string GetMoneyUnit(std::string_view productId);  // the store's currency code

}  // namespace Utils::Money

namespace Utils::Color {

engine::Color StrToColor(std::string_view text);  // "#ff8000"; transparent where it is none
std::string ColorToStr(const engine::Color& color);
engine::Color GetChannelEmblemGradientLeftTopColor(CASINO_CHANNEL channel);
engine::Color GetChannelEmblemGradientLeftTopColor(int gameCode);
engine::Color GetChannelEmblemGradientRightBottomColor(CASINO_CHANNEL channel);
engine::Color GetChannelEmblemGradientRightBottomColor(int gameCode);

}  // namespace Utils::Color
}  // namespace client
