"""Frames and marks of what the battle screen tells: notices, popups, the welcome back."""
from dialog_pictures import GRADES, frame, glow
from interface import CONTROL, INK, RARITY, SMALL, box, icon, inset
from interface_pictures import drawn, path, plate, still

PLAY = 'M10,4L28,16L10,28Z'


def attack_box(right):
    """For the texts of an attack; its name's label hangs from the upper edge, so far from the right."""
    end = 100 - right
    label = f'M24,2H{end + 4}L{end},12Q{end - 1},15 {end - 5},15H33Q29,15 28,12Z'
    return inset(0, 0, 100, 60, fill='#241a38') + f'<path d="{label}" fill="#43335f" stroke="#6d5590" stroke-width="1.500"/>'


def pictures():
    def notice(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    # the welcome back
    yield notice('WelcomeBackIcon', 64, 64, icon('coin', 0, 0, 64))
    yield notice('WelcomeBackGoldGlow', 300, 80, glow(300, 80, '#ffc845', .5))
    yield notice('Icon_GemPile1', 64, 64, icon('gem', 0, 12, 34) + icon('gem', 28, 12, 34) + icon('gem', 12, 24, 40))
    yield notice('MarrovineY2_Icon_RedGem', 64, 64, icon('gem-dark', 0, 0, 64))
    yield notice('Buff_Rested', 64, 64, icon('moon', 0, 0, 64))
    # frames of notices and popups
    yield notice('UpgradeNotification', 40, 40, plate('plum', r=CONTROL, rim=2))
    yield notice('GoldNotificationBoxBackground', 190, 60, plate('yellow', w=190, h=60, r=CONTROL, rim=2))
    yield notice('Event_NotificationBackground', 190, 60, plate('blue', w=190, h=60, r=CONTROL, rim=2))
    yield notice('ThickBorderBlueTop', 40, 40, plate('plum', rim=4))
    yield notice('ThickBorderBlue_Bottom', 40, 40, plate('plum', rim=4))
    for name in ('FormationAbilityLeftTop', 'FormationAbilityLeftBottom', 'FormationAbilityRight'):
        yield notice(name, 40, 40, plate('plum', r=CONTROL, rim=2))
    for name in ('HeroAttackDetailsContainer', 'HeroAttackDetailsContainer_TallTitle'):
        yield drawn(name, 100, 60, [[attack_box(28)]] + [[attack_box(20)]] * 3, sheet='shopUI')
    # worn equipment: plain, shiny and golden boxes of each rarity
    yield drawn('BottomBar_TinyEquipBox', 24, 24, [[box(0, 0, 24, 24, SMALL, rim) + box(2, 2, 20, 20, SMALL - 1, colour) for colour in ('#33264d', *(RARITY[g] for g in GRADES[:5]))] for rim in (INK, '#dfe8f5', '#ffd34a')], sheet='shopUI')
    yield notice('Loot_UIPigmentMarker', 40, 6, '<rect width="40" height="6" rx="3" fill="#fff"/>', pivot=(20, 3))
    # streams
    yield notice('Stream_PlayButton', 32, 32, f'<circle cx="16" cy="16" r="16" fill="{INK}" opacity=".7"/>' + path(PLAY, '#fff'))
    yield notice('Stream_LiveIndicator', 14, 14, '<circle cx="7" cy="7" r="7" fill="#f0525a"/>')
    yield notice('Stream_RewardsBox', 40, 30, plate('plum', w=40, h=30, r=SMALL, rim=2))
    yield notice('Stream_RewardsAmountContainer', 24, 16, box(0, 0, 24, 16, 8, INK))
    # consoles
    for name in ('ConsoleDialogBorder', 'ConsoleBorderThin'):
        yield notice(name, 40, 40, frame())
    yield notice('ConsoleDialogBanner', 40, 40, box(0, 0, 40, 40, SMALL, '#33264d'))
    yield notice('ConsoleQuestAnnounceBanner', 40, 40, f'<rect width="40" height="40" fill="{INK}" opacity=".75"/>')
    yield notice('ConsoleQuestAnnounceIconBackground', 80, 80, frame(size=80))
    yield notice('ConsoleQuestAnnounceIconCurrent', 64, 64, icon('news', 0, 0, 64))
    yield notice('ConsoleTipUnlocked', 32, 32, icon('info', 0, 0, 32))
    yield notice('ConsoleTipLocked', 32, 32, icon('lock', 0, 0, 32))
