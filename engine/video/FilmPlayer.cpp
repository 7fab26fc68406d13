/*
 * Plays a film from its playlist: one step gets the list, then two run side by side, one fetching
 * pieces ahead of the time and one having them decoded on another thread. They meet in `m_pieces`,
 * where a missing entry means "not here yet" and an empty one "given up, go on without it".
 * OnFrame moves the time and holds it at a piece that's missing. The clock doesn't start before
 * the first picture has set `m_width`. Open stops all the steps and resets what they share.
 */
#include "engine/video/FilmPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/Http.h"
#include "engine/scene/Watched.h"

namespace vorlix {

constexpr double Ahead = 20;                               // seconds of the film that are fetched before they're due
constexpr double PauseAfterFault = 1, LongestAnswer = 15;  // seconds
constexpr int MostTries = 10;
constexpr float SlowRate = 0.7f;  // below it single pictures could be told apart

/// What another thread works on: the opened piece and the picture that's wanted of it.
struct FilmPlayer::Showing {
  size_t index = 0;
  std::unique_ptr<FilmPiece> piece, following;
  bool hasLookedAhead = false;
  double last = 0;  // second of the piece

  Content content, after;  // of the wanted piece, and of the one that follows when it's here
  size_t wantedIndex = 0;
  double wanted = 0, length = 0;  // seconds of the piece
  bool isSlow = false;
  int width = 0, height = 0;

  std::optional<Bitmap> picture;
  std::string fault;

  // Faults end up as text, because the step that waits for this has to log them. The piece is
  // dropped then, so a later run opens one afresh.
  void Run() try {
    picture.reset();
    fault.clear();
    // A piece can only go forwards, so a wish for an earlier second opens it again.
    if (!piece || index != wantedIndex || wanted < last) Open();
    last = wanted;
    picture = piece->GoTo(wanted, width > 0 ? width : piece->Width(), height > 0 ? height : piece->Height(), isSlow);
    // The flag is set only once the following piece has arrived, and then stays set even if that
    // piece is broken, so it's tried once for each opening.
    if (after && !std::exchange(hasLookedAhead, true)) LookAhead();
  } catch (const std::exception& error) {
    piece.reset();
    fault = error.what();
  }

  void Open() {
    // Going on to the next piece takes the one that LookAhead opened. Its first picture was only
    // shared, not used up, so nothing needs decoding twice.
    piece = wantedIndex == index + 1 ? std::move(following) : nullptr;
    following.reset();
    hasLookedAhead = false;
    if (!piece) piece = std::make_unique<FilmPiece>(content);
    index = wantedIndex;
  }

