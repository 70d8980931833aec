/*
 * Maps the name that an attack uses to a function that makes a new projectile of the right class
 * and look. Some rows point to a class that needs no arguments; others pass a look to a class
 * which several names share, so that a new arrow or ray takes one row and no new class. The table
 * holds plain function pointers and no projectiles. ProjectileManager looks a name up when it is
 * first fired, keeps the maker in the pool for that name and takes its projectiles from there.
 * Nothing here changes after the table has been built.
 */
#include "game/visuals/projectiles/projectile_table.h"

#include "game/visuals/projectiles/beam_projectiles.h"
#include "game/visuals/projectiles/chain_lightning.h"
#include "game/visuals/projectiles/chromatic_orbs.h"
#include "game/visuals/projectiles/cloud_wave_gleam.h"
#include "game/visuals/projectiles/curved_missiles.h"
#include "game/visuals/projectiles/eldritch_blasts.h"
#include "game/visuals/projectiles/eldritch_tendril.h"
#include "game/visuals/projectiles/feathers_debris.h"
#include "game/visuals/projectiles/fire_bolts_meteors.h"
#include "game/visuals/projectiles/fire_breath_fire.h"
#include "game/visuals/projectiles/generic_ray.h"
#include "game/visuals/projectiles/hero_daggers_dash.h"
#include "game/visuals/projectiles/impact_effect_projectiles.h"
#include "game/visuals/projectiles/lingering_bolts.h"
#include "game/visuals/projectiles/looping_ultimate_five.h"
#include "game/visuals/projectiles/monster_rays.h"
#include "game/visuals/projectiles/particle_breaths.h"
#include "game/visuals/projectiles/pd_generic_projectile.h"
#include "game/visuals/projectiles/prismatic_spray.h"
#include "game/visuals/projectiles/simple_projectiles.h"
#include "game/visuals/projectiles/song_of_pain.h"
#include "game/visuals/projectiles/stationary_animation_explosion.h"
#include "game/visuals/projectiles/storms.h"
#include "game/visuals/projectiles/sun_beam.h"
#include "game/visuals/projectiles/target_effect_projectiles.h"
#include "game/visuals/projectiles/the_damned.h"
#include "game/visuals/projectiles/throw_hook.h"
#include "game/visuals/projectiles/thrown_objects.h"
#include "game/visuals/projectiles/wall_of_stone.h"
#include "game/visuals/projectiles/walls.h"
#include "game/visuals/projectiles/wandering_missiles.h"
#include "game/visuals/projectiles/whips_vine_whip.h"
#include "game/visuals/projectiles/wisprel_walker_light_beam.h"

