#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A trigger as data write it.
struct StackEvent {
    std::optional<std::string> Trigger; // name and parameters, with commas between
    Json Data; // details of the trigger
    std::vector<Ref<EffectRequirement>> Requirements;

    static StackEvent ReadFrom(const Json& entry);
};

// The rules by which an effect or one of its keys counts stacks. A party's effects of one definition share them, and
// their ability handlers may change them: see EffectStacks.
class EffectStackInfo : public base::Object
{
public:
    static Ref<EffectStackInfo> ReadFrom(const Json&, EffectDef&); // none when the data ask for no stacks

    StackCombineMode StackMode{};
    std::optional<float> StackDuration; // seconds, none: they stay
    std::optional<std::int64_t> MinStacks;
    std::optional<std::int64_t> MaxStacks;
    std::optional<std::int64_t> BaseMaxStacks;
    std::int64_t InitialStacks = 0;
    std::int64_t BaseStackAmount = 1; // for each hit of the trigger

    // Read by EffectStacks only
    struct AdditionalTrigger {
        StackEvent Event;
        Json Action; // what it does with the stacks
    };
    struct OtherUpgrade {
        std::int32_t UpgradeID = 0; // below 1: the one that the effect comes from
        std::optional<std::int32_t> EffectIndex; // none: the first of its effects that has stacks
    };
    StackEvent StackTrigger;
    std::vector<AdditionalTrigger> AdditionalTriggers;
    std::optional<OtherUpgrade> UseUpgradeStacks; // counts as those do
    Json OnMaxStacks; // actions, a list
    bool AreaChangeResetsStacks = false;
    bool AnyStackResets = false; // each hit begins at 0
    bool ResetOnMaxStacks = false;
    bool DurationResetsAtMax = true;
    bool SaveStacksInAdventureData = false;
    bool SetStackCountForDescription = false;
    bool ClearStacksOnDeactivate = true;

    static std::vector<AdditionalTrigger> ReadAdditionalTriggers(const Json& moreTriggers);
    EffectDef* Def = nullptr;

private:
    void ReadData(const Json&);
};

}
