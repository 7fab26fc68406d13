// The people and bicycles of rides and pages: models of both genders, and the things that they wear and ride.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/avatar/figure/PartShape.h"

namespace vorlix {

/// A template of objects with the shapes that it shows.
struct ModelPiece {
  struct Shape {
    std::string name;
    std::function<PartShape()> make;  // any thread may call it
  };
  std::string name, xml;
  std::vector<Shape> shapes;
};

std::vector<ModelPiece> AllFigures();
std::vector<ModelPiece> AllBicycles();
std::vector<ModelPiece> AllPets();

/// Objects of a template, one in another.
class TemplateWriter {
 public:
  TemplateWriter& Open(const std::string& name, const std::string& attributes = "");
  /// At a place as seen from the one above; `turn` in degrees.
  TemplateWriter& Open(const std::string& name, Vec3 place, Vec3 turn = {0, 0, 0}, const std::string& attributes = "");
  TemplateWriter& Close();
  TemplateWriter& Add(const std::string& name, const std::string& attributes = "") {
    return Open(name, attributes).Close();
  }
  std::string Finish();

 private:
  std::string m_text;
  int m_depth = 0;
};

/// How large a bicycle is: the usual one, and a smaller one for smaller riders.
struct BicycleSize {
  const char* ending;
  float saddleLower, barLower, barNearer;
};
constexpr BicycleSize BICYCLE_SIZES[] = {{"", 0, 0, 0}, {"_s", 0.058f, 0.022f, 0.028f}};

/// The bicycle's bones. `meshes` tells what each one holds: a shape by its name, perhaps with a colour behind a blank,
/// "" for a part that waits for its shape, "-" for nothing.
void WriteBicycle(TemplateWriter& to, const BicycleSize& size,
                  const std::function<std::string(const std::string& bone)>& meshes);

}  // namespace vorlix
