-- Training plans: which there are, the one that's being followed, and its days. All that's done here counts at once;
-- the service hears of it as soon as it can be reached.
Plans = {}

local ToCome <const>, Done <const>, LeftOut <const> = 0, 1, 2  -- planned workouts, as the service counts
local Ended <const>, Finished <const> = 0, 2                   -- and plans

local Data = {Plans = {}, Workouts = {}, Results = {}, Unsent = {}}
local Recommended, Opened = nil, nil
local Chosen  -- the day that the member looks at, once he has gone to one: news doesn't take him away from there
local IsHeard = false  -- the service has told which plans there are: one of them can be begun

function Plans.get_PlansUI() return TrainingTools.GetPlans() end
function Plans.get_UI_DetailPage() return Plans.get_PlansUI().UI_DetailPage end
function Plans.get_EnrollmentUI() return Plans.get_PlansUI().UI_Enrollment end
function Plans.get_CalendarUI() return Plans.get_PlansUI().UI_Calendar end

local function Load()
  local kept = TrainingTools.GetKeptPlans()
  Data = {Plans = kept.Plans, Workouts = kept.Workouts, Results = kept.Results, Unsent = kept.Unsent}
  if #Data.Plans == 0 then Data.Plans = TrainingTools.GetBuiltInPlans() end
end
local function Keep() TrainingTools.KeepPlans(KeptPlans(Data)) end

local function Remove(list, wanted)
  for i = #list, 1, -1 do
    if list[i] == wanted then table.remove(list, i) end
  end
end

-- ---- What the service hears

local function ApplyUnsent()
  for _, request in ipairs(Data.Unsent) do
    for _, result in ipairs(Data.Results) do
      if result.plan_result_id == request.plan_result_id then
        result.workout_state, result.workout_completion_rate = request.workout_state, request.workout_completion_rate
      end
    end
  end
end

local function Send(onDone)
  local left = #Data.Unsent
  if left == 0 then return onDone() end
  local function End()
    left = left - 1
    if left == 0 then onDone() end
  end
  for _, request in ipairs{table.unpack(Data.Unsent)} do
    local function Forget()
      Remove(Data.Unsent, request)
      Keep()
      End()
    end
    VorlixDomain.UpdateTrainResult(request, Forget, function(code)
      -- The service doesn't know this day any more.
      if code == 404 or code == 400 then Forget() else End() end
    end)
  end
end

local function Report(result, state, rate, onDone)
  for i = #Data.Unsent, 1, -1 do
    if Data.Unsent[i].plan_result_id == result then table.remove(Data.Unsent, i) end
  end
  table.insert(Data.Unsent, UpdatePlanResultRequest{plan_result_id = result, workout_state = state,
                                                    workout_completion_rate = rate})
  ApplyUnsent()
  Keep()
  Send(onDone)
end

-- From the ride: the day's number, and how much of it was reached, 0 to 1. Who rides it again keeps the better ride.
function Plans.SetComRate(result, rate, done)
  if #Data.Results == 0 then Load() end  -- else it's newer here than on a full disk
  for _, day in ipairs(Data.Results) do
    if day.plan_result_id == result then rate = math.max(rate, day.workout_completion_rate) end
  end
  Report(result, Done, rate, done or Ignore)
end

-- ---- Figures

local function IsFollowed(plan) return #Data.Results > 0 and Data.Results[1].plan_id == plan.plan_id end

local function DayOf(result) return result.workout_start_time:sub(1, 10) end

-- A day that went by without its workout was left out too. Whoever rides it later has done it.
local function StateOf(result)
  local isMissed = result.workout_state == ToCome and DayOf(result) < TrainingTools.GetToday()
  return isMissed and LeftOut or result.workout_state
end

-- The first day of the plan, whether or not there's something to ride on it.
local function GetStart() return Calendar.Before(DayOf(Data.Results[1]), Data.Results[1].plan_day_index - 1) end

