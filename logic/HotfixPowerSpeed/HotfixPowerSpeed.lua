-- From watts to speed. The arithmetic runs every frame, so it's in the app itself; what a ride wants to change about it
-- can be changed here, operation by operation.
local Model = RidePowerSpeed

HotfixPowerSpeed = {}

function HotfixPowerSpeed.new()
  return Model()
end

function HotfixPowerSpeed.JetWeightToFrontalArea(...) return Model.JetWeightToFrontalArea(...) end
function HotfixPowerSpeed.EleToAirDes(...) return Model.EleToAirDes(...) end
