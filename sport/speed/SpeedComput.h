// A test object for scripts: it shows that calls, values and texts arrive.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

class SpeedComput {
 public:
  void DoPlimskThing();
  void DoPlimskThingWithValue(int value);
  void SetPlimskText(std::string text) { m_text = std::move(text); }
  std::string GetPlimskText() const { return "我是HotFix的文字," + m_text; }
  static void Describe(Description<SpeedComput>&);

 private:
  std::string m_text;
};

}  // namespace vorlix
