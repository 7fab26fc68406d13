-- The group rides there are: all that one may join, or one's own.
Home = {}

local InProgress <const>, OnlyOwn <const>, Everybodys <const> = 7, 1, 0
local filter = Everybodys
local bound  -- the page whose buttons know what they do

local function WhereOf(ride)
  local route = ride.gr_route_id
  if route and route ~= "" then return LanguageManager.Instance():GetRouteTitle(route) end
  return TrainingTools.TextOfLesson(ride.workout_title or "")
end

local function Fill(card, ride)
  card:SetCover(GroupRideTools.GetGroupRideCover(ride.gr_cover_id or ""))
  card:SetTitle(ride.gr_title)
  card:SetRoute(WhereOf(ride))
  card:SetDate(Utility.VorlixFormat(ride.gr_start_time, true, true))
  card:SetDays(GroupRideTools.GetDaysText(ride.gr_start_time))
  card:SetPrivate(ride.gr_access == Access.Private)
  card:SetJoineTag(ride.gr_is_joined)
  card:SetCreaterName(ride.gr_founder.member_display_name or "")
  card:SetCreaterFlag(Pictures.FlagOf(ride.gr_founder.member_country))
  card:SetIntensityTitle(Say("DATA_HEAD_WKG_INTENSITY"))
  card:SetIntensity(UI_GroupRide.GetIntensityText(ride.gr_intensity))
  card:SetRiderCount(tostring(ride.gr_accept_member_count))
  card:SetSport(ride.gr_sport)
end

-- Whoever has joined a ride comes back to the page where it stands.
local function ShowRides(page, rides)
  local shown, cards = page:GetCurrentPage(), {}
  page:ClearAllItem()
  for _, ride in ipairs(rides) do
    if #cards == 0 then cards = page:CreateItem() end
    local card = table.remove(cards, 1)
    card:SetBtnItem(function() Detail.Open(ride.gr_id, ride.gr_mode) end)
    -- One odd ride doesn't cost the others their cards.
    local isShown, fault = pcall(Fill, card, ride)
    if not isShown then print(fault) end
  end
  for _, card in ipairs(cards) do card:SetClose() end
  page:ChangeToPage(shown)
end

function Home.Show()
  local page = GroupRideTools.GetHome()
  page:SetTitle(Say(filter == OnlyOwn and "GROUPRIDE_LIST_OWN" or "GROUPRIDE_HEAD"))
  page:ShowNoGroupRideText(false)
  page:ShowNoNetworkText(false)
  VorlixSystem.OpenLightLoading("")
  local request = GroupRideListRequest{member_id = MemberInfo.ID(), gr_status = InProgress, gr_filter = filter}
  VorlixDomain.GetGroupRideList(request, owned(page, function(list)
    VorlixSystem.CloseLightLoading()
    page:ShowNoGroupRideText(#list.gr_data == 0)
    ShowRides(page, list.gr_data)
  end), owned(page, function()
    VorlixSystem.CloseLightLoading()
    page:ClearAllItem()
    page:ShowNoNetworkText(true)
  end))
end

local function PickFilter()
  Pick({Say("GROUPRIDE_LIST_ALL"), Say("GROUPRIDE_LIST_OWN")}, filter + 1, function(choice)
    filter = choice - 1
    GroupRideTools.GetHome():ClearAllItem()
    Home.Show()
  end)
end

function Home.Open()
  local page = GroupRideTools.GetHome()
  if page ~= bound then
    page:InitBtnBack(function()
      GroupRideTools.Leave()
      VorlixSystem.BackToLobby()
    end)
    page:InitBtnFilter(PickFilter)
    page:InitBtnRetry(Home.Show)
    page:InitBtnCreate(function() Plan.New() end)
  end
  bound = page
  Home.Show()
end
