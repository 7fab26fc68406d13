-- The ride at this moment. While its road is still being built, nothing is known of it.
function now()
  local isThere, frame = pcall(call, "Ride", "GetFrame")
  return isThere and frame or {}
end

-- All on the road but the sample rider.
function others()
  local list = {}
  for _, rider in ipairs(riders()) do
    if rider.MemberID ~= 1 then list[#list + 1] = rider end
  end
  return list
end

-- Nobody looks until then, so that an hour takes seconds.
function skip_until(test, seconds)
  watch(false)
  wait_until(test, seconds)
  watch(true)
end

-- The first card in the list of routes for which this holds. It turns the pages on the way.
function find_card(holds)
  for page = 0, 5 do
    for i = 1, 3 do
      local card = string.format("Page%02d/RoutesItem#%d", page, i)
      if visible(card) and holds(card) then return card end
    end
    click("PageIndoor/ListPage/PageInfo/btn_rightPage")
    run_for(1)
  end
end

-- From the lobby to the page of the first route.
function open_route()
  click("UI_Menu/btn_FreeRide")
  wait_for("Page00/RoutesItem", 10)
  run_for(0.5)
  click("Page00/RoutesItem")
  wait_for("UI_Slider_RouteInfo", 10)
  settle()
end

-- From there to the warm-up, as a "Challenge" or "Running".
function warm_up(kind)
  click("UI_Slider_RouteInfo/obj_btnMode/" .. (kind or "Challenge"))
  wait_for("Page_Entrance", 5)
  run_for(0.5)
  click("Page_Entrance/List/Viewport/Content/Item1")
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(1)
end

-- From the warm-up onto the road.
function set_off()
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(0.5)
  click("UI_LoadingWarmup/Btn_StartToRide")
  wait_until(function() return now().IsRecording end, 60)
end

-- The first interval of a workout that was opened.
function begin_workout()
  wait_for("UI_Start/btn_Start", 120)
  wait_until(function() return not visible("UI_LoadingWarmup") end, 30)
  run_for(1)
  click("UI_Start/btn_Start")
end

-- Onto a road without a way there; `options` are fields of the ride's setting.
function ride_at_once(route, options)
  options = options or {}
  options.HasWarmUp = false
  start_ride("FreeRide", route, options)
  wait_until(function() return now().IsRecording end, 120)
end

-- Off the road to the result, and from there to the lobby.
function end_ride()
  click("UI_FunBtn/BtnExit")
  answer(1)
  wait_for("UI_RiderResult", 60)
  settle()
  if visible("UI_LevelUp") then click("UI_LevelUp/BtnOK") end
end
function go_home()
  click("UI_RiderResult/BtnClose")
  local home <const> = "PageIndoor/BtnHome"  -- on the list of routes, where a workout leads
  wait_until(function() return visible("UI_Menu") or visible(home) end, 30)
  run_for(1)
  if visible(home) then click(home) end
  wait_for("UI_Menu", 10)
  run_for(1)
end

-- From the result to an e-mail.
function send_fit()
  click("UI_RiderResult/BtnMore")
  run_for(0.5)
  click("UI_MenuList/Window/Viewport/Content/1")
  run_for(0.5)
  write("UI_ExportFit/Window/input_Email", "me@example.test")
  click("UI_ExportFit/Window/Buttons/btn_Send")
end

-- Past the pages of the lobby onto the first road.
function ride_after_warm_up()
  check(fetch_route("route_lagoon").outcome == "done", "there's a road to ride on")
  start_ride("FreeRide", "route_lagoon")
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 60)
  run_for(3)
  click("UI_LoadingWarmup/Btn_StartToRide")
  wait_for("UI_TopInfo", 20)
  run_for(3)
end
