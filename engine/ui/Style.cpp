#include "engine/ui/Style.h"

#include <map>
#include <pugixml.hpp>

#include "engine/assets/Template.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

/// What pages look like: dark and calm, with one colour that says "here". A look is what `style="title"` in templates
/// stands for.
constexpr std::string_view SHEET = R"(
<style>
  <colour name="background" value="#0b1016"/>
  <colour name="surface" value="#141b24"/>
  <colour name="raised" value="#1e2833"/>
  <colour name="line" value="#33404e"/>
  <colour name="text" value="#f3f6f8"/>
  <colour name="muted" value="#9dabb9"/>
  <colour name="accent" value="#1fd3e6"/>
  <colour name="on-accent" value="#04222a"/>
  <colour name="good" value="#4cd98a"/>
  <colour name="warning" value="#ffb03a"/>
  <colour name="bad" value="#ff5d5d"/>
  <colour name="shade" value="#05080cb3"/>
  <colour name="below-zones" value="#1cb9ff"/>
  <colour name="zone1" value="#63c0ed"/>
  <colour name="zone2" value="#0c7fea"/>
  <colour name="zone3" value="#35ac01"/>
  <colour name="zone4" value="#fea100"/>
  <colour name="zone5" value="#fe5400"/>
  <colour name="zone6" value="#ff0000"/>
  <colour name="zone7" value="#a800ff"/>
  <colour name="free" value="#9dd4ed"/>
  <colour name="white" value="#ffffff"/>
  <colour name="black" value="#000000"/>
  <colour name="clear" value="#ffffff00"/>

  <look name="display" fontSize="96" font="Inter SemiBold" colour="text"/>
  <look name="title" fontSize="52" font="Inter SemiBold" colour="text"/>
  <look name="figure" fontSize="44" font="Inter SemiBold Tabular" colour="text"/>
  <look name="heading" fontSize="38" font="Inter SemiBold" colour="text"/>
  <look name="body" fontSize="30" colour="text"/>
  <look name="label" fontSize="28" colour="muted"/>
  <look name="number" fontSize="64" font="Inter SemiBold" colour="text"/>
  <look name="caption" fontSize="30" font="Inter SemiBold" colour="text" align="middle centre"/>
  <look name="main-caption" fontSize="30" font="Inter SemiBold" colour="on-accent" align="middle centre"/>

  <look name="page" colour="background"/>
  <look name="card" colour="surface" radius="28"/>
  <look name="dialog" colour="surface" radius="36" shadow="60"/>
  <look name="button" colour="raised" radius="100"/>
  <look name="main-button" colour="accent" radius="100" main="true"/>
  <look name="plain-button" colour="clear" radius="20"/>
  <look name="row" colour="raised" radius="20"/>
  <look name="field" colour="background" radius="20" edge="2" edgeColour="line"/>
  <look name="divider" colour="line"/>
  <look name="switch" colour="clear" switch="true"/>
</style>)";

struct Sheet {
  std::map<std::string, Colour, std::less<>> colours;
  std::map<std::string, std::vector<std::pair<std::string, std::string>>, std::less<>> looks;

  Sheet() {
    pugi::xml_document document;
    document.load_buffer(SHEET.data(), SHEET.size());
    for (auto colour : document.document_element().children("colour"))
      ParseColour(colour.attribute("value").value(), colours[colour.attribute("name").value()]);
    for (auto node : document.document_element().children("look")) {
      auto& look = looks[node.attribute("name").value()];
      for (auto attribute : node.attributes())
        if (attribute.name() != std::string_view("name")) look.emplace_back(attribute.name(), attribute.value());
    }
  }
};

Sheet& TheSheet() {
  static Sheet sheet;
  return sheet;
}

void ApplyLook(Object& object, std::string_view name) {
  auto look = TheSheet().looks.find(name);
  if (look == TheSheet().looks.end()) throw std::runtime_error("the style has no look " + std::string(name));
  for (auto& [fieldName, value] : look->second) {
    bool isKnown = false;
    for (auto* component : object.GetComponents())
      if (auto* field = isKnown ? nullptr : component->GetClass().FindField(fieldName)) {
        field->type->read(*ReadFrom(Value(value)), field->In(Whole(component)));
        isKnown = true;
      }
    if (!isKnown)
      throw std::runtime_error(object.GetName() + " has nothing for " + fieldName + " of " + std::string(name));
  }
}

const bool styleIsKnown = (Template::AddAttribute("style", &ApplyLook), true);

// ---- Sprites

std::function<Sprite(std::string_view)> lookup;
std::map<std::string, Sprite, std::less<>> made;

