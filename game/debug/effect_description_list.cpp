#include "game/debug/effect_description_list.h"

#include "base/scoped.h"
#include "base/text.h"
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
#include "game/dialogs/hero/formation_ability_description_content_generator.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/handler_lookups.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "platform/app/system.h"

#include <cxxabi.h>
#include <map>

namespace game
{

namespace
{

using Category = FormationAbilityDescriptionContentGenerator::CategoryType;

// "UpgradeDef(12)"
std::string Describe(IEffectSource* source)
{
    base::Object* object = source ? &source->AsObject() : nullptr;
    if (const auto* const effect = dynamic_cast<LevelEffect*>(object))
        return Describe(effect->Source);
    if (const auto* const effect = dynamic_cast<ResetEffect*>(object))
        object = effect->ParentUpgrade;
    if (const auto* const hero = dynamic_cast<Hero*>(object))
        return base::Concat("Hero(", hero->Def().Name(), ")");
    const auto* const def = dynamic_cast<engine::DataDef*>(object);
    if (!def)
        return "UNKNOWN";
    const std::string name = def->ClassName();
    return base::Concat(std::string_view(name).substr(name.rfind(':') + 1), "(", def->ID, ")");
}

// Counts how ability handlers were looked up.
struct Lookups {
    std::int32_t missing = 0, created = 0, found = 0;
};

class DescriptionList : public base::Object
{
public:
    void Add(Hero&);
    void AddVariants(std::string_view templateText, const std::vector<std::string>& texts);
    void AddLookup(const std::type_info& handler, HandlerLookups::Asked, HandlerLookups::Result);
    std::string Write() const;

private:
    void Add(Hero&, Category, const FormationAbilityDescriptionContentGenerator::EffectGroup&);

    static std::string Write(std::string_view handler, const Lookups& byKey, const Lookups& byKeyHandler);

    std::map<std::int32_t, std::string> byUpgrade; // −1: from other sources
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
    const auto abilities = New<FormationAbilityDescriptionContentGenerator>();
    abilities->Init(*hero.Controller(), hero);
    abilities->GenerateItems();
    for (const Category category : {Category::Outgoing, Category::Incoming})
        for (const auto& group : abilities->GetSortedItems(category))
            Add(hero, category, group);
    abilities->Clear();
}

void DescriptionList::Add(
    Hero& hero, Category category, const FormationAbilityDescriptionContentGenerator::EffectGroup& group)
{
    const bool given = category == Category::Outgoing;
    std::vector<std::string> ids, texts;
    for (const Weak<Effect>& effect : group) {
        ids.push_back(std::to_string(effect->Def().ID));
        texts.push_back(given ? effect->GetDescription() : effect->GetActiveDescriptionForHero(hero, false));
    }
    IEffectSource* const source = group.front()->Source();
    const auto* const upgrade = source ? dynamic_cast<UpgradeDef*>(&source->AsObject()) : nullptr;
    byUpgrade[upgrade ? upgrade->ID : -1]
        += base::Concat(given ? "Outgoing" : "Incoming", " Description for EffectDef(", base::Join(ids, ","), ") From ",
            Describe(source), ": ", base::Join(texts, "\n\n"), "\n");
}

void DescriptionList::AddVariants(std::string_view templateText, const std::vector<std::string>& texts)
{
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
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(handler.name(), nullptr, nullptr, nullptr), &std::free);
    const std::string_view whole = name ? name.get() : handler.name();
    auto& [byKey, byKeyHandler] = lookups[Symbol(whole.substr(whole.rfind(':') + 1))];
    Lookups& counted = asked == HandlerLookups::Asked::Key ? byKey : byKeyHandler;
    ++(result == HandlerLookups::Result::Found          ? counted.found
            : result == HandlerLookups::Result::Created ? counted.created
                                                        : counted.missing);
}

std::string DescriptionList::Write(std::string_view handler, const Lookups& byKey, const Lookups& byKeyHandler)
{
    std::string text = base::Concat(handler, ":\n");
    for (const auto& [from, each] :
        {std::pair("  From EffectKey:        ", byKey), {"  From EffectKeyHandler: ", byKeyHandler}})
        if (each.found + each.missing + each.created > 0)
            text += base::Concat(from, "found: ", each.found, ", missing: ", each.missing, ", created: ", each.created,
                ", total used: ", each.found + each.created, "\n");
    const std::int32_t missing = byKey.missing + byKeyHandler.missing;
    const std::int32_t created = byKey.created + byKeyHandler.created;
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
        if (const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            list += base::Concat("UpgradeDef ", id, " ", upgrade->Name(), ":\n");
        list += texts + "\n\n\n";
    }
    for (const auto& [handler, counts] : lookups)
        list += Write(handler.Text(), counts.first, counts.second);
    return base::Concat(list, variants, "Number of multi-variant descriptions: ", variantCount);
}

}

void ListEffectDescriptions()
{
    const auto list = New<DescriptionList>();
    {
        const base::Scoped mode(EffectDescription::DescriptionMode, EffectDescription::Mode::AllVariants);
        const base::Scoped listener(EffectDescription::OnMultiDescription, Bind<&DescriptionList::AddVariants>(list));
        const base::Scoped lookups(HandlerLookups::OnLookup, Bind<&DescriptionList::AddLookup>(list));
        for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
            for (Hero* const hero : party->HeroHandler().HeroesInInstance())
                if (!hero->Benched())
                    list->Add(*hero);
    }
    const engine::LocalFiles& files = engine::LocalFiles::Instance();
    if (files.SaveFileContentsToCache("effect_desc.txt", list->Write()))
        platform::System::OpenFile(files.CacheDir() + "effect_desc.txt");
}

}
