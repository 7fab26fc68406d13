#include "app/ride/development/RideHolder.h"

namespace vorlix {

void RideHolder::Init() {
  m_title->SetText(Title);
  m_hold->Clicked.Set({this, &RideHolder::Switch});
}

void RideHolder::Switch() {
  m_isHeld = !m_isHeld;
  m_isHeld ? m_pause() : m_continue();
  m_caption->SetText(m_isHeld ? "Go on" : "Hold");
}

static const Registered<RideHolder> registered;

}  // namespace vorlix
