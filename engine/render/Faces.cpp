#include "engine/render/Faces.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include FT_OUTLINE_H

#include <deque>

#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

struct Face {
  std::string file;
  int index = 0;
  FT_Face drawing = nullptr;
  hb_font_t* shaping = nullptr;
  float unitsPerEm = 1000;
};

struct Weight {
  std::string_view word;
  int value;
};
constexpr Weight WEIGHTS[] = {{"Thin", FC_WEIGHT_THIN},           {"Light", FC_WEIGHT_LIGHT},
                              {"Regular", FC_WEIGHT_REGULAR},     {"Medium", FC_WEIGHT_MEDIUM},
                              {"SemiBold", FC_WEIGHT_DEMIBOLD},   {"Bold", FC_WEIGHT_BOLD},
                              {"ExtraBold", FC_WEIGHT_EXTRABOLD}, {"Black", FC_WEIGHT_BLACK}};

/// What `Font::Get` was asked for, taken apart.
struct Request {
  std::string family;
  int weight = FC_WEIGHT_REGULAR;
  bool tabular = false;
};

struct FontData {
  Request request;
  std::unordered_map<char32_t, int> faces;  // where a character was found
};

struct WordKey {
  const Font* font;
  std::u16string word;
};
struct WordView {
  const Font* font;
  std::u16string_view word;
};
struct WordHash {
  using is_transparent = void;
  template <class K>
  size_t operator()(const K& key) const {
    return std::hash<std::u16string_view>()(key.word) ^ (reinterpret_cast<size_t>(key.font) >> 4);
  }
};
struct WordEqual {
  using is_transparent = void;
  template <class A, class B>
  bool operator()(const A& a, const B& b) const {
    return a.font == b.font && std::u16string_view(a.word) == std::u16string_view(b.word);
  }
};

/// Everything that was opened. It stays until the process ends: fonts are few and every page needs them.
struct Shelf {
  FT_Library library = nullptr;
  std::vector<Face> faces;
  std::map<std::string, Font*, std::less<>> fonts;
  std::unordered_map<const Font*, FontData> data;
  std::unordered_map<WordKey, ShapedWord, WordHash, WordEqual> words;
  std::string language = "zh-tw";
  hb_buffer_t* buffer = nullptr;

  Shelf() {
    FT_Init_FreeType(&library);
    FcInit();
    std::atexit(FcFini);
    buffer = hb_buffer_create();
  }
};

Shelf& TheShelf() {
  static Shelf* shelf = new Shelf;
  return *shelf;
}

Request TakeApart(std::string_view name) {
  Request request;
  std::vector<std::string> words = Split(name.empty() ? "Inter" : name, " ");
  while (words.size() > 1) {
    auto* weight =
        std::find_if(std::begin(WEIGHTS), std::end(WEIGHTS), [&](auto& w) { return w.word == words.back(); });
    if (weight != std::end(WEIGHTS))
      request.weight = weight->value;
    else if (words.back() == "Tabular")
      request.tabular = true;
    else
      break;
    words.pop_back();
  }
  request.family = Join(words, " ");
  if (request.family == "System") request.family = "sans-serif";
  return request;
}

int OpenFace(const std::string& file, int index) {
  Shelf& shelf = TheShelf();
  for (size_t i = 0; i < shelf.faces.size(); ++i)
    if (shelf.faces[i].file == file && shelf.faces[i].index == index) return int(i);

  Face face{file, index};
  if (FT_New_Face(shelf.library, file.c_str(), index, &face.drawing) || !FT_IS_SCALABLE(face.drawing)) {
    if (face.drawing) FT_Done_Face(face.drawing);
    return -1;
  }
  hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
  hb_face_t* data = hb_face_create(blob, unsigned(index));
  face.shaping = hb_font_create(data);
  hb_ot_font_set_funcs(face.shaping);
  face.unitsPerEm = float(hb_face_get_upem(data));
  hb_face_destroy(data);
  hb_blob_destroy(blob);
  shelf.faces.push_back(face);
  return int(shelf.faces.size()) - 1;
}

