// The words that avatar files are made of: whole numbers and floats of 4 bytes, without marks between them. A reader
// takes them in the order in which they were written.
#pragma once
#include <optional>

#include "engine/base/values/Bytes.h"

namespace vorlix {

/// Writes such a buffer. Each addition gives the new length.
class CreateSocketBuf {
 public:
  int f_Add(int value) { return m_aTmpData.Put(int32_t(value)), Length(); }
  int f_Add(float value) { return m_aTmpData.Put(value), Length(); }
  int Add(ByteView bytes) { return m_aTmpData.PutBytes(bytes), Length(); }
  void f_Reset() { m_aTmpData.data.clear(); }
  void Reset() { f_Reset(); }
  const Bytes& f_GetBuf() const { return m_aTmpData.data; }

 private:
  int Length() const { return int(m_aTmpData.data.size()); }
  ByteWriter m_aTmpData;
};

/// Reads one. A number may still begin at the very end of the valid length; what the data doesn't hold raises
/// `EndOfData`, and a position beyond the valid length std::runtime_error.
class ReadBuf {
 public:
  /// Raises std::runtime_error when the data is shorter than the length; what's there can be read all the same.
  void f_Save(Bytes data, int length);
  void f_Reset() { _Buf.clear(), _iPos = 0; }
  int f_ReadInt();
  float f_ReadFloat();
  /// None when fewer bytes are left of the valid length.
  std::optional<Bytes> f_ReadBuf(int count);

 private:
  template <class T>
  T Read();

  Bytes _Buf;
  int _iBufLen = 0, _iPos = 0;
};

}  // namespace vorlix
