"""The trials: the mountain and who lives on it, the map of a campaign, and the boxes of their dialogs."""
import math
import random
import xml.etree.ElementTree as ET
from pathlib import Path

from dialog_pictures import glow
from interface import CONTROL, DEFS, INK, PANEL, box, icon, nest
from interface_pictures import felt, still
from kit import GLOW, NS, Figure, around, expand, inks, reach
from pictures import Frame, Picture
from scenery import mix, path

HERE = Path(__file__).resolve().parent
WIDE, HIGH = 988, 607       # a page of the dialog
PARTY = ('hedda', 462, 568), ('marta', 514, 558), ('nils', 564, 568), ('bodo', 612, 558), ('orlo', 664, 568)
# The map is drawn from MX, MY. In the tables it is 960 wide.
MX, MY, SCALE, MAP = 18, 75, 1.9625, (1884, 987)
PLACES = (200, 400), (330, 320), (460, 240), (590, 320), (720, 400)      # of the roles, as in tables/trials_role.json
SKY = ('<linearGradient id="height" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#241d4a"/><stop offset=".7" stop-color="#7a4f86"/></linearGradient>'
       '<linearGradient id="aside" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#1f1638" stop-opacity=".86"/><stop offset=".7" stop-color="#1f1638" stop-opacity=".62"/><stop offset="1" stop-color="#1f1638" stop-opacity="0"/></linearGradient>')


def at(x, y):
    return round(MX + x * SCALE), round(MY + y * SCALE)


