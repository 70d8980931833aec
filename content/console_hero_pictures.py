"""What the consoles' menu shows of a hero: cards for his attacks and feats, his health, the bonus of a score."""
from console_battle_pictures import juice
from interface import CONTROL, INK, PANEL, nest
from interface_pictures import DRAWN_WITH, drawn, felt, still


def card(tone, line='#a8794e'):
    return felt('felt', tone, 5, 40, True) + nest(0, 0, 40, 40, CONTROL, (0, INK), (2, line), (4, INK), (5, 'url(#felt)'))


def window():
    """A brass frame; its ink hides the corners of what stands behind it."""
    outer, hole = 'M12,0H28Q40,0 40,12V28Q40,40 28,40H12Q0,40 0,28V12Q0,0 12,0Z', 'M12,6H28Q34,6 34,12V28Q34,34 28,34H12Q6,34 6,28V12Q6,6 12,6Z'
    return f'<path d="{outer}{hole}" fill="{INK}" fill-rule="evenodd"/><rect x="3.500" y="3.500" width="33" height="33" rx="{PANEL-3.5}" fill="none" stroke="url(#brass)" stroke-width="3"/>'


def pictures():
    made = [
        drawn('ConsoleCard', 40, 40, [[card('plum')], [card('night')], [card(('#241a38', '#241a38'), '#6d5f80')]], sheet='shopUI'),    # usual, calm, empty
        still('ConsoleHeroWindow', 40, 40, window(), sheet='shopUI'),
        still('ConsoleHeroShade', 208, 44, '<ellipse cx="104" cy="22" rx="104" ry="22" fill="#3b3a5c" opacity=".3"/>', pivot=(104, 22), sheet='shopUI'),
        still('ConsoleStatModBackground', 34, 20, nest(0, 0, 34, 20, 10, (0, INK), (2, 'url(#brass)')), sheet='shopUI'),
        still('ConsoleHealthBarRed', 79, 28, juice('#ff8a6a', '#d8324a'), sheet='shopUI'),
    ]
    return [picture._replace(sources=(*DRAWN_WITH, 'console_battle_pictures.py', 'console_hero_pictures.py')) for picture in made]
