#include "app/avatar/SavedDesigns.h"

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/DesignTables.h"
#include "app/core/resources/Folders.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

/// What the editor's tables tell about names and colours.
struct Tables {
  NBaseSC<EnumTypeDT> names{"EnumTypeDT"};
  NBaseSC<AvatarClassDT> things{"AvatarClassDT"};
  NBaseSC<AvaterPartDT> variants{"AvaterPartDT"};
  NBaseSC<AvatarRaceDT> skins{"AvaterRaceDT"};
  Tables() {
    const auto read = [](auto& table, const char* name) {
      table.f_SetData(ReadFile(PackagedFolder() / "AvatarDesign" / name).value_or(""));
    };
    read(names, "EnumType.txt"), read(things, "AvatarClass.txt");
    read(variants, "AvaterPart.txt"), read(skins, "AvatarRace.txt");
  }
};
static std::optional<Tables> tables;
static const ResetByNewApp reset([] { tables.reset(); });
static const Tables& GetTables() { return tables ? *tables : tables.emplace(); }

static std::string NameOf(GameEM::EM_EnumType kind, int value) {
  auto* row = GetTables().names.First([&](auto& one) { return one.iType == int(kind) && one.iData == value; });
  return row ? row->szEnumName : "";
}

/// The numbers of a file; none when it doesn't hold so many.
static std::vector<int> Read(int gender, int race, std::string_view what, size_t count) {
  const Bytes bytes = DesignFiles::Read(
      DesignFiles::NameFor(NameOf(GameEM::EM_EnumType::Gender, gender), NameOf(GameEM::EM_EnumType::Race, race), what));
  if (bytes.size() < count * 4) return {};
  ReadBuf from;
  from.f_Save(bytes, int(bytes.size()));
  std::vector<int> numbers(count);
  for (int& number : numbers) number = from.f_ReadInt();
  return numbers;
}

std::map<GameEM::EM_Deformer, float> SavedDesigns::BodyOf(int gender, int race) {
  constexpr float Middle = 50;
  const auto& sliders = GameEM::Sliders();
  const auto saved = Read(gender, race, "Race", sliders.size());
  std::map<GameEM::EM_Deformer, float> body;
  for (size_t i = 0; i < sliders.size(); ++i)
    body[sliders[i]] = saved.empty() ? Middle : float(std::clamp(saved[i], 0, 100));
  return body;
}

const AvaterPartDT* SavedDesigns::VariantOf(int id, int gender) {
  const auto& [names, things, variants, skins] = GetTables();
  const auto* thing = things.First([&](auto& one) { return one.iId == id; });
  if (!thing) return nullptr;
  return variants.First([&](auto& one) {
    return (one.iGender == 0 || one.iGender == gender) && std::ranges::count(thing->iAvatarArray, one.iId) > 0;
  });
}

SavedDesigns::Paint SavedDesigns::PaintOf(int gender, int race) {
  using enum GameEM::EM_RolePart;
  auto chosen = ClothesOf(gender, race);
  Paint paint;
  if (const auto* colour = VariantOf(chosen[int(hair_color)], gender)) paint.hair = colour->szHightHue;
  const int skinNumber = chosen[int(skin)];
  const auto* row = GetTables().skins.First([&](auto& one) { return one.iGender == gender && one.iRace == race; });
  if (row && skinNumber > 0) paint.skin = row->GetSkin(skinNumber, 1).hue;
  return paint;
}

std::map<int, int> SavedDesigns::ClothesOf(int gender, int race) {
  const auto& slots = DesignFiles::DressSlots();
  const auto saved = Read(gender, race, "Avatar", slots.size());
  std::map<int, int> clothes;
  for (size_t i = 0; i < saved.size(); ++i)
    if (saved[i] > 0) clothes[int(slots[i])] = saved[i];
  constexpr int Bike = int(GameEM::EM_RolePart::bike);
  if (clothes.contains(Bike)) std::erase_if(clothes, [](auto& one) { return one.first > Bike; });
  return clothes;
}

}  // namespace vorlix
