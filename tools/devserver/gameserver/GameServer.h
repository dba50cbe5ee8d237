// The makers' game server: a script a file, and a line in GameServer.cpp.
#pragma once

#include <memory>

#include "tools/devserver/DevServer.h"
#include "tools/devserver/world/DeskWorld.h"

// Scripts are named as the game's questions, so they have a space of their own.
namespace GameServerPages {

// All pages have the same parameters, used or not, so that a table in GameServer.cpp can point to
// them.
DevReply ServerTime(DeskWorld& world, const DevRequest& request);
DevReply Ip(DeskWorld& world, const DevRequest& request);
DevReply Version(DeskWorld& world, const DevRequest& request);
// The field "from" may be absent.
DevReply ReportWords(DeskWorld& world, const DevRequest& request);

// The field "accessToken" may be absent.
DevReply RegisterUser(DeskWorld& world, const DevRequest& request);
DevReply UpdateLanguage(DeskWorld& world, const DevRequest& request);
DevReply UpdateEmail(DeskWorld& world, const DevRequest& request);
DevReply SetName(DeskWorld& world, const DevRequest& request);
DevReply ResetFbId(DeskWorld& world, const DevRequest& request);
DevReply SetCrmId(DeskWorld& world, const DevRequest& request);
// As text, with a blank between day and time; 404 for an unknown id.
DevReply InstallDate(DeskWorld& world, const DevRequest& request);
// Scores of the player by node, and how far the friends are.
DevReply LoadMapStatus(DeskWorld& world, const DevRequest& request);
DevReply UpdateOnlineStatus(DeskWorld& world, const DevRequest& request);
// The field "leaderboardName" may be absent.
DevReply GetRandomOnlinePlayer(DeskWorld& world, const DevRequest& request);

DevReply ReportScore(DeskWorld& world, const DevRequest& request);
DevReply UploadOfflineScores(DeskWorld& world, const DevRequest& request);
DevReply ReportFbScore(DeskWorld& world, const DevRequest& request);
// Goes by facebookId, for the player as well as for the friends, and not by userId.
DevReply LoadFriendsScores(DeskWorld& world, const DevRequest& request);

DevReply LoadUser(DeskWorld& world, const DevRequest& request);
// An unknown player gives 404, but one without a score there gets an answer without score and
// rank.
DevReply LoadScore(DeskWorld& world, const DevRequest& request);
DevReply LoadLeaderboards(DeskWorld& world, const DevRequest& request);

// The id in the answer is the challengeId of the scripts below; "-1" refuses.
DevReply RegisterChallenge(DeskWorld& world, const DevRequest& request);
DevReply RegisterChallengeParticipants(DeskWorld& world, const DevRequest& request);
// Takes scores only from players of the challenge. "1" means that it was accepted, even if an
// older score was better.
DevReply ReportChallengeScore(DeskWorld& world, const DevRequest& request);
DevReply LoadChallenge(DeskWorld& world, const DevRequest& request);
DevReply LoadChallengeResults(DeskWorld& world, const DevRequest& request);
// Answers with the id that DeleteInvite takes as inviteId.
DevReply CreateInvite(DeskWorld& world, const DevRequest& request);
DevReply DeleteInvite(DeskWorld& world, const DevRequest& request);

// Counts only while the player's league is running.
DevReply IncrementEventLeaderboardProgress(DeskWorld& world, const DevRequest& request);
// A player's way through a league begins here: join, collect letters, ask for the place once it is
// over, then reset. Without the reset this keeps answering with the old league.
DevReply GetEventLeaderboardId(DeskWorld& world, const DevRequest& request);
DevReply GetEventLeaderboardScores(DeskWorld& world, const DevRequest& request);
// The place from 1 on, or "0" if there is none to tell. Asking changes nothing, so it can be
// repeated.
DevReply CheckForEventLeaderboardRewards(DeskWorld& world, const DevRequest& request);
DevReply ResetEventLeaderboardLastPos(DeskWorld& world, const DevRequest& request);

// The payment scripts that concern a player get an accessToken and no userId.
DevReply GetProducts(DeskWorld& world, const DevRequest& request);
DevReply CreatePayment(DeskWorld& world, const DevRequest& request);
DevReply ProcessPayment(DeskWorld& world, const DevRequest& request);
DevReply GetPendingPayments(DeskWorld& world, const DevRequest& request);
DevReply GetNonConsumablePayments(DeskWorld& world, const DevRequest& request);

// Only where the world allows them.
DevReply CreateGift(DeskWorld& world, const DevRequest& request);
// Its address has two underscores before the name, "__DeleteUser.php".
DevReply DeleteUser(DeskWorld& world, const DevRequest& request);
// Answers with how many were made, which can be fewer than asked.
DevReply CreateLoadTestUsers(DeskWorld& world, const DevRequest& request);
// Checks a hash of its own, over the sum of user and score.
DevReply SubmitScore(DeskWorld& world, const DevRequest& request);
DevReply GetScoreById(DeskWorld& world, const DevRequest& request);
DevReply GetScores(DeskWorld& world, const DevRequest& request);

}  // namespace GameServerPages

// The handlers share ownership of the world, so the caller may let go of it.
void AddGameServerPages(DevServer& server, const std::shared_ptr<DeskWorld>& world);
