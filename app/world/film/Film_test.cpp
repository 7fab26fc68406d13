/*
 * Plays a generated film from a test server and lets a simulated rider go round its loop, to
 * measure how far film and rider drift apart. The fixture makes the film once, serves it from a
 * map of files and advances the world frame by frame. Tests open the film first and then ride, and
 * the distance ridden adds up over several rides of one test. By changing the map in mid-ride they
 * imitate a broken connection or a film of another size. The last test needs no playback and
 * checks the table alone.
 */
#include "app/core/resources/FileServer_test.h"
#include "app/world/film/VideoMove.h"
#include "engine/scene/Watched.h"
#include "engine/video/FilmWriter.h"

namespace vorlix {
namespace {

// 25 pictures last 25 / 30 s, and 5 m in that time are 6 m/s. The whole lap has 2000 pictures,
// about 67 s.
constexpr int Rate = 30, Points = 80, PicturesPerPoint = 25;  // 5 m from point to point, filmed at 6 m/s

/// A filmed loop of 400 m on a server, and a rider on it.
struct FilmedRides : FileServer {
  VideoMove* film = nullptr;
  Vec2 size{0};
  double metres = 0;

  static std::map<std::string, std::string> MakeFilm(int width, int height) {
    // The random part keeps runs at the same time out of each other's folder.
    const fs::path folder = fs::temp_directory_path() / ("vorlix-loop-" + ToHex(RandomBytes(6)));
    FilmWriter writer({.folder = folder, .name = "1080p", .width = width, .height = height, .picturesPerSecond = Rate});
    for (int i = 0; i < Points * PicturesPerPoint; ++i) writer.Add(Bitmap(width, height, {0, 0, 1, 1}));
    writer.Finish();
    std::map<std::string, std::string> files;
    for (auto& file : ListFiles(folder)) files["loop/1/1080p/" + file.filename().string()] = *ReadFile(file);
    files["loop/1/master.m3u8"] = "#EXTM3U\n#EXT-X-STREAM-INF:BANDWIDTH=1\n1080p/1080p.m3u8\n";
    Delete(folder);
    return files;
  }

  FilmedRides() {
    // Static, so that the tests in one process share the film and don't encode it again.
    static const std::map<std::string, std::string> made = MakeFilm(32, 18);
    files = made;
  }

