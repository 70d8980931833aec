#!/usr/bin/python3
"""The battle screen put together from the packed sheets, at 1920 x 1080 and by the client's own measures: cut in nine, fitted,
tinted and mirrored as it does. It shows what a picture looks like in its place.

    tools/content; content/screen.py OUT.png [PLACE]        PLACE: meadow, oak or bridge"""
import io
import json
import struct
import sys
from pathlib import Path

from PIL import Image, ImageChops, ImageDraw, ImageFont

ROOT = Path(__file__).resolve().parent.parent / 'build/content'
NINE, MIDDLE = (.4, .4, .6, .6), (.5, .5, .5, .5)
INK, CREAM = '#35203f', '#fff3d2'


def sheets():
    """All graphics by name: sequences of (picture, pivot x, pivot y)."""
    found = {}
    for file in (ROOT / 'Textures').glob('*.json'):
        sheet = json.loads(file.read_text())
        pages = [Image.open(ROOT / 'Textures' / f).convert('RGBA') for f in sheet.get('files', ())]
        for g in sheet.get('graphics', ()):
            found[g['name']] = [[(pages[f['texture']], (f['tx'], f['ty'], f['tw'], f['th']), f['x'], f['y']) for f in s] for s in g['sequences']]
    for file in [ROOT / 'splash.bytes', ROOT / 'sharedUI.bytes', *(p for p in (ROOT / 'mobile_assets').rglob('*') if p.is_file())]:
        data = io.BytesIO(file.read_bytes())
        read = lambda form: struct.unpack('<' + form, data.read(struct.calcsize('<' + form)))
        pages = []
        for _ in range(read('3i')[2]):
            pages.append(Image.open(io.BytesIO(data.read(read('3i')[2]))).convert('RGBA'))
        for _ in range(read('i')[0]):
            name = data.read(read('i')[0]).decode()
            sequences = []
            for _ in range(read('xi')[0]):
                sequences.append([(pages[t], tuple(map(int, r)), px, py) for _ in range(read('i')[0]) for t, *r, px, py in (read('i6f'),)])
            found[name] = sequences
    return found


