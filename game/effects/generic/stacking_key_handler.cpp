/*
 * Folds repeated applications of one key on one target into a count held by a single handler. When
 * a key is added, AddEffect looks for an earlier handler of the same exact type; if there is one,
 * the new key gives up its amount and raises that handler's count, otherwise it starts counting
 * itself. The surplus key leaves only in a later enter-frame pass, and until then a mark keeps
 * FindFirst from choosing it. Init must run first, since the rest works through the key it stores.
 */
#include "game/effects/generic/stacking_key_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

std::int32_t IDOf(const Hero& hero)
{
    return hero.Def().ID;
}
std::int32_t IDOf(const engine::DataDef& def)
{
    return def.ID;
}

// True if both are the same T, or exactly one of them is a T.
template <class T>
bool AreSame(IEffectSource* a, IEffectSource* b)
{
    const T* const one = OstvarsObjects::GetThisAs<T>(a);
    const T* const other = OstvarsObjects::GetThisAs<T>(b);
    return one && other ? IDOf(*one) == IDOf(*other) : one || other;
}

// `kinds` is a list such as "upgrade_def,hero".
bool SourcesMatch(IEffectSource* a, IEffectSource* b, std::string_view kinds)
{
    // Each listed kind has to match; a kind that isn't known here passes.
    return std::ranges::all_of(base::Split(kinds, ","), [&](std::string_view kind) {
        return kind == "upgrade_def" ? AreSame<UpgradeDef>(a, b)
            : kind == "attack_def"   ? AreSame<AttackDef>(a, b)
            : kind == "hero"         ? AreSame<Hero>(a, b)
                                     : true;
    });
}

}

void StackingKeyHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    count = 1;
}

void StackingKeyHandler::AddEffect()
{
    if (StackingKeyHandler* const first = FindFirst()) {
        // The new key's amount is gone before the count rises, so the two don't add up in between.
        EndKey();
        first->AddStack();
    } else
        StartCounting();
}

StackingKeyHandler* StackingKeyHandler::FindFirst() const
{
    const std::optional<std::string> kinds = SafeRead::FindString(key->Data(), "check_source_types"_sym);
    if (!key->Target())
        return nullptr;
    for (const EffectKey* const other : key->Target()->EffectKeys().GetEffectsByKey(
             key->Key(), ParentMode::DontIncludeParents, &controller->ControllerQueryParams())) {
        // Skips the key itself as well as its siblings: keys of one effect don't stack with each
        // other.
        if (&other->ParentEffect() == &key->ParentEffect())
            continue;
        if (kinds && !SourcesMatch(key->Source(), other->Source(), *kinds))
            continue;
        // A key that grows by its count and also brings an effect has two of them.
        for (const Ref<ActiveEffectKeyHandler>& one : other->ActiveEffectHandlers(Keeper::Key))
            if (auto* const handler = dynamic_cast<StackingKeyHandler*>(one.Get());
                handler && typeid(*handler) == typeid(*this) && !handler->WillBeRemoved())
                return handler;
    }
    return nullptr;
}

void StackingKeyHandler::EndKey()
{
    key->LocalAmount = 0;
    // The zero takes effect now, though the key stays on the target until RemoveKey runs.
    key->AmountUpdated();
    RemoveKeySoon();
}

// A key can't be removed while it is being added.
void StackingKeyHandler::RemoveKeySoon()
{
    willBeRemoved = true;
    engine::EnterFrameManager::Instance().Add(this, Bind<&StackingKeyHandler::RemoveKey>(this));
}

void StackingKeyHandler::RemoveKey()
{
    engine::EnterFrameManager::Instance().Remove(this);
    key->ParentEffectKeyHandler().RemoveEffectKey(*key);
}

void StackingKeyHandler::RemoveEffect()
{
    // The key may go by another way before the pass comes; RemoveKey must not run for it then.
    willBeRemoved = false;
    engine::EnterFrameManager::Instance().Remove(this);
}

}
