/*
 * Shows a chest's graphic, flashes it once it has arrived and fades it out. Init loads the graphic
 * twice, for display and for the flash; ItemAppeared then starts a chain of callbacks through
 * Flashed, Dismiss and Faded, which ends with the item leaving its parent.
 */
#include "game/widgets/chest_chest.h"

#include "engine/core/sound_player.h"
#include "engine/display/effect_generic_flash.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr Vector2 size{86, 60};
constexpr Color flashColor{0.624f, 0, 1, 1};

}

ChestChest::ChestChest()
    : chest(New<engine::UniformScaledGraphic>(size.x, size.y)),
      flashed(New<Drawable>()),
      flash(New<engine::EffectGenericFlash>())
{
    // Half the size back, so that the item's position is the chest's centre.
    chest->SetPosition(size / -2);
    addChild(chest);
    flashed->OnGraphicLoaded.Add(Bind<&ChestChest::GraphicLoaded>(this));
    flash->OnFinish = Bind<&ChestChest::Flashed>(this);
}

void ChestChest::Init(std::int32_t chestTypeID)
{
    const ChestTypeDef* type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestTypeID);
    if (!type)
        return;
    // A fade still running would go on lowering the alpha that is restored below.
    fadeTween.Stop();
    chest->SetGraphicByID(type->GraphicID);
    chest->Contents().SetAlpha(1);
    flashed->LoadFromGraphicID(type->GraphicID);
    // Covers a graphic that is there at once; otherwise OnGraphicLoaded makes the call.
    if (flashed->Loaded())
        GraphicLoaded();
}

void ChestChest::GraphicLoaded()
{
    flashed->SetScale(chest->Contents().Scale());
    flash->Init(*flashed, 0.7f, flashColor);
}

void ChestChest::ItemAppeared()
{
    flash->SetPosition(chest->Position() + chest->Contents().Position());
    addChild(flash);
    flash->Go();
}

void ChestChest::Flashed()
{
    removeChild(flash);
    Dismiss();
}

void ChestChest::Dismiss()
{
    engine::SoundPlayer::Instance().PlaySound(appearSound);
    // Starts from the present alpha, so a chest already half faded doesn't jump back to full.
    fadeTween.Init(Bind<&Drawable::SetAlpha>(&chest->Contents()), engine::SimpleTween::EaseLinear,
        chest->Contents().Alpha(), 0, 0.5f);
    fadeTween.OnFinish = Bind<&ChestChest::Faded>(this);
}

void ChestChest::Faded()
{
    OnDismiss(*this);
    RemoveFromParent();
}

}
