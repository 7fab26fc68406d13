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
  type.Offers<&Page_Update::m_logos, &Page_Update::SetVersionText, &Page_Update::OpenLoad, &Page_Update::OpenFault,
              &Page_Update::InitBtnRetry, &Page_Update::SetLogo, &Page_Update::SetMessage, &Page_Update::SetLoadBar>();
}
static const Registered<Page_Update> registered;

}  // namespace vorlix
