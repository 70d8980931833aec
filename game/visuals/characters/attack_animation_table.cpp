/*
 * Chooses the class that animates an attack from the attack's data and hands back a maker for it,
 * without making the animation itself. Find splits by type: ULTIMATE and MELEE are looked up by
 * names in three dictionaries, and every other type goes through the switch in OfType. A melee
 * attack that names neither kind of special animation jumps. PlaysOwnSequences answers a yes-or-no
 * question about the same data and repeats part of Find's melee choice, so the two have to change
 * together. Apart from the dictionaries, which are filled once and then only read, nothing is kept
 * between calls.
 */
#include "game/visuals/characters/attack_animation_table.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/heroes/backstab_attack.h"
#include "game/visuals/characters/heroes/basimel_ultimate.h"
#include "game/visuals/characters/heroes/bazzoon_ultimate_fireworks.h"
#include "game/visuals/characters/heroes/bazzoon_ultimate_snow.h"
#include "game/visuals/characters/heroes/bazzoon_ultimate_tornado.h"
#include "game/visuals/characters/heroes/belizzra_ultimate.h"
#include "game/visuals/characters/heroes/belvan_ultimate.h"
#include "game/visuals/characters/heroes/brathe_ultimate.h"
#include "game/visuals/characters/heroes/dasku_ultimate.h"
#include "game/visuals/characters/heroes/devrinna_ultimate.h"
#include "game/visuals/characters/heroes/dorithe_ultimate.h"
#include "game/visuals/characters/heroes/drevaskel_base.h"
#include "game/visuals/characters/heroes/drevaskel_ultimate.h"
#include "game/visuals/characters/heroes/drusemara_ultimate.h"
#include "game/visuals/characters/heroes/dulver_ultimate.h"
#include "game/visuals/characters/heroes/feswick_ultimate.h"
#include "game/visuals/characters/heroes/fezzork_ultimate.h"
#include "game/visuals/characters/heroes/fizzet_ultimate.h"
#include "game/visuals/characters/heroes/gaskol_base_melee.h"
#include "game/visuals/characters/heroes/gaskol_ultimate.h"
#include "game/visuals/characters/heroes/hazzleby_ultimate.h"
#include "game/visuals/characters/heroes/hobbelgrund_ultimate.h"
#include "game/visuals/characters/heroes/jump_attack.h"
#include "game/visuals/characters/heroes/kelvareth_base_attack.h"
#include "game/visuals/characters/heroes/kelvareth_ultimate.h"
#include "game/visuals/characters/heroes/kesperah_ultimate.h"
#include "game/visuals/characters/heroes/kessim_ultimate.h"
#include "game/visuals/characters/heroes/lindrow_ultimate.h"
#include "game/visuals/characters/heroes/lioma_ultimate.h"
#include "game/visuals/characters/heroes/malvisse_ultimate.h"
#include "game/visuals/characters/heroes/marveth_ultimate.h"
#include "game/visuals/characters/heroes/merovin_ultimate.h"
#include "game/visuals/characters/heroes/mirrick_ultimate.h"
#include "game/visuals/characters/heroes/multi_target_jump_attack.h"
#include "game/visuals/characters/heroes/murrabu_ultimate.h"
#include "game/visuals/characters/heroes/obrix_ultimate.h"
#include "game/visuals/characters/heroes/olvard_ultimate.h"
#include "game/visuals/characters/heroes/ombrel_ultimate.h"
#include "game/visuals/characters/heroes/ombrisca_ultimate.h"
#include "game/visuals/characters/heroes/ophri_ultimate.h"
#include "game/visuals/characters/heroes/oshvel_ultimate.h"
#include "game/visuals/characters/heroes/oskava_ultimate.h"
#include "game/visuals/characters/heroes/ossel_summon_meteors.h"
#include "game/visuals/characters/heroes/pazzu_ultimate.h"
#include "game/visuals/characters/heroes/pazzu_ultimate_v2.h"
#include "game/visuals/characters/heroes/pesk_base_attack.h"
#include "game/visuals/characters/heroes/pesk_ultimate.h"
#include "game/visuals/characters/heroes/pobbin_ultimate.h"
#include "game/visuals/characters/heroes/pobbin_ultimate_v2.h"
#include "game/visuals/characters/heroes/quarrom_ultimate.h"
#include "game/visuals/characters/heroes/quenira_ultimate.h"
#include "game/visuals/characters/heroes/quinnavel_base_attack.h"
#include "game/visuals/characters/heroes/quinnavel_ultimate.h"
#include "game/visuals/characters/heroes/quisselmar_ultimate.h"
#include "game/visuals/characters/heroes/quivan_ultimate.h"
#include "game/visuals/characters/heroes/quomps_ultimate.h"
#include "game/visuals/characters/heroes/quorance_ultimate.h"
#include "game/visuals/characters/heroes/ranged_attack.h"
#include "game/visuals/characters/heroes/rexa_ultimate.h"
#include "game/visuals/characters/heroes/rosmerina_ultimate.h"
#include "game/visuals/characters/heroes/roveth_ultimate.h"
#include "game/visuals/characters/heroes/ruskel_ultimate.h"
#include "game/visuals/characters/heroes/ruvvo_ultimate.h"
#include "game/visuals/characters/heroes/sabrael_ultimate.h"
#include "game/visuals/characters/heroes/semparra_ultimate_shield_guardian.h"
#include "game/visuals/characters/heroes/semparra_ultimate_urchin_pranks.h"
#include "game/visuals/characters/heroes/sevrith_ultimate.h"
#include "game/visuals/characters/heroes/sgt_vanter_ultimate.h"
#include "game/visuals/characters/heroes/shorvick_ultimate.h"
#include "game/visuals/characters/heroes/simple_teleport_attack.h"
#include "game/visuals/characters/heroes/skelv_ultimate.h"
#include "game/visuals/characters/heroes/skovval_ultimate.h"
#include "game/visuals/characters/heroes/sodrek_ultimate.h"
#include "game/visuals/characters/heroes/sylvath_ultimate.h"
#include "game/visuals/characters/heroes/tamsivale_ultimate.h"
#include "game/visuals/characters/heroes/tarvu_ultimate.h"
#include "game/visuals/characters/heroes/tazrani_ultimate_sacrifice.h"
#include "game/visuals/characters/heroes/tazrani_ultimate_summon.h"
#include "game/visuals/characters/heroes/tekvar_ultimate.h"
#include "game/visuals/characters/heroes/teshka_ultimate.h"
#include "game/visuals/characters/heroes/thessop_base.h"
#include "game/visuals/characters/heroes/thessop_ultimate.h"
#include "game/visuals/characters/heroes/thosk_ultimate.h"
#include "game/visuals/characters/heroes/thyvarn_ultimate.h"
#include "game/visuals/characters/heroes/tobrand_ultimate.h"
#include "game/visuals/characters/heroes/tolvek_base.h"
#include "game/visuals/characters/heroes/tolvek_ultimate.h"
#include "game/visuals/characters/heroes/torvika_ultimate.h"
#include "game/visuals/characters/heroes/tovra_base_attack.h"
#include "game/visuals/characters/heroes/trabaskin_ultimate.h"
#include "game/visuals/characters/heroes/tressal_base_attack.h"
#include "game/visuals/characters/heroes/tressal_ultimate.h"
#include "game/visuals/characters/heroes/trevask_ultimate.h"
#include "game/visuals/characters/heroes/tselvanyth_spawn.h"
#include "game/visuals/characters/heroes/tuppard_ultimate.h"
#include "game/visuals/characters/heroes/varrathon_ultimate.h"
#include "game/visuals/characters/heroes/vashkul_ultimate.h"
#include "game/visuals/characters/heroes/vassilora_ultimate.h"
#include "game/visuals/characters/heroes/velmira_ultimate.h"
#include "game/visuals/characters/heroes/velthorna_ultimate.h"
#include "game/visuals/characters/heroes/voddek_ultimate.h"
#include "game/visuals/characters/heroes/vorrissa_ultimate.h"
#include "game/visuals/characters/heroes/vorthane_slayer_base_attack.h"
#include "game/visuals/characters/heroes/vorthane_ultimate.h"
#include "game/visuals/characters/heroes/vorzak_ultimate.h"
#include "game/visuals/characters/heroes/voshkai_ultimate.h"
#include "game/visuals/characters/heroes/vosmari_ultimate.h"
#include "game/visuals/characters/heroes/vostrag_ultimate.h"
#include "game/visuals/characters/heroes/vyndra_ultimate.h"
#include "game/visuals/characters/heroes/weffel_ultimate.h"
#include "game/visuals/characters/heroes/wezzo_ultimate.h"
#include "game/visuals/characters/heroes/whirl_attack.h"
#include "game/visuals/characters/heroes/yembra_tigers.h"
#include "game/visuals/characters/heroes/ysvel_ultimate.h"
#include "game/visuals/characters/heroes/zelka_ultimate.h"
#include "game/visuals/characters/heroes/zelka_ultimate_v2.h"
#include "game/visuals/characters/heroes/zerevos_ultimate.h"
#include "game/visuals/characters/heroes/zhelvanna_ultimate.h"
#include "game/visuals/characters/heroes/zhessil_ultimate.h"
#include "game/visuals/characters/heroes/zhessil_war_magic_attack.h"
#include "game/visuals/characters/heroes/zolgrath_ultimate.h"
#include "game/visuals/characters/heroes/zulemi_base_attack.h"
#include "game/visuals/characters/heroes/zulemi_ultimate.h"
#include "game/visuals/characters/heroes/zwikka_ultimate.h"

