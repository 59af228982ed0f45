#pragma once

namespace slots::devtools {

// Reports the frame rate every frame, averaged over the last frames.
class FPS {
 public:
  static constexpr int FRAME_RANGE = 60;

  FPS(engine::Ref<engine::Component> target, std::function<void(int)> onUpdate)
      : target_(target), onUpdate_(std::move(onUpdate)) {}
  FPS(const FPS&) = delete;
  ~FPS() { Stop(); }

  void Start();
  void Stop() { sampling_.Stop(); }

 private:
  engine::Routine Sample();

  engine::Ref<engine::Component> target_;  // runs the routine
  std::function<void(int)> onUpdate_;
  engine::RoutineHandle sampling_;
};

}  // namespace slots::devtools
