#include "sport/service/PartnerStores.h"

namespace vorlix {

void PartnerStoreData::Describe(Description<PartnerStoreData>& type) {
  type.Field("store_id", &PartnerStoreData::ID)
      .Field("store_tax_id", &PartnerStoreData::TexID)
      .Field("store_name", &PartnerStoreData::StoreName)
      .Field("store_logo", &PartnerStoreData::LogoURL)
      .Field("store_email", &PartnerStoreData::Email)
      .Field("store_type", &PartnerStoreData::Type)
      .Field("store_principal", &PartnerStoreData::Principal)
      .Field("store_country", &PartnerStoreData::Country)
      .Field("store_zip", &PartnerStoreData::Postal)
      .Field("store_address", &PartnerStoreData::Address)
      .Field("store_tel", &PartnerStoreData::Telephone)
      .Field("store_website", &PartnerStoreData::WebURL)
      .Field("store_create_time", &PartnerStoreData::CreateTime)
      .Field("store_update_time", &PartnerStoreData::UpdateTime);
}

static const Registered<PartnerStoreData> registered;

}  // namespace vorlix
