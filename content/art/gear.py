#!/usr/bin/env python3
"""What heroes wear and work with: six things for each, in the order of their equipment slots. Drawn like the other icons, 64 x 64.

    gear.py OUT.png shows them all"""
import sys

from interface import DEFS, ICONS, icon
from kit import GLOW, NS, render


def hat(crown, brim, band, more=''):
    return f'<path blob="14,42! 17,16 32,8 47,16 50,42!" fill="{crown}"/><path class="on" d="M10,36H54" stroke="{band}" stroke-width="9"/><path blob="2,45 32,38 62,45 32,56" fill="{brim}"/>{more}'


def cap(crown, visor, more=''):
    """Soft, with a visor at the right."""
    return f'<path blob="6,40! 8,20 28,10 48,16 54,38!" fill="{crown}"/>{more}<path blob="30,38! 52,36! 63,44 58,51 30,47" fill="{visor}"/><path limb="8,41,4.500 52,39,4.500" fill="{visor}"/>'


def coat(cloth, collar, buttons='$gold', more=''):
    return (f'<path blob="22,5! 42,5! 60,20! 52,34! 47,29! 50,60! 14,60! 17,29! 12,34! 4,20!" fill="{cloth}"/>{more}<path d="M32,14V58" stroke="$ink" stroke-width="3"/>'
            f'<path blob="21,5! 32,20! 43,5! 38,3! 26,3!" fill="{collar}"/>' + ''.join(f'<circle cx="38" cy="{y}" r="3" fill="{buttons}"/>' for y in (28, 39, 50)))


def apron(cloth, trim, more=''):
    return (f'<path d="M21,12Q32,-6 43,12M10,34L1,40M54,34L63,40" stroke="{trim}" stroke-width="4.500" fill="none" stroke-linecap="round"/><path blob="20,11! 44,11! 45,28! 56,33! 53,58 32,62 11,58 8,33! 19,28!" fill="{cloth}"/>'
            f'{more}<path class="on" d="M6,32Q32,38 58,32" stroke="{trim}" stroke-width="4.500" fill="none"/><path blob="22,42! 42,42! 40,53 24,53" fill="{trim}"/>')


def vest(cloth, lining, more=''):
    return (f'<path blob="18,4! 46,4! 42,22! 22,22!" fill="{lining}"/><path blob="18,4! 25,8 32,28! 39,8 46,4! 53,16 49,28! 54,56! 38,61! 32,54! 26,61! 10,56! 15,28! 11,16" fill="{cloth}"/>{more}'
            '<path d="M32,28V54" stroke="$ink" stroke-width="3"/>' + ''.join(f'<circle cx="37" cy="{y}" r="2.800" fill="$gold"/>' for y in (34, 44)))


def mitten(cloth, cuff, more=''):
    return f'<path blob="14,22 20,6 36,5 44,17 44,43! 16,43!" fill="{cloth}"/>{more}<path limb="43,35,6 54,21,5.500" fill="{cloth}"/><path blob="12,42! 48,42! 50,59! 10,59!" fill="{cuff}"/>'


def glove(cloth, cuff, tips='', more=''):
    """tips: bare fingers, if it has holes for them."""
    fingers = ((15, 26, 10, 14), (24, 24, 22, 6), (33, 24, 34, 5), (41, 27, 46, 11))
    o = ''.join(f'<path limb="{a},{b},4.800 {c},{d},4.600" fill="{tips or cloth}"/>' for a, b, c, d in fingers) + f'<path limb="42,38,5 56,28,4.600" fill="{tips or cloth}"/>'
    if tips:
        o += ''.join(f'<path limb="{a},{b},5.400 {(a+c)/2},{(b+d)/2},5.400" fill="{cloth}"/>' for a, b, c, d in fingers) + f'<path limb="42,38,5.600 49,33,5.600" fill="{cloth}"/>'
    return o + f'<path blob="10,26! 45,26! 46,46! 12,46!" fill="{cloth}"/>{more}<path blob="10,45! 47,45! 49,60! 8,60!" fill="{cuff}"/>'


