"""Icons of the interface, and the pictures by which attacks, abilities, adventures and places are known."""

from interface import CHEST_SIGNS, INK, box, icon, text
from interface_pictures import path, still, tile
from kit import PALETTE, burst, limb

# name the client asks for: drawing in art/interface.py
MENU = {    # fills its button but for two pixels on each side, so it brings its own air
    'Icon_Settings': 'settings', 'Icon_InfoSubMenu': 'book', 'Icon_Store': 'shop', 'Icon_Chests': 'chest', 'Icon_Divine': 'bless', 'UI_TimeGateIcon': 'gate', 'Icon_Patron': 'crown', 'Icon_TrialsofZhavarr': 'torch',
    'Icon_LegendaryForge': 'anvil', 'Icon_Prestige': 'hourglass', 'Icon_PrestigeGreen': 'hourglass', 'Icon_Achieve': 'cup', 'Icon_Book': 'diary', 'Icon_Collection': 'album', 'ButtonIcon_Collections': 'cards', 'ButtonIcon_GuideQuests': 'compass',
}
LARGE = {   # fitted into a box by the client
    'Icon_MusicPlayer': 'note', 'Icon_SelfDPS': 'sword', 'Icon_GlobalDPS': 'swords', 'Icon_UnlockUltimate': 'star', 'Icon_UnlockAbility': 'wand', 'Icon_UpgradeAbility': 'up', 'Icon_GoldFind': 'coins', 'Icon_Specialization': 'fork',
    'Icon_IncreaseHealth': 'heart', 'Icon_Taunt': 'shield', 'Icon_NoUpgrade': 'done', 'Icon_UI_BossSkull': 'skull', 'Icon_ObjectiveTimer': 'clock', 'Icon_InventoryBag2': 'bag', 'Icon_Familiar': 'paw',
    'Icon_BottomBar_MultiParty': 'people', 'MultiPlay_AreaIcon': 'map', 'Icon_Social_News': 'news', 'Icon_Social_Forums': 'quill', 'Icon_Social_Social': 'help', 'Icon_SaveFormation': 'save',
    'Icon_SaveFolder': 'folder', 'NoPatronIcon': 'signpost', 'CloseX': 'close', 'White_Info_Icon': 'info', 'Icon_Details': 'info', 'GemIcon': 'gem', 'WeeklyChallenge_Star': 'star', 'Icon_Swap': 'swap',
}
SMALL = {   # shown as large as they are: name: (drawing, size, centred)
    'Icon_GoldButton': ('coin', 24, True), 'Icon_General_GoldBG': ('coin', 24, False), 'Icon_TikkorCore': ('works', 40, True), 'Icon_Hotkey': ('key', 30, False), 'MainScreen_Icon_SelfDamage': ('sword', 36, False), 'SingleCheckIcon': ('tick', 36, True), 'Icon_ValdrunCombineUpgrades': ('up', 26, False),
    'NewIconLarge': ('bud', 48, True), 'Icon_Circle_MultiParty': ('people', 30, False), 'Icon_HealthShield': ('shield', 32, True),
}
NAMED = {   # what the tables call it: drawing
    'newsletter': 'news', 'ultimate_hedda': 'u-door', 'ultimate_tamsin': 'u-needles', 'ultimate_orlo': 'u-flame', 'ultimate_marta': 'u-honey', 'ultimate_flick': 'u-smoke', 'ultimate_bodo': 'u-bell', 'ultimate_nils': 'u-anchor', 'ultimate_bramble': 'u-fork', 'ultimate_ilse': 'u-pin',
    'ultimate_pelle': 'u-parcel', 'ultimate_greta': 'u-barrel', 'ultimate_fenn': 'u-fiddle', 'ability_pelle': 'a-letter', 'ability_greta': 'a-lid', 'ability_fenn': 'a-tune',
    'ability_hedda': 'a-door', 'ability_tamsin': 'a-spool', 'ability_orlo': 'a-lamp', 'ability_marta': 'a-bees', 'ability_flick': 'a-brush', 'ability_bodo': 'a-rope', 'ability_nils': 'a-knot', 'ability_bramble': 'a-flower', 'ability_ilse': 'a-bread',
    'ability_hedda_2': 'pointer', 'ability_hedda_3': 'lock', 'ability_tamsin_2': 'a-stitch', 'ability_tamsin_3': 'a-tape', 'ability_orlo_2': 'torch', 'ability_orlo_3': 'wick',
    'ability_marta_2': 'bee', 'ability_marta_3': 'ladle', 'ability_flick_2': 'a-clover', 'ability_flick_3': 'ladder', 'ability_bodo_2': 'bud', 'ability_bodo_3': 'clock',
    'ability_nils_2': 'ticket', 'ability_nils_3': 'a-oars', 'ability_bramble_2': 'a-quills', 'ability_bramble_3': 'a-ball', 'ability_ilse_2': 'a-dough', 'ability_ilse_3': 'basket',
    'ability_pelle_2': 'signpost', 'ability_pelle_3': 'receipt', 'ability_greta_2': 'nobody', 'ability_greta_3': 'a-roll', 'ability_fenn_2': 'note', 'ability_fenn_3': 'star',
    'gear_hat': 'g-hat', 'gear_coat': 'g-coat', 'gear_boots': 'g-boots', 'chest_silver': 'chest-silver', 'chest_gold': 'chest',
    'potions_damage': 'swords', 'potions_gold': 'coins', 'potions_health': 'heart', 'potions_clicks': 'fist', 'potions_haste': 'hourglass', 'potions_cores': 'clock', 'potions_gems': 'gem',
    'core_egg': 'egg', 'core_kitchen': 'clock', 'core_cuckoo': 'cuckoo', 'core_longcase': 'longcase',
    'gem': 'gem', 'wick': 'wick', 'shield_heart': 'heart',
    'influence': 'seal', 'receipt': 'receipt', 'acorn': 'acorn', 'ladleful': 'ladle',
    'token_spoon': 't-spoon', 'token_lace': 'lace', 'gem_dark': 'gem-dark', 'gem_dark_quest': 'gem-dark', 'crouton': 'crouton', 'buckle': 'buckle', 'ticket_stub': 'ticket', 'resin_flask': 'flask', 'resin_flask_old': 'flask-old', 'chestnut': 'chestnut', 'ember': 'ember',
    'trials_scale': 'cone-scale', 'trials_door': 'u-door', 'trials_kettle': 'kettle', 'trials_ladder': 'ladder', 'trials_purse': 'bag', 'trials_way': 'signpost', 'weather_drizzle': 'drizzle', 'weather_hail': 'hail', 'weather_thunder': 'thunder', 'weather_washing': 'washing', 'season_nights': 'moon', 'season_windows': 'window', 'petal': 'petal', 'breeze': 'breeze',
    'mark_nights': 'mark-nights', 'mark_windows': 'mark-windows',
}
# They differ only in colour, which not everybody can tell apart, so each has a sign too.
POTIONS = {'red': ('#f0525a', 'swords'), 'blue': ('#5cc8ff', 'hourglass'), 'green': ('#8ed04f', 'heart'), 'violet': ('#c58af0', 'fist'), 'gold': ('#ffc845', 'coins')}