class Drawing:
    """Collects the inks and lights that the parts of one picture need."""

    def __init__(self):
        self.defs = {}

    def soft(self, x, y, rx, ry, colour, power=1):
        """A glow without an edge."""
        stops = ''.join(f'<stop offset="{at}" stop-color="{colour}" stop-opacity="{o}"/>' for at, o in ((0, 1), (.35, .55), (.7, .14), (1, 0)))
        name = f's{colour[1:]}'
        self.defs[name] = f'<radialGradient id="{name}">{stops}</radialGradient>'
        return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#{name})" opacity="{power}"/>'

    def ink(self, px):
        name = f'i{round(px * 1000)}'
        self.defs[name] = inks(name, px)
        return name

    def inked(self, parts, x, y, px):
        """Parts, each (kind of ink, drawing in the units of a figure), with the origin at x, y."""
        o = ''
        for i, (kind, body) in enumerate(parts):
            clips, g = [], ET.fromstring(f'<g xmlns="{NS}">{body}</g>')
            expand(g, clips)
            for k, shape in enumerate(clips):
                self.defs[f'p{i}c{k}'] = f'<clipPath id="p{i}c{k}">{shape}</clipPath>'
            # unseen, it tells the filter how far light and line reach
            ET.SubElement(g, f'{{{NS}}}path', {'d': 'M' + 'L'.join(f'{a:.0f},{b:.0f}' for a, b in around(reach(g), 50)) + 'Z', 'fill': 'none'})
            drawn = ET.tostring(g, encoding='unicode').replace(f' xmlns="{NS}"', '').replace('url(#c', f'url(#p{i}c')
            o += f'<g filter="url(#{self.ink(px)}{kind})">{drawn}</g>'
        return f'<g transform="translate({x},{y}) scale({px})">{o}</g>'

    def standing(self, name, x, y, px):
        figure = Figure(str(HERE / 'art/figures' / f'{name}.svg'))
        self.defs[name] = figure.defs()
        return f'<g transform="translate({x},{y}) scale({px})">{figure.svg(None, self.ink(px))}</g>'

    def frame(self, body, w, h):
        return [[Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}"><defs>{GLOW}{DEFS}{SKY}{"".join(self.defs.values())}</defs>{body}</svg>', w, h, whole=True)]]


# ---- who lives up there ------------------------------------------------------------------------------------

def cone():
    """Zhavarr: a fir cone as large as a church that has never slept. Feet at 0, 0; 930 high."""
    r, o = random.Random(4), ''
    o += '<path blob="-250,-40 -300,-330 -210,-640 -60,-880 0,-930! 60,-880 210,-640 300,-330 250,-40 0,10" fill="#5b3540"/>'
    rows = 10
    for i in range(rows):
        t = i / (rows - 1)
        cy, half = -840 + 830 * t, 70 + 250 * math.sin(min(1, t * 1.12) * math.pi * .56)
        n = max(2, round(half / 52)) + i % 2
        order = sorted(range(n), key=lambda k: -abs(k - (n - 1) / 2))
        for k in order:
            u = (k - (n - 1) / 2) / ((n - 1) / 2)
            x, wide, high = half * math.sin(u * 1.25), (50 + 26 * t) * (1 - .34 * abs(u)), 96 + 34 * t
            tone = mix('#b5713f', '#7d4a3c', min(1, max(0, .35 + u * .5 + r.uniform(-.08, .08))))
            turn = u * 34
            shape = lambda k, up=0: f'{-wide*k:.0f},{high*.3:.0f} {-wide*.9*k:.0f},{-high*.3-up:.0f} 0,{-high-up*1.6:.0f}! {wide*.9*k:.0f},{-high*.3-up:.0f} {wide*k:.0f},{high*.3:.0f} 0,{high*.62:.0f}'
            o += f'<g transform="translate({x:.0f},{cy:.0f}) rotate({turn:.0f})"><path blob="{shape(1.1, 9)}" fill="#4b2a38"/><path blob="{shape(1)}" fill="{tone}"/>'
            o += f'<path class="on" blob="{-wide*1.1:.0f},{-high*.3:.0f} 0,{-high*.56:.0f} {wide*1.1:.0f},{-high*.3:.0f} {wide:.0f},{-high*1.3:.0f} {-wide:.0f},{-high*1.3:.0f}" fill="{mix(tone, "#f7b566", .6)}"/></g>'
    snow = '<path blob="-96,-800! -70,-872 -20,-950 4,-968! 34,-940 78,-868 104,-792! 66,-812 48,-770 20,-806 -6,-748 -34,-800 -62,-776" fill="#f4f6ff"/><path class="on" blob="20,-980 60,-880 120,-780 70,-770 30,-860" fill="#c3cdee"/>'
    face = ''
    for x, s in ((-108, 1), (96, .92)):
        face += f'<ellipse cx="{x}" cy="{-402+10*s}" rx="{92*s}" ry="{88*s}" fill="#4b2a44" opacity=".75"/><ellipse cx="{x}" cy="-420" rx="{76*s}" ry="{74*s}" fill="#fff3c8"/>'
        face += f'<path d="M{x-60*s},{-396}q{20*s},4 {26*s},-10M{x+62*s},{-400}q{-18*s},6 {-28*s},-8M{x-50*s},-378q{18*s},-4 {22*s},-14" fill="none" stroke="#e0604a" stroke-width="5" stroke-linecap="round"/>'
        face += f'<circle cx="{x+8}" cy="-414" r="{27*s}" fill="#e8963a"/><circle cx="{x+8}" cy="-414" r="{15*s}" fill="$ink"/><circle cx="{x}" cy="-424" r="6" fill="#fff"/>'
        face += f'<path d="M{x-64*s},-338Q{x},{-306} {x+64*s},-340M{x-50*s},-318Q{x},{-290} {x+50*s},-320" fill="none" stroke="#35203f" stroke-width="9" stroke-linecap="round"/>'
    face += '<path class="lid" blob="-190,-426! -180,-486 -108,-514 -36,-486 -28,-430! -108,-452" fill="#8a5443"/><path blob="22,-430! 30,-484 96,-508 162,-480 170,-426! 96,-450" fill="#8a5443"/>'
    face += '<path limb="-214,-492,8 -130,-548,19 -54,-556,12" fill="#4b2a38"/><path limb="40,-556,12 120,-546,19 194,-486,7" fill="#4b2a38"/>'
    face += '<path blob="-92,-226! -40,-262 30,-262 84,-232! 92,-170 40,-120 -40,-118 -96,-164" fill="#4a1f36"/><path class="on" blob="-100,-270! -64,-222! -40,-186! -16,-226! 14,-226! 36,-190! 60,-228! 96,-270!" fill="#fff3c8"/><ellipse class="on" cx="-2" cy="-120" rx="54" ry="26" fill="#cf5a5a"/>'
    resin = '<path blob="-168,-330 -158,-356! -146,-330 -144,-262 -156,-240 -170,-262" fill="#f2a52e"/><path blob="136,-330 146,-352! 156,-330 158,-282 147,-264 136,-282" fill="#f2a52e"/>'
    return (('big', o), ('small', snow), ('small', face), ('small', resin))


def mountain():
    """The first page. Words and buttons lie on its left, so nothing is bright there."""
    d, r, wide, high = Drawing(), random.Random(9), WIDE, HIGH
    o = box(0, 0, wide, high, 0, 'url(#height)')
    for i in range(60):
        o += f'<circle cx="{r.uniform(0, wide):.0f}" cy="{r.uniform(0, 330):.0f}" r="{r.uniform(.8, 2.3):.1f}" fill="#fff3d2" opacity="{r.uniform(.25, .8):.2f}"/>'
    o += d.soft(668, 250, 400, 330, '#ff9a6a', .62) + d.soft(668, 220, 230, 230, '#ffd98a', .5)
    o += path(f'M0,420L120,330L190,372L330,262L430,350L520,300L840,310L910,250L{wide},330V{high}H0Z', '#4b3a78')
    o += path(f'M330,262L372,299L340,312L322,296L296,318L282,302Z', '#c9c4ea') + path(f'M910,250L948,284L922,290L902,282L884,292L872,282Z', '#c9c4ea')
    o += path(f'M250,{high}C360,470 470,430 560,424S800,414 {wide},446V{high}Z', '#8e86c0')
    o += f'<ellipse cx="676" cy="446" rx="196" ry="24" fill="#2a1f4a" opacity=".45"/>' + d.inked(cone(), 668, 448, .435)
    for a, b, turn, s in ((470, 470, -30, 15), (850, 462, 24, 17), (548, 486, 50, 11), (800, 500, -14, 13)):       # what it has shed
        o += f'<g transform="translate({a},{b}) rotate({turn}) scale({s/40})">' + path('M-40,12Q-36,-26 0,-44Q36,-26 40,12Q0,34 -40,12Z', '#b5713f', stroke=INK, stroke_width=9) + '</g>'
    o += path(f'M170,{high}C290,548 430,520 600,516S880,520 {wide},506V{high}Z', '#b9b3e0')
    o += path(f'M230,{high}C330,566 450,546 600,544S880,556 {wide},540V{high}Z', '#a39cd0')
    for name, a, b in PARTY:
        o += f'<ellipse cx="{a+3}" cy="{b}" rx="24" ry="5" fill="#2a1f4a" opacity=".4"/>' + d.standing(name, a, b, .128)
    o += box(0, 0, 470, high, 0, 'url(#aside)')
    ground = nest(0, 0, wide, high, CONTROL, (0, INK), (2, 'url(#brass)'), (5, INK))
    return d.frame(f'{ground}<clipPath id="page"><rect x="7" y="7" width="{wide-14}" height="{high-14}" rx="4"/></clipPath><g clip-path="url(#page)">{o}</g>', wide, high)


def lair():
    """The map of a campaign. Smoke rises from the kettle, at 700, 220 by the tables' measure."""
    d, r = Drawing(), random.Random(12)
    o = box(MX, MY, 1884, 987, 0, 'url(#height)')
    for i in range(90):
        o += f'<circle cx="{MX+r.uniform(0, 1884):.0f}" cy="{MY+r.uniform(0, 520):.0f}" r="{r.uniform(1, 2.8):.1f}" fill="#fff3d2" opacity="{r.uniform(.25, .8):.2f}"/>'
    o += d.soft(921, 300, 620, 440, '#ff9a6a', .6) + d.soft(921, 270, 330, 300, '#ffd98a', .5)
    # High windows show more sky above the picture, so its light ends below the upper edge.
    d.defs['sky'] = '<linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#241d4a"/><stop offset="1" stop-color="#241d4a" stop-opacity="0"/></linearGradient>'
    o += box(MX, MY, 1884, 150, 0, 'url(#sky)')
    o += path('M18,760L170,600L260,660L420,470L560,600L700,520L1150,520L1290,590L1440,430L1600,610L1730,540L1902,700V1062H18Z', '#4b3a78')
    for x, y in ((420, 470), (1440, 430), (170, 600), (1730, 540)):
        o += path(f'M{x},{y}L{x+48},{y+52}L{x+20},{y+48}L{x-4},{y+64}L{x-24},{y+46}L{x-44},{y+52}Z', '#c9c4ea', opacity=.9)
    x, y = at(700, 220)
    o += path(f'M{x-96},{y+62}C{x-150},{y+130} {x-190},{y+250} {x-280},{y+340}V{y+620}H{x+420}C{x+250},{y+440} {x+160},{y+150} {x+96},{y+62}Z', '#5d5294')
    # the mountain, in three terraces
    o += path('M18,1062V1000C140,930 200,890 290,830C380,790 420,800 470,740C560,650 620,660 690,560C730,480 760,436 800,430C880,418 960,418 1042,430C1084,436 1110,480 1152,560C1220,660 1290,650 1376,740C1420,800 1470,790 1560,830C1650,890 1760,930 1902,1000V1062Z', '#6f64a6')
    o += path('M800,430C880,418 960,418 1042,430C1084,436 1110,480 1152,560C1120,540 1090,560 1060,530C1020,560 980,520 930,548C880,520 850,556 800,532C770,556 730,540 690,560C730,480 760,436 800,430Z', '#eef0ff')
    o += path('M470,740C520,680 570,668 614,640C690,690 760,700 921,700S1150,690 1230,640C1290,668 1330,690 1376,740C1290,730 1240,760 1180,744C1100,772 1010,740 921,764C830,740 740,772 660,744C600,760 540,730 470,740Z', '#b9b3e0')
    o += path('M290,830C340,806 380,806 420,790C560,850 720,862 921,862S1290,850 1430,790C1480,806 1520,812 1560,830C1460,836 1420,868 1330,856C1200,900 1060,876 921,900C780,876 640,900 510,856C420,868 380,836 290,830Z', '#a39cd0')
    for x, y, h in ((376, 900, 90), (520, 930, 120), (600, 962, 96), (760, 948, 110), (1070, 952, 104), (1180, 936, 124), (1290, 960, 92), (1590, 920, 118), (1660, 950, 96), (1740, 944, 130), (1810, 980, 104)):
        for i in range(4):
            t, b, wide = y - h + i * h * .2, y - h + h * (.36 + i * .2), h * (.1 + i * .062)
            o += path(f'M{x},{t:.1f}L{x+wide:.1f},{b:.1f}Q{x},{b+h*.05:.1f} {x-wide:.1f},{b:.1f}Z', '#2f4a5e') + path(f'M{x},{t:.1f}L{x-wide:.1f},{b:.1f}L{x-wide*.3:.1f},{b-h*.03:.1f}Z', '#b9cce6', opacity=.6)
    p = [at(*q) for q in PLACES]
    way = f'M{p[0][0]},{p[0][1]}C{p[0][0]+130},{p[0][1]+10} {p[1][0]-150},{p[1][1]+30} {p[1][0]},{p[1][1]}S{p[2][0]-130},{p[2][1]+50} {p[2][0]},{p[2][1]}S{p[3][0]-150},{p[3][1]-60} {p[3][0]},{p[3][1]}S{p[4][0]-130},{p[4][1]-20} {p[4][0]},{p[4][1]}'
    o += f'<path d="{way}" fill="none" stroke="#4b3a78" stroke-width="26" stroke-linecap="round" opacity=".7"/><path d="{way}" fill="none" stroke="#ffe9b0" stroke-width="7" stroke-linecap="round" stroke-dasharray="1 19"/>'
    # the kettle that went ahead
    x, y = at(700, 220)
    o += path(f'M{x-90},{y+64}Q{x},{y+24} {x+90},{y+64}Q{x},{y+92} {x-90},{y+64}Z', '#c9c4ea') + d.soft(x, y + 42, 70, 46, '#ff9a4a', .9) + icon('u-flame', x - 20, y + 28, 40) + icon('kettle', x - 29, y - 17, 58)
    o += f'<ellipse cx="928" cy="452" rx="160" ry="18" fill="#2a1f4a" opacity=".4"/>' + d.inked(cone(), 921, 452, .372)
    return d.frame(f'<g transform="translate({-MX},{-MY})">{o}</g>', *MAP)




# ---- boxes ---------------------------------------------------------------------------------------------------

def page():
    """Lighter above."""
    return felt('quiet', ('#4d3868', '#33264d'), 7, 40, True) + nest(0, 0, 40, 40, CONTROL, (0, INK), (2, 'url(#brass)'), (5, INK), (7, 'url(#quiet)'))


def row(rim, ground):
    return nest(0, 0, 40, 40, CONTROL, (0, INK), (2, rim), (4, ground))


def shade(opacity=.82):
    """Over a picture, for something to be read."""
    return box(0, 0, 40, 40, 12, '#1d142e', f'opacity="{opacity}"') + '<rect x="1" y="1" width="38" height="38" rx="11" fill="none" stroke="#8a6a9c" stroke-opacity=".55" stroke-width="2"/>'


def pin(rim):
    """Its tip stands at the place."""
    def ring(k, fill):
        x, y = 52, 128
        return path(f'M{x},{y+k*.3:.1f}C{x-16},{y-26} {x-46-k},{y-44} {x-46-k},{y-76}A{46+k},{46+k} 0 0 1 {x+46+k},{y-76}C{x+46+k},{y-44} {x+16},{y-26} {x},{y+k*.3:.1f}Z', fill)
    return '<ellipse cx="52" cy="128" rx="26" ry="8" fill="#1d142e" opacity=".5"/>' + ring(5, INK) + ring(2, rim) + ring(-2, INK)


def stone():
    """Speaks to whoever is far away."""
    return (path('M4,21C2,8 18,6 26,10S40,24 34,34S6,38 4,21Z', '#b9b3c8', stroke=INK, stroke_width=3) + box(8, 17, 24, 13, 2, '#fdeecb')
            + '<path d="M11,21h18M11,25h12" stroke="#8a6a9c" stroke-width="1.500"/>')


def outcome(colour, sign):
    """Two signs with room for a word between them."""
    return glow(560, 76, colour, .55) + icon(sign, 20, 8, 60) + icon(sign, 480, 8, 60)


def pictures():
    def shop(name, w, h, *frames, **more):
        return still(name, w, h, *frames, sheet='shopUI', **more)
    sources = 'art/interface.py', 'art/kit.py', 'art/scenery.py', 'interface_pictures.py'
    yield Picture('trials_mountain', 'Trials/trials_mountain', (*sources, *(f'art/figures/{name}.svg' for name, _, _ in PARTY)), mountain)
    yield Picture('trials_lair', 'Trials/trials_lair', sources, lair)
    yield shop('Trials_Page', 40, 40, page())
    yield shop('Trials_Frame', 40, 40, nest(0, 0, 40, 40, PANEL, (0, INK), (2, 'url(#brass)'), (4, INK), (5, '#2a1f40')))
    yield shop('Trials_Row', 40, 40, row('#6d5590', '#372a50'), row('#8a6a9c', '#372a50'), row('#cdf56a', '#4a3a66'))      # free, taken, one's own
    yield shop('Trials_Slot', 40, 40, row('#6d5590', '#1d142e'), row('#6d5590', '#5a4a7c'))     # empty, filled
    yield shop('Trials_Box', 40, 40, nest(0, 0, 40, 40, CONTROL, (0, INK), (2, '#241a38')))
    yield shop('Trials_Shade', 40, 40, shade())
    yield shop('Trials_RolePin', 104, 138, pin('url(#brass)'), pin('#cdf56a'), pivot=(52, 128))
    yield shop('Trials_RolePinMask', 84, 84, '<circle cx="42" cy="42" r="42" fill="#fff"/>', pivot=(42, 118))
    yield shop('Trials_HealthBar', 40, 40, nest(0, 0, 40, 40, 18, (0, INK), (2, '#2b1d38')))
    yield shop('Trials_HealthBar_Fill', 40, 36, box(0, 0, 40, 36, 16, '#d8324a') + box(2, 2, 36, 12, 10, '#ff8a6a'))
    yield shop('Trials_SendingStone', 40, 40, stone())
    yield shop('Trials_Victory', 560, 76, outcome('#5cc8ff', 'cup'))
    yield shop('Trials_Defeat', 560, 76, outcome('#f0525a', 'thunder'))
    for name, drawing in (('Zhavarr_Banner', 'washing'), ('Icon_TrialsofMountZhavarr_PartyLeader', 'crown'), ('Icon_TrialsofMountZhavarr_Boot', 'g-boots'), ('Icon_TrialsofMountZhavarr_Filter', 'glass'), ('Trials_Nobody', 'nobody'), ('Trials_Busy', 'torch')):
        yield still(name, 64, 64, icon(drawing, 0, 0, 64), sheet='IconPack')
