-- A workout that's being made or changed. It's a draft until it's saved: whoever leaves before has changed nothing.
Editor = {}

-- As the app counts the kinds of intervals.
local Warmup <const>, Steady <const>, Intervals <const>, Ramp <const>, FreeRide <const>, Cooldown <const>, None <const> =
  0, 1, 2, 3, 4, 5, 6
local Names <const> = {"ERG_TYPE_WARMUP", "ERG_TYPE_STEADY", "ERG_TYPE_INTERVALS", "ERG_TYPE_RAMP", "ERG_TYPE_FREERIDE",
                       "ERG_TYPE_COOLDOWN"}
local Icons <const> = {"icon_int_warmup", "icon_int_steady", "icon_int_intervals", "icon_int_ramp", "icon_int_freeride",
                       "icon_int_cooldown"}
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

local Draft  -- {File, Name, Description, Author, Intervals, IsChanged}
local Edited  -- of the interval that's open: its Index, none for a new one, the Interval as it was, and its Texts
local isToBeSaved = false  -- once it has a name

local function Page() return ERG.get_ERGUI().UI_CreateLesson end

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

function ERG.ERGUI_CreateLesson_SetIntervalList() Page():ShowIntervals(Draft.Intervals, TrainingTools.GetFTP()) end

-- One block of the strip, which begins after so many seconds. Its place in the row is the strip's matter.
function ERG.ERGUI_CreateLesson_SetIntervalInfo(_, previousTime, interval, block)
  block:Show(interval, previousTime, TrainingTools.GetFTP())
end

