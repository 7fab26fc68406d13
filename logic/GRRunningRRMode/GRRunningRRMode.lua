-- A running race among friends: legs alone count.
GRRunningRRMode = {}

function GRRunningRRMode.IsAddGatherSpeed() return false end
