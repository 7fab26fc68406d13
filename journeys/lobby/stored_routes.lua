-- The routes on this computer: one is fetched, stopped on the way, gone on with and removed, whatever tab is open.
local Rows <const> = "UI_RouteResourceStorage/Scroll View/Viewport/Content/UI_Route_"
local Orchard <const> = Rows .. "route_orchard"
local function button() return text(Orchard .. "/btn_action/text_btnMessage") end
local function wait_for_button(wanted)
  wait_until(function() return visible(Orchard .. "/btn_action/text_btnMessage") and button() == wanted end, 60)
end
local function size() return tonumber(text(Orchard .. "/text_size"):match("[%d.]+")) end

enter_lobby()
click("UI_FunBtn/BtnSetting")
wait_for("UI_Settings", 10)
run_for(0.5)
drag("UI_Settings/Scroll View", 0, 900)
run_for(1)
click("RouteResourceStorage/btn_Manage")
wait_for(Orchard, 20)
wait_for_button("Download")
run_for(2)
picture("routes.png")
local whole = size()

service{path = "/files/routes/route_orchard", speed = 300000}  -- no time passes until it's all here
click(Orchard .. "/btn_action")
picture("on its way.png")
check(button() == "Stop download", "it can be stopped")
click(Orchard .. "/btn_action")
wait_for_button("Resume download")
service{reset = true}
check(size() < whole, "what came stays: " .. size() .. " of " .. whole)

-- To the films and back.
click("UI_RouteResourceStorage/DisplayType/BtnVideo")
run_for(2)
picture("films.png")
click("UI_RouteResourceStorage/DisplayType/BtnRoute")
wait_for(Orchard, 20)
wait_for_button("Resume download")
service{path = "/files/routes/route_orchard", speed = 300000}
click(Orchard .. "/btn_action")
click("UI_RouteResourceStorage/DisplayType/BtnVideo")
answer(1)  -- no: what's on its way would be lost
service{reset = true}
wait_for_button("Remove")
run_for(1)
picture("here.png")
check(math.abs(size() - whole) < 0.1, "all of it is here: " .. size())

click(Orchard .. "/btn_action")
answer(1)
wait_for_button("Download")
check(size() == whole, "and gone again")
check(#files("app/RouteV3/route_orchard") <= 1, "only the catalogue's note is left of it")
click("UI_RouteResourceStorage/BTN_LABEL_BACK")
run_for(0.5)
check(visible("UI_Settings"), "back in the settings")
