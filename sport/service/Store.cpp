#include "sport/service/Store.h"

namespace vorlix {

void StoreGroup::Describe(Description<StoreGroup>& type) {
  type.Field("group_id", &StoreGroup::ID)
      .Field("group_name", &StoreGroup::Name)
      .Field("group_priority", &StoreGroup::Priority)
      .Field("group_active", &StoreGroup::IsActive);
}
void StoreItemWeb::Describe(Description<StoreItemWeb>& type) {
  type.Field("item_id", &StoreItemWeb::ID).Field("item_web_url", &StoreItemWeb::URL);
}
void StoreAppearanceItem::Describe(Description<StoreAppearanceItem>& type) {
  type.Field("item_id", &StoreAppearanceItem::ID)
      .Field("item_appearance_content", &StoreAppearanceItem::Content)
      .Field("item_appearance_type", &StoreAppearanceItem::AppearanceType)
      .Field("item_appearance_cover_male_normal_url", &StoreAppearanceItem::MaleNormalCoverURL)
      .Field("item_appearance_cover_male_highlight_url", &StoreAppearanceItem::MaleHighlightCoverURL)
      .Field("item_appearance_cover_female_normal_url", &StoreAppearanceItem::FemaleNormalCoverURL)
      .Field("item_appearance_cover_female_highlight_url", &StoreAppearanceItem::FemaleHighlightCoverURL);
}
void StoreBikeItem::Describe(Description<StoreBikeItem>& type) {
  type.Field("item_id", &StoreBikeItem::ID)
      .Field("item_bike_content", &StoreBikeItem::Content)
      .Field("item_bike_type", &StoreBikeItem::BikeType)
      .Field("item_bike_cover_normal_url", &StoreBikeItem::NormalCoverURL)
      .Field("item_bike_cover_highlight_url", &StoreBikeItem::HighlightCoverURL);
}
void StoreEquipment::Describe(Description<StoreEquipment>& type) {
  type.Field("item_id", &StoreEquipment::ItemID)
      .Field("equipment_id", &StoreEquipment::EquipmentID)
      .Field("equipment_type", &StoreEquipment::EquipmentType)
      .Field("cover_male_url", &StoreEquipment::CoverMaleURL)
      .Field("cover_female_url", &StoreEquipment::CoverFemaleURL);
}
void StoreSetItem::Describe(Description<StoreSetItem>& type) {
  type.Field("item_id", &StoreSetItem::ID)
      .Field("item_set_content", &StoreSetItem::Contents)
      .Field("item_set_cover_url", &StoreSetItem::CoverURL)
      .Field("item_set_equipment", &StoreSetItem::Equipments);
}
void StoreBundleItem::Describe(Description<StoreBundleItem>& type) {
  type.Field("item_id", &StoreBundleItem::ID)
      .Field("item_bundle_content", &StoreBundleItem::Contents)
      .Field("item_bundle_cover_url", &StoreBundleItem::CoverURL)
      .Field("item_bundle_equipment", &StoreBundleItem::Equipments);
}
void StoreItem::Describe(Description<StoreItem>& type) {
  type.Field("item_id", &StoreItem::ID)
      .Field("group_id", &StoreItem::GroupID)
      .Field("item_type", &StoreItem::Type)
      .Field("item_active", &StoreItem::IsActive)
      .Field("web", &StoreItem::Web)
      .Field("appearance", &StoreItem::Appearance)
      .Field("bike", &StoreItem::Bike)
      .Field("set", &StoreItem::Set)
      .Field("bundle", &StoreItem::Bundle);
}
void StoreFeatured::Describe(Description<StoreFeatured>& type) {
  type.Field("featured_id", &StoreFeatured::ID)
      .Field("item_id", &StoreFeatured::ItemID)
      .Field("featured_title", &StoreFeatured::Title)
      .Field("featured_size", &StoreFeatured::Size)
      .Field("featured_cover_url", &StoreFeatured::CoverURL)
      .Field("featured_priority", &StoreFeatured::Priority)
      .Field("featured_active", &StoreFeatured::IsActive);
}
void StoreLocalization::Describe(vorlix::Description<StoreLocalization>& type) {
  type.Field("localization_id", &StoreLocalization::ID)
      .Field("item_id", &StoreLocalization::ItemID)
      .Field("localization_code", &StoreLocalization::Code)
      .Field("item_title", &StoreLocalization::Title)
      .Field("item_description", &StoreLocalization::Description);
}
void StorePayment::Describe(Description<StorePayment>& type) {
  type.Field("payment_id", &StorePayment::ID)
      .Field("item_id", &StorePayment::ItemID)
      .Field("payment_platform", &StorePayment::Platform)
      .Field("payment_price", &StorePayment::Price);
}
void StoreSale::Describe(Description<StoreSale>& type) {
  type.Field("sale_id", &StoreSale::ID)
      .Field("group_id", &StoreSale::GroupID)
      .Field("sale_title", &StoreSale::Title)
      .Field("sale_start_time", &StoreSale::StartTime)
      .Field("sale_end_time", &StoreSale::EndTime)
      .Field("sale_active", &StoreSale::IsActive);
}
void StoreDiscount::Describe(Description<StoreDiscount>& type) {
  type.Field("discount_id", &StoreDiscount::ID)
      .Field("sale_id", &StoreDiscount::SaleID)
      .Field("discount_title", &StoreDiscount::Title)
      .Field("discount_permission", &StoreDiscount::Permission)
      .Field("discount_rate", &StoreDiscount::Rate)
      .Field("discount_start_time", &StoreDiscount::StartTime)
      .Field("discount_end_time", &StoreDiscount::EndTime)
      .Field("discount_active", &StoreDiscount::IsActive);
}
void StoreRule::Describe(Description<StoreRule>& type) {
  type.Field("rule_id", &StoreRule::ID)
      .Field("group_id", &StoreRule::GroupID)
      .Field("rule_title", &StoreRule::Title)
      .Field("rule_permission", &StoreRule::Permission)
      .Field("rule_active", &StoreRule::IsActive);
}
void StoreProductInfo::Describe(Description<StoreProductInfo>& type) {
  type.Field("product_group", &StoreProductInfo::Group)
      .Field("product_item", &StoreProductInfo::Item)
      .Field("product_featured", &StoreProductInfo::Featured)
      .Field("product_localization", &StoreProductInfo::Localization)
      .Field("product_payment", &StoreProductInfo::Payment)
      .Field("product_sale", &StoreProductInfo::Sale)
      .Field("product_discount", &StoreProductInfo::Discount)
      .Field("product_rule", &StoreProductInfo::Rule);
}
void StoreProductListInfo::Describe(Description<StoreProductListInfo>& type) {
  type.Field("total_pages", &StoreProductListInfo::TotalPages)
      .Field("total_products", &StoreProductListInfo::TotalProducts)
      .Field("product_data", &StoreProductListInfo::Data);
}
void StoreMainInfo::Describe(Description<StoreMainInfo>& type) {
  type.Field("member_id", &StoreMainInfo::MemberID)
      .Field("member_profile", &StoreMainInfo::Profile)
      .Field("member_appearance", &StoreMainInfo::Appearance)
      .Field("equipments", &StoreMainInfo::Equipments)
      .Field("purchases", &StoreMainInfo::Purchases)
      .Field("configs", &StoreMainInfo::Configs)
      .Field("timestamp", &StoreMainInfo::Timestamp);
}
void StoreProductRequest::Describe(Description<StoreProductRequest>& type) {
  type.Field("member_id", &StoreProductRequest::MemberID)
      .Field("item_id", &StoreProductRequest::ItemID)
      .Field("item_type", &StoreProductRequest::Type)
      .Field("localization_code", &StoreProductRequest::Code)
      .Field("payment_platform", &StoreProductRequest::Platform);
}
void StoreProductListRequest::Describe(Description<StoreProductListRequest>& type) {
  type.Field("member_id", &StoreProductListRequest::MemberID)
      .Field("item_type", &StoreProductListRequest::Type)
      .Field("localization_code", &StoreProductListRequest::Code)
      .Field("payment_platform", &StoreProductListRequest::Platform)
      .Field("page_number", &StoreProductListRequest::PageNumber)
      .Field("page_size", &StoreProductListRequest::PageSize);
}
void StorePurchaseRequest::Describe(Description<StorePurchaseRequest>& type) {
  type.Field("member_id", &StorePurchaseRequest::MemberID)
      .Field("payment_id", &StorePurchaseRequest::PaymentID)
      .Field("sale_id", &StorePurchaseRequest::SaleID)
      .Field("discount_id", &StorePurchaseRequest::DiscountID);
}

static const Registered<StoreGroup, StoreItemWeb, StoreAppearanceItem, StoreBikeItem, StoreEquipment, StoreSetItem,
                        StoreBundleItem, StoreItem, StoreFeatured, StoreLocalization, StorePayment, StoreSale,
                        StoreDiscount, StoreRule, StoreProductInfo, StoreProductListInfo, StoreMainInfo,
                        StoreProductRequest, StoreProductListRequest, StorePurchaseRequest>
    registered;

}  // namespace vorlix
