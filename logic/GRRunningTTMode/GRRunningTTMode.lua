-- A run against the clock among friends.
GRRunningTTMode = {}

function GRRunningTTMode.IsAddGatherSpeed() return false end
