#include "tools/art/Riders.h"

#include "engine/render/World3D.h"
#include "tools/art/Clothes.h"

namespace vorlix {

// ---- Templates

TemplateWriter& TemplateWriter::Open(const std::string& name, const std::string& attributes) {
  m_text +=
      fmt::format("{:{}}<Object name=\"{}\"{}{}>\n", "", m_depth * 2, name, attributes.empty() ? "" : " ", attributes);
  ++m_depth;
  return *this;
}
TemplateWriter& TemplateWriter::Open(const std::string& name, Vec3 place, Vec3 turn, const std::string& attributes) {
  return Open(name, fmt::format("position=\"{:.5f} {:.5f} {:.5f}\" rotation=\"{:.4f} {:.4f} {:.4f}\"{}{}", place.x,
                                place.y, place.z, turn.x, turn.y, turn.z, attributes.empty() ? "" : " ", attributes));
}
TemplateWriter& TemplateWriter::Close() {
  --m_depth;
  m_text += fmt::format("{:{}}</Object>\n", "", m_depth * 2);
  return *this;
}
std::string TemplateWriter::Finish() {
  while (m_depth > 0) Close();
  return std::move(m_text);
}

namespace {

using namespace Figures;

// ---- The skeleton

void OpenBone(TemplateWriter& to, const std::string& name, const Mat4& place, const Mat4& above) {
  const Mat4 own = glm::inverse(above) * place;
  to.Open(name, Vec3(own[3]), ToEuler(glm::normalize(glm::quat_cast(glm::mat3(own)))));
}

/// Crown and sole, which tell how tall somebody is.
void AddMark(TemplateWriter& to, const char* name, Vec3 at, const Mat4& bone) {
  to.Open(name, Vec3(glm::inverse(bone) * Vec4(at, 1))).Close();
}

void WriteSkeleton(TemplateWriter& to, const std::vector<Bone>& bones, int parent, const Mat4& above,
                   const Build& build) {
  constexpr float Crown = 1.767f;
  for (size_t i = 0; i < bones.size(); ++i) {
    if (bones[i].parent != parent) continue;
    OpenBone(to, bones[i].name, bones[i].place, above);
    const Mat4& place = bones[i].place;
    if (int(i) == HEAD) AddMark(to, "TopPos", {0, Crown * build.scale, place[3].z}, place);
    if (int(i) == Of(BOTH[0], FOOT)) AddMark(to, "DownPos", {place[3].x, 0, place[3].z}, place);
    WriteSkeleton(to, bones, int(i), place, build);
    to.Close();
  }
}

/// In the order of the human bones.
std::string SkeletonPaths(const std::vector<Bone>& bones, const std::string& root) {
  std::string paths;
  const auto add = [&](int bone) {
    std::string path;
    for (; bone >= 0; bone = bones[size_t(bone)].parent) path = "/" + bones[size_t(bone)].name + path;
    paths += (paths.empty() ? "" : "|") + root + path;
  };
  for (int bone : {PELVIS, SPINE, CHEST, HEAD}) add(bone);
  for (float side : BOTH)
    for (int bone : {SHOULDER, UPPER_ARM, FOREARM, HAND, THIGH, CALF, FOOT}) add(Of(side, bone));
  return paths;
}

// ---- Bodies with all that they wear

using Adder = void (*)(Modeller&, const Build&);
template <Adder... Add>
PartShape Made(const Build& build) {
  Modeller model;
  (Add(model, build), ...);
  return Finish(model, build);
}

struct BodyPart {
  const char *name, *coveredBy;
  PartShape (*make)(const Build&);
};
constexpr BodyPart BODY[] = {{"head", "", &Head},
                             {"arm", "", &Made<AddArms>},
                             {"leg", "", &Made<AddLegs>},
                             {"palm", "", &Made<AddHands>},
                             {"foot", "shoes", &Feet},
                             {"hair", "", &Hair},
                             {"trunk", "jersey cosplay", &Trunk},
                             {"underwear", "shorts cosplay", &Underwear}};

const std::string HAIR = " hue=\"#291a12\"";  // until somebody chooses another colour

std::string Part(const std::string& shape, const std::string& coveredBy = "") {
  return fmt::format("component=\"SkinnedPart\" shape=\"{}\"{}", shape,
                     coveredBy.empty() ? "" : " coveredBy=\"" + coveredBy + "\"");
}

ModelPiece ThingToWear(const Garment& garment, const Build& build) {
  const std::string name = std::string(garment.name) + build.ending;
  TemplateWriter xml;
  xml.Open(name).Open("oModel").Open("Hips");
  // Its bones hang flat: only their names and places count.
  for (auto& bone : Skeleton(build)) OpenBone(xml, bone.name, bone.place, Mat4(1)), xml.Close();
  xml.Close().Open("Mesh").Add(garment.slot, Part(name));
  return {name, xml.Finish(), {{name, [&garment, &build] { return garment.make(build); }}}};
}

/// Hangs on the back as it is, without bending.
ModelPiece ThingOnBack(const Build& build) {
  const std::string name = std::string("eqpt_backpack") + build.ending;
  const Bone chest = Skeleton(build)[CHEST];
  TemplateWriter xml;
  xml.Open(name).Open("oModel").Open("Hips");
  OpenBone(xml, chest.name, chest.place, Mat4(1));
  xml.Close().Close().Open("Mesh").Add("accessory", "component=\"PlainPart\" shape=\"" + name + "\"");
  return {name, xml.Finish(), {{name, [&build] { return Backpack(build); }}}};
}

ModelPiece Cyclist(const Build& build) {
  const std::string name = build.isMale ? "char_Male" : "char_Female";
  const auto bones = Skeleton(build);
  const std::string root = "oModel/Hips/dummy_all/Bip01";
  ModelPiece piece{name, "", {}};
  TemplateWriter xml;
  xml.Open(name,
           fmt::format("component=\"Animator FullBodyIK DressedFigure DressBikeRider\" skeleton=\"{}\" m_gender=\"{}\"",
                       SkeletonPaths(bones, root), build.isMale ? 1 : 2));
  xml.Add("Video_shadow", "active=\"false\" component=\"Model\"");
  xml.Open("pet", Vec3(0.64f, 0, 0.2f)).Close();
  xml.Open("oModel").Open("Hips").Open("dummy_all").Open("Bip01", Vec3(bones[PELVIS].place[3]));
  WriteSkeleton(xml, bones, -1, PlaceAt(Vec3(bones[PELVIS].place[3])), build);
  xml.Close();
  WriteBicycle(xml, BICYCLE_SIZES[build.isMale ? 0 : 1], [](const std::string& bone) {
    return bone.starts_with("dummy_front_Light") || bone == "Seat" || bone.find("Handle") != bone.npos ? "-" : "";
  });
  xml.Close().Close().Open("Mesh");
  for (auto& part : BODY) {
    const std::string shape = std::string("body_") + part.name + build.ending;
    xml.Add(part.name, Part(shape, part.coveredBy) + (part.make == &Hair ? HAIR : ""));
    piece.shapes.push_back({shape, [&part, &build] { return part.make(build); }});
  }
  if (!build.isMale) {
    xml.Add("ponytail", Part("body_ponytail", "cosplay") + HAIR);
    piece.shapes.push_back({"body_ponytail", [&build] { return Ponytail(build); }});
  }
  piece.xml = xml.Finish();
  return piece;
}

/// All that a runner may wear is there from the start, hidden.
ModelPiece Runner(const Build& build, const char* detail) {
  const std::string name = fmt::format("char_02_001_g{}_{}", build.isMale ? 1 : 2, detail), ending = build.ending;
  const auto bones = Skeleton(build);
  constexpr const char* SKINS[] = {"#e8ae8a", "#cc8e68", "#865a42"};
  ModelPiece piece{name, "", {}};
  TemplateWriter xml;
  xml.Open(name, fmt::format("component=\"Animator DressedFigure DressRunner\" skeleton=\"{}\"",
                             SkeletonPaths(bones, "oModel/Hips/Bip01")));
  xml.Open("oModel").Open("Hips").Open("Bip01", Vec3(bones[PELVIS].place[3]));
  WriteSkeleton(xml, bones, -1, PlaceAt(Vec3(bones[PELVIS].place[3])), build);
  xml.Close().Close().Close();
  const auto add = [&](const std::string& child, const std::string& shape, const std::string& more,
                       std::function<PartShape()> make) {
    xml.Add(child, Part(shape) + more);
    const bool isKnown =
        std::any_of(piece.shapes.begin(), piece.shapes.end(), [&](auto& one) { return one.name == shape; });
    if (!isKnown) piece.shapes.push_back({shape, std::move(make)});
  };
  const std::string hidden = " active=\"false\"";
  for (int race = 1; race <= 3; ++race)
    add(fmt::format("head_{}", race), "body_head" + ending, fmt::format(" hue=\"{}\"{}", SKINS[race - 1], hidden),
        [&build] { return Head(build); });
  add("body_1", "run_body" + ending, "", [&build] { return Made<AddLegs, AddArms, AddHands>(build); });
  add("hair_1", "body_hair" + ending, HAIR, [&build] { return Hair(build); });
  if (!build.isMale) add("ponytail_1", "body_ponytail", HAIR, [&build] { return Ponytail(build); });
  for (auto& garment : AllGarments()) {
    const std::string kind = garment.slot;
    if (kind == "helmet" || kind == "cosplay") continue;
    // The first of a kind is worn until the runner chooses; glasses and gloves only then.
    static const std::map<std::string, std::string> USUAL{
        {"jersey", "#2686df"}, {"shorts", "#181c24"}, {"shoes", "#f2f4f8"}, {"socks", "#f2f4f8"}};
    const std::string design = std::string(garment.name).substr(5);
    const auto usual = USUAL.find(design);
    add(design == kind ? kind + "_1" : design, garment.name + ending,
        usual != USUAL.end() ? " hue=\"" + usual->second + "\"" : hidden,
        [&garment, &build] { return garment.make(build); });
  }
  piece.xml = xml.Finish();
  return piece;
}

}  // namespace

std::vector<ModelPiece> AllFigures() {
  std::vector<ModelPiece> pieces;
  for (auto* build : {&MAN, &WOMAN}) {
    pieces.push_back(Cyclist(*build));
    for (auto* detail : {"h", "l"}) pieces.push_back(Runner(*build, detail));
    for (auto& garment : AllGarments()) pieces.push_back(ThingToWear(garment, *build));
    pieces.push_back(ThingOnBack(*build));
  }
  for (auto& pet : AllPets()) pieces.push_back(pet);
  return pieces;
}

}  // namespace vorlix
