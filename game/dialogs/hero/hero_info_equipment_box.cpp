/*
 * Fills and arranges one equipment slot. Init takes the item and the hero, sets the texts, decides
 * what is visible and ends in Layout, which places everything from the stored width and height.
 * Layout can therefore also run alone when the size changes. It has to come last in Init, since it
 * measures the texts and asks whether the crafting button is visible.
 */
#include "game/dialogs/hero/hero_info_equipment_box.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t shortcutSize = 35;
// shortcutRight reaches from the right edge of the row to the left edge of the button, so 57 - 35
// = 22 stay free beside it.
constexpr float shortcutRight = 57, besideShortcut = 18;
const Color gilt = Color::FromHex(0xffdf7e), dark = Color::FromHex(0x2b2042);

}

HeroInfoEquipmentBox::HeroInfoEquipmentBox()
    : background(engine::AddPanel(*this, "UI_EquipmentBox_TextBackground")),
      ground(engine::AddBox(*this, {4, 4}, dark)),
      box(New<HeroEquipmentBox>()),
      emptyBag(engine::AddGraphic(*this, "EmptyEquipment", {})),
      name(engine::AddLabel(*this, "", "Verdana13", {})),
      description(engine::AddLabel(*this, "", "Verdana12", {.color = gilt})),
      craftingShortcut(engine::AddButton(*this, "Button_SimpleBlue", "", {shortcutSize, shortcutSize}))
{
    // The box was made without a parent. At the index of the name it comes above the ground and
    // the empty bag, but below the texts and the button.
    addChildAt(box, getChildIndex(name));
    craftingShortcut->SetIcon("Icon_LegendaryForge", 3);
    craftingShortcut->SetIconOffset(1, -1);
    craftingShortcut->OnClick = Bind<&HeroInfoEquipmentBox::ShowCraftingDialog>(this);
}

void HeroInfoEquipmentBox::Init(LootDef* worn, Hero& hero)
{
    loot = worn;
    box->Init(loot, true, true);
    emptyBag->SetVisible(!loot);
    description->SetVisible(ShowsEffect && loot && !loot->Effects.empty());
    craftingShortcut->SetVisible(OffersCrafting && loot && loot->RarityValue() >= Rarity::Epic);
    SetAlpha(loot ? 1 : 0.6f);
    if (!loot) {
        name->SetText(game::Text("empty_equipment_slot"_sym, "Empty Equipment Slot"), "Zhavarr18");
    } else {
        name->SetText(loot->Name, "Zhavarr16");
        // Only the first effect is described. An item without one gets an empty text, which also
        // clears the words of the item before.
        EffectDef* const effect = loot->Effects.empty() ? nullptr : loot->Effects.front()->GetEffectDef();
        description->SetText(
            effect ? effect->GetEffectDescription(hero.Controller(), loot, {.targetHero = &hero}) : "", "Verdana12");
    }
    Layout(width, height);
}

void HeroInfoEquipmentBox::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    const auto side = float(height), textX = side + 10;
    box->Layout(height, height);
    ground->Sprite().SetAsBox(height - 8, height - 8, dark);
    emptyBag->SetPosition({side / 2, side / 2});
    background->SetPosition({4, 2});
    background->SetWidth(float(width) - 4);
    background->SetHeight(side - 4);
    craftingShortcut->SetPosition({float(width) - shortcutRight, std::floor((side - shortcutSize) / 2)});
    // At the width 484 and height 71 the text begins at 81. With the button 35 + 18 = 53 are taken
    // and 340 remain for the text, without it 393.
    const float taken = craftingShortcut->Visible() ? shortcutSize + besideShortcut : 0;
    const float room = float(width) - textX - 10 - taken;
    name->SetTextAreaWidth(room);
    name->FitTextOnLines(1, engine::Utils::GetFontList(loot ? "Zhavarr16" : "Zhavarr18"));
    description->SetTextAreaWidth(room);
    const std::string words = description->Text();
    // Back to the larger font before the lines are counted: an earlier call may have left the
    // smaller one, which would then stay even where there is room.
    description->SetText(words, "Verdana12");
    if (description->NumTextLines() > 2)
        description->SetText(words, "Verdana11");
    const float textHeight = name->TextHeight() + (loot && ShowsEffect ? description->TextHeight() : 0);
    name->SetPosition({textX, std::max(std::floor((side - textHeight) / 2), 2.f)});
    description->SetPosition({textX, name->Y() + std::ceil(name->TextHeight())});
}

void HeroInfoEquipmentBox::ShowCraftingDialog()
{
    if (loot)
        GameDialogs::Instance().ShowLegendaryDialog(loot);
}

}
