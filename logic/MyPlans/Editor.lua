-- A workout that's being made or changed. It's a draft until it's saved: whoever leaves before has changed nothing.
Editor = {}

-- As the app counts the kinds of intervals.
local Warmup <const>, Steady <const>, Intervals <const>, Ramp <const>, FreeRide <const>, Cooldown <const>, None <const> =
  0, 1, 2, 3, 4, 5, 6
local Names <const> = {"ERG_TYPE_WARMUP", "ERG_TYPE_STEADY", "ERG_TYPE_INTERVALS", "ERG_TYPE_RAMP", "ERG_TYPE_FREERIDE",
                       "ERG_TYPE_COOLDOWN"}
-- What a kind begins with.
local Usual <const> = {
  [Warmup] = {Length = 600, OnPower = 0.45, OffPower = 0.75},
  [Steady] = {Length = 600, OnPower = 0.75, OffPower = 0.75},
  [Intervals] = {Repeat = 5, OnDuration = 180, OffDuration = 120, OnPower = 1.1, OffPower = 0.5},
  [Ramp] = {Length = 300, OnPower = 0.6, OffPower = 1},
  [FreeRide] = {Length = 300, FlatRoad = 1},
  [Cooldown] = {Length = 600, OnPower = 0.6, OffPower = 0.4},
}
local MostWatts <const>, MostSeconds <const> = 2500, 24 * 3600
-- Four digits ask for years, which can't be added up.
local LongestPart <const>, MostRepeats <const> = 100 * 3600, 1000

local Draft  -- {File, Name, Description, Author, Intervals, IsChanged}
local Edited  -- of the interval that's open: its Index, none for a new one, the Interval as it was, and its Texts
local isToBeSaved = false  -- once it has a name

local function Page() return ERG.get_ERGUI().UI_CreateLesson end
local function NameOf(kind) return Say(Names[kind + 1] or "BTN_LABEL_SELECT") end
local function IconOf(kind) return ERG.get_ERGUI().img_icons_Type[kind + 1] or "" end

-- ---- Figures: a workout has parts of the FTP and seconds, the pages watts and clocks

-- To the nearest one, and to the even one between two, as on the ride.
local function Watts(power) return tonumber(("%.0f"):format(power * TrainingTools.GetFTP())) end

-- Whole watts aren't all that a workout knows: what nobody changed stays as it is.
local function PowerOf(watts, before) return watts == Watts(before) and before or watts / TrainingTools.GetFTP() end

local function Parts(seconds) return seconds // 3600, seconds // 60 % 60, seconds % 60 end
local function SecondsOf(hour, minute, second) return math.min(hour * 3600 + minute * 60 + second, LongestPart) end
local function Clock(seconds) return ("%02d:%02d:%02d"):format(Parts(seconds)) end
local function Time(seconds) return Utility.VorlixTotalTimeFormat(seconds) end

-- ---- The strip

local function MakeInterval(kind)
  local interval = IntervalInfo(Usual[kind] or {})
  interval.Type, interval.IsContinuous = kind, kind ~= Intervals
  if kind ~= Intervals then interval.Repeat = 1 end
  return interval
end

-- Records that are read out of another one are copies.
local function Copy(interval) return LessonInfo{Intervals = {interval}}.Intervals[1] end

local function MakeLesson()
  local lesson = LessonInfo{Author = Draft.Author, Name = Draft.Name, Description = Draft.Description,
                            DataName = Draft.File, Tags = {"custom"}, Intervals = Draft.Intervals}
  lesson:ResetDuration()
  return lesson
end

-- One block of the strip, which begins after so many seconds.
function ERG.ERGUI_CreateLesson_SetIntervalInfo(_, previousTime, interval, block)
  local kind, length, scale = interval.Type, interval:TotalDuration(), TextScale()
  block:SetType(NameOf(kind), scale)
  block:SetTypeIcon(IconOf(kind))
  if kind == Steady or kind == FreeRide then
    block:SetExIntervals()
    block:SetTargetPower(kind == Steady and Watts(interval.OnPower) .. " W" or "", scale)
  else
    local isRepeated = kind == Intervals
    if isRepeated then block:SetRepeat(interval.Repeat) end
    block:SetIntervals()
    block:SetStartPower(Watts(interval.OnPower) .. " W")
    block:SetStartDuration(isRepeated and Time(interval.OnDuration) or Say("ERG_EDIT_POWER_FROM"))
    block:SetEndPower(Watts(interval.OffPower) .. " W")
    block:SetEndDuration(isRepeated and Time(interval.OffDuration) or Say("ERG_EDIT_POWER_TO"))
  end
  block:SetDuration(Time(length))
  block:SetBarTime(previousTime, previousTime + length)
  block:SetChart(interval:GetChartInfos())
