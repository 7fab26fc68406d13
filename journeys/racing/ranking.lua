-- Five hundred riders: a member opens the list on her own row, looks around in it, compares, and comes back.
local Slider <const>, Rank <const> = "UI_Slider_RouteInfo", "UI_Rank"
local Rows <const>, List <const> = Rank .. "/Scroll View/Viewport/Content/", Rank .. "/Scroll View/img_TopInfo"
local function is_there(place) return pcall(text, Rows .. place .. "/info_simple/text_Rank") end
local function name() return text(Rank .. "/img_PlayerStage/text_StageName") end

enter_lobby("mei")
open_route()
click(Slider .. "/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/btn_AllRanking")
wait_for(Rank, 5)
settle()
picture("own.png")
check(name() == "Mei Lin" and is_there(80) and is_there(119), "she's on the podium, in the middle of the list")
check(not is_there(79) and not is_there(120), "only the rows around her are there")

local function pull(way, place)
  for _ = 1, 20 do
    if is_there(place) then return end
    drag(List, 0, way)
    run_for(0.5)
  end
  check(false, "no more rows at " .. place)
end
pull(600, 130)
picture("down.png")
check(not is_there(80), "those at the other end are gone")
pull(-600, 70)
picture("up.png")

click(Rank .. "/Scroll View/img_BottomBar/text_LiveRanking")
run_for(1.5)
click(Rows .. 101 .. "/info_simple")
run_for(0.5)
picture("another.png")
check(name() ~= "Mei Lin", "another rider is on the podium")

-- A stretch alone, and all of it again; by power; the season before.
local function info() return text(Rank .. "/Scroll View/img_TopBar/text_RouteTitle/text_RouteInfo") end
local whole = info()
click(Rank .. "/obj_Flag/btn_1_2")
settle()
picture("stretch.png")
check(info() ~= whole, "a stretch")
service{path = "/rankings", absent = true}
expect_error("rankings")
click(Rank .. "/obj_Flag/btn_1_2")
settle()
picture("without.png")
service{reset = true}
click(Rank .. "/Scroll View/UI_Notice/BtnRetry")
settle()
check(info() == whole and is_there(100), "the whole route, once the service answers")
local function choose(entry)
  click(Rank .. "/Scroll View/img_TopBar/btn_more")
  run_for(0.3)
  click("UI_MenuList/Window/Viewport/Content/" .. entry)
  settle()
end
choose(1)
picture("power.png")
check(text(Rank .. "/Scroll View/img_TopBar/text_SortMode") == "By top power", "another order")
choose(0)
choose(2)
picture("seasons.png")
local Chooser <const> = Rank .. "/UI_SectionSelect/"
click(Chooser .. "img_bottom/obj_Types/btn_Event")
settle()
picture("events.png")
click(Chooser .. "img_bottom/obj_Types/btn_Challenge")
settle()
click(Chooser .. "img_bottom/Scroll View/Viewport/Content/1")
settle()
check(text(Rank .. "/Scroll View/img_TopBar/text_MainTitle") == "Last season", "the season before")
picture("season.png")

click(Rank .. "/BTN_LABEL_BACK")
run_for(0.5)
check(visible(Slider) and not visible(Rank), "back at the route")

-- Where the road isn't on this computer, the service tells how it goes up and down.
to_lobby()
remove_route("route_lagoon")
open_route()
click(Slider .. "/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/btn_AllRanking")
wait_for(Rank, 5)
settle()
picture("road not here.png")
