-- A monkey: clicks, types, drags and presses keys on whatever is on screen, while the service is slow, fails or is
-- absent and the app is closed or killed now and then. The same seed gives (nearly) the same monkey.
--
--   tools/monkey/monkey [SEED [STEPS]]           runs it and sums up; see there for more
--   tools/monkey/monkey-shorten RUN.LOG 'TEXT'   finds the shortest journey that makes the error TEXT
--
-- It knows no page. The app tells what can be pressed, and it presses that, sooner what it has hit seldom.
local SEED <const>, STEPS <const> = 1, 3000
local FAULTS <const>, KILLS <const> = true, true     -- whether the service fails, whether the app is closed and killed
local DAMAGE <const> = false                          -- whether files of the app are damaged
local PLACE <const> = ""                              -- where it begins and stays, as restart() has it; "" is the app itself
local SHAPES <const> = {{1920, 1080}, {1920, 1080}, {1024, 768}, {960, 1080}, {3440, 1440}, {640, 400}, {5120, 2160},
                        {300, 200}, {1080, 1920}}

-- What a person would type, by the name of the field ({n}: a number). Anything else gets a number.
local SENSIBLE <const> = {
  {"Acc", "rider"}, {"Pw", "ride1234"}, {"Mail", "new{n}@example.test"}, {"Id", "new{n}"}, {"Display", "New {n}"},
  {"Height", "170"}, {"Weight", "70"}, {"Year", "1990"}, {"Month", "5"}, {"Day", "17"},
}
local NONSENSE <const> = {
  "", " ", "0", "-1", "99999999999999999999", "1e308", "nan", "ä 安 👩‍🚴 é", "<b>x</b><colour=", "'; DROP TABLE members; --",
  "%s%n{0}{}", "../../etc/passwd", "\u{202E}abc", ("long "):rep(400), "\t\n\r", "a\u{0}b", "3.14,15",
}
local KEYS <const> = {"Tab", "Tab", "Tab", "Return", "Return", "Space", "Escape", "Escape", "Left", "Right", "Up", "Down",
                      "Backspace", "Delete", "Home", "End", "F1", "F11", "A"}
-- The way in, for when nobody is signed in: what is visible, and what to do then. Half of the time a step is left out.
local WAY_IN <const> = {
  {"Page_SignIn/Btn_Register", {"click", "Page_SignIn/Btn_Register"}, {"run_for", 1}},
  {"Page_CreateAcc/Btn_Next", {"write", "Page_CreateAcc/Input_Email", "new{n}@example.test"},
   {"write", "Page_CreateAcc/Input_Pw", "ride1234"}, {"write", "Page_CreateAcc/Input_RePw", "ride1234"},
   {"click", "Page_CreateAcc/Btn_Next"}, {"run_for", 1}},
  {"Page_FillProfile/Btn_Done", {"write", "Page_FillProfile/Input_Id", "new{n}"},
   {"write", "Page_FillProfile/Input_Display", "New {n}"}, {"write", "Page_FillProfile/Input_HeightCm", "168"},
   {"write", "Page_FillProfile/Input_WeightKg", "61.5"}, {"click", "Page_FillProfile/Btn_Gender"}, {"run_for", 1},
   {"click", "UI_MenuList/Window/Viewport/Content/1"}, {"write", "Page_FillProfile/Input_Birth/Input_Year", "1990"},
   {"write", "Page_FillProfile/Input_Birth/Input_Month", "2"}, {"write", "Page_FillProfile/Input_Birth/Input_Day", "28"},
   {"click", "Page_FillProfile/Btn_Done"}, {"run_for", 1}},
  {"Page_SignIn/Btn_SignIn", {"write", "Page_SignIn/Input_Acc", "rider"}, {"write", "Page_SignIn/Input_Pw", "ride1234"},
   {"click", "Page_SignIn/Btn_SignIn"}, {"run_for", 1}},
  {"Page_SelectServer/Btn_Ready", {"click", "Page_SelectServer/Btn_Ready"}, {"run_for", 3}},
}
-- And the way out.
local WAY_OUT <const> = {"VorlixSystem", "LogoutBackToLogin"}
-- What a healthy app shows sooner or later. So many steps without any of it, or with nothing but one thing to press, and
-- the monkey says that it's stuck.
local LANDMARKS <const> = {"Page_SignIn", "UI_Menu", "PageIndoor", "UI_GroupRideHome", "UI_Competition", "UI_OutputInfo",
                           "UI_EditorV5"}