class Screen:
    def __init__(self):
        self.all = sheets()
        self.image = Image.new('RGBA', (1920, 1080))

    def frame(self, name, sequence=0, frame=0):
        s = self.all[name][min(sequence, len(self.all[name]) - 1)]
        page, (x, y, w, h), px, py = s[frame % len(s)]
        return page.crop((x, y, x + w, y + h)), px, py

    def paste(self, picture, x, y):
        whole = Image.new('RGBA', self.image.size)
        whole.paste(picture, (round(x), round(y)))
        self.image = Image.alpha_composite(self.image, whole)

    def put(self, name, x, y, w=None, h=None, nine=NINE, sequence=0, frame=0, tint=None, flip=False, scale=1, alpha=1):
        """A graphic at its pivot; with a width or height it is cut in nine."""
        picture, px, py = self.frame(name, sequence, frame)
        if w or h:
            picture = self.stretch(picture, round(w or picture.width), round(h or picture.height), nine)
        if scale != 1:
            picture, px, py = picture.resize((round(picture.width * scale), round(picture.height * scale)), Image.BILINEAR), px * scale, py * scale
        if flip:
            picture, px = picture.transpose(Image.FLIP_LEFT_RIGHT), picture.width - px
        if tint or alpha != 1:
            picture = ImageChops.multiply(picture, Image.new('RGBA', picture.size, tuple(round(255 * v) for v in (tint or (1, 1, 1))) + (round(255 * alpha),)))
        self.paste(picture, x - px, y - py)
        return picture.size

    @staticmethod
    def stretch(picture, w, h, nine):
        W, H = picture.size
        xs, ys = (0, nine[0] * W, nine[2] * W, W), (0, nine[1] * H, nine[3] * H, H)
        to = (0, xs[1], w - (W - xs[2]), w), (0, ys[1], h - (H - ys[2]), h)
        out = Image.new('RGBA', (w, h))
        for i in range(3):
            for k in range(3):
                a, b, c, d = (round(v) for v in (to[0][k], to[1][i], to[0][k + 1], to[1][i + 1]))
                if c > a and d > b:
                    out.paste(picture.resize((c - a, d - b), Image.BILINEAR, (xs[k], ys[i], max(xs[k + 1], xs[k] + .01), max(ys[i + 1], ys[i] + .01))), (a, b))
        return out

    def fit(self, name, x, y, w, h, **more):
        """As large as the box allows, in its middle."""
        picture, _, _ = self.frame(name, more.get('sequence', 0), more.get('frame', 0))
        s = min(w / picture.width, h / picture.height)
        picture = picture.transform((round(picture.width * s), round(picture.height * s)), Image.AFFINE, (1 / s, 0, 0, 0, 1 / s, 0), Image.BILINEAR)     # as a graphics card samples
        if more.get('grey'):
            picture = Image.merge('RGBA', (*[picture.convert('L')] * 3, picture.getchannel('A')))
        self.paste(picture, x + (w - picture.width) / 2, y + (h - picture.height) / 2)

    def text(self, x, y, size, words, fill=CREAM, anchor='mm', face='AveriaSerifGWF-Bold', edge=None):
        font = ImageFont.truetype(str(ROOT / 'Fonts' / f'{face}.ttf'), size)
        pen = ImageDraw.Draw(self.image)
        width = round(size / 7) if edge is None else edge
        if width:
            pen.text((x, y + 1), words, INK, font, anchor, stroke_width=width, stroke_fill=INK)
        pen.text((x, y), words, fill, font, anchor)

    def bar(self, x, y, part, lost=None, width=96):
        """A monster's health: ends as they are, the middle stretched."""
        self.put('HealthBarBG', x - width / 2, y, width, nine=(.45, .4, .55, .6))
        full = width - 10
        for name, p in (('HealthBarRedLight', lost or part), ('HealthBarRed', part)):
            picture, _, _ = self.frame(name)
            whole = self.stretch(picture, full, picture.height, (.2, 0, .8, 1))
            self.paste(whole.crop((0, 0, round(full * p), picture.height)), x - width / 2 + 5, y + 3)

    def arc(self, x, y, rx, ry, part, colour, width):
        """Part of a ring below a hero, from -134 degrees on."""
        wide, high, fine = 64, 32, 4
        picture = Image.new('RGBA', (2 * wide * fine, 2 * high * fine))
        for tone, w in ((INK, width + 2.4), (colour, width)):
            box = [fine * v for v in (wide - rx - w / 2, high - ry - w / 2, wide + rx + w / 2, high + ry + w / 2)]
            ImageDraw.Draw(picture).arc(box, -134, -134 + 180 * part, tone, round(w * fine))
        self.paste(picture.resize((2 * wide, 2 * high), Image.LANCZOS), x - wide, y - high)


TEAM = [('hedda', 520, 545, 3, 10, .82, .2, '48.2K'), ('bodo', 520, 725, 0, 5, .9, .95, '77.5K'), ('flick', 395, 455, 0, 5, .65, .9, '31.9K'), ('nils', 395, 635, 0, 2, .9, .5, '22.8K'),
        ('tamsin', 270, 545, 3, 9, 1, .1, '26.4K'), ('bramble', 270, 725, 0, 6, 1, .6, '18.3K'), ('orlo', 145, 455, 3, 13, .7, .1, '64.0K'), ('marta', 145, 635, 0, 8, 1, .3, '9.15K')]
FOES = [('burrling', 716, 546, 3, 2, .34, .62, 118), ('burrling', 748, 690, 2, 7, .7, .7, 118), ('strawjack', 880, 560, 3, 2, .5, .58, 188), ('bogwink', 1010, 716, 0, 3, .85, .92, 108), ('burrling', 1060, 476, 1, 2, 1, None, 118), ('bogwink', 1210, 655, 0, 0, 1, None, 108), ('knurr', 1490, 690, 0, 0, .74, .8, 330)]


