-- Who the member rides with, who would like to, and how others are found.
Friends = {}

local Relation <const> = {Stranger = 0, Invited = 1, Asks = 2, Friend = 3}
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
  page:SetLastRide(friend.member_ride_last_time or "")
  page:SetTotalTime(math.floor(friend.member_activity_totalDuration_sec + 0.5))
  page:SetTotalDistance(friend.member_activity_totalDistance_km)
  page:SetElevationGain(friend.member_activity_totalElevationGain_m)
  page:SetCalories(friend.member_activity_totalBurned_kcal)
  page.btn_Back:SetListener(function() page:SetActive(false) end)
  page.btn_Remove:SetListener(function()
    LogicAccount.Ask("FRIENDS_MSG_REMOVE", "BTN_LABEL_REMOVE", "BTN_LABEL_CANCEL", function()
      local function Done()
        page:SetActive(false)
        Friends.Show()
      end
      Service.RemoveFriend(friend.member_friend_pk, Done, OrGone(Done))
    end)
  end)
  page:SetActive(true)
  page.img_Player:Show(friend.friend_member_id, friend.avatar_race, friend.avatar_gender, friend.avatar_morph,
                       friend.member_appearance)
  shown = friend
  Service.GetFriendAvatar(friend.friend_member_id, function(now)  -- the list may be from before he changed
    if shown ~= friend or not page:IsActive() then return end
    page.img_Player:Show(friend.friend_member_id, now.avatar_race, now.avatar_gender, now.avatar_morph, now.avatar_wear)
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
    local row = page:SetFriendInfo(friend.member_display_name, friend.member_level, function() ShowFriend(friend) end)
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

-- An answer takes the row away; the list behind follows.
local function Answer(row, request, done)
  row:SetAcceptAction(function() Service.AddFriend(request.member_friend_pk, done, OrGone(done)) end)
  row:SetDeleteAction(function() Service.RemoveFriendRequest(request.member_friend_pk, done, OrGone(done)) end)
end

local function ShowRequests()
  local page = View("UI_FriendRequests")
  page:Clear()
  for _, request in ipairs(requests) do
    local row = page:SetFriendRequest(request.member_display_name, request.member_level)
    Answer(row, request, function()
      page:RemoveRequest(row)
      Friends.Show()
      if page:GetCount() == 0 then page:SetActive(false) end
    end)
  end
  page:SetActive(true)
end

-- ---- Finding others

local sent = {}  -- whom the member has invited

local function AddFound(page, member)
  local row = page:SetSearchResult(member.member_display_name, member.member_userid, member.member_level)
  local relation = Relation.Stranger
  if MemberInfo.IsFriend(member.member_id) or member.member_id == MemberInfo.ID() then relation = Relation.Friend end
  if sent[member.member_id] then relation = Relation.Invited end
  for _, request in ipairs(requests) do
    if request.friend_member_id == member.member_id then
      relation = Relation.Asks
      Answer(row, request, function()
        page:RemoveSearchInfo(row)
        Friends.Show()
      end)
    end
  end
  row:SetRelation(relation)
  row:SetInviteAction(function()
    local invitation = SetFriendRequest{member_friend_inviter = MemberInfo.ID(), member_friend_receiver = member.member_id}
    Service.AddFriendRequest(invitation, function()
      sent[member.member_id] = true
      row:SetRelation(Relation.Invited)
    end, function(code)
      if code ~= 409 then return SayOffline() end
      row:SetRelation(Relation.Friend)  -- they were faster: it stands among the requests
      Friends.Show()
    end)
  end)
end

local function Search(page, keyword, isFirst)
  page:SetSearching(true)
  Service.GetMemberFilter(keyword, function(members)
    page:SetSearching(false)
    for _, member in ipairs(members) do AddFound(page, member) end
  end, function()
    page:SetSearching(false)
    page:SetOver(true)
    if isFirst then UI_Notice.Say(page, "FRIENDS_MSG_NOBODY_FOUND") end
  end, function()
    page:SetSearching(false)
    SayOffline()
  end)
end

function Friends.Init()
  local list, page = View("UI_Friends"), View("UI_FriendsSearch")
  local keyword = ""
  requests, seen = {}, nil
  list.OnMoment = Follow
  list.btn_FriendRequest:SetListener(ShowRequests)
  View("UI_FriendRequests").btn_Back:SetListener(function() View("UI_FriendRequests"):SetActive(false) end)
  list.btn_Search:SetListener(function()
    page:Clear()
    UI_Notice.Remove(page)
    page:SetActive(true)
    Service.GetSendedFriendRequestIDs(function(ids)
      sent = {}
      for _, id in ipairs(ids) do sent[id] = true end
    end, Ignore)
  end)
  page.btn_Back:SetListener(function() page:SetActive(false) end)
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
