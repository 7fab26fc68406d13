-- One device by its id, for scripts that want to steer it themselves or hand it values from elsewhere.
BleDevice = {}
BleDevice.__index = BleDevice

local ABOUT = {["2a24"] = true, ["2a25"] = true, ["2a26"] = true, ["2a29"] = true}  -- texts of the device about itself
local USED = {"2a24", "2a25", "2a26", "2a29", "2ad2", "2ada", "2ad9", "6e40fec3-b5a3-f393-e0a9-e50e24dcca9e",
              "ca31a533-a858-4dc7-a650-fdeb6dad4c14", "2a63", "2a5b", "2a37"}

function BleDevice.new()
  return setmetatable({id = ""}, BleDevice)
end

-- Whom it tells that it's there, that it's gone, what it says about itself, and what it measures.
function BleDevice:Init(id, connected, disconnected, read, measures, control)
  self.id, self.connected, self.disconnected = id, connected, disconnected
  self.read, self.measures, self.control = read, measures, control
end

local function Talk(self)
  return BleManager.GetInstance().Connections:GetDevice(self.id)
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

-- ---- What happens to it: to any device, and then to this one

function BleDevice:vConnectAction()
  if self.connected then self.connected(self.id) end
  if self.control then self.control() end
end
function BleDevice:vDisConnectAction()
  if self.disconnected then self.disconnected(self.id) end
end
function BleDevice:vUseCharacteristicAction(uuid)
  local device = Talk(self)
  if device then device:GetBleCharacteristicAction(self.id, {uuid}, uuid) end
end
function BleDevice:vValueChanged(characteristic, data)
  local device = Talk(self)
  if not device then return end
  device:Hear(characteristic, data)
  local used = self:VorlixUseCharacteristic(characteristic)
  if ABOUT[used] and self.read then self.read(self.id, used, data) end
  if not ABOUT[used] and self.measures then self.measures(device:GetKinds(), self.id) end
end

local function ForItself(name)
  BleDevice[name] = function(self, id, ...)
    if id == self.id then self["v" .. name](self, ...) end
  end
end
ForItself("ConnectAction")
ForItself("DisConnectAction")
ForItself("ValueChanged")

function BleDevice:GetBleCharacteristicAction(id, _, uuid)
  if id == self.id then self:vUseCharacteristicAction(uuid) end
end

local READERS = {
  GetIndoorBikeData = "2ad2", GetFitnessMachineFeature = "2acc", GetFitnessMachineStatus = "2ada",
  GetCyclingPowerMeasurement = "2a63", GetCscMeasurement = "2a5b", GetHeartRateMeasurement = "2a37",
  GetAntFEC = "AntFEC", GetAntPower = "AntPower", GetAntCadence = "AntCadence", GetAntHeartRate = "AntHeartRate",
  GetAntManufacturer = "AntManufacturer",
  GetAndroidAntPower = "AntPower", GetAndroidAntCadence = "AntCadence", GetAndroidAntHeartRate = "AntHeartRate",
}
for name, characteristic in pairs(READERS) do
  BleDevice[name] = function(self, id, data) self:ValueChanged(id, characteristic, data) end
end

-- ---- Names

function BleDevice.GetManufacturer(id)
  return AntSensor.GetManufacturer(id)
end
-- Models have numbers only: the maker's name says more.
function BleDevice.GetModel(manufacturer)
  return AntSensor.GetManufacturer(manufacturer)
end
function BleDevice:FullUUID(uuid)
  return BleManager.FullUUID(uuid:lower())
end
function BleDevice:RemoveUUID(uuid)
  return BleManager.RemoveUUID(uuid)
end
-- What a characteristic is called here, in whatever form it's given; empty for one that says nothing to us.
function BleDevice:VorlixUseCharacteristic(uuid)
  for _, known in ipairs(USED) do
    if uuid:lower() == known or uuid:lower() == BleManager.FullUUID(known) then return known end
  end
  return ""
end
