/*
 * Drives the sound manager inside a running TestApp: background music, effects on shared sources,
 * finding clips, and muting on the mixer. Most clips are made in memory with a name and a length,
 * so a test knows when a sound should end; the loading test takes them from resources and bundles
 * instead. Time passes only through Run and Step, so playback and preloading are checked between
 * those calls.
 */
#include "app/sound/sound.h"

#include "app/hub/managers.h"
#include "app/sound/snd.h"
#include "engine/content/audio.h"
#include "practice/content_server.h"
#include "test_app.h"

namespace client {
namespace {

class SoundTest : public testing::Test {
 protected:
  // Stays before sound: members are built in this order, so the manager is fetched when the app is
  // already up.
  TestApp app;
  SoundMan& sound = Managers::Sound();

  static Ref<AudioClip> Clip(std::string name, float length = 10) {
    Ref<AudioClip> clip = MakeAsset<AudioClip>(std::move(name));
    clip->length = length;
    return clip;
  }
  Ref<AudioSource> Music() {
    for (auto& source : sound.object->GetComponentsInChildren<AudioSource>())
      if (source->group == sound.AudioMixerGroup_Music) return source;
    return {};
  }
};

TEST_F(SoundTest, MusicGoesOnUndisturbed) {
  Ref<AudioClip> lobby = Clip("bgm_lobby");
  sound.PlayBGM(lobby);
  app.Run(1);
  // Another clip object with the same name counts as the same music, so the time goes on from 1
  // and the volume stays as it was.
  sound.PlayBGM(Clip("bgm_lobby"), 1);
  EXPECT_NEAR(Music()->Time(), 1, 0.1);
  EXPECT_EQ(Music()->volume, SoundConsts::VolumBGM);
  EXPECT_TRUE(sound.IsBgmPlaying("lobby"));
  sound.PlayBGM(Clip("bgm_table"), 2);
  EXPECT_EQ(Music()->Time(), 0);
  EXPECT_EQ(Music()->volume, 1);
  EXPECT_FALSE(sound.IsBgmPlaying("lobby"));
  sound.StopBGM();
  // An empty name must not match when nothing plays.
  EXPECT_FALSE(sound.IsBgmPlaying(""));
  sound.PlayBGM("none");
  sound.PlayBGM(Ref<AudioClip>());
}

TEST_F(SoundTest, EffectsShareSourcesThatHaveEnded) {
  Ref<AudioClip> clip = Clip("chip", 1);
  Ref<AudioSource> first = sound.PlaySFX(clip, 0.5f, 2, 0.5f);
  ASSERT_TRUE(first);
  EXPECT_EQ(first->group, sound.AudioMixerGroup_SFX);
  EXPECT_NE(sound.PlaySFX(clip), first);
  app.Run(0.9);
  EXPECT_TRUE(first->IsPlaying());
  app.Run(0.2);
  EXPECT_FALSE(first->IsPlaying());
  // The ended source is taken again rather than a new one. With true as last argument the clip of
  // 1 second still sounds after 5.
  EXPECT_EQ(sound.PlaySFX(clip, 1, 1, 0, true), first);
  EXPECT_FALSE(sound.PlaySFX(clip, 0));
  sound.SetVolumeSFX(0.5f);
  EXPECT_EQ(first->volume, 0.5f);
  app.Run(5);
  EXPECT_TRUE(first->IsPlaying());
  sound.StopSFX();
  EXPECT_FALSE(first->IsPlaying());
}

TEST_F(SoundTest, ClipsComeFromResourcesThenBundles) {
  EXPECT_TRUE(sound.LoadSound("Sounds/Sfx/se_ui_button_02"));
  EXPECT_FALSE(sound.LoadSound("popup_Flash"));
  practice::ContentServer::Current().BringBundles();
  Ref<AudioClip> flash = sound.LoadSound("popup_Flash");
  EXPECT_TRUE(flash);
  // A clip that is already loaded comes back even if another bundle is named.
  EXPECT_EQ(sound.LoadSoundFromAssetBundle("popup_Flash", "another/bundle"), flash);

  Forget(sound.PreloadSoundAsync(SND::SND_EFT_CHIP, "button_ReceiveCoin"));
  Forget(sound.PreloadSoundAsync(SND::SND_V_DIE_EN, "none"));
  // Forget doesn't wait for the preloads, so the clip is there only after the steps below.
  EXPECT_FALSE(sound.PlaySFX(SND::SND_EFT_CHIP)) << "not loaded yet";
  app.Step(2);
  EXPECT_TRUE(sound.PlaySFX(SND::SND_EFT_CHIP));
  Ref<AudioSource> voice = sound.PlayVoice(SND::SND_EFT_CHIP, 0);
  EXPECT_EQ(voice->group, sound.AudioMixerGroup_Voice);
  EXPECT_FALSE(sound.PlayVoice(SND::SND_V_DIE_EN));
  sound.AddSNDEnumDic(SND::SND_V_DIE_EN, flash);
  EXPECT_FALSE(sound.PlaySFX(SND::SND_V_DIE_EN)) << "the first clip counts, also none";
}

TEST_F(SoundTest, GroupsAreMutedOnTheMixer) {
  using enum AudioMixerGroupId;
  sound.MuteAudioMixerGroupAll(true);
  EXPECT_TRUE(sound.IsMuteAudioMixerGroupAll());
  EXPECT_EQ(sound.AudioMixer->GetFloat("SFXVolume"), -80);
  sound.MuteAudioMixerGroup(Voice, false);
  EXPECT_FALSE(sound.IsMuteAudioMixerGroupAll());
  EXPECT_TRUE(sound.IsMuteAudioMixerGroup(SFX));
  EXPECT_FALSE(sound.IsMuteAudioMixerGroup(Voice));
  EXPECT_FALSE(sound.IsMuteAudioMixerGroup(AudioMixerGroupId{3}));
  // 0.5 lands on -40, half of the -80 that a muted group has, and reads back as 0.5.
  AudioExtensions::SetVolume(sound.AudioMixer, "MusicVolume", 0.5f);
  EXPECT_EQ(sound.AudioMixer->GetFloat("MusicVolume"), -40);
  EXPECT_EQ(AudioExtensions::GetVolume(sound.AudioMixer, "MusicVolume"), 0.5f);
  EXPECT_EQ(AudioExtensions::GetVolume(sound.AudioMixer, "none"), 0);
}

}  // namespace
}  // namespace client