local function Show()
  local page = Page()
  page:SetTitle(Draft.Name == "TITLE_UNTITLED" and Say("TITLE_UNTITLED") or Draft.Name)
  page:SetAuthor(Draft.Author)
  ERG.ERGUI_CreateLesson_SetIntervalList()
  page.btn_CreateLesson:SetInteractable(#Draft.Intervals > 0)
  page.btn_Preview:SetInteractable(#Draft.Intervals > 0)
end

local function Change()
  Draft.IsChanged = true
  Show()
end

-- ---- What's read during an interval

local function EditText(index)
  Edited.Text = index
  local length = ERG.get_ERGUI().UI_IntervalEdit:Read():TotalDuration()
  ERG.get_ERGUI().UI_TextEventEdit:Show(Edited.Texts[index] or TextEvent{}, length)
end

-- The dialog knows by itself whether what it says can be saved.
function ERG.ERGUI_TextEventEdit_CheckValue() ERG.get_ERGUI().UI_TextEventEdit:Check() end

function ERG.Click_ERG_TextEventEdit_Cancel() ERG.get_ERGUI().UI_TextEventEdit:SetActive(false) end

function ERG.Click_ERG_TextEventEdit_Save()
  Edited.Texts[Edited.Text] = ERG.get_ERGUI().UI_TextEventEdit:Read()
  ERG.Click_ERG_TextEventEdit_Cancel()
  ERG.RecheckTextEvent()
end

-- In the order in which they're read. One that comes too late for its interval is red.
function ERG.RecheckTextEvent()
  table.sort(Edited.Texts, function(a, b) return a.TimeOffset < b.TimeOffset end)
  ERG.ERGUI_IntervalsEdit_CheckValue()
end

function ERG.Click_ERG_IntervalEdit_TextEvent_AddText() EditText(#Edited.Texts + 1) end

-- ---- One interval

function ERG.ERGUI_IntervalsEdit_CheckValue()
  local page, texts = ERG.get_ERGUI().UI_IntervalEdit, Edited.Texts
  local now = page:Read()
  local length, watts = now:TotalDuration(), math.max(now.OnPower, now.OffPower) * TrainingTools.GetFTP()
  local isTooMuch = length > MostSeconds or watts > MostWatts
  local isInTime = #texts == 0 or texts[#texts].TimeOffset < length
  local hasPower = now.Type == FreeRide or now.OnPower > 0
  page:ShowTexts(texts, length)
  page:SetErrorMessage(isTooMuch)
  page:SetSaveButton(now.Type ~= None and length > 0 and hasPower and isInTime and not isTooMuch)
  page.btn_AddText:SetInteractable(length > 0)
end

function ERG.ERGUI_IntervalEdit_SetIntervalInfo()
  ERG.get_ERGUI().UI_IntervalEdit:Show(Edited.Interval, TrainingTools.GetFTP())
  ERG.ERGUI_IntervalsEdit_CheckValue()
end

function ERG.Click_ERG_IntervalEdit_Type()
  local names = {}
  for i, key in ipairs(Names) do names[i] = Say(key) end
  local typed = ERG.get_ERGUI().UI_IntervalEdit:Read()
  local kind = typed.Type
  TrainingTools.ShowList(names, kind == None and -1 or kind, Icons, function(chosen)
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
  page:SetActive(true)
  page:SetTitle(Say("ERG_CUSTOM_HEAD_INT") .. " " .. (index or #Draft.Intervals + 1))
  page.btn_Delete:SetActive(index ~= nil)
  ERG.ERGUI_IntervalEdit_SetIntervalInfo()
end

function ERG.Click_ERG_IntervalEdit_Cancel() ERG.get_ERGUI().UI_IntervalEdit:SetActive(false) end

function ERG.Click_ERG_IntervalEdit_Delete()
  table.remove(Draft.Intervals, Edited.Index)
  ERG.Click_ERG_IntervalEdit_Cancel()
  Change()
end

function ERG.ERGUI_IntervalEdit_SaveCurrentIntervalInfo()
  local interval = ERG.get_ERGUI().UI_IntervalEdit:Read()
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

-- ---- Its name, and the end

local function Close()
  Page():SetActive(false)
  Draft = nil
end

local function Save()
  local isSaved, fault = pcall(TrainingTools.SaveOwn, MakeLesson(), ERG.SetLessonAndSetUI)
  if not isSaved then
    print(fault)
    return VorlixSystem.ShowToast("EDIT_NOT_SAVED", 5)
  end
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
  ERG.get_ERGUI().UI_DescriptionEdit:Show(Draft.Name == "TITLE_UNTITLED" and "" or Draft.Name, Draft.Description)
end

function ERG.Click_ERG_CreateLesson_DescriptionEdit() EditName(false) end

function ERG.Click_ERG_DescriptionEdit_Cancel() ERG.get_ERGUI().UI_DescriptionEdit:SetActive(false) end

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
  Page():SetActive(false)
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
  Page():SetActive(true)
  Show()
  Page():ScrollTo(0)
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
  page.OnEdit = function(index) EditInterval(index + 1) end
  page.OnCopy = function(index)
    table.insert(Draft.Intervals, index + 2, Copy(Draft.Intervals[index + 1]))
    Change()
  end
  page.OnMove = function(from, to)
    table.insert(Draft.Intervals, to + 1, table.remove(Draft.Intervals, from + 1))
    Change()
  end

  local interval = erg.UI_IntervalEdit
  interval.OnEditValue = ERG.ERGUI_IntervalsEdit_CheckValue
  interval.OnText = function(i) EditText(i + 1) end
  interval.OnRemoveText = function(i)
    table.remove(Edited.Texts, i + 1)
    ERG.RecheckTextEvent()
  end
  interval.btn_AddText:SetListener(ERG.Click_ERG_IntervalEdit_TextEvent_AddText)
  interval.btn_Type:SetListener(ERG.Click_ERG_IntervalEdit_Type)
  interval.btn_Cancel:SetListener(ERG.Click_ERG_IntervalEdit_Cancel)
  interval.btn_Delete:SetListener(ERG.Click_ERG_IntervalEdit_Delete)
  interval.btn_OK:SetListener(ERG.Click_ERG_IntervalEdit_OK)

  erg.UI_TextEventEdit.btn_Cancel:SetListener(ERG.Click_ERG_TextEventEdit_Cancel)
  erg.UI_TextEventEdit.btn_Save:SetListener(ERG.Click_ERG_TextEventEdit_Save)
  erg.UI_DescriptionEdit.btn_Cancel:SetListener(ERG.Click_ERG_DescriptionEdit_Cancel)
  erg.UI_DescriptionEdit.btn_OK:SetListener(ERG.Click_ERG_DescriptionEdit_OK)
end