/// The best font file for a family and weight that has the character, or -1.
int FindFace(const std::string& family, int weight, char32_t character, const std::string& language) {
  FcPattern* pattern = FcPatternCreate();
  FcPatternAddString(pattern, FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
  FcPatternAddInteger(pattern, FC_WEIGHT, weight);
  FcPatternAddBool(pattern, FC_SCALABLE, FcTrue);
  FcPatternAddBool(pattern, FC_COLOR, FcFalse);
  if (!language.empty()) FcPatternAddString(pattern, FC_LANG, reinterpret_cast<const FcChar8*>(language.c_str()));
  FcCharSet* wanted = FcCharSetCreate();
  if (character) FcCharSetAddChar(wanted, character), FcPatternAddCharSet(pattern, FC_CHARSET, wanted);
  FcConfigSubstitute(nullptr, pattern, FcMatchPattern);
  FcDefaultSubstitute(pattern);

  int found = -1;
  FcResult result;
  if (FcPattern* match = FcFontMatch(nullptr, pattern, &result)) {
    FcChar8* file = nullptr;
    FcCharSet* has = nullptr;
    int index = 0;
    FcPatternGetInteger(match, FC_INDEX, 0, &index);
    FcPatternGetCharSet(match, FC_CHARSET, 0, &has);
    bool complete = !character || (has && FcCharSetHasChar(has, character));
    if (complete && FcPatternGetString(match, FC_FILE, 0, &file) == FcResultMatch)
      found = OpenFace(reinterpret_cast<const char*>(file), index & 0xffff);
    FcPatternDestroy(match);
  }
  FcCharSetDestroy(wanted);
  FcPatternDestroy(pattern);
  return found;
}

bool HasCharacter(int face, char32_t character) {
  hb_codepoint_t glyph;
  return face >= 0 && hb_font_get_nominal_glyph(TheShelf().faces[size_t(face)].shaping, character, &glyph);
}

/// Characters that follow the font of those before them.
bool JoinsOn(char32_t c) { return (c >= 0x300 && c < 0x370) || c == 0x200d || (c >= 0xfe00 && c <= 0xfe0f); }

void ShapeRun(std::u16string_view word, size_t start, size_t end, int faceNumber, bool tabular, ShapedWord& result) {
  Shelf& shelf = TheShelf();
  const Face& face = shelf.faces[size_t(faceNumber)];
  hb_buffer_clear_contents(shelf.buffer);
  hb_buffer_add_utf16(shelf.buffer, reinterpret_cast<const uint16_t*>(word.data()), int(word.size()), unsigned(start),
                      int(end - start));
  hb_buffer_guess_segment_properties(shelf.buffer);
  hb_buffer_set_language(shelf.buffer, hb_language_from_string(shelf.language.c_str(), -1));
  const hb_feature_t tabularDigits{HB_TAG('t', 'n', 'u', 'm'), 1, 0, unsigned(-1)};
  hb_shape(face.shaping, shelf.buffer, &tabularDigits, tabular ? 1 : 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(shelf.buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(shelf.buffer, &count);
  const float scale = 1 / face.unitsPerEm;
  for (unsigned i = 0; i < count; ++i) {
    result.Glyphs.push_back({int(infos[i].cluster), faceNumber, infos[i].codepoint,
                             result.Width + float(places[i].x_offset) * scale, float(places[i].y_offset) * scale});
    result.Advances[infos[i].cluster] += float(places[i].x_advance) * scale;
    result.Width += float(places[i].x_advance) * scale;
  }
}

/// A glyph that stands for several characters gives each its share, so that a cursor can stand between them.
void ShareLigatures(std::u16string_view word, ShapedWord& result) {
  std::vector<bool> begins(word.size() + 1, false);
  for (const ShapedWord::Glyph& glyph : result.Glyphs) begins[size_t(glyph.Unit)] = true;
  begins[word.size()] = true;
  for (size_t i = 0; i < word.size();) {
    size_t end = i + 1;
    int characters = 1;
    for (; !begins[end]; ++end)
      if ((word[end] & 0xfc00) != 0xdc00 && !JoinsOn(word[end])) ++characters;
    if (characters > 1) {
      const float share = result.Advances[i] / float(characters);
      for (size_t k = i; k < end; ++k)
        result.Advances[k] = (word[k] & 0xfc00) != 0xdc00 && !JoinsOn(word[k]) ? share : 0;
    }
    i = end;
  }
}

bool Load(int face, unsigned glyph, float pixels) {
  FT_Face drawing = TheShelf().faces[size_t(face)].drawing;
  FT_Set_Char_Size(drawing, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
  return FT_Load_Glyph(drawing, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) == 0;
}

GlyphBitmap Take(FT_GlyphSlot slot) {
  GlyphBitmap result;
  result.Width = int(slot->bitmap.width), result.Height = int(slot->bitmap.rows);
  result.Left = slot->bitmap_left, result.Top = slot->bitmap_top;
  result.Coverage.resize(size_t(result.Width) * size_t(result.Height));
  for (int y = 0; y < result.Height; ++y)
    std::copy_n(slot->bitmap.buffer + y * slot->bitmap.pitch, result.Width, &result.Coverage[size_t(y * result.Width)]);
  return result;
}

}  // namespace

const Font* Font::Get(std::string_view name) {
  Shelf& shelf = TheShelf();
  if (auto known = shelf.fonts.find(name); known != shelf.fonts.end()) return known->second;

  const Request request = TakeApart(name);
  auto* font = new Font;
  font->m_name = name;
  font->m_face = FindFace(request.family, request.weight, 0, "");
  if (font->m_face < 0) throw std::runtime_error("This machine has no font that can be used.");
  const FT_Face face = shelf.faces[size_t(font->m_face)].drawing;
  font->m_ascent = float(face->ascender) / float(face->units_per_EM);
  font->m_descent = -float(face->descender) / float(face->units_per_EM);
  shelf.data[font] = {request, {}};
  shelf.fonts.emplace(name, font);
  return font;
}

void Font::SetLanguage(std::string_view language) {
  Shelf& shelf = TheShelf();
  if (shelf.language == ToLower(language)) return;
  shelf.language = ToLower(language);
  shelf.words.clear();
  for (auto& [font, data] : shelf.data) data.faces.clear();
}

int Faces::FaceFor(const Font& font, char32_t character) {
  if (HasCharacter(font.m_face, character)) return font.m_face;
  Shelf& shelf = TheShelf();
  FontData& data = shelf.data[&font];
  auto [entry, isNew] = data.faces.emplace(character, font.m_face);
  if (!isNew) return entry->second;

  // Most of what's missing is Chinese, Japanese or Korean: one family has it all, in the forms of the language.
  const bool chinese =
      shelf.language.starts_with("zh") || shelf.language.starts_with("ja") || shelf.language.starts_with("ko");
  const std::string language = chinese ? shelf.language : "zh-tw";
  for (const char* family : {"Noto Sans CJK TC", "sans-serif"}) {
    std::string name = family;
    if (name.ends_with("TC")) {
      if (language == "zh-cn" || language == "zh-sg") name = "Noto Sans CJK SC";
      if (language.starts_with("ja")) name = "Noto Sans CJK JP";
      if (language.starts_with("ko")) name = "Noto Sans CJK KR";
    }
    const int face = FindFace(name, data.request.weight, character, language);
    if (HasCharacter(face, character)) return entry->second = face;
  }
  return entry->second;  // nobody has it: the font's own sign for that
}

const ShapedWord& Faces::Shape(const Font& font, std::u16string_view word) {
  Shelf& shelf = TheShelf();
  if (auto known = shelf.words.find(WordView{&font, word}); known != shelf.words.end()) return known->second;

  ShapedWord result;
  result.Text = word;
  result.Advances.resize(word.size());
  const bool tabular = shelf.data[&font].request.tabular;
  size_t start = 0;
  int face = font.m_face;
  for (size_t i = 0; i < word.size();) {
    size_t next = i + 1;
    char32_t character = word[i];
    if ((word[i] & 0xfc00) == 0xd800 && next < word.size() && (word[next] & 0xfc00) == 0xdc00)
      character = 0x10000 + ((char32_t(word[i]) & 0x3ff) << 10) + (char32_t(word[next++]) & 0x3ff);
    const int wanted = JoinsOn(character) ? face : FaceFor(font, character);
    if (wanted != face) {
      if (i > start) ShapeRun(word, start, i, face, tabular, result);
      start = i, face = wanted;
    }
    i = next;
  }
  if (start < word.size()) ShapeRun(word, start, word.size(), face, tabular, result);
  ShareLigatures(word, result);
  return shelf.words.emplace(WordKey{&font, std::u16string(word)}, std::move(result)).first->second;
}

std::string Faces::FindFile(std::string_view part) {
  TheShelf();
  FcPattern* all = FcPatternCreate();
  FcObjectSet* wanted = FcObjectSetBuild(FC_FILE, nullptr);
  FcFontSet* fonts = FcFontList(nullptr, all, wanted);
  std::string found;
  for (int i = 0; fonts && i < fonts->nfont && found.empty(); ++i) {
    FcChar8* file = nullptr;
    if (FcPatternGetString(fonts->fonts[i], FC_FILE, 0, &file) != FcResultMatch) continue;
    const std::string path(reinterpret_cast<const char*>(file));
    if (path.find(part) != path.npos) found = path;
  }
  if (fonts) FcFontSetDestroy(fonts);
  FcObjectSetDestroy(wanted);
  FcPatternDestroy(all);
  return found;
}

void Faces::Trim() {
  constexpr size_t ENOUGH = 20000;
  if (TheShelf().words.size() > ENOUGH) TheShelf().words.clear();
}

GlyphBitmap Faces::Render(int face, unsigned glyph, float pixels, float shift) {
  if (!Load(face, glyph, pixels)) return {};
  FT_GlyphSlot slot = TheShelf().faces[size_t(face)].drawing->glyph;
  FT_Outline_Translate(&slot->outline, FT_Pos(std::lround(shift * 64)), 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
  return Take(slot);
}

GlyphBitmap Faces::RenderDistance(int face, unsigned glyph, float pixels, int spread) {
  FT_Library library = TheShelf().library;
  // From the filled picture, not from the outline: overlapping strokes would leave seams.
  for (const char* renderer : {"sdf", "bsdf"}) FT_Property_Set(library, renderer, "spread", &spread);
  if (!Load(face, glyph, pixels)) return {};
  FT_GlyphSlot slot = TheShelf().faces[size_t(face)].drawing->glyph;
  if (slot->outline.n_points == 0) return {};
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || FT_Render_Glyph(slot, FT_RENDER_MODE_SDF)) return {};
  return Take(slot);
}

}  // namespace vorlix
