-- Who the member rides with, who would like to, and how others are found.
Friends = {}

local requests = {}  -- who waits for an answer

local function Plural(count)
  return count == 1 and Say("FRIENDS_MSG_ONE_WAITS") or Say("FRIENDS_MSG_WAITING"):gsub("%[COUNT%]", tostring(count))
end

-- The other one may have ended it meanwhile: then it's done as well.
local function OrGone(done)
  return function(code)
    if code == 404 then return done() end
    SayOffline()
  end
end

-- ---- A friend

local shown

local function ShowFriend(friend)
  local page = View("UI_FriendInfo")
  page:SetName(friend.member_display_name)
  page:SetLevel(friend.member_level)
  page:SetFTP(friend.member_FTP)
  local lastRide = friend.member_ride_last_time
  page:SetLastRide(DayOf(lastRide) and Utility.VorlixFormat(lastRide, true, false) or "-")
  page:SetTotalTime(math.floor(friend.member_activity_totalDuration_sec + 0.5))
  page:SetTotalDistance(friend.member_activity_totalDistance_km)
  page:SetElevationGain(friend.member_activity_totalElevationGain_m)
  page:SetCalories(friend.member_activity_totalBurned_kcal)
  page.btn_Back:SetListener(function() page:Close() end)
  page.btn_Remove:SetListener(function()
    LogicAccount.Ask("FRIENDS_MSG_REMOVE", "BTN_LABEL_REMOVE", "BTN_LABEL_CANCEL", function()
      local function Done()
        page:Close()
        Friends.Show()
      end
      Service.RemoveFriend(friend.member_friend_pk, Done, OrGone(Done))
    end)
  end)
  page:Open()
  ProfileTools.ShowRider(page, friend.friend_member_id, friend.avatar_race, friend.avatar_gender, friend.avatar_morph,
                         friend.member_appearance)
  shown = friend
  Service.GetFriendAvatar(friend.friend_member_id, function(now)  -- the list may be from before he changed
    if shown ~= friend or not page:IsActive() then return end
    ProfileTools.ShowRider(page, friend.friend_member_id, now.avatar_race, now.avatar_gender, now.avatar_morph,
                           now.avatar_wear)
  end, Ignore)
end

local seen  -- who stands in the list, nil while there's none

