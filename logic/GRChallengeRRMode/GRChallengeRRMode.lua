-- A road race by bike among friends: nobody is waited for. What isn't said here, the ride does as in any race.
GRChallengeRRMode = {}

function GRChallengeRRMode.IsAddGatherSpeed() return false end
