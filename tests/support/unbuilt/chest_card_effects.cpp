/*
 * Lets a chest card be opened without its smoke, particles or fades. The calls keep no state, so
 * an effect may be switched off without having been on, and Init need not come first.
 */
#include "game/dialogs/open_chest/chest_card_effects.h"

#include "game/widgets/chest_card.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void ChestCardEffects::Init(ChestCard&) { }
UNBUILT void ChestCardEffects::Dismiss() { }
UNBUILT void ChestCardEffects::SetParticleLayerToCardsParent(std::int32_t) { }
UNBUILT void ChestCardEffects::SetParticleTint(const Color&) { }
UNBUILT void ChestCardEffects::BackgroundSmokeOn(const Color&, float) { }
UNBUILT void ChestCardEffects::BackgroundSmokeOff() { }
UNBUILT void ChestCardEffects::PullInParticlesOn(std::int32_t) { }
UNBUILT void ChestCardEffects::FlippingEffectsOn() { }
UNBUILT void ChestCardEffects::FlippingEffectsOff() { }
UNBUILT void ChestCardEffects::FadeOutEffectsOn(const Color&) { }
UNBUILT void ChestCardEffects::FadeOutEffectsOff() { }

}
