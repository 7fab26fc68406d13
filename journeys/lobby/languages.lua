-- Each language on the pages that a rider sees every day, on the road and in the result. Pictures to look at.
local Languages <const> = {"zh-TW", "zh-CN", "ja-JP", "de-DE", "fr-FR", "es-ES", "it-IT"}
local Pages <const> = {
  {"home"}, {"settings", "UI_FunBtn/BtnSetting"}, {"mail", "UI_FunBtn/BtnMail"}, {"shop", "UI_FunBtn/BtnStore"},
  {"profile", "UI_SimpleInfo/BtnHead"}, {"groups", "UI_Menu/btn_GroupRide"},
  {"routes", "UI_Menu/btn_FreeRide"}, {"route", "UI_Menu/btn_FreeRide", "Page00/RoutesItem"},
  {"workouts", "UI_Menu/btn_ERG"}, {"workout", "UI_Menu/btn_ERG", "UI_Page_ERG_LessonList/2"},
  {"races", "UI_Menu/btn_Competition"}, {"race", "UI_Menu/btn_Competition", "UI_ArenaRoom"},
}

wait_for("Page_SignIn", 60)
for _, name in ipairs(Languages) do
  language(name)
  run_for(0.5)
  picture(name .. " sign-in.png")
end

enter_lobby()
pair_trainer()
check(fetch_route("route_lagoon").outcome == "done", "the route is here")
for _, name in ipairs(Languages) do
  language(name)
  for _, page in ipairs(Pages) do
    to_lobby()
    settle()
    for i = 2, #page do
      click(page[i])
      settle()
    end
    picture(name .. " " .. page[1] .. ".png")
  end
  to_lobby()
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
