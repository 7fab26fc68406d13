#include <fmt/format.h>

#include "tools/art/Piece.h"
#include "tools/art/Synth.h"

namespace vorlix {
namespace {

using Chord = std::vector<int>;  // from low to high

const Track::Voice pad{0.6, 1.2, {1, 0.35, 0.18, 0.06}, 0, 7};
const Track::Voice bass{0.01, 0.12, {1, 0.45, 0.15}, 1.5, 0};
const Track::Voice pluck{0.004, 0.25, {1, 0.5, 0.25, 0.12, 0.05}, 5, 3};
const Track::Voice bell{0.004, 0.5, {1, 0, 0.4, 0, 0.12}, 3, 0};

/// A loop of chords, one a bar, in the manner of one of the app's moods.
struct Piece {
  double beatsPerMinute;
  std::vector<Chord> chords;
  std::vector<int> pattern;  // which note of the chord a quarter of a beat plays; -1 for none
  double drums = 0;          // 0 is none
  bool hasSteadyBass = false;

  Bytes Play() const {
    const double beat = 60 / beatsPerMinute, bar = 4 * beat;
    Track track(bar * double(chords.size()));
    for (size_t i = 0; i < chords.size(); ++i) {
      const Chord& chord = chords[i];
      const double start = double(i) * bar;
      for (size_t k = 1; k < chord.size(); ++k) track.Note(pad, start, bar - 0.3, chord[k], 0.11, k % 2 ? -0.4 : 0.4);
      for (int k = 0; k < (hasSteadyBass ? 8 : 2); ++k)
        track.Note(bass, start + k * bar / (hasSteadyBass ? 8 : 2), hasSteadyBass ? beat * 0.35 : beat * 1.6, chord[0],
                   0.26);
      for (size_t k = 0; k < 16; ++k) {
        int note = pattern[(i * 16 + k) % pattern.size()];
        if (note < 0) continue;
        int pitch = chord[1 + size_t(note) % (chord.size() - 1)] + 12 * (1 + note / int(chord.size() - 1));
        track.Note(pluck, start + double(k) * beat / 4, beat / 5, pitch, 0.12, k % 4 < 2 ? -0.5 : 0.5);
      }
      for (int k = 0; k < 4 && drums > 0; ++k) {
        track.Kick(start + k * beat, 0.5 * drums);
        track.Hat(start + (k + 0.5) * beat, 0.05 * drums);
        if (drums > 0.9) track.Hat(start + (k + 0.75) * beat, 0.025);
      }
    }
    track.Echo(beat * 0.75, 0.28);
    return track.Encode();
  }
};

const Piece home{84,
                 {{38, 57, 62, 66, 69},
                  {43, 59, 62, 67, 71},
                  {35, 57, 62, 66, 71},
                  {45, 57, 61, 64, 69},
                  {38, 57, 62, 66, 69},
                  {43, 59, 62, 67, 71},
                  {40, 55, 59, 64, 67},
                  {45, 57, 61, 64, 69}},
                 {0, -1, -1, 2, -1, -1, 3, -1, 1, -1, -1, 4, -1, -1, 2, -1}};
const Piece freeRide{112,
                     {{40, 59, 64, 68, 71},
                      {47, 59, 63, 66, 71},
                      {37, 56, 61, 64, 68},
                      {45, 57, 61, 64, 69},
                      {40, 59, 64, 68, 71},
                      {47, 59, 63, 66, 71},
                      {45, 57, 61, 64, 69},
                      {47, 59, 63, 66, 71}},
                     {0, -1, 2, -1, 3, -1, 2, -1, 1, -1, 2, -1, 4, -1, 2, -1},
                     0.7};
const Piece race{132,
                 {{40, 55, 59, 64, 67},
                  {36, 55, 60, 64, 67},
                  {43, 55, 59, 62, 67},
                  {38, 54, 57, 62, 66},
                  {40, 55, 59, 64, 67},
                  {36, 55, 60, 64, 67},
                  {45, 57, 60, 64, 69},
                  {47, 57, 59, 63, 66}},
                 {0, 2, -1, 3, 0, 2, -1, 4, 1, 2, -1, 3, 5, 3, 2, 1},
                 1,
                 true};
const Piece workout{124,
                    {{45, 57, 60, 64, 67},
                     {45, 57, 60, 64, 67},
                     {41, 57, 60, 65, 69},
                     {43, 55, 59, 62, 67},
                     {45, 57, 60, 64, 67},
                     {45, 57, 60, 64, 67},
                     {41, 57, 60, 65, 69},
                     {40, 56, 59, 64, 68}},
                    {0, -1, 1, -1, 2, -1, 3, -1},
                    0.95,
                    true};

/// The last seconds before a start: ten equal tones, then the one that lets everybody go.
Bytes CountDown(int second) {
  Track track(second ? 0.6 : 1.5);
  if (second)
    track.Note(bell, 0, 0.08, second <= 3 ? 81 : 76, 0.5);
  else
    for (int pitch : {76, 81, 85, 88}) track.Note(bell, 0, 0.5, pitch, 0.4);
  return track.Encode();
}

/// A lap or a part of the route is over: two notes upwards, soft enough for every few minutes.
Bytes Lap() {
  Track track(1.2);
  track.Note(bell, 0, 0.1, 76, 0.3);
  track.Note(bell, 0.14, 0.4, 83, 0.3);
  return track.Encode();
}

}  // namespace

std::vector<ArtPiece> AllSounds() {
  std::vector<ArtPiece> sounds{{"home-bgm", "1", [] { return home.Play(); }},
                               {"freeride-riding-bgm", "1", [] { return freeRide.Play(); }},
                               {"Comp-riding-bgm", "1", [] { return race.Play(); }},
                               {"erg-riding-bgm", "1", [] { return workout.Play(); }},
                               {"ride-lap", "1", &Lap}};
  for (int second = 0; second <= 10; ++second)
    sounds.push_back({fmt::format("competition-countdown-{:02}", second), "1", [second] { return CountDown(second); }});
  return sounds;
}

}  // namespace vorlix
