/*
 * Collects the descriptions of effects for the heroes in the formations of all parties, and writes
 * them to one text file. ListEffectDescriptions switches descriptions to all variants and hooks in
 * two listeners, then hands hero after hero to a DescriptionList. While that asks for texts, the
 * listeners fill the same list with variants and handler lookups. Write puts it all together at
 * the end, when the hooks are gone again.
 */
#include "game/debug/effect_description_list.h"

#include "base/scoped.h"
#include "base/text.h"
#include "base/type_name.h"
#include "engine/core/util/local_files.h"
#include "engine/data/data_def.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_effect.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/handler_lookups.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "platform/app/system.h"

#include <map>

namespace game
{

namespace
{

// "UpgradeDef(12)"
std::string Describe(IEffectSource* source)
{
    base::Object* object = source ? &source->AsObject() : nullptr;
    // A level effect is described by what it wraps, and a reset effect below by its upgrade.
    if (const auto* const effect = dynamic_cast<LevelEffect*>(object))
        return Describe(effect->Source);
    if (const auto* const effect = dynamic_cast<ResetEffect*>(object))
        object = effect->ParentUpgrade;
    if (const auto* const def = dynamic_cast<engine::DataDef*>(object)) {
        const std::string name = def->ClassName();
        // Cuts off the namespaces: "game::UpgradeDef" becomes "UpgradeDef". Without a colon, rfind
        // gives npos, and npos + 1 wraps to 0, which keeps the whole name.
        return base::Concat(std::string_view(name).substr(name.rfind(':') + 1), "(", def->ID, ")");
    }
    const Hero* const hero = source ? source->AsHero() : nullptr; // a permanent effect answers for its hero
    return hero ? base::Concat("Hero(", hero->Def().Name(), ")") : "UNKNOWN";
}

bool IsBuff(const Effect& effect)
{
    // The property only has to be there; its value isn't looked at.
    return !effect.Def().Properties.Has("not_a_buff"_sym);
}

// Counts how ability handlers were looked up.
struct Lookups {
    std::int32_t missing = 0, created = 0, found = 0;
};

// Add and the two listener methods fill it in any order, and Write only reads. Texts for the same
// upgrade are joined, whichever hero or party they came from.
class DescriptionList : public base::Object
{
public:
    void Add(Hero&);
    void AddVariants(std::string_view templateText, const std::vector<std::string>& texts);
    void AddLookup(const std::type_info& handler, HandlerLookups::Asked, HandlerLookups::Result);
    std::string Write() const;

private:
    void Add(std::string_view what, IEffectSource*, std::string_view text);
    void AddReceived(Hero& target, const Set<Effect*>& abilities);
    void AddOwn(Hero&);
    void AddGiven(const Set<Effect*>& abilities);

    static std::string Write(std::string_view handler, const Lookups& byKey, const Lookups& byKeyHandler);