def boot(leather, sole, cuff, more=''):
    return f'<path blob="15,5! 38,5! 38,33! 57,41 61,54! 13,54!" fill="{leather}"/>{more}<path limb="14,57,4 60,57,4" fill="{sole}"/><path limb="15,9,4.500 38,9,4.500" fill="{cuff}"/>'


def shoe(leather, sole, more=''):
    return f'<path blob="6,24! 26,22! 36,34 54,38 62,52! 5,52!" fill="{leather}"/>{more}<path limb="7,54,4.500 60,54,4" fill="{sole}"/>'


def laces(*places):
    return ''.join(f'<path d="M{x-6},{y}L{x+6},{y-5}" stroke="$cream" stroke-width="3.200" stroke-linecap="round"/>' for x, y in places)


def patch(x, y, colour, turn=8, size=12):
    return f'<g class="on" transform="rotate({turn} {x} {y})"><rect x="{x-size/2}" y="{y-size/2}" width="{size}" height="{size}" fill="{colour}"/><rect x="{x-size/2+1.500}" y="{y-size/2+1.500}" width="{size-3}" height="{size-3}" fill="none" stroke="$cream" stroke-width="1.300" stroke-dasharray="2.500 2"/></g>'


BITTEN = 'M51,13A27,27 0 1 0 59,30Q51,31 49,25Q42,24 44,17Q45,13 51,13Z'


def strands(width, *places):
    return ''.join(f'<path d="{d}" stroke="#d9ab6b" stroke-width="{width}" fill="none" stroke-linecap="round"/>' for d in places)


