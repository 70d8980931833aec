/*
 * Puts together the short lines that describe an attack: its damage, cooldown and description.
 * Damage and Cooldown format their numbers and leave the order of value and word to WithWord. Both
 * give an empty string when there is nothing to tell, so callers can drop the line.
 */
#include "game/dialogs/hero/attack_texts.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The value stands first but in Russian.
std::string WithWord(const std::string& value, const std::string& word)
{
    // Gives "4s Cooldown", or the word, a colon and then the value in Russian.
    return GameSettings::Instance().Language() == GameLanguage::Russian ? base::Concat(word, ": ", value)
                                                                        : base::Concat(value, " ", word);
}

}

std::string AttackTexts::DamageWord()
{
    return game::Text("damage"_sym, "Damage");
}

std::string AttackTexts::Damage(const Hero& hero, AttackDef& attack, const std::string& word)
{
    std::string amounts;
    for (const Quad damage : hero.GetAttackTooltipDamage(attack, true))
        amounts += base::Concat(amounts.empty() ? "" : "+", engine::Utils::FormatBigNumber(damage, true));
    // Without amounts the word is left out too, so "Damage" never stands alone.
    return amounts.empty() ? amounts : WithWord(amounts, word);
}

std::string AttackTexts::Cooldown(const AttackDef& attack)
{
    // At most two decimals and no trailing zeros: 4 gives "4s", 2.5 gives "2.5s".
    return !attack.ShowCooldown ? ""
                                : WithWord(base::Concat(engine::Utils::FormatNumber(attack.CooldownTime(), "0.##"),
                                               game::Text("second_word_abbreviated"_sym, "s")),
                                      game::Text("cooldown"_sym, "Cooldown"));
}

std::string AttackTexts::Description(OstvarsGameController& controller, Hero& hero, AttackDef& attack)
{
    // Held in a local so that it lives as long as the description made from it.
    const Ref<AttackDefSource> source = attack.GetDescriptionSource(&hero);
    EffectDescription text(&controller, source);
    text.InitFromDescriptionString(attack.Description());
    return text.GetDescription();
}

}
