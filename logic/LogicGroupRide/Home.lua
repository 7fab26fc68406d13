-- The group rides there are: all that one may join, or one's own.
Home = {}

local InProgress <const>, OnlyOwn <const>, Everybodys <const> = 7, 1, 0
local filter = Everybodys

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

function Home.Show()
  local page = GroupRideTools.GetHome()
  page:SetTitle(Say(filter == OnlyOwn and "GROUPRIDE_LIST_OWN" or "GROUPRIDE_HEAD"))
  VorlixSystem.OpenLightLoading("")
  local request = GroupRideListRequest{member_id = MemberInfo.ID(), gr_status = InProgress, gr_filter = filter}
  VorlixDomain.GetGroupRideList(request, owned(page, function(list)
    VorlixSystem.CloseLightLoading()
    if #list.gr_data == 0 then return page:ShowNotice(Say("ALERT_MSG_NO_GROUPRIDE"), false) end
    page:SetCount(#list.gr_data)
    for i, ride in ipairs(list.gr_data) do
      local card = page:GetItem(i - 1)
      card:SetBtnItem(function() Detail.Open(ride.gr_id, ride.gr_mode) end)
      -- One odd ride doesn't cost the others their cards.
      local isShown, fault = pcall(Fill, card, ride)
      if not isShown then print(fault) end
    end
  end), owned(page, function()
    VorlixSystem.CloseLightLoading()
    page:ShowNotice(Say("ALERT_MSG_INTERNET_UNSTABLE"), true)
  end))
end

local function PickFilter()
  Pick({Say("GROUPRIDE_LIST_ALL"), Say("GROUPRIDE_LIST_OWN")}, filter + 1, function(choice)
    filter = choice - 1
    GroupRideTools.GetHome():SetCount(0)
    Home.Show()
  end)
end

function Home.Open()
  local page = GroupRideTools.GetHome()
  page.btn_Back:SetListener(function()
    GroupRideTools.Leave()
    VorlixSystem.BackToLobby()
  end)
  page.btn_Title:SetListener(PickFilter)
  page.btn_Filter:SetListener(PickFilter)
  page.btn_Retry:SetListener(Home.Show)
  page.btn_Create:SetListener(function() Plan.New() end)
  Home.Show()
end
