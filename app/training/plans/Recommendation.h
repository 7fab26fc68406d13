// Which plans and which things of the shop fit: the service says so when it knows how strong somebody is, over six
// seconds, half a minute and four minutes.
#pragma once
#include "app/service/Endpoint.h"
#include "sport/service/Members.h"
#include "sport/service/Pacing.h"

namespace vorlix {

/// From 1, for who begins, to 5. What rides and tests haven't shown yet follows from the FTP.
RiderCategoryRequest CategoriesOf(const std::vector<CyclingAbilityData>& abilities, const MemberProfile& rider,
                                  int ftp);

/// Gives the numbers of what fits the member. An answer may never come.
void AskWhatFits(const Endpoint<std::vector<int>, RiderCategoryRequest>& kind, Action<const std::vector<int>&> use);

}  // namespace vorlix
