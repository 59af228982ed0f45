/*
 * Tests which sound a win gets and how that sound runs beside looping background music. The
 * fixture builds a machine, puts the sound player on it and starts the music, so both tests begin
 * with music running. One test asks for entries by the size of a win; the other spins the machine
 * and follows what plays and how loud the music is on the shared SoundSystem.
 */
#include "slots/framework/machine/win_sound_player.h"

#include "engine/content/audio.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

class WinSoundPlayerTest : public testing::Test {
 protected:
  WinSoundPlayerTest() {
    SoundSystem::Instance().Initialize();
    // With both limits at 1, what MusicVolume returns can be compared directly with fadeOutVol.
    SoundSystem::Instance().SetBgmVolumeLimit(1);
    SoundSystem::Instance().SetSfxVolumeLimit(1);
    player = SceneObject::Create("Sounds", rig->object)->AddComponent<WinSoundPlayer>();
    music = MakeSound("Music");
    music->isBgm = true;
    music->playType = SoundPlayType::Loop;
    music->Play();
  }
  Ref<SoundPlayer> MakeSound(const char* name) {
    auto sound = SceneObject::Create(name, player->object)->AddComponent<SoundPlayer>();
    auto clip = MakeAsset<AudioClip>(name);
    // Longer than the 3 seconds that the win below lasts, so a win sound that has stopped was cut
    // off and did not run out.
    clip->length = 10;
    sound->audioItems = {{.value = clip}};
    return sound;
  }
  float MusicVolume() { return SoundSystem::Instance().GetAudioSource(music->Key)->volume; }

  SlotRig<> rig;
  Ref<WinSoundPlayer> player;
  Ref<SoundPlayer> music;
};

TEST_F(WinSoundPlayerTest, TheSizeOfAWinChoosesItsSound) {
  EXPECT_FALSE(player->GetInfo(3.f));  // there is none
  player->jukeboxes = {{.infos = {{.multiple = 0, .duration = 1}}},
                       {.infos = {{.multiple = 0, .duration = 1},
                                  {.multiple = 5, .duration = 2},
                                  {.multiple = 10, .duration = 3},
                                  {.multiple = 30, .duration = 4}}}};
  EXPECT_EQ(player->GetInfo(100.f)->duration, 1);
  player->SelectJukeBox(7);
  EXPECT_EQ(player->jukeboxIndex, 1);
  // The coins are divided by the second argument, and a threshold is inclusive: 499 / 100 = 4.99
  // stays below 5, 500 / 100 = 5 reaches it.
  for (auto [coins, duration] : {std::pair(499, 1), {500, 2}, {1200, 3}, {10000, 4}})
    EXPECT_EQ(player->GetInfo(coins, 100)->duration, duration) << coins;
}

TEST_F(WinSoundPlayerTest, ItPlaysWhileTheWinCountsUp) {
  Ref<SoundPlayer> sound = MakeSound("Win"), closing = MakeSound("Closing");
  player->jukeboxes = {{.infos = {{.duration = 3,
                                   .useFadeOut = true,
                                   .fadeOutVol = 0.2f,
                                   .sound = sound,
                                   .stopSound = closing}}}};
  rig.Enter();
  const char* win = R"({"earn":300,"pays":[{"line":1,"pos":992,"pay":300}]})";
  rig.answers = {win, win};
  rig->StartSpin();
  rig.RunUntil("HitNormalState");
  rig.app.Run(1);
  EXPECT_TRUE(sound->IsInPlay());
  EXPECT_FLOAT_EQ(MusicVolume(), 0.2f);
  // One of the sound's 3 seconds has passed, which leaves 2 until the machine is idle.
  double begun = Clock::Game();
  rig.RunUntil("IdleState");
  EXPECT_NEAR(Clock::Game() - begun, 2, 0.1);  // as long as the sound
  rig.app.Run(0.5);
  EXPECT_FALSE(sound->IsInPlay());
  EXPECT_FLOAT_EQ(MusicVolume(), 1);

  // The player skips it.
  rig->StartSpin();
  rig.RunUntil("HitNormalState");
  rig.app.Run(1);
  // Silenced first, so that a closing sound left from the first win cannot meet the check below.
  closing->Stop();
  rig->StartSpin();
  rig.app.Run(0.2);
  EXPECT_FALSE(sound->IsInPlay());
  EXPECT_TRUE(closing->IsInPlay());
  EXPECT_FLOAT_EQ(MusicVolume(), 1);
}

}  // namespace
}  // namespace slots
