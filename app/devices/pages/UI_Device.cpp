#include "app/devices/pages/UI_Device.h"

#include <cmath>

#include "app/devices/BleManager.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

using Role = UIDeviceType;
const std::string Muted = "#999999", Lit = "#FFFFFF";

/// Units are smaller than the value in front of them.
std::string Unit(const std::string& unit) { return "<size=42>" + unit + "</size>"; }

/// Empty for roles that have no reading of their own.
std::string UnitOf(Role role) {
  using enum UIDeviceType;
  switch (role) {
    case SmartTrainer:
      return Unit("%" + TextOf("DATA_HEAD_GRADE"));
    case Power:
      return Unit("w");
    case Cadence:
      return Unit("rpm");
    case Speed:
    case RunningSpeed:
      return Unit("kph");
    case RunningCadence:
      return Unit("spm");
    case HeartRate:
      return Unit("bpm");
    case SmartTreadmill:
    case BloodSugar:
      break;
  }
  return "";
}

std::string ReadingOf(Role role, const ChannelDataBase& data) {
  using enum UIDeviceType;
  switch (role) {
    case SmartTrainer:
      return Shortest(std::round(data.Grade * 10) / 10 + 0.f) +  // a road of -0.02 % is level
             Unit(data.IsGrade ? "% " + TextOf("DATA_HEAD_GRADE") : "w " + TextOf("DATA_HEAD_TARGET"));
    case Power:
      return std::to_string(data.Watt) + UnitOf(role);
    case Cadence:
      return std::to_string(data.RPM) + UnitOf(role);
    case Speed:
      return Format(data.Speed, "0.00") + UnitOf(role);
    case RunningCadence:
      return std::to_string(data.SPM) + UnitOf(role);
    case RunningSpeed:
      return Format(data.RunningSpeed, "0.00") + UnitOf(role);
    case HeartRate:
      return std::to_string(data.BPM) + UnitOf(role);
    case SmartTreadmill:
    case BloodSugar:
      break;
  }
  return "";
}

}  // namespace

void UI_Device::Init(UIDeviceType type) {
  ThisType = type;
  thisInfo = std::make_shared<BleBase>();
  SetDeviceType(type);
  ThisTypeTex = raw_DeviceImage->GetSprite();
}

void UI_Device::SetDeviceType(UIDeviceType type) {
  static constexpr std::string_view names[] = {
      "DATA_HEAD_SMARTTRAINER", "DATA_HEAD_POWER", "DATA_HEAD_CADENCE", "DATA_HEAD_SPEED",  "DATA_HEAD_SMARTTREADMILL",
      "DATA_HEAD_STRIDE_FREQ",  "DATA_HEAD_SPEED", "DATA_HEAD_HR",      "DATA_HEAD_GLUCOSE"};
  if (size_t(type) < std::size(names)) text_DeviceType->SetText(TextOf(names[size_t(type)]));
  text_DeviceType->SetColour(ColourFromHex(Muted));
}

// ---- The two looks

void UI_Device::ScanInit() {
  isConnected = false;
  if (!rect_AutoPairing->IsActiveInHierarchy()) SwitchBtnScan(true);
  btn_Detail->SetActive(false);
  btn_Switch->SetActive(false);
  SetDeviceType(ThisType);
  SetRawImage(ThisTypeTex, Muted);
  text_DeviceName->SetActive(false);
  text_DeviceDataValue->SetActive(false);
  rect_Firmware->SetActive(false);
  rect_SmartGrade->SetActive(false);
}

void UI_Device::ConnectedInit(std::shared_ptr<BleBase> info) {
  text_DeviceType->SetColour(ColourFromHex(Lit));
  text_DeviceName->SetText(WithoutTags(info->Peripheral_name));
  text_DeviceName->SetActive(true);
  text_DeviceDataValue->SetActive(true);
  isPairing = false;
  isConnected = true;
  SwitchBtnScan(false);
  btn_Detail->SetActive(true);
  btn_Switch->SetActive(true);
  rect_Firmware->SetActive(false);
  rect_SmartGrade->SetActive(false);
  thisInfo = std::move(info);
  SetDeviceSource(thisInfo->Ant_source() ? DeviceSource::Ant : DeviceSource::Ble);
  if (thisInfo->Model_number != "Unknown") SetRawImage(ThisTypeTex, Muted);
  if (ThisType == Role::SmartTrainer && thisInfo->Partner_level == 1)
    IsFirmwareUpdate(!thisInfo->NewFirmware_revision.empty());
}

void UI_Device::SwitchBtnScan(bool isOpen) {
  if (isOpen && isConnected) return;
  btn_Scan->SetActive(isOpen);
}

