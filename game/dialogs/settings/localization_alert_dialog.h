#pragma once

#include "game/dialogs/widgets/pretty_message_box.h"

namespace game
{

// Offers the device's language, once for each account.
class LocalizationAlertDialog : public PrettyMessageBox
{
public:
    using PrettyMessageBox::PrettyMessageBox;
    void Show();

private:
    void Answered(bool wantsIt);
};

}