def battle(s, place):
    for layer in ('far', 'middle', 'near'):
        s.put(f'{place}_{layer}', 0, 0)
    for name, x, y, _, _, health, attack, _ in TEAM:
        s.put('HeroCircle', x, y)
        s.arc(x, y, 44, 15, attack, '#8fdcff', 2.4)
        s.arc(x, y, 51, 20.5, health, '#f0525a', 3)
    s.put('HeroCircleHover', 645, 635)
    s.put('Effect_LevelUpBack', 395, 665, frame=7)
    for name, x, y, sequence, frame, *_ in sorted(TEAM + FOES, key=lambda p: p[2]):
        s.put(name, x, y, sequence=sequence, frame=frame)
    s.put('Effect_LevelUpFront', 395, 665, frame=7)
    for _, x, y, *_, damage in TEAM:
        s.text(x, y + 14, 16, damage + ' DMG')
    for _, x, y, _, _, health, lost, tall in FOES:
        if health < 1:
            s.bar(x, y - tall - 20, health, lost, 280 if tall == 330 else 96)
    s.text(1490, 326, 16, 'Old Knurr Lvl 15')
    s.put('needle', 880, 470)
    s.put('spark', 1290, 478, frame=1)
    s.put('bee', 560, 420)
    s.put('critical_hit', 650, 512, frame=2)
    s.put('click_slash', 1010, 640, frame=4)
    s.put('death_cloud', 1200, 470, frame=6)
    s.put('stunned', 1010, 590, frame=4)
    s.put('dust_dirt', 452, 545, frame=3)
    for i, (x, y) in enumerate(((846, 726), (872, 738), (826, 742), (858, 704), (890, 716))):
        s.put('gold_small', x - 12, y - 12, frame=i * 3)
    s.put('gold_large', 920, 720)
    s.put('boss_sack', 1290, 700)
    for x, y, size, words, colour in ((690, 396, 36, '48.2K', '#ffd34a'), (880, 338, 25, '26.4K', CREAM), (590, 610, 21, '-312', '#ff9a86')):
        s.text(x, y, size, words, colour)


def top(s):
    s.put('DPSBar_BGTop', 0, 0, 480, 100)
    s.put('DPSBar_BGBottom', 0, 100, 480, 68)
    column = (480 - 24 - 2 - 124) / 2
    s.put('DPSBar_RedBanner', 12, 0)
    s.put('DPSBar_BlueBanner', 74 + column, 0)
    s.text(74 + column / 2, 32, 30, '3.482M')
    s.text(74 + column / 2, 62, 14, '+25% Gold Find', '#ffd98a')
    s.text(136 + column * 1.5, 32, 30, '254.6K')
    s.text(136 + column * 1.5, 62, 14, 'Base DPS', '#bfe3ff')
    for i, name in enumerate(('Icon_Settings', 'Icon_InfoSubMenu', 'Icon_Store', 'Icon_Chests', 'Icon_Divine', 'UI_TimeGateIcon', 'Icon_Patron', 'Icon_TrialsofZhavarr', 'Icon_LegendaryForge', 'Icon_PrestigeGreen')):
        x = int(8 + i * 46.8)
        s.put('Button_SimpleGreen' if i == 9 else 'Button_SimpleBlue', x, 108, 42, 42, frame=1)
        s.fit(name, x + 2, 109, 38, 38, frame=1)
    s.put('BorderFlair_3', -3, 77)
    s.put('BorderFlair_3', 481, 77, flip=True)
    X = 1400
    s.put('QuestBar_BGTop', X, 0, 520, 40)
    s.put('QuestBar_BGMid', X, 40, 520, 103)
    s.put('Icon_AreaNav', X + 10, 9, scale=1.25)
    s.text(X + 270, 20, 20, 'The Road to Lantern Hill')
    s.put('QuestBar_QuestProgressBorder', X + 24 + 72, 43 + 74, 400, 19)
    s.put('QuestBar_QuestProgressBar', X + 24 + 74, 43 + 76, 180, 15)
    s.text(X + 296, 126, 13, '0/1 boss defeated', face='AveriaSansGWF-Regular', edge=2)
    s.fit('Icon_KillBoss', X + 24 + 9, 43 + 9, 51, 51)
    s.put('QuestBar_QuestContainer', X + 24, 43, 66, 66, nine=(.53571427, .64285713, .6357143, .6357143))
    for i, line in enumerate(('Old Knurr has rooted himself in the middle of the', 'road. Ask him to move. Firmly.')):
        s.text(X + 104, 62 + 18 * i, 15, line, anchor='lm', face='AveriaSansGWF-Regular', edge=0)
    y = 143
    s.put('QuestBar_BGBottom', X, y, 490, 50, nine=(.33, .25, .4, .5))
    s.put('AutoProgressHolder', X + 490, y, 30, 50, nine=(.1, .2, .3, .4))
    for x, flip in ((4, False), (489, True)):
        s.put('Button_TinyBlue', X + x, y, 16, 43, frame=1, flip=flip)
        s.put('Icon_AreaNav', X + x + (-1 if flip else 1), y + 12, flip=flip)
    s.put('AutoProgress_Toggle', X + 490, y, 24, 43, frame=3)
    s.put('Icon_AreaAutoProgress', X + 493, y + 12, tint=(0, 1, 0))
    s.put('QuestBar_ProgressBar', X + 22, y + 1, 245, 41, tint=(0, .8, 0))
    for i in range(5):
        x = X + 61 - 23 + i * 92
        if i < 2:
            s.put('QuestBar_AreaMarkerGreen', x, y - 2, 47, 45, frame=1)
            s.put('QuestBar_CompletedBox', x + 17, y - 5)
        elif i == 2:
            s.put('QuestBar_AreaMarkerOpen', x, y - 2, 47, 45, nine=MIDDLE)
            s.put('QuestBar_SelectedBox', x + 15, y - 7)
        else:
            s.put('QuestBar_AreaMarkerLocked', x, y - 2, 47, 45, frame=1)
        if i < 3:
            s.text(x + 23, y + 18, 19, str(11 + i))
        else:
            s.fit('Icon_UI_BossSkull' if i == 4 else 'Icon_UI_Lock', x + 3, y + 4, 41, 33)
    s.put('BorderFlair_3', X - 3, y + 16 - 41)
    s.put('BorderFlair_3', X + 521, y + 16 - 41, flip=True)


