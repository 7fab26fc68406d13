-- The things that can be measured: which row shows each, and which speed mode it stands for. The ids and modes are the
-- registry's, the sports are the page's tabs, and an account has the number of its provider.
local CYCLING, RUNNING, HEALTH = 0, 1, 2

Roles = {
  {id = 0, sport = CYCLING, row = "UI_DeviceSmartTrainer", name = "DATA_HEAD_SMARTTRAINER", icon = "icon_trainer"},
  {id = 1, sport = CYCLING, row = "UI_DevicePower", name = "DATA_HEAD_POWER", icon = "icon_power",
   mode = 1, about = "DEVICE_SPEED_FROM_POWER"},
  {id = 2, sport = CYCLING, row = "UI_DeviceCadence", name = "DATA_HEAD_CADENCE", icon = "icon_cadence",
   mode = 2, about = "DEVICE_SPEED_FROM_CADENCE"},
  {id = 3, sport = CYCLING, row = "UI_DeviceSpeed", name = "DATA_HEAD_SPEED", icon = "icon_speed",
   mode = 3, about = "DEVICE_SPEED_FROM_SENSOR"},
  {id = 4, sport = RUNNING, row = "UI_DeviceSmartTreadmill", name = "DATA_HEAD_SMARTTREADMILL",
   icon = "icon_treadmill"},
  {id = 5, sport = RUNNING, row = "UI_DeviceRunningCadence", name = "DATA_HEAD_STRIDE_FREQ", icon = "icon_footpod",
   mode = 1, about = "DEVICE_SPEED_FROM_STEPS"},
  {id = 6, sport = RUNNING, row = "UI_DeviceRunningSpeed", name = "DATA_HEAD_SPEED", icon = "icon_speed",
   mode = 2, about = "DEVICE_SPEED_FROM_SENSOR"},
  {id = 7, sport = HEALTH, row = "UI_DeviceHeartRate", name = "DATA_HEAD_HR", icon = "icon_heart"},
  {id = 8, sport = HEALTH, row = "UI_DeviceBloodSugar", name = "DATA_HEAD_GLUCOSE", icon = "icon_glucose",
   account = 8},  -- no such device can be read, only what its maker keeps
}

local PAGES = {[CYCLING] = "UI_TypeCycling", [RUNNING] = "UI_TypeRunning", [HEALTH] = "UI_TypeHealth"}

function RowOf(page, role)
  return page.UI_DeviceConnection[PAGES[role.sport]][role.row]
end

-- Whether the device is used, and only by a runner.
function IsForRunning(id)
  local registry, runs = BleManager.GetInstance(), false
  for _, role in ipairs(Roles) do
    if registry:GetChosen(role.id) == id then
      if role.sport ~= RUNNING then return false end
      runs = true
    end
  end
  return runs
end

-- Whether it's this role that makes the avatar move.
function DrivesAvatar(role)
  if not role.mode then return false end
  local registry = BleManager.GetInstance()
  return role.mode == (role.sport == RUNNING and registry.m_RunningSpeedOutputMode or registry.m_SpeedOutputMode)
end

function LetDriveAvatar(role)
  local registry = BleManager.GetInstance()
  if role.sport == RUNNING then registry:SetRunningSpeedMode(role.mode) else registry:SetSpeedMode(role.mode) end
end

function TextOf(key)
  return LanguageManager.Instance():GetValue(key)
end
