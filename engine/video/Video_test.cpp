#include <gtest/gtest.h>

#include <set>

#include "engine/base/Clock.h"
#include "engine/base/values/Digest.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/video/Ffmpeg.h"
#include "engine/video/FilmCutter.h"
#include "engine/video/FilmPlayer.h"
#include "engine/video/FilmWriter.h"

namespace vorlix {
namespace {

constexpr int Rate = 10, Count = 60, Step = 4;

/// A film on the disk whose pictures say by their brightness which one they are.
struct Films : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-film-" + ToHex(RandomBytes(6)));
  FilmPlayer* player = nullptr;
  int finished = 0;

  Films() {
    Clock::Drive(DateTime::Of(2025, 3, 1));
    FilmWriter film({.folder = folder, .name = "film", .width = 64, .height = 36, .picturesPerSecond = Rate});
    for (int i = 0; i < Count; ++i) {
      const float light = float(i * Step) / 255;
      film.Add(Bitmap(64, 36, {light, light, light, 1}));
    }
    film.Finish();
  }
  ~Films() override {
    World::Reset();
    Delete(folder);
    Clock::Reset();
  }

  void Open() {
    player = &Object::Make("Film").Add<FilmPlayer>();
    player->Happened.Add([this](FilmEvent event) { finished += event == FilmEvent::Finished; });
    player->Open((folder / "film.m3u8").string());
    RunUntil([&] { return player->Width() > 0; });
  }
  static void RunFrame(double seconds) {
    do {
      World::RunFrame(Clock::IsHeld() ? 0 : std::exchange(seconds, 0));
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    } while (Clock::IsHeld() || seconds > 0);
  }
  static void RunUntil(const std::function<bool()>& isReached) {
    for (int i = 0; i < 500 && !isReached(); ++i) RunFrame(0.05);
    EXPECT_TRUE(isReached());
  }
  /// The number of the picture that's seen; a film's colours aren't exact.
  int Seen() const {
    const Bitmap* picture = player->GetPicture()->Pixels();
    return picture ? int(std::lround(picture->At(picture->Width / 2, picture->Height / 2).r * 255 / Step)) : -1;
  }
};

TEST_F(Films, PlaysAtAnyRateAndShowsThePictureOfItsTime) {
  Open();
  EXPECT_EQ(player->Width(), 64);
  EXPECT_EQ(player->Height(), 36);
  EXPECT_NEAR(player->GetFrameRate(), Rate, 0.01);
  EXPECT_NEAR(player->GetDuration(), double(Count) / Rate, 0.01);
  EXPECT_EQ(Seen(), 0);

  player->Play();
  for (float rate : {1.f, 0.3f, 3.f, 0.f}) {
    player->SetRate(rate);
    const double before = player->GetTime();
    for (int i = 0; i < 20; ++i) RunFrame(0.05);
    EXPECT_NEAR(player->GetTime() - before, rate, 0.001) << rate;
    RunFrame(0);
    RunFrame(0);
    EXPECT_NEAR(Seen(), player->GetTime() * Rate - 0.5, 0.6) << rate;
  }
  for (double second : {5.05, 0.35, 3.95, 3.85}) {  // forwards and back, into other pieces and in the same one
    player->SetTime(second);
    RunFrame(0);
    RunFrame(0);
    EXPECT_EQ(Seen(), int(second * Rate)) << second;
  }
}

TEST_F(Films, FlowsWhenItsSlowAndStandsSharp) {
  Open();
  player->Play();
  player->SetTime(2);
  player->SetRate(0.1f);  // a picture a second
  std::set<uint8_t> lights;
  for (int i = 0; i < 30; ++i) {
    RunFrame(0.05);
    lights.insert(player->GetPicture()->Pixels()->Rgba[0]);
  }
  EXPECT_GE(lights.size(), 5u);

  // From one piece into the next too: a picture takes 20 frames, and has four steps of brightness.
  player->SetTime(1.85);
  int still = 0, longest = 0;
  for (int i = 0, last = -1; i < 40; ++i) {
    RunFrame(0.05);
    const int light = player->GetPicture()->Pixels()->Rgba[0];
    still = std::exchange(last, light) == light ? still + 1 : 0;
    longest = std::max(longest, still);
  }
  EXPECT_LT(longest, 10);

  player->SetTime(2.1);
  player->SetRate(0);
  RunFrame(0);
  RunFrame(0);
  EXPECT_NEAR(player->GetPicture()->Pixels()->Rgba[0], 21 * Step, 1);
}

TEST_F(Films, StaysOnItsLastPictureOrBeginsAgain) {
  Open();
  player->Play();
  player->SetRate(3);
  RunUntil([&] { return finished == 1; });
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_NEAR(Seen(), Count - 1, 1);
  player->IsLooping = true;
  player->Rewind();
  player->Play();
  for (int i = 0; i < 50; ++i) RunFrame(0.05);
  EXPECT_EQ(finished, 1);
  EXPECT_NEAR(player->GetTime(), 7.5 - player->GetDuration(), 0.2);
}

TEST_F(Films, ADamagedPieceCostsOnlyItself) {
  WriteFile(folder / "film1.ts", std::string(5000, 'x'));
  Open();
  player->Play();
  for (int i = 0; i < 60; ++i) RunFrame(0.05);
  EXPECT_NEAR(player->GetTime(), 3, 0.01);
  EXPECT_NEAR(Seen(), 19, 1);  // the last one before it
  for (int i = 0; i < 30; ++i) RunFrame(0.05);
  EXPECT_NEAR(Seen(), 44, 1);
}

/// The same film in one file, as cameras make them.
void Join(const fs::path& list, const fs::path& file) {
  AVFormatContext *from = nullptr, *to = nullptr;
  Checked(avformat_open_input(&from, list.c_str(), nullptr, nullptr), "list");
  Checked(avformat_find_stream_info(from, nullptr), "list");
  Checked(avformat_alloc_output_context2(&to, nullptr, nullptr, file.c_str()), "file");
  AVStream* stream = avformat_new_stream(to, nullptr);
  Checked(avcodec_parameters_copy(stream->codecpar, from->streams[0]->codecpar), "file");
  stream->codecpar->codec_tag = 0;
  Checked(avio_open(&to->pb, file.c_str(), AVIO_FLAG_WRITE), "file");
  Checked(avformat_write_header(to, nullptr), "file");
  const PacketPtr packet(av_packet_alloc());
  while (av_read_frame(from, packet.get()) >= 0) {
    av_packet_rescale_ts(packet.get(), from->streams[0]->time_base, stream->time_base);
    Checked(av_interleaved_write_frame(to, packet.get()), "file");
  }
  Checked(av_write_trailer(to), "file");
  avio_closep(&to->pb);
  avformat_free_context(to);
  avformat_close_input(&from);
}

TEST_F(Films, AFileFromACameraIsCutAndSteppedThrough) {
  Join(folder / "film.m3u8", folder / "camera.mp4");
  const fs::path list = folder / "cut/film.m3u8";
  CutFilm(folder / "camera.mp4", list);
  EXPECT_GT(ListFiles(folder / "cut", ".nut").size(), 2u);
  WriteFile(folder / "notes.txt", "no film");
  EXPECT_THROW(CutFilm(folder / "notes.txt", folder / "nothing/film.m3u8"), std::runtime_error);
  EXPECT_FALSE(fs::exists(folder / "nothing"));

  player = &Object::Make("Film").Add<FilmPlayer>();
  player->Open(list.string());
  RunUntil([&] { return player->Width() > 0; });
  EXPECT_EQ(player->GetLastFrame(), Count - 1);
  for (int frame = 0; frame < Count; ++frame) {
    player->SetFrame(frame);
    RunFrame(0);
    RunFrame(0);
    EXPECT_EQ(Seen(), frame);
  }
}

TEST(FilmLists, NameTheirPieces) {
  const std::string list = "#EXTM3U\r\n#EXTINF:2.5,\r\na.ts\r\n#EXTINF:4,x\nsub/b.ts?k=1\n#EXTINF:1\n/c.ts\n";
  const auto web = FilmList::Parse(list, "https://films.example/pass/3/1080p.m3u8?key=a/b");
  ASSERT_EQ(web.pieces.size(), 3u);
  EXPECT_EQ(web.pieces[0].place, "https://films.example/pass/3/a.ts");
  EXPECT_EQ(web.pieces[1].place, "https://films.example/pass/3/sub/b.ts?k=1");
  EXPECT_EQ(web.pieces[2].place, "https://films.example/c.ts");
  EXPECT_EQ(web.GetDuration(), 7.5);
  for (auto [second, piece] : {std::pair(0.0, 0u), {2.4, 0u}, {2.5, 1u}, {7.0, 2u}, {99.0, 2u}})
    EXPECT_EQ(web.At(second), piece) << second;

  const std::string choice = "#EXTM3U\n#EXT-X-STREAM-INF:BANDWIDTH=1\n1080p/1080p.m3u8\n";
  EXPECT_EQ(FilmList::Parse(choice, "https://films.example/3/master.m3u8").better,
            "https://films.example/3/1080p/1080p.m3u8");
  EXPECT_EQ(FilmList::Parse("#EXTM3U\n#EXTINF:1\na.ts", "/films/x.m3u8").pieces[0].place, "/films/a.ts");
  for (auto* bad : {"", "<html>", "#EXTM3U\n", "#EXTM3U\n#EXTINF:1\n../../a.ts", "#EXTM3U\n#EXTINF:1\n/etc/passwd"})
    EXPECT_THROW(FilmList::Parse(bad, "/films/x.m3u8"), std::runtime_error) << bad;
}

}  // namespace
}  // namespace vorlix
