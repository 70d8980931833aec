/*
 * Fills in the dialog that asks for consent and a birthday, and reads from the listener whether an
 * answer got through. An empty string from Submit() means that the dialog refused the input.
 */
#include "base/date.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/lists/dropdown_box.h"
#include "game/dialogs/features/terms_of_service_dialog.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

class TermsOfService : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"ContainerBox4", "UI_DropDownArrow", "UI_TextField"});
        dialog = &dialogs.ShowTermsOfServiceDialog(Bind<&Listener::Answered>(listener.Get()));
        Play(1);
    }
    // Goes depth first in the order of the children, so the pickers come as day, month, year.
    template <class T>
    void Find(std::vector<T*>& found, engine::Drawable& in)
    {
        if (auto* const one = dynamic_cast<T*>(&in))
            found.push_back(one);
        for (engine::Drawable* const child : in.GetAllChildren())
            Find(found, *child);
    }
    void Choose(const base::Date& date)
    {
        std::vector<engine::DropdownBox<std::int32_t>*> pickers;
        Find(pickers, *dialog);
        ASSERT_EQ(pickers.size(), 3u);
        pickers[0]->SetSelectedItem(date.day);
        pickers[1]->SetSelectedItem(date.month);
        pickers[2]->SetSelectedItem(date.year);
    }
    std::string Submit()
    {
        FindButton(*dialog, "Submit")->Clicked();
        Play(0.5f);
        return listener->Take();
    }

    TermsOfServiceDialog* dialog = nullptr;
};

// Takes away one obstacle after the other: nothing chosen, then a date without the tick, then a
// tick with days that don't exist. 29 February is refused for 1981 but accepted for the leap year
// 1980.
TEST_F(TermsOfService, WantATickAndADayThatExists)
{
    EXPECT_EQ(Submit(), "");
    Choose({.year = 1980, .month = 5, .day = 17});
    EXPECT_EQ(Submit(), "");
    std::vector<TitledCheckbox*> boxes;
    Find(boxes, *dialog);
    boxes.front()->SetSelected(true);
    for (const base::Date& missing : {base::Date{.year = 1981, .month = 2, .day = 29},
             base::Date{.year = 1980, .month = 11, .day = 31}, base::Date{.year = 9999}}) {
        Choose(missing);
        EXPECT_EQ(Submit(), "") << missing.month;
    }
    Choose({.year = 1980, .month = 2, .day = 29});
    EXPECT_EQ(Submit(), "yes ");
    EXPECT_TRUE(dialog->IsHiding() || !dialog->Active());
}

TEST_F(TermsOfService, AskForSixteenYears)
{
    const base::Date birthday{.year = 2000, .month = 3, .day = 1};
    const std::int64_t day = 24 * 60 * 60;
    // 16 x 365 = 5840 days are not enough, and one day more is. The last check refuses a birthday
    // that lies in the future.
    EXPECT_FALSE(TermsOfServiceDialog::CheckBirthday(birthday, birthday + 5840 * day));
    EXPECT_TRUE(TermsOfServiceDialog::CheckBirthday(birthday, birthday + 5841 * day));
    EXPECT_FALSE(TermsOfServiceDialog::CheckBirthday(birthday + day, birthday));
}

}
