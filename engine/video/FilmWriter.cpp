#include "engine/video/FilmWriter.h"

#include "engine/video/Ffmpeg.h"

namespace vorlix {

struct FilmWriter::Body {
  Setup setup;
  std::unique_ptr<AVFormatContext, FreedBy<&avformat_free_context>> file;
  CodecPtr coder;
  ScalerPtr scaler;
  FramePtr frame{av_frame_alloc()};
  PacketPtr packet{av_packet_alloc()};
  int64_t count = 0;

  void OpenCoder();
  void OpenFile();
  void Write(const AVFrame* picture);
};

void FilmWriter::Body::OpenCoder() {
  const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_H264);
  if (!codec) throw std::runtime_error("films can't be written here: there's no H.264 encoder");
  coder.reset(avcodec_alloc_context3(codec));
  coder->width = setup.width, coder->height = setup.height;
  coder->pix_fmt = AV_PIX_FMT_YUV420P;
  coder->time_base = {1, setup.picturesPerSecond};
  coder->framerate = {setup.picturesPerSecond, 1};
  coder->gop_size = coder->keyint_min = setup.picturesPerSecond * setup.pieceSeconds;  // a piece begins by itself
  coder->thread_count = 1;
  av_opt_set(coder->priv_data, "preset", "veryfast", 0);
  av_opt_set(coder->priv_data, "sc_threshold", "0", 0);
  av_opt_set(coder->priv_data, "crf", std::to_string(setup.quality).c_str(), 0);
  Checked(avcodec_open2(coder.get(), codec, nullptr), "the film's encoder");
}

void FilmWriter::Body::OpenFile() {
  fs::create_directories(setup.folder);
  const std::string list = (setup.folder / (setup.name + ".m3u8")).string();
  AVFormatContext* made = nullptr;
  Checked(avformat_alloc_output_context2(&made, nullptr, "hls", list.c_str()), list);
  file.reset(made);
  av_opt_set_int(made->priv_data, "hls_list_size", 0, 0);
  av_opt_set_int(made->priv_data, "hls_time", int64_t(setup.pieceSeconds) * AV_TIME_BASE, 0);
  av_opt_set(made->priv_data, "hls_playlist_type", "vod", 0);
  av_opt_set(made->priv_data, "hls_segment_filename", (setup.folder / (setup.name + "%d.ts")).c_str(), 0);
  AVStream* stream = avformat_new_stream(made, nullptr);
  Checked(avcodec_parameters_from_context(stream->codecpar, coder.get()), list);
  stream->time_base = coder->time_base;
  stream->avg_frame_rate = coder->framerate;
  Checked(avformat_write_header(made, nullptr), list);
}

/// None ends the film.
void FilmWriter::Body::Write(const AVFrame* picture) {
  Checked(avcodec_send_frame(coder.get(), picture), "a film's picture");
  while (avcodec_receive_packet(coder.get(), packet.get()) == 0) {
    packet->duration = 1;
    av_packet_rescale_ts(packet.get(), coder->time_base, file->streams[0]->time_base);
    Checked(av_interleaved_write_frame(file.get(), packet.get()), setup.folder.string());
  }
}

FilmWriter::FilmWriter(const Setup& setup) : m_body(new Body{.setup = setup}) {
  BeQuiet();
  m_body->OpenCoder();
  m_body->OpenFile();
  AVFrame& frame = *m_body->frame;
  frame.format = AV_PIX_FMT_YUV420P;
  frame.width = setup.width, frame.height = setup.height;
  Checked(av_frame_get_buffer(&frame, 0), "a film's picture");
  m_body->scaler.reset(sws_getContext(setup.width, setup.height, AV_PIX_FMT_RGBA, setup.width, setup.height,
                                      AV_PIX_FMT_YUV420P, SWS_BILINEAR, nullptr, nullptr, nullptr));
}

FilmWriter::~FilmWriter() = default;

void FilmWriter::Add(const Bitmap& picture) {
  Body& body = *m_body;
  if (picture.Width != body.setup.width || picture.Height != body.setup.height)
    throw std::runtime_error("a film's pictures all have its size");
  Checked(av_frame_make_writable(body.frame.get()), "a film's picture");
  const BitmapRows rows(picture);
  sws_scale(body.scaler.get(), rows.data, rows.sizes, 0, picture.Height, body.frame->data, body.frame->linesize);
  body.frame->pts = body.count++;
  body.Write(body.frame.get());
}

void FilmWriter::Finish() {
  m_body->Write(nullptr);
  Checked(av_write_trailer(m_body->file.get()), m_body->setup.folder.string());
}

int FilmWriter::CountPictures() const { return int(m_body->count); }

}  // namespace vorlix
