/*
 * Checks how pictures, materials, bundles and sounds behave once loaded. Pictures are encoded in
 * memory by small helpers, so the decoder meets whole, cut and forged input without sample files.
 * The bundle tests write a content file before the app starts and then open a bundle file that
 * stands for it. The sound tests move the app's clock by exact amounts and compare the playback
 * position with simple sums.
 */
#include "engine/content/assets.h"

#include <png.h>
#include <stdio.h>
// After stdio.h
#include <jpeglib.h>

#include "engine/content/audio.h"
#include "engine/io/files.h"
#include "test_app.h"

namespace engine {
namespace {

// The picture is written twice: with no buffer, libpng just reports the size needed, and the
// second call fills a string of that size. Rows lie back to back, so rgba must hold width * height
// * 4 bytes.
std::string MakePng(uint32_t width, uint32_t height, std::string_view rgba) {
  png_image image{
      .version = PNG_IMAGE_VERSION, .width = width, .height = height, .format = PNG_FORMAT_RGBA};
  png_alloc_size_t size = 0;
  png_image_write_to_memory(&image, nullptr, &size, 0, rgba.data(), 0, nullptr);
  std::string bytes(size, '\0');
  png_image_write_to_memory(&image, bytes.data(), &size, 0, rgba.data(), 0, nullptr);
  return bytes;
}

std::string MakeJpeg(uint32_t width, uint32_t height) {
  jpeg_compress_struct jpeg;
  jpeg_error_mgr errors;
  jpeg.err = jpeg_std_error(&errors);
  jpeg_create_compress(&jpeg);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  // With a null buffer and size 0 the library allocates the memory itself and may replace it as
  // the output grows. So bytes and size are read only after jpeg_finish_compress, and the buffer
  // has to be released here with free.
  jpeg_mem_dest(&jpeg, &bytes, &size);
  jpeg.image_width = width;
  jpeg.image_height = height;
  jpeg.input_components = 3;
  jpeg.in_color_space = JCS_RGB;
  jpeg_set_defaults(&jpeg);
  jpeg_start_compress(&jpeg, TRUE);
  std::vector<unsigned char> row(width * 3, 200);
  // The one grey row is passed again for each line; the library advances next_scanline.
  for (JSAMPROW line = row.data(); jpeg.next_scanline < height;)
    jpeg_write_scanlines(&jpeg, &line, 1);
  jpeg_finish_compress(&jpeg);
  jpeg_destroy_compress(&jpeg);
  std::string copy(reinterpret_cast<char*>(bytes), size);
  free(bytes);
  return copy;
}

TEST(Assets, PicturesAreDecodedOrRefused) {
  TestApp app;
  // The length is given because the text holds zero bytes, which would otherwise end it. It is two
  // pixels: opaque red, then green with alpha 0x80.
  std::string pixels("\xFF\0\0\xFF\0\xFF\0\x80", 8);
  std::string png = MakePng(2, 1, pixels);
  Ref<Texture> picture = Texture::Decode(png);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->width, 2);
  EXPECT_EQ(picture->height, 1);
  EXPECT_EQ(std::string(picture->pixels.begin(), picture->pixels.end()), pixels);
  EXPECT_EQ(Sprite::Of(picture)->rect, (Rect{0, 0, 2, 1}));

  std::string jpeg = MakeJpeg(30, 20);
  picture = Texture::Decode(jpeg);
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->height, 20);
  EXPECT_EQ(picture->pixels.size(), 30u * 20 * 4);
  // JPEG is lossy, so the colour may be off by a little. It has no alpha, which the decoder fills
  // with 255.
  EXPECT_NEAR(picture->pixels[0], 200, 2);
  EXPECT_EQ(picture->pixels[3], 255);

  std::string huge = png;  // the header claims 65536 x 65536
  // Width and height are four bytes each from offset 16, highest byte first. At four bytes a pixel
  // such a picture would take 16 GiB.
  huge.replace(16, 8, std::string("\0\1\0\0\0\1\0\0", 8));
  for (const std::string& bytes :
       {std::string(), std::string("GIF89a"), png.substr(0, png.size() / 2), png.substr(0, 20),
        jpeg.substr(0, jpeg.size() / 2), jpeg.substr(0, 4), huge})
    EXPECT_FALSE(Texture::Decode(bytes));
}