  static std::string Table(const std::string& cameraOfFirst = "") {
    std::string rows;
    for (int i = 0; i < Points; ++i)
      rows += fmt::format("{}[{},{},{},1{}]", i ? "," : "", i * 5, i, i * PicturesPerPoint, i ? "" : cameraOfFirst);
    return fmt::format(R"({{"Data":[{}],"FrameRate":{}}})", rows, Rate);
  }
  void Open() {
    film = &Object::Make("VideoManager").Add<VideoMove>();
    film->InitData(Table());
    film->InitVideo(
        address + "loop/1/master.m3u8",
        [this](int width, int height) {
          size = {width, height};
        },
        true);
    RunUntil([&] { return film->isVideoReady; });
    film->SetVideoPoint(0);
  }
  int Point() const { return int(metres / 5); }
  // At 7.5 m the point is 1, and the 2.5 m beyond it give 500.
  int Thousandths() const { return int(std::fmod(metres, 5) * 200); }
  /// How far the film was away from the rider at most, in seconds.
  float Ride(double seconds, const std::function<float(double)>& kmh) {
    float most = 0;
    for (double time = 0; time < seconds;) {
      // While the clock is held, the loop gives the network a moment and runs frames of no length.
      // They don't count as riding time, so loading doesn't lengthen the film's distance from the
      // rider.
      Http::Poll(Clock::IsHeld() ? 0.001 : 0);
      const double frame = Clock::IsHeld() ? 0 : 1 / 30.0;
      World::RunFrame(frame);
      if (frame == 0) continue;
      time += frame;
      const float speed = kmh(time);
      // Isn't wrapped at the end of a lap, so the points passed on go beyond the table and
      // VideoMove has to bring them back.
      metres += speed / 3.6 * frame;
      film->CheckPlaySpeed(Point(), Thousandths(), speed);
      most = std::max(most, std::abs(film->GetLead(Point(), Thousandths())));
    }
    return most;
  }
};

TEST_F(FilmedRides, TheFilmStaysWithTheRider) {
  isWatched = false;  // its pictures are another test's
  Open();
  EXPECT_EQ(size, Vec2(32, 18));
  auto changing = [](double time) {
    // The sum swings between -12 and 72 and is clamped to 0 and 60, so the rider also stands still
    // at times. 60 km/h needs a rate of about 2.8, still below the limit of 3.
    return float(std::clamp(30 + 34 * std::sin(time / 11) + 8 * std::sin(time / 2.3), 0.0, 60.0));
  };
  EXPECT_LT(Ride(200, changing), 2) << "its rate changes so slowly that nobody sees it";
  EXPECT_GT(metres, 1200) << "a few laps";
  // Beginning anew takes the film a few pictures, in which whoever is that fast gets further.
  EXPECT_LT(Ride(60, [](double time) { return time < 40 ? 85.f : 30.f; }), 1) << "a long descent";
  isWatched = true;
}

TEST_F(FilmedRides, ACutConnectionHoldsTheFilmAndItGoesOnByItself) {
  Open();
  auto steady = [](double) { return 20.f; };
  Ride(2, steady);
  // An empty map leaves the server with nothing to give, and the pieces are kept for later.
  const auto pieces = std::exchange(files, {});
  EXPECT_GT(Ride(45, steady), 10);
  files = pieces;
  // Time to catch up, which isn't judged. The ride after it is.
  Ride(15, steady);
  EXPECT_LT(Ride(10, steady), 0.5f);
}

TEST_F(FilmedRides, ItsPicturesMayGrowInMidFilm) {
  Open();
  EXPECT_EQ(size, Vec2(32, 18));
  files = MakeFilm(64, 36);
  // 60 s at 30 km/h are 500 m, more than a lap, so the film has to go on into the larger pieces.
  Ride(60, [](double) { return 30.f; });
  EXPECT_EQ(size, Vec2(64, 36));
  film->ChangePlayer(40, 500, 20);
  EXPECT_NEAR(film->GetLead(40, 500), 0, 0.1f) << "at once where somebody else is";
}

TEST_F(FilmedRides, TheTableOfPoints) {
  auto& video = Object::Make("Film").Add<C_Video>();
  video.LoadNewJson(Table(",[3.6,1.8,1.45,0,62]"));
  EXPECT_TRUE(video.haveCameraSetting);
  EXPECT_EQ(video.GetVideoCameraData(0).CamFOV, 62);
  EXPECT_EQ(video.GetVideoCameraData(1).CamFOV, 0);
  EXPECT_EQ(video.GetFrame(3, 500), 87);
  EXPECT_EQ(video.GetFrame(Points - 1, 1000), Points * PicturesPerPoint)
      << "from the last point it's a step to the first";
  EXPECT_FLOAT_EQ(video.GetDistance(3, 500), 17.5f);
  // The second case shows that a point exactly 5 m ahead isn't far enough. The last two end at the
  // table's last point.
  for (auto [from, metres, to] :
       {std::tuple(0, 4.f, 1), {0, 5.f, 2}, {10, 1000.f, Points - 1}, {Points - 1, 5.f, Points - 1}})
    EXPECT_EQ(video.NextPoint(from, metres), to) << from << " " << metres;

  // In turn: no text, no rows, a picture that isn't a number, and no frame rate.
  for (auto* bad : {"", "{}", R"({"Data":[[0,0,0],[5,1,"x"]],"FrameRate":30})", R"({"Data":[[0,0,0],[5,1,9]]})"})
    EXPECT_THROW(video.LoadNewJson(bad), std::runtime_error) << bad;
  EXPECT_EQ(video.GetPointCount(), Points) << "the last good one stays";
  video.LoadNewJson(Table(R"(,[3.6,1.8,"high",0,62])"));
  EXPECT_FALSE(video.haveCameraSetting) << "an unreadable setting costs only the camera";
}

}  // namespace
}  // namespace vorlix
