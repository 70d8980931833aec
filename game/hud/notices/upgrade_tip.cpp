#include "game/hud/notices/upgrade_tip.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float tallest = 85, textLeft = 50, textMargin = 67, iconX = 10, iconSize = 32;

UpgradeTip::Choice ChoiceOf(std::span<UpgradeDef* const> sameLevel, const Hero& hero)
{
    const auto bought = std::ranges::find(sameLevel.rbegin(), sameLevel.rend(), true, &UpgradeDef::IsPurchased);
    if (bought != sameLevel.rend())
        return {*bought, false, false};
    std::vector<UpgradeDef*> open;
    for (UpgradeDef* const upgrade : sameLevel)
        if (upgrade->RequiredUpgradeID <= 0 || hero.IsUpgradePurchased(upgrade->RequiredUpgradeID))
            open.push_back(upgrade);
    return {open.empty() ? sameLevel.front() : open.front(), sameLevel.size() > 1 && open.size() != 1, open.empty()};
}

}

std::vector<UpgradeTip::Choice> UpgradeTip::ChoicesOf(const Hero& hero, QuellaneGameInstance& party)
{
    const std::vector<UpgradeDef*> upgrades = hero.GetUpgradesWithTips(party);
    std::vector<Choice> choices;
    for (auto first = upgrades.begin(); first != upgrades.end();) {
        const std::int32_t level = (*first)->RequiredLevel;
        const auto next = std::find_if(
            first, upgrades.end(), [level](const UpgradeDef* one) { return one->RequiredLevel != level; });
        choices.push_back(ChoiceOf({first, next}, hero));
        first = next;
    }
    return choices;
}

UpgradeTip::UpgradeTip()
    : background(engine::AddPanel(*this, "FancyInnerContainerBox")),
      unlockedIcon(engine::AddIcon(*this, "Icon_Tip", {iconSize, iconSize})),
      lockedIcon(engine::AddIcon(*this, "Icon_TipLocked", {iconSize, iconSize})),
      requirementText(engine::AddLabel(*this, "", "Verdana9", {.color = Color::White})),
      descriptionText(engine::AddLabel(*this, "", "Verdana12", {.color = Color::White}))
{
}

void UpgradeTip::Init(UpgradeDef& upgrade, Hero* hero, bool specialization, bool dependsOnPreviousSection)
{
    const bool isBought = upgrade.IsPurchased;
    unlockedIcon->SetVisible(isBought);
    lockedIcon->SetVisible(!isBought);
    engine::ChangeText(*descriptionText,
        isBought || !specialization ? upgrade.TipText
            : dependsOnPreviousSection
            ? game::Text("UPGRADETIP_DEPENDS_ON_TEXT"_sym, "Depends on previous specialization choice")
            : game::Text("UPGRADETIP_SPECIALIZATION_CHOICE_TEXT"_sym, "Specialization Choice"));
    float light = isBought ? 1 : 0.8f;
    std::string requirement;
    if (!isBought) {
        requirement = game::Text(
            "unlocks_at_level"_sym, "Unlocks at level $unlockLevel", {{"$unlockLevel", upgrade.RequiredLevel}});
        if (hero && hero->Level() >= upgrade.RequiredLevel)
            requirement = game::Text("available"_sym, "Available");
        const std::vector<UpgradeDef*> chosen
            = hero ? hero->GetChosenSpecializationUpgrades() : std::vector<UpgradeDef*>();
        if (std::ranges::find(chosen, upgrade.RequiredLevel, &UpgradeDef::RequiredLevel) != chosen.end()) {
            requirement = game::Text("not_chosen"_sym, "Not Chosen");
            light = 0.5f;
        }
    }
    engine::ChangeText(*requirementText, requirement);
    descriptionText->SetTint({light, light, light, 1});
}

void UpgradeTip::Layout(std::int32_t width, std::int32_t most)
{
    const float height = most < 0 ? tallest : std::min(tallest, float(most));
    background->SetWidth(float(width));
    background->SetHeight(height);
    for (engine::Drawable* const text : {requirementText.Get(), descriptionText.Get()})
        text->SetTextAreaWidth(float(width) - textMargin);
    for (engine::Drawable* const icon : {unlockedIcon.Get(), lockedIcon.Get()})
        icon->SetPosition({iconX, (height - iconSize) / 2});
    const float requirement = requirementText->Text().empty() ? 0 : requirementText->TextHeight();
    requirementText->SetPosition({textLeft, (height - requirement - descriptionText->TextHeight()) / 2});
    descriptionText->SetPosition({textLeft, requirementText->Y() + requirement});
}

std::int32_t UpgradeTip::GetHeight() const
{
    return std::int32_t(background->Height());
}

}
