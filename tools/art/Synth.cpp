#include "tools/art/Synth.h"

#include <vorbis/vorbisenc.h>

#include <cmath>
#include <stdexcept>

namespace vorlix {

void Track::Add(size_t at, double left, double right) {
  at %= m_left.size();
  m_left[at] += float(left);
  m_right[at] += float(right);
}

void Track::Note(const Voice& voice, double start, double length, double pitch, double loudness, double side) {
  const double frequency = 440 * std::pow(2, (pitch - 69) / 12);
  const size_t count = size_t((length + voice.release) * Rate), first = size_t(start * Rate);
  const double detune = std::pow(2, voice.spread / 1200);
  for (size_t i = 0; i < count; ++i) {
    double t = double(i) / Rate;
    double level = std::min(1.0, t / voice.attack) * std::exp(-voice.fade * t);
    if (t > length) level *= std::pow(1 - (t - length) / voice.release, 2);
    double tones[2] = {0, 0};
    for (size_t k = 0; k < voice.partials.size(); ++k) {
      double turn = 2 * M_PI * frequency * double(k + 1) * t;
      tones[0] += voice.partials[k] * std::sin(turn * detune);
      tones[1] += voice.partials[k] * (voice.spread > 0 ? std::sin(turn / detune + double(k)) : std::sin(turn));
    }
    level *= loudness;
    Add(first + i, tones[0] * level * (1 - side) / 2, tones[1] * level * (1 + side) / 2);
  }
}

void Track::Kick(double start, double loudness) {
  double turn = 0;
  for (size_t i = 0; i < Rate * 3 / 10; ++i) {
    double t = double(i) / Rate;
    turn += 2 * M_PI * (45 + 95 * std::exp(-t * 38)) / Rate;
    double value = std::sin(turn) * std::exp(-t * 13) * loudness;
    Add(size_t(start * Rate) + i, value, value);
  }
}

void Track::Hat(double start, double loudness) {
  uint32_t noise = 12345;
  double before = 0;
  for (size_t i = 0; i < Rate / 20; ++i) {
    noise = noise * 1664525 + 1013904223;
    double white = double(noise >> 8) / (1 << 23) - 1, value = (white - before) * std::exp(-double(i) / Rate * 90);
    before = white;
    Add(size_t(start * Rate) + i, value * loudness * 0.8, value * loudness);
  }
}

void Track::Echo(double delay, double share) {
  const auto left = m_left, right = m_right;
  const size_t count = left.size(), step = size_t(delay * Rate);
  for (size_t repeat = 1; repeat <= 3; ++repeat) {
    float part = float(std::pow(share, double(repeat)));
    for (size_t i = 0; i < count; ++i) {
      size_t to = (i + step * repeat) % count;
      m_left[to] += part * (repeat % 2 ? right[i] : left[i]);
      m_right[to] += part * (repeat % 2 ? left[i] : right[i]);
    }
  }
}

Bytes Track::Encode() const {
  float loudest = 0.001f;
  for (auto* side : {&m_left, &m_right})
    for (float value : *side) loudest = std::max(loudest, std::abs(value));
  const float gain = 0.8f / loudest;

  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, Rate, 0.3f) != 0) throw std::runtime_error("the sound can't be encoded");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_block block;
  vorbis_analysis_init(&state, &info);
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);

  Bytes file;
  auto collect = [&](bool flush) {
    ogg_page page;
    while (flush ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
      file.insert(file.end(), page.header, page.header + page.header_len);
      file.insert(file.end(), page.body, page.body + page.body_len);
    }
  };
  ogg_packet packets[3];
  vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
  for (auto& packet : packets) ogg_stream_packetin(&stream, &packet);
  collect(true);

  for (size_t done = 0; done <= m_left.size();) {
    size_t count = std::min<size_t>(1024, m_left.size() - done);
    if (count) {
      float** buffer = vorbis_analysis_buffer(&state, int(count));
      for (size_t i = 0; i < count; ++i) {
        buffer[0][i] = m_left[done + i] * gain;
        buffer[1][i] = m_right[done + i] * gain;
      }
    }
    vorbis_analysis_wrote(&state, int(count));  // 0 ends it
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        collect(false);
      }
    }
    done += count ? count : 1;
  }
  collect(true);
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return file;
}

}  // namespace vorlix
