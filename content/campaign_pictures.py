"""What stands on the campaign map: banners with campaigns, marks of adventures, and the rows of their list."""
from interface import CONTROL, CREAM, INK, PALETTE, box, icon, nest, text
from interface_pictures import STATES, drawn, path, still

HARD = '#a6e05e', '#ffd765', '#ff9a4a', '#f0525a'       # by difficulty
LOCKED, HONEY = '#7d718f', '#ffd765'
CAMPAIGNS = {   # name of the picture: words, sign, ground
    'campaign_button_lanterns': ('Forty-Two Lamps', 'a-lamp', '#7d56a6'), 'campaign_button_soup': ('Soup Week', 't-spoon', '#ee8b35'), 'campaign_button_boots': ('Boot Fair', 'g-boots', '#2c9a96'),
    'TimeGate_Button_NoText': ('', 'gate', '#b78fd6'), 'Trials_Button_NoText': ('', 'cup', '#3f8a55'),
}


def banner(tone, w=160, h=140):
    """Cloth with a tail like a swallow's. It gets darker where the client stretches it, from .1 to .25 of its height."""
    def d(i):
        return f'M{i},0H{w-i}V{h-1-i*1.5}L{w/2},{h-27-i*.8}L{i},{h-1-i*1.5}Z'
    return (f'<linearGradient id="cloth" gradientUnits="userSpaceOnUse" x1="0" y1="{h*.1}" x2="0" y2="{h*.25}"><stop offset="0" stop-color="{tone[0]}"/><stop offset="1" stop-color="{tone[1]}"/></linearGradient>'
            + path(d(0), INK) + path(d(2), '#c98f45') + path(d(5), INK) + path(d(7), 'url(#cloth)'))


def campaign(words, sign, tone, state):
    """The name lies low, so that a lock in the middle hides no letter."""
    light = .3 if 'hover' in state else .16
    o = nest(0, 0, 144, 56, CONTROL, (0, INK), (2, '#ffe9b0' if 'hover' in state else '#d9ab6b'), (4, tone))
    o += f'<clipPath id="in"><rect x="4" y="4" width="136" height="48" rx="5"/></clipPath><g clip-path="url(#in)"><circle cx="72" cy="18" r="40" fill="#fff" opacity="{light}"/><circle cx="72" cy="18" r="24" fill="#fff" opacity="{light}"/><rect y="35" width="144" height="20" fill="{INK}" opacity=".5"/></g>'
    return o + icon(sign, 56, 3, 32) + (text(72, 48, 13, words, line=1.6) if words else '')


def bead(colour, r=7):
    return f'<circle cx="{r}" cy="{r}" r="{r}" fill="{INK}"/><circle cx="{r}" cy="{r}" r="{r-2}" fill="{colour}"/><circle cx="{r*.78:.1f}" cy="{r*.75:.1f}" r="{r*.24:.1f}" fill="#fff" opacity=".75"/>'


def more():
    return bead(LOCKED) + path('M7,3.5V10.500M3.500,7H10.5', 'none', 0, f'stroke="{CREAM}" stroke-width="2" stroke-linecap="round"')


def flag():
    """Nothing left to do here."""
    d = 'M9,8L34,14L24,22L33,31L9,27Z'
    pole = '<path d="M6,44V6" stroke="{}" stroke-width="{}" stroke-linecap="round"/>'
    return pole.format(INK, 8) + path(d, INK, 5) + pole.format('#d9ab6b', 4) + path(d, '#8ed04f') + path('M9,8L34,14L28,19L9,16Z', '#c8f08a')


def pointer():
    """Points down at a place with rewards that are worth a walk."""
    def d(i):
        return f'M{4+i},{4+i}H{80-i}V{66-i}L42,{94-i*1.6}L{4+i},{66-i}Z'
    return path(d(0), INK, 7) + path(d(1), 'url(#brass)') + path(d(7), INK) + path(d(9), '#3a2a52')


def row(line, ground):
    return nest(0, 0, 40, 40, CONTROL, (0, INK), (2, line), (4, ground))


def arrow(d, colour):
    return path(d, INK, 5) + path(d, colour)


