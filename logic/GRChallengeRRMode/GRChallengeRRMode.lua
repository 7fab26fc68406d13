-- A road race by bike among friends. What isn't said here, the ride does as in any race.
GRChallengeRRMode = {}

local ride

function GRChallengeRRMode:InitMode(_, mode) ride = mode end

-- The riders talk to each other from the line on.
function GRChallengeRRMode.JoinVoiceRoom() ride:JoinVoice() end
function GRChallengeRRMode.ClickMuteVoiceChatBtn() ride:SwitchVoice() end

-- For whoever wants to know that the library answers.
function GRChallengeRRMode.Test() return "GRChallengeRRMode" end