namespace game
{

namespace
{

using Named = Dictionary<Symbol, AnimationMaker>;

// Attacks of a type of their own.
AnimationMaker OfType(AttackType type)
{
    // Find has already dealt with ULTIMATE and MELEE, so these cases need only the types that
    // settle the class by themselves, with no name from the data. Each case hands over the
    // function Make for its class, not the result of calling it: nothing is built until the caller
    // uses the maker. A new type needs a case here, or it ends in the default. Its place in the
    // enumeration matters as well, because PlaysOwnSequences compares types by order.
    switch (type) {
    case AttackType::RANGED:
        return Make<FormationCharacterAnimationRangedAttack>;
    case AttackType::YSVEL_ULT:
        return Make<FormationCharacterAnimationYsvelUltimate>;
    case AttackType::VELMIRA_ULT:
        return Make<FormationCharacterAnimationVelmiraUltimate>;
    case AttackType::OMBREL_ULT:
        return Make<FormationCharacterAnimationOmbrelUltimate>;
    case AttackType::PAZZU_ULT:
        return Make<FormationCharacterAnimationPazzuUltimate>;
    case AttackType::DORITHE_ULT:
        return Make<FormationCharacterAnimationDoritheUltimate>;
    case AttackType::FESWICK_ULT:
        return Make<FormationCharacterAnimationFeswickUltimate>;
    case AttackType::KESSIM_ULT:
        return Make<FormationCharacterAnimationKessimUltimate>;
    case AttackType::ROVETH_ULT:
        return Make<FormationCharacterAnimationRovethUltimate>;
    case AttackType::DASKU_ULT:
        return Make<FormationCharacterAnimationDaskuUltimate>;
    case AttackType::KESPERAH_ULT:
        return Make<FormationCharacterAnimationKesperahUltimate>;
    case AttackType::VOSTRAG_ULT:
        return Make<FormationCharacterAnimationVostragUltimate>;
    case AttackType::BELIZZRA_ULT:
        return Make<FormationCharacterAnimationBelizzraUltimate>;
    case AttackType::BRATHE_ULT:
        return Make<FormationCharacterAnimationBratheUltimate>;
    case AttackType::OSKAVA_ULT:
        return Make<FormationCharacterAnimationOskavaUltimate>;
    case AttackType::VOSMARI_ULT:
        return Make<FormationCharacterAnimationVosmariUltimate>;
    // Not all types here are ultimates. The base attacks with a type of their own, such as this
    // one, DREVASKEL_BASE and TOLVEK_BASE, are found by type alone, while those in
    // SpecialMeleeAttacks arrive as MELEE and need a name in their data. Moving an attack from one
    // way to the other means changing its data too.
    case AttackType::THESSOP_BASE:
        return Make<FormationCharacterAnimationThessopBase>;
    case AttackType::THESSOP_ULT:
        return Make<FormationCharacterAnimationThessopUltimate>;
    case AttackType::DREVASKEL_BASE:
        return Make<FormationCharacterAnimationDrevaskelBase>;
    case AttackType::DREVASKEL_ULT:
        return Make<FormationCharacterAnimationDrevaskelUltimate>;
    case AttackType::MARVETH_ULT:
        return Make<FormationCharacterAnimationMarvethUltimate>;
    case AttackType::ZWIKKA_ULT:
        return Make<FormationCharacterAnimationZwikkaUltimate>;
    case AttackType::HAZZLEBY_ULT:
        return Make<FormationCharacterAnimationHazzlebyUltimate>;
    case AttackType::TORVIKA_ULT:
        return Make<FormationCharacterAnimationTorvikaUltimate>;
    case AttackType::POBBIN_ULT:
        return Make<FormationCharacterAnimationPobbinUltimate>;
    // The second version has its own type and its own class. For Pazzu and Zelka it is different:
    // only their first version has a type, and the second is reached as ULTIMATE with the name
    // "pazzu_v2" or "zelka_v2".
    case AttackType::POBBIN_ULT_V2:
        return Make<FormationCharacterAnimationPobbinUltimateV2>;
    case AttackType::SABRAEL_ULT:
        return Make<FormationCharacterAnimationSabraelUltimate>;
    case AttackType::HOBBELGRUND_ULT:
        return Make<FormationCharacterAnimationHobbelgrundUltimate>;
    case AttackType::TOLVEK_BASE:
        return Make<FormationCharacterAnimationTolvekBase>;
    case AttackType::TOLVEK_ULT:
        return Make<FormationCharacterAnimationTolvekUltimate>;
    case AttackType::OBRIX_ULT:
        return Make<FormationCharacterAnimationObrixUltimate>;
    case AttackType::VODDEK_ULT:
        return Make<FormationCharacterAnimationVoddekUltimate>;
    case AttackType::SEVRITH_ULT:
        return Make<FormationCharacterAnimationSevrithUltimate>;
    case AttackType::QUISSELMAR_ULT:
        return Make<FormationCharacterAnimationQuisselmarUltimate>;
    // The type picks between two ultimates, so the choice lies in the data and is the same for
    // each call. SEMPARRA_ULT_SHIELD_GUARDIAN and SEMPARRA_ULT_URCHIN_PRANKS work the same way;
    // BAZZOON_ULT doesn't.
    case AttackType::TAZRANI_ULT_SUMMON:
        return Make<FormationCharacterAnimationTazraniUltimateSummon>;
    case AttackType::TAZRANI_ULT_SACRIFICE:
        return Make<FormationCharacterAnimationTazraniUltimateSacrifice>;
    case AttackType::OMBRISCA_ULT:
        return Make<FormationCharacterAnimationOmbriscaUltimate>;
    case AttackType::TARVU_ULT:
        return Make<FormationCharacterAnimationTarvuUltimate>;
    case AttackType::OSSEL_ULT_SUMMON:
        return Make<FormationCharacterAnimationOsselSummonMeteors>;
    // This class can be reached in two ways: by this type, and as ULTIMATE with the name "belvan".
    // A change to the class shows in both.
    case AttackType::BELVAN_ULT:
        return Make<FormationCharacterAnimationBelvanUltimate>;
    case AttackType::SYLVATH_ULT:
        return Make<FormationCharacterAnimationSylvathUltimate>;
    case AttackType::ZELKA_ULT:
        return Make<FormationCharacterAnimationZelkaUltimate>;
    case AttackType::LINDROW_ULT:
        return Make<FormationCharacterAnimationLindrowUltimate>;
    case AttackType::MIRRICK_ULT:
        return Make<FormationCharacterAnimationMirrickUltimate>;
    case AttackType::WEFFEL_ULT:
        return Make<FormationCharacterAnimationWeffelUltimate>;
    // Both types give the same class, and the maker doesn't carry which of them was asked for.
    // Code that has to treat them differently must look at the type in the attack's info.
    case AttackType::RUSKEL_ULT:
    case AttackType::RUSKEL_ULT_V2:
        return Make<FormationCharacterAnimationRuskelUltimate>;
    case AttackType::SEMPARRA_ULT_SHIELD_GUARDIAN:
        return Make<FormationCharacterAnimationSemparraUltimateShieldGuardian>;
    case AttackType::SEMPARRA_ULT_URCHIN_PRANKS:
        return Make<FormationCharacterAnimationSemparraUltimateUrchinPranks>;
    case AttackType::FEZZORK_ULT:
        return Make<FormationCharacterAnimationFezzorkUltimate>;
    case AttackType::VASHKUL_ULT:
        return Make<FormationCharacterAnimationVashkulUltimate>;
    case AttackType::VASSILORA_ULT:
        return Make<FormationCharacterAnimationVassiloraUltimate>;
    case AttackType::TAMSIVALE_ULT:
        return Make<FormationCharacterAnimationTamsivaleUltimate>;
    case AttackType::THYVARN_ULT:
        return Make<FormationCharacterAnimationThyvarnUltimate>;
    case AttackType::SKOVVAL_ULT:
        return Make<FormationCharacterAnimationSkovvalUltimate>;
    case AttackType::VYNDRA_ULT:
        return Make<FormationCharacterAnimationVyndraUltimate>;
    case AttackType::LIOMA_ULT:
        return Make<FormationCharacterAnimationLiomaUltimate>;
    case AttackType::BASIMEL_ULT:
        return Make<FormationCharacterAnimationBasimelUltimate>;
    case AttackType::SODREK_ULT:
        return Make<FormationCharacterAnimationSodrekUltimate>;
    // The class is drawn anew on every call, so two calls to Find for the same attack may give
    // different makers. A caller that needs one choice for a whole attack has to keep the maker it
    // got. The list holds only makers, so no animation is built for the two classes that aren't
    // drawn. To get a certain one, the data uses ULTIMATE with "bazzoon_snow", "bazzoon_fireworks"
    // or "bazzoon_tornado".
    case AttackType::BAZZOON_ULT:
        return engine::Utils::GetRandomElement(
            std::vector<AnimationMaker>{Make<FormationCharacterAnimationBazzoonUltimateSnow>,
                Make<FormationCharacterAnimationBazzoonUltimateFireworks>,
                Make<FormationCharacterAnimationBazzoonUltimateTornado>});
    // A type without a case gives an empty maker, not the jump that melee attacks fall back to.
    // Find passes this on unchanged, so its caller has to test the maker before using it. As there
    // is a default, the usual compiler warning about unhandled enumerators stays silent when a
    // type is added.
    default:
        return nullptr;
    }
}

// MELEE by "animation"; all others jump.
const Named& Animations()
{
    // The first call fills the table, and later ones return the same object; C++ guards this step
    // when threads arrive together. Filling it on first use also keeps it independent of the order
    // in which globals of other source files are set up. The keys are compared with the attack's
    // Animation, not with an entry in AllData.
    static const Named rows = {
        {"backstab"_sym, Make<FormationCharacterAnimationBackstabAttack>},
        {"simple_teleport"_sym, Make<FormationCharacterAnimationSimpleTeleportAttack>},
        {"spawn_tigers"_sym, Make<FormationCharacterAnimationYembraTigers>},
        {"spawn_tselvanyth"_sym, Make<FormationCharacterAnimationTselvanythSpawn>},
        {"split_sequence_multi_target"_sym, Make<FormationCharacterAnimationMultiTargetJumpAttack>},
        {"whirl"_sym, Make<FormationCharacterAnimationWhirlAttack>},
    };
    return rows;
}

// MELEE by "special_melee".
const Named& SpecialMeleeAttacks()
{
    // These names are a separate set from those of the ultimates, though several are spelled
    // alike: "pesk" is the base attack here and the ultimate in UltimateAttacks. One common table
    // could not hold both under the same key. "vorthane_slay" is another key than
    // "vorthane_slayer" there, and neither is found in the other's table.
    static const Named rows = {
        {"gaskol"_sym, Make<FormationCharacterAnimationGaskolBaseMelee>},
        {"kelvareth"_sym, Make<FormationCharacterAnimationKelvarethBaseAttack>},
        {"pesk"_sym, Make<FormationCharacterAnimationPeskBaseAttack>},
        {"quinnavel"_sym, Make<FormationCharacterAnimationQuinnavelBaseAttack>},
        {"tovra"_sym, Make<FormationCharacterAnimationTovraBaseAttack>},
        {"tressal"_sym, Make<FormationCharacterAnimationTressalBaseAttack>},
        {"vorthane_slay"_sym, Make<FormationCharacterAnimationVorthaneSlayerBaseAttack>},
        {"zhessil"_sym, Make<FormationCharacterAnimationZhessilWarMagicAttack>},
        {"zulemi"_sym, Make<FormationCharacterAnimationZulemiBaseAttack>},
    };
    return rows;
}

// ULTIMATE by "ultimate".
const Named& UltimateAttacks()
{
    // Several names may lead to one class. "bazzoon" and "bazzoon_snow" both give the snow
    // version, so the plain name is fixed here, unlike the type BAZZOON_ULT, which draws one of
    // three. "vorthane_grevaunt" and "vorthane_slayer" share a class too, and the maker doesn't
    // tell which name was used. A new ultimate found by name needs a row and its header, but no
    // case in OfType.
    static const Named rows = {
        {"bazzoon"_sym, Make<FormationCharacterAnimationBazzoonUltimateSnow>},
        {"bazzoon_fireworks"_sym, Make<FormationCharacterAnimationBazzoonUltimateFireworks>},
        {"bazzoon_snow"_sym, Make<FormationCharacterAnimationBazzoonUltimateSnow>},
        {"bazzoon_tornado"_sym, Make<FormationCharacterAnimationBazzoonUltimateTornado>},
        {"belvan"_sym, Make<FormationCharacterAnimationBelvanUltimate>},
        {"devrinna"_sym, Make<FormationCharacterAnimationDevrinnaUltimate>},
        {"drusemara"_sym, Make<FormationCharacterAnimationDrusemaraUltimate>},
        {"dulver"_sym, Make<FormationCharacterAnimationDulverUltimate>},
        {"fizzet"_sym, Make<FormationCharacterAnimationFizzetUltimate>},
        {"gaskol"_sym, Make<FormationCharacterAnimationGaskolUltimate>},
        {"kelvareth"_sym, Make<FormationCharacterAnimationKelvarethUltimate>},
        {"malvisse"_sym, Make<FormationCharacterAnimationMalvisseUltimate>},
        {"merovin"_sym, Make<FormationCharacterAnimationMerovinUltimate>},
        {"murrabu"_sym, Make<FormationCharacterAnimationMurrabuUltimate>},
        {"olvard"_sym, Make<FormationCharacterAnimationOlvardUltimate>},
        {"ophri"_sym, Make<FormationCharacterAnimationOphriUltimate>},
        {"oshvel"_sym, Make<FormationCharacterAnimationOshvelUltimate>},
        {"pazzu_v2"_sym, Make<FormationCharacterAnimationPazzuUltimateV2>},
        {"pesk"_sym, Make<FormationCharacterAnimationPeskUltimate>},
        {"quarrom"_sym, Make<FormationCharacterAnimationQuarromUltimate>},
        {"quenira"_sym, Make<FormationCharacterAnimationQueniraUltimate>},
        {"quinnavel"_sym, Make<FormationCharacterAnimationQuinnavelUltimate>},
        {"quivan"_sym, Make<FormationCharacterAnimationQuivanUltimate>},
        {"quomps"_sym, Make<FormationCharacterAnimationQuompsUltimate>},
        {"quorance"_sym, Make<FormationCharacterAnimationQuoranceUltimate>},
        {"rexa"_sym, Make<FormationCharacterAnimationRexaUltimate>},
        {"rosmerina"_sym, Make<FormationCharacterAnimationRosmerinaUltimate>},
        {"ruvvo"_sym, Make<FormationCharacterAnimationRuvvoUltimate>},
        {"sgt_vanter"_sym, Make<FormationCharacterAnimationSgtVanterUltimate>},
        {"shorvick"_sym, Make<FormationCharacterAnimationShorvickUltimate>},
        {"skelv"_sym, Make<FormationCharacterAnimationSkelvUltimate>},
        {"tekvar"_sym, Make<FormationCharacterAnimationTekvarUltimate>},
        {"teshka"_sym, Make<FormationCharacterAnimationTeshkaUltimate>},
        {"thosk"_sym, Make<FormationCharacterAnimationThoskUltimate>},
        {"tobrand"_sym, Make<FormationCharacterAnimationTobrandUltimate>},
        {"trabaskin"_sym, Make<FormationCharacterAnimationTrabaskinUltimate>},
        {"tressal"_sym, Make<FormationCharacterAnimationTressalUltimate>},
        {"trevask"_sym, Make<FormationCharacterAnimationTrevaskUltimate>},
        {"tuppard"_sym, Make<FormationCharacterAnimationTuppardUltimate>},
        {"varrathon"_sym, Make<FormationCharacterAnimationVarrathonUltimate>},
        {"velthorna"_sym, Make<FormationCharacterAnimationVelthornaUltimate>},
        {"vorrissa"_sym, Make<FormationCharacterAnimationVorrissaUltimate>},
        {"vorthane_grevaunt"_sym, Make<FormationCharacterAnimationVorthaneUltimate>},
        {"vorthane_slayer"_sym, Make<FormationCharacterAnimationVorthaneUltimate>},
        {"vorzak"_sym, Make<FormationCharacterAnimationVorzakUltimate>},
        {"voshkai"_sym, Make<FormationCharacterAnimationVoshkaiUltimate>},
        {"wezzo"_sym, Make<FormationCharacterAnimationWezzoUltimate>},
        {"zelka_v2"_sym, Make<FormationCharacterAnimationZelkaUltimateV2>},
        {"zerevos"_sym, Make<FormationCharacterAnimationZerevosUltimate>},
        {"zhelvanna"_sym, Make<FormationCharacterAnimationZhelvannaUltimate>},
        {"zhessil"_sym, Make<FormationCharacterAnimationZhessilUltimate>},
        {"zolgrath"_sym, Make<FormationCharacterAnimationZolgrathUltimate>},
        {"zulemi"_sym, Make<FormationCharacterAnimationZulemiUltimate>},
    };
    return rows;
}

}

// The order of the tests decides when the data says more than one thing. The type comes first; for
// MELEE the Animation then wins over "special_melee", and the jump is left for when neither
// applies. For example, MELEE with Animation "whirl" and a "special_melee" of "pesk" gives the
// whirl, while the same data with an Animation that isn't in the table gives Pesk's base attack.
// The maker is returned by value, so the caller may keep it.
AnimationMaker AttackAnimationTable::Find(const AttackAnimationInfo& info)
{
    // Only the name under "ultimate" counts here; Animation and "special_melee" aren't looked at.
    // This stands before the call of OfType because that has no case for ULTIMATE and would give
    // an empty maker.
    if (info.Type == AttackType::ULTIMATE)
        return UltimateAttacks().Get(SafeRead::GetSymbol(info.AllData, "ultimate"_sym));
    if (info.Type != AttackType::MELEE)
        return OfType(info.Type);
    // A miss is an ordinary case here, so the lookup is one that gives a pointer to test, and the
    // search goes on below.
    if (const AnimationMaker* found = Animations().Find(info.Animation))
        return *found;
    // The presence of the key alone settles the way. Once it is there, the result comes from the
    // special table even if the name isn't among its rows, and the jump below is no longer a
    // fallback. Data that wants the jump must leave the key out.
    if (info.AllData.Has("special_melee"_sym))
        return SpecialMeleeAttacks().Get(SafeRead::GetSymbol(info.AllData, "special_melee"_sym));
    return Make<FormationCharacterAnimationJumpAttack>;
}

// Answers from the data alone and makes nothing, so it can be asked before or without Find. The
// name under "special_melee" or "ultimate" isn't read, so the answer says nothing about whether
// Find will get a maker.
bool AttackAnimationTable::PlaysOwnSequences(const AttackAnimationInfo& info)
{
    // The same two tests as in Find, in the same order, so true means that Find turns to the
    // special table. "whirl" with a "special_melee" gives false, an unlisted Animation with one
    // gives true, and an unlisted Animation without one, the jump, gives false.
    if (info.Type == AttackType::MELEE)
        return !Animations().Find(info.Animation) && info.AllData.Has("special_melee"_sym);
    // This compares the numeric order of the enumerators, with both ends left out: RANGED and
    // BAZZOON_ULT give false, and so does a type after BAZZOON_ULT. Putting a new type between
    // them makes it count as playing its own sequences. Reordering the enumeration changes answers
    // here without any compile error. ULTIMATE comes through this line as well, so its answer
    // follows from its place and not from its name in the data.
    return info.Type > AttackType::RANGED && info.Type < AttackType::BAZZOON_ULT;
}

}
