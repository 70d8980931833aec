#include "game/debug/effect_description_list.h"

#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/data/data_def.h"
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
#include "game/user/party/user_instance_hero_handler.h"
#include "platform/app/system.h"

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

class DescriptionList : public base::Object
{
public:
    void Add(Hero&);
    void AddVariants(std::string_view templateText, const std::vector<std::string>& texts);
    std::string Write() const;

private:
    void Add(Hero&, Category, const FormationAbilityDescriptionContentGenerator::EffectGroup&);

    std::map<std::int32_t, std::string> byUpgrade; // −1: from other sources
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

std::string DescriptionList::Write() const
{
    std::string list;
    for (const auto& [id, texts] : byUpgrade) {
        if (const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            list += base::Concat("UpgradeDef ", id, " ", upgrade->Name(), ":\n");
        list += texts + "\n\n\n";
    }
    return base::Concat(list, variants, "Number of multi-variant descriptions: ", variantCount);
}

}

void ListEffectDescriptions(OstvarsGameController& controller)
{
    const auto list = New<DescriptionList>();
    {
        const base::Scoped mode(EffectDescription::DescriptionMode, EffectDescription::Mode::AllVariants);
        const base::Scoped listener(EffectDescription::OnMultiDescription, Bind<&DescriptionList::AddVariants>(list));
        for (Hero* const hero : controller.GameInstance().HeroHandler().HeroesInInstance())
            if (!hero->Benched())
                list->Add(*hero);
    }
    const engine::LocalFiles& files = engine::LocalFiles::Instance();
    if (files.SaveFileContentsToCache("effect_desc.txt", list->Write()))
        platform::System::OpenFile(files.CacheDir() + "effect_desc.txt");
}

}
