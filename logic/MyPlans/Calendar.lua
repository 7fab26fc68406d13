-- Days as "2025-06-11", and the month in which a plan is followed.
Calendar = {}

local Done <const>, LeftOut <const> = 1, 2  -- planned workouts, as the service counts

local function Parts(date)
  local year, month, day = date:match("^(%d+)-(%d+)-(%d+)")
  return tonumber(year), tonumber(month), tonumber(day)
end
Calendar.Parts = Parts

function Calendar.DaysIn(year, month)
  if month == 2 then return (year % 4 == 0 and year % 100 ~= 0 or year % 400 == 0) and 29 or 28 end
  return (month == 4 or month == 6 or month == 9 or month == 11) and 30 or 31
end

-- Days since a Monday long ago.
function Calendar.Count(date)
  local year, month, day = Parts(date)
  if month < 3 then year, month = year - 1, month + 12 end
  return 365 * year + year // 4 - year // 100 + year // 400 + (153 * (month - 3) + 2) // 5 + day + 1
end

-- So many days before a date; below 0 after it.
function Calendar.Before(date, days)
  local year, month, day = Parts(date)
  day = day - days
  while day < 1 do
    month = month - 1
    if month == 0 then year, month = year - 1, 12 end
    day = day + Calendar.DaysIn(year, month)
  end
  while day > Calendar.DaysIn(year, month) do
    day = day - Calendar.DaysIn(year, month)
    month = month + 1
    if month == 13 then year, month = year + 1, 1 end
  end
  return ("%04d-%02d-%02d"):format(year, month, day)
end

function Calendar.IsDay(date)
  if not date:find("^%d%d%d%d%-%d%d%-%d%d$") then return false end
  local year, month, day = Parts(date)
  return month >= 1 and month <= 12 and day >= 1 and day <= Calendar.DaysIn(year, month)
end

local function NameOf(month)
  local names = {}
  for name in Say("CALENDAR_MONTHS"):gmatch("%S+") do names[#names + 1] = name end
  return names[month]
end

-- A day that nothing was planned for has no state. Those that are over are light.
local function FillCell(cell, day, state, isToday)
  local isOver = state == Done or state == LeftOut
  cell:SetText(tostring(day))
  cell:SetTextColor(isOver and "background" or state and "text" or "muted")
  cell:SetButtonInnerColor(isOver and "text" or state and "raised" or "clear")
  cell:SetButtonOutterColor(isToday and "accent" or "clear")
  cell:SetWellDisplay(state == Done)
  cell:SetFailDisplay(state == LeftOut)
end

-- `days` has the planned workouts by their day: {State, Text}.
function Calendar.Open(days)
  local page, today = TrainingTools.GetPlans().UI_Calendar, TrainingTools.GetToday()
  local year, month = Parts(today)

  local function Tell(date)
    local _, itsMonth, itsDay = Parts(date)
    local words = {MONTH = NameOf(itsMonth), DAY = itsDay, WHAT = days[date] and days[date].Text or Say("PLAN_REST_TODAY")}
    page:SetInformation((Say("CALENDAR_DAY"):gsub("%[(%u+)%]", words)))
  end
  local function Show()
    local first = ("%04d-%02d-"):format(year, month)
    local before = Calendar.Count(first .. "01") % 7
    page:Close()  -- and the cells of the last one with it
    page:SetYearText(tostring(year))
    page:SetMonthText(NameOf(month))
    page:CreateItems(before + Calendar.DaysIn(year, month))
    for i, cell in ipairs(page.m_dateItems) do
      local date = first .. ("%02d"):format(i - before)
      cell:SetImgButtonDisplay(i > before)
      cell:SetTextVisibility(i > before)
      if i > before then
        FillCell(cell, i - before, days[date] and days[date].State, date == today)
        cell:OnBtnClick(function() Tell(date) end)
      end
    end
    page:Open()
    if today:sub(1, #first) == first then Tell(today) else page:SetInformation("") end
  end
  local function Turn(by)
    month = month + by
    if month == 0 then year, month = year - 1, 12 elseif month == 13 then year, month = year + 1, 1 end
    Show()
  end

  page.btn_Close:SetListener(function() page:Close() end)
  page.btn_month_prev:SetListener(function() Turn(-1) end)
  page.btn_month_next:SetListener(function() Turn(1) end)
  Show()
end
