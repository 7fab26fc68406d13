#include "engine/render/TextLayout.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>

#include <charconv>

#include "engine/base/values/Text.h"
#include "engine/render/Faces.h"

namespace vorlix {
namespace {

constexpr char16_t NO_BREAK_SPACE = 0xA0;
constexpr float ROUNDING = 0.01f;  // a text fits the width that was measured for it

/// Part of a text that stays together: a word, a Chinese character, a blank, a line feed.
struct Piece {
  /// Where a line may begin. In Japanese it begins within a phrase, or even a word, only when that's longer than a
  /// line.
  enum Break { Never, InWord, InPhrase, Always };
  enum Kind { Word, Blank, LineFeed, Unseen } kind;
  const ShapedWord* shaped;
  int start, length;
  float size;  // 0 is the size of the style
  Colour tint;
  Break before;
};

bool IsIdeograph(char16_t c) {
  return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xfe30 && c < 0xfe50) ||
         (c >= 0xff00 && c < 0xff61) || (c >= 0xd840 && c < 0xd880);  // the last are first halves of rare ones
}
bool IsOneOf(char16_t c, std::u16string_view set) { return set.find(c) != set.npos; }
bool StartsNoLine(char16_t c) {
  return IsOneOf(c, u")]}>%,.;:!?'\"…‥、。，．：；！？）］｝」』】〕〉》〗”’ー々％℃°·・") || c == NO_BREAK_SPACE ||
         (c & 0xfc00) == 0xdc00;
}
bool EndsNoLine(char16_t c) { return IsOneOf(c, u"([{<$#（［｛「『【〔〈《〖“‘＄￥") || c == NO_BREAK_SPACE; }

bool MayBreakBetween(char16_t before, char16_t after) {
  if (StartsNoLine(after) || EndsNoLine(before)) return false;
  return IsIdeograph(before) || IsIdeograph(after) || before == u'—';
}

bool IsKana(char16_t c) { return c > 0x3040 && c < 0x3100; }
bool IsHiragana(char16_t c) { return c > 0x3040 && c < 0x30A0; }

/// The finder of phrases also parts a word from its ending (保存|しました) and a verb from the next one (走り|切る). In
/// hiragana a phrase begins behind a particle only, and behind the stem of a verb or a polite "o" or "go" there's none.
bool MayBeginPhrase(char16_t before, char16_t first) {
  constexpr std::u16string_view Particles = u"はがもをのにへでとてた", Stems = u"りしきちみびけれえせめべぎじげねおご";
  if (!u_isalnum(before)) return true;
  return IsHiragana(first) ? IsOneOf(before, Particles) : !IsOneOf(before, Stems);
}

/// Finds where Japanese words begin, or phrases: words with what belongs to them.
class JapaneseBreaks {
 public:
  explicit JapaneseBreaks(UBreakIteratorType kind) {
    UErrorCode error = U_ZERO_ERROR;
    m_breaks.reset(ubrk_open(kind, "ja@lw=phrase", nullptr, 0, &error));
  }
  void Read(const std::u16string& text) {
    UErrorCode error = U_ZERO_ERROR;
    if (m_breaks) ubrk_setText(m_breaks.get(), text.data(), int(text.size()), &error);
  }
  bool IsAt(int place) { return !m_breaks || ubrk_isBoundary(m_breaks.get(), place); }

 private:
  struct Closer {
    void operator()(UBreakIterator* breaks) const { ubrk_close(breaks); }
  };
  std::unique_ptr<UBreakIterator, Closer> m_breaks;
};

/// The source text taken into pieces, with its tags carried out.
class SourceText {
 public:
  std::vector<Piece> pieces;
  int length = 0;

  SourceText(std::string_view text, const TextStyle& style) : m_text(ToUtf16(text)), m_style(style) {
    m_font = style.Face ? style.Face : Font::Get();
    length = int(m_text.size());
    pieces.reserve(m_text.size() / 4 + 4);
    size_t at = 0;
    while (at < m_text.size()) at = ReadPiece(at);
    if (std::ranges::any_of(m_text, IsKana)) FindJapaneseWords();
  }
  const Font& font() const { return *m_font; }

