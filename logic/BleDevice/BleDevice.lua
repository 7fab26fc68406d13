-- One device by its id, for scripts that want to steer it themselves.
BleDevice = {}
BleDevice.__index = BleDevice

function BleDevice.new()
  return setmetatable({id = ""}, BleDevice)
end

function BleDevice:Init(id)
  self.id = id
end

local function Talk(self)
  return BleManager.GetInstance().Logic:GetDevice(self.id)
end

function BleDevice:SetTargetPower(watts)
  local device = Talk(self)
  if device then device:SetTargetPower(watts) end
end

function BleDevice:SetIndoorBikeSimulationParameterset(wind, grade)
  local device = Talk(self)
  if not device then return end
  device:SetTargetGrade(grade)
  device:SetWindSpeed(wind)
end
