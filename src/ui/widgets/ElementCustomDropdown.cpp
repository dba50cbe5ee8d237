/*
 * Offers a list of values in rows that the layout already holds. Init hands over the values, the
 * function that words them and the one to call on a change; opening the panel fills the rows, and
 * a tapped row finds its dropdown among its parents and reports its index.
 */
#include "ui/widgets/ElementCustomDropdown.h"

namespace {
REGISTER(ElementCustomDropdown);
REGISTER(DropdownRow);
}  // namespace

void ElementCustomDropdown::Describe(Class<ElementCustomDropdown>& c) {
    c.Field("rows", &ElementCustomDropdown::rows);
    c.Field("panel", &ElementCustomDropdown::panel);
    c.Field("currentValueText", &ElementCustomDropdown::currentValueText);
    c.Handler("onShowDropdown", &ElementCustomDropdown::onShowDropdown);
    c.Handler("onCloseDropdown", &ElementCustomDropdown::onCloseDropdown);
}

void DropdownRow::Describe(Class<DropdownRow>& c) {
    c.Field("index", &DropdownRow::index);
    c.Handler("OnClick", &DropdownRow::OnClick);
}

void DropdownRow::OnClick() {
    auto* dropdown = Host().GetInParents<ElementCustomDropdown>();
    if (!dropdown) return;
    // A negative index marks a row that closes the panel without choosing.
    index < 0 ? dropdown->onCloseDropdown() : dropdown->OnSelectValue(index);
}

void ElementCustomDropdown::Init(std::vector<std::string> allValues, std::string value, Shown shown,
                                 std::function<void(const std::string&)> onChange) {
    values = std::move(allValues);
    currentValue = std::move(value);
    show = std::move(shown);
    onValueChange = std::move(onChange);
    // `show` is called unchecked here and for each filled row, so it must not be empty.
    currentValueText->text = show(currentValue);
    FillRows();
}

void ElementCustomDropdown::FillRows() {
    for (std::size_t i = 0; i < rows.size(); ++i) {
        Object& row = *rows[i];
        // With five rows and three values, the last two rows are switched off.
        row.SetActive(i < values.size());
        if (i >= values.size()) continue;
        row.FindChild("text")->Get<Label>()->text = show(values[i]);
        // Compared by value: equal entries are all marked, and a current value outside the list
        // marks none.
        row.FindChild("mark")->SetActive(values[i] == currentValue);
    }
}

void ElementCustomDropdown::onShowDropdown() {
    panel->SetActive(true);
    // Filled anew at each opening, which moves the mark to a value chosen since.
    FillRows();
}

void ElementCustomDropdown::onCloseDropdown() { panel->SetActive(false); }

void ElementCustomDropdown::OnSelectValue(int index) {
    // The index isn't checked, so it must be below the number of values.
    currentValue = values[static_cast<std::size_t>(index)];
    onCloseDropdown();
    // Called last, when the value is stored and the panel closed. Choosing the same value again
    // calls it, too.
    if (onValueChange) onValueChange(currentValue);
}
