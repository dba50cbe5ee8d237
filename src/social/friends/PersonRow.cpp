/*
 * Fills a row with a person's portrait and name, and stores the id and the function that a tap
 * will call.
 */
#include "social/friends/PersonRow.h"

#include <utility>

#include "ui/text/StringExtension.h"

static const Registered<PersonRow> registered("PersonRow");

void PersonRow::Describe(Class<PersonRow>& c) {
    c.Field("portrait", &PersonRow::portrait);
    c.Field("nameText", &PersonRow::nameText);
    c.Field("tick", &PersonRow::tick);
    c.Handler("OnClick", &PersonRow::OnClick);
}

void PersonRow::Init(const std::string& newId, const std::string& name, std::function<void(PersonRow&)> newOnTapped) {
    // The tick isn't touched, so a row used for somebody else keeps it until Tick is called.
    facebookId = newId;
    onTapped = std::move(newOnTapped);
    nameText->SetText(StringExtension::ArabicFix(name));
    portrait->Show(facebookId);
}
