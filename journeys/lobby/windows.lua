-- The main pages in windows of all shapes: half a screen, an old one, a very wide one. Whatever can be pressed in a usual
-- window can be pressed there too: nothing overlaps or is cut.
local Usual <const>, Others <const> = {1920, 1080}, {{960, 1080}, {1024, 768}, {3440, 1440}}

local function look_at(page)
  local expected = pressable()
  for _, shape in ipairs(Others) do
    resize(table.unpack(shape))
    run_for(0.3)
    local there = {}
    for _, path in ipairs(pressable()) do there[path] = true end
    for _, path in ipairs(expected) do
      local isList = path:lower():find("scroll ?%a*$") or path:find("/Products$")  -- its rows may cover all of it
      check(there[path] or isList, ("%s: %s can't be reached at %d x %d"):format(page, path, table.unpack(shape)))
    end
    picture(("%s %dx%d.png"):format(page, table.unpack(shape)))
  end
  resize(table.unpack(Usual))
  run_for(0.3)
end

wait_for("Page_SignIn", 60)
look_at("sign-in")
click("Page_SignIn/Btn_Register")
wait_for("Page_CreateAcc", 1)
look_at("new account")
click("Page_CreateAcc/Btn_Back")
wait_for("Page_SignIn", 1)
write("Page_SignIn/Input_Acc", "rider")
write("Page_SignIn/Input_Pw", "ride1234")
click("Page_SignIn/Btn_SignIn")
wait_for("Page_SelectServer", 5)
run_for(1)
look_at("ready")
click("Page_SelectServer/Btn_Ready")
wait_for("UI_Menu", 10)
run_for(2)
look_at("home")

for page, way in pairs{
  devices = {"UI_FunBtn/BtnPair", "UI_DevicePage/Btn_Back"}, shop = {"UI_FunBtn/BtnStore", "UI_Store/BtnBack"},
  mail = {"UI_FunBtn/BtnMail", "UI_MailBox/BTN_LABEL_HOME"}, settings = {"UI_FunBtn/BtnSetting", "UI_Settings/BTN_LABEL_HOME"},
  gifts = {"UI_FunBtn/BtnMige", "UI_Mileage/TopRight/Btn_Close"},
  workouts = {"UI_Menu/btn_ERG", "UI_MyPlans/BTN_LABEL_BACK"},
  profile = {"UI_SimpleInfo/BtnHead", "UI_PersonalProfile/UI_ProfilePage/BTN_LABEL_HOME"},
} do
  check(click(way[1]), "the way in")
  wait_for(way[2], 10)
  run_for(1)
  look_at(page)
  check(click(way[2]), "the way out")
  run_for(1)
end
click("UI_Menu/btn_FreeRide")
wait_for("RoutesItem", 5)
run_for(1)
look_at("routes")
click("RoutesItem")
run_for(2)
look_at("a route")
for _ = 1, 3 do  -- to the routes, to the lobby, out
  key("Escape")
  run_for(0.5)
end
look_at("quit")

-- And it does.
click("UI_Popup/WindowPopup/ButtonRoot/Button1")
check(not pcall(run_for, 1), "the app has ended")
restart()
wait_for("UI_Menu", 20)
