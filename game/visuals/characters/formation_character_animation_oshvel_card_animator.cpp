/*
 * Plays two card parts one after the other, each as a started callback, a sequence of the figure
 * and an ended callback. Play and PartEnded call each other with a rising index until the parts
 * run out. Deactivate then makes the calls that are still due.
 */
#include "game/visuals/characters/formation_character_animation_oshvel_card_animator.h"

#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t drawing = 7, discarding = 8; // sequences of the figure

}

void FormationCharacterAnimationOshvelCardAnimator::Start(OshvelCardType discard, OshvelCardType draw,
    CardCallback onDiscardStarted, CardCallback onDiscardComplete, CardCallback onDrawStarted,
    CardCallback onDrawComplete)
{
    // Ends the earlier run before its parts are overwritten, so that its remaining callbacks still
    // come.
    if (Active())
        Stop();
    parts = {{discarding, discard, std::move(onDiscardStarted), std::move(onDiscardComplete)},
        {drawing, draw, std::move(onDrawStarted), std::move(onDrawComplete)}};
    interrupted = false;
    Begin();
    Play(0);
}

void FormationCharacterAnimationOshvelCardAnimator::Play(std::size_t part)
{
    if (part == parts.size())
        return Complete();
    const OshvelCardType card = parts[part].card;
    parts[part].started.CallOnce(card);
    // The callback may have ended this animation, and then nothing more may be played.
    if (!Active())
        return;
    if (card == OshvelCardType::None)
        PartEnded(part, true);
    else
        PlayWithManagedCallback(
            Graphic(), parts[part].sequence, Bind(this, [this, part](bool played) { PartEnded(part, played); }));
}

void FormationCharacterAnimationOshvelCardAnimator::PartEnded(std::size_t part, bool played)
{
    // Keeps Deactivate from resetting a graphic that something else has taken over.
    interrupted = !played;
    parts[part].ended.CallOnce(parts[part].card);
    if (!Active())
        return;
    if (played)
        Play(part + 1);
    else
        Complete();
}

void FormationCharacterAnimationOshvelCardAnimator::Deactivate(bool finished)
{
    for (Part& part : parts) {
        // CallOnce passes over callbacks that have already come.
        part.started.CallOnce(part.card);
        part.ended.CallOnce(part.card);
    }
    if (!interrupted)
        character->SetNormalGraphicState();
    FormationCharacterAnimation::Deactivate(finished);
}

}
