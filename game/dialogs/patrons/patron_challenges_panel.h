/*
 * Declares the dialog page that wraps a challenge list and swaps it for a label when the patron
 * has no set.
 */
#pragma once

#include "game/dialogs/patrons/patron_dialog_panel.h"

namespace game
{

class ChallengeListPanel;

// The challenges that a patron sets this week.
class PatronChallengesPanel : public PatronDialogPanel
{
public:
    PatronChallengesPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    std::int32_t FullHeight() const override;

private:
    Ref<ChallengeListPanel> list;
    Ref<engine::Drawable> noChallenges;
};

}
