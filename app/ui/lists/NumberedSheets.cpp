// A carousel of numbered sheets: what journeys try out the carousel with, before there are routes.
#include "app/ui/lists/UI_Slider.h"

namespace vorlix {

class NumberedSheet : public UI_Slider_ObjBase {
 public:
  void Show(int number) {
    SetID(number);
    m_number->SetText(std::to_string(number));
  }
  static void Describe(Description<NumberedSheet>& type) { type.Base<UI_Slider_ObjBase>(); }

 private:
  Child<Text> m_number{this, "Number"};
};

class NumberedSheets : public UI_Slider<NumberedSheet> {
 public:
  void OnStarted() override {
    const Vec2 size = GetRectangle().GetSize();
    Init(size.x, size.y);
    InitMiddle();
  }
  static void Describe(Description<NumberedSheets>& type) {
    type.Base<UI_SliderStrip>().Field("count", &NumberedSheets::m_count).Field("current", &NumberedSheets::m_current);
  }

 protected:
  bool CheckBeforeChangePage(int mode) override { return m_current + mode >= 1 && m_current + mode <= m_count; }
  void OnNextMiddleObj(int mode, NumberedSheet& sheet) override {
    sheet.Show(m_current += mode);
    SetBtnLeftActive(m_current > 1);
    SetBtnRightActive(m_current < m_count);
  }
  void OnNextLeftObj(NumberedSheet& sheet) override { sheet.Show(m_current - 1); }
  void OnNextRightObj(NumberedSheet& sheet) override { sheet.Show(m_current + 1); }

 private:
  int m_count = 5, m_current = 1;
};
static const Registered<NumberedSheet, NumberedSheets> registered;

}  // namespace vorlix
