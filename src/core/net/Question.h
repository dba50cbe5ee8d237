// A question to the game server: its page, its fields, and how the answer is read. Each is a small file of its own, and
// the page in tools/devserver has the same name.
//
//     Question<int> RankIn(std::string league) {
//         return {.page = "Rank.php", .fields = {{"league", league}}, .read = ReadNumber};
//     }
//     Ask<int>(*this, RankIn("gold"), [this](std::optional<int> rank) { ... });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/net/Http.h"
#include "engine/object/Component.h"

template <class Answer>
struct Question {
    std::string page;                                                  // "SocialPlatform/DbScripts_2_15/SetName.php"
    HttpFields fields = {};                                            // in the order of the form
    bool isSigned = false;                                             // a hash over all of them follows
    bool isGet = false;                                                // the fields stand in the address
    std::optional<Answer> (*read)(const std::string& body) = nullptr;  // nothing, or an exception: not to be believed
    std::string_view failureEvent = {};                                // by which the makers hear that none came
    std::function<void(const std::string& error)> onFailure = {};      // why none came, just before the call back
    std::function<void()> onUndone = {};                               // the same, where the server surely did nothing
};

// Text, and the number that the whole of it spells. Many pages answer so.
std::optional<std::string> ReadText(const std::string& body);
std::optional<int> ReadNumber(const std::string& body);

// Both sides work it out from the fields and the key that they share.
std::string Signature(const HttpFields& fields);

// The body of the reply; nothing after a failure or, where any text would do, for an error page.
void AskForText(Component& owner, Question<std::string> question, bool anyTextWillDo,
                std::function<void(std::optional<std::string>)> then);

// Calls back once, in a later frame, unless the owner has gone by then. Nothing means no answer to believe.
template <class Answer>
void Ask(Component& owner, Question<Answer> question, std::function<void(std::optional<Answer>)> then) {
    AskForText(owner,
               {.page = std::move(question.page),
                .fields = std::move(question.fields),
                .isSigned = question.isSigned,
                .isGet = question.isGet,
                .failureEvent = question.failureEvent,
                .onFailure = std::move(question.onFailure),
                .onUndone = std::move(question.onUndone)},
               std::is_same_v<Answer, std::string>,
               [read = question.read, then = std::move(then)](const std::optional<std::string>& body) {
                   std::optional<Answer> answer;
                   try {
                       if (body) answer = read(*body);
                   } catch (const std::exception&) {
                       answer.reset();
                   }
                   if (then) then(std::move(answer));
               });
}

// For routines:
//
//     const auto reply = Ask(*this, RankIn("gold"));
//     co_await Until([&reply] { return reply->hasCome; });
template <class Answer>
struct QuestionReply {
    bool hasCome = false;
    std::optional<Answer> answer = {};
    std::string error = "no answer";  // where there is none
};
template <class Answer>
std::shared_ptr<QuestionReply<Answer>> Ask(Component& owner, Question<Answer> question) {
    const auto reply = std::make_shared<QuestionReply<Answer>>();
    question.onFailure = [reply](const std::string& error) { reply->error = error; };
    Ask<Answer>(owner, std::move(question), [reply](std::optional<Answer> answer) {
        reply->answer = std::move(answer);
        reply->hasCome = true;
    });
    return reply;
}
