/*
 * Uploads a picture file to the platform's profile address and reports the outcome through one
 * stored callback. SetProfileImage stores the callback and opens the gallery, the picker's answer
 * reaches SaveProfileImage, and Upload checks, sends and reports. Each way out of Upload ends in
 * SetCallBackResult, which uses the callback up. LoadProfileURL stands apart: it returns its
 * result to the caller and leaves the stored callback alone.
 */
#include "platform_sdk/kits/profile.h"

#include "engine/io/files.h"
#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/core/vyrex.h"

namespace vyrex {

namespace {

constexpr uint64_t kMaxPictureBytes = 10'000'000;

ProfileResult ProfileFailure(std::string why) {
  return {Result::Fail(Result::Error_Vyrex, std::move(why))};
}

// One address takes a picture, and tells where the present one is.
Task<HttpAnswer> SendProfileForm(std::vector<HttpField> fields) {
  // This function is no coroutine: it reads the user and builds the whole request at once, then
  // hands back the task of MakeApiCall. The reference to the user is therefore not held over a
  // wait.
  const VyrexUserInfo& user = *Vyrex::Instance().UserInfo;
  fields.insert(fields.begin(), {{"titleId", Util::TitleId()}, {"pid", user.pid}});
  return VyrexHttp::MakeApiCall(
      {.mode = VyrexHttp::Mode::Post,
       .url = VyrexURLS::Current().VyrexProfileCDNURL + "/api/ProfilesImageSend",
       .headers = {user.Authorization()},
       .form = std::move(fields)});
}

ProfileResult ReadProfileAnswer(const HttpAnswer& answer) {
  if (answer.status != 200) return ProfileFailure(answer.error);
  return {Result::Success(), answer.body};
}

}  // namespace

std::string BaseProfile::TemporaryFolder() { return files::DataFolder() + "/temp"; }

void BaseProfile::SetProfileImage(ProfileCallBack callback) {
  callbackResult = std::move(callback);
  OpenGallery();
}

Task<ProfileResult> BaseProfile::LoadProfileURL() {
  // An empty image field asks for the present address instead of sending a picture. Status 404
  // means that the player has none, which counts as success with an empty profileURL; other
  // statuses than 200 are failures.
  HttpAnswer answer = co_await SendProfileForm({{"image", ""}});
  co_return answer.status == 404 ? ProfileResult{Result::Success()} : ReadProfileAnswer(answer);
}

void BaseProfile::SaveProfileImage(std::string path) {
  VyrexGameObject::Instance().StartRoutine(Upload(std::move(path)));
}

bool BaseProfile::IsSaveAbleImage(const std::string& path) {
  // The order matters: the size is asked for only once the file is known to exist. A file of
  // exactly 10,000,000 bytes passes, and one byte more is refused. A refusal uses up the stored
  // callback, so the caller must not report again.
  const char* problem = path.empty()                           ? "file path empty"
                        : !files::Exists(path)                 ? "file not found"
                        : files::Size(path) > kMaxPictureBytes ? "file size over"
                                                               : nullptr;
  if (problem) SetCallBackResult(ProfileFailure(problem));
  return !problem;
}

Routine BaseProfile::Upload(std::string path) {
  co_await NextFrame();
  if (!IsSaveAbleImage(path)) co_return;
  HttpAnswer answer =
      co_await SendProfileForm({{"clientExtension", path.substr(path.rfind('.') + 1)},
                                {"image", files::Read(path).value_or(""), "image"}});
  // The picker may have named the player's own original.
  if (files::IsInside(path, TemporaryFolder())) files::Delete(path);
  // The callback runs last, after the temporary copy is gone, whether the upload succeeded or
  // failed.
  SetCallBackResult(ReadProfileAnswer(answer));
}

void BaseProfile::SetCallBackResult(const ProfileResult& result) {
  // The member is emptied before the call, so a callback runs at most once and may itself call
  // SetProfileImage without its new callback being wiped afterwards. With none stored, the result
  // is dropped.
  if (ProfileCallBack callback = std::exchange(callbackResult, {})) callback(result);
}

void AndroidProfile::OpenGallery() {
  // Both handlers keep a bare pointer to this object, which must therefore outlive the picker.
  engine::Platform::Current().library->OpenProfileGallery(
      {.OnSuccess =
           [this](std::string path) {
             Util::VyrexDebug("VyrexProfileCallBack URL  :: " + path);
             SaveProfileImage(std::move(path));
           },
       .OnError =
           [this](std::string error) {
             Util::VyrexDebug("VyrexProfileCallBack Error  :: " + error);
             SetCallBackResult(ProfileFailure(std::move(error)));
           }});
}

void IOSProfile::OpenGallery() { std::filesystem::create_directories(TemporaryFolder()); }
void IOSProfile::VyrexProfileCallBack_iOS(std::string path) {
  Profile::GetProfile().SaveProfileImage(std::move(path));
}

Ref<Texture> WindowProfile::ScaleTexture(const Texture& source, int targetWidth, int targetHeight) {
  constexpr int kChannels = 4;
  Ref<Texture> scaled = MakeAsset<Texture>(source.name);
  scaled->width = targetWidth;
  scaled->height = targetHeight;
  if (source.pixels.empty()) return scaled;
  // Coordinates are cut down to whole pixels and held at the last column and row, so the
  // neighbours at x + 1 and y + 1 stay inside the picture. Pixels are four bytes each, row after
  // row.
  auto at = [&](double x, double y, int channel) -> double {
    int column = std::min(static_cast<int>(x), source.width - 1);
    int row = std::min(static_cast<int>(y), source.height - 1);
    return source.pixels[(row * source.width + column) * kChannels + channel];
  };
  for (int row = 0; row < targetHeight; ++row)
    for (int column = 0; column < targetWidth; ++column) {
      // Going from width 2 to 4, column 1 maps to x = 0.5 and mixes source pixels 0 and 1 half and
      // half. Column 3 maps to 1.5, where both neighbours are pixel 1.
      double x = static_cast<double>(column) * source.width / targetWidth;
      double y = static_cast<double>(row) * source.height / targetHeight;
      double across = x - std::floor(x), down = y - std::floor(y);
      for (int channel = 0; channel < kChannels; ++channel) {
        double upper = std::lerp(at(x, y, channel), at(x + 1, y, channel), across);
        double lower = std::lerp(at(x, y + 1, channel), at(x + 1, y + 1, channel), across);
        scaled->pixels.push_back(static_cast<uint8_t>(std::lround(std::lerp(upper, lower, down))));
      }
    }
  return scaled;
}

}  // namespace vyrex
