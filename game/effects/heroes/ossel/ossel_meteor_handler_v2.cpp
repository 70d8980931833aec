/*
 * Keeps up to six meteors circling above the hero and hurls one at a monster after each of his
 * base attacks. A cast starts a timer that adds them one by one; Update gives each entry a graphic
 * and moves it. The list holds the number of meteors even where nothing is drawn, so an entry may
 * be empty and shooting works without graphics.
 */
#include "game/effects/heroes/ossel/ossel_meteor_handler_v2.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t mostMeteors = 6, meteorAttack = 595;
constexpr float height = 180;

}

void OsselMeteorHandlerV2::AddEffect()
{
    using H = OsselMeteorHandlerV2;
    listen(campaignEvents->OsselMinuteMeteorCast, Bind<&H::Summon>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->HeroSkinChanged, Bind<&H::HeroSkinChanged>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

// Hide goes first: it takes the graphics off the layer, which clearing the list wouldn't do.
void OsselMeteorHandlerV2::RemoveEffect()
{
    Hide();
    meteors.clear();
}

void OsselMeteorHandlerV2::Summon()
{
    // Fills up to the limit: with 2 left, 4 more come. A cast during the summoning counts those
    // already there, so the limit still holds.
    coming = mostMeteors - static_cast<std::int32_t>(meteors.size());
    if (coming > 0)
        StartTimer(summoning, 0.2f, Bind<&OsselMeteorHandlerV2::AddMeteor>(this), engine::Repeat::Loop);
}

void OsselMeteorHandlerV2::AddMeteor()
{
    // Just an empty entry; the next Update makes its graphic if there is a figure to circle.
    meteors.emplace_back();
    if (--coming == 0)
        summoning.Stop();
}

void OsselMeteorHandlerV2::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && attack.IsBaseAttack() && !meteors.empty())
        Shoot();
}

// Needs at least one meteor, which HeroAttackEnded checks. Each early return comes before the
// meteor is removed, so it isn't spent without a target.
void OsselMeteorHandlerV2::Shoot()
{
    AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(meteorAttack);
    if (!attack || !attack->AnimationInfo() || !Character() || !CharacterLayer())
        return;
    const MonsterList found = controller->GetArea().GetMonstersForTarget(
        attack->Target, MonsterDamageCategory::Other, hero->Slot()->SlotBasePosition().x, 1);
    if (found.empty())
        return;
    const Ref<MonsterTarget> target = &found.front()->TargetReference();
    const Quad damage = hero->AttackDamage(*attack);
    // Tells the target about damage on its way. The hit takes this back before it deals the
    // damage, so the same damage isn't counted twice.
    const Ref<QueuedDamageToken> announced
        = target->QueueDamage(damage, 1, New<CharacterTarget>(*Character()), 5, nullptr);
    const auto hit = [damage, announced, source = Ref<IEffectSource>(EffectSource())](
                         Target& struck, float, Projectile& shot, bool, ProjectileDamageType type) {
        if (type != ProjectileDamageType::Real)
            return;
        struck.UnqueueDamage(announced);
        struck.Damage(damage, 1, source, &shot, true);
    };
    // Must be worked out before the meteor is removed, since Place depends on the size of the
    // list.
    const Vector2 from = Character()->Position() + Place(meteors.size() - 1) - Vector2{0, height};
    // Empty if no graphic was made for it yet.
    if (const Ref<engine::Drawable> hurled = meteors.back())
        hurled->RemoveFromParent();
    meteors.pop_back();
    ProjectileManager::Instance().FireProjectile(*controller,
        SafeRead::GetSymbol(attack->AnimationInfo()->AllData, "projectile"_sym, "minute_meteor"_sym),
        {std::trunc(from.x), std::trunc(from.y)}, *CharacterLayer(), *target,
        {.Source = EffectSource(), .DamageCallback = Bind(target, hit)});
}

// --- Flight

Vector2 OsselMeteorHandlerV2::Place(std::size_t index) const
{
    // Spreads the meteors evenly over a flat ellipse, counted back from the last, which sits at
    // the angle orbiting itself. Of 4, index 1 has 2 behind it and is half a turn away. The index
    // must be below the size, as the subtraction is unsigned.
    constexpr Vector2 radius{45, 30};
    const auto before = static_cast<float>(meteors.size() - 1 - index), count = static_cast<float>(meteors.size());
    const float angle = orbiting + 2 * std::numbers::pi_v<float> * before / count;
    return {radius.x * std::sin(angle), radius.y * std::cos(angle)};
}

void OsselMeteorHandlerV2::Update(float elapsed)
{
    FormationCharacter* const figure = Character();
    orbiting = meteors.empty() ? 0 : orbiting + elapsed;
    // The entries stay, so the meteors get new graphics as soon as a figure is there again.
    if (!figure || gameInstance->IsHeadless())
        return Hide();
    for (std::size_t i = 0; i < meteors.size(); ++i) {
        if (!meteors[i])
            meteors[i] = MakeMeteor();
        const Vector2 ground = figure->Position() + Place(i);
        meteors[i]->SetXYUnrounded(ground.x, ground.y - height);
        // Depth follows the point on the ground, not the raised one, so a meteor passes before and
        // behind the figure.
        meteors[i]->SetZ(ground.y);
    }
}

// --- Appearance

Ref<engine::Drawable> OsselMeteorHandlerV2::MakeMeteor() const
{
    const auto load = [](engine::Drawable& node, std::int32_t id, std::string_view usual) {
        if (id > 0)
            node.LoadFromGraphicID(id);
        else
            node.LoadFromGraphicName(usual);
    };
    const auto meteor = New<engine::Drawable>();
    meteor->SetMouseEnabled(false);
    CharacterLayer()->addChild(meteor);
    load(*meteor, GetPropertyValue("meteor_summon"_sym, 0), "Effect_OsselsMinuteMeteorSummon");
    const auto appear = [load, node = meteor.Get(), id = GetPropertyValue("meteor_graphic_id"_sym, 0)] {
        load(*node, id, "Effect_OsselsMinuteMeteor");
        node->SetStopAtEnd(false);
        node->gotoAndPlay(0);
    };
    // Once the summoning has played, the same node loads the lasting graphic, which repeats. The
    // callback is bound to the meteor because it uses a bare pointer to it.
    engine::PlayWithCallback::Play(*meteor, 0, Bind(meteor, appear));
    return meteor;
}

void OsselMeteorHandlerV2::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    // The next Update makes them again and so reads the graphic properties anew.
    if (&changed == hero)
        Hide();
}

// Removes the graphics but keeps the entries, so the number of meteors doesn't change. Running it
// each frame does no harm, as emptied entries are skipped.
void OsselMeteorHandlerV2::Hide()
{
    for (Ref<engine::Drawable>& meteor : meteors)
        if (const Ref<engine::Drawable> shown = std::exchange(meteor, nullptr))
            shown->RemoveFromParent();
}

}
