-- tool: film
-- A film whose speed changes at eight places is tied to its road there, and what comes of it is as good as the truth.
local file <const> = "work/content/routes/route_harbour/VideoEditorAssets/DuzVideo/Video_DUZ_route_harbour.json"
local changes <const> = 8

--- The frame of each point, and the points that were made by hand.
local function read_table(name)
  local frames, points = {}, {}
  for point, frame, hand in read(name):gmatch("%[%s*[%d%.]+,%s*(%d+),%s*(%d+),%s*(%d)") do
    frames[tonumber(point)] = tonumber(frame)
    if hand == "1" then points[#points + 1] = point .. ":" .. frame end
  end
  return frames, points
end

--- All of it but where the camera stood just then.
local function points_of(name) return read(name):match("^(.-)\"CameraData\"") end

--- As a person does: so many steps at once.
local function step(bar, from, to)
  if from == to then return end
  write(bar .. "/Controls/imp_multiple", tostring(math.abs(to - from)))
  click(bar .. "/Controls/" .. (to > from and "btn_nextX10" or "btn_previousX10"))
end

wait_for("VideoEditor", 20)
wait_for("g_refPoint#2", 20)
run_for(2)
picture("start.png")

local truth <const> = read_table("app/Video/route_harbour/points.json")
local last <const> = #truth
local point, frame = 0, 0
for change = 1, changes do
  local there = change == changes and last or (last + 1) * change // changes
  step("ui_player", point, there)
  step("ui_video", frame, truth[there])
  click("Button_Record")
  point, frame = there, truth[there]
end
run_for(1)
picture("recorded.png")

restart()  -- somebody has closed the window
wait_for("g_refPoint#" .. changes + 1, 30)
run_for(1)
picture("back.png")
step("ui_player", 0, point)
step("ui_video", 0, frame)

click("btn_newExport")
local made, by_hand = read_table(file)
local most, even = 0, 0
for i = 0, last do
  most = math.max(most, math.abs(made[i] - truth[i]))
  even = math.max(even, math.abs(truth[last] * i // last - truth[i]))
end
check(#by_hand == changes + 1, #by_hand .. " points were made by hand")
check(most <= 2, "a row is " .. most .. " frames off; an even spread would be " .. even)
picture("exported.png")

-- Played from any place, both go there together.
--- What the bars show: the film's frame and the rider's point.
local function places()
  local function number(bar) return tonumber(text(bar .. "/Controls/Place/t_left"):match(">(%d+)<")) end
  return number("ui_video"), number("ui_player")
end
step("ui_video", truth[last], 5000)
for _, bar in ipairs{"ui_video", "ui_player"} do
  click(bar .. "/Controls/btn_play")
  run_for(10)
  local seen, at = places()
  check(seen > 5100 and math.abs(seen - truth[at]) < 18, "film and road go together: " .. seen .. " at " .. at)
  click(bar .. "/Controls/btn_play")
  step("ui_player", at, 500)
end

click("Road/Frame/Stops")
click("g_refPoint#4/Values/t_index")
click("ui_player/Controls/btn_play")
run_for(60)
local seen, at = places()
check(at == (last + 1) * 4 // changes and seen == truth[at], "it waits at the next point: " .. seen .. " at " .. at)
check(text("text_NowPointIndex") == "4", "which is chosen then")
picture("stopped.png")
click("Road/Frame/Stops")

-- A camera of its own for the fourth point.
click("g_refPoint#4/Values/t_index")
check(text("text_NowPointIndex") == "3", "a press on a row chooses it")
check(text("ui_player/Controls/Place/t_left"):find(">315<"), "and the rider goes there")
click("btn_camera")
write("inp_cameraDistance", "5.5")
key("Return")
run_for(2)
picture("camera.png")
click("btn_Save")
click("btn_AddPoint")

-- What was exported comes back, whatever happened to the list.
click("btn_newExport")
local saved <const>, points <const> = read(file), points_of(file)
click("g_refPoint#2/Values/btn_remove")
click("g_refPoint#2/Values/btn_remove")
click("btn_newImport")
click("btn_newExport")
check(points_of(file) == points, "the same points and cameras")
check(saved:find("%s5%.5,"), "the camera's distance is among them")

-- The same from two files, one for the cameras.
click("btn_export")
check(read(file:gsub("DuzVideo/Video", "CameraSetting/Camera")):find("%s5%.5,"), "cameras have a file of their own")
check(not read(file):find("%s5%.5,"), "and aren't in the other")
click("g_refPoint#2/Values/btn_remove")
click("btn_import")
click("btn_newExport")
check(points_of(file) == points, "from both files it's the same")

-- A damaged file changes nothing.
put(file, saved:sub(1, #saved // 2))
click("btn_newImport")
run_for(0.5)
picture("damaged.png")
check(visible("Note") and visible("g_refPoint#9") and not visible("g_refPoint#10"), "the points are still there")
click("btn_newExport")
check(points_of(file) == points, "with their cameras")

-- Two rows in the wrong order: they're named, and the file stays.
write("g_refPoint#3/Values/imp_point", "600")
key("Return")
click("btn_newExport")
run_for(0.5)
picture("order.png")
check(text("Note/Text"):find("Rows 2 and 3") and points_of(file) == points, "nothing was saved")

-- The road has become longer since: its last point is still the last, and the author hears of the others.
local shorter = {}
for i = 0, last - 20 do
  shorter[#shorter + 1] = ("[%d,%d,%d,%d]"):format(i * 5, i, i * 19, (i == 0 or i == last - 20) and 1 or 0)
end
put(file, '{"Data":[' .. table.concat(shorter, ",") .. '],"FrameRate":24}')
click("btn_newImport")
run_for(0.2)
check(text("Note/Text"):find("20 points longer"), "it's told")
check(text("g_refPoint#2/Values/imp_point") == tostring(last), "the end is the end")

-- 250 points over three pages.
local rows = {}
for i = 0, last do rows[#rows + 1] = ("[%d,%d,%d,%d]"):format(i * 5, i, i * 19, i % 3 == 0 and i < 750 and 1 or 0) end
put(file, '{"Data":[' .. table.concat(rows, ",") .. '],"FrameRate":24}')
click("btn_newImport")
--- The points as they'd be ridden, after their number has been checked.
local function expect(count, what)
  click("btn_newExport")
  local _, points = read_table(file)
  check(#points == count, what .. ": " .. #points .. " points")
  return " " .. table.concat(points, " ") .. " "
end
expect(250, "all are back")
local count = 250
for page = 1, 3 do
  write("inp_page", tostring(page))
  key("Return")
  local first = (page - 1) * 300
  check(text("g_refPoint/Values/t_index") == tostring((page - 1) * 100), "page " .. page)
  click("g_refPoint#2/Values/btn_add")  -- below the second row, and typed
  write("g_refPoint#3/Values/imp_point", tostring(first + 4))
  write("g_refPoint#3/Values/imp_frame", tostring((first + 4) * 19))
  key("Return")
  count = count + 1
  check(expect(count, "added"):find(("%d:%d %d:%d"):format(first + 3, first * 19 + 57, first + 4, first * 19 + 76)), "typed")
  click("g_refPoint#4/Values/btn_remove")
  count = count - 1
  check(not expect(count, "removed"):find((" %d:"):format(first + 6)), "the row that was pressed is gone")
end
-- Recorded while another page is shown, a point takes its place in the whole list, and that page.
write("inp_page", "3")
key("Return")
click("g_refPoint/Values/t_index")
step("ui_player", 600, 100)
step("ui_video", 600 * 19, 1901)
click("Button_Record")
check(expect(count + 1, "recorded"):find(" 99:1881 100:1901 102:1938 "), "in the road's order")
check(text("inp_page") == "1", "on its page")
run_for(0.5)
picture("pages.png")
