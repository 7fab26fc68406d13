-- The shop: coins become things to wear and to ride.
StoreSystem = {}

local Bikes, Coin = 2, 1  -- as the service counts kinds and currencies
local HelmetSlot <const>, BikeSlot <const> = 7, 50  -- of an outfit; other clothes follow the helmet in the same order

local function Say(key) return LanguageManager.Instance():GetValue(key) end

local function Has(list, wanted)
  for _, one in ipairs(list) do
    if one == wanted then return true end
  end
  return false
end

-- What a product gives, and where it's worn.
local function ThingOf(product)
  local item = product.product_item
  if item.item_type == Bikes then return item.bike.item_bike_content, BikeSlot end
  return item.appearance.item_appearance_content, item.appearance.item_appearance_type - 1 + HelmetSlot
end

local Show

local function Buy(page, product)
  page:SetBuy(Say("STORE_BUYING"), false)  -- a second press finds nothing to press
  local request = StorePurchaseRequest{member_id = MemberInfo.ID(), payment_id = product.product_payment.payment_id}
  VorlixDomain.ProcessStorePurchase(request, function(info)
    MemberInfo.UpdateEquips(info.equipments)
    MemberInfo.UpdateProfile(info.member_profile)
    VorlixSystem.UpdateCoin()
    VorlixSystem.ShowToast("STORE_BOUGHT", 3)
    Show(page, info, product)
  end, function()
    -- Perhaps only the answer was lost: a thing is paid once, however often it's asked for.
    VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3)
    Show(page, nil, product)
  end)
end

local function Choose(page, product, coins, isOwned)
  local thing, slot = ThingOf(product)
  local price, texts = product.product_payment.payment_price, product.product_localization
  page:Choose(thing, slot, texts.item_description)
  if isOwned then
    page:SetBuy(Say("STORE_OWNED"), false)
  elseif price > coins then
    page:SetBuy((Say("STORE_MISSING"):gsub("%[COINS%]", tostring(price - coins))), false)
  else
    page:SetBuy(Say("STORE_BUY"), true)
    page.BtnBuy:SetListener(function() Buy(page, product) end)
  end
end

-- Prices may change while the shop is open. Who has chosen something else meanwhile sees that.
local pressed
local function Press(page, product, coins, isOwned)
  pressed = product
  Choose(page, product, coins, isOwned)
  if isOwned then return end
  local request = StoreProductRequest{
    member_id = MemberInfo.ID(), item_id = product.product_item.item_id, payment_platform = Coin,
    localization_code = LanguageManager.Instance():GetNowLangKey(),
  }
  VorlixDomain.GetStoreProductInfo(request, owned(page, function(latest)
    local isNews = latest.product_payment.payment_price ~= product.product_payment.payment_price
    if isNews and pressed == product then Choose(page, latest, coins, isOwned) end
  end), function() end)
end

-- What is featured stands before the others.
local function Fetch(request, use, failed)
  VorlixDomain.GetStoreFeaturedList(request, function(featured)
    VorlixDomain.GetStoreProductList(request, function(list)
      local products, isFeatured = featured.product_data, {}
      for _, product in ipairs(products) do isFeatured[product.product_item.item_id] = true end
      for _, product in ipairs(list.product_data) do
        if not isFeatured[product.product_item.item_id] then products[#products + 1] = product end
      end
      use(products)
    end, failed)
  end, failed)
end

-- `info` is what the member has; without it the service is asked.
function Show(page, info, chosen)
  local OfferRetry = owned(page, function()
    VorlixSystem.CloseLightLoading()
    page:ClearProducts()
    UI_Notice.OfferRetry(page.Products, function() Show(page, nil, chosen) end)
  end)
  local Fill = owned(page, function(main)
    local request = StoreProductListRequest{
      member_id = main.member_id, localization_code = LanguageManager.Instance():GetNowLangKey(),
      payment_platform = Coin, page_number = 1,
    }
    Fetch(request, owned(page, function(products)
      VorlixSystem.CloseLightLoading()
      local coins = main.member_profile.member_coin
      page:SetCoins(coins)
      page:ClearProducts()
      for i, product in ipairs(products) do
        local thing, title = ThingOf(product), product.product_localization.item_title
        local isOwned = Has(main.equipments, thing)
        local press = function() Press(page, product, coins, isOwned) end
        page:AddProduct(thing, title, product.product_payment.payment_price, isOwned, press)
        if chosen and thing == ThingOf(chosen) or not chosen and i == 1 then press() end
      end
      StoreTools.AskWhatFits(owned(page, function(items)
        for _, product in ipairs(products) do
          if Has(items, product.product_item.item_id) then page:Recommend((ThingOf(product))) end
        end
      end))
    end), OfferRetry)
  end)
  if info then return Fill(info) end
  VorlixDomain.GetStoreMainInfo(Fill, OfferRetry)
end

function StoreSystem.Setup()
  local page = StoreTools.GetPage()
  page.BtnBack:SetListener(function()
    page:Close()
    VorlixSystem.BackToLobby()
  end)
  VorlixSystem.OpenLightLoading("")
  Show(page)
end