local function WeekOf(plan)
  local days = Calendar.Count(TrainingTools.GetToday()) - Calendar.Count(GetStart())
  return math.max(1, math.min(plan.plan_week, days // 7 + 1))
end

local function Percent(rate) return tostring(math.floor(rate * 100 + 0.5)) end

-- Of what was ridden: days of rest don't count. None before the first one.
local function AverageRate()
  local sum, count = 0, 0
  for _, result in ipairs(Data.Results) do
    if result.workout_state == Done then sum, count = sum + result.workout_completion_rate, count + 1 end
  end
  return count > 0 and Percent(sum / count) or nil
end

local function IsRecommended(plan)
  for _, id in ipairs(Recommended or {}) do
    if id == plan.plan_id then return true end
  end
  return false
end

-- Shares of easy, firm and hard riding.
local function ZonesOf(plan)
  local zones = {0, 0, 0}
  local i = 0
  for share in plan.plan_power_zone:gmatch("[^,]+") do
    i = i + 1
    zones[i] = (tonumber(share) or 0) / 100
  end
  return zones
end

-- ---- The pages

-- What the list and the plan's own page tell alike.
local function FillCard(card, plan)
  local isFollowed = IsFollowed(plan)
  local rate = isFollowed and AverageRate()
  card:SetTitle(TrainingTools.TextOfLesson(plan.plan_title))
  card:SetDescription(TrainingTools.TextOfLesson(plan.plan_description))
  if isFollowed then card:SetWeeks(WeekOf(plan), plan.plan_week) else card:SetWeeks(tostring(plan.plan_week)) end
  card:SetWorkouts(tostring(plan.workout_count))
  card:SetPerformance(rate or "")
  card:SetPerformanceActive(rate and true or false)
  card:SetEnrollTagActive(isFollowed)
  card:SetRecommendTagActive(IsRecommended(plan) and not isFollowed)
  card:SetPlanColors(isFollowed)
end

local function ShowList()
  local list = Plans.get_PlansUI().UI_PlanList
  local plans = {table.unpack(Data.Plans)}
  table.sort(plans, function(a, b)
    if IsFollowed(a) ~= IsFollowed(b) then return IsFollowed(a) end
    return a.plan_id < b.plan_id
  end)
  local current = list.ScrollPage:GetCurrentPage()
  list:Clear(true)
  for i, plan in ipairs(plans) do
    if not list:GetPlanInfoUI(i - 1) then list:AddPlanInfo() end
    local entry = list:GetPlanInfoUI(i - 1)
    FillCard(entry, plan)
    entry:SetWeeklyStress(plan.plan_tss_total // math.max(plan.plan_week, 1))
    for zone, share in ipairs(ZonesOf(plan)) do entry:SetProgresses(zone - 1, share) end
    entry.btn_PlanInfo:SetListener(function() Plans.Open(plan) end)
    entry:Open()
  end
  list:NextPage(current)
end

local function WorkoutsOf(plan)
  local workouts = {}
  for _, workout in ipairs(Data.Workouts) do
    if workout.plan_id == plan.plan_id then workouts[#workouts + 1] = workout end
  end
  return #workouts > 0 and workouts or TrainingTools.GetBuiltInWorkouts(plan.plan_id)
end

-- Today's, else the next one.
local function FindNext()
  for i, result in ipairs(Data.Results) do
    if StateOf(result) == ToCome then return i end
  end
  return 1
end

-- What "On target" means.
local function ExplainRate() TrainingTools.Tell(Say("PLAN_RATE_MEANS")) end

local function ShowDays(workouts, results)
  local page, hasRate, rates = Plans.get_UI_DetailPage(), {}, {}
  for i in ipairs(workouts) do
    local result = results[i]
    hasRate[i] = result ~= nil and result.workout_state == Done
    rates[i] = hasRate[i] and Percent(result.workout_completion_rate) or ""
  end
  page:CreateWorkoutSlider(Chosen or #results > 0 and FindNext() - 1 or 0, workouts,
                           TrainingTools.FindLessons(workouts), results, nil, hasRate, rates, ExplainRate)
  page:SetOnPageChange()
  page:SetLessonsBtnEven(function(index)
    Chosen = index
    page:SelectLessonUIShow(index)
  end)
  for i in ipairs(workouts) do
    local state = results[i] and StateOf(results[i]) or ToCome
    local isOver = state ~= ToCome
    page:SetOnePageButtonShow(page:GetDetailPageButton(i - 1), isOver and "text" or "raised",
                              isOver and "background" or "text", state == Done, state == LeftOut)
  end
end

local function ShowPlan()
  local page, plan, isFollowed = Plans.get_UI_DetailPage(), Opened, IsFollowed(Opened)
  FillCard(page, plan)
  page:ShowPerformance(isFollowed and AverageRate() ~= nil)
  page:SetTotalStress(plan.plan_tss_total)
  page:SetTotalDuration(math.floor(plan.plan_duration / 3600 + 0.5) .. Say("TIME_UNIT_HR"))
  page:SetYourFtp(TrainingTools.GetFTP())
  for zone, share in ipairs(ZonesOf(plan)) do page:SetProgress(zone - 1, share) end
  page:SetStartDate(isFollowed and (GetStart():gsub("-", "/")) or "")
  page:SetStartDateButtonActive(isFollowed)
  page.btn_Enroll:SetActive(not isFollowed)
  page.btn_Enroll:SetInteractable(IsHeard)
  for _, button in ipairs{page.btn_Start, page.BTN_LABEL_REST_DAY, page.BTN_Other_Menu} do button:SetActive(isFollowed) end
  ShowDays(WorkoutsOf(plan), isFollowed and Data.Results or {})
end

-- After news; the member may be somewhere else by then.
local function Refresh()
  if not TrainingTools.IsOpen() or not Plans.get_PlansUI():IsActive() then return end
  ShowList()
  if Opened then ShowPlan() end
end

local function End(state, onDone)
  local request = UpdatePlanReserveRequest{reserve_id = Data.Results[1].reserve_id, reserve_state = state}
  VorlixDomain.UpdateReserveState(request, function()
    Data.Results, Chosen = {}, nil
    Keep()
    Refresh()
    if onDone then onDone() end
  end, SayOffline)
end

-- Nothing is left to ride: the plan is finished for who rode half of it, and over for everybody else.
local function CheckFinished()
  local done = 0
  for _, result in ipairs(Data.Results) do
    if StateOf(result) == ToCome then return end
    if result.workout_state == Done then done = done + 1 end
  end
  if #Data.Results > 0 and done == 0 then return End(Ended) end
  for _, plan in ipairs(Data.Plans) do
    if IsFollowed(plan) then
      local isFinished = 2 * done >= #Data.Results
      local values = {PLAN = TrainingTools.TextOfLesson(plan.plan_title), DONE = done, ALL = #Data.Results}
      local words = Say(isFinished and "PLAN_DONE" or "PLAN_OVER"):gsub("%[(%u+)%]", values)
      return End(isFinished and Finished or Ended, function() TrainingTools.Tell(words) end)
    end
  end
end

-- The days of the plan that's being followed, as the service knows them.
function Plans.GetReserveWorkout(use, onFailed) VorlixDomain.GetReserveWorkout(use, onFailed or SayOffline) end

local function Fetch(onFailed)
  Send(function()
    Plans.GetReserveWorkout(function(results)
      Data.Results = results
      ApplyUnsent()
      Keep()
      Refresh()
      CheckFinished()
    end, onFailed)
  end)
end

-- Asks until somebody answers, as long as the page is open.
local function FetchPlans()
  VorlixDomain.GetTrainingPlans(function(plans)
    Data.Plans, IsHeard = plans, true
    Keep()
    Refresh()
  end, Ignore)
end
local function WaitForService()
  start(function()
    while not IsHeard do
      wait(5)
      if not IsHeard then FetchPlans() end
    end
  end, Plans.get_PlansUI())
end

function Plans.HasRecommended() return Recommended ~= nil end

function Plans.GetCourseRecomPlanAndSetUI()
  TrainingTools.AskWhatFits(function(ids)
    Recommended = ids
    Refresh()
  end)
end

function Plans.SetPlanAndSetUI()
  Load()
  Opened, IsHeard = nil, false
  Plans.get_UI_DetailPage():Close()
  ShowList()
  Fetch(#Data.Results > 0 and Ignore or nil)  -- whoever has his plan here can go on with it
  FetchPlans()
  WaitForService()
  Plans.GetCourseRecomPlanAndSetUI()
end

-- The first such day from a date on: 0 is a Sunday.
function Plans.GetNextWeekday(date, weekday)
  local Monday <const> = 1
  local today = (Calendar.Count(date) + Monday) % 7
  return Calendar.Before(date, -((weekday - today) % 7)) .. date:sub(11)
end

function Plans.Open(plan)
  Opened, Chosen = plan, nil
  Plans.get_UI_DetailPage():Open()
  ShowPlan()
  VorlixDomain.AddPlanPageClick(plan.plan_id)
  VorlixDomain.GetPlansDetail(plan.plan_id, function(workouts)
    for i = #Data.Workouts, 1, -1 do
      if Data.Workouts[i].plan_id == plan.plan_id then table.remove(Data.Workouts, i) end
    end
    for _, workout in ipairs(workouts) do table.insert(Data.Workouts, workout) end
    Keep()
    Refresh()
    TrainingTools.FetchLessons(workouts, Refresh)
  end, Ignore)
end

-- ---- Following one

local function Enrol(plan)
  local dialog = Plans.get_EnrollmentUI()
  local today, ftp = TrainingTools.GetToday(), TrainingTools.GetFTP()
  local function Check()
    local date = dialog:GetStartDateStr()
    local isDay = Calendar.IsDay(date) and date >= today
    local error = not isDay and "PLAN_START_ERR" or dialog:IsFtpLessZero() and "PLAN_FTP_ERR"
    if error then dialog:ShowStartDateError(Say(error)) else dialog:HideStartDateError() end
    dialog:SetBtnScheduleInteractable(not error)
  end
  local function Close() dialog:Close() end
  local year, month, day = Calendar.Parts(today)
  dialog:SetTitle(Say("PLAN_ENROLL_HEAD"))
  dialog:SetDescription(Say("PLAN_ENROLL_MSG"))
  dialog:SetYearText(tostring(year))
  dialog:SetMonthText(tostring(month))
  dialog:SetDayText(tostring(day))
  dialog:SetFtpText(tostring(ftp))
  dialog:SetYearInputFieldListener(Check)
  dialog:SetMonthInputFieldListener(Check)
  dialog:SetDayInputFieldListener(Check)
  dialog:SetFtpInputFieldListener(Check)
  dialog:Open()
  dialog.btn_Cancel:SetListener(Close)
  dialog.btn_Close:SetListener(Close)
  dialog.btn_Schedule:SetListener(function()
    local chosen = dialog:GetFtpValue()
    dialog:SetBtnScheduleInteractable(false)  -- a second press would begin it twice
    -- The pages may be gone when the answer comes.
    local function IsHere() return TrainingTools.IsOpen() and dialog == Plans.get_EnrollmentUI() end
    VorlixDomain.AddReserveWorkout({plan_id = tostring(plan.plan_id), start_time = dialog:GetStartDateStr()}, function()
      if chosen ~= ftp then TrainingTools.SaveFTP(chosen) end
      if IsHere() then Close() end
      Chosen = nil
      Fetch()
    end, function()
      SayOffline()
      if IsHere() then Check() end
    end)
  end)
  Check()
end

local function Rest()
  local today, words = TrainingTools.GetToday(), "PLAN_REST_TODAY"
  for _, result in ipairs(Data.Results) do
    if DayOf(result) == today and result.workout_state == ToCome then
      Report(result.plan_result_id, LeftOut, 0, Ignore)
      Chosen = nil
      Refresh()
      return CheckFinished()
    end
    if DayOf(result) == today and result.workout_state == Done then words = "PLAN_DONE_TODAY" end
  end
  VorlixSystem.ShowToast(words, 3)
end

local function Start()
  local index = Plans.get_UI_DetailPage():GetSelectedWorkoutIndex() + 1
  local workout, result = WorkoutsOf(Opened)[index], Data.Results[index]
  local lesson = workout and TrainingTools.FindLesson(workout.workout_program)
  if not lesson or not result then return SayOffline() end
  ERG.set_CurrentIntensity(0)  -- as written, whatever was tried on another workout's page
  ERG.Click_ERG_DetailPage_Start(lesson, result.plan_result_id, true, true)
end

local function OpenCalendar()
  local days, workouts = {}, WorkoutsOf(Opened)
  for i, result in ipairs(Data.Results) do
    local workout = workouts[i]
    if workout then
      local words = {WORKOUT = TrainingTools.TextOfLesson(workout.workout_title),
                     TIME = workout.workout_duration // 60 .. Say("TIME_UNIT_MIN")}
      days[DayOf(result)] = {State = StateOf(result), Text = (Say("CALENDAR_WORKOUT"):gsub("%[(%u+)%]", words))}
    end
  end
  Calendar.Open(days)
end

function Plans.PlansInit()
  Plans.get_PlansUI().UI_PlanList.btn_Again:SetListener(Plans.SetPlanAndSetUI)
  local page = Plans.get_UI_DetailPage()
  page.btn_Back:SetListener(function()
    Opened = nil
    page:Close()
  end)
  page.btn_Enroll:SetListener(function()
    if #Data.Results == 0 then return Enrol(Opened) end
    TrainingTools.Confirm(Say("PLAN_SWITCH_ASK"), Say("BTN_LABEL_YES"), function() Enrol(Opened) end)
  end)
  page.btn_Start:SetListener(Start)
  page.BTN_LABEL_REST_DAY:SetListener(Rest)
  page.btn_StartDate:SetListener(OpenCalendar)
  page:GetLogicLessonsDragEven(function(index) Chosen = index end)
  page:SetBtntext_Rate(ExplainRate)
  page:SetBTN_Other_MenuEven(function()
    TrainingTools.ShowList({Say("PLAN_CALENDAR"), Say("PLAN_LEAVE")}, -1, {}, function(choice)
      if choice == 0 then return OpenCalendar() end
      TrainingTools.Confirm(Say("PLAN_LEAVE_ASK"), Say("PLAN_LEAVE"), function() End(Ended) end)
    end)
  end)
end