local PATIENCE <const> = 700
-- What the app may log as an error when the service answers nonsense or nothing, and when a file is damaged.
local EXPECTED <const> = {"Response Result NULL", "no JSON"}
local EXPECTED_OF_DAMAGE <const> = {"can't be used", "there's no ", "不存在"}
-- The question whether the app shall be closed, and its answer "no". In a journey the app goes on after a "yes".
local QUIT <const>, STAY <const> = {"UI_Popup/WindowPopup/Message", "Quit"}, "ButtonRoot/Button0"

math.randomseed(SEED)
local random <const> = math.random
local function one_of(list) return list[random(#list)] end

local step, broken_for, lastLandmark, lastChange = 0, 0, 0, 0
local hits, things, fields = {}, {}, {}               -- how often each thing was hit, their names, and what takes text
local pressed                                         -- the last thing
local crashes, errors, stuck = 0, 0, 0

local function note(kind, what) print(("MONKEY step %d %s: %s"):format(step, kind, what)) end

-- ---- What it does, each told as a line that a journey can repeat

local DO <const> = {                                  -- looked up anew each time: a new app brings new operations
  click = function(...) return click(...) end, write = function(...) return write(...) end,
  drag = function(...) return drag(...) end, key = function(...) return key(...) end,
  run_for = function(...) return run_for(...) end, wait_for = function(...) return wait_for(...) end,
  call = function(...) return call(...) end, resize = function(...) return resize(...) end,
  device = function(...) return device(...) end, service = function(...) return service(...) end,
  picture = function(...) return picture(...) end, restart = function() return restart(PLACE) end,
  kill = function() return kill(PLACE) end,
  start_ride = function(...) return start_ride(...) end, fetch_route = function(...) return fetch_route(...) end,
  minimize = function(...) return minimize(...) end, watch = function(...) return watch(...) end,
  set_clock = function(...) return set_clock(...) end, sleep = function(...) return sleep(...) end,
  damage = function(file) return put(file, read(file):sub(1, #read(file) // 2)) end,
  enter_lobby = function(...) return enter_lobby(...) end, enter_sprint = function() return enter_sprint() end,
  pair_trainer = function() return pair_trainer() end, pair_treadmill = function() return pair_treadmill() end,
  join_group_ride = function(...) return join_group_ride(...) end, start_group_ride = function() return start_group_ride() end,
  plan_group_ride = function(...) return plan_group_ride(...) end,
}

local function written(value)
  if type(value) == "string" then return (("%q"):format(value):gsub("\\\n", "\\n"):gsub("\r", "\\r")) end
  if type(value) ~= "table" then return tostring(value) end
  local parts = {}
  for name, one in pairs(value) do parts[#parts + 1] = name .. " = " .. written(one) end
  table.sort(parts)
  return "{" .. table.concat(parts, ", ") .. "}"
end

-- What is wrong with the app is noted, what is wrong with the monkey's wish isn't. Gives the result, or nil and why not.
local function try(name, ...)
  local told = {}
  for i, value in ipairs{...} do told[i] = written(value) end
  if name ~= "picture" and not (name == "service" and #told == 0) then
    print(("> %s(%s)"):format(name, table.concat(told, ", ")))
  end
  local ok, result = pcall(DO[name], ...)
  if ok then return result end
  local fault = tostring(result)
  if fault:find("the app's log has an error", 1, true) then
    errors = errors + 1
  elseif fault:find("due for a minute", 1, true) then
    errors = errors + 1
    note("HANGS", fault)
  elseif fault:find("the app", 1, true) and (fault:find("crashed") or fault:find("ended") or fault:find("doesn't end")) then
    if not fault:find("starts it again", 1, true) then
      note("END", fault)
      if not fault:find("the app has ended", 1, true) then crashes = crashes + 1 end
    end
    pcall(restart, PLACE)
    lastLandmark, lastChange = step, step
  end
  return nil, fault
end

-- An error on the way out keeps the app from being started again.
local function again(operation)
  local _, fault = try(operation)
  if fault then try("restart") end
  lastLandmark, lastChange = step, step
end

-- ---- Fingers and keys

-- Of some things that can be pressed now, the one that was tried least.
local function choose()
  local ok, there = pcall(pressable)
  if not ok or #there == 0 then return end
  local best
  for _ = 1, math.min(4, #there) do
    local thing = one_of(there)
    if not best or (hits[thing] or 0) < (hits[best] or 0) then best = thing end
  end
  if best ~= pressed then lastChange = step end
  if not hits[best] then things[#things + 1] = best end
  hits[best] = (hits[best] or 0) + 1
  return best
end

local function press()
  pressed = choose()
  if pressed then try("click", pressed) end
  return pressed
end

local function sensible(path)
  for _, pair in ipairs(SENSIBLE) do
    if path:match("[^/]*$"):find(pair[1], 1, true) then return (pair[2]:gsub("{n}", tostring(random(99)))) end
  end
  return tostring(random(300))
end

local function type_something()
  local path = press()
  for _ = 1, 3 do                                     -- the field may lie around what was hit
    if not path or not visible(path) then return end
    local _, fault = try("write", path, random() < 0.6 and sensible(path) or one_of(NONSENSE))
    if not fault then fields[path] = true return end
    path = path:match("^(.*)/[^/]+$")
  end
end

-- All that asks for something on this page, then a button: the way through a form.
local function fill_form()
  for _, thing in ipairs(things) do
    local isField = fields[thing] or thing:match("[^/]*$"):find("Input", 1, true)
    if isField and visible(thing) then try("write", thing, sensible(thing)) end
  end
  for _, thing in ipairs(things) do
    local name = thing:match("[^/]*$")
    if name:find("Next") or name:find("Done") or name:find("Send") or name:find("OK") or name:find("Save") then
      if visible(thing) then try("click", thing) return try("run_for", 1) end
    end
  end
end

local function drag_something()
  local thing = choose()
  if thing then try("drag", thing, random(-900, 900), random(-600, 600)) end
end

local function go_back()
  pressed = "Escape"
  try("key", pressed)
end

local function change_devices()
  try("device", one_of{{power = random(0, 2000)}, {cadence = random(0, 200)}, {heart_rate = random(0, 220)},
                       {lost = one_of{"Sim Trainer", "Sim Power", "Sim HR"}, seconds = random(1, 60)}})
end

local function come_in()
  for _, way in ipairs(WAY_IN) do
    if random() < 0.5 and visible(way[1]) then
      local number = tostring(random(9999))
      for i = 2, #way do
        local operation, path, value = table.unpack(way[i])
        try(operation, path, type(value) == "string" and value:gsub("{n}", number) or value)
      end
    end
  end
end

local function go_out()
  if visible("UI_Menu") then try("call", table.unpack(WAY_OUT)) end
end

-- ---- Trouble

-- One of all requests that were made so far, or everything.
local function some_path()
  local paths = {"/", "/"}
  for request in pairs(try("service") or {}) do
    local path = request:match("^%u+ (/[^/]*/?[%a]*)")
    if path and not path:find("^/test") then paths[#paths + 1] = path end
  end
  table.sort(paths)
  return one_of(paths)
end

local function break_service()
  local fault = {path = some_path()}
  local kind = random(7)
  if kind == 1 then fault.absent = true
  elseif kind == 2 then fault.code = one_of{400, 403, 404, 408, 409, 426, 429, 500, 502, 503}
  elseif kind == 3 then fault.code = 401; fault.times = 1
  elseif kind == 4 then fault.delay = random() * 2
  elseif kind == 5 then fault.body = one_of{"", "no JSON", "{", "[]", "null", '{"response_data":null}', '{"response_success":true,"response_data":[1,"x"]}'}
  elseif kind == 6 then fault.speed = 20000
  else fault.absent = true; fault.times = random(3) end
  try("service", fault)
  broken_for = random(5, 60)
end

-- Half of a file is left, as after a full disk or a torn copy. Pictures are most of them, and the least.
local function damage_something()
  local names = files("app")
  local name
  for _ = 1, 20 do
    name = one_of(names)
    if not name:find("texture_") and not name:find("material_") then break end
  end
  try("damage", "app/" .. name)
end

local function is_asking_to_quit()
  local ok, said = pcall(text, QUIT[1])
  return ok and said:find(QUIT[2], 1, true) ~= nil
end

-- Who closed the app by its own question starts it again.
local function start_after_quitting()
  if is_asking_to_quit() or pressed and (pressed == "Escape" or pressed:find(STAY, 1, true)) then return end
  again("restart")
end

-- With a healthy service there's always a way on, or the monkey has found a trap.
local function look_for_traps()
  if broken_for > 0 then lastLandmark, lastChange = step, step return end
  for _, name in ipairs(LANDMARKS) do
    if visible(name) then lastLandmark = step end
  end
  for _, way in ipairs(WAY_IN) do
    if visible(way[1]) then lastLandmark = step end
  end
  local why = step - lastLandmark > PATIENCE and "none of the landmarks"
    or step - lastChange > PATIENCE / 2 and "nothing to press but " .. tostring(pressed)
  if not why then return end
  stuck = stuck + 1
  note("STUCK", ("%s for a long time; see stuck-%d.png"):format(why, stuck))
  try("picture", "stuck-" .. stuck .. ".png")
  again("restart")
end

local function in_ride()
  local ok = pcall(call, "Ride", "GetFrame")
  return ok
end
-- Into some ride, as far as the way is free.
local function go_riding()
  if in_ride() or not visible("UI_Menu") then return end
  lastTry = step
  local isFree = false                                 -- no page lies over the lobby
  for _, thing in ipairs(pressable()) do isFree = isFree or thing:find("UI_Menu/btn_Competition", 1, true) end
  if not isFree then return end
  local kind = random(10)
  try("device", {power = random(80, 350), cadence = random(60, 110)})
  if random() < 0.4 then try("pair_trainer") end
  if kind <= 3 then
    local route = one_of{"route_lagoon", "route_harbour", "route_kestrel", "route_orchard"}
    local fetched = try("fetch_route", route)
    if not fetched or fetched.outcome ~= "done" then return end
    try("start_ride", "FreeRide", route, {HasWarmUp = random() < 0.5, Sport = random() < 0.2 and "Running" or "Cycling"})
  elseif kind <= 6 then try("enter_sprint")
  elseif kind <= 8 then
    try("fetch_route", "route_harbour")
    try("plan_group_ride", {title = "Monkey " .. random(99), route = "Lantern Harbour", ends = random(2, 3), meets = 1,
                            starts = random(2, 4), is_race = random() < 0.5})
    try("watch", false) try("run_for", 70) try("watch", true)
    try("start_group_ride")
  else
    try("join_group_ride", "Coffee first")
  end
  try("run_for", 5)
end

-- The app ends in mid-ride, and is asked to go on there.
local function resume()
  if not in_ride() then return end
  again("kill")
  if random() < 0.3 then try("sleep", one_of{0.1, 8, 24}) end
  for _ = 1, 20 do
    try("run_for", 1)
    if visible("UI_Popup/WindowPopup/ButtonRoot/Button1") then break end
  end
  if not visible("UI_Popup/WindowPopup/ButtonRoot/Button1") then return end
  note("asked", text("UI_Popup/WindowPopup/Message"))
  try("click", "UI_Popup/WindowPopup/ButtonRoot/Button1")
  try("run_for", 20)
  note("resumed", tostring(in_ride()))
end

local lastRide = 0
-- Whoever hasn't ridden for a while starts the app anew and goes.
local function keep_riding()
  if in_ride() then lastRide = step return end
  if step - lastRide < 40 then return end
  lastRide = step
  try("service", {reset = true}) broken_for = 0
  try("restart")
  for _ = 1, 40 do
    try("run_for", 1)
    if visible("UI_Menu") then break end
    if visible("Page_SignIn/Input_Acc") then try("enter_lobby", "rider") break end
    if visible("UI_Popup/WindowPopup") then
      note("asked", text("UI_Popup/WindowPopup/Message"))
      try("click", "UI_Popup/WindowPopup/ButtonRoot/Button" .. random(0, 1))
    end
  end
  try("run_for", 2)
  go_riding()
  if in_ride() then note("RIDES", tostring(step)) end
end

-- Whoever has left the place goes there again.
local function stay()
  if not visible("UI_EditorV5") and not is_asking_to_quit() then again("restart") end
end

local RIDES <const> = PLACE == "" and 1 or 0
local ACTIONS <const> = {
  {8 * RIDES, keep_riding}, {8 * (1 - RIDES), stay},
  {3 * RIDES, go_riding}, {2, function() try("watch", false) try("run_for", random(10, 400)) try("watch", true) end},
  {0.3, function() try("minimize", true) try("run_for", random(1, 400)) try("minimize", false) end},
  {65, press}, {10, drag_something}, {8, type_something}, {4, fill_form},
  {6, function() try("key", one_of(KEYS)) end}, {5, go_back},
  {4, function() try("run_for", random() ^ 3 * 30) end},
  {0.3, function() try("set_clock", one_of{-48, -3, 3, 24}) end}, {0.2, function() try("sleep", one_of{0.1, 8, 24}) end},
  {1, change_devices}, {0.5, go_out}, {0.3, function() try("resize", table.unpack(one_of(SHAPES))) end},
  {FAULTS and 1 or 0, break_service}, {DAMAGE and 0.5 or 0, damage_something},
  {KILLS and 0.8 * RIDES or 0, resume},
  {KILLS and 0.3 or 0, function()
    if step - lastLandmark < 50 and step - lastChange < 50 then again(one_of{"restart", "kill"}) end
  end},
}
local total = 0
for _, action in ipairs(ACTIONS) do total = total + action[1] end
local function act()
  local at = random() * total
  for _, action in ipairs(ACTIONS) do
    at = at - action[1]
    if at < 0 then return action[2]() end
  end
end

if FAULTS then
  for _, text in ipairs(EXPECTED) do expect_error(text, true) end
end
if DAMAGE then
  for _, text in ipairs(EXPECTED_OF_DAMAGE) do expect_error(text, true) end
end
if PLACE == "" then
  try("wait_for", "Page_SignIn", 60)
  pcall(function() bots{race = "harbour_sprint", count = 6, record = true, again = true} end)
  try("enter_lobby")
else
  try("restart")
end
while step < STEPS do
  step = step + 1
  local wasAsking = is_asking_to_quit()
  pcall(act)
  if wasAsking then start_after_quitting() end
  if broken_for > 0 then
    broken_for = broken_for - 1
    if broken_for == 0 then try("service", {reset = true}) end
  end
  if step % 20 == 0 then pcall(look_for_traps) end
  if step % 60 == 0 and random() < 0.7 then pcall(come_in) end
  if step % 250 == 0 then
    try("picture", ("step-%05d.png"):format(step))
    note("so far", ("%d things hit, %d crashes, %d times errors, %d times stuck"):format(#things, crashes, errors, stuck))
  end
end
try("service", {reset = true})
table.sort(things)
for _, thing in ipairs(things) do print(("HIT %5d %s"):format(hits[thing], thing)) end
check(crashes + errors + stuck == 0, ("%d crashes, %d times errors, %d times stuck"):format(crashes, errors, stuck))
