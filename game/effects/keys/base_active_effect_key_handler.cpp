/*
 * Gives ability handlers their shared tools: values read from the key's data with overrides from
 * the hero's skin, and temporary changes to a hero or to other keys of the effect. Init must run
 * first, since Data and the lookups go through effectKey. Each change leaves a record in a field,
 * such as the pause token, the form or the list of overlays, and EndWhatItBegan undoes what those
 * records hold. Starting a change needs an active ability, undoing one doesn't. Queued animations
 * wait for the hero's attack to end and then play one at a time.
 */
#include "game/effects/keys/base_active_effect_key_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void BaseActiveEffectKeyHandler::Init(EffectKey& key)
{
    ActiveEffectKeyHandler::Init(key);
    effectKey = &key;
    // A handler that belongs to the key must already be in that key's list here. It gets no
    // sharedKey, because a Ref back to the key that holds it would keep both alive.
    const bool isOfKey
        = std::ranges::find(key.ActiveEffectHandlers(Keeper::Key), this, &Ref<ActiveEffectKeyHandler>::Get)
        != key.ActiveEffectHandlers(Keeper::Key).end();
    sharedKey = isOfKey ? nullptr : &key;
    parentEffectKeyHandler = &key.ParentEffectKeyHandler();
    effectStacks = parentEffectKeyHandler->Stacks();
    if (!Active()) // further targets of the effect don't change the hero that AddEffect has chosen
        hero = effect->Owner();
    buffIndicies = SafeRead::ListInt(Data(), "buff_indicies"_sym);
}

// Later bonuses only reach keys that are on their targets.
void BaseActiveEffectKeyHandler::KeyRemoved(EffectKey& key)
{
    if (effectKey != &key)
        return;
    const std::vector<Ref<EffectKey>> others = parentEffectKeyHandler->AllEffectKeys();
    // If no key is left on a target, both fields stay as they are, so that Data can still be read
    // while a shared handler ends.
    const auto left = std::ranges::find_if(others, &EffectKey::IsEffectKeyAdded);
    if (left != others.end())
        effectKey = sharedKey = *left;
}

void BaseActiveEffectKeyHandler::EndWhatItBegan()
{
    ActiveEffectKeyHandler::EndWhatItBegan();
    UnapplyBuffEffectKeys();
    ClearAnimationQueue();
    // Clearing the queue doesn't stop a sequence that runs; without this its end would still call
    // back into the ended ability.
    complete = nullptr; // of the one that plays
    ResumeAttacks();
    if (ultimateDisabled)
        SetUltimateEnabled(true);
    LeaveForm();
    // HideOverlay empties the variable it is given, hence the copy. Each pass erases one entry,
    // even if its graphic is already gone.
    while (!overlays.empty()) {
        Weak<OverlayGraphic> last = overlays.back().graphic;
        HideOverlay(last);
    }
}

const Json& BaseActiveEffectKeyHandler::Data() const
{
    return effectKey->Data();
}

IEffectSource* BaseActiveEffectKeyHandler::EffectSource() const
{
    return effect->Source();
}

std::vector<IEffectOwner*> BaseActiveEffectKeyHandler::EffectTargets() const
{
    return effect->GetAllTargets();
}

bool BaseActiveEffectKeyHandler::HasEffectStacks() const
{
    return effectStacks && effectStacks->Active();
}

bool BaseActiveEffectKeyHandler::IsPermanentEffect() const
{
    return OstvarsObjects::IsThis<HeroPermanentEffect>(effect->Source());
}

FormationCharacter* BaseActiveEffectKeyHandler::Character() const
{
    return hero && hero->Slot() ? &hero->Slot()->HeroGraphic() : nullptr;
}

FormationCharacter* BaseActiveEffectKeyHandler::Companion() const
{
    return hero && hero->Slot() ? hero->Slot()->Companion() : nullptr;
}

FormationCharacter* BaseActiveEffectKeyHandler::GetCompanion(std::int32_t index) const
{
    return hero && hero->Slot() ? hero->Slot()->GetCompanion(index) : nullptr;
}

engine::Drawable* BaseActiveEffectKeyHandler::CharacterLayer() const
{
    OstvarsGameScreen* const screen = gameInstance ? gameInstance->Screen() : nullptr;
    return screen ? &screen->CharacterLayer() : nullptr;
}

UserStatHandler& BaseActiveEffectKeyHandler::StatHandler()
{
    return UserData::Instance().StatHandler();
}

UserInstanceStatHandler& BaseActiveEffectKeyHandler::StatHandlerInstanced()
{
    return gameInstance->StatHandler();
}

UserEventDispatcher& BaseActiveEffectKeyHandler::UserEvents()
{
    return UserData::Instance().EventDispatcher();
}

// --- Values and texts of the key's data

