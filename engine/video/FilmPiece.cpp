/*
 * Decodes one piece from memory and hands out its pictures in the wanted size. The body holds a
 * window of two pictures: `seen`, and `next`, which is decoded ahead so that GoTo knows when
 * `seen` ends. GoTo moves this window forwards, ReadNext refills it from the decoder, and Draw or
 * Fade makes the bitmap. GoOnWith lends the piece a last picture from its successor, so that a
 * slow film can fade across the border.
 */
#include "engine/video/FilmPiece.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/video/Ffmpeg.h"

namespace vorlix {

namespace {

struct Picture {
  FramePtr frame{av_frame_alloc()};
  double second = 0;            // of the piece
  std::optional<Bitmap> drawn;  // while one fades into the other
};

}  // namespace

struct FilmPiece::Body {
  std::shared_ptr<const std::string> bytes;
  size_t position = 0;
  AVIOContext* source = nullptr;
  AVFormatContext* file = nullptr;
  CodecPtr decoder;
  ScalerPtr scaler;
  PacketPtr packet{av_packet_alloc()};
  Picture seen, next, after;  // `after` is what the next piece begins with
  int stream = -1;
  bool hasNext = false, hasAfter = false, isNew = false;  // the last: `seen` wasn't handed out yet
  std::optional<int64_t> first;                           // the time stamp of the first picture

  // The file reads through `source`, so it's closed first. The buffer is taken from `source` and
  // not from Open's allocation, because FFmpeg may have put another in its place.
  ~Body() {
    avformat_close_input(&file);
    if (source) av_freep(&source->buffer);
    avio_context_free(&source);
  }
  void Open();
  void ReadNext();
  bool Decode(AVFrame& frame);
  Bitmap Draw(const AVFrame& frame, int width, int height);
  Bitmap Fade(double seconds, int width, int height);

  static int Read(void* self, uint8_t* to, int size) {
    auto& body = *static_cast<Body*>(self);
    const size_t count = std::min(size_t(size), body.bytes->size() - body.position);
    // FFmpeg wants the end told by this code, not by a count of 0.
    if (count == 0) return AVERROR_EOF;
    std::memcpy(to, body.bytes->data() + body.position, count);
    body.position += count;
    return int(count);
  }
};

void FilmPiece::Body::Open() {
  constexpr int BufferSize = 32 << 10;
  BeQuiet();
  // FFmpeg keeps `this` for its calls to Read, so a body must stay at its address as long as it
  // lives.
  source =
      avio_alloc_context(static_cast<uint8_t*>(av_malloc(BufferSize)), BufferSize, 0, this, &Read, nullptr, nullptr);
  file = avformat_alloc_context();
  file->pb = source;
  Checked(avformat_open_input(&file, nullptr, nullptr, nullptr), "a film's piece");
  Checked(avformat_find_stream_info(file, nullptr), "a film's piece");
  const AVCodec* codec = nullptr;
  stream = Checked(av_find_best_stream(file, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0), "a film's piece");
  decoder.reset(avcodec_alloc_context3(codec));
  Checked(avcodec_parameters_to_context(decoder.get(), file->streams[stream]->codecpar), "a film's decoder");
  decoder->thread_count = 1;
  Checked(avcodec_open2(decoder.get(), codec, nullptr), "a film's decoder");
  // From here on `next` holds the first picture while `seen` is still empty. GoTo and GoOnWith
  // both build on that.
  ReadNext();
  if (!hasNext) throw std::runtime_error("a film's piece has no picture");
}

void FilmPiece::Body::ReadNext() {
  next.drawn.reset();
  hasNext = Decode(*next.frame);
  if (hasNext) {
    const int64_t stamp = next.frame->best_effort_timestamp;
    // The first picture is second 0, whatever its stamp: with a time base of 1/1000, stamps 2000
    // and 2040 become 0 and 0.04.
    next.second = double(stamp - first.value_or(stamp)) * av_q2d(file->streams[stream]->time_base);
    if (!first) first = stamp;
  } else if (std::exchange(hasAfter, false)) {
    // The decoder has run out, so the successor's picture takes its turn. It does so once, since
    // the flag was cleared above.
    std::swap(next, after);
    hasNext = true;
  }
}

/// False after the last one.
bool FilmPiece::Body::Decode(AVFrame& frame) {
  while (true) {
    const int result = avcodec_receive_frame(decoder.get(), &frame);
    if (result == 0) return true;
    if (result != AVERROR(EAGAIN)) return false;
    // A damaged packet costs its picture, not the piece. After the last one the decoder gives what it still has.
    while (true) {
      const int read = av_read_frame(file, packet.get());
      // The end of the file counts as ours too: the null packet sent for it makes the decoder give
      // out the pictures it still holds. Packets of other streams are dropped and the reading goes
      // on.
      const bool isOurs = read < 0 || packet->stream_index == stream;
      if (isOurs) avcodec_send_packet(decoder.get(), read < 0 ? nullptr : packet.get());
      av_packet_unref(packet.get());
      if (isOurs) break;
    }
  }
}

// The body already has its owner when Open runs, so it's freed if Open raises.
FilmPiece::FilmPiece(std::shared_ptr<const std::string> bytes) : m_body(new Body{.bytes = std::move(bytes)}) {
  m_body->Open();
}
FilmPiece::~FilmPiece() = default;

int FilmPiece::Width() const { return m_body->decoder->width; }
int FilmPiece::Height() const { return m_body->decoder->height; }
double FilmPiece::PicturesPerSecond() const {
  const AVRational rate = m_body->file->streams[m_body->stream]->avg_frame_rate;
  return rate.den > 0 ? av_q2d(rate) : 0;
}

Bitmap FilmPiece::Body::Draw(const AVFrame& frame, int width, int height) {
  // The call gives back the old scaler when nothing has changed, and otherwise frees it and makes
  // another. Hence release(): if the pointer still owned the old one, it would be freed a second
  // time.
  scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height, AVPixelFormat(frame.format), width,
                                    height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!scaler) throw std::runtime_error("a film's pictures are of an unknown kind");
  Bitmap picture(width, height);
  const BitmapRows rows(picture);
  sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, rows.data, rows.sizes);
  return picture;
}

