#include "engine/journey/ShownAnswer.h"

#include "engine/base/Config.h"
#include "engine/net/Http.h"

namespace vorlix {

Step ShownAnswer::Ask(std::string address) {
  m_text->SetActive(false);
  if (address.starts_with('/')) address = Config::Get("service.address") + address;
  auto request = Http::Get(address);
  co_await request->Send();
  m_text->SetText(request->IsSuccess() ? fmt::format("{} bytes", request->Reply.size()) : request->Error);
  m_text->SetActive(true);
}

void ShownAnswer::Describe(Description<ShownAnswer>& type) { type.Operation("Ask", &ShownAnswer::Ask); }
static const Registered<ShownAnswer> registered;

}  // namespace vorlix
