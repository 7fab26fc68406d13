// Riders to sign in as, and company for them, in a store that is new.
#pragma once
#include "engine/base/DateTime.h"

namespace vorlix {

class Content;
class Database;

/// The riders, their friendships and mail when there are no members yet; best times for each route that has none.
void AddSampleData(Database& data, const Content& content, DateTime now);

}  // namespace vorlix
