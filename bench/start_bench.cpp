// The real program as a second process, from its start to the lobby and on to its end.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/io/files.h"

namespace client {
namespace {

// What a run of the script took; none if it failed.
std::optional<rusage> RunClient(const std::string& folder, std::string_view commands) {
  std::string program = std::filesystem::canonical("/proc/self/exe").replace_filename("client");
  std::string script = folder + "/script.txt";
  files::Write(script, commands);
  // The child's peak counts what it has before exec: after posix_spawn, all of this program's.
  malloc_trim(0);
  pid_t child = fork();
  if (child == 0) {
    dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
    execl(program.c_str(), "client", "--fast", "--locale", "en", "--data", folder.c_str(),
          "--script", script.c_str(), nullptr);
    _exit(127);
  }
  int status = 0;
  rusage usage{};
  if (child < 0 || wait4(child, &status, 0, &usage) != child || status != 0) return std::nullopt;
  return usage;
}

void BM_StartToLobby(benchmark::State& state, bool isReturning) {
  constexpr std::string_view kFirst = "press guest\nexpect chips within 60\n";
  constexpr std::string_view kReturning = "expect chips within 60\n";
  auto milliseconds = [](timeval time) { return time.tv_sec * 1e3 + time.tv_usec / 1e3; };
  std::string folder = std::filesystem::temp_directory_path() / "start_XXXXXX";
  if (!mkdtemp(folder.data())) return state.SkipWithError("no data folder");
  if (isReturning) RunClient(folder, kFirst);
  double processor = 0, peak = 0;
  for (auto _ : state) {
    if (!isReturning) {
      state.PauseTiming();
      files::Delete(folder);
      state.ResumeTiming();
    }
    std::optional<rusage> usage = RunClient(folder, isReturning ? kReturning : kFirst);
    if (!usage) {
      state.SkipWithError("the lobby was not reached");
      break;
    }
    processor += milliseconds(usage->ru_utime) + milliseconds(usage->ru_stime);
    peak = std::max(peak, usage->ru_maxrss / 1024.);
  }
  files::Delete(folder);
  state.counters["processor_ms"] = {processor, benchmark::Counter::kAvgIterations};
  state.counters["peak_MB"] = peak;
}
BENCHMARK_CAPTURE(BM_StartToLobby, FirstSignIn, false)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BM_StartToLobby, Returning, true)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
