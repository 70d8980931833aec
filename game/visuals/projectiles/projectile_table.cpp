#include "game/visuals/projectiles/projectile_table.h"

#include "game/visuals/projectiles/pd_generic_projectile.h"
#include "game/visuals/projectiles/simple_projectiles.h"
#include "game/visuals/projectiles/stationary_animation_explosion.h"

namespace game
{

namespace
{

template <class T>
Ref<Projectile> Make()
{
    return New<T>();
}

Ref<Projectile> Simple(const SimpleProjectileLook& look)
{
    return New<SimpleProjectile>(look);
}

}

const Dictionary<Symbol, ProjectileMaker>& ProjectileTable::All()
{
    // clang-format off
    static const Dictionary<Symbol, ProjectileMaker> rows = {
        {"arrow"_sym, [] { return Simple({.Graphic = 225, .BlurLine = true}); }},
        {"sailor_arrow"_sym, [] { return Simple({.Speed = 2533, .Graphic = 225, .BlurLine = true}); }},
        {"cannonball"_sym, [] { return Simple({.Graphic = 2643, .BlurLine = true}); }},
        {"bullet"_sym, [] { return Simple({.Speed = 3000, .Graphic = 2643, .BlurLine = true, .Height = 0.25f}); }},
        {"candlestick_wax"_sym, [] { return Simple({.Speed = 1700, .Graphic = 4623, .BlurLine = true}); }},
        {"skorrit_arrow"_sym, [] { return Simple({.Graphic = 3432, .BlurLine = true}); }},
        {"tolvek_dagger"_sym, [] { return Simple({.Speed = 3000, .Graphic = 6479, .BlurLine = true}); }},
        {"torvika_arrow"_sym, [] { return Simple({.Graphic = 5946, .BlurLine = true, .ImpactGraphic = 5244}); }},
        {"davrienne_arrow"_sym, Make<DavrienneArrow>},
        {"green_leaf_arrow"_sym, [] { return Simple({.Graphic = 7084, .BlurLine = true, .ImpactGraphic = 7085}); }},
        {"smokepowder_arrow"_sym, [] { return Simple({.Graphic = 7087, .BlurLine = true, .ImpactGraphic = 7088}); }},
        {"knife"_sym, [] { return Simple({.Graphic = 1034, .BlurLine = true, .Trail = false, .ImpactGraphic = 755}); }},
        {"flurry"_sym, [] { return Simple({.Graphic = 756, .BlurLine = true, .Trail = false, .ImpactGraphic = 755}); }},
        {"necrotic_bolt"_sym, [] { return Simple({.Graphic = 4702, .BlurLine = true, .Trail = false, .ImpactGraphic = 4701, .ImpactOffsetY = -60}); }},
        {"holy_weapon"_sym, Make<HolyWeapon>},
        {"ogre_bolt"_sym, [] { return Simple({.Speed = 1700, .Graphic = 2728, .BlurLine = true, .ScaleFrom = {1.2f, 1.2f}, .ScaleTo = {1.2f, 1.2f}}); }},
        {"porcupine_quill"_sym, [] { return Simple({.Graphic = 14916}); }},
        {"dissonant_whisper"_sym, [] { return Simple({.Speed = 5000, .Trail = false, .ImpactGraphic = 4779, .ImpactOffsetY = -60}); }},
        {"empty"_sym, [] { return Simple({.Speed = 5000, .Trail = false}); }},
        {"raygun_laser"_sym, [] { return Simple({.Speed = 2000, .Graphic = 16189, .Trail = false, .ScaleFrom = {-1, -1}, .ScaleTo = {-1, -1}}); }},
        {"mind_blast"_sym, Make<MindBlast>},
        {"spear"_sym, [] { return Simple({.Speed = 1700, .GraphicName = "Projectile_BullySpear"}); }},
        {"goblin_spear"_sym, [] { return Simple({.Speed = 1700, .Graphic = 6722}); }},
        {"mekori_goblin_spear"_sym, [] { return Simple({.Speed = 1700, .GraphicName = "MekoriGoblinSpearThrower_Spear"}); }},
        {"hellish_chains"_sym, [] { return Simple({.Speed = 1600, .Graphic = 10994, .ImpactGraphic = 10993, .ScaleFrom = {0.5f, 0.5f}}); }},
        {"web"_sym, [] { return Simple({.Speed = 1600, .GraphicName = "HugeQueenSpiderWeb_WebSpit", .ScaleFrom = {-0.5f, 0.5f}, .ScaleTo = {-1, 1}}); }},
        {"spit"_sym, [] { return Simple({.Speed = 1200, .GraphicName = "Effect_CurseSpit", .ImpactGraphicName = "Effect_OozeHit1", .ImpactOffsetY = -60, .ScaleFrom = {-1, 1}, .ScaleTo = {-2, 2}}); }},
        {"chill_touch"_sym, [] { return Simple({.Graphic = 14400, .ScaleFrom = {-1, 1}, .ScaleTo = {-1, 1}}); }},
        {"mhorvolax_slime"_sym, [] { return Simple({.Graphic = 14399, .ImpactGraphic = 14397, .ImpactOffsetY = -50}); }},
        {"generic"_sym, Make<GenericProjectile>},
        {"return_projectile"_sym, Make<ReturnProjectile>},
        {"pd_generic_projectile"_sym, Make<PD_GenericProjectile>},
        {"stationary_animation"_sym, Make<StationaryAnimation>},
        {"solvessa_lightning_bolt"_sym, Make<SolvessaLightningBolt>},
        {"wand_of_wonder_coins"_sym, Make<WandOfWonderCoins>},
    };
    // clang-format on
    return rows;
}

ProjectileMaker ProjectileTable::Find(Symbol name)
{
    return All().Get(name);
}

}
