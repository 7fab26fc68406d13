// Designs under names that designers choose, with a list of them in "Index.data".
#pragma once
#include <vector>

#include "engine/base/Files.h"

namespace vorlix {

struct FilePoolDT {
  int iId = 0;
  std::string m_strFileName;  // without ".Avat"
};

class FilePool {
 public:
  void f_Init();
  /// Adds the designs of a list: "1@,first1#QW2@,second1#QW".
  void DispSaveData(std::string_view text);
  const FilePoolDT* f_GetFile(std::string_view name) const;  // null when there's none
  /// Whether it can be a file's, wouldn't break the list, and isn't what the editor's own files are called.
  static bool IsName(const std::string& name);
  /// False, and an error in the log, for any other name.
  bool f_SaveFile(const std::string& name, ByteView bytes);
  /// Those behind it move up. Like `f_SaveFile` it raises std::runtime_error when the disk refuses, and the list stays.
  void f_DelFile(const std::string& name);
  const std::vector<FilePoolDT>& f_GetFileList() const { return _aData; }

 private:
  static void SaveFile(const std::string& name, ByteView bytes);
  static std::string CreateItem(const FilePoolDT& one);
  void SaveFileList(std::vector<FilePoolDT> all);
  std::vector<FilePoolDT> _aData;
};

}  // namespace vorlix
