/*
 * Changes the game's language and fetches what it lacks: first the voices, then the word
 * dictionary. A language that comes with the game is switched at once; for others the choice is
 * shown right away and a dialog follows the progress. The field wanted holds the language from the
 * request until Finish or ShowDownloadError empties it, and requests are refused meanwhile. Finish
 * confirms the language, ShowDownloadError goes back to the previous one.
 */
#include "services/languages/DownloadLanguagesManager.h"

#include <utility>

#include "core/downloads/AssetBundleDownloadManager.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/storage/Files.h"
#include "engine/time/Clock.h"
#include "player/words/WordMatcher.h"
#include "ports/ModalDialogInfo.h"
#include "services/languages/UIDownloadLanguagePackDialog.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/sound/ClipFiles.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(DownloadLanguagesManager);

namespace {

constexpr const char* previousKey = "PreviousSelectedLanguage";
// 3 << 20 is 3,145,728 bytes, or 3 MiB.
constexpr std::uint64_t spaceForPack = 3 << 20;  // bytes

std::string DownloadedKey(std::string_view language) { return Text("AlreadyDownloadedLanguagePackFor", language); }

// Both parts must be built in; with only one of them the other still has to be downloaded.
bool ComesWithTheGame(std::string_view language) {
    return HasBuiltInClips(language) && WordMatcher::HasBuiltInDictionary(language);
}

}  // namespace

bool DownloadLanguagesManager::IsDownloading() {
    const DownloadLanguagesManager* manager = Find();
    return manager && !manager->wanted.empty();
}

// The words of the current language also come by themselves, so they alone don't tell.
bool DownloadLanguagesManager::HasWhole(std::string_view language) {
    return ComesWithTheGame(language) ||
           (QXPrefs::GetInt(DownloadedKey(language)) == 1 && WordMatcher::HasDictionary(language));
}

void DownloadLanguagesManager::OnBegin() {
    NotificationCenter::AddListener({this, &DownloadLanguagesManager::OnDownloadLanguagePack},
                                    NotificationType::DownloadLanguagePack);
}

// The language is set before the notification, so listeners already find the new one. It is also
// stored as the previous one, to which a later failure returns.
void DownloadLanguagesManager::ChangeLanguageTo(const std::string& language) {
    Localization::SetLanguage(language);
    QXPrefs::SetString(previousKey, language);
    QXPrefs::Save();
    NotificationCenter::Post(NotificationType::ChangedLanguage);
}

void DownloadLanguagesManager::OnDownloadLanguagePack(const Notification& note) {
    const std::string language(note.Get<std::string_view>());
    if (IsDownloading()) return;
    if (ComesWithTheGame(language)) {
        ChangeLanguageTo(language);
        WordMatcher::Instance()->InitialiseWordDictionary();
        return;
    }
    const std::string current = Localization::Language();
    // The player already uses this language and has its words, so only the voices can be missing,
    // and they come without a dialog.
    if (current == language && WordMatcher::HasDictionary(language)) return FetchVoicesOf(language);
    // Remembers the way back before the language changes below. If the player is already in the
    // wanted language, the earlier entry stays.
    if (current != language) QXPrefs::SetString(previousKey, current);
    QXPrefs::Save();
    wanted = language;
    Localization::SetLanguage(language);  // the download speaks it already
    // A pack marked as downloaded skips the check for free space.
    const bool isHere = QXPrefs::GetInt(DownloadedKey(language)) == 1;
    if (!isHere && Files::FreeSpace(Files::DataFolder()) < spaceForPack) {
        return ShowDownloadError("notEnoughDiskSpaceForLanguage");
    }
    dialog =
        GUIManager::ShowGUI<UIDownloadLanguagePackDialog>(SRResources::CanvasScreens::GUI_DownloadLanguagePackDialog);
    if (dialog) dialog->DownloadLanguagePack(language);
    DownloadSounds();
}