const Json* BaseActiveEffectKeyHandler::FindProperty(Symbol name) const
{
    const Json* const own = Data().Has(name) ? &Data()[name] : nullptr;
    const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr;
    if (!skin)
        return own;
    // With the prefix "wolf", "graphic_id" is looked up in the skin as "wolf_graphic_id", and the
    // plain name isn't tried there.
    const auto prefix = Data()["skin_property_prefix"_sym].AsText();
    const Json& skins = skin->Properties;
    const Json& overriding = prefix ? skins[base::Concat(*prefix, "_", name)] : skins[name];
    return overriding.IsNothing() ? own : &overriding;
}

// A missing or empty value gives the fallback silently; one of the wrong type is logged first.
template <class T>
T BaseActiveEffectKeyHandler::ReadProperty(Symbol name, T fallback) const
{
    const Json* const value = FindProperty(name);
    if (!value || value->IsNothing())
        return fallback;
    std::optional<T> read = value->As<T>();
    if (!read)
        base::Log::Error(base::Concat("effect key ", effectKey->Key(), ": ", name, " can't be ", value->Write()));
    return read ? *std::move(read) : std::move(fallback);
}

// The type of the fallback chooses the overload and so the type that is read: 0 asks for an
// integer, 0.0f for a float, 0.0 for a double.
bool BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, bool fallback) const
{
    return ReadProperty(name, fallback);
}

std::int32_t BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, std::int32_t fallback) const
{
    return ReadProperty(name, fallback);
}

float BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, float fallback) const
{
    return ReadProperty(name, fallback);
}

double BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, double fallback) const
{
    return ReadProperty(name, fallback);
}

std::string BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, const char* fallback) const
{
    return ReadProperty(name, std::string(fallback));
}

// Unlike the typed overloads, this returns a value that is found whatever its kind, with no check
// and no log.
Json BaseActiveEffectKeyHandler::GetPropertyValue(Symbol name, const Json& fallback) const
{
    const Json* const value = FindProperty(name);
    return value ? *value : fallback;
}

namespace
{

// The longest names first: $amount_max is not $amount with letters behind it.
using Names = std::vector<std::pair<std::string, const Json*>>;

// Goes down through lists and dictionaries and builds a new value. Only texts change; the keys of
// a dictionary stay as they are.
Json Replaced(const Json& value, const Names& names)
{
    if (const auto text = value.AsText()) {
        std::string changed(*text);
        for (const auto& [name, data] : names) {
            // A text that is nothing but a name becomes the value itself and keeps its type: with
            // amount 50 in the data, "$amount" turns into the number 50.
            if (changed == name)
                return *data;
            // Within a longer text the value goes in as text, or as nothing if it can't be read as
            // one. Names still to come are also replaced in what was put in.
            if (changed.find(name) != changed.npos)
                changed = base::Replace(changed, name, data->As<std::string>().value_or(""));
        }
        return changed;
    }
    if (value.AsList()) {
        Json::List list;
        for (const Json& item : value.Items())
            list.push_back(Replaced(item, names));
        return list;
    }
    if (const Json::Dictionary* const fields = value.AsDictionary()) {
        Json::Dictionary dictionary;
        for (const auto& [key, field] : *fields)
            dictionary.Add(key, Replaced(field, names));
        return dictionary;
    }
    return value;
}

}

Json BaseActiveEffectKeyHandler::JSONReplacer(const Json& value)
{
    Names names;
    if (const Json::Dictionary* const fields = Data().AsDictionary())
        for (const auto& [key, field] : *fields)
            names.emplace_back(base::Concat("$", key.Text()), &field);
    // "$amount_max" has 11 characters and goes before "$amount" with 7; the other way round it
    // would become the amount followed by "_max".
    std::ranges::stable_sort(names, std::greater(), [](const auto& name) { return name.first.size(); });
    return Replaced(value, names);
}

// --- Other keys of the effect

EffectKeyHandler* BaseActiveEffectKeyHandler::KeyAt(Symbol name, std::int32_t usual) const
{
    return effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), name, usual));
}

// Null both when the effect has no key at that index and when that key has no stacks.
EffectStacks* BaseActiveEffectKeyHandler::StacksAt(Symbol name, std::int32_t usual) const
{
    const EffectKeyHandler* const key = KeyAt(name, usual);
    return key ? key->Stacks() : nullptr;
}

void BaseActiveEffectKeyHandler::ApplyBuffEffectKeys()
{
    // Active is asked first, so that a refused call doesn't set the flag. The flag is set before
    // the buffs are applied, so a nested call does nothing.
    if (!Active() || std::exchange(buffsApplied, true))
        return;
    for (const std::int32_t index : std::vector(buffIndicies)) // the ability's own key reads them anew
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            buff->ApplyEffect();
}