void UI_Device::SetRawImage(Sprite picture, const Text& hexColor) {
  raw_DeviceImage->SetSprite(picture ? std::move(picture) : ThisTypeTex);
  raw_DeviceImage->SetColour(ColourFromHex(hexColor));
}

void UI_Device::SetDeviceSource(DeviceSource source) {
  if (source != DeviceSource::Ble && source != DeviceSource::Ant) return;
  rect_BleIcon->SetActive(source == DeviceSource::Ble);
  rect_AntIcon->SetActive(source == DeviceSource::Ant);
}

void UI_Device::ButtonInit() {
  btn_Scan->Clicked.Clear();
  btn_Detail->Clicked.Clear();
  btn_Switch->Clicked.Clear();
}

// ---- Values

void UI_Device::SetDeviceData(const Text& value) {
  if (auto unit = UnitOf(ThisType); !unit.empty()) ShowValue(value + unit);
}

void UI_Device::DataUpdate(const Text& peripheralId, const ChannelDataBase& data) {
  if (peripheralId != thisInfo->Peripheral_ID) return;
  if (isWaitDataBack && !isPairing) isConditionMet = true;
  auto reading = ReadingOf(ThisType, data);
  if (reading.empty()) return;
  ShowValue(reading);
  text_DeviceName->SetText(WithoutTags(thisInfo->Peripheral_name));  // some tell it late
  rect_AutoPairing->SetActive(false);
  isPairing = true;
}

// ---- Reminders

void UI_Device::IsFirmwareUpdate(bool switching) {
  rect_Firmware->SetActive(true);
  text_FirmwareRemind->SetText(TextOf(switching ? "DEVICE_INFO_FW_FOUND" : "TOAST_MSG_FW_UTD"));
  text_FirmwareRemind->SetColour(ColourFromHex(switching ? Muted : Lit));
  rect_FirmwarePedal->SetActive(switching);
  rect_FirmwareOn->SetActive(!switching);
}

void UI_Device::IsSetupSmartGrade(bool switching) {
  rect_SmartGrade->SetActive(true);
  text_SmartGradeRemind->SetText(TextOf(switching ? "DEVICE_GRADE_OFF" : "DEVICE_GRADE_ON"));
  text_SmartGradeRemind->SetColour(ColourFromHex(switching ? Muted : Lit));
  rect_SmartGradePedal->SetActive(switching);
  rect_SmartGradeOn->SetActive(!switching);
}

void UI_Device::OpenVorlixSpeed(bool isShown) {
  constexpr float BesideName = 138, AboveScan = 258;  // from the row's lower edge
  btn_SpeedInfo->SetActive(isShown);
  if (isShown) btn_SpeedInfo->GetRectangle().SetY(thisInfo->IsConnected ? BesideName : AboveScan);
}

// ---- Waiting for the device of last time

void UI_Device::OpenAutoPairing(bool switching) {
  rect_AutoPairing->SetActive(switching);
  SwitchBtnScan(!switching);
  isWait = switching;
  if (!switching) return;
  isWaitDataBack = true;
  isConditionMet = false;
  WaitToClosePair();
}

/// Belongs to the registry: a row that's hidden meanwhile would never hear of it.
void UI_Device::WaitToClosePair() { ClosePairing(*BleManager::Instance, this); }

Step UI_Device::ClosePairing(StepOwner&, Ref<UI_Device> row) {
  auto isOver = [row] { return isConditionMet || !row; };
  co_await Until(isOver);
  if (!row) co_return;
  if (row->rect_AutoPairing->IsActive()) {
    co_await Seconds(1);
    if (!row) co_return;
    row->rect_AutoPairing->SetActive(false);
    row->SwitchBtnScan(true);
  }
  row->isWaitDataBack = false;
}

void UI_Device::Describe(Description<UI_Device>& type) {
  using T = UI_Device;
  type.Offers<&T::ThisType, &T::isPairing, &T::isWait, &T::btn_Scan, &T::btn_Detail, &T::Init, &T::SetDeviceType,
              &T::ScanInit, &T::ConnectedInit, &T::SwitchBtnScan, &T::OpenScan, &T::OpenSwitch, &T::SetRawImage,
              &T::HexGetColor, &T::SetDeviceSource, &T::ButtonInit, &T::SetScanEvent, &T::SetDetailEvent,
              &T::SetSwitchEvent, &T::SetSpeedInfoEvent, &T::SetDeviceData, &T::DataUpdate, &T::IsFirmwareUpdate,
              &T::IsSetupSmartGrade, &T::OpenAutoPairing, &T::OpenVorlixSpeed>();
}
static const Registered<UI_Device> registered;

}  // namespace vorlix
