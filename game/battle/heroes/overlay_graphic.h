#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/names.h"

namespace game
{

// The origin of an overlay that an effect shows on a hero: on the slot, the portrait or both.
struct OverlaySource {
    std::string EffectString;
    engine::GraphicDef* Graphic = nullptr;
    OverlayShowFlags ShowFlags = OverlayShowFlags::Hero;
    QuellaneGameInstance* Instance = nullptr; // none: all parties
    explicit OverlaySource(const Json& effectData, QuellaneGameInstance* = nullptr);
};

// Kept by the hero.
class OverlayGraphic : public base::Object
{
public:
    // Copied from its OverlaySource
    std::string EffectString;
    engine::GraphicDef* Def = nullptr;
    OverlayShowFlags ShowFlags{};
    QuellaneGameInstance* Instance = nullptr;

    std::int32_t Count = 0;
    std::optional<std::int32_t> DisplayCount;
    bool GreyscalePortrait = false;
    bool SequenceFromCount = false;
    bool AlphaFromCount = false;
    bool CountFromManualStacks = false;
    OverlayDef Properties;
    std::int32_t GetDisplayCount() const; // after a change: hero->OverlayUpdated(overlay)
};

}