/// What lies between `seen` and `next`.
Bitmap FilmPiece::Body::Fade(double seconds, int width, int height) {
  // Both pictures are kept as drawn until the size changes or the window moves on. When `next`
  // becomes `seen` its bitmap goes along, so each step forwards draws only one new picture.
  for (Picture* one : {&seen, &next})
    if (!one->drawn || one->drawn->Width != width || one->drawn->Height != height)
      one->drawn = Draw(*one->frame, width, height);
  const double length = next.second - seen.second;
  // The share runs from 0 to 256. With pictures at 1.0 and 1.5, second 1.125 gives 64, and a
  // channel going from 100 to 200 becomes 100 + 100 * 64 / 256 = 125. Two pictures at the same
  // second give 0, which is `seen` alone.
  const int share = length > 0 ? int(std::clamp((seconds - seen.second) / length, 0.0, 1.0) * 256) : 0;
  Bitmap picture = *seen.drawn;
  std::ranges::transform(picture.Rgba, next.drawn->Rgba, picture.Rgba.begin(),
                         [share](int a, int b) { return uint8_t(a + (b - a) * share / 256); });
  return picture;
}

std::optional<Bitmap> FilmPiece::GoTo(double seconds, int width, int height, bool isSlow) {
  constexpr double Tolerance = 1e-3;  // time stamps are rounded
  Body& body = *m_body;
  // A width of 0 means that nothing was seen yet, so the first picture is taken whatever the
  // second. After that the loop passes over every picture whose successor is due already.
  while (body.hasNext && (body.seen.frame->width == 0 || body.next.second <= seconds + Tolerance)) {
    std::swap(body.seen, body.next);
    body.isNew = true;
    body.ReadNext();
  }
  if (isSlow && body.hasNext) {
    body.isNew = true;  // it's still to be seen without the next one
    return body.Fade(seconds, width, height);
  }
  if (!std::exchange(body.isNew, false)) return std::nullopt;
  return body.Draw(*body.seen.frame, width, height);
}

void FilmPiece::GoOnWith(const FilmPiece& following, double seconds) {
  Body& body = *m_body;
  // av_frame_ref needs an empty target. It shares the pixels by counting references, so
  // `following` may go on decoding or be destroyed without harming this picture.
  av_frame_unref(body.after.frame.get());
  Checked(av_frame_ref(body.after.frame.get(), following.m_body->next.frame.get()), "a film's picture");
  body.after.second = seconds;
  body.hasAfter = true;
  // If this piece has already run out, nobody would call ReadNext again, so the new picture is
  // fetched at once.
  if (!body.hasNext) body.ReadNext();
}

}  // namespace vorlix
