-- A known rider in the lobby: the member strip, what each entry of the menu does, and the routes of each region.
enter_lobby()
run_for(2)
check(#text("UI_SimpleInfo/img_Mask/Name") > 0, "the strip names the rider")
check(visible("UI_BleToast"), "without a trainer it says so")
picture("home.png")

click("UI_FunBtn/BtnNetwork")
wait_for("UI_NetState", 1)
run_for(1)
check(tonumber(text("UI_NetState/Window/Ping/Value")) <= 1000, "the service answers")
picture("network.png")
click("UI_NetState")
check(not visible("UI_NetState"), "a press closes it")

click("UI_Menu/btn_FreeRide")
wait_for("RoutesItem", 5)
run_for(1)
picture("routes.png")
for region, own in pairs { EU = "Heather Lane", OTHER = "Kestrel Pass", TWN = "Lantern Harbour" } do
  click("PageIndoor/Btn" .. region)
  run_for(1)
  check(tonumber(text("PageIndoor/Btn" .. region .. "/Number/Value")) > 0 == visible("RoutesItem"),
    "the number of " .. region .. " is that of its cards")
  check(seen():find(own, 1, true), "its first page shows one that only it has")
  picture("routes " .. region .. ".png")
end
click("PageIndoor/BtnHome")
wait_for("UI_SimpleInfo", 2)
run_for(0.5)
check(not visible("PageIndoor") and visible("UI_Menu"), "back home")
picture("home again.png")