def plate(s, x, w):
    """A piece that stands on the edge of the bottom bar."""
    y = 835 - 27
    s.put('BottomBar_AbilitiyBGChain', x - 18 + 6, y + 35 - 30 - 2)
    s.put('BottomBar_AbilitiyBGChain', x + w + 18 - 9, y + 3, flip=True)
    s.put('BottomBar_AbilityBG', x, y, w, 35)
    s.put('BorderFlair_4', x - 6, y - 7)
    s.put('BorderFlair_4', x + w + 4, y - 7, flip=True)


CARDS = [('hedda', 'Hedda', 142, '1.21M', .3, 'SelfDPS', 'SelfDPS'), ('tamsin', 'Tamsin', 128, '986K', .72, 'GlobalDPS', 'GlobalDPS'), ('orlo', 'Orlo', 120, '1.04M', 1, 'UltimateUnlock', 'UnlockUltimate'), ('marta', 'Marta', 96, '412K', .44, 'GoldFind', 'GoldFind'),
         ('flick', 'Flick', 101, '655K', .18, 'AbilityUnlock', 'UnlockAbility'), ('bodo', 'Bodo', 118, '4.20M', .6, 'IncreaseHealth', 'IncreaseHealth'), ('nils', 'Nils', 84, '377K', .86, 'Taunt', 'Taunt'), ('bramble', 'Bramble', 76, '298K', 1, 'Specialization', 'Specialization'), ('ilse', 'Ilse', 61, '145K', .35, 'Ability', 'UpgradeAbility')]


