/*
 * Projectiles that differ in look more than in behaviour: a look struct or the shot's details give
 * their graphic, speed, trail and impact, and Projectile does the flying. The constructor's values
 * belong to the object, SetDetails reads the details before each flight, and Go then applies what
 * must win over them. As projectiles are pooled, whatever one flight changes has to be set again
 * for the next.
 */
#include "game/visuals/projectiles/simple_projectiles.h"

#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

// The name must be one that the graphic factory has a definition for.
std::int32_t GraphicByName(std::string_view name)
{
    return engine::GraphicFactory::Instance().GetGraphicDefByName(name)->ID;
}

}

SimpleProjectile::SimpleProjectile(const SimpleProjectileLook& look) : look(look)
{
    speed = look.Speed;
    hasBlurLine = look.BlurLine;
    hasTrail = look.Trail;
    // Each flight begins with it; a hero's skin may replace it.
    defaultProjectileID = look.GraphicName.empty() ? look.Graphic : GraphicByName(look.GraphicName);
    SetImpact();
}

void SimpleProjectile::SetImpact()
{
    // 0 means that the look gives no offset, and leaves impactOffset alone.
    if (look.ImpactOffsetY != 0)
        impactOffset.y = look.ImpactOffsetY;
    if (!look.ImpactGraphicName.empty())
        SetImpactGraphicName(look.ImpactGraphicName);
    else if (look.ImpactGraphic != -1)
        SetImpactGraphicID(look.ImpactGraphic);
}

void SimpleProjectile::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    // SetDetails has run by now and may have put in another impact.
    if (look.KeepsImpact)
        SetImpact();
    SetScaleY(look.Height);
    ScaleGraphic(0); // it is drawn before the first move
}

void SimpleProjectile::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    ScaleGraphic(val);
}

void SimpleProjectile::ScaleGraphic(float val)
{
    if (!projectileGraphic)
        return;
    // For "web", x goes from −0.5 to −1, so halfway it is −0.75: mirrored and still growing.
    const Vector2 scale = look.ScaleFrom + (look.ScaleTo - look.ScaleFrom) * val;
    projectileGraphic->SetScaleX(scale.x);
    projectileGraphic->SetScaleY(scale.y);
}

HolyWeapon::HolyWeapon() : SimpleProjectile({.Graphic = 1984, .Trail = false, .ImpactGraphic = 755}) { }

void HolyWeapon::SetDetails(const Json& data)
{
    SimpleProjectile::SetDetails(data);
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, 1984));
}

DavrienneArrow::DavrienneArrow() : SimpleProjectile({.Graphic = 2878, .BlurLine = true, .ImpactOffsetY = -50}) { }

void DavrienneArrow::SetDetails(const Json& data)
{
    SimpleProjectile::SetDetails(data);
    if (GetSkinProperties().Has("long_shot_graphic_id"_sym))
        SetGraphicID(SafeRead::Int(GetSkinProperties(), "long_shot_graphic_id"_sym));
    // After the base's SetDetails, so that no impact graphic from the details remains.
    SetImpactGraphicID({});
}

MindBlast::MindBlast() : SimpleProjectile({.Speed = 0, .Graphic = 7866, .Trail = false}) { }

void MindBlast::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    SimpleProjectile::Go(party, aim, parent, std::move(done));
    // UpdateMove does nothing in this class, so the timer brings the hit.
    blastTimer.Start(1, Bind(this, [this] { Impact(); }));
}

void MindBlast::Finished()
{
    // The object is used again, and a timer left running would strike during its next flight.
    blastTimer.Stop();
    SimpleProjectile::Finished();
}

void GenericProjectile::SetDetails(const Json& data)
{
    // Set first, as it governs how the base treats what the details lack.
    keepsNoLook = true;
    Projectile::SetDetails(data);
    // The skin's graphic counts only if the details name one too.
    SetGraphicID(data.Has("projectile_graphic_id"_sym) ? SafeRead::Int(GetSkinProperties(), "projectile_graphic_id"_sym,
                                                             SafeRead::Int(data, "projectile_graphic_id"_sym))
                                                       : -1);
    speed = static_cast<float>(SafeRead::Int(data, "projectile_speed"_sym, 1200));
    hasBlurLine = SafeRead::Bool(data, "extend_line"_sym);
    hasTrail = SafeRead::Bool(data, "has_trail"_sym);
}

void ReturnProjectile::SetDetails(const Json& data)
{
    // The base's SetDetails isn't called, so the details have to be stored here.
    details = data;
    SetGraphicID(data.Has("projectile_graphic_id"_sym) ? SafeRead::Int(data, "projectile_graphic_id"_sym)
                                                       : GraphicByName("Effect_FireBolt_Projectile"));
    speed = static_cast<float>(SafeRead::Int(data, "projectile_speed"_sym, 1200));
}

}