GEAR = {
    'hedda': ('<circle cx="32" cy="20" r="15" fill="$iron"/><circle cx="32" cy="20" r="6" fill="$gold"/><circle cx="32" cy="40" r="17" fill="none" stroke="$gold" stroke-width="7"/><path limb="26,57,4.500 38,57,4.500" fill="$orange"/>',
              cap('$steel', '$brown', patch(28, 26, '$teal')),
              apron('$red', '$cream', '<path class="on" d="M8,12L56,60M-8,22L40,66M24,4L66,46M56,12L8,60M72,22L24,66M40,4L-2,46" stroke="$rust" stroke-width="2"/>'),
              glove('$brown', '$iron', more='<circle cx="28" cy="36" r="5" fill="$gold"/>'),
              boot('$brown', '$coal', '$iron', laces((32, 22), (34, 31))),
              '<path limb="24,24,4 54,54,4" fill="$gold"/><path limb="44,44,3.500 52,36,3.500" fill="$gold"/><path limb="52,52,3.500 60,44,3.500" fill="$gold"/><circle cx="18" cy="18" r="11" fill="none" stroke="$gold" stroke-width="7"/>'),
    'tamsin': ('<path d="M14,12Q-4,34 18,40T22,60" stroke="$red" stroke-width="4" fill="none"/><path limb="10,6,3.500 20,16,4.500 58,56,0" fill="$steel"/><path d="M12,9L18,15" stroke="$ink" stroke-width="2.500"/>',
               hat('$violet', '$plum', '$pink', '<path blob="44,34! 60,24 62,40! 46,38" fill="$pink"/><path blob="46,38! 62,46 52,56! 42,42" fill="$pink"/>'),
               coat('$violet', '$cream', '$pink', patch(22, 46, '$teal') + patch(44, 30, '$red', -12) + patch(44, 50, '$gold', 5)),
               '<path blob="34,8 44,4 54,8 60,34! 30,34!" fill="$steel"/><path limb="30,35,3.500 60,35,3.500" fill="$steel"/><path blob="9,28 20,22 31,28 37,56! 4,56!" fill="$steel"/><path limb="4,57,3.500 37,57,3.500" fill="$gold"/>' + ''.join(f'<circle cx="{x}" cy="{y}" r="1.800" fill="$iron"/>' for x, y in ((15, 34), (24, 34), (13, 42), (20, 42), (28, 42), (40, 15), (48, 15), (38, 23), (45, 23), (52, 23))),
               shoe('$pink', '$plum', '<path puff="25,26 13,7 .22 7 3" fill="$cream"/>'),
               '<circle cx="32" cy="32" r="27" fill="$teal"/><circle cx="32" cy="32" r="19" fill="none" stroke="$navy" stroke-width="3"/>' + ''.join(f'<circle cx="{x}" cy="{y}" r="4" fill="$ink"/>' for x in (25, 39) for y in (25, 39)) + '<path d="M25,25L39,39M39,25L25,39" stroke="$red" stroke-width="3"/>'),
    'orlo': ('<path limb="30,34,3.500 14,6,2" fill="$steel"/><path limb="34,34,3.500 50,6,2" fill="$steel"/><path blob="40,8! 60,4! 60,16! 44,20!" fill="$gold"/><circle cx="20" cy="50" r="8" fill="none" stroke="$brown" stroke-width="5.500"/><circle cx="44" cy="50" r="8" fill="none" stroke="$brown" stroke-width="5.500"/><circle cx="32" cy="34" r="4.500" fill="$gold"/>',
             '<path blob="14,6! 50,6! 46,46! 18,46!" fill="$navy"/><path class="on" d="M8,36H56" stroke="$gold" stroke-width="9"/><path blob="2,47 32,41 62,47 32,57" fill="$navy"/>' + '<path puff="20,12 9,6 .24 6 5" fill="$stone"/>',
             coat('$navy', '$gold', '$gold', '<path class="on" d="M10,57H54" stroke="$gold" stroke-width="5"/>'),
             glove('$cream', '$navy', more='<path puff="20,32 8,6 .3 6 2" fill="$coal"/>'),
             boot('$navy', '$bark', '$gold', '<path class="on" d="M8,22H44M8,34H44" stroke="#d9ab6b" stroke-width="4"/>'),
             ICONS['a-lamp']),
    'marta': ('<path limb="8,58,4 36,30,4" fill="$brown"/><path blob="30,24 40,8 56,10 58,26 42,38" fill="#d9ab6b"/><path class="on" d="M28,18L50,42M34,10L58,34M42,4L64,26" stroke="$brown" stroke-width="3.500"/><path blob="50,30! 56,44 50,52 44,44" fill="$gold"/>',
              '<path blob="14,34! 50,34! 57,52 59,62! 32,59 5,62! 7,52" fill="$white" opacity=".8"/><path class="on" d="M8,42H58M8,50H58M18,34V62M28,34V62M38,34V62M48,34V62" stroke="$stone" stroke-width="1.600"/>' + '<path blob="18,30! 20,12 32,6 44,12 46,30!" fill="$gold"/><path class="on" d="M14,25H50" stroke="$red" stroke-width="7"/><path blob="0,33 32,28 64,33 32,39" fill="$gold"/>',
              coat('$cream', '$gold', '$brown', '<path class="on" d="M8,42H56" stroke="$gold" stroke-width="5"/>'),
              glove('$white', '$gold', more='<path blob="14,26! 24,26! 24,36 19,42 14,36" fill="$gold"/>'),
              shoe('#d9ab6b', '$brown', '<circle cx="45" cy="40" r="5" fill="$leaf"/><circle cx="38" cy="44" r="5" fill="$leaf"/><circle cx="46" cy="48" r="5" fill="$leaf"/>'),
              '<path blob="10,18! 54,18! 56,52 32,60 8,52" fill="$gold"/><path blob="8,12! 56,12! 56,22! 8,22!" fill="$cream"/><path blob="32,28! 44,36! 42,48! 22,48! 20,36!" fill="$orange"/><path d="M23,45L20,36L27,41L32,30L37,41L44,36L41,45Z" fill="#ffe58a"/>'),
    'flick': ('<path limb="8,60,3.500 38,26,3.500" fill="$brown"/><path burst="44,20 19,19 .5 14 6" fill="$coal"/><circle cx="44" cy="20" r="6" fill="$iron"/>',
              cap('$plum', '$coal', '<path puff="20,20 9,5 .3 6 4" fill="$stone"/>'),
              '<path blob="22,5! 42,5! 60,20! 52,34! 47,29! 46,42! 58,62! 38,56! 32,42! 26,56! 6,62! 18,42! 17,29! 12,34! 4,20!" fill="$coal"/><path blob="22,5! 32,26! 42,5!" fill="$white"/><path blob="26,10! 38,10! 32,15!" fill="$red"/><circle cx="27" cy="33" r="2.800" fill="$gold"/><circle cx="37" cy="33" r="2.800" fill="$gold"/>',
              glove('$iron', '#d9ab6b', more='<path class="on" d="M8,48L14,60M18,46L24,60M28,46L34,60M38,46L44,60" stroke="$brown" stroke-width="3"/>'),
              shoe('$coal', '$red', laces((33, 33), (42, 38))),
              f'<path d="{BITTEN}" fill="#d9ab6b"/>' + ''.join(f'<circle cx="{x}" cy="{y}" r="4" fill="$bark"/>' for x, y in ((22, 22), (36, 17), (31, 33), (18, 40), (37, 47), (49, 38)))),
    'bodo': (strands(8, 'M40,2V40') + '<path class="on" d="M30,8L50,14M30,18L50,24M30,28L50,34" stroke="$brown" stroke-width="2.500"/><path blob="32,36! 48,36! 52,60! 28,60!" fill="$red"/><path limb="31,38,4 49,38,4" fill="$gold"/>' + strands(6, 'M38,6Q8,14 12,36T24,52'),
             '<path d="M12,36C10,-2 54,-2 52,36" stroke="$steel" stroke-width="6" fill="none"/><path blob="4,26 16,22 22,38 16,54 4,50" fill="$red"/><path blob="60,26 48,22 42,38 48,54 60,50" fill="$red"/>',
             coat('$green', '$brown', '$gold', '<path class="on" d="M10,57H54" stroke="$brown" stroke-width="6"/>'),
             mitten('$green', '$brown', '<circle cx="25" cy="26" r="4" fill="$gold"/><circle cx="35" cy="26" r="4" fill="$gold"/>'),
             boot('$bark', '$coal', '$green', '<circle cx="27" cy="24" r="5" fill="$gold"/>'),
             '<path limb="32,4,4 32,34,5" fill="$steel"/><circle cx="32" cy="46" r="13" fill="$gold"/><circle cx="32" cy="8" r="6" fill="none" stroke="$steel" stroke-width="4.500"/>'),
    'nils': ('<ellipse cx="32" cy="42" rx="26" ry="14" fill="#d9ab6b"/><ellipse cx="32" cy="33" rx="26" ry="14" fill="#d9ab6b" stroke="$ink" stroke-width="2.500"/><ellipse cx="32" cy="24" rx="26" ry="14" fill="#d9ab6b" stroke="$ink" stroke-width="2.500"/><ellipse cx="32" cy="24" rx="13" ry="6" fill="$bark"/><path limb="44,40,4 58,58,4" fill="#d9ab6b"/>',
             '<path blob="16,36! 18,14 32,7 46,14 48,36!" fill="$gold"/><path blob="2,52! 12,36 32,33 50,36 62,44! 40,46 20,48" fill="$gold"/><path class="on" d="M14,30Q32,26 50,30" stroke="$orange" stroke-width="4" fill="none"/>',
             coat('$teal', '$white', '$gold', '<path class="on" d="M0,42H64M0,51H64" stroke="$white" stroke-width="4"/>'),
             glove('$blue', '$white', '$skin4'),
             '<path blob="14,3! 40,3! 40,36! 58,42 61,55! 12,55!" fill="$green"/><path class="on" d="M6,8H46" stroke="$leaf" stroke-width="8"/><path limb="13,57,4 60,57,4" fill="$coal"/><path d="M18,2V-3M36,2V-3" stroke="$brown" stroke-width="5"/>',
             '<circle cx="32" cy="32" r="26" fill="$orange"/><circle cx="32" cy="32" r="19" fill="none" stroke="$rust" stroke-width="3"/><path blob="20,38! 44,38! 38,46! 26,46!" fill="$rust"/><path blob="31,18! 31,35! 20,35!" fill="$rust"/><path blob="34,22! 34,35! 42,35!" fill="$rust"/>'),
    'bramble': (ICONS['u-fork'],
                '<path blob="12,26! 52,26! 46,60! 18,60!" fill="$rust"/><path blob="8,16! 56,16! 56,30! 8,30!" fill="$rust"/><path limb="32,16,2.500 34,4,2.500" fill="$green"/><path burst="35,6 9,9 .5 6 2" fill="$pink"/><circle cx="35" cy="6" r="3.500" fill="$gold"/>',
                vest('$green', '$cream', ''.join(f'<path class="on" blob="{x},{y}! {x+8},{y+4} {x+9},{y+13}! {x+1},{y+9}" fill="$leaf"/>' for x, y in ((15, 18), (40, 14), (16, 36), (42, 34), (21, 48), (41, 50)))),
                mitten('$leaf', '$brown', '<path limb="28,34,2 28,20,2" fill="$green"/><path blob="28,26! 18,20 18,12! 27,16" fill="$green"/><path blob="28,22! 38,16 38,9! 29,13" fill="$green"/>'),
                boot('$green', '$coal', '$leaf', '<path class="on" blob="0,44! 16,40 24,46 34,40 44,47 66,42! 66,62! 0,62!" fill="$brown"/>'),
                ''.join(f'<path limb="32,30,5.500 {32+20*a:.1f},{30+20*b:.1f},6" fill="$white"/>' for a, b in ((1, 0), (.71, .71), (0, 1), (-.71, .71), (-1, 0), (-.71, -.71), (0, -1), (.71, -.71))) + '<circle cx="32" cy="30" r="9" fill="$gold"/>'),
    'ilse': ('<path limb="6,58,3.500 58,6,3.500" fill="$brown"/><path limb="18,46,9.500 46,18,9.500" fill="#d9ab6b"/>',
             '<path puff="32,20 27,15 .2 6 4" fill="$white"/><path blob="14,26! 50,26! 48,56! 16,56!" fill="$white"/><path class="on" d="M10,50H54" stroke="$pink" stroke-width="6"/><path d="M25,32V44M38,32V44" stroke="$stone" stroke-width="2.500"/>',
             apron('$white', '$pink', '<path puff="42,24 9,7 .3 6 3" fill="$cream"/>'),
             mitten('$pink', '$white', '<path class="on" d="M8,18H50M8,32H60" stroke="$red" stroke-width="4"/>'),
             shoe('$red', '$cream', '<path limb="14,31,2.500 32,31,2.500" fill="$cream"/><circle cx="30" cy="31" r="3.500" fill="$gold"/>'),
             f'<path d="{BITTEN}" fill="$gold"/><path class="on" d="M46,19A19,19 0 1 0 51,30" fill="none" stroke="$orange" stroke-width="3.500"/><path blob="32,20! 40,32 32,44! 24,32" fill="#ffe9a8"/>'),
    'pelle': ('<path blob="26,6 38,6 42,18 37,34! 27,34! 22,18" fill="$brown"/><path blob="12,34! 52,34! 54,48! 10,48!" fill="$red"/><path blob="8,48! 56,48! 56,58! 8,58!" fill="$coal"/>',
              cap('$blue', '$coal', '<path class="on" d="M0,34H60" stroke="$gold" stroke-width="5"/><circle cx="32" cy="23" r="6" fill="$gold"/>'),
              '<path blob="24,5! 40,5! 53,24 61,54! 46,60 32,55 18,60 3,54! 11,24" fill="$gold"/><path d="M32,12V55" stroke="$orange" stroke-width="3"/><path blob="22,4! 42,4! 46,15 32,20 18,15" fill="$orange"/><circle cx="32" cy="16" r="3.500" fill="$blue"/>',
              glove('$blue', '$gold', more='<rect x="19" y="30" width="18" height="12" fill="$white"/><path d="M19,30L28,37L37,30" stroke="$red" stroke-width="2.200" fill="none"/>'),
              boot('$rust', '$coal', '$blue', laces((30, 20), (32, 28), (36, 36))),
              '<path blob="4,14! 60,14! 60,52! 4,52!" fill="$white"/><path d="M4,15L32,36L60,15" stroke="$stone" stroke-width="3.500" fill="none"/><circle cx="32" cy="36" r="9" fill="$red"/><path d="M32,31V37" stroke="$white" stroke-width="3.500" stroke-linecap="round"/><circle cx="32" cy="41" r="1.800" fill="$white"/>'),
    'greta': ('<ellipse cx="32" cy="32" rx="24" ry="26" fill="none" stroke="$iron" stroke-width="10"/><ellipse cx="32" cy="32" rx="26.500" ry="28.500" fill="none" stroke="$steel" stroke-width="3"/><circle cx="32" cy="58" r="2.800" fill="$gold"/><circle cx="42" cy="55.500" r="2.800" fill="$gold"/>',
              '<ellipse cx="32" cy="40" rx="29" ry="13" fill="$brown"/><ellipse cx="32" cy="34" rx="29" ry="13" fill="#d9ab6b" stroke="$ink" stroke-width="2.500"/><path class="on" d="M18,18V50M32,18V50M46,18V50" stroke="$brown" stroke-width="2.500"/><path limb="26,28,4.500 38,28,4.500" fill="$red"/>',
              vest('#d9ab6b', '$red', '<path class="on" d="M16,0V64M24,0V64M40,0V64M48,0V64" stroke="$brown" stroke-width="2"/><path class="on" d="M4,46H60" stroke="$iron" stroke-width="5"/>'),
              mitten('$red', '$iron', patch(29, 26, '#d9ab6b')),
              boot('$brown', '$iron', '$red', '<path class="on" d="M8,28H44" stroke="$iron" stroke-width="5"/>'),
              '<path blob="16,16! 48,16! 44,56! 20,56!" fill="#d9ab6b"/><ellipse cx="32" cy="15" rx="17" ry="8" fill="#ecc68c"/>' + ''.join(f'<circle cx="{x}" cy="{y}" r="2" fill="$brown"/>' for x, y in ((25, 30), (37, 27), (31, 38), (39, 44), (25, 48)))),
    'fenn': ('<path limb="8,56,3.500 30,30,4 58,8,3" fill="$rust"/><path d="M12,62L62,14" stroke="$white" stroke-width="4"/><path limb="6,54,4.500 14,62,4.500" fill="$coal"/><path limb="56,6,3 63,13,3" fill="$coal"/>',
             hat('$green', '$green', '$gold', '<path limb="42,34,4 54,16,5 60,2,0" fill="$red"/>'),
             coat('$pink', '$violet', '$gold', '<path class="on" d="M8,46Q20,40 32,46T56,46" stroke="$violet" stroke-width="4" fill="none"/>'),
             glove('$violet', '$pink', '$skin3'),
             shoe('$violet', '$steel', '<path blob="32,28! 44,22 46,34! 36,36" fill="$gold"/>'),
             '<path limb="32,18,7 32,58,3.500" fill="$brown"/><path blob="12,12 22,4 32,10 42,4 52,12 46,24 32,22 18,24" fill="$brown"/><circle cx="32" cy="15" r="3.500" fill="$gold"/>'),
}
ICONS.update({f'{hero}-{slot}': drawing for hero, things in GEAR.items() for slot, drawing in enumerate(things, 1)})


def main(png):
    size, names = 112, [f'{hero}-{slot}' for hero, things in GEAR.items() for slot in range(1, len(things) + 1)]
    cells = ''.join(icon(name, i % 12 * size + 6, i // 12 * size + 6, 100) for i, name in enumerate(names))
    render(f'<svg xmlns="{NS}" width="{12*size}" height="{6*size}"><defs>{GLOW}{DEFS}</defs><rect width="100%" height="100%" fill="#f3dfb0"/>{cells}</svg>', png)


if __name__ == '__main__':
    if len(sys.argv) != 2 or sys.argv[1].startswith('-'):
        sys.exit(__doc__)
    main(sys.argv[1])