 private:
  size_t ReadPiece(size_t at) {
    const char16_t c = m_text[at];
    if (c == u'<' && m_style.Markup) {
      if (size_t end = ReadTag(at)) return Add(Piece::Unseen, at, end);
    }
    if (c == u'\n') return Add(Piece::LineFeed, at, at + 1);
    if (c == u' ' || c == u'\t' || c == 0x3000) return Add(Piece::Blank, at, at + 1);
    if (c < u' ' || c == 0x200b) return Add(Piece::Unseen, at, at + 1);
    size_t end = at + 1;
    while (end < m_text.size() && !EndsWord(end)) ++end;
    return Add(Piece::Word, at, end);
  }
  bool EndsWord(size_t at) const {
    const char16_t c = m_text[at];
    return c <= u' ' || c == 0x3000 || c == 0x200b || (c == u'<' && m_style.Markup) ||
           MayBreakBetween(m_text[at - 1], c);
  }
  size_t Add(Piece::Kind kind, size_t start, size_t end) {
    const bool isText = kind == Piece::Word || kind == Piece::Blank;
    // A tag between two characters changes nothing about whether a line may end there.
    const bool mayBreak = kind != Piece::Word || !m_last || m_last == u' ' || MayBreakBetween(m_last, m_text[start]);
    const std::u16string_view word =
        m_text[start] == u'\t' ? u"    " : std::u16string_view(m_text).substr(start, end - start);
    pieces.push_back({kind, isText ? &Faces::Shape(*m_font, word) : nullptr, int(start), int(end - start),
                      m_sizes.empty() ? 0 : m_sizes.back(), m_tints.empty() ? m_style.Tint : m_tints.back(),
                      mayBreak ? Piece::Always : Piece::Never});
    if (kind != Piece::Unseen) m_last = kind == Piece::Word ? m_text[end - 1] : u' ';
    return end;
  }

  void FindJapaneseWords() {
    thread_local JapaneseBreaks words(UBRK_WORD), phrases(UBRK_LINE);
    std::u16string seen;  // without tags
    for (const Piece& piece : pieces)
      if (piece.kind != Piece::Unseen) seen += m_text.substr(size_t(piece.start), size_t(piece.length));
    words.Read(seen), phrases.Read(seen);
    int at = 0;
    for (Piece& piece : pieces) {
      if (piece.kind == Piece::Unseen) continue;
      const bool isPhrase = phrases.IsAt(at) && (at == 0 || MayBeginPhrase(seen[size_t(at) - 1], seen[size_t(at)]));
      if (piece.kind == Piece::Word && piece.before == Piece::Always && !isPhrase)
        piece.before = words.IsAt(at) ? Piece::InPhrase : Piece::InWord;
      at += piece.length;
    }
  }

  /// Carries out the tag that begins here and says where it ends; 0 when it's no tag but plain text.
  size_t ReadTag(size_t at) {
    const size_t end = m_text.find(u'>', at);
    if (end == m_text.npos || end - at > 24) return 0;
    std::string tag;
    for (size_t i = at + 1; i < end; ++i) tag += m_text[i] < 0x80 ? char(m_text[i]) : '?';
    if (tag == "/color") return Close(m_tints, end);
    if (tag == "/size") return Close(m_sizes, end);
    if (tag.starts_with("color=")) {
      Colour tint;
      if (!ParseColour(std::string_view(tag).substr(6), tint)) return 0;
      tint.a *= m_style.Tint.a;  // a text that fades takes its coloured parts along
      m_tints.push_back(tint);
      return end + 1;
    }
    if (tag.starts_with("size=")) {
      float size = 0;
      auto [rest, error] = std::from_chars(tag.data() + 5, tag.data() + tag.size(), size);
      if (error != std::errc() || rest != tag.data() + tag.size() || !(size > 0)) return 0;
      m_sizes.push_back(std::min(size, 1000.f));
      return end + 1;
    }
    return 0;
  }
  template <class T>
  size_t Close(std::vector<T>& open, size_t end) {
    if (open.empty()) return 0;
    open.pop_back();
    return end + 1;
  }

