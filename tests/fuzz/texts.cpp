// Any bytes as JSON and records, dates, format texts and pictures; the first byte chooses which.
#include "app/assets/bundle_config.h"
#include "app/data/zone_data.h"
#include "engine/content/assets.h"
#include "engine/text/datetime.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/printable.h"
#include "engine/text/text.h"

using namespace client;

namespace {

void AsJson(std::string_view text) {
  std::optional<Json> json = Json::TryParse(text);
  if (!json) return;
  // Stands outside the try below, so a JsonError over text that Write itself made ends the run
  // too, just as a value that comes back changed does.
  if (Json::Parse(json->Write()) != *json) std::abort();
  try {
    json->IsArray() ? WriteRecord(ReadRecord<std::vector<ZoneData>>(*json))
                    : WriteRecord(ReadRecord<BundleConfig>(*json));
  } catch (const JsonError&) {
  }
}

void AsDate(std::string_view text) {
  for (auto date : {DateTime::TryParse(text), DateTime::TryParse(text, "yyyy/MM/dd_HH:mm")})
    if (date && !DateTime::TryParse(date->ToText("s"))) std::abort();
  // A span must come back equal, while a date above only has to be readable again.
  if (auto span = TimeSpan::TryParse(text); span && TimeSpan::TryParse(span->ToText()) != span)
    std::abort();
}

void AsFormat(std::string_view text) {
  // The fuzzed text is the format itself; the arguments are extremes, such as the lowest int64 and
  // the latest date.
  std::string made = Format(text, INT64_MIN, -1.5e300, "text", DateTime::Max());
  std::string printable = text::Printable(made);
  if (printable.find('\x1b') != printable.npos || text::Width(text::CutToWidth(printable, 9)) > 9)
    std::abort();
}

void AsPicture(std::string_view bytes) {
  // With a PNG or JPEG signature in front, the bytes are not turned away for their first few
  // values.
  for (std::string signature : {"\x89PNG\r\n\x1a\n", "\xFF\xD8\xFF"})
    if (Ref<Texture> picture = Texture::Decode(signature.append(bytes))) {
      if (std::ssize(picture->pixels) != 4 * picture->width * picture->height) std::abort();
      DestroyAsset(picture);
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  [[maybe_unused]] static App& app = *new App({.seed = 1, .virtualTime = true, .quiet = true});
  // The order gives the first byte its meaning: 6 % 4 = 2 is AsFormat. Another order or length
  // changes what stored inputs test.
  constexpr std::array readers{AsJson, AsDate, AsFormat, AsPicture};
  if (size > 0)
    readers[data[0] % readers.size()]({reinterpret_cast<const char*>(data) + 1, size - 1});
  return 0;
}
