-- A run against the clock among friends.
GRRunningTTMode = {}

local ride

function GRRunningTTMode:InitMode(_, mode) ride = mode end

function GRRunningTTMode.IsAddGatherSpeed() return false end

-- The riders talk to each other from the line on.
function GRRunningTTMode.JoinVoiceRoom() ride:JoinVoice() end
function GRRunningTTMode.ClickMuteVoiceChatBtn() ride:SwitchVoice() end

-- For whoever wants to know that the library answers.
function GRRunningTTMode.Test() return "GRRunningTTMode" end
