/*
 * Edits the portrait offset and scale of a hero definition in place and redraws the portrait after
 * each change. Init ties the row to a hero and has to run before any handler, since they all use
 * heroDef. A row can be given another hero while a save is under way, so the ids of running saves
 * are kept in one set common to all rows.
 */
#include "game/debug/portrait_item.h"

#include "base/text.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "game/debug/labeled_control.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/open_chest/card_hero_holder.h"
#include "game/server/server_requests.h"

namespace game
{

using engine::NumericTextField;

namespace
{

// The cuts lie close to the middle, so the round corners keep their shape while the thin band
// between them stretches to the size of the row.
constexpr Rect circleCuts{0.46f, 0.46f, 0.54f, 0.54f};

// Heroes whose save waits for its answer. Their row may show another one by then.
Set<std::int32_t>& PendingSaves()
{
    // Lives as long as the program, so a running save is remembered whichever row shows the hero
    // next.
    static Set<std::int32_t> heroes;
    return heroes;
}

// The definition itself and those of the same hero.
template <class F>
void ForAllForms(HeroDef& hero, const F& change)
{
    // Nothing here keeps a definition from being met twice, so change must do no harm when
    // repeated. Both callers simply assign a value.
    change(hero);
    if (hero.BaseHeroDef)
        change(*hero.BaseHeroDef);
    for (const Ref<HeroDef>& form : hero.AllHeroes)
        change(*form);
}

}

PortraitItem::PortraitItem()
{
    const Ref<engine::Drawable> background = engine::AddPanel(*this, "circle_16", {0, 0, ItemWidth, ItemHeight});
    background->SetNineRect(circleCuts);
    background->SetAlpha(0.1f);
    heroInfo = engine::AddLabel(*this, "", "Verdana12", {.at = {100, 3}});
    circleHeroPortrait = New<CardHeroHolder>();
    circleHeroPortrait->SetPosition({50, 50});
    addChild(circleHeroPortrait);
    portraitOffset = New<LabeledControl<NumericTextField>>();
    portraitOffset->SetPosition({100, 25});
    addChild(portraitOffset);
    portraitScale = New<LabeledControl<NumericTextField>>();
    portraitScale->SetPosition({100, 55});
    addChild(portraitScale);
    saveButton = engine::AddButton(*this, "Button_SimpleGreen", "Save", {80, 55}, {410, 25});
    saveButton->OnClick = Bind<&PortraitItem::SaveClicked>(this);
}

void PortraitItem::Init(HeroDef& hero)
{
    heroDef = &hero;
    // Both are read before the controls are set up, so the fields get the values from entry even
    // if a callback writes to the hero meanwhile.
    const Vector2 offset = hero.PortraitCenterOffset;
    const float scale = hero.PortraitGraphicScale;
    saveButton->SetEnabled(!PendingSaves().Contains(hero.ID));
    engine::ChangeText(
        *heroInfo, base::Concat("Name: ", hero.Name(), ", Hero ID: ", hero.ID, ", Seat ID: ", hero.SeatID));
    portraitOffset->Init(
        "Portrait Offset",
        [](NumericTextField& field) { field.SetTextFieldType(engine::NumericTextFieldType::Vector2Int); },
        Bind<&PortraitItem::OffsetChanged>(this));
    // The field takes whole numbers, and the fraction is cut towards zero: 12.7 shows as 12, -12.7
    // as -12.
    portraitOffset->InputField().SetVector2Int({std::trunc(offset.x), std::trunc(offset.y)});
    portraitOffset->Layout(300, 25);
    portraitScale->Init(
        "Portrait Scale", [](NumericTextField& field) { field.SetTextFieldType(engine::NumericTextFieldType::Float); },
        Bind<&PortraitItem::ScaleChanged>(this));
    portraitScale->InputField().SetFloat(scale);
    portraitScale->Layout(300, 25);
}

void PortraitItem::Clear()
{
    // heroDef and the running saves stay as they are, so an answer that comes later still finds a
    // hero to compare with.
    portraitOffset->Clear();
    portraitScale->Clear();
}

void PortraitItem::OffsetChanged(NumericTextField& field)
{
    ForAllForms(*heroDef, [offset = field.GetVector2Int()](HeroDef& form) { form.PortraitCenterOffset = offset; });
    ShowPortrait();
}

void PortraitItem::ScaleChanged(NumericTextField& field)
{
    ForAllForms(*heroDef, [scale = field.GetFloat()](HeroDef& form) { form.PortraitGraphicScale = scale; });
    ShowPortrait();
}

void PortraitItem::ShowPortrait()
{
    // Set up again by id, so that the holder draws with the values just written.
    circleHeroPortrait->Init(heroDef->ID, {});
    circleHeroPortrait->Layout();
}

void PortraitItem::SaveClicked()
{
    saveButton->SetEnabled(false);
    PendingSaves().Add(heroDef->ID);
    // The id is taken along now, because heroDef may point to another hero when the answer comes.
    ServerRequests::Instance().QA_UpdateHeroPortraitInfo(*heroDef, Bind(this, [this, id = heroDef->ID] { Saved(id); }));
}

void PortraitItem::Saved(std::int32_t heroID)
{
    // The id leaves the set in any case, but the button is freed only if the row still shows that
    // hero. If the row went from hero 7 to hero 9, the answer for 7 leaves the button of 9 alone.
    PendingSaves().Remove(heroID);
    if (heroDef->ID == heroID)
        saveButton->SetEnabled(true);
}

}
