-- Hands the registry's commands to whoever talks to the devices.
BleManagerAction = {}

function BleManagerAction.BleManagerActionInit()
  BleManager.GetInstance().Logic:Bind()
end
