-- Rewards for the kilometres of a season: what there is, what was reached, and taking it.
LogicMileage = {}

local Premium <const>, Coin <const>, Claimed <const> = 1, 1, 1  -- as the service counts them

local function Say(key) return LanguageManager.Instance():GetValue(key) end

local function GiftOf(status)
  local isCoin, value = status.reward_type == Coin, tostring(status.reward_value)
  return UI_MileageGiftOB{
    Type = status.reward_type, Status = status.status, Coins = isCoin and status.reward_value or 0,
    Name = isCoin and value or LanguageManager.Instance():GetEquipTitle(value),
    Icon = UI_Mileage.GetDataPoolTexture(isCoin and "img_coin" or "img_" .. value),
  }
end

-- In tenths that don't promise a level before it's reached.
local function Ridden(km) return string.format("%.1f", math.floor(km * 10 + 0.001) / 10) end
local function Missing(km) return string.format("%.1f", math.ceil(km * 10 - 0.001) / 10) end

-- The season's levels from low to high, each with its gifts, and how many of them were reached.
local function LevelsOf(info)
  local levels, gifts, reached = {}, {}, 0
  for _, status in ipairs(info.reward_status) do
    local number <const> = status.target_level
    if not gifts[number] then
      gifts[number] = {premium = {}, standard = {}}
      levels[#levels + 1] = UI_MileageDayOB{Day = number - 1, LevelID = status.level_id, Distance = status.target_distance}
    end
    table.insert(status.reward_role == Premium and gifts[number].premium or gifts[number].standard, GiftOf(status))
  end
  table.sort(levels, function(a, b) return a.Day < b.Day end)
  for i, level in ipairs(levels) do
    level.PremiumsGifts, level.StandardGifts = gifts[level.Day + 1].premium, gifts[level.Day + 1].standard
    level.IsFinished = level.Distance <= info.total_distance_km
    if level.IsFinished then reached = i end
  end
  if reached > 0 then levels[reached].IsLastFinished = true end
  return levels, reached
end

local Refresh
local isFilled = false  -- the page shows the season

-- What was reached and not taken yet.
local function WaitingGifts(page)
  local gifts = {}
  for _, gift in ipairs(page.AllMileageGifts) do
    if gift.Day.IsFinished and not gift.IsGeted then gifts[#gifts + 1] = gift end
  end
  return gifts
end

local function ShowEarned(page, gifts)
  local earned = {}
  for i, gift in ipairs(gifts) do
    earned[i] = UI_MileageGiftOB{Icon = gift.Icon, Name = gift.Type == Coin and "+" .. gift.Name or gift.Name}
  end
  page:SetParticleCameraGo(true)
  if #earned == 1 then return page.ClaimOneUI:StartReadingGifts(earned) end
  page.ClaimAllUI:AddALL_UI_MileageGiftOBToScrollView(earned)
  page.ClaimAllUI:OpenUI()
  page.ClaimAllUI:UpdateScrollView()
end

local function Claim(page)
  local gifts = WaitingGifts(page)
  page:ShowClaimAllBtn(false)  -- a second press finds nothing to press
  VorlixSystem.OpenLightLoading("")
  local show = owned(page, function() ShowEarned(page, gifts) end)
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

local ridden = 0  -- kilometres of this season

-- What a gift is and asks for. One that waits is taken, with all others that do.
local function OnGift(page, gift)
  if gift.Day.IsFinished and not gift.IsGeted then return Claim(page) end
  local name = gift.Type == Coin and Say("MILEAGE_COINS"):gsub("%[COINS%]", gift.Name) or gift.Name
  local text = Say(gift.IsGeted and "MILEAGE_GIFT_TAKEN" or "MILEAGE_GIFT_AHEAD")
  for place, value in pairs{GIFT = name, DISTANCE = string.format("%.0f", gift.Day.Distance),
                            REST = Missing(gift.Day.Distance - ridden)} do
    text = text:gsub("%[" .. place .. "%]", (value:gsub("%%", "%%%%")))
  end
  MileageTools.Say(text)
end

local function ShowTrack(page, levels)
  page:ClearDays()
  for _, level in ipairs(levels) do
    page:AddOneDayOB(level)
    page:SetDayState(level)
    page:SetLineColor(level)
  end
  for _, gift in ipairs(page.AllMileageGifts) do
    page:SetGiftGated(gift, gift.Status == Claimed)
    page:SetGiftLuck(gift, gift.Type ~= Coin)  -- there's only one of each
  end
end

local function Show(page, info)
  local levels, reached = LevelsOf(info)
  local target = levels[math.min(reached + 1, #levels)]
  ridden = info.total_distance_km
  page:SetNextTargetLevel(target.Day + 1, "img_level")
  page:SetDistanceText(Ridden(ridden) .. "<size=52>km</size>")
  page:SetDistanceBar(math.min(ridden / target.Distance, 1))
  ShowTrack(page, levels)
  page:SetScrollHeadColor(reached > 0)
  page:SetEndTime(info.end_date)
  page:ShowClaimAllBtn(#WaitingGifts(page) > 0)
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
    if not isFilled then page:GetPlayerImage():SetTexture(MileageTools.GetHead()) end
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
  isFilled = false
  local function StopEffects() page:SetParticleCameraGo(false) end
  page.ClaimOneUI:SetCloseEven(StopEffects)
  page.ClaimAllUI:SetOnCloseUIEvent(StopEffects)
  page:SetOnclickClose(function() page:Close() end)
  page:SetOnclickClaimAll(function() Claim(page) end)
  page:SetOnclickGift(function(gift) OnGift(page, gift) end)
  page:SetCountdownEven(function() Refresh(page) end)
  page:SetOnclickRefreshBtn(function() Refresh(page, true) end)
  page:SetOnclickRule(function() VorlixSystem.ShowMessage("MILEAGE_RULE", "BTN_LABEL_OK") end)
  page:SetScrollHeadColor(false)
  page:ResizeFitter()
  Refresh(page)
end
