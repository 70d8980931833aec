#pragma once

#include "engine/foundation/quad.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The buffs of a season that have the same effect.
struct GroupedBuffAmounts {
    SeasonBuffDef* BaseBuffDef = nullptr; // the first one
    std::vector<Quad> Amounts; // none when the effect has a definition, which tells its amounts

    // What they do together; empty without a known effect.
    std::string Describe(OstvarsGameController*) const;
};

// The buffs that the account has unlocked in the running season: they act on the foreground party, and a box in its bar
// of buffs shows them. Owned by the seasons handler, which passes its hooks on.
class SeasonBuffHandler : public base::Object
{
public:
    explicit SeasonBuffHandler(UserSeasonsHandler&);

    void SetActiveSeasonBuffs(std::vector<std::int32_t> buffIDs); // as read; the next hook applies them
    void UnlockAndApplyBuff(SeasonBuffDef&);

    void InitActive();
    void ResetActive();
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);

    // Fills `toFill` with the buffs, grouped by effect. Groups that are there already are emptied first.
    static void GetGroupedBuffAmounts(
        std::span<const std::int32_t> buffIDs, Dictionary<Symbol, GroupedBuffAmounts>& toFill);

private:
    void Apply(SeasonBuffDef&, QuellaneGameInstance&);
    void Unapply(const SeasonBuffDef&, QuellaneGameInstance&);
    void ApplyAll(QuellaneGameInstance&);
    void UnapplyAll(QuellaneGameInstance&);
    void SeasonEnded();

    void GameStarted(ActiveCampaignData&);
    // The controller is null, and there are no boxes, until the party begins.
    void Refresh(OstvarsGameController*); // what the boxes tell
    void AddBox(OstvarsGameController*);
    void RemoveBoxes(const OstvarsGameController*);
    void AddGroupBoxes(OstvarsGameController&, ActiveBuffsBar2&, const SeasonDef&);

    UserSeasonsHandler& seasons;
    std::vector<std::int32_t> buffIDs;
    Dictionary<QuellaneGameInstance*, Dictionary<std::int32_t, Ref<Effect>>> effects; // by party and buff
    Ref<SeasonBuffTooltip> tooltip; // none on consoles: they have a box for each group of buffs
};

}
