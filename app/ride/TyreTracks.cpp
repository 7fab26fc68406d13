#include "app/ride/TyreTracks.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/WorldLook.h"

namespace vorlix {

static const bool isTrackKnown = [] {
  // A little nearer to the eye than the road that it lies on.
  Shaders::Register("World/track", R"(
vec4 Paint() {
  vec3 grit = Grain((position.xz + origin.xz) * 0.8);
  float inside = smoothstep(0.0, 0.35, 0.5 - abs(uv.x - 0.5)) * (0.35 + grit.x * 0.8);
  isBare = 0.0;
  return vec4(vec3(0.05, 0.04, 0.03), 1) * (0.5 * inside * (1.0 - air.a));
}
)",
                    "void Place() { position += (eye - position) * 0.012; }");
  return true;
}();

void TyreTracks::Follow(Vec3 place, bool isSoft) {
  static Ref<TyreTracks> tracks;
  if (VorlixQualitySetProcess::Quality < 1 || (!tracks && !isSoft)) return;
  if (!tracks) tracks = Object::Make("TyreTracks").Add<TyreTracks>();
  tracks->Leave(place, isSoft);
}

void TyreTracks::OnCreated() {
  constexpr int Pieces = 300;
  constexpr float HalfWidth = 0.035f;
  static const MeshPtr piece =
      MeshBuilder().Quad({-HalfWidth, 0, 0}, {-HalfWidth, 0, 1}, {HalfWidth, 0, 1}, {HalfWidth, 0, 0}).Finish();
  auto paint = std::make_shared<Material>("World/track");
  paint->SetKeyword("TRANSPARENT_ON"), paint->SetKeyword("TWO_SIDED_ON");
  Object& shape = Object::Make("Piece", &GetObject());
  ShowModel(shape, piece, {paint});
  shape.SetActive(false);
  Object& pieces = Object::Make("Pieces", &GetObject());
  pieces.Add<OriginShifter>();
  m_pieces = pieces.Add<M_GPU_Tool>();
  m_pieces->temp = shape;
  m_pieces->Init(Pieces);
}

void TyreTracks::Leave(Vec3 place, bool isSoft) {
  constexpr float Length = 1.2f, Jump = 10;  // metres
  if (!isSoft) return m_last.reset();
  const float gone = m_last ? glm::distance(*m_last, place) : 0;
  if (m_last && gone < Length) return;
  if (m_last && gone < Jump) m_pieces->SetData(*m_last, LookRotation(place - *m_last), {1, 1, gone});
  m_last = place;
}

static const Registered<TyreTracks> registered;

}  // namespace vorlix
