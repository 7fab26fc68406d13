-- A jersey is tried on, let go, chosen, and still worn after signing in anew.
local function sign_in()
  wait_for("Page_SignIn", 60)
  write("Page_SignIn/Input_Acc", "rider")
  write("Page_SignIn/Input_Pw", "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer", 5)
  run_for(1)
  click("Page_SelectServer/Btn_Ready")
  wait_for("UI_Menu", 10)
  run_for(1)
end
local Tags <const>, List <const> = "Page_Avatar/TypeTag/ScrollView/Viewport/Content/", "Page_Avatar/EquipList/ScrollView/Viewport/Content/"

sign_in()
picture("lobby.png")
click("UI_Lobby/btnAvatar")
wait_for("Page_Avatar", 2)
run_for(1)
picture("equipment.png")