  std::u16string m_text;
  const TextStyle& m_style;
  const Font* m_font;
  std::vector<Colour> m_tints;
  std::vector<float> m_sizes;
  char16_t m_last = 0;
};

float LineHeight(const Font& font, float size) { return (font.Ascent() + font.Descent()) * size; }

/// Fills lines with pieces, at one size of the style.
class Setter {
 public:
  struct Run {  // what stands of a piece in one line
    const Piece* piece;
    int from, to;
    float x;
  };
  struct Row {
    int start = 0;
    size_t firstRun = 0, endRun = 0;
    float width = 0, size = 0;  // size: the largest in it
    float top = 0, bottom = 0;  // below the top of the text
  };
  std::vector<Run> runs;
  std::vector<Row> rows;
  bool brokeWord = false;

  Setter(const SourceText& source, const TextStyle& style, float size, float width)
      : m_style(style),
        m_font(source.font()),
        m_size(size),
        m_limit(style.Wrap && width > 0 ? width + ROUNDING : 1e30f) {
    const std::vector<Piece>& pieces = source.pieces;
    runs.reserve(pieces.size());
    for (size_t i = 0; i < pieces.size();) {
      const Piece& piece = pieces[i];
      if (piece.kind == Piece::Word) {
        size_t end = i + 1;
        while (end < pieces.size() && GoesOn(pieces[end], Piece::Always)) ++end;
        PlaceWord({&pieces[i], end - i}, Piece::Always);
        i = end;
        continue;
      }
      if (piece.kind == Piece::LineFeed) {
        m_row.size = std::max(m_row.size, SizeOf(piece));
        EndRow(m_x, piece.start + 1);
      } else if (piece.kind == Piece::Blank) {
        Place(piece, 0, piece.length);
      }
      ++i;
    }
    if (m_row.size == 0) m_row.size = pieces.empty() ? m_size : SizeOf(pieces.back());
    EndRow(m_x, source.length);
  }

  float Spacing(const Piece& piece) const { return m_style.CharacterSpacing * SizeOf(piece) / 100; }
  float SizeOf(const Piece& piece) const { return piece.size > 0 ? piece.size : m_size; }
  float Advance(const Piece& piece, int unit) const {
    const float advance = piece.shaped->Advances[size_t(unit)];
    return advance > 0 ? advance * SizeOf(piece) + Spacing(piece) : 0;
  }

 private:
  static bool GoesOn(const Piece& piece, int breaks) {
    return piece.kind == Piece::Unseen || (piece.kind == Piece::Word && piece.before < breaks);
  }
  float WidthOf(const Piece& piece) const {
    if (!piece.shaped) return 0;
    if (m_style.CharacterSpacing == 0) return piece.shaped->Width * SizeOf(piece);
    float width = 0;
    for (int i = 0; i < piece.length; ++i) width += Advance(piece, i);
    return width;
  }

  /// What has none of these breaks in it. When it's longer than a line, the next ones count too.
  void PlaceWord(std::span<const Piece> word, int breaks) {
    float width = 0;
    for (const Piece& piece : word) width += WidthOf(piece);
    if (m_x + width > m_limit && m_hasWord) EndRow(m_endOfWords, word.front().start);
    if (m_x + width <= m_limit) {
      for (const Piece& piece : word)
        if (piece.shaped) Place(piece, 0, piece.length);
      return;
    }
    if (--breaks == Piece::InWord) brokeWord = true;
    if (breaks == Piece::Never) return PlaceInParts(word);
    for (size_t from = 0, to = 1; from < word.size(); from = to++) {
      while (to < word.size() && GoesOn(word[to], breaks)) ++to;
      PlaceWord(word.subspan(from, to - from), breaks);
    }
  }

