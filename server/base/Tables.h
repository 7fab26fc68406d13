// What the store holds. Columns carry the names of the wire; their kinds are INTEGER, REAL, TEXT, BOOL, JSON and
// DATE (text as on the wire, in UTC, which sorts by time).
//
// A store tells its form (`PRAGMA user_version`). Each step below takes it from one form to the next, with all that is
// in it. A step that people have doesn't change any more: what is new comes as a further step.
#pragma once

namespace vorlix {

inline constexpr const char* StoreSteps[] = {
    // Stores that were made before they told their form already have these.
    R"sql(
CREATE TABLE IF NOT EXISTS members (
  member_id INTEGER PRIMARY KEY AUTOINCREMENT,
  member_userid TEXT NOT NULL UNIQUE COLLATE NOCASE,
  member_email TEXT NOT NULL UNIQUE COLLATE NOCASE,
  member_email_verified BOOL NOT NULL DEFAULT 0,
  password TEXT,                                    -- its hash; none: signs in through another service only
  member_join_time DATE, member_login_time DATE, member_update_time DATE,
  member_display_name TEXT NOT NULL DEFAULT '', member_country TEXT NOT NULL DEFAULT '',
  member_gender TEXT NOT NULL DEFAULT 'None',
  avatar_race INTEGER NOT NULL DEFAULT 1, avatar_gender INTEGER NOT NULL DEFAULT 1, avatar_morph INTEGER NOT NULL DEFAULT 0,
  member_gold INTEGER NOT NULL DEFAULT 0, member_coin INTEGER NOT NULL DEFAULT 0, member_level INTEGER NOT NULL DEFAULT 1,
  member_total_exp REAL NOT NULL DEFAULT 0,
  member_level_start_exp INTEGER NOT NULL DEFAULT 0, member_level_end_exp INTEGER NOT NULL DEFAULT 100,
  member_height REAL NOT NULL DEFAULT 170, member_weight REAL NOT NULL DEFAULT 65,
  display_units TEXT NOT NULL DEFAULT 'Metric',
  member_FTP INTEGER NOT NULL DEFAULT 150, member_FTPace INTEGER NOT NULL DEFAULT 360,
  member_HRM REAL NOT NULL DEFAULT 190, member_LTHR REAL NOT NULL DEFAULT 160,
  member_ride_last_time TEXT NOT NULL DEFAULT '0001-01-01 00:00:00.0000',
  member_lang TEXT NOT NULL DEFAULT 'en-US', member_birthday TEXT NOT NULL DEFAULT '0001-01-01',
  member_appearance JSON NOT NULL);

-- One sign-in a member. The store knows a token only by its digest.
CREATE TABLE IF NOT EXISTS sessions (
  token TEXT PRIMARY KEY, member_id INTEGER NOT NULL UNIQUE REFERENCES members, device_id TEXT NOT NULL,
  seen DATE NOT NULL);
CREATE TABLE IF NOT EXISTS sign_in_days (member_id INTEGER REFERENCES members, day TEXT, PRIMARY KEY (member_id, day));
-- Codes that work once: in mails, and for pages that a browser opens.
CREATE TABLE IF NOT EXISTS codes (
  code TEXT PRIMARY KEY, purpose TEXT NOT NULL, member_id INTEGER REFERENCES members, detail JSON, expires DATE NOT NULL);
CREATE TABLE IF NOT EXISTS outside_accounts (
  oauth_provider TEXT, oauth_id TEXT, oauth_display_name TEXT, member_id INTEGER REFERENCES members,
  access_token TEXT, refresh_token TEXT,            -- enciphered
  PRIMARY KEY (oauth_provider, oauth_id));

CREATE TABLE IF NOT EXISTS friends (
  member_friend_pk INTEGER PRIMARY KEY AUTOINCREMENT,
  inviter INTEGER NOT NULL REFERENCES members, receiver INTEGER NOT NULL REFERENCES members,
  is_accept BOOL NOT NULL DEFAULT 0, member_friend_create_time DATE, UNIQUE (inviter, receiver));
CREATE TABLE IF NOT EXISTS mails (
  ID INTEGER PRIMARY KEY AUTOINCREMENT, Type TEXT, Topic JSON, Body JSON, ImgURl TEXT, Sender INTEGER, SenderName TEXT,
  Receiver INTEGER NOT NULL REFERENCES members, SentDateTime DATE);
CREATE TABLE IF NOT EXISTS equipments (
  member_id INTEGER REFERENCES members, equipment_id INTEGER, PRIMARY KEY (member_id, equipment_id));

CREATE TABLE IF NOT EXISTS activities (
  activity_id INTEGER, member_id INTEGER REFERENCES members,
  activity_type TEXT, sport_mode TEXT, activity_speed_input INTEGER, activity_title TEXT,
  activity_distance_km REAL, activity_duration_sec REAL, activity_gradient REAL, activity_TSS INTEGER,
  activity_new_exp REAL, activity_new_coin INTEGER, activity_daily_coin INTEGER,
  activity_create_time DATE, activity_end_time DATE, section_id INTEGER, activity_isCompleted BOOL,
  activity_elevationGain_m REAL, activity_weight REAL, activity_height REAL,
  activity_avgPower_watt REAL, activity_maxPower_watt REAL, activity_nPower_watt REAL,
  activity_avgCadence_rpm REAL, activity_maxCadence_rpm REAL, activity_avgPulse_bpm REAL, activity_maxPulse_bpm REAL,
  activity_HRM REAL, activity_LTHR REAL, activity_avgSpeed_kph REAL, activity_maxSpeed_kph REAL,
  activity_burned_kcal REAL, activity_FTP INTEGER, activity_work REAL, activity_VI REAL, activity_IF REAL,
  activity_EF REAL, activity_PW_HR REAL, activity_timezone INTEGER, activity_device_quality INTEGER,
  activity_rawdata TEXT, activity_equip_device JSON,
  PRIMARY KEY (member_id, activity_id));
CREATE INDEX IF NOT EXISTS activities_by_time ON activities (member_id, sport_mode, activity_create_time);

-- Each member's best on each stretch of a season.
CREATE TABLE IF NOT EXISTS records (
  record_section INTEGER, segment_id TEXT, member_id INTEGER REFERENCES members, record_id TEXT,
  record_type TEXT, personal_activity_id INTEGER, record_ride_id TEXT, record_effort INTEGER,
  record_start_time DATE, record_end_time DATE, record_duration REAL, record_distance REAL,
  record_nPower REAL, record_avgPower REAL, record_maxPower REAL, record_avgCadence REAL, record_maxCadence REAL,
  record_avgSpeed REAL, record_maxSpeed REAL, record_avgHR REAL, record_maxHR REAL, record_work REAL, record_TSS INTEGER,
  record_VI REAL, record_IF REAL, record_EF REAL, record_PW_HR REAL, record_isValid BOOL NOT NULL DEFAULT 1,
  personal_activity_weight REAL, personal_activity_device_quality INTEGER, device_platform TEXT, device_model TEXT,
  control_brand TEXT, control_model TEXT,
  PRIMARY KEY (record_section, segment_id, member_id));

CREATE TABLE IF NOT EXISTS lessons (
  ID INTEGER PRIMARY KEY AUTOINCREMENT, Owner INTEGER NOT NULL REFERENCES members, Name TEXT, Description TEXT,
  Stress INTEGER, Duration INTEGER, Data TEXT, CreateTime DATE, UpdateTime DATE);
CREATE TABLE IF NOT EXISTS abilities (
  ability_id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER REFERENCES members, ability_type TEXT,
  ability_value REAL, personal_activity_id INTEGER, ability_verified_by INTEGER, ability_verified_state INTEGER,
  ability_verified_time DATE, ability_create_time DATE, UNIQUE (member_id, ability_type, personal_activity_id));
CREATE TABLE IF NOT EXISTS health (
  member_id INTEGER REFERENCES members, server_id INTEGER, ping_ms INTEGER, ping_group TEXT, time DATE);
)sql",