// With the words of his language the player can play: nothing keeps him waiting, and nothing is said where it fails.
void DownloadLanguagesManager::FetchVoicesOf(const std::string& language) {
    if (HasBuiltInClips(language)) return;
    // The download may end after another change of language, so the sounds are loaded only if this
    // one is still in use. The mark is set either way.
    const auto use = [language](const AssetBundleRef&) {
        QXPrefs::SetInt(DownloadedKey(language), 1);
        QXPrefs::Save();
        SoundManager* sounds = SoundManager::Find();
        if (sounds && Localization::Language() == language) sounds->LoadSounds();
    };
    AssetBundleDownloadManager::Instance()->DownloadAssetBundle(LanguageBundleId(language), {}, use, {});
}

// The sound manager reads them from the device once the language has changed.
void DownloadLanguagesManager::DownloadSounds() {
    // Voices fill the first half of the bar and words the second: a share of 0.4 shows as 0.2 here
    // and as 0.7 in DownloadWords. Built-in voices skip straight to the words.
    if (HasBuiltInClips(wanted)) return DownloadWords();
    AssetBundleDownloadManager::Instance()->DownloadAssetBundle(
        LanguageBundleId(wanted), [this](float share) { ShowProgress(share * 0.5f); },
        [this](const AssetBundleRef&) { DownloadWords(); }, [this] { ShowDownloadError("downloadLanguageError"); });
}

void DownloadLanguagesManager::DownloadWords() {
    if (WordMatcher::HasBuiltInDictionary(wanted)) return Finish();
    // The callback also comes on failure, with false, and that undoes the change of language.
    WordMatcher::Instance()->DownloadWordDictionary(
        wanted, [this](float share) { ShowProgress(0.5f + share * 0.5f); },
        [this](bool isHere) { isHere ? Finish() : ShowDownloadError("downloadLanguageError"); });
}

void DownloadLanguagesManager::Finish() {
    // Emptied first, so that listeners to ChangedLanguage and CloseSoon find no download running.
    // The name is kept in a local for the steps below.
    const std::string language = std::exchange(wanted, {});
    ShowProgress(1);
    QXPrefs::SetInt(DownloadedKey(language), 1);
    ChangeLanguageTo(language);
    // Downloaded words are in use already.
    if (WordMatcher::HasBuiltInDictionary(language)) WordMatcher::Instance()->InitialiseWordDictionary();
    Start(CloseSoon());
}

// Told in the language that the player is back in. Whoever only misses the voices of his own gets them another time.
void DownloadLanguagesManager::ShowDownloadError(const std::string& keyPrefix) {
    const std::string missing = std::exchange(wanted, {});
    const std::string previous = QXPrefs::GetString(previousKey);
    // The previous language is taken only if its words are there; otherwise the first language
    // steps in.
    Localization::SetLanguage(WordMatcher::HasDictionary(previous) ? previous : Localization::firstLanguage);
    NotificationCenter::Post(NotificationType::ChangedLanguage);
    // Words that could not be kept may be in use by now.
    WordMatcher::Instance()->InitialiseWordDictionary();
    // An error that follows the last one by no more than 1 on the clock is not announced again,
    // though the language is still put back.
    const bool isNew = Clock::Now() - std::exchange(lastErrorTime, Clock::Now()) > 1;
    if (isNew && Localization::Language() != missing) ModalDialogsManager::Say(keyPrefix);
    Start(CloseSoon());
}

void DownloadLanguagesManager::ShowProgress(float share) {
    // When space is short the error comes before this request opens a dialog, so there may be
    // none.
    if (dialog) dialog->ShowProgress(share);
}

Routine DownloadLanguagesManager::CloseSoon() {
    co_await Seconds(2);
    // Asked after the wait: a download begun within these two seconds keeps its dialog open.
    if (dialog && !IsDownloading()) dialog->CloseScreen();
}
