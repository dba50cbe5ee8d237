/*
 * Fills the list with one template row per credit, and on later calls rewrites the texts of the
 * rows it has.
 */
#include "ui/dialogs/CreditsList.h"

#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "ui/text/Localization.h"

REGISTER(CreditsList);

void CreditsList::Describe(Class<CreditsList>& c) {
    c.Include<ListBase>();
    c.Field("credits", &CreditsList::credits);
}

// The rows are made once; the language may be another each time.
void CreditsList::CreateItems() {
    for (std::size_t i = 0; i < credits.size(); ++i) {
        // Row i belongs to credit i. If the template can't be made, the pass ends, and the next
        // call tries again from the same index.
        if (i == rows.size()) {
            Object* made = Template::Make("parts/CreditsRow");
            if (!made) return;
            PlaceItem(*made, static_cast<int>(i));
            made->SetActive(true);
            rows.push_back(made);
        }
        rows[i]->FindChild("what")->Get<Label>()->SetText(Localization::Get(credits[i].key, true));
        rows[i]->FindChild("names")->Get<Label>()->SetText(credits[i].names);
    }
}