    // Races and events, group rides, plans, rewards for distance, the shop, and what outside services were sent.
    R"sql(
-- A race that comes again is a row each time: its section tells them apart.
CREATE TABLE competitions (
  competition_id TEXT, competition_section INTEGER, competition_index INTEGER, competition_sponsor TEXT,
  competition_group TEXT, league_id TEXT, competition_type TEXT, wind_draft BOOL, speed_input INTEGER,
  trainer_control BOOL, competition_close_type TEXT, competition_close_duration INTEGER, competition_route_id TEXT,
  competition_start_segment INTEGER, competition_end_segment INTEGER, competition_loop_count INTEGER,
  competition_join_time DATE, competition_join_last_time DATE, competition_start_time DATE,
  competition_close_time DATE, competition_img_cover TEXT, competition_img_tv TEXT, competition_reward TEXT,
  competition_result_url TEXT, PRIMARY KEY (competition_id, competition_section));
CREATE TABLE events (
  event_id TEXT PRIMARY KEY, event_section INTEGER, event_sponsor TEXT, event_ispush BOOL, event_route_id TEXT,
  event_start_segment INTEGER, event_end_segment INTEGER, event_loop_count INTEGER, event_start_time DATE,
  event_end_time DATE, event_img_cover TEXT, event_img_tv TEXT, event_reward TEXT, event_note TEXT);

CREATE TABLE group_rides (
  gr_id INTEGER PRIMARY KEY AUTOINCREMENT, gr_uid TEXT NOT NULL UNIQUE, gr_title TEXT, gr_access TEXT, gr_mode TEXT,
  gr_sport TEXT, gr_section INTEGER, gr_cover_id TEXT, gr_intensity REAL, gr_join_time DATE, gr_start_time DATE NOT NULL,
  gr_end_time DATE NOT NULL, gr_founder INTEGER NOT NULL REFERENCES members, gr_create_time DATE, gr_route_target JSON,
  workout_id INTEGER,
  gr_repeat TEXT, gr_first_time DATE);              -- "Week" or "Month", counted from its first time
CREATE TABLE group_riders (
  gr_id INTEGER REFERENCES group_rides ON DELETE CASCADE, member_id INTEGER REFERENCES members,
  is_accept BOOL NOT NULL DEFAULT 0, PRIMARY KEY (gr_id, member_id));

CREATE TABLE plan_reserves (
  reserve_id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL REFERENCES members, plan_id INTEGER,
  reserve_state INTEGER NOT NULL DEFAULT 1);        -- 1 while it runs
CREATE TABLE plan_results (
  plan_result_id INTEGER PRIMARY KEY AUTOINCREMENT, reserve_id INTEGER NOT NULL REFERENCES plan_reserves,
  workout_id INTEGER, plan_day_index INTEGER, workout_start_time DATE,
  workout_state INTEGER NOT NULL DEFAULT 0, workout_completion_rate REAL NOT NULL DEFAULT 0);

CREATE TABLE mileage_claims (
  member_id INTEGER REFERENCES members, season_id INTEGER, reward_id INTEGER, PRIMARY KEY (member_id, season_id, reward_id));
CREATE TABLE purchases (
  member_id INTEGER REFERENCES members, item_id INTEGER, price INTEGER, time DATE, PRIMARY KEY (member_id, item_id));

-- Tokens that the stand-ins of other services gave out, by their digest.
CREATE TABLE outside_tokens (
  token TEXT PRIMARY KEY, purpose TEXT NOT NULL, oauth_provider TEXT, oauth_id TEXT, oauth_display_name TEXT);
CREATE TABLE shared_rides (
  id INTEGER PRIMARY KEY AUTOINCREMENT, oauth_provider TEXT, oauth_id TEXT, name TEXT, description TEXT,
  file TEXT, time DATE);
)sql",

    // Levels of badges that were paid.
    R"sql(