    // The map is sorted, so the texts from other sources come first and the upgrades follow by ID.
    std::map<std::int32_t, std::string> byUpgrade{{-1, ""}}; // −1: from other sources
    Dictionary<Symbol, std::pair<Lookups, Lookups>> lookups; // by class: on keys, and on their handlers
    std::string variants;
    std::int32_t variantCount = 0;
};

void DescriptionList::Add(Hero& hero)
{
    for (const std::int32_t id : hero.PurchasedUpgradeIDs())
        if (const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            byUpgrade[id] += base::Concat("Upgrade Panel Description for UpgradeDef(", id,
                "): ", upgrade->GetBaseDescription(hero.Controller(), &hero), "\n");
    // Asks all heroes of the user, not only those of this party. A target that gets none of this
    // hero's abilities adds nothing.
    for (Hero* const target : UserData::Instance().HeroHandler().Heroes())
        AddReceived(*target, hero.ActiveFormationAbilities());
    AddOwn(hero);
    AddGiven(hero.ActiveFormationAbilities());
}

void DescriptionList::Add(std::string_view what, IEffectSource* source, std::string_view text)
{
    // The source is not unwrapped here as it is in Describe: an upgrade inside a level effect is
    // named in the text, but filed under -1.
    const auto* const upgrade = source ? dynamic_cast<UpgradeDef*>(&source->AsObject()) : nullptr;
    byUpgrade[upgrade ? upgrade->ID : -1] += base::Concat(what, " From ", Describe(source), ": ", text, "\n");
}

// Sources are told whole, as soon as one of their effects may be told.
void DescriptionList::AddReceived(Hero& target, const Set<Effect*>& abilities)
{
    // Works in two passes. The first gathers the active buffs of each source, and notes the
    // sources with an effect that may be shown; the second writes all the gathered buffs of those
    // sources. If effect 5 may be shown and effect 6 of the same source may not, both texts appear
    // under "EffectDef(5,6)".
    Dictionary<IEffectSource*, std::vector<Effect*>> active;
    Set<IEffectSource*> told;
    for (Effect* const effect : target.IncomingFormationAbilities().Sources()) {
        if (!abilities.Contains(effect))
            continue;
        const EffectDef& def = effect->Def();
        // An effect that is told by its outgoing description is passed over altogether, so its
        // text isn't joined to those of its source either.
        if (def.IsFormationAbility && def.ShowOutgoingDescription
            && effect->ShouldActiveDescriptionUseOutgoingDescription(target))
            continue;
        // The owner of an effect is told about it as a receiver only if the definition asks for
        // that.
        if (def.ShowIncomingDescription && (def.ShowIncomingDescriptionOnOwner || effect->Owner() != &target))
            told.Add(effect->Source());
        if (effect->EffectActive() && IsBuff(*effect))
            active[effect->Source()].push_back(effect);
    }
    for (IEffectSource* const source : told) {
        std::vector<std::string> ids, texts;
        for (const Effect* const effect : active[source]) {
            // IDs are listed once, but texts are not: two effects of the same definition give one
            // ID and two texts.
            if (std::string id = std::to_string(effect->Def().ID); std::ranges::find(ids, id) == ids.end())
                ids.push_back(std::move(id));
            texts.push_back(effect->GetActiveDescriptionForHero(target, false));
        }
        // A source can be noted because of an effect that isn't active or isn't a buff. If it has
        // no other, there is nothing to write.
        if (!texts.empty())
            Add(base::Concat("Incoming Description for EffectDef(", base::Join(ids, ","), ")"), source,
                base::Join(texts, "\n\n"));
    }
}

void DescriptionList::AddOwn(Hero& hero)
{
    // The same effect can turn up both through its keys and through its upgrade, and the set keeps
    // it from being written twice.
    Set<Effect*> own;
    const auto add = [&](Effect& effect) {
        // The hero's keys may come from effects that belong to others; those are left out here.
        if (effect.Owner() == &hero && effect.Def().ShowInOwnerOutgoing)
            own.Add(&effect);
    };
    for (EffectKey* const key : hero.EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents))
        add(key->ParentEffect());
    for (const std::int32_t id : hero.PurchasedUpgradeIDs())
        for (Effect* const effect : hero.GetEffectsForUpgradeId(id))
            add(*effect);
    for (const Effect* const effect : own)
        Add(base::Concat("Output Description for EffectDef(", effect->Def().ID, ")"), effect->Source(),
            effect->GetDescription());
}

void DescriptionList::AddGiven(const Set<Effect*>& abilities)
{
    // Grouped by source, so an upgrade with several effects gets one entry with all their texts.
    Dictionary<IEffectSource*, std::vector<std::string>> byUpgradeDef;
    for (const Effect* const effect : abilities)
        if (effect->IsEffectFromUpgrade() && IsBuff(*effect) && effect->Def().ShowOutgoingDescription)
            byUpgradeDef[effect->Source()].push_back(effect->GetDescription());
    for (const auto& [upgrade, texts] : byUpgradeDef)
        Add(base::Concat("Outgoing Description for ", Describe(upgrade)), upgrade, base::Join(texts, "\n\n"));
}

void DescriptionList::AddVariants(std::string_view templateText, const std::vector<std::string>& texts)
{
    // Called by the listener while some description is being made, so these blocks follow the
    // order in which the texts were asked for.
    ++variantCount;
    variants += base::Concat("MULTIPLE VARIANT DESCRIPTION WITH ", texts.size(), " FORMS:\n   ", templateText,
        "\n=======================\n");
    for (const std::string& text : texts)
        variants += base::Concat("   ", text, "\n-----------------------\n");
    variants += "\n";
}

void DescriptionList::AddLookup(
    const std::type_info& handler, HandlerLookups::Asked asked, HandlerLookups::Result result)
{
    const std::string whole = base::TypeName(handler.name());
    // Counts go by the bare class name, so classes of the same name in different namespaces would
    // share an entry. The first lookup of a class makes its entry with all counts at 0.
    auto& [byKey, byKeyHandler] = lookups[Symbol(std::string_view(whole).substr(whole.rfind(':') + 1))];
    Lookups& counted = asked == HandlerLookups::Asked::Key ? byKey : byKeyHandler;
    // All three branches are fields of the same type, so the expression stands for the field
    // itself and the increment reaches the chosen counter.
    ++(result == HandlerLookups::Result::Found          ? counted.found
            : result == HandlerLookups::Result::Created ? counted.created
                                                        : counted.missing);
}

std::string DescriptionList::Write(std::string_view handler, const Lookups& byKey, const Lookups& byKeyHandler)
{
    std::string text = base::Concat(handler, ":\n");
    // A side that was never asked gets no line.
    for (const auto& [from, each] :
        {std::pair("  From EffectKey:        ", byKey), {"  From EffectKeyHandler: ", byKeyHandler}})
        if (each.found + each.missing + each.created > 0)
            text += base::Concat(from, "found: ", each.found, ", missing: ", each.missing, ", created: ", each.created,
                ", total used: ", each.found + each.created, "\n");
    const std::int32_t missing = byKey.missing + byKeyHandler.missing;
    const std::int32_t created = byKey.created + byKeyHandler.created;
    // A handler that was created had been missing too, so it counts here. With 3 found, 1 missing
    // and 2 created on one side, that side's line says 5 used, this one says 3, and the one below
    // says 1.
    if (missing + created > 0)
        text += base::Concat("  Total missing (whether or not created): ", missing + created, "\n");
    if (missing > 0)
        text += base::Concat("  Total missing (not created): ", missing, "\n");
    return text;
}

std::string DescriptionList::Write() const
{
    std::string list;
    for (const auto& [id, texts] : byUpgrade) {
        // An ID that the data set doesn't know gets no heading, but its texts are still written.
        if (const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            list += base::Concat("UpgradeDef ", id, " ", upgrade->Name(), ":\n");
        list += texts + "\n\n\n";
    }
    for (const auto& [handler, counts] : lookups)
        list += Write(handler.Text(), counts.first, counts.second);
    return base::Concat(list, variants, "Number of multi-variant descriptions: ", variantCount, "\n");
}

}

void ListEffectDescriptions()
{
    const auto list = New<DescriptionList>();
    {
        // The mode and both listeners are set for this block only. They must be in place before
        // the first hero is added, since variants and lookups are reported only while texts are
        // being made.
        const base::Scoped mode(EffectDescription::DescriptionMode, EffectDescription::Mode::AllVariants);
        const base::Scoped listener(EffectDescription::OnMultiDescription, Bind<&DescriptionList::AddVariants>(list));
        const base::Scoped lookups(HandlerLookups::OnLookup, Bind<&DescriptionList::AddLookup>(list));
        for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
            for (Hero* const hero : party->HeroHandler().HeroesInInstance())
                if (!hero->Benched())
                    list->Add(*hero);
    }
    const engine::LocalFiles& files = engine::LocalFiles::Instance();
    // The file is opened only if it could be saved.
    if (files.SaveFileContentsToCache("effect_desc.txt", list->Write()))
        platform::System::OpenFile(files.CacheDir() + "effect_desc.txt");
}

}
