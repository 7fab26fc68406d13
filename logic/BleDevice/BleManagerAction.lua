-- Hands the registry's commands to whoever talks to the devices.
BleManagerAction = {}

function BleManagerAction.BleManagerActionInit()
  BleManager.GetInstance().Connections:Bind()
end

-- The same commands, for whoever knows this library only.
function BleManagerAction.BuildConnectChannelAction(id, isBle)
  BleManager.GetInstance():BuildConnectChannel(id, isBle and 0 or 1)
end
function BleManagerAction.CloseConnectChannelAction(id)
  BleManager.GetInstance():CloseConnectChannel(id)
end
function BleManagerAction.RemoveConnectBleAction(id)
  BleManager.GetInstance().RemoveConnectBleAction(id)
end
function BleManagerAction.SetSmartTrainerGradeInitAction()
  BleManager.GetInstance():SetSmartTrainerGradeInit()
end
function BleManagerAction.SetTargetPowerAction(watts)
  BleManager.GetInstance():SetTargetPower(watts)
end
function BleManagerAction.SetIndoorBikeSimulationParametersetTargetPowerAction(grade)
  BleManager.GetInstance():SetIndoorBikeSimulationParametersetTargetPower(grade)
end
function BleManagerAction.SetIndoorBikeSimulationParametersetAction(grade, rolling)
  BleManager.GetInstance():SetIndoorBikeSimulationParameterset(grade, rolling)
end
