#include "app/lobby/account/Page_Update.h"

namespace vorlix {

void Page_Update::Open(bool isLoading) {
  m_pageLoad->SetActive(isLoading);
  m_pageFault->SetActive(!isLoading);
}

void Page_Update::SetLogo(int index) { m_imgLogo->SetSprite(m_logos.at(size_t(index))); }

void Page_Update::SetLoadBar(float value) {
  m_loadbar->SetValue(value);
  m_precent->SetText(Format(value * 100, "0") + "%");
}

void Page_Update::Describe(Description<Page_Update>& type) {
  type.Field("m_logos", &Page_Update::m_logos)
      .Operation("SetVersionText", &Page_Update::SetVersionText)
      .Operation("OpenLoad", &Page_Update::OpenLoad)
      .Operation("OpenFault", &Page_Update::OpenFault)
      .Operation("InitBtnRetry", &Page_Update::InitBtnRetry)
      .Operation("SetLogo", &Page_Update::SetLogo)
      .Operation("SetMessage", &Page_Update::SetMessage)
      .Operation("SetLoadBar", &Page_Update::SetLoadBar);
}
static const Registered<Page_Update> registered;

}  // namespace vorlix
