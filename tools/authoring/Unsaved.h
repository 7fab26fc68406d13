// What an author hasn't saved yet lies in a file until he does: whether he closes the window or the tool ends by
// itself, it's there again at the next start.
#pragma once
#include <functional>
#include <string>

namespace vorlix {

class Unsaved {
 public:
  /// Under a file's plain name; an empty text when all is saved. What goes wrong is logged.
  void Keep(const std::string& name, const std::string& text);
  /// Reads the file of that name, or for ".draft" any with that ending. False when there's none; what can't be read
  /// stays there.
  bool Take(const std::string& name, const std::function<void(const std::string& text)>& read);

 private:
  std::string m_name, m_text;  // as it lies there
};

}  // namespace vorlix
