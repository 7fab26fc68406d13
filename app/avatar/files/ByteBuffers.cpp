#include "app/avatar/files/ByteBuffers.h"

#include <fmt/format.h>

namespace vorlix {

void ReadBuf::f_Save(Bytes data, int length) {
  _Buf = std::move(data);
  _iBufLen = length;
  _iPos = 0;
  if (int64_t(_Buf.size()) < length) throw std::runtime_error(fmt::format("数据长度错误 {}>{}", length, _Buf.size()));
}

template <class T>
T ReadBuf::Read() {
  if (_iPos > _iBufLen) throw std::runtime_error("读Buf越界");
  ByteReader reader{_Buf, size_t(_iPos)};
  T value = reader.Get<T>();
  _iPos = int(reader.position);
  return value;
}

int ReadBuf::f_ReadInt() { return Read<int32_t>(); }
float ReadBuf::f_ReadFloat() { return Read<float>(); }

std::optional<Bytes> ReadBuf::f_ReadBuf(int count) {
  if (count < 0 || int64_t(_iPos) + count > _iBufLen) return {};
  ByteReader reader{_Buf, size_t(_iPos)};
  auto bytes = reader.Take(size_t(count));
  _iPos += count;
  return Bytes(bytes.begin(), bytes.end());
}

}  // namespace vorlix