// A progressive picture, 8 x 8 and grey, whose finest details come again and again.
std::string MakeJpegOfPasses(int passes) {
  using namespace std::literals;
  std::string noDetail = "\1"s + std::string(16, '\0');  // the only code, of one bit
  std::string bytes = "\xFF\xD8\xFF\xDB\0\x43\0"s + std::string(64, '\1') +
                      "\xFF\xC2\0\x0B\x08\0\x08\0\x08\1\1\x11\0"s +  //
                      "\xFF\xC4\0\x14\0"s + noDetail + "\xFF\xC4\0\x14\x10"s + noDetail +
                      "\xFF\xDA\0\x08\1\1\0\0\0\0\x7F"s;
  // The first pass is already in the fixed part, so the loop starts at 1. Each further pass adds
  // just 11 bytes: 2000 passes make a file of some 22 KB that costs the decoder 2000 walks over
  // the picture.
  for (int i = 1; i < passes; ++i) bytes += "\xFF\xDA\0\x08\1\1\0\1\x3F\0\x7F"s;
  return bytes + "\xFF\xD9"s;
}

TEST(Assets, APictureOfEndlessPassesIsRefused) {
  TestApp app;
  // Both pictures have the same size, so the number of passes alone decides.
  EXPECT_TRUE(Texture::Decode(MakeJpegOfPasses(20)));
  EXPECT_FALSE(Texture::Decode(MakeJpegOfPasses(2000)));
}

TEST(Assets, CopiesAndDestruction) {
  TestApp app;
  Ref<Material> material = MakeAsset<Material>("glow");
  material->numbers["_Power"] = 2;
  Ref<Material> copy = CopyAsset(material);
  copy->numbers["_Power"] = 3;
  EXPECT_EQ(material->numbers["_Power"], 2);
  EXPECT_EQ(copy->name, "glow");
  DestroyAsset(material);
  EXPECT_FALSE(material);
  EXPECT_TRUE(copy);
}

class BundleTest : public testing::Test {
 protected:
  std::string folder = testing::TempDir() + "/bundle_content";
  void SetUp() override {
    // Written before the test creates its app, which gets this folder as its content.
    files::Write(folder + "/a.jsonc", R"({"bundle": "slot_1023",
      "templates": {"SlotMachine": "AudioSource"},
      "assets": {"Sprite": ["Ace", "King"], "SpriteAtlas": {"Cards": {"sprites": ["Ace", "King"]}},
                 "AudioClip": {"Win": {"length": 2.5}}}})");
  }
  void TearDown() override { files::Delete(folder); }
};

TEST_F(BundleTest, FilesOpenTheirBundle) {
  TestApp app({.contentFolder = folder});
  std::string path = files::DataFolder() + "/slot_1023.ludra3d";
  // Even a load that finds no file takes a step to finish, and then gives nothing.
  auto missing = AssetBundle::LoadFromFile(path);
  EXPECT_FALSE(missing.IsDone());
  app.Step();
  EXPECT_TRUE(missing.IsDone());
  EXPECT_FALSE(missing.Get());
  EXPECT_FALSE(AssetBundle::Open("<html>"));

  files::Write(path, AssetBundle::MakeFile("slot_1023"));
  auto load = AssetBundle::LoadFromFile(path);
  app.Step();
  Ref<AssetBundle> bundle = load.Get();
  ASSERT_TRUE(bundle);
  // Names come in lower case and sorted, templates and assets of all classes together.
  EXPECT_EQ(bundle->AssetNames(),
            (std::vector<std::string>{"ace", "cards", "king", "slotmachine", "win"}));
  // Lookup ignores case and a leading folder, but not the class: "win" is a clip and so is no
  // Sprite.
  EXPECT_TRUE(bundle->Load<SceneObject>("SLOTMACHINE"));
  EXPECT_EQ(bundle->Load<AudioClip>("Sounds/win")->length, 2.5f);
  EXPECT_FALSE(bundle->Load<Sprite>("win"));
  // An atlas gives all its sprites, a single sprite gives itself, and an unknown name gives an
  // empty list.
  EXPECT_EQ(bundle->LoadSprites("cards").size(), 2u);
  EXPECT_EQ(bundle->LoadSprites("king").size(), 1u);
  EXPECT_EQ(bundle->LoadSprites("none").size(), 0u);

  Ref<AudioClip> clip = bundle->Load<AudioClip>("Win");
  // Unload(false) ends the bundle but leaves what was loaded from it. Opening the file again
  // reaches the same clip, so Unload(true) destroys it although it was loaded through the earlier
  // bundle object.
  bundle->Unload(false);
  EXPECT_FALSE(bundle);
  EXPECT_TRUE(clip);
  AssetBundle::Open(*files::Read(path))->Unload(true);
  EXPECT_FALSE(clip);
}