def bottom(s):
    Y = 835
    plate(s, 515, 54)
    s.put('Button_SimpleBlue', 523, Y - 35, 38, 40, frame=1)
    s.text(542, Y - 17, 17, 'x25')
    plate(s, 671, 384)
    for i, name in enumerate(('hedda', 'tamsin', 'orlo', 'marta', 'flick', 'bodo', 'nils', 'bramble', 'ilse')):
        x = 680 + i * 41
        s.put('UltimatesBarItem_Button', x, Y - 35, frame=0 if i in (2, 5) else 1)
        s.fit(f'ultimate_{name}', x + 3, Y - 32, 30, 30)
    plate(s, 1195, 210)
    for i, name in enumerate(('Icon_InventoryBag2', 'Icon_Familiar', 'Icon_BottomBar_MultiParty', 'Icon_MusicPlayer', 'potion_red')):
        s.put('UI_Inventory_ItemBox', 1204 + i * 39, Y - 36, 36, 36, frame=1)
        s.fit(name, 1207 + i * 39, Y - 33, 30, 30)
    s.put('BottomBar_ChainLeft', 76 - 29, Y + 10)
    s.put('BottomBar_ChainRight', 1844 - 3, Y + 10)
    s.put('BottomBar_BG', 76, Y, 1768, 245)
    for y, name in ((Y + 2, 'BorderFlair_2'), (Y + 245 - 42, 'BorderFlair_1')):
        s.put(name, 67, y)
        s.put(name, 1851, y, flip=True)
    s.put('BottomBar_BG', -6, Y, 62, 245)
    s.put('BottomBar_BG', 1864, Y, 64, 245)
    for i, name in enumerate(('Icon_SaveFormation', 'Icon_SaveFolder', '1', '2', '3', 'CloseX')):
        s.put('Button_SimpleRed' if name == 'CloseX' else 'Button_SaveFormationMid', 6, Y + 10 + i * 37, 36, 36, frame=1)
        s.text(24, Y + 26 + i * 37, 17, name) if name.isdigit() else s.fit(name, 11, Y + 13 + i * 37, 26, 26)
    for i, name in enumerate(('Icon_Social_News', 'Icon_Social_Forums', 'Icon_Social_Social', 'Icon_SaveFormation')):
        s.put('Button_SimpleBlue', 1877, Y + 13 + i * 41, 37, 36, frame=1)
        s.fit(name, 1883, Y + 18 + i * 41, 25, 22)
    for i in range(10):
        x, y, w = 116 + 169 * i, Y + 5, 165
        card = CARDS[i - 1] if i else (None, None, 58, '88.4K', .45, None, None)
        placed = 0 < i < 9
        s.put('BottomBar_HeroContainerTop', x, y, w, 159)
        s.fit(f'portrait_{card[0]}' if i else 'Icon_ClickDamage', x + 4, y + 4, w - 8, 152)
        if placed:
            s.put('BottomBar_HeroContainerTopHighlighted', x + 3, y + 3, w - 6, 154, nine=(.2, .2, .8, .8))
        if i == 2:
            s.put('HeroContainerTop_LevelUpGlow', x + 4, y + 4, scale=(w - 8) / 170)
            s.put('BottomBar_LevelUpHighlight', x + 2, y + 2, w - 4, 156, nine=(.2, .2, .8, .8))
        if i:
            s.put('BottomBar_HeroDetailsButton', x + w - 32, y - 3, frame=1)
            s.put('BottomBar_SwapIcon', x + 20, y + 20)
        s.text(x + w / 2, y + 142, 16, card[1] if i else 'Click Damage')
        s.put('BottomBar_HeroContainerBottom', x, y + 159, w, 28)
        s.put('QuestBar_QuestProgressBar', x + 3, y + 160, (w - 6) * card[4], 23)
        s.text(x + w / 2, y + 171, 15, f'Lvl {card[2]}')
        lw = int(130 / 169 * w) if i else w
        s.put('Button_SimpleBlueLevelUp' if i == 9 else 'Button_SimpleGreenLevelUp', x, y + 187, lw, 50, frame=0 if i == 6 else 1)
        s.put('Icon_GoldButton', x + lw / 2 - 34, y + 187 + 23, scale=1.1)
        s.text(x + lw / 2 + 14, y + 187 + 22, 20, card[3])
        if i:
            s.put(f'Button_Upgrade{card[5]}', x + lw, y + 187, w - lw, 50, frame=1 if card[4] == 1 or i in (2, 5) else 0)
            s.fit(f'Icon_{card[6]}', x + lw + 3, y + 187 + 8, w - lw - 8, 30)


if __name__ == '__main__':
    screen = Screen()
    battle(screen, sys.argv[2] if len(sys.argv) > 2 else 'meadow')
    top(screen)
    bottom(screen)
    screen.image.convert('RGB').save(sys.argv[1])
