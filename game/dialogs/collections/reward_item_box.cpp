/*
 * Shows an adventure reward as a square with a picture, a tick if it is claimed and, on request,
 * two lines of text below. Describe boils the reward types down to the same few values, Init puts
 * these into the children, and Layout sizes them. Layout also computes what Width and Height
 * return, so it has to follow each Init that changes the texts or their visibility.
 */
#include "game/dialogs/collections/reward_item_box.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float checkSize = 28, textGap = 2;

struct Description {
    std::string kind;
    std::string name;
    std::int32_t graphicID = 0;
    std::int32_t sequence = 0;
};

// Starts with the reward's own description and graphic, and each type replaces only what it knows
// better. Chest and Feat, for example, set just the kind. When a hero or core isn't found by its
// ID, the reward's own values stay.
Description Describe(const AdventureRewardData& reward)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    Description told{"", reward.Description, reward.GraphicID};
    switch (reward.Type) {
    case RewardType::Chest:
        told.kind = Text("chest"_sym, "Chest");
        break;
    case RewardType::Ostvar:
        told.kind = Text("valdrun_unlock"_sym, "Valdrun Unlock");
        if (HeroDef* const hero = definitions.GetHeroDefByID(reward.OstvarID)) {
            told.name = hero->GetQueryHeroDef(DefQueryType::Base).Name();
            told.graphicID
                = GameSettings::Instance().UseConsolePortraits ? hero->ConsolePortraitGraphic : hero->PortraitGraphic;
        }
        break;
    case RewardType::Skin:
        told.kind = Text("hero_skin"_sym, "Valdrun Skin");
        // Skins use another sequence of their graphic; the rest keep 0.
        told.sequence = 1;
        break;
    case RewardType::Feat:
        told.kind = Text("hero_feat"_sym, "Valdrun Feat");
        break;
    case RewardType::TikkorCore:
        told.kind = Text("OBJECTIVEREWARDITEM_TIKKOR_CORE_TEXT"_sym, "Tikkor Core");
        if (const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(reward.TikkorCoreID))
            told.name = core->Name;
        break;
    case RewardType::GameInstance:
        told.kind = Text("reward_type_multi_party"_sym, "Multi-Party");
        told.name = Text("OBJECTIVEREWARDITEM_UNLOCK_ADDITIONAL_TEXT"_sym, "Unlock Additional Party");
        break;
    case RewardType::CorruptedGems:
        told.kind = Text("emergence_event_currency"_sym, "Emergence Event Currency");
        told.name = Text("corrupted_gems_plural"_sym, "Corrupted Gems");
        break;
    // The box still gets texts and the reward's graphic, so one unsupported type doesn't stop the
    // others from being shown.
    default:
        base::Log::Error(base::Concat("RewardItemBox: unsupported type: '", std::int32_t(reward.Type), "'"));
        told.kind = "Unknown Type";
        told.name = "No Description";
    }
    return told;
}

Ref<engine::Drawable> AddLine(engine::Drawable& to, std::string_view font, const Color& color)
{
    return engine::AddLabel(to, "", DataSummaryUtils::ScaledFont(font), {.align = "center", .color = color});
}

}

RewardItemBox::RewardItemBox() : frame(New<SimpleSquare>())
{
    addChild(frame);
    frame->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    picture = engine::AddIcon(*this, "", {});
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(checkmark);
    name = AddLine(*this, "Verdana14", Color::White);
    kind = AddLine(*this, "Verdana12", CollectionColors::Line);
}

void RewardItemBox::Init(const AdventureRewardData& reward, bool claimed, bool showText)
{
    const Description told = Describe(reward);
    picture->Clear();
    // Undoes the sequence of a skin that this box may have shown before. A sequence other than 0
    // is chosen only after the new graphic is set.
    picture->Contents().SetSequence(0);
    picture->SetGraphicByID(told.graphicID);
    if (told.sequence > 0)
        picture->Contents().SetSequence(told.sequence);
    checkmark->SetVisible(claimed);
    engine::ChangeText(*name, told.name);
    engine::ChangeText(*kind, told.kind);
    // Layout reads the name's visibility to learn whether there is text to place.
    name->SetVisible(showText);
    kind->SetVisible(showText);
}

void RewardItemBox::Layout(float side)
{
    frame->SetSize(std::int32_t(side), std::int32_t(side));
    const float inset = std::floor(0.1f * side);
    picture->SetSize(side - 2 * inset, side - 2 * inset, 4);
    picture->SetPosition({inset, inset});
    // A third of the side, but at most 28: a box of 60 gets a tick of 20, one of 96 gets 28.
    const float check = std::floor(std::min(checkSize, side / 3));
    checkmark->SetSize(std::int32_t(check));
    checkmark->SetPosition({side - check - 4, 4});
    size = {side, side};
    if (!name->Visible())
        return;
    // Text may be wider than the box, while Width returns only the side. With a side of 96 a line
    // can reach 134 and stick out by 19 on both sides, so neighbours need a gap.
    const float textWidth = 1.4f * side;
    for (engine::Drawable* const line : {name.Get(), kind.Get()}) {
        line->ScaleTextToFit(textWidth, 0.4f * side, engine::Utils::GetFontList("Verdana12"));
        line->SetPosition({std::floor((side - line->TextAreaWidth()) / 2), size.y + textGap});
        // The height doubles as the running bottom edge: the kind starts where the name ends, and
        // the last value is the total.
        size.y = line->Y() + std::ceil(line->TextHeight());
    }
}

}
