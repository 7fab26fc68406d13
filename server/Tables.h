// What the store holds. Columns carry the names of the wire; their kinds are INTEGER, REAL, TEXT, BOOL, JSON and
// DATE (text as on the wire, in UTC, which sorts by time).
#pragma once

namespace vorlix {

inline constexpr const char* Tables = R"sql(
PRAGMA journal_mode = WAL;
PRAGMA synchronous = FULL;
PRAGMA foreign_keys = ON;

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
)sql";

}  // namespace vorlix
