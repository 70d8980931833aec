/*
 * Finds out what an upgrade would do for a hero at this moment by applying its effects, reading
 * the results and taking the effects off again. The constructor keeps them applied through an
 * AppliedEffects object while it gathers the numbers, the icon and the description, and they end
 * when that object goes out of scope. FillKeyValues turns the effects' text patterns into readable
 * text by looking up each name in a table of functions that read an effect key.
 */
#include "game/dialogs/features/specialization_preview.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/heroes/skovval/i_active_effect_key_handler_custom_spec_hint_string.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/i_active_effect_key_handler_target_count.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// Asks only the first active handler. Null means either that there is none or that it doesn't
// implement T, so callers need a fallback for both.
template <class T>
const T* FirstActiveHandler(const EffectKeyHandler& key)
{
    const auto& handlers = key.ActiveEffectHandlers();
    return handlers.empty() ? nullptr : dynamic_cast<const T*>(handlers.front().Get());
}

// Gives "0" when no handler can count.
std::string TargetCount(const EffectKeyHandler& key, bool excludeOwner)
{
    const auto* const counts = FirstActiveHandler<IActiveEffectKeyHandlerTargetCount>(key);
    return base::Concat(counts ? counts->GetTargetCount(excludeOwner) : 0);
}

struct Value {
    std::string_view name;
    std::string (*of)(const EffectKeyHandler& key);
};

// Some names begin with another one, as "$active_effect_key_handler_exclude_owner" does.
// FillKeyValues skips a match that is followed by an underscore, so the order of the table doesn't
// matter.
constexpr Value values[] = {
    {"$active_effect_key_handler_custom_spec_hint",
        [](const EffectKeyHandler& key) -> std::string {
            const auto* const hint = FirstActiveHandler<IActiveEffectKeyHandlerCustomSpecHintString>(key);
            return hint ? hint->GetCustomSpecHintString() : "ACTIVE_EFFECT_KEY_HANDLER_MISSING_INTERFACE";
        }},
    {"$active_effect_key_handler_exclude_owner", [](const EffectKeyHandler& key) { return TargetCount(key, true); }},
    {"$active_effect_key_handler", [](const EffectKeyHandler& key) { return TargetCount(key, false); }},
    {"$sample_amount",
        [](const EffectKeyHandler& key) { return engine::Utils::FormatBigNumber(key.GetSampleEffectAmount()); }},
    {"$num_targets", [](const EffectKeyHandler& key) { return base::Concat(key.GetAllCachedTargets().size()); }},
    {"$num_stacks",
        [](const EffectKeyHandler& key) { return base::Concat(static_cast<std::int64_t>(key.GetStackCount())); }},
};

// Ends the effects also when one of them throws.
class AppliedEffects
{
public:
    AppliedEffects(OstvarsGameController& controller, UpgradeDef& upgrade, Hero& hero)
    {
        for (const Ref<EffectDef>& def : upgrade.EffectDefs) {
            const auto effect = New<Effect>(&controller, &upgrade, def, &hero);
            effects.push_back(effect);
            effect->SetOwner(&hero);
            effect->CheckRequirementsAndApply();
        }
    }
    // A copy would end the same effects a second time.
    AppliedEffects(const AppliedEffects&) = delete;
    ~AppliedEffects()
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }
    const std::vector<Ref<Effect>>& All() const { return effects; }

private:
    std::vector<Ref<Effect>> effects;
};

}

// Goes through the keys until the index yields none. If the first key has 3 targets and the second
// 5, "$num_targets and $num_targets___2" first becomes "3 and $num_targets___2", as the underscore
// protects the later name, and then "3 and 5".
std::string FillKeyValues(const Effect& effect, std::string text)
{
    constexpr std::string_view numberMark = "___"; // begins the number of a later key
    for (std::int32_t index = 0; const EffectKeyHandler* const key = effect.GetEffectKeyAtIndex(index); ++index)
        for (const Value& value : values) {
            // Indexes count from 0 but names from 1: index 0 has the bare name, index 1 ends in
            // "___2".
            const std::string name
                = index == 0 ? std::string(value.name) : base::Concat(value.name, numberMark, index + 1);
            for (std::size_t at = text.find(name); at != std::string::npos; at = text.find(name, at + 1))
                if (!std::string_view(text).substr(at + name.size()).starts_with('_')) // a longer name
                    text.replace(at, name.size(), value.of(*key));
        }
    return text;
}

SpecializationPreview::SpecializationPreview(OstvarsGameController& controller, UpgradeDef& upgrade)
{
    Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(upgrade.HeroID);
    // Without the hero the fields keep their defaults, which tell the card to use the upgrade's
    // own icon and description.
    if (!hero)
        return;
    // Must outlive all the reading below, the description included, for the values to be those
    // with the effects in force.
    const AppliedEffects applied(controller, upgrade, *hero);
    std::vector<std::string> numbers;
    for (const Ref<Effect>& effect : applied.All()) {
        const EffectDef& def = effect->Def();
        // Only the numbers need a hero in a slot; icon and description are worked out for one on
        // the bench too.
        if (const std::string text = engine::SafeRead::GetString(def.Properties, "spec_option_post_apply_info"_sym);
            hero->Slot() && !text.empty())
            numbers.push_back(FillKeyValues(*effect, text));
        // The first effect that asks for this and has a graphic of its own decides; one whose ID
        // is below 1 leaves the choice to the next.
        if (GraphicID < 1 && engine::SafeRead::Bool(def.Properties, "use_effect_icon_as_spec_icon"_sym))
            GraphicID = def.GraphicId;
    }
    // "3 targets" and "5 stacks" become "(3 targets, 5 stacks)".
    if (!numbers.empty())
        Numbers = base::Concat("(", base::Join(numbers, ", "), ")");
    // A text without a dollar sign has nothing to fill in, so Description stays unset and the card
    // keeps what it shows.
    if (const std::string text = upgrade.SpecializationDescription(); text.find('$') != std::string::npos) {
        EffectDescription description(&controller, &upgrade);
        description.InitFromDescriptionString(
            text, upgrade.EffectDefs.empty() ? Json() : upgrade.EffectDefs.front()->DescriptionData);
        Description = description.GetDescription();
    }
}

}
