-- By bike against the clock, as a group: it stays together when its plan says so.
GRChallengeTTMode = {}

local ride

function GRChallengeTTMode:InitMode(_, mode) ride = mode end

-- The riders talk to each other from the line on.
function GRChallengeTTMode.JoinVoiceRoom() ride:JoinVoice() end
function GRChallengeTTMode.ClickMuteVoiceChatBtn() ride:SwitchVoice() end

-- For whoever wants to know that the library answers.
function GRChallengeTTMode.Test() return "GRChallengeTTMode" end
