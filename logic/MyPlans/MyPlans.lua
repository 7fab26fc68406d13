-- Where a member finds workouts and training plans: a tab for each.
MyPlans = {}

function Say(key) return LanguageManager.Instance():GetValue(key) end

function SayOffline() VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end

-- For what was only asked to show more.
function Ignore() end

local function Open(isPlans)
  TrainingTools.GetHub():SetTab(isPlans)
  TrainingTools.GetERG():SetActive(not isPlans)
  TrainingTools.GetPlans():SetActive(isPlans)
  if isPlans then Plans.Show() else ERG.ShowList() end
end

function MyPlans.MyPlansInit()
  local hub = TrainingTools.GetHub()
  hub.btn_Back:SetListener(TrainingTools.Leave)
  hub.btn_Workout:SetListener(function() Open(false) end)
  hub.btn_Plans:SetListener(function() Open(true) end)
end

function MyPlans.OnEnterMyPlans()
  TrainingTools.GetHub():SetActive(true)
  Open(false)
  -- The member's own may have changed on another device.
  VorlixSystem.SyncLesson(ERG.Refresh, Ignore)
end
