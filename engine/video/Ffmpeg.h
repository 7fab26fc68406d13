// FFmpeg's things with owners, for engine/video only.
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/render/Texture.h"

namespace vorlix {

template <auto Free>
struct FreedBy {
  template <class T>
  void operator()(T* thing) const {
    if constexpr (requires { Free(&thing); })
      Free(&thing);
    else
      Free(thing);
  }
};
using FramePtr = std::unique_ptr<AVFrame, FreedBy<&av_frame_free>>;
using PacketPtr = std::unique_ptr<AVPacket, FreedBy<&av_packet_free>>;
using CodecPtr = std::unique_ptr<AVCodecContext, FreedBy<&avcodec_free_context>>;
using ScalerPtr = std::unique_ptr<SwsContext, FreedBy<&sws_freeContext>>;

/// Raises std::runtime_error for FFmpeg's negative results.
inline int Checked(int result, std::string_view what) {
  if (result >= 0) return result;
  char text[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(result, text, sizeof text);
  throw std::runtime_error(fmt::format("{}: {}", what, text));
}

/// It would talk about everything; faults are told by results.
inline void BeQuiet() { av_log_set_level(AV_LOG_FATAL); }

/// A bitmap's rows as the scaler takes them: it reads four entries, however many there are.
struct BitmapRows {
  uint8_t* data[4];
  int sizes[4];
  explicit BitmapRows(const Bitmap& picture)
      : data{const_cast<uint8_t*>(picture.Rgba.data())}, sizes{picture.Width * 4} {}
};

}  // namespace vorlix