end

local function IndexOf(block)
  for i = 1, #Draft.Intervals do
    if Page():GetIntervalUI(i - 1) == block then return i end
  end
end

function ERG.ERGUI_CreateLesson_SetIntervalList()
  local page, time = Page(), 0
  page:ClearContent()
  page.btn_Middle_AddInterval:SetActive(#Draft.Intervals == 0)
  for _, interval in ipairs(Draft.Intervals) do
    local block = page:AddInterval(-1)
    ERG.ERGUI_CreateLesson_SetIntervalInfo("", time, interval, block)
    time = block.i_endTime
    Editor.Bind(block)
  end
  page:SetDuration(Time(time), TextScale())
  page:SetStress(tostring(MakeLesson():GetStress(TrainingTools.GetFTP())), TextScale())
end

local function Show()
  local page = Page()
  page:SetTitle(Draft.Name == "TITLE_UNTITLED" and Say("TITLE_UNTITLED") or Draft.Name, TextScale())
  page:SetAuthor(Draft.Author, TextScale())
  ERG.ERGUI_CreateLesson_SetIntervalList()
  page.btn_CreateLesson:SetInteractable(#Draft.Intervals > 0)
  page.btn_Preview:SetInteractable(#Draft.Intervals > 0)
end

local function Change()
  Draft.IsChanged = true
  Show()
end

-- ---- One interval in figures

local function ReadInterval()
  local page, interval = ERG.get_ERGUI().UI_IntervalEdit, Copy(Edited.Interval)
  local kind = interval.Type
  if kind == Intervals then
    interval.Repeat = math.min(page:GetRepeat(), MostRepeats)
    interval.OnDuration = SecondsOf(page:GetPowerOn_Hour(), page:GetPowerOn_Minute(), page:GetPowerOn_Second())
    interval.OffDuration = SecondsOf(page:GetPowerOff_Hour(), page:GetPowerOff_Minute(), page:GetPowerOff_Second())
    interval.OnPower = PowerOf(page:GetPowerOn(), interval.OnPower)
    interval.OffPower = PowerOf(page:GetPowerOff(), interval.OffPower)
    interval.OnRPM, interval.OffRPM = page:GetCadenceOn(), page:GetCadenceOff()
    interval.OnBPM, interval.OffBPM = page:GetHeartRateOn(), page:GetHeartRateOff()
    return interval
  end
  interval.Length = SecondsOf(page:GetHour(), page:GetMinute(), page:GetSecond())
  interval.OnRPM, interval.OffRPM = page:GetCadence(), page:GetCadence()
  interval.OnBPM, interval.OffBPM = page:GetHeartRate(), page:GetHeartRate()
  if kind == Steady then
    interval.OnPower = PowerOf(page:GetTargetPower(), interval.OnPower)
    interval.OffPower = interval.OnPower
  elseif kind ~= FreeRide and kind ~= None then
    interval.OnPower = PowerOf(page:GetPowerRangeOn(), interval.OnPower)
    interval.OffPower = PowerOf(page:GetPowerRangeOff(), interval.OffPower)
  end
  return interval
end

-- Its last figure raises the check.
local function FillFields(interval)
  local page, kind = ERG.get_ERGUI().UI_IntervalEdit, interval.Type
  local hour, minute, second = Parts(interval.Length)
  local onPower, offPower, rpm, bpm = Watts(interval.OnPower), Watts(interval.OffPower), interval.OnRPM, interval.OnBPM
  if kind == Warmup then
    page:SetWarmup(hour, minute, second, onPower, offPower, rpm, bpm)
  elseif kind == Ramp then
    page:SetRamp(hour, minute, second, onPower, offPower, rpm, bpm)
  elseif kind == Cooldown then
    page:SetCooldown(hour, minute, second, onPower, offPower, rpm, bpm)
  elseif kind == Steady then
    page:SetSteady(hour, minute, second, onPower, rpm, bpm)
  elseif kind == FreeRide then
    page:SetFreeride(hour, minute, second, rpm, bpm)
  elseif kind == Intervals then
    local onHour, onMinute, onSecond = Parts(interval.OnDuration)
    local offHour, offMinute, offSecond = Parts(interval.OffDuration)
    page:SetIntervals(interval.Repeat, onHour, onMinute, onSecond, offHour, offMinute, offSecond, onPower, offPower,
                      rpm, bpm, interval.OffRPM, interval.OffBPM)
  else
    page:SetNoType()
    ERG.ERGUI_IntervalsEdit_CheckValue()
  end
end

function ERG.ERGUI_IntervalEdit_SetIntervalInfo()
  local page, kind = ERG.get_ERGUI().UI_IntervalEdit, Edited.Interval.Type
  page:SetType(NameOf(kind), TextScale())
  page:SetTypeIcon(IconOf(kind))
  FillFields(Edited.Interval)
end

function ERG.ERGUI_IntervalsEdit_CheckValue()
  local page, interval = ERG.get_ERGUI().UI_IntervalEdit, ReadInterval()
  local length, watts = interval:TotalDuration(), Watts(math.max(interval.OnPower, interval.OffPower))
  local isTooMuch = length > MostSeconds or watts > MostWatts
  local hasPower = interval.Type == FreeRide or interval.OnPower > 0
  local isInTime = page:IsTextTimeCorrect(length)
  page:SetErrorMessage(isTooMuch)
  page:SetSaveButton(interval.Type ~= None and length > 0 and hasPower and isInTime and not isTooMuch)
  page.btn_AddText:SetInteractable(length > 0)
end

-- ---- What's read during an interval

local function EditText(index)
  local dialog, event = ERG.get_ERGUI().UI_TextEventEdit, Edited.Texts[index] or TextEvent{}
  local hour, minute, second = Parts(event.TimeOffset)
  Edited.Text = index
  dialog:SetHour(("%02d"):format(hour))
  dialog:SetMinute(("%02d"):format(minute))
  dialog:SetSecond(("%02d"):format(second))
  dialog:SetMessage(event.Message)
  dialog:SetTotalTime(Clock(ReadInterval():TotalDuration()))
  dialog:Open()
  ERG.ERGUI_TextEventEdit_CheckValue()
end

local function ReadText()
  local dialog = ERG.get_ERGUI().UI_TextEventEdit
  return TextEvent{TimeOffset = SecondsOf(dialog:GetHour(), dialog:GetMinute(), dialog:GetSecond()),
                   Message = dialog:GetMessage()}
end

-- It can be saved while it says something and comes in time.
function ERG.ERGUI_TextEventEdit_CheckValue()
  local event = ReadText()
  local isInTime = event.TimeOffset < ReadInterval():TotalDuration()
  ERG.get_ERGUI().UI_TextEventEdit.btn_Save:SetInteractable(isInTime and event.Message:find("%S") ~= nil)
end

function ERG.Click_ERG_TextEventEdit_Cancel() ERG.get_ERGUI().UI_TextEventEdit:Close() end

function ERG.Click_ERG_TextEventEdit_Save()
  Edited.Texts[Edited.Text] = ReadText()
  ERG.Click_ERG_TextEventEdit_Cancel()
  ERG.RecheckTextEvent()
end

local function ShowText(index, event)
  local page = ERG.get_ERGUI().UI_IntervalEdit
  local row = page:AddText()
  row.setTime = event.TimeOffset
  row:SetTime(Time(event.TimeOffset))
  row:SetMessage(event.Message)
  row.CheckTime = function(length)  -- one that comes too late for its interval is red
    row:SetTimeColor(row.setTime < length)
    return row.setTime < length
  end
  row.btn_Edit:SetListener(function() EditText(index) end)
  row.btn_Remove:SetListener(function()
    table.remove(Edited.Texts, index)
    page:RemoveTextEvent(row)
    ERG.RecheckTextEvent()
  end)
end

local function ShowTexts()
  ERG.get_ERGUI().UI_IntervalEdit:ClearTextEvent()
  for i, event in ipairs(Edited.Texts) do ShowText(i, event) end
end

-- In the order in which they're read.
function ERG.RecheckTextEvent()
  table.sort(Edited.Texts, function(a, b) return a.TimeOffset < b.TimeOffset end)
  ShowTexts()
  ERG.ERGUI_IntervalsEdit_CheckValue()
end

function ERG.Click_ERG_IntervalEdit_TextEvent_AddText() EditText(#Edited.Texts + 1) end

-- ---- The page of one interval

function ERG.Click_ERG_IntervalEdit_Type()
  local names = {}
  for i, key in ipairs(Names) do names[i] = Say(key) end
  local typed = ReadInterval()
  local kind = typed.Type
  TrainingTools.ShowList(names, kind == None and -1 or kind, ERG.get_ERGUI().img_icons_Type, function(chosen)
    if chosen == kind then return end
    Edited.Interval = MakeInterval(chosen)
    if kind == None and chosen ~= Intervals then  -- what was typed before stays
      for _, field in ipairs{"Length", "OnRPM", "OffRPM", "OnBPM", "OffBPM"} do
        if typed[field] > 0 then Edited.Interval[field] = typed[field] end
      end
    end
    ERG.ERGUI_IntervalEdit_SetIntervalInfo()
  end)
end

-- Without an index it's a new one, at the end.
local function EditInterval(index)
  local page, interval = ERG.get_ERGUI().UI_IntervalEdit, index and Copy(Draft.Intervals[index]) or MakeInterval(None)
  Edited = {Index = index, Interval = interval, Texts = interval.TextEvents}
  page:Open()
  page:SetTitle(Say("ERG_CUSTOM_HEAD_INT") .. " " .. (index or #Draft.Intervals + 1), TextScale())
  page.btn_Delete:SetActive(index ~= nil)
  ShowTexts()
  ERG.ERGUI_IntervalEdit_SetIntervalInfo()
end

function ERG.Click_ERG_IntervalEdit_Cancel() ERG.get_ERGUI().UI_IntervalEdit:Close() end

function ERG.Click_ERG_IntervalEdit_Delete()
  table.remove(Draft.Intervals, Edited.Index)
  ERG.Click_ERG_IntervalEdit_Cancel()
  Change()
end

function ERG.ERGUI_IntervalEdit_SaveCurrentIntervalInfo()
  local interval = ReadInterval()
  interval.TextEvents = Edited.Texts
  Draft.Intervals[Edited.Index or #Draft.Intervals + 1] = interval
  Change()
end

function ERG.Click_ERG_IntervalEdit_OK()
  ERG.ERGUI_IntervalEdit_SaveCurrentIntervalInfo()
  ERG.Click_ERG_IntervalEdit_Cancel()
  if not Edited.Index then Page():ScrollTo(#Draft.Intervals - 1) end
end

function ERG.Click_ERG_CreateLesson_AddInterval() EditInterval() end

-- What a block of the strip does when it's pressed, copied or put elsewhere by hand.
function Editor.Bind(block)
  local from
  block.btn_Edit:SetListener(function() EditInterval(IndexOf(block)) end)
  block.btn_Copy:SetListener(function()
    local index = IndexOf(block)
    table.insert(Draft.Intervals, index + 1, Copy(Draft.Intervals[index]))
    Change()
  end)
  block.OnBeforeDragBegin = function() from = IndexOf(block) end
  block.OnDragEnd = function()
    local to = IndexOf(block)
    if to == from then return end
    table.insert(Draft.Intervals, to, table.remove(Draft.Intervals, from))
    Draft.IsChanged = true
  end
end

-- ---- Its name, and the end

local function Close()
  Page():Close()
  Draft = nil
end

local function Save()
  local isSaved, fault = pcall(TrainingTools.SaveOwn, MakeLesson(), ERG.SetLessonAndSetUI)
  if not isSaved then
    print(fault)
    return VorlixSystem.ShowToast("EDIT_NOT_SAVED", 5)
  end
  if Draft.File == "" then ERG.get_ERGUI().UI_LessonList:SetFirstPosition() end  -- where new ones are
  Close()
  ERG.Click_ERG_DetailPage_Back()
  ERG.SetLessonAndSetUI()
end

-- A new one, or what another one has become.
function ERG.ERGUI_CreateLesson_Over() Save() end
function ERG.ERGUI_EditLesson_Over() Save() end

local function End()
  if Draft.File == "" then ERG.ERGUI_CreateLesson_Over() else ERG.ERGUI_EditLesson_Over() end
end

local function EditName(isLast)
  isToBeSaved = isLast
  local dialog = ERG.get_ERGUI().UI_DescriptionEdit
  dialog:SetTitle(Draft.Name == "TITLE_UNTITLED" and "" or Draft.Name)
  dialog:SetDescription(Draft.Description)
  dialog:Open()
end

function ERG.Click_ERG_CreateLesson_DescriptionEdit() EditName(false) end

function ERG.Click_ERG_DescriptionEdit_Cancel() ERG.get_ERGUI().UI_DescriptionEdit:Close() end

function ERG.Click_ERG_DescriptionEdit_OK()
  local dialog = ERG.get_ERGUI().UI_DescriptionEdit
  local name = dialog:GetTitle():match("^%s*(.-)%s*$")
  Draft.Name, Draft.Description = name ~= "" and name or "TITLE_UNTITLED", dialog:GetDescription()
  ERG.Click_ERG_DescriptionEdit_Cancel()
  Change()
  if isToBeSaved then End() end
end

-- One without a name gets the chance of one.
function ERG.Click_ERG_CreateLesson_Create()
  if Draft.Name == "TITLE_UNTITLED" then EditName(true) else End() end
end

function ERG.Click_ERG_CreateLesson_Preview()
  Page():SetActive(false)  -- only for a while
  ERG.Preview(MakeLesson())
end

function ERG.Click_ERG_Preview_Back()
  ERG.Click_ERG_DetailPage_Back()
  Page():SetActive(true)
end

-- What was changed is given up only after a question. The list behind is read anew where it may have changed.
function ERG.Click_ERG_CreateLesson_Close(isForceRead)
  local function Leave()
    Close()
    if isForceRead then ERG.SetLessonAndSetUI() end
  end
  if not Draft.IsChanged then return Leave() end
  TrainingTools.Confirm(Say("ERG_EDIT_LEAVE_ASK"), Say("BTN_LABEL_DISCARD"), Leave)
end

-- The app's own workouts name their texts. Whoever changes one sees what the rider reads.
local function Translated(intervals)
  for _, interval in ipairs(intervals) do
    local texts = interval.TextEvents
    for _, text in ipairs(texts) do text.Message = TrainingTools.TextOfLesson(text.Message) end
    interval.TextEvents = texts
  end
  return intervals
end

-- From nothing, from a workout, or a copy of one.
function Editor.Open(lesson, isNew)
  Draft = {File = "", Name = "TITLE_UNTITLED", Description = "", Author = MemberInfo.Profile().member_display_name,
           Intervals = {}}
  if lesson then
    Draft.Name, Draft.Intervals = lesson.Name, Translated(lesson.Intervals)
    if lesson.Name ~= "TITLE_UNTITLED" then Draft.Name = TrainingTools.TextOfLesson(lesson.Name) end
    Draft.Description = TrainingTools.TextOfLesson(lesson.Description)
    if not isNew then Draft.File, Draft.Author = lesson.DataName, lesson.Author end
  end
  Page():Open()
  Show()
  Page():SetFirstContentPosition()
end

function Editor.Init()
  local erg, page = ERG.get_ERGUI(), Page()
  page.btn_Close:SetListener(function() ERG.Click_ERG_CreateLesson_Close(false) end)
  page.btn_CreateLesson:SetListener(ERG.Click_ERG_CreateLesson_Create)
  page.btn_DescriptionEdit:SetListener(ERG.Click_ERG_CreateLesson_DescriptionEdit)
  page.btn_icon_DescriptionEdit:SetListener(ERG.Click_ERG_CreateLesson_DescriptionEdit)
  page.btn_Middle_AddInterval:SetListener(ERG.Click_ERG_CreateLesson_AddInterval)
  page.btn_AddInterval:SetListener(ERG.Click_ERG_CreateLesson_AddInterval)
  page.btn_Preview:SetListener(ERG.Click_ERG_CreateLesson_Preview)

  local interval = erg.UI_IntervalEdit
  interval.OnEditValue = ERG.ERGUI_IntervalsEdit_CheckValue
  interval.OnEditIntervalTime = function()
    interval:SetIntervalTotalTime(Clock(ReadInterval():TotalDuration()))
  end
  interval.btn_AddText:SetListener(ERG.Click_ERG_IntervalEdit_TextEvent_AddText)
  interval.btn_Type:SetListener(ERG.Click_ERG_IntervalEdit_Type)
  interval.btn_Cancel:SetListener(ERG.Click_ERG_IntervalEdit_Cancel)
  interval.btn_Delete:SetListener(ERG.Click_ERG_IntervalEdit_Delete)
  interval.btn_OK:SetListener(ERG.Click_ERG_IntervalEdit_OK)

  erg.UI_TextEventEdit.OnTextEventTimeEndEdit = ERG.ERGUI_TextEventEdit_CheckValue
  erg.UI_TextEventEdit.btn_Cancel:SetListener(ERG.Click_ERG_TextEventEdit_Cancel)
  erg.UI_TextEventEdit.btn_Save:SetListener(ERG.Click_ERG_TextEventEdit_Save)
  erg.UI_DescriptionEdit.btn_Cancel:SetListener(ERG.Click_ERG_DescriptionEdit_Cancel)
  erg.UI_DescriptionEdit.btn_OK:SetListener(ERG.Click_ERG_DescriptionEdit_OK)
end
