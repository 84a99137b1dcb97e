// The guilds, which everybody on this server shares: those of account/guilds.json and those that
// players have founded. A player's place in one stands in their profile, a captain's in the guild.
#pragma once

#include "localserver/Account.h"

enum GuildPosition { kNoPosition = 0, kPresident = 1, kVicePresident = 2, kNewMember = 5 };

// ---- For other features, and for tests.
// As a KnightInfo; null when there is none of that id.
Json TellGuild(Account& account, const Json& knightUID);
// All of them, the best first.
Json TellAllGuilds(Account& account);
// The ids of its captains and players.
Json MembersOf(Account& account, const Json& knightUID);
// Adds their guild, position and contribution to the profile of one of the town's captains.
void AddMembership(Account& account, Json& profile);
// Adds to a PlayerData how its player stands in the long bouts, which a guild shows of its members.
void AddLongBouts(Account& account, Json& player);
// Without any condition: JoinGuild(account, "K-LAMPS").
void JoinGuild(Account& account, const Json& knightUID, GuildPosition position = kNewMember);
// Brings the account's "myKnightInfo" up to date.
void KeepOwnGuild(Account& account);
// Applications for those who may answer them, invitations for those without a guild.
void CountGuildBadges(Account& account);

// ---- For the guild's own functions.
// The record, which begins as KnightInfo does and also holds "_captains", "_applies" and the times
// "_asked" by id, and the lists "_invitations" and "_log". Refuses when there is none.
Json& GuildRecord(Account& account, const Json& knightUID);
Json& FoundGuild(Account& account, const Json& wanted);
// Of a captain or a player; null for an unknown id.
Json ProfileOf(Account& account, const Json& uid);
// Whether the table KnightJob gives that job to the account's position.
bool HoldsOffice(Account& account, int job);
// The guilds that have asked the account to join.
Json InvitationsOf(Account& account);
// For captains and players alike. Whoever is seated leaves the guild that they were in.
void Seat(Account& account, const Json& uid, Json& guild, int position);
void Unseat(Account& account, const Json& uid, Json& guild);
void SetPosition(Account& account, const Json& uid, Json& guild, int position);
// A line of the log, with the account as the one who has acted.
void KeepLog(Account& account, Json& guild, const char* actionType, Json more = Json::Object());
