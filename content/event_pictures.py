"""Special events: the frames of their dialog, and the lettering of each."""
from dialog_pictures import glow
from interface import CONTROL, INK, PANEL, box, flair, icon, nest, text
from interface_pictures import path, plate, still

TITLES = {'event_title_soup': ('Soup Week', 'pot', 'ladle'), 'event_title_boots': ('Boot Fair', 'g-boots', 'lace')}
TABS = {'event_tab_soup': 'pot', 'event_tab_boots': 'g-boots', 'event_tab_barrel': 'u-barrel', 'event_tab_fiddle': 'u-fiddle', 'event_tab_heroes': 'people'}
CARD = 230, 335     # of the year's hero


def tab(rim):
    """Open on its right, where it grows out of the dialog. What is inside is coloured by code, like the dialog beside it."""
    def ring(a, b, colour):
        return path(f'M40,{a}H{PANEL}A{PANEL-a},{PANEL-a} 0 0 0 {a},{PANEL}V{40-PANEL}A{PANEL-a},{PANEL-a} 0 0 0 {PANEL},{40-a}H40V{40-b}H{PANEL}A{PANEL-b},{PANEL-b} 0 0 1 {b},{40-PANEL}V{PANEL}A{PANEL-b},{PANEL-b} 0 0 1 {PANEL},{b}H40Z', colour)
    return ring(0, 7, INK) + ring(2, 5, rim)


def ring(rim):
    """A frame without a middle; its inner edge hides the corners of what is in it."""
    return f'<path d="M{CONTROL},0H{40-CONTROL}A{CONTROL},{CONTROL} 0 0 1 40,{CONTROL}V{40-CONTROL}A{CONTROL},{CONTROL} 0 0 1 {40-CONTROL},40H{CONTROL}A{CONTROL},{CONTROL} 0 0 1 0,{40-CONTROL}V{CONTROL}A{CONTROL},{CONTROL} 0 0 1 {CONTROL},0ZM9,6Q6,6 6,9V31Q6,34 9,34H31Q34,34 34,31V9Q34,6 31,6Z" fill="{INK}" fill-rule="evenodd"/>' + f'<rect x="3.500" y="3.500" width="33" height="33" rx="{CONTROL-3}" fill="none" stroke="{rim}" stroke-width="3"/>'


def banner(tones, w=348, h=50):
    """Cloth with two tails."""
    def tail(k):
        x = w / 2
        return path(f'M{x+k*(x-36)},10H{x+k*x}L{x+k*(x-14)},28L{x+k*x},46H{x+k*(x-36)}Z', INK, 4) + path(f'M{x+k*(x-36)},12H{x+k*(x-4)}L{x+k*(x-17)},28L{x+k*(x-4)},44H{x+k*(x-36)}Z', tones[1])
    return (tail(-1) + tail(1) + nest(20, 0, w - 40, 42, 5, (0, INK), (2, tones[1])) + box(22, 2, w - 44, 18, 3, tones[0])
            + f'<path d="M28,6.500H{w-28}M28,35.500H{w-28}" stroke="#fff" stroke-opacity=".5" stroke-width="1.500" stroke-dasharray="6 5"/>')


def light(x, y, rx, ry, colour, strength):
    """Soft light, cut off by the box that it is in."""
    return f'<radialGradient id="l{x}{y}"><stop offset="0" stop-color="{colour}" stop-opacity="{strength}"/><stop offset=".4" stop-color="{colour}" stop-opacity="{strength*.5}"/><stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient><ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#l{x}{y})"/>'


def year(w, h, is_main):
    """Behind a hero: the large one of the latest year, or a wide one."""
    rim, tone, x, y = ('url(#brass)', '#ffd98a', w // 2, h - 160) if is_main else ('#8fb0dd', '#8fc4f0', 66, h - 60)
    o = nest(0, 0, w, h, PANEL, (0, INK), (2, rim), (5, INK), (6, '#3d3059')) + f'<clipPath id="in"><rect x="6" y="6" width="{w-12}" height="{h-12}" rx="6"/></clipPath><g clip-path="url(#in)">'
    o += light(w // 2, h, w * .7, h * .7, tone, .6) + light(x, y, w * .52 if is_main else 104, h * .4 if is_main else 88, tone, .8) + '</g>'
    return o + (''.join(flair(a, b, sx, sy) for a, b, sx, sy in ((-4, -4, 1, 1), (w + 4, -4, -1, 1), (-4, h + 4, 1, -1), (w + 4, h + 4, -1, -1))) if is_main else '')


def card():
    """The year's hero stands on its ground; the upper part is dark for his name."""
    w, h = CARD
    o = plate('plum', w, h) + f'<clipPath id="in"><rect x="7" y="7" width="{w-14}" height="{h-14}" rx="5"/></clipPath><g clip-path="url(#in)"><rect width="{w}" height="{h}" fill="#f2b49a"/>'
    o += ''.join(f'<circle cx="90" cy="180" r="{r}" fill="#fff" opacity=".25"/>' for r in (150, 92)) + f'<rect y="257" width="{w}" height="80" fill="#c8845f"/>'
    o += '<linearGradient id="lid" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2a1740" stop-opacity=".85"/><stop offset=".6" stop-color="#2a1740" stop-opacity=".6"/><stop offset="1" stop-color="#2a1740" stop-opacity="0"/></linearGradient><rect width="230" height="90" fill="url(#lid)"/></g>'
    return o + nest(10, 299, 210, 26, CONTROL, (0, INK), (2, '#d8324a')) + box(13, 302, 204, 9, 4, '#ff8a6a')


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    yield shop('UI_Event_Tab', 40, 40, tab('#96704a'), tab('url(#brass)'))     # the second one is chosen
    yield shop('UI_Event_IconContainer', 40, 40, ring('#fff'))      # the client colours it
    yield shop('UI_Event_IconContainer_Gold', 40, 40, ring('url(#brass)'))
    yield shop('UI_Event_FancyContainer', 40, 40, nest(0, 0, 40, 40, CONTROL, (0, INK), (2, '#8a6a9c'), (4, '#33254d')))
    yield shop('UI_Event_FancyContainer_Title', 40, 21, nest(0, 0, 40, 21, 7, (0, INK), (2, '#8a6a9c'), (4, '#4b3a66')))
    yield shop('Event_GoldValdrunBanner', 348, 50, banner(('#ffd765', '#e08f2c')))
    yield shop('Event_BlueValdrunBanner', 348, 50, banner(('#5fb4e6', '#3568b8')))
    yield shop('Event_FeaturedYear', 296, 330, f'<g transform="translate(4,4)">{year(288, 322, True)}</g>', pivot=(4, 4))
    yield shop('Event_EarlierYear', 368, 118, year(368, 118, False))
    yield shop('LargeHeroDisplay_Container', *CARD, card())
    yield shop('Stream_PlayButton_Large', 128, 128, f'<circle cx="64" cy="64" r="62" fill="{INK}" opacity=".7"/><circle cx="64" cy="64" r="58" fill="none" stroke="#fff" stroke-width="6"/>' + path('M48,34L98,64L48,94Z', '#fff', 6), pivot=(64, 64))
    yield shop('event_tab_glow', 64, 64, glow(64, 64, '#ffd98a', .6))
    for name, (words, left, right) in TITLES.items():
        yield shop(name, 390, 62, glow(390, 62, '#ffd98a', .35) + text(195, 45, 42, words, '#fff0b8') + icon(left, 15, 1, 60) + icon(right, 315, 2, 58))
    for name, sign in TABS.items():
        yield shop(name, 64, 64, icon(sign, 0, 0, 64))
