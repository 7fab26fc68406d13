#include "app/service/Endpoints.h"

namespace vorlix {

void TrainingEndpoints::Offer(std::vector<Operation>& toScripts) {
  OfferRows(toScripts, GetLessons, AddLesson, UpdateLesson, RemoveLesson, AddCyclingAbility, GetPartnerStore,
            GetCourseRecom, GetItemRecom, GetRoadPartition, GetTrainingPlans, GetPlansDetail, AddPlanPageClick,
            AddReserveWorkout, GetReserveWorkout, UpdateReserveState, UpdateTrainResult, GetAiTrainer, GetAdjustTrainer,
            GetStoreMainInfo, GetStoreFeaturedList, GetStoreProductList, GetStoreProductInfo, ProcessStorePurchase);
}

}  // namespace vorlix
