/*
 * Carries out a request for another language: texts first, then the word dictionary, and last the
 * news of it to all who listen.
 */
#include "app/LanguageSwitch.h"

#include "core/messages/NotificationCenter.h"
#include "player/words/WordMatcher.h"
#include "ui/text/Localization.h"

static const Registered<LanguageSwitch> registered("LanguageSwitch");

void LanguageSwitch::OnBegin() {
    NotificationCenter::AddListener({this, &LanguageSwitch::OnDownloadLanguagePack},
                                    NotificationType::DownloadLanguagePack);
}

void LanguageSwitch::OnDownloadLanguagePack(const Notification& note) {
    Localization::SetLanguage(note.Get<std::string_view>());
    // Must follow SetLanguage and precede the post, so listeners find both already asked for.
    if (WordMatcher* words = WordMatcher::Find()) words->InitialiseWordDictionary();
    NotificationCenter::Post(NotificationType::ChangedLanguage);
}