local function WhoIsIn(asking, friends)
  local ids = {}
  for _, one in ipairs(asking) do ids[#ids + 1] = "?" .. one.friend_member_id end
  for _, one in ipairs(friends) do ids[#ids + 1] = one.friend_member_id end
  return table.concat(ids, " ")
end

local function Fill(asking, friends)
  local page = View("UI_Friends")
  requests, seen = asking, WhoIsIn(asking, friends)
  MemberInfo.UpdateFriends(friends)
  page:SetNewFriendRequestCount(#requests, Plural(#requests), TextScale())
  page:Clear()
  if #friends + #requests == 0 then return page:SetNoFriend() end
  page:OpenFriendList()
  for _, friend in ipairs(friends) do
    local row = page:SetFriendInfo("", friend.member_display_name, friend.member_level,
                                   function() ShowFriend(friend) end)
    row:ShowHead(friend.friend_member_id, friend.avatar_race, friend.avatar_gender, friend.avatar_morph,
                 friend.member_appearance)
  end
end

local function Ask(action, onFailed)
  Service.GetFriendRequests(function(asking)
    Service.GetFriendInfos(function(friends) action(asking, friends) end, onFailed)
  end, onFailed)
end

-- What others do shows while the list is open. One that's still the same stays as it is, with how far it's scrolled.
local function Follow()
  Ask(function(asking, friends)
    if seen and seen ~= WhoIsIn(asking, friends) then Fill(asking, friends) end
  end, Ignore)
end

function Friends.Leave()
  seen = nil
  View("UI_Friends"):Clear()
end

function Friends.Show()
  local page = View("UI_Friends")
  UI_Notice.Remove(page)
  seen = nil
  Ask(Fill, function()
    page:Clear()
    page:OpenFriendList()
    UI_Notice.OfferRetry(page, Friends.Show)
  end)
end

-- ---- Who asks

-- An answer takes the row away, unless it's gone by then; the list behind follows.
local function Answer(row, request, remove)
  local removeRow = owned(row, remove)
  local function Done()
    removeRow()
    Friends.Show()
  end
  row:SetAcceptAction(function() Service.AddFriend(request.member_friend_pk, Done, OrGone(Done)) end)
  row:SetDeleteAction(function() Service.RemoveFriendRequest(request.member_friend_pk, Done, OrGone(Done)) end)
end

local function ShowRequests()
  local page = View("UI_FriendRequests")
  page:Clear()
  for _, request in ipairs(requests) do
    local row = page:SetFriendRequest(request.member_display_name, request.member_level)
    Answer(row, request, function()
      page:RemoveRequest(row)
      if page:GetCount() == 0 then page:Close() end
    end)
  end
  page:Open()
end

-- ---- Finding others

local sent = {}  -- whom the member has invited

-- Of a row's buttons, those are there that make sense.
local function ShowButtons(row, isStranger, isInvited, isAsking)
  for name, isOpen in pairs{Invite = isStranger, Sent = isInvited, Accept = isAsking, Delete = isAsking} do
    row[(isOpen and "Open" or "Close") .. name .. "Button"](row)
  end
end

-- What somebody asks the member.
local function RequestOf(id)
  for _, request in ipairs(requests) do
    if request.friend_member_id == id then return request end
  end
end

local function AddFound(page, member)
  local id, row = member.member_id, page:SetSearchResult(member.member_display_name, member.member_userid, member.member_level)
  local request, isKnown = RequestOf(id), MemberInfo.IsFriend(id) or id == MemberInfo.ID()
  ShowButtons(row, not (request or sent[id] or isKnown), sent[id] == true and not request, request ~= nil)
  if request then Answer(row, request, function() page:RemoveSearchInfo(row) end) end
  local show = owned(row, function(isStranger, isInvited) ShowButtons(row, isStranger, isInvited, false) end)
  row:SetInviteAction(function()
    sent[id] = true
    show(false, false)  -- a second press finds nothing to press
    local invitation = SetFriendRequest{member_friend_inviter = MemberInfo.ID(), member_friend_receiver = id}
    Service.AddFriendRequest(invitation, function() show(false, true) end, function(code)
      sent[id] = nil
      if code == 409 then return Friends.Show() end  -- they were faster: it stands among the requests
      show(true, false)
      SayOffline()
    end)
  end)
end

local function Search(page, keyword, isFirst)
  page:OpenSearchingNotice()
  Service.GetMemberFilter(keyword, function(members)
    page:CloseSearchingNotice()
    for _, member in ipairs(members) do AddFound(page, member) end
  end, function()
    page:CloseSearchingNotice()
    page:SetOver(true)
    if isFirst then UI_Notice.Say(page, "FRIENDS_MSG_NOBODY_FOUND") end
  end, function()
    page:CloseSearchingNotice()
    SayOffline()
  end)
end

function Friends.Init()
  local list, page = View("UI_Friends"), View("UI_FriendsSearch")
  local keyword = ""
  requests, seen = {}, nil
  list.OnMoment = Follow
  list.btn_FriendRequest:SetListener(ShowRequests)
  View("UI_FriendRequests").btn_Back:SetListener(function() View("UI_FriendRequests"):Close() end)
  list.btn_Search:SetListener(function()
    page:Clear()
    UI_Notice.Remove(page)
    page:Open()
    Service.GetSendedFriendRequestIDs(function(ids)
      sent = {}
      for _, id in ipairs(ids) do sent[id] = true end
    end, Ignore)
  end)
  page.btn_Back:SetListener(function() page:Close() end)
  page.btn_Search:SetListener(function()
    keyword = page:GetKeyword()
    if keyword:find("[<>%%\"'\\;]") then return page:ShowErrorState() end
    page:Clear()
    UI_Notice.Remove(page)
    page:SetOver(false)
    Service.ResetFilter()
    Search(page, keyword, true)
  end)
  page.OnScrollToBottom = function() Search(page, keyword) end
end
