#include "app/hotupdate/Modules.h"

#include "engine/base/Log.h"

namespace vorlix {

void HotModule::Init(Interpreter* domain) {
  m_domain = domain;
  m_class = domain ? domain->Find(m_library, m_hotType) : nullptr;
  m_object = nullptr;
  if (!domain) return;
  Instantiate();
  Log::Info("[Lua] {} Initialization", m_name);
}

void HotModule::MakeObject() { m_object = m_domain ? m_domain->Make(m_library, m_hotType) : nullptr; }

Value HotModule::Call(std::string_view method, std::initializer_list<Value> arguments, bool isStatic) const {
  if (!m_domain) throw std::runtime_error(m_name + " isn't initialised");
  Arguments values(arguments.begin(), arguments.size());
  if (isStatic) return m_class ? m_class->CallStatic(method, values) : Value();
  return m_object ? m_object->Call(method, values) : Value();
}

std::string HotModule::Text(const Value& result) {
  if (!result.IsNull() && result.GetKind() != Value::Kind::Text) throw std::runtime_error("a script gave no text");
  return result.ToText();
}

void PowerSpeedModule::Instantiate() {
  m_own = {};
  m_hasFailed = false;
  Try("speed model", [this] { MakeObject(); });
}

Value PowerSpeedModule::AskOwn(std::string_view method, std::initializer_list<Value> arguments) {
  return ClassOf<RidePowerSpeed>().Call(&m_own, method, {arguments.begin(), arguments.size()});
}

float PowerSpeedModule::AsNumber(std::string_view method, const Value& result) {
  if (result.GetKind() != Value::Kind::Number && result.GetKind() != Value::Kind::Integer)
    throw std::runtime_error("the speed model gave no number for " + std::string(method));
  return float(result.ToNumber());
}

std::vector<HotModule*> AllModules() {
  return {&BleActionModule::Instance(),
          &BleDeviceModule::Instance(),
          &DeviceConnectionModule::Instance(),
          &ERGModule::Instance(),
          &GRChallengeRRModeModule::Instance(),
          &GRChallengeTTModeModule::Instance(),
          &GroupRideModule::Instance(),
          &GRRunningRRModeModule::Instance(),
          &GRRunningTTModeModule::Instance(),
          &LogicMileageModule::Instance(),
          &LoginModule::Instance(),
          &MailBoxModule::Instance(),
          &MyPlansModule::Instance(),
          &PersonalProfileModule::Instance(),
          &PlansModule::Instance(),
          &PowerSpeedModule::Instance(),
          &StoreModule::Instance()};
}

}  // namespace vorlix
