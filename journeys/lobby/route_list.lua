-- All routes in one list: found by name and by place, and opened from there with those that were found.
local Rows <const> = "Page_Routes/List/Viewport/Content/"
local function shown()
  local count = 0
  for _, path in ipairs(pressable()) do
    if path:find(Rows, 1, true) then count = count + 1 end
  end
  return count
end

enter_lobby()
click("UI_Menu/btn_FreeRide")
settle()
click("PageIndoor/BtnList")
wait_for("Page_Routes", 5)
picture_everywhere("routes", function()
  click("Page_Routes/BtnBack")
  click("PageIndoor/BtnList")
end)
local all = shown()
check(all >= 5, "every region's routes are here: " .. all)
write("Page_Routes/Search", "spain")
run_for(0.2)
picture("found.png")
check(shown() > 0 and shown() < all, "a place finds its routes")
write("Page_Routes/Search", "nowhere")
run_for(0.2)
picture("nothing.png")
check(shown() == 0 and visible("Page_Routes/ROUTE_LIST_NOTHING"), "and says when there's none")
click("Page_Routes/BtnFind")
write("Page_Routes/Search", "orchard")
run_for(0.2)
click(Rows .. "Route")
wait_for("UI_Slider_RouteInfo", 5)
run_for(1)
picture("opened.png")
check(text("UI_Slider_RouteInfo/obj_Slider/Middle/UI_Route_Description/obj_text_Route_Info/text_route_Title") == "Orchard Hills", "the one that was pressed")
