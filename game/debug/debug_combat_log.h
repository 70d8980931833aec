#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A log of the monsters that a party kills: by whom, and by how much damage. Its owner adds it to a layer after Init.
// Its entries stay while it is hidden.
class DebugCombatLog : public engine::Drawable
{
public:
    DebugCombatLog();
    void Init(ActiveCampaignData&); // of the party, until Hide
    void Hide();
    void AddLogEntry(std::string_view entry);

private:
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    Ref<ScrollingTextBox> log;
    ActiveCampaignData* campaign = nullptr;
};

}