void BaseActiveEffectKeyHandler::UnapplyBuffEffectKeys()
{
    if (!std::exchange(buffsApplied, false))
        return;
    for (const std::int32_t index : buffIndicies)
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            buff->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- Looks

void BaseActiveEffectKeyHandler::TakeForm(Symbol property, std::int32_t usual)
{
    if (!hero || !Active())
        return;
    // One subscription serves as long as the form lasts; a second TakeForm only swaps the property
    // and the usual graphic.
    if (!form)
        inForm(campaignEvents->HeroSkinChanged, Bind<&BaseActiveEffectKeyHandler::HeroSkinChanged>(this));
    form = {property, usual};
    ShowForm();
}

void BaseActiveEffectKeyHandler::LeaveForm()
{
    if (!std::exchange(form, {}))
        return;
    inForm.Clear();
    hero->SetOverrideHeroGraphic({});
}

// Reads the property anew each time, so the skin decides: 340 in the skin beats 120 in the key's
// data, and 0 in the skin leaves the hero his own look.
void BaseActiveEffectKeyHandler::ShowForm()
{
    const std::int32_t graphic = GetPropertyValue(form->property, form->usual);
    hero->SetOverrideHeroGraphic(graphic > 0 ? std::optional(graphic) : std::nullopt);
}

void BaseActiveEffectKeyHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero && form)
        ShowForm();
}

OverlayGraphic& BaseActiveEffectKeyHandler::ShowOverlay(
    Hero& on, std::int32_t graphicID, const OverlayDef& look, OverlayShowFlags where)
{
    OverlaySource source{Json()};
    source.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByID(graphicID);
    source.ShowFlags = where;
    OverlayGraphic& shown = on.AddOverlayGraphic(source, false, false, look);
    // Recorded before Active is checked, because HideOverlay only removes what it finds in this
    // list.
    overlays.push_back({&on, &shown});
    if (Weak<OverlayGraphic> late = &shown; !Active())
        HideOverlay(late);
    return shown;
}

void BaseActiveEffectKeyHandler::HideOverlay(Weak<OverlayGraphic>& shown)
{
    const auto found = std::ranges::find(overlays, std::exchange(shown, nullptr), &ShownOverlay::graphic);
    if (found == overlays.end())
        return;
    // Copied and erased before the hero is called, so that a nested call can't find the entry
    // again.
    const ShownOverlay hidden = *found;
    overlays.erase(found);
    if (hidden.on && hidden.graphic)
        hidden.on->RemoveOverlayGraphic(*hidden.graphic);
}

// --- Attacks and animations

void BaseActiveEffectKeyHandler::PauseAttacks(AttacksPausedFlags flags)
{
    // While a token is held, a further call changes nothing, even with other flags.
    if (hero && !pause && Active())
        pause = hero->PauseAttacks(flags);
}

void BaseActiveEffectKeyHandler::ResumeAttacks()
{
    if (const auto token = std::exchange(pause, {}))
        hero->ResumeAttacks(*token);
}

void BaseActiveEffectKeyHandler::SetUltimateEnabled(bool enabled)
{
    if (!enabled && !Active())
        return;
    ultimateDisabled = !enabled;
    // The event goes out only if the hero's flag really changes, while ultimateDisabled records
    // the request either way.
    if (hero && std::exchange(hero->UltimateAttackEnabled, enabled) != enabled)
        campaignEvents->FireHeroAttacksEnabledChanged(*hero);
}

void BaseActiveEffectKeyHandler::PlayAnimation(
    std::int32_t sequence, Callback<bool()> shouldPlay, Callback<void()> onComplete)
{
    if (!hero || !Active())
        return;
    animations.push_back({sequence, std::move(shouldPlay), std::move(onComplete)});
    PlayNextAnimation();
}

void BaseActiveEffectKeyHandler::PlayNextAnimation()
{
    while (!playing && !animations.empty() && !hero->Attacking()) {
        // Taken out of the queue before its callbacks run, as they may queue more or clear the
        // queue.
        const Animation next = animations.front();
        animations.erase(animations.begin());
        if (!next.shouldPlay())
            continue;
        // With no character to show it on, or in a background instance, the animation counts as
        // done at once, so that the ability still gets its onComplete.
        if (!Character() || !gameInstance->IsForgroundInstance()) {
            next.onComplete();
            continue;
        }
        playing = true;
        complete = next.onComplete;
        engine::PlayWithCallback::Play(
            Character()->HeroGraphic(), next.sequence, Bind<&BaseActiveEffectKeyHandler::AnimationEnded>(this));
        return;
    }
    // Entries are left over because a sequence plays or the hero attacks. AnimationEnded goes on
    // after the first, this subscription after the second.
    if (!animations.empty() && untilAttackEnds.IsEmpty())
        untilAttackEnds(campaignEvents->HeroAttackEnded, Bind<&BaseActiveEffectKeyHandler::HeroAttackEnded>(this));
}

void BaseActiveEffectKeyHandler::AnimationEnded()
{
    // Reset before the callback, so that an animation queued by it can start at once.
    playing = false;
    complete.CallOnce();
    PlayNextAnimation();
}

void BaseActiveEffectKeyHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker)
{
    if (&attacker != hero)
        return;
    untilAttackEnds.Clear();
    PlayNextAnimation();
}

void BaseActiveEffectKeyHandler::ClearAnimationQueue()
{
    animations.clear();
    untilAttackEnds.Clear();
}

}
