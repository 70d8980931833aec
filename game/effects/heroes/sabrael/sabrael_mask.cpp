/*
 * Keeps two overlays above the ability's hero, created by the first Show and updated by later
 * ones. The ability must have a hero, and its data are read only when the overlays are created.
 */
#include "game/effects/heroes/sabrael/sabrael_mask.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

void SabraelMask::Show(BaseActiveEffectKeyHandler& ability, const Look& now, const Graphics& usual)
{
    Hero& hero = *ability.GetHero();
    if (!lower || !upper) {
        const Json& data = ability.Data();
        OverlayDef look;
        look.OffsetY = SafeRead::Double(data, "overlay_offset"_sym, -80);
        upper = &ability.ShowOverlay(hero, SafeRead::Int(data, "overlay_upper_id"_sym, usual.Upper), look);
        lower = &ability.ShowOverlay(hero, SafeRead::Int(data, "overlay_lower_id"_sym, usual.Lower), look);
    }
    lower->Properties.FramePercent = now.Filled;
    // The two flags form the frame number: 0 for neither, 1 for embodiment, 2 for demand and 3 for
    // both.
    upper->Properties.Frame = (now.Embodiment ? 1 : 0) + (now.Demand ? 2 : 0);
    hero.OverlayUpdated(*lower);
    hero.OverlayUpdated(*upper);
}

void SabraelMask::Hide(BaseActiveEffectKeyHandler& ability)
{
    ability.HideOverlay(lower);
    ability.HideOverlay(upper);
}

}