  /// Where no-break spaces made a word so long, a line ends behind one of them.
  void PlaceInParts(std::span<const Piece> word) {
    for (const Piece& piece : word) {
      if (!piece.shaped) continue;
      int from = 0;
      while (from < piece.length) {
        int to = from, afterSpace = from;
        float x = m_x;
        while (to < piece.length && (x + Advance(piece, to) <= m_limit || (to == from && !m_hasWord))) {
          x += Advance(piece, to++);
          while (to < piece.length && piece.shaped->Advances[size_t(to)] == 0) ++to;
          if (piece.shaped->Text[size_t(to) - 1] == NO_BREAK_SPACE) afterSpace = to;
        }
        if (to < piece.length && afterSpace > from) to = afterSpace;
        if (to > from) Place(piece, from, to);
        if (to < piece.length) EndRow(m_endOfWords, piece.start + to);
        from = to;
      }
    }
  }
  void Place(const Piece& piece, int from, int to) {
    runs.push_back({&piece, from, to, m_x});
    if (from == 0 && to == piece.length) {
      m_x += WidthOf(piece);
    } else {
      for (int i = from; i < to; ++i) m_x += Advance(piece, i);
    }
    m_row.size = std::max(m_row.size, SizeOf(piece));
    if (piece.kind == Piece::Word) m_hasWord = true, m_endOfWords = m_x;
  }

  void EndRow(float width, int nextStart) {
    m_row.width = width;
    m_row.endRun = runs.size();
    const float height = LineHeight(m_font, m_row.size);
    if (!rows.empty()) m_row.top = rows.back().bottom + height * (m_style.LineSpacing - 1);
    m_row.bottom = m_row.top + height;
    rows.push_back(m_row);
    m_row = {nextStart, runs.size()};
    m_x = m_endOfWords = 0;
    m_hasWord = false;
  }

