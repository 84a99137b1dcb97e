"""A template for each card that fights on the lane, in packages/battleunitprefabs."""
import json

from ids import CARD, OFFICE_GULL, OPPONENT
from source import CONTENT, FIGHTING, QUESTS, write_file

LOOKS = FIGHTING['looks']
SLASHES = {'VFX_SlashUp': 'effects/swing-up', 'VFX_SlashDown': 'effects/swing', 'VFX_SlashStab': 'effects/thrust'}
# Little more than an outline, whoever it has come loose from.
SHADOW = {'shader': 'flash', 'shaderColor': '2E2858FF', 'shaderAmount': 0.72}


def _write(name, drawing, paint=None, look=None):
    is_heroine = drawing in CARD
    look = look or LOOKS['heroine' if is_heroine else drawing]
    # Opponents are drawn looking to the left.
    figure = {'data': f'figures/{drawing}/{drawing}', 'flipped': not is_heroine, **(paint or {})}
    template = {
        'include': 'battleunitprefabs/fighter', 'name': str(name),
        'CharacterSpineController': SLASHES if drawing in LOOKS['slashing'] else {},
        'with': {'body': {'scale': look['scale'], 'Figure': figure},
                 'shadow': {'size': [190 if is_heroine else round(look['scale'] * 720), 44]},
                 'middle': {'at': [0, round(look['top'] * 0.55)]}, 'top': {'at': [0, look['top']]}}}
    lines = ',\n  '.join(f'{json.dumps(key)}: {json.dumps(value)}' for key, value in template.items() if key != 'with')
    parts = ',\n    '.join(f'{json.dumps(key)}: {json.dumps(value)}' for key, value in template['with'].items())
    text = f'// Written by make/tables.\n{{ {lines},\n  "with": {{\n    {parts} }} }}\n'
    write_file(CONTENT / 'packages/battleunitprefabs/template' / f'{name}.json',
               text.replace(', "Figure"', ',\n      "Figure"')
               .replace(', "VFX_', ',\n    "VFX_').replace(', "shader"', ',\n        "shader"'))


def make():
    for who, card in CARD.items():
        _write(card, who)
    for opponent in QUESTS['opponents']:
        _write(OPPONENT[opponent['id']], opponent['id'])
    for shadow in QUESTS['shadows']:
        _write(OPPONENT[shadow['id']], shadow['figure'], SHADOW)
    # The guild master, as she stands on the lane and by her card.
    for name in ('0000', OFFICE_GULL):
        _write(name, 'purse_gull', look=LOOKS['guild_master'])
