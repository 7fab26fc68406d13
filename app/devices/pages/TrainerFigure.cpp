#include "app/devices/pages/TrainerFigure.h"

namespace vorlix {

void TrainerFigure::OnCreated() {
  constexpr Colour shell{0.20f, 0.24f, 0.29f}, cover{0.32f, 0.37f, 0.43f}, steel{0.74f, 0.77f, 0.80f};
  constexpr Colour foot{0.13f, 0.15f, 0.18f}, light{0.12f, 0.83f, 0.90f};
  constexpr float High = 0.30f;  // the flywheel's middle
  MeshBuilder body;
  const auto disc = [&](Colour colour, float from, float to, Vec2 middle, float radius, int sides = 48) {
    body.Paint(colour).Tube({from, middle.x, middle.y}, {to, middle.x, middle.y}, radius, sides);
  };
  disc(shell, -0.02f, 0.10f, {High, 0}, 0.22f);
  disc(light, 0.10f, 0.104f, {High, 0}, 0.185f);
  disc(cover, 0.10f, 0.115f, {High, 0}, 0.175f);
  disc(shell, 0.115f, 0.125f, {High, 0}, 0.06f);

  // The bicycle's chain runs on these.
  constexpr Vec2 Axle{High + 0.07f, 0.06f};
  disc(shell, -0.05f, -0.02f, Axle, 0.06f);
  for (int i = 0; i < 9; ++i)
    disc(i % 2 ? foot : steel, -0.055f - 0.008f * float(i), -0.05f - 0.008f * float(i), Axle,
         0.066f - 0.0045f * float(i), 28);
  disc(steel, -0.17f, -0.05f, Axle, 0.012f, 12);

  for (float side : {-1.f, 1.f}) {
    const Vec3 end{side * 0.30f, 0.035f, -0.16f};
    body.Paint(cover).Tube({side * 0.02f + 0.03f, 0.13f, -0.06f}, end, 0.026f, 12);
    body.Paint(foot).At({end.x, 0.02f, end.z}).Box({0.09f, 0.04f, 0.12f}).At(Mat4(1));
  }
  body.Paint(cover).Tube({0.04f, 0.12f, 0.04f}, {0.04f, 0.035f, 0.30f}, 0.03f, 12);
  body.Paint(foot).At({0.04f, 0.02f, 0.30f}).Box({0.20f, 0.04f, 0.08f});
  Body = body.Finish();
}

void TrainerFigure::Describe(Description<TrainerFigure>& type) { type.Base<Model>(); }
static const Registered<TrainerFigure> registered;

}  // namespace vorlix
