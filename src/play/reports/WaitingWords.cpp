/*
 * Writes the count of invalid words into a label, on enabling and again at each notice that the
 * words were modified.
 */
#include "play/reports/WaitingWords.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "player/words/InvalidWordsManager.h"

REGISTER(WaitingWords);

void WaitingWords::Describe(Class<WaitingWords>& c) { c.Field("label", &WaitingWords::label); }

void WaitingWords::OnCreate() {
    NotificationCenter::AddListener({this, &WaitingWords::OnModified}, NotificationType::InvalidWordsModified);
}

void WaitingWords::OnModified() {
    Show();
    // At zero the whole object goes inactive, and nothing in this class switches it on again.
    if (InvalidWordsManager::Instance().GetNumOfInvalidWords() == 0) Host().SetActive(false);
}

void WaitingWords::Show() { label->SetText(Text(InvalidWordsManager::Instance().GetNumOfInvalidWords())); }
