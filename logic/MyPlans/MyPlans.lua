-- Where a member finds workouts and training plans: a tab for each.
MyPlans = {}

function Say(key) return LanguageManager.Instance():GetValue(key) end

function TextScale() return LanguageManager.Instance():GetNowTextScale() end

function SayOffline() VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end

-- For what was only asked to show more.
function Ignore() end

local function Turn(isPlans)
  local hub = TrainingTools.GetHub()
  hub:SetWorkoutBtnColor(isPlans and "muted" or "accent")
  hub:SetPlansBtnColor(isPlans and "accent" or "muted")
  ERG.get_ERGUI():SetActive(not isPlans)
  Plans.get_PlansUI():SetActive(isPlans)
end

function MyPlans.Click_Back() TrainingTools.Leave() end

function MyPlans.Click_MyPlans_Workout()
  Turn(false)
  ERG.ERGUI_SetLessonAndSetUI(true)
end

function MyPlans.Click_MyPlans_Plans()
  Turn(true)
  Plans.SetPlanAndSetUI()
end

-- A step that ends once it's known which plans fit.
function MyPlans.WaitHaveRecommendPlan()
  return start(function() wait_until(Plans.HasRecommended) end)
end

function MyPlans.MyPlansInit()
  local hub = TrainingTools.GetHub()
  hub.btn_Back:SetListener(MyPlans.Click_Back)
  hub.btn_Workout:SetListener(MyPlans.Click_MyPlans_Workout)
  hub.btn_Plans:SetListener(MyPlans.Click_MyPlans_Plans)
end

function MyPlans.OnEnterMyPlans()
  TrainingTools.GetHub():Open()
  MyPlans.Click_MyPlans_Workout()
  -- The member's own may have changed on another device.
  VorlixSystem.SyncLesson(ERG.SetLessonAndSetUI, Ignore)
end
