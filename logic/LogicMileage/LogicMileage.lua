-- Rewards for the kilometres of a season: what there is, what was reached, and taking it.
LogicMileage = {}

local Premium, Coin, Claimed = 1, 1, 1  -- as the service counts them

local function Say(key) return LanguageManager.Instance():GetValue(key) end

local function GiftOf(status)
  local isCoin, value = status.reward_type == Coin, tostring(status.reward_value)
  return {
    Name = isCoin and value or LanguageManager.Instance():GetEquipTitle(value),
    Icon = isCoin and "img_coin" or "img_" .. value,
    IsCoin = isCoin, IsGeted = status.status == Claimed, IsPremium = status.reward_role == Premium,
    IsLuck = not isCoin,  -- there's only one of each
  }
end

-- In tenths that don't promise a level before it's reached.
local function Ridden(km) return string.format("%.1f", math.floor(km * 10 + 0.001) / 10) end
local function Missing(km) return string.format("%.1f", math.ceil(km * 10 - 0.001) / 10) end

-- The season's levels from low to high, each with its gifts.
local function LevelsOf(info)
  local levels, byNumber = {}, {}
  for _, status in ipairs(info.reward_status) do
    local level = byNumber[status.target_level]
    if not level then
      level = {number = status.target_level, distance = status.target_distance, gifts = {}}
      byNumber[status.target_level] = level
      levels[#levels + 1] = level
    end
    level.gifts[#level.gifts + 1] = GiftOf(status)
  end
  table.sort(levels, function(a, b) return a.number < b.number end)
  return levels
end

-- What was reached and not taken yet.
local function WaitingGifts(levels, info)
  local gifts = {}
  for _, level in ipairs(levels) do
    if level.distance <= info.total_distance_km then
      for _, gift in ipairs(level.gifts) do
        if not gift.IsGeted then gifts[#gifts + 1] = gift end
      end
    end
  end
  return gifts
end

local Refresh
local isFilled = false  -- the page shows the season

local function Claim(page, gifts)
  page:ShowClaimAllBtn(false)  -- a second press finds nothing to press
  VorlixSystem.OpenLightLoading("")
  local show = owned(page, function()
    page:SetParticleCameraGo(true)
    if #gifts == 1 then page.ClaimOneUI:StartReadingGifts(gifts) else page.ClaimAllUI:Show(gifts) end
  end)
  VorlixDomain.ClaimMemberReward(function()
    VorlixSystem.CloseLightLoading()
    show()
    VorlixSystem.UpdateCoin()
    Refresh(page)
  end, function()
    -- Perhaps only the answer was lost: what the service has now decides.
    VorlixSystem.CloseLightLoading()
    VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3)
    Refresh(page)
  end)
end

-- What a gift is and asks for. One that waits is taken, with all others that do.
local function OnGift(page, info, level, gift, waiting)
  if level.distance <= info.total_distance_km and not gift.IsGeted then return Claim(page, waiting) end
  local name = gift.IsCoin and Say("MILEAGE_COINS"):gsub("%[COINS%]", gift.Name) or gift.Name
  local text = Say(gift.IsGeted and "MILEAGE_GIFT_TAKEN" or "MILEAGE_GIFT_AHEAD")
  for place, value in pairs{GIFT = name, DISTANCE = string.format("%.0f", level.distance),
                            REST = Missing(level.distance - info.total_distance_km)} do
    text = text:gsub("%[" .. place .. "%]", (value:gsub("%%", "%%%%")))
  end
  MileageTools.Say(text)
end

local function Show(page, info)
  local levels = LevelsOf(info)
  local reached = 0
  for i, level in ipairs(levels) do
    if level.distance <= info.total_distance_km then reached = i end
  end
  local target = levels[math.min(reached + 1, #levels)]
  page:ClearDays()
  for i, level in ipairs(levels) do page:AddOneDayOB(level.number, i <= reached, i == reached, level.gifts) end
  page:SetScrollHeadColor(reached > 0)
  page:SetDistanceText(Ridden(info.total_distance_km) .. "<size=52>km</size>")
  if target then
    page:SetNextTargetLevel(target.number)
    page:SetDistanceBar(math.min(info.total_distance_km / target.distance, 1))
  end
  page:SetEndTime(info.end_date, function() Refresh(page) end)
  local waiting = WaitingGifts(levels, info)
  page:ShowClaimAllBtn(#waiting > 0)
  page:SetOnclickClaimAll(function() Claim(page, waiting) end)
  page:SetOnclickGift(function(number, place)
    for _, level in ipairs(levels) do
      if level.number == number then OnGift(page, info, level, level.gifts[place], waiting) end
    end
  end)
end

local function ShowNoSeason(page, info)
  local empty = MileageTools.GetEmptyPage()
  empty:SetStart(info.start_date)
  empty:SetOnclickClose(function() empty:Close() end)
  page:Close()
end

function Refresh(page, isAsked)
  UI_Notice.Remove(page)
  VorlixDomain.GetMileageStatus(owned(page, function(info)
    if #info.reward_status == 0 or not MileageTools.HasBegun(info.start_date) then return ShowNoSeason(page, info) end
    isFilled = true
    Show(page, info)
    if isAsked then VorlixSystem.ShowToast("TOAST_MSG_UP_TO_DATE", 2) end
  end), owned(page, function()
    if isFilled then return VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end
    UI_Notice.OfferRetry(page, function() Refresh(page) end)
  end))
end

function LogicMileage.INIT()
  local page = MileageTools.GetPage()
  page:Init()
  isFilled = false
  page:SetPlayerImage(MileageTools.GetHead())
  local function StopEffects() page:SetParticleCameraGo(false) end
  page.ClaimOneUI:SetCloseEven(StopEffects)
  page.ClaimAllUI:SetOnCloseUIEvent(StopEffects)
  page:SetOnclickClose(function() page:Close() end)
  page:SetOnclickRefreshBtn(function() Refresh(page, true) end)
  page:SetOnclickRule(function() VorlixSystem.ShowMessage("MILEAGE_RULE", "BTN_LABEL_OK") end)
  Refresh(page)
end