def for_consoles(shop):
    yield shop('ConsoleModalSelectorBackground', 40, 40, box(0, 0, 40, 40, 0, '#1d1430') + box(0, 36, 40, 2, 0, '#eeb552'))
    yield shop('ConsoleSelectArrow', 24, 24, arrow('M5,3L20,12L5,21Z', HONEY))
    yield shop('ConsoleModalSectionArrow', 32, 32, path('M10,3L24,16L10,29L10,21L15,16L10,11Z', '#fff'))
    yield shop('ConsoleCheckboxSelect', 32, 32, icon('tick', 0, 0, 32))
    yield shop('ConsoleBulletCross', 32, 32, icon('cross', 0, 0, 32))
    yield shop('GamepadDifficultyMarker', 14, 14, *(bead(c) for c in (*HARD, '#7cc4ff')))
    yield shop('GamepadVariantIndicator', 16, 40, path('M3.500,-2V28Q3.500,36 13,36', 'none', 0, 'stroke="#8f82a6" stroke-width="3" stroke-linecap="round"'))
    for name, sign, tone in (('TimegateMapBox', 'gate', '#4a3470'), ('TrialsMapBox', 'cup', '#2b5a45')):
        yield shop(name, 276, 173, box(0, 0, 276, 173, 8, tone) + '<circle cx="138" cy="100" r="92" fill="#fff" opacity=".1"/><circle cx="138" cy="100" r="58" fill="#fff" opacity=".1"/>' + icon(sign, 90, 52, 96))


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    yield shop('CampaignMapBanner', 160, 140, banner(('#b5493f', '#7d2f3d')))
    yield shop('TimeGate_Banner', 160, 140, banner(('#3f72b8', '#37477f')))
    yield shop('CampaignMapSelection', 40, 40, f'<rect x="2.500" y="2.500" width="35" height="35" rx="11" fill="none" stroke="{INK}" stroke-width="5"/><rect x="3" y="3" width="34" height="34" rx="10.500" fill="none" stroke="{HONEY}" stroke-width="2.400"/>')
    yield shop('CampaignMap_Lamp', 44, 44, icon('a-lamp', 0, 0, 44))
    for name, look in CAMPAIGNS.items():
        yield shop(name, 144, 56, *(campaign(*look, s) for s in STATES))
    marks = [bead(c) for c in (LOCKED, *HARD)] + [more()]
    for i in range(11):
        yield drawn(f'AdventureIndicator{i + 1}', 14, 14, [marks, marks], pivot=(7, 7), sheet='shopUI')
    yield shop('UI_DifficultyIcon', 14, 14, *(bead(c) for c in (*HARD, '#7cc4ff')))
    yield shop('MapFlag', 40, 54, flag(), pivot=(6, 26))
    yield shop('Trials_LocationPointer', 84, 98, pointer(), pivot=(42, 94))
    # rows of the list: locked, at rest, under the pointer, chosen
    yield shop('UI_AdventureItemBox_Right', 40, 40, row('#453a5c', '#2d2146'), row('#6d5590', '#2d2146'), row('#a98fd0', '#43335f'), row(HONEY, '#54407a'))
    yield shop('UI_DropIndentArrow', 16, 40, path('M3.500,-2V28Q3.500,36 13,36', 'none', 0, 'stroke="#8f82a6" stroke-width="3" stroke-linecap="round"'))
    yield shop('AdventureList_BreakLine', 3, 40, box(0, 0, 2, 40, 0, INK, 'opacity=".55"') + box(2, 0, 1, 40, 0, '#fff', 'opacity=".14"'))
    yield shop('AdventureList_BreakLineHorz', 40, 3, box(0, 0, 40, 2, 0, INK, 'opacity=".55"') + box(0, 2, 40, 1, 0, '#fff', 'opacity=".14"'))
    yield shop('Icon_SmallGoArrow_Green', 32, 32, arrow('M9,5L27,16L9,27Z', CREAM))
    yield shop('DivineFavorArrow', 32, 32, arrow('M3,11H16V4L29,16L16,28V21H3Z', 'url(#brass)'))
    yield shop('GamepadTutorialArrow', 36, 36, arrow('M11,3H25V16H32L18,32L4,16H11Z', 'url(#brass)'), pivot=(18, 34))
    yield from for_consoles(shop)
    yield shop('UI_Event_CurrencyIconBox', 40, 40, nest(0, 0, 40, 40, CONTROL, (0, INK), (2, PALETTE['gold']), (4, '#241a38')))
