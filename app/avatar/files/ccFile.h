// Files named by a folder and a name that are simply joined: the folder ends with a separator.
#pragma once
#include <string>

#include "engine/base/values/Bytes.h"

namespace vorlix {

/// Raises std::runtime_error (or std::filesystem_error, which is one) when the disk refuses.
struct ccFile {
  /// Makes the folder and an empty file; leaves a file that's there alone.
  static void f_CreateFile(const std::string& folder, const std::string& name);
  static bool f_ExistsFile(const std::string& path);
  static void f_SaveFileForByte(const std::string& folder, const std::string& name, ByteView bytes);
  /// Also raises when there's no such file.
  static Bytes f_ReadFileForByte(const std::string& folder, const std::string& name);
  /// Here the folder needs no separator, and the file needn't exist.
  static void DeleteFile(const std::string& folder, const std::string& name);
};

}  // namespace vorlix
