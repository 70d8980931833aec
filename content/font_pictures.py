"""Fonts made of pictures, for large numbers and short calls. Their letters are white, so that the client can colour them.

A letter is drawn with a round brush along lines on a grid: 0 is the top of a capital, 30 where it stands."""
from interface import INK
from kit import NS
from pictures import Frame, Picture

ROUND = 'M10,0C17,0 20,7 20,15C20,23 17,30 10,30C3,30 0,23 0,15C0,7 3,0 10,0Z'
P = 'M1,30V0H10C15,0 18,3 18,8.5C18,14 15,17 10,17H1'
LETTERS = {     # width, lines
 ' ': (6, ''), '0': (20, ROUND), '1': (10, 'M1,7L9,0V30'), '2': (19, 'M1,7C2,2 6,0 10,0C15,0 18,3 18,8C18,14 10,19 1,30H19'),
 '3': (18, 'M1,3C4,0 7,0 9,0C14,0 17,3 17,7C17,12 13,14 8,14C14,14 18,17 18,22C18,27 14,30 9,30C6,30 2,29 0,26'), '4': (20, 'M15,30V0L0,21H20'),
 '5': (18, 'M17,0H3L2,13C5,11 7,11 9,11C15,11 18,15 18,20C18,26 14,30 8,30C5,30 2,29 0,27'),
 '6': (19, 'M16,1C7,2 1,10 1,20C1,26 4,30 10,30C15,30 19,26 19,21C19,16 15,12 10,12C6,12 2,15 1,20'), '7': (18, 'M0,0H18C12,10 8,20 7,30'),
 '8': (19, 'M9.5,14C5,14 2,11 2,7C2,3 5,0 9.5,0C14,0 17,3 17,7C17,11 14,14 9.5,14C4,14 0,17 0,22C0,27 4,30 9.5,30C15,30 19,27 19,22C19,17 15,14 9.5,14Z'),
 '9': (18, 'M3,29C12,28 18,20 18,10C18,4 15,0 9,0C4,0 0,4 0,9C0,14 4,18 9,18C13,18 17,15 18,10'),
 'A': (20, 'M0,30L10,0L20,30M4,20H16'), 'B': (18, 'M1,0V30H10C15,30 18,27 18,22C18,17 15,14 10,14H1M10,14C14,14 16,11 16,7C16,3 14,0 10,0H1'),
 'C': (18, 'M18,5C16,2 14,0 10,0C4,0 0,6 0,15C0,24 4,30 10,30C14,30 16,28 18,25'), 'D': (19, 'M1,0V30H7C14,30 19,25 19,15C19,5 14,0 7,0Z'),
 'E': (15, 'M15,0H1V30H15M1,14.5H12'), 'F': (15, 'M15,0H1V30M1,15H12'), 'G': (19, 'M18,5C16,2 14,0 10,0C4,0 0,6 0,15C0,24 4,30 10,30C15,30 19,27 19,22V17H12'),
 'H': (19, 'M1,0V30M18,0V30M1,15H18'), 'I': (2, 'M1,0V30'), 'J': (12, 'M12,0V21C12,27 9,30 6,30C3,30 1,28 0,25'), 'K': (17, 'M1,0V30M16,0L2,16M7,11L17,30'),
 'L': (14, 'M1,0V30H14'), 'M': (24, 'M0,30L3,0L12,18L21,0L24,30'), 'N': (19, 'M1,30V0L18,30V0'), 'O': (22, 'M11,0C18,0 22,6 22,15C22,24 18,30 11,30C4,30 0,24 0,15C0,6 4,0 11,0Z'),
 'P': (18, P), 'Q': (22, 'M11,0C18,0 22,6 22,15C22,24 18,30 11,30C4,30 0,24 0,15C0,6 4,0 11,0ZM14,21L22,31'), 'R': (18, P + 'M9,17L18,30'),
 'S': (17, 'M16,4C14,1.5 12,0 9,0C4,0 1,3 1,7C1,17 17,12 17,22C17,27 13,30 8.5,30C5,30 2,28.500 0,26'), 'T': (19, 'M0,0H19M9.5,0V30'),
 'U': (20, 'M1,0V19C1,26 4,30 10,30C16,30 19,26 19,19V0'), 'V': (20, 'M0,0L10,30L20,0'), 'W': (27, 'M0,0L6,30L13.5,9L21,30L27,0'), 'X': (18, 'M0,0L18,30M18,0L0,30'),
 'Y': (18, 'M0,0L9,15L18,0M9,15V30'), 'Z': (18, 'M0,0H17L0,30H18'), 'x': (13, 'M0,15L13,30M13,15L0,30'),
 '+': (16, 'M8,8V24M0,16H16'), '-': (12, 'M0,17H12'), '.': (2, 'M1,30h.1'), ',': (3, 'M2.500,29L1,35'), ':': (2, 'M1,11h.1M1,28h.1'), '!': (2, 'M1,0V18M1,30h.1'),
 '?': (16, 'M0,6C1,2 5,0 8,0C13,0 16,3 16,7C16,13 8,13 8,20M8,30h.1'), "'": (2, 'M1,0V6'), '/': (12, 'M12,-1L0,31'),
 '%': (24, 'M20,0L4,30M2,4h.1M22,26h.1')}
EDGE = 8        # round the grid, for the brush and its ink
GAP = 10.5      # from one letter's grid to the next: their ink just touches


def letter(width, lines):
    stroke = lambda colour, size, more='': f'<path d="{lines}" fill="none" stroke="{colour}" stroke-width="{size}" stroke-linecap="round" stroke-linejoin="round" {more}/>'
    w, h = width + 2 * EDGE, 56
    return Frame(f'<svg xmlns="{NS}" width="{w}" height="{h}" viewBox="{-EDGE} {-EDGE} {w} {h}"><linearGradient id="face" gradientUnits="userSpaceOnUse" x1="0" y1="2" x2="0" y2="32">'
                 '<stop offset="0" stop-color="#fff"/><stop offset=".5" stop-color="#f4f0fa"/><stop offset=".56" stop-color="#d3cadf"/><stop offset="1" stop-color="#e9e3f0"/></linearGradient>'
                 + stroke(INK, 13, 'transform="translate(0,1.5)"') + stroke(INK, 12.5) + stroke('url(#face)', 7.4) + '</svg>', w, h, EDGE)


def pictures():
    font = {'line_height': 48, 'codepoints': [ord(c) for c in LETTERS], 'advances': [round(w + GAP) for w, _ in LETTERS.values()]}
    yield Picture('Embers40', 'Fonts/Embers40', ('art/interface.py', 'art/kit.py'), lambda: [[letter(*shape) for shape in LETTERS.values()]], more=font)