  /// A broken piece is told when it's due.
  void LookAhead() try {
    following = std::make_unique<FilmPiece>(after);
    piece->GoOnWith(*following, length);
  } catch (const std::exception&) {
  }
};

FilmPlayer::FilmPlayer() : m_picture(std::make_shared<Texture>(Bitmap(1, 1, {0, 0, 0, 1}))) {}

void FilmPlayer::Open(std::string place) {
  // The steps work with the list and the pieces, so they stop before these are emptied. A decoding
  // that still runs has its own share of the old Showing.
  for (auto* step : {&m_opening, &m_reading, &m_drawing}) step->Stop();
  m_list = {};
  m_pieces.clear(), m_failures.clear();
  m_showing.reset();
  m_time = m_frameRate = 0;
  m_width = m_height = 0;
  m_isPlaying = false;
  m_opening = OpenList(std::move(place));
}

// Until the list is read the duration is 0, so a time set before then becomes 0.
void FilmPlayer::SetTime(double seconds) { m_time = std::clamp(seconds, 0.0, GetDuration()); }
// A product may fall just short of a whole number: 0.29 * 100 comes out slightly below 29 and
// would be cut to 28.
int64_t FilmPlayer::GetFrame() const { return int64_t(m_time * m_frameRate + 1e-6); }
int64_t FilmPlayer::GetLastFrame() const { return std::max<int64_t>(std::llround(GetDuration() * m_frameRate) - 1, 0); }

void FilmPlayer::SetPictureSize(int width, int height) {
  // 0 stands for the film's own size.
  m_pictureWidth = std::max(width, 0), m_pictureHeight = std::max(height, 0);
}

// ---- Getting it

/// Leaves the content empty when it doesn't come.
Step FilmPlayer::Fetch(std::string place, std::shared_ptr<std::string> content) {
  if (Http::IsWebAddress(place)) {
    auto request = Http::Get(place);
    request->TimeOut = LongestAnswer;
    co_await request->Send();
    if (request->IsSuccess())
      *content = std::move(request->Reply);
    else
      Log::Info("{} doesn't come: {}", Http::WithoutQuery(place), request->Error);
  } else {
    // The function holds its own share of `content`, so the other thread has somewhere to write
    // even if this step is stopped meanwhile.
    const std::function<void()> read = [place, content] { *content = ReadFile(place).value_or(""); };
    co_await Compute(read);
  }
}

/// Some networks answer everything with a page of their own; the list may come later.
static FilmList ReadList(const std::string& text, const std::string& place) try {
  return FilmList::Parse(text, place);
} catch (const std::exception& fault) {
  Log::Warning("{}", fault.what());
  return {};
}

Step FilmPlayer::OpenList(std::string place) {
  while (m_list.pieces.empty()) {
    auto text = std::make_shared<std::string>();
    co_await Fetch(place, text).Outcome();
    if (!text->empty()) m_list = ReadList(*text, place);
    // A list of lists is followed at once and its entry replaces `place`, so later tries go to
    // that entry. Without pieces the same place is asked again after a pause, with no limit on the
    // tries.
    if (!m_list.better.empty())
      place = std::exchange(m_list.better, "");
    else if (m_list.pieces.empty())
      co_await RealSeconds(PauseAfterFault);
  }
  // Both steps index into the list without checking, so they start only now that it has pieces.
  m_reading = ReadAhead();
  m_drawing = ShowPictures();
}

/// What's seen now and soon, and the beginning, to which the film may go back at any time.
bool FilmPlayer::IsWanted(size_t piece) const {
  // With pieces of 2 seconds and the time at 5, these are piece 0 and pieces 2 to 12, the last of
  // which starts at 24, before 5 + 20.
  return piece == 0 || (piece >= m_list.At(m_time) && m_list.pieces[piece].start < m_time + Ahead);
}

std::optional<size_t> FilmPlayer::FindDue() const {
  // Pieces come in the order in which they'll be seen. The beginning is asked for last, so it
  // doesn't hold up what's due sooner.
  for (size_t i = m_list.At(m_time); i < m_list.pieces.size() && IsWanted(i); ++i)
    if (!m_pieces.contains(i)) return i;
  if (!m_pieces.contains(0)) return 0;
  return std::nullopt;
}

void FilmPlayer::Forget() {
  // This also drops the empty entries of pieces that were given up, and the counts below, so
  // coming back to such a piece later tries it afresh.
  std::erase_if(m_pieces, [this](auto& piece) { return !IsWanted(piece.first); });
  std::erase_if(m_failures, [this](auto& piece) { return !IsWanted(piece.first); });
}

Step FilmPlayer::ReadAhead() {
  for (;; co_await NextFrame()) {
    Forget();
    const auto due = FindDue();
    if (!due) continue;
    auto content = std::make_shared<std::string>();
    co_await Fetch(m_list.pieces[*due].place, content).Outcome();
    // What isn't due yet may still come: perhaps the network is back by then.
    const bool isMissed = content->empty() && *due == m_list.At(m_time);
    // The time may have moved during the fetch, so only a failure of the piece that's due now
    // counts. After the tenth an empty entry is stored, which lets the time run on and the next
    // pieces be fetched.
    const bool isGivenUp = isMissed && ++m_failures[*due] >= MostTries;
    if (isGivenUp) Log::Warning("the film goes on without {}", Http::WithoutQuery(m_list.pieces[*due].place));
    if (!content->empty() || isGivenUp)
      m_pieces[*due] = content;
    else
      co_await RealSeconds(PauseAfterFault);
  }
}

// ---- Showing it

void FilmPlayer::OnFrame() {
  if (!m_isPlaying || m_rate == 0 || m_width == 0) return;
  const double end = GetDuration();
  double next = std::min(m_time + double(Clock::FrameTime() * m_rate), end);
  // The step may cross into a piece that isn't here. With the time at 3.99 and the piece from 4 on
  // missing, it goes to 4 and waits there; inside a missing piece it doesn't move.
  for (size_t i = m_list.At(m_time); i <= m_list.At(next); ++i)
    if (!m_pieces.contains(i)) {
      next = std::max(m_time, m_list.pieces[i].start);
      break;
    }
  m_time = next;
  if (m_time < end) return;
  if (IsLooping) return Rewind();
  // This is set before the event, so a listener that starts the film again isn't undone.
  m_isPlaying = false;
  Happened.Raise(FilmEvent::Finished);
}

Step FilmPlayer::ShowPictures() {
  m_showing = std::make_shared<Showing>();
  for (;; co_await NextFrame()) {
    const size_t index = m_list.At(m_time);
    const auto piece = m_pieces.find(index);
    const bool isFirst = m_width == 0;
    // While nobody watches nothing is decoded, except for the first picture: the size, the frame
    // rate and the start of the clock depend on it.
    if ((!isWatched && !isFirst) || piece == m_pieces.end() || piece->second->empty()) continue;

    auto showing = m_showing;
    const auto following = m_pieces.find(index + 1);
    showing->content = piece->second, showing->wantedIndex = index;
    showing->after = following == m_pieces.end() || following->second->empty() ? nullptr : following->second;
    showing->wanted = m_time - m_list.pieces[index].start;
    showing->length = m_list.pieces[index].end - m_list.pieces[index].start;
    showing->width = m_pictureWidth, showing->height = m_pictureHeight;
    // A film that's paused isn't slow: it shows a single picture and no blend. The old value is
    // kept because a change of mode needs a new picture even at the same second.
    const bool wasSlow = std::exchange(showing->isSlow, m_isPlaying && m_rate > 0 && m_rate < SlowRate);
    if (showing->piece && showing->index == index && showing->last == showing->wanted && showing->isSlow == wasSlow)
      continue;
    const std::function<void()> run = [showing] { showing->Run(); };
    // Until this is done the Showing belongs to the other thread. The time and the pieces may
    // change meanwhile, so `index` still names the piece that was asked for.
    co_await Compute(run);

    if (!showing->fault.empty()) {
      Log::Warning("the film goes on without {}: {}", Http::WithoutQuery(m_list.pieces[index].place), showing->fault);
      // The empty entry marks the piece as given up, as in ReadAhead, and the time runs on through
      // it.
      m_pieces[index] = std::make_shared<std::string>();
    }
    // No picture means that the last one is still right, or that there was a fault. Past this line
    // `showing->piece` exists, since a fault leaves no picture.
    if (!showing->picture) continue;
    m_picture->SetPixels(*std::exchange(showing->picture, std::nullopt));
    const bool isSame = m_width == showing->piece->Width() && m_height == showing->piece->Height();
    // Size and frame rate are set before the events that tell of them, so listeners can read them.
    // The first picture raises ReadyToPlay and FirstFrame; SizeChanged is for later changes only.
    m_width = showing->piece->Width(), m_height = showing->piece->Height();
    if (!isFirst && !isSame) Happened.Raise(FilmEvent::SizeChanged);
    if (!isFirst) continue;
    m_frameRate = showing->piece->PicturesPerSecond();
    Happened.Raise(FilmEvent::ReadyToPlay);
    Happened.Raise(FilmEvent::FirstFrame);
  }
}

void FilmPlayer::Describe(Description<FilmPlayer>& type) {
  using T = FilmPlayer;
  type.Offers<&T::Open, &T::Play, &T::Pause, &T::IsPlaying, &T::Rewind, &T::SetTime, &T::GetTime, &T::GetDuration,
              &T::SetRate, &T::GetRate, &T::GetFrameRate, &T::GetFrame, &T::Width, &T::Height, &T::IsLooping>();
}
static const Registered<FilmPlayer> registered;

}  // namespace vorlix
