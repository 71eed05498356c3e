/*
 * Lays out a row of "limit_rank_award" as plain ints: text ids for the mail, a key with three
 * values, and a reward. The struct adds no methods, so the reading code interprets the key.
 */
#pragma once

#include "tables/record.h"

#define LIMIT_RANK_AWARD_COLUMNS(column)     \
    column(int, Id, "id")                    \
    column(int, DescribeId, "describe_id")   \
    column(int, MailTitle, "mail_title")     \
    column(int, MailContent, "mail_content") \
    column(int, SenderName, "sender_name")   \
    column(int, Key, "key")                  \
    column(int, KeyValue1, "key_value1")     \
    column(int, KeyValue2, "key_value2")     \
    column(int, KeyValue3, "key_value3")     \
    column(int, Reward, "reward")

// An award of a ranking that runs for a limited time.
struct CLimitRankAward {
    TABLE_RECORD(CLimitRankAward, "limit_rank_award", LIMIT_RANK_AWARD_COLUMNS)
};
