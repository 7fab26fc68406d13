-- Each language on the pages that a rider sees every day, on the road and in the result. Pictures to look at.
local Languages <const> = {"zh-TW", "zh-CN", "ja-JP", "de-DE", "fr-FR", "es-ES", "it-IT"}
local Pages <const> = {
  {"routes", "UI_Menu/btn_FreeRide", "PageIndoor/BtnHome"},
  {"workouts", "UI_Menu/btn_ERG", "UI_MyPlans/BTN_LABEL_BACK"},
  {"mail", "UI_FunBtn/BtnMail", "UI_MailBox/BTN_LABEL_HOME"},
  {"groups", "UI_Menu/btn_GroupRide", "UI_GroupRideHome/Btn_Back"},
  {"shop", "UI_FunBtn/BtnStore", "UI_Store/BtnBack"},
  {"profile", "UI_SimpleInfo/BtnHead", "UI_PersonalProfile/UI_ProfilePage/BTN_LABEL_HOME"},
}
enter_lobby()
pair_trainer()
run_for(1)
for _, name in ipairs(Languages) do
  language(name)
  run_for(0.5)
  picture(name .. " home.png")
  for _, page in ipairs(Pages) do
    click(page[2])
    wait_for(page[3], 10)
    run_for(1)
    picture(name .. " " .. page[1] .. ".png")
    click(page[3])
    run_for(1)
  end
end
open_route()
warm_up()
set_off()
watch(false)
run_for(90)
watch(true)
end_ride()
go_home()
for _, name in ipairs(Languages) do
  language(name)
  ride_at_once("route_lagoon")
  watch(false)
  run_for(90)
  watch(true)
  run_for(2)
  picture(name .. " ride.png")
  end_ride()
  picture(name .. " result.png")
  go_home()
end
