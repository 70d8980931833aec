/*
 * Turns a key's effect template into a definition by filling in the amount and the values that the
 * key wants copied.
 */
#include "game/battle/heroes/effect_template.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

namespace
{

// False when the text doesn't name it.
bool Insert(std::string& text, std::string_view name, std::string_view value)
{
    // One call replaces only one of the two spellings, the first that it finds. Fill therefore
    // repeats it for the amount until neither is left.
    for (const std::string& place : {base::Concat("$", name), base::Concat("$(", name, ")")})
        if (text.find(place) != std::string::npos) {
            text = base::Replace(text, place, value);
            return true;
        }
    return false;
}

}

Ref<EffectDef> EffectTemplate::Fill(Json effect, const EffectKey& key, Quad amount)
{
    std::string text = SafeRead::GetString(effect, "effect_string"_sym);
    while (Insert(text, "amount", amount.ToString()))
        ;
    for (const std::string& name : SafeRead::ListString(key.Data(), "copy_keys"_sym)) {
        // With "a:b" the value is read from a and written as b; a plain name serves for both.
        const std::vector<std::string_view> names = base::Split(name, ":");
        const std::string_view to = names.size() == 2 ? names[1] : name;
        const Json& value = key.Data()[names.size() == 2 ? names[0] : name];
        // A name that the key's data lacks is skipped, so its placeholder stays in the text.
        const bool isThere = key.Data().AsDictionary()->Contains(names.size() == 2 ? names[0] : std::string_view(name));
        if (isThere && !Insert(text, to, value.To<std::string>({})))
            effect.Set(to, value);
    }
    // Written after the copies, so a copied value can't replace the filled text.
    effect.Set("effect_string"_sym, text);
    return EffectDef::GetEffectDefFromJSONObject(effect);
}

Ref<IEffectSource> EffectTemplate::SourceOf(const EffectKey& key, Ref<IEffectSource> usual)
{
    if (!key.Data().Has("override_from"_sym))
        return usual;
    return New<SimpleEffectSource>(SafeRead::GetString(key.Data(), "override_from"_sym));
}

}
