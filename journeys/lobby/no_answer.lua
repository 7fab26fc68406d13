-- Each page whose service doesn't answer says so, shows nothing made up, and is filled when the member tries again.
local Retry <const> = "UI_Notice/BtnRetry"
local function lose(...)
  for _, path in ipairs {...} do service{path = path, code = 503} end
end
local function try_again(page, filled)
  wait_for(Retry, 20)
  run_for(0.5)
  picture(page .. " without.png")
  check(not visible(filled), page .. " shows nothing made up")
  service{reset = true}
  click(Retry)
  wait_for(filled, 20)
  run_for(0.5)
  picture(page .. ".png")
  check(not visible("UI_Notice"), page .. " is as ever")
end

enter_lobby()
lose("/rankings")
open_route()
run_for(2)
picture("ranking without.png")
local Nobody <const> = "UI_Slider_RouteInfo/obj_Slider/Middle/UI_Route_Ranking/obj_NoRanking"
check(text(Nobody) == "The connection failed. Please try again.", "a ranking that can't be read isn't an empty one")
service{reset = true}
click("UI_Slider_RouteInfo/BTN_LABEL_BACK")
run_for(1)
click("PageIndoor/BtnHome")
wait_for("UI_Menu", 10)

lose("/mileage")
click("UI_FunBtn/BtnMige")
wait_for("UI_Mileage", 10)
try_again("gifts", "UI_Mileage/Scroll View/Viewport/Content/Day_1")
click("UI_Mileage/TopRight/Btn_Close")
wait_for("UI_Menu", 10)

lose("/inboxs")
click("UI_FunBtn/BtnMail")
wait_for("UI_MailBox", 10)
try_again("mail", "scroll_MailList/Viewport/Content/UI_obj_Mail")
click("UI_MailBox/BTN_LABEL_HOME")
wait_for("UI_Menu", 10)

lose("/store")
click("UI_FunBtn/BtnStore")
wait_for("UI_Store", 10)
try_again("shop", "UI_Store/Products/Viewport/Content/705")
click("UI_Store/BtnBack")
wait_for("UI_Menu", 10)

click("UI_SimpleInfo/BtnHead")
wait_for("UI_PersonalProfile", 5)
run_for(1)
local Tabs <const> = "UI_PersonalProfile/UI_ProfilePage/btn_"
lose("/activities", "/friend/requests", "/grouprides", "/cyclingability")
click(Tabs .. "Activity")
try_again("rides", "UI_ActivityRecord")
lose("/friend/requests")
click(Tabs .. "Friends")
try_again("friends", "UI_List_FriendInfo")
lose("/cyclingability")
click(Tabs .. "Profile")
run_for(1)
click("UI_Profile/img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory")
try_again("tests", "UI_ftpRecord_1")
