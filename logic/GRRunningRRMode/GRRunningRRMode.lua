-- A running race among friends: legs alone count.
GRRunningRRMode = {}

local ride

function GRRunningRRMode:InitMode(_, mode) ride = mode end

function GRRunningRRMode.IsAddGatherSpeed() return false end

-- The riders talk to each other from the line on.
function GRRunningRRMode.JoinVoiceRoom() ride:JoinVoice() end
function GRRunningRRMode.ClickMuteVoiceChatBtn() ride:SwitchVoice() end

-- For whoever wants to know that the library answers.
function GRRunningRRMode.Test() return "GRRunningRRMode" end