namespace game
{

namespace
{

// Shared by "dazer_ray" and "paralyzer_ray": red 255, green 235, blue 4. Their functions read it
// when they make a ray, not when the table is built. Because it has static storage, the lambdas
// can use it without a capture; with a capture they would no longer convert to a ProjectileMaker.
const Color yellow = Color::FromHex(0xffeb04);

// The maker for a class that sets itself up in its default constructor. Each T gives a separate
// function, so a row can hold it as a plain pointer with no lambda around it. It returns a Ref to
// the base class and not to T because function pointer types have to match exactly: a function
// that returns a Ref to Fireball would not convert to ProjectileMaker. A class whose constructor
// requires arguments can't be used here and needs a lambda in its row.
template <class T>
Ref<Projectile> Make()
{
    // A new object for each call. Using it again after a flight is the business of the manager's
    // pool, not of the maker.
    return New<T>();
}

// For rows that differ only in the fields of SimpleProjectileLook. A row writes just what departs
// from the defaults: "arrow" gives a graphic and a blur line, so it flies at 2200 with a trail,
// while "sailor_arrow" has the same graphic at 2533. Designated initializers have to follow the
// order in which the struct declares its fields. The graphic names are string views that the
// projectile keeps, so the text must outlive it, as the literals in the rows do.
Ref<Projectile> Simple(const SimpleProjectileLook& look)
{
    // The projectile copies the look into a member, so the temporary that the row builds may end
    // with this call.
    return New<SimpleProjectile>(look);
}

// Rows give the graphic either by id, as "centipede" does with 5473, or by name, as "caltrop"
// does. Only "wasp_bag" sets a speed, 1250; the others take the default of LobbedLook, so a change
// of that default alters their flight too.
Ref<Projectile> Lobbed(const LobbedLook& look)
{
    return New<LobbedObject>(look);
}

// The graphic and the impact go by name here, the flame by id. "hellish_rebuke" and
// "infernal_aspect" also pass two skin keys each and a speed of 1700, while "green_fireball"
// passes neither and leaves them at the look's defaults.
Ref<Projectile> Swelling(const SwellingBoltLook& look)
{
    return New<SwellingBolt>(look);
}

// Segments takes a list, and its length is up to the row: "witch_bolt" names three graphics and
// one for the hit, "lightning_launcher" names a single segment and no hit. Code that uses the look
// can't count on three being named.
Ref<Projectile> Lightning(const LightningLook& look)
{
    return New<LightningBolt>(look);
}

// The damage frame goes with the graphic: 2 for "psychic_damage", 22 for "witch_slap".
// "needle_blight" and "vine_blight" leave it at the look's default and set a fade time of 2
// instead. Whoever gives a row another graphic has to check its frame and offset as well.
Ref<Projectile> OnTarget(const TargetEffectLook& look)
{
    return New<TargetEffectProjectile>(look);
}

// One segment graphic can serve several rows: "ray_white" and "ray_black" both use
// Effect_RayWhite, and the latter tints it with {0, 0, 0, 1}, which is black at full alpha, and
// gives its sparks the same colour. "ray_of_sickness" is of this class too but comes from Make, so
// it has what the default constructor sets.
Ref<Projectile> Ray(const MonsterRayLook& look)
{
    return New<MonsterRay>(look);
}

}

// The rows are built in the first call, once even if several threads arrive together, and stay
// until the program ends, so the reference may be kept. A lambda without captures converts to a
// ProjectileMaker only if it returns exactly a Ref to Projectile. The helpers above do so; the
// rows that call New themselves, for Clap, AcidArrow and Whip, wrap the result for that reason.
// "empty" must stay in the table, since the manager falls back on it for unknown names.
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
        {"hellish_chains"_sym, [] { return Simple({.Speed = 1600, .Graphic = 10994, .ImpactGraphic = 10993, .KeepsImpact = true, .ScaleFrom = {0.5f, 0.5f}}); }},
        {"web"_sym, [] { return Simple({.Speed = 1600, .GraphicName = "HugeQueenSpiderWeb_WebSpit", .ScaleFrom = {-0.5f, 0.5f}, .ScaleTo = {-1, 1}}); }},
        {"spit"_sym, [] { return Simple({.Speed = 1200, .GraphicName = "Effect_CurseSpit", .ImpactGraphicName = "Effect_OozeHit1", .ImpactOffsetY = -60, .KeepsImpact = true, .ScaleFrom = {-1, 1}, .ScaleTo = {-2, 2}}); }},
        {"chill_touch"_sym, [] { return Simple({.Speed = 1200, .Graphic = 14400, .ScaleFrom = {-1, 1}, .ScaleTo = {-1, 1}}); }},
        {"mhorvolax_slime"_sym, [] { return Simple({.Speed = 1200, .Graphic = 14399, .ImpactGraphic = 14397, .ImpactOffsetY = -50, .KeepsImpact = true}); }},
        {"fireball"_sym, Make<Fireball>},
        {"green_fireball"_sym, [] { return Swelling({.Graphic = "Effect_GreenFireball_projectile", .Impact = "Effect_GreenFireballHit", .Flame = 2655}); }},
        {"firebolt"_sym, Make<Firebolt>},
        {"hellish_rebuke"_sym, [] { return Swelling({.Graphic = "Effect_KesperahHellishRebukeParticle", .Impact = "Effect_KesperahHellishRebukeHit", .Speed = 1700, .SkinGraphic = "rebuke_particle_graphic_id"_sym, .SkinImpact = "rebuke_hit_graphic_id"_sym}); }},
        {"infernal_aspect"_sym, [] { return Swelling({.Graphic = "Effect_KesperahInfernalAspectParticle", .Impact = "Effect_KesperahInfernalAspectHit", .Speed = 1700, .SkinGraphic = "infernal_particle_graphic_id"_sym, .SkinImpact = "infernal_hit_graphic_id"_sym}); }},
        {"guiding_bolt"_sym, [] { return OnTarget({.Graphic = 438, .DamageFrame = 6, .Offset = {0, -130}, .Ahead = true, .Skinned = true, .ShowsImpact = false}); }},
        {"sacred_flame"_sym, Make<SacredFlame>},
        {"tekvar_lightning_bolt"_sym, Make<TekvarLightningBolt>},
        {"minute_meteor"_sym, Make<MinuteMeteor>},
        {"kruv_meteor"_sym, Make<KruvMeteor>},
        {"kruv_meteor_swarm"_sym, Make<KruvMeteorSwarm>},
        {"drunken_magic_missile"_sym, Make<DrunkenMagicMissile>},
        {"monster_life_drain"_sym, Make<MonsterLifeDrain>},
        {"magic_missile"_sym, Make<MagicMissile>},
        {"rainbow_missile"_sym, Make<RainbowMissile>},
        {"frostbite"_sym, Make<Frostbite>},
        {"scorching_ray"_sym, Make<ScorchingRay>},
        {"scorching_ray_vyndra"_sym, Make<ScorchingRayVyndra>},
        {"eldritch_tendril"_sym, Make<EldritchTendril>},
        {"witch_bolt"_sym, [] { return Lightning({.Segments = {"Effect_WitchBolt_Segment1", "Effect_WitchBolt_Segment2", "Effect_WitchBolt_Segment3"}, .Hit = "Effect_WitchBolt_Hit"}); }},
        {"chain_lightning"_sym, Make<ChainLightning>},
        {"lightning_launcher"_sym, [] { return Lightning({.Segments = {"Effect_FezzorkLightningLauncher"}, .MinSegment = 10, .Trail = true}); }},
        {"shocking_grasp"_sym, Make<ShockingGrasp>},
        {"thunderclap"_sym, [] { return Ref<Projectile>(New<Clap>(ClapLook{.Shoot = "Effect_ThunderClap", .Hit = "Effect_ThunderClap_Hit", .HitOffset = Vector2{90, -80}})); }},
        {"acid_arrow"_sym, [] { return Ref<Projectile>(New<AcidArrow>("Effect_OsselsAcidArrow_Hit")); }},
        {"acid_arrow_simple"_sym, Make<AcidArrow>},
        {"circle_of_death"_sym, Make<CircleOfDeath>},
        {"impale"_sym, Make<Impale>},
        {"skull_carved_arrow"_sym, Make<SkullCarvedArrow>},
        {"torskald_hammer"_sym, Make<TorskaldHammer>},
        {"vorzak_chill_touch"_sym, Make<VorzakChillTouch>},
        {"blight"_sym, Make<Blight>},
        {"dobrek_unchained"_sym, Make<DobrekUnchained>},
        {"dakkel_dagger"_sym, Make<DakkelDagger>},
        {"vassilora_dagger"_sym, Make<VassiloraDagger>},
        {"shirvain_arrow"_sym, Make<ShirvainArrow>},
        {"vessik_ult"_sym, Make<VessikUlt>},
        {"zhavarr_special"_sym, Make<ZhavarrSpecial>},
        {"monster_chromatic_orb"_sym, Make<MonsterChromaticOrbs>},
        {"random_chromatic_orb"_sym, Make<RandomChromaticOrbs>},
        {"generic"_sym, Make<GenericProjectile>},
        {"return_projectile"_sym, Make<ReturnProjectile>},
        {"pd_generic_projectile"_sym, Make<PD_GenericProjectile>},
        {"stationary_animation"_sym, Make<StationaryAnimation>},
        {"solvessa_lightning_bolt"_sym, Make<SolvessaLightningBolt>},
        {"wand_of_wonder_coins"_sym, Make<WandOfWonderCoins>},
        {"cloud_kill"_sym, Make<Cloudkill>},
        {"control_water"_sym, Make<ControlWater>},
        {"blinding_gleam"_sym, Make<BlindingGleam>},
        {"caltrop"_sym, [] { return Lobbed({.GraphicName = "Projectile_Caltrop", .Trail = false}); }},
        {"centipede"_sym, [] { return Lobbed({.Graphic = 5473}); }},
        {"monkey_skull"_sym, [] { return Lobbed({.GraphicName = "Effect_MonkeySkull", .Trail = false}); }},
        {"thrown_gear"_sym, [] { return Lobbed({.Graphic = 5646}); }},
        {"wasp_bag"_sym, [] { return Lobbed({.Graphic = 5476, .Speed = 1250, .Trail = false, .OfAnySize = false}); }},
        {"squirrel"_sym, Make<Squirrel>},
        {"urchin_thing"_sym, Make<UrchinThing>},
        {"breaking_boulder"_sym, Make<BreakingBoulder>},
        {"flaming_mudball"_sym, Make<FlamingMudball>},
        {"demon_grinder_ball"_sym, Make<DemonGrinderBall>},
        {"walking_statue_boulder"_sym, Make<WalkingStatueBoulder>},
        {"charm"_sym, [] { return OnTarget({.Graphic = 6703, .DamageFrame = 5, .Offset = {0, -60}, .Follows = true}); }},
        {"needle_blight"_sym, [] { return OnTarget({.Graphic = 4155, .FadeTime = 2}); }},
        {"psychic_damage"_sym, [] { return OnTarget({.Graphic = 4271, .DamageFrame = 2, .Offset = {0, -60}, .Scale = 1.7f, .FadeTime = 0.5f}); }},
        {"vine_blight"_sym, [] { return OnTarget({.Graphic = 4156, .FadeTime = 2}); }},
        {"witch_slap"_sym, [] { return OnTarget({.Graphic = 4351, .DamageFrame = 22, .Offset = {-30, -60}, .Follows = true}); }},
        {"song_of_pain"_sym, Make<SongOfPain>},
        {"feather_flurry"_sym, Make<FeatherFlurry>},
        {"falling_feathers"_sym, Make<FallingFeathers>},
        {"falling_debris"_sym, Make<FallingDebris>},
        {"wall"_sym, Make<Wall>},
        {"disintergrating_wall"_sym, Make<DisintergratingWall>},
        {"wall_of_stone"_sym, Make<WallOfStone>},
        {"wall_of_stone_skeletons"_sym, Make<WallOfStoneSkeletons>},
        {"ozrath_the_damned"_sym, Make<OzrathTheDamned>},
        {"fire_breath_simple"_sym, Make<FireBreathSimple>},
        {"skrevorm_poison_breath"_sym, Make<SkrevormPoisonBreath>},
        {"cold_breath_simple"_sym, Make<ColdBreathSimple>},
        {"flame_strike"_sym, Make<FlameStrike>},
        {"sky_fireball"_sym, Make<SkyFireball>},
        {"ice_storm"_sym, Make<IceStorm>},
        {"raiding_party"_sym, Make<RaidingParty>},
        {"beam"_sym, Make<Beam>},
        {"moving_beam"_sym, Make<MovingBeam>},
        {"light_beam"_sym, Make<LightBeam>},
        {"generic_ray"_sym, Make<GenericRay>},
        {"eldritch_blast"_sym, Make<EldritchBlast>},
        {"lindrow_eldritch_blast"_sym, Make<LindrowEldritchBlast>},
        {"sun_beam"_sym, Make<SunBeam>},
        {"prismatic_spray"_sym, Make<PrismaticSpray>},
        {"fire_breath"_sym, Make<FireBreath>},
        {"basimel_fire_fingers"_sym, Make<BasimelFireFingers>},
        {"scarf_whip"_sym, [] { return Ref<Projectile>(New<Whip>(WhipLook{.Graphic = "Projectile_Tobbelmurro_Scarf", .Width = 70, .Time = 0.32f})); }},
        {"tongue_whip"_sym, [] { return Ref<Projectile>(New<Whip>(WhipLook{.Graphic = "GiantToad_Tongue1", .Width = 90, .Time = 0.31f, .Bend = 30, .Inverted = true})); }},
        {"vine_whip"_sym, Make<VineWhip>},
        {"grappling_fist"_sym, Make<FezzorkGrapplingFist>},
        {"throw_hook"_sym, Make<ThrowHook>},
        {"wisprel_walker_light_beam"_sym, Make<WisprelWalkerLightBeam>},
        {"ray_of_sickness"_sym, Make<MonsterRay>},
        {"dazer_ray"_sym, [] { return Ray({.Segment = "Effect_Gazer_DazeBeam", .HitGraphic = "Effect_Gazer_DazeBeam_Hit", .Sparks = yellow, .DistanceAdjustment = -8}); }},
        {"frost_ray"_sym, [] { return Ray({.Segment = "Effect_Gazer_FrostBeam", .HitGraphic = "Effect_Gazer_FrostBeam_Hit", .Sparks = {0, 0, 1, 1}}); }},
        {"enervation_ray"_sym, [] { return Ray({.Segment = "Effect_RayGreen", .Sparks = {0, 1, 0, 1}}); }},
        {"paralyzer_ray"_sym, [] { return Ray({.Segment = "Effect_RayYellow", .Sparks = yellow}); }},
        {"ray_black"_sym, [] { return Ray({.Segment = "Effect_RayWhite", .Sparks = {0, 0, 0, 1}, .Tint = {0, 0, 0, 1}}); }},
        {"ray_red"_sym, [] { return Ray({.Segment = "Effect_RayRed", .Sparks = {1, 0, 0, 1}}); }},
        {"ray_white"_sym, [] { return Ray({.Segment = "Effect_RayWhite", .Sparks = Color::White}); }},
    };
    // clang-format on
    return rows;
}

// The result is null for a name without a row and has to be tested before it is called. The
// manager does this, and then asks for "empty" in its place. It keeps the maker it got, so it
// comes here for a name's first shot and not for the later ones.
ProjectileMaker ProjectileTable::Find(Symbol name)
{
    return All().Get(name);
}

}
