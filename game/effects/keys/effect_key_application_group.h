#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// One step of a value chain. The chains' seven shared groups are members of EffectKeyChains::Instance(): GlobalDpsMult,
// GlobalDpsMultAdd, HeroDpsMult, HeroDpsMultAdd, HeroDpsAdd, GoldMultAdd, GoldMultMult.
struct EffectKeyApplicationGroup {
    struct Member {
        Symbol Key;
        Symbol AmountTag;
    };
    // A key as "hero_dps_mult" or "click_mult(chance)".
    EffectKeyApplicationGroup(EffectKeyCombineMode internal, EffectKeyCombineMode output,
        Callback<Quad(ActiveCampaignData*, Quad)> processing = {}, std::initializer_list<std::string> keys = {});
    EffectKeyCombineMode InternalCombineMode{};
    EffectKeyCombineMode OutputCombineMode{};
    std::vector<Member> EffectKeysWithAmountTags;
    Callback<Quad(ActiveCampaignData*, Quad)> CustomProcessing;
};

}
