#include "game/debug/showcase.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/engine_settings.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/masked_info.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "game/debug/demo_graphics.h"
#include "platform/input/gui.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr base::Rect listArea{60, 60, 250, 420};
constexpr base::Rect fieldArea{480, 628, 320, 34};

}

Drawable& Showcase::Add(Drawable& to, std::string_view graphic, float x, float y)
{
    const auto node = base::New<Drawable>(graphic);
    node->SetPosition({x, y});
    node->SetName(std::string(graphic));
    to.addChild(node);
    return *node;
}

// Stretched, with corners that keep their size.
Drawable& Showcase::AddPanel(std::string_view graphic, const base::Rect& area)
{
    Drawable& panel = Add(*rootDrawable, graphic, area.x, area.y);
    panel.SetNineRect(Drawable::DefaultNineRect);
    panel.SetWidth(area.width);
    panel.SetHeight(area.height);
    return panel;
}

Drawable& Showcase::Write(Drawable& to, std::string_view text, std::string_view font, float x, float y)
{
    const auto node = base::New<Drawable>();
    node->SetText(text, font);
    node->SetPosition({x, y});
    to.addChild(node);
    return *node;
}

void Showcase::StartGame()
{
    ReadDemoGraphics(server);
    for (const char* layer : {"meadow_far", "meadow_middle", "meadow_near"}) {
        Drawable& place = Add(*rootDrawable, layer, 0, 0);
        place.SetScale(
            rootDrawable->GlobalToLocal({}).y + float(engine::EngineSettings::Instance().ScreenHeight) / 1080);
    }

    float x = 430;
    for (const char* figure : {"marta", "orlo", "hedda", "tamsin", "strawjack", "bogwink"}) {
        Drawable& hero = Add(*rootDrawable, figure, x, 560);
        hero.gotoAndPlay(0);
        hero.Events().MouseClick.Add(base::Bind<&Showcase::HeroClicked>(this));
        x += 140;
    }

    Drawable& title = Write(*rootDrawable, "The Lamp Road", "Zhavarr36", 430, 60);
    title.tmpText().SetOutline(base::Color::FromHex(0x35203f), 0.35f);
    Drawable& line
        = Write(*rootDrawable, "Everybody brings {the tool of the trade}#ffd34a, grown large.", "Verdana18", 430, 110);
    line.tmpText().SetDropShadow(base::Color::FromHex(0x35203f), {0.5f, 0.5f}, 0.1f);
    AddPanel("BottomBar_Background", {0, 590, float(engine::EngineSettings::Instance().ScreenWidth), 140});
    Write(*rootDrawable, "Your name", "Zhavarr18", 370, 634);
    AddPanel("ContainerBox2", {fieldArea.x - 10, fieldArea.y - 6, fieldArea.width + 20, fieldArea.height + 12});
    answer = &Write(*rootDrawable, "", "Verdana18", 840, 634);

    sounds = base::New<platform::AudioSource>();
    MakeList();
}

// A list that scrolls under a mask.
void Showcase::MakeList()
{
    const base::Ref<Drawable> frame = &AddPanel("BGStandard", listArea);
    frame->SetName("list");
    frame->SetMouseWheel(true);
    frame->Events().MouseWheel.Add(base::Bind<&Showcase::ListTurned>(this));

    const auto window = base::New<Drawable>();
    window->Sprite().SetAsBox(std::int32_t(listArea.width) - 16, std::int32_t(listArea.height) - 16);
    window->SetPosition({8, 8});
    window->SetMask(1);
    window->SetMouseEnabled(false);
    frame->addChild(window);

    list = base::New<Drawable>();
    list->SetPosition({8, 8});
    frame->addChild(list);
    list->SetMaskedBy(window, engine::MaskType::Mask);
    float y = 0;
    for (const char* icon :
        {"Icon_SelfDPS", "Icon_GlobalDPS", "Icon_IncreaseHealth", "Icon_GoldFind", "Icon_UpgradeAbility"})
        for (const char* grade : {"I", "II"}) {
            Add(*list, icon, 4, y + 4).SetScale(0.7f);
            Write(*list, base::Concat("Upgrade ", icon + 5, " ", grade), "Verdana13", 60, y + 16);
            y += 54;
        }
}

void Showcase::ListTurned(Drawable&, float turn)
{
    const float least = listArea.height - 16 - list->Height();
    list->SetY(std::clamp(list->Y() + turn * 300, std::min(8.f, least), 8.f));
}

void Showcase::HeroClicked(Drawable& hero)
{
    answer->SetText(base::Concat(hero.Name(), " nods", typed.empty() ? "." : " to "), "Verdana18");
    if (!typed.empty())
        answer->SetText(base::Concat(hero.Name(), " nods to {", typed, "}#b6f07a."), "Verdana18");
    if (const auto click = platform::AudioClip::Resource("click"))
        sounds->PlayOneShot(click);
}

void Showcase::Gui()
{
    const float scale = camera->Scale();
    platform::GuiStyle style;
    style.fontSize = 18 * scale;
    platform::Gui::SetNextControlName("name");
    typed = platform::Gui::TextField(
        {fieldArea.x * scale, fieldArea.y * scale, fieldArea.width * scale, fieldArea.height * scale}, typed, 24,
        style);
}

}
