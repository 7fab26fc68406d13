-- Workouts and training plans. Their pages aren't there yet.
MyPlans = {}
ERG = {}
Plans = {}

function MyPlans.MyPlansInit() end
function MyPlans.OnEnterMyPlans() VorlixSystem.ShowToast("TOAST_MSG_NOT_YET", 3) end
function ERG.ERGInit() end
function Plans.PlansInit() end

-- How far a planned workout was ridden, 0 to 1.
function Plans.SetComRate(workout, rate, done)
  if done then done() end
end