CREATE TABLE badge_levels (
  member_id INTEGER REFERENCES members, badge_id TEXT, level INTEGER, PRIMARY KEY (member_id, badge_id, level));
)sql",

    // What partner shops were asked to verify.
    R"sql(
CREATE TABLE verifications (
  ability_id INTEGER PRIMARY KEY REFERENCES abilities, store_id INTEGER, verification_time DATE);
)sql",

    // The roads that can be ridden, for the rooms. What an app makes has a mark of its own, so that it's known again.
    R"sql(
CREATE TABLE roads (route_id TEXT PRIMARY KEY, route JSON);
ALTER TABLE lessons ADD COLUMN Mark TEXT;
ALTER TABLE group_rides ADD COLUMN gr_mark TEXT;
)sql",

    // Wrong passwords of the last minute, from the device on which the member was last or from others.
    R"sql(
CREATE TABLE wrong_passwords (member_id INTEGER REFERENCES members, is_known BOOL, time DATE);
)sql",

    // A result on a route belongs to the half year in which it was ridden; one of a group ride to no season.
    R"sql(
UPDATE records SET record_section = 2 * substr(record_start_time, 1, 4) + (substr(record_start_time, 6, 2) > '06')
  WHERE record_type = 'Route';
UPDATE records SET record_section = 0 WHERE record_type = 'GroupRide';
UPDATE group_rides SET gr_section = 0;
)sql",

    // A workout that its owner has removed belongs to nobody as long as a group rides it.
    R"sql(
ALTER TABLE lessons RENAME TO older_lessons;
CREATE TABLE lessons (
  ID INTEGER PRIMARY KEY AUTOINCREMENT, Owner INTEGER REFERENCES members, Name TEXT, Description TEXT,
  Stress INTEGER, Duration INTEGER, Data TEXT, CreateTime DATE, UpdateTime DATE, Mark TEXT);
INSERT INTO lessons SELECT * FROM older_lessons;
DELETE FROM sqlite_sequence WHERE name = 'lessons';
UPDATE sqlite_sequence SET name = 'lessons' WHERE name = 'older_lessons';  -- no number comes twice
DROP TABLE older_lessons;
)sql"};

}  // namespace vorlix
