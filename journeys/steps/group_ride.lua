-- Onto the road with a group: the ride of that name, from the list to the line.
function join_group_ride(title)
  click("UI_Menu/btn_GroupRide")
  wait_for("UI_GroupRideHome", 5)
  settle()
  local card
  for i = 1, 8 do
    local name = "Item_GroupRide#" .. i
    if visible(name) and text(name .. "/Mask/Title") == title then card = name end
  end
  check(card, "the ride is in the list")
  click(card)
  wait_for("UI_GroupRideDetail", 10)
  run_for(1)
  if visible("UI_GroupRideDetail/Panel/Btn_Join") then
    click("UI_GroupRideDetail/Panel/Btn_Join")
    wait_for("UI_GroupRideDetail/JoineTag", 10)
    run_for(1)
  end
end

-- Plans one, from the lobby to its page. `wish` has a title and, where they aren't the usual ones, `kind` ("Workout",
-- "SmartTrain"), `workout` (its place in the list, or the name of the last one), `route` by name, `is_run`, `is_race`,
-- `ends` (a row of the list of places) and in how many minutes it `meets` and `starts`. Returns its number, by which bots
-- find it.
function plan_group_ride(wish)
  local page <const> = "UI_GroupRideSetting/Scroll View/Viewport/Content/"
  local function pick(button, row)
    click(page .. button)
    wait_for("UI_PageList/obj_PageList", 5)
    run_for(0.5)
    click("UI_PageList/obj_PageList/Row#" .. row)
    run_for(0.5)
  end
  local function write_time(field, minutes)
    write(page .. field .. "/Hour", ("%02d"):format(minutes // 60 % 24))
    write(page .. field .. "/Min", ("%02d"):format(minutes % 60))
  end
  click("UI_Menu/btn_GroupRide")
  wait_for("UI_GroupRideHome", 5)
  run_for(1)
  click("UI_GroupRideHome/Btn_Create")
  wait_for("UI_GroupRideMode", 5)
  run_for(0.5)
  if wish.kind then click("UI_GroupRideMode/Window/Mode/" .. wish.kind) end
  click("UI_GroupRideMode/Window/Btn_OK")
  wait_for("UI_GroupRideSetting", 5)
  run_for(1)
  write(page .. "Head/Title_TMP", wish.title)
  if wish.is_run then pick("group5/Btn_Event", 2) end
  if wish.is_race then pick("group5/Race", 2) end
  if wish.route then
    click(page .. "Where/Btn_Route")
    wait_for("UI_GroupRideRoute", 5)
    run_for(0.5)
    for i = 1, 9 do
      local item = "UI_GroupRideRoute/RouteList/Viewport/Content/Item_Route#" .. i
      if visible(item) and text(item .. "/img_Mask/RouteName") == wish.route then
        click(item)
        break
      end
    end
    run_for(0.5)
  end
  if wish.workout then
    click(page .. "Where/Btn_ERG")
    wait_for("UI_GroupRideERGListMenu", 5)
    run_for(0.5)
    picture("workouts.png")
    local rows <const> = "UI_GroupRideERGListMenu/RouteList/Viewport/Content/Item_Route#"
    if type(wish.workout) == "string" then  -- by its name, however far down
      local function asked() return service()["GET /trainingplan/workouts/0"] end
      local before <const> = asked()
      drag("UI_GroupRideERGListMenu/RouteList", 0, -500)
      run_for(1)
      check(asked() > before and visible(rows .. 1), "pulled down, the list comes anew")
      local row = 1
      wait_until(function()
        while visible(rows .. row + 1) do row = row + 1 end
        if text(rows .. row .. "/Mask/RouteName") == wish.workout then return true end
        scroll("UI_GroupRideERGListMenu/RouteList", -8)
        run_for(0.3)
      end, 60)
      run_for(0.5)
      scroll("UI_GroupRideERGListMenu/RouteList", -30)
      run_for(0.5)
      picture("own workout.png")
      click(rows .. row)
    else
      click(rows .. wish.workout)
    end
    run_for(0.5)
  end
  if wish.ends then pick("group1/EndingP", wish.ends) end
  local hour, minute = call("GroupRideTools", "GetClock"):match("(%d+):(%d+)")
  write_time("group2/EnterTime", hour * 60 + minute + (wish.meets or 3))
  write_time("group2/StartTime", hour * 60 + minute + (wish.starts or 8))
  click("UI_GroupRideSetting/Btn_OK")
  wait_for("UI_GroupRideDetail", 10)
  run_for(1)
  local number = 0
  for asked in pairs(service()) do
    number = math.max(number, tonumber(asked:match("^GET /groupride/%a+/(%d+)$")) or 0)
  end
  return number
end

-- From their list, where a ride leads in the end, back to the lobby.
function leave_group_rides()
  wait_for("UI_GroupRideHome", 60)
  run_for(1)
  click("UI_GroupRideHome/Btn_Back")
  wait_for("UI_Menu", 10)
  run_for(1)
end

-- Returns what the warm-up says about the start.
function start_group_ride()
  click("UI_GroupRideDetail/Panel/Btn_Start")
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(0.5)
  local about = text("UI_LoadingWarmup/WarmupUI/TextGruop/Text_Subtitle")
  click("UI_LoadingWarmup/Btn_StartToRide")
  wait_until(function() return visible("SubUI_Info/img_StartIn") end, 20)
  return about
end

-- What the results say: a line for each rider.
function group_results()
  wait_for("UI_GroupRideHistory", 60)
  settle()
  local lines = {}
  for i = 1, 9 do
    local row = "UI_GroupRideHistory/Scroll View/Viewport/Content/" .. i
    if not visible(row) then break end
    lines[i] = text(row .. "/info_simple/text_Rank") .. " " .. text(row .. "/info_simple/text_DisplayName") .. " " ..
      text(row .. "/info_simple/text_Result")
  end
  return table.concat(lines, "\n")
end

-- For friends: from the sign-in page over the harbour's ride to its common start.
function ride_along(name, legs)
  enter_lobby(name)
  device(legs)
  pair_trainer()
  check(fetch_route("route_harbour").outcome == "done", "the route is here")
  join_group_ride("Around the harbour")
  watch(false)
  run_for(175)
  watch(true)
  start_group_ride()
  watch(false)
  wait_until(function() return call("Ride", "GetFrame").MayMove end, 900)
end
