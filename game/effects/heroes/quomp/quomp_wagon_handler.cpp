#include "game/effects/heroes/quomp/quomp_wagon_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

struct Kind {
    QuompType type;
    std::string_view name;
    std::string_view graphic; // a skin's property
    std::int32_t leaderUpgrade;
};
constexpr Kind kinds[] = {
    {QuompType::Fighter_Orange, "Fighter_Orange", "fighter_orange", 6146},
    {QuompType::Ranger_Red, "Ranger_Red", "ranger_red", 6147},
    {QuompType::Bard_Green, "Bard_Green", "bard_green", 6148},
    {QuompType::Cleric_Yellow, "Cleric_Yellow", "cleric_yellow", 6149},
    {QuompType::Rogue_Pink, "Rogue_Pink", "rogue_pink", 6150},
    {QuompType::Wizard_Purple, "Wizard_Purple", "wizard_purple", 6151},
};

struct Place {
    std::int32_t PartyStats::* quomp;
    std::string_view stat;
};
constexpr Place places[] = {
    {&PartyStats::ActiveQuomp0, "ActiveQuomp0"},
    {&PartyStats::ActiveQuomp1, "ActiveQuomp1"},
    {&PartyStats::ActiveQuomp2, "ActiveQuomp2"},
};

constexpr std::int32_t everybodyOut = 451; // an attack
constexpr std::int32_t cartFront = 2, cartBack = 3; // companions

}

std::optional<QuompType> QuompWagonHandler::TypeFromName(std::string_view name)
{
    const Kind* const found = std::ranges::find(kinds, name, &Kind::name);
    if (found != std::end(kinds))
        return found->type;
    return name == "None" ? std::optional(QuompType::None) : std::nullopt;
}

void QuompWagonHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    graphics.Clear();
    for (const Json& one : Data()["quomp_defs"_sym].Items())
        if (const auto type = TypeFromName(SafeRead::GetString(one, "type"_sym)).value_or(QuompType::None);
            type != QuompType::None)
            graphics[type] = SafeRead::Int(one, "graphic_id"_sym, 1);
}

void QuompWagonHandler::AddEffect()
{
    using H = QuompWagonHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::HeroMoved>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::SkinChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));

    const PartyStats& stats = StatHandlerInstanced();
    if (!std::ranges::all_of(places, [&stats](const Place& place) { return stats.*place.quomp != 0; }))
        return ShakeTheBox();
    for (std::size_t i = 0; i < outside.size(); ++i) {
        const auto remembered = static_cast<QuompType>(stats.*places[i].quomp);
        outside[i] = graphics.Contains(remembered) ? remembered : QuompType::None;
    }
    ShowQuomps();
    OnActiveQuompsChanged()();
}

void QuompWagonHandler::RemoveEffect()
{
    for (std::int32_t i = 0; FormationCharacter* const figure = GetCompanion(i); ++i)
        RestoreCompanion(*figure);
}

bool QuompWagonHandler::IsQuompTypeActive(QuompType type) const
{
    return type != QuompType::None && std::ranges::find(outside, type) != outside.end();
}

bool QuompWagonHandler::IsQuompTypePrimary(QuompType type) const
{
    return type != QuompType::None && outside.front() == type;
}

QuompType QuompWagonHandler::Leader() const
{
    const Kind* const found = std::ranges::find_if(
        kinds, [this](const Kind& kind) { return hero->IsUpgradePurchased(kind.leaderUpgrade); });
    return found != std::end(kinds) ? found->type : QuompType::None;
}

void QuompWagonHandler::ShakeTheBox()
{
    std::vector<QuompType> inside;
    for (const auto& [type, graphic] : graphics)
        inside.push_back(type);
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    for (std::size_t i = 0; i < outside.size() && !inside.empty(); ++i) {
        auto chosen = inside.begin() + engine::Utils::GetRandom(0, static_cast<std::int32_t>(inside.size()));
        if (const auto leader = std::ranges::find(inside, Leader()); i == 0 && leader != inside.end())
            chosen = leader;
        outside[i] = *chosen;
        inside.erase(chosen);
        std::int32_t& remembered = stats.*places[i].quomp;
        if (const auto before = std::exchange(remembered, static_cast<std::int32_t>(outside[i])); before != remembered)
            stats.StatChanged(Symbol(places[i].stat));
    }
    ShowQuomps();
    OnActiveQuompsChanged()();
}

void QuompWagonHandler::ShowQuomps()
{
    for (std::size_t i = 0; i < outside.size(); ++i) {
        const Kind* const kind = std::ranges::find(kinds, outside[i], &Kind::type);
        if (kind == std::end(kinds))
            continue;
        const std::int32_t usual = graphics.Get(kind->type);
        if (i == 0)
            TakeForm(Symbol(kind->graphic), usual);
        else if (FormationCharacter* const figure = GetCompanion(static_cast<std::int32_t>(i) - 1))
            figure->SetHeroGraphicByID(GetPropertyValue(Symbol(kind->graphic), usual), true);
    }
    for (const auto& [index, name] : {std::pair(cartFront, "cart_front"_sym), std::pair(cartBack, "cart_back"_sym)}) {
        FormationCharacter* const cart = GetCompanion(index);
        const std::int32_t graphic = GetPropertyValue(name, 0);
        if (cart && graphic > 0)
            cart->SetHeroGraphicByID(graphic, cart->DefaultVisible);
    }
}

void QuompWagonHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        ShowQuomps();
    OnActiveQuompsChanged()();
}

// Waits a moment: the slot first gives all figures the graphics of the skin.
void QuompWagonHandler::SkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    PauseAttacks(AttacksPausedFlags::All);
    StartTimer(skinDelay, 1, Bind(this, [this] {
        ShowQuomps();
        ResumeAttacks();
    }));
}

void QuompWagonHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == everybodyOut)
        StatHandlerInstanced().CountForAccount("QuompsAllOut"_sym);
}

}
