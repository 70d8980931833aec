"""What familiars wear on feast days. Its origin is the middle of the brim."""
from interface import INK
from interface_pictures import path, still

SHADE = 'opacity=".18"'
CONE = 'M32,6L52,60Q32,70 12,60Z'


def pictures():
    stripes = ''.join(path(f'M8,{y}L56,{y - 14}V{y - 6}L8,{y + 8}Z', '#ffd34a') for y in (30, 48, 66))
    hat = path(CONE, INK, 5) + path(CONE, '#e0485a') + f'<clipPath id="cone"><path d="{CONE}"/></clipPath><g clip-path="url(#cone)">{stripes}{path("M32,0L60,72H38Z", INK, 0, SHADE)}</g>'
    ball = f'<circle cx="32" cy="9" r="8.500" fill="{INK}"/><circle cx="32" cy="9" r="6.200" fill="#fff3d2"/>'
    yield still('Familiar_PartyHat', 64, 70, hat + ball, pivot=(32, 62))