/// How much of a pixel a ring covers; without a width it's a disc.
float Coverage(Vec2 fromCentre, float radius, float width) {
  const float distance = glm::length(fromCentre);
  const float outside = std::clamp(radius - distance + 0.5f, 0.f, 1.f);
  return width > 0 ? std::min(outside, std::clamp(distance - (radius - width) + 0.5f, 0.f, 1.f)) : outside;
}

Sprite MakeRound(std::string_view name, int radius, float width, Colour colour, bool isSliced) {
  const int size = radius * 2;
  Bitmap pixels(size, size, {0, 0, 0, 0});
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      Colour pixel = colour;
      pixel.a *= Coverage(Vec2(x, y) + 0.5f - float(radius), float(radius), width);
      pixels.Set(x, y, pixel);
    }
  const float border = isSliced ? float(radius) - 1 : 0;
  Sprite sprite(std::make_shared<Texture>(std::move(pixels), TextureOptions{.Mipmaps = !isSliced}),
                {border, border, border, border});
  sprite.Name = name;
  return sprite;
}

Sprite MakeUsual(std::string_view name) {
  const Colour white{1, 1, 1, 1};
  if (name == "panel") return MakeRound(name, 28, 0, white, true);
  if (name == "button") return MakeRound(name, 20, 0, white, true);
  if (name == "pill") return MakeRound(name, 40, 0, white, true);
  if (name == "circle") return MakeRound(name, 128, 0, white, false);
  if (name == "ring") return MakeRound(name, 128, 20, white, false);
  return MakeRound(name, 16, 0, TheSheet().colours.find("line")->second, true);
}

/// Sprites and textures that scripts hold by name, as long as somebody else keeps the texture.
struct Passed {
  std::weak_ptr<Texture> texture;
  Sprite sprite;  // without its texture
};
std::map<std::string, Passed, std::less<>> passed;
int passedCount = 0;

}  // namespace

Colour Style::GetColour(std::string_view name) {
  auto found = TheSheet().colours.find(name);
  if (found == TheSheet().colours.end()) throw std::runtime_error("no colour: " + std::string(name));
  return found->second;
}

void Sprites::SetLookup(std::function<Sprite(std::string_view)> newLookup) { lookup = std::move(newLookup); }

Sprite Sprites::Find(std::string_view name) {
  if (name.empty()) return {};
  if (auto found = passed.find(name); found != passed.end())
    if (auto texture = found->second.texture.lock()) {
      Sprite sprite = found->second.sprite;
      sprite.Picture = texture;
      return sprite;
    }
  if (lookup)
    if (auto found = lookup(name)) return found;
  auto& sprite = made[std::string(name)];
  if (!sprite) sprite = MakeUsual(name);
  return sprite;
}

std::string Sprites::NameOf(const Sprite& sprite) {
  if (!sprite) return {};
  if (!sprite.Name.empty() && Find(sprite.Name) == sprite) return sprite.Name;
  for (auto& [name, one] : passed)
    if (one.texture.lock() == sprite.Picture && one.sprite.Area == sprite.Area) return name;
  std::erase_if(passed, [](auto& one) { return one.second.texture.expired(); });
  Passed entry{sprite.Picture, sprite};
  entry.sprite.Picture = nullptr;
  const std::string name = "made while running " + std::to_string(++passedCount);
  entry.sprite.Name = name;
  passed[name] = entry;
  return name;
}

// ---- As values

void Codec<StyleColour>::Read(Reader& from, StyleColour& value) {
  const std::string text = from.ToText();
  const size_t blank = std::min(text.find(' '), text.size());
  const auto& colours = TheSheet().colours;
  // Names come first: "bad" would do as a number too.
  if (!colours.contains(std::string_view(text).substr(0, blank)) && ParseColour(text, value)) return;
  value = Style::GetColour(text.substr(0, blank));
  if (blank < text.size()) value.a *= std::strtof(text.c_str() + blank, nullptr);
}
void Codec<Sprite>::Read(Reader& from, Sprite& value) { value = Sprites::Find(from.ToText()); }
void Codec<Sprite>::Write(Writer& to, const Sprite& value) { to.Text(Sprites::NameOf(value)); }
void Codec<TexturePtr>::Read(Reader& from, TexturePtr& value) { value = Sprites::Find(from.ToText()).Picture; }
void Codec<TexturePtr>::Write(Writer& to, const TexturePtr& value) { to.Text(Sprites::NameOf(Sprite(value))); }

static std::function<MaterialPtr(const std::string&)> materialLookup;
void Materials::SetLookup(std::function<MaterialPtr(const std::string&)> lookup) { materialLookup = std::move(lookup); }
void Codec<MaterialPtr>::Read(Reader& from, MaterialPtr& value) {
  value = materialLookup ? materialLookup(from.ToText()) : nullptr;
}

}  // namespace vorlix
