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

local function Page() return TrainingTools.GetERG().UI_CreateLesson end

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

local function Show()
  local page = Page()
  page:SetTitle(Draft.Name == "TITLE_UNTITLED" and Say("TITLE_UNTITLED") or Draft.Name)
  page:SetAuthor(Draft.Author)
  page:ShowIntervals(Draft.Intervals, TrainingTools.GetFTP())
  page.btn_CreateLesson:SetInteractable(#Draft.Intervals > 0)
  page.btn_Preview:SetInteractable(#Draft.Intervals > 0)
end

local function Change()
  Draft.IsChanged = true
  Show()
end

-- ---- One interval

local function EditText(texts, index, length, onDone)
  local dialog = TrainingTools.GetERG().UI_TextEventEdit
  dialog:Show(texts[index] or TextEvent{}, length)
  dialog.btn_Cancel:SetListener(function() dialog:SetActive(false) end)
  dialog.btn_Save:SetListener(function()
    texts[index] = dialog:Read()
    table.sort(texts, function(a, b) return a.TimeOffset < b.TimeOffset end)
    dialog:SetActive(false)
    onDone()
  end)
end

-- Without an index it's a new one, at the end.
local function EditInterval(index)
  local page, ftp = TrainingTools.GetERG().UI_IntervalEdit, TrainingTools.GetFTP()
  local interval = index and Copy(Draft.Intervals[index]) or MakeInterval(None)
  local texts = interval.TextEvents

  local function Check()
    local now = page:Read()
    local length, watts = now:TotalDuration(), math.max(now.OnPower, now.OffPower) * ftp
    local isTooMuch = length > MostSeconds or watts > MostWatts
    local isInTime = #texts == 0 or texts[#texts].TimeOffset < length
    local hasPower = now.Type == FreeRide or now.OnPower > 0
    page:ShowTexts(texts, length)
    page:SetErrorMessage(isTooMuch)
    page:SetSaveButton(now.Type ~= None and length > 0 and hasPower and isInTime and not isTooMuch)
    page.btn_AddText:SetInteractable(length > 0)
  end
  local function PickType()
    local names = {}
    for i, key in ipairs(Names) do names[i] = Say(key) end
    local kind = page:Read().Type
    TrainingTools.ShowList(names, kind == None and -1 or kind, Icons, function(chosen)
      if chosen == kind then return end
      page:Show(MakeInterval(chosen), ftp)
      Check()
    end)
  end

  page:SetActive(true)
  page:SetTitle(Say("ERG_CUSTOM_HEAD_INT") .. " " .. (index or #Draft.Intervals + 1))
  page:Show(interval, ftp)
  page.OnEditValue = Check
  page.OnText = function(i) EditText(texts, i + 1, page:Read():TotalDuration(), Check) end
  page.OnRemoveText = function(i)
    table.remove(texts, i + 1)
    Check()
  end
  page.btn_AddText:SetListener(function() EditText(texts, #texts + 1, page:Read():TotalDuration(), Check) end)
  page.btn_Type:SetListener(PickType)
  page.btn_Cancel:SetListener(function() page:SetActive(false) end)
  page.btn_Delete:SetActive(index ~= nil)
  page.btn_Delete:SetListener(function()
    table.remove(Draft.Intervals, index)
    page:SetActive(false)
    Change()
  end)
  page.btn_OK:SetListener(function()
    local edited = page:Read()
    edited.TextEvents = texts
    Draft.Intervals[index or #Draft.Intervals + 1] = edited
    page:SetActive(false)
    Change()
    if not index then Page():ScrollTo(#Draft.Intervals - 1) end
  end)
  Check()
end

-- ---- Its name, and the end

local function Close()
  Page():SetActive(false)
  Draft = nil
end

local function Save()
  TrainingTools.SaveOwn(MakeLesson(), ERG.Refresh)
  Close()
  ERG.Close()
  ERG.Refresh()
end

local function EditName(onDone)
  local dialog = TrainingTools.GetERG().UI_DescriptionEdit
  dialog:Show(Draft.Name == "TITLE_UNTITLED" and "" or Draft.Name, Draft.Description)
  dialog.btn_Cancel:SetListener(function() dialog:SetActive(false) end)
  dialog.btn_OK:SetListener(function()
    local name = dialog:GetTitle():match("^%s*(.-)%s*$")
    Draft.Name, Draft.Description = name ~= "" and name or "TITLE_UNTITLED", dialog:GetDescription()
    dialog:SetActive(false)
    Change()
    if onDone then onDone() end
  end)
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
  local page = Page()
  page.btn_Close:SetListener(function()
    if not Draft.IsChanged then return Close() end
    TrainingTools.Confirm(Say("ERG_EDIT_LEAVE_ASK"), Say("BTN_LABEL_DISCARD"), Close)
  end)
  -- One without a name gets the chance of one.
  page.btn_CreateLesson:SetListener(function()
    if Draft.Name == "TITLE_UNTITLED" then EditName(Save) else Save() end
  end)
  for _, button in ipairs{page.btn_DescriptionEdit, page.btn_icon_DescriptionEdit} do
    button:SetListener(function() EditName() end)
  end
  for _, button in ipairs{page.btn_Middle_AddInterval, page.btn_AddInterval} do
    button:SetListener(function() EditInterval() end)
  end
  page.btn_Preview:SetListener(function()
    page:SetActive(false)
    ERG.Open(MakeLesson(), function() page:SetActive(true) end)
  end)
  page.OnEdit = function(index) EditInterval(index + 1) end
  page.OnCopy = function(index)
    table.insert(Draft.Intervals, index + 2, Copy(Draft.Intervals[index + 1]))
    Change()
  end
  page.OnMove = function(from, to)
    table.insert(Draft.Intervals, to + 1, table.remove(Draft.Intervals, from + 1))
    Change()
  end
end
