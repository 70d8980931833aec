/*
 * Keeps a set of flags for what the drawn character lacks and picks the matching form. Other
 * handlers ask for a flag to be set or cleared through a campaign event; Change merges it into the
 * state, and SetState switches the form and announces the result.
 */
#include "game/effects/heroes/quenira/quenira_graphic_state_hander.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"

namespace game
{

using State = QueniraGraphicState;

bool QueniraGraphicStateHander::Has(State state, State flag)
{
    return static_cast<std::int32_t>(state) & static_cast<std::int32_t>(flag);
}

void QueniraGraphicStateHander::AddEffect()
{
    listen(campaignEvents->SetQueniraGraphicState, Bind<&QueniraGraphicStateHander::Change>(this));
}

void QueniraGraphicStateHander::RemoveEffect()
{
    SetState(State::Default);
}

void QueniraGraphicStateHander::Change(ActiveCampaignData&, State flags, bool set)
{
    // Only the named flags change: setting NoArm while NoSword is on leaves both on, and clearing
    // NoArm then leaves NoSword.
    const auto now = static_cast<std::int32_t>(state), changed = static_cast<std::int32_t>(flags);
    SetState(static_cast<State>(set ? now | changed : now & ~changed));
}

void QueniraGraphicStateHander::SetState(State to)
{
    // Clearing a flag that isn't set ends here, so listeners hear of real changes only.
    if (state == to)
        return;
    // Stored before the form and the event, so a listener that reads GraphicState already gets the
    // new value.
    const State before = std::exchange(state, to);
    if (to == State::Default)
        LeaveForm();
    else if (!Has(to, State::NoSword))
        TakeForm("noarm_graphic"_sym, 19236);
    else if (!Has(to, State::NoArm))
        TakeForm("nosword_graphic"_sym, 19240);
    else
        TakeForm("noarm_nosword_graphic"_sym, 19241);
    campaignEvents->FireQueniraGraphicStateUpdated(before, to);
}

}
