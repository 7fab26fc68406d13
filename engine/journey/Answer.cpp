#include "engine/journey/Answer.h"

#include "engine/base/Config.h"
#include "engine/net/Http.h"

namespace vorlix {

Step Answer::Ask(std::string address) {
  m_text->SetActive(false);
  if (address.starts_with('/')) address = Config::Get("service.address") + address;
  auto request = Http::Get(address);
  co_await request->Send();
  m_text->SetText(request->IsSuccess() ? fmt::format("{} bytes", request->Reply.size()) : request->Error);
  m_text->SetActive(true);
}

void Answer::Describe(Description<Answer>& type) { type.Operation("Ask", &Answer::Ask); }
static const Registered<Answer> registered;

}  // namespace vorlix
