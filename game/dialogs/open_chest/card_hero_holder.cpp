/*
 * Draws a hero's portrait cut to a circle on a round holder, with a short flash of light on
 * demand. Init picks the hero and loads the portrait; whenever a picture arrives, PictureLoaded
 * lays out the parts again and calls the owner's callback. The parts are centred on this object's
 * origin, so the owner places it by its middle.
 */
#include "game/dialogs/open_chest/card_hero_holder.h"

#include "engine/display/shape_drawer.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr std::int32_t usualMaskLayer = 6;
constexpr float radius = 27, flashTime = 0.1f;

}

CardHeroHolder::CardHeroHolder()
    : background(New<Drawable>("UI_HeroHolder")),
      mask(New<Drawable>()),
      portrait(New<Drawable>()),
      glowHolder(New<Drawable>()),
      glow(New<Drawable>("GlowBox_Corner"))
{
    SetMouseChildren(false);
    mask->SetName("HeroMask");
    engine::ShapeDrawer::DrawCircle(*mask, radius, radius, 360);
    mask->SetMask(usualMaskLayer);
    portrait->SetMaskedBy(mask);
    glowHolder->addChild(glow);
    for (const Ref<Drawable>& part : {background, mask, portrait})
        addChild(part);
    background->OnGraphicLoaded.Add(Bind<&CardHeroHolder::PictureLoaded>(this));
    portrait->OnGraphicLoaded.Add(Bind<&CardHeroHolder::PictureLoaded>(this));
}

// The callback may run more than once, since the background and the portrait both report. An
// unknown hero hides the portrait, and a portrait already loaded isn't requested again; in both
// cases the callback runs before Init returns.
void CardHeroHolder::Init(std::int32_t heroID, Callback<void()> doneLoading, std::optional<std::int32_t> maskLayer)
{
    whenLoaded = std::move(doneLoading);
    HeroDef* const asked = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
    hero = asked ? &asked->GetQueryHeroDef(DefQueryType::Base) : nullptr;
    mask->SetMask(maskLayer.value_or(usualMaskLayer));
    portrait->SetMaskedBy(mask);
    portrait->SetVisible(hero);
    if (!hero || (portrait->GraphicID() == hero->PortraitGraphic && portrait->Loaded()))
        PictureLoaded();
    else
        portrait->LoadFromGraphicID(hero->PortraitGraphic);
}

void CardHeroHolder::Clear()
{
    // A picture that arrives later must not call an owner that has given this holder up.
    whenLoaded = nullptr;
    RemoveFromParent();
}

void CardHeroHolder::PictureLoaded()
{
    Layout();
    whenLoaded();
}

// Sizes are known only once the pictures are there, hence the call after each load. With a graphic
// scale of 1, the portrait is drawn at 0.5, and a centre offset of 40, 50 puts it at -20, -25, so
// that point of the picture lies on the origin.
void CardHeroHolder::Layout()
{
    const Vector2 size{background->Width(), background->Height()};
    SetAdditionalMouseRect(Rect{-size.x / 2, -size.y / 2, size.x, size.y});
    background->SetPosition(size * -0.5f);
    glow->SetPosition(Vector2{glow->Width(), glow->Height()} * -0.5f);
    if (hero) {
        const float scale = 0.5f * hero->PortraitGraphicScale;
        portrait->SetScale(scale);
        portrait->SetPosition(hero->PortraitCenterOffset * -scale);
    }
}

float CardHeroHolder::BackgroundWidth() const
{
    return background->Width();
}

// Added last, so the glow lies above the portrait. It brightens for 0.1 seconds, FadeFlash dims it
// for as long, and FlashDone takes it off again.
void CardHeroHolder::ShowFlash()
{
    addChild(glowHolder);
    glowHolder->SetScale(1.5f);
    glowHolder->SetAlpha(0);
    flash.Init(Bind<&Drawable::SetAlpha>(glowHolder), SimpleTween::QuadEaseIn, 0, 1, flashTime);
    flash.OnFinish = Bind<&CardHeroHolder::FadeFlash>(this);
}

void CardHeroHolder::FadeFlash()
{
    flash.Init(Bind<&Drawable::SetAlpha>(glowHolder), SimpleTween::QuadEaseIn, 1, 0, flashTime);
    flash.OnFinish = Bind<&CardHeroHolder::FlashDone>(this);
}

void CardHeroHolder::FlashDone()
{
    flash.Stop();
    glowHolder->RemoveFromParent();
}

}
