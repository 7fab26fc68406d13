// The shop: products, prices, sales, and what a member has bought.
#pragma once
#include "sport/service/Members.h"

namespace vorlix {

/// A group of products.
struct StoreGroup {
  int ID = 0;
  NullableText Name;
  int Priority = 0;
  bool IsActive = false;
  static void Describe(Description<StoreGroup>& type);
};

/// A product that is a web page.
struct StoreItemWeb {
  int ID = 0;
  NullableText URL;
  static void Describe(Description<StoreItemWeb>& type);
};

/// Something to wear.
struct StoreAppearanceItem {
  enum class Subtype { None, Helmet, Costume, Headband, Mask, Goggles, Jersey, Shorts, Gloves, Socks, Shoes };
  int ID = 0;
  int Content = 0;
  Subtype AppearanceType{};
  NullableText MaleNormalCoverURL;
  NullableText MaleHighlightCoverURL;
  NullableText FemaleNormalCoverURL;
  NullableText FemaleHighlightCoverURL;
  static void Describe(Description<StoreAppearanceItem>& type);
};

/// A bike.
struct StoreBikeItem {
  enum class Subtype { None, FullBikes };
  int ID = 0;
  int Content = 0;
  Subtype BikeType{};
  NullableText NormalCoverURL;
  NullableText HighlightCoverURL;
  static void Describe(Description<StoreBikeItem>& type);
};

/// A piece of a set or bundle.
struct StoreEquipment {
  int ItemID = 0;
  int EquipmentID = 0;
  NullableText EquipmentType;
  NullableText CoverMaleURL;
  NullableText CoverFemaleURL;
  static void Describe(Description<StoreEquipment>& type);
};

/// Several pieces that belong together.
struct StoreSetItem {
  int ID = 0;
  std::vector<int> Contents;
  NullableText CoverURL;
  std::vector<StoreEquipment> Equipments;
  static void Describe(Description<StoreSetItem>& type);
};

/// Several products at once.
struct StoreBundleItem {
  int ID = 0;
  std::vector<int> Contents;
  NullableText CoverURL;
  std::vector<StoreEquipment> Equipments;
  static void Describe(Description<StoreBundleItem>& type);
};

/// One product; one of its last five members says what it is.
struct StoreItem {
  enum class ItemType { None, Appearances, Bikes, Sets, Bundles };
  int ID = 0;
  int GroupID = 0;
  ItemType Type{};
  bool IsActive = false;
  std::optional<StoreItemWeb> Web;
  std::optional<StoreAppearanceItem> Appearance;
  std::optional<StoreBikeItem> Bike;
  std::optional<StoreSetItem> Set;
  std::optional<StoreBundleItem> Bundle;
  static void Describe(Description<StoreItem>& type);
};

/// A product that is shown first.
struct StoreFeatured {
  enum class FeaturedSize { None, Large, Small };
  int ID = 0;
  int ItemID = 0;
  NullableText Title;
  FeaturedSize Size{};
  NullableText CoverURL;
  int Priority = 0;
  bool IsActive = false;
  static void Describe(Description<StoreFeatured>& type);
};

/// A product's texts in one language.
struct StoreLocalization {
  int ID = 0;
  int ItemID = 0;
  NullableText Code;
  NullableText Title;
  NullableText Description;
  static void Describe(vorlix::Description<StoreLocalization>& type);
};

/// What a product costs.
struct StorePayment {
  enum class PaymentPlatform { None, Coin };
  int ID = 0;
  int ItemID = 0;
  PaymentPlatform Platform{};
  int Price = 0;
  static void Describe(Description<StorePayment>& type);
};

/// A sale of a group.
struct StoreSale {
  int ID = 0;
  int GroupID = 0;
  NullableText Title;
  DateTime StartTime;
  DateTime EndTime;
  bool IsActive = false;
  static void Describe(Description<StoreSale>& type);
};

/// What a sale takes off.
struct StoreDiscount {
  int ID = 0;
  int SaleID = 0;
  NullableText Title;
  NullableText Permission;
  float Rate = 0;
  DateTime StartTime;
  DateTime EndTime;
  bool IsActive = false;
  static void Describe(Description<StoreDiscount>& type);
};

/// Who may buy from a group.
struct StoreRule {
  int ID = 0;
  int GroupID = 0;
  NullableText Title;
  NullableText Permission;
  bool IsActive = false;
  static void Describe(Description<StoreRule>& type);
};

/// A product with all that belongs to it.
struct StoreProductInfo {
  std::optional<StoreGroup> Group;
  std::optional<StoreItem> Item;
  std::optional<StoreFeatured> Featured;
  std::optional<StoreLocalization> Localization;
  std::optional<StorePayment> Payment;
  std::optional<StoreSale> Sale;
  std::optional<StoreDiscount> Discount;
  std::optional<StoreRule> Rule;
  static void Describe(Description<StoreProductInfo>& type);
};

/// One page of products.
struct StoreProductListInfo {
  int TotalPages = 0;
  int TotalProducts = 0;
  std::vector<StoreProductInfo> Data;
  static void Describe(Description<StoreProductListInfo>& type);
};

/// The member's side of the shop.
struct StoreMainInfo {
  int MemberID = 0;
  MemberProfile Profile;
  MemberAppearance Appearance;
  std::vector<int> Equipments;
  std::vector<int> Purchases;
  std::map<std::string, std::string> Configs;
  int64_t Timestamp = 0;
  static void Describe(Description<StoreMainInfo>& type);
};

/// Asks for one product.
struct StoreProductRequest {
  int MemberID = 0;
  int ItemID = 0;
  StoreItem::ItemType Type{};
  NullableText Code;
  StorePayment::PaymentPlatform Platform{};
  static void Describe(Description<StoreProductRequest>& type);
};

/// Asks for a page of products.
struct StoreProductListRequest {
  int MemberID = 0;
  StoreItem::ItemType Type{};
  NullableText Code;
  StorePayment::PaymentPlatform Platform{};
  int PageNumber = 0;
  int PageSize = 0;
  static void Describe(Description<StoreProductListRequest>& type);
};

/// Buys with coins.
struct StorePurchaseRequest {
  int MemberID = 0;
  int PaymentID = 0;
  int SaleID = 0;
  int DiscountID = 0;
  static void Describe(Description<StorePurchaseRequest>& type);
};

}  // namespace vorlix