CARD = 92       # what comes out of chests: as large as on its card


def white(d):
    """Plain marks that the client colours."""
    return path(d, '#fff')


def signed(thing, sign, size, *colour):
    """With a sign in the upper left corner: the inventory's count covers the lower right one."""
    return icon(thing, 0, 0, size, *colour) + icon(sign, 0, 0, size * .56)


def scene(sky, ground, mark, extra=''):
    """A small picture for an adventure: a sky, a hill, and what it is about."""
    return (f'<clipPath id="in"><rect x="2.500" y="2.500" width="91" height="91" rx="9"/></clipPath>' + box(0, 0, 96, 96, 11, INK) + f'<g clip-path="url(#in)"><rect width="96" height="96" fill="{sky[0]}"/><circle cx="66" cy="30" r="34" fill="{sky[1]}" opacity=".55"/><circle cx="66" cy="30" r="16" fill="{sky[1]}"/>'
            f'<path d="M0,62Q26,46 50,58T96,54V96H0Z" fill="{ground[0]}"/><path d="M0,78Q30,62 60,76T96,72V96H0Z" fill="{ground[1]}"/>{extra}</g>' + (icon(mark, 14, 20, 68) if mark else ''))


def pictures():
    for name, drawing in MENU.items():
        yield still(name, 64, 64, icon(drawing, 5, 4, 54), sheet='IconPack')
    for name, drawing in LARGE.items():
        yield still(name, 64, 64, icon(drawing, 0, 0, 64), sheet='IconPack')
    # the gamepad's interface shows a frame by the upgrade's type: the last numbers in upgrade_def.cpp
    yield still('UI_UpgradeIcon', 64, 64, *(icon(drawing, 0, 0, 64) for drawing in ('sword', 'star', 'swords', 'fork', 'heart', 'shield', 'coins', 'up', 'wand')), sheet='IconPack')
    for name, (drawing, size, centred) in SMALL.items():
        yield still(name, size, size, icon(drawing, 0, 0, size), pivot=(size / 2, size / 2) if centred else (0, 0), sheet='IconPack')
    for name, drawing in NAMED.items():
        yield still(name, 64, 64, icon(drawing, 0, 0, 64), sheet='IconPack')
    yield still('Icon_KillMonster', 64, 64, tile('beast'), sheet='IconPack')
    yield still('Icon_KillBoss', 64, 64, tile('skull'), sheet='IconPack')
    corner = 'M20,6L36,34H4Z'
    yield still('Warning_Icon', 40, 40, path(corner, INK, 9) + path(corner, '#ffc845', 4) + path('M18,13H22L21.300,25H18.700ZM18.300,28H21.700V31.500H18.300Z', INK), sheet='IconPack')
    yield still('Shop2Exclamation', 32, 32, f'<circle cx="16" cy="16" r="16" fill="{INK}"/><circle cx="16" cy="16" r="13.500" fill="#ee5a44"/>' + path('M13.700,6.500H18.300L17.500,18.500H14.500Z', '#fff') + '<circle cx="16" cy="23" r="2.500" fill="#fff"/>', sheet='IconPack')
    yield still('no_entry', 44, 44, f'<circle cx="22" cy="22" r="22" fill="{INK}"/><circle cx="22" cy="22" r="19.500" fill="#ee5a44"/>' + box(8, 17, 28, 10, 3, '#fdf8ea'), pivot=(22, 33), sheet='IconPack')   # on the portrait of a hero who may not fight here, above his name
    yield still('no_potion', 64, 64, f'<g opacity=".5">{icon("potion", 0, 0, 64, "#8d8ca3")}</g>', sheet='IconPack')
    for name, (colour, sign) in POTIONS.items():
        yield still(f'potion_{name}', CARD, CARD, signed('potion', sign, CARD, colour), sheet='IconPack')
    for name, sign in CHEST_SIGNS.items():
        yield still(f'chest_{name}', 64, 64, signed(f'chest-{name}', sign, 64), sheet='IconPack')
    yield still('potion_pot', CARD, CARD, icon('stewpot', 0, 0, CARD), sheet='IconPack')
    yield still('Icon_UI_Lock', 18, 25, icon('lock', -2.5, 1, 23), sheet='valdrunsUI')
    yield still('Icon_UI_Unlock', 18, 25, icon('padlock-open', -2.5, 1, 23), sheet='valdrunsUI')
    yield still('Icon_AreaNav', 14, 18, icon('arrow', -3, -1, 20), sheet='valdrunsUI')
    arrows = 'M1.5,3.5L9,10L1.5,16.5V12.200L4.500,10L1.500,7.800ZM9.5,3.5L17.500,10L9.5,16.5V12.200L12.500,10L9.500,7.800Z'
    yield still('Icon_AreaAutoProgress', 20, 20, path(arrows, INK, 3) + white(arrows), sheet='valdrunsUI')
    tick = 'M3,9L8,4.500L14,11L33,0L40,6L16,32Z'
    yield still('Icon_QuestCompleteArrow', 44, 36, f'<g transform="translate(1,1)">' + path(tick, INK, 5) + path(tick, '#5fb84a') + path('M3,9L8,4.500L14,11L33,0L35,2L15,21Z', '#c9f58a') + '</g>', sheet='valdrunsUI')
    yield still('CheckmarkWhite', 32, 32, white('M3,17L8,11.500L13.500,17.500L25,4.500L30,9.500L14,27Z'), sheet='valdrunsUI')
    yield still('BlessingDialog_Note', 64, 64, white('M26,6H38L36,40H28Z') + '<circle cx="32" cy="51" r="7" fill="#fff"/>', sheet='valdrunsUI')
    yield still('WeeklyChallenge_Swipe', 150, 8, path(limb('4,4,0 40,3.5,2.600 100,4.500,2.800 146,3.500,0'), PALETTE['red']), pivot=(75, 4), sheet='valdrunsUI')
    yield still('Finger', 180, 180, icon('pointer', 0, 0, 180), sheet='valdrunsUI')
    for size in (8, 14, 16, 32):
        yield still(f'circle_{size}', size, size, f'<circle cx="{size/2}" cy="{size/2}" r="{size/2}" fill="#fff"/>', sheet='sharedUI')
    yield still('circle_16_centered', 16, 16, '<circle cx="8" cy="8" r="8" fill="#fff"/>', pivot=(8, 8), sheet='sharedUI')
    yield still('LoadingCircle', 64, 64, *(icon('cog', 0, 0, 64, turn=k * 3) for k in range(15)), pivot=(32, 32), sheet='sharedUI')
    yield still('empty', 2, 2, '', sheet='valdrunsUI')
    yield still('nothing_to_read', 2, 2, '', sheet='valdrunsUI_NoText')           # pictures with lettering are texts in other languages
    dusk, night, snow = (('#8cc3c2', '#ffefb4'), ('#b5ca71', '#7da353')), (('#374382', '#fff4cf'), ('#547aa6', '#3d628f')), (('#a9c3e6', '#fff3e0'), ('#dfe4f1', '#bfd1e8'))
    for name, (sky, ground), mark in (('adventure_road', dusk, 'a-lamp'), ('adventure_bog', (('#7fa6a8', '#f6ee9a'), ('#6f8f6a', '#4f7358')), 'beast'), ('adventure_bell', snow, 'u-bell'), ('adventure_stroll', dusk, 'bag'), ('campaign_lanterns', night, 'a-lamp'),
                                     ('event_soup', dusk, 'pot'), ('event_boots', snow, 'g-boots'), ('event_cellar', night, 'cellar'), ('adventure_soup', dusk, 't-spoon'), ('adventure_boots', snow, 'lace'), ('adventure_ladle', dusk, 'ladle'), ('adventure_recipe', dusk, 'diary'), ('adventure_glass', snow, 'glass'), ('adventure_tape', snow, 'a-tape'), ('adventure_sheets', dusk, 'washing'), ('campaign_gates', night, 'gate'), ('campaign_trials', night, 'torch')):
        yield still(name, 96, 96, scene(sky, ground, mark), sheet='IconPack')
    # notices at the top of the battle, with their names; the close button covers the right corner, a deal's chest the middle
    for name, (sky, ground), mark, word in (('notice_evening', night, 'news', 'Notice'), ('notice_votes', dusk, 'quill', 'Vote'), ('notice_deal', night, '', 'Daily Deal'), ('notice_offer', dusk, 'bag', 'Offer'),
                                            ('notice_chests', dusk, 'chest-silver', '2 for 1'), ('notice_apron', dusk, 'chest', 'Free Apron'), ('notice_supper', night, 'stewpot', 'Supper'),
                                            ('notice_soup', dusk, 'pot', 'Soup Week'), ('notice_boots', snow, 'g-boots', 'Boot Fair'), ('notice_cellar', night, 'cellar', 'The Cellar')):
        yield still(name, 110, 107, f'<g transform="scale(1.146,1.115)">{scene(sky, ground, mark)}</g>' + text(7, 19, 13, word, anchor='start'), sheet='IconPack')
    # the head of nobody in particular: for whoever has no portrait
    yield still('portrait_nobody', 170, 160, '<rect width="170" height="160" fill="#b9b2c8"/><circle cx="61" cy="48" r="120" fill="#fff" opacity=".3"/><circle cx="61" cy="48" r="67" fill="#fff" opacity=".3"/>' + icon('nobody', 25, 30, 120), sheet='PortraitPack')
    yield still('Icon_ClickDamage', 161, 152, click_damage(), sheet='PortraitPack')


def click_damage():
    """The player's own card: a fist, and what it does."""
    a, b = burst('84,74 62,57 .55 9 5'), burst('84,74 37,34 .5 9 5')
    return '<rect width="161" height="152" fill="#8fd0c4"/><circle cx="62" cy="52" r="66" fill="#fff" opacity=".35"/>' + path(a, INK, 7) + path(a, '#ffc845') + path(b, '#fff8dc') + icon('fist', 41, 30, 88)
