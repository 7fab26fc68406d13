-- One device by its id, for scripts that want to steer it themselves or hand it values from elsewhere.
BleDevice = {}
BleDevice.__index = BleDevice

local ABOUT = {["2a24"] = true, ["2a25"] = true, ["2a26"] = true, ["2a29"] = true}  -- texts of the device about itself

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

function BleDevice:SetIndoorBikeSimulationParameterset(wind, grade, rolling, air)
  local device = Talk(self)
  if device then device:SetIndoorBikeSimulationParametersetTargetPower(wind, grade, rolling or 0, air or 0) end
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
  device:Hear(self.id, characteristic, data)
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
  return D_AntManager.GetManufacturer(id)
end
function BleDevice.GetModel(manufacturer, id)
  return D_AntManager.GetModel(manufacturer, id)
end
function BleDevice:FullUUID(uuid)
  return BleManager.FullUUID(uuid:lower())
end
function BleDevice:RemoveUUID(uuid)
  return BleManager.RemoveUUID(uuid)
end
function BleDevice:VorlixUseCharacteristic(uuid)
  return GattDevice.VorlixUseCharacteristic(uuid)
end
