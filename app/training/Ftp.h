// The power that a rider can hold for an hour: what every workout is measured by.
#pragma once

namespace vorlix {

/// Of the signed-in member; a usual one for who hasn't any yet.
int TrainingFtp();
/// 95 % of what was held for twenty minutes.
int FtpOfTwentyMinutes(float averageWatts);
/// Workouts need at least 75 W.
int UsableFtp(int watts);

// The service hears of these as soon as it can be reached.
/// On the profile at once.
void SaveFtp(int watts);
/// Into the member's list of results, with the ride that showed it.
void KeepFtpResult(int watts);
/// After it has told the member's profile: what it hasn't heard yet counts all the same.
void ResumeFtp();

}  // namespace vorlix