// --- sound --------------------------------------------------------------------------------------

class AudioTest : public testing::Test {
 protected:
  TestApp app;
  Ref<AudioSource> source = SceneObject::Create("sound")->AddComponent<AudioSource>();
  void SetUp() override {
    source->clip = MakeAsset<AudioClip>("clip");
    source->clip->length = 2;
  }
};

TEST_F(AudioTest, PlaybackFollowsTheRealClock) {
  // Game time stands still, yet the sound goes on. Play(0.5) waits half a second, so after 1 s the
  // position is 0.5. At pitch 2 the next 0.5 s add 1.0, giving 1.5, and after the pause 0.3 s add
  // 0.6, which passes the clip's length of 2.
  Clock::SetScale(0);
  source->Play(0.5);
  app.Run(1);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_NEAR(source->Time(), 0.5, 0.02);
  source->SetPitch(2);
  app.Run(0.5);
  EXPECT_NEAR(source->Time(), 1.5, 0.02);
  source->Pause();
  app.Run(5);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_NEAR(source->Time(), 1.5, 0.02);
  source->Resume();
  EXPECT_TRUE(source->IsPlaying());
  app.Run(0.3);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_EQ(source->Time(), 0);

  source->Play();  // a source that has ended begins anew
  EXPECT_TRUE(source->IsPlaying());
  source->Stop();
  // A position set while stopped is where the next Play begins.
  source->SetTime(1.5);
  source->Play();
  EXPECT_EQ(source->Time(), 1.5);
}

TEST(Audio, TheMixerHasItsVolumes) {
  TestApp app;
  auto mixer = Resources::Load<AudioMixer>("AudioMixer");
  ASSERT_TRUE(mixer);
  EXPECT_EQ(mixer->FindGroups("SFX").size(), 1u);
  EXPECT_TRUE(mixer->SetFloat("MusicVolume", -80));
  EXPECT_EQ(mixer->GetFloat("MusicVolume"), -80.f);
  // A parameter that the mixer doesn't have is refused, not added.
  EXPECT_FALSE(mixer->SetFloat("Other", 0));
}

TEST_F(AudioTest, LoopsShotsAndSilence) {
  source->loop = true;
  source->Play();
  app.Run(5);
  EXPECT_TRUE(source->IsPlaying());
  // 5 s of a 2 s clip are two full rounds and 1 s.
  EXPECT_NEAR(source->Time(), 1, 0.02);
  // Deactivating the object stops the sound for good: Play does nothing meanwhile, and activating
  // it again doesn't resume.
  source->object->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  source->object->SetActive(true);
  EXPECT_FALSE(source->IsPlaying());

  // A shot plays once even while loop is set: it still sounds at 1.9 s and is over at 2.1 s.
  source->PlayOneShot(source->clip);
  app.Run(1.9);
  EXPECT_TRUE(source->IsPlaying());
  app.Run(0.2);
  EXPECT_FALSE(source->IsPlaying());

  // A clip that was given no length doesn't start, and a null clip is accepted in silence.
  source->clip = MakeAsset<AudioClip>("unknown");
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  source->clip = nullptr;
  source->Play();
  source->PlayOneShot(nullptr);
  EXPECT_FALSE(source->IsPlaying());
}

}  // namespace
}  // namespace engine
