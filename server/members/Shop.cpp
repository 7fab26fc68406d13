// The shop, where coins become things to wear.
#include "server/base/Texts.h"
#include "server/members/Members.h"
#include "sport/service/Pacing.h"

namespace vorlix {
namespace {

std::string OwnText(const Value& texts, const Value& language) { return InLanguage(texts, language.ToText()).ToText(); }

/// As the app knows a product: its group, what it is, its texts and its price.
Value ProductOf(const Value& item, const Value& language) {
  const Value &id = item["item"], &type = item["type"];
  const bool isBike = type.ToText() == "FullBikes";
  const std::string kind = isBike ? "bike" : "appearance";
  Value thing = Value::Object(
      {{"item_id", id}, {"item_" + kind + "_content", item["equipment"]}, {"item_" + kind + "_type", type}});
  const int64_t group = int64_t(item["group"].ToText().empty() ? 0 : item["group"].ToText()[0]);
  Value product = Value::Object(
      {{"product_group", Value::Object({{"group_id", group}, {"group_name", item["group"]}, {"group_active", true}})},
       {"product_item", Value::Object({{"item_id", id},
                                       {"group_id", group},
                                       {"item_type", isBike ? "Bikes" : "Appearances"},
                                       {"item_active", true},
                                       {kind, thing}})},
       {"product_localization", Value::Object({{"localization_id", id},
                                               {"item_id", id},
                                               {"localization_code", language},
                                               {"item_title", OwnText(item["title"], language)},
                                               {"item_description", OwnText(item["about"], language)}})},
       {"product_payment",
        Value::Object(
            {{"payment_id", id}, {"item_id", id}, {"payment_platform", "Coin"}, {"payment_price", item["price"]}})}});
  if (const std::string size = item["featured"].ToText(); !size.empty())
    product.Set("product_featured", Value::Object({{"featured_id", id},
                                                   {"item_id", id},
                                                   {"featured_title", OwnText(item["title"], language)},
                                                   {"featured_size", size},
                                                   {"featured_priority", 100 - id.ToInteger()},
                                                   {"featured_active", true}}));
  return product;
}

Value ItemWith(Call& call, const Value& id) {
  for (const Value& item : call.content.Description()["products"].Items())
    if (item["item"].ToInteger() == id.ToInteger()) return item;
  return {};
}

Answer Products(Call& call, bool onlyFeatured) {
  const Value wish = call.Query("X-StoreProductListRequest");
  const std::string type = wish["item_type"].ToText("None");
  Value all = Value::Array(), shown = Value::Array();
  for (const Value& item : call.content.Description()["products"].Items()) {
    const Value product = ProductOf(item, wish["localization_code"]);
    const bool fits = type == "None" || type == "0" || product["product_item"]["item_type"].ToText() == type;
    if (fits && (!onlyFeatured || !product["product_featured"].IsNull())) all.Add(product);
  }
  const ListPage page(wish, all.Size());
  for (int64_t i = page.first; i < page.end; ++i) shown.Add(all.At(size_t(i)));
  return {200, Value::Object({{"total_pages", page.count}, {"total_products", all.Size()}, {"product_data", shown}})};
}

Answer Product(Call& call) {
  const Value wish = call.Query("X-StoreProductRequest"), item = ItemWith(call, wish["item_id"]);
  return item.IsNull() ? Answer{404, ""} : Answer{200, ProductOf(item, wish["localization_code"])};
}

Answer Main(Call& call) {
  const Value info = PersonalInfoOf(call, call.member);
  const Value bought = call.data.Rows("SELECT item_id FROM purchases WHERE member_id = ?", {call.member});
  return {200, Value::Object({{"member_id", call.member},
                              {"member_profile", info["personal_profile"]},
                              {"member_appearance", info["personal_appearance"]},
                              {"equipments", info["personal_eqpts"]},
                              {"purchases", Column(bought)},
                              {"configs", Value::Object({{"currency", "coin"}})},
                              {"timestamp", call.now.UnixMilliseconds()}})};
}

/// A thing is bought once: who asks again pays nothing and still has it.
Answer Buy(Call& call) {
  const Value wish = call.Body(), item = ItemWith(call, wish["payment_id"]);
  if (item.IsNull()) return {404, ""};
  const Value &id = item["item"], &price = item["price"], &equipment = item["equipment"];
  const bool isOwned =
      !call.data.Cell("SELECT 1 FROM equipments WHERE member_id = ? AND equipment_id = ?", {call.member, equipment})
           .IsNull();
  if (!isOwned) {
    if (!call.data.Run("UPDATE members SET member_coin = member_coin - ?1 WHERE member_id = ?2 AND member_coin >= ?1",
                       {price, call.member}))
      return {402, ""};
    call.data.Run("INSERT OR IGNORE INTO purchases VALUES (?, ?, ?, ?)", {call.member, id, price, call.Now()});
    call.data.Run("INSERT INTO equipments VALUES (?, ?)", {call.member, equipment});
  }
  return Main(call);
}

/// What the member doesn't have yet, and of that the two things made for riders who are most alike.
Answer Recommend(Call& call) {
  constexpr size_t Most = 2;
  const auto rider = FromValue<RiderCategoryRequest>(call.Body());
  const int strength = (rider.Cate6s + rider.Cate30s + rider.Cate4m) / 3;
  const Value owned = EquipmentsOf(call, call.member);
  std::vector<std::pair<int64_t, Value>> offers;
  for (const Value& item : call.content.Description()["products"].Items())
    if (const auto& all = owned.Items(); std::find(all.begin(), all.end(), item["equipment"]) == all.end())
      offers.emplace_back(std::abs(item["category"].ToInteger() - strength), item["item"]);
  std::stable_sort(offers.begin(), offers.end(), [](auto& a, auto& b) { return a.first < b.first; });
  Value ids = Value::Array();
  for (size_t i = 0; i < std::min(Most, offers.size()); ++i) ids.Add(offers[i].second);
  return {200, ids};
}

constexpr Endpoint endpoints[] = {
    {"POST", "/qaxo/item_recommendation", Endpoint::Member, Recommend},
    {"GET", "/store/main", Endpoint::Member, Main},
    {"GET", "/store/featured", Endpoint::Member, [](Call& call) { return Products(call, true); }},
    {"GET", "/store/products", Endpoint::Member, [](Call& call) { return Products(call, false); }},
    {"GET", "/store/product/info", Endpoint::Member, Product},
    {"PUT", "/store/purchase", Endpoint::Member, Buy},
};

}  // namespace

Endpoints ShopAnswers() { return endpoints; }

}  // namespace vorlix
