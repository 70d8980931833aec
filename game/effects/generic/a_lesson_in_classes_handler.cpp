/*
 * Waits in each area for the first monster that isn't static, then gives the escort that monster's
 * graphic and writes its name into an effect on the campaign. AddEffect starts the effect and
 * calls BeginAnew, which runs again when the area changes; MonsterSpawned ends the wait with Morph
 * and Teach. The flag waitsForMonster lets one monster through per wait, and morphed remembers
 * which hero to change back.
 */
#include "game/effects/generic/a_lesson_in_classes_handler.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void ALessonInClassesHandler::AddEffect()
{
    listen(campaignEvents->MonsterSpawned, Bind<&ALessonInClassesHandler::MonsterSpawned>(this));
    listen(campaignEvents->AreaChanged, Bind<&ALessonInClassesHandler::BeginAnew>(this));
    // Has to come before BeginAnew, which already writes the "no monster" text into it.
    lesson = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["applied_effect"_sym]), *activeCampaign,
        {.Source = activeCampaign});
    BeginAnew();
}

void ALessonInClassesHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // The order of the tests matters: a static monster leaves the flag set, so the next one can
    // still count. The exchange reads and clears it in one step.
    if (monster.IsStaticMonster() || !std::exchange(waitsForMonster, false))
        return;
    Morph(monster.Def().Graphic);
    Teach(monster.Def().Name);
}

void ALessonInClassesHandler::BeginAnew()
{
    waitsForMonster = true;
    TakeOwnForm();
    Teach(Text("a_lesson_in_classes_no_monster"_sym));
}

FormationSlot* ALessonInClassesHandler::EscortSlot() const
{
    const auto found = std::ranges::find_if(
        formation->Slots(), [](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->IsEscort(); });
    return found == formation->Slots().end() ? nullptr : *found;
}

void ALessonInClassesHandler::Morph(std::int32_t graphic)
{
    FormationSlot* const slot = EscortSlot();
    if (!slot)
        return;
    constexpr std::int32_t lastFrame = 13;
    // Remembered apart from the slot, so TakeOwnForm resets the hero who was changed even if the
    // escort slot holds another by then.
    morphed = slot->GetHero();
    const FormationCharacter& figure = slot->HeroGraphic();
    morphing.PlayNew(figure.HeroGraphic(), figure.AniFrames().Ultimate(),
        Bind(this,
            [this, graphic] {
                if (morphed)
                    morphed->SetOverrideHeroGraphic(graphic);
            }),
        engine::Drawable::PlayMode::Forwards, 0, lastFrame);
}

void ALessonInClassesHandler::TakeOwnForm()
{
    // An animation still playing from the last area could otherwise put its old graphic on after
    // the reset, once morphed is set again.
    morphing.Cancel();
    if (Hero* const escort = std::exchange(morphed, nullptr))
        escort->SetOverrideHeroGraphic({});
}

void ALessonInClassesHandler::Teach(std::string_view monsterName)
{
    if (!lesson)
        return;
    EffectKeyHandler& key = lesson->BaseEffectKey();
    // Gives the key its own data before the write, which would otherwise reach data shared through
    // the definition.
    key.EnsureCopiedEffectData();
    key.WritableEffectData().Set("monster_has_name"_sym, monsterName);
    lesson->CustomDescriptionData().Set("monster_has_name"_sym, monsterName);
    lesson->FireDescriptionUpdated();
}

}
