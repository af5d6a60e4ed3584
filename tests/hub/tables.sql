-- The hub's two databases. Texts ignore letter case; a column that nothing is written to is null.

create database quenlow_hub;
use quenlow_hub;

create table users (
  user_id varchar(36) primary key, username varchar(255), email varchar(255), first_name varchar(255),
  last_name varchar(255), password varchar(255), verification_code varchar(255), temp_password varchar(255),
  temp_pass_expiration datetime, is_admin varchar(1) default '0', data_retention_months int default 12,
  sound_effects int default 1, creation_date datetime);

create table user_login_log (
  record_id varchar(36) primary key, user_id varchar(36), login_time datetime, login_successful tinyint unsigned);

create table user_download_log (
  record_id varchar(36) primary key, user_id varchar(36), s3_key varchar(255), accessed_time datetime);

create table email_changes_log (
  record_id varchar(36) primary key, user_id varchar(36), old_email varchar(255), new_email varchar(255),
  change_time datetime);

-- The type of a link is a text: a link without one is stored with the empty text.
create table content (
  content_id varchar(36) primary key, s3_key varchar(255), s3_display_name varchar(255), s3_file_type_c int,
  link_name varchar(255), link_target_url varchar(2000), link_type_c varchar(11), content_version varchar(255));

create table link_types (link_type_c int primary key, name varchar(255));
insert into link_types values (1, 'Web site'), (2, 'Video');

create table error_log (
  error_id varchar(36) default uuid() primary key, software_id varchar(10), software_version varchar(50),
  date datetime, count int, error text);

create database quenlow_software;
use quenlow_software;

create table software (
  software_id varchar(10) primary key, title varchar(255), web_path varchar(255), web_prefix varchar(255),
  s3_icon varchar(255));
insert into software (software_id, title) values ('KOP', 'Kopari');

create table students (
  student_id varchar(36) default uuid() primary key, username varchar(255), hub_id varchar(36),
  home_password varchar(255), home_email varchar(255));

create table user_preferences (
  student_id varchar(36), date datetime, password varchar(255), gender varchar(20), scan_type varchar(20),
  auto_scan_delay int, auditory_cue varchar(20), auditory_rollover tinyint unsigned, highlight_color varchar(20),
  highlight_size varchar(20), debounce int, onscreen_keyboard tinyint unsigned, music_volume int,
  sound_effects_volume int, avatar_voice varchar(255), scan_next varchar(50), scan_select varchar(50));

create table software_preferences (
  student_id varchar(36), software_id varchar(10), cloud_enabled tinyint unsigned default 1, date datetime,
  pref_data mediumtext);

create table system_preferences (
  hub_id varchar(36), date datetime, must_type_username tinyint unsigned, secure_logout tinyint unsigned,
  last_user varchar(255), guest_logins tinyint unsigned, auto_login_single_user tinyint unsigned,
  track_usage tinyint unsigned);

create table avatar_preferences (
  student_id varchar(36), date datetime, is_boy tinyint unsigned, color varchar(20), head_id varchar(50),
  skin_color varchar(20), hair_id varchar(50), hair_color varchar(20), eyebrow_id varchar(50), eye_id varchar(50),
  eye_color varchar(20), nose_id varchar(50), glasses_id varchar(50), mouth_id varchar(50), beard_id varchar(50),
  tranportation_id varchar(50), hat_id varchar(50));

create table results (
  results_id varchar(36) primary key, hub_id varchar(36), software_id varchar(10), student_id varchar(36),
  date datetime, time_taken int, activity varchar(255), category varchar(255), problems int, score double);

create table result_item (
  results_id varchar(36), group_id int, sort int, type varchar(1), text text, score_partial int, score_total int,
  time_taken int);

create table usage_data (
  usage_id varchar(36) default uuid() primary key, hub_id varchar(36), software_id varchar(10), year int, month int,
  day int, student_id varchar(36), start int, stop int);