  const TextStyle& m_style;
  const Font& m_font;
  float m_size, m_limit;
  Row m_row;
  float m_x = 0, m_endOfWords = 0;
  bool m_hasWord = false;
};

/// Rows that the height holds. The first always shows, and the last may hang over by the room under its letters.
size_t VisibleRows(const TextStyle& style, const std::vector<Setter::Row>& rows, float height) {
  size_t count = rows.size();
  if (style.Overflow) return count;
  while (count > 1 && rows[count - 1].bottom > height + rows[count - 1].size * 0.1f) --count;
  return count;
}

bool Fits(const SourceText& source, const TextStyle& style, float size, Vec2 box) {
  const Setter set(source, style, size, box.x);
  if (set.brokeWord || set.rows.back().bottom > box.y + size * 0.1f) return false;
  return std::all_of(set.rows.begin(), set.rows.end(), [&](auto& row) { return row.width <= box.x + ROUNDING; });
}

float ChooseSize(const SourceText& source, const TextStyle& style, Vec2 box) {
  if (style.BestFitLargest <= 0) return style.Size;
  if (Fits(source, style, style.BestFitLargest, box)) return style.BestFitLargest;
  int fits = int(std::min(style.BestFitSmallest, style.BestFitLargest)),
      tooLarge = int(std::ceil(style.BestFitLargest));
  while (fits + 1 < tooLarge) {
    const int middle = (fits + tooLarge) / 2;
    (Fits(source, style, float(middle), box) ? fits : tooLarge) = middle;
  }
  return float(fits);
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vec2 box) : m_box(box) {
  Faces::Trim();
  const SourceText source(text, style);
  const Font& font = source.font();
  m_size = ChooseSize(source, style, box);
  const Setter set(source, style, m_size, box.x);
  const size_t shown = VisibleRows(style, set.rows, box.y);
  m_visible = shown < set.rows.size() ? set.rows[shown].start : source.length;

  const float free = box.y - set.rows[shown - 1].bottom;
  const float textTop = box.y - (style.Place == TextPlace::Top      ? 0
                                 : style.Place == TextPlace::Middle ? free / 2
                                                                    : free);
  m_characters.resize(size_t(source.length) + 1, {0, 0});
  m_lines.reserve(set.rows.size());
  m_glyphs.reserve(size_t(source.length));
  int next = 0;
  float x = 0;
  for (size_t r = 0; r < set.rows.size(); ++r) {
    const Setter::Row& row = set.rows[r];
    const float height = LineHeight(font, row.size);
    const float left =
        style.Align == TextAlign::Left ? 0 : (box.x - row.width) * (style.Align == TextAlign::Right ? 1 : 0.5f);
    const float top = textTop - row.top;
    const float baseline = top - font.Ascent() * row.size;
    m_lines.push_back({row.start, baseline, top, height, left, row.width});
    x = left;
    for (size_t k = row.firstRun; k < row.endRun; ++k) {
      const Setter::Run& run = set.runs[k];
      const Piece& piece = *run.piece;
      const int start = piece.start + run.from;
      while (next < start) m_characters[size_t(next++)] = {x, 0};  // tags and the like
      x = left + run.x;
      const float size = set.SizeOf(piece), shapedStart = run.from ? piece.shaped->StartOf(run.from) : 0;
      for (int unit = run.from; unit < run.to; ++unit) {
        const float advance = set.Advance(piece, unit);
        m_characters[size_t(next++)] = {x, advance};
        x += advance;
      }
      if (r >= shown || piece.kind != Piece::Word) continue;
      for (const ShapedWord::Glyph& glyph : piece.shaped->Glyphs) {
        if (glyph.Unit < run.from || glyph.Unit >= run.to) continue;
        const float moved = style.CharacterSpacing == 0 ? 0 : float(glyph.Unit - run.from) * set.Spacing(piece);
        m_glyphs.push_back({piece.start + glyph.Unit, glyph.Face, glyph.Number,
                            left + run.x + (glyph.X - shapedStart) * size + moved, baseline + glyph.Y * size, size,
                            piece.tint});
      }
    }
    const int end = r + 1 < set.rows.size() ? set.rows[r + 1].start : source.length;
    while (next < end) m_characters[size_t(next++)] = {x, 0};
  }
  m_characters.back() = {x, 0};
}

Rect TextLayout::Bounds() const {
  if (m_lines.empty()) return {};
  float left = 1e30f, right = -1e30f;
  for (const Line& line : m_lines) left = std::min(left, line.X), right = std::max(right, line.X + line.Width);
  const float bottom = m_lines.back().Top - m_lines.back().Height;
  return {left, bottom, right - left, m_lines.front().Top - bottom};
}

int TextLayout::LineOf(int character) const {
  int line = 0;
  while (line + 1 < int(m_lines.size()) && m_lines[size_t(line) + 1].Start <= character) ++line;
  return line;
}

int TextLayout::CharacterAt(Vec2 place) const {
  if (m_lines.empty()) return 0;
  size_t line = 0;
  while (line + 1 < m_lines.size() && place.y < m_lines[line].Top - m_lines[line].Height) ++line;
  const bool isLast = line + 1 == m_lines.size();
  const int end = isLast ? int(m_characters.size()) - 1 : m_lines[line + 1].Start - 1;
  int index = m_lines[line].Start;
  while (index < end && place.x > m_characters[size_t(index)].X + m_characters[size_t(index)].Width / 2) ++index;
  return index;
}

float TextLayout::PreferredWidth(std::string_view text, const TextStyle& style) {
  Faces::Trim();
  const SourceText source(text, style);
  const Setter set(source, style, style.BestFitLargest > 0 ? style.BestFitLargest : style.Size, 0);
  float width = 0;
  for (const Setter::Row& row : set.rows) width = std::max(width, row.width);
  return width;
}

float TextLayout::PreferredHeight(std::string_view text, const TextStyle& style, float width) {
  Faces::Trim();
  const SourceText source(text, style);
  const Setter set(source, style, style.BestFitLargest > 0 ? style.BestFitLargest : style.Size, width);
  return set.rows.back().bottom;
}

}  // namespace vorlix
