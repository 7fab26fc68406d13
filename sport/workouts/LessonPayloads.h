// Workouts as the service tells of them, beside their files: those that members made have no file that others could
// read.
#pragma once
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

LessonPayload PayloadOf(const LessonInfo& lesson);
LessonInfo LessonOf(const LessonPayload& payload);

}  // namespace vorlix
