#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class FormationSavePreviewPortrait;
class TikkorTooltipBuffItem;

// The tasks of an automation core: the formation that it loads, where it resets, and the buffs that it applies.
class TikkorAutomationStatusTooltip : public engine::Drawable
{
public:
    static constexpr std::int32_t PromptRoom = 50; // of a gamepad, at the screen's lower edge

    explicit TikkorAutomationStatusTooltip(UserInstanceFormationSaveHandler&);
    void Init(TikkorCoreData&, std::int32_t maxBuffs); // before each showing
    void Layout(std::int32_t minWidth);
    std::int32_t BoxWidth() const { return width; }
    std::int32_t BoxHeight() const { return height; }

private:
    // A heading, with "Enabled" or "Disabled" at the end of its line.
    struct Section {
        Ref<engine::Drawable> Title;
        Ref<engine::Drawable> State;
    };

    Section AddSection(std::string title);
    static void ShowState(const Section&, bool enabled);
    void PlaceSection(const Section&, float y) const;
    void ShowFormation();
    bool FindFormation();
    void ShowBuffs(std::int32_t most);
    void FormationsLoaded(bool success);

    UserInstanceFormationSaveHandler& saves;
    TikkorCoreData* core = nullptr;
    Ref<engine::Drawable> background, title, subtitle, line;
    Section formation, reset, buffs;
    Ref<FormationSavePreviewPortrait> formationPicture;
    Ref<engine::Drawable> formationName, formationFamiliars, noFormation;
    Ref<engine::Drawable> areaText;
    std::vector<Ref<TikkorTooltipBuffItem>> buffItems;
    Ref<engine::Drawable> moreBuffs;
    Ref<engine::ProgressBar> levelBar;
    Ref<engine::Drawable> note;
    std::int32_t maxBuffs = 6;
    std::int32_t width = 270;
    std::int32_t height = 300;
    bool askedForFormations = false;
};

}
