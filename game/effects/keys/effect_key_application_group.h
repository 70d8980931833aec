#pragma once

#include "game/battle/forward.h"
#include "game/effects/collection/effect_key_names.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// One step of a value chain: how the amounts of some keys are combined, and how the result changes the value. The
// chains' seven shared groups are members of EffectKeyChains::Instance(): GlobalDpsMult, GlobalDpsMultAdd, HeroDpsMult,
// HeroDpsMultAdd, HeroDpsAdd, GoldMultAdd, GoldMultMult.
struct EffectKeyApplicationGroup {
    struct Member {
        Symbol Key;
        Symbol AmountTag;
        std::uint32_t Number; // of the key's name
    };
    // A key as "hero_dps_mult" or "click_mult(chance)".
    EffectKeyApplicationGroup(EffectKeyCombineMode internal, EffectKeyCombineMode output,
        Callback<Quad(ActiveCampaignData*, Quad)> processing = {}, std::initializer_list<std::string> keys = {});

    const EffectKeyCombineMode InternalCombineMode;
    const EffectKeyCombineMode OutputCombineMode;
    const std::vector<Member> EffectKeysWithAmountTags;
    const Callback<Quad(ActiveCampaignData*, Quad)> CustomProcessing;

    const EffectKeyNames Names; // of its keys
    const EffectKeyNames::Part NamesPart;

    // Grows whenever the combined value may have changed, for groups of value chains: see EffectKeyCollection.
    mutable std::uint64_t Changes = 0;
    bool IsKept = false;
};

}
