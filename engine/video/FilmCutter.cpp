/*
 * Copies a film's video packets into FFmpeg's segment muxer without decoding them, and puts the
 * result in place as a whole folder. CutFilm prepares a folder beside the final one, Cut fills it
 * with the pieces and their playlist, and only then does it take the final name. A fault while
 * cutting deletes the half-made folder and leaves the old one as it was.
 */
#include "engine/video/FilmCutter.h"

#include <optional>

#include "engine/video/Ffmpeg.h"

namespace vorlix {
namespace {

struct Source {
  AVFormatContext* file = nullptr;
  int stream = -1;

  explicit Source(const std::string& film) {
    Checked(avformat_open_input(&file, film.c_str(), nullptr, nullptr), film);
    Checked(avformat_find_stream_info(file, nullptr), film);
    stream = Checked(av_find_best_stream(file, AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0), film);
  }
  ~Source() { avformat_close_input(&file); }
  Source(const Source&) = delete;
  AVStream& Stream() const { return *file->streams[stream]; }
};

void Cut(const std::string& film, const fs::path& folder, const std::string& name) {
  constexpr int PieceSeconds = 2;  // or as long as it takes to the next picture that stands by itself
  const Source source(film);
  const std::string pieces = (folder / (name + "%d.nut")).string();
  AVFormatContext* made = nullptr;
  Checked(avformat_alloc_output_context2(&made, nullptr, "segment", pieces.c_str()), film);
  const std::unique_ptr<AVFormatContext, FreedBy<&avformat_free_context>> target(made);
  av_opt_set(made->priv_data, "segment_format", "nut", 0);  // holds whatever a camera writes, with exact times
  av_opt_set(made->priv_data, "segment_list", (folder / (name + ".m3u8")).c_str(), 0);
  av_opt_set(made->priv_data, "segment_list_type", "m3u8", 0);
  av_opt_set(made->priv_data, "segment_time", std::to_string(PieceSeconds).c_str(), 0);
  made->avoid_negative_ts = AVFMT_AVOID_NEG_TS_DISABLED;  // the list begins with the first picture, at 0
  AVStream& stream = *avformat_new_stream(made, nullptr);
  Checked(avcodec_parameters_copy(stream.codecpar, source.Stream().codecpar), film);
  // The tag belongs to the source's container; 0 lets the muxer choose one that suits its own.
  stream.codecpar->codec_tag = 0;
  stream.time_base = source.Stream().time_base;
  stream.avg_frame_rate = source.Stream().avg_frame_rate;
  Checked(avformat_write_header(made, nullptr), film);

  const PacketPtr packet(av_packet_alloc());
  std::optional<int64_t> first;
  while (av_read_frame(source.file, packet.get()) >= 0) {
    if (packet->stream_index == source.stream) {
      // All times are counted from the first video packet: with pts 9000 and dts 6000 it becomes 0
      // and -3000. The muxer leaves such a negative dts alone because of the setting above.
      if (!first) first = packet->pts == AV_NOPTS_VALUE ? 0 : packet->pts;
      if (packet->pts != AV_NOPTS_VALUE) packet->pts -= *first;
      if (packet->dts != AV_NOPTS_VALUE) packet->dts -= *first;
      // Writing the header may have changed the new stream's time base, so it has to be read after
      // that.
      av_packet_rescale_ts(packet.get(), source.Stream().time_base, stream.time_base);
      packet->stream_index = 0, packet->pos = -1;
      Checked(av_interleaved_write_frame(made, packet.get()), film);
    }
    av_packet_unref(packet.get());
  }
  Checked(av_write_trailer(made), film);
}

}  // namespace

void CutFilm(const fs::path& film, const fs::path& playlist) {
  BeQuiet();
  const fs::path folder = playlist.parent_path();
  fs::path unfinished = folder;
  // This lengthens the name itself, films/alps to films/alps.part, so the rename below stays
  // within one parent folder.
  unfinished += ".part";
  Delete(unfinished);
  fs::create_directories(unfinished);
  try {
    Cut(film.string(), unfinished, playlist.stem());
  } catch (const std::exception&) {
    Delete(unfinished);
    throw;
  }
  // A folder can't be renamed onto one that has files in it, so the old one goes first.
  Delete(folder);
  fs::rename(unfinished, folder);
}

}  // namespace vorlix
